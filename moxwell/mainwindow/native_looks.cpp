#include "moxwell/mainwindow/native_looks.h"

#include "common/gtk.h"

#include <wx/menuitem.h>
#include <wx/textctrl.h>
#include <wx/toplevel.h>

namespace
{

constexpr int scrolls_without_bar = 3; // GTK_POLICY_EXTERNAL

} // namespace

void MakeBold(wxMenuItem& item)
{
    const std::string markup = "<b>" + item.GetItemLabelText().utf8_string() + "</b>";
    CallGtk("gtk_label_set_markup", CallGtk<GtkWidget*>("gtk_bin_get_child", item.GetMenuItem()), markup.c_str());
}

void SetHint(wxMenuItem& item, const char* hint)
{
    CallGtk("gtk_widget_set_tooltip_text", item.GetMenuItem(), hint);
}

void MakeInputLine(wxTextCtrl& box, int padding)
{
    CallGtk("gtk_scrolled_window_set_policy", box.GetHandle(), scrolls_without_bar, scrolls_without_bar);
    for (const char* setter : {"gtk_text_view_set_left_margin", "gtk_text_view_set_right_margin",
                               "gtk_text_view_set_top_margin", "gtk_text_view_set_bottom_margin"})
        CallGtk(setter, box.GetConnectWidget(), padding);
}

void NeverTakeTheKeyboard(wxTopLevelWindow& window)
{
    CallGtk("gtk_window_set_accept_focus", window.GetHandle(), 0);
}
