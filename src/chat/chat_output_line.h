#pragma once

#include <wx/colour.h>
#include <wx/font.h>
#include <wx/string.h>

struct ChatTextStyle
{
    wxColour colour;
    wxFont font;
};

/// One line of a chat page, as it waits to be written.
struct ChatOutputLine
{
    wxString text;
    wxString stamp;
    ChatTextStyle stamp_style;
    ChatTextStyle text_style;
};
