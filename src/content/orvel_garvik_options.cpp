/*
 * Turns the options that the library holds for a game or a map into an OptionSet, sorted by type
 * into maps from key to option. Only the count call is given the name; the getters that follow
 * take a bare index, so the count has to be asked for first and nothing else may be counted until
 * the set is built.
 */
#include "content/orvel_garvik.h"

#include "base/checks.h"
#include "content/orvel_garvik_lib.h"

// The options that games and maps declare.

namespace
{
/// The library has loaded the options that the index counts in.
void BuildOption(OptionSet& options, int option)
{
    OrvelGarvikLib& library = garviklib();
    const wxString key = library.GetOptionKey(option);
    const wxString name = library.GetOptionName(option);
    const int type = library.GetOptionType(option);
    // An option of a type outside this range is skipped before its texts are read; the loop in
    // BuildOptions goes on with the next index.
    if (type < OPTION_BOOL || type > OPTION_SECTION)
        return;
    const wxString style = library.GetOptionStyle(option);
    // Sections are lowered but keys keep their case: "Main" and "main" are one section, yet two
    // keys.
    const wxString section = library.GetOptionSection(option).Lower();
    const wxString description = library.GetOptionDesc(option);

    switch (type)
    {
    case OPTION_BOOL:
        options.bools[key] = BoolOption(name, key, description, library.GetOptionBoolDef(option) != 0, section, style);
        break;
    case OPTION_NUMBER:
        options.numbers[key] =
            FloatOption(name, key, description, library.GetOptionNumberDef(option), library.GetOptionNumberStep(option),
                        library.GetOptionNumberMin(option), library.GetOptionNumberMax(option), section, style);
        break;
    case OPTION_STRING:
        options.strings[key] = StringOption(name, key, description, library.GetOptionStringDef(option),
                                            library.GetOptionStringMaxLen(option), section, style);
        break;
    case OPTION_SECTION:
        options.sections[key] = SectionOption(name, key, description, section, style);
        break;
    case OPTION_LIST:
        // A reference to the stored option, so that the items land in the set and not in a copy. A
        // key that occurs twice keeps the later option.
        ListOption& list = options.lists[key] =
            ListOption(name, key, description, library.GetOptionListDef(option), section, style);
        for (int item = 0, count = library.GetOptionListCount(option); item < count; ++item)
            list.AddItem(library.GetOptionListItemKey(option, item), library.GetOptionListItemName(option, item),
                         library.GetOptionListItemDesc(option, item));
        break;
    }
}

OptionSet BuildOptions(int count)
{
    OptionSet options;
    for (int option = 0; option < count; ++option)
        BuildOption(options, option);
    return options;
}
} // namespace

OptionSet OrvelGarvik::GetModOptions(const wxString& modname)
{
    LOG_ENTRY(modname);
    return BuildOptions(garviklib().GetModOptionCount(modname));
}

OptionSet OrvelGarvik::GetMapOptions(const wxString& mapname)
{
    LOG_ENTRY(mapname);
    return BuildOptions(garviklib().GetMapOptionCount(mapname));
}
