/*
 * Shows a form for hosting a battle and turns the player's input into stored settings. The
 * constructor creates the controls from top to bottom, then fills the mod list and matches the
 * port fields to the NAT choice. `OnOk` is the gate: a missing mod or an unusable password leaves
 * the dialog open, and only input that passes is saved by `StoreChoices` before the dialog ends
 * with `wxID_OK`. Cancelling stores nothing. Callers get just the return code and read the choices
 * from the settings, so saving has to come before closing.
 */
#include "battlelist/host_battle_dialog.h"

#include "base/convert.h"
#include "common/window_utils.h"
#include "content/igarvik.h"
#include "controls/art/icon_image_list.h"
#include "controls/message_box.h"
#include "lobby/status_words.h"
#include "settings/settings.h"
#include "settings/tooltip.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/log.h>
#include <wx/radiobox.h>
#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/slider.h>
#include <wx/statbmp.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <algorithm>

namespace
{
constexpr int fewest_players = 2;
constexpr int most_players = 32;
// One radio button is made for each rank from 0 to 6, and the number doubles as the argument for
// its icon.
constexpr int rank_count = 7;
constexpr long default_port = 8452;
constexpr long last_port = 65535;

void SetTip(wxWindow* control, const wxString& text)
{
    control->SetToolTip(TooltipIfEnabled(text.wc_str()));
}
} // namespace

HostBattleDialog::HostBattleDialog(wxWindow* parent) : wxDialog(parent, wxID_ANY, _("Host new battle"))
{
    const wxSizerFlags row = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 10);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    // The Tab key follows the order in which controls are created, so they are created in the
    // order in which they are shown.
    sizer->Add(BuildFields(), row);
    m_relay = new wxCheckBox(this, wxID_ANY, _("Relay battle to an Autohost"));
    m_relay->SetValue(settings().GetLastRelayedMode());
    sizer->Add(m_relay, row);
    sizer->Add(BuildPlayersBox(), row);

    auto* boxes = new wxBoxSizer(wxHORIZONTAL);
    m_nat = BuildNatBox();
    boxes->Add(m_nat, wxSizerFlags(1).Expand().Border(wxRIGHT, 10));
    boxes->Add(BuildRankBox(), wxSizerFlags(1).Expand());
    sizer->Add(boxes, row);
    sizer->Add(new wxStaticLine(this), row);
    sizer->Add(BuildButtons(), wxSizerFlags().Expand().Border(wxALL, 10));

    // Selecting a radio box entry in code sends no event, so the port fields are set by hand once.
    // This needs `m_nat`, `m_port` and `m_test_port` to exist already.
    OnNatChoice();
    FillModChoice();
    SetSizerAndFit(sizer);
    CloseOnEscape(*this);
    CentreWhenShown(*this);

    Bind(
        wxEVT_RADIOBOX, [this](wxCommandEvent&) { OnNatChoice(); }, NatId);
    // The buttons have ids of their own instead of `wxID_OK` and `wxID_CANCEL`, so wxDialog's
    // built-in handling of those does not apply and these handlers have to end the dialog.
    Bind(wxEVT_BUTTON, &HostBattleDialog::OnOk, this, HostId);
    Bind(wxEVT_BUTTON, &HostBattleDialog::OnCancel, this, CancelId);
}

wxSizer* HostBattleDialog::BuildFields()
{
    auto* grid = new wxFlexGridSizer(2, FromDIP(wxSize(10, 6)));
    grid->AddGrowableCol(1);
    // `field` is a template parameter because the grid takes windows and, for the port row, a
    // sizer.
    const auto add = [&](const wxString& label, auto* field)
    {
        grid->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical());
        grid->Add(field, wxSizerFlags().Expand());
    };

    m_description = new wxTextCtrl(this, wxID_ANY, settings().GetLastHostDescription());
    SetTip(m_description, _("A short description of the game, this will show up in the battle list."));
    add(_("Description"), m_description);

    m_mod = new wxChoice(this, wxID_ANY, wxDefaultPosition, wxSize(FromDIP(260), -1));
    SetTip(m_mod, _("Select the mod to play with."));
    add(_("Mod"), m_mod);

    m_password = new wxTextCtrl(this, wxID_ANY, settings().GetLastHostPassword(), wxDefaultPosition, wxDefaultSize,
                                wxTE_PASSWORD);
    m_password->SetName("password");
    SetTip(m_password, _("Password needed to join game. Keep empty for no password"));
    add(_("Password"), m_password);

    m_port = new wxTextCtrl(this, wxID_ANY, IntToWxString(settings().GetLastHostPort()));
    SetTip(m_port, _("UDP port to host game on. Default is 8452."));
    m_test_port = new wxCheckBox(this, wxID_ANY, _("Test firewall"));
    m_test_port->SetValue(settings().GetTestHostPort());
    auto* port_row = new wxBoxSizer(wxHORIZONTAL);
    port_row->Add(m_port, wxSizerFlags(1).Expand().Border(wxRIGHT, 10));
    port_row->Add(m_test_port, wxSizerFlags(1).CentreVertical());
    add(_("Port"), port_row);
    return grid;
}

wxSizer* HostBattleDialog::BuildPlayersBox()
{
    auto* box = new wxStaticBoxSizer(wxVERTICAL, this, _("Number of players"));
    // A stored number outside the slider's range is pulled to its nearest end: 0 becomes 2, and 40
    // becomes 32.
    m_players = new wxSlider(box->GetStaticBox(), wxID_ANY,
                             std::clamp(settings().GetLastPlayerNum(), fewest_players, most_players), fewest_players,
                             most_players, wxDefaultPosition, wxDefaultSize,
                             wxSL_HORIZONTAL | wxSL_AUTOTICKS | wxSL_BOTH | wxSL_LABELS);
    SetTip(m_players, _("The maximum number of players to allow in the battle."));
    box->Add(m_players, wxSizerFlags().Expand().Border(wxALL, 5));
    return box;
}

wxRadioBox* HostBattleDialog::BuildNatBox()
{
    const wxString choices[] = {_("None"), _("Hole punching")};
    auto* box = new wxRadioBox(this, NatId, _("NAT traversal"), wxDefaultPosition, wxDefaultSize, std::size(choices),
                               choices, 1, wxRA_SPECIFY_COLS);
    // A stored value other than 1 selects "None", so the selection is valid whatever the settings
    // hold.
    box->SetSelection(settings().GetLastNATSetting() == 1 ? 1 : 0);
    SetTip(box, _("NAT traversal to use."));
    return box;
}

wxSizer* HostBattleDialog::BuildRankBox()
{
    auto* box = new wxStaticBoxSizer(wxVERTICAL, this, _("Minimum Rank needed"));
    // Six columns hold three pairs of button and icon, so the seven ranks fill rows of three,
    // three and one.
    auto* grid = new wxFlexGridSizer(6, FromDIP(wxSize(0, 4)));
    // wxWidgets cuts a title that is longer than what stands below.
    grid->SetMinSize({GetTextExtent(box->GetStaticBox()->GetLabel()).x, -1});
    for (int rank = 0; rank < rank_count; ++rank)
    {
        // `wxRB_GROUP` on the first button alone joins all of them into one group, where choosing
        // one clears the others. The position in `m_ranks` is the rank, which `ReadRankChoice`
        // relies on.
        m_ranks.push_back(new wxRadioButton(box->GetStaticBox(), wxID_ANY, "", wxDefaultPosition, wxDefaultSize,
                                            rank == 0 ? wxRB_GROUP : 0));
        grid->Add(m_ranks.back(), wxSizerFlags().CentreVertical());
        grid->Add(new wxStaticBitmap(box->GetStaticBox(), wxID_ANY, icons().GetBitmap(icons().GetRankIcon(rank))),
                  wxSizerFlags().CentreVertical().Border(wxRIGHT, 12));
    }
    box->Add(grid, wxSizerFlags().Border(wxALL, 5));
    return box;
}

wxSizer* HostBattleDialog::BuildButtons()
{
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxButton(this, CancelId, _("Cancel")));
    row->AddStretchSpacer();
    auto* host = new wxButton(this, HostId, wxGETTEXT_IN_CONTEXT("verb", "Host"));
    SetTip(host, _("Start hosting the battle."));
    // Enter presses this button.
    host->SetDefault();
    row->Add(host);
    return row;
}

void HostBattleDialog::FillModChoice()
{
    // For a mod that is no longer installed `FindString` gives `wxNOT_FOUND`, which clears the
    // selection, and `OnOk` then insists on a choice. The first mod is preselected only when the
    // setting is empty and there is a mod at all.
    m_mod->Set(garvik().GetModList());
    const wxString last = settings().GetLastHostMod();
    // When the last one has gone, none is chosen: "Host" would open another game unnoticed.
    if (!last.empty())
        m_mod->SetSelection(m_mod->FindString(last));
    else if (!m_mod->IsEmpty())
        m_mod->SetSelection(0);
}

/// Text that is no port counts as none.
int HostBattleDialog::ReadPort() const
{
    long port = 0;
    // `ToLong` fails unless the whole text is a number. So "8500" stays 8500, while "8500x", "0"
    // and "70000" all give 8452. The upper bound also keeps the value within an int.
    return m_port->GetValue().ToLong(&port) && port > 0 && port <= last_port ? port : default_port;
}

int HostBattleDialog::ReadRankChoice() const
{
    const auto chosen = std::ranges::find_if(m_ranks, &wxRadioButton::GetValue);
    // The distance from the first button is the rank: with the third one chosen it is 2. With none
    // chosen the rank is 0, the lowest.
    return chosen == m_ranks.end() ? 0 : chosen - m_ranks.begin();
}

// Called only after the checks in `OnOk`, so the mod is not empty here and the password is one
// that the server's protocol can carry.
void HostBattleDialog::StoreChoices() const
{
    settings().SetLastHostDescription(m_description->GetValue());
    settings().SetLastHostMod(m_mod->GetStringSelection());
    settings().SetLastHostPassword(m_password->GetValue());
    // Stored even while the field is disabled, so the port is still there when the player returns
    // to "None".
    settings().SetLastHostPort(ReadPort());
    settings().SetTestHostPort(m_test_port->GetValue());
    settings().SetLastPlayerNum(m_players->GetValue());
    // The bare index is stored. `BuildNatBox` reads it back, and the hosting code casts it to
    // `NatType`.
    settings().SetLastNATSetting(m_nat->GetSelection());
    settings().SetLastRank(ReadRankChoice());
    settings().SetLastRelayedMode(m_relay->GetValue());
    settings().SaveSettings();
}

void HostBattleDialog::OnNatChoice()
{
    // Hole punching finds a port by itself.
    const bool needs_port = m_nat->GetSelection() == NAT_None;
    m_port->Enable(needs_port);
    m_test_port->Enable(needs_port);
}

void HostBattleDialog::OnOk(wxCommandEvent&)
{
    // Nothing is selected when no mods are installed or the last one has gone. Returning without
    // `EndDialog` keeps the dialog open with all input in place.
    if (m_mod->GetSelection() == wxNOT_FOUND)
    {
        wxLogWarning("no mod selected");
        ShowModalMessageBox(OWNER_LOBBY, _("You have to select a mod first."), _("No mod selected."));
        return;
    }
    // On the wire the password is one word among the battle's numbers.
    if (m_password->GetValue().find_first_of(" \t\r\n") != wxString::npos)
        return RefusePassword(_("The password of a battle can't contain blanks."));
    // There it stands for none: everybody could come in.
    if (m_password->GetValue() == "*")
        return RefusePassword(_("The password of a battle can't be \"*\"."));
    // Written into the control because `StoreChoices` reads from there. The placeholder is
    // therefore stored too and appears in the next dialog.
    if (m_description->IsEmpty())
        m_description->SetValue("(none)");
    StoreChoices();
    EndDialog(wxID_OK);
}

void HostBattleDialog::RefusePassword(const wxString& reason)
{
    // The box is modal, so the focus moves to the password only after the player has closed it.
    ShowModalMessageBox(OWNER_LOBBY, reason, _("Invalid password"));
    m_password->SetFocus();
}

void HostBattleDialog::OnCancel(wxCommandEvent&)
{
    EndDialog(wxID_CANCEL);
}
