#pragma once

#include "moxwell/forms/form.h"

#include <vector>

/// The numbers are those of "tips.txt".
enum class TipCategory
{
    General = 0,
    Hosting = 1,
    Joining = 2,
    Replays = 4,
};

/// Shows a random tip for the place that the player has reached.
class TTipsForm : public Form<wxDialog>
{
public:
    TTipsForm();

    void LoadTipsFile();
    /// Forced, it also shows one when the player has switched the tips off.
    void ShowTipsOfCategory(TipCategory category, bool force);
    /// When that window goes: GNOME would give the focus to a tip above it.
    void CloseAbove(const wxTopLevelWindow& window);

    void btNextTipClick();

    wxTextCtrl* mmTip = nullptr;
    wxCheckBox* chkShowTips = nullptr;

private:
    struct Tip
    {
        TipCategory category;
        wxString text;
    };

    std::vector<Tip> m_tips;
    std::vector<wxString> m_texts_of_category;
    int m_shown_last = -1;
};

inline TTipsForm* TipsForm = nullptr;
