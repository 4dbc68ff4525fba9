/*
 * Reads, writes and removes registry data by way of RegKey. Each call opens its key anew from a
 * root and a path, and a failed read or write is thrown as std::runtime_error.
 */
#include "moxwell/misc/registry.h"

#include "platform/registry/reg_key.h"

#include <stdexcept>

namespace
{
RegKey OpenKey(RegistryRoot root, const wxString& key)
{
    const wxString root_name = root == RegistryRoot::CurrentUser ? "HKEY_CURRENT_USER" : "HKEY_LOCAL_MACHINE";
    // The separator at the beginning is optional: "Software" and "\\Software" name the same key.
    return RegKey(root_name + (key.StartsWith("\\") ? key : "\\" + key));
}
} // namespace

RegistryValue GetRegistryData(RegistryRoot root, const wxString& key, const wxString& name)
{
    const RegKey opened = OpenKey(root, key);
    if (!opened.Exists())
        throw std::runtime_error("The system cannot find the registry key " + key.utf8_string());
    // Tried as a number first, then as text; a value that can be read as neither ends in the
    // exception below.
    if (long number = 0; opened.QueryValue(name, &number))
        return static_cast<int>(number);
    if (wxString text; opened.QueryValue(name, text))
        return text;
    throw std::runtime_error("The configuration registry key could not be read");
}

void SetRegistryData(RegistryRoot root, const wxString& key, const wxString& name, const RegistryValue& value)
{
    RegKey opened = OpenKey(root, key);
    // The type held in the variant chooses the overload of SetValue.
    if (!std::visit([&](const auto& content) { return opened.SetValue(name, content); }, value))
        throw std::runtime_error("The configuration registry key could not be written");
}

void RemoveRegistryKey(RegistryRoot root, const wxString& key)
{
    OpenKey(root, key).DeleteSelf();
}
