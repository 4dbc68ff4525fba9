#pragma once

#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

#include <array>
#include <memory>
#include <optional>

class wxBitmapComboBox;
struct BattleToOpen;
struct TLadder;
struct TReplay;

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
    void FormHide() override;
    wxSizer* MakeFields();
    wxSizer* MakeButtons();
    void SetMode(HostMode mode);
    /// A range of one number disables the tracker.
    void SetPlayersRange(int fewest, int most);
    void ShowPlayerCount();

    /// Tells the player; a script is told nothing.
    static void Refuse(const wxString& reason, MessageKind kind = MessageKind::Warning);
    /// What the fields say; nothing, after a message, when the port or the password won't do.
    std::optional<BattleToOpen> ReadFields() const;
    /// Loads the game from the disk as it is now.
    bool HasMapForMod(const wxString& mod);
    /// Sends the line, with the battle room's map, and waits for the server. True when it has opened the battle.
    bool OpenBattle(BattleToOpen battle);

    HostMode m_mode = HostMode::Normal;
    /// What a ladder prescribes, as the player has chosen it for his other battles.
    struct
    {
        int players;
        bool sends_description;
    } m_before_ladder = {};
    std::array<wxMenuItem*, 3> m_mode_items; ///< by `HostMode`
    wxStaticText* m_player_count;
    std::vector<wxWindow*> m_ladder_controls;
    std::vector<wxWindow*> m_controls_without_ladder;
};

inline THostBattleForm* HostBattleForm = nullptr;

/// Sets the battle room's fixed options, and the ranges of its trackers, as far as the ladder prescribes them.
void ApplyLadderRules(const TLadder& ladder);
