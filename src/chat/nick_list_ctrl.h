#pragma once

#include "controls/lists/custom_virt_list_ctrl.h"

class ChatPanel;
class User;
namespace QN_GENERIC
{
template <class T>
class UserMenu;
}

/// The users of a channel or a battle: status, flag, rank and nick. All nick lists share one sort order.
/// The users belong to the server; whoever fills the list takes them out before they go.
class NickListCtrl : public CustomVirtListCtrl<const User*>
{
public:
    /// The menu is shown for the selected user; null for none.
    NickListCtrl(wxWindow* parent, bool show_header, QN_GENERIC::UserMenu<ChatPanel>* popup, bool single_selection,
                 const wxString& name, bool highlight);

    virtual void AddUser(const User& user);
    void RemoveUser(const User& user);
    void UserUpdated(const User& user);
    void ClearUsers();

    long GetIndexFromData(const User* const& user) const override;
    void SetTipText(long row, const wxPoint& position) override;

    static int CompareUsers(const User* const& a, const User* const& b, int column, int direction);

private:
    wxString GetWholeText(long row, long column) const override;
    int OnGetItemImage(long row) const override;
    int OnGetItemColumnImage(long row, long column) const override;
    wxItemAttr* OnGetItemAttr(long row) const override;

    void OnResize(wxSizeEvent& event);
    void OnRowActivated(wxListEvent& event);
    void OnShowMenu(wxContextMenuEvent& event);

    QN_GENERIC::UserMenu<ChatPanel>* m_popup;
};
