#pragma once

#include "common/early_keys.h"

#include <chrono>
#include <functional>

class wxKeyEvent;
class wxTextCtrl;
class wxWindow;

/// What the player writes or pastes belongs to the line of the chat, whatever he has clicked beside it in this page or
/// window: the line gets it from everything that takes no text itself, and the keyboard after a click on a button, a
/// box, a picture or an entry of a choice. A field that takes over its text when it is left does so before the button
/// is pressed. The arrows do in a list what they always did, and so do Return, a blank and BackSpace while the line is
/// empty.
///
/// To be called before the controls are made. While no line is in sight, all is as the toolkit has it.
void LeadWritingTo(const std::function<wxTextCtrl*()>& find_line, wxWindow& page);

/// For a dialog with a title, which is still the last one when it opens: a letter or a pasted text begins it anew from
/// every control that takes none itself. Once begun it is such a line. To be called before the controls are made, too.
void LeadWritingToTitle(const std::function<wxTextCtrl*()>& find_title, wxWindow& dialog);

/// For a control that does something with letters though it is no field, like a web page. They stay there.
void KeepLetters(wxWindow& control);

/// Whether a key writes or pastes something, wherever the keyboard is.
bool Writes(const wxKeyEvent& key);

/// From a window without a line: what is written there goes on in this one of another window.
void GoOnWritingWith(wxKeyEvent& key, wxTextCtrl& line);

/// Keeps what the player writes in a page while the line is still to come for which he means it, like that of a battle
/// that he is joining. Otherwise the first words were lost, and a blank pressed the page's button once more.
class EarlyWriting
{
public:
    explicit EarlyWriting(wxWindow& page);

    /// He has asked for the line. One that hasn't come after some seconds doesn't come any more.
    void Expect();
    void ExpectNoMore();
    void GiveTo(wxTextCtrl& line);

private:
    void OnKey(wxKeyEvent& key);

    std::chrono::steady_clock::time_point m_end;
    EarlyKeys m_keys;
};
