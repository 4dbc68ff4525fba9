#include "moxwell/forms/form.h"

#include "common/gtk.h"
#include "common/resource_pictures.h"
#include "common/steady_place.h"
#include "common/window_utils.h"
#include "moxwell/forms/component.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/preferences/preferences.h"

#include <wx/dcclient.h>
#include <wx/display.h>
#include <wx/settings.h>
#include <wx/sizer.h>

namespace
{
/// What `FixFormSizeConstraints` allows, and what a form without a size grows from.
const wxSize smallest(50, 50);

long WithTaskbarChoice(long style)
{
    const bool is_main_window = AllForms().empty();
    return CurrentPreferences.TaskbarButtons || is_main_window ? style : style | wxFRAME_NO_TASKBAR;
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

/// Desktops keep a dialog without a parent above all windows of its program, also above their questions. So a large one
/// is a window like any other, and a small one stays above the window that it was opened over.
void SetStacking(wxDialog& dialog)
{
    constexpr int normal_window = 0;
    constexpr int dialog_window = 1;
    GtkWidget* const window = dialog.GetHandle();
    const wxWindow* below = FormToOpenOver();
    const bool is_small = !dialog.HasFlag(wxRESIZE_BORDER);
    // For a modal one the toolkit has guessed a parent: the main window, when no control has the keyboard.
    const bool needs_parent = CallGtk<int>("gtk_window_get_modal", window) ||
                              (is_small && !CallGtk<void*>("gtk_window_get_transient_for", window));
    if (needs_parent && below && below != &dialog && below->IsShown())
        CallGtk("gtk_window_set_transient_for", window, below->GetHandle());
    if (!dialog.HasFlag(wxFRAME_TOOL_WINDOW))
        CallGtk("gtk_window_set_type_hint", window,
                CallGtk<void*>("gtk_window_get_transient_for", window) ? dialog_window : normal_window);
}

/// A window that was open beside the others may lie behind them when it becomes modal. The desktop puts it above its
/// parent only when it opens.
void OpenAnewIfModal(wxDialog& dialog)
{
    if (!CallGtk<int>("gtk_window_get_modal", dialog.GetHandle()))
        return;
    CallGtk("gtk_widget_hide", dialog.GetHandle());
    SetStacking(dialog);
    CallGtk("gtk_widget_show", dialog.GetHandle());
}

/// The list of a choice, or a menu. It has the keyboard until it closes.
bool IsPopupOpen()
{
    constexpr int popup_window = 1;
    void* const holder = CallGtk<void*>("gtk_grab_get_current");
    void* const window = holder ? CallGtk<void*>("gtk_widget_get_toplevel", holder) : nullptr;
    return window && CallGtk<int>("gtk_widget_is_toplevel", window) &&
           CallGtk<int>("gtk_window_get_window_type", window) == popup_window;
}

/// The desktop draws none around a window without a title bar.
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

/// Before its first showing a window knows nothing of its frame. That of the main window is no smaller.
wxSize SizeWithFrame(const wxTopLevelWindow& window)
{
    const auto* main_window = dynamic_cast<wxTopLevelWindow*>(wxTheApp->GetTopWindow());
    if (!main_window || !window.HasFlag(wxCAPTION) || window.m_decorSize.top != 0)
        return window.GetSize();
    const auto& frame = main_window->m_decorSize;
    return window.GetSize() + wxSize(frame.left + frame.right, frame.top + frame.bottom);
}

/// Where it isn't known yet, no less than that of any desktop.
wxSize FrameOf(const wxTopLevelWindow& window)
{
    const wxSize largest(10, 45);
    const bool is_unknown = window.HasFlag(wxCAPTION) && window.m_decorSize.top == 0 && !window.IsMaximized();
    const auto& frame = window.m_decorSize;
    return is_unknown ? largest : wxSize(frame.left + frame.right, frame.top + frame.bottom);
}

/// The toolkit forgets a window's place while it asks the desktop for the size of the first frames.
void KeepPlaceAtFirstShowing(wxTopLevelWindow& window)
{
    window.Bind(wxEVT_SHOW,
                [&window, place = window.GetPosition(), done = false](wxShowEvent& event) mutable
                {
                    event.Skip();
                    if (!event.IsShown() || std::exchange(done, true) || window.IsMaximized())
                        return;
                    window.Move(place + wxPoint(1, 1));
                    window.Move(place);
                });
}

/// The size that a new window is given has its title bar in it.
wxSize FirstSizeWithinScreen(wxSize size)
{
    size.DecTo(wxDisplay(0u).GetClientArea().GetSize());
    return size;
}
} // namespace

wxSize WithinScreen(wxSize size)
{
    constexpr int room_beside = 20;
    constexpr int room_above_and_below = 40;
    size.DecTo(wxDisplay(0u).GetClientArea().GetSize() - wxSize(room_beside, room_above_and_below));
    return size;
}

void GoWithoutFrame(wxTopLevelWindow& window)
{
    window.m_gdkDecor = 0;
    window.GTKUpdateDecorSize({});
}

template <typename Window>
Form<Window>::Form(const wxString& name, const wxString& caption, const wxSize& size, long style)
    : Window(nullptr, wxID_ANY, caption, wxDefaultPosition,
             size == wxDefaultSize ? smallest : FirstSizeWithinScreen(size), WithTaskbarChoice(style)),
      m_drops_down(style == drop_down),
      m_unplaced(this->GetPosition())
{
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
    if (show && !this->IsShown())
    {
        // A script may have taken the title bar away since the window was made.
        if (!this->HasFlag(wxCAPTION))
            GoWithoutFrame(*this);
        FormShow();
        FitContents();
        Place();
        if constexpr (std::is_same_v<Window, wxDialog>)
            SetStacking(*this);
    }
    const bool changed = Window::Show(show);
    if (changed && !show)
    {
        if (m_unplaced != wxDefaultPosition)
            m_unplaced = this->GetPosition();
        CallGtk("gtk_window_set_transient_for", this->GetHandle(), nullptr);
        // The toolkit lets a window that first opens over a modal one hold mouse and keyboard, and never takes them
        // back.
        CallGtk("gtk_grab_remove", this->GetHandle());
        FormHide();
    }
    return changed;
}

/// `m_unplaced` is where the window lies while nobody has given it a place. A frame keeps its first one.
template <typename Window>
void Form<Window>::Place()
{
    const bool is_unplaced = m_unplaced == this->GetPosition() && (!m_was_shown || std::is_same_v<Window, wxDialog>);
    if (!is_unplaced)
        m_unplaced = wxDefaultPosition;
    else if (const auto* below = dynamic_cast<const wxTopLevelWindow*>(FormToOpenOver()); below && below->IsShown())
        CenterFormOverAnotherForm(this, below);
    else
        CenterForm(this);

    if (is_unplaced || !m_was_shown)
        this->Move(FitOnScreen({this->GetPosition(), SizeWithFrame(*this)}).GetPosition());
    if (std::exchange(m_was_shown, true))
        return;
    SetFirstSize(*this, this->GetSize());
    KeepPlaceAtFirstShowing(*this);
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
    m_unplaced = wxDefaultPosition;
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
    const wxSize frame = FrameOf(*this);
    // No more than the screen has room for.
    wxSize needed = this->GetSizer()->ComputeFittingClientSize(this);
    needed.DecTo(wxDisplay(0u).GetClientArea().GetSize() - frame);
    if (this->GetMinSize() != smallest)
        this->SetMinClientSize(needed);
    wxSize size = this->GetSize();
    size.IncTo(needed + frame);
    // The contents of a fixed window get their size whatever frame the desktop draws. One that the player can resize is
    // stored with its frame, and would grow by that from start to start.
    if (size != this->GetSize() && this->HasFlag(wxRESIZE_BORDER))
        this->SetSize(size);
    else if (size != this->GetSize())
        this->SetClientSize(size - frame);
    LayOutAll(*this);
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
