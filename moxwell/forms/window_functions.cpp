/*
 * Moves, enables, shows and tracks top-level windows. Two weak references to forms are its shared
 * state: `ShowAndSetFocus` writes the one that is coming to the front, `NoteActiveForm` clears it
 * and keeps the list of forms with the latest active one first, and `GetActiveForm` reads both. A
 * destroyed form turns to null in them by itself, so readers test for null. The placing functions
 * reckon with the frame that the desktop adds to a form.
 */
#include "moxwell/forms/window_functions.h"

#include <wx/bookctrl.h>
#include <wx/display.h>
#include <wx/toplevel.h>
#include <wx/weakref.h>

#include <list>

namespace
{
std::list<wxWeakRef<wxTopLevelWindow>> last_active_first;
/// Called to the front, where the desktop hasn't put it yet. A window that opens meanwhile belongs over this one, or
/// it would pull the one before back over it.
wxWeakRef<wxTopLevelWindow> coming_to_front;

void EnableWithChildren(wxWindow* panel, bool enable)
{
    panel->Enable(enable);
    for (wxWindow* child : panel->GetChildren())
        child->Enable(enable);
}

/// Asked for the window itself, the toolkit names the first screen until the desktop has answered.
wxRect ScreenBelow(const wxRect& bounds)
{
    // `GetFromPoint` gives -1 when the middle of the bounds lies on no screen; `std::max` turns
    // that into 0, the first screen.
    const int screen = wxDisplay::GetFromPoint(bounds.GetPosition() + bounds.GetSize() / 2);
    return wxDisplay(std::max(screen, 0)).GetClientArea();
}

void CenterOn(const wxRect& screen, wxTopLevelWindow* form)
{
    const wxRect bounds = GetFramedRect(*form).CentreIn(screen);
    // A form larger than the screen keeps its top left corner in view: 1000 wide on a screen of
    // 800 from 0 would start at -100, and starts at 0.
    form->Move(std::max(bounds.x, screen.x), std::max(bounds.y, screen.y));
}
} // namespace

wxRect GetFramedRect(const wxTopLevelWindow& form)
{
    return {form.GetPosition(), form.GetSize() + (form.HasFlag(wxCAPTION) ? largest_frame : wxSize())};
}

void EnableControlAndChildren(wxWindow* panel)
{
    EnableWithChildren(panel, true);
}

void DisableControlAndChildren(wxWindow* panel)
{
    EnableWithChildren(panel, false);
}

void CenterForm(wxTopLevelWindow* form)
{
    CenterOn(wxDisplay(form).GetClientArea(), form);
}

void CenterFormOverAnotherForm(wxTopLevelWindow* form, const wxTopLevelWindow* other)
{
    wxRect bounds = GetFramedRect(*form).CentreIn(GetFramedRect(*other));
    if (bounds.x < 0)
        bounds.x = other->GetPosition().x;
    // On either axis a negative start gives way to the other form's own edge.
    if (bounds.y < 0)
        bounds.y = other->GetPosition().y;

    const wxRect screen = ScreenBelow(other->GetRect());
    if (bounds.GetRight() > screen.GetRight() || bounds.GetBottom() > screen.GetBottom())
        CenterOn(screen, form);
    else
        form->Move(bounds.GetPosition());
}

void FixFormSizeConstraints(wxTopLevelWindow* form)
{
    form->SetMaxSize(wxDefaultSize);
    form->SetMinSize({50, 50});
}

void ShowAndSetFocus(wxWindow* control)
{
    wxWindow* window = control;
    // Goes up from the control to its top-level window, so with books inside books the page is
    // turned in each of them, the innermost first.
    for (; !window->IsTopLevel(); window = window->GetParent())
        if (auto* pages = dynamic_cast<wxBookCtrlBase*>(window->GetParent()))
            if (const int page = pages->FindPage(window); page != wxNOT_FOUND)
                pages->SetSelection(page);
    window->Show();
    window->Raise();
    control->SetFocus();
    // `Raise` is only a request. Until a form reports itself active, `GetActiveForm` answers with
    // this one.
    if (auto* form = dynamic_cast<wxTopLevelWindow*>(window); form && !form->IsActive())
        coming_to_front = form;
}

wxTopLevelWindow* GetActiveForm()
{
    if (coming_to_front && coming_to_front->IsShown())
        return coming_to_front;
    for (wxWindow* window : wxTopLevelWindows)
        if (auto* form = dynamic_cast<wxTopLevelWindow*>(window); form && form->IsShown() && form->IsActive())
            return form;
    // A modal window has just closed, or the engine has the keyboard.
    for (wxTopLevelWindow* form : last_active_first)
        if (form && form->IsShown() && !form->IsIconized())
            return form;
    return nullptr;
}

void NoteActiveForm(wxTopLevelWindow* form)
{
    coming_to_front.Release();
    // Drops dead entries too, and keeps each form once: after A, B, C, noting C gives C, A, B.
    std::erase_if(last_active_first, [form](const wxTopLevelWindow* known) { return !known || known == form; });
    last_active_first.emplace_front(form);
}
