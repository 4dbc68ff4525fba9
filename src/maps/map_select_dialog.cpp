/*
 * Lets the player pick a map from a grid that is narrowed by source and text and sorted by two
 * keys. Choosing a source empties the grid and gives it the names; maps already described appear
 * at once, the others as their answers come. Filter and sort work on what is there, so they run
 * after a change of the choices and again when the last description has arrived. The constructor
 * reads the stored choices, `OnInit` fetches the lists when the dialog opens, and the destructor
 * stores the choices, however the dialog was closed.
 */
#include "maps/map_select_dialog.h"

#include "base/checks.h"
#include "battle/battle.h"
#include "common/shorten.h"
#include "content/igarvik.h"
#include "controls/display_text.h"
#include "lobby/server.h"
#include "maps/map_facts.h"
#include "maps/map_grid_ctrl.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/choice.h>
#include <wx/listctrl.h>
#include <wx/radiobut.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <algorithm>

namespace
{
/// As the settings store them.
enum Source
{
    SOURCE_ALL,
    SOURCE_RECENT,
    SOURCE_POPULAR
};

/// In the order of `MapGridCtrl::SortKey`.
constexpr const char* sort_key_labels[] = {wxTRANSLATE("Name"),
                                           wxTRANSLATE("Tidal strength"),
                                           wxTRANSLATE("Gravity"),
                                           wxTRANSLATE("Max metal"),
                                           wxTRANSLATE("Extractor radius"),
                                           wxTRANSLATE("Minimum wind"),
                                           wxTRANSLATE("Maximum wind"),
                                           wxTRANSLATE("Average wind"),
                                           wxTRANSLATE("Size (map area)"),
                                           wxTRANSLATE("Aspect ratio"),
                                           wxTRANSLATE("Number of start positions")};

/// Passes the maps that have a text in their name, description or author, in whatever case.
class MapFilterPredicate
{
public:
    // The text is put into lower case once here, and the fields at each comparison in `IsIn`.
    explicit MapFilterPredicate(const wxString& text) : m_text(text.Lower()) {}

    bool operator()(const GarvikMap& map) const
    {
        return IsIn(map.name) || IsIn(map.info.description) || IsIn(map.info.author);
    }

private:
    // As long as nothing is typed, each field matches, so all maps pass.
    bool IsIn(const wxString& field) const { return m_text.empty() || field.Lower().Contains(m_text); }

    wxString m_text;
};
} // namespace

MapSelectDialog::MapSelectDialog(wxWindow* parent, Ui& ui)
    : wxDialog(parent, wxID_ANY, _("Select map"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_ui(ui),
      m_vertical{L"\u1D20", L"\u1D27", settings().GetMapSelectorVerticalSortorder()},
      m_horizontal{L">", L"<", settings().GetMapSelectorHorizontalSortorder()}
{
    const wxSizerFlags framed = wxSizerFlags().Expand().Border(wxALL, 5);
    auto* const column = new wxBoxSizer(wxVERTICAL);
    // The axes are members because the handlers made in `AddAxis` keep references to them. Filling
    // the controls sends no events, so no handler runs before the grid exists.
    AddAxis(*column, m_vertical, _("Vertical sort key"), "ID_VERTICAL",
            settings().GetMapSelectorVerticalSortkeyIndex());
    AddAxis(*column, m_horizontal, _("Horizontal sort key"), "ID_HORIZONTAL",
            settings().GetMapSelectorHorizontalSortkeyIndex());
    column->Add(MakeSourceBox(), framed);
    column->Add(MakeFilterBox(), framed);
    column->Add(MakeDetailsBox(), wxSizerFlags(framed).Proportion(1));
    column->Add(CreateStdDialogButtonSizer(wxOK | wxCANCEL), wxSizerFlags().Centre().Border(wxALL, 5));

    m_mapgrid = new MapGridCtrl(this, ui, wxSize(600, 400));
    m_mapgrid->SetName("ID_MAPGRID");
    auto* const all = new wxBoxSizer(wxHORIZONTAL);
    all->Add(column, framed);
    all->Add(m_mapgrid, wxSizerFlags(framed).Proportion(1));
    SetSizerAndFit(all);
    m_place.emplace(*this, "MapSelector", wxSize(880, 600), wxPoint(50, 50));

    Bind(wxEVT_INIT_DIALOG, &MapSelectDialog::OnInit, this);
    Bind(MapGridCtrl::SelectionChangedEvt, &MapSelectDialog::OnMapSelected, this);
    // Maps join the grid in the order of their answers and unfiltered; this puts them in their
    // places.
    Bind(MapGridCtrl::AllInfoLoadedEvt, [this](wxCommandEvent&) { FilterAndSortGrid(); });
    // Mouse events don't travel up to the parent as command events do, so this one has to be bound
    // to the grid itself.
    m_mapgrid->Bind(wxEVT_LEFT_DCLICK, &MapSelectDialog::OnMapGridLeftDClick, this);
    // Without a mouse the player types a part of the name, and presses Enter.
    Bind(
        wxEVT_BUTTON,
        [this](wxCommandEvent& event)
        {
            // The selection is set at once, though its event comes later, so `GetSelectedMap`
            // already has it when the dialog closes. `Skip` then lets the dialog's own handler do
            // the closing. With several maps and no selection, "OK" still closes it, and the
            // result is null.
            m_mapgrid->SelectOnlyMap();
            event.Skip();
        },
        wxID_OK);
}

// The child controls can still be read here, as the base class destroys them only afterwards. An
// exception that left a destructor would end the program, so a failure to store is just logged.
MapSelectDialog::~MapSelectDialog()
{
    try
    {
        settings().SetMapSelectorHorizontalSortkeyIndex(m_horizontal.choice->GetSelection());
        settings().SetMapSelectorVerticalSortkeyIndex(m_vertical.choice->GetSelection());
        settings().SetMapSelectorHorizontalSortorder(m_horizontal.descending);
        settings().SetMapSelectorVerticalSortorder(m_vertical.descending);
        settings().SetMapSelectorFilterRadio(m_filter_all->GetValue()      ? SOURCE_ALL
                                             : m_filter_recent->GetValue() ? SOURCE_RECENT
                                                                           : SOURCE_POPULAR);
    }
    catch (const std::exception& error)
    {
        wxLogMessage("choices of the map selection: %s", error.what());
    }
}

// Null without a selection. The record belongs to the grid, which is a child of this dialog, so
// whoever needs it for longer than the dialog has to copy it.
const GarvikMap* MapSelectDialog::GetSelectedMap() const
{
    LOG_ENTRY();
    return m_mapgrid->GetSelection();
}

void MapSelectDialog::AddAxis(wxSizer& column, Axis& axis, const wxString& label, const wxString& name, int key)
{
    column.Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 5));

    axis.choice = new wxChoice(this, wxID_ANY);
    axis.choice->SetName(name + "_CHOICE");
    for (const char* key_label : sort_key_labels)
        axis.choice->Append(wxGetTranslation(key_label));
    // A stored number may be out of range: with 11 labels, 0 to 10 are kept, while -1 or 11
    // becomes 0, the name.
    axis.choice->SetSelection(key >= 0 && key < std::ssize(sort_key_labels) ? key : 0);
    axis.choice->Bind(wxEVT_CHOICE, [this](wxCommandEvent&) { FilterAndSortGrid(); });

    // Makes the button a square as high as the choice beside it.
    const int side = axis.choice->GetBestSize().y;
    axis.direction_button =
        new wxButton(this, wxID_ANY, axis.GetArrow(), wxDefaultPosition, wxSize(side, side), wxBU_EXACTFIT);
    axis.direction_button->SetName(name + "_DIRECTION");
    // `axis` is captured by reference, so the flag that changes here is the one that
    // `FilterAndSortGrid` and the destructor read.
    axis.direction_button->Bind(wxEVT_BUTTON,
                                [this, &axis](wxCommandEvent&)
                                {
                                    axis.descending = !axis.descending;
                                    axis.direction_button->SetLabel(axis.GetArrow());
                                    FilterAndSortGrid();
                                });

    auto* const row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(axis.choice, wxSizerFlags(1).Border(wxALL, 5));
    row->Add(axis.direction_button, wxSizerFlags().Border(wxALL, 5));
    column.Add(row, wxSizerFlags().Expand());
}

wxSizer* MapSelectDialog::MakeSourceBox()
{
    auto* const box = new wxStaticBoxSizer(wxVERTICAL, this, _("Show"));
    // The buttons are made one after another with the same parent, which makes them one group in
    // which choosing one clears the others. What is chosen is read from the buttons themselves, so
    // `LoadSource` needs no argument.
    const auto add = [&](const wxString& name, const wxString& label, const wxString& tip)
    {
        auto* const button = new wxRadioButton(box->GetStaticBox(), wxID_ANY, label);
        button->SetName(name);
        button->SetToolTip(TooltipIfEnabled(tip.wc_str()));
        button->Bind(wxEVT_RADIOBUTTON, [this](wxCommandEvent&) { LoadSource(); });
        box->Add(button, wxSizerFlags().Expand());
        return button;
    };
    m_filter_all = add("ID_FILTER_ALL", _("All maps"), _("Shows all available maps"));
    m_filter_popular =
        add("ID_FILTER_POPULAR", _("Popular maps"),
            _("Shows only maps which are currently being player on the server. You must be online to use this."));
    m_filter_recent = add("ID_FILTER_RECENT", _("Recently played maps"),
                          _("Shows only maps you played recently. (Based on your replays.)"));
    return box;
}

wxSizer* MapSelectDialog::MakeFilterBox()
{
    auto* const box = new wxStaticBoxSizer(wxVERTICAL, this, _("Filter"));
    m_filter_text = new wxTextCtrl(box->GetStaticBox(), wxID_ANY);
    m_filter_text->SetName("ID_FILTER_TEXT");
    m_filter_text->SetToolTip(
        TooltipIfEnabled(_("Shows only maps which contain this text in their name or description.").wc_str()));
    // Runs at each change of the text. That is cheap enough for typing, as it only goes through
    // descriptions that are already held and asks for none.
    m_filter_text->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { FilterAndSortGrid(); });
    box->Add(m_filter_text, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 5));
    return box;
}

wxSizer* MapSelectDialog::MakeDetailsBox()
{
    auto* const box = new wxStaticBoxSizer(wxVERTICAL, this, _("Map details"));
    // The fixed size keeps a long description from changing the layout each time another map is
    // selected.
    m_map_name = new wxStaticText(box->GetStaticBox(), wxID_ANY, "", wxDefaultPosition, wxSize(170, 90),
                                  wxST_NO_AUTORESIZE, "ID_MAP_NAME");
    box->Add(m_map_name, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 5));

    m_map_opts_list = new wxListCtrl(box->GetStaticBox(), wxID_ANY, wxDefaultPosition, wxSize(170, 120),
                                     wxLC_REPORT | wxLC_NO_HEADER | wxBORDER_NONE);
    m_map_opts_list->SetName("ID_MAP_OPTS_LIST");
    m_map_opts_list->SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE));
    m_map_opts_list->SetFont(wxFontInfo(8));
    m_map_opts_list->AppendColumn(_("Option"));
    constexpr int value_width = 80;
    m_map_opts_list->AppendColumn(_("Value"), wxLIST_FORMAT_LEFT, value_width);
    // One row for each fact, in the order of `map_facts`; `OnMapSelected` relies on that when it
    // fills in the values by row number.
    for (const auto& row : map_facts)
        m_map_opts_list->InsertItem(m_map_opts_list->GetItemCount(), wxGetTranslation(row.label));
    // Has to follow the inserting, because the width is measured from the labels that are there.
    m_map_opts_list->SetColumnWidth(0, wxLIST_AUTOSIZE);
    wxRect row;
    m_map_opts_list->GetItemRect(0, row);
    // All rows, but with large letters they would push "OK" out of the screen.
    const int all_rows = m_map_opts_list->GetItemCount() * row.height + row.height / 2;
    m_map_opts_list->SetMinSize({m_map_opts_list->GetColumnWidth(0) + value_width, std::min(all_rows, FromDIP(150))});
    box->Add(m_map_opts_list, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 5));
    return box;
}

// Runs when the dialog is about to be shown. What can be chosen is settled here and isn't updated
// while the dialog is open.
void MapSelectDialog::OnInit(wxInitDialogEvent&)
{
    LOG_ENTRY();
    m_maps = garvik().GetMapList();
    garvik().GetReplayList(m_replays);
    // Empty names must go before the test below, or they alone would enable the choice of recent
    // maps.
    std::erase(m_replays, "");
    m_filter_popular->Enable(m_ui.IsConnected());
    m_filter_recent->Enable(!m_replays.empty());

    const int source = settings().GetMapSelectorFilterRadio();
    // A stored source counts only if its button can be used now; otherwise all maps are shown.
    // `IsThisEnabled` asks for the button's own state, whatever that of its parents.
    if (source == SOURCE_POPULAR && m_filter_popular->IsThisEnabled())
        m_filter_popular->SetValue(true);
    else if (source == SOURCE_RECENT && m_filter_recent->IsThisEnabled())
        m_filter_recent->SetValue(true);
    else
        m_filter_all->SetValue(true);
    // `SetValue` sends no event, so the first loading has to be started by hand.
    LoadSource();
    m_filter_text->SetFocus();
}

void MapSelectDialog::OnMapSelected(wxCommandEvent& event)
{
    LOG_ENTRY(event.GetString());
    // The event was queued, and a filter or another source may have dropped the selection since.
    // The grid is therefore asked for the current one, instead of looking up the name in the
    // event.
    const GarvikMap* const map = m_mapgrid->GetSelection();
    if (!map)
        return;
    // `Trim` works on the right end, so without a description the two line breaks go too.
    const wxString text = (MakeMapDisplayName(map->name) + "\n\n" + map->info.description).Trim();
    // `SetLabelText` shows an ampersand as it is, where `SetLabel` would take it for the mark of a
    // shortcut key.
    m_map_name->SetLabelText(text);
    // The label has room for a few lines.
    m_map_name->SetToolTip(TooltipIfEnabled(Shorten(text, longest_tip).wc_str()));
    for (int row = 0; row < std::ssize(map_facts); ++row)
        m_map_opts_list->SetItem(row, 1, map_facts[row].text(map->info));
}

void MapSelectDialog::OnMapGridLeftDClick(wxMouseEvent&)
{
    LOG_ENTRY();
    // The first click of the two has already selected the map, or cleared the selection if it was
    // beside the maps; then the dialog stays open.
    if (m_mapgrid->GetSelection())
        EndDialog(wxID_OK);
}

// Emptying the grid also drops its selection, but the grid keeps the descriptions, so going back
// to an earlier source needs no new requests for them.
void MapSelectDialog::LoadSource()
{
    m_mapgrid->RemoveAllMaps();
    if (m_filter_popular->GetValue())
        LoadPopular();
    else if (m_filter_recent->GetValue())
        LoadRecent();
    else
        LoadAll();
    FilterAndSortGrid();
}

void MapSelectDialog::LoadAll()
{
    LOG_ENTRY();
    for (const wxString& name : m_maps)
        m_mapgrid->ShowMap(name);
}

void MapSelectDialog::LoadRecent()
{
    LOG_ENTRY();
    // Going through the maps rather than the replays names a map once, however often it was
    // played.
    for (const wxString& name : m_maps)
    {
        // The engine names a replay after its date, map and version.
        const wxString pattern = "_" + name.BeforeLast('.') + "_";
        // For "Delta.smf" the pattern is "_Delta_", which is found in "x_Delta_91.sdf" but not in
        // "x_DeltaSiege_91.sdf": the underscores keep a name from matching the beginning of a
        // longer one.
        if (std::ranges::any_of(m_replays, [&](const wxString& path) { return path.Contains(pattern); }))
            m_mapgrid->ShowMap(name);
    }
}

void MapSelectDialog::LoadPopular()
{
    LOG_ENTRY();
    // The button was enabled when the dialog opened, but the connection may have ended since.
    if (!m_ui.IsConnected())
        return;
    // Several battles may be on the same map; the grid gives it one cell all the same. Maps that
    // the player doesn't have are passed over.
    for (const Battle& battle : m_ui.GetServer().GetBattles())
        if (garvik().MapExists(battle.GetHostMapName()))
            m_mapgrid->ShowMap(battle.GetHostMapName());
}

void MapSelectDialog::FilterAndSortGrid()
{
    LOG_ENTRY();
    const auto key = [](const Axis& axis) { return static_cast<MapGridCtrl::SortKey>(axis.choice->GetSelection()); };
    // Filtering builds the cells anew in the order of the names, so sorting has to come after it.
    // The rows for the horizontal key also depend on how many maps have passed.
    m_mapgrid->ApplyFilter(MapFilterPredicate(m_filter_text->GetValue()));
    m_mapgrid->Sort(key(m_vertical), key(m_horizontal), m_vertical.descending, m_horizontal.descending);
    m_mapgrid->Refresh();
}
