#pragma once

#include "battle/single_player_battle.h"

#include <wx/scrolwin.h>

class BattleOptionsTab;
class BattleroomMMOptionsTab;
class SinglePlayerTab;
class Ui;
class wxAuiNotebook;

/// The "Singleplayer" page: a notebook with the game, its options and its restrictions. It passes on to them what
/// their battle reports; a page that fails keeps no other from its news.
class MainSinglePlayerTab : public wxScrolledWindow, public SinglePlayerBattlePage
{
public:
    MainSinglePlayerTab(wxWindow* parent, Ui& ui);

    bool Show(bool show = true) override;

    SinglePlayerTab& GetSinglePlayerTab();
    BattleroomMMOptionsTab& GetMMOptionsTab();
    BattleOptionsTab& GetOptionsTab();

    void UpdateMinimap() override;
    void ReloadRestrictions() override;
    void ReloadMapOptions() override;
    void ReloadModOptions() override;
    void UpdateBattleOption(const wxString& tag) override;

    void ReloadPresetList();
    void OnGarvikReloaded();

private:
    /// When they are first needed: their controls take time and memory at each start.
    void CreatePages();

    Ui& m_ui;
    wxAuiNotebook* m_tabs;
    SinglePlayerTab* m_sp_tab = nullptr;
    BattleroomMMOptionsTab* m_mm_opts_tab = nullptr;
    BattleOptionsTab* m_opts_tab = nullptr;
};
