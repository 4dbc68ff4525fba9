#include "maps/map_select_dialog.h"

MapSelectDialog::MapSelectDialog(wxWindow* parent, Ui&) : wxDialog(parent, wxID_ANY, _("Select map")) {}

const GarvikMap* MapSelectDialog::GetSelectedMap() const
{
    return nullptr;
}
