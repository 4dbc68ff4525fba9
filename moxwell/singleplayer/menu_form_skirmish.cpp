/*
 * Carries out the commands of the skirmish page. Each reads its numbers from the link, where a
 * wrong one throws, and changes the stored skirmish, the map or the options of the battle form.
 * Changes to a member's numbers leave the page as it is, while adding or removing a bot loads it
 * again. Starting turns the stored skirmish into a script for the engine.
 */
#include "moxwell/singleplayer/menu_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/singleplayer/menu_command.h"
#include "moxwell/singleplayer/skirmish_page.h"

namespace
{
constexpr int largest_marker = 1024;

/// The place in `Members` of the one whom the first field names.
int PlaceOf(const Skirmish& skirmish, const MenuCommand& command, int lowest_id = first_player_id)
{
    // Links name members by ids that begin at first_player_id, while the list begins at 0. With
    // three members the ids run to first_player_id + 2, which is place 2. A higher lowest_id shuts
    // out the first members.
    return command.Integer(0, lowest_id, first_player_id + std::ssize(skirmish.Members) - 1) - first_player_id;
}

/// For "PLAYER:NUMBER".
void ChangeMember(Skirmish& skirmish, const MenuCommand& command, int TAIItem::*number, int lowest, int highest)
{
    command.RequireFields(2);
    // Both fields are checked before the assignment, so a refused command changes nothing.
    skirmish.Members[PlaceOf(skirmish, command)].*number = command.Integer(1, lowest, highest);
}

void ChangeStartPosition(Skirmish& skirmish, const MenuCommand& command)
{
    command.RequireFields(3);
    TAIItem& member = skirmish.Members[PlaceOf(skirmish, command)];
    // Both fractions are read into the pair first. If the second is refused, the first hasn't been
    // stored either.
    std::tie(member.StartX, member.StartZ) = std::pair(command.Fraction(1), command.Fraction(2));
}

void Restrict(Skirmish& skirmish, const MenuCommand& command, bool is_disabled)
{
    const wxString& unit = UnitNames[command.Index(0, UnitNames.Count())];
    // Restrictions are kept for each game by its name, so they are still there when the player
    // returns to it. The first use makes an empty list.
    std::vector<wxString>& units = skirmish.Restrictions[BattleForm->CurrentModName];
    // A unit that is disabled twice stands in the list once, and enabling one that isn't there
    // does nothing.
    if (!is_disabled)
        std::erase(units, unit);
    else if (std::ranges::find(units, unit) == units.end())
        units.push_back(unit);
}

/// The map's options are counted behind the game's.
void ChangeOption(const MenuCommand& command)
{
    const LuaOptionList& of_mod = BattleForm->ModOptionList;
    const LuaOptionList& of_map = BattleForm->MapOptionList;
    // With 5 options of the game and 3 of the map, 6 means the map's option at place 1, and 8 is
    // refused.
    const std::size_t index = command.Index(0, of_mod.size() + of_map.size());
    try
    {
        (index < of_mod.size() ? of_mod[index] : of_map[index - of_mod.size()])->SetValue(command.Rest(1));
    }
    catch (const std::invalid_argument&)
    {
        // A value that the option rejects gets the same usage error as a wrong index.
        command.Refuse();
    }
}
} // namespace

void TMenuForm::RunSkirmishCommand(const MenuCommand& command)
{
    const auto show_page = [&]
    {
        // Opening the page by its command resets the members. Going back to it doesn't pass
        // through here and keeps them.
        m_skirmish.ResetMembers();
        LoadMenu("skirmish.html", PageKind::Skirmish);
    };
    const auto add_bot = [&]
    {
        // If no bot was added, the page stays as it is.
        if (m_skirmish.AddBot(command.Argument()))
            ReloadPage();
    };
    const auto remove_bot = [&]
    {
        // The lowest id is one higher here, so the first member can't be removed.
        m_skirmish.RemoveBot(PlaceOf(m_skirmish, command, first_player_id + 1));
        ReloadPage();
    };
    const auto change_marker_size = [&]
    {
        // Only the picture is drawn anew; the next page that is loaded refers to it.
        m_marker_size = command.Integer(0, 0, largest_marker);
        SaveMinimap();
    };
    constexpr int last_team = Skirmish::most_teams - 1;
    // Without sides this would be -1 and refuse every number. With 0 the side that LoadMod sets
    // remains valid.
    const int last_side = std::max(SideList.Count() - 1, 0);

    const std::map<wxString, Step> commands = {
        {"skirmish", show_page},
        {"addbot:", add_bot},
        {"removebot:", remove_bot},
        {"changeside:", [&] { ChangeMember(m_skirmish, command, &TAIItem::Side, 0, last_side); }},
        {"changeid:", [&] { ChangeMember(m_skirmish, command, &TAIItem::Id, 0, last_team); }},
        {"changeteam:", [&] { ChangeMember(m_skirmish, command, &TAIItem::Team, 0, last_team); }},
        {"changehandicap:", [&] { ChangeMember(m_skirmish, command, &TAIItem::Handicap, INT_MIN, INT_MAX); }},
        {"changestartpos:", [&] { ChangeStartPosition(m_skirmish, command); }},
        {"changemetal:", [&] { m_skirmish.StartMetal = command.Integer(0); }},
        {"changeenergy:", [&] { m_skirmish.StartEnergy = command.Integer(0); }},
        {"changemaxunits:", [&] { m_skirmish.MaxUnits = command.Integer(0); }},
        {"changegametype:", [&] { m_skirmish.GameEnd = command.Integer(0, 0); }},
        {"changegamemode:", [&] { m_skirmish.StartPosType = command.Integer(0, 0, StartPosChooseInLobby); }},
        {"changeminimapstartpossize:", change_marker_size},
        {"disableunit:", [&] { Restrict(m_skirmish, command, true); }},
        {"enableunit:", [&] { Restrict(m_skirmish, command, false); }},
        {"changeluaoption:", [&] { ChangeOption(command); }},
        {"selectmap:", [&] { SelectMap(command); }},
        {"start", [&] { StartSkirmish(); }},
    };
    // RunCommand has already looked in its own table, so a word missing here is unknown
    // altogether. Refuse throws, and the iterator is valid below.
    const auto found = commands.find(command.Word());
    if (found == commands.end())
        command.Refuse();
    found->second();
}

void TMenuForm::SelectMap(const MenuCommand& command)
{
    // The form is "selectmap:INDEX:FLAG", and both fields are required. Only the flag "1" loads
    // the page again.
    command.RequireFields(2);
    BattleForm->ChangeMap(command.Index(0, MapList.Count()));
    // The picture follows the change of map and precedes the page, which would otherwise show the
    // map before.
    SaveMinimap();
    if (command.Field(1) == "1")
        ReloadPage();
}

void TMenuForm::StartSkirmish()
{
    // A second click during a game is ignored without a message.
    if (m_engine.IsRunning())
        return;
    // The first condition that isn't met is the one reported. A negative index stands for no map.
    if (BattleForm->CurrentMapIndex < 0)
        MessageDlg("You need to select a map first.", MessageKind::Information);
    else if (BattleForm->CurrentModName.empty())
        MessageDlg("You must select a mod first.", MessageKind::Warning);
    else if (m_skirmish.HasTooManySharedIds())
        MessageDlg("Two or more bots share the same id, please change that.", MessageKind::Warning);
    else
        StartEngine(m_skirmish.GenerateScript(GetSkirmishContent()));
}
