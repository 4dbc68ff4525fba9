#pragma once

class wxAuiManager;

/// The main window's docking manager, for every window that adds itself as a pane.
struct AuiManagerContainer
{
    /// Null before the main window exists and after it has gone.
    wxAuiManager* manager = nullptr;
};

AuiManagerContainer& auimanager();
