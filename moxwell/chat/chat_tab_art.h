#pragma once

#include <wx/aui/auibook.h>

#include <unordered_map>

/// Draws the tabs of the chat in the desktop's colours, with a mark on those in which something was said.
class ChatTabArt : public wxAuiGenericTabArt
{
public:
    /// A `TTabStyle`.
    explicit ChatTabArt(int style) : m_style(style) {}

    wxAuiTabArt* Clone() override { return new ChatTabArt(*this); }
    int GetBorderWidth(wxWindow*) override { return 0; }
    int GetIndentSize() override { return 0; }
    void DrawBorder(wxDC&, wxWindow*, const wxRect&) override {}
    void DrawBackground(wxDC& dc, wxWindow* window, const wxRect& rect) override;
    void DrawTab(wxDC& dc, wxWindow* window, const wxAuiNotebookPage& page, const wxRect& room, int close_button_state,
                 wxRect* tab_rect, wxRect* button_rect, int* extent) override;
    wxSize GetTabSize(wxDC& dc, wxWindow* window, const wxString& caption, const wxBitmapBundle& bitmap, bool active,
                      int close_button_state, int* extent) override;
    int GetBestTabCtrlSize(wxWindow* window, const wxAuiNotebookPageArray& pages, const wxSize& bitmap_size) override;

private:
    void DrawShape(wxDC& dc, wxWindow& window, const wxRect& rect, const wxAuiNotebookPage& page) const;

    int m_style;
    /// By caption, in that font. With each new tab the notebook asks for the sizes of all others, over and over.
    std::unordered_map<wxString, wxSize> m_sizes;
    wxFont m_font;
};
