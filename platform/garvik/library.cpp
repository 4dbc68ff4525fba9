/*
 * Finds the installed maps, games and AIs and keeps the state that all calls share. Scan sets the
 * data folder from the configuration and fills the three lists from each root; a faulty item ends
 * up among the errors and doesn't stop the rest. AddArchive then picks items from these lists. The
 * prepared game and the added items are pointers into them, so the lists may change only where
 * those pointers are reset too.
 */
#include "library.h"

#include "call.h"
#include "names.h"

#include <algorithm>
#include <fstream>

#include <dlfcn.h>

namespace fs = std::filesystem;

Library library;

namespace
{
constexpr size_t most_errors = 100;

/// Found out when the library is loaded: the name that it was loaded by may mean nothing from another working folder.
const fs::path library_folder = []
{
    // dladdr tells which loaded file holds the address of a variable of this library, and so where
    // the library lies.
    Dl_info info{};
    dladdr(&library, &info);
    return fs::absolute(info.dli_fname ? info.dli_fname : "").parent_path().lexically_normal();
}();

bool IsItem(const fs::directory_entry& entry)
{
    // The older kind of AIs, bare libraries: the lobby lists them by itself.
    if (SameName(entry.path().filename().string(), "Bot-libs"))
        return false;
    const std::string ending = LowerCase(entry.path().extension().string());
    // Every folder counts as an item, so one without an item.lua is reported as an error.
    return entry.is_directory() || ending == ".zip" || ending == ".sdz" || ending == ".sd7";
}

/// Reads every item of one kind in a folder: "maps/delta", "maps/river.zip".
template <typename Kind>
void ScanFolder(const fs::path& root, const std::string& folder, std::vector<Kind>& items)
{
    // With the error code, a root that lacks this folder simply has no items of the kind.
    std::error_code error;
    std::vector<fs::path> paths;
    for (const fs::directory_entry& entry : fs::directory_iterator(root / folder, error))
        if (IsItem(entry))
            paths.push_back(entry.path());
    // As a reader looks them up: capitals don't come first.
    std::ranges::sort(paths, {}, [](const fs::path& path) { return std::pair(LowerCase(path.string()), path); });

    for (const fs::path& path : paths)
    {
        Kind item{};
        item.root = root;
        item.archive_name = folder + "/" + path.filename().string();
        try
        {
            const std::optional<std::string> description = item.GetArchive().ReadFile("item.lua");
            if (!description)
                throw std::runtime_error(item.archive_name + "/item.lua is missing");
            ReadItem(*description, item);
            // The list already holds the items of earlier roots. As the data folder comes first,
            // its item stays and one of the same name beside the library is reported.
            const auto has_same_name = [&](const Kind& other) { return !item.name.empty() && other.name == item.name; };
            if (std::ranges::any_of(items, has_same_name))
                throw std::runtime_error(item.archive_name + ": there is a second " + item.name);
            items.push_back(std::move(item));
        }
        catch (const std::exception& fault)
        {
            // Some messages already start with the archive, such as "maps/delta/item.lua is
            // missing"; the others get it put in front.
            const std::string text = fault.what();
            ReportError(text.starts_with(item.archive_name) ? text : item.archive_name + ": " + text);
        }
    }
}

/// The item with this text in a field, or nothing.
template <typename Kind>
const Item* FindBy(const std::vector<Kind>& items, std::string Item::*field, const std::string& text)
{
    // The pointer leads into the vector and holds until that changes.
    const auto found = std::ranges::find_if(items, [&](const Kind& item) { return SameName(item.*field, text); });
    return found == items.end() ? nullptr : &*found;
}
} // namespace

fs::path GetLibraryFolder()
{
    return library_folder;
}

std::string ReadVersion()
{
    std::ifstream stream(GetLibraryFolder() / "version.txt");
    // Stays when the file is missing or empty, since reading a word then leaves the text
    // untouched.
    std::string version = "0.1";
    stream >> version;
    return version;
}

void Trace(const std::string& line)
{
    // Lines are written only when the file is already there: creating it by hand turns the trace
    // on.
    const fs::path path = GetLibraryFolder() / "trace.txt";
    if (fs::exists(path))
        std::ofstream(path, std::ios::app) << line << '\n';
}

void ReportError(const std::string& text)
{
    // A text that is still waiting isn't added twice. Beyond 100 the oldest goes, and may then be
    // reported anew.
    if (std::ranges::find(library.errors, text) != library.errors.end())
        return;
    library.errors.push_back(text);
    if (library.errors.size() > most_errors)
        library.errors.pop_front();
}

const char* KeepText(std::string text)
{
    // There is room for one text: the next call replaces it, and the pointer given out before no
    // longer holds.
    static std::string kept;
    kept = std::move(text);
    return kept.c_str();
}

EngineConfig Library::GetConfig() const
{
    return EngineConfig(config_file.empty() ? GetLibraryFolder() / "orvel.cfg" : config_file);
}

std::vector<fs::path> Library::GetRoots() const
{
    // The order decides which of two equal names wins. When both folders are the same it is listed
    // once; otherwise each named item would be found twice and reported.
    std::vector<fs::path> roots = {data_folder};
    if (const fs::path installed = GetLibraryFolder(); installed != data_folder)
        roots.push_back(installed);
    return roots;
}

void Library::Scan()
{
    maps.clear();
    games.clear();
    ais.clear();
    // This and added_items point into the lists cleared above.
    game = nullptr;
    added_items.clear();
    unit_steps = 0;

    const std::string chosen = GetConfig().Get("OrvelData").value_or("");
    // A relative choice starts from the library's folder, an absolute one replaces it. The empty
    // part adds a "/" at the end, which parent_path takes off again: "../data" from "/opt/engine"
    // becomes "/opt/engine/../data/", "/opt/data/" and then "/opt/data". GetRoots and GetName
    // compare paths as text and need this plain form.
    data_folder =
        chosen.empty() ? GetLibraryFolder() : (GetLibraryFolder() / chosen / "").lexically_normal().parent_path();
    for (const fs::path& root : GetRoots())
    {
        ScanFolder(root, "maps", maps);
        ScanFolder(root, "mods", games);
        ScanFolder(root, "ai", ais);
    }
}

const Map& Library::GetMap(const char* name) const
{
    for (const Map& map : maps)
        if (map.name == TextOrEmpty(name))
            return map;
    throw std::runtime_error("there is no such map");
}

const Item& Library::GetItem(const std::string& archive_name) const
{
    const std::string name = RelativeName(archive_name).value_or("");
    // Archive names start with the folder of their kind, such as "maps/", so the order of the
    // three searches matters little.
    const Item* item = FindBy(games, &Item::archive_name, name);
    if (!item)
        item = FindBy(maps, &Item::archive_name, name);
    if (!item)
        item = FindBy(ais, &Item::archive_name, name);
    if (!item)
        throw std::runtime_error("there is no such archive");
    return *item;
}

void Library::AddArchive(const std::string& archive_name, bool with_needs)
{
    // GetItem throws for an unknown archive before anything has changed.
    std::vector<const Item*> added = {&GetItem(archive_name)};
    // The list grows while it is walked, hence the index. If A needs B and C, and B needs D, it
    // becomes A, B, C, D. An item already in it isn't added again, so needs that form a circle
    // come to an end.
    for (size_t i = 0; with_needs && i < added.size(); ++i)
        for (const std::string& need : added[i]->needs)
        {
            const Item* item = FindBy(games, &Item::name, need);
            if (!item)
                item = FindBy(maps, &Item::name, need);
            if (!item)
                ReportError(added[i]->name + " needs " + need + ", which is not installed");
            else if (std::ranges::find(added, item) == added.end())
                added.push_back(item);
        }

    // Items added earlier leave their old place and move to the front, so each is there once and
    // the newest are searched first.
    std::erase_if(added_items, [&](const Item* item) { return std::ranges::find(added, item) != added.end(); });
    added_items.insert(added_items.begin(), added.begin(), added.end());

    // Only the archive that was asked for can become the prepared game, not a game that it needs.
    // After a map, the earlier game stays prepared.
    for (const Game& candidate : games)
        if (&candidate == added.front())
        {
            game = &candidate;
            unit_steps = 0;
        }
}
