#pragma once

#include "script.h"

/// Tells the single-player menu that a mission has been played, when the script says where: its name joins the list in
/// the file ProgressPath, and the folder ReturnPath gets a "return.lua" with the missions that come next.
///
/// The game brings that text along, as "Ford.return.lua" in the folder of the mission "Ford".
void ReportMission(const Section& game);
