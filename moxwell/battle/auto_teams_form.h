#pragma once

#include "moxwell/battle/team_dealer.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

#include <optional>

class TeamsPreview;

/// Proposes teams of even strength, and forces them on the players.
class TAutoTeamsForm : public Form<wxDialog>
{
public:
    TAutoTeamsForm();

    /// Makes no new preview.
    void SetNumberOfTeams(int count);

    void CreatePreview();
    void ApplyCurrentConfiguration();

    std::optional<TeamsProposal> LastTeamsPreview;

    wxCheckBox* ClanCheckBox;
    wxButton* TeamsButton;
    wxButton* PlayersPerCommanderButton;
    wxCheckBox* AutoApplyCheckBox;
    TeamsPreview* PreviewBox;

private:
    void FormShow() override { CreatePreview(); }
    void ChooseNumber(wxButton& button);

    TRandomizer m_randomizer;
};

inline TAutoTeamsForm* AutoTeamsForm = nullptr;
