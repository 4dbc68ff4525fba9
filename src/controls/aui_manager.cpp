#include "controls/aui_manager.h"

#include "base/checks.h"

AuiManagerContainer& auimanager()
{
    NotBuilt();
}
