#pragma once

#include "moxwell/message_boxes.h"

/// The texts of the message boxes that an action opens, a line for each.
inline wxString BoxesOf(const std::function<void()>& action, int answer = wxID_OK)
{
    MessageBoxes boxes;
    boxes.answer = answer;
    action();
    wxString texts;
    for (const wxString& text : boxes.Take())
        texts << (texts.empty() ? "" : "\n") << text;
    return texts;
}
