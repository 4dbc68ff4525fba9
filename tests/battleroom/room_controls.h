/*
 * Lets tests work the battle room through its controls, menus and dialogs rather than by calling
 * the battle's methods. RoomControl finds a window by its id; Press and Pick set its state and
 * send the event a user's click would cause. Rows are reached through FindRow and ClickList, and
 * menus through a MenuUser that must be in place before they open. Agree answers the dialogs met
 * on the way.
 */
#pragma once

#include "battleroom/battle_room_tab.h"
#include "battleroom/battleroom_list_ctrl.h"
#include "chat/chat_panel.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "support/answers.h"
#include "support/controls.h"
#include "support/menu_user.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/choicdlg.h>
#include <wx/colordlg.h>
#include <wx/combobox.h>
#include <wx/spinctrl.h>
#include <wx/textdlg.h>
#include <wx/tglbtn.h>

/// The player's hand in the battle room.
namespace hand
{
inline MainJoinBattleTab& Multiplayer()
{
    return ui().GetMainWindow().GetJoinTab();
}

inline BattleRoomTab& RoomPage()
{
    return Multiplayer().GetBattleRoomTab();
}

inline BattleroomListCtrl& Members()
{
    return FindControl<BattleroomListCtrl>(RoomPage());
}

template <typename Control = wxWindow>
Control& RoomControl(BattleRoomTab::Id id)
{
    // The list and the chat have some of the same ids.
    std::vector<Control*> controls = FindControls<Control>(RoomPage());
    // Only a window with this id outside the member list and the chat is left; with none, at(0)
    // throws.
    std::erase_if(controls,
                  [id](Control* control)
                  {
                      return control->GetId() != id || Members().IsDescendant(control) ||
                             RoomPage().GetChatPanel().IsDescendant(control);
                  });
    return *controls.at(0);
}

/// A button, a toggle or a check box.
inline void Press(BattleRoomTab::Id id)
{
    wxWindow& control = RoomControl(id);
    if (auto* box = dynamic_cast<wxCheckBox*>(&control))
        return Click(*box);
    auto* toggle = dynamic_cast<wxToggleButton*>(&control);
    // SetValue sends no event, so the state is turned over first and a handler called by Operate
    // already reads the new one.
    if (toggle)
        toggle->SetValue(!toggle->GetValue());
    Operate(control, toggle ? wxEVT_TOGGLEBUTTON : wxEVT_BUTTON);
}

inline void Pick(BattleRoomTab::Id id, const wxString& text)
{
    wxWindow& choice = RoomControl(id);
    // A text that is not among the entries changes nothing and sends no event.
    if (dynamic_cast<wxItemContainer&>(choice).SetStringSelection(text))
        Operate(choice, wxEVT_COMBOBOX);
}

inline void ClickList(wxListCtrl& list, wxEventType type, long row, int column = 0)
{
    wxListEvent event(type, list.GetId());
    event.SetEventObject(&list);
    event.SetIndex(row);
    event.SetColumn(column);
    list.ProcessWindowEvent(event);
}

/// The first row whose text in this column begins so; -1 without one.
inline long FindRow(const wxListCtrl& list, int column, const wxString& beginning)
{
    for (long row = 0; row < list.GetItemCount(); ++row)
        if (list.GetItemText(row, column).StartsWith(beginning))
            return row;
    return -1;
}

inline void ActivateOption(const wxString& name)
{
    auto& list = RoomControl<wxListCtrl>(BattleRoomTab::OptionListId);
    ClickList(list, wxEVT_LIST_ITEM_ACTIVATED, FindRow(list, 0, name));
}

/// Unless it is disabled.
inline void Choose(wxMenu& menu, int id)
{
    wxMenuItem* item = menu.FindItem(id);
    if (!item || !item->IsEnabled())
        return;
    // A check item is turned over before its event goes out: one that was off sends 1, one that
    // was on sends 0, and a plain item sends -1. FindItem also searches submenus, so the item's
    // own menu does the sending.
    if (item->IsCheckable())
        item->Toggle();
    item->GetMenu()->SendEvent(id, item->IsCheckable() ? item->IsChecked() : -1);
}

inline void RightClickMember(const wxString& nick)
{
    ClickList(Members(), wxEVT_LIST_ITEM_RIGHT_CLICK, FindRow(Members(), BattleroomListCtrl::ColumnNick, nick));
}

inline void ChooseForMember(const wxString& nick, int id)
{
    // ClickList runs the handlers before it returns, so the menu's user must exist before the
    // right click.
    const MenuUser user([id](wxMenu& menu) { Choose(menu, id); });
    RightClickMember(nick);
}

inline void ManagePlayers(BattleRoomTab::Id id)
{
    const MenuUser user([id](wxMenu& menu) { Choose(menu, id); });
    Press(BattleRoomTab::ManagePlayersId);
}

/// For `Answers`: blue, the name "Mine", the number 25, the first entry of a list, a switch turned over, and "Yes".
inline int Agree(wxDialog& dialog)
{
    if (auto* colours = dynamic_cast<wxColourDialog*>(&dialog))
        Answers::Choose(*colours, *wxBLUE);
    if (auto* entry = dynamic_cast<wxTextEntryDialog*>(&dialog))
    {
        entry->SetValue("Mine");
        return wxID_OK;
    }
    for (wxSpinCtrl* number : FindControls<wxSpinCtrl>(dialog))
        number->SetValue(25);
    for (wxCheckBox* box : FindControls<wxCheckBox>(dialog))
        Click(*box);
    wxWindow* ok = dialog.FindWindow(wxID_OK);
    if (!ok)
        return dialog.FindWindow(wxID_YES) ? wxID_YES : wxID_OK;
    // The press is only queued and comes after this function has returned wxID_NONE. A disabled OK
    // is answered with wxID_CANCEL instead.
    ok->CallAfter([ok] { Operate(*ok, wxEVT_BUTTON); });
    return ok->IsEnabled() ? wxID_NONE : wxID_CANCEL;
}
} // namespace hand
