/*
 * Runs the window in which maps are searched, sorted, graded and chosen. MapItems holds the maps
 * in the order of MapList, SortedMaps the same items in the order of display. Sorting rearranges
 * SortedMaps and ends in FilterMapList, which hands the matching items to the cards, so added maps
 * stay unseen until one of these runs. A new grade is first marked in its item and written later
 * by SaveChanges, for instance when the window hides. While the timeout's timer runs, an exchange
 * of grades with the server counts as in progress.
 */
#include "moxwell/maps/map_list_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/lobby/ladder.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_cards.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/init_wait_form.h"

namespace
{
constexpr int sync_timeout_ms = 10000;
// Indexed by the values of MapSortStyles, so both have to keep the same order.
constexpr std::array sort_style_names = {"No sorting", "By name", "By map size", "By my grade", "By global grade"};

/// Two columns of cards, and room for the scroll bar.
const wxSize first_size(2 * MapCards::card_width + 36, 660);

void ExplainSynchronizing()
{
    MessageDlg("Syncing grades with the server means sending your local grades of all your maps to the server and at "
               "the same time retrieving global grades. Grades are accepted only from players with a rank above "
               "\"beginner\".",
               MessageKind::Information);
}
} // namespace

TMapListForm::TMapListForm() : Form("MapListForm", "Map list", first_size)
{
    wxWindow* top_panel = MakeTopPanel();
    ScrollBox = Own(*this, "ScrollBox", new MapCards(this), "TScrollBox");
    ScrollBox->OnSelect = [this](const auto& item) { SelectMap(item); };
    ScrollBox->OnGradeButton = [this](const auto& item, const wxPoint& place) { GradeButtonClick(item, place); };
    Dock(top_panel, Align::Top);
    SetContent(this, Column({Grow(ScrollBox)}), layout_gap);

    // Fires when nobody has called EndSynchronization in time, and ends the waiting in the same
    // way as an answer does.
    m_sync_timeout.Bind(wxEVT_TIMER,
                        [this](wxTimerEvent&) { EndSynchronization("No response from the server (timeout)."); });
}

TMapListForm::~TMapListForm()
{
    SaveChanges();
    // MapItems is a global and would otherwise keep the items beyond the life of the window.
    MapItems.clear();
}

wxWindow* TMapListForm::MakeTopPanel()
{
    m_sort_menu = NewPopupMenu(this, "SortStylePopupMenu");
    // An entry's position in the menu is its style number; SortStylePopupMenuItemClick relies on
    // this to find the entry to check.
    for (int style = 0; style < std::ssize(sort_style_names); ++style)
        AddMenuItem(
            m_sort_menu, wxString::Format("SortStyle%d", style), sort_style_names[style],
            [this, style] { SortStylePopupMenuItemClick(style); }, wxITEM_RADIO);

    wxPanel* panel = NewPanel(this, "TopPanel");
    const auto filter = [this] { FilterMapList(SearchEdit->GetValue()); };
    SearchEdit = NewEdit(panel, "SearchEdit", 18, filter, wxTE_PROCESS_ENTER);
    SearchEdit->Bind(wxEVT_TEXT_ENTER, [filter](wxCommandEvent&) { filter(); });
    // Created with the longest of the names, whose width then becomes the minimum, so that the row
    // doesn't shift when a shorter one is shown.
    SortLabel = NewMenuButton(panel, "SortLabel", sort_style_names.back(), m_sort_menu);
    SortLabel->SetMinSize(SortLabel->GetBestSize());
    TotalMapsLabel = NewLabel(panel, "TotalMapsLabel", "Total maps: ?");
    wxButton* close = NewButton(panel, "CloseButton", "Close", [this] { Close(); });

    SyncButton = NewButton(panel, "SyncButton", "Synchronize grades", [this] { SyncButtonClick(); });
    wxButton* help = NewButton(panel, "SyncHelpButton", "?", ExplainSynchronizing, wxBU_EXACTFIT);
    StatusLabel = NewLabel(panel, "StatusLabel", "ready.");
    wxWindow* load = NewLink(panel, "LoadMinimapsLabel", "Load missing minimaps", [this] { LoadMinimapsLabelClick(); });

    SetContent(panel, Column({Row({NewLabel(panel, "SearchLabel", "Search :"), Grow(SearchEdit),
                                   NewLabel(panel, "SortCaptionLabel", "Map sorting style:"), SortLabel, close}),
                              Row({SyncButton, help, NewLabel(panel, "StatusCaptionLabel", "Status:"),
                                   Grow(StatusLabel), TotalMapsLabel, load})}));
    return panel;
}

void TMapListForm::FormShow()
{
    // ChangeValue sends no text event, so the list isn't filtered here; the sorting in the next
    // line does that, with the search already empty.
    SearchEdit->ChangeValue("");
    SortStylePopupMenuItemClick(CurrentPreferences.MapSortStyle);
    SearchEdit->SetFocus();
}

void TMapListForm::ClearMapList()
{
    // Saved first, because grades and notes not yet written would be lost with the items.
    SaveChanges();
    MapItems.clear();
    SortedMaps.clear();
    ScrollBox->SetItems({});
}

void TMapListForm::AddMap(const std::shared_ptr<TMapItem>& item)
{
    MapItems.push_back(item);
    SortedMaps.push_back(item);
}

void TMapListForm::SaveChanges()
{
    for (const std::shared_ptr<TMapItem>& item : MapItems)
        item->SaveChanges();
}

void TMapListForm::SortStylePopupMenuItemClick(int style)
{
    // The number may come from the preferences, and below it serves as an index into the names and
    // the menu.
    if (style < 0 || style >= std::ssize(sort_style_names))
        style = MapsUnsorted;
    CurrentPreferences.MapSortStyle = style;
    m_sort_menu->FindItemByPosition(style)->Check();
    SortLabel->SetLabel(sort_style_names[style] + wxString(L" \u25BE"));
    SortMapList(style);
}

void TMapListForm::SortMapList(int style)
{
    // Stable, so equal maps keep their former order: sorting by name and then by my grade leaves
    // maps of the same grade in order of name. MapsUnsorted makes all pairs equal and so keeps the
    // present order.
    std::ranges::stable_sort(SortedMaps,
                             [style](const auto& a, const auto& b) { return CompareMapItems(*a, *b, style) < 0; });
    FilterMapList(SearchEdit->GetValue());
}

// Expects the other entries to be in order already and lets this one wander past its neighbours,
// which spares a full sort. With grades 9, 7, 5, when the 5 becomes an 8, it has no successor to
// pass, swaps with the 7 and stops at the 9: 9, 8, 7.
void TMapListForm::SortMapInList(int position, int style)
{
    const auto exchange_with_next = [&](int first)
    {
        // The bounds are checked here, so the loops may ask about positions beyond either end.
        // Equal neighbours aren't exchanged, which also makes the loops end.
        const bool out_of_order = first >= 0 && first + 1 < std::ssize(SortedMaps) &&
                                  CompareMapItems(*SortedMaps[first], *SortedMaps[first + 1], style) > 0;
        if (out_of_order)
            std::swap(SortedMaps[first], SortedMaps[first + 1]);
        return out_of_order;
    };
    while (exchange_with_next(position))
        ++position;
    while (exchange_with_next(position - 1))
        --position;
    FilterMapList(SearchEdit->GetValue());
}

void TMapListForm::FilterMapList(const wxString& search_text)
{
    // Each word has to occur somewhere in the name, in whatever order and case: "lake ice" finds
    // "Ice Lake". An empty search lets every name pass.
    const std::vector<wxString> words = ParseDelimited(search_text.Lower(), " ");
    const LadderPtr ladder = TBattleForm::CurrentLadder();
    const auto is_shown = [&](const std::shared_ptr<TMapItem>& item)
    {
        const wxString name = item->MapName.Lower();
        // An empty ValidMaps sets no limit, and neither does the lack of a ladder.
        return (ValidMaps.IsEmpty() || ValidMaps.Contains(item->MapName)) &&
               (!ladder || Contains(item->MapName, ladder->Maps)) &&
               std::ranges::all_of(words, [&](const wxString& word) { return name.find(word) != name.npos; });
    };
    std::vector<std::shared_ptr<TMapItem>> shown;
    std::ranges::copy_if(SortedMaps, std::back_inserter(shown), is_shown);
    ScrollBox->SetItems(std::move(shown));
    // Counts the installed maps, not those that passed the filter.
    SetCaption(TotalMapsLabel, wxString::Format("Total maps: %zu", MapItems.size()));
}

bool TMapListForm::AreAllMinimapsLoaded() const
{
    // Also true when there are no maps.
    return std::ranges::all_of(MapItems, &TMapItem::MinimapLoaded);
}

void TMapListForm::LoadAllMissingMinimaps()
{
    InitWaitForm->Run(WaitTask::LoadMinimaps, "Loading minimaps ...");
    ScrollBox->Refresh();
}

void TMapListForm::LoadMinimapsLabelClick()
{
    if (Confirm("This will load and cache all minimaps that haven't been loaded yet. This process may take several "
                "minutes, depending on amount of non-cached maps. Are you sure you wish to proceed? (Note: When you "
                "click on the map its minimap gets loaded and cached automatically)",
                MessageKind::Warning))
        LoadAllMissingMinimaps();
}

void TMapListForm::SelectMap(const std::shared_ptr<TMapItem>& item)
{
    // Copied before the picture is loaded, because the library's error box may let a reload
    // replace the items meanwhile.
    const wxString name = item->MapName;
    item->LoadMinimap(false);
    ScrollBox->Refresh();

    // Someone who has joined a battle can only suggest the map. During a replay the choice is
    // refused and the window stays open; otherwise the room changes its map and tells the server.
    if (BattleState == RoomState::Joined)
        MainForm->TryToSendCommand("SAYBATTLEEX", "suggests " + name);
    else if (TBattleForm::IsReplayBattle())
    {
        MessageDlg("Cannot change map while hosting battle replay!", MessageKind::Warning);
        return;
    }
    else
    {
        // The index is looked up afresh by name, as the item's own may date from before a reload.
        BattleForm->ChangeMap(MapList.IndexOf(name));
        BattleForm->SendBattleInfoToServer();
    }
    Close();
}

int TMapListForm::ChooseGradeDialog(const wxPoint& place, int current_grade)
{
    // The ids are laid out so that subtracting the first gives the grade: 0 removes it, 1 to 10
    // are grades and 11 is "Cancel". A dismissed menu returns wxID_NONE, which ends up below 0.
    // Both of the latter become -1.
    constexpr int first_id = wxID_HIGHEST + 1;
    wxMenu menu;
    menu.Append(first_id, "Remove grade");
    menu.AppendSeparator();
    for (int grade = 1; grade <= TMapItem::BestGrade; ++grade)
        menu.AppendCheckItem(first_id + grade, std::to_string(grade))->Check(grade == current_grade);
    menu.AppendSeparator();
    menu.Append(first_id + TMapItem::BestGrade + 1, "Cancel");

    const int grade = ScrollBox->GetPopupMenuSelectionFromUser(menu, place) - first_id;
    return grade >= 0 && grade <= TMapItem::BestGrade ? grade : -1;
}

void TMapListForm::GradeButtonClick(const std::shared_ptr<TMapItem>& item, const wxPoint& place)
{
    const int grade = ChooseGradeDialog(place, item->MyGrade);
    // The list may have been reloaded meanwhile.
    const auto graded = std::ranges::find(SortedMaps, item->MapHash, &TMapItem::MapHash);
    if (grade < 0 || graded == SortedMaps.end())
        return;
    (*graded)->MyGrade = grade;
    (*graded)->Changed = true;
    // Only this map's grade has changed, so moving the one entry is enough, whatever the style.
    SortMapInList(static_cast<int>(graded - SortedMaps.begin()), CurrentPreferences.MapSortStyle);
}

void TMapListForm::SyncButtonClick()
{
    if (!MainForm->AreWeLoggedIn() || IsSynchronizing())
    {
        MessageDlg(MainForm->AreWeLoggedIn() ? "Synchronizing already in progress!"
                                             : "You must first log on to the server!",
                   MessageKind::Warning);
        return;
    }
    std::vector<wxString> grades;
    // Ungraded maps are sent too, with grade 0. The pairs of hash and grade are joined by spaces
    // into one argument list.
    for (const std::shared_ptr<TMapItem>& item : MapItems)
        grades.push_back(wxString::Format("%s %d", item->MapHash, item->MyGrade));
    MainForm->TryToSendCommand("MAPGRADES", JoinStringList(grades, " "));
    SetCaption(StatusLabel, "Waiting for response from server ...");
    // From here on IsSynchronizing is true, and a second click is turned away until the answer or
    // the timeout.
    m_sync_timeout.StartOnce(sync_timeout_ms);
}

void TMapListForm::EndSynchronization(const wxString& status)
{
    // Also ends the state that IsSynchronizing reports, so the button works again.
    m_sync_timeout.Stop();
    SetCaption(StatusLabel, status);
}
