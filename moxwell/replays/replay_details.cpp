/*
 * Builds a set of tabs once and refills their controls for whichever replay `Show` is given.
 * `Show` takes the players, settings and disabled units from the record, then parses the start
 * script a single time for the options, the comments and the script text. The settings page is
 * driven by two tables whose rows match the label and check box arrays by position. Edited
 * comments stay in their text box until `GetComments` collects them.
 */
#include "moxwell/replays/replay_details.h"

#include "moxwell/forms/layout.h"
#include "moxwell/forms/tab_caption.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"
#include "moxwell/replays/replay_players_list.h"
#include "moxwell/replays/replay_script.h"

namespace
{
// The values are tab positions, so they have to follow the order in which the constructor adds the
// pages. The script tab comes fourth and is not looked up by number.
enum Page
{
    players_page,
    settings_page,
    comments_page
};

constexpr const char* unknown_start_position = "Start position : ?";
// `StartPosType` is the index: 0 reads "Fixed" and 3 "Choose in lobby". `HasStartPosition` takes
// its upper bound from the length of this list.
constexpr const char* start_positions[] = {"Fixed", "Random", "Choose in game", "Choose in lobby"};

// Row n belongs to `m_numbers[n]`, so the row count has to match that array. The member pointer
// lets one loop read four different settings.
constexpr struct
{
    const char* name;
    const char* unknown;
    const char* caption;
    std::optional<int> ReplaySettings::*value;
} numbers[] = {
    {"GameEndLabel", "Game end condition : ?", "Game end condition: ", &ReplaySettings::GameMode},
    {"StartMetalLabel", "Start metal : ?", "Start metal : ", &ReplaySettings::StartMetal},
    {"StartEnergyLabel", "Start energy : ?", "Start energy : ", &ReplaySettings::StartEnergy},
    {"MaxUnitsLabel", "Max units : ?", "Max units : ", &ReplaySettings::MaxUnits},
};

// Row n belongs to `m_switches[n]`, in the same way.
constexpr struct
{
    const char* name;
    const char* caption;
    std::optional<bool> ReplaySettings::*value;
} switches[] = {
    {"LimitDGunCheckBox", "Limit D-Gun to start pos :", &ReplaySettings::LimitDGun},
    {"GhostedBuildingsCheckBox", "Ghosted buildings : ", &ReplaySettings::GhostedBuildings},
    {"DiminishingMMsCheckBox", "Diminishing metal maker returns :", &ReplaySettings::DiminishingMMs},
};

bool HasStartPosition(const ReplaySettings& settings)
{
    // An empty optional compares as less than 0 and fails the first test, so the index can be
    // dereferenced wherever this holds. With four names, 3 passes and 4 does not.
    return settings.StartPosType >= 0 && settings.StartPosType < std::ssize(start_positions);
}
} // namespace

ReplayDetails::ReplayDetails(wxWindow* parent, Handler on_edit) : Tabs(NewTabControl(parent, "DetailsTabs"))
{
    m_players = new ReplayPlayersList(NewTabSheet(Tabs, "PlayersTab", "Players"));
    // Has to stand between the players and the comments, or `settings_page` would name another
    // tab.
    CreateSettingsPage();
    m_comments = NewMemo(NewTabSheet(Tabs, "CommentsTab", "Comments"), "CommentsRichEdit", 3, std::move(on_edit));
    m_script =
        NewMemo(NewTabSheet(Tabs, "ScriptTab", "Script"), "ScriptRichEdit", 3, {}, wxTE_READONLY | wxTE_DONTWRAP);
    m_script->SetFont(wxFontInfo(m_script->GetFont().GetPointSize()).Family(wxFONTFAMILY_TELETYPE));
    for (wxWindow* content : std::initializer_list<wxWindow*>{m_players, m_comments, m_script})
        Dock(content, Align::Client);
    // The toolkit would lay the pages out in a few pixels first, and complain.
    for (size_t page = 0; page < Tabs->GetPageCount(); ++page)
        Tabs->GetPage(page)->SetSize(parent->FromDIP(wxSize(600, 160)));
    // Comes last because it writes to the labels and boxes made above and lays out their page.
    ShowSettings({});
}

void ReplayDetails::CreateSettingsPage()
{
    wxPanel* page = NewTabSheet(Tabs, "GameSettingsTab", "Game settings");
    m_start_position = NewLabel(page, "StartPosLabel", "");
    std::vector<LayoutItem> labels = {m_start_position};
    for (size_t index = 0; index < m_numbers.size(); ++index)
        labels.push_back(m_numbers[index] = NewLabel(page, numbers[index].name, ""));

    std::vector<LayoutItem> boxes;
    for (size_t index = 0; index < m_switches.size(); ++index)
    {
        wxCheckBox* box = Own(OwnerFor(*page), switches[index].name,
                              new wxCheckBox(page, wxID_ANY, switches[index].caption, wxDefaultPosition, wxDefaultSize,
                                             wxCHK_3STATE | wxALIGN_RIGHT));
        // It only tells: a click is taken back.
        ComponentOf(box).OnClick = [box] { box->SetValue(!box->GetValue()); };
        boxes.push_back(m_switches[index] = box);
    }

    m_disabled_units = NewListBox(page, "DisabledUnitsListBox");
    m_options = NewListBox(page, "OptionsListBox");
    const auto titled = [page](const wxString& name, const wxString& title, wxListBox* list) {
        return Grow(Tall(Column({NewLabel(page, name, title), Grow(list)}, 4)));
    };
    SetContent(page, Row({Grow(Tall(Column(labels))), Tall(Column(boxes)),
                          titled("DisabledUnitsLabel", "Disabled units", m_disabled_units),
                          titled("OptionsLabel", "Map/Mod options", m_options)},
                         layout_margin));
}

// Without a replay, default settings and an empty script go through the same steps, which clears
// the tabs. The message is borrowed from the exception's text; nothing is thrown.
wxString ReplayDetails::Show(const ReplayPtr& replay)
{
    m_players->ShowReplay(replay);
    Tabs->SetPageText(players_page, replay ? wxString::Format("Players (%zu)", replay->Users.size()) : "Players");
    ShowSettings(replay ? replay->Settings : ReplaySettings());
    m_disabled_units->Set(replay ? replay->DisabledUnits : Texts());

    const TScript script = replay ? replay->Script() : TScript();
    ShowOptions(script);
    ShowScript(script);
    return replay && !HasStartPosition(replay->Settings) ? CorruptedScript().what() : "";
}

void ReplayDetails::ShowScript(const TScript& script)
{
    wxString text = script.GetScript().Trim();
    text.Replace("\r", "");
    // `ChangeValue` sends no text event, unlike `SetValue`. For the comments below this matters:
    // filling them in must not run `on_edit` as if the player had typed.
    m_script->ChangeValue(text);

    wxString comments;
    // The separator is empty for the first line and a line break afterwards: "a" and "b" give
    // "a\nb". With no break at the end, `GetComments` gets the same two lines back.
    for (const char* line_end = ""; const wxString& line : ReadCommentsFromScript(script))
        comments << std::exchange(line_end, "\n") << line;
    m_comments->ChangeValue(comments);
    SetTabBold(Tabs, comments_page, !comments.empty());
}

std::vector<wxString> ReplayDetails::GetComments() const
{
    return SplitAtChar(m_comments->GetValue(), '\n');
}

void ReplayDetails::ShowSettings(const ReplaySettings& settings)
{
    m_start_position->SetLabel(HasStartPosition(settings)
                                   ? wxString("Start pos : ") + start_positions[*settings.StartPosType]
                                   : wxString(unknown_start_position));
    for (size_t index = 0; const auto& number : numbers)
    {
        const std::optional<int> value = settings.*number.value;
        // A known 1000 gives "Start metal : 1000"; an empty value shows the row's `unknown` text
        // instead.
        m_numbers[index++]->SetLabel(value ? number.caption + std::to_string(*value) : number.unknown);
    }
    for (size_t index = 0; const auto& setting : switches)
    {
        const std::optional<bool> value = settings.*setting.value;
        m_switches[index]->SetValue(value.value_or(false));
        // A setting the replay doesn't tell hides its box, since an unticked one would read as
        // "off".
        m_switches[index++]->Show(value.has_value());
    }
    // New captions and hidden boxes change the sizes needed, so the page is arranged again.
    Tabs->GetPage(settings_page)->Layout();
}

void ReplayDetails::ShowOptions(const TScript& script)
{
    Texts lines;
    // Mod options come before map options, one "key : value" line for each key.
    for (const wxString section : {"GAME/ModOptions", "GAME/MapOptions"})
        for (const wxString& key : script.GetSubKeys(section))
            lines.push_back(key + " : " + script.ReadKeyValue(section + "/" + key));
    m_options->Set(lines);
}
