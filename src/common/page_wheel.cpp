#include "common/page_wheel.h"

#include <gtk/gtk.h>
#include <wx/combo.h>

namespace
{
/// A page that has come to its end still does: the player's hand is in the middle of the same turn.
bool ScrollsUpAndDown(GtkWidget* widget)
{
    if (!GTK_IS_SCROLLED_WINDOW(widget))
        return false;
    GtkAdjustment* const range = gtk_scrolled_window_get_vadjustment(GTK_SCROLLED_WINDOW(widget));
    return gtk_adjustment_get_upper(range) - gtk_adjustment_get_lower(range) > gtk_adjustment_get_page_size(range);
}

bool IsOnScrollingPage(GtkWidget* widget)
{
    while ((widget = gtk_widget_get_parent(widget)))
        if (ScrollsUpAndDown(widget))
            return true;
    return false;
}

bool OnlyKeepsWheel(wxWindow& window)
{
    if (const auto* choice = dynamic_cast<wxComboCtrl*>(&window))
        return !choice->IsPopupShown();
    return GTK_IS_SCROLLED_WINDOW(window.GetHandle()) && !ScrollsUpAndDown(window.GetHandle());
}
} // namespace

void LetControlsPassWheel()
{
    // What a widget doesn't handle, GTK gives to the one around it.
    for (const GType type : {GTK_TYPE_SCALE, GTK_TYPE_SPIN_BUTTON, GTK_TYPE_COMBO_BOX})
        GTK_WIDGET_CLASS(g_type_class_ref(type))->scroll_event = nullptr;
}

bool PassWheelToPage(const wxMouseEvent& event)
{
    auto* const window = dynamic_cast<wxWindow*>(event.GetEventObject());
    if (event.GetWheelAxis() != wxMOUSE_WHEEL_VERTICAL || !window || !OnlyKeepsWheel(*window) ||
        !IsOnScrollingPage(window->GetHandle()))
        return false;
    g_autoptr(GdkEvent) wheel = gtk_get_current_event();
    if (!wheel)
        return false;
    gtk_propagate_event(gtk_widget_get_parent(window->GetHandle()), wheel);
    return true;
}
