#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/replays/replay_file.h"

class ReplayDetails;
class ReplayFiltersPanel;
class VirtualDrawTree;
class wxButton;
class wxCheckBox;
class wxChoice;
class wxMenu;
class wxNotebook;
class wxPanel;

/// Lists the recorded games, shows what is known of one, and lets the player watch, grade, upload or host it.
class TReplaysForm : public Form<wxDialog>
{
public:
    TReplaysForm();
    ~TReplaysForm() override;

    /// Shows the window with "Host replay" in place of "Watch", and waits. None when it was closed otherwise.
    ReplayPtr ChooseReplayToHost();

    /// Reads the folder anew, on a thread; also for the first time. Called meanwhile, it reads once more afterwards.
    void ReloadButtonClick();
    // The three steps of that. The second reads while the windows wait.
    void InitVDTForRefresh();
    void EnumerateReplayList();
    void TerminateVDTRefresh();
    /// Between the first step and the last.
    bool IsLoading() const;

    /// None for a row that the list doesn't have.
    ReplayPtr GetReplayFromNode(int row) const;
    ReplayPtr GetFocusedReplay() const;
    ReplayPtr GetReplayFromFileName(const wxString& file_name) const;

    bool isReplayVisible(const TReplay& replay) const;
    /// The first row has the focus afterwards, or that of this file.
    void FilterReplayList(const wxString& focused_file = {});
    void SaveReplayFiltersToFile(const wxString& path) const;

    void VDTReplaysClick();
    /// Shows its details. Without a replay it empties them, and gives false.
    bool LoadReplay(const ReplayPtr& replay);

    void WatchButtonClick();
    void HostReplayButtonClick();
    void SaveButtonClick();
    void RenameButtonClick();
    void DeleteButtonClick();
    void DeleteAllVisibleButtonClick();
    void UploadButtonClick();
    void DownloadButtonClick();
    void CloseButtonClick();
    /// Asks nothing. The list is read anew when it had one of them.
    void DeleteReplays(const std::vector<wxString>& paths);

    /// Also those that the filters hide.
    std::vector<ReplayPtr> ReplayList;

    wxCheckBox* EnableFilters;
    wxNotebook* FiltersTabs;
    VirtualDrawTree* VDTReplays;
    wxMenu* ReplayListPopupMenu;
    wxPanel* LoadingPanel;
    /// Docked below the splitter.
    wxPanel* BottomPanel;
    wxChoice* GradeComboBox;
    wxButton* SaveButton;
    wxButton* ReloadButton;
    wxButton* RenameButton;
    wxButton* DeleteButton;
    wxButton* UploadButton;
    wxButton* WatchButton;
    wxButton* HostReplayButton;

private:
    friend class TReadReplaysThrd;

    void FormActivate() override;
    void FormHide() override;
    void CreateButtons();
    void CreateDetails();
    void CreateList();

    void StartReading();
    void OnReplaysRead(ReplayFiles files, std::vector<ReplayPtr> replays);
    void SortBy(int column);
    void SortRows();
    void OpenListMenu();
    void OfferSaving();
    void SetHostMode(bool hosting);

    std::unique_ptr<ReplayFiltersPanel> m_filters;
    std::unique_ptr<ReplayDetails> m_details;

    /// What the folder held when `ReplayList` was read.
    ReplayFiles m_files;
    std::vector<ReplayPtr> m_rows;
    int m_sort_column;
    bool m_is_ascending = false;
    bool m_is_thread_reading = false;
    bool m_must_read_again = false;
};

inline TReplaysForm* ReplaysForm = nullptr;
