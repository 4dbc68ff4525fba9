#include "moxwell/preferences/stored_values.h"

#include "moxwell/misc/secrets.h"

#include <wx/log.h>

#include <map>
#include <stdexcept>

namespace
{
std::optional<int> AsNumber(const RegistryValue& value)
{
    if (const int* number = std::get_if<int>(&value))
        return *number;
    int number = 0;
    return std::get<wxString>(value).ToInt(&number) ? std::optional(number) : std::nullopt;
}

std::optional<bool> AsFlag(const RegistryValue& value)
{
    if (const std::optional<int> number = AsNumber(value))
        return *number != 0;
    const wxString text = std::get<wxString>(value).Lower();
    return text == "true" || text == "false" ? std::optional(text == "true") : std::nullopt;
}

wxString AsText(const RegistryValue& value)
{
    const int* number = std::get_if<int>(&value);
    return number ? wxString() << *number : std::get<wxString>(value);
}

std::optional<RegistryValue> Query(const wxString& key, const wxString& name)
{
    try
    {
        return GetRegistryData(RegistryRoot::CurrentUser, key, name);
    }
    catch (const std::runtime_error&)
    {
        return std::nullopt;
    }
}

/// What this program has last read or written, by key and name. Another window may have stored its own choice since:
/// only what has changed here is written.
std::map<wxString, RegistryValue> known_values;

bool IsSame(const RegistryValue& a, const RegistryValue& b)
{
    const wxString* text = std::get_if<wxString>(&a);
    const wxString* other = std::get_if<wxString>(&b);
    return a == b || (text && other && MoxwellSecrets().HoldSameSecret(*text, *other));
}

bool IsToBeWritten(const wxString& key, const wxString& name, const RegistryValue& value)
{
    const auto known = known_values.find(key + "\\" + name);
    return known == known_values.end() || !IsSame(known->second, value) || !Query(key, name);
}
} // namespace

void StoredKey::Read() const
{
    const wxString key = MoxwellKey + "\\" + path;
    for (const StoredValue& value : values)
    {
        const std::optional<RegistryValue> stored = Query(key, value.name);
        if (stored)
            value.set(*stored);
        // A missing one is what the program takes for it.
        if (const auto content = stored ? stored : value.get())
            known_values[key + "\\" + value.name] = *content;
    }
}

bool StoredKey::Write() const
{
    const wxString key = MoxwellKey + "\\" + path;
    try
    {
        for (const StoredValue& value : values)
        {
            const std::optional<RegistryValue> content = value.get();
            if (!content || !IsToBeWritten(key, value.name, *content))
                continue;
            SetRegistryData(RegistryRoot::CurrentUser, key, value.name, *content);
            known_values[key + "\\" + value.name] = *content;
        }
        return true;
    }
    catch (const std::runtime_error& error)
    {
        wxLogMessage("%s: %s", path, error.what());
        return false;
    }
}

StoredValue StoredNumber(const wxString& name, Getter<std::optional<int>> get, Setter<int> set)
{
    return {name, std::move(get),
            [set = std::move(set)](const RegistryValue& value)
            {
                if (const std::optional<int> number = AsNumber(value); number && set)
                    set(*number);
            }};
}

StoredValue StoredFlag(const wxString& name, TrueIs truth, Getter<bool> get, Setter<bool> set)
{
    return {name, [truth, get = std::move(get)] { return get() ? static_cast<int>(truth) : 0; },
            [set = std::move(set)](const RegistryValue& value)
            {
                if (const std::optional<bool> flag = AsFlag(value))
                    set(*flag);
            }};
}

StoredValue StoredText(const wxString& name, Getter<wxString> get, Setter<wxString> set)
{
    return {name, std::move(get), [set = std::move(set)](const RegistryValue& value) { set(AsText(value)); }};
}

StoredValue StoredSecret(const wxString& name, Getter<wxString> get, Setter<wxString> set)
{
    return StoredText(
        name, [get = std::move(get)] { return MoxwellSecrets().Protect(get()); },
        [set = std::move(set)](const wxString& stored) { set(MoxwellSecrets().Reveal(stored)); });
}

StoredValue StoredNumber(const wxString& name, int& number)
{
    return StoredNumber(
        name, [&number] { return number; }, [&number](int stored) { number = stored; });
}

StoredValue StoredFlag(const wxString& name, TrueIs truth, bool& flag)
{
    return StoredFlag(
        name, truth, [&flag] { return flag; }, [&flag](bool stored) { flag = stored; });
}

StoredValue StoredText(const wxString& name, wxString& text)
{
    return StoredText(
        name, [&text] { return text; }, [&text](const wxString& stored) { text = stored; });
}

StoredValue StoredSecret(const wxString& name, wxString& text)
{
    return StoredSecret(
        name, [&text] { return text; }, [&text](const wxString& stored) { text = stored; });
}
