/*
 * Manages the start boxes on the map picture, one optional rectangle per slot in StartRects, in
 * per cent of the map. Adding, removing and changing a box alters only the local state and
 * repaints it through the rect editor, which also holds the selection. Telling the server is a
 * separate step that the key and menu handlers take after the local change, and only when hosting.
 * Boxes can be saved to a file for the current map and loaded again.
 */
#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/map_picture.h"
#include "moxwell/battle/start_rect_editor.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/content/utility.h"
#include "moxwell/lobby/records.h"
#include "moxwell/maps/map_item.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"

#include <wx/menu.h>

namespace
{
// Shared by saving and loading, so that both use the same key for an edge.
constexpr struct
{
    const char* key;
    int TRect::*edge;
} stored_edges[] = {{"Left", &TRect::Left}, {"Top", &TRect::Top}, {"Right", &TRect::Right}, {"Bottom", &TRect::Bottom}};

// Needs an open battle, which the callers check first. The name comes from the map's hash, so maps
// with different hashes keep separate boxes.
wxString BoxesFile()
{
    return ProgramFile("lobby\\cache\\maps\\" + MapHashText(CurrentBattle->MapHash) + ".boxes");
}

wxString BoxSection(int slot)
{
    return wxString::Format("Box%d", slot);
}
} // namespace

void TBattleForm::ResetStartRects()
{
    for (int slot = 0; slot < MaxTeams; ++slot)
        RemoveStartRect(slot);
}

void TBattleForm::AddStartRect(int slot, const TRect& per_cent)
{
    // A taken slot is not overwritten; use ChangeStartRect for that. The rectangle is stored as
    // given, so a caller with unchecked numbers must limit it first, as mnuLoadBoxesClick does.
    if (slot < 0 || slot >= MaxTeams || StartRects[slot])
        return;
    StartRects[slot] = per_cent;
    RefreshStartRectsPosAndSize();
}

void TBattleForm::RemoveStartRect(int slot)
{
    if (!HasStartRect(slot))
        return;
    // The editor has to let go of the slot while the rectangle still exists.
    m_rect_editor->Forget(slot);
    StartRects[slot].reset();
    RefreshStartRectsPosAndSize();
}

void TBattleForm::ChangeStartRect(int slot, const TRect& per_cent)
{
    if (!HasStartRect(slot))
        return;
    StartRects[slot] = per_cent;
    LimitRect(*StartRects[slot], WholeMap);
    RefreshStartRectsPosAndSize();
}

void TBattleForm::RefreshStartRectsPosAndSize()
{
    m_rect_editor->Repaint();
}

void TBattleForm::SetSelectedStartRect(int slot)
{
    m_rect_editor->Select(HasStartRect(slot) ? slot : -1);
}

int TBattleForm::GetSelectedStartRect() const
{
    return m_rect_editor->Selected();
}

bool TBattleForm::IsMouseOverMapImage() const
{
    return MapImage->PictureRect().Contains(MapImage->ScreenToClient(wxGetMousePosition()));
}

void TBattleForm::OnNumberPressedOverStartRect(int digit)
{
    constexpr int digits = 10;
    const int slot = GetSelectedStartRect();
    if (slot < 0 || digit < 0 || digit >= digits)
        return;
    // The keys are in the order 1 to 9, then 0.
    const int target = (digit + digits - 1) % digits;
    // Key 1 leads to slot 0, as (1 + 9) % 10 = 0, and key 0 to slot 9. A taken target, the box's
    // own slot included, only gives a beep.
    if (HasStartRect(target))
        return wxBell();

    // The order matters: the rectangle is copied from the old slot before that is emptied, and the
    // new slot can be selected only once it has a box.
    AddStartRect(target, *StartRects[slot]);
    RemoveStartRect(slot);
    SetSelectedStartRect(target);
    if (!IsHosting())
        return;
    SendRemoveStartRect(slot);
    SendStartRect(target);
}

void TBattleForm::OnDeletePressedOverStartRect()
{
    const int slot = GetSelectedStartRect();
    if (slot < 0)
        return;
    RemoveStartRect(slot);
    if (IsHosting())
        SendRemoveStartRect(slot);
}

void TBattleForm::mnuSaveBoxesClick()
{
    if (!CurrentBattle)
        return;
    IniFile file(BoxesFile());
    // Empty slots are written as well, so nothing from an earlier save remains.
    for (int slot = 0; slot < MaxTeams; ++slot)
        for (const auto& [key, edge] : stored_edges)
            file.WriteInteger(BoxSection(slot), key, StartRects[slot].value_or(TRect()).*edge);
    file.Save(BoxesFile());
}

void TBattleForm::mnuLoadBoxesClick()
{
    if (!IsHosting())
        return;
    const IniFile file(BoxesFile());
    // Saving writes the section of slot 0 even when that slot is empty, so its absence means that
    // nothing is stored, and the present boxes stay.
    if (!file.SectionExists(BoxSection(0)))
        return;
    mnuClearBoxesClick();
    for (int slot = 0; slot < MaxTeams; ++slot)
    {
        TRect rect;
        for (const auto& [key, edge] : stored_edges)
            rect.*edge = file.ReadInteger(BoxSection(slot), key, 0);
        LimitRect(rect, WholeMap);
        // Missing keys are read as 0. A right edge at 0 leaves no width, so the slot counts as
        // empty.
        if (rect.Right == 0)
            continue;
        AddStartRect(slot, rect);
        SendStartRect(slot);
    }
}

void TBattleForm::mnuClearBoxesClick()
{
    for (int slot = 0; slot < MaxTeams; ++slot)
    {
        // Hosting is tested anew for each slot, since a line that is sent may run a script.
        if (!IsHosting() || !HasStartRect(slot))
            continue;
        RemoveStartRect(slot);
        SendRemoveStartRect(slot);
    }
}

void TBattleForm::MinimapPanelResize()
{
    // Without a map the pictures become square. A map of 16 by 8 gives 2:1 if the ratio is to be
    // kept; with the item unchecked or a size of 0 the value stays empty and no ratio is imposed.
    std::optional<wxSize> proportions;
    const std::shared_ptr<TMapItem> map = GetMapItem(CurrentMapIndex);
    if (!map)
        proportions = wxSize(1, 1);
    else if (mnuKeepRatio->IsChecked() && map->MapInfo.Width > 0 && map->MapInfo.Height > 0)
        proportions = wxSize(map->MapInfo.Width, map->MapInfo.Height);

    for (MapPicture* picture : {MapImage, MetalMapImage, HeightMapImage})
        picture->SetProportions(proportions);
    RefreshStartRectsPosAndSize();
}
