#include "moxwell/downloads/download_thread.h"

#include "base/base64.h"
#include "base/safe_text.h"
#include "base/signature.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/text.h"
#include "moxwell/misc/web_request.h"

#include <wx/dir.h>
#include <wx/process.h>
#include <wx/tokenzr.h>
#include <wx/uri.h>

namespace fs = std::filesystem;

namespace
{
constexpr std::uint64_t largest_file = 4ULL << 30;
/// A signature is checked in memory.
constexpr std::int64_t largest_signed_file = 512 << 20;

fs::path ToPath(const wxString& path)
{
    return path.utf8_string();
}

/// The folder may lie on another disk: the target is replaced only by a whole file.
bool MoveIntoPlace(const wxString& file, const wxString& target)
{
    const wxLogNull no_box;
    const wxString beside = target + ".part";
    std::error_code failure;
    fs::create_directories(ToPath(target).parent_path(), failure);
    if (target.empty() || failure || !wxRenameFile(file, beside))
        return false;
    fs::rename(ToPath(beside), ToPath(target), failure);
    if (failure)
        wxRemoveFile(beside);
    return !failure;
}

/// In the program folder: no folder is made for a file that may yet be refused.
wxString UnfinishedDownload(const wxString& process)
{
    return ProgramFolder() + "download-" + process + ".part";
}

wxString DocumentName(const wxString& address)
{
    return wxURI::Unescape(address.BeforeFirst('?').BeforeFirst('#').AfterLast('/'));
}
} // namespace

wxString ResolveDownloadTarget(const wxString& name)
{
    const bool has_drive = name.length() >= 2 && name[1] == ':';
    std::vector<wxString> parts;
    for (const wxString& part : wxStringTokenize(has_drive ? name.Mid(2) : name, "\\/", wxTOKEN_STRTOK))
        if (part != ".." && part != ".")
            parts.push_back(SafeFileName(part));
    return parts.empty() ? wxString() : ProgramFile(JoinStringList(parts, "/"));
}

bool MayLieThereUnsigned(const wxString& path)
{
    const wxString name = path.Mid(ProgramFolder().length()).Lower();
    const auto begins_with = [&](const char* folder) { return name.StartsWith(folder); };
    const auto ends_with = [&](const char* ending) { return name.EndsWith(ending); };
    if (begins_with("maps/") || begins_with("mods/"))
        return true;
    return !wxFileName::Exists(path, wxFILE_EXISTS_ANY | wxFILE_EXISTS_NO_FOLLOW) &&
           std::ranges::none_of(std::array{"lobby/", "locale/", "ai/", "oldorvel/", "moxwellupdatetemp/"},
                                begins_with) &&
           std::ranges::none_of(std::array{".exe", ".so", ".ini", ".cfg", ".conf", ".key"}, ends_with);
}

void RemoveBrokenDownloads()
{
    wxArrayString files;
    wxDir::GetAllFiles(ProgramFolder(), &files, UnfinishedDownload("*").AfterLast('/'), wxDIR_FILES);
    for (const wxString& file : files)
    {
        const long process = wxAtol(file.AfterLast('-'));
        if (!wxProcess::Exists(process))
            wxRemoveFile(file);
    }
}

DownloadThread::DownloadThread(DownloadRequest request, Listener listener)
    : m_request(std::move(request)),
      m_listener(std::move(listener)),
      m_web_request(MakeWebRequest(FixURL(m_request.url)))
{
}

void DownloadThread::Execute()
{
    const std::stop_callback at_the_end(StopToken(), [this] { Cancel(); });
    PostToMain([done = m_listener.done, result = Download()] { done(result); });
}

wxString DownloadThread::GetPath(const wxString& address) const
{
    return ResolveDownloadTarget(m_request.target == "*" ? DocumentName(address) : m_request.target);
}

DownloadResult DownloadThread::Download()
{
    using Outcome = DownloadResult::Outcome;

    const wxString part = UnfinishedDownload(wxString() << wxGetProcessId());
    HttpRequest request = m_web_request;
    request.target_file = part;
    request.maximum_size = largest_file;
    request.timeout_seconds = 30;
    request.patience_seconds = 600;
    request.on_progress = [this](const HttpProgress& progress)
    {
        const wxString path = progress.address.empty() ? wxString() : GetPath(progress.address);
        PostToMain([show = m_listener.progress, progress, path] { show(progress, path); });
    };

    DownloadResult result{.response = HttpSend(request, m_cancelled.get_token())};
    result.path = GetPath(result.response.address);
    if (!result.response.Succeeded())
    {
        result.outcome = m_cancelled.stop_requested()  ? Outcome::Cancelled
                         : result.response.file_failed ? Outcome::NotWritten
                                                       : Outcome::Failed;
        return result;
    }

    const bool is_update = m_request.options & DownloadRequest::program_update;
    const bool needs_signature = is_update || !MayLieThereUnsigned(result.path);
    if (needs_signature || (m_request.options & DownloadRequest::offer_to_open))
        result.signed_bytes = ReadIfSigned(part);

    if (m_cancelled.stop_requested())
        result.outcome = Outcome::Cancelled;
    else if (needs_signature && !result.signed_bytes)
        result.outcome = Outcome::Refused;
    else if (m_request.IsToBeInstalled()) // from memory: the name that came with it is not signed
        result.outcome = Outcome::Saved;
    else
        result.outcome = MoveIntoPlace(part, result.path) ? Outcome::Saved : Outcome::NotWritten;
    std::error_code ignored;
    fs::remove(ToPath(part), ignored);
    return result;
}

std::shared_ptr<const std::string> DownloadThread::ReadIfSigned(const wxString& file) const
{
    const std::string key = Base64Decode(ProgramSetting("UpdatePublicKey"));
    if (!IsPublicKey(key) || GetFileSize(file) > largest_signed_file)
        return nullptr;

    HttpRequest request = m_web_request;
    request.url += ".sig";
    request.maximum_size = 1024;
    const HttpResponse signature = HttpSend(request, m_cancelled.get_token());
    auto bytes = std::make_shared<const std::string>(ReadFile2(file));
    return signature.Succeeded() && IsSignedBy(*bytes, signature.body, key) ? bytes : nullptr;
}
