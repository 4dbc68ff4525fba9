#include "common/prompt_buttons.h"

#include "common/gtk.h"

#include <cstdint>

namespace
{
/// When the last letter was pressed, by the display's clock; 0 when another key has come since.
uint32_t written_at = 0;
bool is_key_within_text = false;

/// GTK shows each key here before any window gets it, the desktop's own boxes included.
int OnKey(void* /*window*/, void* event, void* /*data*/)
{
    constexpr int key_press = 8;
    constexpr uint32_t longest_pause = 1000;
    // By their X names.
    constexpr unsigned left_shift = 0xffe1;
    constexpr unsigned right_shift = 0xffe2;

    unsigned name = 0;
    CallGtk<int>("gdk_event_get_keyval", event, &name);
    if (CallGtk<int>("gdk_event_get_event_type", event) != key_press || name == left_shift || name == right_shift)
        return 0;
    const auto now = CallGtk<uint32_t>("gdk_event_get_time", event);
    const auto letter = CallGtk<uint32_t>("gdk_keyval_to_unicode", name);
    is_key_within_text = written_at != 0 && now - written_at < longest_pause;
    written_at = letter > ' ' || (letter == ' ' && is_key_within_text) ? now : 0;
    return 0;
}

void OnActivate(void* button)
{
    const bool is_meant = !is_key_within_text || !CallGtk<int>("gtk_widget_is_focus", button);
    // Return in a list of choices answers the dialog, and the toolkit presses its button all the same.
    if (is_meant && CallGtk<int>("gtk_widget_get_mapped", button))
        CallGtk("gtk_button_clicked", button);
}
} // namespace

void LetKeysPressButtons()
{
    const auto type = CallGtk<size_t>("gtk_button_get_type");
    CallGtk<void*>("g_type_class_ref", type); // it has no signals before
    CallGtk("g_signal_override_class_handler", "activate", type, &OnActivate);
    CallGtk<unsigned>("gtk_key_snooper_install", &OnKey, nullptr);
}
