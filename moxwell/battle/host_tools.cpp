/*
 * Carries out what a host does to the players of a battle: forcing ids, allies and colours,
 * ringing, and working out free ids and distinct colours. The forcing functions send a command
 * through `MainForm`. `IdsForPlayers` and `FixColors` only compute, and leave it to the caller to
 * apply the result.
 */
#include "moxwell/battle/host_tools.h"

#include "moxwell/battle/auto_teams_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/preferences/preferences.h"

#include <wx/menuitem.h>

#include <climits>

namespace
{
constexpr int least_color_distance = 80;

void Force(const wxString& command, const TClient& client, int value)
{
    MainForm->TryToSendCommand(command, wxString::Format("%s %d", client.Name, value));
}

// Tries a grid of 26 values per channel, 0 to 250, and keeps the candidate whose nearest neighbour
// is furthest away; the first wins a tie. The inner loop stops once a neighbour is no further than
// the best so far, since the candidate has lost by then. Without others the first candidate,
// black, is the answer.
int FurthestFrom(const std::vector<int>& others)
{
    constexpr int step = 10;
    int best = 0;
    int best_distance = -1;
    for (int red = 0; red < 256; red += step)
        for (int green = 0; green < 256; green += step)
            for (int blue = 0; blue < 256; blue += step)
            {
                const int candidate = PackColor(red, green, blue);
                int distance = INT_MAX;
                for (auto other = others.begin(); other != others.end() && distance > best_distance; ++other)
                    distance = std::min(distance, ColorDistance2(candidate, *other));
                if (distance > best_distance)
                    std::tie(best, best_distance) = std::pair(candidate, distance);
            }
    return best;
}
} // namespace

void SayAction(const wxString& text)
{
    MainForm->TryToSendCommand("SAYBATTLEEX", text);
}

void ForceTeamNo(TClient& client, int team)
{
    if (BattleForm->mnuBlockTeams->IsChecked())
        client.SetTeamNo(team);
    Force("FORCETEAMNO", client, team);
}

void ForceAllyNo(TClient& client, int ally)
{
    if (BattleForm->mnuBlockTeams->IsChecked())
        client.SetAllyNo(ally);
    Force("FORCEALLYNO", client, ally);
}

void ForceTeamColor(const TClient& client, int color)
{
    Force("FORCETEAMCOLOR", client, color);
}

std::vector<int> IdsForPlayers(int count)
{
    std::vector<int> free_ids;
    for (int id = 0; id < MaxTeams; ++id)
        if (std::ranges::find(CurrentBattle->Bots, id, &TBot::GetTeamNo) == CurrentBattle->Bots.end())
            free_ids.push_back(id);

    // With ids 1, 3 and 4 free, five players get 1, 3, 4, 1, 3. When no id is free, everyone gets
    // 0.
    std::vector<int> ids(count, 0);
    for (int place = 0; place < count && !free_ids.empty(); ++place)
        ids[place] = free_ids[place % free_ids.size()];
    return ids;
}

void Ring(const TClient& client)
{
    MainForm->ProcessCommand("RING " + client.Name, true);
}

void BalanceTeamsButtonClick()
{
    if (AutoTeamsForm->AutoApplyCheckBox->GetValue())
        AutoTeamsForm->ApplyCurrentConfiguration();
    else
        AutoTeamsForm->ShowModal();
}

void SetBotLibItemClick(int bot_index, const wxString& ai)
{
    if (CurrentBattle)
        CurrentBattle->Bots.at(bot_index)->AIDll = ai;
}

std::vector<int> FixColors(std::vector<int> colors, const std::vector<int>& fixed)
{
    const auto count = static_cast<std::ptrdiff_t>(colors.size());
    colors.insert(colors.end(), fixed.begin(), fixed.end());
    // Of two colours that clash the earlier one gives way: with two equal ones and nothing fixed,
    // only the first changes. Its replacement is measured against all others, including the
    // earlier ones already settled. The fixed colours at the end are compared with but not
    // changed, and are cut off again below.
    for (auto color = colors.begin(); color != colors.begin() + count; ++color)
    {
        const auto is_too_near = [&](int later) { return ColorDistance(*color, later) < least_color_distance; };
        if (std::none_of(color + 1, colors.end(), is_too_near))
            continue;
        std::vector<int> others(colors.begin(), color);
        others.insert(others.end(), color + 1, colors.end());
        *color = FurthestFrom(others);
    }
    colors.resize(count);
    return colors;
}
