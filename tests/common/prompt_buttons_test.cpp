#include "support/window_test.h"

#include <wx/button.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

TEST_F(WindowTest, AButtonUsesWhatStoodInTheFieldWhenReturnWasPressed)
{
    auto* field = new wxTextCtrl(frame, wxID_ANY, "");
    auto* button = new wxButton(frame, wxID_ANY, "Host", {100, 100});
    button->SetDefault();
    wxString used;
    button->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { used = field->GetValue(); });
    field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*field));
    wxUIActionSimulator player;
    player.Text("my game");
    player.Char(WXK_RETURN);
    player.Text("hello");
    EXPECT_TRUE(WaitUntil([&] { return field->GetValue() == "my gamehello"; }));
    EXPECT_EQ(used, "my game");
}
