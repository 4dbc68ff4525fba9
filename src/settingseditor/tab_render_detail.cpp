#include "settingseditor/tab_render_detail.h"

#include "settingseditor/control_group.h"

#include <wx/slider.h>
#include <wx/stattext.h>

#include <algorithm>

namespace
{
struct Range
{
    const Control& control;
    int minimum;
    int maximum;
};

constexpr Range left_sliders[] = {
    {RO_SLI[0], 1024, 8192}, {RO_SLI[1], 600, 3000}, {RO_SLI[2], 20, 120}, {RO_SLI[3], 100, 600}};
constexpr Range right_sliders[] = {
    {RO_SLI[4], 0, 10}, {RO_SLI[5], 0, 1}, {RO_SLI[6], 100, 1000}, {RO_SLI[7], 1000, 20000}};

wxSizer* MakeSliders(wxWindow* parent, std::span<const Range> ranges)
{
    auto* grid = new wxFlexGridSizer(2, 35, 10);
    grid->AddGrowableCol(1);
    for (const auto& [control, minimum, maximum] : ranges)
    {
        grid->Add(new wxStaticText(parent, wxID_ANY, wxGetTranslation(control.label)), wxSizerFlags().CentreVertical());
        grid->Add(MakeSlider(parent, control, minimum, maximum), wxSizerFlags().Expand());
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
    levels->AddRow(
        MakeColumns({MakeSliders(levels->Inside(), left_sliders), MakeSliders(levels->Inside(), right_sliders)}));
    FindWindow(shadow_map_size.id)->Bind(wxEVT_SLIDER, &SnapToShadowMapSize);
    SetContent(MakeColumns({MakeColumn({levels})}));
}

void tab_render_detail::refresh_from_values(UpdateCode)
{
    ShowSliders(RO_SLI);
    StepFromSizeToSize(GetControl<wxSlider>(shadow_map_size.id));
}
