/*
 * Builds a dialog around the one control that fits the option's type, and writes its value back on
 * "Ok". The tag is split into scope and key when the control is made and again on "Ok", because
 * the options may have changed in between. A tag without an editable option leaves `m_control`
 * empty: the constructor then lays out nothing, and `ShowModal` returns without opening a window.
 */
#include "battleroom/single_option_dialog.h"

#include "battle/ibattle.h"
#include "battleroom/battle_page.h"
#include "battleroom/dialog_layout.h"
#include "mainwindow/main_window.h"
#include "ui/ui.h"

#include <wx/sizer.h>

namespace
{
std::optional<OptionControl> MakeControl(wxWindow* parent, const OptionsWrapper& options, const wxString& tag)
{
    const auto [scope, key] = SplitOptionTag(tag);
    const OptionSet& set = options.GetOptionSet(scope);
    // `KeyExists` hands the type back through its last argument. `OPTION_NONE` falls to the
    // default case, which makes no control.
    OptionType type = OPTION_NONE;
    options.KeyExists(key, scope, type);
    switch (type)
    {
    case OPTION_BOOL:
        return OptionControl(parent, set.bools.at(key));
    case OPTION_LIST:
        return OptionControl(parent, set.lists.at(key));
    case OPTION_NUMBER:
        return OptionControl(parent, set.numbers.at(key));
    case OPTION_STRING:
        return OptionControl(parent, set.strings.at(key));
    default:
        return std::nullopt;
    }
}
} // namespace

SingleOptionDialog::SingleOptionDialog(IBattle& battle, const wxString& tag, const BattlePage& page)
    : wxDialog(&ui().GetMainWindow(), wxID_ANY, _("Change option"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE, "OptionDialog"),
      m_battle(battle),
      m_tag(tag),
      m_page(page),
      m_control(MakeControl(this, battle.GetOptionsWrapper(), tag))
{
    if (!m_control)
        return;
    auto* content = new wxBoxSizer(wxVERTICAL);
    content->Add(m_control->GetWindow(), wxSizerFlags().Expand());
    LayOutDialog(*this, content, _("Ok"));

    // Both events share one handler. `wxEVT_TEXT_ENTER` is a command event and climbs from the
    // field to the dialog, so it can be caught here.
    Bind(wxEVT_BUTTON, &SingleOptionDialog::OnOkClicked, this, wxID_OK);
    // The fields keep the Enter key from the default button.
    Bind(wxEVT_TEXT_ENTER, &SingleOptionDialog::OnOkClicked, this);
}

int SingleOptionDialog::ShowModal()
{
    return m_control ? wxDialog::ShowModal() : wxID_CANCEL;
}

void SingleOptionDialog::OnOkClicked(wxCommandEvent&)
{
    const auto [scope, key] = SplitOptionTag(m_tag);
    // The page is asked first: once it is cut off, `||` leaves `m_battle` untouched.
    OptionType type = OPTION_NONE;
    // Another map has other options.
    if (m_page.IsCutOff() || !m_battle.GetOptionsWrapper().KeyExists(key, scope, type))
        return EndDialog(wxID_CANCEL);

    // The value is stored before it is announced, since `SendHostInfo` is given only the tag and
    // not the value.
    m_battle.GetOptionsWrapper().SetSingleOption(key, m_control->GetValue(), scope);
    m_battle.SendHostInfo(m_tag);
    EndDialog(wxID_OK);
}
