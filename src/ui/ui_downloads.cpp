// Missing maps and games, and the torrent system that fetches them.

#include "ui/ui.h"

#include "battle/ibattle.h"
#include "controls/message_box.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/main_window.h"
#include "settings/settings.h"
#include "torrent/main_torrent_tab.h"
#include "torrent/torrent_wrapper.h"

namespace
{
// Counted in calls of the timer: at m_ticks 0, 20, 40 and so on the start mode and the page are
// looked after, while the transfers themselves get their time on every call.
constexpr unsigned int ticks_between_download_updates = 20;
} // namespace

void Ui::DownloadArchive(const wxString& hash, const wxString& name)
{
    // Either of the two is enough for a request: OnPresetRequiringMap, for instance, knows a name
    // but no hash.
    if (hash.empty() && name.empty())
        return;
    torrent().RequestArchive(hash, name);
    const bool is_online = m_server && m_server->IsOnline();
    // Only in this mode does FollowTorrentStartMode wait for the login, so only here is the
    // promise true.
    if (!is_online && settings().GetTorrentAutoStartMode() == TorrentStartsWithLogin)
        ShowNotice(_("Not online"), _("The download begins as soon as you are logged in."));
}

bool Ui::OnPresetRequiringMap(const wxString& map_name)
{
    const wxString question = _("The selected preset requires the map ") + map_name +
                              _(". Should it be downloaded?                                     \n"
                                " Selecting \"no\" will remove the missing map from the preset.\n"
                                "                                    "
                                "Please reselect the preset after download finished");
    const int answer = ShowModalMessageBox(OWNER_LOBBY, question, _("Map missing"), wxYES_NO);
    if (answer == wxYES)
        DownloadMap("", map_name);
    // The end of the program cancels the question: that is no "No".
    return answer != wxNO;
}

void Ui::OnScriptWritten(const IBattle& battle)
{
    // With founder "ann", bob in ally 0 and ann in ally 1, the line becomes
    // "SCRIPT|ann|0|bob|1|ann|". Players come in the battle's own order.
    wxString line = "SCRIPT|" + battle.GetBattleOptions().founder + "|";
    for (const User& user : battle)
        line << user.GetBattleStatus().ally << "|" << user.GetNick() << "|";
    torrent().SendToTracker(line);
}

void Ui::FollowTorrentStartMode(bool logged_in)
{
    const int mode = settings().GetTorrentAutoStartMode();
    // While its condition holds, the connection is asked for again at every update. A mode other
    // than these two neither connects nor disconnects.
    if (mode == TorrentStartsWithProgram || (mode == TorrentStartsWithLogin && logged_in))
        torrent().ConnectToTracker(0);
    else if (mode == TorrentStartsWithLogin)
        torrent().DisconnectFromTracker();
}

void Ui::UpdateDownloads(int milliseconds)
{
    if (m_ticks % ticks_between_download_updates == 0)
    {
        // Having no server counts as being logged out, which ends the tracker connection in the
        // login mode.
        FollowTorrentStartMode(m_server && m_server->IsOnline());
        if (m_main_window)
            m_main_window->GetTorrentTab().OnUpdate();
    }
    torrent().UpdateFromTimer(milliseconds);
}
