#pragma once

class wxAuiNotebook;
class wxWindow;

/// Brings a page to the front. When it is there already, the keyboard stays where it is.
void SelectPage(wxAuiNotebook& tabs, wxWindow* page);

/// Takes a page out of a notebook, and leaves the player where he is.
void RemovePage(wxAuiNotebook& tabs, wxWindow* page);

/// A click on the tab of the open page leads the player into that page, as it does from another one. The toolkit would
/// keep the keyboard on the tab. Who comes to the tabs by a key stays there: the arrows turn the pages.
void LeadClicksIntoPage(wxAuiNotebook& tabs);

/// Scrolls the pages of a notebook to the control that a key leads to. The toolkit does so by itself, but not where
/// the notebook stands in a scrolled window, too.
void KeepFocusInSight(wxAuiNotebook& tabs);
