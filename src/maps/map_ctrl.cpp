#include "maps/map_ctrl.h"

MapCtrl::MapCtrl(wxWindow* parent, int size, IBattle*, Ui&, bool, bool, bool, bool)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxSize(size, size), wxBORDER_SIMPLE | wxFULL_REPAINT_ON_RESIZE)
{
}

void MapCtrl::SetBattle(IBattle*) {}
void MapCtrl::UpdateMinimap() {}
void MapCtrl::LoadMinimap() {}
void MapCtrl::OnMouseWheel(wxMouseEvent&) {}
