#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

/// Puts an AI into the battle.
class TAddBotForm : public Form<wxDialog>
{
public:
    TAddBotForm();

    /// Lists the AI libraries, and the Lua AIs of the loaded game.
    void ReloadButtonClick();
    void AddBotButtonClick();

    // All count from 0.
    void SetTeamNo(int team);
    void SetAllyNo(int ally);
    void SetColorIndex(int index);
    /// Limited to the sides that the game has.
    void SetSide(int side);
    /// After a change of the game: the side of the same name, or else the first.
    void KeepSideByName();

    wxChoice* AIComboBox;
    wxButton* ReloadButton;
    wxTextCtrl* BotNameEdit;
    wxButton* BotTeamButton;
    wxButton* BotAllyButton;
    wxButton* BotSideButton;
    wxButton* BotTeamColorButton;
    wxButton* AddBotButton;

private:
    void FormShow() override;
    void MakePickers();

    int m_side = 0;
    int m_color_index = 0;
};

inline TAddBotForm* AddBotForm = nullptr;
