#pragma once

#include "garvik.h"
#include "item_archive.h"

#include <array>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct ListItem
{
    std::string key;
    std::string name;
    std::string description;
};

struct Option
{
    GarvikOptionType type;
    std::string key;
    std::string name;
    std::string description;
    std::string section;
    std::string style;

    std::string text; ///< default of a text, or key of the default item of a list
    int longest_text = 0;
    bool truth = false;
    float number = 0;
    float minimum = 0;
    float maximum = 0;
    float step = 0;
    std::vector<ListItem> items;
};

/// What maps, games and AIs have in common: an archive, described by the file "item.lua" at its root.
struct Item
{
    std::filesystem::path root; ///< the folder that `archive_name` starts from
    std::string archive_name;   ///< "maps/delta.zip"
    std::string name;
    std::vector<std::string> needs; ///< names of other maps and games
    std::vector<Option> options;
    std::optional<std::uint32_t> checksum; ///< in place of the archive's own; 0 marks an item that can't be used

    ItemArchive GetArchive() const { return ItemArchive(root / archive_name); }
    std::uint32_t GetChecksum() const { return checksum ? *checksum : GetArchive().Checksum(); }

    /// Its own archive, then what it needs.
    std::vector<std::string> GetArchiveList() const;
};

struct Position
{
    int x;
    int y;
};

struct Map : Item
{
    std::string author;
    std::string description;
    int tidalStrength;
    int gravity;
    float maxMetal;
    int extractorRadius;
    std::array<int, 2> wind;
    std::array<int, 2> size;
    std::vector<Position> start_positions;
};

struct Unit
{
    std::string name;
    std::string full_name;
};

struct LuaAI
{
    std::string name;
    std::string description;
};

struct Game : Item
{
    std::string short_name;
    std::string version;
    std::string mutator;
    std::string game;
    std::string short_game;
    std::string description;
    std::vector<std::string> sides;
    std::vector<Unit> units;
    std::vector<LuaAI> lua_ais;
    std::vector<std::string> valid_maps;
};

struct Info
{
    std::string key;
    std::string value;
    std::string description;
};

struct SkirmishAI : Item
{
    std::vector<Info> infos;
};

/// Each reads the description of an archive. What is wrong with it throws, with the place.
void ReadItem(const std::string& source, Map& map);
void ReadItem(const std::string& source, Game& game);
void ReadItem(const std::string& source, SkirmishAI& ai);
