// The way from the list of battles into one of them.

#include "moxwell/battle/battle_form.h"
#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/hosting/open_battle_line.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/users/rank_names.h"
#include "moxwell/windows/init_wait_form.h"

namespace
{

/// One attempt to join. Each step is false when the attempt ends there; the battle may close during any of them.
class Joining
{
public:
    Joining(BattlePtr battle, const wxString& password) : m_battle(std::move(battle)), m_password(password) {}

    // Takes the steps in order and sends the command only when all have agreed. The current battle
    // is left first, so a refusal by a later step ends with the player in no battle.
    void Run(bool as_spectator)
    {
        // Who is there already wants to see the room. Leaving first would end it, when he is the host.
        if (TBattleForm::IsBattleActive() && m_battle == CurrentBattle)
            return m_is_quiet ? void() : MainForm->mnuBattleScreenClick();

        // The check after each step is needed because questions and waiting let other events in,
        // and one of them may remove the battle.
        for (const auto step : {&Joining::LeaveCurrentBattle, &Joining::HasMod, &Joining::HasRoom,
                                &Joining::AcceptsRank, &Joining::HasPassword, &Joining::HasUdpPort})
            if (!(this->*step)() || !IsStillOpen())
                return;

        // A full battle can still be watched. Full replays don't get this far, `HasRoom` has
        // refused them.
        JoinAsSpectator = as_spectator || m_battle->IsBattleFull();
        JoiningLadderBattle = m_battle->IsLadderBattle();
        BattleLadderIndex = -1;
        // Emptied in any case, so that a quiet attempt doesn't leave the wish of an earlier one
        // behind.
        WantedBattle = {};
        if (!m_is_quiet)
            WantedBattle.Make(*MainForm);
        // Battle 42 with the password "abc" gives "42 abc", without one just "42".
        MainForm->TryToSendCommand("JOINBATTLE",
                                   std::to_string(m_battle->Id) + (m_password.empty() ? "" : " " + m_password));
    }

private:
    // Compares the battle itself and not only its number: another battle that has since got the
    // same number doesn't count.
    bool IsStillOpen() const { return Battles.Find(m_battle->Id) == m_battle; }

    // A yes counts only while the battle is still open. A quiet attempt takes every question as
    // answered with no.
    bool Ask(const wxString& question, MessageKind kind = MessageKind::Confirmation) const
    {
        return !m_is_quiet && Confirm(question, kind) && IsStillOpen();
    }

    // Its result is false in every case, so a step can end with `return Refuse(...)`. The reason
    // is shown only if somebody is there and the battle still exists.
    bool Refuse(const wxString& reason, MessageKind kind = MessageKind::Information) const
    {
        if (!m_is_quiet && IsStillOpen())
            MessageDlg(reason, kind);
        return false;
    }

    bool LeaveCurrentBattle()
    {
        if (!TBattleForm::IsBattleActive())
            return true;
        // It may come by itself, after a download, and a host closes his battle for all.
        if (m_is_quiet || !ConfirmUnasked("Do you want to disconnect from the current battle to join this one ?") ||
            !IsStillOpen())
            return false;
        // Asked again, since the current battle may have ended by itself while the question was
        // open.
        if (TBattleForm::IsBattleActive())
            BattleForm->DisconnectButtonClick();
        return true;
    }

    bool HasMod()
    {
        // The mod may have been installed since the list was last read, so the list is refreshed
        // once before the mod counts as missing.
        if (!ModList.Contains(m_battle->ModName))
            HostBattleForm->RefreshModListButtonClick();
        if (ModList.Contains(m_battle->ModName))
            return true;
        // With the downloader enabled there is no question. Even when a download starts, this
        // attempt ends with false.
        if (!m_is_quiet && IsStillOpen() &&
            (CurrentPreferences.EnableOrvelDownloader || Ask("To join this battle, you need to download its mod, do "
                                                             "you want to open a browser to a download page ?")))
            DownloadMod(m_battle->HashCode, m_battle->ModName, m_battle);
        return false;
    }

    bool HasRoom()
    {
        if (m_battle->Locked)
            return Refuse("Can't join: battle is locked!");
        // Only a replay is refused for being full; any other full battle is joined as a spectator
        // in `Run`.
        if (m_battle->BattleType == ReplayBattle && m_battle->IsBattleFull())
            return Refuse("Can't join: battle is full!");
        return true;
    }

    bool AcceptsRank()
    {
        // An equal rank is enough: with a limit of 3, rank 3 passes and rank 2 gets the question.
        // A quiet attempt passes without it.
        return m_is_quiet || m_battle->RankLimit <= MainForm->MyRank ||
               Ask("This battle requires a rank of <" + RankName(m_battle->RankLimit) +
                       ">.\nIt is impolite to join a battle which requires a rank which you don't have.\n\n"
                       "Do you wish to attempt to join this battle anyway?",
                   MessageKind::Warning);
    }

    bool HasPassword()
    {
        // A password that came with the call is used as it is, without a question.
        if (!m_battle->Password || !m_password.empty())
            return true;
        // `InputQuery` writes into `m_password`, from which `Run` builds the command. Cancelling
        // ends the attempt.
        if (!m_battle->IsLadderBattle())
            return !m_is_quiet && InputQuery("Password", "Password:", m_password, true);
        m_password = LadderBattlePassword();
        return true;
    }

    bool HasUdpPort()
    {
        // Only hole punching needs the port, so other battles pass without waiting. This is the
        // last step, so nobody waits for a battle that an earlier step refuses.
        return m_battle->NATType != HolePunching ||
               InitWaitForm->Run(WaitTask::AcquireUdpPort, "Acquiring UDP host port from server ...") ||
               Refuse("Unable to acquire UDP source port from server. Try choosing another NAT traversal technique!",
                      MessageKind::Warning);
    }

    const BattlePtr m_battle;
    wxString m_password;
    /// Nobody is there to answer.
    const bool m_is_quiet = ScriptJoining;
};

void QuickJoin(bool as_spectator)
{
    if (TBattleForm::IsBattleActive())
        return;
    MainForm->ShownBattles(); // puts all of them in order
    if (const BattlePtr battle = ChooseQuickJoin(Battles.Items(), as_spectator))
        MainForm->JoinBattle(battle->Id, as_spectator);
    else
        MessageDlg("Sorry, there is no battle available.", MessageKind::Information);
}

} // namespace

// A number without a battle does nothing. `ScriptJoining` is read once, when the `Joining` is
// made, so the attempt stays quiet or not to its end.
void TMainForm::JoinBattle(int battle_id, bool as_spectator, const wxString& password)
{
    if (const BattlePtr battle = GetBattle(battle_id))
        Joining(battle, password).Run(as_spectator);
}

void TMainForm::btPlayNowClick()
{
    QuickJoin(false);
}

void TMainForm::btSpecatateNowClick()
{
    QuickJoin(true);
}
