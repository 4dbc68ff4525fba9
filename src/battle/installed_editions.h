#pragma once

class IBattle;

/// The host of a game plays with the editions of game and map that he has. After a reload of the content, which may
/// have replaced them; never for a game that is somebody else's, like a recorded one.
void TakeInstalledEditions(IBattle& battle);
