#pragma once

#include <wx/arrstr.h>
#include <wx/dynarray.h>
#include <wx/string.h>

#include <optional>

class wxApp;

/// The language of the program's texts. Below the search folder each language has a folder of its own,
/// "de/LC_MESSAGES/quennet.mo". Languages are numbers of the toolkit; 0 is the language of the desktop.
class wxTranslationHelper
{
public:
    wxTranslationHelper(const wxApp& app, const wxString& search_folder);
    /// Stores the language in use.
    ~wxTranslationHelper();
    wxTranslationHelper(const wxTranslationHelper&) = delete;

    /// Takes the stored language into use. False when there is none, or when it isn't installed.
    bool Load();
    void Save();

    /// Fills both lists in parallel; the selection is the place of the stored language, -1 when it isn't in the list.
    void GetInstalledLanguages(wxArrayString& names, wxArrayLong& languages, int& selection) const;
    /// False when the player cancels.
    bool AskUserForLanguage(const wxArrayString& names, const wxArrayLong& languages, int selection);

private:
    void Use(long language);

    wxString m_catalog;
    wxString m_search_folder;
    std::optional<long> m_language;
};
