#include "settings/settings.h"

#include "base/system_util.h"
#include "settings/qn_win_conf.h"

#include <wx/wfstream.h>

void Settings::MergeGlobalConfig(QN_WinConf& defaults)
{
    for (const auto& [key, value] : defaults.GetValues())
    {
        if (!Exists(key))
            m_config->WriteDefault(key, value);
    }
}

std::unique_ptr<QN_WinConf> ReadSiteDefaults()
{
    const wxString path = GetExecutableFolder() + "/quennet.global.conf";
    if (!wxFileExists(path))
        return nullptr;
    wxFileInputStream file(path);
    return file.IsOk() ? std::make_unique<QN_WinConf>(file) : nullptr;
}

wxString Settings::GetUpdatePublicKey()
{
    // A newer release may have brought another key than the one that the first start has taken over.
    const std::unique_ptr<QN_WinConf> defaults = ReadSiteDefaults();
    const wxString key = defaults ? defaults->Read("/Update/PublicKey") : wxString();
    return key.empty() ? ReadText("/Update/PublicKey") : key;
}
