// Battles and runs of the engine.

#include "ui/ui.h"

#include "base/checks.h"
#include "base/process.h"
#include "base/replace_file.h"
#include "battle/battle.h"
#include "battle/orvel.h"
#include "battlelist/battle_list_tab.h"
#include "battleroom/battle_room_tab.h"
#include "chat/chat_panel.h"
#include "common/guarded.h"
#include "content/igarvik.h"
#include "controls/message_box.h"
#include "controls/web_pages.h"
#include "lobby/server.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_single_player_tab.h"
#include "mainwindow/main_window.h"
#include "replay/replay_tab.h"
#include "settings/settings.h"
#include "torrent/torrent_wrapper.h"

namespace
{
/// The relay host runs the game, with the script that it gets from this client.
bool SendScriptToRelayHost(Battle& battle)
{
    // A std::exception thrown while the script is made, saved or sent ends in false, on which
    // OnBattleStarted() takes the battle out of the game again and doesn't start the engine.
    try
    {
        const wxString script = Orvel::WriteScriptTxt(battle);
        // This copy is for the player who looks for a fault.
        if (!ReplaceFile(settings().GetCurrentUsedDataDir() + "/relayhost_script.txt", script.utf8_string()))
            wxLogError("Access denied to script.txt.");
        // Reached even when the local copy couldn't be saved: the relay host gets the text from
        // memory.
        battle.GetServer().SendScriptToProxy(script);
        return true;
    }
    catch (const std::exception& error)
    {
        wxLogWarning("can't start the battle: %s", error.what());
        return false;
    }
}

/// Only one engine runs at a time. The player hears why he can't take part.
bool IsFreeToPlay(const Ui& ui)
{
    if (!ui.IsOrvelRunning())
        return true;
    wxLogWarning("trying to start orvel while another instance is running");
    Ui::ShowNotice(_("Orvel error"), _("You cannot start a orvel instance while another is already running"),
                   wxICON_EXCLAMATION);
    return false;
}
} // namespace

// Relies on GetMainWindow(), so the handlers here check m_main_window before they call this.
BattleListTab& Ui::GetBattleListTab() const
{
    return GetMainWindow().GetJoinTab().GetBattleListTab();
}

// Null without a main window too, so a caller that gets a room back needs no check of its own for
// the window.
BattleRoomTab* Ui::FindBattleRoom() const
{
    if (!m_main_window || !m_main_window->GetJoinTab().GetCurrentBattle())
        return nullptr;
    return &m_main_window->GetJoinTab().GetBattleRoomTab();
}

std::optional<int> Ui::GetRoomBattleId() const
{
    const BattleRoomTab* room = FindBattleRoom();
    return room ? std::optional(room->GetBattle().GetBattleId()) : std::nullopt;
}

// Compares addresses, not ids. True also means that there is a main window, which lets callers use
// m_main_window straight after it.
bool Ui::IsRoomBattle(const IBattle& battle) const
{
    const BattleRoomTab* room = FindBattleRoom();
    return room && &room->GetBattle() == &battle;
}

void Ui::OnBattleOpened(IBattle& battle)
{
    if (!m_main_window)
        return;
    GetBattleListTab().AddBattle(battle);
    RefreshInChannels(battle.GetFounder());
}

void Ui::OnBattleClosed(IBattle& battle)
{
    if (!m_main_window)
        return;
    GetBattleListTab().RemoveBattle(battle);
    if (IsRoomBattle(battle))
    {
        // The room lets go of the battle before the loop below takes the battle away from its
        // users.
        m_main_window->GetJoinTab().LeaveCurrentBattle();
        // A host has closed the battle himself and needs no message.
        if (!battle.IsFounderMe())
            ShowMessageBox(OWNER_LOBBY, _("The current battle was closed by the host."), _("Battle closed"),
                           wxOK | wxICON_INFORMATION);
    }
    for (User& user : battle)
    {
        // Cleared before the refresh, so that the refresh finds the user in no battle.
        user.SetBattle(nullptr);
        RefreshInChannels(user);
    }
}

void Ui::OnJoinedBattle(Battle& battle)
{
    if (!m_main_window)
        return;
    m_main_window->GetJoinTab().JoinBattle(battle);
    if (battle.GetNatType() != NAT_None)
        wxLogWarning("joining game with NAT transversal");
    // The battle has been joined by now: a content library that isn't loaded brings up a warning
    // but doesn't keep the player out.
    if (!garvik().IsLoaded())
        ShowMessageBox(OWNER_LOBBY,
                       _("Your orvel settings are probably not configured correctly,\nyou should take another look at "
                         "your settings before trying\nto play online."),
                       _("Orvel settings error"), wxOK);
}

void Ui::OnHostedBattle(Battle& battle)
{
    if (m_main_window)
        m_main_window->GetJoinTab().HostBattle(battle);
}

void Ui::OnBattleInfoUpdated(IBattle& battle)
{
    if (!m_main_window)
        return;
    GetBattleListTab().UpdateBattle(battle);
    if (IsRoomBattle(battle))
        m_main_window->GetJoinTab().UpdateBattleInfo();
}

// The key matters to the room alone, which updates that one option; the list renews its whole
// entry for the battle.
void Ui::OnBattleInfoUpdatedKey(IBattle& battle, const wxString& key)
{
    if (!m_main_window)
        return;
    GetBattleListTab().UpdateBattle(battle);
    if (IsRoomBattle(battle))
        m_main_window->GetJoinTab().UpdateBattleOption(key);
}

void Ui::OnUserBattleStatus(IBattle& battle, const User& user)
{
    // Without a main window IsRoomBattle() is false, so the pointer isn't touched;
    // OnBattleInfoUpdated() makes its own check.
    if (IsRoomBattle(battle))
        m_main_window->GetJoinTab().BattleUserUpdated(user);
    OnBattleInfoUpdated(battle);
}

void Ui::OnUserJoinedBattle(IBattle& battle, User& user)
{
    if (!m_main_window)
        return;
    if (IsRoomBattle(battle))
        Guarded([&] { FindBattleRoom()->OnUserJoined(user); });
    OnBattleInfoUpdated(battle);
    RefreshInChannels(user);
}

void Ui::OnUserLeftBattle(IBattle& battle, const User& user)
{
    if (!m_main_window)
        return;
    if (IsRoomBattle(battle))
    {
        // Must come before LeaveCurrentBattle(): once the join tab has no current battle,
        // FindBattleRoom() returns null and this would dereference it.
        Guarded([&] { FindBattleRoom()->OnUserLeft(user); });
        if (&user == &battle.GetMe())
            m_main_window->GetJoinTab().LeaveCurrentBattle();
    }
    OnBattleInfoUpdated(battle);
    if (!user.GetBattleStatus().IsBot())
        RefreshInChannels(user);
}

// The battle isn't compared with the room's: the line goes to the room that is open, and is
// dropped when there is none.
void Ui::OnSaidBattle(IBattle&, const wxString& nick, const wxString& message)
{
    if (BattleRoomTab* room = FindBattleRoom())
        Guarded([&] { room->GetChatPanel().Said(nick, message); });
}

void Ui::OnBattleAction(IBattle&, const wxString& nick, const wxString& action)
{
    if (BattleRoomTab* room = FindBattleRoom())
        Guarded([&] { room->GetChatPanel().DidAction(nick, action); });
}

void Ui::OnKickedFromBattle()
{
    ShowNotice(_("Kicked by Host"), _("You were kicked from the battle!"));
}

void Ui::OnRequestBattleStatus(Battle& battle)
{
    if (IsRoomBattle(battle))
        battle.SetColourFromSettings();
}

// Changes the own status in place and then sends it, so the other flags in it go out as they
// stand. It needs a server, which is why OnOrvelTerminated() first makes sure of one that is
// online.
void Ui::TellWhetherInGame(bool in_game)
{
    User& me = GetServer().GetMe();
    me.Status().in_game = in_game;
    me.SendMyUserStatus();
}

void Ui::OnBattleStarted(Battle& battle)
{
    if (!m_main_window)
        return;
    LOG_ENTRY();
    GetBattleListTab().UpdateBattle(battle);
    // Battles of other players end here, with their entry in the list updated. For the room's
    // battle the engine must be free, and nothing about the player's own status has been changed
    // or sent yet if it isn't.
    if (!IsRoomBattle(battle) || !IsFreeToPlay(*this))
        return;
    // The script goes out only for a battle on a relay host, and before the own engine starts. If
    // that fails, the in-game mark is taken back and the list is updated again to show it.
    if (battle.IsProxy() && !SendScriptToRelayHost(battle))
    {
        battle.SetInGame(false);
        GetBattleListTab().UpdateBattle(battle);
        ShowMessage(_("Orvel error"), _("Couldn't write script.txt"));
        return;
    }

    // Starting uses up the ready mark: it stays set only for a player who is always ready; the
    // others must set it again for the next game.
    battle.GetMe().BattleStatus().ready = battle.AmIAlwaysReady();
    battle.SendMyBattleStatus();
    OnOrvelStarting();
    // The others follow the host as soon as he is in the game: his engine comes first.
    if (!m_orvel->Run(battle))
    {
        // Takes back what OnOrvelStarting() announced, unless an engine runs after all.
        torrent().SetIngameStatus(IsOrvelRunning());
        if (battle.AmIAlwaysReady())
            battle.SetInGame(false);
        GetBattleListTab().UpdateBattle(battle);
        return;
    }
    // Set only after a successful start, so a failed one never shows the player as in game.
    // OnOrvelTerminated() undoes all three steps: this flag, the status and the lock.
    m_is_in_online_game = true;
    TellWhetherInGame(true);
    battle.LockForGame();
}

void Ui::StartHostedBattle()
{
    ASSERT_LOGIC(m_server, "m_serv = 0");
    // The others' engines would look for a host that never comes.
    if (!IsFreeToPlay(*this))
        return;
    m_server->StartHostedBattle();
    // There may be no current battle, and then the last host map stays as it was.
    if (const Battle* battle = m_server->GetCurrentBattle())
    {
        settings().SetLastHostMap(battle->GetHostMapName());
        settings().SaveSettings();
    }
}

void Ui::ReloadPresetList()
{
    if (!m_main_window)
        return;
    m_main_window->GetSinglePlayerTab().ReloadPresetList();
    m_main_window->GetJoinTab().ReloadPresetList();
}

// Neither this nor WatchReplay() touches m_is_in_online_game or the status on the server: a game
// alone or a replay isn't announced to other players as a game.
bool Ui::StartSinglePlayerGame(SinglePlayerBattle& battle)
{
    OnOrvelStarting();
    const bool started = m_orvel->RunSinglePlayer(battle);
    // Asks the engine instead of using `started`. With no engine running, a failed start turns the
    // true from OnOrvelStarting() back into false; if an earlier game still runs, it stays true.
    torrent().SetIngameStatus(IsOrvelRunning());
    return started;
}

bool Ui::WatchReplay(const wxString& file_name, const EngineProfile& engine)
{
    OnOrvelStarting();
    const bool started = m_orvel->RunReplay(file_name, engine);
    torrent().SetIngameStatus(IsOrvelRunning());
    return started;
}

bool Ui::IsOrvelRunning() const
{
    return m_orvel->IsRunning();
}

void Ui::OnOrvelStarting()
{
    torrent().SetIngameStatus(true);
}

// Called with the result of the run, which makes no difference here. What needs no server is put
// in order first, because the game may outlast its connection.
void Ui::OnOrvelTerminated(bool)
{
    m_is_in_online_game = false;
    torrent().SetIngameStatus(false);
    if (m_main_window)
        Guarded([this] { m_main_window->GetReplayTab().OnOrvelTerminated(); });
    // Offline there is nobody to tell, and no status is sent.
    if (!m_server || !m_server->IsOnline())
        return;
    TellWhetherInGame(false);
    try
    {
        if (Battle* battle = m_server->GetCurrentBattle())
            battle->UnlockAfterGame();
    }
    catch (const assert_exception&)
    {
        // Without the battle's map there is nothing to announce.
    }
}

void Ui::ReloadGarvik()
{
    // The library is loaded before the window is told, so that the window reads the new content.
    garvik().ReloadGarvikLib();
    if (m_main_window)
        m_main_window->OnGarvikReloaded();
}

void Ui::OpenWebBrowser(const wxString& url)
{
    const wxString path = settings().GetWebBrowserPath();
    // The system's browser is used when the player has chosen it, when no path is set, or when the
    // path is the literal text "use default".
    if (settings().GetWebBrowserUseDefault() || path.empty() || path == "use default")
        return openUrl(url);
    // The path and the address are separate arguments, so spaces in the path need no quoting here.
    // When the start fails, the box below shows the address, and the player can still open it by
    // hand.
    if (StartDetachedProcess({path, url}))
        return;
    wxLogWarning("can't launch browser: %s", path);
    ShowMessageBox(OWNER_LOBBY, _("Couldn't launch browser. URL is: ") + url + _("\nBroser path is: ") + path,
                   _("Couldn't launch browser."), wxOK | wxICON_INFORMATION);
}
