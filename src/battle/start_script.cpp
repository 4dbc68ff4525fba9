/*
 * Turns a battle into the text of the start script that the engine reads. The constructor numbers
 * the members and allies, and `Write` then puts out nested sections that refer to each other by
 * these numbers. A client that is not the founder gets the connection part alone. `WriteContent`
 * has to run before the teams and ally teams are written, because it reads the kind of start
 * positions that both depend on. An exception on the way leaves the caller without any script.
 */
#include "battle/orvel.h"

#include "base/convert.h"
#include "base/safe_text.h"
#include "battle/ibattle.h"
#include "content/igarvik.h"
#include "tdf/tdf_writer.h"

#include <wx/log.h>

#include <map>
#include <optional>
#include <vector>

namespace
{
// Values of the option "startpostype"
constexpr int chosen_in_game = 2;
// `WriteTeam` writes positions for this value, and `WriteAllyTeam` writes start boxes for the one
// above. Other values get neither.
constexpr int chosen_in_lobby = 3;

/// Older engines load the file that stands here, and any player may have named it: only the AIs' own folder counts.
wxString LibraryOfAI(const wxString& ai)
{
    // For example, `other/dir/foo.dll` becomes `AI/Bot-libs/foo.dll`. A name without a folder or
    // with the prefix `LuaAI:` stays, and so does one already in the AIs' folder, in whatever case
    // that is spelt.
    const size_t separator = ai.find_last_of("\\/");
    const bool lies_elsewhere =
        separator != ai.npos && !ai.StartsWith("LuaAI:") && !ai.Left(separator).IsSameAs("AI/Bot-libs", false);
    return lies_elsewhere ? "AI/Bot-libs/" + ai.Mid(separator + 1) : ai;
}

/// Writes the start script of one battle. Texts of other players become one line each; the TDF writer takes care of
/// what else could begin a new entry.
class ScriptWriter
{
public:
    ScriptWriter(IBattle& battle, wxString& script);

    void Write();

private:
    void WriteConnection();
    void WriteContent();
    void WriteOptions(int scope);
    void WriteOptionSection(const wxString& name, int scope);
    void WriteRestrictions();
    void WritePlayer(const User& player);
    void WriteAI(const User& bot);
    void WriteTeam(const User& member, const wxArrayString& sides);
    void WriteAllyTeam(const User& member);

    void WriteText(const wxString& key, const wxString& text) { m_writer.Append(key, OneLine(text)); }
    void WriteUnsigned(const wxString& key, int value) { m_writer.Append(key, static_cast<unsigned>(value)); }

    /// The playing members, without those who come right behind one with the same number.
    std::vector<const User*> FindFirstOfEach(int UserBattleStatus::*number) const;
    /// Throws when the owner has left the battle.
    unsigned GetNumberOfOwner(const User& bot) const;

    IBattle& m_battle;
    TDFWriter m_writer;
    // These point at the battle's own users, so no user may leave while the writer exists.
    std::vector<const User*> m_members;
    std::map<const User*, unsigned> m_numbers; ///< places in the member list, bots included
    std::map<int, unsigned> m_allies;          ///< the allies that play, numbered without gaps
    std::optional<int> m_first_team;           ///< of the first playing member
    // Set by `WriteContent`; until then it matches neither kind of start position.
    int m_start_positions = 0;
    // If false, bots get no section of their own, and their team names the AI library instead.
    const bool m_has_ai_sections;
};

ScriptWriter::ScriptWriter(IBattle& battle, wxString& script)
    : m_battle(battle), m_writer(script), m_has_ai_sections(garvik().SupportsFeature(GF_SKIRMISH_AIS))
{
    for (unsigned i = 0; i < battle.GetNumUsers(); ++i)
    {
        const User& member = battle.GetUserAt(i);
        m_members.push_back(&member);
        m_numbers[&member] = i;
        const UserBattleStatus& status = member.GetBattleStatus();
        // Spectators keep their number in the list but add no ally. An ally number that only
        // spectators hold thus gets no section.
        if (status.spectator)
            continue;
        m_allies[status.ally] = 0;
        if (!m_first_team)
            m_first_team = status.team;
    }
    unsigned number = 0;
    // The map is sorted, so allies 0, 4 and 7 become 0, 1 and 2. This needs the whole set, which
    // is why the first loop enters only a 0.
    for (auto& [ally, compact_number] : m_allies)
        compact_number = number++;
}

void ScriptWriter::Write()
{
    m_writer.EnterSection("GAME");
    WriteConnection();
    if (m_battle.IsFounderMe())
    {
        m_writer.AppendLineBreak();
        WriteContent();

        m_writer.AppendLineBreak();
        m_writer.Append("NumPlayers", static_cast<int>(m_battle.GetNumPlayers()));
        m_writer.Append("NumUsers", static_cast<int>(m_battle.GetNumUsers()));

        m_writer.AppendLineBreak();
        // Players come before AIs, but both keep their places in the member list. A player, a bot
        // and another player give PLAYER0, PLAYER2 and AI1.
        for (const User* member : m_members)
            if (!member->GetBattleStatus().IsBot())
                WritePlayer(*member);
        for (const User* member : m_members)
            if (member->GetBattleStatus().IsBot() && m_has_ai_sections)
                WriteAI(*member);

        m_writer.AppendLineBreak();
        const wxArrayString sides = garvik().GetSides(m_battle.GetHostModName());
        for (const User* member : FindFirstOfEach(&UserBattleStatus::team))
            WriteTeam(*member, sides);

        m_writer.AppendLineBreak();
        for (const User* member : FindFirstOfEach(&UserBattleStatus::ally))
            WriteAllyTeam(*member);
    }
    m_writer.LeaveSection();
}

void ScriptWriter::WriteConnection()
{
    const bool is_founder = m_battle.IsFounderMe();
    const bool punches_holes = m_battle.GetNatType() == NAT_Hole_punching;

    WriteText("HostIP", is_founder ? wxString("localhost") : m_battle.GetHostIp());
    // With hole punching, the founder's engine listens on the internal UDP port instead of the
    // announced one. A joining client still needs the host's port and names its own as
    // `SourcePort`.
    if (is_founder && punches_holes)
        m_writer.Append("HostPort", m_battle.GetMyInternalUdpSourcePort());
    else
        WriteUnsigned("HostPort", m_battle.GetHostPort());
    if (!is_founder && punches_holes)
        m_writer.Append("SourcePort", m_battle.GetMyInternalUdpSourcePort());
    m_writer.Append("IsHost", is_founder);

    // A relay host runs this script itself, under its own name.
    const User& player = is_founder && m_battle.IsProxy() ? m_battle.GetFounder() : m_battle.GetMe();
    WriteText("MyPlayerName", player.GetNick());
}

void ScriptWriter::WriteContent()
{
    WriteText("ModHash", m_battle.LoadMod().hash);
    // Until the server has repeated the host's newest choice, only the local map is the one that he wants to play.
    const GarvikMap& map = m_battle.LoadMap();
    WriteText("MapHash", map.hash);
    WriteText("Mapname", m_battle.IsLocalMapLoaded() ? map.name : m_battle.GetHostMapName());
    WriteText("GameType", m_battle.GetHostModName());

    // A value that is not a number becomes 0, for which neither positions nor boxes are written.
    m_start_positions = wxAtoi(m_battle.GetOptionsWrapper().GetSingleValue("startpostype", ScopeEngine));
    // Engine options stand directly in GAME, while those of the map and the game get sections of
    // their own. The lobby's scope is not written as options: the map name and the restrictions
    // have their own entries.
    WriteOptions(ScopeEngine);
    WriteOptionSection("mapoptions", ScopeMap);
    WriteOptionSection("modoptions", ScopeGame);
    WriteRestrictions();
}

void ScriptWriter::WriteOptions(int scope)
{
    // `WriteText` makes only the value one line, so the key needs its own call.
    for (const OptionValue& option : m_battle.GetOptionsWrapper().GetOptions(scope))
        WriteText(OneLine(option.key), option.value);
}

void ScriptWriter::WriteOptionSection(const wxString& name, int scope)
{
    m_writer.EnterSection(name);
    WriteOptions(scope);
    m_writer.LeaveSection();
}

void ScriptWriter::WriteRestrictions()
{
    const std::map<wxString, int> restrictions = m_battle.GetRestrictions();
    m_writer.Append("NumRestrictions", static_cast<int>(restrictions.size()));
    m_writer.EnterSection("RESTRICT");
    int i = 0;
    // The map sorts by unit name: limits of 0 for `tank` and 5 for `plane` give Unit0=plane,
    // Limit0=5, Unit1=tank, Limit1=0. Without restrictions the count is 0 and the section stays
    // empty.
    for (const auto& [unit, limit] : restrictions)
    {
        WriteText("Unit" + IntToWxString(i), unit);
        WriteUnsigned("Limit" + IntToWxString(i), limit);
        ++i;
    }
    m_writer.LeaveSection();
}

// The team is tested for presence, not for its value, so team 0 is written as well. If nobody
// plays, `m_first_team` is empty and spectators get no team entry.
void ScriptWriter::WritePlayer(const User& player)
{
    const UserBattleStatus& status = player.GetBattleStatus();
    m_writer.EnterSection("PLAYER" + UIntToWxString(m_numbers.at(&player)));
    WriteText("Name", player.GetNick());
    WriteText("CountryCode", player.GetCountry().Lower());
    m_writer.Append("Spectator", status.spectator);
    WriteUnsigned("Rank", player.GetRank());

    // The engine wants a team for spectators, too: any that exists will do.
    if (const std::optional<int> team = status.spectator ? m_first_team : status.team)
        WriteUnsigned("Team", *team);
    m_writer.LeaveSection();
}

void ScriptWriter::WriteAI(const User& bot)
{
    const UserBattleStatus& status = bot.GetBattleStatus();
    m_writer.EnterSection("AI" + UIntToWxString(m_numbers.at(&bot)));
    WriteText("Name", bot.GetNick());
    WriteText("ShortName", status.ai_name);
    WriteText("Version", status.ai_version);
    WriteUnsigned("Team", status.team);
    // This is the number in the owner's PLAYER section, which ties the AI to the client that runs
    // it.
    m_writer.Append("Host", GetNumberOfOwner(bot));
    m_writer.LeaveSection();
}

// Called with the first member found for a team, whose status supplies the entries for the whole
// team. A bot can't lead, so its owner is named as leader.
void ScriptWriter::WriteTeam(const User& member, const wxArrayString& sides)
{
    const UserBattleStatus& status = member.GetBattleStatus();
    m_writer.EnterSection("TEAM" + IntToWxString(status.team));
    if (status.IsBot() && !m_has_ai_sections)
        WriteText("AIDLL", LibraryOfAI(status.ai_name));
    m_writer.Append("TeamLeader", status.IsBot() ? GetNumberOfOwner(member) : m_numbers.at(&member));
    if (m_start_positions == chosen_in_lobby)
    {
        WriteUnsigned("StartPosX", status.pos.x);
        // The lobby's map is flat, and its y is the engine's z.
        WriteUnsigned("StartPosZ", status.pos.y);
    }
    m_writer.Append("AllyTeam", m_allies.at(status.ally));

    // Dividing by 255.0 keeps the fraction: 255 gives 1 and 51 gives 0.2.
    const auto fraction = [](unsigned char part) { return ConvertToWxString(part / 255.0); };
    const wxColour& colour = status.colour;
    m_writer.Append("RGBColor",
                    fraction(colour.Red()) + " " + fraction(colour.Green()) + " " + fraction(colour.Blue()));
    // The test for a negative side comes first, because the cast would turn it into a huge number.
    // A side that the game does not have is left out.
    if (status.side >= 0 && static_cast<size_t>(status.side) < sides.size())
        WriteText("Side", sides[status.side]);
    WriteUnsigned("Handicap", status.handicap);
    m_writer.LeaveSection();
}

void ScriptWriter::WriteAllyTeam(const User& member)
{
    const int ally = member.GetBattleStatus().ally;
    m_writer.EnterSection("ALLYTEAM" + UIntToWxString(m_allies.at(ally)));
    m_writer.Append("NumAllies", 0);
    // The start box is stored under the ally's own number, not the compact one in the section's
    // name. If allies 0 and 4 play, ALLYTEAM1 takes the box of ally 4.
    const BattleStartRect rect = m_battle.GetStartRect(ally);
    if (m_start_positions == chosen_in_game && rect.IsOk())
    {
        // Edges are counted in steps of 1/200 of the map, so 50 becomes 0.250. `FromCDouble`
        // writes a decimal point whatever the locale, and three digits are enough for a single
        // step, 0.005.
        const auto write = [&](const wxString& key, int edge)
        { m_writer.Append(key, wxString::FromCDouble(edge / 200.0, 3)); };
        write("StartRectLeft", rect.left);
        write("StartRectTop", rect.top);
        write("StartRectRight", rect.right);
        write("StartRectBottom", rect.bottom);
    }
    m_writer.LeaveSection();
}

// The member pointer chooses whether teams or allies are compared. Teams 0, 0, 1 give the first
// and the third member. Spectators are skipped before the comparison, so one of them between two
// team mates does not separate these.
std::vector<const User*> ScriptWriter::FindFirstOfEach(int UserBattleStatus::*number) const
{
    std::vector<const User*> found;
    for (const User* member : m_members)
    {
        const UserBattleStatus& status = member->GetBattleStatus();
        if (!status.spectator && (found.empty() || found.back()->GetBattleStatus().*number != status.*number))
            found.push_back(member);
    }
    return found;
}

unsigned ScriptWriter::GetNumberOfOwner(const User& bot) const
{
    // The exception passes through `WriteScriptTxt` to `SaveScript`, which then starts no engine.
    return m_numbers.at(&m_battle.GetUser(bot.GetBattleStatus().owner));
}
} // namespace

wxString Orvel::WriteScriptTxt(IBattle& battle)
{
    wxLogMessage("0 WriteScriptTxt called ");
    wxString script;
    // The writer fills `script` by reference and lives only for this statement, so its pointers to
    // users are not kept.
    ScriptWriter(battle, script).Write();
    return script;
}
