#pragma once

#include <wx/dialog.h>

class wxChoice;

/// How players are spread over alliances or control teams.
struct BalanceParams
{
    int method = 1;            ///< 0 divides the ranks evenly, 1 is random
    bool clans = true;         ///< members of a clan stay together ...
    bool strong_clans = false; ///< ... even when that is unfair
    int grouping_size = 0;     ///< how many groups; 0 leaves it to the battle
};

/// Asks how to balance the players. It does nothing to a battle itself.
class AutoBalanceDialog : public wxDialog
{
public:
    /// Numbers that the dialog doesn't offer become the nearest that it does.
    AutoBalanceDialog(wxWindow* parent, const BalanceParams& params);

    BalanceParams GetParams() const;

private:
    wxChoice* m_method;
    wxChoice* m_clans;
    wxChoice* m_grouping_size;
};
