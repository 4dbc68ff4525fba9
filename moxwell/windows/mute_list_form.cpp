/*
 * Shows one channel's mute list while it arrives. The constructor puts the window into open_forms,
 * Find looks it up there by channel, and FormClose takes it out again. The names must be added to
 * MuteListBox between Reset and Finish.
 */
#include "moxwell/windows/mute_list_form.h"

#include "common/shorten.h"
#include "common/steady_app.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/unused_name.h"

#include <wx/statusbr.h>

namespace
{
std::vector<wxWeakRef<TMuteListForm>> open_forms;
} // namespace

TMuteListForm::TMuteListForm(const wxString& channel)
    : Form(UnusedFormName("MuteListForm"), "Mute list of #" + Shorten(channel), {440, 320}, fixed), m_channel(channel)
{
    MuteListBox = NewListBox(this, "MuteListBox");
    wxButton* close = NewButton(this, "CloseButton", "Close", [this] { Close(); });
    close->SetDefault();
    StatusBar = Own(*this, "StatusBar", new wxStatusBar(this, wxID_ANY, wxSTB_ELLIPSIZE_END));
    Dock(StatusBar, Align::Bottom);
    SetContent(this, Column({Grow(MuteListBox), Row({Spring(), close})}));
    Reset();
    open_forms.emplace_back(this);
}

TMuteListForm* TMuteListForm::Find(const wxString& channel)
{
    const auto found =
        std::ranges::find_if(open_forms, [&](const auto& form) { return form && form->m_channel == channel; });
    return found == open_forms.end() ? nullptr : found->get();
}

void TMuteListForm::Reset()
{
    MuteListBox->Clear();
    StatusBar->SetStatusText("Receiving mute list ...");
}

void TMuteListForm::Finish()
{
    StatusBar->SetStatusText("Done.");
    // An empty box means that no name came since Reset. The line put in then is an ordinary row,
    // which Reset clears like the others.
    if (MuteListBox->IsEmpty())
        MuteListBox->Append("--- mute list is empty ---");
}

void TMuteListForm::FormClose()
{
    // A weak reference turns null only when its window is destroyed, so until then Find would
    // still return the closed window if its entry stayed.
    std::erase_if(open_forms, [this](const auto& form) { return form.get() == this; });
    SteadyApp::DestroyAfterHandlers(*this);
}
