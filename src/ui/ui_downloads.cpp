// Missing maps and games, and the torrent system that fetches them.

#include "ui/ui.h"

#include "base/checks.h"

void Ui::DownloadArchive(const wxString& hash, const wxString& name)
{
    LOG_ENTRY(hash + ", " + name);
}
