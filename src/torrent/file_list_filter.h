#pragma once

#include "torrent/torrent_table.h"

#include <wx/panel.h>
#include <wx/regex.h>
#include <wx/timer.h>

class FileListDialog;
class wxCheckBox;
class wxChoice;
class wxTextCtrl;

/// Narrows the search dialog's list down: by name, by type, and to what isn't installed.
class FileListFilter : public wxPanel
{
public:
    FileListFilter(wxWindow* parent, FileListDialog& dialog);

    bool Accepts(const TorrentTable::RowPtr& row) const;

private:
    bool AcceptsName(const wxString& name) const;
    void OnNameChanged(wxCommandEvent& event);
    void OnChange();

    FileListDialog& m_dialog;
    wxTextCtrl* m_name_field;
    wxChoice* m_type_choice;
    wxCheckBox* m_hide_stored;

    /// What the name field holds: in capitals, and as an expression if it is one.
    wxString m_name_part;
    wxRegEx m_name_expression;
    /// Filling a long list after each key would hold up the typing.
    wxTimer m_typing_pause{this};
};
