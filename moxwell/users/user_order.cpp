/*
 * Compares users by the chosen style and keeps the lists in that order. A full sort serves a
 * change of style, a merge serves newcomers, and a single move serves a user whose status has
 * changed. All of them use `CompareClients`, so a list sorted by one can be handed to another as
 * long as the style stays the same.
 */
#include "moxwell/users/user_order.h"

#include "base/algorithms.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

namespace
{

int CompareTexts(const wxString& a, const wxString& b)
{
    return CompareValues(a.compare(b), 0);
}

/// Who is free comes first, who plays last.
int Business(const TClient& client)
{
    // Free gives 0, in a battle 1, away 2, away in a battle 3, and in a game 4 whatever else is
    // true.
    return client.GetInGameStatus() ? 4 : 2 * client.GetAwayStatus() + client.InBattle;
}

int CompareGroups(const GroupPtr& a, const GroupPtr& b)
{
    // The names are swapped, so groups run from Z to A. Users without a group come after all
    // groups, and two of them are equal.
    return a && b ? CompareTexts(b->Name, a->Name) : CompareValues(!a, !b);
}

int CompareWithoutNames(const TClient& a, const TClient& b, int style)
{
    switch (style)
    {
    case UsersByStatus:
        return CompareValues(Business(a), Business(b));
    case UsersByRank:
        // Swapped operands put the higher rank first.
        return CompareValues(b.GetRank(), a.GetRank());
    case UsersByCountry:
        return CompareValues(a.CountryCode.CmpNoCase(b.CountryCode), 0);
    case UsersByGroup:
        return CompareGroups(a.GetGroup(), b.GetGroup());
    default:
        return 0;
    }
}

auto ComesBefore(int style)
{
    return [style](const ClientPtr& a, const ClientPtr& b) { return TMainForm::CompareClients(*a, *b, style) < 0; };
}

std::vector<std::span<ClientPtr>> SortedLists()
{
    std::vector<std::span<ClientPtr>> lists;
    if (CurrentPreferences.SortLocal)
        lists.push_back(AllClients.Order());
    // Only those with a place are given out; the newcomers behind them are sorted in when the
    // tab's order is next read.
    for (TMyTabSheet* tab : MainForm->Tabs())
        lists.push_back(tab->Clients.Placed());
    return lists;
}

} // namespace

int TMainForm::CompareClients(const TClient& a, const TClient& b, int style)
{
    // With everybody equal, the stable sort leaves the list as it is.
    if (style == UsersUnsorted)
        return 0;
    const int order = CompareWithoutNames(a, b, style);
    return order != 0 ? order : CompareTexts(a.LowerName, b.LowerName);
}

void TMainForm::SortClientsList(std::span<ClientPtr> list)
{
    std::ranges::stable_sort(list, ComesBefore(CurrentPreferences.SortStyle));
}

// Needs a list in which everybody else is in order. He moves back or forward by one rotation: in
// a, d, b, c the d has b behind it, so its place is looked for in b, c, and the result is a, b, c,
// d.
void TMainForm::SortClientInList(const TClient& client, std::span<ClientPtr> list, int style)
{
    // From the end, where the newcomers are.
    const auto found =
        std::find_if(list.rbegin(), list.rend(), [&](const ClientPtr& one) { return one.get() == &client; });
    if (found == list.rend())
        return;
    const auto next = found.base();
    const auto place = next - 1;
    const auto before = ComesBefore(style);
    if (next != list.end() && before(*next, *place))
        std::rotate(place, next, std::lower_bound(next, list.end(), *place, before));
    else if (place != list.begin() && before(*place, *(place - 1)))
        std::rotate(std::upper_bound(list.begin(), place, *place, before), place, next);
}

void TMainForm::ResortClientsLists()
{
    std::ranges::for_each(SortedLists(), SortClientsList);
    UpdateClientsListBox();
}

void TMainForm::SortClientInLists(const TClient& client)
{
    for (const std::span<ClientPtr> list : SortedLists())
        SortClientInList(client, list, CurrentPreferences.SortStyle);
    UpdateClientsListBox();
}

void SortInNewcomers(std::span<ClientPtr> list, size_t first_newcomer)
{
    TMainForm::SortClientsList(list.subspan(first_newcomer));
    // Both parts must be sorted by the style used here. Among equals, those who were there before
    // stay in front.
    std::inplace_merge(list.begin(), list.begin() + first_newcomer, list.end(),
                       ComesBefore(CurrentPreferences.SortStyle));
}

void KeepUserInOrder(const TClient& client)
{
    // A user's rank comes with his first status, when he has got his place already.
    const int style = CurrentPreferences.SortStyle;
    if (!MainForm->LoginInProgress && (style == UsersByStatus || style == UsersByRank))
        MainForm->SortClientInLists(client);
}
