/*
 * Reaches past wxWidgets to the GTK widgets beneath, so each function needs an object whose native
 * widget already exists.
 */
#include "moxwell/mainwindow/native_looks.h"

#include <gtk/gtk.h>
#include <wx/menuitem.h>
#include <wx/textctrl.h>
#include <wx/toplevel.h>

void MakeBold(wxMenuItem& item)
{
    const std::string markup = "<b>" + item.GetItemLabelText().utf8_string() + "</b>";
    // The markup goes straight to the label inside the menu item; wxWidgets keeps the plain
    // caption and knows nothing of the bold.
    gtk_label_set_markup(GTK_LABEL(gtk_bin_get_child(GTK_BIN(item.GetMenuItem()))), markup.c_str());
}

void SetHint(wxMenuItem& item, const char* hint)
{
    gtk_widget_set_tooltip_text(item.GetMenuItem(), hint);
}

void MakeInputLine(wxTextCtrl& box, int padding)
{
    // It scrolls without a bar.
    gtk_scrolled_window_set_policy(GTK_SCROLLED_WINDOW(box.GetHandle()), GTK_POLICY_EXTERNAL, GTK_POLICY_EXTERNAL);
    // The handle is the scrolled window; the margins belong to the text view inside it.
    for (const auto set_margin : {gtk_text_view_set_left_margin, gtk_text_view_set_right_margin,
                                  gtk_text_view_set_top_margin, gtk_text_view_set_bottom_margin})
        set_margin(GTK_TEXT_VIEW(box.GetConnectWidget()), padding);
}

void NeverTakeTheKeyboard(wxTopLevelWindow& window)
{
    gtk_window_set_accept_focus(GTK_WINDOW(window.GetHandle()), false);
}
