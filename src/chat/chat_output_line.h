#pragma once

#include <wx/textctrl.h>

/// One line of a chat page, as it waits to be written.
struct ChatOutputLine
{
    wxString text;
    wxString stamp;
    wxTextAttr stamp_style;
    wxTextAttr text_style;
};
