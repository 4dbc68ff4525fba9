/*
 * Packs the player's own controls into the battle status that goes to the server, and writes
 * statuses that come back into the same controls. The team and ally buttons and the spectator box
 * are themselves the store for their values, so a click first changes the control and then sends.
 * In the other direction, FollowMyBattleStatus merges what the host has changed with an own change
 * still under way, and sets the controls with sending switched off. Colours are places in the
 * shared TeamColorTable, whose first place can be lent to a colour forced from outside.
 */
#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/bot_names.h"
#include "moxwell/battle/disable_units_form.h"
#include "moxwell/battle/flag_guard.h"
#include "moxwell/battle/pickers.h"
#include "moxwell/colors/color_picker_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/preferences/preferences.h"

#include <wx/menu.h>

#include <climits>

namespace
{
/// From here on two team colours can be told apart in the game.
constexpr int least_color_distance = 90;

// Lies above wxID_HIGHEST and so above wxID_CANCEL, which lets PickBelow tell an item from
// "Cancel" by comparing ids.
constexpr int first_item_id = wxID_HIGHEST + 1;

// Names the command when it is sent, and is also the key by which OwnChanges finds its echo.
constexpr const char* own_status = "MYBATTLESTATUS";

/// Without the bonus, which only the host grants.
wxString StatusParameters(std::uint32_t status, int color)
{
    // Clearing the bonus also matters for comparison: FollowMyBattleStatus compares these texts,
    // and a bonus in the server's status must not make it look different from the own one.
    return wxString::Format("%u %d", BattleStatusBits::Handicap.With(status, 0), color);
}

/// `mine`, and what the host has changed in the status meanwhile.
std::uint32_t WithChanges(std::uint32_t mine, std::uint32_t before, std::uint32_t now)
{
    using namespace BattleStatusBits;
    // A field that differs between `before` and `now` is taken from `now`, the others stay as in
    // `mine`. Say `mine` has team 4 and ally 1, `before` team 2 and ally 1, `now` team 2 and ally
    // 3: the result has team 4 and ally 3. Sync is not listed, because only this client knows it.
    for (const BitField& field : {Ready, Team, Ally, Mode, Side})
        if (field.Read(before) != field.Read(now))
            mine = field.With(mine, field.Read(now));
    return mine;
}

/// The chosen item's number, counted from `first_item_id`; -1 for "Cancel" and for none.
int PickBelow(wxWindow& control, wxMenu& menu)
{
    menu.AppendSeparator();
    menu.Append(wxID_CANCEL, "Cancel");
    // GetRect is relative to the parent, so the parent has to open the menu for it to appear at
    // the lower left corner of the control.
    const int id = control.GetParent()->GetPopupMenuSelectionFromUser(menu, control.GetRect().GetBottomLeft());
    return id >= first_item_id ? id - first_item_id : -1;
}

/// The players and the bots.
std::vector<const BattleMember*> PlayingMembers(bool exclude_myself)
{
    // Spectators are left out, so their numbers and colours count as free. The plain pointers own
    // nothing and are valid only while the battle keeps these members, so use the list at once.
    std::vector<const BattleMember*> members;
    for (const ClientPtr& client : CurrentBattle->Clients)
        if (client->IsPlayer() && !(exclude_myself && client->Name == MainForm->MyUsername))
            members.push_back(client.get());
    for (const BotPtr& bot : CurrentBattle->Bots)
        members.push_back(bot.get());
    return members;
}

/// 0 when all are taken.
int FirstFreeId(const std::vector<const BattleMember*>& members)
{
    // Team numbers 0, 1 and 3 in use give 2. Ally numbers are not looked at.
    for (int id = 0; id < MaxTeams; ++id)
        if (std::ranges::find(members, id, &BattleMember::GetTeamNo) == members.end())
            return id;
    return 0;
}

/// The first in the palette that nobody can mistake for his own, or else the one that differs most from all others.
int FreestColor(const std::vector<const BattleMember*>& members)
{
    int best = 0;
    // Starts below zero so that the first colour is accepted even at distance 0.
    int best_distance = -1;
    for (int index = 0; index < TeamColorCount && best_distance < least_color_distance; ++index)
    {
        // The distance of a colour is that to its nearest member. If the first three colours have
        // 20, 95 and 200, index 1 is chosen and the third is not tried, since 95 reaches the
        // limit. Without members the distance stays INT_MAX and index 0 wins at once.
        int distance = INT_MAX;
        for (const BattleMember* member : members)
            distance = std::min(distance, ColorDistance(TeamColorTable[index], member->TeamColor));
        if (distance > best_distance)
            std::tie(best, best_distance) = std::pair(index, distance);
    }
    return best;
}
} // namespace

// Handicap is not among the fields and stays 0, as the status starts from zero.
std::uint32_t TBattleForm::GetMyBattleStatus() const
{
    const std::pair<BitField, int> fields[] = {
        {BattleStatusBits::Ready, AmIReady()},
        {BattleStatusBits::Team, GetMyTeamNo()},
        {BattleStatusBits::Ally, GetMyAllyNo()},
        {BattleStatusBits::Mode, SpectateCheckBox->GetValue() ? SpectatorMode : PlayerMode},
        {BattleStatusBits::Sync, MySynced ? Synced : Unsynced},
        {BattleStatusBits::Side, GetMySide()},
    };
    std::uint32_t status = 0;
    for (const auto& [field, value] : fields)
        status = field.With(status, value);
    return status;
}

// Sets the controls without telling the server. SetMyReadyStatus sends by itself, so without the
// guard a status with the new ready flag and the old team and ally numbers would go out halfway. A
// caller that wants the result sent must do so afterwards.
void TBattleForm::SetMyBattleStatus(int side, bool ready, int team, int ally, bool is_player)
{
    const FlagGuard quiet(BattleStatusSendEnabled, false);
    // A side number outside the list leaves the current side alone, whereas ChangeSide would clamp
    // it to some other side.
    if (SideList.HasIndex(side))
        ChangeSide(side, false);
    SetMyReadyStatus(ready);
    SetMyTeamNo(team);
    SetMyAllyNo(ally);
    SetChecked(SpectateCheckBox, !is_player);
}

void TBattleForm::SetMyReadyStatus(bool ready)
{
    // Locking takes the focus from an option's editor, which then sends what was typed: that comes first.
    m_ready = ready;
    ReadyButton->SetBitmap(MainForm->ReadyStateImageList.Get(ready));
    UpdateEnabledControls();
    SendMyBattleStatusToServer();
}

void TBattleForm::SendMyBattleStatusToServer()
{
    // A call that fails this test is dropped and not kept for later. BattleStatusRequested holds
    // the status back until the server has asked for it.
    if (IsBattleActive() && BattleStatusRequested && BattleStatusSendEnabled && !BattleLoading)
        SendOwnChange(own_status, StatusParameters(GetMyBattleStatus(), TeamColorTable.at(MyColorIndex)));
}

void TBattleForm::FollowMyBattleStatus(const BattleMember& now, const BattleMember& before)
{
    const wxString parameters = StatusParameters(now.BattleStatus, now.TeamColor);
    const int my_color = TeamColorTable.at(MyColorIndex);
    // An echo is not written into the controls, because they may already show a newer choice of
    // the player.
    if (OwnChanges.TakeEcho(own_status, parameters))
    {
        // What the host has changed while this was under way has been lost at the server.
        if (!OwnChanges.Has(own_status) && parameters != StatusParameters(GetMyBattleStatus(), my_color))
            SendMyBattleStatusToServer();
        return;
    }

    // Until the player's first word the server has an empty status for him, with what the host has changed in it.
    BattleMember shown = now;
    // A status that arrives while an own change is under way does not contain that change yet.
    // Taken as a whole it would set the controls back, so only the differences between `before`
    // and `now` are applied to what they show.
    if (!BattleStatusRequested || OwnChanges.Has(own_status))
    {
        shown.BattleStatus = WithChanges(GetMyBattleStatus(), before.BattleStatus, now.BattleStatus);
        shown.TeamColor = before.TeamColor == now.TeamColor ? my_color : now.TeamColor;
    }
    // Nothing is sent on this path: the guard in SetMyBattleStatus and the `false` in
    // ShowTeamColor prevent the host's change from being answered with another status.
    SetMyBattleStatus(shown.GetSide(), BattleStatusBits::Ready.Read(shown.BattleStatus), shown.GetTeamNo(),
                      shown.GetAllyNo(), BattleStatusBits::Mode.Read(shown.BattleStatus) == PlayerMode);
    ShowTeamColor(shown.TeamColor);
}

// On false the three results are left untouched, so the caller must have given them values before.
// On success the ally number equals the team number.
bool TBattleForm::FigureOutBestPossibleTeamAllyAndColor(bool exclude_myself, int& team, int& ally, int& color_index)
{
    if (!IsBattleActive() || IsReplayBattle())
        return false;
    const std::vector<const BattleMember*> members = PlayingMembers(exclude_myself);
    team = ally = FirstFreeId(members);
    color_index = FreestColor(members);
    return true;
}

int TBattleForm::GetMyTeamNo() const
{
    return NumberOnButton(*MyTeamNoButton);
}

int TBattleForm::GetMyAllyNo() const
{
    return NumberOnButton(*MyAllyNoButton);
}

// Changes only the button; the caller decides whether the status is sent.
void TBattleForm::SetMyTeamNo(int team)
{
    ShowNumberOnButton(*MyTeamNoButton, team);
}

void TBattleForm::SetMyAllyNo(int ally)
{
    ShowNumberOnButton(*MyAllyNoButton, ally);
}

void TBattleForm::ChangeTeamColor(int color_index, bool send)
{
    // The clamp keeps MyColorIndex a valid place in the palette, on which the reads of
    // TeamColorTable elsewhere rely.
    MyColorIndex = std::clamp(color_index, 0, TeamColorCount - 1);
    ShowColorOnButton(*TeamColorSpeedButton, MyColorIndex);
    if (send)
        SendMyBattleStatusToServer();
}

void TBattleForm::ShowTeamColor(int color)
{
    if (std::ranges::find(TeamColorTable, color) == TeamColorTable.end())
    {
        // An earlier loan must be returned first, or the lent colour would be stored as the
        // player's own. With A in front, a forced X puts X there and keeps A; a forced Y then
        // brings A back before Y takes the place, so A is still the one kept.
        PutOwnColorBack();
        m_forced_color = {color, std::exchange(TeamColorTable.front(), color)};
        MainForm->UpdateColorImageList();
    }
    // The search succeeds in either case, since a missing colour has just been put in front.
    ChangeTeamColor(std::ranges::find(TeamColorTable, color) - TeamColorTable.begin(), false);
}

void TBattleForm::PutOwnColorBack()
{
    // The player may have given this place another colour meanwhile.
    if (m_forced_color && TeamColorTable.front() == m_forced_color->color)
    {
        TeamColorTable.front() = m_forced_color->own_color;
        MainForm->UpdateColorImageList();
    }
    // The loan ends even when nothing was put back: a colour chosen since then wins over the kept
    // one.
    m_forced_color.reset();
}

void TBattleForm::ChangeSide(int side, bool send)
{
    // With two sides, 5 becomes 1. While no sides are known, MaxSides takes the place of the
    // count; a count of 0 would give clamp an upper limit of -1, below the lower one.
    m_side = std::clamp(side, 0, (SideList.IsEmpty() ? MaxSides : SideList.Count()) - 1);
    ShowSideOnButton(*MySideButton, m_side);
    if (send)
        SendMyBattleStatusToServer();
}

int TBattleForm::ChooseColorDialog(wxWindow& control, int current)
{
    // One past the last place in the palette, so it cannot be confused with the number of a
    // colour.
    constexpr int customize = TeamColorCount;
    wxMenu menu;
    AppendColorItems(menu, first_item_id, current);
    menu.AppendSeparator();
    menu.Append(first_item_id + customize, "Customize ...");
    const int choice = PickBelow(control, menu);
    if (choice != customize)
        return choice;

    // The picked colour takes the place of the current one in the palette.
    const int index = current >= 0 && current < TeamColorCount ? current : MyColorIndex;
    // A `current` outside the palette has been replaced by the player's own place, so there is a
    // colour to start from.
    const int before = TeamColorTable[index];
    const int picked = InputColor("Color Picker", before);
    // An unchanged colour counts as no choice, and the caller gets -1 as after "Cancel".
    if (picked == before)
        return -1;
    TeamColorTable[index] = picked;
    MainForm->UpdateColorImageList();
    // The place that was changed may be the player's own, whichever control opened the menu, so
    // his button is drawn again.
    ShowColorOnButton(*TeamColorSpeedButton, MyColorIndex);
    return index;
}

int TBattleForm::ChooseNumberDialog(wxWindow& control, int current)
{
    wxMenu menu;
    AppendNumberItems(menu, first_item_id, current);
    return PickBelow(control, menu);
}

int TBattleForm::ChooseSideDialog(wxWindow& control, int current)
{
    wxMenu menu;
    AppendSideItems(menu, first_item_id, current);
    return PickBelow(control, menu);
}

void TBattleForm::TeamColorSpeedButtonClick()
{
    if (const int index = ChooseColorDialog(*TeamColorSpeedButton, MyColorIndex); index >= 0)
        ChangeTeamColor(index, true);
}

void TBattleForm::SpectateCheckBoxClick()
{
    SendMyBattleStatusToServer();
}

void TBattleForm::AddBotButtonClick()
{
    int team = 0;
    int ally = 0;
    int color_index = 0;
    // The player himself is counted as a member here, so his number and colour are not offered to
    // the bot. Without an active battle the form opens with the values it had.
    if (FigureOutBestPossibleTeamAllyAndColor(false, team, ally, color_index))
    {
        AddBotForm->SetTeamNo(team);
        AddBotForm->SetAllyNo(ally);
        AddBotForm->SetColorIndex(color_index);
        wxTextCtrl& name = *AddBotForm->BotNameEdit;
        // An empty name stays empty. ChangeValue, unlike SetValue, raises no text event.
        if (!name.IsEmpty())
            name.ChangeValue(FindFreeBotName(name.GetValue(), CurrentBattle->Bots));
    }
    AddBotForm->ShowModal();
}

void TBattleForm::AddUnitsSpeedButtonClick()
{
    // The dialog is modal and the battle can end or change under it; the choice is then discarded.
    const BattlePtr battle = CurrentBattle;
    if (!IsHosting() || DisableUnitsForm->ShowModal() != wxID_OK || CurrentBattle != battle)
        return;
    const std::vector<wxString> units = DisableUnitsForm->GetCheckedUnits();
    DisabledUnits = wxArrayString(units.size(), units.data());
    PopulateDisabledUnitsVDT();
    // The NUL switches the escaping of wxJoin off, so the names go out as they are.
    const wxString names = wxJoin(DisabledUnits, ' ', '\0');
    // The whole list is replaced: enabling everything first frees the units that are no longer
    // checked. With nothing checked, this command is enough.
    MainForm->TryToSendCommand("ENABLEALLUNITS");
    if (!units.empty())
        MainForm->TryToSendCommand("DISABLEUNITS", names);
}
