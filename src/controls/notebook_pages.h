#pragma once

class wxAuiNotebook;
class wxWindow;

/// Brings a page to the front. When it is there already, the keyboard stays where it is.
void SelectPage(wxAuiNotebook& tabs, wxWindow* page);

/// Takes a page out of a notebook, and leaves the player where he is.
void RemovePage(wxAuiNotebook& tabs, wxWindow* page);

/// Scrolls the pages of a notebook to the control that a key leads to. The toolkit does so by itself, but not where
/// the notebook stands in a scrolled window, too.
void KeepFocusInSight(wxAuiNotebook& tabs);
