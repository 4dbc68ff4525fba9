/*
 * Declares the tab art together with the state it keeps between calls. The font and flag setters
 * just store their value, while SetSizingInfo and UpdateColoursFromSystem compute sizes and
 * colours from it or from the system. Measuring and drawing read all this later, so flags come
 * before sizes, and sizes before the first drawing.
 */
#pragma once

#include <wx/aui/auibook.h>
#include <wx/colour.h>
#include <wx/font.h>

#include <map>

/// Draws the tabs of all notebooks. A notebook owns the one it is given: `SetArtProvider(new QNArtProvider)`.
class QNArtProvider : public wxAuiTabArt
{
public:
    QNArtProvider();

    wxAuiTabArt* Clone() override;
    // SetSizingInfo reads the flags too, so a change of buttons reaches the fixed tab width with
    // its next call.
    void SetFlags(unsigned int flags) override { m_flags = flags; }
    void SetSizingInfo(const wxSize& tab_control_size, size_t tab_count, wxWindow* window = nullptr) override;
    void SetNormalFont(const wxFont& font) override { m_normal_font = font; }
    void SetSelectedFont(const wxFont& font) override { m_selected_font = font; }
    // The stored sizes need no clearing here, as Measure compares the fonts itself.
    void SetMeasuringFont(const wxFont& font) override { m_measuring_font = font; }
    void UpdateColoursFromSystem() override;

    void DrawBackground(wxDC& dc, wxWindow* window, const wxRect& rect) override;
    void DrawTab(wxDC& dc, wxWindow* window, const wxAuiNotebookPage& page, const wxRect& in_rect,
                 int close_button_state, wxRect* out_tab_rect, wxRect* out_button_rect, int* x_extent) override;
    void DrawButton(wxDC& dc, wxWindow* window, const wxRect& in_rect, int button, int button_state, int orientation,
                    wxRect* out_rect) override;

    wxSize GetTabSize(wxDC& dc, wxWindow* window, const wxString& caption, const wxBitmapBundle& bitmap, bool active,
                      int close_button_state, int* x_extent) override;
    int GetBestTabCtrlSize(wxWindow* window, const wxAuiNotebookPageArray& pages,
                           const wxSize& required_bitmap_size) override;
    // SetSizingInfo takes this off the width that the tabs share.
    int GetIndentSize() override { return 5; }
    int ShowDropDown(wxWindow* window, const wxAuiNotebookPageArray& pages, int active_page) override;

    // The colours are the system's, and the pages have no border.
    void SetColour(const wxColour&) override {}
    void SetActiveColour(const wxColour&) override {}
    void DrawBorder(wxDC&, wxWindow*, const wxRect&) override {}
    int GetBorderWidth(wxWindow*) override { return 0; }
    int GetAdditionalBorderSpace(wxWindow*) override { return 0; }

private:
    wxSize Measure(wxDC& dc, const wxString& text);
    void FillActiveTab(wxDC& dc, const wxRect& tab) const;
    void FillInactiveTab(wxDC& dc, const wxRect& tab) const;
    /// Gives the height at which the tab's picture and caption have their middle.
    int DrawOutline(wxDC& dc, const wxRect& tab, bool active) const;
    /// Gives the place of the button.
    wxRect DrawCloseButton(wxDC& dc, const wxRect& tab, int button_state) const;
    wxColour GetCaptionColour(bool active) const;

    wxFont m_normal_font;
    wxFont m_selected_font;
    wxFont m_measuring_font;
    // The font that the sizes in m_measured belong to.
    wxFont m_measured_with;
    // Keyed by the shortened caption, so pages with equal captions share an entry.
    std::map<wxString, wxSize> m_measured;
    wxColour m_base_colour;
    wxColour m_border_colour;
    wxColour m_gloss_colour;
    wxColour m_text_colour;
    // Computed for any flags, but used only with wxAUI_NB_TAB_FIXED_WIDTH.
    int m_fixed_tab_width = 100;
    // Zero until SetSizingInfo is called; DrawTab takes the height of a tab from it.
    int m_tab_control_height = 0;
    unsigned int m_flags = 0;
};
