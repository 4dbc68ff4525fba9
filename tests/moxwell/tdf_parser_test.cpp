/*
 * Checks how a start script is read into a table of sections and keys, changed and written back,
 * and how the typed script reports entries it can't use. The tests wrap their lines in one GAME
 * section, so paths begin with it, and written scripts are compared whole, with tabs and line
 * ends.
 */
#include "moxwell/content/start_script.h"

#include <gtest/gtest.h>

namespace
{
using Names = std::vector<wxString>;

wxString InGame(const wxString& lines)
{
    return "[GAME]\r\n{\r\n" + lines + "\r\n}\r\n";
}
} // namespace

TEST(TdfTable, ReadsEntriesByItsOwnRules)
{
    const struct
    {
        const char *lines, *path, *value;
    } cases[] = {
        {"\tMapname=X; // the map", "game/mapname", "X"},
        {"a=1;\nab=1;", "GAME/a", ""},
        {"a=1;\nab=1;", "GAME/ab", "1"},
        {"key = value ;", "GAME/key ", " value "},
        {"key=no end", "GAME/key", ""},
        {"ke;y=value;", "GAME/ke;y", ""},
        {"key=first;\nKEY=second;", "GAME/key", "first"},
        {"//key=1;", "GAME///key", ""},
        {"/* a */\nlost=1;\n/* b */\nkept=2;", "GAME/lost", ""},
        {"/* a */\nlost=1;\n/* b */\nkept=2;", "GAME/kept", "2"},
        {"[A] text\n{\nkey=1;\n}\nkey=2;", "GAME/A/key", "1"},
        {"[A\n{\nkey=1;", "GAME//key", "1"},
    };
    for (const auto& [lines, path, value] : cases)
    {
        const TTDFParser table(InGame(lines));
        EXPECT_EQ(table.ReadKeyValue(path), value) << lines;
        EXPECT_FALSE(table.isCorrupted()) << lines;
    }

    // A surplus closing brace is corruption, unlike the section left open in the last case above.
    const TTDFParser closed_twice(InGame("kept=1;\n}\n}\n[GAME]\nlost=1;"));
    EXPECT_TRUE(closed_twice.isCorrupted());
    EXPECT_EQ(closed_twice.GetSubKeys("GAME"), Names{"kept"});
}

TEST(TdfTable, WritesSectionsWhereTheirFirstKeyWasAdded)
{
    TTDFParser table;
    EXPECT_EQ(table.GetScript(), "\r\n");
    for (const auto& [path, value] : {std::pair("GAME/Mapname", "X"),
                                      {"GAME/PLAYER0/Name", "a"},
                                      {"GAME/Both", "1"},
                                      {"game/mapname", "Y"},
                                      {"GAME/both/Key", "2"},
                                      {"game/player0/Rank", "3"}})
        table.AddOrChangeKeyValue(path, value);
    EXPECT_EQ(table.GetScript(), InGame("\tMapname=Y;\r\n\t[PLAYER0]\r\n\t{\r\n\t\tName=a;\r\n\t\tRank=3;\r\n\t}\r\n"
                                        "\t[Both]\r\n\t{\r\n\t\tKey=2;\r\n\t}"));

    table.RemoveKey("GAME/Player0");
    // The section that was added as both stays, with its key, and is now listed in that spelling.
    table.RemoveKey("GAME/Both");
    // Only whole names match, so Mapname stays.
    table.RemoveKey("GAME/Map");
    EXPECT_EQ(table.GetSubKeys("game"), (Names{"Mapname", "both"}));
    EXPECT_EQ(table.ReadKeyValue("GAME/Both/Key"), "2");
}

TEST(TdfTable, NoNameOrValueOpensAnotherEntry)
{
    TTDFParser table;
    table.AddOrChangeKeyValue("GAME/IsHost", "0");
    table.AddOrChangeKeyValue("GAME/Motto", "a;\r\nIsHost=1");
    // Brackets, braces, = and ; are dropped from a name, which leaves x1By; a value may keep its
    // =.
    table.AddOrChangeKeyValue("GAME/x=1;}[B]{y", "2");
    table.AddOrChangeKeyValue("GAME/Is;Host ", "1");
    EXPECT_EQ(table.GetScript(), InGame("\tIsHost=0;\r\n\tMotto=aIsHost=1;\r\n\tx1By=2;"));
}

TEST(TypedScript, ThrowsForWhatIsMissingOrNoValue)
{
    TScript script(InGame("StartMetal=-5;\nMaxUnits=many;\nLimitDGun=TRUE;\nDiminishingMMs=0;\nHostIP=;\n"
                          "[RESTRICT]\n{\nUnit0=a;\nUnit1=b;\nUnit3=d;\n}"));
    EXPECT_EQ(script.ReadStartMetal(), -5);
    EXPECT_TRUE(script.ReadLimitDGun());
    EXPECT_FALSE(script.ReadDiminishingMMs());
    // Units are read from Unit0 upwards until a number is missing, so Unit3 isn't reached.
    EXPECT_EQ(script.ReadDisabledUnits(), (Names{"a", "b"}));
    script.ChangeHostIP("localhost");
    EXPECT_THROW(script.ChangeNumPlayers(2), CorruptedScript);
    EXPECT_FALSE(script.isCorrupted());

    // A failed read marks the script as corrupted, a failed change doesn't, so these two come
    // last.
    EXPECT_THROW(script.ReadMaxUnits(), CorruptedScript);
    EXPECT_THROW(script.ReadMapName(), CorruptedScript);
    EXPECT_TRUE(script.isCorrupted());
}
