#pragma once

#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/deferred_update.h"

#include <wx/panel.h>

class TMainForm;
class wxMenu;
class wxStaticText;

/// The panel beside the chat: the users of the active tab, with their number, their order and their filter.
class UserListView : public wxPanel
{
public:
    UserListView(wxWindow& parent, TMainForm& form);

    void UpdateSoon() { m_update.Request(); }
    void UpdateNow();
    const std::vector<ClientPtr>& Shown();

    void ApplyFont();
    void ShowSortStyle();
    /// Selects the first user from that row on whose name has the keyword in it, in any case.
    bool SelectMatch(const wxString& keyword, int first_row);

private:
    void MakeList();
    void MakeSortMenu();
    void Rebuild();

    void ClientsListBoxDrawItem(ListCell& cell) const;
    bool ClientsListBoxKeyDown(const wxKeyEvent& key);

    TMainForm& m_form;
    std::vector<ClientPtr> m_shown;
    DeferredUpdate m_update{[this] { Rebuild(); }};
    wxStaticText* m_count_label;
    wxStaticText* m_sort_label;
    wxMenu* m_sort_menu;
};

/// What the list tells of a user under the mouse.
wxString UserHint(const TClient& client);
