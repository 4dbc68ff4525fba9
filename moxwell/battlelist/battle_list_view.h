#pragma once

#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/deferred_update.h"

#include <wx/panel.h>

class TMainForm;
class wxButton;

/// The lower half of the main window: quick join, the list of battles, and the filters that fold out below it.
class BattleListView : public wxPanel
{
public:
    BattleListView(wxWindow& parent, TMainForm& form);

    void UpdateSoon() { m_update.Request(); }
    const std::vector<BattlePtr>& Shown();

    /// Turns each shown battle to the colour of its next group.
    void AdvanceHighlights();
    void ToggleFilterPanel();
    /// The chat's height while the filters are folded away, as they are at the start.
    int FullChatHeight() const;

private:
    void MakeQuickJoinPanel();
    void MakeList();
    wxSizer* MakeFilterBar();
    void Rebuild();
    void VDTBattlesHeaderClick(int column);

    TMainForm& m_form;
    std::vector<BattlePtr> m_shown;
    DeferredUpdate m_update{[this] { Rebuild(); }};
    wxButton* m_filters_button;
    /// What the chat has given up for the filters, in pixels.
    int m_height_from_chat = 0;
};
