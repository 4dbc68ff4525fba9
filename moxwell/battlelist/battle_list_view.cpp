/*
 * Builds the lower half of the main window and keeps its rows in step with the battles, the
 * filters and the sort preferences. A change asks for an update; Rebuild then sorts Battles,
 * copies the visible ones to m_shown and hands them to the tree. The tree's handlers find a battle
 * in m_shown by its row number. Folding out the filters takes height from the chat, and folding
 * them away gives it back. The TMainForm methods at the end pass calls on to this view or apply a
 * preference.
 */
#include "moxwell/battlelist/battle_list_view.h"

#include "common/resource_pictures.h"
#include "moxwell/battlelist/battle_cells.h"
#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/battlelist/battle_menu.h"
#include "moxwell/battlelist/filter_panel.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_hint.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"

#include <wx/settings.h>

namespace
{

constexpr int row_height = 24;
constexpr int tight_gap = 4;
// Pixels the chat keeps when the filters fold out: they take only what it has above this.
constexpr int lowest_chat = 150;

wxBitmap Arrow(bool filters_are_shown)
{
    return ResourceBitmap(filters_are_shown ? "moxwell/icons/arrow_down.png" : "moxwell/icons/arrow_up.png");
}

// Tells apart the reasons for an empty list: no login, no battles at all, or battles that are all
// filtered out.
wxString EmptyListText(const TMainForm& form)
{
    if (!form.AreWeLoggedIn())
        return "Connect to a server to see its battles.";
    return Battles.empty() ? "No battle is open." : "Your filters hide all battles.";
}

} // namespace

// Each part is stored in the form as it is made, and SetContent needs them all, so it comes last.
// The filter panel starts hidden, which agrees with the arrow set in MakeFilterBar and with
// m_height_from_chat being 0.
BattleListView::BattleListView(wxWindow& parent, TMainForm& form) : wxPanel(&parent), m_form(form)
{
    Own(form, "BattlesPanel", this);
    MakeQuickJoinPanel();
    MakeList();
    wxSizer* filter_bar = MakeFilterBar();
    form.FilterGroup = new FilterPanel(*this, form);
    form.FilterGroup->Hide();
    MakeBattleMenu(form);
    SetContent(this, Column({form.QuickJoinPanel, Grow(form.VDTBattles), filter_bar, form.FilterGroup}, tight_gap), 0);
}

void BattleListView::MakeQuickJoinPanel()
{
    wxPanel* panel = m_form.QuickJoinPanel = NewPanel(this, "QuickJoinPanel");
    wxStaticText* title = NewBoldLabel(panel, "BattleListLabel", "Battle list");
    wxStaticText* note = NewLabel(panel, "BattleListNoteLabel", "(double click to join) :");
    note->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
    wxButton* play = NewButton(panel, "btPlayNow", "Play now", [this] { m_form.btPlayNowClick(); });
    play->SetToolTip("Will try to join the battle with the best players/maxplayers ratio.");
    wxButton* spectate = NewButton(panel, "btSpecatateNow", "Spectate now", [this] { m_form.btSpecatateNowClick(); });
    spectate->SetToolTip(
        "Will join the first full battle or with the best ratio players/maxplayers ratio in spectator mode.");
    SetContent(panel, Row({title, note, Spring(), play, spectate}), 0);
}

// The handlers look up m_shown at the time of the call, so its order must be that of the rows last
// given to the list.
void BattleListView::MakeList()
{
    auto* list = m_form.VDTBattles = new VirtualDrawTree(this, "VDTBattles", BattleColumns());
    list->SetRowHeight(row_height);
    list->SetEmptyText(EmptyListText(m_form));
    list->OnDrawCell = [this](ListCell& cell) { DrawBattleCell(cell, *m_shown[cell.row]); };
    list->OnGetRowColour = [this](int row) -> std::optional<wxColour>
    {
        // An index outside Groups means no highlight, and the row gets no colour of its own. The
        // test also keeps GetHighlightColor from being called for such an index.
        if (const int group = m_shown[row]->HighlightIndex; group >= 0 && group < std::ssize(Groups))
            return ToColour(m_shown[row]->GetHighlightColor());
        return std::nullopt;
    };
    list->OnGetHint = [this](int row, int column, int) { return BattleHint(*m_shown[row], column); };
    // Only the map column asks for room for a drawn hint; the others return an empty size.
    list->OnGetHintSize = [this](wxDC& dc, int row, int column)
    { return column == MapColumn ? MapHintSize(dc, m_shown[row]->Map) : wxSize(); };
    list->OnDrawHint = [this](wxDC& dc, const wxRect& rect, int row, int) { DrawMapHint(dc, rect, m_shown[row]->Map); };

    // The first half of a double click on the button has joined already.
    list->OnCellClick = [this](int row, int column, int)
    {
        if (column == JoinColumn)
            m_form.JoinBattle(m_shown[row]->Id, false);
    };
    list->OnDblClick = [this](int row, int column)
    {
        if (column != JoinColumn)
            m_form.JoinBattle(m_shown[row]->Id, false);
    };
    // Without a row under the mouse there is no battle, and the menu hides the items that need
    // one.
    list->OnContextMenu = [this](int row, int) { ShowBattleMenu(m_form, row >= 0 ? m_shown[row] : nullptr); };
    list->OnHeaderClick = [this](int column) { VDTBattlesHeaderClick(column); };
}

wxSizer* BattleListView::MakeFilterBar()
{
    m_filters_button = NewButton(
        this, "FiltersButton", "Filters", [this] { ToggleFilterPanel(); }, wxBORDER_NONE | wxBU_EXACTFIT);
    m_filters_button->SetBitmap(Arrow(false));
    m_form.EnableFilters = NewCheckBox(this, "EnableFilters", "Enable filters", [this] { UpdateSoon(); });
    m_form.EnableFilters->SetValue(true);
    return Row({Grow(m_filters_button), m_form.EnableFilters});
}

const std::vector<BattlePtr>& BattleListView::Shown()
{
    // A requested update is carried out first, so that callers don't get the rows from before the
    // change.
    m_update.Flush();
    return m_shown;
}

void BattleListView::Rebuild()
{
    // BattleSortDirection is true for descending, hence the negation. The sort works on the order
    // that Battles itself keeps, so battles that compare equal stay as the last sort left them.
    SortBattles(Battles.Order(), CurrentPreferences.BattleSortStyle, !CurrentPreferences.BattleSortDirection);
    std::vector<BattlePtr> shown;
    for (const BattlePtr& battle : Battles)
    {
        // The flag is written for hidden battles too, so that none keeps an old value.
        battle->Visible = m_form.isBattleVisible(*battle);
        if (battle->Visible)
            shown.push_back(battle);
    }
    // m_shown changes before the list gets its rows, so a handler called from SetRows already
    // finds the new battles.
    m_shown = std::move(shown);
    m_form.VDTBattles->SetRows(m_shown);
    // Login and the number of battles may have changed since the last rebuild, and the reason for
    // an empty list with them.
    m_form.VDTBattles->SetEmptyText(EmptyListText(m_form));
}

void BattleListView::AdvanceHighlights()
{
    for (int row = 0; row < std::ssize(m_shown); ++row)
    {
        const int before = m_shown[row]->HighlightIndex;
        m_shown[row]->NextHighlight();
        // Rows whose index stayed the same look the same, so they aren't drawn again.
        if (m_shown[row]->HighlightIndex != before)
            m_form.VDTBattles->RefreshRow(row);
    }
}

int BattleListView::FullChatHeight() const
{
    // Adding back what the filters took gives the same height whether they are folded out or not.
    return GetDockedExtent(m_form.ChatPanel) + m_height_from_chat;
}

void BattleListView::ToggleFilterPanel()
{
    const bool show = !m_form.FilterGroup->IsShown();
    // Must be read before m_height_from_chat changes, since FullChatHeight adds it.
    const int chat_height = FullChatHeight();
    const int filters_height = m_form.FilterGroup->GetEffectiveMinSize().y;
    // With filters 180 high, a chat of 400 gives up 180 and keeps 220, and a chat of 200 gives up
    // 50 and keeps 150. A chat of 120 is below the limit already and gives up nothing.
    m_height_from_chat = show ? std::clamp(chat_height - lowest_chat, 0, filters_height) : 0;
    m_filters_button->SetBitmap(Arrow(show));
    SetDockedExtent(m_form.ChatPanel, chat_height - m_height_from_chat);
    SetVisible(m_form.FilterGroup, show);
}

void BattleListView::VDTBattlesHeaderClick(int column)
{
    TPreferences& preferences = CurrentPreferences;
    // Worked out before the style is overwritten, as it compares with the old column. From another
    // column, the first click on Map sorts ascending, the second descending, the third ascending
    // again.
    preferences.BattleSortDirection =
        column == BattleSortStyleToColumn(preferences.BattleSortStyle) && !preferences.BattleSortDirection;
    // The Join column gives BattlesUnsorted, under which all battles compare equal and keep their
    // present order.
    preferences.BattleSortStyle = ColumnToBattleSortStyle(column);
    m_form.ShowBattleSortStyle();
    // ShowBattleSortStyle has only asked for an update. Flushing it shows the new order with the
    // click.
    m_update.Flush();
}

void TMainForm::RefreshBattleList()
{
    BattleList->UpdateSoon();
}

const std::vector<BattlePtr>& TMainForm::ShownBattles()
{
    return BattleList->Shown();
}

int TMainForm::CompareBattles(const TBattle& a, const TBattle& b, int style)
{
    // The leading :: picks the free function. Without it the method would call itself without end.
    return ::CompareBattles(a, b, style);
}

// Reads the preferences, so it has to be called after they change. It sets the column and
// direction in the header and asks for the rows to follow.
void TMainForm::ShowBattleSortStyle()
{
    VDTBattles->SetSortColumn(BattleSortStyleToColumn(CurrentPreferences.BattleSortStyle),
                              !CurrentPreferences.BattleSortDirection);
    RefreshBattleList();
}

void TMainForm::HighlighBattlesTimerTimer()
{
    BattleList->AdvanceHighlights();
}

void TMainForm::ApplyQuickJoinPanel()
{
    SetVisible(QuickJoinPanel, CurrentPreferences.DisplayQuickJoinPanel);
}

void TMainForm::mnuQuickJoinPanelClick()
{
    // Goes by what is on the screen, not by the stored preference. The check box is set as well,
    // so that the preferences window agrees with the panel.
    CurrentPreferences.DisplayQuickJoinPanel = !QuickJoinPanel->IsShown();
    PreferencesForm->DisplayQuickJoinPanelCheckBox->SetValue(CurrentPreferences.DisplayQuickJoinPanel);
    ApplyQuickJoinPanel();
}

void TMainForm::FiltersButtonClick()
{
    BattleList->ToggleFilterPanel();
}

bool TMainForm::IsFilterPanelShown() const
{
    return FilterGroup->IsShown();
}
