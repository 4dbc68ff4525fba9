/*
 * Fills the menus for numbers, colours and sides, and shows a choice on a button. Item ids are
 * `first_id` plus an index from 0, so a handler gets the index back by subtracting. Numbers are
 * counted from 0 inside and from 1 on the screen; ShowNumberOnButton and NumberOnButton convert
 * between the two.
 */
#include "moxwell/battle/pickers.h"

#include "moxwell/battle/battle_state.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/controls.h"
#include "moxwell/lobby/line.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

#define GDK_DISABLE_DEPRECATION_WARNINGS // GTK 3 has no newer way
#include <gtk/gtk.h>
#include <wx/menu.h>

namespace
{
/// An item can't have both a picture and wxWidgets' mark.
void AppendPictureItem(wxMenu& menu, int id, const wxString& caption, const wxBitmap& picture, bool is_current)
{
    // Escaping keeps an "&" in a caption visible instead of making it an access key. The space
    // stands for an empty caption, as an ordinary item needs a label.
    const wxString label = wxControl::EscapeMnemonics(caption.empty() ? wxString(" ") : caption);
    auto* item = new wxMenuItem(&menu, id, is_current ? label + L"  \u2713" : label);
    if (picture.IsOk())
        item->SetBitmap(picture);
    menu.Append(item);
    // Has to follow Append, which creates the GTK widget, and applies just to items with a
    // picture, since others are no image items. Without it GTK's settings may hide the picture.
    if (picture.IsOk())
        gtk_image_menu_item_set_always_show_image(GTK_IMAGE_MENU_ITEM(item->GetMenuItem()), true);
}

wxBitmap Swatch(int color_index)
{
    return MainForm->ColorImageList.Get(ColorSquaresOffset + color_index);
}
} // namespace

// The item for number 0 reads "1".
void AppendNumberItems(wxMenu& menu, int first_id, int current)
{
    for (int number = 0; number < MaxTeams; ++number)
        menu.AppendCheckItem(first_id + number, std::to_string(number + 1))->Check(number == current);
}

void AppendColorItems(wxMenu& menu, int first_id, int current)
{
    for (int index = 0; index < TeamColorCount; ++index)
        AppendPictureItem(menu, first_id + index, wxString::Format("Color %d", index), Swatch(index), index == current);
}

void AppendSideItems(wxMenu& menu, int first_id, int current)
{
    for (int side = 0; side < SideList.Count(); ++side)
        AppendPictureItem(menu, first_id + side, SideList[side], SidePicture(side), side == current);
}

void ShowNumberOnButton(wxButton& button, int number)
{
    SetCaption(&button, std::to_string(number + 1));
    ComponentOf(&button).Tag = number;
}

// Goes by the caption, not the Tag. A caption that is no whole number counts as "1" and gives 0;
// one above MaxTeams gives MaxTeams - 1.
int NumberOnButton(const wxButton& button)
{
    return std::clamp(WholeInteger(button.GetLabel()).value_or(1), 1, MaxTeams) - 1;
}

void ShowColorOnButton(wxButton& button, int color_index)
{
    // Without a valid swatch the button keeps the bitmap it has.
    if (const wxBitmap swatch = Swatch(color_index); swatch.IsOk())
        button.SetBitmap(swatch);
}

void ShowSideOnButton(wxButton& button, int side)
{
    // Stored before the check, so the number is kept even if SideList doesn't have that side; the
    // caption and picture then stay as they were.
    ComponentOf(&button).Tag = side;
    if (!SideList.HasIndex(side))
        return;
    SetCaption(&button, wxControl::EscapeMnemonics(SideList[side]));
    if (const wxBitmap picture = SidePicture(side); picture.IsOk())
        button.SetBitmap(picture);
}
