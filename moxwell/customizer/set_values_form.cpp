#include "moxwell/customizer/set_values_form.h"

#include "moxwell/forms/component.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/text.h"

#include <wx/propgrid/propgrid.h>

namespace
{

constexpr int width = 240;

} // namespace

TSetValuesForm::TSetValuesForm() : Form("SetValuesForm", "", wxDefaultSize, drop_down)
{
    SetValues = Own(*this, "SetValues",
                    new wxPropertyGrid(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                       wxPG_HIDE_MARGIN | wxPG_SPLITTER_AUTO_CENTER),
                    "TValueListEditor");
    SetValues->SetExtraStyle(SetValues->GetExtraStyle() | wxWS_EX_PROCESS_IDLE);
    SetValues->Bind(wxEVT_PG_CHANGED, [this](wxPropertyGridEvent&) { SetValuesChange(); });
    // The margin leaves the window's border to be seen.
    SetContent(this, Column({Grow(SetValues)}), 1);
}

void TSetValuesForm::Edit(wxWindow& button, const std::vector<wxString>& members, const wxString& set,
                          Listener listener)
{
    const std::vector<wxString> chosen = ParseDelimited(set, ",");
    SetValues->Clear();
    for (const wxString& member : members)
        SetValues->Append(new wxBoolProperty(member, member, Contains(member, chosen)))
            ->SetAttribute(wxPG_BOOL_USE_CHECKBOX, true);
    SetValues->SetMinSize({width, SetValues->GetRowHeight() * static_cast<int>(members.size()) + layout_gap});
    Fit();
    DropDown(button);
    m_listener = std::move(listener);
}

void TSetValuesForm::SetValuesChange()
{
    std::vector<wxString> chosen;
    for (auto row = SetValues->GetIterator(); !row.AtEnd(); ++row)
        if ((*row)->GetValue().GetBool())
            chosen.push_back((*row)->GetName());
    if (m_listener)
        m_listener(JoinStringList(chosen, ","));
}
