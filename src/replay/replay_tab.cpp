/*
 * Joins the list of replays, the details of the selected one, the filter and the buttons into a
 * page, and starts the engine that suits a replay. The records live in m_replays, and the rows
 * show those that the filter accepts: AddReplay and RemoveReplay change single rows, while
 * UpdateList compares all of them with the filter. The selection is kept as an id in
 * m_sel_replay_id, which the buttons use to fetch the record afresh. Map and player list are given
 * the battle inside a record, so the details must be cleared before that record goes.
 */
#include "replay/replay_tab.h"

#include "base/checks.h"
#include "battleroom/battleroom_list_ctrl.h"
#include "common/guarded.h"
#include "controls/display_text.h"
#include "controls/download_questions.h"
#include "controls/message_box.h"
#include "maps/map_ctrl.h"
#include "replay/other_engine.h"
#include "replay/replay_list_ctrl.h"
#include "replay/replay_list_filter.h"
#include "settings/engine_profile.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/stopwatch.h>
#include <wx/tglbtn.h>

#include <unordered_set>

namespace
{
constexpr int minimap_size = 130;

void ShowEngineError(const wxString& message)
{
    ShowMessageBox(OWNER_LOBBY, message, _("Orvel error"), wxOK | wxICON_EXCLAMATION);
}
} // namespace

ReplayTab::ReplayTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    wxLogMessage("ReplayTab::ReplayTab()");
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    const wxSizerFlags below = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM);
    m_replay_listctrl = new ReplayListCtrl(this, m_replays, m_ui);
    // In a small window the open filter leaves it no room otherwise.
    m_replay_listctrl->SetMinSize({-1, 4 * GetCharHeight()});
    sizer->Add(m_replay_listctrl, wxSizerFlags(1).Expand().Border());
    sizer->Add(CreateDetails(), below);
    m_filter = new ReplayListFilter(*this);
    m_filter->Hide();
    sizer->Add(m_filter, below);
    sizer->Add(new wxStaticLine(this), below);
    sizer->Add(CreateButtons(), below);
    SetSizer(sizer);
    SetScrollRate(3, 3);
    // Needs the list, the details and the buttons, so it can't come earlier. It leaves Watch and
    // Delete disabled until a replay is selected.
    ClearSelection();

    // The ids tie each handler to one control, as events of other child windows rise to the page
    // too.
    Bind(wxEVT_LIST_ITEM_SELECTED, &ReplayTab::OnSelect, this, ReplayListCtrl::ListId);
    Bind(wxEVT_BUTTON, &ReplayTab::OnWatch, this, REPLAY_WATCH);
    Bind(wxEVT_BUTTON, &ReplayTab::OnDelete, this, REPLAY_DELETE);
    Bind(wxEVT_BUTTON, &ReplayTab::OnReload, this, REPLAY_RELOAD);
    Bind(wxEVT_TOGGLEBUTTON, &ReplayTab::OnFilterToggle, this, REPLAY_FILTER);
    Bind(wxEVT_CHECKBOX, &ReplayTab::OnFilterActive, this, REPLAY_FILTER_ACTIVE);
}

// The members of the page are destroyed before its child windows, so map and player list have to
// let go of the battle here. The filter's controls still exist at this point and can be read.
// Exceptions are caught because one that left a destructor would end the program.
ReplayTab::~ReplayTab()
{
    try
    {
        // The records go before the windows do.
        ClearDetails();
        m_filter->SaveValues();
    }
    catch (const std::exception& error)
    {
        wxLogMessage("end of the replays' page: %s", error.what());
    }
    wxLogMessage("ReplayTab::!ReplayTab()");
}

wxSizer* ReplayTab::CreateDetails()
{
    m_minimap = new MapCtrl(this, FromDIP(minimap_size), nullptr, m_ui, true, true, false, false);

    auto* texts = new wxFlexGridSizer(2, FromDIP(wxSize(8, 8)));
    texts->AddGrowableCol(1);
    // Makes a label with an empty text beside it, and returns the text for ShowDetails to fill.
    const auto add_line = [&](const wxString& label)
    {
        // However long a name is, it leaves the players their room.
        auto* text = new wxStaticText(this, wxID_ANY, "", wxDefaultPosition, FromDIP(wxSize(100, -1)),
                                      wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
        texts->Add(new wxStaticText(this, wxID_ANY, label));
        texts->Add(text, wxSizerFlags().Expand());
        return text;
    };
    m_map_text = add_line(_("Map:"));
    m_mod_text = add_line(_("Mod:"));
    texts->Add(new wxStaticText(this, wxID_ANY, _("Players:")));

    m_players = new BattleroomListCtrl(this, nullptr, m_ui, true);

    auto* details = new wxBoxSizer(wxHORIZONTAL);
    details->Add(m_minimap);
    // Of the spare width the texts get one part and the players two, while the map keeps its size.
    details->Add(texts, wxSizerFlags(1).DoubleHorzBorder());
    details->Add(m_players, wxSizerFlags(2).Expand());
    return details;
}

wxSizer* ReplayTab::CreateButtons()
{
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    const wxSizerFlags next = wxSizerFlags().CentreVertical().Border(wxLEFT);
    buttons->Add(new wxToggleButton(this, REPLAY_FILTER, " Filter "));
    buttons->Add(new wxCheckBox(this, REPLAY_FILTER_ACTIVE, _("Activated")), next);
    // Pushes the buttons that follow to the right edge.
    buttons->AddStretchSpacer();
    // This button and Delete are kept in members because the selection enables and disables them.
    m_watch_btn = new wxButton(this, REPLAY_WATCH, _("Watch"));
    buttons->Add(m_watch_btn, next);
    m_delete_btn = new wxButton(this, REPLAY_DELETE, _("Delete"));
    buttons->Add(m_delete_btn, next);
    buttons->Add(new wxButton(this, REPLAY_RELOAD, _("Reload list")), next);
    return buttons;
}

void ReplayTab::ReloadList()
{
    // From now on OnGarvikReloaded may look for further replays. Before the first filling it
    // leaves the list alone.
    m_is_filled = true;
    m_replays.RefreshList();
}

// A replay that the filter rejects gets no row, but UpdateList can still bring it in later.
void ReplayTab::AddReplay(const Replay& replay)
{
    if (m_filter->AcceptsReplay(replay))
        m_replay_listctrl->InsertAtTop(replay);
}

void ReplayTab::RemoveReplay(const Replay& replay)
{
    // There is no row when the filter has left the replay out.
    if (const long row = m_replay_listctrl->GetIndexFromData(replay.id); row != -1)
        m_replay_listctrl->DeleteItem(row);
    // False without a selection, since an empty optional equals no id.
    if (m_sel_replay_id == replay.id)
        ClearSelection();
}

void ReplayTab::RemoveAllReplays()
{
    m_replay_listctrl->DeleteAllItems();
    // The rows that come next are put on top in the order of their arrival, so an arrow would
    // promise a sorting that isn't there.
    m_replay_listctrl->ClearSortIcon();
    ClearSelection();
}

/// Touches only the rows that come or go: writing thousands anew would be felt at every key.
void ReplayTab::UpdateList()
{
    // Starts as the ids of all accepted replays and ends as those that still lack a row. With 1, 2
    // and 3 accepted and 2 and 4 listed, row 2 stays, row 4 goes, and 1 and 3 are inserted.
    std::unordered_set<unsigned> missing;
    for (const auto& [id, replay] : m_replays.GetReplaysMap())
        if (m_filter->AcceptsReplay(replay))
            missing.insert(id);
    if (m_sel_replay_id && !missing.contains(*m_sel_replay_id))
        ClearSelection();

    // Erasing does two things at once: it tells whether the listed replay is accepted, and it
    // strikes it from the missing ones. This works because KeepOnly asks once for each row.
    m_replay_listctrl->KeepOnly([&](const Replay& listed) { return missing.erase(listed.id) > 0; });
    for (const auto& [id, replay] : m_replays.GetReplaysMap())
        if (missing.contains(id))
            m_replay_listctrl->InsertAtTop(replay);
}

void ReplayTab::OnSelect(wxListEvent& event)
{
    LOG_ENTRY();
    if (event.GetIndex() == -1)
        return ClearSelection();
    try
    {
        // If this fails halfway, the handler below clears the details again, so no half-shown
        // replay stays selected.
        ShowDetails(m_replays.GetReplay(m_replay_listctrl->GetItemData(event.GetIndex())));
    }
    catch (const std::exception&)
    {
        ClearSelection();
    }
}

void ReplayTab::OnGarvikReloaded()
{
    // The player may have found his content library only now, or another one.
    if (m_is_filled)
        m_replays.CatchUp();
    // Must precede UpdateList, as the filter asks the battles whether map and mod exist. The
    // loop's own replay is const, so the record is fetched by its id to be changed.
    for (const auto& [id, replay] : m_replays.GetReplaysMap())
        m_replays.GetReplay(id).battle.RefreshMapModExists();
    UpdateList();
    // Tested after UpdateList, which may have cleared the selection. The replay is shown again
    // because its sides and its map depend on the content.
    if (m_sel_replay_id)
        Guarded([this] { ShowDetails(m_replays.GetReplay(*m_sel_replay_id)); });
}

void ReplayTab::OnOrvelTerminated()
{
    m_replays.CatchUp();
}

// Takes a record of m_replays and not a copy, since map and player list are given the address of
// its battle.
void ReplayTab::ShowDetails(Replay& replay)
{
    wxLogMessage("Selected replay %u ", replay.id);
    m_sel_replay_id = replay.id;
    m_watch_btn->Enable();
    m_delete_btn->Enable();

    OfflineBattle& battle = replay.battle;
    // Comes before the windows get the battle, so that they see its current sides and content.
    ReplayList::MatchWithContent(battle);
    m_map_text->SetLabelText(battle.GetHostMapName());
    m_mod_text->SetLabelText(battle.GetHostModName());
    m_minimap->SetBattle(&battle);
    m_minimap->UpdateMinimap();

    m_players->Clear();
    m_players->SetBattle(&battle);
    for (User& user : battle)
        m_players->AddUser(user);
}

// Leaves the selection in the list alone. ClearSelection resets that as well.
void ReplayTab::ClearDetails()
{
    m_sel_replay_id.reset();
    m_watch_btn->Disable();
    m_delete_btn->Disable();
    m_players->Clear();
    m_minimap->SetBattle(nullptr);
}

void ReplayTab::ClearSelection()
{
    m_replay_listctrl->SelectNone();
    m_replay_listctrl->ResetSelection();
    ClearDetails();
}

// The page binds no handler for a row that loses its selection, so m_sel_replay_id may be out of
// date. Each button that acts on the replay therefore calls this first, and goes on only if it
// returns true.
bool ReplayTab::ConfirmSelection()
{
    if (m_replay_listctrl->GetSelectedIndex() == -1)
        ClearDetails();
    return m_sel_replay_id.has_value();
}

void ReplayTab::OnWatch(wxCommandEvent&)
{
    if (!ConfirmSelection())
        return;
    wxLogMessage("Watching replay %u ", *m_sel_replay_id);
    Watch(m_replays.GetReplay(*m_sel_replay_id));
}

/// Works on a copy: the list is loaded anew when the content is, and while a question is open.
void ReplayTab::Watch(Replay replay)
{
    const std::optional<wxString> profile = FindEngineFor(replay);
    if (!profile)
        return;
    // Stays empty when the player's current engine fits.
    std::optional<OtherEngine> other;
    if (*profile != settings().GetOrvelCurrentIndex())
        other.emplace(*profile);

    // Downloads go to the player's own engine, and the other one gets from there what it lacks.
    OfflineBattle& battle = replay.battle;
    // The copy carries what was known when its record was last refreshed.
    battle.RefreshMapModExists();
    // Content is lacking only if neither engine has it. The mod is asked for first and the map
    // when the mod is there, so one press of the button leads to one question at most. With
    // another engine, the replay starts only after TakeContentOf has succeeded.
    if (!battle.ModExists() && !(other && other->HasModOf(battle)))
        OfferModDownload(m_ui, battle, _("You need to download the mod before you can watch this replay.\n\n"));
    else if (!battle.MapExists() && !(other && other->HasMapOf(battle)))
        OfferMapDownload(m_ui, battle, _("You need to download the map to be able to watch this replay.\n\n"));
    else if (!other)
        m_ui.WatchReplay(replay.filename, GetCurrentUsedProfile());
    else if (other->TakeContentOf(battle))
        m_ui.WatchReplay(replay.filename, other->GetProfile());
}

// An empty result means that the player has already been told why, so the caller can just stop.
std::optional<wxString> ReplayTab::FindEngineFor(const Replay& replay)
{
    const std::map<wxString, wxString> versions = settings().GetOrvelVersionList();
    if (versions.empty())
    {
        wxLogWarning("can't get orvel version from any garvik");
        ShowEngineError(_("Couldn't get your orvel versions from any garvik library."));
        return std::nullopt;
    }

    std::optional<wxString> found;
    // The version must match exactly. Once the current engine is found, nothing replaces it;
    // otherwise the last match wins. If a, b and c all fit and b is current, the result is b, and
    // if none of them is current, it is c.
    for (const auto& [profile, version] : versions)
        if (version == replay.orvel_version && found != settings().GetOrvelCurrentIndex())
            found = profile;
    if (found)
    {
        wxLogMessage("replay requires version: %s, using profile: %s", replay.orvel_version, *found);
        return found;
    }

    ShowEngineError(wxString::Format(_("No compatible installed orvel version has been found, this replay requires "
                                       "version: %s\n"),
                                     replay.orvel_version) +
                    DescribeInstalledEngines(versions));
    wxLogWarning("no orvel version supported by this replay found");
    return std::nullopt;
}

void ReplayTab::OnDelete(wxCommandEvent&)
{
    if (!ConfirmSelection())
        return;
    // Copied, because clearing the selection empties m_sel_replay_id, while the message after a
    // failure still needs the id.
    const unsigned id = *m_sel_replay_id;
    wxLogMessage("Deleting replay %u ", id);
    if (!m_replays.DeleteReplay(id))
        ShowMessageBox(OWNER_LOBBY, _("Could not delete Replay: ") + m_replays.GetReplay(id).filename, _("Error"),
                       wxOK | wxICON_INFORMATION);
}

void ReplayTab::OnReload(wxCommandEvent&)
{
    // Runs from before the removal, so the time shown covers both steps. Below one millisecond
    // there is no message.
    const wxStopWatch clock;
    m_replays.RemoveAll();
    m_replays.RefreshList();
    if (const int milliseconds = clock.Time(); milliseconds > 0)
        ShowMessageBox(OWNER_LOBBY, wxString::Format(_("List reloaded in %d milli seconds"), milliseconds),
                       _("Message"), wxOK | wxICON_INFORMATION);
}

// Shows or hides the panel without switching the filter on or off. The page then needs more or
// less room, so FitInside sets the scrolling range anew and Layout places the windows.
void ReplayTab::OnFilterToggle(wxCommandEvent& event)
{
    m_filter->Show(event.IsChecked());
    FitInside();
    Layout();
}

// Works whether or not the panel is visible, so a hidden filter can be active.
void ReplayTab::OnFilterActive(wxCommandEvent& event)
{
    m_filter->SetActive(event.IsChecked());
}
