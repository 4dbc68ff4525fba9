#pragma once

#include "moxwell/content/start_script.h"
#include "moxwell/misc/html_template.h"

/// A campaign or a single mission of the loaded game. The game describes it in Lua files; the engine writes what has
/// been played into its progress folder. What is wrong with these files throws a `MenuError`.
class TCampaign
{
public:
    /// The paths of the loaded game's campaign files.
    static std::vector<wxString> FindLuaFiles();

    explicit TCampaign(const wxString& lua_file);

    /// Finds the file that tells how things stand: that of the mission played last, or the campaign's own.
    void GetCurrentLuaFile();
    /// Reads the war map, the next missions and the templates from it.
    void LoadReturnFile();

    struct Mission
    {
        wxString name;
        /// The path of its start script.
        wxString script;
    };
    /// One of the next missions. A single mission needs no name.
    const Mission& FindMission(const wxString& name) const;
    /// Makes the mission's folder, and tells the script where to report.
    void PrepareReport(const Mission& mission, TScript& script) const;

    wxString Name;
    wxString Description;
    /// Its page stands inside the skin's page for campaigns or missions.
    bool Incrusted = true;
    /// Else it is a single mission.
    bool IsCampaign = true;

    /// The page that shows how things stand, and the values of its placeholders.
    wxString WarMap;
    std::vector<Placeholder> Templates;

private:
    wxString ProgressFile() const { return m_progress_folder + "/progress.lua"; }

    wxString m_lua_file;
    wxString m_progress_folder;
    wxString m_current_file;
    std::vector<Mission> m_missions;
};
