/*
 * Deals the clients of the current battle into ally teams, shows the deal in a scrolled picture
 * and, for the host, forces the matching numbers on the players. Showing the dialog, pressing
 * Randomize, toggling the clan box or picking another number runs CreatePreview, which stores its
 * result in LastTeamsPreview and hands it to TeamsPreview. Applying works from that stored
 * proposal and deals nothing anew, so a preview has to come first. TeamsPreview turns the proposal
 * into placed labels once, then only paints and scrolls them.
 */
#include "moxwell/battle/auto_teams_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/host_tools.h"
#include "moxwell/battle/pickers.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

#include <wx/dcclient.h>

/// The ally teams side by side, with "VS." between them. It can be dragged with either button.
class TeamsPreview : public wxScrolledCanvas
{
public:
    explicit TeamsPreview(wxWindow* parent) : wxScrolledCanvas(parent, wxID_ANY, wxDefaultPosition, {420, 200})
    {
        SetBackgroundColour({255, 251, 240});
        // One scroll unit is one pixel. OnMouse relies on it when it adds mouse positions to
        // GetViewStart, which counts in units.
        SetScrollRate(1, 1);
        Bind(wxEVT_PAINT, [this](wxPaintEvent&) { OnPaint(); });
        for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_RIGHT_DOWN, wxEVT_LEFT_UP, wxEVT_RIGHT_UP, wxEVT_MOTION})
            Bind(type, [this](wxMouseEvent& event) { OnMouse(event); });
    }

    void SetProposal(const TeamsProposal& proposal)
    {
        m_labels.clear();
        // Add only lets the extent grow, so without this reset a smaller proposal would keep the
        // old width and height.
        m_extent = {};
        int commander_number = 0;
        for (const std::vector<PlayerGroup>& team : proposal)
        {
            wxPoint place(m_labels.empty() ? margin : m_extent.x + team_gap, margin);
            for (const PlayerGroup& commander : team)
            {
                Add({wxString::Format("Team %d:", ++commander_number), place});
                for (const DealtPlayer& player : commander)
                {
                    place.y += LineHeight();
                    Add({player.Name, place + wxSize(margin, 0), MainForm->RanksImageList.Get(player.Rank)});
                }
                place.y += LineHeight() + margin;
            }
            // Stands halfway down the team just placed. With a line height of 17, a commander with
            // two players has lines at 10, 27 and 44 and leaves place.y at 71; (71 - 17) / 2 = 27
            // is the middle line. Adding it widens m_extent, so the next team starts to the right
            // of it.
            if (&team != &proposal.back())
                Add({"VS.", {m_extent.x + team_gap, std::max(margin, (place.y - LineHeight()) / 2)}, {}, true});
        }
        SetVirtualSize(m_extent + wxSize(margin, margin));
        Refresh();
    }

private:
    static constexpr int margin = 10;
    static constexpr int team_gap = 30;
    static constexpr int picture_gap = 3;

    struct Label
    {
        wxString text;
        wxPoint place;
        wxBitmap picture = {};
        bool stands_out = false;

        int Indent() const { return picture.IsOk() ? picture.GetWidth() + picture_gap : 0; }
    };

    int LineHeight() const { return std::max(GetCharHeight(), MainForm->RanksImageList.Height()) + 1; }

    void Add(const Label& label)
    {
        m_labels.push_back(label);
        m_extent.IncTo({label.place.x + label.Indent() + GetTextExtent(label.text).x, label.place.y + LineHeight()});
    }

    void OnPaint()
    {
        wxPaintDC dc(this);
        // Shifts the origin by the scroll position, so the labels can be drawn at the places that
        // SetProposal gave them.
        DoPrepareDC(dc);
        for (const Label& label : m_labels)
        {
            dc.SetFont(label.stands_out ? GetFont().Bold() : GetFont());
            dc.SetTextForeground(label.stands_out ? *wxRED : *wxBLACK);
            if (label.picture.IsOk())
                dc.DrawBitmap(label.picture, label.place, true);
            dc.DrawText(label.text, label.place + wxSize(label.Indent(), 0));
        }
    }

    void OnMouse(const wxMouseEvent& event)
    {
        if (event.Dragging())
        {
            // The picture follows the mouse: with the view at 50, a move from 100 to 90 scrolls to
            // 60. Negative results are cut to 0 because Scroll takes -1 as "leave this direction
            // alone".
            const wxPoint view = GetViewStart() + m_last_point - event.GetPosition();
            Scroll(std::max(view.x, 0), std::max(view.y, 0));
        }
        else if (event.IsButton())
            SetCursor(event.ButtonDown() ? wxCursor(wxCURSOR_HAND) : wxNullCursor);
        m_last_point = event.GetPosition();
    }

    std::vector<Label> m_labels;
    wxSize m_extent;
    wxPoint m_last_point;
};

namespace
{
/// False when one of them has left the battle.
bool ForceNumbers(const PlayerGroup& commander, int ally, int team)
{
    // Players are looked up by name, as the proposal holds no clients. Numbers that already fit
    // are not forced again. Those forced before a missing player is met keep their new numbers.
    for (const DealtPlayer& player : commander)
    {
        const ClientPtr client = CurrentBattle ? CurrentBattle->GetClient(player.Name) : nullptr;
        if (!client)
            return false;
        if (client->GetAllyNo() != ally)
            ForceAllyNo(*client, ally);
        if (client->GetTeamNo() != team)
            ForceTeamNo(*client, team);
    }
    return true;
}
} // namespace

TAutoTeamsForm::TAutoTeamsForm() : Form("AutoTeamsForm", "Auto-teams settings", {560, 400})
{
    ClanCheckBox = NewCheckBox(this, "ClanCheckBox", "Try to team up clan players", [this] { CreatePreview(); });
    // Setting the value from code raises no click event, so no preview is asked for before
    // PreviewBox exists.
    ClanCheckBox->SetValue(true);
    TeamsButton = NewButton(this, "TeamsButton", "2", [this] { ChooseNumber(*TeamsButton); });
    PlayersPerCommanderButton =
        NewButton(this, "PlayersPerCommanderButton", "1", [this] { ChooseNumber(*PlayersPerCommanderButton); });
    PreviewBox = Own(*this, "PreviewBox", new TeamsPreview(this), "TScrollBox");
    AutoApplyCheckBox =
        NewCheckBox(this, "AutoApplyCheckBox", "Automatically apply this configuration on button click");
    AutoApplyCheckBox->Hide();
    wxButton* randomize = NewButton(this, "RandomizeButton", "Randomize", [this] { CreatePreview(); });
    wxButton* cancel = NewButton(this, "CancelButton", "Cancel", [this] { Close(); });
    wxButton* apply = NewButton(this, "ApplyButton", "Apply",
                                [this]
                                {
                                    ApplyCurrentConfiguration();
                                    CloseWith(wxID_OK);
                                });
    apply->SetDefault();

    SetContent(
        this,
        Column({Row({NewLabel(this, "TeamsLabel", "Number of teams:"), TeamsButton, Spring(),
                     NewLabel(this, "PlayersPerCommanderLabel", "Players per commander:"), PlayersPerCommanderButton}),
                ClanCheckBox, Grow(PreviewBox), AutoApplyCheckBox, Row({randomize, Spring(), cancel, apply})}));
}

void TAutoTeamsForm::SetNumberOfTeams(int count)
{
    // The buttons work with numbers counted from 0: a count of 3 is handed over as 2, and
    // CreatePreview adds the 1 again.
    ShowNumberOnButton(*TeamsButton, count - 1);
}

void TAutoTeamsForm::ChooseNumber(wxButton& button)
{
    const int choice = TBattleForm::ChooseNumberDialog(button, NumberOnButton(button));
    // A negative choice means that the menu was dismissed. Picking the same number again also
    // keeps the present deal; only Randomize is meant to reshuffle it.
    if (choice < 0 || choice == NumberOnButton(button))
        return;
    ShowNumberOnButton(button, choice);
    CreatePreview();
}

void TAutoTeamsForm::CreatePreview()
{
    if (!TBattleForm::IsBattleActive() || !CurrentBattle)
        return;
    PlayerGroup users;
    for (const ClientPtr& client : CurrentBattle->Clients)
        users.push_back({client->Name, client->GetRank(), GetClanTag(*client), !client->IsPlayer()});

    // A new seed for each preview lets Randomize come to another deal with the same players and
    // settings.
    m_randomizer.RecreateSeed(512);
    // Back from the button's number to a count. It is at least 1, even if the button yields a
    // negative number.
    const auto count_on = [](const wxButton* button) { return std::max(NumberOnButton(*button), 0) + 1; };
    LastTeamsPreview = AutoSortTeams(users, count_on(PlayersPerCommanderButton), count_on(TeamsButton),
                                     ClanCheckBox->GetValue(), m_randomizer);
    PreviewBox->SetProposal(*LastTeamsPreview);
}

void TAutoTeamsForm::ApplyCurrentConfiguration()
{
    if (!LastTeamsPreview)
        return;
    if (!TBattleForm::IsHosting())
        return BattleForm->AddTextToChat("Unable to force ally/team numbers - only host allowed to force it!",
                                         Colors.Info);

    BattleForm->AddTextToChat("Forcing team/ally numbers ...", Colors.Info);
    const TeamsProposal proposal = *LastTeamsPreview;
    int commanders = 0;
    for (const std::vector<PlayerGroup>& team : proposal)
        commanders += static_cast<int>(team.size());
    // One id for each commander over all ally teams, not one for each player: two teams of two
    // commanders need four, however many players share a commander.
    const std::vector<int> ids = IdsForPlayers(commanders);
    auto id = ids.begin();
    // The ally number is the team's place in the proposal, while ids run on across teams: with two
    // commanders each, the first team takes the first two ids and the second team the next two. A
    // failure stops here without undoing what was forced, and the closing announcement is left
    // out.
    for (int ally = 0; ally < std::ssize(proposal); ++ally)
        for (const PlayerGroup& commander : proposal[ally])
            if (!ForceNumbers(commander, ally, *id++))
                return BattleForm->AddTextToChat(
                    "Unable to force ally/team numbers (player list changed?) - try recreating the preview",
                    Colors.Error);
    SayAction("is auto-balancing teams ...");
}
