#pragma once

#include <wx/bmpbuttn.h>
#include <wx/colour.h>

/// A button that shows a colour and remembers it. Who places it asks for a new colour when it is clicked.
class ColorButton : public wxBitmapButton
{
public:
    ColorButton(wxWindow* parent, wxWindowID id, const wxColour& colour, const wxPoint& position = wxDefaultPosition,
                const wxSize& size = wxDefaultSize, long style = wxBU_AUTODRAW,
                const wxValidator& validator = wxDefaultValidator, const wxString& name = wxButtonNameStr);
    ColorButton(wxWindow* parent, wxWindowID id, const wxBitmap& bitmap, const wxPoint& position = wxDefaultPosition,
                const wxSize& size = wxDefaultSize, long style = wxBU_AUTODRAW,
                const wxValidator& validator = wxDefaultValidator, const wxString& name = wxButtonNameStr);

    void SetColor(const wxColour& colour);

    /// Invalid until a colour was set.
    wxColour GetColor() const;

    static wxBitmap MakeSwatch(const wxColour& colour);

private:
    wxColour m_colour;
};
