/*
 * Gives the version as text, four numbers joined by dots.
 */
#include "base/version.h"

wxString GetQuennetVersion()
{
    return "0.0.1.10437";
}
