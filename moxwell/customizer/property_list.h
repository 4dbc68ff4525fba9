#pragma once

#include <wx/propgrid/propgrid.h>
#include <wx/weakref.h>

#include <functional>

/// The customizer's grid: the properties of a control, or of an object that it holds. What is changed here goes into
/// the history.
class PropertyList : public wxPropertyGrid
{
public:
    explicit PropertyList(wxWindow* parent);

    /// Empty for no control.
    void ShowProperties(wxWindow* control, const wxString& property_path = {});
    /// As if it had been typed into that row. A value that doesn't fit changes nothing.
    void ApplyValue(const wxString& name, const wxString& value);
    /// One change may bring others: "Align" moves the control.
    void RefreshValues();
    /// What the "..." button of a row does.
    void EditButtonClick(const wxString& name);

    /// Told the path of what is shown: "MainForm.ConnectButton.Font".
    std::function<void(const wxString& path)> OnShown;

private:
    wxWeakRef<wxWindow> m_control;
    wxString m_property_path;
};
