#pragma once

#include "battle/ibattle.h"

class Ui;

/// The page that shows the single-player battle. The battle tells it what to show anew.
class SinglePlayerBattlePage
{
public:
    virtual void UpdateMinimap() = 0;
    virtual void ReloadRestrictions() = 0;
    virtual void ReloadMapOptions() = 0;
    virtual void ReloadModOptions() = 0;
    /// The option with this tag has a new value (see `OptionTag`).
    virtual void UpdateBattleOption(const wxString& tag) = 0;

protected:
    ~SinglePlayerBattlePage() = default;
};

/// A local game against bots, hosted by the local user.
class SinglePlayerBattle : public IBattle
{
public:
    SinglePlayerBattle(Ui& ui, SinglePlayerBattlePage& main_page);
    SinglePlayerBattle(const SinglePlayerBattle&) = delete;
    SinglePlayerBattle& operator=(const SinglePlayerBattle&) = delete;

    bool IsFounderMe() const override { return true; }
    User& GetMe() const override { return m_local_user; }

    void SendHostInfo(int flags) override;
    void SendHostInfo(const wxString& /*tag*/) override {}
    void Update(const wxString& tag) override;
    /// Takes over new editions of the map and the game, with the options that the player has set.
    void OnContentReloaded();

private:
    void OnMapChanged();
    void OnModChanged();
    void RemoveBots();

    SinglePlayerBattlePage& m_main_page;
    mutable User m_local_user;
};
