#include "common/next_window.h"

#include "common/early_keys.h"

#include <wx/dialog.h>
#include <wx/utils.h>
#include <wx/weakref.h>

#include <algorithm>
#include <cstdint>
#include <utility>

namespace
{
constexpr unsigned milliseconds_between_looks = 50;
constexpr int most_looks = 20;

/// There is one keyboard: who asks for it last gets it.
struct
{
    wxWeakRef<wxTopLevelWindow> window;
    wxWeakRef<wxDialog> before; ///< where the player was
    int looks_left = 0;
    bool gets_all_keys = false;
    EarlyKeys keys;
} next;

EarlyKeys kept_keys;

bool IsActive(const wxWindow& window)
{
    return CallGtk<int>("gtk_window_is_active", window.GetHandle()) != 0;
}

/// False when the player has gone to another program.
bool IsAnyActive()
{
    return std::any_of(wxTopLevelWindows.begin(), wxTopLevelWindows.end(),
                       [](const wxWindow* window) { return IsActive(*window); });
}

/// Without a parent a dialog stands above all windows of its program. With one it would pull that to the front, too,
/// over the window that the player is looking at. Only another question may come with it.
void DetachFromParent(void* modal_window)
{
    void* const below = CallGtk<void*>("gtk_window_get_transient_for", modal_window);
    if (below && !CallGtk<int>("gtk_window_is_active", below) && !CallGtk<int>("gtk_window_get_modal", below))
        CallGtk("gtk_window_set_transient_for", modal_window, nullptr);
}

bool HasAnotherDialogCome()
{
    const wxDialog* const dialog = FindActiveDialog();
    return dialog && dialog != next.before;
}

void HandOverKeys()
{
    next.gets_all_keys = false;
    EarlyKeys keys = std::exchange(next.keys, {});
    if (next.window)
        keys.GiveTo(*next.window);
}

/// GTK calls it again as long as it gives 1.
int Look(void*)
{
    const wxTopLevelWindow* const window = next.window;
    const bool goes_on = window && window->IsShown() && !IsActive(*window) && !HasAnotherDialogCome();
    if (goes_on && --next.looks_left > 0)
    {
        if (IsAnyActive() && CallGtk<int>("gtk_widget_get_mapped", window->GetHandle()))
            PresentNow(window->GetHandle());
        return 1;
    }
    next.looks_left = 0;
    HandOverKeys();
    return 0;
}

/// Marks a dialog that keeps keys for the next window.
const char* const keeps_keys = "keeps-keys";

/// When a dialog closes, the desktop needs a moment to lead the keyboard elsewhere, and GTK drops what still comes for
/// the hidden window. Now the next one gets it, or a dialog that keeps it. For any other it isn't meant: a second
/// Return would answer a question that has just opened.
int OnAnyKey(void* receiver, void* event, void* /*data*/)
{
    void* const surface = CallGtk<void*>("gdk_event_get_window", event);
    if (!surface || CallGtk<int>("gdk_window_is_viewable", surface))
        return 0;
    void* window = CallGtk<void*>("gtk_widget_get_toplevel", receiver);
    if (next.window && next.gets_all_keys)
        window = next.window->GetHandle();
    else if (!CallGtk<void*>("g_object_get_data", window, keeps_keys))
        return 0;
    void* const shown_surface = CallGtk<void*>("gtk_widget_get_window", window);
    if (!shown_surface || !CallGtk<int>("gdk_window_is_viewable", shown_surface))
        return 0;
    SetSurface(event, shown_surface);
    // Not by way of the hidden one: when nothing in it has the keyboard, nobody hears of the key.
    CallGtk("gtk_main_do_event", event);
    return 1;
}
} // namespace

wxDialog* FindActiveDialog()
{
    for (wxWindow* window : wxTopLevelWindows)
        if (auto* dialog = dynamic_cast<wxDialog*>(window); dialog && dialog->IsShown() && dialog->IsActive())
            return dialog;
    return nullptr;
}

void PresentNow(void* window)
{
    if (wxGetDisplayInfo().type != wxDisplayX11)
        return CallGtk("gtk_window_present", window);
    if (CallGtk<int>("gtk_window_get_modal", window))
        DetachFromParent(window);
    void* const surface = CallGtk<void*>("gtk_widget_get_window", window);
    const auto now = CallGtk<uint32_t>("gdk_x11_get_server_time", surface);
    // Or GNOME would put what opens next, with the time of the player's last click, behind this window.
    CallGtk("gdk_x11_window_set_user_time", surface, now);
    CallGtk("gtk_window_present_with_time", window, now);
}

void SeeToKeyboardOf(wxTopLevelWindow& window)
{
    HandOverKeys();
    next.window = &window;
    next.before = FindActiveDialog();
    if (next.looks_left > 0 || CallGtk<unsigned>("g_timeout_add", milliseconds_between_looks, &Look, nullptr) != 0)
        next.looks_left = most_looks;
}

void GoOnIn(wxTopLevelWindow& window)
{
    PresentNow(window.GetHandle());
    SeeToKeyboardOf(window);
}

void KeepForNextWindow(wxDialog& dialog, const std::function<bool()>& is_waiting)
{
    CallGtk("g_object_set_data", dialog.GetHandle(), keeps_keys, dialog.GetHandle());
    dialog.Bind(wxEVT_CHAR_HOOK,
                [is_waiting](wxKeyEvent& key)
                {
                    key.Skip(key.GetKeyCode() == WXK_ESCAPE || !is_waiting());
                    if (!key.GetSkipped())
                        kept_keys.Keep(key);
                });
}

void LeadKeysFromHiddenWindows()
{
    CallGtk<unsigned>("gtk_key_snooper_install", &OnAnyKey, nullptr);
}

void ForgetKeptKeys()
{
    kept_keys.Forget();
    next.keys.Forget();
}

void GoOnWritingIn(wxTopLevelWindow& window)
{
    SeeToKeyboardOf(window);
    next.keys = std::exchange(kept_keys, {});
    next.gets_all_keys = next.looks_left > 0;
}

bool TakeForNextWindow(const wxKeyEvent& key)
{
    if (next.gets_all_keys)
        next.keys.Keep(key);
    return next.gets_all_keys;
}
