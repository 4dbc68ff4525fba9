#include "moxwell/hosting/open_battle_line.h"

#include "base/safe_text.h"
#include "moxwell/misc/sites.h"

wxString OpenBattleParameters(const BattleToOpen& battle)
{
    const auto field = [](const wxString& text, const char* if_empty)
    { return text.empty() ? wxString(if_empty) : OneLine(text); };
    return wxString::Format("%d %d %s %d %d %d %d %d %s\t%s\t%s", battle.is_replay ? 1 : 0, battle.nat_type,
                            field(battle.password, "*"), battle.port, battle.max_players, battle.mod_hash,
                            battle.rank_limit, battle.map_hash, OneLine(battle.map), field(battle.title, "(none)"),
                            OneLine(battle.mod));
}

wxString LadderBattlePassword()
{
    return ProgramSetting("LadderBattlePassword", "fenmorquib5");
}
