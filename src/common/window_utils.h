#pragma once

#include <wx/defs.h>

class wxBitmapComboBox;
class wxDialog;
class wxRect;
class wxSize;
class wxTopLevelWindow;
class wxWindow;

/// The number of the screen that shows the title of a window at this place, or `wxNOT_FOUND`.
int FindScreen(const wxRect& place);

/// The player may have left a window across two screens, or partly beyond the left edge. But one that reaches beyond
/// the lower right corner comes from a larger screen, and its buttons couldn't be seen: it is moved, and cut when need
/// be.
wxRect FitOnScreen(wxRect place);

/// Opens a window in the middle of its parent, or else of the screen. To be called when it has its size.
void CentreWhenShown(wxTopLevelWindow& window);

/// wxWidgets only hides a dialog that is no longer needed, when it isn't modal.
void DestroyWhenHidden(wxDialog& dialog);

/// For dialogs without a "Cancel" button: wxWidgets ignores the Escape key there, or takes it for "Yes".
void CloseOnEscape(wxDialog& dialog);

/// For a text that is only read: the control would keep the Tab key, and with it the focus.
void LetTabLeave(wxWindow& text);

/// Whether what happens now comes from a key that has been pressed.
bool IsFromKey();

/// The modal dialog that the player has to answer first; null when none is open.
wxDialog* FindOpenQuestion();

/// For boxes that may come while a question is open, and nobody waits for: they stand above it then, and take the keys
/// and clicks, which the question would get otherwise. Best called before the box is shown.
void ComeBeforeOpenQuestions(wxDialog& box);

/// Shows or hides the tooltips of all windows that are there now: GTK 3 ignores `wxToolTip::Enable`.
void EnableTooltips(bool on);

/// Has the taskbar mark a window until the player comes to it. wxWidgets' own `RequestUserAttention` handles other
/// events first, and keeps back the keys and clicks of whatever opens meanwhile.
void AskForAttention(wxTopLevelWindow& window);

/// A list of texts with pictures. Until it is cleared and filled it holds an empty text: GTK complains when wxWidgets
/// measures a list without any.
wxBitmapComboBox* NewPictureChoice(wxWindow* parent, wxWindowID id = wxID_ANY);

/// wxWidgets cuts the last row of a `wxSingleChoiceDialog`.
void MakeRoomForAllChoices(wxDialog& dialog);

/// Gives a frame that is not shown yet its size. wxWidgets would lay it out in two pixels first, and complain.
void SetFirstSize(wxTopLevelWindow& window, const wxSize& size);
