// The two ways into a battle: joining and hosting. The main loop runs behind each question on the way, and battles
// close and connections end meanwhile.

#include "battlelist/battle_list_tab.h"

#include "battle/battle.h"
#include "battlelist/battle_list_ctrl.h"
#include "battlelist/host_battle_dialog.h"
#include "content/igarvik.h"
#include "controls/download_questions.h"
#include "controls/message_box.h"
#include "lobby/server.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "ui/ui.h"

#include <wx/msgdlg.h>

namespace
{
// The flows keep a battle's id across a question and look it up again here, because a pointer from
// before may dangle by then. Null means offline or closed. The connection is tested first, so the
// server is asked only while there is one.
Battle* FindBattle(Ui& ui, int id)
{
    return ui.IsConnected() && ui.GetServer().BattleExists(id) ? &ui.GetServer().GetBattle(id) : nullptr;
}

/// False when the player is in a battle and wants to stay there.
bool AgreesToLeave(Ui& ui, const wxString& question)
{
    // Without a current battle the answer is yes and no question appears. Otherwise the main loop
    // runs during `Ask`, so both callers check afterwards that their goal still exists.
    return !ui.GetMainWindow().GetJoinTab().GetCurrentBattle() || ui.Ask(_("Already in a battle"), question);
}

// Does nothing when there is no current battle, which also covers one that ended while the player
// was being asked.
void LeaveRoom(Ui& ui)
{
    MainJoinBattleTab& page = ui.GetMainWindow().GetJoinTab();
    if (Battle* battle = page.GetCurrentBattle())
    {
        // The pointer comes from the page, so it is used before the page is told to give the
        // battle up.
        battle->Leave();
        page.LeaveCurrentBattle();
    }
}

void RefuseToJoin(const wxString& warning, const wxString& message)
{
    // The text is passed as an argument, not as the format, so a percent sign in it does no harm.
    // The log gets it untranslated; the player sees the translated message.
    wxLogWarning("%s", warning);
    ShowModalMessageBox(OWNER_LOBBY, message, _("Orvel error"), wxOK | wxICON_EXCLAMATION);
}

void WarnHost(const wxString& warning, const wxString& caption, const wxString& message, long icon = 0)
{
    wxLogWarning("%s", warning);
    ShowMessageBox(OWNER_LOBBY, message, caption, wxOK | icon);
}

// Takes an id because the password question lets the main loop run: the battle is looked up once
// to see whether to ask, and again before joining. If it has closed by then, nothing happens.
// Cancelling the question ends the attempt, and an open battle is joined with an empty password.
void JoinWithPassword(Ui& ui, int id)
{
    const Battle* asking = FindBattle(ui, id);
    wxString password;
    if (asking && asking->IsPassworded() && !ui.AskPassword(_("Enter password"), _("Battle password"), password))
        return;
    if (Battle* battle = FindBattle(ui, id))
        battle->Join(password);
}

/// Here and below: who says no has told the player why.
bool MayHost(Ui& ui)
{
    // This is the one refusal that also offers a way on, the connect window. Even so the attempt
    // ends here, and the player has to press the button again once online.
    if (!ui.IsConnected())
    {
        WarnHost("Trying to host while offline", _("Not Online."),
                 _("You cannot host a game while being offline. Please connect to a lobby server."));
        ui.ShowConnectWindow();
        return false;
    }
    if (!ui.IsOrvelCompatible())
    {
        WarnHost("Hosting is disabled due to the incompatible version ", _("Orvel error"),
                 _("Hosting is disabled due to the incompatible version you're using"), wxICON_EXCLAMATION);
        return false;
    }
    if (ui.IsOrvelRunning())
    {
        WarnHost("trying to host while orvel is running", _("Orvel error"),
                 _("You already are running a Orvel instance, close it first in order to be able to host a new game"),
                 wxICON_EXCLAMATION);
        return false;
    }
    return true;
}

// Only a definite failure stops the hosting. Result 1 passes silently; 5 says nothing about the
// port itself, so the player is told and hosting goes on; another result, such as 3, is refused.
bool PassesPortTest(Ui& ui, int port)
{
    constexpr int reachable = 1;
    constexpr int test_server_unreachable = 5;

    const int result = ui.TestHostPort(port);
    if (result == reachable)
        return true;
    if (result == test_server_unreachable)
    {
        WarnHost(wxString::Format("hosting port %d: test undetermined", port), wxMessageBoxCaptionStr,
                 wxString::Format(_("The server used for testing your port %d is unreachable. \nHosting may or may not "
                                    "work with this setting."),
                                  port),
                 wxICON_INFORMATION);
        return true;
    }
    WarnHost(wxString::Format("hosting port %d: test unsuccessful, closing battle", port), wxMessageBoxCaptionStr,
             wxString::Format(_("Battle not started because the port you selected (%d) is unable to recieve incoming "
                                "packets\n checks your router & firewall configuration again or change port in the "
                                "dialog.\n\nIf everything else fails, enable the Hole Punching NAT Traversal\n option "
                                "in the hosting settings."),
                              port),
             wxICON_INFORMATION);
    return false;
}

// Takes the name that the dialog stored and adds the hash from the installed mod. On failure
// `options` is left as it was.
bool ChooseMod(BattleOptions& options)
{
    const wxString name = settings().GetLastHostMod();
    if (!garvik().ModExists(name))
    {
        WarnHost("can't host: mod not found", _("Error starting battle."),
                 _("Battle not started beacuse the mod you selected could not be found. "));
        return false;
    }
    const GarvikMod mod = garvik().GetMod(name);
    options.mod_name = mod.name;
    options.mod_hash = mod.hash;
    return true;
}

/// The map of the last game, or else the first one.
bool ChooseMap(BattleOptions& options)
{
    // This check is what makes map 0 a valid fallback further down.
    if (garvik().GetNumMaps() < 1)
    {
        WarnHost("no maps found", _("No maps found"),
                 _("Couldn't find any maps in your orvel installation. This could happen when you set the Orvel "
                   "settings incorrectly."));
        return false;
    }
    const wxString name = settings().GetLastHostMap();
    const GarvikMap map = garvik().MapExists(name) ? garvik().GetMap(name) : garvik().GetMap(0);
    options.map_name = map.name;
    options.map_hash = map.hash;
    return true;
}

/// With the choices that the host dialog has stored.
void OpenBattle(Ui& ui)
{
    BattleOptions options;
    options.description = settings().GetLastHostDescription();
    options.host_port = settings().GetLastHostPort();
    // The setting holds the index of the dialog's radio box, so the order of its choices has to
    // match the values of `NatType`.
    options.nat_type = static_cast<NatType>(settings().GetLastNATSetting());
    options.rank_needed = settings().GetLastRank();
    options.max_players = settings().GetLastPlayerNum();
    options.proxy = settings().GetLastRelayedMode();

    // With NAT traversal the port is not tested, even when the stored test setting is on.
    if (options.nat_type == NAT_None && settings().GetTestHostPort() && !PassesPortTest(ui, options.host_port))
        return;
    // The connection may have ended during the port test and its message. `ChooseMod` and
    // `ChooseMap` open a box only when they fail, so once both succeed the connection just checked
    // is still the one that gets the battle.
    if (ui.IsConnected() && ChooseMod(options) && ChooseMap(options))
        ui.GetServer().HostBattle(options, settings().GetLastHostPassword());
}
} // namespace

void BattleListTab::OnJoinClicked(wxCommandEvent&)
{
    JoinSelectedBattle();
}

void BattleListTab::OnListActivated(wxListEvent& event)
{
    // The index only tells whether a row was hit; the battle comes from the list's selection.
    if (event.GetIndex() >= 0)
        JoinSelectedBattle();
}

void BattleListTab::JoinSelectedBattle()
{
    // It would open over a question.
    m_battle_list->CancelTooltipTimer();
    // The list knows only `IBattle`, so the server is asked by id for the `Battle` that joining
    // needs. Without a selection nothing happens.
    if (const IBattle* selected = m_battle_list->GetSelectedData())
        TryJoinBattle(m_ui.GetServer().GetBattle(selected->GetBattleId()));
}

void BattleListTab::TryJoinBattle(Battle& battle)
{
    // Taken before the first question, because `battle` may be destroyed during it and must not be
    // touched from then on.
    const int id = battle.GetBattleId();
    if (!m_ui.IsOrvelCompatible())
        return RefuseToJoin("trying to join battles with imcompatible orvel version",
                            _("Joining battles is disabled due to the incompatible orvel version you're using."));

    if (!AgreesToLeave(m_ui,
                       _("You are already in a battle.\n\nDo you want to leave current battle to and join this one?")))
        return;
    // The player doesn't lose his room for a battle that has closed.
    const Battle* wanted = FindBattle(m_ui, id);
    // Null also covers a connection that ended during the question.
    if (!wanted)
        return;
    LeaveRoom(m_ui);

    if (m_ui.IsOrvelRunning())
        return RefuseToJoin(
            "trying to join a battle while orvel is running",
            _("You already are running a Orvel instance, close it first in order to be able to join another battle."));
    // A missing mod ends the attempt, and the player joins anew after the download.
    if (!wanted->ModExists())
        return OfferModDownload(m_ui, *wanted, _("You need to download the mod before you can join this game.\n\n"));
    // A missing map, unlike a missing mod, does not stop the joining. The offer may let the battle
    // close, so from here on only the id is used, not `wanted`.
    if (!wanted->MapExists())
        OfferMapDownload(m_ui, *wanted, _("You need to download the map to be able to play in this game.\n\n"));
    JoinWithPassword(m_ui, id);
}

void BattleListTab::OnHostClicked(wxCommandEvent&)
{
    // The order matters: the player is not asked to leave his battle for a game he may not host,
    // and the connection is checked once more because it may end during the question.
    if (!MayHost(m_ui) ||
        !AgreesToLeave(m_ui,
                       _("You are already in a battle.\n\nDo you want to leave current battle to start a new?")) ||
        !m_ui.IsConnected())
        return;
    LeaveRoom(m_ui);

    const int answer = HostBattleDialog(&m_ui.GetMainWindow()).ShowModal();
    // The dialog hands over nothing but its answer. Its choices are already in the settings, where
    // `OpenBattle` reads them.
    if (answer == wxID_OK && m_ui.IsConnected())
        OpenBattle(m_ui);
}
