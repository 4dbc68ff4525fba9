#include "common/page_wheel.h"

#include "common/gtk.h"

#include <wx/combo.h>

namespace
{
bool IsOfType(void* widget, const char* get_type)
{
    return CallGtk<int>("g_type_check_instance_is_a", widget, CallGtk<size_t>(get_type));
}

/// A page that has come to its end still does: the player's hand is in the middle of the same turn.
bool ScrollsUpAndDown(void* widget)
{
    if (!IsOfType(widget, "gtk_scrolled_window_get_type"))
        return false;
    void* const range = CallGtk<void*>("gtk_scrolled_window_get_vadjustment", widget);
    return CallGtk<double>("gtk_adjustment_get_upper", range) - CallGtk<double>("gtk_adjustment_get_lower", range) >
           CallGtk<double>("gtk_adjustment_get_page_size", range);
}

bool IsOnScrollingPage(void* widget)
{
    while ((widget = CallGtk<void*>("gtk_widget_get_parent", widget)))
        if (ScrollsUpAndDown(widget))
            return true;
    return false;
}

/// What it doesn't handle, GTK gives to the widget around it.
int OnWheelOverControl(void* /*control*/, void* /*event*/)
{
    return 0;
}

bool OnlyKeepsWheel(wxWindow& window)
{
    if (const auto* choice = dynamic_cast<wxComboCtrl*>(&window))
        return !choice->IsPopupShown();
    return IsOfType(window.GetHandle(), "gtk_scrolled_window_get_type") && !ScrollsUpAndDown(window.GetHandle());
}
} // namespace

void LetControlsPassWheel()
{
    for (const char* get_type : {"gtk_scale_get_type", "gtk_spin_button_get_type", "gtk_combo_box_get_type"})
    {
        const auto type = CallGtk<size_t>(get_type);
        CallGtk<void*>("g_type_class_ref", type); // it has no signals before
        CallGtk("g_signal_override_class_handler", "scroll-event", type, &OnWheelOverControl);
    }
}

bool PassWheelToPage(const wxMouseEvent& event)
{
    auto* const window = dynamic_cast<wxWindow*>(event.GetEventObject());
    if (event.GetWheelAxis() != wxMOUSE_WHEEL_VERTICAL || !window || !OnlyKeepsWheel(*window) ||
        !IsOnScrollingPage(window->GetHandle()))
        return false;
    void* const wheel = CallGtk<void*>("gtk_get_current_event");
    if (!wheel)
        return false;
    CallGtk("gtk_propagate_event", CallGtk<void*>("gtk_widget_get_parent", window->GetHandle()), wheel);
    CallGtk("gdk_event_free", wheel);
    return true;
}
