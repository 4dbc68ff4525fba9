// The controls of the host dialog, and its three modes

#include "moxwell/hosting/host_battle_form.h"

#include "moxwell/content/utility.h"
#include "moxwell/forms/focus_keeper.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/hosting/host_info_form.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/records.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/users/rank_box.h"
#include "moxwell/windows/init_wait_form.h"

namespace
{
constexpr int fewest_players = 2;
constexpr int most_players = 16;
/// By `HostMode`.
constexpr std::array host_captions = {"Host", "Host Ladder", "Host Replay"};

wxBitmapComboBox* NewRankLimitBox(wxWindow* parent)
{
    wxBitmapComboBox* box = NewRankBox(parent, "RankComboBox");
    // Index 0 becomes "(No limit)", which `HostReplay1Click` relies on when it selects 0.
    box->Delete(0);
    box->SetSelection(box->Insert("(No limit)", wxNullBitmap, 0));
    return box;
}

/// The chosen game stays chosen; when it is gone, none is.
void ListAllMods(wxChoice& box)
{
    // Read before `Set`, which clears the selection with the entries. The name is looked up again
    // because its index may have changed.
    const wxString chosen = box.GetStringSelection();
    box.Set(ModList.Names());
    box.SetSelection(ModList.IndexOf(chosen));
}
} // namespace

THostBattleForm::THostBattleForm() : Form("HostBattleForm", "Host battle", wxDefaultSize, fixed)
{
    wxSizer* fields = MakeFields();
    NATRadioGroup = NewRadioGroup(
        this, "NATRadioGroup", "NAT traversal", {"None (default)", "Hole punching", "Fixed source ports"},
        [this] { NATRadioGroupClick(); }, 3);
    SetContent(this, Column({Grow(fields), NATRadioGroup, MakeButtons()}, layout_margin));
    RefillModList();
    // Comes last because it shows, hides and captions controls from both `Make` methods, and sizes
    // the window by its sizer. It also replaces the label's first text, "16", with the tracker's
    // 4.
    SetMode(HostMode::Normal);
}

wxSizer* THostBattleForm::MakeFields()
{
    PlayersTracker = NewTrackBar(this, "PlayersTracker", fewest_players, most_players, [this] { ShowPlayerCount(); });
    PlayersTracker->SetValue(4);
    // Made with the widest number that it will show, whose size becomes its minimum. So the row
    // doesn't shift when the count goes from 9 to 10.
    m_player_count =
        NewLabel(this, "PlayerCountLabel", std::to_string(most_players), wxALIGN_RIGHT | wxST_NO_AUTORESIZE);
    m_player_count->SetMinSize(m_player_count->GetBestSize());
    RankComboBox = NewRankLimitBox(this);
    TitleEdit = NewEdit(this, "TitleEdit");
    AutoSendDescCheckbox =
        NewCheckBox(this, "AutoSendDescCheckbox", "Auto send description in battle when a player join");
    LadderComboBox = NewChoice(this, "LadderComboBox", {}, [this] { LadderComboBoxChange(); });
    RefreshButton = NewButton(this, "RefreshButton", "Refresh", [this] { RefreshButtonClick(); });
    ModsComboBox = NewChoice(this, "ModsComboBox");
    RefreshModListButton =
        NewButton(this, "RefreshModListButton", "Refresh mod list", [this] { RefreshModListButtonClick(); });
    PasswordEdit = NewEdit(this, "PasswordEdit", 16);
    PortEdit = NewEdit(this, "PortEdit", 16);
    PortEdit->ChangeValue("8452");

    wxWindow* title_label = NewLabel(this, "TitleLabel", "Description:");
    wxWindow* ladder_label = NewLabel(this, "LadderLabel", "Ladder :");
    wxWindow* password_label = NewLabel(this, "PasswordLabel", "Password:");
    wxWindow* password_hint = NewLabel(this, "PasswordHintLabel", "(use blank for none)");
    // `SetMode` shows one of these two groups and hides the other. A field that belongs to one
    // kind of battle must be listed together with its label, or the label stays behind.
    m_ladder_controls = {ladder_label, LadderComboBox, RefreshButton};
    m_controls_without_ladder = {title_label,    TitleEdit,    AutoSendDescCheckbox,
                                 password_label, PasswordEdit, password_hint};

    return Fields(
        {{NewLabel(this, "PlayersLabel", "Max. number of players:"), Row({Grow(PlayersTracker), m_player_count})},
         {NewLabel(this, "RankLabel", "Rank limit:"), RankComboBox},
         {title_label, TitleEdit},
         {Row({}), AutoSendDescCheckbox},
         {ladder_label, Row({Grow(LadderComboBox), RefreshButton})},
         {NewLabel(this, "ModLabel", "Mod:"), Row({Grow(ModsComboBox), RefreshModListButton})},
         {password_label, Row({PasswordEdit, password_hint})},
         {NewLabel(this, "PortLabel", "UDP Host Port:"),
          Row({PortEdit, NewLabel(this, "PortHintLabel", "(default is 8452)")})}});
}

wxSizer* THostBattleForm::MakeButtons()
{
    // A check item switches its own mark when clicked, even if the mode then stays as it was, so
    // all three marks are set anew from `m_mode`.
    wxMenu* menu = NewPopupMenu(this, "HostPopupMenu",
                                [this]
                                {
                                    for (int mode = 0; mode < std::ssize(m_mode_items); ++mode)
                                        m_mode_items[mode]->Check(mode == static_cast<int>(m_mode));
                                });
    // The order must follow `HostMode`, whose values are the indexes here.
    m_mode_items = {AddMenuItem(
                        menu, "Host1", "Host", [this] { Host1Click(); }, wxITEM_CHECK),
                    AddMenuItem(
                        menu, "HostLadder1", "Host a ladder game", [this] { HostLadder1Click(); }, wxITEM_CHECK),
                    AddMenuItem(
                        menu, "HostReplay1", "Host Replay", [this] { HostReplay1Click(); }, wxITEM_CHECK)};
    // Hides the ladder's entry; `FormShow` can still enter that mode through `RequestedHostMode`.
    SetVisible(m_mode_items[static_cast<int>(HostMode::Ladder)], false);

    SpeedButton1 = NewButton(
        this, "SpeedButton1", "?", [] { HostInfoForm->ShowModal(); }, wxBU_EXACTFIT);
    CancelButton = NewButton(this, "CancelButton", "Cancel", [this] { CancelButtonClick(); });
    HostButton = NewButton(this, "HostButton", "Host", [this] { HostButtonClick(); });
    HostButton->SetDefault();
    wxButton* modes = NewButton(
        this, "HostModeButton", L"\u25BE", [this, menu] { PopupBelow(menu, HostButton); }, wxBU_EXACTFIT);
    return Row({Tall(SpeedButton1), Spring(), CancelButton, Row({HostButton, Tall(modes)}, 0)});
}

void THostBattleForm::FormShow()
{
    // A request counts for one opening: it is taken and set back to normal in the same step.
    const HostMode requested = std::exchange(RequestedHostMode, HostMode::Normal);
    // Each opening starts from normal mode, so when no replay is chosen below, the dialog is still
    // in a usable state. The port field is then matched to the radio group by calling its handler
    // directly.
    Host1Click();
    RefillModList();
    NATRadioGroupClick();
    if (requested == HostMode::Ladder)
        HostLadder1Click();
    else if (requested == HostMode::Replay)
        HostReplay1Click();
    // Who writes means the description; Return hosts from there, too.
    if (m_mode == HostMode::Ladder)
        LadderComboBox->SetFocus();
    else
        TitleEdit->SetFocus();
}

void THostBattleForm::SetMode(HostMode mode)
{
    const bool is_ladder = mode == HostMode::Ladder;
    // `std::exchange` yields the old mode while storing the new one. Going from ladder to ladder
    // doesn't count as leaving, so the saved values aren't put back over the ladder's.
    const bool leaves_ladder = std::exchange(m_mode, mode) == HostMode::Ladder && !is_ladder;
    for (wxWindow* control : m_ladder_controls)
        control->Show(is_ladder);
    for (wxWindow* control : m_controls_without_ladder)
        control->Show(!is_ladder);
    AutoSendDescCheckbox->Enable(!is_ladder);
    ModsComboBox->Enable(mode != HostMode::Replay);
    RankComboBox->Enable(mode != HostMode::Replay);
    // Every mode but replay lets go of the replay, so `HostReplay1Click` has to store it after its
    // call of `Host1Click`.
    if (mode != HostMode::Replay)
        HostedReplay.reset();
    // Must precede the restoring below: 12 players can't be set while a ladder's range still ends
    // at 8.
    SetPlayersRange(fewest_players, most_players);
    if (leaves_ladder)
    {
        PlayersTracker->SetValue(m_before_ladder.players);
        ShowPlayerCount();
        AutoSendDescCheckbox->SetValue(m_before_ladder.sends_description);
    }
    SetCaption(HostButton, host_captions[static_cast<int>(mode)]);
    FitContents();
    // Given the size that it has already, a hidden window of fixed size loses its width.
    if (const wxSize size = GetSizer()->GetMinSize(); size != GetClientSize())
        SetClientSize(size);
}

void THostBattleForm::Host1Click()
{
    SetMode(HostMode::Normal);
    // A ladder cuts this list down to its own games; here all are listed again. Unlike
    // `RefillModList`, this may leave none chosen.
    ListAllMods(*ModsComboBox);
}

void THostBattleForm::HostLadder1Click()
{
    // Saved only on the way in, and before `SetMode` changes anything. A second call in ladder
    // mode would otherwise save the ladder's values as the player's own.
    if (m_mode != HostMode::Ladder)
        m_before_ladder = {PlayersTracker->GetValue(), AutoSendDescCheckbox->GetValue()};
    SetMode(HostMode::Ladder);
    AutoSendDescCheckbox->SetValue(false);
    // Without ladders the list is requested first; otherwise the chosen ladder's rules are applied
    // at once.
    if (LadderComboBox->IsEmpty())
        RefreshButtonClick();
    else
        LadderComboBoxChange();
}

void THostBattleForm::HostReplay1Click()
{
    // The local pointer is needed even when it comes from `HostedReplay`, because `Host1Click`
    // resets that member. Without a replay the method returns before it has changed the mode.
    const ReplayPtr replay = ScriptReplayHosting ? HostedReplay : ReplaysForm->ChooseReplayToHost();
    if (!replay)
        return;
    Host1Click();
    // From here on a refusal leaves the dialog in normal mode, whatever it was in before.
    if (!MapList.Contains(replay->MapName))
        return Refuse("You don't have the map: " + replay->MapName);
    const int mod = FindMod(replay->ModName);
    if (mod < 0)
        return Refuse("You don't have the mod: " + replay->ModName);

    HostedReplay = replay;
    // The index fits the box because `Host1Click` has just listed all games in it. The selections
    // made here are then locked by replay mode, which disables both boxes.
    ModsComboBox->SetSelection(mod);
    RankComboBox->SetSelection(0);
    SetMode(HostMode::Replay);
}

void THostBattleForm::SetPlayersRange(int fewest, int most)
{
    const FocusKeeper keeper(*LadderComboBox);
    // A single number is shown as a position on the full scale: 4 to 4 gives a disabled tracker
    // from 2 to 16 that stands at 4. A lower bound above the upper one is handled likewise, and
    // the lower one wins.
    const bool is_fixed = fewest >= most;
    if (is_fixed)
        PlayersTracker->SetRange(fewest_players, most_players);
    else
        PlayersTracker->SetRange(fewest, most);
    if (is_fixed)
        PlayersTracker->SetValue(fewest);
    PlayersTracker->Enable(!is_fixed);
    // Called by hand, since the tracker's handler can't be relied on when code changes the value.
    ShowPlayerCount();
}

void THostBattleForm::ShowPlayerCount()
{
    m_player_count->SetLabel(std::to_string(PlayersTracker->GetValue()));
}

void THostBattleForm::ApplyLadderParams(const TLadder& ladder)
{
    // The list of ladders may arrive when the player has long chosen another mode.
    if (ladder.Mod.empty() || m_mode != HostMode::Ladder)
        return;
    // A ladder counts players per team and the tracker counts both teams, so 3 becomes 6. An open
    // bound takes the dialog's own limit: at least 2 per team without a maximum gives 4 to 16. The
    // clamp comes before the doubling, which therefore can't overflow.
    const auto both_teams = [](int players, int any)
    { return players == TLadder::AnyAmount ? any : 2 * std::clamp(players, 0, 1000); };
    SetPlayersRange(both_teams(ladder.MinPlayersPerAllyTeam, fewest_players),
                    both_teams(ladder.MaxPlayersPerAllyTeam, most_players));

    // Lists just the games whose names contain the ladder's text. Each match is selected as it is
    // added, so the last one stays chosen; without a match the box is empty.
    ModsComboBox->Clear();
    for (const wxString& mod : ModList)
        if (mod.Contains(ladder.Mod))
            ModsComboBox->SetSelection(ModsComboBox->Append(mod));
}

void THostBattleForm::LadderComboBoxChange()
{
    // The box's index is used for `LadderList` as well. The upper check matters after
    // `RefreshButtonClick`, which empties that list but not the box.
    if (const int index = LadderComboBox->GetSelection(); index >= 0 && index < std::ssize(LadderList))
        ApplyLadderParams(*LadderList[index]);
}

void THostBattleForm::RefreshButtonClick()
{
    LadderList.clear();
    StartThread<TLadderListThread>(-1, true);
}

void THostBattleForm::RefillModList()
{
    ListAllMods(*ModsComboBox);
    // With no games at all there is nothing to select, and the box stays without a choice.
    if (ModsComboBox->GetSelection() == wxNOT_FOUND && !ModsComboBox->IsEmpty())
        ModsComboBox->SetSelection(0);
}

void THostBattleForm::RefreshModListButtonClick()
{
    ReInitLibWithDialog();
    // In ladder mode the box must hold only the ladder's games, so its rules are applied again
    // instead of listing all.
    if (m_mode == HostMode::Ladder)
        LadderComboBoxChange();
    else
        RefillModList();
}

void THostBattleForm::NATRadioGroupClick()
{
    // Compares the position in the radio group, so the order of its captions in the constructor
    // has to agree with this constant.
    PortEdit->Enable(NATRadioGroup->GetSelection() != HolePunching);
}

void THostBattleForm::CancelButtonClick()
{
    Close();
}

// Leaving ladder mode brings back the player count and the description setting from
// `m_before_ladder`, and the full list of games, so that the ladder's values don't stay in the
// fields.
void THostBattleForm::FormHide()
{
    // What the fields say now is stored when the program ends.
    if (m_mode == HostMode::Ladder)
        Host1Click();
    // The next opening finds both buttons usable, even if one was disabled when the dialog was
    // hidden.
    HostButton->Enable();
    RefreshButton->Enable();
}
