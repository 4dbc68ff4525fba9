/*
 * Turns the "item.lua" of an archive into a Map, a Game or a SkirmishAI. Each ReadItem hands its
 * own entries as a lambda to ReadDescription, which runs the script, reads the entries common to
 * all items, calls the lambda and then refuses whatever nobody has read. The caller has to set
 * archive_name first, since messages are built from it. A fault throws, and may leave the item
 * half filled.
 */
#include "content.h"

#include "description.h"

#include <algorithm>
#include <stdexcept>

namespace
{
constexpr int map_units_of_size = 512;

struct OptionKind
{
    const char* name;
    GarvikOptionType type;
};
constexpr OptionKind option_kinds[] = {{"bool", GarvikBoolOption},
                                       {"list", GarvikListOption},
                                       {"number", GarvikNumberOption},
                                       {"string", GarvikStringOption},
                                       {"section", GarvikSectionOption}};

// The name has to match exactly, and there is no fallback: an option without a type throws as
// well.
GarvikOptionType ReadType(const Description& description)
{
    const std::string name = description.Text("type");
    for (const OptionKind& kind : option_kinds)
        if (name == kind.name)
            return kind.type;
    throw std::runtime_error("there is no type \"" + name + "\" of options");
}

// Each type reads only its own entries, so that the check at the end also refuses those of another
// type, such as "min" in a list option.
Option ReadOption(const Description& description)
{
    Option option{};
    option.type = ReadType(description);
    option.key = description.Text("key");
    // An option without a name is shown by its key, which therefore has to be read first.
    option.name = description.Text("name", option.key);
    option.description = description.Text("desc", "");
    option.section = description.Text("section", "");
    option.style = description.Text("style", "");

    switch (option.type)
    {
    case GarvikBoolOption:
        option.truth = description.Truth("default", false);
        break;
    case GarvikListOption:
        // Rows come filled up to three texts, so the indexes are valid. { "low" } becomes the key
        // "low", the name "low" and an empty description.
        for (const std::vector<std::string>& row : description.Rows("items", 3))
            option.items.push_back({row[0], row[1].empty() ? row[0] : row[1], row[2]});
        // Without a default the first item is chosen, so the items have to be read before it. An
        // empty list has no first item and gives "".
        option.text = description.Text("default", option.items.empty() ? "" : option.items.front().key);
        break;
    case GarvikNumberOption:
        option.number = static_cast<float>(description.Number("default", 0));
        option.minimum = static_cast<float>(description.Number("min", 0));
        option.maximum = static_cast<float>(description.Number("max", 1));
        option.step = static_cast<float>(description.Number("step", 0));
        break;
    case GarvikStringOption:
        option.text = description.Text("default", "");
        option.longest_text = description.Whole("maxlen", 0);
        break;
    case GarvikSectionOption:
        break;
    }
    description.ExpectNothingElse();
    return option;
}

/// Runs the description of an item, and reads what all items have.
template <typename ReadRest>
void ReadDescription(const std::string& source, Item& item, const ReadRest& read_rest)
{
    const std::string place = item.archive_name + "/item.lua";
    const LuaScript script(source, place);
    // The description keeps only a reference to the table, so the script stays alive in this
    // function until the last entry is read.
    const Description description(script.GetResult(), place + ": ");
    item.needs = description.Texts("depends");
    // Options are appended, as are the lists that the lambdas fill by push_back: an item that is
    // read twice would have them double.
    for (const Description& option : description.Tables("options"))
        item.options.push_back(ReadOption(option));
    // -1 stands for a missing entry. The checksum then stays unset, and GetChecksum takes that of
    // the archive. The upper limit is the largest 32-bit number, as converting a larger double
    // would be undefined: 5000000000 becomes 4294967295.
    if (const double checksum = description.Number("checksum", -1); checksum >= 0)
        item.checksum = static_cast<std::uint32_t>(std::min(checksum, 4294967295.0));
    // Has to come before the last check, which would otherwise refuse the entries that only this
    // kind of item has.
    read_rest(description);
    description.ExpectNothingElse();
}
} // namespace

std::vector<std::string> Item::GetArchiveList() const
{
    // What the needed items need in turn isn't added.
    std::vector<std::string> list = {archive_name};
    list.insert(list.end(), needs.begin(), needs.end());
    return list;
}

void ReadItem(const std::string& source, Map& map)
{
    ReadDescription(source, map,
                    [&](const Description& description)
                    {
                        map.name = description.Text("name");
                        // Players see the name without its end, and with blanks for "_".
                        if (!map.name.ends_with(".smf") || map.name.find(' ') != map.name.npos)
                            throw std::runtime_error(map.archive_name +
                                                     "/item.lua: a map's name has no blanks and ends in .smf");
                        map.author = description.Text("author", "");
                        map.description = description.Text("description", "");
                        map.tidalStrength = description.Whole("tidal", 0);
                        map.gravity = description.Whole("gravity", 0);
                        map.maxMetal = static_cast<float>(description.Number("maxmetal", 0));
                        map.extractorRadius = description.Whole("extractor", 0);
                        map.wind = description.Pair("wind", {0, 0});
                        // A map without a size counts as 1 by 1, which makes 512 by 512 below.
                        const std::array<int, 2> size = description.Pair("size", {1, 1});
                        if (size[0] < 1 || size[1] < 1)
                            throw std::runtime_error(map.archive_name + "/item.lua: size has to be at least 1");
                        // { 16, 8 } becomes 8192 by 4096. Pair lets no number above 1000000
                        // through, so the product stays within an int.
                        map.size = {size[0] * map_units_of_size, size[1] * map_units_of_size};
                        for (const std::array<int, 2>& position : description.Pairs("start"))
                            map.start_positions.push_back({position[0], position[1]});
                    });
}

void ReadItem(const std::string& source, Game& game)
{
    ReadDescription(source, game,
                    [&](const Description& description)
                    {
                        game.name = description.Text("name");
                        game.version = description.Text("version", "");
                        // Falls back to the name just read, as the short game does to the short
                        // name: the order of these lines matters.
                        game.game = description.Text("game", game.name);
                        game.short_name = description.Text("shortname", "");
                        game.short_game = description.Text("shortgame", game.short_name);
                        game.mutator = description.Text("mutator", "");
                        game.description = description.Text("description", "");
                        game.sides = description.Texts("sides");
                        game.valid_maps = description.Texts("validmaps");
                        // A unit without a full name is shown by its short one. For the AIs below,
                        // a missing description stays empty.
                        for (const std::vector<std::string>& row : description.Rows("units", 2))
                            game.units.push_back({row[0], row[1].empty() ? row[0] : row[1]});
                        for (const std::vector<std::string>& row : description.Rows("luaais", 2))
                            game.lua_ais.push_back({row[0], row[1]});
                    });
}

// The name isn't read here, so a "name" entry in the description of an AI is refused as unknown.
void ReadItem(const std::string& source, SkirmishAI& ai)
{
    ReadDescription(source, ai,
                    [&](const Description& description)
                    {
                        for (const std::vector<std::string>& row : description.Rows("info", 3))
                            ai.infos.push_back({row[0], row[1], row[2]});
                    });
}
