#pragma once

#include <wx/control.h>
#include <wx/spinbutt.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>

class wxSpinCtrlDbl;

/// The text part of a `wxSpinCtrlDbl`; it reports keys and the loss of the focus to it.
class wxSpinCtrlDblTextCtrl : public wxTextCtrl
{
public:
    wxSpinCtrlDblTextCtrl(wxSpinCtrlDbl* owner, wxWindowID id, const wxString& value, const wxPoint& position,
                          const wxSize& size, long style, const wxValidator& validator);
    ~wxSpinCtrlDblTextCtrl() override;

    void OnChar(wxKeyEvent& event);
    void OnKillFocus(wxFocusEvent& event);

private:
    friend class wxSpinCtrlDbl;
    wxSpinCtrlDbl* m_owner;

    wxDECLARE_EVENT_TABLE();
};

/// A number with a fraction: typed, or stepped with the arrows and keys (Shift, Ctrl and Alt make larger steps).
/// Each committed change sends `wxEVT_SPINCTRL`; `GetValue` has the exact number.
class wxSpinCtrlDbl : public wxControl
{
public:
    enum FormatKind
    {
        FixedFormat = 0,
        ExponentFormat = 1,
        GeneralFormat = 2
    };

    wxSpinCtrlDbl();
    ~wxSpinCtrlDbl() override;

    /// An empty value text shows the initial value. Digits -1: as many as the number needs.
    bool Create(wxWindow* parent, wxWindowID id, const wxString& value = wxEmptyString,
                const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize, long style = 0,
                double minimum = 0, double maximum = 100, double initial = 0, double increment = 1, int digits = -1,
                const wxString& name = "wxSpinCtrlDbl");

    /// A value outside the range changes nothing. No event is sent.
    virtual void SetValue(double value);
    /// Text that is no number is shown only when forced; the value stays.
    virtual void SetValue(const wxString& text, bool force);
    virtual void ResetToDefault();
    /// A maximum below the minimum switches the range off.
    virtual bool HasRange() const;
    virtual bool InRange(double value) const;
    /// Takes over what was typed; `force_valid` also corrects it.
    virtual void CommitText(bool send_event, bool force_valid);

    void SetRange(double minimum, double maximum);
    void SetIncrement(double increment);
    void SetDefaultValue(double value);
    void SetSnapToIncrement(bool snap);
    void SetValueFormat(const wxString& format);
    void SetDigits(int digits, FormatKind kind = GeneralFormat);

    double GetValue() const { return m_value; }
    double GetMin() const { return m_min_value; }
    double GetMax() const { return m_max_value; }

    /// The text has the keyboard, never the control around it.
    void SetFocus() override;
    bool SetBackgroundColour(const wxColour& colour) override;
    bool SetForegroundColour(const wxColour& colour) override;
    bool SetFont(const wxFont& font) override;
    wxColour GetBackgroundColour() const;
    wxColour GetForegroundColour() const;
    wxFont GetFont() const;

protected:
    wxSize DoGetBestSize() const override;
    void DoSetSize(int x, int y, int width, int height, int flags = wxSIZE_AUTO) override;
    void DoSetToolTip(wxToolTip* tip) override;
    bool ShouldInheritColours() const override { return true; }

private:
    friend class wxSpinCtrlDblTextCtrl;

    void OnArrowUp(wxSpinEvent& event);
    void OnArrowDown(wxSpinEvent& event);
    void OnTextEnter(wxCommandEvent& event);
    void OnSetFocus(wxFocusEvent& event);
    void OnKillFocus(wxFocusEvent& event);
    void OnChar(wxKeyEvent& event);
    void Step(double change);
    void StepByKey(double change);
    void CommitEdits();
    void SendUpdateEvent();
    int GetDigitsOfIncrement(FormatKind kind) const;
    wxString FormatValue(double value) const;

    wxSpinButton* m_arrows = nullptr;
    wxSpinCtrlDblTextCtrl* m_text_part = nullptr;
    double m_min_value = 0;
    double m_max_value = 100;
    double m_value = 0;
    double m_default_value = 0;
    double m_increment = 1;
    int m_digits = -1;
    bool m_snap_to_increment = false;
    wxString m_value_format;

    wxDECLARE_DYNAMIC_CLASS(wxSpinCtrlDbl);
    wxDECLARE_EVENT_TABLE();
};
