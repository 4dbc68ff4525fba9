#pragma once

class wxAuiManager;
class wxString;
class wxWindow;

/// The main window's docking manager, for every window that adds itself as a pane. They lie in notebooks, which arrange
/// them: never call its `Update` or `LoadPerspective`.
struct AuiManagerContainer
{
    /// Null before the main window exists and after it has gone.
    wxAuiManager* manager = nullptr;
};

AuiManagerContainer& auimanager();

/// Adds a window as a pane, if there is a manager, and takes it out again when it is destroyed.
void RegisterPane(wxWindow& window, const wxString& caption);
