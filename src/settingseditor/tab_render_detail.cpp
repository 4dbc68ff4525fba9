#include "settingseditor/tab_render_detail.h"

#include "settingseditor/control_group.h"

#include <wx/slider.h>
#include <wx/stattext.h>

#include <algorithm>

namespace
{
wxSizer* MakeSliders(wxWindow* parent, Controls controls)
{
    auto* grid = new wxFlexGridSizer(2, 35, 10);
    grid->AddGrowableCol(1);
    for (const Control& control : controls)
    {
        grid->Add(new wxStaticText(parent, wxID_ANY, wxGetTranslation(control.label)), wxSizerFlags().CentreVertical());
        grid->Add(MakeSlider(parent, control), wxSizerFlags().Expand());
    }
    auto* margin = new wxBoxSizer(wxVERTICAL);
    margin->Add(grid, wxSizerFlags().Expand().Border(wxALL, 10));
    return margin;
}

/// A key or the wheel would move the slider by so little that it snaps back. Each size is twice the one before: a step
/// of a little more than half the size ends nearest to its neighbour, either way.
void StepFromSizeToSize(wxSlider& slider)
{
    const int step = slider.GetValue() * 9 / 16;
    slider.SetLineSize(step);
    slider.SetPageSize(step);
}

/// Before the page stores the slider's value.
void SnapToShadowMapSize(wxCommandEvent& event)
{
    event.Skip();
    auto& slider = dynamic_cast<wxSlider&>(*event.GetEventObject());
    const auto distance = [&](int size) { return std::abs(size - slider.GetValue()); };
    slider.SetValue(std::ranges::min(shadow_map_sizes, {}, distance));
    StepFromSizeToSize(slider);
}
} // namespace

tab_render_detail::tab_render_detail(wxWindow* parent, wxWindowID id) : abstract_panel(parent, id)
{
    auto* levels = new ControlGroup(this, _("Rendering detail levels"));
    constexpr size_t half = std::size(RO_SLI) / 2;
    levels->AddRow(MakeColumns({MakeSliders(levels->Inside(), Controls(RO_SLI).first(half)),
                                MakeSliders(levels->Inside(), Controls(RO_SLI).subspan(half))}));
    FindWindow(shadow_map_size.id)->Bind(wxEVT_SLIDER, &SnapToShadowMapSize);
    SetContent(MakeColumns({MakeColumn({levels})}));
}

void tab_render_detail::refresh_from_values(UpdateCode)
{
    ShowSliders(RO_SLI);
    StepFromSizeToSize(GetControl<wxSlider>(shadow_map_size.id));
}
