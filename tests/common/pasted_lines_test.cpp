/*
 * Pastes text with line ends into several kinds of field, by call, by keyboard and by middle
 * click, and checks what each field makes of it. The fixture puts the fields on one frame, and
 * Paste carries a text through the clipboard into one of them and returns what stands there
 * afterwards. Line ends survive in a field of many lines and in one given to AcceptPastedLines.
 */
#include "common/pasted_lines.h"

#include "support/window_test.h"

#include <wx/clipbrd.h>
#include <wx/combobox.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

namespace
{
class PastedLinesTest : public WindowTest
{
protected:
    // The clipboard outlives a test, so it is emptied for the next one.
    ~PastedLinesTest() override { wxTheClipboard->Clear(); }

    static void Copy(const wxString& text)
    {
        const wxClipboardLocker clipboard;
        // The clipboard takes ownership of the data object, and the locker closes the clipboard
        // when the method returns.
        wxTheClipboard->SetData(new wxTextDataObject(text));
    }

    wxString Paste(const wxString& text, wxTextEntry& field)
    {
        Copy(text);
        field.ChangeValue("");
        field.Paste();
        LetEventsRun(20);
        return field.GetValue();
    }

    wxTextCtrl* password =
        new wxTextCtrl(frame, wxID_ANY, "", {10, 10}, wxDefaultSize, wxTE_PASSWORD | wxTE_PROCESS_ENTER);
    wxTextCtrl* chat_line = new wxTextCtrl(frame, wxID_ANY, "", {10, 60});
    wxTextCtrl* page = new wxTextCtrl(frame, wxID_ANY, "", {10, 110}, {200, 60}, wxTE_MULTILINE);
    wxComboBox* server = new wxComboBox(frame, wxID_ANY, "", {10, 180});
    wxSpinCtrl* port = new wxSpinCtrl(frame, wxID_ANY, "", {10, 230}, wxDefaultSize, 0, 0, 65535);
};
} // namespace

TEST_F(PastedLinesTest, AFieldOfOneLineTakesNone)
{
    // Line ends at either edge vanish, while a run of them inside becomes one space: "and\n\nplay"
    // gives "and play". Spaces that were copied stay.
    const std::pair<const char*, const char*> cases[] = {
        {"s3cret", "s3cret"},
        {"s3cret\n", "s3cret"},
        {"\r\ns3cret\r\n\r\n", "s3cret"},
        {"come\nand\n\nplay\n", "come and play"},
        {" half a word ", " half a word "},
        {"\n", ""},
    };
    for (const auto& [copied, pasted] : cases)
    {
        EXPECT_EQ(Paste(copied, *password), pasted) << copied;
        EXPECT_EQ(Paste(copied, *server), pasted) << copied;
    }
    AcceptPastedLines(*chat_line);
    EXPECT_EQ(Paste("one\ntwo\n", *chat_line), "one\ntwo\n");
    EXPECT_EQ(Paste("one\ntwo\n", *page), "one\ntwo\n");
}

TEST_F(PastedLinesTest, APortIsTakenWithItsLineEnd)
{
    Copy("8200\n");
    port->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*port));
    // Selects all that is in the field, so that the pasted number replaces it.
    port->SetSelection(-1, -1);
    wxUIActionSimulator().Char('V', wxMOD_CONTROL);
    EXPECT_TRUE(WaitUntil([&] { return port->GetValue() == 8200; })) << port->GetValue();
}

TEST_F(PastedLinesTest, NorWithTheMiddleButton)
{
    // Selected text becomes the X primary selection, which a middle click pastes; the clipboard
    // has no part in this.
    page->ChangeValue("\ns3cret\n");
    page->SelectAll();
    wxUIActionSimulator player;
    player.MouseMove(password->GetScreenPosition() + wxPoint(20, 10));
    player.MouseClick(wxMOUSE_BTN_MIDDLE);
    EXPECT_TRUE(WaitUntil([&] { return password->GetValue() == "s3cret"; })) << password->GetValue();
}

TEST_F(PastedLinesTest, APasswordThatWasStoredWithOneIsStillGood)
{
    password->ChangeValue("s3cret\n");
    EXPECT_EQ(password->GetValue(), "s3cret\n");
}
