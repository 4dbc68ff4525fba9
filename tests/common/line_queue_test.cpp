/*
 * Checks that a queued step runs after the lines that came before it, even while new ones keep
 * arriving.
 */
#include "common/line_queue.h"
#include "support/window_test.h"

TEST_F(WindowTest, AStepWaitsForTheLinesBeforeItAndForNoOthers)
{
    wxString story;
    LineQueue queue(
        [&]
        {
            story += queue.Dequeue();
            // The queue never runs empty, so a step that waited for that would never come.
            queue.Add("later\n"); // a busy server
        });
    queue.Add("a\n");
    wxString arrived = "b\n";
    queue.AfterWaitingLines([&] { return std::exchange(arrived, ""); }, [&] { story += "!"; });
    EXPECT_TRUE(WaitUntil([&] { return story.Contains("later"); }));
    EXPECT_TRUE(story.StartsWith("ab!later")) << story.Left(20);
}
