#pragma once

class wxAuiManager;
class wxAuiNotebook;
class wxString;
class wxWindow;

/// The main window's docking manager, for every window that adds itself as a pane.
struct AuiManagerContainer
{
    /// Null before the main window exists and after it has gone.
    wxAuiManager* manager = nullptr;
};

AuiManagerContainer& auimanager();

/// Adds a window as a pane, if there is a manager, and takes it out again when it is destroyed.
void RegisterPane(wxWindow& window, const wxString& caption);

/// Brings a page to the front. When it is there already, the keyboard stays where it is.
void SelectPage(wxAuiNotebook& tabs, wxWindow* page);

/// Takes a page out of a notebook, and leaves the player where he is.
void RemovePage(wxAuiNotebook& tabs, wxWindow* page);

/// Scrolls the pages of a notebook to the control that a key leads to. The toolkit does so by itself, but not where
/// the notebook stands in a scrolled window, too.
void KeepFocusInSight(wxAuiNotebook& tabs);
