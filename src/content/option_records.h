#pragma once

#include <wx/arrstr.h>
#include <wx/string.h>

#include <map>
#include <vector>

/// The kinds of options, numbered as the content library numbers them.
enum OptionType
{
    OPTION_NONE = 0,
    OPTION_BOOL = 1,
    OPTION_LIST = 2,
    OPTION_NUMBER = 3,
    OPTION_STRING = 4,
    OPTION_SECTION = 5
};

/// What all options of a game, a map or the engine have in common. "none" stands for no section and no style.
struct OptionEntry
{
    OptionEntry() = default;
    OptionEntry(const wxString& name, const wxString& key, const wxString& description, OptionType type,
                const wxString& section, const wxString& style)
        : name(name),
          key(key),
          description(description),
          type(type),
          section(section.empty() ? "none" : section),
          style(style.empty() ? "none" : style)
    {
    }

    wxString name;
    wxString key;
    wxString description;
    OptionType type = OPTION_NONE;
    wxString section = "none";
    wxString style;
};

struct BoolOption : OptionEntry
{
    BoolOption() = default;
    BoolOption(const wxString& name, const wxString& key, const wxString& description, bool default_value,
               const wxString& section, const wxString& style)
        : OptionEntry(name, key, description, OPTION_BOOL, section, style),
          default_value(default_value),
          value(default_value)
    {
    }

    bool default_value = false;
    bool value = false;
};

struct FloatOption : OptionEntry
{
    FloatOption() = default;
    FloatOption(const wxString& name, const wxString& key, const wxString& description, float default_value, float step,
                float minimum, float maximum, const wxString& section, const wxString& style)
        : OptionEntry(name, key, description, OPTION_NUMBER, section, style),
          default_value(default_value),
          value(default_value),
          step(step),
          minimum(minimum),
          maximum(maximum)
    {
    }

    float default_value = 0;
    float value = 0;
    float step = 0;
    float minimum = 0;
    float maximum = 0;
};

struct StringOption : OptionEntry
{
    StringOption() = default;
    StringOption(const wxString& name, const wxString& key, const wxString& description, const wxString& default_value,
                 int max_length, const wxString& section, const wxString& style)
        : OptionEntry(name, key, description, OPTION_STRING, section, style),
          default_value(default_value),
          value(default_value),
          max_length(max_length)
    {
    }

    wxString default_value;
    wxString value;
    int max_length = 0; ///< in characters, 0 means no limit
};

struct ListOptionItem
{
    wxString key;
    wxString name;
    wxString description;
};

struct ListOption : OptionEntry
{
    ListOption() = default;
    ListOption(const wxString& name, const wxString& key, const wxString& description, const wxString& default_key,
               const wxString& section, const wxString& style)
        : OptionEntry(name, key, description, OPTION_LIST, section, style),
          default_key(default_key),
          current_key(default_key)
    {
    }

    void AddItem(const wxString& item_key, const wxString& item_name, const wxString& item_description)
    {
        if (item_key == default_key)
            current_index = static_cast<int>(items.size());
        items.push_back({item_key, item_name, item_description});
        item_names.push_back(item_name);
    }

    wxString default_key;
    wxString current_key;
    int current_index = 0; ///< points at nothing in a list without items
    std::vector<ListOptionItem> items;
    wxArrayString item_names; ///< the names of `items`, as choice controls take them
};

/// Groups other options for display. The default one groups those that belong to no section.
struct SectionOption : OptionEntry
{
    SectionOption() { key = "none"; }
    SectionOption(const wxString& name, const wxString& key, const wxString& description, const wxString& section,
                  const wxString& style)
        : OptionEntry(name, key, description, OPTION_SECTION, section, style)
    {
    }
};

/// All options of one origin by key. One key may stand in several of the maps.
struct OptionSet
{
    std::map<wxString, BoolOption> bools;
    std::map<wxString, FloatOption> numbers;
    std::map<wxString, StringOption> strings;
    std::map<wxString, ListOption> lists;
    std::map<wxString, SectionOption> sections;
};
