/*
 * Lets a tooltip's text through or replaces it, asking the settings anew at each call.
 */
#include "settings/tooltip.h"

#include "settings/settings.h"

const wchar_t* TooltipIfEnabled(const wchar_t* text)
{
    return settings().GetShowTooltips() ? text : L"";
}
