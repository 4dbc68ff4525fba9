#include "controls/spin_ctrl_dbl.h"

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
        m_owner->m_textPart = nullptr;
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
    if (m_textPart)
        m_textPart->m_owner = nullptr;
}

bool wxSpinCtrlDbl::Create(wxWindow* parent, wxWindowID id, const wxString& value, const wxPoint& position,
                           const wxSize& size, long style, double minimum, double maximum, double initial,
                           double increment, int digits, const wxString& name)
{
    if (!wxControl::Create(parent, id, position, size, style | wxBORDER_NONE, wxDefaultValidator, name))
        return false;

    wxTextValidator numbers(wxFILTER_INCLUDE_CHAR_LIST);
    numbers.SetCharIncludes(" 0123456789+-.eE");
    m_arrows =
        new wxSpinButton(this, id, wxDefaultPosition, wxDefaultSize, wxSP_VERTICAL | wxSP_ARROW_KEYS | wxSP_WRAP);
    m_textPart = new wxSpinCtrlDblTextCtrl(this, id, value, wxDefaultPosition, wxDefaultSize,
                                           wxTE_NOHIDESEL | wxTE_PROCESS_ENTER, numbers);
    SetInitialSize(size);

    m_minValue = minimum;
    m_maxValue = maximum;
    m_value = m_defaultValue = initial;
    m_increment = increment;
    SetDigits(digits, GeneralFormat);
    // The given text is only shown: the first commit takes it over.
    m_textPart->ChangeValue(value.empty() ? FormatValue(initial) : value);
    return true;
}

void wxSpinCtrlDbl::SetValue(double value)
{
    if (!m_textPart || !InRange(value))
        return;
    if (m_snapToIncrement && m_increment != 0)
    {
        const double steps = (value - m_defaultValue) / m_increment;
        if (std::isfinite(steps))
            value = m_defaultValue + std::floor(steps + 0.5) * m_increment;
    }

    const wxString text = FormatValue(value);
    if (value == m_value && text == m_textPart->GetValue())
        return;
    m_textPart->SetValue(text);
    m_textPart->DiscardEdits();
    // What is shown is what is held.
    if (!text.ToCDouble(&m_value))
        m_value = value;
}

void wxSpinCtrlDbl::SetValue(const wxString& text, bool force)
{
    double value;
    if (text.ToCDouble(&value))
        SetValue(value);
    else if (force && m_textPart)
        m_textPart->SetValue(text);
}

void wxSpinCtrlDbl::ResetToDefault()
{
    SetValue(m_defaultValue);
}

bool wxSpinCtrlDbl::HasRange() const
{
    return m_maxValue >= m_minValue;
}

bool wxSpinCtrlDbl::InRange(double value) const
{
    return !HasRange() || (m_minValue <= value && value <= m_maxValue);
}

void wxSpinCtrlDbl::CommitText(bool send_event, bool force_valid)
{
    if (!m_textPart)
        return;
    double value;
    if (!m_textPart->GetValue().ToCDouble(&value))
    {
        if (force_valid)
            SetValue(m_value);
        return;
    }
    if (!force_valid && !InRange(value))
        return;
    if (force_valid && HasRange())
        value = std::clamp(value, m_minValue, m_maxValue);
    if (value == m_value)
        return;
    SetValue(value);
    if (send_event)
        SendUpdateEvent();
}

void wxSpinCtrlDbl::SetRange(double minimum, double maximum)
{
    m_minValue = minimum;
    m_maxValue = maximum;
    if (!InRange(m_value))
        SetValue(std::clamp(m_value, minimum, maximum));
}

void wxSpinCtrlDbl::SetIncrement(double increment)
{
    m_increment = increment;
    SetValue(m_value);
}

void wxSpinCtrlDbl::SetDefaultValue(double value)
{
    if (!InRange(value))
        return;
    m_defaultValue = value;
    ResetToDefault();
}

void wxSpinCtrlDbl::SetSnapToIncrement(bool snap)
{
    if (snap == m_snapToIncrement)
        return;
    m_snapToIncrement = snap;
    SetValue(m_value);
}

void wxSpinCtrlDbl::SetValueFormat(const wxString& format)
{
    if (!wxString::Format(format, 123456.123456).empty())
        m_valueFormat = format;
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
    m_valueFormat = digits == -1 ? wxString("%lg") : wxString::Format("%%.%dl%c", digits, letter);
    SetValue(m_value);
}

/// How many digits behind the point the increment needs.
int wxSpinCtrlDbl::GetDigitsOfIncrement(FormatKind kind) const
{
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
    return m_valueFormat.empty() ? wxString() : wxString::Format(m_valueFormat, value);
}

bool wxSpinCtrlDbl::SetBackgroundColour(const wxColour& colour)
{
    return m_textPart ? m_textPart->SetBackgroundColour(colour) : wxControl::SetBackgroundColour(colour);
}

bool wxSpinCtrlDbl::SetForegroundColour(const wxColour& colour)
{
    return m_textPart ? m_textPart->SetForegroundColour(colour) : wxControl::SetForegroundColour(colour);
}

bool wxSpinCtrlDbl::SetFont(const wxFont& font)
{
    return m_textPart && m_textPart->SetFont(font);
}

wxColour wxSpinCtrlDbl::GetBackgroundColour() const
{
    return m_textPart ? m_textPart->GetBackgroundColour() : wxControl::GetBackgroundColour();
}

wxColour wxSpinCtrlDbl::GetForegroundColour() const
{
    return m_textPart ? m_textPart->GetForegroundColour() : wxControl::GetForegroundColour();
}

wxFont wxSpinCtrlDbl::GetFont() const
{
    return m_textPart ? m_textPart->GetFont() : wxControl::GetFont();
}

wxSize wxSpinCtrlDbl::DoGetBestSize() const
{
    if (!m_textPart)
        return wxControl::DoGetBestSize();
    const wxSize arrows = m_arrows->GetBestSize();
    const wxSize text = m_textPart->GetBestSize();
    return wxSize(arrows.x + FromDIP(80), std::max(arrows.y, text.y));
}

void wxSpinCtrlDbl::DoSetSize(int x, int y, int width, int height, int flags)
{
    wxControl::DoSetSize(x, y, width, height, flags);
    if (!m_textPart)
        return;
    const wxSize size = GetClientSize();
    const int arrows = m_arrows->GetBestSize().x;
    m_textPart->SetSize(0, 0, size.x - arrows, size.y);
    m_arrows->SetSize(size.x - arrows, 0, arrows, size.y);
}

void wxSpinCtrlDbl::DoSetToolTip(wxToolTip* tip)
{
    wxControl::DoSetToolTip(tip);
    if (tip && m_textPart)
        m_textPart->SetToolTip(tip->GetTip());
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
    CommitEdits();
    if (!InRange(m_value + change))
        return;
    SetValue(m_value + change);
    SendUpdateEvent();
}

void wxSpinCtrlDbl::CommitEdits()
{
    if (m_textPart && m_textPart->IsModified())
        CommitText(false, true);
}

void wxSpinCtrlDbl::OnTextEnter(wxCommandEvent& event)
{
    CommitText(true, true);
    event.Skip();
}

void wxSpinCtrlDbl::OnSetFocus(wxFocusEvent& event)
{
    if (m_textPart)
        m_textPart->SetFocus();
    event.Skip();
}

void wxSpinCtrlDbl::OnKillFocus(wxFocusEvent& event)
{
    CommitText(true, true);
    event.Skip();
}

void wxSpinCtrlDbl::OnChar(wxKeyEvent& event)
{
    const double step =
        m_increment * (event.ShiftDown() ? 2 : 1) * (event.ControlDown() ? 10 : 1) * (event.AltDown() ? 100 : 1);
    switch (event.GetKeyCode())
    {
    case WXK_TAB:
        HandleAsNavigationKey(event);
        break;
    case WXK_ESCAPE:
        ResetToDefault();
        SendUpdateEvent();
        break;
    case WXK_SPACE:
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
    event.SetInt(static_cast<int>(m_value + 0.5));
    if (m_textPart)
        event.SetString(m_textPart->GetValue());
    HandleWindowEvent(event);
}
