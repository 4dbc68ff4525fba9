#pragma once

/// From now on a button that is pressed by a key acts at once. GTK shows it as pressed for a quarter of a second first,
/// and whoever writes on after Return would still change the fields that it uses.
void PressButtonsAtOnce();
