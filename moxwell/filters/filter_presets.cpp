#include "moxwell/filters/filter_presets.h"

#include "base/safe_text.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/listbox.h>
#include <wx/textctrl.h>

namespace
{
constexpr int default_row = 0;
}

FilterPresets::FilterPresets(wxListBox* list, wxTextCtrl* name, const wxString& folder,
                             std::function<IniFile()> current, std::function<void(const wxString& file)> load)
    : m_list(list), m_name(name), m_folder(folder), m_current(std::move(current)), m_load(std::move(load))
{
    wxArrayString files;
    if (wxDirExists(VarFile(m_folder)))
        wxDir::GetAllFiles(VarFile(m_folder), &files, "*.ini", wxDIR_FILES | wxDIR_HIDDEN);
    files.Sort(wxDictionaryStringSortAscending);
    m_list->Append("default");
    for (const wxString& file : files)
        if (const wxString preset = wxFileNameFromPath(file).BeforeLast('.'); m_list->FindString(preset) == wxNOT_FOUND)
            m_list->Append(preset);
    SelectDefault();
}

void FilterPresets::SelectDefault()
{
    m_list->SetSelection(default_row);
}

void FilterPresets::LoadSelected()
{
    const int row = m_list->GetSelection();
    const wxString file = FileOf(m_list->GetStringSelection());
    if (row > default_row || (row == default_row && wxFileExists(file)))
        m_load(file);
}

void FilterPresets::Save()
{
    const wxString name = m_name->GetValue();
    if (name.empty())
        m_name->SetFocus();
    // Without regard to case, as files are found.
    else if (name != SafeFileName(name) || m_list->FindString(name) != wxNOT_FOUND)
        MessageDlg("That preset name already exists. Please choose another name.", MessageKind::Warning);
    else if (m_current().Save(FileOf(name)))
        m_list->SetSelection(m_list->Append(name));
}

void FilterPresets::DeleteSelected()
{
    if (const int row = m_list->GetSelection(); row > default_row)
        Delete(row);
}

void FilterPresets::DeleteAll()
{
    for (int row = m_list->GetCount() - 1; row > default_row; --row)
        Delete(row);
}

wxString FilterPresets::FileOf(const wxString& name) const
{
    return VarFile(m_folder + "/" + name + ".ini");
}

void FilterPresets::Delete(int row)
{
    const wxString file = FileOf(m_list->GetString(row));
    if (!wxFileExists(file) || wxRemoveFile(file))
        m_list->Delete(row);
    else
        ReportError("Error: unable to delete " + file);
    SelectDefault(); // the list has chosen a neighbour
}
