#pragma once

#include <wx/gdicmn.h>

class wxTopLevelWindow;
class wxWindow;

/// No desktop draws more around a window.
inline const wxSize largest_frame(10, 45);

/// Where it lies with such a frame, if it has a title bar.
wxRect GetFramedRect(const wxTopLevelWindow& form);

void EnableControlAndChildren(wxWindow* panel);
void DisableControlAndChildren(wxWindow* panel);

void CenterForm(wxTopLevelWindow* form);
/// In the middle of the screen when it wouldn't fit on it there.
void CenterFormOverAnotherForm(wxTopLevelWindow* form, const wxTopLevelWindow* other);
/// Lets the window take any size from 50 by 50 on, whatever its contents need.
void FixFormSizeConstraints(wxTopLevelWindow* form);

/// Shows the control's form, and turns to the pages on which it lies.
void ShowAndSetFocus(wxWindow* control);

/// The form that has the keyboard; else, of those that are shown, the one that had it last; else none.
wxTopLevelWindow* GetActiveForm();
/// Each form does this by itself.
void NoteActiveForm(wxTopLevelWindow* form);
