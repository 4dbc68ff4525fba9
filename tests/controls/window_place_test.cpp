/*
 * Checks that a window with a WindowPlace reopens at the position and size it had when it was
 * destroyed, and what becomes of a stored place that the screen can't hold. The name given to a
 * frame decides which stored place it gets, so frames of one name share theirs. Each case lets
 * events run before it reads a rectangle, because the desktop places windows with a delay.
 */
#include "controls/window_place.h"

#include "settings/settings.h"
#include "support/window_test.h"

#include <wx/dialog.h>
#include <wx/filefn.h>
#include <wx/stdpaths.h>

#include <fstream>

namespace
{
struct PlacedFrame : wxFrame
{
    explicit PlacedFrame(wxWindow* parent, const wxString& name = "PLACED")
        : wxFrame(parent, wxID_ANY, "placed"), place(*this, name, wxSize(300, 200))
    {
    }

    // As a member it is built after the wxFrame and destroyed before it, so the window exists at
    // both moments.
    WindowPlace place;
};
} // namespace

TEST_F(WindowTest, AWindowOpensWhereItWasLeft)
{
    auto* first = new PlacedFrame(frame);
    first->Show();
    LetEventsRun(200);
    const wxRect middle = wxRect(first->GetSize()).CentreIn(frame->GetScreenRect());
    EXPECT_EQ(first->GetSize(), wxSize(300, 200));
    EXPECT_NEAR(first->GetPosition().x, middle.x, 2);
    EXPECT_NEAR(first->GetPosition().y, middle.y, 2);
    first->SetSize(120, 130, 400, 250);
    LetEventsRun(200);
    first->Destroy();
    LetEventsRun(50);

    // One that is never seen doesn't change the place.
    (new PlacedFrame(frame))->Destroy();
    LetEventsRun(50);

    auto* again = new PlacedFrame(frame);
    again->Show();
    LetEventsRun(200);
    EXPECT_EQ(again->GetRect(), wxRect(120, 130, 400, 250));

    auto* dialog = new wxDialog(again, wxID_ANY, "in front");
    dialog->Show();
    LetEventsRun(200);
    dialog->Hide();
    LetEventsRun(200);
    again->Raise();
    LetEventsRun(200);
    EXPECT_EQ(again->GetPosition(), wxPoint(120, 130)) << "a hidden dialog has no frame, but this window has";
}

TEST_F(WindowTest, AWindowOpensWhereAllOfItIsSeen)
{
    const wxString folder = wxStandardPaths::Get().GetUserDataDir();
    wxMkdir(folder);
    std::ofstream((folder + "/quennet.conf").utf8_string())
        << "[GUI/ScreenIsGone]\nleft=5000\ntop=100\n"
           "[GUI/Corner]\nleft=1200\ntop=960\n"
           "[GUI/TooLarge]\nleft=50\ntop=50\nwidth=1250\nheight=1100\n"
           "[GUI/UpperLeft]\nleft=0\ntop=0\n"
           "[GUI/BeyondTheLeft]\nleft=-100\ntop=100\n";
    // The desktop would choose the corner by itself.
    frame->SetSize(0, 0, 600, 400);
    const auto open = [this](const char* name)
    {
        auto* window = new PlacedFrame(frame, name);
        window->Show();
        LetEventsRun(200);
        return window->GetRect();
    };
    // The stored numbers count on this size: with the default 300x200, Corner would reach 1200 +
    // 300 = 1500 of 1280 and 960 + 200 = 1160 of 1024.
    ASSERT_EQ(wxGetDisplaySize(), wxSize(1280, 1024));
    for (const char* name : {"ScreenIsGone", "Corner", "TooLarge"})
        EXPECT_TRUE(wxGetClientDisplayRect().Contains(open(name))) << name;
    // Zero counts as a stored coordinate, and a place that begins left of the screen is kept.
    for (const auto& [name, place] : {std::pair("UpperLeft", wxPoint(0, 0)), {"BeyondTheLeft", wxPoint(-100, 100)}})
        EXPECT_EQ(open(name).GetPosition(), place) << name << ", as the player has left it";
}
