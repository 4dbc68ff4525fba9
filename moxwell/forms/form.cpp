#include "moxwell/forms/form.h"

#include "common/resource_pictures.h"
#include "common/window_utils.h"
#include "moxwell/forms/component.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/preferences/preferences.h"

#include <gdk/gdkx.h>
#include <gtk/gtk.h>
#include <wx/dcclient.h>
#include <wx/display.h>
#include <wx/settings.h>
#include <wx/sizer.h>

namespace
{
/// What `FixFormSizeConstraints` allows, and what a form without a size grows from.
const wxSize smallest(50, 50);

/// The main window and the battle always have a button there: Xfce gives the focus to no other window by itself.
long WithTaskbarChoice(const wxString& form_name, long style)
{
    const bool has_button = CurrentPreferences.TaskbarButtons || form_name == "MainForm" || form_name == "BattleForm";
    return has_button ? style : style | wxFRAME_NO_TASKBAR;
}

void LayOutAll(wxWindow& window)
{
    if (window.GetSizer())
        window.Layout();
    for (wxWindow* child : window.GetChildren())
        if (!child->IsTopLevel())
            LayOutAll(*child);
}

/// When the program starts, none has been active yet.
const wxWindow* FormToOpenOver()
{
    return GetActiveForm() ? GetActiveForm() : wxTheApp->GetTopWindow();
}

/// Window managers keep a dialog without a parent above all windows of its program, also above their questions. So a
/// large one is a window like any other, and a small one stays above the window that it was opened over.
void SetStacking(wxDialog& dialog)
{
    GtkWindow* const window = GTK_WINDOW(dialog.GetHandle());
    const wxWindow* below = FormToOpenOver();
    const bool is_small = !dialog.HasFlag(wxRESIZE_BORDER);
    // For a modal one wxWidgets has guessed a parent: the main window, when no control has the focus.
    const bool needs_parent = gtk_window_get_modal(window) || (is_small && !gtk_window_get_transient_for(window));
    if (needs_parent && below && below != &dialog && below->IsShown())
        gtk_window_set_transient_for(window, GTK_WINDOW(below->GetHandle()));
    if (!dialog.HasFlag(wxFRAME_TOOL_WINDOW))
        gtk_window_set_type_hint(window, gtk_window_get_transient_for(window) ? GDK_WINDOW_TYPE_HINT_DIALOG
                                                                              : GDK_WINDOW_TYPE_HINT_NORMAL);
}

/// A window that was open beside the others may lie behind them when it becomes modal. The window manager puts it above
/// its parent only when it opens.
void OpenAnewIfModal(wxDialog& dialog)
{
    if (!gtk_window_get_modal(GTK_WINDOW(dialog.GetHandle())))
        return;
    gtk_widget_hide(dialog.GetHandle());
    SetStacking(dialog);
    gtk_widget_show(dialog.GetHandle());
}

/// The list of a choice, or a menu. It has the focus until it closes.
bool IsPopupOpen()
{
    GtkWidget* const holder = gtk_grab_get_current();
    GtkWidget* const window = holder ? gtk_widget_get_toplevel(holder) : nullptr;
    return GTK_IS_WINDOW(window) && gtk_window_get_window_type(GTK_WINDOW(window)) == GTK_WINDOW_POPUP;
}

/// The window manager draws none around a window without a title bar.
void DrawOwnBorder(wxWindow& window)
{
    window.Bind(wxEVT_PAINT,
                [&window](wxPaintEvent&)
                {
                    wxPaintDC dc(&window);
                    dc.SetPen(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
                    dc.SetBrush(*wxTRANSPARENT_BRUSH);
                    dc.DrawRectangle(window.GetClientRect());
                });
}

/// A text gets its letters when its window opens: until then GTK measures bold ones as ordinary ones.
void GiveLetters(GtkWidget* widget, void*)
{
    if (GTK_IS_LABEL(widget))
        g_signal_emit_by_name(widget, "style-updated");
    else if (GTK_IS_CONTAINER(widget))
        gtk_container_forall(GTK_CONTAINER(widget), &GiveLetters, nullptr);
}

/// wxWidgets would reckon with a frame as large as any window had last, and also note where a window manager leaves a
/// window that it has taken the frame off.
gboolean NotePlace(GtkWidget* widget, GdkEvent*, wxTopLevelWindowGTK* window)
{
    if (!window->IsShown())
        return false;
    wxPoint place;
    gtk_window_get_position(GTK_WINDOW(widget), &place.x, &place.y);
    window->GTKUpdateDecorSize({});
    window->GTKConfigureEvent(place.x, place.y);
    return false;
}

/// Of one that was stored on a larger screen. What the player has left at the very edge stays there.
wxRect BringOntoScreen(const wxTopLevelWindow& window)
{
    const wxSize smallest_frame(0, 20);
    const wxRect least(window.GetPosition(), window.GetSize() + smallest_frame);
    if (!window.HasFlag(wxCAPTION) || FitOnScreen(least) == least)
        return window.GetRect();
    const wxRect fitting = FitOnScreen(GetFramedRect(window));
    return {fitting.GetPosition(), fitting.GetSize() - largest_frame};
}
} // namespace

wxSize WithinScreen(wxSize size)
{
    const wxWindow* const active = FormToOpenOver();
    const wxDisplay screen = active && active->IsShown() ? wxDisplay(active) : wxDisplay(0u);
    size.DecTo(screen.GetClientArea().GetSize() - largest_frame);
    return size;
}

void IgnoreFrame(wxTopLevelWindow& window)
{
    // On Wayland GTK draws it itself, and knows it in time.
    if (wxGetDisplayInfo().type != wxDisplayX11)
        return;
    const auto by_id_and_data = static_cast<GSignalMatchType>(G_SIGNAL_MATCH_ID | G_SIGNAL_MATCH_DATA);
    auto* const handler_data = static_cast<wxTopLevelWindowGTK*>(&window);
    for (const char* signal : {"property-notify-event", "configure-event"})
        g_signal_handlers_disconnect_matched(window.GetHandle(), by_id_and_data,
                                             g_signal_lookup(signal, GTK_TYPE_WIDGET), 0, nullptr, nullptr,
                                             handler_data);
    g_signal_connect(window.GetHandle(), "configure-event", G_CALLBACK(&NotePlace), handler_data);
    window.GTKUpdateDecorSize({});
}

template <typename Window>
Form<Window>::Form(const wxString& name, const wxString& caption, const wxSize& size, long style)
    : Window(nullptr, wxID_ANY, caption, wxDefaultPosition, size == wxDefaultSize ? smallest : WithinScreen(size),
             WithTaskbarChoice(name, style)),
      m_drops_down(style == drop_down)
{
    IgnoreFrame(*this);
    // wxWidgets believes that a new window is in the upper left corner, and wouldn't move it there.
    this->m_x = this->m_y = wxDefaultCoord;
    m_unplaced = this->GetPosition();
    AddComponent(nullptr, name, *this, "T" + name);

    wxIcon icon;
    icon.CopyFromBitmap(ResourceBitmap("moxwell/program.png"));
    this->SetIcon(icon);

    this->Bind(wxEVT_CLOSE_WINDOW, &Form::OnClose, this);
    this->Bind(wxEVT_ACTIVATE, &Form::OnActivate, this);
    if (m_drops_down)
        DrawOwnBorder(*this);
    if constexpr (std::is_same_v<Window, wxDialog>)
        CloseOnEscape(*this);
}

template <typename Window>
bool Form<Window>::Show(bool show)
{
    if constexpr (std::is_same_v<Window, wxDialog>)
        if (show && this->IsShown())
            OpenAnewIfModal(*this);
    const bool opens_again = show && !this->IsShown() && m_was_shown;
    if (show && !this->IsShown())
    {
        FormShow();
        FitContents();
        Place();
        if constexpr (std::is_same_v<Window, wxDialog>)
            SetStacking(*this);
    }
    const bool changed = Window::Show(show);
    // GTK forgets where a hidden window was moved to when the window manager has reported a change of it since.
    if (opens_again && !this->IsMaximized())
        gtk_window_move(GTK_WINDOW(this->GetHandle()), this->m_x, this->m_y);
    if (changed && !show)
    {
        if (m_unplaced)
            m_unplaced = this->GetPosition();
        gtk_window_set_transient_for(GTK_WINDOW(this->GetHandle()), nullptr);
        // wxWidgets lets a window that first opens over a modal one hold mouse and keyboard, and never takes them
        // back.
        gtk_grab_remove(this->GetHandle());
        FormHide();
    }
    return changed;
}

/// A frame keeps its first place.
template <typename Window>
void Form<Window>::Place()
{
    const bool is_first = !std::exchange(m_was_shown, true);
    if (m_unplaced != this->GetPosition() || !(is_first || std::is_same_v<Window, wxDialog>))
    {
        m_unplaced.reset();
        if (is_first)
            this->SetSize(BringOntoScreen(*this));
    }
    else if (const auto* below = dynamic_cast<const wxTopLevelWindow*>(FormToOpenOver()); below && below->IsShown())
        CenterFormOverAnotherForm(this, below);
    else
        CenterForm(this);
}

template <typename Window>
void Form<Window>::ShowWithoutActivating()
{
    // GTK tells the window manager only the first time, and a click into the window undoes it.
    if (GdkWindow* const surface = gtk_widget_get_window(this->GetHandle());
        surface && wxGetDisplayInfo().type == wxDisplayX11)
        gdk_x11_window_set_user_time(surface, 0);
    Window::ShowWithoutActivating();
}

template <typename Window>
void Form<Window>::Present()
{
    if (this->IsIconized())
        this->Iconize(false);
    Show();
    this->Raise();
}

template <typename Window>
void Form<Window>::DropDown(wxWindow& button)
{
    FitContents();
    const wxRect screen = wxDisplay(&button).GetClientArea();
    const wxRect anchor = button.GetScreenRect();
    wxRect bounds(anchor.GetBottomLeft() + wxPoint(0, 1), this->GetSize());
    if (bounds.GetBottom() > screen.GetBottom())
        bounds.y = std::max(screen.y, anchor.y - bounds.height);
    bounds.x = std::max(screen.x, std::min(bounds.x, screen.GetRight() + 1 - bounds.width));
    this->Move(bounds.GetPosition());
    m_unplaced.reset();
    Present();
}

template <typename Window>
void Form<Window>::CloseWith([[maybe_unused]] int result)
{
    if constexpr (std::is_same_v<Window, wxDialog>)
    {
        if (this->IsModal())
            return this->EndModal(result);
        this->SetReturnCode(result);
    }
    this->Hide();
}

template <typename Window>
void Form<Window>::FitContents()
{
    if (!this->GetSizer())
        return;
    if (!this->IsShown())
    {
        GiveLetters(this->GetHandle(), nullptr);
        this->GTKSizeRevalidate();
    }
    const wxSize needed = WithinScreen(this->GetSizer()->ComputeFittingClientSize(this));
    if (this->GetMinSize() != smallest)
        this->SetMinClientSize(needed);
    wxSize size = this->GetClientSize();
    size.IncTo(needed);
    if (size != this->GetClientSize() && !this->IsMaximized())
        this->SetClientSize(size);
    LayOutAll(*this);
}

/// To wxWidgets a minimised window has no room at all, and its contents would be laid out in none.
template <typename Window>
void Form<Window>::DoGetClientSize(int* width, int* height) const
{
    if (this->IsIconized())
        this->GTKDoGetSize(width, height);
    else
        Window::DoGetClientSize(width, height);
}

template <typename Window>
void Form<Window>::OnClose(wxCloseEvent& event)
{
    if (event.CanVeto() && !FormCloseQuery())
        return event.Veto();
    FormClose();
    if (this->IsShown())
        CloseWith(wxID_CANCEL);
}

template <typename Window>
void Form<Window>::OnActivate(wxActivateEvent& event)
{
    event.Skip();
    if (this->IsBeingDeleted())
        return;
    if (event.GetActive())
    {
        NoteActiveForm(this);
        return FormActivate();
    }
    if (m_drops_down && this->IsShown() && !IsPopupOpen())
        CloseWith(wxID_CANCEL);
}

template class Form<wxDialog>;
template class Form<wxFrame>;
