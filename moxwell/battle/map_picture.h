#pragma once

#include <wx/bitmap.h>
#include <wx/image.h>
#include <wx/window.h>

#include <optional>

/// A picture of the battle's map with the start rectangles over it. It fills its panel; the picture may leave a part
/// of it free.
class MapPicture : public wxWindow
{
public:
    explicit MapPicture(wxWindow* parent);

    /// At any size: it is stretched.
    void SetPicture(const wxImage& picture);
    const wxImage& GetPicture() const { return m_picture; }

    /// Without proportions the picture fills the control.
    void SetProportions(std::optional<wxSize> proportions);
    /// Where the picture is, in client coordinates.
    wxRect PictureRect() const;
    /// A point of the control in per cent of the picture.
    wxPoint ToPerCent(const wxPoint& point) const;

    /// Draws the rectangles anew. The highlighted one, and all of a missing map, hide what is below them.
    void ShowStartRects(int highlighted_slot, bool map_is_missing);

private:
    void OnPaint(wxPaintEvent&);
    void DrawStartRect(wxDC& dc, int slot) const;
    bool IsOpaque(int slot) const { return slot == m_highlighted_slot || m_map_is_missing; }

    wxImage m_picture;
    wxImage m_stretched;
    std::optional<wxSize> m_proportions;
    int m_highlighted_slot = -1;
    bool m_map_is_missing = false;
};

/// Where a start rectangle lies on a picture of this size.
wxRect StartRectOnPicture(int slot, const wxSize& picture);
/// Turns the area blue and its frame turquoise, and lets the map shine through.
void TintStartRect(wxImage& picture, const wxRect& area);
