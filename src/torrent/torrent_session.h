#pragma once

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <string>

/// Names a transfer of the session. No two ever get the same.
enum class TorrentHandle
{
    none = 0
};

/// A decoded info file.
class TorrentInfo
{
public:
    /// Throws when the bytes are no info file.
    explicit TorrentInfo(const std::string& bytes);

    int GetFileCount() const;
    /// Of the first file, below the folder that the torrent is saved in.
    wxString GetFilePath() const;

private:
    friend class TorrentSession;
    struct Description;
    std::shared_ptr<const Description> m_description;
};

/// In bytes, and bytes per second.
struct Traffic
{
    int64_t downloaded = 0;
    int64_t uploaded = 0;
    float download_rate = 0;
    float upload_rate = 0;
};

struct TransferStatus
{
    wxString name;
    /// The full path of its file.
    wxString path;
    int64_t size = 0;
    Traffic payload;
    float progress = 0;
    /// How often the peers have the file; -1 when that isn't known.
    float copies = -1;
    bool is_complete = false;
    /// Why the file can't be read or written: such a transfer stands still.
    wxString error;
};

/// The BitTorrent session: the one place that talks to the torrent library.
///
/// A question to the library waits for its busy thread. So what is asked here is answered from a copy, which `Poll`
/// keeps fresh; only adding a transfer waits. Failures are thrown, a handle that names no transfer among them.
class TorrentSession
{
public:
    struct Options
    {
        // Bytes per second and a count; 0 or less is no limit.
        int upload_limit = 0;
        int download_limit = 0;
        int connection_limit = 0;
        int port = 0;
        bool dht = false;
        /// Opens the port in the router, and looks for peers in the local network.
        bool use_local_network = false;
    };

    explicit TorrentSession(const Options& options);
    ~TorrentSession();

    void Apply(const Options& options);
    void PauseAll();
    void ResumeAll();

    /// What the folder already has of the file is kept.
    TorrentHandle AddDownload(const TorrentInfo& info, const wxString& folder);
    /// The file is never written, whatever it holds.
    TorrentHandle AddSeed(const TorrentInfo& info, const wxString& folder, const wxString& file_name);
    void AddWebSeed(TorrentHandle handle, const wxString& url);
    /// The file stays.
    void Remove(TorrentHandle handle);

    /// Takes the library's news and asks for the next.
    void Poll();
    TransferStatus GetStatus(TorrentHandle handle) const;
    /// The protocol's own bytes included.
    Traffic GetTotals() const;

private:
    class Library;
    std::unique_ptr<Library> m_library;
};
