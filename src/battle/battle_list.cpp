/*
 * Keeps a map from ids to battles that it does not own, with lookup and a walk that survives
 * removals. With a null list the walk ends at once and the count is 0, while lookups by id throw.
 */
#include "battle/battle_list.h"

#include "battle/battle.h"

#include <stdexcept>

void BattleList::AddBattle(Battle& battle)
{
    m_battles[battle.GetBattleId()] = &battle;
}

int BattleList::RemoveBattle(unsigned battle_id)
{
    return m_battles.erase(battle_id);
}

BattleList_Iter::BattleList_Iter(BattleList* list) : m_list(list)
{
    IteratorBegin();
}

int BattleList_Iter::GetNumBattles() const
{
    return m_list ? m_list->m_battles.size() : 0;
}

bool BattleList_Iter::BattleExists(unsigned battle_id) const
{
    if (!m_list)
        throw std::logic_error("BattleList_Iter::BattleExists(): no battlelist");
    return m_list->m_battles.count(battle_id) > 0;
}

Battle& BattleList_Iter::GetBattle(unsigned battle_id) const
{
    if (!m_list)
        throw std::logic_error("BattleList_Iter::GetBattle(): no battlelist");
    const auto battle = m_list->m_battles.find(battle_id);
    if (battle == m_list->m_battles.end())
        throw std::runtime_error("BattleList_Iter::GetBattle(): no such battle");
    return *battle->second;
}

void BattleList_Iter::IteratorBegin()
{
    if (m_list)
        m_position = m_list->m_battles.begin();
}

bool BattleList_Iter::EOL() const
{
    return !m_list || m_position == m_list->m_battles.end();
}

Battle* BattleList_Iter::GetNextBattle()
{
    // The position moves on before the battle is handed out, so erasing that entry leaves it
    // valid: a map invalidates only iterators to what it erases.
    return EOL() ? nullptr : (m_position++)->second;
}
