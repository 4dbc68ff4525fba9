#include "lobby/echo_filter.h"

#include <gtest/gtest.h>

#include <sstream>

namespace
{
/// ">a": the founder sends a. "+a": the server says a, and it is news. "-a": it is none.
void Tell(const wxString& subject, const char* story)
{
    EchoFilter filter;
    std::istringstream steps(story);
    for (std::string step; steps >> step;)
    {
        if (step[0] == '>')
            filter.NoteSent(subject, step.substr(1));
        else
            EXPECT_EQ(filter.TakeNews(subject.Lower(), step.substr(1)), step[0] == '+') << step << " in " << story;
    }
}
} // namespace

TEST(EchoFilter, KnowsWhatIsNews)
{
    for (const char* story : {">a -a +a", ">a >b -a -b", ">a >b -b +a", ">a +x +a", ">a >a -a >b -a -b"})
        Tell("game/StartMetal", story);
}

TEST(EchoFilter, OnlyMapAndLockAreRepeatedInPassing)
{
    Tell(EchoFilter::map, "+x >a -x -a +x");
    Tell(EchoFilter::lock, "+0 >1 -0 -1 +0");
    // A relay host refuses b.
    Tell("game/StartMetal", ">a -a >b +a");
}
