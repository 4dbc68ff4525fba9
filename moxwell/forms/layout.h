#pragma once

// Arranges controls, with the same gaps in every window:
//
//     SetContent(this, Column({Fields({{lbName, edName}, {lbPassword, edPassword}}),
//                              Grow(ListBox),
//                              Row({btHelp, Spring(), btCancel, btOk})}));
//
// Never call `SetSizer` on a form or panel: scripts and the customizer need its `AlignSizer`.

#include "moxwell/forms/align_sizer.h"

#include <vector>

/// Between controls.
inline constexpr int layout_gap = 8;
/// Around the contents of a dialog, a page or a group.
inline constexpr int layout_margin = 12;

/// A control, a sizer, or empty room.
struct LayoutItem
{
    LayoutItem() = default;
    LayoutItem(wxWindow* control) : window(control) {}
    LayoutItem(wxSizer* group) : sizer(group) {}

    wxWindow* window = nullptr;
    wxSizer* sizer = nullptr;
    int share = 0;
    /// Without it a column gives an item its whole width, and a row centres it.
    int flags = -1;
};

/// Takes a share of the spare room. In a row it is still centred.
LayoutItem Grow(LayoutItem item, int share = 1);
/// In a row: takes the whole height.
LayoutItem Tall(LayoutItem item);
/// In a column or in fields: keeps its own width, at the left.
LayoutItem Narrow(LayoutItem item);
LayoutItem Centred(LayoutItem item);
/// Empty room that grows.
LayoutItem Spring();

wxSizer* Column(const std::vector<LayoutItem>& items, int gap = layout_gap);
wxSizer* Row(const std::vector<LayoutItem>& items, int gap = layout_gap);
/// A table with rows of equal length, as a rule a label and its control. `growing` is the column that takes the spare
/// width, or -1; a row with a `Grow` in it takes the spare height.
wxSizer* Fields(const std::vector<std::vector<LayoutItem>>& rows, int growing = 1);

/// What fills a form or panel, inside its docked children. Only once.
void SetContent(wxWindow* container, wxSizer* content, int margin = layout_margin);

/// Gives a child a strip along an edge of its parent, or with `Align::Client` the rest. The first child of an edge is
/// the outermost. Without an extent (its height or width) it takes what it needs.
void Dock(wxWindow* child, Align align, int extent = wxDefaultCoord);
/// The height or width that a docked child asks for, also while it is hidden or squeezed.
int GetDockedExtent(const wxWindow* child);
void SetDockedExtent(wxWindow* child, int extent);

/// Gives a control's form the size and layout with which it will open.
void LayOutForm(wxWindow* control);

/// Lays out anew everything from this control up to its form, after it has changed what it needs.
void Relayout(wxWindow* control);
