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
// Since the last click:
bool is_opened_by_key = false;
bool is_led_by_keys = false; ///< or opened by one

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
    is_opened_by_key |= IsFromKey();
    is_led_by_keys |= is_opened_by_key;
    CallGtk("g_signal_chain_from_overridden_handler", menu);
}

bool MovesInMenu(unsigned key)
{
    // By their X names.
    constexpr unsigned home = 0xff50;
    constexpr unsigned end = 0xff57;
    constexpr unsigned pad_home = 0xff95;
    constexpr unsigned pad_end = 0xff9c;
    return (key >= home && key <= end) || (key >= pad_home && key <= pad_end);
}

/// That of a text comes only when the clipboard's owner has answered.
bool OpensMenu(unsigned key)
{
    constexpr unsigned menu = 0xff67;
    constexpr unsigned f10 = 0xffc7;
    return key == menu || key == f10;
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
    const unsigned key = GetKeyName(event);
    is_opened_by_key |= OpensMenu(key);
    is_led_by_keys |= is_opened_by_key || MovesInMenu(key);
    const char32_t letter = GetWrittenLetter(event);
    // A blank or Return chooses what he has moved to. Other letters are for who works without a mouse.
    const bool is_for_menu = letter > ' ' ? is_opened_by_key : is_led_by_keys;
    if (!GetOpenMenu() || is_for_menu || !(letter || IsReturn(key)))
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

/// Called for every control, as long as it returns true.
int OnClick(void* /*hint*/, unsigned /*count*/, const void* /*values*/, void* /*data*/)
{
    is_opened_by_key = is_led_by_keys = false;
    return 1;
}
} // namespace

void LetWriterLeaveMenus()
{
    const auto type = CallGtk<size_t>("gtk_menu_get_type");
    CallGtk<void*>("g_type_class_ref", type); // it has no signals before
    CallGtk("g_signal_override_class_handler", "map", type, &OnOpen);
    CallGtk<unsigned>("gtk_key_snooper_install", &OnKey, nullptr);
    const auto click = CallGtk<unsigned>("g_signal_lookup", "button-press-event", type);
    CallGtk<unsigned long>("g_signal_add_emission_hook", click, 0u, &OnClick, nullptr, nullptr);
}

bool IsLedByKeys()
{
    return is_led_by_keys;
}

void CloseOpenMenu()
{
    if (void* const menu = GetOpenMenu())
        CallGtk("gtk_menu_shell_cancel", menu);
}
