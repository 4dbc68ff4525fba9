/*
 * Builds a page of controls from the battle's options and carries changes both ways between the
 * two. The constructor makes the preset box and two lasting frames; each frame holds a panel that
 * is thrown away and built anew when its scope is reloaded. What the player changes goes through
 * `ApplyChange` into the battle's options, and from the host on to the server. What changes in the
 * battle comes in through `UpdateBattleOption`, which sets one control or rebuilds a scope. Both
 * ways find the control by scope and key in `m_boxes`.
 */
#include "battleroom/battleroom_mm_options_tab.h"

#include "battle/ibattle.h"

#include <wx/button.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <algorithm>

namespace
{
/// The group of the options that belong to no section.
const char* const no_group = "none";

bool HasOptions(const OptionSet& options, const wxString& group)
{
    const auto has = [&group](const auto& of_one_type)
    { return std::ranges::any_of(of_one_type, [&group](const auto& entry) { return entry.second.section == group; }); };
    return has(options.bools) || has(options.numbers) || has(options.lists) || has(options.strings);
}

// These two scopes are also the places in `m_boxes`, so any other has to be turned away before the
// array is indexed.
bool HasBox(int scope)
{
    return scope == ScopeGame || scope == ScopeMap;
}
} // namespace

BattleroomMMOptionsTab::BattleroomMMOptionsTab(IBattle& battle, wxWindow* parent)
    : BattlePage(parent, "battleroommmoptionstab"), m_battle(battle)
{
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(BuildPresetBox(), wxSizerFlags().Expand().Border(wxALL, 5));
    m_boxes[ScopeGame].frame = new wxStaticBoxSizer(wxVERTICAL, this, _("Mod Options"));
    m_boxes[ScopeMap].frame = new wxStaticBoxSizer(wxVERTICAL, this, _("Map Options"));
    for (const ScopeBox& box : m_boxes)
        sizer->Add(box.frame, wxSizerFlags().Expand().Border(wxALL, 5));
    SetSizer(sizer);
    // Some games have dozens of options.
    SetScrollRate(10, 10);
    // Has to come after `SetSizer`, since it ends in a layout of the page, and after the frames
    // are there to take the panels.
    ReloadAllControls();
}

void BattleroomMMOptionsTab::ReloadAllControls()
{
    OnReloadControls(ScopeGame);
    OnReloadControls(ScopeMap);
}

void BattleroomMMOptionsTab::OnReloadControls(int scope)
{
    if (!HasBox(scope))
        return;
    ScopeBox& box = m_boxes[scope];
    // The controls hold pointers to windows of the old panel, so they go first. Destroying the
    // panel also takes it out of the frame's sizer.
    box.controls.clear();
    if (box.panel)
        box.panel->Destroy();
    box.panel = new wxPanel(box.frame->GetStaticBox());
    BuildSectionControls(scope);
    box.frame->Add(box.panel, wxSizerFlags(1).Expand());
    FitInside();
    Layout();
}

void BattleroomMMOptionsTab::BuildSectionControls(int scope)
{
    wxWindow* panel = m_boxes[scope].panel;
    const OptionSet& options = m_battle.GetOptionsWrapper().GetOptionSet(scope);
    auto* content = new wxBoxSizer(wxVERTICAL);
    for (const auto& [key, section] : options.sections)
    {
        // The options without a section come below, straight on the panel. A section with that key
        // would show them twice, and one without options would leave an empty frame.
        if (key == no_group || !HasOptions(options, key))
            continue;
        auto* group = new wxStaticBoxSizer(wxVERTICAL, panel, wxControl::EscapeMnemonics(section.name));
        BuildGroupControls(key, group->GetStaticBox(), *group, scope);
        content->Add(group, wxSizerFlags().Expand().Border(wxALL, 5));
    }
    BuildGroupControls(no_group, panel, *content, scope);
    if (content->IsEmpty())
        content->Add(new wxStaticText(panel, wxID_ANY, _("no options available")), wxSizerFlags().Border(wxALL, 5));
    panel->SetSizer(content);
}

// An option other than a check box fills two cells, one for its label and one for its control. So
// four columns hold four check boxes or two numbers in a row, and two columns hold one list.
void BattleroomMMOptionsTab::BuildGroupControls(const wxString& group, wxWindow* parent, wxSizer& target, int scope)
{
    const auto add_grid = [&](const auto& of_one_type, int columns)
    {
        auto grid = std::make_unique<wxFlexGridSizer>(columns, 10, 10);
        for (const auto& [key, option] : of_one_type)
            if (option.section == group)
                AddOption(option, OptionControl(parent, option), *grid, scope);
        // An empty grid is deleted instead of being added: otherwise `BuildSectionControls` would
        // never find its sizer empty, and never say that there are no options.
        if (!grid->IsEmpty())
            target.Add(grid.release(), wxSizerFlags().Border(wxALL, 5));
    };
    const OptionSet& options = m_battle.GetOptionsWrapper().GetOptionSet(scope);
    add_grid(options.bools, 4);
    add_grid(options.numbers, 4);
    add_grid(options.lists, 2);
    add_grid(options.strings, 4);
}

void BattleroomMMOptionsTab::AddOption(const OptionEntry& option, const OptionControl& control, wxSizer& grid,
                                       int scope)
{
    wxWindow* window = control.GetWindow();
    window->SetName(OptionTag(scope, option.key));
    window->Enable(m_battle.IsFounderMe());
    // The key is copied, as the handler outlives the reference to the option.
    control.WhenChanged([this, scope, key = option.key] { ApplyChange(scope, key); });
    m_boxes[scope].controls.insert_or_assign(option.key, control);

    // A check box has its own label.
    if (option.type != OPTION_BOOL)
        grid.Add(new wxStaticText(window->GetParent(), wxID_ANY, wxControl::EscapeMnemonics(option.name)),
                 wxSizerFlags().CentreVertical());
    auto* cell = new wxBoxSizer(wxHORIZONTAL);
    cell->Add(window, wxSizerFlags().CentreVertical().Border(wxRIGHT, 1));
    cell->Add(MakeInfoButton(control), wxSizerFlags().CentreVertical().Border(wxRIGHT, 20));
    grid.Add(cell);
}

wxWindow* BattleroomMMOptionsTab::MakeInfoButton(const OptionControl& control)
{
    auto* button = new wxButton(control.GetWindow()->GetParent(), wxID_ANY, "?", wxDefaultPosition, wxDefaultSize,
                                wxBU_EXACTFIT | wxBORDER_NONE, wxDefaultValidator, control.GetWindow()->GetName());
    button->Bind(wxEVT_BUTTON, [this, button, text = control.GetDescription()](wxCommandEvent&)
                 { ShowOptionDescription(*button, text); });
    const auto hide = [this](wxEvent& event)
    {
        event.Skip();
        HideOptionDescription();
    };
    button->Bind(wxEVT_LEAVE_WINDOW, hide);
    button->Bind(wxEVT_KILL_FOCUS, hide);
    return button;
}

void BattleroomMMOptionsTab::ShowOptionDescription(wxWindow& button, const wxString& description)
{
    HideOptionDescription();
    if (description.empty())
        return;
    m_description = new QNTipWindow(button.GetParent(), description, 600);
    m_description->MoveAbove(button);
}

void BattleroomMMOptionsTab::HideOptionDescription()
{
    if (m_description)
        m_description->Close();
    m_description = nullptr;
}

// The pointer holds until the scope is reloaded, which empties the map.
const OptionControl* BattleroomMMOptionsTab::FindControl(int scope, const wxString& key) const
{
    if (!HasBox(scope))
        return nullptr;
    const auto entry = m_boxes[scope].controls.find(key);
    return entry == m_boxes[scope].controls.end() ? nullptr : &entry->second;
}

void BattleroomMMOptionsTab::ApplyChange(int scope, const wxString& key)
{
    // A text field may lose the keyboard because its page goes.
    if (IsCutOff())
        return;
    const OptionControl* control = FindControl(scope, key);
    OptionsWrapper& options = m_battle.GetOptionsWrapper();
    // An unchanged value ends here, so Enter in a text field and the later loss of the keyboard
    // send it only once. A value that the options refuse isn't sent either.
    if (control && control->GetValue() != options.GetSingleValue(key, scope) &&
        options.SetSingleOption(key, control->GetValue(), scope) && m_battle.IsFounderMe())
        m_battle.SendHostInfo(OptionTag(scope, key));
}

// The tag only tells which option it is; the value is read from the battle, which must have it
// already. A tag without a control, such as another one of the lobby's scope, changes nothing.
void BattleroomMMOptionsTab::UpdateBattleOption(const wxString& tag)
{
    const auto [scope, key] = SplitOptionTag(tag);
    if (scope == ScopeLobby && key == "mapname")
        OnReloadControls(ScopeMap);
    else if (scope == ScopeLobby && key == "modname")
        OnReloadControls(ScopeGame);
    else if (const OptionControl* control = FindControl(scope, key))
        control->SetValue(m_battle.GetOptionsWrapper().GetSingleValue(key, scope));
}
