/*
 * Turns short descriptions of a window's contents into wxWidgets sizers. Helpers such as `Grow`
 * and `Tall` return a changed copy of a `LayoutItem`, and `Column`, `Row` and `Fields` put such
 * items into a sizer, where negative flags stand for the usual alignment. `SetContent` and the
 * docking functions hand the result to the `AlignSizer` of the container. `LayOutForm` and
 * `Relayout` adapt a window after its contents have changed.
 */
#include "moxwell/forms/layout.h"

#include "moxwell/forms/form.h"

#include <wx/scrolwin.h>

namespace
{
LayoutItem WithFlags(LayoutItem item, int flags)
{
    item.flags = flags;
    return item;
}

// An item with neither window nor sizer becomes an empty spacer, which takes up room only through
// its share: that is how `Spring` works.
void Add(wxSizer& sizer, const LayoutItem& item, int share, int flags, int border = 0)
{
    if (item.window)
        sizer.Add(item.window, share, flags, border);
    else if (item.sizer)
        sizer.Add(item.sizer, share, flags, border);
    else
        sizer.Add(0, 0, share, flags, border);
}

/// The gap goes with the item, so that a hidden one leaves none.
wxSizer* Line(wxOrientation orientation, const std::vector<LayoutItem>& items, int gap)
{
    const bool is_row = orientation == wxHORIZONTAL;
    const int usual = is_row ? static_cast<int>(wxALIGN_CENTER_VERTICAL) : wxEXPAND;
    // A box sizer aligns only across its direction. `Centred` sets both centre bits, and a row
    // keeps the vertical one, a column the horizontal one. `Narrow` has only the vertical bit, so
    // in a column nothing is left of it and the item keeps its own width.
    const int meaningful =
        wxEXPAND | (is_row ? wxALIGN_CENTER_VERTICAL | wxALIGN_BOTTOM : wxALIGN_CENTER_HORIZONTAL | wxALIGN_RIGHT);
    auto* sizer = new wxBoxSizer(orientation);
    for (const LayoutItem& item : items)
        Add(*sizer, item, item.share, (item.flags < 0 ? usual : item.flags & meaningful) | (is_row ? wxLEFT : wxTOP),
            sizer->IsEmpty() ? 0 : gap);
    return sizer;
}
} // namespace

LayoutItem Grow(LayoutItem item, int share)
{
    item.share = share;
    return item;
}

LayoutItem Tall(LayoutItem item)
{
    return WithFlags(item, wxEXPAND);
}

LayoutItem Narrow(LayoutItem item)
{
    return WithFlags(item, wxALIGN_CENTER_VERTICAL);
}

LayoutItem Centred(LayoutItem item)
{
    return WithFlags(item, wxALIGN_CENTER);
}

LayoutItem Spring()
{
    return Grow({});
}

wxSizer* Column(const std::vector<LayoutItem>& items, int gap)
{
    return Line(wxVERTICAL, items, gap);
}

wxSizer* Row(const std::vector<LayoutItem>& items, int gap)
{
    return Line(wxHORIZONTAL, items, gap);
}

wxSizer* Fields(const std::vector<std::vector<LayoutItem>>& rows, int growing)
{
    size_t columns = 1;
    for (const auto& row : rows)
        columns = std::max(columns, row.size());

    auto* table = new wxFlexGridSizer(columns, layout_gap, layout_margin);
    if (growing >= 0 && growing < static_cast<int>(columns))
        table->AddGrowableCol(growing);
    for (size_t number = 0; number < rows.size(); ++number)
    {
        std::vector<LayoutItem> row = rows[number];
        // Fills a short row with blank items; otherwise the next row would begin in its free
        // cells.
        row.resize(columns);
        for (int column = 0; const LayoutItem& item : row)
        {
            const int wide = column++ == growing ? wxEXPAND : 0;
            // The share isn't passed on, because in a grid rows and columns grow, not items. Here
            // it means that the item fills its cell, and below that its row may grow.
            const int usual = item.share > 0 ? wxEXPAND : wide | wxALIGN_CENTER_VERTICAL;
            Add(*table, item, 0, item.flags < 0 ? usual : item.flags);
        }
        if (std::ranges::any_of(row, [](const LayoutItem& item) { return item.share > 0; }))
            table->AddGrowableRow(number);
    }
    return table;
}

void SetContent(wxWindow* container, wxSizer* content, int margin)
{
    AlignSizer::Of(*container).SetContent(content);
    wxSizerItem* item = container->GetSizer()->GetItem(content);
    item->SetFlag(wxALL | wxEXPAND);
    item->SetBorder(margin);
}

void Dock(wxWindow* child, Align align, int extent)
{
    AlignSizer::Of(*child->GetParent()).Dock(*child, align, extent);
}

int GetDockedExtent(const wxWindow* child)
{
    return AlignSizer::Of(*child->GetParent()).GetExtent(*child);
}

void SetDockedExtent(wxWindow* child, int extent)
{
    AlignSizer::Of(*child->GetParent()).SetExtent(*child, extent);
}

void LayOutForm(wxWindow* control)
{
    wxWindow* form = wxGetTopLevelParent(control);
    if (auto* dialog = dynamic_cast<Form<wxDialog>*>(form))
        dialog->FitContents();
    else if (auto* frame = dynamic_cast<Form<wxFrame>*>(form))
        frame->FitContents();
}

void Relayout(wxWindow* control)
{
    control->InvalidateBestSize();
    // A hidden form is laid out when it is shown.
    const wxWindow* form = wxGetTopLevelParent(control);
    if (!form || !form->IsShown())
        return;

    // Only a dialog grows here; a frame keeps its size and has its contents arranged anew.
    if (auto* dialog = dynamic_cast<Form<wxDialog>*>(wxGetTopLevelParent(control)))
        dialog->FitContents();
    std::vector<wxWindow*> containers;
    // Puts each container before those found so far, so the outermost comes first: its layout sets
    // the sizes that the inner ones then divide. The walk ends at the form and doesn't reach a
    // window that owns it.
    for (wxWindow* window = control; window; window = window->IsTopLevel() ? nullptr : window->GetParent())
        if (window->GetSizer())
            containers.insert(containers.begin(), window);
    for (wxWindow* container : containers)
    {
        // The scrolled area must take its new extent before its contents are arranged in it.
        if (dynamic_cast<wxScrolledWindow*>(container))
            container->FitInside();
        container->Layout();
    }
}
