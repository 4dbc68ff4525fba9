/*
 * Opens the content library at run time and checks its C interface against a folder made for each
 * test. OpenLibrary finds the functions by name and wraps the calls that need a loop or several
 * steps: fetching errors, reading a file, following a search. A test usually writes its files,
 * opens the library and calls Init, then asks by index or by name; after maps were added, moved or
 * rewritten it calls Init again. Complaints pile up in the library until GetErrors takes them out.
 */
#include "platform/garvik/garvik.h"

#include "support/content_folder.h"

#include <gtest/gtest.h>

#include <dlfcn.h>

namespace
{
/// The library of a folder, opened as the programs do it: every function by name.
class OpenLibrary
{
public:
    explicit OpenLibrary(const ContentFolder& folder)
        : m_library(dlopen(folder.GetLibrary().utf8_str(), RTLD_NOW | RTLD_LOCAL))
    {
        if (!m_library)
            throw std::runtime_error(dlerror());
// The included list names each function once and is used twice: here to fill the pointers, and at
// the end of the class to declare them. A function that isn't found leaves a null pointer and its
// name in missing, so an older library can still be opened, but that function must not be called.
#define GARVIK_FUNCTION(result, name, arguments)                                                                       \
    name = reinterpret_cast<decltype(name)>(dlsym(m_library, #name));                                                  \
    if (!name)                                                                                                         \
        missing.push_back(#name);
#include "platform/garvik/garvik_exports.inc"
    }
    ~OpenLibrary()
    {
        // UnInit is code of the library itself, so it has to run before dlclose takes that code
        // away.
        UnInit();
        dlclose(m_library);
    }

    // Each call of GetNextError takes one message out and an empty one ends the row, so a second
    // GetErrors returns only what has come since the first.
    std::vector<std::string> GetErrors() const
    {
        std::vector<std::string> errors;
        for (std::string error = GetNextError(); !error.empty(); error = GetNextError())
            errors.push_back(error);
        return errors;
    }

    // A file that can't be opened gives an empty text, just like an empty file; a test that must
    // tell them apart has to look at the errors or call OpenFileVFS itself.
    std::string ReadFile(const char* name) const
    {
        const int file = OpenFileVFS(name);
        if (file == 0)
            return "";
        std::string content(FileSizeVFS(file), '\0');
        EXPECT_EQ(ReadFileVFS(file, content.data(), int(content.size())), int(content.size()));
        CloseFileVFS(file);
        return content;
    }

    /// All names that a search has found.
    std::vector<std::string> Find(int search) const
    {
        std::vector<std::string> names;
        char name[256];
        // Each call returns the number to go on with, and 0 says that nothing more was found; the
        // name is taken only when the number isn't 0.
        while ((search = FindFilesVFS(search, name, sizeof name)) != 0)
            names.push_back(name);
        return names;
    }

#define GARVIK_FUNCTION(result, name, arguments) result(*name) arguments;
#include "platform/garvik/garvik_exports.inc"
    std::vector<std::string> missing;

private:
    void* m_library;
};

using Texts = std::vector<std::string>;
} // namespace

TEST(Garvik, HasEveryFunction)
{
    // The temporary folder lives until the end of the whole expression, and so longer than the
    // library that was opened from it.
    EXPECT_EQ(OpenLibrary(ContentFolder()).missing, Texts());
    EXPECT_EQ(OpenLibrary(ContentFolder("garvik_old.so")).missing,
              (Texts{"GetWritableDataDirectory", "GetInfoMapSize", "SetOrvelConfigString", "GetSkirmishAICount"}));
}

TEST(Garvik, ReadsTheSampleContent)
{
    const ContentFolder folder;
    folder.AddSamples();
    // An unpacked map next to the samples. Maps are sorted by name, so it comes third, and the
    // indexes below depend on that: 0 is Broken_Ridge and 4 is Twin_Rivers.
    folder.Write("maps/Quarry/item.lua", "return { name = 'Quarry.smf' }");
    const OpenLibrary garvik(folder);
    ASSERT_EQ(garvik.Init(1, 1), 1);
    EXPECT_EQ(garvik.GetErrors(), Texts());

    Texts maps;
    for (int i = 0; i < garvik.GetMapCount(); ++i)
        maps.push_back(garvik.GetMapName(i));
    EXPECT_EQ(maps, (Texts{"Broken_Ridge.smf", "Night_Moor.smf", "Quarry.smf", "Salt_Flats.smf", "Twin_Rivers.smf"}));
    EXPECT_EQ(garvik.GetMapChecksum(0), 0u);
    EXPECT_NE(garvik.GetMapChecksum(4), 0u);

    char description[GarvikTextSize], author[GarvikTextSize];
    GarvikMapInfo info{};
    // The caller provides the memory for the texts, so both pointers have to be set before
    // GetMapInfoEx fills them.
    info.description = description;
    info.author = author;
    ASSERT_EQ(garvik.GetMapInfoEx("Twin_Rivers.smf", &info, 1), 1);
    EXPECT_STREQ(author, "Marit Oss");
    EXPECT_EQ(info.width, 8 * 512);
    EXPECT_EQ(info.posCount, 4);
    // The map is 8 * 512 = 4096 wide, so this start position lies 512 from its far edge.
    EXPECT_EQ(info.positions[1].x, 3584);

    int width = 0, height = 0;
    EXPECT_EQ(garvik.GetInfoMapSize("Twin_Rivers.smf", "metal", &width, &height), 1);
    EXPECT_EQ(width, 48);
    EXPECT_EQ(garvik.GetInfoMapSize("Salt_Flats.smf", "metal", &width, &height), 0);
    EXPECT_NE(garvik.GetMinimap("Twin_Rivers.smf", 0), nullptr);
    EXPECT_EQ(garvik.GetMinimap("Night_Moor.smf", 0), nullptr);

    EXPECT_EQ(garvik.GetSideCount(), 0) << "no game is prepared yet";
    EXPECT_EQ(garvik.GetPrimaryModCount(), 2);
    const int game = garvik.GetPrimaryModIndex("Iron Dawn 1.2");
    // Sides, units and options belong to a game and can be counted only after its archives were
    // added. The copy keeps the argument apart from the memory in which the library returned the
    // name.
    garvik.AddAllArchives(std::string(garvik.GetPrimaryModArchive(game)).c_str());
    EXPECT_EQ(garvik.GetSideCount(), 2);
    EXPECT_STREQ(garvik.GetSideName(1), "Moon");
    // Units are loaded in steps, and the count below is taken when 0 says that no step is left.
    while (garvik.ProcessUnitsNoChecksum() != 0)
        ;
    EXPECT_EQ(garvik.GetUnitCount(), 6);
    EXPECT_STREQ(garvik.GetFullUnitName(2), "Heat Tower");
    EXPECT_EQ(garvik.GetSkirmishAICount(), 2);
    EXPECT_EQ(garvik.GetModOptionCount(), 7);
    EXPECT_EQ(garvik.GetOptionType(4), GarvikListOption);
    EXPECT_STREQ(garvik.GetOptionListItemName(4, 1), "Leader lost");
    // Neither the case nor the kind of slash matters for finding a file, and BM is how a bitmap
    // file begins. The search below returns the names in the archive's own spelling.
    EXPECT_TRUE(garvik.ReadFile("sidepics\\Sun.BMP").starts_with("BM"));
    EXPECT_EQ(garvik.Find(garvik.InitFindVFS("SidePics/*.bmp")), (Texts{"SidePics/MOON.bmp", "SidePics/SUN.bmp"}));
}

TEST(Garvik, LeavesBrokenItemsOutAndSaysWhere)
{
    const ContentFolder folder;
    folder.Write("maps/good/item.lua", "return { name = 'Good.smf' }");
    // Doubling 'x' 22 times makes a text of 4 MiB. Lua keeps it once however often a table refers
    // to it, but the result is measured by references: five of them already count as 20 MiB and
    // are too much. The keys 1, 2, 4 up to 2^61 let Lua take 2^61 for the length of the list, and
    // an insert at the front would have to move that many entries. The sorted case shows that
    // short lists still work; its error call only carries the outcome out.
    const std::pair<const char*, const char*> broken[] = {
        {"return { name = 'B' ", "maps/broken/item.lua:1: '}' expected near <eof>"},
        {"return {}", "maps/broken/item.lua: name is missing"},
        {"return { name = 'A.smf', wind = { 1 } }", "maps/broken/item.lua: wind has to be two numbers"},
        {"return { name = 'A.smf', size = { 0, 4 } }", "maps/broken/item.lua: size has to be at least 1"},
        {"return { name = 'A.smf', sice = { 1, 1 } }", "maps/broken/item.lua: sice is unknown"},
        {"return { name = 'A.smf', options = { { key = 'k', type = 'bool', default = 1 } } }",
         "maps/broken/item.lua: options[1].default has to be true or false"},
        {"return { name = 'Good.smf' }", "maps/good: there is a second Good.smf"},
        {"while true do end", "maps/broken/item.lua:1: the script runs too long"},
        {"local t = {} for i = 1, 1e9 do t[i] = 'text ' .. i end", "not enough memory"},
        {"local s = 'x' for i = 1, 22 do s = s .. s end local t = {} for i = 1, 500 do t[i] = s end return { t }",
         "the result is too large"},
        {"local s = 'x' for i = 1, 22 do s = s .. s end local t = { s } return { t, t, t, t, t }",
         "the result is too large"},
        {"local t = {} for i = 61, 0, -1 do t[1 << i] = 0 end table.insert(t, 1, 0)", "the list is too long"},
        {"local s = 'x' for i = 1, 22 do s = s .. s end local t = {} for i = 1, 1e5 do t[i] = s end table.sort(t)",
         "the list holds too much text"},
        {"local t = { 'b', 'c', 'a' } table.sort(t) error('sorted: ' .. table.concat(t))", "sorted: abc"},
        {"return { name = io.open('/etc/passwd'):read() }",
         "maps/broken/item.lua:1: attempt to index a nil value (global 'io')"},
        {"\x1bLua", "attempt to load a binary chunk"},
    };
    const OpenLibrary garvik(folder);
    for (const auto& [description, error] : broken)
    {
        // Each round overwrites the same file, and Init reads it afresh. The good map has to
        // survive each time, so the count stays 1. With two maps called Good.smf the broken
        // folder's is kept and maps/good is the one reported.
        folder.Write("maps/broken/item.lua", description);
        garvik.Init(1, 1);
        const Texts errors = garvik.GetErrors();
        ASSERT_EQ(errors.size(), 1u) << description;
        EXPECT_NE(errors.front().find(error), std::string::npos) << errors.front();
        EXPECT_EQ(garvik.GetMapCount(), 1);
    }
}

TEST(Garvik, AWrongCallGetsNothingAndLeavesAnError)
{
    const ContentFolder folder;
    folder.AddSamples();
    const OpenLibrary garvik(folder);
    EXPECT_EQ(garvik.GetMapCount(), 0);
    garvik.Init(1, 1);
    EXPECT_STREQ(garvik.GetMapName(4), "");
    EXPECT_STREQ(garvik.GetMapName(-1), "");
    // An unknown name is an ordinary question with the answer -1. It leaves no message, which is
    // why eight calls give only seven errors.
    EXPECT_EQ(garvik.GetPrimaryModIndex("Nobody's Game"), -1);
    EXPECT_STREQ(garvik.GetPrimaryModArchive(-1), "");
    garvik.AddAllArchives("");
    EXPECT_EQ(garvik.GetModOptionCount(), 0);
    garvik.CloseFileVFS(7);
    EXPECT_EQ(
        garvik.GetErrors(),
        (Texts{"GetMapCount: Init comes first", "GetMapName 4: there are only 4", "GetMapName -1: there are only 4",
               "GetPrimaryModArchive -1: there are only 2", "AddAllArchives \"\": there is no such archive",
               "GetModOptionCount: no game is prepared", "CloseFileVFS 7: nothing is open under this number"}));
}

TEST(Garvik, FilesStayWithinTheDataFolder)
{
    const ContentFolder folder;
    folder.Write("demos/one.sdf", "one");
    folder.Write("demos/two.sdf", "two");
    folder.Write("demos/notes.txt", "notes");
    const std::string path(folder.GetPath().utf8_str());
    const OpenLibrary garvik(folder);
    garvik.Init(1, 1);

    const Texts replays = garvik.Find(garvik.InitFindVFS("demos/*.sdf"));
    // Files that lie directly in the data folder are found with their full path, and OpenFileVFS
    // takes such a path as well as a relative one.
    EXPECT_EQ(replays, (Texts{path + "/demos/one.sdf", path + "/demos/two.sdf"}));
    EXPECT_EQ(garvik.ReadFile(replays.back().c_str()), "two");
    EXPECT_EQ(garvik.ReadFile("Demos\\ONE.sdf"), "one");

    // A path that leads out of the folder gets 0 and one message, whether it climbs with .. or
    // starts at the root, and backslashes count as separators here too.
    for (const char* outside : {"../garvik.so", "demos/../../quennet_tests", "/etc/passwd", "demos\\..\\..\\x"})
    {
        EXPECT_EQ(garvik.OpenFileVFS(outside), 0);
        EXPECT_EQ(garvik.GetErrors().size(), 1u) << outside;
    }
    // This one begins with the folder's own path, so comparing only the beginning would not be
    // enough to refuse it.
    EXPECT_EQ(garvik.OpenFileVFS((path + "/../quennet_tests").c_str()), 0);
}

TEST(Garvik, AFolderAndItsZipFileHaveTheSameChecksum)
{
    const ContentFolder folder;
    folder.AddSamples();
    const std::string path(folder.GetPath().utf8_str());
    const OpenLibrary garvik(folder);
    garvik.Init(1, 1);
    const unsigned zipped = garvik.GetMapChecksumFromName("Twin_Rivers.smf");
    // The folder gets another name than the zip file, so the checksum can depend neither on the
    // name nor on the packing. The zip file has to go, or there would be two maps called
    // Twin_Rivers.smf.
    const std::string unzip = "cd " + path + "/maps && mkdir twin && cd twin && cmake -E tar xf ../twin_rivers.zip";
    ASSERT_EQ(system((unzip + " && rm ../twin_rivers.zip").c_str()), 0);
    garvik.Init(1, 1);
    EXPECT_EQ(garvik.GetMapChecksumFromName("Twin_Rivers.smf"), zipped);
    folder.Write("maps/twin/extra.txt", "one more file");
    // There is no Init since the file was added: the checksum follows what is in the folder now.
    EXPECT_NE(garvik.GetMapChecksumFromName("Twin_Rivers.smf"), zipped);
}

TEST(Garvik, KeepsTheEngineConfiguration)
{
    const ContentFolder folder;
    folder.Write("orvel.cfg", "Shadows=1\nname=Ann\nVolume=0.25\n");
    const std::string path(folder.GetPath().utf8_str());
    const OpenLibrary garvik(folder);
    garvik.Init(1, 1);
    EXPECT_STREQ(garvik.GetOrvelConfigString("name", ""), "Ann");
    EXPECT_FLOAT_EQ(garvik.GetOrvelConfigFloat("Volume", 1), 0.25f);
    EXPECT_EQ(garvik.GetOrvelConfigInt("Missing", 7), 7);
    garvik.SetOrvelConfigString("name", "Bob = Bert");
    garvik.SetOrvelConfigFloat("Scale", 0.1f);
    // A line break in the value would make Cheats=1 a setting of its own. The call is refused with
    // a message, and name keeps the value it had before.
    garvik.SetOrvelConfigString("name", "Ann\nCheats=1");
    EXPECT_EQ(garvik.GetErrors().size(), 1u);
    // A changed setting stays on its line and a new one goes to the end; 0.1f is written in its
    // short form.
    EXPECT_EQ(folder.Read("orvel.cfg"), "Shadows=1\nname=Bob = Bert\nVolume=0.25\nScale=0.1\n");

    folder.Write("elsewhere/maps/far/item.lua", "return { name = 'Far.smf' }");
    // The new data folder counts from the next Init on. The slash at the end is dropped for the
    // writable folder, while GetArchivePath returns the folder with one.
    garvik.SetOrvelConfigString("OrvelData", (path + "/elsewhere/").c_str());
    garvik.Init(1, 1);
    EXPECT_EQ(garvik.GetWritableDataDirectory(), path + "/elsewhere");
    EXPECT_EQ(garvik.GetMapCount(), 1);
    EXPECT_EQ(garvik.GetArchivePath("maps/far"), path + "/elsewhere/");
}

TEST(Garvik, WalksThroughLuaTables)
{
    const ContentFolder folder;
    const OpenLibrary garvik(folder);
    garvik.Init(0, 0);

    garvik.lpOpenSource("return { name = title, missions = { { name = 'One' }, { name = 'Two', hard = true } } }", "r");
    // Has to come before lpExecute, because the source reads title as a global while it runs.
    garvik.lpAddStrKeyStrVal("title", "Long Road");
    ASSERT_EQ(garvik.lpExecute(), 1);
    EXPECT_STREQ(garvik.lpGetStrKeyStrVal("name", ""), "Long Road");
    ASSERT_EQ(garvik.lpSubTableStr("missions"), 1);
    EXPECT_EQ(garvik.lpGetIntKeyListCount(), 2);
    ASSERT_EQ(garvik.lpSubTableInt(2), 1);
    EXPECT_STREQ(garvik.lpGetStrKeyStrVal("name", ""), "Two");
    EXPECT_EQ(garvik.lpGetStrKeyBoolVal("hard", 0), 1);
    // name is a text and no table, so this fails and the position stays in the second mission. Two
    // pops are therefore enough to get back to the top, where missions is found again.
    EXPECT_EQ(garvik.lpSubTableStr("name"), 0);
    garvik.lpPopTable();
    garvik.lpPopTable();
    EXPECT_EQ(garvik.lpGetKeyExistsStr("missions"), 1);
    // An expression goes down two levels in one step.
    ASSERT_EQ(garvik.lpSubTableExpr("missions[1]"), 1);
    EXPECT_STREQ(garvik.lpGetStrKeyStrVal("name", ""), "One");

    garvik.lpOpenSource("return { nothing = ", "r");
    EXPECT_EQ(garvik.lpExecute(), 0);
    EXPECT_NE(std::string(garvik.lpErrorLog()), "");
    // After a failed run the getters give their default and nothing from the table that was open
    // before.
    EXPECT_STREQ(garvik.lpGetStrKeyStrVal("name", "default"), "default");
}

TEST(Garvik, ReadsBothEndingsOfDownloadedArchives)
{
    const ContentFolder folder;
    const std::string place = folder.GetPath().utf8_string();
    // Writing any file creates the maps folder, which has to be there when cmake packs into it.
    // The file itself is neither counted as a map nor reported as an error.
    folder.Write("maps/notes.txt", "");
    for (const auto& [ending, format] : {std::pair<std::string, std::string>("sd7", "7zip"), {"sdz", "zip"}})
    {
        folder.Write("item.lua", "return { name = '" + ending + ".smf' }");
        const std::string pack =
            "cd " + place + " && cmake -E tar cf maps/a." + ending + " --format=" + format + " item.lua";
        ASSERT_EQ(std::system(pack.c_str()), 0);
    }
    const OpenLibrary garvik(folder);
    garvik.Init(0, 0);
    EXPECT_EQ(garvik.GetErrors(), Texts());
    EXPECT_EQ(garvik.GetMapCount(), 2);
    EXPECT_STREQ(garvik.GetMapName(0), "sd7.smf");
    EXPECT_NE(garvik.GetMapChecksum(0), 0u);
}
