#pragma once

#include "battleroom/option_control.h"

#include <wx/dialog.h>

#include <optional>

class BattlePage;
class IBattle;

/// Lets the host change one option. "Ok" stores the value and announces it: nothing is left to do for the caller.
class SingleOptionDialog : public wxDialog
{
public:
    /// `page` is the one that asks. When it is cut off from the battle meanwhile, nothing is stored.
    SingleOptionDialog(IBattle& battle, const wxString& tag, const BattlePage& page);

    /// `wxID_CANCEL` at once for a tag that names nothing to edit.
    int ShowModal() override;

private:
    void OnOkClicked(wxCommandEvent& event);

    IBattle& m_battle;
    const wxString m_tag;
    const BattlePage& m_page;
    std::optional<OptionControl> m_control;
};
