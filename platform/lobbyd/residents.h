#pragma once

#include "lobbyd/engine_folder.h"
#include "lobbyd/world.h"

#include <boost/asio/steady_timer.hpp>

#include <list>

/// The players who live in the practice world, so that a newcomer finds battles and company. They have no connection:
/// they look at the world once a second, and act by the commands of any player.
class World::Residents
{
public:
    Residents(boost::asio::io_context& context, World& world, const std::filesystem::path& engine_folder);

    struct Person;
    struct Plan;

private:
    struct Resident
    {
        Account account;
        Player player;
        /// The game that he hosts, while it runs.
        std::optional<EngineRun> game;
        /// The guests whom he has greeted.
        std::set<std::string> greeted;
    };

    Resident& MoveIn(const Person& person);
    void Open(const Plan& plan);
    void Join(Resident& resident, const Battle& battle);
    void GetReady(Resident& resident);
    void Do(Resident& resident, const std::string& line);

    void LookAround();
    void Host(Resident& host);
    void Greet(Resident& host);
    void StartGame(Resident& host);
    void Visit();
    /// A resident is in game while the host of his battle is.
    void FollowHost(Resident& resident);

    static bool IsResident(const Player& player) { return player.client == 0; }
    static bool AreGuestsReady(const Battle& battle);
    std::string WriteStartScript(const Battle& battle) const; // residents_script.cpp

    World& m_world;
    EngineFolder m_engine;
    boost::asio::steady_timer m_timer;
    std::list<Resident> m_residents;
    /// Who joins the battles that players open, each of them once.
    Resident* m_visitor;
    std::set<int> m_visited;
};
