#pragma once

#include "base/pointee_iterator.h"

#include <map>

class Battle;

/// The open battles by id. The server's model creates and deletes them.
class BattleList
{
public:
    void AddBattle(Battle& battle);
    /// How many entries were removed: 1 or 0.
    int RemoveBattle(unsigned battle_id);

    auto begin() const { return PointeeIterator(m_battles.begin()); }
    auto end() const { return PointeeIterator(m_battles.end()); }

private:
    friend class BattleList_Iter;
    std::map<unsigned, Battle*> m_battles;
};

/// Finds battles by id, and walks through them in the order of their ids while some are removed. There is one position
/// for everyone: a walk ends before another begins. Who only looks walks the `BattleList` itself.
class BattleList_Iter
{
public:
    explicit BattleList_Iter(BattleList* list);

    int GetNumBattles() const;
    bool BattleExists(unsigned battle_id) const;
    Battle& GetBattle(unsigned battle_id) const;

    void IteratorBegin();
    bool EOL() const;
    /// Null at the end. Removing the battle that it returned last does not disturb the walk.
    Battle* GetNextBattle();

private:
    BattleList* m_list;
    std::map<unsigned, Battle*>::iterator m_position;
};
