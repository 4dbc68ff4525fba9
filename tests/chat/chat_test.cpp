#include "chat/chat_output.h"
#include "chat/chat_panel.h"
#include "chat/chat_panel_ids.h"
#include "support/program_test.h"
#include "ui/ui.h"

#include <wx/regex.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

namespace
{
/// A person in front of the chat: he reads and types.
class ChatTest : public ProgramTest
{
protected:
    /// What the page shows, without the times.
    static wxString Read(const wxString& channel = "main")
    {
        LetEventsRun(150);
        ChatPanel* panel = ui().GetChannelChatPanel(channel);
        wxString text = static_cast<ChatOutput*>(panel->FindWindow(ID_OUTPUT))->GetText();
        wxRegEx("\\[[0-9:]*\\] ").ReplaceAll(&text, "");
        return text;
    }

    static void Type(const wxString& text, const wxString& channel = "main")
    {
        ChatPanel* panel = ui().GetChannelChatPanel(channel);
        panel->FocusInputBox();
        LetEventsRun(30);
        wxUIActionSimulator().Text(text);
        wxUIActionSimulator().Char(WXK_RETURN);
        LetEventsRun(30);
    }
};
} // namespace

TEST_F(ChatTest, TalksInAChannel)
{
    LogIn({"ADDUSER bob DE 3000", "JOIN main", "CLIENTS main ann bob"});
    server->Send("SAID main bob hi there");
    server->Send("SAIDEX main bob waves");
    server->Send("CHANNELTOPIC main bob 1000 Be kind\\n\\nalways  ");
    EXPECT_EQ(Read(), "<bob> hi there\n"
                      "* bob waves\n"
                      "** Channel topic:\n"
                      "Be kind\n"
                      "always\n"
                      "** Set by bob");

    Type("hello bob");
    EXPECT_EQ(server->WaitForLine("SAY"), "SAY main hello bob");
}
