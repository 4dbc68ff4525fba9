/*
 * Runs the replays window: a filtered, sorted list, the details of the focused replay, and the
 * choice of a replay to host. A worker thread reads the folder and hands the result to
 * `OnReplaysRead` on the main thread, which fills `ReplayList`; `FilterReplayList` then picks
 * `m_rows` from it, and `LoadReplay` shows the focused one. Two controls double as state: a shown
 * `LoadingPanel` means that the list is being built, and an enabled `SaveButton` means unsaved
 * changes. Row numbers index `m_rows`, so the list control must get each change to it through
 * `SortRows`.
 */
#include "moxwell/replays/replays_form.h"

#include "moxwell/app/moxwell_thread.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/maps/map_hint.h"
#include "moxwell/misc/files.h"
#include "moxwell/replays/replay_columns.h"
#include "moxwell/replays/replay_details.h"
#include "moxwell/replays/replay_filters_panel.h"
#include "moxwell/replays/replay_script.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/tips_form.h"

namespace
{
constexpr int details_height = 200;
constexpr int least_details_height = 100;

/// With a margin at the left and at the right only.
wxSizer* BetweenMargins(wxSizer* content)
{
    return Row({{}, Grow(Tall(content)), {}});
}

Texts GradeCaptions()
{
    constexpr std::pair<int, const char*> meanings_up_to[] = {
        {0, "Unrated"}, {4, "Not interesting"}, {8, "Instructive"}, {BestReplayGrade, "A must-see"}};
    Texts captions;
    for (const auto& [highest, meaning] : meanings_up_to)
        while (std::ssize(captions) <= highest)
            captions.push_back(std::to_string(captions.size()) + " - " + meaning);
    return captions;
}
} // namespace

class TReadReplaysThrd : public TMoxwellThread
{
    void Execute() override
    {
        SetPriority(wxPRIORITY_MIN);
        // Listed before the reading starts: a file that appears meanwhile is missing from `files`,
        // so the next `FormActivate` sees a difference and reads again.
        ReplayFiles files = FindReplayFiles(ReplaysFolder());
        std::vector<ReplayPtr> replays = ReadReplays(files, StopToken());
        // The lambda holds the locals by reference, so this counts on `OnMain` not returning
        // before it has run.
        OnMain([&] { ReplaysForm->OnReplaysRead(std::move(files), std::move(replays)); });
    }
};

TReplaysForm::TReplaysForm() : Form("ReplaysForm", "Replays", {1200, 720}), m_sort_column(ReplayDateColumn)
{
    m_filters = std::make_unique<ReplayFiltersPanel>(this, [this] { FilterReplayList(); });
    EnableFilters = m_filters->EnableFilters;
    FiltersTabs = m_filters->Tabs;
    CreateButtons();
    CreateDetails();
    CreateList();

    // `ReloadButton` comes back in `OnReplaysRead`, `SaveButton` with the first change, and the
    // others in `LoadReplay` once there is a replay.
    for (wxWindow* control : std::initializer_list<wxWindow*>{ReloadButton, RenameButton, SaveButton, DeleteButton,
                                                              UploadButton, GradeComboBox})
        control->Disable();
    SetHostMode(false);
    // Comes last, since it uses the list, the loading panel and the details. The form thus starts
    // in the loading state, which `TerminateVDTRefresh` ends.
    InitVDTForRefresh();
}

// Defined here, where `ReplayFiltersPanel` and `ReplayDetails` are complete types, as their
// `unique_ptr` members need.
TReplaysForm::~TReplaysForm() = default;

void TReplaysForm::CreateButtons()
{
    wxPanel* panel = NewPanel(this, "ButtonsPanel");
    const auto button = [&](const wxString& name, const wxString& caption, void (TReplaysForm::*click)())
    { return NewButton(panel, name, caption, std::bind_front(click, this)); };

    ReloadButton = button("ReloadButton", "Refresh list", &TReplaysForm::ReloadButtonClick);
    RenameButton = button("RenameButton", "Rename", &TReplaysForm::RenameButtonClick);
    DeleteButton = button("DeleteButton", "Delete", &TReplaysForm::DeleteButtonClick);
    wxButton* delete_all =
        button("DeleteAllVisibleButton", "Delete all visible", &TReplaysForm::DeleteAllVisibleButtonClick);
    UploadButton = button("UploadButton", "Upload", &TReplaysForm::UploadButtonClick);
    wxButton* download = button("DownloadButton", "Dowload replays", &TReplaysForm::DownloadButtonClick);
    WatchButton = button("WatchButton", "Watch", &TReplaysForm::WatchButtonClick);
    HostReplayButton = button("HostReplayButton", "Host replay", &TReplaysForm::HostReplayButtonClick);
    wxButton* close = button("CloseButton", "Close", &TReplaysForm::CloseButtonClick);

    SetContent(panel,
               Row({ReloadButton, RenameButton, DeleteButton, delete_all, UploadButton, download, Spring(), WatchButton,
                    HostReplayButton, close}),
               layout_gap);
    Dock(panel, Align::Bottom);
}

void TReplaysForm::CreateDetails()
{
    BottomPanel = NewPanel(this, "BottomPanel");
    m_details = std::make_unique<ReplayDetails>(BottomPanel, [this] { OfferSaving(); });
    // On a small screen they make room for the list when the filters are open.
    m_details->Tabs->SetMinSize({wxDefaultCoord, least_details_height});
    wxStaticText* grade_label = NewLabel(BottomPanel, "GradeLabel", "Grade");
    GradeComboBox = NewChoice(BottomPanel, "GradeComboBox", GradeCaptions(), [this] { OfferSaving(); });
    SaveButton = NewButton(BottomPanel, "SaveButton", "Save", [this] { SaveButtonClick(); });
    SaveButton->SetToolTip("Store the grade and the comments in the replay");

    SetContent(BottomPanel,
               BetweenMargins(Row(
                   {Grow(Tall(m_details->Tabs)), Tall(Column({Spring(), grade_label, GradeComboBox, SaveButton}))})),
               0);
    // The buttons were docked to the bottom earlier, so this panel lies above them; the list gets
    // what remains.
    Dock(BottomPanel, Align::Bottom, details_height);
    NewSplitter(this, "Splitter1", Align::Bottom);
}

void TReplaysForm::CreateList()
{
    wxPanel* panel = NewPanel(this, "ListPanel");
    VDTReplays = new VirtualDrawTree(panel, "VDTReplays", ReplayColumns());
    VDTReplays->SetMinSize({wxDefaultCoord, 3 * VDTReplays->GetRowHeight()});
    ReplayListPopupMenu = NewPopupMenu(this, "ReplayListPopupMenu");
    // This and the callbacks below look rows up in `m_rows` without a check, so the list control
    // must never have more rows than it.
    VDTReplays->OnDrawCell = [this](ListCell& cell) { DrawReplayCell(cell, *m_rows[cell.row]); };
    VDTReplays->OnGetHint = [this](int row, int column, int) { return ReplayCellText(*m_rows[row], column); };
    VDTReplays->OnGetHintSize = [this](wxDC& dc, int row, int column)
    { return column == ReplayMapColumn ? MapHintSize(dc, m_rows[row]->MapName) : wxSize(); };
    VDTReplays->OnDrawHint = [this](wxDC& dc, const wxRect& rect, int row, int)
    { DrawMapHint(dc, rect, m_rows[row]->MapName); };
    VDTReplays->OnFocusChanged = [this] { VDTReplaysClick(); };
    // Does what the visible button does, as `SetHostMode` shows just one of the two.
    VDTReplays->OnDblClick = [this](int, int)
    { WatchButton->IsShown() ? WatchButtonClick() : HostReplayButtonClick(); };
    VDTReplays->OnContextMenu = [this](int, int) { OpenListMenu(); };
    VDTReplays->OnHeaderClick = [this](int column) { SortBy(column); };

    LoadingPanel = NewPanel(panel, "LoadingPanel");
    wxStaticText* label = NewLabel(LoadingPanel, "LoadingLabel", "Please wait while building replay list ...");
    SetContent(LoadingPanel, Column({Spring(), Centred(label), Spring()}));

    // Both may grow, but only one is shown at a time, so that one fills the whole space.
    SetContent(panel, BetweenMargins(Column({Grow(VDTReplays), Grow(LoadingPanel)}, 0)), 0);
    Dock(panel, Align::Client);
}

ReplayPtr TReplaysForm::ChooseReplayToHost()
{
    // A choice is already under way, and a dialog can't be modal twice.
    if (IsModal())
        return nullptr;
    // The form may be open as an ordinary window, and must be closed as such before it can open as
    // a modal one.
    Hide();
    SetHostMode(true);
    const bool is_chosen = ShowModal() == wxID_OK;
    SetHostMode(false);
    // Null as well when the dialog was accepted with no row in focus.
    return is_chosen ? GetFocusedReplay() : nullptr;
}

void TReplaysForm::SetHostMode(bool hosting)
{
    SetVisible(WatchButton, !hosting);
    SetVisible(HostReplayButton, hosting);
}

/// The player comes back from a game, and finds it here. The list stays until the new one is there.
void TReplaysForm::FormActivate()
{
    // Compares only the listing of the folder, which spares reading the replays when nothing has
    // changed. Without the loading panel, the result also counts as unasked for in
    // `OnReplaysRead`.
    if (!IsLoading() && !m_is_thread_reading && FindReplayFiles(ReplaysFolder()) != m_files)
        StartReading();
}

void TReplaysForm::FormHide()
{
    TipsForm->CloseAbove(*this);
}

void TReplaysForm::ReloadButtonClick()
{
    // Showing the loading panel first marks the reading as asked for, so `OnReplaysRead` will take
    // its result.
    InitVDTForRefresh();
    StartReading();
}

void TReplaysForm::StartReading()
{
    // At most one thread reads at a time. The first call finds false and starts it; a call during
    // the reading finds true and only leaves a note. `OnReplaysRead` then clears the flag and
    // calls this again, which clears the note and starts one more reading, however many calls
    // there were.
    m_must_read_again = std::exchange(m_is_thread_reading, true);
    if (!m_must_read_again)
        StartThread<TReadReplaysThrd>();
}

void TReplaysForm::OnReplaysRead(ReplayFiles files, std::vector<ReplayPtr> replays)
{
    m_is_thread_reading = false;
    if (m_must_read_again)
        return StartReading();
    // Nobody has asked for this list: what the player is writing about a replay comes first.
    if (!IsLoading() && SaveButton->IsEnabled())
        return;
    // Set only when the list is taken. After the return above, the old listing stays, so a later
    // `FormActivate` finds the difference again.
    m_files = std::move(files);
    ReplayList = std::move(replays);
    ReloadButton->Enable();
    TerminateVDTRefresh();
}

void TReplaysForm::InitVDTForRefresh()
{
    VDTReplays->Hide();
    SetVisible(LoadingPanel, true);
    // With the loading panel shown this leaves no rows, and so clears the details and disables
    // what needs a replay. `ReplayList` itself stays.
    FilterReplayList();
}

// Reads on the calling thread, which waits for it. The rows still show the old replays until
// `FilterReplayList` runs, for instance through `TerminateVDTRefresh`.
void TReplaysForm::EnumerateReplayList()
{
    m_files = FindReplayFiles(ReplaysFolder());
    ReplayList = ReadReplays(m_files);
}

void TReplaysForm::TerminateVDTRefresh()
{
    // Taken while `m_rows` still holds the old replays. The new list has new objects, so the focus
    // is carried over by file name. After `InitVDTForRefresh` there is none, and the first row
    // gets it.
    const ReplayPtr before = GetFocusedReplay();
    // Must come before the filtering, which yields no rows while `IsLoading` is true.
    LoadingPanel->Hide();
    SetVisible(VDTReplays, true);
    FilterReplayList(before ? before->FileName : wxString());
    if (!m_rows.empty())
        CallScriptHook(ScriptHook::OnReplaysReloaded);
}

bool TReplaysForm::IsLoading() const
{
    // `IsShown` tells the panel's own state, so this holds even while the form is hidden.
    return LoadingPanel->IsShown();
}

ReplayPtr TReplaysForm::GetReplayFromNode(int row) const
{
    // A row of -1, which stands for no focus, gives null.
    return row >= 0 && row < std::ssize(m_rows) ? m_rows[row] : nullptr;
}

ReplayPtr TReplaysForm::GetFocusedReplay() const
{
    return GetReplayFromNode(VDTReplays->GetFocusedRow());
}

ReplayPtr TReplaysForm::GetReplayFromFileName(const wxString& file_name) const
{
    const auto found = std::ranges::find(ReplayList, file_name, &TReplay::FileName);
    return found == ReplayList.end() ? nullptr : *found;
}

bool TReplaysForm::isReplayVisible(const TReplay& replay) const
{
    return !EnableFilters->GetValue() || PassesFilters(replay, ReplayFilterSettings);
}

void TReplaysForm::FilterReplayList(const wxString& focused_file)
{
    m_rows.clear();
    if (!IsLoading())
        std::ranges::copy_if(ReplayList, std::back_inserter(m_rows),
                             [this](auto& replay) { return isReplayVisible(*replay); });
    SortRows();
    VDTReplays->SetEmptyText(ReplayList.empty() ? "No replays yet" : "The filters hide all replays");
    const auto found = std::ranges::find_if(m_rows, [&](auto& replay) { return replay->FileName == focused_file; });
    // When the file is gone or filtered out, the focus falls to the first row.
    const int row = found == m_rows.end() ? 0 : static_cast<int>(found - m_rows.begin());
    VDTReplays->SetFocusedRow(m_rows.empty() ? -1 : row);
    // Needed even if the row number is unchanged, because another replay may be in that row now.
    VDTReplaysClick();
}

void TReplaysForm::SaveReplayFiltersToFile(const wxString& path) const
{
    SaveOwnFile(path, ToFile(ReplayFilterSettings).Bytes());
}

void TReplaysForm::SortBy(int column)
{
    // A new column starts descending, which puts the latest replays first when sorting by date; a
    // second click on it turns the order round.
    m_is_ascending = column == m_sort_column && !m_is_ascending;
    m_sort_column = column;
    SortRows();
}

void TReplaysForm::SortRows()
{
    SortReplays(m_rows, m_sort_column, m_is_ascending);
    VDTReplays->SetSortColumn(m_sort_column, m_is_ascending);
    // The list control gets the rows after the sorting, so that its row numbers agree with
    // `m_rows`.
    VDTReplays->SetRows(m_rows);
}

void TReplaysForm::VDTReplaysClick()
{
    LoadReplay(GetFocusedReplay());
}

bool TReplaysForm::LoadReplay(const ReplayPtr& replay)
{
    const wxString error = m_details->Show(replay);
    // A script can hold any number as its grade; one above 10 selects the last caption.
    GradeComboBox->SetSelection(replay ? std::min(replay->Grade, BestReplayGrade) : wxNOT_FOUND);
    // Done after the controls are filled, so that nothing set off by the filling can pass for a
    // change by the player.
    SaveButton->Disable();
    for (wxWindow* control : std::initializer_list<wxWindow*>{RenameButton, DeleteButton, UploadButton, GradeComboBox})
        control->Enable(replay != nullptr);
    // Not for the first row of a list that was read behind the player's back.
    if (!error.empty() && IsShown())
        MessageDlg("An error occured while loading the replay '" + replay->FileName + "' :\n\n" + error,
                   MessageKind::Error);
    return replay != nullptr;
}

void TReplaysForm::OfferSaving()
{
    SaveButton->Enable(GetFocusedReplay() != nullptr);
}

void TReplaysForm::OpenListMenu()
{
    const ReplayPtr replay = GetFocusedReplay();
    if (!replay || ReplayListPopupMenu->GetMenuItemCount() == 0)
        return;
    // The context is the index in `ReplayList`, not the row: if the filters leave only the third
    // replay, its row is 0 but the context is "2".
    SetScriptMenuContext(*ReplayListPopupMenu,
                         std::to_string(std::ranges::find(ReplayList, replay) - ReplayList.begin()));
    Popup(ReplayListPopupMenu, this);
}
