/*
 * Puts a status change into words; away is compared first, so it hides a simultaneous change of
 * in_game.
 */
#include "lobby/user_status.h"

#include <wx/intl.h>

wxString UserStatus::DescribeChange(const UserStatus& previous) const
{
    if (away != previous.away)
        return away ? _("away") : _("back");
    if (in_game != previous.in_game)
        return in_game ? _("ingame") : _("back from game");
    return "";
}
