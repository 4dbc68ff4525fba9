#include "common/open_menu.h"

#include "common/gtk_event.h"
#include "common/prompt_buttons.h"
#include "common/window_utils.h"

#include <wx/toplevel.h>
#include <wx/weakref.h>

#include <algorithm>

namespace
{
wxWeakRef<wxWindow> window_below;
bool is_led_by_keys = false;

void* GetOpenMenu()
{
    void* const grabbing = CallGtk<void*>("gtk_grab_get_current");
    const bool is_menu =
        grabbing && CallGtk<int>("g_type_check_instance_is_a", grabbing, CallGtk<size_t>("gtk_menu_shell_get_type"));
    return is_menu ? grabbing : nullptr;
}

void OnOpen(void* menu)
{
    const auto active = std::find_if(wxTopLevelWindows.begin(), wxTopLevelWindows.end(),
                                     [](const wxWindow* window)
                                     { return CallGtk<int>("gtk_window_is_active", window->GetHandle()) != 0; });
    // None is while a menu is open: this one lies within it.
    if (active != wxTopLevelWindows.end())
        window_below = *active;
    is_led_by_keys = IsFromKey();
    CallGtk("g_signal_chain_from_overridden_handler", menu);
}

bool MovesInMenu(unsigned key)
{
    // By their X names.
    constexpr unsigned home = 0xff50;
    constexpr unsigned end = 0xff57;
    return key >= home && key <= end;
}

bool IsReturn(unsigned key)
{
    constexpr unsigned main_return = 0xff0d;
    constexpr unsigned pad_return = 0xff8d;
    return key == main_return || key == pad_return;
}

/// GTK shows each key here before any window gets it. Returns 1 for one that is done with.
int OnKey(void* /*receiver*/, void* event, void* /*data*/)
{
    if (!GetOpenMenu())
        return 0;
    const unsigned key = GetKeyName(event);
    is_led_by_keys |= MovesInMenu(key);
    if (is_led_by_keys || !(GetWrittenLetter(event) || IsReturn(key)))
        return 0;
    CloseOpenMenu();
    CountAsWithinText(event);
    if (window_below && !GetOpenMenu())
    {
        SetSurface(event, CallGtk<void*>("gtk_widget_get_window", window_below->GetHandle()));
        CallGtk("gtk_main_do_event", event);
    }
    return 1;
}
} // namespace

void LetWriterLeaveMenus()
{
    const auto type = CallGtk<size_t>("gtk_menu_get_type");
    CallGtk<void*>("g_type_class_ref", type); // it has no signals before
    CallGtk("g_signal_override_class_handler", "map", type, &OnOpen);
    CallGtk<unsigned>("gtk_key_snooper_install", &OnKey, nullptr);
}

void CloseOpenMenu()
{
    if (void* const menu = GetOpenMenu())
        CallGtk("gtk_menu_shell_cancel", menu);
}
