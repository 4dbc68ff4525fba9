/*
 * Compares the published version with the running one and, if the player agrees, installs the
 * published one. Both checks pass the host's answer through CleanVersion to Offer, and a "yes"
 * leads to Download. The ExeDownloader started there unpacks into the update folder; its result is
 * to come back through OnUpdateDownloaded, which replaces the program first and copies the
 * translations after it. m_update_dir is set before the download and read again at the
 * installation, and m_downloader keeps a second download from starting meanwhile.
 */
#include "update/updater.h"

#include "base/base64.h"
#include "base/global_object_holder.h"
#include "base/read_file.h"
#include "base/replace_file.h"
#include "base/signature.h"
#include "base/system_util.h"
#include "base/version.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "update/downloaders.h"
#include "update/latest_version.h"
#include "update/transfer_error.h"

#include <wx/log.h>
#include <wx/stdpaths.h>

#include <filesystem>

namespace fs = std::filesystem;

namespace
{
/// What the program is called in the archive, whatever ours is.
const char* const published_program = "quennet.exe";

void Tell(const wxString& caption, const wxString& text)
{
    ShowMessageBox(OWNER_LOBBY, text, caption, wxOK | wxICON_INFORMATION);
}

/// The version in the host's answer, or an empty text. It is strict, because a version becomes part of an address.
wxString CleanVersion(const wxString& answer)
{
    // "1.2.3" with a line end gives "1.2.3". In "1.2/x" the slash makes the whole answer void, and
    // so does the minus of no_version, "-1": a failed request thus comes out as empty, too.
    wxString version;
    for (const wxUniChar character : answer)
    {
        // The ASCII test comes first, because wxIsalnum also accepts letters of other alphabets.
        if (character.IsAscii() && (wxIsalnum(character) || character == '.'))
            version += character;
        else if (!wxIsspace(character))
            return {};
    }
    return version;
}

wxString ArchiveAddress(const wxString& version)
{
    // Without a scheme, as the downloaders expect it. Version 1.2 gives an address that ends in
    // "/windows/quennet-1.2-win32.zip".
    const HostAndPort host = settings().GetEndpoint(Endpoints::Updates);
    return wxString::Format("%s:%d/windows/quennet-%s-win32.zip", host.host, host.port, version);
}
} // namespace

UpdaterClass& updater()
{
    static constinit GlobalObjectHolder<UpdaterClass> holder;
    return holder;
}

UpdaterClass::UpdaterClass() : m_executable(wxStandardPaths::Get().GetExecutablePath()) {}

// Defined here, where ExeDownloader is a complete type; the header only declares it, and the
// unique_ptr needs the whole type to delete it.
UpdaterClass::~UpdaterClass() = default;

void UpdaterClass::CheckForUpdates()
{
    // Its answer would bring the same question a second time.
    m_automatic_check.Stop();
    // Returns when the answer is there or the request has failed. In the second case
    // GetLatestVersion has shown its own box already, and the one below follows it.
    const wxString version = CleanVersion(GetLatestVersion());
    if (!version.empty())
        return Offer(version);
    Tell(_("Error"), _("There was an error checking for the latest version.\nPlease try again later.\nIf the problem "
                       "persists, please use Help->Report Bug to report this bug."));
}

void UpdaterClass::CheckAutomatically()
{
    if (!settings().GetAutoUpdate())
        return;
    // Returns at once; the answer is dealt with in the callback, where a failure reaches only the
    // log.
    RequestLatestVersion(m_automatic_check,
                         [this](const wxString& answer)
                         {
                             const wxString version = CleanVersion(answer);
                             if (!version.empty())
                                 return Offer(version);
                             wxLogWarning("the latest version is not known");
                         });
}

void UpdaterClass::Offer(const wxString& version)
{
    // Any difference counts, not just a higher number: with 1.3 running and 1.2 published, 1.2 is
    // offered. Letter case is ignored, so "1.2RC" equals "1.2rc".
    if (version.IsSameAs(GetQuennetVersion(), false))
        return;
    const wxString question =
        _("Your Quennet version is not up to date.\n\n") + _("Your Version: ") + GetQuennetVersion() + "\n" +
        _("Latest Version: ") + version +
        _("\n\nWould you like for me to autodownload the new version? Changes will take effect next you launch the "
          "lobby again.");
    // It may come by itself, while the player is typing: his Return isn't an answer.
    if (ShowModalMessageBox(OWNER_LOBBY, question, _("Not up to date"), wxYES_NO | wxNO_DEFAULT) == wxYES)
        Download(version);
}

void UpdaterClass::Download(const wxString& version)
{
    // A second download would go through PrepareUpdateFolder and delete the folder the first one
    // is writing to.
    if (m_downloader)
        return Tell(_("Notice"), _("The new version is already being downloaded."));
    // Tested before anything is fetched, because ReplaceExecutable has to create its files beside
    // the program.
    if (!wxFileName::IsDirWritable(wxPathOnly(m_executable)))
        return Tell(_("Error"), _("Unable to write to the lobby installation directory.\nPlease update manually or "
                                  "enable write permissions for the current user."));

    // The key comes from the settings, not from the host that delivers the archive. Without a
    // usable one no download begins.
    const std::string key = Base64Decode(settings().GetUpdatePublicKey());
    if (!IsPublicKey(key))
        wxLogError("no update can be checked: the settings lack the publisher's key, \"/Update/PublicKey\"");
    else if (PrepareUpdateFolder())
        m_downloader = std::make_unique<ExeDownloader>(ArchiveAddress(version), m_update_dir + "temp.zip", key);
    // Nothing was started, so no event will come: the failure is reported from here, with the same
    // message as a failed transfer.
    if (!m_downloader)
        OnUpdateDownloaded(NetworkError);
}

bool UpdaterClass::PrepareUpdateFolder()
{
    const wxString lobby_folder = settings().GetLobbyWriteDir();
    // With an empty folder name the path would be just "update", relative to the current
    // directory, and that would be deleted with all it holds.
    if (lobby_folder.empty())
        return false;
    // The separator at the end matters: "temp.zip", the program's name and "locale" are appended
    // directly.
    m_update_dir = WithSeparator(lobby_folder + "update");
    // What an earlier update has left must not pass for a part of this one.
    if (wxDirExists(m_update_dir) && !wxFileName::Rmdir(m_update_dir, wxPATH_RMDIR_RECURSIVE))
        return false;
    return EnsureDirectoryExists(m_update_dir, 0777);
}

void UpdaterClass::OnUpdateDownloaded(int error)
{
    // Released before a box opens, as the transfer is over whatever its result; from here on a new
    // download can be started.
    m_downloader.reset();
    if (error != NoTransferError)
    {
        ShowModalMessageBox(OWNER_LOBBY,
                            _("There was an error downloading for the latest version.\nPlease try again later.\nIf the "
                              "problem persists, please use Help->Report Bug to report this bug."),
                            _("Error"), wxOK | wxICON_INFORMATION);
    }
    else if (!ReplaceExecutable(m_update_dir))
    {
        Tell(_("Error"),
             wxString::Format(_("There was an error while trying to replace the current executable version\n manual "
                                "copy is necessary from: %s\n to: %s\nPlease use Help->Report Bug to report this bug."),
                              m_update_dir, m_executable));
    }
    else if (!CopyTranslations(m_update_dir))
    {
        // Reached only after the program has been replaced, so the new version is in place even
        // though its translations aren't complete.
        Tell(_("Partial success"), _("Binary updated successfully. \nSome translation files could not be updated.\n"
                                     "Please report this in #quennet after restarting."));
    }
    else
    {
        Tell(_("Success"), _("Update complete. The changes will be available next lobby start."));
    }
}

bool UpdaterClass::ReplaceExecutable(const wxString& update_folder)
{
    // Read as a whole before anything is written, so an archive without the program changes
    // nothing in the installation.
    const std::optional<std::string> program = ReadFileBytes(update_folder + published_program);
    std::error_code error;
    // The new file takes over the permissions of the present one: a program with mode 0755 stays
    // executable for everybody.
    const fs::perms permissions = fs::status(m_executable.utf8_string(), error).permissions();
    // Written first: whatever ends us meanwhile, the player still has a program.
    const wxString update = m_executable + ".new";
    if (!program || error || !ReplaceFile(update, *program, static_cast<int>(permissions)))
        return false;

    // The backup comes first, and only if it has succeeded does the new file take the program's
    // name.
    if (KeepAs(m_executable, m_executable + ".bak") && RenameOver(update, m_executable))
        return true;
    // The new file hasn't taken its place, so it isn't left lying beside the program.
    wxRemoveFile(update);
    return false;
}

bool UpdaterClass::CopyTranslations(const wxString& update_folder)
{
    // Goes beside the program, not into the write folder: for "/opt/q/quennet" the target is
    // "/opt/q/locale".
    return CopyDir(update_folder + "locale", wxPathOnly(m_executable) + "/locale");
}
