#include "moxwell/chat/chat_tab_art.h"

#include "moxwell/preferences/preferences.h"
#include "support/window_test.h"

#include <wx/dcmemory.h>

namespace
{
class ChatTabArtTest : public WindowTest
{
};
} // namespace

/// With hundreds of chats the lobby would do nothing else.
TEST_F(ChatTabArtTest, MeasuresACaptionOnceInEachFont)
{
    ChatTabArt art(TabStyleTabs);
    wxBitmap bitmap(10, 10);
    wxMemoryDC dc(bitmap);
    const auto width = [&]
    {
        int extent = 0;
        art.GetTabSize(dc, frame, "somebody", wxBitmapBundle(), false, wxAUI_BUTTON_STATE_HIDDEN, &extent);
        return extent;
    };
    const auto paint = [&] { art.DrawBackground(dc, frame, {0, 0, 10, 10}); };

    paint();
    const int first_width = width();
    frame->SetFont(frame->GetFont().Scaled(2));
    EXPECT_EQ(width(), first_width);
    paint();
    EXPECT_GT(width(), first_width);
}
