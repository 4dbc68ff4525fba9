#pragma once

#include "moxwell/misc/ini_file.h"

#include <functional>

class wxListBox;
class wxTextCtrl;

/// The page of presets in a panel of filters: copies of all its filters, each in a file. The panel makes the controls,
/// and calls these methods from them.
class FilterPresets
{
public:
    /// Lists the files of the folder below "lobby/var", after "default": the filters as they were when the program last
    /// ended.
    FilterPresets(wxListBox* list, wxTextCtrl* name, const wxString& folder, std::function<IniFile()> current,
                  std::function<void(const wxString& file)> load);

    /// After each change of a filter.
    void SelectDefault();
    void LoadSelected();
    void Save();
    void DeleteSelected();
    void DeleteAll();

private:
    wxString FileOf(const wxString& name) const;
    void Delete(int row);

    wxListBox* const m_list;
    wxTextCtrl* const m_name;
    const wxString m_folder;
    const std::function<IniFile()> m_current;
    const std::function<void(const wxString& file)> m_load;
};
