/*
 * Leads a new player through the first start: a greeting, a wizard for the data folder, default
 * settings, key bindings and an offer to import older settings. `RunFirstTimeSetup` fixes the
 * order of these steps, and some depend on it. The wizard also stands alone; it hands the chosen
 * folder to the library behind `garvik()` and reloads it. `MergeSiteDefaults` is separate from all
 * this and asks nothing.
 */
#include "app/first_run.h"

#include "base/system_util.h"
#include "common/window_utils.h"
#include "content/igarvik.h"
#include "controls/message_box.h"
#include "lobby/user_actions.h"
#include "mainwindow/main_window.h"
#include "preferences/moxwell_import.h"
#include "settings/qn_win_conf.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/choicdlg.h>
#include <wx/dirdlg.h>
#include <wx/log.h>
#include <wx/msgdlg.h>
#include <wx/utils.h>

#include <algorithm>

namespace
{
// The values are the positions in the wizard's list of choices, because the selected index is
// compared with them. Keep both in the same order.
enum DataFolderChoice
{
    DoNothing,
    CreateFolder,
    UseExistingFolder
};

bool CreateEngineFolders(const wxString& folder)
{
    // The empty name stands for the folder itself, which comes first so that the others have a
    // parent. An empty `folder`, as after a cancelled dialog, counts as failure; otherwise these
    // would become paths at the root of the disk.
    const char* const below[] = {"", "/mods", "/maps", "/base", "/demos", "/screenshots"};
    return !folder.empty() && std::all_of(std::begin(below), std::end(below),
                                          [&](const char* name) { return EnsureDirectoryExists(folder + name); });
}

wxString ChooseFolder(const wxString& start)
{
    // Gives an empty string when the player cancels.
    return wxDirSelector(_("Choose a folder"), start, wxDD_DEFAULT_STYLE, wxDefaultPosition, wxTheApp->GetTopWindow());
}

/// The desktop's chooser offers only what is there: the usual folder is made first, and goes again when the player
/// takes another.
wxString ChooseNewFolder(const wxString& usual)
{
    // True only if the folder was made just now, so one that the player already had is never
    // removed below.
    const bool is_made = !wxDirExists(usual) && wxMkdir(usual);
    const wxString folder = ChooseFolder(usual);
    // A cancelled dialog gives an empty string, which differs from `usual` too, so the new folder
    // goes again in that case as well.
    if (is_made && folder != usual)
        wxRmdir(usual);
    return folder;
}

void AskToCreateFolders(const wxString& folder)
{
    wxString text = _("Something went wrong when creating the directories\nPlease create manually the following "
                      "folders:");
    for (const char* name : {"", "/mods", "/maps", "/base"})
        text += "\n" + folder + name;
    wxMessageBox(text + "\n");
}

void Welcome()
{
    // Not every account has a full name; the login name takes its place.
    const wxString full_name = wxGetUserName();
    wxMessageBox(_("Hi ") + (full_name.empty() ? wxGetUserId() : full_name) +
                     _(",\nIt looks like this is your first time using Quennet. I have guessed a configuration that I "
                       "think will work for you but you should review it, especially the Orvel configuration. \n\n"
                       "When you are done you can go to the File menu, connect to a server, and enjoy a nice game of "
                       "Orvel :)"),
                 _("Welcome"), wxOK | wxICON_INFORMATION, &ui().GetMainWindow());
}

void StoreDefaults()
{
    // Each group of settings is checked for itself, so defaults are added only where they are
    // wanted.
    if (settings().ShouldAddDefaultServerSettings())
        settings().SetDefaultServerSettings();
    if (settings().ShouldAddDefaultChannelSettings())
    {
        settings().AddChannelJoin("main", "");
        settings().AddChannelJoin("newbies", "");
    }
    if (settings().ShouldAddDefaultGroupSettings())
        useractions().AddGroup(_("Default"));
}

void CopyKeyBindings()
{
    // Looks below the program folders of Windows and the shared data folders of other desktops. A
    // variable that isn't set adds nothing.
    wxPathList folders;
    folders.AddEnvList("ProgramFiles");
    folders.AddEnvList("XDG_DATA_DIRS");
    const wxString source = settings().GetDataPathCandidates(folders).FindValidPath("uikeys.txt");
    const wxString target = settings().GetCurrentUsedDataDir() + "/uikeys.txt";
    // Bindings that the player already has are kept: the copy is made only if there is no such
    // file, and `false` forbids overwriting one.
    if (!source.empty() && !wxFileExists(target))
        wxCopyFile(source, target, false);
}

void OfferImport(const wxString& former_data_folder)
{
    // The question comes up only if there are settings to import.
    if (HasMoxwellSettings() && ui().Ask(_("Import settings?"), _("Should I try to import (some) Moxwell settings?\n")))
        ImportMoxwellSettings(former_data_folder);
}
} // namespace

void MergeSiteDefaults()
{
    // Without site defaults the pointer is null and the settings stay as they are.
    if (const std::unique_ptr<QN_WinConf> defaults = ReadSiteDefaults())
        settings().MergeGlobalConfig(*defaults);
}

void RunFirstTimeSetup()
{
    settings().SetUseOldOrvelLaunchMethod(true);
    wxLogMessage("first time startup");
    Welcome();
    // Read before the wizard, which can give the library another data path; the import at the end
    // gets this earlier folder.
    const wxString former_data_folder = settings().GetCurrentUsedDataDir();
    RunFirstTimeWizard();
    StoreDefaults();
    CopyKeyBindings();
    OfferImport(former_data_folder);
    ui().GetMainWindow().ShowOptionsPage(OptionsPage::Engine);
    // Last: a page takes the focus when it is shown.
    ShowMessageBox(OWNER_LOBBY,
                   _("By default Quennet reports some statistics.\nYou can disable that on options tab --> General."),
                   _("Notice"));
}

void RunFirstTimeWizard()
{
    const wxString choices[] = {_("Do nothing"),
                                _("Create a folder in a custom path (you'll get prompted for the path)"),
                                _("I have already a OrvelData folder, i want to browse manually for it")};
    wxSingleChoiceDialog question(wxTheApp->GetTopWindow(),
                                  _("Looks like you don't have yet a user OrvelData folder structure\n"
                                    "What would you like to do? (leave default choice if you don't know what this is "
                                    "for)"),
                                  _("First time wizard"), std::size(choices), choices);
    MakeRoomForAllChoices(question);
    // Closing or cancelling the dialog counts as "do nothing".
    const int choice = question.ShowModal() == wxID_OK ? question.GetSelection() : DoNothing;
    if (choice != CreateFolder && choice != UseExistingFolder)
        return;

    const wxString home = wxFileName::GetHomeDir();
    const wxString usual = home + "/orvel";
    // The chooser for an existing folder starts at home/orvel if that is there, else at home, as
    // it can't start in a folder that doesn't exist.
    const wxString folder =
        choice == CreateFolder ? ChooseNewFolder(usual) : ChooseFolder(wxDirExists(usual) ? usual : home);
    // Also reached when the player cancels the chooser: the folder is empty then, and the message
    // names the usual one instead.
    if (choice == CreateFolder && !CreateEngineFolders(folder))
    {
        AskToCreateFolders(folder.empty() ? usual : folder);
        return;
    }
    // An existing folder that wasn't chosen ends the wizard silently. Without the library there is
    // nothing to give the path to, though new folders have been made by now.
    if (folder.empty() || !garvik().IsLoaded())
        return;
    // Must come before the reload, which is what makes the new path count.
    garvik().SetOrvelDataPath(folder);
    // The library looks for its folders only when it is loaded.
    ui().ReloadGarvik();
}
