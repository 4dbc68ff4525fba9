/*
 * Gives the tests of the battle list a logged-in program and a scripted server with four known
 * battles. Enter has to run before the battles are used; after that Receive plays the server,
 * while Press and Select play the user. Shows waits for text, since much of the page changes only
 * when events have run.
 */
#pragma once

#include "battlelist/battle_list_ctrl.h"
#include "battlelist/battle_list_tab.h"
#include "common/socket.h"
#include "content/igarvik.h"
#include "lobby/server.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "support/controls.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "ui/ui.h"

using Lines = std::vector<std::string>;

/// The program as "ann", on a server with four battles: bob's (1) with cid in it, dan's (2) with a password, eve's (3)
/// on a map that ann lacks, and fay's (4) with a game that she lacks.
class BattleListPageTest : public ProgramTest
{
protected:
    void Enter()
    {
        LogIn();
        ui().GetServer().GetSocket()->SetSendRateLimit(-1);
        // The users come first because the battles name them as founders and members.
        for (const std::string nick : {"bob", "cid", "dan", "eve", "fay"})
            server->Send("ADDUSER " + nick + " FR 2000");
        const std::string map = MapHash() + " Twin_Rivers.smf\t";
        // After the port come the limit of players and the password flag: 8 and 0 for bob, 2 and 1
        // for dan. Equal hashes make a map count as the one ann has.
        Receive({"BATTLEOPENED 1 0 0 bob 127.0.0.1 8452 8 0 0 " + map + "come in\tIron Dawn 1.2", "JOINEDBATTLE 1 cid",
                 "BATTLEOPENED 2 0 0 dan 127.0.0.1 8452 2 1 0 " + map + "friends\tIron Dawn 1.2",
                 "BATTLEOPENED 3 0 0 eve 127.0.0.1 8452 4 0 0 77 Far_Away.smf\tAnother map\tIron Dawn 1.2",
                 "BATTLEOPENED 4 0 0 fay 127.0.0.1 8452 6 0 0 " + map + "new game\tRock & Roll"});
    }

    static std::string MapHash() { return garvik().GetMap("Twin_Rivers.smf").hash.ToStdString(); }
    static std::string ModHash() { return garvik().GetMod("Iron Dawn 1.2").hash.ToStdString(); }

    void Receive(const Lines& lines)
    {
        for (const std::string& line : lines)
            server->Send(line);
        // Waits once after the last line, so that a test sees the result of all of them.
        server->CatchUp();
    }

    void LoseConnection()
    {
        server->Cut();
        // Both have to happen: the program notices the cut, and the list is emptied.
        EXPECT_TRUE(WaitUntil([] { return !ui().IsConnected() && List().GetItemCount() == 0; }));
    }

    static BattleListTab& Page() { return ui().GetMainWindow().GetJoinTab().GetBattleListTab(); }
    static BattleListCtrl& List() { return FindControl<BattleListCtrl>(Page()); }

    template <typename Control>
    static Control& Named(wxWindow& parent, const wxString& name)
    {
        // The name must exist below the parent. A control of another type throws std::bad_cast
        // instead of being misused.
        return dynamic_cast<Control&>(*parent.FindWindow(name));
    }

    static void Press(wxWindow& parent, const wxString& label) { Click(FindControl<wxButton>(parent, label)); }

    // Without a row for this host nothing changes, and an earlier selection stays.
    static void Select(const wxString& host)
    {
        for (int row = 0; row < List().GetItemCount(); ++row)
            if (List().GetItemText(row, host_column) == host)
                List().SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    }

    static bool Shows(const wxString& text)
    {
        // Returns as soon as the text is there; a text that never comes costs the whole waiting
        // time.
        return WaitUntil([&] { return ShownText().Contains(text); });
    }

    static constexpr int host_column = 6;
};
