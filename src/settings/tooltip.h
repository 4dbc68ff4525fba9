#pragma once

/// The text of a tooltip, or an empty text when the player has switched tooltips off.
const wchar_t* TooltipIfEnabled(const wchar_t* text);
