/*
 * Sorts the units of the battle's game into allowed and restricted ones, and lets the host move
 * them between the two lists. The restrictions themselves live in the battle: the handlers change
 * them there, and `ReloadRestrictions` then builds both lists anew from the content library's
 * labels and the battle's limits. News from the server takes the same path, but is gathered first,
 * so that many messages cause one reload. List items are texts made for the player, from which
 * `GetUnitName` gets back the name that the battle uses.
 */
#include "battleroom/battle_options_tab.h"

#include "battle/ibattle.h"
#include "content/igarvik.h"
#include "mainwindow/main_window.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/listbox.h>
#include <wx/numdlg.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

namespace
{
// The most that the host can enter as the limit of one unit.
constexpr long highest_limit = 500000;

/// "tank" of "Tank (tank)", and of "Tank (tank) [2]".
wxString GetUnitName(const wxString& item)
{
    // From "Tank (tank) [2]" the first call leaves "tank) [2]", and the second cuts that to
    // "tank". The last bracket counts, so "Tank (heavy) (tank)" gives "tank" as well.
    return item.AfterLast('(').BeforeLast(')');
}

// Returns names instead of rows: rows lose their meaning as soon as `ReloadRestrictions` fills the
// lists again, names don't.
std::vector<wxString> GetSelectedUnits(const wxListBox& list)
{
    wxArrayInt rows;
    list.GetSelections(rows);
    std::vector<wxString> units;
    for (const int row : rows)
        units.push_back(GetUnitName(list.GetString(row)));
    return units;
}

/// Empty when the content library can't list them.
wxArrayString GetUnitLabels(const wxString& game)
{
    try
    {
        // Without a game there is nothing to ask the library for. An exception from it also ends
        // in an empty list, so the page still works, with no units to show.
        return game.empty() ? wxArrayString() : garvik().GetUnitsList(game);
    }
    catch (const std::exception&)
    {
        return {};
    }
}

/// Each click takes an item into the selection or out of it. The toolkit would want the Ctrl key for that.
void ToggleByClick(wxListBox& list)
{
    list.Bind(wxEVT_LEFT_DOWN,
              [&list](wxMouseEvent& event)
              {
                  const int row = list.HitTest(event.GetPosition());
                  // `Skip` leaves the click to the toolkit. For a plain click on an item it isn't
                  // called: the toolkit would otherwise handle the same click again, after the
                  // selection has been changed here.
                  if (row == wxNOT_FOUND || event.HasAnyModifiers())
                      return event.Skip();
                  if (list.IsSelected(row))
                      list.Deselect(row);
                  else
                      list.Select(row);
              });
}

// Builds one captioned column and adds it to the box. Controls inside a `wxStaticBoxSizer` are
// made children of its static box, not of the page.
wxListBox* AddUnitList(wxStaticBoxSizer& box, wxWindowID id, const wxString& caption, const wxString& tip)
{
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(new wxStaticText(box.GetStaticBox(), wxID_ANY, caption), wxSizerFlags().Border(wxALL, 5));
    auto* list = new wxListBox(box.GetStaticBox(), id, wxDefaultPosition, wxSize(150, 100), wxArrayString(),
                               wxLB_MULTIPLE | wxLB_SORT | wxLB_NEEDED_SB);
    list->SetToolTip(TooltipIfEnabled(tip.wc_str()));
    ToggleByClick(*list);
    column->Add(list, wxSizerFlags(1).Expand().Border(wxALL, 5));
    box.Add(column, wxSizerFlags(1).Expand());
    return list;
}
} // namespace

BattleOptionsTab::BattleOptionsTab(wxWindow* parent, Ui& ui, IBattle& battle)
    : BattlePage(parent, "battleoptionstab"), m_ui(ui), m_battle(battle)
{
    auto* box = new wxStaticBoxSizer(wxHORIZONTAL, this, _("Unit restrictions"));
    m_allowed =
        AddUnitList(*box, AllowedListId, _("Allowed units"), _("Units in this list will be available in the game."));

    auto* buttons = new wxBoxSizer(wxVERTICAL);
    buttons->AddSpacer(50);
    // The handler is bound to the page, not to the button: a button's click climbs up through its
    // parents, and the id tells the buttons apart. For anybody but the host they are disabled.
    const auto add_button = [&](Id id, const wxString& label, const wxString& tip, auto handler)
    {
        auto* button = new wxButton(box->GetStaticBox(), id, label, wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
        button->SetToolTip(TooltipIfEnabled(tip.wc_str()));
        button->Enable(battle.IsFounderMe());
        buttons->Add(button, wxSizerFlags().Expand().Border(wxALL, 5));
        Bind(wxEVT_BUTTON, handler, this, id);
    };
    add_button(RestrictId, ">", _("Disable selected units."), &BattleOptionsTab::OnRestrict);
    add_button(AllowId, "<", _("Re-enable selected units."), &BattleOptionsTab::OnAllow);
    add_button(AllowAllId, _("<<"), _("Enable all units."), &BattleOptionsTab::OnClearRestrictions);
    box->Add(buttons, wxSizerFlags().Expand());

    m_restricted = AddUnitList(*box, RestrictedListId, _("Restricted units"),
                               _("Units in this list will not be available in the game."));

    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    sizer->Add(box, wxSizerFlags(1).Expand().Border(wxALL, 5));
    SetSizer(sizer);
    // Fills both lists, so it has to wait until `m_restricted` exists too.
    ReloadRestrictions();
}

void BattleOptionsTab::UpdateBattleOption(const wxString& tag)
{
    // The tag is compared first, so other options leave the flag alone. If 30 restrictions arrive
    // in a row, the first sets the flag and queues one reload; the other 29 find it set and
    // return.
    if (tag != OptionTag(ScopeLobby, "restrictions") || std::exchange(m_is_outdated, true))
        return;
    CallAfter(
        [this]
        {
            // Between the message and this call the page may have been cut off, or
            // `AnnounceRestrictions` may have reloaded the lists already, which clears the flag.
            if (m_is_outdated && !IsCutOff())
                ReloadRestrictions();
        });
}

void BattleOptionsTab::ReloadRestrictions()
{
    m_is_outdated = false;
    const std::map<wxString, int> restrictions = m_battle.GetRestrictions();
    wxArrayString allowed;
    wxArrayString restricted;
    for (const wxString& label : GetUnitLabels(m_battle.GetHostModName()))
    {
        // The battle knows units by name and the library lists them by label, hence the conversion
        // for the search. A limit of 2 turns "Tank (tank)" into "Tank (tank) [2]". A restricted
        // unit that the game doesn't list appears in neither list.
        if (const auto restriction = restrictions.find(GetUnitName(label)); restriction != restrictions.end())
            restricted.push_back(wxString::Format("%s [%d]", label, restriction->second));
        else
            allowed.push_back(label);
    }
    m_allowed->Set(allowed);
    m_restricted->Set(restricted);
}

void BattleOptionsTab::OnRestrict(wxCommandEvent&)
{
    // Taken before the first question: while a dialog is open, a message from the server can
    // refill the lists and lose the selection.
    const std::vector<wxString> units = GetSelectedUnits(*m_allowed);
    for (const wxString& unit : units)
    {
        // With its name: there is one question for each.
        const long limit = wxGetNumberFromUser(_("How many units of this type do you wish to allow?"), unit,
                                               _("Unit restriction"), 0, 0, highest_limit, &m_ui.GetMainWindow());
        // Has to come straight after the question. Restrictions from earlier rounds then aren't
        // announced either, as that would need the battle.
        if (IsCutOff())
            return;
        // Cancelling gives -1 and skips this unit, but the questions for the others still follow.
        // 0 is a real limit, and the unit moves to the restricted list with it.
        if (limit >= 0)
            m_battle.SetRestriction(unit, limit);
    }
    // One announcement after the loop covers all units, instead of one for each.
    if (!units.empty())
        AnnounceRestrictions();
}

void BattleOptionsTab::OnAllow(wxCommandEvent&)
{
    const std::vector<wxString> units = GetSelectedUnits(*m_restricted);
    for (const wxString& unit : units)
        m_battle.RemoveRestriction(unit);
    if (!units.empty())
        AnnounceRestrictions();
}

void BattleOptionsTab::OnClearRestrictions(wxCommandEvent&)
{
    m_battle.ClearRestrictions();
    AnnounceRestrictions();
}

/// The server doesn't repeat all of it to the host: his lists can't wait for it.
void BattleOptionsTab::AnnounceRestrictions()
{
    ReloadRestrictions();
    m_battle.SendHostInfo(HI_Restrictions);
}
