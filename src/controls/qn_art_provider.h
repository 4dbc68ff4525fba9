/*
 * Declares a tab art class for wxAuiNotebook, with the setters, drawing calls and measuring calls
 * that wxWidgets makes through the wxAuiTabArt interface. The fields have room for fonts, a
 * colour, sizes and flags, so that each object can carry its own state.
 */
#pragma once

#include <wx/aui/auibook.h>
#include <wx/colour.h>
#include <wx/font.h>

/// Draws the tabs of all notebooks. A notebook owns the one it is given: `SetArtProvider(new QNArtProvider)`.
class QNArtProvider : public wxAuiTabArt
{
public:
    QNArtProvider();

    // Returns a raw pointer that the caller owns. wxAuiNotebook clones its art object for its tab
    // strips, so state kept in one object is not shared with the others.
    wxAuiTabArt* Clone() override;
    void SetFlags(unsigned int flags) override;
    void SetSizingInfo(const wxSize& tab_control_size, size_t tab_count, wxWindow* window = nullptr) override;
    void SetNormalFont(const wxFont& font) override;
    void SetSelectedFont(const wxFont& font) override;
    void SetMeasuringFont(const wxFont& font) override;
    void SetColour(const wxColour& colour) override;
    void SetActiveColour(const wxColour& colour) override;

    void DrawBorder(wxDC& dc, wxWindow* window, const wxRect& rect) override;
    void DrawBackground(wxDC& dc, wxWindow* window, const wxRect& rect) override;
    void DrawTab(wxDC& dc, wxWindow* window, const wxAuiNotebookPage& page, const wxRect& in_rect,
                 int close_button_state, wxRect* out_tab_rect, wxRect* out_button_rect, int* x_extent) override;
    void DrawButton(wxDC& dc, wxWindow* window, const wxRect& in_rect, int button, int button_state, int orientation,
                    wxRect* out_rect) override;

    wxSize GetTabSize(wxDC& dc, wxWindow* window, const wxString& caption, const wxBitmapBundle& bitmap, bool active,
                      int close_button_state, int* x_extent) override;
    int ShowDropDown(wxWindow* window, const wxAuiNotebookPageArray& pages, int active_page) override;
    int GetIndentSize() override;
    int GetBorderWidth(wxWindow* window) override;
    int GetAdditionalBorderSpace(wxWindow* window) override;
    int GetBestTabCtrlSize(wxWindow* window, const wxAuiNotebookPageArray& pages,
                           const wxSize& required_bitmap_size) override;

private:
    // Fonts and colour start out invalid, as wxWidgets constructs them by default; IsOk tells
    // whether one has been set.
    wxFont m_normal_font;
    wxFont m_selected_font;
    wxFont m_measuring_font;
    wxColour m_base_colour;
    // These three have their values before the constructor's body runs, so no code can read them
    // uninitialised.
    int m_fixed_tab_width = 100;
    int m_tab_control_height = 0;
    unsigned int m_flags = 0;
};
