#pragma once

#include "content.h"
#include "engine_config.h"
#include "lua_parser.h"

#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// What a search has found. Each name has a number of its own, over all searches, so that an old one finds nothing.
struct Search
{
    std::vector<std::string> names;
    int first = 1;
};

struct OpenFile
{
    std::string content;
    size_t position = 0;
};

struct OpenArchive
{
    ItemArchive archive;
    std::vector<ItemArchive::File> files;
};

/// Everything that the library remembers from one call to the next.
struct Library
{
    bool is_ready = false;
    std::filesystem::path config_file; ///< empty: the one beside the library
    std::filesystem::path data_folder;
    std::deque<std::string> errors;

    std::vector<Map> maps;
    std::vector<Game> games;
    std::vector<SkirmishAI> ais;

    // Since the last Init
    const Game* game = nullptr;           ///< the prepared one
    std::vector<const Item*> added_items; ///< their files can be opened; the last added come first
    int unit_steps = 0;

    // Lists of the last count
    std::vector<std::string> map_archives;
    std::vector<std::string> game_archives;
    std::vector<Option> options;
    std::vector<Info> infos;

    Search search;
    int last_handle = 0;
    std::map<int, OpenFile> open_files; ///< by handle
    std::map<int, OpenArchive> open_archives;
    std::vector<std::uint16_t> minimap;
    LuaParser lua_parser;

    EngineConfig GetConfig() const;

    /// Looks at everything that is installed.
    void Scan();
    /// The folders in which content lies: the data folder, and the one where the library itself is installed.
    std::vector<std::filesystem::path> GetRoots() const;

    const Map& GetMap(const char* name) const;
    /// The item with this archive.
    const Item& GetItem(const std::string& archive_name) const;
    /// Makes the files of an archive, and of what it needs, available. A game becomes the prepared one.
    void AddArchive(const std::string& archive_name, bool with_needs);
};

extern Library library;

/// The folder of the library's own file.
std::filesystem::path GetLibraryFolder();

/// The version text of the engine, as one word.
std::string ReadVersion();
