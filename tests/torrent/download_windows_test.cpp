/*
 * Works the torrent page, its search window and the options panel through their own controls, and
 * compares what they show with what the tracker, the table and the settings hold. The tests put
 * archives on offer or send tracker lines, call OnUpdate so that the page takes over the state of
 * the table, and read the rows as text. Most events are handed straight to the controls, but the
 * arrow keys need the keyboard focus. Steps within a test build on one another.
 */
#include "base/network.h"
#include "mainwindow/main_window.h"
#include "support/controls.h"
#include "torrent/file_list_ctrl.h"
#include "torrent/file_list_dialog.h"
#include "torrent/main_torrent_tab.h"
#include "torrent/torrent_list_ctrl.h"
#include "torrent/torrent_options_panel.h"
#include "torrent/torrent_test.h"

#include <wx/uiaction.h>

using enum RowStatus;

namespace
{
using Texts = std::vector<wxString>;

// The event is handled before ProcessWindowEvent returns, so the new order can be read right after
// the call.
void ClickHeading(wxListCtrl& list, int column)
{
    wxListEvent click(wxEVT_LIST_COL_CLICK, list.GetId());
    click.SetColumn(column);
    list.ProcessWindowEvent(click);
}

// Gives the cells from the top row down, so one comparison checks content and order together. A
// list without rows gives an empty vector.
Texts ColumnOf(const wxListCtrl& list, int column = 0)
{
    Texts texts;
    for (long row = 0; row < list.GetItemCount(); ++row)
        texts.push_back(list.GetItemText(row, column));
    return texts;
}

class DownloadWindowsTest : public TorrentTest
{
protected:
    static MainTorrentTab& Page() { return ui().GetMainWindow().GetTorrentTab(); }
};
} // namespace

TEST_F(DownloadWindowsTest, ThePageShowsSortsAndCancels)
{
    // As a signed 32-bit number 4294967295 is -1, and under "-1" this archive is requested and
    // cancelled below.
    Offer("Beta.smf", ArchiveSource::Players, 2 << 20, "checksum = 4294967295");
    Offer("Alpha.smf", ArchiveSource::Players, 3 << 20, "checksum = 5");
    Start();
    EXPECT_TRUE(ShownText().Contains("Status: not connected"));
    EXPECT_FALSE(FindControl<wxButton>(Page(), "Search file").IsEnabled());
    Connect();
    TorrentListCtrl& list = FindControl<TorrentListCtrl>(Page());

    torrent().RequestFileByHash("-1");
    torrent().RequestFileByHash("5");
    Page().OnUpdate();
    EXPECT_EQ(ColumnOf(list), (Texts{"Alpha.smf", "Beta.smf"}));
    EXPECT_EQ(ColumnOf(list, TorrentListCtrl::Status), (Texts{"queued", "queued"}));
    ASSERT_TRUE(PassUntil([] { return torrent().GetTable().GetLeechingCount() == 2; }));
    Page().OnUpdate();
    Texts cells;
    for (int column = 0; column < list.GetColumnCount(); ++column)
        cells.push_back(list.GetItemText(0, column));
    EXPECT_EQ(cells, (Texts{"Alpha.smf.zip", "not available", "0", "0", "leeching", "0", "0", "0", "inf. s", "3.000"}));

    Click(FindControl<wxButton>(Page(), "Cancel Download"));
    EXPECT_EQ(list.GetItemCount(), 2) << "nothing was selected";
    list.SetItemState(1, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    ClickHeading(list, TorrentListCtrl::FileSize);
    EXPECT_EQ(ColumnOf(list, TorrentListCtrl::FileSize), (Texts{"3.000", "2.000"}));
    // Beta was selected as row 1. This click turns 3.000, 2.000 into 2.000, 3.000 and moves Beta
    // to row 0, so the cancelling below hits it only if the selection has moved along. A selection
    // left on row 1 would remove Alpha.
    ClickHeading(list, TorrentListCtrl::FileSize);
    Page().OnUpdate();
    EXPECT_EQ(ColumnOf(list, TorrentListCtrl::FileSize), (Texts{"2.000", "3.000"}));
    Click(FindControl<wxButton>(Page(), "Cancel Download"));
    EXPECT_EQ(ColumnOf(list), Texts{"Alpha.smf.zip"});
    EXPECT_TRUE(Heard("N-|-1"));
}

TEST_F(DownloadWindowsTest, TheColumnsFillTheListAndKeepADraggedWidth)
{
    Configure("/GUI/ColoumnWidths/TorrentListCtrl/4", "55");
    Start();
    TorrentListCtrl& list = FindControl<TorrentListCtrl>(Page());
    for (const int width : {870, 1200})
    {
        list.SetSize(width, 300);
        list.SendSizeEvent();
        // The last column has to end within the last 20 pixels: at a width of 870, x = 850 still
        // lies in it and x = 870 lies in no column.
        EXPECT_EQ(list.GetColumnFromPosition(width - 20), TorrentListCtrl::FileSize);
        EXPECT_EQ(list.GetColumnFromPosition(width), -1);
        EXPECT_EQ(list.GetColumnWidth(TorrentListCtrl::Status), 55);
    }
}

TEST_F(DownloadWindowsTest, TheSearchFiltersSortsAndRequests)
{
    Install(Offer("own.smf", ArchiveSource::Players, 1000, "checksum = 7"));
    Connect();
    Receive({"T+|-5|Delta [v2].smf|MAP", "T+|-12|Zeta 1|MOD", "T+|30|Old Delta|MOD"});
    Page().OnUpdate();
    Click(FindControl<wxButton>(Page(), "Search file"));
    const wxWeakRef<FileListDialog> dialog = &FindControl<FileListDialog>(Page());
    FileListCtrl& list = FindControl<FileListCtrl>(*dialog);
    const auto hashes = [&] { return ColumnOf(list, 2); };
    EXPECT_EQ(hashes(), (Texts{"-12", "-5", "30", "7"}));
    ClickHeading(list, 0);
    EXPECT_EQ(hashes(), (Texts{"-12", "7", "30", "-5"}));
    ClickHeading(list, 2);
    EXPECT_EQ(hashes(), (Texts{"-12", "-5", "7", "30"}));

    // The arrow keys go on from the row where the player is.
    const auto selects = [&](int key, const char* hash)
    {
        wxUIActionSimulator().Char(key);
        const auto is_there = [&]
        {
            const std::vector<long> rows = list.GetSelectedRows();
            return rows.size() == 1 && hashes()[rows[0]] == hash;
        };
        return WaitUntil(is_there);
    };
    ASSERT_TRUE(WaitForKeyboard(list));
    EXPECT_TRUE(selects(WXK_DOWN, "-5"));
    // This moves -5 from row 1 to row 3 of -12, 7, 30, -5. Up then has to reach 30 in row 2;
    // counted from the old row 1 it would reach -12.
    ClickHeading(list, 0);
    EXPECT_TRUE(selects(WXK_UP, "30"));
    ClickHeading(list, 2);

    // The text is a regular expression that ignores case: ^(z|OW) finds Zeta 1 and own.smf, but
    // not Old Delta. A lone [ is no valid expression and is looked for as it stands, which finds
    // Delta [v2].smf.
    const std::pair<const char*, Texts> names[] = {
        {"DELTA", {"-5", "30"}}, {"^(z|OW)", {"-12", "7"}}, {"[", {"-5"}}, {"", {"-12", "-5", "30", "7"}}};
    for (const auto& [text, expected] : names)
    {
        FindControl<wxTextCtrl>(*dialog).SetValue(text);
        EXPECT_TRUE(WaitUntil([&] { return hashes() == expected; })) << text;
    }
    // The player has got one elsewhere since the tracker has told of it.
    content.Write("mods/old/item.lua", "return { name = 'Old Delta', checksum = 30 }");
    ui().ReloadGarvik();
    wxCheckBox& hide_stored = FindControl<wxCheckBox>(*dialog);
    hide_stored.SetValue(true);
    // Setting a check box or a choice from code sends no event, so Operate has to follow. SetValue
    // on a text field does send one.
    Operate(hide_stored, wxEVT_CHECKBOX);
    EXPECT_EQ(hashes(), (Texts{"-12", "-5"}));
    wxChoice& type = FindControl<wxChoice>(*dialog);
    type.SetSelection(1);
    Operate(type, wxEVT_CHOICE);
    EXPECT_TRUE(ShownText().Contains("1 files displayed"));

    list.SelectAll();
    Click(FindControl<wxButton>(*dialog, "Download selected"));
    EXPECT_EQ(StatusOf("-5"), queued);

    // It outlives its table, and is closed while its filter waits.
    torrent().RemoveTorrentByHash("-5");
    torrent().DisconnectFromTracker();
    EXPECT_EQ(ResumeList(), Hashes{});
    // The table has lost its rows with the connection, but the window still shows -5, and the
    // request goes to the resume list instead.
    Click(FindControl<wxButton>(*dialog, "Download selected"));
    EXPECT_EQ(ResumeList(), Hashes{"-5"});
    Operate(hide_stored, wxEVT_CHECKBOX);
    FindControl<wxTextCtrl>(*dialog).SetValue("x");
    dialog->Close();
    EXPECT_TRUE(WaitUntil([&] { return !dialog; }));
}

TEST_F(DownloadWindowsTest, TheOptionsAreStoredAsNumbersAndMoveThePort)
{
    Configure("/Torrent/SuspendMode", "5");
    Connect();
    auto* panel = new TorrentOptionsPanel(&ui().GetMainWindow(), ui());
    const std::vector<wxTextCtrl*> fields = FindControls<wxTextCtrl>(*panel);
    // A port that was free a moment ago.
    const int port = LobbyPeer().Port();
    const wxString typed[] = {"12abc", "none", " -5", "99999999999", std::to_string(port), "40"};
    for (size_t i = 0; i < fields.size(); ++i)
        fields[i]->SetValue(typed[i]);
    wxCommandEvent event;
    panel->OnApply(event);

    Settings& stored = settings();
    // 12abc gives its leading number 12, none gives 0, and 99999999999 is held at the largest int,
    // 2147483647. The suspend mode configured as 5 is stored as 1.
    EXPECT_EQ((std::vector{stored.GetTorrentThrottledUploadRate(), stored.GetTorrentThrottledDownloadRate(),
                           stored.GetTorrentUploadRate(), stored.GetTorrentDownloadRate(), stored.GetTorrentPort(),
                           stored.GetTorrentMaxConnections(), stored.GetTorrentAutoStartMode(),
                           stored.GetTorrentSuspendMode()}),
              (std::vector{12, 0, -5, 2147483647, port, 40, 2, 1}));
    // close returns 0 only for an open descriptor, so this holds once something listens on the new
    // port.
    EXPECT_TRUE(WaitUntil([&] { return close(ConnectToHost("127.0.0.1", port, 1)) == 0; }));

    stored.SetTorrentAutoStartMode(7);
    panel->OnRestore(event);
    EXPECT_EQ(fields[0]->GetValue(), "12");
    panel->OnApply(event);
    EXPECT_EQ(stored.GetTorrentAutoStartMode(), 0);
}
