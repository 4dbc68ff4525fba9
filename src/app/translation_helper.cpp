/*
 * Finds the installed translations of the program's texts, switches to one of them and stores the
 * choice. Loading at the start and asking the player both end in the same switch, which sets the
 * toolkit's environment, the catalogues and the locale together. The language in use is unknown
 * until the first switch, and saving needs it, so a successful load or choice has to come before.
 */
#include "app/translation_helper.h"

#include "base/locale.h"
#include "base/system_util.h"
#include "controls/message_box.h"
#include "settings/settings.h"

#include <wx/app.h>
#include <wx/dir.h>
#include <wx/log.h>
#include <wx/translation.h>
#include <wx/uilocale.h>

namespace
{
/// The buttons and dialogs that are the desktop's own look into the environment for their language.
void UseForToolkit(long language)
{
    // Filled once, at the first call, before the variable is overwritten below. So a player who
    // goes from another language back to the default gets the desktop's own value again.
    static const wxString of_the_desktop = wxGetenv("LANGUAGE");
    wxSetEnv("LANGUAGE",
             language == wxLANGUAGE_DEFAULT ? of_the_desktop : wxUILocale::GetLanguageCanonicalName(language));
}
} // namespace

wxTranslationHelper::wxTranslationHelper(const wxApp& app, const wxString& search_folder)
    : m_catalog(app.GetAppName()), m_search_folder(search_folder.empty() ? GetExecutableFolder() : search_folder)
{
    wxFileTranslationsLoader::AddCatalogLookupPathPrefix(m_search_folder);
}

wxTranslationHelper::~wxTranslationHelper()
{
    // Without a switch there is nothing to store, and saving would read an empty optional.
    if (m_language)
        Save();
}

bool wxTranslationHelper::Load()
{
    wxArrayString names;
    wxArrayLong languages;
    int selection = -1;
    GetInstalledLanguages(names, languages, selection);

    const long stored = settings().GetLanguageID();
    // The default is in the list even when no translation is installed, so a stored 0 is accepted.
    // If the stored language is gone, none comes into use, and the destructor leaves the stored
    // number alone.
    if (languages.Index(stored) == wxNOT_FOUND)
        return false;
    Use(stored);
    return true;
}

void wxTranslationHelper::Save()
{
    settings().SetLanguageID(*m_language);
    settings().SaveSettings();
}

void wxTranslationHelper::GetInstalledLanguages(wxArrayString& names, wxArrayLong& languages, int& selection) const
{
    names.Clear();
    languages.Clear();
    names.Add(_("Default"));
    languages.Add(wxLANGUAGE_DEFAULT);
    // Set before the folder is checked: without a folder the caller still gets a usable list, with
    // the default alone and nothing selected.
    selection = -1;
    if (!wxDirExists(m_search_folder))
    {
        wxLogError("Directory %s DOES NOT EXIST !!!", m_search_folder);
        return;
    }

    const wxDir folder(m_search_folder);
    wxString entry;
    for (bool more = folder.GetFirst(&entry); more; more = folder.GetNext(&entry))
    {
        // The folder may hold other things too; whatever has no language's name is passed over.
        const wxLanguageInfo* language = wxUILocale::FindLanguageInfo(entry);
        if (!language)
            continue;
        const wxString catalog = m_search_folder + "/" + entry + "/LC_MESSAGES/" + m_catalog + ".mo";
        wxLogInfo("SEARCHING FOR %s", catalog);
        if (!wxFileExists(catalog))
            continue;
        // Must come before the name is added, because the size is then the index that the name
        // will get: 1 for the first language after the default.
        if (language->Language == settings().GetLanguageID())
            selection = names.size();
        names.Add(language->Description);
        languages.Add(language->Language);
    }
}

bool wxTranslationHelper::AskUserForLanguage(const wxArrayString& names, const wxArrayLong& languages, int selection)
{
    const int chosen = GetSingleChoiceIndex(_("Select the language"), _("Language"), names, selection, nullptr);
    if (chosen < 0)
        return false;
    // Both lists run in parallel, so the index of the name is also that of the language.
    Use(languages[chosen]);
    wxLogInfo("wxTranslationHelper: Path Prefix = \"%s\"", m_search_folder);
    wxLogInfo("wxTranslationHelper: Catalog Name = \"%s\"", m_catalog);
    return true;
}

void wxTranslationHelper::Use(long language)
{
    UseForToolkit(language);
    auto* translations = new wxTranslations;
    // The toolkit takes ownership and deletes the previous object, so nothing is deleted here.
    wxTranslations::Set(translations);
    translations->SetLanguage(static_cast<wxLanguage>(language));
    // The one added last is asked first.
    translations->AddStdCatalog();
    translations->AddCatalog(m_catalog);
    UseProgramLocale();
    m_language = language;
}
