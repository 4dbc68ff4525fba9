#include "torrent/file_list_filter.h"

#include "torrent/file_list_dialog.h"

#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace
{
constexpr int typing_pause = 200; // milliseconds
} // namespace

FileListFilter::FileListFilter(wxWindow* parent, FileListDialog& dialog) : wxPanel(parent), m_dialog(dialog)
{
    auto* row = new wxStaticBoxSizer(wxHORIZONTAL, this);
    wxWindow* box = row->GetStaticBox();
    const wxSizerFlags flags = wxSizerFlags().CentreVertical().Border(wxALL, 5);

    row->Add(new wxStaticText(box, wxID_ANY, _("Filename:")), flags);
    m_name_field = new wxTextCtrl(box, wxID_ANY, "", wxDefaultPosition, FromDIP(wxSize(220, -1)));
    row->Add(m_name_field, wxSizerFlags(flags).Proportion(1));
    row->Add(new wxStaticText(box, wxID_ANY, _("Filetype:")), flags);
    m_type_choice = new wxChoice(box, wxID_ANY);
    m_type_choice->Append(std::vector<wxString>{_("Any"), _("Map"), _("Mod")});
    m_type_choice->SetSelection(0);
    row->Add(m_type_choice, flags);
    m_hide_stored = new wxCheckBox(box, wxID_ANY, _("Filter files already on disk"));
    row->Add(m_hide_stored, flags);
    SetSizer(row);

    m_name_field->Bind(wxEVT_TEXT, &FileListFilter::OnNameChanged, this);
    Bind(wxEVT_TIMER, [this](wxTimerEvent&) { OnChange(); });
    Bind(wxEVT_CHOICE, [this](wxCommandEvent&) { OnChange(); });
    Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { OnChange(); });
    m_name_field->SetFocus();
}

bool FileListFilter::Accepts(const TorrentTable::RowPtr& row) const
{
    if (!row.ok() || !AcceptsName(row->name))
        return false;
    // The types follow "Any" in their own order.
    if (const int type = m_type_choice->GetSelection() - 1; type >= 0 && type != row->type)
        return false;
    return !(m_hide_stored->GetValue() && row->IsStoredLocally());
}

bool FileListFilter::AcceptsName(const wxString& name) const
{
    return name.Upper().Contains(m_name_part) || (m_name_expression.IsValid() && m_name_expression.Matches(name));
}

void FileListFilter::OnNameChanged(wxCommandEvent&)
{
    // Half an expression is no error: the player is still typing.
    const wxLogNull silence;
    m_name_part = m_name_field->GetValue().Upper();
    m_name_expression.Compile(m_name_field->GetValue(), wxRE_ICASE);
    m_typing_pause.StartOnce(typing_pause);
}

void FileListFilter::OnChange()
{
    m_typing_pause.Stop();
    m_dialog.RefreshList();
}
