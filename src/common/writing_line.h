#pragma once

#include <functional>

class wxTextCtrl;
class wxWindow;

/// What the player writes belongs to the line of the chat, whatever he has clicked beside it in this page or window:
/// the line gets the letters from everything that takes none itself, and the keyboard after a click on a button, a box
/// or an entry of a choice. A field that takes over its text when it is left does so before the button is pressed.
/// Return and the arrows do in a list what they always did, and so does a blank while the line is empty.
///
/// To be called before the controls are made. While no line is in sight, all is as the toolkit has it.
void LeadWritingTo(const std::function<wxTextCtrl*()>& find_line, wxWindow& page);
