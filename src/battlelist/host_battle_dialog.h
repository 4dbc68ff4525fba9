#pragma once

#include <wx/dialog.h>

#include <vector>

class wxCheckBox;
class wxChoice;
class wxRadioBox;
class wxRadioButton;
class wxSlider;
class wxTextCtrl;

/// Asks for the settings of a new battle. It starts with the last ones, and has stored the new ones when `ShowModal`
/// gives `wxID_OK`.
class HostBattleDialog : public wxDialog
{
public:
    enum Id
    {
        CancelId = wxID_HIGHEST,
        HostId,
        NatId,
    };

    explicit HostBattleDialog(wxWindow* parent);

private:
    wxSizer* BuildFields();
    wxSizer* BuildPlayersBox();
    wxRadioBox* BuildNatBox();
    wxSizer* BuildRankBox();
    wxSizer* BuildButtons();

    void FillModChoice();
    int ReadRankChoice() const;
    int ReadPort() const;
    void StoreChoices() const;
    /// He can type another one at once.
    void RefusePassword(const wxString& reason);

    void OnNatChoice();
    void OnOk(wxCommandEvent& event);
    void OnCancel(wxCommandEvent& event);

    wxTextCtrl* m_description;
    wxChoice* m_mod;
    wxTextCtrl* m_password;
    wxTextCtrl* m_port;
    wxCheckBox* m_test_port;
    wxCheckBox* m_relay;
    wxSlider* m_players;
    wxRadioBox* m_nat;
    std::vector<wxRadioButton*> m_ranks;
};
