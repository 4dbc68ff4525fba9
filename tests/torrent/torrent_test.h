#pragma once

#include "settings/settings.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "torrent/torrent_wrapper.h"
#include "ui/ui.h"
#include "webd/webd.h"

/// The program with a tracker and a web server of the test's own. It connects to them when it is told to.
class TorrentTest : public ProgramTest
{
protected:
    using Hashes = std::vector<wxString>;

    TorrentTest();

    /// Starts the program if need be, and returns when it knows all that is on offer.
    void Connect();

    /// The content of a map, or of a game when the name doesn't end in ".smf". No two of its pieces are alike.
    OfferedArchive Offer(const std::string& name, ArchiveSource source, size_t size = 100'000,
                         const std::string& more_description = "");
    /// Puts the archive among the program's content; the library has to be loaded afterwards.
    void Install(const OfferedArchive& archive, const std::string& file_name = "");

    /// Sends the tracker's lines, and returns when the program has handled them.
    void Receive(const std::vector<std::string>& lines);
    /// What would happen in two seconds.
    static void Pass();
    /// With a pass at every look: not for seeds, which would soon count as idle.
    static bool PassUntil(const std::function<bool()>& condition);
    bool Heard(const std::string& line) const;
    /// Waits until it is installed with the same bytes, and the content library knows it.
    bool Arrives(const OfferedArchive& archive);

    static RowStatus StatusOf(const std::string& hash);
    static float ProgressOf(const OfferedArchive& archive);
    static Hashes ResumeList();
    static std::string BytesOf(const std::filesystem::path& file);
    /// "maps/x.zip"
    static std::string PlaceOf(const OfferedArchive& archive);

    const ContentFolder site;
    Webd webd;
};
