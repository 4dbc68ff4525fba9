#pragma once

#include <memory>
#include <span>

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

/// For a list that is in order up to its first newcomer.
void SortInNewcomers(std::span<std::shared_ptr<TClient>> list, size_t first_newcomer);

/// Moves a user whose status has changed to his place, where the order depends on the status.
void KeepUserInOrder(const TClient& client);
