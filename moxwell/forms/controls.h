#pragma once

// Makes named controls: `btLogin = NewButton(this, "btLogin", "Login", [this] { btLoginClick(); })`. Each belongs to
// the form that its parent lies in. A "&" in a button's or a box's caption marks its key; labels show it as it is.

#include "moxwell/forms/align_sizer.h"
#include "moxwell/forms/component.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/checklst.h>
#include <wx/choice.h>
#include <wx/combobox.h>
#include <wx/gauge.h>
#include <wx/listbox.h>
#include <wx/notebook.h>
#include <wx/panel.h>
#include <wx/radiobox.h>
#include <wx/radiobut.h>
#include <wx/scrolwin.h>
#include <wx/slider.h>
#include <wx/spinctrl.h>
#include <wx/statbmp.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

using Handler = std::function<void()>;
using Texts = std::vector<wxString>;

// What holds other controls: see layout.h.

wxPanel* NewPanel(wxWindow* parent, const wxString& name);
/// A panel with a frame and a title, which `SetLabel` changes.
wxPanel* NewGroupBox(wxWindow* parent, const wxString& name, const wxString& caption);
/// Scrolls up and down.
wxScrolledWindow* NewScrollBox(wxWindow* parent, const wxString& name);
wxNotebook* NewTabControl(wxWindow* parent, const wxString& name, Handler on_change = {});
wxPanel* NewTabSheet(wxNotebook* tabs, const wxString& name, const wxString& caption);
/// Docks itself: make it right after the docked window whose size it drags. `OnChange` comes when it is let go.
wxPanel* NewSplitter(wxWindow* parent, const wxString& name, Align align);

// What shows something.

wxStaticText* NewLabel(wxWindow* parent, const wxString& name, const wxString& caption, long style = 0);
wxStaticText* NewBoldLabel(wxWindow* parent, const wxString& name, const wxString& caption, long style = 0);
/// A label whose text is broken into lines of about so many letters.
wxStaticText* NewParagraph(wxWindow* parent, const wxString& name, const wxString& text, int letters = 70);
/// A label that looks like a link.
wxStaticText* NewLink(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click);
wxStaticBitmap* NewImage(wxWindow* parent, const wxString& name, const wxBitmap& picture, Handler on_click = {});
wxGauge* NewProgressBar(wxWindow* parent, const wxString& name, int max = 100);

// What the player works.

wxButton* NewButton(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click = {},
                    long style = 0);
/// Opens the menu below itself.
wxButton* NewMenuButton(wxWindow* parent, const wxString& name, const wxString& caption, wxMenu* menu, long style = 0);
wxCheckBox* NewCheckBox(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click = {});
/// The first of a group has the style `wxRB_GROUP`.
wxRadioButton* NewRadioButton(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click = {},
                              long style = 0);
wxRadioBox* NewRadioGroup(wxWindow* parent, const wxString& name, const wxString& caption, const Texts& items,
                          Handler on_click = {}, int columns = 1);
/// Wide enough for so many letters.
wxTextCtrl* NewEdit(wxWindow* parent, const wxString& name, int letters = 20, Handler on_change = {}, long style = 0);
wxTextCtrl* NewMemo(wxWindow* parent, const wxString& name, int lines = 5, Handler on_change = {}, long style = 0);
wxSpinCtrl* NewSpinEdit(wxWindow* parent, const wxString& name, int min, int max, Handler on_change = {});
wxSlider* NewTrackBar(wxWindow* parent, const wxString& name, int min, int max, Handler on_change = {});
/// A combo box in which nothing can be typed.
wxChoice* NewChoice(wxWindow* parent, const wxString& name, const Texts& items = {}, Handler on_change = {});
wxComboBox* NewComboBox(wxWindow* parent, const wxString& name, const Texts& items = {}, Handler on_change = {});
wxListBox* NewListBox(wxWindow* parent, const wxString& name, Handler on_click = {}, long style = 0);
/// `OnChange` comes when a mark is set or cleared.
wxCheckListBox* NewCheckListBox(wxWindow* parent, const wxString& name, Handler on_change = {});

/// A control of one of the classes that scripts know, "TSpTBXButton"; none for another name. It isn't laid out yet.
wxWindow* NewControlOfClass(wxWindow& parent, const wxString& name, const wxString& class_name);
Texts ControlClassNames();

// These run the control's handler when they change its value. The toolkit's own setters (`ChangeValue` for texts)
// don't.

void SetChecked(wxCheckBox* box, bool checked);
void SetChecked(wxRadioButton* button, bool checked);
/// For choices, combo boxes, lists and radio groups. Out of range means no item.
void SetItemIndex(wxControl* control, int index);
void SetPosition(wxSlider* bar, int position);
void SetPosition(wxSpinCtrl* edit, int value);
void SetText(wxTextCtrl* edit, const wxString& text);

/// Gives a label or button another text, and the room for it.
void SetCaption(wxWindow* control, const wxString& caption);
/// Shows or hides a control, and lets its neighbours make or take its room.
void SetVisible(wxWindow* control, bool visible);
