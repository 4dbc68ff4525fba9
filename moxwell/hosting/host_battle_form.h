#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

#include <memory>
#include <optional>

class TLadder;
class TReplay;
class wxBitmapComboBox;
struct BattleToOpen;

enum class HostMode
{
    Normal,
    Ladder,
    Replay
};

/// The mode in which the dialog opens the next time.
inline HostMode RequestedHostMode = HostMode::Normal;

/// Opens a battle on the server. The battle room is entered only when the server has answered.
class THostBattleForm : public Form<wxDialog>
{
public:
    THostBattleForm();

    // The three modes
    void Host1Click();
    void HostLadder1Click();
    void HostReplay1Click();

    void HostButtonClick();
    /// With an index into `LadderList`, or -1 for a normal battle.
    void TryToHostBattle(int ladder_index);
    void TryToHostReplay();

    void ApplyLadderParams(const TLadder& ladder);
    void LadderComboBoxChange();
    void RefreshButtonClick();

    /// Lists all installed games. The chosen one stays chosen; when it is gone, the first is.
    void RefillModList();
    void RefreshModListButtonClick();
    void NATRadioGroupClick();
    void CancelButtonClick();

    static bool ValidatePassword(const wxString& password);

    std::shared_ptr<TReplay> HostedReplay;

    wxSlider* PlayersTracker;
    wxBitmapComboBox* RankComboBox;
    wxTextCtrl* TitleEdit;
    wxCheckBox* AutoSendDescCheckbox;
    wxChoice* LadderComboBox;
    wxButton* RefreshButton;
    wxChoice* ModsComboBox;
    wxButton* RefreshModListButton;
    wxTextCtrl* PasswordEdit;
    wxTextCtrl* PortEdit;
    wxRadioBox* NATRadioGroup;
    wxButton* HostButton;
    wxButton* SpeedButton1;
    wxButton* CancelButton;

private:
    void FormShow() override;
    wxSizer* MakeFields();
    wxSizer* MakeButtons();
    void ChooseMode();
    void SetMode(HostMode mode);
    void ShowControlsOf(HostMode mode);

    /// What the fields say; nothing, after a message, when the port or the password won't do.
    std::optional<BattleToOpen> ReadFields() const;
    /// Sends the line and waits for the server. True when it has opened the battle.
    bool OpenBattle(const BattleToOpen& battle);

    HostMode m_mode = HostMode::Normal;
    std::unique_ptr<wxMenu> m_host_menu;
    std::vector<wxWindow*> m_ladder_controls;
    std::vector<wxWindow*> m_controls_without_ladder;
};

inline THostBattleForm* HostBattleForm = nullptr;
