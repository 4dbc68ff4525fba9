/*
 * Lets the user edit the program's colours and the chat font. The constructor builds a swatch for
 * each entry of `ColorSettings`, and `FormShow` fills them from `Colors`. Chosen colours wait in
 * the swatches until `btOkClick` copies them back and has the main window and the battle window
 * take over the changes. Swatches and settings are matched by index alone, so their order must
 * stay the same.
 */
#include "moxwell/colors/colors_preference.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/colors/color_picker_form.h"
#include "moxwell/colors/swatch.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/color_table.h"

#include <wx/fontdlg.h>

namespace
{
using Rows = std::vector<std::vector<LayoutItem>>;

/// The label, the swatch and its button.
std::vector<LayoutItem> ColorRow(const ColorSetting& setting, wxWindow* swatch)
{
    // The label and the button get the swatch's parent, so that all three sit in the same group
    // box.
    wxWindow* group = swatch->GetParent();
    // The present colour is both the picker's start and its result on cancel, so a cancelled
    // choice sets the swatch to what it was.
    const auto choose = [swatch] { SetSwatchColor(swatch, InputColor("Choose a color ...", GetSwatchColor(swatch))); };
    return {NewLabel(group, setting.name + wxString("Label"), setting.label),
            Row({swatch, NewButton(group, setting.name + wxString("Button"), "...", choose, wxBU_EXACTFIT)})};
}

/// All in one column would be higher than a small screen.
wxSizer* InTwoColumns(const Rows& rows)
{
    // The first column takes the odd row: of 5 rows, 3 go left and 2 go right.
    const auto middle = rows.begin() + (std::ssize(rows) + 1) / 2;
    return Row({Tall(Grow(Fields({rows.begin(), middle}, 0))), Tall(Grow(Fields({middle, rows.end()}, 0)))},
               2 * layout_margin);
}
} // namespace

TColorsPreference::TColorsPreference() : Form("ColorsPreference", "Colors and Font Preference", wxDefaultSize, fixed)
{
    // By `ColorSetting::Group`.
    wxPanel* const groups[] = {NewGroupBox(this, "ChatColorsGroupBox", "Chat colors"),
                               NewGroupBox(this, "OtherColorsGroupBox", "Other colors")};
    Rows rows[std::size(groups)];
    for (const ColorSetting& setting : ColorSettings)
    {
        // `setting.group` indexes both `groups` and `rows`, so the boxes above must stand in the
        // order of the enumeration.
        m_swatches.push_back(NewSwatch(groups[setting.group], setting.swatch, {57, 21}));
        rows[setting.group].push_back(ColorRow(setting, m_swatches.back()));
    }
    SetContent(groups[ColorSetting::Chat], InTwoColumns(rows[ColorSetting::Chat]));
    SetContent(groups[ColorSetting::Other], Fields(rows[ColorSetting::Other], 0));

    wxPanel* font = NewGroupBox(this, "FontGroupBox", "Chat font");
    lblFontName = NewLabel(font, "lblFontName", "", wxST_ELLIPSIZE_MIDDLE);
    // With a minimum width of one pixel a long font name does not widen the dialog. The label
    // takes the room that is left and shortens its text in the middle.
    lblFontName->SetMinSize({1, wxDefaultCoord});
    SetContent(
        font, Column({Row({Grow(lblFontName), NewButton(
                                                  font, "btFont", "...", [this] { btFontClick(); }, wxBU_EXACTFIT)})}));

    wxSizer* buttons = Row({NewButton(this, "btReset", "Reset", [this] { btResetClick(); }), Spring(),
                            NewButton(this, "btCancel", "Cancel", [this] { CloseWith(wxID_CANCEL); }),
                            NewButton(this, "btOk", "Ok", [this] { btOkClick(); })});
    SetContent(this,
               Column({Row({Tall(groups[ColorSetting::Chat]), Tall(Column({groups[ColorSetting::Other], Grow(font)}))}),
                       buttons},
                      layout_margin));
}

void TColorsPreference::AssignChatFont()
{
    BattleForm->ApplyChatFont();
    MainForm->ApplyChatFont();
}

// Loads the swatches anew at each showing, which drops colours that were chosen earlier but not
// confirmed.
void TColorsPreference::FormShow()
{
    ShowColors(Colors);
    ShowFont();
}

void TColorsPreference::ShowColors(const TColors& colors)
{
    // Each setting holds a pointer to a member of `TColors`, so one loop serves all colours, and a
    // new setting needs no code here.
    for (size_t index = 0; index < m_swatches.size(); ++index)
        SetSwatchColor(m_swatches[index], colors.*ColorSettings[index].member);
}

void TColorsPreference::ShowFont()
{
    SetCaption(lblFontName, wxString::Format("%s@%d", ChatFont.Name, ChatFont.Size));
}

void TColorsPreference::btFontClick()
{
    const wxFont font = wxGetFontFromUser(this, ChatFont.ToFont());
    // The font is invalid when the user cancels the font dialog.
    if (!font.IsOk())
        return;
    ChatFont = {font.GetFaceName(), font.GetPointSize()};
    ShowFont();
}

void TColorsPreference::btResetClick()
{
    // A default `TColors` goes to the swatches only. `Colors` itself keeps its values until
    // `btOkClick`.
    ShowColors({});
    ChatFont = {};
    SetCaption(lblFontName, ChatFont.Name);
}

void TColorsPreference::btOkClick()
{
    // The colours are stored before the refreshes below, which would otherwise run with the old
    // ones.
    for (size_t index = 0; index < m_swatches.size(); ++index)
        Colors.*ColorSettings[index].member = GetSwatchColor(m_swatches[index]);
    AssignChatFont();
    MainForm->RefreshBattleList();
    MainForm->UpdateClientsListBox();
    CloseWith(wxID_OK);
}
