#include "moxwell/forms/align_sizer.h"

#include <algorithm>

namespace
{
bool IsRow(Align align)
{
    return align == Align::Top || align == Align::Bottom;
}

/// Smaller for what is nearer to its edge.
int Depth(Align align, const wxRect& bounds)
{
    const int depths[] = {bounds.y, -bounds.GetBottom(), bounds.x, -bounds.GetRight(), 0, 0};
    return depths[static_cast<int>(align)];
}

/// A docked child that was made smaller than it needs stays so.
wxSize LeastSize(const wxWindow& child, Align align, const wxRect& bounds)
{
    wxSize least = child.GetEffectiveMinSize();
    if (align != Align::Client)
        least.DecToIfSpecified(IsRow(align) ? wxSize(wxDefaultCoord, bounds.height)
                                            : wxSize(bounds.width, wxDefaultCoord));
    return least;
}

/// A child of the ordinary sizer keeps the edges that were chosen for it, and has the others from there.
void TakeOverOthers(wxRect& bounds, wxRect& bounds_in_content, const wxRect& given)
{
    for (int wxRect::*const edge : {&wxRect::x, &wxRect::y, &wxRect::width, &wxRect::height})
        if (bounds.*edge == bounds_in_content.*edge)
            bounds.*edge = bounds_in_content.*edge = given.*edge;
}

/// What a docked child wants beyond its need, it gets only as far as the others can spare it.
wxSize GrantSize(const wxWindow& child, Align align, const wxRect& bounds, wxSize& spare)
{
    const wxSize least = LeastSize(child, align, bounds);
    const int wish = IsRow(align) ? bounds.height - least.y : bounds.width - least.x;
    int& room = IsRow(align) ? spare.y : spare.x;
    const int granted = std::clamp(wish, 0, std::max(room, 0));
    room -= granted;
    return least + wxSize(granted, granted);
}

wxRect TakeStrip(wxRect& rest, Align align, const wxSize& wanted)
{
    const int room = IsRow(align) ? rest.height : rest.width;
    const int extent = std::clamp(IsRow(align) ? wanted.y : wanted.x, 0, std::max(room, 0));
    wxRect strip = rest;
    (IsRow(align) ? strip.height : strip.width) = extent;
    (IsRow(align) ? rest.height : rest.width) -= extent;
    if (align == Align::Top || align == Align::Left)
        (IsRow(align) ? rest.y : rest.x) += extent;
    else
        strip.Offset(IsRow(align) ? wxPoint(0, rest.height) : wxPoint(rest.width, 0));
    return strip;
}
} // namespace

AlignSizer& AlignSizer::Of(wxWindow& container)
{
    if (!container.GetSizer())
        container.SetSizer(new AlignSizer);
    return dynamic_cast<AlignSizer&>(*container.GetSizer());
}

void AlignSizer::Dock(wxWindow& child, Align align, int extent)
{
    const auto behind = std::ranges::upper_bound(m_places, align, {}, &Place::align);
    m_places.insert(behind, {&child, align, wxRect(0, 0, extent, extent), {}});
}

int AlignSizer::GetExtent(const wxWindow& child) const
{
    const Place* place = Find(child);
    wxSize wanted = place ? place->bounds.GetSize() : child.GetSize();
    wanted.SetDefaults(child.GetEffectiveMinSize());
    return IsRow(GetAlign(child)) ? wanted.y : wanted.x;
}

void AlignSizer::SetExtent(wxWindow& child, int extent)
{
    Place& place = PlaceOf(child);
    (IsRow(place.align) ? place.bounds.height : place.bounds.width) = extent;
    GetContainingWindow()->Layout();
}

Align AlignSizer::GetAlign(const wxWindow& child) const
{
    const Place* place = Find(child);
    return place ? place->align : Align::None;
}

void AlignSizer::SetAlign(wxWindow& child, Align align)
{
    Move(PlaceOf(child), align, child.GetRect());
}

void AlignSizer::SetBounds(wxWindow& child, const wxRect& bounds)
{
    Move(PlaceOf(child), GetAlign(child), bounds);
}

const AlignSizer::Place* AlignSizer::Find(const wxWindow& child) const
{
    const auto place = std::ranges::find(m_places, &child, [](const Place& each) { return each.child.get(); });
    return place == m_places.end() ? nullptr : &*place;
}

AlignSizer::Place& AlignSizer::PlaceOf(wxWindow& child)
{
    if (const Place* place = Find(child))
        return m_places[place - m_places.data()];
    const auto in_content = child.GetContainingSizer() ? std::optional(child.GetRect()) : std::nullopt;
    return m_places.emplace_back(Place{&child, Align::None, child.GetRect(), in_content});
}

void AlignSizer::Move(Place& place, Align align, const wxRect& bounds)
{
    const Place moved{place.child, align, bounds, place.bounds_in_content};
    const bool changes_order = align != place.align || bounds.GetPosition() != place.child->GetPosition();
    const auto comes_later = [&](const Place& other)
    {
        if (other.align != align || !other.child)
            return other.align > align;
        return Depth(align, other.child->GetRect()) >= Depth(align, bounds);
    };

    auto position = m_places.erase(m_places.begin() + (&place - m_places.data()));
    if (changes_order)
        position = std::ranges::find_if(m_places, comes_later);
    if (align != Align::None || bounds != moved.bounds_in_content)
        m_places.insert(position, moved);
    GetContainingWindow()->Layout();
}

wxSize AlignSizer::CalcMin()
{
    std::erase_if(m_places, [&](const Place& place)
                  { return !place.child || place.child->GetParent() != GetContainingWindow(); });
    wxSize size = IsEmpty() ? wxSize(0, 0) : GetItem(size_t{0})->CalcMin(); // with its margin
    for (auto place = m_places.rbegin(); place != m_places.rend(); ++place)
    {
        if (!place->child->IsShown() || place->align == Align::None)
            continue;
        const wxSize least = LeastSize(*place->child, place->align, place->bounds);
        const wxSize behind = place->align == Align::Client ? wxSize(0, 0) : size;
        size.IncTo(least + (IsRow(place->align) ? wxSize(0, behind.y) : wxSize(behind.x, 0)));
    }
    return size;
}

void AlignSizer::RepositionChildren(const wxSize& minimum)
{
    wxRect rest(GetPosition(), GetSize());
    wxSize spare = GetSize() - minimum;
    std::vector<std::pair<wxWindow*, wxRect>> placed;
    for (const Place& place : m_places)
    {
        if (!place.child->IsShown() || place.align == Align::None)
            continue;
        placed.emplace_back(
            place.child, place.align == Align::Client
                             ? rest
                             : TakeStrip(rest, place.align, GrantSize(*place.child, place.align, place.bounds, spare)));
    }

    // First the ordinary sizer: it also moves the children that were taken from it, and keeps their gaps open.
    if (!IsEmpty())
        GetItem(size_t{0})->SetDimension(rest.GetPosition(), rest.GetSize());
    for (Place& place : m_places)
    {
        if (!place.child || !place.child->IsShown() || place.align != Align::None)
            continue;
        if (place.bounds_in_content)
            TakeOverOthers(place.bounds, *place.bounds_in_content, place.child->GetRect());
        placed.emplace_back(place.child, place.bounds);
    }
    for (const auto& [child, bounds] : placed)
        child->SetSize(bounds, wxSIZE_ALLOW_MINUS_ONE);
}
