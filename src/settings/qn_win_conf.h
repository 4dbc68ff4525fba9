#pragma once

#include <wx/fileconf.h>

/// A settings file in memory.
class QN_WinConf : public wxFileConfig
{
public:
    explicit QN_WinConf(wxInputStream& stream);

protected:
    bool DoWriteLong(const wxString& key, long value) override;
};
