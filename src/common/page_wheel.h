#pragma once

class wxMouseEvent;

// The wheel scrolls the page, whatever lies below the pointer. Otherwise each number and choice that comes to lie there
// would change, in a battle for everybody.

/// From now on no slider, number or choice takes it. Called once, when GTK is there.
void LetControlsPassWheel();

/// For what would only keep the wheel: a window whose scroll bars have nothing to scroll, and the choices that
/// wxWidgets draws by itself. Gives it to the page around them; false when none scrolls up and down.
bool PassWheelToPage(const wxMouseEvent& event);
