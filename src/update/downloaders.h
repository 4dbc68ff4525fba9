#pragma once

#include "base/background_task.h"

#include <wx/string.h>

#include <string>

// Both fetch a zip archive in the background, save it as the target file, unpack it beside that file, and report to
// `globalevents()`. An address has no scheme: "host:port/path". One that is destroyed stops, and reports nothing.

/// For a new version of the program. Nothing is written unless the file at the address + ".sig" shows that the archive
/// is signed with that key. Reports by an `UpdateDownloadEvt` with a `TransferError`.
class ExeDownloader
{
public:
    ExeDownloader(const wxString& url, const wxString& target_file, const std::string& public_key);

private:
    BackgroundTask m_thread;
};

/// For any other file. With `unpack_and_notify` it reports by a `DownloadCompleteEvt` or a `DownloadFailedEvt`, whose
/// texts can be given; without, it only saves the file.
class HttpDownloader
{
public:
    HttpDownloader(const wxString& url, const wxString& target_file, bool unpack_and_notify = true,
                   const wxString& failure_notice = {}, const wxString& success_notice = {});

private:
    BackgroundTask m_thread;
};
