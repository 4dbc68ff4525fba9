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

/// A key moves the slider by so little that it would snap back: it goes on to the next size instead.
void GoOnToNextSize(wxScrollEvent& event)
{
    auto& slider = dynamic_cast<wxSlider&>(*event.GetEventObject());
    const int reached = slider.GetValue();
    const bool upwards = reached > abstract_panel::int_values[shadow_map_size.key];
    slider.SetValue(upwards ? *std::ranges::lower_bound(shadow_map_sizes, reached)
                            : *std::prev(std::ranges::upper_bound(shadow_map_sizes, reached)));
}
} // namespace

tab_render_detail::tab_render_detail(wxWindow* parent, wxWindowID id) : abstract_panel(parent, id)
{
    auto* levels = new ControlGroup(this, _("Rendering detail levels"));
    levels->AddRow(
        MakeColumns({MakeSliders(levels->Inside(), left_sliders), MakeSliders(levels->Inside(), right_sliders)}));
    for (const auto& step : {wxEVT_SCROLL_LINEUP, wxEVT_SCROLL_LINEDOWN, wxEVT_SCROLL_PAGEUP, wxEVT_SCROLL_PAGEDOWN})
        GetControl<wxSlider>(shadow_map_size.id).Bind(step, &GoOnToNextSize);
    SetContent(MakeColumns({MakeColumn({levels})}));
}

void tab_render_detail::refresh_from_values(UpdateCode)
{
    ShowSliders(RO_SLI);
}
