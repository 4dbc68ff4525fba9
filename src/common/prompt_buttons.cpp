#include "common/prompt_buttons.h"

#include "common/gtk_event.h"
#include "common/window_utils.h"

#include <wx/listctrl.h>

#include <cstdint>
#include <string_view>

namespace
{
/// What the player has written since he last pressed another key. The letters themselves are nobody's business: it may
/// be a password.
struct WrittenText
{
    uint32_t last_letter_at = 0; ///< by the display's clock; 0 before the first
    bool has_word = false;       ///< more than a number
    void* unread_by = nullptr;   ///< has the keyboard, and no use for letters
};

WrittenText text;
bool is_key_within_text = false;
bool is_key_after_word = false;

bool IsOfType(void* widget, const char* get_type)
{
    return widget && CallGtk<int>("g_type_check_instance_is_a", widget, CallGtk<size_t>(get_type));
}

void* GetFocusIn(void* window)
{
    return CallGtk<void*>("gtk_window_get_focus", CallGtk<void*>("gtk_widget_get_toplevel", window));
}

bool IsTextField(void* widget)
{
    return IsOfType(widget, "gtk_editable_get_type") || IsOfType(widget, "gtk_text_view_get_type");
}

/// In a list whose entries begin with a text a letter leads to the next one.
bool FindsEntryByLetter(const wxWindow* focus)
{
    const auto* const list = dynamic_cast<const wxListCtrl*>(focus);
    return list && list->GetItemCount() > 0 && !list->GetItemText(0).empty();
}

bool IsPartOfNumber(char32_t letter)
{
    return std::u32string_view(U"0123456789+-.,%eE").find(letter) != std::u32string_view::npos;
}

/// GTK shows each key here before any window gets it, the desktop's own boxes included.
int OnKey(void* receiver, void* event, void* /*data*/)
{
    constexpr uint32_t longest_pause = 1000;
    // By their X names.
    constexpr unsigned left_shift = 0xffe1;
    constexpr unsigned right_shift = 0xffe2;

    const unsigned name = GetKeyName(event);
    if (name == 0 || name == left_shift || name == right_shift)
        return 0;
    const auto now = CallGtk<uint32_t>("gdk_event_get_time", event);
    const char32_t letter = GetWrittenLetter(event);
    void* const focus = GetFocusIn(receiver);
    const bool is_right_behind = text.last_letter_at != 0 && now - text.last_letter_at < longest_pause;
    // Where his letters do nothing he may take his time until he looks up. The second blank he means.
    is_key_within_text = is_right_behind || (focus && focus == text.unread_by);
    is_key_after_word = is_key_within_text && text.has_word;

    // Letters lead through a menu, and one of them may open a box.
    const bool is_in_menu = IsOfType(receiver, "gtk_menu_shell_get_type");
    if (!is_in_menu && (letter > ' ' || (letter == ' ' && is_right_behind)))
        text = {.last_letter_at = now,
                .has_word = is_key_after_word || !IsPartOfNumber(letter),
                .unread_by = IsTextField(focus) || FindsEntryByLetter(wxWindow::FindFocus()) ? nullptr : focus};
    else
        text = {};
    return 0;
}

/// What he has clicked there he may mean. Called for every control, as long as it returns true.
int OnClick(void* /*hint*/, unsigned /*count*/, const void* /*values*/, void* /*data*/)
{
    text.unread_by = nullptr;
    return 1;
}

/// There Return ends the text, and is meant for the window's default button. A number ends with a digit.
bool IsInTextField(void* button)
{
    void* const focus = GetFocusIn(button);
    return IsTextField(focus) && !(is_key_after_word && IsOfType(focus, "gtk_spin_button_get_type"));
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

void CountAsWithinText(void* event)
{
    text = {.last_letter_at = CallGtk<uint32_t>("gdk_event_get_time", event)};
}

void LetKeysPressButtons()
{
    const auto type = CallGtk<size_t>("gtk_button_get_type");
    CallGtk<void*>("g_type_class_ref", type); // it has no signals before
    CallGtk("g_signal_override_class_handler", "activate", type, &OnActivate);
    CallGtk<unsigned>("gtk_key_snooper_install", &OnKey, nullptr);
    const auto click = CallGtk<unsigned>("g_signal_lookup", "button-press-event", type);
    CallGtk<unsigned long>("g_signal_add_emission_hook", click, 0u, &OnClick, nullptr, nullptr);
}
