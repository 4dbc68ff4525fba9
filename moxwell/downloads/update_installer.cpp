#include "moxwell/downloads/update_installer.h"

#include "base/process.h"
#include "base/replace_file.h"
#include "base/unpack_7z.h"
#include "moxwell/misc/files.h"

#include <wx/stdpaths.h>

namespace
{
bool is_updated = false;

wxString UpdateFolder()
{
    return ProgramFolder() + "MoxwellUpdateTemp/";
}

wxString RevisionFile()
{
    return ProgramFile("lobby/var/installed_revision.txt");
}

wxString ProgramName()
{
    // Once: the system follows the running file to its new name.
    static const wxString name = wxFileName(wxStandardPaths::Get().GetExecutablePath()).GetFullName();
    return name;
}

wxString ProgramExecutable()
{
    return ProgramFolder() + ProgramName();
}
} // namespace

wxString PrepareUpdate(const std::string& archive)
{
    const wxLogNull no_box;
    wxFileName::Rmdir(UpdateFolder(), wxPATH_RMDIR_RECURSIVE);
    if (!Unpack7z(archive, UpdateFolder()))
        return "Error 1,2 : Data Error";

    const wxString program = ProgramExecutable();
    if (wxFileExists(UpdateFolder() + ProgramName()) && !KeepAs(program, program + ".old"))
        return "Error : cannot rename " + program;
    return {};
}

bool MoveUpdateIntoPlace()
{
    const wxLogNull no_box;
    // The program comes last: one that is still the old one offers a broken update again.
    const wxString update = ProgramExecutable() + ".new";
    const bool brings_program =
        wxFileExists(UpdateFolder() + ProgramName()) && RenameOver(UpdateFolder() + ProgramName(), update);
    is_updated =
        MoveTree(UpdateFolder(), ProgramFolder()) && (!brings_program || RenameOver(update, ProgramExecutable()));
    if (brings_program && !is_updated)
        wxRemoveFile(update);
    DelTree(UpdateFolder());
    return is_updated;
}

int GetInstalledRevision()
{
    return wxAtoi(ReadTextFile(RevisionFile()));
}

void NoteInstalledRevision(int revision)
{
    SaveFile(RevisionFile(), std::to_string(revision));
}

void StartAgainIfUpdated()
{
    if (!is_updated)
        return;
    std::vector<wxString> arguments = {ProgramExecutable()};
    for (int number = 1; number < wxTheApp->argc; ++number)
        arguments.push_back(wxTheApp->argv[number]);
    StartDetachedProcess(arguments, ProgramFolder());
}

void RemoveLeftoversOfUpdate()
{
    const wxLogNull no_box;
    if (!wxRemoveFile(ProgramExecutable() + ".old"))
        return;
    wxRemoveFile(ProgramExecutable() + ".new");
    DelTree(UpdateFolder());
}
