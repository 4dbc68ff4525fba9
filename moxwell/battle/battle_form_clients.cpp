// The list of the battle's users and bots, and of the players of a hosted recording

#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/client_order.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

namespace
{
using Member = TBattleForm::Member;

constexpr int replay_row_color = PackColor(221, 221, 255);
constexpr int away_color = PackColor(159, 159, 159);
constexpr int in_game_color = PackColor(17, 17, 159);
constexpr int dot_outline_color = PackColor(128, 128, 128);
constexpr int white = PackColor(255, 255, 255);
/// What a cell leaves behind each picture.
constexpr int picture_gap = 3;

// `LadderRank` and `LadderRating`
constexpr int not_known_yet = -1;
constexpr int not_answered = -2;

// A record that is not in the list gives the list's size, not an error: in a list of four the
// result is 4, which DrawUserCell would show as 5.
template <typename Record>
int PlaceIn(const std::vector<Record>& records, const Record& record)
{
    return static_cast<int>(std::ranges::find(records, record) - records.begin());
}

void DrawFlagSideAndRank(ListCell& cell, const TClient& client)
{
    if (CurrentPreferences.ShowFlags)
        cell.DrawPicture(MainForm->GetFlagBitmap(client.CountryCode));
    // Spectators and sides without a picture leave an equally wide gap, so that rank and name keep
    // their place from row to row.
    if (const wxBitmap side = SidePicture(client.GetSide()); side.IsOk() && client.IsPlayer())
        cell.DrawPicture(side);
    else
        cell.Skip(SidePictureSize + picture_gap);
    cell.DrawPicture(MainForm->RanksImageList.Get(client.GetRank()));
}

void DrawUserName(ListCell& cell, const ClientPtr& client)
{
    DrawFlagSideAndRank(cell, *client);
    if (client->GetBotMode())
        cell.DrawPicture(MainForm->BotImage);

    // The clipper starts at the present cell.x, so the group's colour begins behind the flag,
    // side, rank and bot pictures. It is released at the end of the block, before the name is
    // drawn.
    if (const GroupPtr group = client->GetGroup())
    {
        const wxDCClipper behind_the_pictures(cell.dc, wxRect({cell.x, cell.rect.y}, cell.rect.GetBottomRight()));
        cell.Fill(ToColour(group->Color));
    }
    // In game wins over away when both are set.
    if (client->GetInGameStatus() || client->GetAwayStatus())
        cell.SetTextColour(ToColour(client->GetInGameStatus() ? in_game_color : away_color));
    for (const int cup : client->LadderCups)
        cell.DrawPicture(MainForm->LadderCupsImageList.Get(cup));
    cell.DrawText(client->Name);

    for (const ScriptPlayerIcon& icon : ScriptPlayerIcons(client->CustomIconIds))
        cell.DrawPicture(icon.picture);
    if (client == CurrentBattle->GetFounder())
        cell.DrawPicture(MainForm->PlayerStateImageList.Get(PlayerPictureHost));
    if (client->GetAccess())
        cell.DrawPicture(MainForm->PlayerStateImageList.Get(PlayerPictureModerator));
}

/// Those who share a commander have the whole cell in their colour.
void DrawId(ListCell& cell, const BattleMember& member, bool is_sharing)
{
    constexpr int diameter = 11;
    constexpr int gap = 4;
    const wxColour colour = ToColour(member.TeamColor);
    // Turns each colour channel round: 200, 30, 0 becomes 55, 225, 255.
    const wxColour opposite = ToColour(white & ~member.TeamColor);
    if (is_sharing)
    {
        cell.Fill(colour);
        cell.SetTextColour(opposite);
    }

    const wxString text = std::to_string(member.GetTeamNo() + 1);
    // Dot, gap and number are centred as one piece: in a cell 50 wide with a number 8 wide, (50 -
    // 11 - 4 - 8) / 2 puts the dot 13 from the left.
    const int left = cell.rect.x + (cell.rect.width - diameter - gap - cell.dc.GetTextExtent(text).x) / 2;
    cell.dc.SetPen(is_sharing ? opposite : ToColour(dot_outline_color));
    cell.dc.SetBrush(colour);
    cell.dc.DrawEllipse(left, cell.rect.y + (cell.rect.height - diameter) / 2, diameter, diameter);
    cell.x = left + diameter + gap;
    cell.DrawText(text);
}

/// What players, bots and the players of a recording have alike.
void DrawPlayerCell(ListCell& cell, const BattleMember& member, bool is_sharing)
{
    if (cell.column == IdColumn)
        DrawId(cell, member, is_sharing);
    else if (cell.column == TeamColumn)
        cell.DrawText(std::to_string(member.GetAllyNo() + 1), wxALIGN_CENTER);
    else if (cell.column == BonusColumn)
        cell.DrawText(std::to_string(member.GetHandicap()));
}

// Spectators get no mark, except in a replay battle. The picture is centred by hand, since
// DrawPicture draws at cell.x.
void DrawReady(ListCell& cell, const TClient& client)
{
    if (!client.IsPlayer() && !TBattleForm::IsReplayBattle())
        return;
    cell.x = cell.rect.x + (cell.rect.width - MainForm->ReadyStateImageList.Width()) / 2;
    cell.DrawPicture(MainForm->ReadyStateImageList.Get(client.GetReadyStatus()));
}

// Still waiting is shown as dots; a missing answer and zero are both shown as n/a.
wxString LadderText(int number)
{
    return number == not_known_yet ? "..." : number == not_answered || number == 0 ? "n/a" : std::to_string(number);
}

void DrawUserCell(ListCell& cell, const ClientPtr& client)
{
    switch (cell.column)
    {
    case NameColumn:
        return DrawUserName(cell, client);
    case ReadyColumn:
        return DrawReady(cell, *client);
    case SyncColumn:
        // A state for which there is no picture leaves the cell empty instead of reading past the
        // list.
        if (client->GetSync() < MainForm->SyncImageList.Count())
            cell.DrawPicture(MainForm->SyncImageList.Get(client->GetSync()));
        return;
    case CpuColumn:
        // CPU counts in MHz: 2400 is shown as 2.4 GHz, and 0 means that the speed is unknown.
        return cell.DrawText(client->CPU == 0 ? wxString("? Ghz") : wxString::Format("%.1f GHz", client->CPU / 1000.0));
    case LadderRankColumn:
        return cell.DrawText(LadderText(client->LadderRank));
    case LadderRatingColumn:
        // Zero is handled here before LadderText could turn it into n/a: it marks a user without a
        // ladder account, in red.
        if (client->LadderRating != 0)
            return cell.DrawText(LadderText(client->LadderRating));
        cell.Fill(*wxRED);
        return cell.DrawText("No ladder account.");
    case OrderColumn:
        // The place in the battle's own list, not the row, so sorting the view does not change the
        // number.
        return cell.DrawText(std::to_string(PlaceIn(CurrentBattle->Clients, client) + 1));
    default:
        if (client->IsPlayer())
            DrawPlayerCell(cell, *client, client->isComSharing());
    }
}

void DrawBotCell(ListCell& cell, const BotPtr& bot)
{
    cell.SetTextColour(ToColour(Colors.BotText));
    switch (cell.column)
    {
    case NameColumn:
        cell.DrawPicture(SidePicture(bot->GetSide()));
        return cell.DrawText(bot->Name);
    case SyncColumn:
        return cell.DrawText(bot->OwnerName);
    case CpuColumn:
        return cell.DrawText(bot->AIDll);
    case LadderRankColumn:
    case LadderRatingColumn:
        return cell.DrawText("-");
    case OrderColumn:
        // Bots count on after the players: with 6 clients, 2 of them spectators, the first bot
        // gets 6 - 2 + 0 + 1 = 5.
        return cell.DrawText(std::to_string(std::ssize(CurrentBattle->Clients) - CurrentBattle->CountSpectators() +
                                            PlaceIn(CurrentBattle->Bots, bot) + 1));
    default:
        DrawPlayerCell(cell, *bot, bot->isComSharing());
    }
}

// Ready, sync, CPU and order fall through to DrawPlayerCell, which draws nothing for them. Sharing
// is not worked out for recorded players, hence false.
void DrawRecordedCell(ListCell& cell, const TClient& client)
{
    if (cell.column == NameColumn)
    {
        DrawFlagSideAndRank(cell, client);
        cell.DrawText(client.Name);
    }
    else if (cell.column == LadderRankColumn || cell.column == LadderRatingColumn)
        cell.DrawText("-");
    else if (client.IsPlayer())
        DrawPlayerCell(cell, client, false);
}

// Recorded players also have a Client, so they must be told apart before it is tested. An empty
// Member draws nothing.
void DrawCell(ListCell& cell, const Member& member)
{
    if (member.Bot)
        DrawBotCell(cell, member.Bot);
    else if (member.IsFromReplay)
        DrawRecordedCell(cell, *member.Client);
    else if (member.Client)
        DrawUserCell(cell, member.Client);
}

wxString HintOf(const Member& member)
{
    if (!member.Client || member.IsFromReplay)
        return {};
    const TClient& client = *member.Client;
    wxString hint = client.Name + " - " + TMainForm::GetCountryName(client.CountryCode);
    // The side is capped at the last known name; the test for an empty list comes first because
    // Count() - 1 would then be no index.
    if (client.IsPlayer() && !SideList.IsEmpty())
        hint << " - " << SideList[std::min(client.GetSide(), SideList.Count() - 1)];
    if (const GroupPtr group = client.GetGroup())
        hint << ", " << group->Name;
    return hint;
}

void OrderClients(TBattleForm& room, int column, bool descending)
{
    KeepInOrder(room.SortedClients, CurrentBattle->Clients, column, descending, CompareClients);
    KeepInOrder(room.SortedReplayClients, TBattleForm::IsReplayBattle() ? ReplayClients : std::vector<ClientPtr>(),
                column, descending, CompareClients);
}

bool HasBattle()
{
    return TBattleForm::IsBattleActive() && CurrentBattle;
}
} // namespace

void TBattleForm::SetUpClientsList()
{
    VirtualDrawTree& list = *VDTBattleClients;
    // Each handler looks its row up anew, so a row that has gone since yields an empty Member
    // rather than a stale record.
    list.OnDrawCell = [this](ListCell& cell) { DrawCell(cell, GetNodeClient(cell.row)); };
    list.OnGetRowColour = [this](int row)
    { return GetNodeClient(row).IsFromReplay ? std::optional(ToColour(replay_row_color)) : std::nullopt; };
    list.OnGetHint = [this](int row, int, int) { return HintOf(GetNodeClient(row)); };
    list.OnDblClick = [this](int row, int)
    {
        if (const Member member = GetNodeClient(row); member.Client && !member.IsFromReplay)
            MainForm->OpenPrivateChat(member.Client->Name);
    };
    list.OnHeaderClick = [this](int column)
    {
        TPreferences& preferences = CurrentPreferences;
        // A second click on the same column turns the direction round, another column begins
        // ascending. This has to be worked out before the style is overwritten, for it compares
        // with the old one.
        preferences.BattleClientSortDirection =
            column == preferences.BattleClientSortStyle && !preferences.BattleClientSortDirection;
        preferences.BattleClientSortStyle = column;
        ResortClientsListBox();
    };
}

// Row numbers run through clients, bots and recorded players laid end to end: with 3 clients and 2
// bots, row 4 becomes 4 - 3 = 1, the second bot. UpdateClientsListBox joins the lists in the same
// order, and the two must change together. No battle or a row out of range gives an empty Member.
TBattleForm::Member TBattleForm::GetNodeClient(int row) const
{
    if (row < 0 || !HasBattle())
        return {};
    std::size_t index = row;
    if (index < SortedClients.size())
        return {SortedClients[index], nullptr};
    index -= SortedClients.size();
    if (index < SortedBots.size())
        return {nullptr, SortedBots[index]};
    index -= SortedBots.size();
    return index < SortedReplayClients.size() ? Member{SortedReplayClients[index], nullptr, true} : Member{};
}

void TBattleForm::SortClientList(int column, bool descending, bool full)
{
    if (!HasBattle())
        return;
    // Emptied lists are ordered from scratch; otherwise the present order is the starting point.
    if (full)
    {
        SortedClients.clear();
        SortedReplayClients.clear();
    }
    OrderClients(*this, column, descending);
    UpdateClientsListBox();
}

void TBattleForm::SortBotList(int column, bool descending, bool full)
{
    if (!HasBattle())
        return;
    if (full)
        SortedBots.clear();
    KeepInOrder(SortedBots, CurrentBattle->Bots, column, descending, CompareBots);
    UpdateClientsListBox();
}

void TBattleForm::ResortClientsListBox()
{
    SortedClients.clear();
    SortedBots.clear();
    SortedReplayClients.clear();
    UpdateClientsListBox();
}

// Brings the three sorted lists in line with the battle, hands them to the view as rows and
// refreshes the team counters. Without a battle the lists are emptied, so the view lets go of the
// old members.
void TBattleForm::UpdateClientsListBox()
{
    const int column = CurrentPreferences.BattleClientSortStyle;
    const bool descending = CurrentPreferences.BattleClientSortDirection;
    if (HasBattle())
    {
        OrderClients(*this, column, descending);
        KeepInOrder(SortedBots, CurrentBattle->Bots, column, descending, CompareBots);
    }
    else
    {
        SortedClients.clear();
        SortedBots.clear();
        SortedReplayClients.clear();
    }

    std::vector<std::shared_ptr<BattleMember>> rows(SortedClients.begin(), SortedClients.end());
    rows.insert(rows.end(), SortedBots.begin(), SortedBots.end());
    rows.insert(rows.end(), SortedReplayClients.begin(), SortedReplayClients.end());
    // The focus is a row number: when the count changes, it could come to rest on someone else.
    if (std::ssize(rows) != VDTBattleClients->GetRowCount())
        VDTBattleClients->SetFocusedRow(-1);
    VDTBattleClients->SetRows(rows);
    VDTBattleClients->SetSortColumn(column, !descending);
    RefreshTeamNbr();
}

void TBattleForm::RefreshTeamNbr()
{
    if (!HasBattle())
        return;
    // Runs at every update of the list, so the label is touched only when its text has changed.
    if (const wxString text = TeamCountersText(*CurrentBattle); text != TeamNbrLabel->GetLabelText())
        SetCaption(TeamNbrLabel, text);
}
