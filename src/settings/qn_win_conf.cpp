#include "settings/qn_win_conf.h"

QN_WinConf::QN_WinConf(wxInputStream& stream) : wxFileConfig(stream)
{
    // What looks like a variable is part of a nick or of a description.
    SetExpandEnvVars(false);
    DisableAutoSave();
}

bool QN_WinConf::DoWriteLong(const wxString& key, long value)
{
    return DoWriteString(key, wxString() << value);
}
