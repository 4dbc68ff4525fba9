/*
 * Types into a chat line and checks its history, its drafts, its focus handling and the completion
 * of words with Tab. The fixture plays the part of the chat window: its frame clears the line on
 * Enter, so the control must have stored the text by then. Completion draws on the names database,
 * which each test fills for itself.
 */
#include "controls/text_ctrl_hist.h"

#include "controls/text_completion_database.h"
#include "settings/settings.h"
#include "support/window_test.h"

#include <wx/sizer.h>
#include <wx/uiaction.h>

namespace
{

class ChatLine : public WindowTest
{
protected:
    ChatLine()
    {
        frame->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { line->Clear(); });
        line->SetFocus();
        WaitForKeyboard(*line);
    }

    wxString Press(int key)
    {
        wxUIActionSimulator().Char(key);
        LetEventsRun(30);
        return line->GetValue();
    }

    // Puts the cursor between the two parts, presses Tab and marks the new cursor position with a
    // bar, so "bo" becomes "Bob|".
    wxString Complete(const wxString& before, const wxString& after = wxEmptyString)
    {
        line->ChangeValue(before + after);
        line->SetInsertionPoint(before.length());
        const wxString text = Press(WXK_TAB);
        return text.Left(line->GetInsertionPoint()) + "|" + text.Mid(line->GetInsertionPoint());
    }

    // Declared before line, whose constructor takes it; members are built in this order.
    TextCompletionDatabase names;
    wxTextCtrlHist* line = new wxTextCtrlHist(names, frame, wxID_ANY, "", wxPoint(0, 0), wxSize(300, -1));
    wxTextCtrl* another_field = new wxTextCtrl(frame, wxID_ANY, "", wxPoint(0, 100));
};

} // namespace

TEST_F(ChatLine, RecallsTheLastLines)
{
    for (int i = 1; i <= 33; ++i)
    {
        line->ChangeValue(wxString() << i);
        EXPECT_EQ(Press(WXK_RETURN), "");
    }
    EXPECT_EQ(Press(WXK_UP), "33");
    EXPECT_EQ(Press(WXK_UP), "32");
    EXPECT_TRUE(line->HasFocus()) << "the keys go to the history alone";
    EXPECT_EQ(Press(WXK_DOWN), "33");
    EXPECT_EQ(Press(WXK_DOWN), "");
    // More presses than there are lines: the history stops at the oldest one kept, and of 33 lines
    // that is "2".
    for (int i = 0; i < 40; ++i)
        Press(WXK_UP);
    EXPECT_EQ(line->GetValue(), "2") << "32 lines are kept";
}

TEST_F(ChatLine, BringsBackWhatWasNotSent)
{
    for (const char* sent : {"hi", "gg"})
    {
        line->ChangeValue(sent);
        Press(WXK_RETURN);
    }
    line->ChangeValue("half a l");
    // The unsent draft becomes the newest entry while the player browses, with an empty line after
    // it. An edit to a recalled line also survives browsing. Sending "ggo" drops the draft and
    // leaves the original "gg" untouched.
    const std::pair<int, const char*> cases[] = {
        {WXK_UP, "gg"}, {WXK_DOWN, "half a l"}, {WXK_DOWN, ""},   {WXK_UP, "half a l"}, {WXK_UP, "gg"}, {'o', "ggo"},
        {WXK_UP, "hi"}, {WXK_DOWN, "ggo"},      {WXK_RETURN, ""}, {WXK_UP, "ggo"},      {WXK_UP, "gg"},
    };
    for (const auto& [key, text] : cases)
        EXPECT_EQ(Press(key), text);
}

TEST_F(ChatLine, KeepsADraftWhenThePlayerComesBack)
{
    line->ChangeValue("hello");
    line->SetInsertionPointEnd();
    // Moves the cursor to the start. If coming back selected the text or moved the cursor, the 'o'
    // would replace the draft or land elsewhere.
    Press(WXK_HOME);
    another_field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*another_field));
    line->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*line));
    EXPECT_EQ(Press('o'), "ohello");
}

TEST_F(ChatLine, LetsTheKeyboardOutWhenItIsEmpty)
{
    for (const int modifiers : {wxMOD_NONE, wxMOD_SHIFT})
    {
        line->SetFocus();
        ASSERT_TRUE(WaitForKeyboard(*line));
        wxUIActionSimulator().Char(WXK_TAB, modifiers);
        EXPECT_TRUE(WaitForKeyboard(*another_field)) << modifiers;
    }
}

TEST_F(ChatLine, CompletesNicks)
{
    for (const char* name : {"Alice", "Alina", "Bob", "[AB]xyz", "J\u00fcrg\u00c4"})
        names.AddMapping(wxString::FromUTF8(name), wxString::FromUTF8(name));
    names.AddMapping("brb", "be right back");
    // The first mapping of a word stays, so this one has no effect.
    names.AddMapping("brb", "never taken");

    // A match may lie inside a name and ignores case, also for letters such as ä, while brackets
    // are plain characters. "ali" fits both Alice and Alina and is left alone, as is a cursor with
    // no word right before it.
    const std::pair<const char*, const char*> cases[] = {
        {"bo", "Bob|"},
        {"hello OB", "hello Bob|"},
        {"[AB]x", "[AB]xyz|"},
        {"RGä", "JürgÄ|"},
        {"brb", "be right back|"},
        {"ali", "ali|"},
        {"nobody", "nobody|"},
        {"bo ", "bo |"},
    };
    for (const auto& [typed, completed] : cases)
        EXPECT_EQ(Complete(wxString::FromUTF8(typed)), wxString::FromUTF8(completed));
    EXPECT_EQ(Complete("hi bo", ", how are you?"), "hi Bob|, how are you?");

    // With this setting several matches no longer block the completion.
    settings().SetCompletionMethod(1);
    EXPECT_EQ(Complete("alic"), "Alice|");
    EXPECT_EQ(Complete("ali"), "Alice|") << "the nearest of several";
}
