#include "controls/notebook_pages.h"

#include "common/window_utils.h"

#include <gtk/gtk.h>
#include <wx/aui/auibook.h>
#include <wx/scrolwin.h>
#include <wx/toplevel.h>

void SelectPage(wxAuiNotebook& tabs, wxWindow* page)
{
    // Selected again, a page loses the focus to its tab.
    if (tabs.GetCurrentPage() != page)
        tabs.SetSelection(tabs.GetPageIndex(page));
}

void RemovePage(wxAuiNotebook& tabs, wxWindow* page)
{
    // wxWidgets tells the windows above that the player has gone to this notebook. It would come to the front.
    const wxEventBlocker nobody_came(tabs.GetParent(), wxEVT_CHILD_FOCUS);
    // And it gives the focus to the next page, if that is shown, and pulls the whole window to the front for it.
    auto& window = dynamic_cast<wxTopLevelWindow&>(*wxGetTopLevelParent(&tabs));
    wxWindow* const focus = wxWindow::FindFocus();
    const bool is_elsewhere = !window.IsActive() || (focus && !tabs.IsDescendant(focus));
    if (is_elsewhere)
        tabs.wxWindowBase::Show(false);
    tabs.RemovePage(tabs.GetPageIndex(page));
    if (is_elsewhere)
        tabs.wxWindowBase::Show(true);
    // When he comes back, he finds it there.
    if (!gtk_window_get_focus(GTK_WINDOW(window.GetHandle())))
        gtk_widget_child_focus(tabs.GetHandle(), GTK_DIR_TAB_FORWARD);
}

void LeadClicksIntoPage(wxAuiNotebook& tabs)
{
    tabs.Bind(wxEVT_CHILD_FOCUS,
              [&tabs](wxChildFocusEvent& event)
              {
                  event.Skip();
                  const auto* const row = dynamic_cast<wxAuiTabCtrl*>(event.GetWindow());
                  // Those of a page's own notebook come by, too.
                  if (!row || row->GetParent() != &tabs || IsFromKey())
                      return;
                  tabs.CallAfter(
                      [&tabs, row]
                      {
                          // In an inactive window the page would activate that for the focus.
                          wxWindow* const page = tabs.GetCurrentPage();
                          if (page && wxWindow::FindFocus() == row)
                              page->SetFocus();
                      });
              });
}

void KeepFocusInSight(wxAuiNotebook& tabs)
{
    tabs.Bind(wxEVT_CHILD_FOCUS,
              [&tabs](wxChildFocusEvent& event)
              {
                  event.Skip();
                  // A control that moves away below the mouse would lose the click.
                  if (!IsFromKey())
                      return;
                  for (size_t i = 0; i < tabs.GetPageCount(); ++i)
                      if (auto* page = dynamic_cast<wxScrolledWindow*>(tabs.GetPage(i));
                          page && page->IsDescendant(event.GetWindow()))
                          page->HandleOnChildFocus(event);
              });
}
