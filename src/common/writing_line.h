#pragma once

#include <functional>

class wxTextCtrl;
class wxWindow;

/// A letter typed beside a chat belongs to the chat's line. To be called when the window has its controls; what it gets
/// later is led by a call of its own.
///
/// A letter, or Ctrl+V, on a control that takes no text goes to the end of that line, which gets the focus. So it does
/// with a click on a button or check box, before that acts: a field that takes over its text when it loses the focus
/// has done so by then. All other keys, fields, menus and open lists work as ever, and so does everything while no line
/// can be written in.
void LeadWritingTo(const std::function<wxTextCtrl*()>& find_line, wxWindow& window);

/// Whether what is typed on a control becomes its own text.
bool TakesText(const wxWindow& control);
