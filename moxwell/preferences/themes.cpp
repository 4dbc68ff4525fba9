#include "moxwell/preferences/themes.h"

#include <gtk/gtk.h>
#include <wx/tokenzr.h>
#include <wx/utils.h>

#include <filesystem>
#include <set>

namespace
{
wxString VariableOr(const wxString& name, const wxString& fallback)
{
    wxString value;
    return wxGetEnv(name, &value) && !value.empty() ? value : fallback;
}

std::vector<wxString> ThemeFolders()
{
    const wxString data_folders = VariableOr("XDG_DATA_HOME", wxGetHomeDir() + "/.local/share") + ":" +
                                  VariableOr("XDG_DATA_DIRS", "/usr/local/share:/usr/share");
    std::vector<wxString> folders{wxGetHomeDir() + "/.themes"};
    for (const wxString& folder : wxStringTokenize(data_folders, ":"))
        folders.push_back(folder + "/themes");
    return folders;
}
} // namespace

std::vector<wxString> AvailableThemes()
{
    std::set<wxString> names{"Adwaita", "HighContrast", "HighContrastInverse"};
    for (const wxString& folder : ThemeFolders())
    {
        std::error_code ignored;
        for (const auto& theme : std::filesystem::directory_iterator(folder.utf8_string(), ignored))
        {
            if (std::filesystem::exists(theme.path() / "gtk-3.0" / "gtk.css", ignored))
                names.insert(wxString::FromUTF8(theme.path().filename().string()));
        }
    }
    names.erase(DefaultTheme);
    std::vector<wxString> themes{DefaultTheme};
    themes.insert(themes.end(), names.begin(), names.end());
    return themes;
}

void ApplyTheme(const wxString& name)
{
    // Every change makes GTK style all controls anew.
    static wxString applied = DefaultTheme;
    const wxString theme = std::ranges::count(AvailableThemes(), name) ? name : DefaultTheme;
    if (std::exchange(applied, theme) == theme)
        return;

    GtkSettings* const settings = gtk_settings_get_default();
    if (theme == DefaultTheme)
        gtk_settings_reset_property(settings, "gtk-theme-name");
    else
        g_object_set(settings, "gtk-theme-name", theme.utf8_string().c_str(), nullptr);
}
