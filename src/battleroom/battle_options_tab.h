#pragma once

#include "battleroom/battle_page.h"

class IBattle;
class Ui;
class wxListBox;

/// The "Unit Restrictions" page: the game's units in two lists, and the host's buttons between them.
class BattleOptionsTab : public BattlePage
{
public:
    enum Id
    {
        RestrictId = 6002,
        AllowId,
        AllowAllId,
        AllowedListId,
        RestrictedListId
    };

    BattleOptionsTab(wxWindow* parent, Ui& ui, IBattle& battle);

    /// The server reports restrictions unit by unit: the lists follow once, after the last of them.
    void UpdateBattleOption(const wxString& tag);
    void ReloadRestrictions();

private:
    void OnRestrict(wxCommandEvent& event);
    void OnAllow(wxCommandEvent& event);
    void OnClearRestrictions(wxCommandEvent& event);
    void AnnounceRestrictions();

    Ui& m_ui;
    IBattle& m_battle;
    wxListBox* m_allowed;
    wxListBox* m_restricted;
    bool m_is_outdated = false;
};
