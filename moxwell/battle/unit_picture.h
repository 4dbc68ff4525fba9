#pragma once

class ListCell;

/// The picture of the unit with this index, as large as the cell has room for. None for a unit without one.
void DrawUnitPicture(ListCell& cell, int unit);
