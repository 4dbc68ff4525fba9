/*
 * Defines UserActions so that each of its methods, and the accessor useractions(), does nothing
 * but call NotBuilt(); only the constructor does not.
 */
#include "preferences/user_actions.h"
#include "base/checks.h"

UserActions::UserActions() {}
void UserActions::Init()
{
    NotBuilt();
}
// Like the others with a result, it has no return statement. NotBuilt() must therefore never come
// back, since running off the end of such a function is undefined behaviour.
bool UserActions::UserHasAction(int, const wxString&) const
{
    NotBuilt();
}
bool UserActions::IsKnown(const wxString&, bool) const
{
    NotBuilt();
}
wxString UserActions::GetGroupOfUser(const wxString&) const
{
    NotBuilt();
}
int UserActions::GetGroupAction(const wxString&) const
{
    NotBuilt();
}
wxArrayString UserActions::GetGroupNames() const
{
    NotBuilt();
}
wxColour UserActions::GetGroupColor(const wxString&) const
{
    NotBuilt();
}
void UserActions::AddGroup(const wxString&)
{
    NotBuilt();
}
void UserActions::DeleteGroup(const wxString&)
{
    NotBuilt();
}
void UserActions::SetGroupColor(const wxString&, const wxColour&)
{
    NotBuilt();
}
void UserActions::ChangeAction(const wxString&, int, bool)
{
    NotBuilt();
}
void UserActions::AddUserToGroup(const wxString&, const wxString&)
{
    NotBuilt();
}
void UserActions::RemoveUser(const wxString&)
{
    NotBuilt();
}
void UserActions::UpdateUI()
{
    NotBuilt();
}
UserActions& useractions()
{
    NotBuilt();
}
