#include "moxwell/preferences/stored_values.h"

#include "moxwell/misc/known_values.h"
#include "moxwell/misc/secrets.h"

#include <wx/log.h>

#include <algorithm>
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

wxString KeyOf(const wxString& path)
{
    return MoxwellKey + "\\" + path;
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

struct IsSame
{
    bool operator()(const RegistryValue& a, const RegistryValue& b) const
    {
        const wxString* text = std::get_if<wxString>(&a);
        const wxString* other = std::get_if<wxString>(&b);
        return a == b || (text && other && MoxwellSecrets().HoldSameSecret(*text, *other));
    }
};

/// By key and name.
KnownValues<RegistryValue, IsSame> known_values;

struct Content
{
    wxString name;
    RegistryValue value;
};

std::vector<Content> ContentsOf(const std::vector<StoredValue>& values)
{
    std::vector<Content> contents;
    for (const StoredValue& value : values)
        if (const std::optional<RegistryValue> content = value.get())
            contents.push_back({value.name, *content});
    return contents;
}

/// False at the first that can't be written.
bool WriteContents(const wxString& key, const std::vector<Content>& contents)
{
    try
    {
        for (const auto& [name, value] : contents)
        {
            SetRegistryData(RegistryRoot::CurrentUser, key, name, value);
            known_values.Note(key + "\\" + name, value);
        }
        return true;
    }
    catch (const std::runtime_error& error)
    {
        wxLogMessage("%s: %s", key, error.what());
        return false;
    }
}
} // namespace

void StoredKey::Read() const
{
    const wxString key = KeyOf(path);
    for (const StoredValue& value : values)
    {
        const std::optional<RegistryValue> stored = Query(key, value.name);
        if (stored)
            value.set(*stored);
        // A missing one is what the program takes for it.
        if (const auto content = stored ? stored : value.get())
            known_values.Note(key + "\\" + value.name, *content);
    }
}

bool StoredKey::Write() const
{
    const wxString key = KeyOf(path);
    const auto is_to_be_written = [&](const Content& content)
    { return known_values.HasChanged(key + "\\" + content.name, content.value) || !Query(key, content.name); };

    std::vector<Content> contents = ContentsOf(values);
    if (!is_one_value || std::ranges::none_of(contents, is_to_be_written))
        std::erase_if(contents, std::not_fn(is_to_be_written));
    return WriteContents(key, contents);
}

bool StoredKey::WriteAll() const
{
    return WriteContents(KeyOf(path), ContentsOf(values));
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
