#pragma once

#include <wx/string.h>

#include <variant>

// Single values of the registry. Keys are named below their root: "\\Software\\Qerbast".

enum class RegistryRoot
{
    CurrentUser,
    LocalMachine,
};

using RegistryValue = std::variant<int, wxString>;

/// Throws `std::runtime_error` when the key or the value is missing.
RegistryValue GetRegistryData(RegistryRoot root, const wxString& key, const wxString& name);
/// Stores a number as a number and a text as a text, and creates the key. Throws `std::runtime_error` when that fails.
void SetRegistryData(RegistryRoot root, const wxString& key, const wxString& name, const RegistryValue& value);
/// With all below it. A failure is ignored.
void RemoveRegistryKey(RegistryRoot root, const wxString& key);
