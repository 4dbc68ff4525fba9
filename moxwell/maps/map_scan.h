#pragma once

/// Fills `MapList` with what is installed now, and with it the map window and the battle room.
void ReloadMapList(bool show_progress);
