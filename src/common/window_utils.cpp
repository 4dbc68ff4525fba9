/*
 * Helpers that work around the habits of wxWidgets and GTK with windows: their place and first
 * size, how dialogs close, keys, tooltips and the mark in the taskbar. Several only bind a handler
 * and do their work later, when the window is shown, hidden or activated, or a key is pressed.
 * What concerns open questions and the destruction of dialogs is passed on to `SteadyApp`.
 */
#include "common/window_utils.h"

#include "common/open_questions.h"
#include "common/steady_app.h"

#include <gtk/gtk.h>
#include <wx/bmpcbox.h>
#include <wx/dialog.h>
#include <wx/display.h>
#include <wx/tooltip.h>
#include <wx/utils.h>

#include <algorithm>

namespace
{
void EnableTooltipsIn(wxWindow& window, bool on)
{
    // The window keeps its tip, and only GTK's widget loses it.
    if (window.GetToolTip())
        window.GTKApplyToolTip(on ? window.GetToolTipText().utf8_str().data() : nullptr);
    // A dialog with a parent is among its children and also in `wxTopLevelWindows`, so it may be
    // visited twice, with the same result.
    for (wxWindow* child : window.GetChildren())
        EnableTooltipsIn(*child, on);
}

void MarkInTaskbar(const wxWindow& window, bool is_urgent)
{
    gtk_window_set_urgency_hint(GTK_WINDOW(window.GetHandle()), is_urgent);
}

void OnActivate(wxActivateEvent& event)
{
    event.Skip();
    if (event.GetActive())
        MarkInTaskbar(dynamic_cast<wxWindow&>(*event.GetEventObject()), false);
}
} // namespace

int FindScreen(const wxRect& place)
{
    // A window at x = -100 that is 400 wide has its top left corner on no screen, but its top
    // right one, at x = 299, is found.
    const int screen = wxDisplay::GetFromPoint(place.GetTopLeft());
    return screen == wxNOT_FOUND ? wxDisplay::GetFromPoint(place.GetTopRight()) : screen;
}

wxRect FitOnScreen(wxRect place)
{
    if (wxDisplay::GetFromPoint(place.GetBottomRight()) != wxNOT_FOUND)
        return place;
    // When neither upper corner is on a screen, -1 becomes 0, the first screen.
    const wxRect screen = wxDisplay(std::max(FindScreen(place), 0)).GetClientArea();
    // The size is cut before the place is clamped, or the upper limit could fall below the lower
    // one, which `std::clamp` doesn't allow. On an area of 1920 by 1080 at the origin, a window of
    // 800 by 600 at (1600, 900) keeps its size and moves to (1120, 480).
    place.width = std::min(place.width, screen.width);
    place.height = std::min(place.height, screen.height);
    place.x = std::clamp(place.x, screen.x, screen.x + screen.width - place.width);
    place.y = std::clamp(place.y, screen.y, screen.y + screen.height - place.height);
    return place;
}

void CentreWhenShown(wxTopLevelWindow& window)
{
    window.Centre();
    // wxWidgets forgets it while it asks the window manager for the size of the first frames, and would then ignore a
    // move to where it believes the window to be.
    window.Bind(wxEVT_SHOW,
                [&window, place = window.GetPosition()](wxShowEvent& event)
                {
                    event.Skip();
                    // This runs at every showing, so a window that was moved and hidden comes back
                    // to the place noted at the call.
                    if (!event.IsShown())
                        return;
                    window.Move(place + wxPoint(1, 1));
                    window.Move(place);
                });
}

void DestroyWhenHidden(wxDialog& dialog)
{
    dialog.Bind(wxEVT_SHOW,
                [&dialog](wxShowEvent& event)
                {
                    // The dialog is only queued here and still exists for the handlers that
                    // follow. It has to be created with `new`, as `Destroy` deletes it in the end.
                    if (!event.IsShown())
                        SteadyApp::DestroyAfterHandlers(dialog);
                    event.Skip();
                });
}

void CloseOnEscape(wxDialog& dialog)
{
    // Where there is no "Cancel", wxWidgets would press "Yes".
    dialog.SetEscapeId(wxID_CANCEL);
    dialog.Bind(wxEVT_CHAR_HOOK,
                [&dialog](wxKeyEvent& event)
                {
                    if (event.GetKeyCode() == WXK_ESCAPE)
                        dialog.Close();
                    else
                        event.Skip();
                });
}

void LetTabLeave(wxWindow& text)
{
    // Shift doesn't count as a modifier here, so Shift+Tab goes back. Ctrl+Tab, and keys that
    // don't navigate, still reach the control.
    text.Bind(wxEVT_KEY_DOWN,
              [&text](wxKeyEvent& event) { event.Skip(event.HasModifiers() || !text.HandleAsNavigationKey(event)); });
}

bool IsFromKey()
{
    // GTK hands out a copy, which `g_autoptr` frees, or null when no event is being handled.
    g_autoptr(GdkEvent) event = gtk_get_current_event();
    return event && event->type == GDK_KEY_PRESS;
}

wxDialog* FindOpenQuestion()
{
    return SteadyApp::Questions().GetNewest();
}

void ComeBeforeOpenQuestions(wxDialog& box)
{
    SteadyApp::Questions().PutNoticeAbove(box);
}

void AskForAttention(wxTopLevelWindow& window)
{
    // A window that is already active would get no activation to clear the mark.
    if (window.IsActive())
        return;
    MarkInTaskbar(window, true);
    // Keeps a single handler bound, however often attention is asked for.
    window.Unbind(wxEVT_ACTIVATE, OnActivate);
    window.Bind(wxEVT_ACTIVATE, OnActivate);
}

wxBitmapComboBox* NewPictureChoice(wxWindow* parent, wxWindowID id)
{
    const wxString text;
    return new wxBitmapComboBox(parent, id, "", wxDefaultPosition, wxDefaultSize, 1, &text, wxCB_READONLY);
}

void MakeRoomForAllChoices(wxDialog& dialog)
{
    // Each call adds the height again, so one call for a dialog is enough.
    SetFirstSize(dialog, dialog.GetSize() + dialog.FromDIP(wxSize(0, 40)));
}

void SetFirstSize(wxTopLevelWindow& window, const wxSize& size)
{
    window.SetSize(size);
    // On Wayland the first layout tells wxWidgets the size of the frame, and has to come before the window does.
    if (wxGetDisplayInfo().type != wxDisplayX11)
        return;
    // GTK would allocate the size only on showing; written now, it is there for whoever reads it
    // earlier.
    const GtkAllocation allocation{0, 0, size.x, size.y};
    gtk_widget_set_allocation(window.GetHandle(), &allocation);
}

void EnableTooltips(bool on)
{
    wxToolTip::Enable(on);
    for (wxWindow* window : wxTopLevelWindows)
        EnableTooltipsIn(*window, on);
}
