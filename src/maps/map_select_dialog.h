#pragma once

#include "content/map_info.h"
#include "controls/window_place.h"

#include <wx/arrstr.h>
#include <wx/dialog.h>

#include <optional>
#include <vector>

class MapGridCtrl;
class Ui;
class wxButton;
class wxChoice;
class wxListCtrl;
class wxRadioButton;
class wxStaticText;
class wxTextCtrl;

/// The modal dialog in which the player picks a map from a grid of minimaps.
class MapSelectDialog : public wxDialog
{
public:
    MapSelectDialog(wxWindow* parent, Ui& ui);
    ~MapSelectDialog() override;

    /// Null when none is selected, which can also be after OK. The record lives as long as the dialog.
    const GarvikMap* GetSelectedMap() const;

private:
    /// How the maps are sorted along one axis of the grid.
    struct Axis
    {
        wxString GetArrow() const { return descending ? descending_arrow : ascending_arrow; }

        const wchar_t* ascending_arrow;
        const wchar_t* descending_arrow;
        bool descending;
        wxChoice* choice = nullptr;
        wxButton* direction_button = nullptr;
    };

    void AddAxis(wxSizer& column, Axis& axis, const wxString& label, const wxString& name, int key);
    wxSizer* MakeSourceBox();
    wxSizer* MakeFilterBox();
    wxSizer* MakeDetailsBox();

    void OnInit(wxInitDialogEvent& event);
    void OnMapSelected(wxCommandEvent& event);
    void OnMapGridLeftDClick(wxMouseEvent& event);

    void LoadSource();
    void LoadAll();
    void LoadRecent();
    void LoadPopular();
    void FilterAndSortGrid();

    Ui& m_ui;
    Axis m_vertical;
    Axis m_horizontal;
    wxRadioButton* m_filter_all;
    wxRadioButton* m_filter_popular;
    wxRadioButton* m_filter_recent;
    wxTextCtrl* m_filter_text;
    wxStaticText* m_map_name;
    wxListCtrl* m_map_opts_list;
    MapGridCtrl* m_mapgrid;
    std::optional<WindowPlace> m_place;

    // As they were when the dialog opened
    wxArrayString m_maps;
    std::vector<wxString> m_replays;
};
