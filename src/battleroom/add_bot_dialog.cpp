/*
 * Lets the player pick an AI for a new bot and answers the caller's questions about the choice.
 * The constructor builds the controls, `FillAIChoice` loads the AIs, and `OnAIChosen` then
 * refreshes the info table and the OK button, once by hand and later on each change. The entries
 * of the choice, `m_ai_list` and `m_infos_of_ais` run in parallel: the selected position is the
 * index into both, so they must grow together and in the same order. The getters read the live
 * controls and work only while the dialog exists.
 */
#include "battleroom/add_bot_dialog.h"

#include "battle/ibattle.h"
#include "battleroom/ai_name.h"
#include "battleroom/dialog_layout.h"
#include "content/igarvik.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "settings/tooltip.h"

#include <wx/button.h>
#include <wx/choice.h>
#include <wx/listctrl.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace
{
/// Key, value and description.
constexpr size_t texts_per_info = 3;

/// The server refuses a name that another bot has.
wxString GetFreeBotNick(const IBattle& battle)
{
    const auto nick = [](unsigned number) { return wxString::Format("Bot%u", number); };
    // Starts after the number of bots and only counts up. With one bot left, named Bot2, it tries
    // Bot2, finds it taken and gives Bot3.
    unsigned number = battle.GetNumBots() + 1;
    while (battle.UserExists(nick(number)))
        ++number;
    return nick(number);
}
} // namespace

AddBotDialog::AddBotDialog(wxWindow* parent, const IBattle& battle, bool single_player)
    : wxDialog(parent, wxID_ANY, _("Add bot"))
{
    auto* fields = new wxFlexGridSizer(2, FromDIP(wxSize(10, 8)));
    fields->AddGrowableCol(1);
    const auto add_field = [&](const wxString& label, wxWindow* control)
    {
        fields->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical());
        fields->Add(control, wxSizerFlags().Expand());
    };
    if (!single_player)
    {
        m_nick = new wxTextCtrl(this, wxID_ANY, GetFreeBotNick(battle));
        add_field(_("Nickname:"), m_nick);
    }
    m_ai_choice = new wxChoice(this, wxID_ANY);
    m_ai_choice->SetToolTip(TooltipIfEnabled(_("Choose the AI library to use with this bot.").wc_str()));
    add_field(_("AI:"), m_ai_choice);

    auto* content = new wxBoxSizer(wxVERTICAL);
    content->Add(fields, wxSizerFlags().Expand());
    if (garvik().SupportsFeature(GF_SKIRMISH_AIS))
    {
        m_ai_infos = new wxListCtrl(this, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(400, 130)),
                                    wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_NO_HEADER | wxBORDER_SUNKEN);
        m_ai_infos->AppendColumn(_("property"));
        m_ai_infos->AppendColumn(_("value"));
        content->Add(m_ai_infos, wxSizerFlags(1).Expand().Border(wxTOP, 10));
    }
    // `OnAIChosen` looks up the OK button without a null check, so the layout has to come before
    // it.
    LayOutDialog(*this, content, _("Add Bot"));

    m_ai_choice->Bind(wxEVT_CHOICE, [this](wxCommandEvent&) { OnAIChosen(); });
    Bind(wxEVT_BUTTON, &AddBotDialog::OnAddBotClicked, this, wxID_OK);
    // This may show a box, and the battle is not touched afterwards. The selection it makes sends
    // no event, hence the call that follows.
    FillAIChoice(battle.GetHostModName());
    OnAIChosen();
}

void AddBotDialog::FillAIChoice(const wxString& game)
{
    try
    {
        m_ai_list = garvik().GetAIList(game);
    }
    catch (const std::exception&)
    {
        // To the player this is the same as having none.
    }
    for (const wxString& entry : m_ai_list)
    {
        m_ai_choice->Append(MakeAIDisplayName(entry));
        // The size before the insertion is the index of the current AI. Without an info table an
        // empty array keeps the positions aligned.
        m_infos_of_ais.push_back(m_ai_infos ? garvik().GetAIInfos(m_infos_of_ais.size()) : wxArrayString());
    }

    if (m_ai_list.empty())
        ShowModalMessageBox(OWNER_LOBBY, _("No AI bots found in your Orvel installation."), _("No bot-libs found"));
    else
        m_ai_choice->SetSelection(std::max(0, m_ai_choice->FindString(settings().GetLastAI())));
}

wxString AddBotDialog::MakeAIDisplayName(const wxString& entry) const
{
    // Entries that shorten to the same name become "X", "X (2)" and "X (3)". The shown name is
    // what the settings remember, so it has to be unique.
    const wxString name = ShortenAIName(entry);
    wxString candidate = name;
    for (int number = 2; m_ai_choice->FindString(candidate) != wxNOT_FOUND; ++number)
        candidate = name + wxString::Format(" (%d)", number);
    return candidate;
}

void AddBotDialog::OnAIChosen()
{
    // Without an AI there is no selection to index with, so OK stays disabled.
    FindWindow(wxID_OK)->Enable(!m_ai_choice->GetStringSelection().empty());
    if (!m_ai_infos)
        return;

    m_ai_infos->DeleteAllItems();
    const wxArrayString infos = GetAIInfos();
    // Each step covers one info and leaves out its description: six texts give rows from 0 and 1,
    // then 3 and 4. The bound keeps a key without a value from being read past the end.
    for (size_t i = 0; i + 1 < infos.size(); i += texts_per_info)
        m_ai_infos->SetItem(m_ai_infos->InsertItem(m_ai_infos->GetItemCount(), infos[i]), 1, infos[i + 1]);
    for (int column : {0, 1})
        m_ai_infos->SetColumnWidth(column, wxLIST_AUTOSIZE);
}

void AddBotDialog::OnAddBotClicked(wxCommandEvent& event)
{
    settings().SetLastAI(m_ai_choice->GetStringSelection());
    // Passes the click on to wxDialog, which closes with `wxID_OK`.
    event.Skip();
}

wxArrayString AddBotDialog::GetAIInfos() const
{
    return m_infos_of_ais.empty() ? wxArrayString() : m_infos_of_ais.at(m_ai_choice->GetSelection());
}

wxString AddBotDialog::GetAIInfo(const wxString& key, const wxString& otherwise) const
{
    const wxArrayString infos = GetAIInfos();
    for (size_t i = 0; i + 1 < infos.size(); i += texts_per_info)
        if (infos[i] == key)
            return infos[i + 1];
    return otherwise;
}

wxString AddBotDialog::GetAIShortName() const
{
    // Falls back to the library's full entry, not the shown name, which may be shortened or
    // numbered.
    return m_ai_list.empty() ? wxString() : GetAIInfo("shortName", m_ai_list[m_ai_choice->GetSelection()]);
}

wxString AddBotDialog::GetAIVersion() const
{
    return GetAIInfo("version", "");
}

wxString AddBotDialog::GetBotNick() const
{
    wxString nick = m_nick ? m_nick->GetValue() : wxString();
    nick.Replace(" ", "_");
    return nick;
}
