#pragma once

#include "controls/custom_virt_list_ctrl.h"

class ChatPanel;
class User;
namespace QN_GENERIC
{
template <class Owner>
class UserMenu;
}

/// The users of a channel or a battle: status, flag, rank and nick. All nick lists share one sort order.
class NickListCtrl : public CustomVirtListCtrl<const User*>
{
public:
    NickListCtrl(wxWindow* parent, bool show_header, QN_GENERIC::UserMenu<ChatPanel>* popup, bool single_selection,
                 const wxString& name, bool highlight);

    virtual void AddUser(const User& user);
    void RemoveUser(const User& user);
    void UserUpdated(const User& user);
    void ClearUsers();
};
