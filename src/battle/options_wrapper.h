#pragma once

#include "content/option_records.h"

#include <wx/string.h>

#include <array>
#include <map>
#include <set>
#include <utility>
#include <vector>

/// Where an option comes from. Presets store these numbers.
enum OptionScope
{
    ScopeGame = 0,
    ScopeMap = 1,
    /// Built in: "startpostype".
    ScopeEngine = 2,
    /// Built in and known to the lobby only: "restrictions" and "mapname".
    ScopeLobby = 3
};

/// The name of one option for `SendHostInfo` and `Update`: "3_mapname".
wxString OptionTag(int scope, const wxString& key);

struct OptionTagParts
{
    int scope;
    wxString key;
};

/// `const auto [scope, key] = SplitOptionTag(tag)`. The key may hold "_" itself.
OptionTagParts SplitOptionTag(const wxString& tag);

/// An option as it is listed: its key, its label and its current value.
struct OptionValue
{
    wxString key;
    wxString name;
    wxString value;
};

/// All options of a battle. Values go in and out as text: "1" or "0" for a switch, the item's key for a list. What
/// does not fit an option is refused, and the option keeps its value. A scope that does not exist holds nothing.
class OptionsWrapper
{
public:
    OptionsWrapper();

    /// Fills the scope anew, with the default values; the name is that of the game or map.
    bool LoadOptions(int scope, const wxString& name);
    bool LoadMapOptions(const wxString& map);
    /// The scope is empty because nobody could read its options: the content library was gone. Values that are set
    /// meanwhile are kept for later.
    bool AreMissing(int scope) const { return m_missing_scopes.contains(scope); }
    /// The host's value for an option that isn't known yet. `LoadOptions` forgets it.
    void KeepForLater(const wxString& key, const wxString& value, int scope);
    /// Fills the scope of a game or map that has been installed since, or was replaced. The values stay, and those that
    /// were kept are set.
    void LoadArrivedOptions(int scope, const wxString& name);

    /// `type` becomes the kind of the option, `OPTION_NONE` when the scope does not hold it.
    bool KeyExists(const wxString& key, int scope, OptionType& type) const;
    /// The kind in the first scope that holds the key, `OPTION_NONE` when none does.
    OptionType GetTypeOfKey(const wxString& key) const;
    /// The key as the scope spells it: keys travel in lower case. An unknown one stays as it is.
    wxString FindKey(const wxString& key, int scope) const;

    wxString GetSingleValue(const wxString& key, int scope) const;
    wxString GetSingleValueAnyScope(const wxString& key) const;
    wxString GetDefaultValue(const wxString& key, int scope) const;
    /// The name of a list option's current item.
    wxString GetListCurrentName(const wxString& key, int scope) const;
    wxString GetListItemKeyByName(const wxString& key, const wxString& item_name, int scope) const;

    std::map<wxString, wxString> GetOptionsMap(int scope) const;
    /// Switches, texts, numbers, then lists, each by key. The start script has them in this order.
    std::vector<OptionValue> GetOptions(int scope) const;
    /// The records themselves, to build controls from.
    const OptionSet& GetOptionSet(int scope) const;

    bool SetSingleOption(const wxString& key, const wxString& value, int scope);
    /// Sets the game's option of that key, else the map's.
    bool SetOptionInAnySection(const wxString& key, const wxString& value);
    /// Stops at the first pair that is refused.
    bool SetOptions(const std::vector<std::pair<wxString, wxString>>& values, int scope);

private:
    std::array<OptionSet, 4> m_options;
    std::set<int> m_missing_scopes;
    /// By scope and key.
    std::map<int, std::map<wxString, wxString>> m_kept_values;
};
