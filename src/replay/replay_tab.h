#pragma once

#include "replay/replay_list.h"

#include <wx/scrolwin.h>

#include <optional>

class BattleroomListCtrl;
class MapCtrl;
class ReplayListCtrl;
class ReplayListFilter;
class Ui;
class wxButton;
class wxListEvent;
class wxStaticText;

/// The page "Replays": the recorded games that the filter lets through, and the map and players of the selected one,
/// which can be watched or deleted.
class ReplayTab : public wxScrolledWindow
{
public:
    enum Id
    {
        REPLAY_WATCH = 5999,
        REPLAY_DELETE,
        REPLAY_RELOAD,
        REPLAY_FILTER = 6003,
        REPLAY_FILTER_ACTIVE
    };

    ReplayTab(wxWindow* parent, Ui& ui);
    ~ReplayTab() override;

    /// Fills the page, which begins empty.
    void ReloadList();
    ReplayList& GetReplays() { return m_replays; }

    // For the list of replays: after a record has come, and before one goes.
    void AddReplay(const Replay& replay);
    void RemoveReplay(const Replay& replay);
    void RemoveAllReplays();

    /// For the filter: rows go and come as it says now.
    void UpdateList();
    /// Replays, maps and games may have come or gone: the list, the filter and the details follow.
    void OnGarvikReloaded();
    /// The engine has ended: it may have left a replay.
    void OnOrvelTerminated();

private:
    wxSizer* CreateDetails();
    wxSizer* CreateButtons();

    void ShowDetails(Replay& replay);
    void ClearDetails();
    void ClearSelection();
    /// False when no row is selected; the details go then.
    bool ConfirmSelection();
    /// The profile of an engine that can play the replay. Tells the player when there is none.
    static std::optional<wxString> FindEngineFor(const Replay& replay);
    void Watch(Replay replay);

    void OnSelect(wxListEvent& event);
    void OnWatch(wxCommandEvent& event);
    void OnDelete(wxCommandEvent& event);
    void OnReload(wxCommandEvent& event);
    void OnFilterToggle(wxCommandEvent& event);
    void OnFilterActive(wxCommandEvent& event);

    Ui& m_ui;
    ReplayList m_replays{*this};
    /// Not before the window is shown, however often the content is loaded until then.
    bool m_is_filled = false;
    ReplayListCtrl* m_replay_listctrl;
    ReplayListFilter* m_filter;
    wxButton* m_watch_btn;
    wxButton* m_delete_btn;

    /// The replay whose details are shown. The map and the list of players point into its record.
    std::optional<unsigned> m_sel_replay_id;
    MapCtrl* m_minimap;
    BattleroomListCtrl* m_players;
    wxStaticText* m_map_text;
    wxStaticText* m_mod_text;
};
