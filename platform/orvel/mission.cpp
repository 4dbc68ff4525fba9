/*
 * Records a played mission for the menu: it writes the text that the game holds for this mission
 * to "return.lua" and adds the mission's name to a Lua table on disk. ReportMission checks both
 * paths before it creates anything, then rewrites the whole progress file from the list it has
 * just read. Garvik supplies both the game's files and the Lua parser, so this runs between its
 * Init and UnInit.
 */
#include "mission.h"

#include "platform/garvik/garvik.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iterator>
#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
/// A path below the working folder.
fs::path GetPath(const Section& game, const std::string& key)
{
    const fs::path path = game.Text(key);
    // Compares whole parts of the path: "a/../b" is refused, "a..b" is not.
    if (path.is_absolute() || std::ranges::find(path, fs::path("..")) != path.end())
        throw std::runtime_error(key + " leaves the working folder");
    return path;
}

/// The missions played so far: `return { "Ford", "Ridge" }`.
std::vector<std::string> ReadProgress(const fs::path& path)
{
    std::vector<std::string> missions;
    std::ifstream stream(path);
    // No file yet means that no mission has been recorded, which is no error.
    if (!stream)
        return missions;

    const std::string source{std::istreambuf_iterator<char>(stream), {}};
    Garvik::lpOpenSource(source.c_str(), "r");
    if (!Garvik::lpExecute())
        throw std::runtime_error(path.string() + ": " + Garvik::lpErrorLog());
    // Lua lists start at 1, and the first missing index ends the list.
    for (int i = 1; Garvik::lpGetKeyExistsInt(i); ++i)
        missions.push_back(Garvik::lpGetIntKeyStrVal(i, ""));
    Garvik::lpClose();
    return missions;
}

/// What the game says about the time after a mission. Results lie in a folder "default" that the game hasn't.
std::string ReadWhatComesNext(const Section& game, const fs::path& return_path)
{
    fs::path in_game;
    // For "saga/default/Ford" this leaves "saga/Ford", and the name below becomes
    // "saga/Ford.return.lua".
    for (const fs::path& part : return_path)
        if (part != "default")
            in_game /= part;

    // PlayScript has run CheckScript by now, which throws when this game isn't installed.
    const int index = Garvik::GetPrimaryModIndex(game.Text("GameType").c_str());
    Garvik::AddAllArchives(std::string(Garvik::GetPrimaryModArchive(index)).c_str());
    const std::string name = in_game.generic_string() + ".return.lua";
    const int file = Garvik::OpenFileVFS(name.c_str());
    if (file == 0)
        throw std::runtime_error("the game has no " + name);
    std::string text(Garvik::FileSizeVFS(file), '\0');
    Garvik::ReadFileVFS(file, text.data(), static_cast<int>(text.size()));
    Garvik::CloseFileVFS(file);
    return text;
}
} // namespace

void ReportMission(const Section& game)
{
    if (!game.Find("ReturnPath") || !game.Find("ProgressPath"))
        return;
    const fs::path return_path = GetPath(game, "ReturnPath");
    const fs::path progress_path = GetPath(game, "ProgressPath");

    fs::create_directories(return_path);
    std::ofstream(return_path / "return.lua") << ReadWhatComesNext(game, return_path);

    std::vector<std::string> missions = ReadProgress(progress_path);
    missions.push_back(return_path.filename().string());
    // Opening empties the file, so the earlier missions have to be read before this line.
    std::ofstream progress(progress_path);
    progress << "return {";
    // Lua accepts the comma after the last item: `return { "Ford", "Ridge", }`.
    for (const std::string& mission : missions)
        progress << ' ' << std::quoted(mission) << ',';
    progress << " }\n";
}
