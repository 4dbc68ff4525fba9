#include "moxwell/chat/chat_tab_art.h"

#include "moxwell/preferences/preferences.h"
#include "support/window_test.h"

#include <wx/dcmemory.h>

namespace
{
class ChatTabArtTest : public WindowTest
{
protected:
    int WidthOf(const wxString& caption)
    {
        int extent = 0;
        art.GetTabSize(dc, frame, caption, wxBitmapBundle(), false, wxAUI_BUTTON_STATE_HIDDEN, &extent);
        return extent;
    }

    void Paint() { art.DrawBackground(dc, frame, {0, 0, 10, 10}); }

    ChatTabArt art{TabStyleTabs};
    wxBitmap bitmap{10, 10};
    wxMemoryDC dc{bitmap};
};
} // namespace

/// With hundreds of chats the lobby would do nothing else.
TEST_F(ChatTabArtTest, MeasuresACaptionOnceInEachFont)
{
    Paint();
    const int first_width = WidthOf("somebody");
    frame->SetFont(frame->GetFont().Scaled(2));
    EXPECT_EQ(WidthOf("somebody"), first_width);
    Paint();
    EXPECT_GT(WidthOf("somebody"), first_width);
}

/// To measure it all takes the toolkit a second each time, and then the tab has no room for any letter.
TEST_F(ChatTabArtTest, ShowsTheBeginningOfANameWithoutEnd)
{
    EXPECT_GT(WidthOf(wxString('n', 1'000'000)), WidthOf("somebody"));
}
