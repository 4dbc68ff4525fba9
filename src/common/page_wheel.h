#pragma once

class wxMouseEvent;

// On a page that scrolls up and down the wheel scrolls the page, whatever lies below the pointer. Otherwise each number
// and choice that comes to lie there would change.

/// For sliders and numbers: from now on they leave the wheel to such a page; and for choices, which leave it alone
/// everywhere. Called once, when GTK is there.
void LetControlsPassWheel();

/// For what would only keep the wheel: a window whose scroll bars have nothing to scroll, and the choices that the
/// toolkit draws by itself. Gives it to the page around them; false when there is none that scrolls.
bool PassWheelToPage(const wxMouseEvent& event);
