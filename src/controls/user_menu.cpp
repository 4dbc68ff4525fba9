#include "controls/user_menu.h"

#include "base/checks.h"

namespace QN_GENERIC
{

UserGroupMenu::UserGroupMenu(wxEvtHandler& owner, const wxString&, long, const Handler&, const Handler&, Handler)
    : m_owner(owner)
{
    NotBuilt();
}

void UserGroupMenu::EnableItems(bool, const wxString&)
{
    NotBuilt();
}

wxString UserGroupMenu::GetGroupByEvtID(unsigned) const
{
    NotBuilt();
}

void CreateGroupForUser(const wxString&)
{
    NotBuilt();
}

} // namespace QN_GENERIC
