#include "common/prompt_buttons.h"

#include "common/gtk.h"
#include "common/window_utils.h"

#include <cstdint>
#include <cstring>

namespace
{
/// When the last letter was pressed, by the display's clock; 0 when another key has come since.
uint32_t written_at = 0;
bool is_written_in_menu = false;
bool is_digit_written = false;
bool is_key_within_text = false;
bool is_key_after_word = false;

bool IsShortcut(void* event)
{
    constexpr unsigned control = 1u << 2;
    constexpr unsigned alt = 1u << 3;
    unsigned held = 0;
    CallGtk<int>("gdk_event_get_state", event, &held);
    return (held & (control | alt)) != 0;
}

/// Also the open list of most choices.
bool IsMenu(void* receiver)
{
    return receiver && CallGtk<int>("g_type_check_instance_is_a", receiver, CallGtk<size_t>("gtk_menu_shell_get_type"));
}

/// GTK shows each key here before any window gets it, the desktop's own boxes included.
int OnKey(void* receiver, void* event, void* /*data*/)
{
    constexpr int key_press = 8;
    constexpr uint32_t longest_pause = 1000;
    // By their X names.
    constexpr unsigned left_shift = 0xffe1;
    constexpr unsigned right_shift = 0xffe2;
    constexpr uint32_t delete_key = 0x7f;

    unsigned name = 0;
    CallGtk<int>("gdk_event_get_keyval", event, &name);
    if (CallGtk<int>("gdk_event_get_event_type", event) != key_press || name == left_shift || name == right_shift)
        return 0;
    const auto now = CallGtk<uint32_t>("gdk_event_get_time", event);
    const auto letter = CallGtk<uint32_t>("gdk_keyval_to_unicode", name);
    // A menu that is left open waits as long as he does, but its letter may have chosen the entry that has opened a
    // box.
    const bool goes_on = now - written_at < longest_pause || is_written_in_menu;
    is_key_within_text = written_at != 0 && goes_on && is_written_in_menu == IsMenu(receiver);
    is_key_after_word = is_key_within_text && !is_digit_written;
    const bool writes = (letter > ' ' && letter != delete_key) || (letter == ' ' && is_key_within_text);
    written_at = writes && !IsShortcut(event) ? now : 0;
    is_written_in_menu = IsMenu(receiver);
    is_digit_written =
        letter != 0 && letter < delete_key && std::strchr("0123456789+-.,", static_cast<int>(letter)) != nullptr;
    // Nor does it choose what lies below the mouse in a menu that was left open.
    return is_written_in_menu && is_key_within_text && (letter == ' ' || letter == '\r');
}

/// There Return ends the text, and is meant for the window's default button. A number ends with a digit.
bool IsInTextField(void* button)
{
    void* const focus = CallGtk<void*>("gtk_window_get_focus", CallGtk<void*>("gtk_widget_get_toplevel", button));
    const auto is_a = [focus](const char* type)
    { return CallGtk<int>("g_type_check_instance_is_a", focus, CallGtk<size_t>(type)) != 0; };
    if (!focus || (is_key_after_word && is_a("gtk_spin_button_get_type")))
        return false;
    return is_a("gtk_editable_get_type") || is_a("gtk_text_view_get_type");
}

void OnActivate(void* button)
{
    const bool is_meant = !IsKeyWithinText() || IsInTextField(button);
    // Return in a list of choices answers the dialog, and the toolkit presses its button all the same.
    if (is_meant && CallGtk<int>("gtk_widget_get_mapped", button))
        CallGtk("gtk_button_clicked", button);
}
} // namespace

bool IsKeyWithinText()
{
    // A click may follow it.
    return is_key_within_text && IsFromKey();
}

bool IsKeyAfterWord()
{
    return is_key_after_word && IsFromKey();
}

void LetKeysPressButtons()
{
    const auto type = CallGtk<size_t>("gtk_button_get_type");
    CallGtk<void*>("g_type_class_ref", type); // it has no signals before
    CallGtk("g_signal_override_class_handler", "activate", type, &OnActivate);
    CallGtk<unsigned>("gtk_key_snooper_install", &OnKey, nullptr);
}
