#include "moxwell/forms/tab_caption.h"

#include "common/gtk.h"

#include <wx/fontutil.h>
#include <wx/notebook.h>

void SetTabBold(wxNotebook* tabs, std::size_t page, bool bold)
{
    const wxFont font = tabs->GetFont().Bold();
    if (void* caption =
            CallGtk<void*>("gtk_notebook_get_tab_label", tabs->GetHandle(), tabs->GetPage(page)->GetHandle()))
        CallGtk("gtk_widget_override_font", caption, bold ? font.GetNativeFontInfo()->description : nullptr);
}
