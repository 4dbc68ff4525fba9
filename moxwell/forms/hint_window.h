#pragma once

#include <wx/bitmap.h>
#include <wx/popupwin.h>

#include <functional>

/// A hint beside the mouse: black on light blue, in every theme. It takes neither keys nor clicks.
class HintWindow : public wxPopupWindow
{
public:
    explicit HintWindow(wxWindow* parent);

    /// It is drawn once, now: what it tells of may go while it is shown.
    void ShowDrawn(const wxSize& size, const std::function<void(wxDC&, const wxRect&)>& draw);
    void ShowText(const wxString& text);

private:
    wxBitmap m_picture;
};
