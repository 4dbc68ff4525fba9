#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"
#include "moxwell/maps/map_item.h"

#include <wx/timer.h>

class MapCards;

/// Every installed map as a card: to choose one for the battle, to grade it and to take notes.
class TMapListForm : public Form<wxDialog>
{
public:
    TMapListForm();
    ~TMapListForm() override;

    void ClearMapList();
    /// Its index has to be the next one. It is shown by the next sorting or filtering.
    void AddMap(const std::shared_ptr<TMapItem>& item);
    /// Writes the caches of the maps that have changed.
    void SaveChanges();

    /// Stores a style of `MapSortStyles` in the preferences, shows it and sorts by it.
    void SortStylePopupMenuItemClick(int style);
    void SortMapList(int style);
    /// Moves one entry of `SortedMaps` to its place.
    void SortMapInList(int position, int style);
    void FilterMapList(const wxString& search_text);

    bool AreAllMinimapsLoaded() const;
    void LoadAllMissingMinimaps();

    /// A click on the map's card.
    void SelectMap(const std::shared_ptr<TMapItem>& item);
    /// Asks for a grade below a point of the cards; -1 when none was chosen, 0 for "Remove grade".
    int ChooseGradeDialog(const wxPoint& place, int current_grade);

    void SyncButtonClick();
    /// The server has answered, or never will.
    void EndSynchronization(const wxString& status);
    bool IsSynchronizing() const { return m_sync_timeout.IsRunning(); }

    /// `MapItems` in the order in which they are shown.
    std::vector<std::shared_ptr<TMapItem>> SortedMaps;

    wxButton* SyncButton;
    wxStaticText* TotalMapsLabel;
    wxStaticText* StatusLabel;
    wxButton* SortLabel;
    wxTextCtrl* SearchEdit;
    MapCards* ScrollBox;

private:
    void FormShow() override;
    void FormHide() override { SaveChanges(); }
    wxWindow* MakeTopPanel();
    void GradeButtonClick(const std::shared_ptr<TMapItem>& item, const wxPoint& place);
    void LoadMinimapsLabelClick();

    wxMenu* m_sort_menu;
    wxTimer m_sync_timeout;
};

inline TMapListForm* MapListForm = nullptr;
