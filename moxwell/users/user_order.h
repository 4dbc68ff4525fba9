#pragma once

/// The values of the preference "SortStyle", in the order of the sort menu.
enum UserOrder
{
    UsersUnsorted,
    UsersByName,
    UsersByStatus,
    UsersByRank,
    UsersByCountry,
    UsersByGroup,
};

class TClient;

/// Moves a user whose status has changed to his place, where the order depends on the status.
void KeepUserInOrder(const TClient& client);
