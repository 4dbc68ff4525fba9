/*
 * Draws a unit's picture scaled to its cell, with a pixel of margin on each side; a missing
 * picture or a cell without room draws nothing.
 */
#include "moxwell/battle/unit_picture.h"

#include "base/make_fit.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/virtual_draw_tree.h"

void DrawUnitPicture(ListCell& cell, int unit)
{
    wxBitmap picture = UnitPicture(unit);
    if (!picture.IsOk())
        return;
    const wxSize size = MakeFit(picture.GetSize(), cell.rect.GetSize() - wxSize(2, 2));
    if (size.x <= 0 || size.y <= 0)
        return;
    wxBitmap::Rescale(picture, size);
    cell.dc.DrawBitmap(picture, cell.rect.GetPosition() + wxSize(1, 1), true);
}
