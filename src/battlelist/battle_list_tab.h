#pragma once

#include <wx/scrolwin.h>

class IBattle;
class Ui;
class User;

/// The "Battle list" page.
class BattleListTab : public wxScrolledWindow
{
public:
    BattleListTab(wxWindow* parent, Ui&) : wxScrolledWindow(parent) {}

    void AddBattle(IBattle&) {}
    void RemoveBattle(IBattle&) {}
    void UpdateBattle(IBattle&) {}
    void RemoveAllBattles() {}
    void UpdateList() {}
    void UpdateHighlights() {}
    void UserUpdated(const User&) {}
    void SetFilterActive(bool) {}
    void OnGarvikReloaded() {}
};
