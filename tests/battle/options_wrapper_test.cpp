/*
 * Checks that OptionsWrapper knows the engine's and the lobby's options without any content
 * loaded, and how it tells keys, names and scopes apart.
 */
#include "battle/options_wrapper.h"

#include <gtest/gtest.h>

TEST(OptionsWrapper, KnowsTheOptionsOfTheEngineAndTheLobby)
{
    OptionsWrapper options;
    EXPECT_EQ(options.GetSingleValue("startpostype", ScopeEngine), "0");
    EXPECT_EQ(options.GetListCurrentName("startpostype", ScopeEngine), "Fixed");
    EXPECT_EQ(options.GetListItemKeyByName("startpostype", "Random", ScopeEngine), "1");
    // A list option is set by the key of an item, not by its name: "Random" is refused, its key
    // "1" would do.
    EXPECT_FALSE(options.SetSingleOption("startpostype", "Random", ScopeEngine));
    EXPECT_TRUE(options.SetSingleOption("startpostype", "2", ScopeEngine));
    EXPECT_EQ(options.GetListCurrentName("startpostype", ScopeEngine), "Chose in game");
    EXPECT_EQ(options.GetDefaultValue("startpostype", ScopeEngine), "0");

    EXPECT_EQ(options.GetTypeOfKey("restrictions"), OPTION_STRING);
    EXPECT_EQ(options.GetTypeOfKey("restrictedunits"), OPTION_NONE);
    EXPECT_TRUE(options.SetSingleOption("mapname", "Delta", ScopeLobby));
    EXPECT_EQ(options.GetSingleValueAnyScope("mapname"), "Delta");

    // The numbers just outside the range of scopes are refused and yield no options, rather than
    // reaching past the ends.
    for (int scope : {-1, 4})
    {
        EXPECT_FALSE(options.LoadOptions(scope, ""));
        EXPECT_FALSE(options.SetSingleOption("mapname", "Delta", scope));
        EXPECT_TRUE(options.GetOptions(scope).empty());
    }
}
