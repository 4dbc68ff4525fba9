/*
 * Defines the icon lookups and the accessor icons() with NotBuilt() as their whole body: no image
 * is loaded and no index worked out here.
 */
#include "controls/icon_image_list.h"

#include "base/checks.h"

IconImageList::IconImageList()
{
    NotBuilt();
}

int IconImageList::GetUserStateIcon(const UserStatus&, bool) const
{
    NotBuilt();
}

int IconImageList::GetRankIcon(int, bool) const
{
    NotBuilt();
}

int IconImageList::GetHostIcon(bool) const
{
    NotBuilt();
}

int IconImageList::GetBattleStatusIcon(const IBattle&) const
{
    NotBuilt();
}

wxString IconImageList::GetBattleStatusText(const IBattle&) const
{
    NotBuilt();
}

int IconImageList::GetReadyIcon(bool, bool, int, bool)
{
    NotBuilt();
}

int IconImageList::GetFlagIcon(const wxString&) const
{
    NotBuilt();
}

void IconImageList::SetColourIcon(int, const wxColour&)
{
    NotBuilt();
}

int IconImageList::GetColourIcon(const UserBattleStatus&) const
{
    NotBuilt();
}

int IconImageList::GetSideIcon(const wxString&, int)
{
    NotBuilt();
}

// Promises a reference but has no object to return, so it relies on NotBuilt() not coming back.
IconImageList& icons()
{
    NotBuilt();
}
