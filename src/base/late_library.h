#pragma once

#include <wx/dynlib.h>

/// For a library that most evenings do without: linked, it would take its time and memory, and those of all libraries
/// that it needs itself, at every start. Loaded when it is first used, it stays, and its functions keep their names:
///
///     const wxDllType curl = LoadLate("libcurl.so.4");
///     LATE_FUNCTION(curl, curl_easy_init);
///     CURL* request = curl_easy_init();
///
/// Null when the machine doesn't have it.
inline wxDllType LoadLate(const wxString& file)
{
    return wxDynamicLibrary::RawLoad(file, wxDL_DEFAULT | wxDL_QUIET);
}

#define LATE_FUNCTION(library, name)                                                                                   \
    const decltype(&::name) name =                                                                                     \
        reinterpret_cast<decltype(&::name)>(library ? wxDynamicLibrary::RawGetSymbol(library, #name) : nullptr)
