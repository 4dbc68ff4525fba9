/*
 * Tests the list of channels to join automatically, first as text and then in its dialog. The text
 * holds names without the stored passwords, so parsing needs the stored list to find them again.
 */
#include "chat/autojoin_channel_dialog.h"

#include "settings/settings.h"

#include "support/window_test.h"

#include <wx/uiaction.h>

namespace
{

wxString Text(const std::vector<ChannelJoinEntry>& channels)
{
    wxString text;
    for (const ChannelJoinEntry& channel : channels)
        text += channel.name + "=" + channel.password + ";";
    return text;
}

class AutojoinDialog : public WindowTest
{
};

} // namespace

TEST(AutojoinText, Lines)
{
    const std::vector<ChannelJoinEntry> stored = {{"clan", "secret"}, {"main", ""}};
    EXPECT_EQ(FormatAutojoinText(stored), "clan\nmain\n");

    // A name alone keeps its stored password, and text after the first space replaces it, further
    // spaces included: "other  a key" gives " a key". A leading # and empty lines are dropped.
    const std::pair<const char*, const char*> cases[] = {
        {"clan\nmain\n", "clan=secret;main=;"},
        {"clan new", "clan=new;"},
        {"\n\nother  a key\n\nmain \n", "other= a key;main=;"},
        {"#clan\n  main\n  \n#\n", "clan=secret;main=;"},
        {"", ""},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Text(ParseAutojoinText(text, stored)), expected) << text;
}

TEST_F(AutojoinDialog, StoresOnlyOnOk)
{
    settings().RemoveAllChannelsJoin();
    settings().AddChannelJoin("clan", "secret");
    settings().AddChannelJoin("old", "");
    // Cancel goes first and must leave both channels as they were, which the round with OK then
    // starts from.
    for (const bool ok : {false, true})
    {
        wxWeakRef<wxDialog> dialog = new AutojoinChannelDialog(frame);
        dialog->Show();
        ASSERT_TRUE(WaitForKeyboard(*dialog));
        if (ok)
        {
            // In the channels' own menus.
            settings().RemoveChannelJoin("old");
            // Changed while the dialog is open: OK must neither bring "old" back nor lose "dev".
            settings().AddChannelJoin("dev", "");
        }
        wxUIActionSimulator().Text("main");
        LetEventsRun(100);
        wxWindow* button = dialog->FindWindow(ok ? wxID_OK : wxID_CANCEL);
        wxUIActionSimulator mouse;
        mouse.MouseMove(button->ClientToScreen(wxPoint(10, 10)));
        LetEventsRun(30);
        mouse.MouseClick();
        // The weak reference turns null when the dialog is destroyed.
        EXPECT_TRUE(WaitUntil([&] { return !dialog; })) << "it goes by itself";
        EXPECT_EQ(Text(settings().GetChannelsJoin()), ok ? "clan=secret;main=;dev=;" : "clan=secret;old=;");
    }
}
