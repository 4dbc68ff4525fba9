#pragma once

#include "support/content_folder.h"

#include <gtest/gtest.h>

/// What the engines of both clients have to say after a game that they shared. Empties the log for the next one.
inline void ExpectSharedGameWasPlayed(const ContentFolder& content)
{
    const std::string infolog = content.Read("infolog.txt");
    EXPECT_NE(infolog.find("Playing Iron Dawn 1.2 on Twin_Rivers.smf"), infolog.npos) << infolog;
    EXPECT_NE(infolog.find("The game is over."), infolog.npos) << infolog;
    EXPECT_EQ(infolog.find("Warning"), infolog.npos) << infolog;
    content.Write("infolog.txt", "");
}
