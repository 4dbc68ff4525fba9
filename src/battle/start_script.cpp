#include "battle/orvel.h"

#include "base/checks.h"

wxString Orvel::WriteScriptTxt(IBattle&) const
{
    NotBuilt();
}
