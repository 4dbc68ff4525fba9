/*
 * Holds the options of a battle in one OptionSet per scope and reads and writes them as text by
 * key. WithOption finds the record of a key, whatever its kind, and the overloads of Value,
 * DefaultValue and Store do the conversion for that kind. LoadOptions fills a scope afresh, from
 * the content for game and map and from built-in lists for engine and lobby. If reading fails, the
 * scope is empty and noted as missing; values set meanwhile are kept, and LoadArrivedOptions
 * applies them once the content is there.
 */
#include "battle/options_wrapper.h"

#include "base/convert.h"
#include "content/igarvik.h"

#include <wx/intl.h>
#include <wx/log.h>

namespace
{

wxString Text(bool value)
{
    return value ? "1" : "0";
}

wxString Text(float value)
{
    return ExactFloatToWxString(value);
}

wxString Text(const wxString& value)
{
    return value;
}

template <typename Option>
wxString Value(const Option& option)
{
    return Text(option.value);
}

wxString Value(const ListOption& option)
{
    return option.current_key;
}

wxString Value(const SectionOption&)
{
    return "";
}

template <typename Option>
wxString DefaultValue(const Option& option)
{
    return Text(option.default_value);
}

wxString DefaultValue(const ListOption& option)
{
    return option.default_key;
}

wxString DefaultValue(const SectionOption&)
{
    return "";
}

// Text that is no number, or a number such as 2, leaves the old value in place.
bool Store(BoolOption& option, const wxString& value)
{
    long number = -1;
    if (!value.ToLong(&number) || (number != 0 && number != 1))
    {
        wxLogWarning("recieved bool option that is neither 0 or 1");
        return false;
    }
    option.value = number == 1;
    return true;
}

bool Store(FloatOption& option, const wxString& value)
{
    double number = 0;
    const bool is_number = value.ToCDouble(&number);
    // Compared as it is stored: a bound of 0.1 is not quite 0.1, and the option's own bounds have to fit.
    const auto rounded = static_cast<float>(number);
    // With a minimum of 0.1f, about 0.1000000015, the text "0.1" would fall below it as a double;
    // rounded to float it is equal and passes. The range test is negated as a whole so that NaN,
    // for which both comparisons are false, is refused too.
    if (!is_number || !(option.minimum <= rounded && rounded <= option.maximum))
    {
        wxLogWarning("recieved number option exceeds boundaries");
        return false;
    }
    option.value = rounded;
    return true;
}

// A max_length of 0 means no limit; with 5, a text of 5 characters is still stored.
bool Store(StringOption& option, const wxString& value)
{
    if (option.max_length != 0 && static_cast<int>(value.length()) > option.max_length)
    {
        wxLogWarning("recieved string option exceeds max_len");
        return false;
    }
    option.value = value;
    return true;
}

// Compares with the items' keys, not their names, and sets key and index together, since
// GetListCurrentName goes by the index and GetSingleValue by the key.
bool Store(ListOption& option, const wxString& value)
{
    for (size_t i = 0; i < option.items.size(); ++i)
    {
        if (option.items[i].key != value)
            continue;
        option.current_key = value;
        option.current_index = static_cast<int>(i);
        return true;
    }
    wxLogWarning("recieved list option is not valid");
    return false;
}

bool Store(SectionOption&, const wxString&)
{
    return false;
}

/// Calls the function with the record of that key and gives its result, an empty one when there is no record. Where
/// several kinds of options share a key, their order here decides.
template <typename Set, typename Function>
auto WithOption(Set& options, const wxString& key, Function function)
{
    if (const auto option = options.lists.find(key); option != options.lists.end())
        return function(option->second);
    if (const auto option = options.strings.find(key); option != options.strings.end())
        return function(option->second);
    if (const auto option = options.bools.find(key); option != options.bools.end())
        return function(option->second);
    if (const auto option = options.numbers.find(key); option != options.numbers.end())
        return function(option->second);
    if (const auto option = options.sections.find(key); option != options.sections.end())
        return function(option->second);
    // A value-initialised result: "" for text, false for Store, and for KeyExists the zero value
    // of OptionType, which has to be OPTION_NONE.
    return decltype(function(options.lists.begin()->second))();
}

// LoadOptions, GetOptionSet and SetSingleOption ask this before they use the scope as an index
// into m_options.
bool IsScope(int scope)
{
    return ScopeGame <= scope && scope <= ScopeLobby;
}

OptionSet EngineOptions()
{
    ListOption start_positions(_("Start Position Type"), "startpostype",
                               _("How players will select where to be spawned in the map\n"
                                 "0: fixed map positions\n"
                                 "1: random map positions\n"
                                 "2: chose in game\n"
                                 "3: chose in the lobby before starting"),
                               "0", "none", "none");
    start_positions.AddItem("0", _("Fixed"),
                            "Use the map defined start positions, the positions will be assigned incrementally from "
                            "the team with lowest number to highest");
    start_positions.AddItem("1", _("Random"),
                            "Use the map defined start positions, the positions will be assigned randomly, only the "
                            "first positions will be used to rotate between the players");
    start_positions.AddItem("2", _("Chose in game"),
                            "Each player will be able to pick it's own starting point right before the game will "
                            "start, the range can be limited using bounding boxes for allies from the host");
    start_positions.AddItem("3", _("Chose before game"),
                            "The host will positionate the players start positions in the map preview before the game "
                            "will be launched");

    OptionSet options;
    options.lists[start_positions.key] = start_positions;
    return options;
}

OptionSet LobbyOptions()
{
    OptionSet options;
    options.strings["restrictions"] =
        StringOption(_("List of restricted units"), "restrictedunits", "Units in this list won't be available in game",
                     "", 0, "none", "none");
    options.strings["mapname"] = StringOption(_("Map name"), "mapname", "Map name", "", 0, "none", "none");
    return options;
}

} // namespace

wxString OptionTag(int scope, const wxString& key)
{
    return wxString::Format("%d_%s", scope, key);
}

// Splits at the first underscore, so keys may hold more of them: "3_start_metal" gives 3 and
// "start_metal".
OptionTagParts SplitOptionTag(const wxString& tag)
{
    return {static_cast<int>(StringToLong(tag.BeforeFirst('_'))), tag.AfterFirst('_')};
}

// These two scopes need no content and can be filled at once; game and map stay empty until they
// are loaded by name.
OptionsWrapper::OptionsWrapper()
{
    LoadOptions(ScopeEngine, "");
    LoadOptions(ScopeLobby, "");
}

bool OptionsWrapper::LoadOptions(int scope, const wxString& name)
{
    if (!IsScope(scope))
        return false;

    // What can't be read leaves the scope empty: the options of the game or map before would be wrong ones.
    m_options[scope] = {};
    m_missing_scopes.erase(scope);
    m_kept_values.erase(scope);
    try
    {
        switch (scope)
        {
        case ScopeGame:
            m_options[scope] = garvik().GetModOptions(name);
            break;
        case ScopeMap:
            m_options[scope] = garvik().GetMapOptions(name);
            break;
        case ScopeEngine:
            m_options[scope] = EngineOptions();
            break;
        case ScopeLobby:
            m_options[scope] = LobbyOptions();
            break;
        }
    }
    catch (const std::exception&)
    {
        wxLogError(scope == ScopeGame ? "Could not load mod Options" : "Could not load map Options");
        m_missing_scopes.insert(scope);
        return false;
    }
    return true;
}

void OptionsWrapper::KeepForLater(const wxString& key, const wxString& value, int scope)
{
    m_kept_values[scope][key] = value;
}

void OptionsWrapper::LoadArrivedOptions(int scope, const wxString& name)
{
    // Copied before LoadOptions, which empties both. The kept values come second, so where both
    // have a key the newer one wins. Should the read fail again, SetSingleOption keeps all of them
    // once more.
    const std::array values = {GetOptionsMap(scope), m_kept_values[scope]};
    LoadOptions(scope, name);
    // Keys were kept as they came, with no options to compare them with, so their case is matched
    // now.
    for (const auto& newer_and_newer : values)
        for (const auto& [key, value] : newer_and_newer)
            SetSingleOption(FindKey(key, scope), value, scope);
}

bool OptionsWrapper::LoadMapOptions(const wxString& map)
{
    return LoadOptions(ScopeMap, map);
}

// For a number that is no scope the result is an empty set with static lifetime, so the reference
// stays valid and lookups find nothing.
const OptionSet& OptionsWrapper::GetOptionSet(int scope) const
{
    static const OptionSet nothing;
    return IsScope(scope) ? m_options[scope] : nothing;
}

bool OptionsWrapper::KeyExists(const wxString& key, int scope, OptionType& type) const
{
    type = WithOption(GetOptionSet(scope), key, [](const OptionEntry& option) { return option.type; });
    return type != OPTION_NONE;
}

OptionType OptionsWrapper::GetTypeOfKey(const wxString& key) const
{
    OptionType type = OPTION_NONE;
    for (int scope = ScopeGame; scope <= ScopeLobby; ++scope)
        if (KeyExists(key, scope, type))
            break;
    return type;
}

// An exact match goes first, so of two keys that differ only in case the given one is kept.
// Otherwise "StartPosType" becomes "startpostype" in the engine scope, and an unknown key comes
// back unchanged.
wxString OptionsWrapper::FindKey(const wxString& key, int scope) const
{
    OptionType type = OPTION_NONE;
    if (KeyExists(key, scope, type))
        return key;
    for (const OptionValue& option : GetOptions(scope))
        if (option.key.IsSameAs(key, false))
            return option.key;
    return key;
}

wxString OptionsWrapper::GetSingleValue(const wxString& key, int scope) const
{
    return WithOption(GetOptionSet(scope), key, [](const auto& option) { return Value(option); });
}

wxString OptionsWrapper::GetSingleValueAnyScope(const wxString& key) const
{
    // An empty value in one scope doesn't hide the same key in a later one.
    for (int scope = ScopeGame; scope <= ScopeLobby; ++scope)
        if (const wxString value = GetSingleValue(key, scope); !value.empty())
            return value;
    return "";
}

wxString OptionsWrapper::GetDefaultValue(const wxString& key, int scope) const
{
    return WithOption(GetOptionSet(scope), key, [](const auto& option) { return DefaultValue(option); });
}

wxString OptionsWrapper::GetListCurrentName(const wxString& key, int scope) const
{
    const auto& lists = GetOptionSet(scope).lists;
    const auto option = lists.find(key);
    if (option == lists.end() || option->second.current_index >= static_cast<int>(option->second.items.size()))
        return "";
    return option->second.items[option->second.current_index].name;
}

// Of items with equal names the first one gives its key; an empty result means that the list or
// the name is unknown.
wxString OptionsWrapper::GetListItemKeyByName(const wxString& key, const wxString& item_name, int scope) const
{
    const auto& lists = GetOptionSet(scope).lists;
    if (const auto option = lists.find(key); option != lists.end())
        for (const ListOptionItem& item : option->second.items)
            if (item.name == item_name)
                return item.key;
    return "";
}

std::vector<OptionValue> OptionsWrapper::GetOptions(int scope) const
{
    std::vector<OptionValue> result;
    const auto append = [&result](const auto& options)
    {
        for (const auto& [key, option] : options)
            result.push_back({key, option.name, Value(option)});
    };

    // Sections carry no value and are left out. FindKey takes its first match in this order.
    const OptionSet& options = GetOptionSet(scope);
    append(options.bools);
    append(options.strings);
    append(options.numbers);
    append(options.lists);
    return result;
}

std::map<wxString, wxString> OptionsWrapper::GetOptionsMap(int scope) const
{
    std::map<wxString, wxString> result;
    // Asks again by key, since a key shared by a list and a bool yields two entries here; both get
    // the list's value, the one that SetSingleOption would change.
    for (const OptionValue& option : GetOptions(scope))
        result[option.key] = GetSingleValue(option.key, scope);
    return result;
}

bool OptionsWrapper::SetSingleOption(const wxString& key, const wxString& value, int scope)
{
    if (!IsScope(scope))
        return false;
    // A missing scope is empty, so the search below finds nothing and the result is false although
    // the value was kept.
    if (AreMissing(scope))
        KeepForLater(key, value, scope);
    return WithOption(m_options[scope], key, [&value](auto& option) { return Store(option, value); });
}

// A key that the game lacks goes to the map scope even if the map doesn't know it either; the
// result is then false.
bool OptionsWrapper::SetOptionInAnySection(const wxString& key, const wxString& value)
{
    OptionType type = OPTION_NONE;
    return SetSingleOption(key, value, KeyExists(key, ScopeGame, type) ? ScopeGame : ScopeMap);
}

// Stops at the first value that is refused; those before it stay set and those after it are not
// tried.
bool OptionsWrapper::SetOptions(const std::vector<std::pair<wxString, wxString>>& values, int scope)
{
    for (const auto& [key, value] : values)
        if (!SetSingleOption(key, value, scope))
            return false;
    return true;
}
