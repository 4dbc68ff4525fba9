/*
 * Makes the popup menu of the chat tabs and carries out its items. The menu's `OnChange` notes the
 * caption of the active tab and sets up the items for it. Each click then works from that caption
 * and not from the tab that is active by then.
 */
#include "moxwell/chat/chat_menu.h"

#include "base/process.h"
#include "moxwell/chat/log_stream.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/menus.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/perform_form.h"

#include <wx/listbox.h>

namespace
{

/// Of the tab on which the menu opened: the server may turn the page, or close it, while the menu is open.
wxString menu_caption;

// Looked up anew for each click. The callers check for null, so a click for a tab that has gone
// does nothing.
TMyTabSheet* MenuTab()
{
    return MainForm->FindTab(menu_caption);
}

} // namespace

wxMenu* NewChatMenu(TMainForm& form)
{
    wxMenu* menu = NewPopupMenu(&form, "RichEditPopupMenu");
    AddMenuItem(menu, "Copy1", "Copy", [&form] { form.Copy1Click(); });
    AddMenuItem(menu, "Clearwindow1", "Clear window", [&form] { form.Clearwindow1Click(); });
    wxMenuItem* open_logs = AddMenuItem(menu, "OpenLogs1", "Open logs", [&form] { form.OpenLogs1Click(); });
    wxMenuItem* scroll = AddMenuItem(
        menu, "AutoScroll1", "Auto Scroll", [&form] { form.AutoScroll1Click(); }, wxITEM_CHECK);
    wxMenuItem* join = AddMenuItem(
        menu, "AutoJoin1", "Auto Join", [&form] { form.AutoJoin1Click(); }, wxITEM_CHECK);

    // The item pointers are captured as copies, since these locals end with the function.
    ComponentOf(menu).OnChange = [=, &form]
    {
        const TMyTabSheet& tab = form.ActiveTab();
        menu_caption = tab.Caption;
        SetVisible(open_logs, tab.LogStream != nullptr);
        SetVisible(scroll, TMainForm::WineMode);
        scroll->Check(tab.AutoScroll);
        SetVisible(join, tab.IsChannel() && tab.Caption != "#main");
        // The mark comes from the list of commands itself, so it is right even when that list was
        // changed elsewhere.
        join->Check(PerformForm->FindJoin(tab.Caption) >= 0);
    };
    return menu;
}

void TMainForm::RichEditPopupMenuPopup()
{
    PrepareMenu(RichEditPopupMenu);
}

void TMainForm::Copy1Click()
{
    if (const TMyTabSheet* tab = MenuTab())
        tab->RichEdit->Copy();
}

void TMainForm::Clearwindow1Click()
{
    if (const TMyTabSheet* tab = MenuTab())
        tab->RichEdit->ClearLines();
}

void TMainForm::AutoScroll1Click()
{
    // Only the tab's setting changes here; the mark follows it when the menu is next prepared.
    if (TMyTabSheet* tab = MenuTab())
        tab->AutoScroll = !tab->AutoScroll;
}

void TMainForm::AutoJoin1Click()
{
    // Needs only the caption, so it works even if the channel's tab has been closed. For "#dev"
    // the first click adds "/j #dev", the next one removes it.
    if (!menu_caption.StartsWith("#"))
        return;
    if (const int index = PerformForm->FindJoin(menu_caption); index >= 0)
        PerformForm->CommandsListBox->Delete(index);
    else
        PerformForm->CommandsListBox->Append("/j " + menu_caption);
}

void TMainForm::OpenLogs1Click()
{
    const TMyTabSheet* tab = MenuTab();
    // The log may have ended since the item was made visible.
    if (!tab || !tab->LogStream)
        return;
    // Otherwise the newest lines could still be in the buffer and missing from the opened file.
    tab->LogStream->Flush();
    if (!StartDetachedProcess({"xdg-open", tab->LogFileName}))
        AddMainLog("Error: unable to access file: " + tab->LogFileName, Colors.Error);
}
