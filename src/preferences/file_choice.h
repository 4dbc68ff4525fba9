#pragma once

#include <wx/string.h>

class wxTextCtrl;

/// What a file dialog asks for.
struct FileChoice
{
    wxString message;
    wxString folder;
    wxString name;
    /// The files that are offered first, as the toolkit writes it: "Library(*.so)|*.so".
    wxString wildcard;
    /// Opens with all files shown, for a file whose name has no usual ending.
    bool any_file_first = false;
};

wxString ExecutablesWildcard();

/// Lets the player choose a file, and writes its path into the field. "Cancel" leaves the field as it is.
void ChooseFileInto(wxTextCtrl& field, const FileChoice& choice);
