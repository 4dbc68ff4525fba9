#pragma once

#include <wx/sizer.h>
#include <wx/weakref.h>
#include <wx/window.h>

#include <optional>
#include <vector>

/// In the order in which they take their room.
enum class Align
{
    Top,
    Bottom,
    Left,
    Right,
    Client,
    None
};

/// The sizer of every form and panel. Aligned children take strips from its edges, and an ordinary sizer arranges the
/// other children in what is left. A child that is given bounds keeps them, whatever the ordinary sizer thinks.
class AlignSizer : public wxSizer
{
public:
    /// Made at the first call.
    static AlignSizer& Of(wxWindow& container);

    /// Takes the place of `SetSizer`. Only once.
    void SetContent(wxSizer* content) { Add(content); }

    /// For building a window: the first child of an edge is the outermost. Without an extent (its height or width) it
    /// takes what it needs.
    void Dock(wxWindow& child, Align align, int extent = wxDefaultCoord);

    /// The height or width that a docked child asks for.
    int GetExtent(const wxWindow& child) const;
    void SetExtent(wxWindow& child, int extent);

    // For scripts and the customizer. A child that gets back the bounds it had in the ordinary sizer belongs
    // to that sizer again.
    Align GetAlign(const wxWindow& child) const;
    void SetAlign(wxWindow& child, Align align);
    void SetBounds(wxWindow& child, const wxRect& bounds);

    wxSize CalcMin() override;
    void RepositionChildren(const wxSize& minimum) override;

private:
    struct Place
    {
        wxWeakRef<wxWindow> child;
        Align align;
        wxRect bounds;
        std::optional<wxRect> bounds_in_content;
    };

    const Place* Find(const wxWindow& child) const;
    Place& PlaceOf(wxWindow& child);
    void Move(Place& place, Align align, const wxRect& bounds);

    std::vector<Place> m_places;
};
