#pragma once

#include <wx/arrstr.h>
#include <wx/string.h>

/// What Moxwell was started with. Options are known in any case; everything else is passed over.
struct CommandLine
{
    /// Without the program's own name.
    static CommandLine Parse(const wxArrayString& parameters);

    bool wine = false;
    bool menu = false;
    bool menu_development = false;
    bool debug = false;
    bool log = false;
    /// Both are empty without "-server host:port".
    wxString server_host;
    wxString server_port;
    /// A "-server" was followed by something else, or by nothing.
    bool has_wrong_server = false;

    bool operator==(const CommandLine&) const = default;
};
