/*
 * Checks how files are replaced and kept under a second name, with real files in the working
 * folder. The tests look at content, permissions and hard links, since a link tells whether a file
 * was written in place, replaced by a new one or left alone.
 */
#include "base/read_file.h"
#include "base/replace_file.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <optional>

#include <sys/stat.h>

namespace fs = std::filesystem;

TEST(ReplaceFile, OnlyANamedModeChangesThatOfAFile)
{
    const struct
    {
        // Empty means that there is no file yet.
        std::optional<int> before;
        std::optional<int> named;
        int after;
    } cases[] = {
        {{}, {}, 0640}, {0600, {}, 0600}, {0666, {}, 0666}, {{}, 0755, 0755}, {0644, 0600, 0600}, {0600, 0644, 0644},
    };
    // Fixes what a new file gets: 0666 without the bits of 0027 is 0640, as in the first case.
    const mode_t umask_before = umask(0027);
    // The round with "old" finds the content in place already, so there a named mode has to be
    // applied without new content.
    for (const char* content : {"new", "old"})
    {
        for (const auto& [before, named, after] : cases)
        {
            fs::remove("file");
            if (before)
            {
                std::ofstream("file") << "old";
                fs::permissions("file", fs::perms(*before));
            }
            EXPECT_TRUE(ReplaceFile("file", content, named));
            EXPECT_EQ(ReadFileBytes("file"), content);
            EXPECT_EQ(int(fs::status("file").permissions()), after) << "over " << before.value_or(0);
        }
    }
    // The mask belongs to the whole process and would change files of later tests.
    umask(umask_before);
}

TEST(ReplaceFile, WhatIsThereAlreadyIsNotWrittenAgain)
{
    ASSERT_TRUE(ReplaceFile("file", "content"));
    fs::create_hard_link("file", "the same");
    ASSERT_TRUE(ReplaceFile("file", "content"));
    // Both names still lead to one file, so nothing was put in its place.
    EXPECT_TRUE(fs::equivalent("file", "the same"));
    ASSERT_TRUE(ReplaceFile("file", "CONTENT"));
    // The second name keeps the former content: the change went into a new file and not into the
    // old one.
    EXPECT_EQ(ReadFileBytes("the same"), "content");
}

TEST(ReplaceFile, AFileKeptUnderASecondNameStaysWhereItIs)
{
    std::ofstream("program") << "new";
    std::ofstream("program.bak") << "older";
    EXPECT_TRUE(KeepAs("program", "program.bak"));
    EXPECT_EQ(ReadFileBytes("program"), "new");
    EXPECT_EQ(ReadFileBytes("program.bak"), "new");
    // A folder that is not empty cannot give way to a file, so KeepAs has to fail.
    fs::create_directories("folder/full");
    EXPECT_FALSE(KeepAs("program", "folder"));
}
