#pragma once

#include <wx/panel.h>

class IBattle;
class Ui;

/// Shows the map of one battle with its start positions, start boxes or players, and lets the mouse edit them.
class MapCtrl : public wxPanel
{
public:
    /// `size` is the first width and height. The battle may be null. `fixed_size` has no effect.
    MapCtrl(wxWindow* parent, int size, IBattle* battle, Ui& ui, bool read_only, bool fixed_size, bool show_starts,
            bool single_player);

    /// The owner sets null before the battle is deleted.
    void SetBattle(IBattle* battle);
    /// For every change of the battle, its map or its players. Cheap unless the map is another one.
    void UpdateMinimap();
    void LoadMinimap();
    /// Steps through picture, metal and height. An owner that wants this binds `wxEVT_MOUSEWHEEL` on the control.
    void OnMouseWheel(wxMouseEvent& event);
};
