#include "controls/aui_manager.h"

#include "base/global_object_holder.h"
#include "common/gtk.h"

#include <wx/aui/auibook.h>
#include <wx/aui/framemanager.h>
#include <wx/scrolwin.h>

#include <memory>

namespace
{
/// Whether what happens now comes from a key that has been pressed.
bool IsFromKey()
{
    struct Free
    {
        void operator()(void* event) const { CallGtk("gdk_event_free", event); }
    };
    const std::unique_ptr<void, Free> event(CallGtk<void*>("gtk_get_current_event"));
    constexpr int key_press = 8;
    return event && CallGtk<int>("gdk_event_get_event_type", event.get()) == key_press;
}
} // namespace

AuiManagerContainer& auimanager()
{
    static constinit GlobalObjectHolder<AuiManagerContainer> holder;
    return holder;
}

void RegisterPane(wxWindow& window, const wxString& caption)
{
    if (!auimanager().manager)
        return;
    auimanager().manager->AddPane(&window, wxLEFT, caption);
    window.Bind(wxEVT_DESTROY,
                [&window](wxWindowDestroyEvent& event)
                {
                    event.Skip();
                    // The event also comes up from the windows inside.
                    if (event.GetEventObject() == &window && auimanager().manager)
                        auimanager().manager->DetachPane(&window);
                });
}

void SelectPage(wxAuiNotebook& tabs, wxWindow* page)
{
    // Selected again, a page loses the keyboard to its tab.
    if (tabs.GetCurrentPage() != page)
        tabs.SetSelection(tabs.GetPageIndex(page));
}

void RemovePage(wxAuiNotebook& tabs, wxWindow* page)
{
    // The toolkit tells the windows above that the player has gone to this notebook. It would come to the front.
    const wxEventBlocker nobody_came(tabs.GetParent(), wxEVT_CHILD_FOCUS);
    // And it gives the keyboard to the next page, if that is shown.
    wxWindow* const focus = wxWindow::FindFocus();
    const bool is_elsewhere = focus && !tabs.IsDescendant(focus);
    if (is_elsewhere)
        tabs.wxWindowBase::Show(false);
    tabs.RemovePage(tabs.GetPageIndex(page));
    if (is_elsewhere)
        tabs.wxWindowBase::Show(true);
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
