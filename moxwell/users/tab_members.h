#pragma once

#include <memory>
#include <span>
#include <unordered_set>
#include <vector>

class TClient;

/// The users of a chat tab. Newcomers wait at the end, and get their places together when the order is next read.
class TabMembers
{
public:
    using Member = std::shared_ptr<TClient>;

    bool IsEmpty() const { return m_members.empty(); }
    /// In the order that the player has chosen.
    const std::vector<Member>& InOrder() const;
    /// Those who have a place already, for sorting and rotating.
    std::span<Member> Placed() { return std::span(m_members).first(m_placed); }

    /// False when he is there already.
    bool Add(const Member& client);
    /// False when he isn't there.
    bool Remove(const TClient* client);
    void Clear();

private:
    mutable std::vector<Member> m_members;
    mutable size_t m_placed = 0;
    std::unordered_set<const TClient*> m_present;
};
