/*
 * Turns a `BalanceParams` into three drop-down lists and back again. The constructor fills the
 * lists and selects the given values, and `GetParams` reads the selections once the player has
 * answered. No table translates between them: the row of an item is its value, so the order of the
 * items is part of the meaning. The two clan flags share one list.
 */
#include "battleroom/auto_balance_dialog.h"

#include "base/convert.h"
#include "battleroom/dialog_layout.h"
#include "settings/tooltip.h"

#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

namespace
{
// The rows of the clan list, in the order in which the constructor adds them. `GetParams` compares
// the selection with these values, so enum and list have to change together.
enum ClansItem
{
    ClansNone,
    ClansFair,
    ClansAlways
};

constexpr int most_groups = 16;
} // namespace

AutoBalanceDialog::AutoBalanceDialog(wxWindow* parent, const BalanceParams& params)
    : wxDialog(parent, wxID_ANY, _("Autobalance players into teams"))
{
    auto* grid = new wxFlexGridSizer(2, ConvertDialogToPixels(wxSize(10, 4)));
    grid->AddGrowableCol(1);
    const auto add_row = [&](const wxString& label, const std::vector<wxString>& items, int selection)
    {
        grid->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical());
        auto* choice = new wxChoice(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, items.size(), items.data());
        // With two items, 5 selects row 1 and -1 selects row 0. `clamp<int>` keeps the comparison
        // signed: as an unsigned number -1 would count as huge and end up in the last row. The
        // list must not be empty.
        choice->SetSelection(std::clamp<int>(selection, 0, items.size() - 1));
        grid->Add(choice, wxSizerFlags().Expand());
        return choice;
    };

    m_method = add_row(_("Method"), {_("Divide ranks evenly"), _("Random")}, params.method);

    // The strong flag counts only together with `clans`: without that the row is "None", whatever
    // `strong_clans` says.
    const ClansItem clans = params.strong_clans ? ClansAlways : ClansFair;
    m_clans = add_row(_("Clans"), {_("None"), _("Fair"), _("Always")}, params.clans ? clans : ClansNone);
    m_clans->SetToolTip(TooltipIfEnabled(
        _("Put members of same clan ( users having same clantag, like '[smurfzor]Alice' and '[smurfzor]Bob' ) together "
          "into same alliance. \n"
          "None: nothing special for clans.\n"
          "Fair: put clanmembers into alliance, unless this makes alliances unfair.\n"
          "Always: always put clanmembers into alliance, even if that alliance is unfair.")
            .wc_str()));

    // The automatic choice takes row 0, so that the row of each number is the number itself: "3"
    // stands in row 3.
    std::vector<wxString> sizes = {_("Auto select")};
    for (int size = 1; size <= most_groups; ++size)
        sizes.push_back(IntToWxString(size));
    m_grouping_size = add_row(_("Grouping size"), sizes, params.grouping_size);

    LayOutDialog(*this, grid, _("Ok"));
}

BalanceParams AutoBalanceDialog::GetParams() const
{
    return {.method = m_method->GetSelection(),
            .clans = m_clans->GetSelection() != ClansNone,
            .strong_clans = m_clans->GetSelection() == ClansAlways,
            .grouping_size = m_grouping_size->GetSelection()};
}
