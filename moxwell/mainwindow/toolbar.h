#pragma once

class TMainForm;
class wxPanel;

/// The row of buttons at the top of the main window, with their menus.
wxPanel* NewToolbar(TMainForm& form);
