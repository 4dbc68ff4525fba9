#include "common/window_utils.h"

#include "base/late_library.h"

#include <wx/dialog.h>

#include <algorithm>

namespace
{
bool IsQuestion(wxWindow* window)
{
    const auto* dialog = dynamic_cast<wxDialog*>(window);
    return dialog && dialog->IsModal();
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
    dialog.SetEscapeId(wxID_NONE);
    dialog.Bind(wxEVT_CHAR_HOOK,
                [&dialog](wxKeyEvent& event)
                {
                    if (event.GetKeyCode() == WXK_ESCAPE)
                        dialog.Close();
                    else
                        event.Skip();
                });
}

void ComeBeforeOpenQuestions(wxDialog& box)
{
    box.CallAfter(
        [&box]
        {
            if (box.IsShown() && !box.IsModal() && std::ranges::any_of(wxTopLevelWindows, IsQuestion))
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
