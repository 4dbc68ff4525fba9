#include "common/window_utils.h"

#include "base/late_library.h"

#include <wx/dialog.h>
#include <wx/tooltip.h>

namespace
{
void EnableTooltipsIn(wxWindow& window, bool on)
{
    // The window keeps its tip, and only the control of the desktop loses it.
    if (window.GetToolTip())
        window.GTKApplyToolTip(on ? window.GetToolTipText().utf8_str().data() : nullptr);
    for (wxWindow* child : window.GetChildren())
        EnableTooltipsIn(*child, on);
}
} // namespace

void CentreWhenShown(wxTopLevelWindow& window)
{
    window.Centre();
    // The toolkit forgets it while it asks the desktop for the size of the first frames, and would then ignore a move
    // to where it believes the window to be.
    window.Bind(wxEVT_SHOW,
                [&window, place = window.GetPosition()](wxShowEvent& event)
                {
                    event.Skip();
                    if (!event.IsShown())
                        return;
                    window.Move(place + wxPoint(1, 1));
                    window.Move(place);
                });
}

void DestroyWhenHidden(wxDialog& dialog)
{
    dialog.Bind(wxEVT_SHOW,
                [&dialog](wxShowEvent& event)
                {
                    if (!event.IsShown())
                        dialog.Destroy();
                    event.Skip();
                });
}

void CloseOnEscape(wxDialog& dialog)
{
    // Where there is no "Cancel", the toolkit would press "Yes".
    dialog.SetEscapeId(wxID_CANCEL);
    dialog.Bind(wxEVT_CHAR_HOOK,
                [&dialog](wxKeyEvent& event)
                {
                    if (event.GetKeyCode() == WXK_ESCAPE)
                        dialog.Close();
                    else
                        event.Skip();
                });
}

wxDialog* FindOpenQuestion()
{
    wxDialog* newest = nullptr;
    for (wxWindow* window : wxTopLevelWindows)
    {
        auto* dialog = dynamic_cast<wxDialog*>(window);
        // What has opened above a question will be modal in a moment.
        if (dialog && (dialog->IsModal() || (newest && dialog->IsShown())))
            newest = dialog;
    }
    return newest;
}

void ComeBeforeOpenQuestions(wxDialog& box)
{
    // The desktop keeps modal windows above all others, and may miss a box that becomes one as it appears.
    using Setter = void (*)(GtkWidget*, int);
    static const auto set_modal =
        reinterpret_cast<Setter>(wxDynamicLibrary::RawGetSymbol(LoadLate("libgtk-3.so.0"), "gtk_window_set_modal"));
    if (set_modal && !box.IsShown() && FindOpenQuestion())
        set_modal(box.GetHandle(), true);

    box.CallAfter(
        [&box]
        {
            if (box.IsShown() && !box.IsModal() && FindOpenQuestion())
                box.ShowModal();
        });
}

void MakeRoomForAllChoices(wxDialog& dialog)
{
    SetFirstSize(dialog, dialog.GetSize() + dialog.FromDIP(wxSize(0, 40)));
}

void SetFirstSize(wxTopLevelWindow& window, const wxSize& size)
{
    window.SetSize(size);

    struct Allocation
    {
        int x, y, width, height;
    };
    using Setter = void (*)(GtkWidget*, const Allocation*);
    static const auto set_allocation = reinterpret_cast<Setter>(
        wxDynamicLibrary::RawGetSymbol(LoadLate("libgtk-3.so.0"), "gtk_widget_set_allocation"));
    const Allocation allocation{0, 0, size.x, size.y};
    if (set_allocation)
        set_allocation(window.GetHandle(), &allocation);
}

void EnableTooltips(bool on)
{
    wxToolTip::Enable(on);
    for (wxWindow* window : wxTopLevelWindows)
        EnableTooltipsIn(*window, on);
}
