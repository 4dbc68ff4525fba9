#pragma once

#include "support/content_folder.h"

#include <wx/utils.h>

/// Takes the place of the desktop's web browser for the rest of the test.
class BrowserSpy
{
public:
    explicit BrowserSpy(const ContentFolder& folder) : m_folder(folder)
    {
        folder.Write("spy/xdg-open", "#!/bin/sh\necho \"$1\" >>\"$(dirname \"$0\")/opened\"\n");
        const wxString spy = folder.GetPath() + "/spy";
        std::filesystem::permissions((spy + "/xdg-open").utf8_string(), std::filesystem::perms::owner_all);
        wxSetEnv("PATH", spy + ':' + wxGetenv("PATH"));
    }

    /// A line for each address.
    std::string Opened() const { return m_folder.Read("spy/opened"); }

private:
    const ContentFolder& m_folder;
};
