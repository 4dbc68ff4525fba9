// The link to the tracker, and its lines: fields with "|" between them, the message's word first, then a hash.

#include "torrent/torrent_wrapper.h"

#include "base/endpoints.h"
#include "base/globals_manager.h"
#include "base/safe_text.h"
#include "common/socket.h"
#include "settings/settings.h"
#include "torrent/log_failure.h"
#include "torrent/torrent_files.h"
#include "ui/ui.h"

#include <wx/tokenzr.h>

// Index 0 starts a round, and the timer goes on with the next index at each pass until OnConnected
// ends it. With 3 trackers the indexes 0 to 2 are tried, and 3 ends the round. The result says
// whether the link is up now, so it is false for an attempt that has only just begun.
bool TorrentWrapper::ConnectToTracker(unsigned index)
{
    // To begin again now would keep the later hosts from ever being tried.
    if (m_link_is_up || (m_connecting && index == 0))
        return m_link_is_up;

    m_connecting = index < std::size(Endpoints::Trackers);
    // Falls back to 0 at the end of a round, since the index is also used to look up the tracker's
    // host and must stay within the list.
    m_tracker_index = m_connecting ? index : 0;
    if (m_connecting)
    {
        // It has all the time until the next pass.
        m_timer_count = 0;
        const HostAndPort tracker = settings().GetEndpoint(Endpoints::Trackers[index]);
        m_socket->Connect(tracker.host, tracker.port);
    }
    else if (std::exchange(m_tell_of_failure, false))
    {
        // The exchange has cleared the flag, so the notice appears once. Later rounds fail
        // silently until the player asks again or a link has been up.
        Ui::ShowNotice(_("Torrent system failure"),
                       _("Tried all known trackers for torrent system. No connection could be established"),
                       wxICON_ERROR);
    }
    return m_link_is_up;
}

void TorrentWrapper::ConnectForPlayer()
{
    // Set before the call: if a round is already under way, ConnectToTracker returns at once, and
    // it is that round which then reports its failure.
    m_tell_of_failure = true;
    ConnectToTracker(0);
}

void TorrentWrapper::DisconnectFromTracker()
{
    // The flag isn't cleared here. OnDisconnected needs to find it set, or it would take this for
    // a refused attempt and skip its work.
    if (m_link_is_up)
        m_socket->Disconnect();
}

void TorrentWrapper::SendToTracker(const wxString& message)
{
    // Nothing is kept for later: a message without a link is dropped.
    if (!m_link_is_up)
        return;
    // A line feed ends a message, so a name or hash containing one must not split it in two.
    const wxString line = OneLine(message);
    wxLogMessage("T send: %s", line);
    m_socket->Send(line + "\n");
}

void TorrentWrapper::OnConnected(Socket* socket)
{
    wxLogMessage("torrent system connected");
    // With a tracker on this machine the router and the neighbours are left alone.
    const wxString address = socket->GetPeerAddress();
    // The second test finds a tracker on this machine that was reached by the machine's outer
    // address instead of the loopback one.
    m_tracker_is_remote = !address.StartsWith("127.") && address != socket->GetLocalAddress();
    // The session is made with the first link and used again for later ones. If that fails,
    // m_connecting stays set, and the next pass goes on to the next tracker.
    if (!m_session && !Attempt([&] { m_session = std::make_unique<TorrentSession>(ReadSessionOptions()); }))
        return;

    m_link_is_up = true;
    m_passes_with_link = 0;
    m_connecting = false;
    m_tell_of_failure = true;
    ApplySettings();
}

void TorrentWrapper::OnDisconnected(Socket*)
{
    // An attempt that was refused ends here too, and must leave the resume list alone.
    if (!std::exchange(m_link_is_up, false))
        return;
    wxLogMessage("torrent system disconnected");
    try
    {
        // Both lists are made from the table, so this must come before the table is emptied. The
        // second one keeps the unfinished downloads in memory, where RetryResumeList finds them
        // after the next connection.
        StoreResumeList();
        m_waiting_requests = GetUnfinishedRequests();
        ApplySettings();
    }
    catch (const GlobalDestroyedError&)
    {
        // The program ends, and its settings are already saved.
    }

    m_info_fetches.clear();
    // The handles are known only through the table, so the session must give up its transfers
    // first. The link is already marked as down, and SendToTracker therefore sends no "N-" for
    // them.
    for (const auto& [handle, row] : m_torrent_table.ByHandleIndex())
        RemoveTorrentByRow(row);
    m_torrent_table = {};
}

std::vector<TorrentWrapper::WaitingRequest> TorrentWrapper::GetUnfinishedRequests() const
{
    std::vector<WaitingRequest> requests;
    std::set<wxString> known;
    const auto add = [&](const WaitingRequest& request)
    {
        // The first request for a file wins. A queued row comes before a waiting request for the
        // same hash, and since the row's entry has no unanswered name, the player isn't told later
        // that the file is missing.
        if (known.insert(request.file).second)
            requests.push_back(request);
    };
    for (const RowPtr& row : m_torrent_table.QueuedTorrents())
        add({row->hash});
    // A complete one too: it has still to be moved.
    for (const auto& [handle, row] : m_torrent_table.ByHandleIndex())
        if (row->status == RowStatus::leeching)
            add({row->hash});
    for (const RowPtr& arrived : m_torrent_table.DependencyChecks())
        for (const wxString& name : GetNeededArchives(*arrived))
            if (const RowPtr row = m_torrent_table.FindByName(name); row.ok() && !row->IsStoredLocally())
                add({row->hash});
    for (const WaitingRequest& request : m_waiting_requests)
        add(request);
    return requests;
}

void TorrentWrapper::OnDataReceived(Socket* socket)
{
    if (!socket)
        return;
    wxStringTokenizer lines(socket->Receive(), "\n", wxTOKEN_RET_EMPTY);
    // Asked again before each line: if handling one ends the link, the rest would fill the table
    // that OnDisconnected has just emptied.
    while (m_link_is_up && lines.HasMoreTokens())
        HandleTrackerLine(lines.GetNextToken());
}

void TorrentWrapper::HandleTrackerLine(const wxString& line)
{
    wxLogMessage("T recive: %s", OneLine(line));
    // Empty fields in the middle keep their place, but an empty one at the end is left out:
    // "T+|h||MAP" has four fields, "T+|h|n|" only three, and is ignored.
    const Fields fields = wxStringTokenize(line, "|", wxTOKEN_RET_EMPTY);
    // The count is a minimum, so further fields do no harm. It is tested first because an empty
    // line has no field 0.
    const auto is = [&](const char* word, size_t field_count)
    { return fields.size() >= field_count && fields[0] == word; };

    if (is("PING", 1))
        return SendToTracker("PING");
    // Comes before the search for a row, as a file announced for the first time has none yet. The
    // words further down need a known hash and are otherwise ignored.
    if (is("T+", 4))
        return OnFileAnnounced(fields);

    const RowPtr row = fields.size() >= 2 ? m_torrent_table.FindByHash(fields[1]) : RowPtr();
    if (!row.ok())
        return;
    if (is("T-", 2))
        OnFileWithdrawn(row);
    else if (is("S+", 2))
        m_torrent_table.AddSeedRequest(row);
    else if (is("S-", 2))
        m_torrent_table.RemoveSeedRequest(row);
    else if (is("M+", 3))
        OnWebSeeds(row, fields);
    else if (is("IH", 3))
        row->infohash = OneLine(fields[2]);
}

void TorrentWrapper::OnFileAnnounced(const Fields& fields)
{
    const wxString &hash = fields[1], &name = fields[2], &type = fields[3];

    // A file that is being worked on keeps its row.
    const RowPtr known = m_torrent_table.FindByHashOrTransfer(hash);
    const bool is_in_use = known.ok() && (known->status == RowStatus::queued || known->handle != TorrentHandle::none ||
                                          m_torrent_table.IsSeedRequest(known));
    // The same hash under another name gets a new row below, even while the old one is in use.
    if (is_in_use && known->name == name)
        return m_torrent_table.AddRow(known);

    const RowPtr row = new TorrentTable::Row;
    row->hash = hash;
    row->name = name;
    row->type = type == "MOD" ? IGarvik::MT_MOD : IGarvik::MT_MAP;
    // A type other than "MOD" makes the row a map, but only the two known types are looked for on
    // the disk.
    if ((type == "MAP" || type == "MOD") && IsInstalled(*row))
        row->status = RowStatus::on_disk;
    m_torrent_table.AddRow(row);
}

void TorrentWrapper::OnFileWithdrawn(const RowPtr& row)
{
    // It may be announced again.
    if (row->status == RowStatus::queued)
        WaitForAnnouncement({row->hash});
    m_torrent_table.DropRow(row);
}

void TorrentWrapper::OnWebSeeds(const RowPtr& row, const Fields& fields)
{
    if (row->handle == TorrentHandle::none)
        return;
    // Leaves out the word and the hash: "M+|h|a|b" adds a and b, each in its own attempt.
    for (const wxString& url : fields | std::views::drop(2))
        Attempt([&] { m_session->AddWebSeed(row->handle, url); });
}
