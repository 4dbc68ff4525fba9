/*
 * Checks that edits on the chat options page stay in its controls until they are applied. The test
 * finds the controls by what they show, edits them, restores them, then edits them again and
 * applies. Only the last step may reach the settings and the look that open chats use.
 */
#include "chat/chat_options_tab.h"

#include "chat/chat_look.h"
#include "controls/color_button.h"
#include "settings/settings.h"

#include "support/window_test.h"

#include <wx/checkbox.h>
#include <wx/textctrl.h>

namespace
{

class ChatOptions : public WindowTest
{
protected:
    // Searches depth first for a control of the type that also meets the condition. Without a
    // parent it starts at the page; the recursion passes each child as the new parent. Null means
    // no match.
    template <class Control, class Condition>
    Control* Find(const Condition& condition, wxWindow* parent = nullptr)
    {
        for (wxWindow* child : (parent ? parent : page)->GetChildren())
        {
            if (auto* control = dynamic_cast<Control*>(child); control && condition(*control))
                return control;
            if (auto* control = Find<Control>(condition, child))
                return control;
        }
        return nullptr;
    }

    ChatOptionsTab* page = new ChatOptionsTab(frame);
    wxCommandEvent event;
};

} // namespace

TEST_F(ChatOptions, AreStoredWhenTheyAreApplied)
{
    // The button is recognised by its initial red, so it has to be found before the colour is
    // changed.
    auto* highlight = Find<ColorButton>([](ColorButton& button) { return button.GetColor() == wxColour("#FF0000"); });
    auto* logs = Find<wxCheckBox>([](wxCheckBox& box) { return box.GetLabel() == "Save chat logs"; });
    auto* words = Find<wxTextCtrl>([](wxTextCtrl& text) { return text.IsEditable(); });
    ASSERT_TRUE(highlight && logs && words);
    EXPECT_FALSE(logs->GetValue());

    highlight->SetColor(wxColour(1, 2, 3));
    logs->SetValue(true);
    words->SetValue("ann ; bob");
    EXPECT_EQ(settings().GetHighlightedWords(), "");
    // Restoring brings back the values from before the edits.
    page->OnRestore(event);
    EXPECT_EQ(highlight->GetColor(), wxColour("#FF0000"));
    EXPECT_FALSE(logs->GetValue());
    EXPECT_EQ(words->GetValue(), "");

    // The edits are made again because restoring has just undone them, and applying would have
    // nothing new to store.
    highlight->SetColor(wxColour(1, 2, 3));
    logs->SetValue(true);
    words->SetValue("ann ; bob");
    page->OnApply(event);
    EXPECT_EQ(settings().GetChatColourHighlight(), wxColour(1, 2, 3));
    EXPECT_TRUE(settings().GetChatLogEnable());
    EXPECT_EQ(settings().GetHighlightedWords(), "ann ; bob");
    EXPECT_EQ(chatlook().highlight, wxColour(1, 2, 3)) << "open chats see it at once";
}
