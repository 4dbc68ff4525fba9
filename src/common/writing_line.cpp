#include "common/writing_line.h"

#include "common/gtk.h"
#include "common/number_field.h"
#include "common/open_menu.h"
#include "common/prompt_buttons.h"
#include "common/window_utils.h"

#include <wx/anybutton.h>
#include <wx/checkbox.h>
#include <wx/combo.h>
#include <wx/combobox.h>
#include <wx/popupwin.h>
#include <wx/radiobut.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>
#include <wx/utils.h>
#include <wx/weakref.h>
#include <wx/window.h>

#include <memory>

namespace
{
using FindLine = std::function<wxTextCtrl*()>;

/// The line, if the player can write there without leaving the control's window.
wxTextCtrl* GetLineBeside(const wxWindow& control, const FindLine& find_line)
{
    wxTextCtrl* const line = find_line();
    const bool is_beside = line && line->IsShownOnScreen() && line->IsEnabled() && line->IsEditable() &&
                           wxGetTopLevelParent(line) == wxGetTopLevelParent(const_cast<wxWindow*>(&control));
    return is_beside ? line : nullptr;
}

/// Leaves the caret where it was. The toolkit's own would pull the window to the front, over what a choice has opened.
void GiveKeyboardTo(wxTextCtrl& line)
{
    if (line.HasFocus())
        return;
    const long caret = line.GetInsertionPoint();
    CallGtk("gtk_widget_grab_focus", line.m_focusWidget);
    line.SetInsertionPoint(caret);
}

bool IsButton(const wxWindow& control)
{
    return dynamic_cast<const wxAnyButton*>(&control) || dynamic_cast<const wxCheckBox*>(&control) ||
           dynamic_cast<const wxRadioButton*>(&control);
}

/// 0 for a key without one.
wxUniChar GetLetter(const wxKeyEvent& key)
{
    return CallGtk<unsigned>("gdk_keyval_to_unicode", key.GetRawKeyCode());
}

/// Also the first key of a letter that takes several.
bool IsLetter(const wxKeyEvent& key)
{
    // By their X names.
    constexpr unsigned first_accent = 0xfe50;
    constexpr unsigned last_accent = 0xfe93;
    constexpr unsigned compose = 0xff20;
    const unsigned name = key.GetRawKeyCode();
    const bool begins_letter = (name >= first_accent && name <= last_accent) || name == compose;
    const wxUniChar letter = GetLetter(key);
    return begins_letter || (letter > ' ' && letter != WXK_DELETE);
}

bool IsPaste(const wxKeyEvent& key)
{
    return (key.GetModifiers() == wxMOD_CONTROL && key.GetKeyCode() == 'V') ||
           (key.GetModifiers() == wxMOD_SHIFT && key.GetKeyCode() == WXK_INSERT);
}

bool IsReturn(const wxKeyEvent& key)
{
    return !key.HasModifiers() && (key.GetKeyCode() == WXK_RETURN || key.GetKeyCode() == WXK_NUMPAD_ENTER);
}

bool IsBlankOrBackSpace(const wxKeyEvent& key)
{
    return !key.HasModifiers() && (GetLetter(key) == ' ' || key.GetKeyCode() == WXK_BACK);
}

/// The Tab key doesn't leave a line that has been begun: who is in a list then has clicked there, and goes on writing.
bool GoesOnWriting(const wxKeyEvent& key, const wxWindow& control, const wxTextCtrl& line)
{
    const auto* const choice = dynamic_cast<const wxComboCtrl*>(&control);
    const bool takes_return = choice && choice->IsPopupShown() && IsLedByKeys();
    const bool continues = IsBlankOrBackSpace(key) || (IsReturn(key) && !takes_return);
    return continues && !line.IsEmpty() && !IsButton(control);
}

bool TakesKey(const wxWindow& control, const wxKeyEvent& key)
{
    if (dynamic_cast<const wxSpinCtrlBase*>(&control))
        return IsPaste(key) || IsReturn(key) || key.GetKeyCode() == WXK_BACK ||
               wxString("0123456789+-.,%").Contains(GetLetter(key));
    if (dynamic_cast<const wxComboBox*>(&control) && control.HasFlag(wxCB_READONLY))
        return false;
    const auto* const field = dynamic_cast<const wxTextEntryBase*>(&control);
    return field && field->IsEditable();
}

/// The open list of a choice lies in a window of its own.
wxWindow& GetChoiceOf(wxWindow& control)
{
    const auto* const list = dynamic_cast<wxPopupWindow*>(wxGetTopLevelParent(&control));
    return list && list->GetParent() ? *list->GetParent() : control;
}

/// In place of what stands there from this position on.
void HandOn(wxKeyEvent& key, wxTextCtrl& line, long position)
{
    GiveKeyboardTo(line);
    // Some desktops give the window itself the keyboard back a moment after an open list.
    if (!CallGtk<int>("gtk_widget_is_focus", line.m_focusWidget))
        return;
    line.SetSelection(position, line.GetLastPosition());
    RepeatKey(line);
    key.Skip(false);
}

/// A line may begin with digits: `typed_in_number` are those that a number has just taken.
void OnKey(wxKeyEvent& key, const FindLine& find_line, EarlyKeys& typed_in_number)
{
    key.Skip();
    wxWindow& control = GetChoiceOf(dynamic_cast<wxWindow&>(*key.GetEventObject()));
    wxTextCtrl* const line = GetLineBeside(control, find_line);
    if (!IsKeyWithinText())
        typed_in_number.Forget();
    if (!line || TakesKey(control, key) || !(Writes(key) || GoesOnWriting(key, control, *line)))
    {
        if (dynamic_cast<const wxSpinCtrlBase*>(&control))
            typed_in_number.Keep(key);
        return;
    }
    if (TakeLineOutOfNumber(key) && !typed_in_number.IsEmpty())
    {
        GiveKeyboardTo(*line);
        line->SetInsertionPointEnd();
        typed_in_number.GiveTo(*line);
    }
    if (auto* const choice = dynamic_cast<wxComboCtrl*>(&control))
        choice->Dismiss();
    HandOn(key, *line, line->GetLastPosition());
}

/// Before the button is pressed: that may use what a field takes over only now.
void OnPress(wxWindow& button, const FindLine& find_line)
{
    if (wxTextCtrl* const line = GetLineBeside(button, find_line))
        GiveKeyboardTo(*line);
    else
        button.SetFocus();
}

/// In the number itself, not on one of its small buttons, which are surfaces of their own.
bool IsClickInText(const wxWindow& number)
{
    struct
    {
        int x, y, width, height;
    } text{};
    CallGtk("gtk_entry_get_text_area", number.GetHandle(), &text);
    void* const clicked = CallGtk<void*>("gdk_event_get_window", GetCurrentGtkEvent().get());
    return CallGtk<int>("gdk_window_get_width", clicked) == text.width;
}

/// A picture doesn't, and neither does what lies between the controls.
bool KeepsKeyboardAfterClick(const wxWindow& control)
{
    if (dynamic_cast<const wxSpinCtrlBase*>(&control))
        return IsClickInText(control);
    return CallGtk<int>("gtk_widget_get_can_focus", control.m_focusWidget);
}

void OnClick(wxWindow& control, const FindLine& find_line)
{
    if (KeepsKeyboardAfterClick(control))
        return;
    // Later: the toolkit first gives the keyboard to the number, or to one of the controls around the click.
    control.CallAfter(
        [&control, find_line]
        {
            if (wxTextCtrl* const line = GetLineBeside(control, find_line))
                GiveKeyboardTo(*line);
        });
}

void OnCreate(wxWindow& control, const FindLine& find_line)
{
    const bool is_button = IsButton(control);
    // The toolkit tells it anew when a control gets another parent.
    if (is_button && !CallGtk<int>("gtk_widget_get_focus_on_click", control.GetHandle()))
        return;
    if (is_button)
        LeaveKeyboardOnClick(control);
    // The small buttons of a number count on until they are released.
    const bool is_number = dynamic_cast<const wxSpinCtrlBase*>(&control);
    control.Bind(is_number ? wxEVT_LEFT_UP : wxEVT_LEFT_DOWN,
                 [&control, find_line, act = is_button ? &OnPress : &OnClick](wxMouseEvent& click)
                 {
                     click.Skip();
                     act(control, find_line);
                 });
}

void OnChosen(const wxCommandEvent& event, const FindLine& find_line)
{
    const auto* const choice = dynamic_cast<wxWindow*>(event.GetEventObject());
    if (wxTextCtrl* const line = choice && IsFromClick() ? GetLineBeside(*choice, find_line) : nullptr)
        GiveKeyboardTo(*line);
}
} // namespace

void LeadWritingTo(const std::function<wxTextCtrl*()>& find_line, wxWindow& page)
{
    page.Bind(wxEVT_CHAR_HOOK, [find_line, typed_in_number = std::make_shared<EarlyKeys>()](wxKeyEvent& key)
              { OnKey(key, find_line, *typed_in_number); });
    page.Bind(wxEVT_CREATE,
              [find_line](wxWindowCreateEvent& event)
              {
                  event.Skip();
                  OnCreate(*event.GetWindow(), find_line);
              });
    // A drawn choice tells what was chosen only when the click is over.
    for (const wxEventTypeTag<wxCommandEvent> type :
         {wxEVT_CHOICE, wxEVT_COMBOBOX, wxEVT_COMBOBOX_CLOSEUP, wxEVT_RADIOBOX})
        page.Bind(type,
                  [find_line](wxCommandEvent& event)
                  {
                      event.Skip();
                      OnChosen(event, find_line);
                  });
}

void LeadWritingToTitle(const std::function<wxTextCtrl*()>& find_title, wxWindow& dialog)
{
    const auto last_field = std::make_shared<wxWeakRef<wxTextCtrl>>();
    dialog.Bind(wxEVT_CHILD_FOCUS,
                [last_field](wxChildFocusEvent& event)
                {
                    event.Skip();
                    if (auto* const field = dynamic_cast<wxTextCtrl*>(event.GetWindow()))
                        *last_field = field;
                });
    const auto find_begun = [last_field, find_title]
    {
        // The field that he is in stays his: a password never goes on in the title.
        if (wxTextCtrl* const field = *last_field; field && (field->HasFocus() || field->IsModified()))
            return field;
        wxTextCtrl* const title = find_title();
        return title && title->IsModified() ? title : nullptr;
    };
    LeadWritingTo(find_begun, dialog);
    dialog.Bind(wxEVT_CHAR_HOOK,
                [find_begun, find_title](wxKeyEvent& key)
                {
                    key.Skip();
                    const auto& control = dynamic_cast<wxWindow&>(*key.GetEventObject());
                    wxTextCtrl* const title = GetLineBeside(control, find_title);
                    if (title && !find_begun() && Writes(key) && !TakesKey(control, key))
                        HandOn(key, *title, 0);
                });
}

void KeepLetters(wxWindow& control)
{
    control.Bind(wxEVT_CHAR_HOOK,
                 [](wxKeyEvent& key)
                 {
                     key.Skip();
                     if (Writes(key) || IsBlankOrBackSpace(key) || IsReturn(key))
                         key.StopPropagation();
                 });
}

bool Writes(const wxKeyEvent& key)
{
    return IsPaste(key) || (!key.HasModifiers() && IsLetter(key));
}

void GoOnWritingWith(wxKeyEvent& key, wxTextCtrl& line)
{
    key.Skip();
    if (Writes(key) || GoesOnWriting(key, dynamic_cast<wxWindow&>(*key.GetEventObject()), line))
        HandOn(key, line, line.GetLastPosition());
}

EarlyWriting::EarlyWriting(wxWindow& page)
{
    page.Bind(wxEVT_CHAR_HOOK, &EarlyWriting::OnKey, this);
}

void EarlyWriting::Expect()
{
    m_keys.Forget();
    m_end = std::chrono::steady_clock::now() + std::chrono::seconds(5);
}

void EarlyWriting::ExpectNoMore()
{
    m_keys.Forget();
    m_end = {};
}

void EarlyWriting::OnKey(wxKeyEvent& key)
{
    key.Skip();
    if (std::chrono::steady_clock::now() < m_end && !TakesKey(dynamic_cast<wxWindow&>(*key.GetEventObject()), key))
        key.Skip(!m_keys.Keep(key));
}

void EarlyWriting::GiveTo(wxTextCtrl& line)
{
    m_end = {};
    if (m_keys.IsEmpty() || !line.IsShownOnScreen())
        return;
    GiveKeyboardTo(line);
    m_keys.GiveTo(line);
}
