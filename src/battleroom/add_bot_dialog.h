#pragma once

#include <wx/dialog.h>

#include <vector>

class IBattle;
class wxChoice;
class wxListCtrl;
class wxTextCtrl;

/// Asks for the AI of a new bot, and online for its nick. The caller adds the bot.
class AddBotDialog : public wxDialog
{
public:
    /// Needs the battle only at its very beginning. It may show a box, after which the battle may be gone.
    AddBotDialog(wxWindow* parent, const IBattle& battle, bool single_player);

    wxString GetAIShortName() const;
    wxString GetAIVersion() const;
    /// With "_" for each blank. Not for a single player.
    wxString GetBotNick() const;

private:
    void FillAIChoice(const wxString& game);
    wxString MakeAIDisplayName(const wxString& entry) const;
    wxArrayString GetAIInfos() const;
    wxString GetAIInfo(const wxString& key, const wxString& otherwise) const;
    void OnAIChosen();
    void OnAddBotClicked(wxCommandEvent& event);

    /// As the content library gives them, in the order of the choice.
    wxArrayString m_ai_list;
    /// Of each. The library has forgotten them when content is loaded while the dialog is open.
    std::vector<wxArrayString> m_infos_of_ais;
    wxTextCtrl* m_nick = nullptr;
    wxChoice* m_ai_choice = nullptr;
    /// Null when the content library knows no skirmish AIs.
    wxListCtrl* m_ai_infos = nullptr;
};
