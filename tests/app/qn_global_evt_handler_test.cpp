/*
 * Adds a finished-download event to the global handler from a second thread and checks that the
 * player reads of it only after the main thread has run its event loop.
 */
#include "app/qn_global_evt_handler.h"

#include "support/shown_text.h"
#include "support/window_test.h"

#include <thread>

TEST_F(WindowTest, AWorkerThreadTellsThePlayerOfItsDownload)
{
    // As the program's start does: the handler belongs to this thread.
    globalevents();
    std::thread(
        []
        {
            wxCommandEvent done(DownloadCompleteEvt);
            done.SetString("maps/delta.zip");
            globalevents().AddPendingEvent(done);
        })
        .join();
    EXPECT_FALSE(ShownText().Contains("maps/delta.zip"));
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("maps/delta.zip"); }));
}
