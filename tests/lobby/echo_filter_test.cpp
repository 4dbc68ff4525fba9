#include "lobby/echo_filter.h"

#include <gtest/gtest.h>

#include <sstream>

TEST(EchoFilter, KnowsWhatIsNews)
{
    // ">a": the founder sends a. "+a": the server says a, and it is news. "-a": it is none.
    for (const char* story :
         {">a -a +a", ">a >b -a -b", ">a >b -b +a", ">a +x +a", "+x >a -x -a +x", ">a >a -a >b -a -b"})
    {
        EchoFilter filter;
        std::istringstream steps(story);
        for (std::string step; steps >> step;)
        {
            if (step[0] == '>')
                filter.NoteSent("game/StartMetal", step.substr(1));
            else
                EXPECT_EQ(filter.IsNews("game/startmetal", step.substr(1)), step[0] == '+') << step << " in " << story;
        }
    }
}
