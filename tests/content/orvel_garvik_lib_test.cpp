#include "content/orvel_garvik_lib.h"

#include "base/checks.h"
#include "support/content_folder.h"
#include "support/window_test.h"

#include <algorithm>

namespace
{
using Texts = std::vector<std::string>;

class GarvikLib : public WindowTest
{
protected:
    /// The text of the failure, whichever of the two kinds it is.
    template <typename Failure, typename Action>
    static std::string FailureOf(const Action& action)
    {
        try
        {
            action();
        }
        catch (const Failure& failure)
        {
            return failure.what();
        }
        return "no failure";
    }

    static Texts Only(const Texts& names, const Texts& calls)
    {
        Texts found;
        std::copy_if(calls.begin(), calls.end(), std::back_inserter(found),
                     [&](const std::string& call)
                     { return std::count(names.begin(), names.end(), call.substr(0, call.find(' '))); });
        return found;
    }

    OrvelGarvikLib library;
};
} // namespace

TEST_F(GarvikLib, FailsCleanlyWithoutALibrary)
{
    EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetMapCount(); }), "Garvik not loaded.");
    EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetMapOptionCount(""); }), "Garvik not loaded.");
    EXPECT_EQ(library.GetGarvikErrors(), wxArrayString(1, {"Garvik not loaded."}));

    const ContentFolder folder;
    folder.Write("text.so", "no library at all");
    const std::pair<wxString, std::string> files[] = {
        {folder.GetPath() + "/none.so", "Failed to load Garvik lib."},
        {folder.GetPath() + "/text.so", "Couldn't load the garvik library"},
    };
    for (const auto& [file, reason] : files)
    {
        library.Load(folder.GetLibrary(), "");
        EXPECT_TRUE(library.IsLoaded());
        EXPECT_EQ(FailureOf<assert_exception>([&] { library.Load(file, ""); }), reason);
        EXPECT_FALSE(library.IsLoaded());
    }
}

TEST_F(GarvikLib, SaysWhatAnOldLibraryLacks)
{
    const ContentFolder old_folder("garvik_old.so"), folder;
    EXPECT_FALSE(library.SupportsFeature(GF_INFO_MAPS));

    library.Load(folder.GetLibrary(), "");
    for (int feature = 0; feature <= 4; ++feature)
        EXPECT_EQ(library.SupportsFeature(static_cast<GarvikFeature>(feature)), feature < 4);

    library.Load(old_folder.GetLibrary(), "");
    for (int feature = 0; feature <= 4; ++feature)
        EXPECT_FALSE(library.SupportsFeature(static_cast<GarvikFeature>(feature)));
    const std::string missing = "Function was not in garvik library.";
    EXPECT_EQ(FailureOf<garvik_assert>([&] { library.SetOrvelConfigString("name", "bob"); }), missing);
    EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetAIInfo(0); }), missing);
    EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetHeightmap("Delta.smf"); }), missing);
    EXPECT_EQ(FailureOf<assert_exception>([&] { library.GetSkirmishAIOptionCount(0); }), missing);
    EXPECT_EQ(library.GetMapCount(), 0);
}

TEST_F(GarvikLib, PreparesAGameOnlyWhenItChanges)
{
    const ContentFolder folder;
    folder.AddSamples();
    library.Load(folder.GetLibrary(), "");
    folder.TakeCalls();
    const Texts names = {"Init", "AddAllArchives"};
    const Texts iron = {"Init 1 1", "AddAllArchives \"mods/iron_dawn.zip\""};

    EXPECT_EQ(library.GetModOptionCount("Iron Dawn 1.2"), 7);
    EXPECT_EQ(library.GetSides("Iron Dawn 1.2").size(), 2u);
    EXPECT_EQ(Only(names, folder.TakeCalls()), iron);

    EXPECT_EQ(FailureOf<assert_exception>([&] { library.GetModOptionCount(""); }), "passing void modname to garvik");
    EXPECT_EQ(library.GetLuaAICount("Iron Dawn 1.2"), 1);
    EXPECT_EQ(Only(names, folder.TakeCalls()), Texts());

    library.ClearCurrentMod();
    library.SetCurrentMod("Iron Dawn 1.2");
    EXPECT_EQ(Only(names, folder.TakeCalls()), iron);
    library.Load(folder.GetLibrary(), "");
    EXPECT_EQ(library.GetModValidMapCount("Paper Fleet 0.3"), 2);
    EXPECT_EQ(Only(names, folder.TakeCalls()), (Texts{"Init 1 1", "Init 1 1", "AddAllArchives \"mods/paper_fleet\""}));
}

TEST_F(GarvikLib, AsksSeveralEnginesForTheirVersions)
{
    const ContentFolder used, other("garvik_old.so");
    used.Write("version.txt", "0.82.3");
    other.Write("version.txt", "0.79");
    const std::map<wxString, wxString> libraries = {
        {"1", used.GetLibrary()}, {"2", other.GetLibrary()}, {"3", other.GetPath() + "/none.so"}};
    const std::map<wxString, wxString> versions = {{"1", "0.82.3"}, {"2", "0.79"}};

    EXPECT_EQ(library.GetOrvelVersionList(libraries), versions);
    EXPECT_FALSE(library.IsLoaded());

    library.Load(used.GetLibrary(), used.GetPath() + "/tavisk.cfg");
    EXPECT_EQ(library.GetOrvelVersionList(libraries), versions);
    EXPECT_EQ(library.GetOrvelVersion(), "0.82.3");
    EXPECT_EQ(library.GetOrvelConfigFile(), used.GetPath() + "/tavisk.cfg");
}

TEST_F(GarvikLib, KeepsToTheBoundsOfTheLists)
{
    const ContentFolder folder;
    folder.AddSamples();
    library.Load(folder.GetLibrary(), "");
    library.SetCurrentMod("Iron Dawn 1.2");
    EXPECT_EQ(library.GetPrimaryModArchive(1), "mods/paper_fleet");
    EXPECT_EQ(library.GetAIInfo(1).size(), 9u);
    EXPECT_EQ(library.GetSkirmishAIOptionCount(0), 1);
    for (const int index : {-1, 2})
    {
        EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetPrimaryModArchive(index); }), "index out of bounds");
        EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetAIInfo(index); }), "aiIndex out of bounds");
        EXPECT_EQ(FailureOf<garvik_assert>([&] { library.GetSkirmishAIOptionCount(index); }), "aiIndex out of bounds");
    }
}

TEST_F(GarvikLib, PassesTextsNumbersAndFilesOn)
{
    const wxString name = wxString::FromUTF8("Jürgen & Zoë");
    const ContentFolder folder;
    folder.AddSamples();
    const std::string description = "return { name = 'Dünen.smf', size = { 2, 1 }, checksum = 4294967295 }";
    folder.Write("maps/delta/item.lua", description);
    library.Load(folder.GetLibrary(), "");

    library.SetOrvelConfigString("name", name);
    library.SetOrvelConfigFloat("Volume", 0.1f);
    library.SetOrvelConfigInt("Shadows", -1);
    EXPECT_EQ(library.GetOrvelConfigString("name", ""), name);
    EXPECT_EQ(library.GetOrvelConfigFloat("Volume", 0), 0.1f);
    EXPECT_EQ(library.GetOrvelConfigInt("Shadows", 0), -1);
    EXPECT_EQ(library.GetOrvelConfigString("none", name), name);

    wxArrayString maps;
    for (int i = 0; i < library.GetMapCount(); ++i)
        maps.push_back(library.GetMapName(i));
    const int dunes = maps.Index(wxString::FromUTF8("Dünen.smf"));
    ASSERT_NE(dunes, wxNOT_FOUND);
    EXPECT_EQ(library.GetMapChecksum(dunes), "-1");
    EXPECT_EQ(library.GetMapArchiveList(dunes), wxArrayString(1, {"maps/delta"}));
    EXPECT_EQ(library.GetMapInfoEx(maps[dunes], 1).width, 1024);

    // Two ways to the same file.
    char text[7] = {};
    const int archive = library.OpenArchive("maps/delta");
    const int archive_file = library.OpenArchiveFile(archive, "item.lua");
    wxString found;
    EXPECT_TRUE(library.FindFilesArchive(archive, 0, found));
    EXPECT_EQ(found, "item.lua");
    EXPECT_FALSE(library.FindFilesArchive(archive, 1, found));
    EXPECT_EQ(library.SizeArchiveFile(archive, archive_file), static_cast<int>(description.size()));
    EXPECT_EQ(library.ReadArchiveFile(archive, archive_file, text, 6), 6);
    EXPECT_STREQ(text, "return");
    library.CloseArchiveFile(archive, archive_file);
    library.CloseArchive(archive);

    library.AddAllArchives("maps/delta");
    const int file = library.OpenFileVFS("item.lua");
    EXPECT_EQ(library.FileSizeVFS(file), static_cast<int>(description.size()));
    EXPECT_EQ(library.ReadFileVFS(file, text, 6), 6);
    library.CloseFileVFS(file);
}

TEST_F(GarvikLib, ReadsLuaScripts)
{
    const ContentFolder folder;
    library.Load(folder.GetLibrary(), "");
    ASSERT_TRUE(
        library.OpenSource(wxString::FromUTF8("return { name = 'Zoë', share = 0.1, on = true, { 7, 8 } }"), "r"));
    ASSERT_TRUE(library.Execute());
    EXPECT_EQ(library.GetStrKeyListCount(), 3);
    EXPECT_EQ(library.GetStrKeyStrVal("name", ""), wxString::FromUTF8("Zoë"));
    EXPECT_EQ(library.GetStrKeyFloatVal("share", 0), 0.1f);
    EXPECT_TRUE(library.GetStrKeyBoolVal("on", false));
    EXPECT_TRUE(library.GetStrKeyBoolVal("off", true));
    EXPECT_TRUE(library.SubTableInt(1));
    EXPECT_EQ(library.GetIntKeyListCount(), 2);
    EXPECT_EQ(library.GetIntKeyIntVal(2, 0), 8);
    library.PopTable();
    EXPECT_TRUE(library.GetKeyExistsStr("name"));
    library.Close();

    EXPECT_FALSE(library.OpenSource("return {", "r") && library.Execute());
    EXPECT_FALSE(library.ErrorLog().empty());
}
