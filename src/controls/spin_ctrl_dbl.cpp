/*
 * Builds a number field from a text box and a pair of arrows, and keeps a double beside the shown
 * text. Typed text is taken over by CommitText on Enter, on loss of the focus or before a step,
 * while arrows and keys step the held value. Both ways lead to SetValue, which checks the range,
 * snaps, formats and reads the shown text back. SetValue sends no wxEVT_SPINCTRL, so its callers
 * do that through SendUpdateEvent. The control and its text part point to each other, and
 * whichever is destroyed first clears the other's pointer.
 */
#include "controls/spin_ctrl_dbl.h"

#include "common/number_field.h"

#include <wx/tooltip.h>
#include <wx/valtext.h>

#include <algorithm>
#include <cmath>

wxBEGIN_EVENT_TABLE(wxSpinCtrlDblTextCtrl, wxTextCtrl)
    EVT_CHAR(wxSpinCtrlDblTextCtrl::OnChar)
    EVT_KILL_FOCUS(wxSpinCtrlDblTextCtrl::OnKillFocus)
wxEND_EVENT_TABLE()

wxSpinCtrlDblTextCtrl::wxSpinCtrlDblTextCtrl(wxSpinCtrlDbl* owner, wxWindowID id, const wxString& value,
                                             const wxPoint& position, const wxSize& size, long style,
                                             const wxValidator& validator)
    : wxTextCtrl(owner, id, value, position, size, style, validator), m_owner(owner)
{
}

wxSpinCtrlDblTextCtrl::~wxSpinCtrlDblTextCtrl()
{
    if (m_owner)
        m_owner->m_text_part = nullptr;
}

void wxSpinCtrlDblTextCtrl::OnChar(wxKeyEvent& event)
{
    if (m_owner)
        m_owner->OnChar(event);
}

void wxSpinCtrlDblTextCtrl::OnKillFocus(wxFocusEvent& event)
{
    if (m_owner)
        m_owner->CommitText(true, true);
    // Without Skip the native text box would not learn that it lost the focus.
    event.Skip();
}

wxIMPLEMENT_DYNAMIC_CLASS(wxSpinCtrlDbl, wxControl);

wxBEGIN_EVENT_TABLE(wxSpinCtrlDbl, wxControl)
    EVT_SPIN_UP(wxID_ANY, wxSpinCtrlDbl::OnArrowUp)
    EVT_SPIN_DOWN(wxID_ANY, wxSpinCtrlDbl::OnArrowDown)
    EVT_TEXT_ENTER(wxID_ANY, wxSpinCtrlDbl::OnTextEnter)
    EVT_SET_FOCUS(wxSpinCtrlDbl::OnSetFocus)
    EVT_KILL_FOCUS(wxSpinCtrlDbl::OnKillFocus)
wxEND_EVENT_TABLE()

wxSpinCtrlDbl::wxSpinCtrlDbl() = default;

wxSpinCtrlDbl::~wxSpinCtrlDbl()
{
    // The base class destroys the child windows after this body has run. With its owner cleared,
    // the text part neither writes into nor calls a control that is already half gone.
    if (m_text_part)
        m_text_part->m_owner = nullptr;
}

bool wxSpinCtrlDbl::Create(wxWindow* parent, wxWindowID id, const wxString& value, const wxPoint& position,
                           const wxSize& size, long style, double minimum, double maximum, double initial,
                           double increment, int digits, const wxString& name)
{
    if (!wxControl::Create(parent, id, position, size, style | wxBORDER_NONE, wxDefaultValidator, name))
        return false;

    wxTextValidator numbers(wxFILTER_INCLUDE_CHAR_LIST);
    numbers.SetCharIncludes(" 0123456789+-.,eE");
    m_arrows =
        new wxSpinButton(this, id, wxDefaultPosition, wxDefaultSize, wxSP_VERTICAL | wxSP_ARROW_KEYS | wxSP_WRAP);
    m_text_part = new wxSpinCtrlDblTextCtrl(this, id, value, wxDefaultPosition, wxDefaultSize,
                                            wxTE_NOHIDESEL | wxTE_PROCESS_ENTER, numbers);
    TypePointForComma(*m_text_part);
    // Otherwise the Tab key would come back to the text from these.
    SetCanFocus(false);
    m_arrows->SetCanFocus(false);
    SetInitialSize(size);

    // These come before SetDigits, which ends in SetValue and so reads the range and the value.
    m_min_value = minimum;
    m_max_value = maximum;
    m_value = m_default_value = initial;
    m_increment = increment;
    SetDigits(digits, GeneralFormat);
    // The given text is only shown: the first commit takes it over.
    m_text_part->ChangeValue(value.empty() ? FormatValue(initial) : value);
    return true;
}

void wxSpinCtrlDbl::SetValue(double value)
{
    if (!m_text_part || !InRange(value))
        return;
    // Snaps to the nearest step counted from the default, not from zero. With default 0.5 and
    // increment 0.25, the value 1.1 is 2.4 steps away, floor(2.9) gives 2, and the result is 1.0.
    if (m_snap_to_increment && m_increment != 0)
    {
        const double steps = (value - m_default_value) / m_increment;
        // A tiny increment can make the quotient overflow to infinity; the value then stays
        // unsnapped.
        if (std::isfinite(steps))
            value = m_default_value + std::floor(steps + 0.5) * m_increment;
    }

    // Formatting rounds, and the rounded text becomes the value below: with "%.2lf", 0.126 is both
    // shown and held as 0.13.
    const wxString text = FormatValue(value);
    // The text is compared too, because after a new format or unreadable typing the number is the
    // same but the display has to be rewritten.
    if (value == m_value && text == m_text_part->GetValue())
        return;
    m_text_part->SetValue(text);
    // Clears the modified mark, by which CommitEdits tells typed text from text written here.
    m_text_part->DiscardEdits();
    // What is shown is what is held.
    if (!text.ToCDouble(&m_value))
        m_value = value;
}

void wxSpinCtrlDbl::SetValue(const wxString& text, bool force)
{
    double value;
    // A readable number still has to pass the range check; forcing matters only for other text.
    if (text.ToCDouble(&value))
        SetValue(value);
    else if (force && m_text_part)
        m_text_part->SetValue(text);
}

void wxSpinCtrlDbl::ResetToDefault()
{
    SetValue(m_default_value);
}

bool wxSpinCtrlDbl::HasRange() const
{
    return m_max_value >= m_min_value;
}

bool wxSpinCtrlDbl::InRange(double value) const
{
    // Both ends belong to the range. NaN fails the comparisons, so it is refused while a range is
    // on.
    return !HasRange() || (m_min_value <= value && value <= m_max_value);
}

void wxSpinCtrlDbl::CommitText(bool send_event, bool force_valid)
{
    if (!m_text_part)
        return;
    double value;
    if (!m_text_part->GetValue().ToCDouble(&value))
    {
        // Puts the held number back in place of the unreadable text, without an event.
        if (force_valid)
            SetValue(m_value);
        return;
    }
    if (!force_valid && !InRange(value))
        return;
    // While 50 is held, typing 150 in a range of 0 to 100 gives 100. The HasRange check is needed
    // because std::clamp is undefined for a maximum below the minimum.
    if (force_valid && HasRange())
        value = std::clamp(value, m_min_value, m_max_value);
    // An unchanged number ends here, so merely passing through the field with Tab sends no event.
    if (value == m_value)
        return;
    SetValue(value);
    if (send_event)
        SendUpdateEvent();
}

void wxSpinCtrlDbl::SetRange(double minimum, double maximum)
{
    m_min_value = minimum;
    m_max_value = maximum;
    // With the range switched off InRange is true, so clamp never sees a maximum below the
    // minimum.
    if (!InRange(m_value))
        SetValue(std::clamp(m_value, minimum, maximum));
}

void wxSpinCtrlDbl::SetIncrement(double increment)
{
    m_increment = increment;
    // Setting the held value again moves it onto the new steps when snapping is on.
    SetValue(m_value);
}

void wxSpinCtrlDbl::SetDefaultValue(double value)
{
    if (!InRange(value))
        return;
    m_default_value = value;
    // The new default replaces the current value at once, and snapping counts its steps from it.
    ResetToDefault();
}

void wxSpinCtrlDbl::SetSnapToIncrement(bool snap)
{
    if (snap == m_snap_to_increment)
        return;
    m_snap_to_increment = snap;
    SetValue(m_value);
}

void wxSpinCtrlDbl::SetValueFormat(const wxString& format)
{
    // Tries the format on a sample number; one that yields no text is dropped and the former
    // stays.
    if (!wxString::Format(format, 123456.123456).empty())
        m_value_format = format;
    SetValue(m_value);
}

void wxSpinCtrlDbl::SetDigits(int digits, FormatKind kind)
{
    if (digits < -1)
        return;
    if (digits == -1 && kind != GeneralFormat)
        digits = GetDigitsOfIncrement(kind);
    m_digits = digits;

    const char letter = kind == ExponentFormat ? 'e' : kind == GeneralFormat ? 'g' : 'f';
    // Digits 3 and the fixed kind give "%.3lf". With 'g' the digits count significant figures
    // instead, so 3 shows 12.345 as 12.3.
    m_value_format = digits == -1 ? wxString("%lg") : wxString::Format("%%.%dl%c", digits, letter);
    SetValue(m_value);
}

/// How many digits behind the point the increment needs.
int wxSpinCtrlDbl::GetDigitsOfIncrement(FormatKind kind) const
{
    // An increment of 0.25 prints as "0.250000", which leaves "25" and so 2 digits. In exponent
    // form it is "2.500000e-01": one digit, "5", plus 1 for the exponent, again 2.
    const wxString number = wxString::Format(kind == ExponentFormat ? "%le" : "%lf", m_increment).Lower();
    wxString digits = number.AfterFirst('.').BeforeFirst('e');
    while (digits.EndsWith("0"))
        digits.RemoveLast();
    if (digits.empty())
        return 0;
    return digits.length() + std::abs(wxAtoi(number.AfterFirst('e')));
}

wxString wxSpinCtrlDbl::FormatValue(double value) const
{
    return m_value_format.empty() ? wxString() : wxString::Format(m_value_format, value);
}

bool wxSpinCtrlDbl::SetBackgroundColour(const wxColour& colour)
{
    // Until Create has made the text part, the colour goes to the control itself.
    return m_text_part ? m_text_part->SetBackgroundColour(colour) : wxControl::SetBackgroundColour(colour);
}

bool wxSpinCtrlDbl::SetForegroundColour(const wxColour& colour)
{
    return m_text_part ? m_text_part->SetForegroundColour(colour) : wxControl::SetForegroundColour(colour);
}

bool wxSpinCtrlDbl::SetFont(const wxFont& font)
{
    return m_text_part && m_text_part->SetFont(font);
}

wxColour wxSpinCtrlDbl::GetBackgroundColour() const
{
    return m_text_part ? m_text_part->GetBackgroundColour() : wxControl::GetBackgroundColour();
}

wxColour wxSpinCtrlDbl::GetForegroundColour() const
{
    return m_text_part ? m_text_part->GetForegroundColour() : wxControl::GetForegroundColour();
}

wxFont wxSpinCtrlDbl::GetFont() const
{
    return m_text_part ? m_text_part->GetFont() : wxControl::GetFont();
}

wxSize wxSpinCtrlDbl::DoGetBestSize() const
{
    if (!m_text_part)
        return wxControl::DoGetBestSize();
    const wxSize arrows = m_arrows->GetBestSize();
    const wxSize text = m_text_part->GetBestSize();
    // The text's own best width is left out: it gets a fixed 80 units, scaled for the display.
    return wxSize(arrows.x + FromDIP(80), std::max(arrows.y, text.y));
}

void wxSpinCtrlDbl::DoSetSize(int x, int y, int width, int height, int flags)
{
    wxControl::DoSetSize(x, y, width, height, flags);
    // Create makes the arrows before the text part, so this one check covers both.
    if (!m_text_part)
        return;
    const wxSize size = GetClientSize();
    const int arrows = m_arrows->GetBestSize().x;
    // The arrows keep their best width at the right edge and the text gets the rest: 120 wide with
    // arrows of 20 leaves 100.
    m_text_part->SetSize(0, 0, size.x - arrows, size.y);
    m_arrows->SetSize(size.x - arrows, 0, arrows, size.y);
}

void wxSpinCtrlDbl::DoSetToolTip(wxToolTip* tip)
{
    wxControl::DoSetToolTip(tip);
    // The text covers most of the control, so the mouse would seldom meet a tip set on the control
    // alone.
    if (tip && m_text_part)
        m_text_part->SetToolTip(tip->GetTip());
}

void wxSpinCtrlDbl::OnArrowUp(wxSpinEvent&)
{
    Step(m_increment);
}

void wxSpinCtrlDbl::OnArrowDown(wxSpinEvent&)
{
    Step(-m_increment);
}

void wxSpinCtrlDbl::Step(double change)
{
    // Typed text is the starting point of the step: with 5 held, 7 typed and an increment of 1,
    // the up arrow gives 8.
    CommitEdits();
    // A step over the end is dropped, not shortened: from 99.5 by 1 with a maximum of 100, the
    // value stays 99.5.
    if (!InRange(m_value + change))
        return;
    SetValue(m_value + change);
    SendUpdateEvent();
}

void wxSpinCtrlDbl::CommitEdits()
{
    if (m_text_part && m_text_part->IsModified())
        CommitText(false, true);
}

void wxSpinCtrlDbl::OnTextEnter(wxCommandEvent& event)
{
    CommitText(true, true);
    event.Skip();
}

void wxSpinCtrlDbl::SetFocus()
{
    if (m_text_part)
        m_text_part->SetFocus();
}

void wxSpinCtrlDbl::OnSetFocus(wxFocusEvent& event)
{
    SetFocus();
    event.Skip();
}

void wxSpinCtrlDbl::OnKillFocus(wxFocusEvent& event)
{
    CommitText(true, true);
    event.Skip();
}

void wxSpinCtrlDbl::OnChar(wxKeyEvent& event)
{
    // The factors multiply: an increment of 0.1 with Shift and Ctrl steps by 0.1 * 2 * 10 = 2, and
    // Page Up makes 20 of it.
    const double step =
        m_increment * (event.ShiftDown() ? 2 : 1) * (event.ControlDown() ? 10 : 1) * (event.AltDown() ? 100 : 1);
    switch (event.GetKeyCode())
    {
    case WXK_TAB:
        HandleAsNavigationKey(event);
        break;
    case WXK_ESCAPE:
        // Escape goes to the default value, not to the one held before the typing.
        ResetToDefault();
        SendUpdateEvent();
        break;
    case WXK_SPACE:
        // Space is not typed; it replaces uncommitted text by the held value.
        SetValue(m_value);
        break;
    case WXK_UP:
        StepByKey(step);
        break;
    case WXK_DOWN:
        StepByKey(-step);
        break;
    case WXK_PAGEUP:
        StepByKey(10 * step);
        break;
    case WXK_PAGEDOWN:
        StepByKey(-10 * step);
        break;
    default:
        // Only skipped keys reach the native text box and get typed; the cases above use theirs
        // up.
        event.Skip();
    }
}

/// Reports also a step that would leave the range.
void wxSpinCtrlDbl::StepByKey(double change)
{
    CommitEdits();
    SetValue(m_value + change);
    SendUpdateEvent();
}

void wxSpinCtrlDbl::SendUpdateEvent()
{
    // Whoever listens with EVT_SPINCTRL expects this class of event.
    wxSpinEvent event(wxEVT_SPINCTRL, GetId());
    event.SetEventObject(this);
    // An int can't hold the fraction: 2.6 arrives as 3.
    event.SetInt(static_cast<int>(m_value + 0.5));
    if (m_text_part)
        event.SetString(m_text_part->GetValue());
    HandleWindowEvent(event);
}
