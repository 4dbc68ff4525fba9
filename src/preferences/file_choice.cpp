#include "preferences/file_choice.h"

#include <wx/filedlg.h>
#include <wx/intl.h>
#include <wx/textctrl.h>

wxString ExecutablesWildcard()
{
    return _("Executables") + " (*.exe)|*.exe";
}

void ChooseFileInto(wxTextCtrl& field, const FileChoice& choice)
{
    // The pattern "*.*" would hide the programs that have no dot in their name.
    wxFileDialog dialog(wxGetTopLevelParent(&field), choice.message, choice.folder, choice.name,
                        choice.wildcard + "|" + _("Any File") + " (*.*)|*", wxFD_OPEN);
    dialog.SetFilterIndex(choice.any_file_first ? 1 : 0);
    if (dialog.ShowModal() == wxID_OK)
        field.SetValue(dialog.GetPath());
}
