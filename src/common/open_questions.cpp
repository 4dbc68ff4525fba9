#include "common/open_questions.h"

#include <gdk/gdkx.h>
#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/msgdlg.h>
#include <wx/utils.h>

#include <algorithm>
#include <ranges>

namespace
{
/// False as soon as it is answered, which may be before its event loop begins. GTK's own message box runs without
/// wxWidgets' knowledge, and goes with its answer.
bool IsOpen(const wxDialog* dialog)
{
    return dialog && (dialog->IsModal() || dynamic_cast<const wxMessageDialog*>(dialog));
}

/// Others also end by themselves, when he may be in another program.
bool HasPlayerAnswered(wxDialog& dialog)
{
    return dialog.IsActive() || dynamic_cast<wxMessageDialog*>(&dialog);
}

/// A loop that yields keeps keys and clicks for later. A dialog that opens meanwhile needs them.
void LetInputThrough()
{
    const wxEventLoopBase* loop = wxEventLoopBase::GetActive();
    if (loop && loop->IsYielding())
        gdk_event_handler_set([](GdkEvent* event, void*) { gtk_main_do_event(event); }, nullptr, nullptr);
}

// Keys and clicks go to the modal window that has opened last, but the window manager keeps it only above its
// parent. Any other window can cover it, and takes no click.

GtkWindow* GetGtkWindow(const wxWindow& window)
{
    return GTK_WINDOW(window.GetHandle());
}

GtkWindow* GetWindowBelow(const wxWindow& window)
{
    return gtk_window_get_transient_for(GetGtkWindow(window));
}

/// The window that takes the keys and clicks of this one. Null when none does, or an open menu or list.
GtkWindow* GetModalWindowOver(const wxWindow& window)
{
    // Some windows have a group of their own, and stay usable.
    GtkWindowGroup* const group = gtk_window_get_group(GetGtkWindow(window));
    GtkWidget* const holder = gtk_window_group_get_current_grab(group);
    const bool is_window =
        GTK_IS_WINDOW(holder) && gtk_window_get_window_type(GTK_WINDOW(holder)) == GTK_WINDOW_TOPLEVEL;
    return is_window && holder != window.GetHandle() ? GTK_WINDOW(holder) : nullptr;
}

/// Without a parent a dialog stands above all windows of its program. With one it would pull that to the front, too,
/// over the window that the player is looking at. Only another question may come with it.
void DetachFromParent(GtkWindow* modal_window)
{
    GtkWindow* const below = gtk_window_get_transient_for(modal_window);
    if (below && !gtk_window_get_modal(below))
        gtk_window_set_transient_for(modal_window, nullptr);
}

/// The window manager refuses it when the player has done something since the given time, and only the window manager
/// knows what he does to a title bar.
void Present(GtkWindow* window)
{
    if (wxGetDisplayInfo().type != wxDisplayX11)
        return gtk_window_present(window);
    GdkWindow* const surface = gtk_widget_get_window(GTK_WIDGET(window));
    const guint32 now = gdk_x11_get_server_time(surface);
    // Or GNOME would put what opens next, with the time of the player's last click, behind this window.
    gdk_x11_window_set_user_time(surface, now);
    gtk_window_present_with_time(window, now);
}

void BringToFront(GtkWindow* window)
{
    if (wxGetDisplayInfo().type == wxDisplayX11)
        DetachFromParent(window);
    Present(window);
}

void UncoverModalWindow(const wxWindow& active_window)
{
    // The player may be in another program by now.
    if (!gtk_window_is_active(GetGtkWindow(active_window)))
        return;
    if (GtkWindow* const covered = GetModalWindowOver(active_window))
        BringToFront(covered);
}

void PutAbove(const wxWindow& window, GtkWindow* below)
{
    gtk_window_set_transient_for(GetGtkWindow(window), below);
}

void SetModal(const wxWindow& window, bool modal)
{
    gtk_window_set_modal(GetGtkWindow(window), modal);
}

/// Those above a window that goes come to stand above the one below it.
void CloseGap(const wxWindow& hidden)
{
    for (const wxWindow* window : wxTopLevelWindows)
        if (GetWindowBelow(*window) == GetGtkWindow(hidden))
            PutAbove(*window, GetWindowBelow(hidden));
}

void OnShow(wxShowEvent& event)
{
    event.Skip();
    if (event.IsShown())
        return;
    const auto& hidden = dynamic_cast<wxWindow&>(*event.GetEventObject());
    CloseGap(hidden);
    SetModal(hidden, false);
}
} // namespace

void ReturnTo(const wxTopLevelWindow& window)
{
    Present(GetGtkWindow(window));
}

wxDialog* FindActiveDialog()
{
    for (wxWindow* window : wxTopLevelWindows)
        if (auto* dialog = dynamic_cast<wxDialog*>(window); dialog && dialog->IsShown() && dialog->IsActive())
            return dialog;
    return nullptr;
}

OpenQuestions::OpenQuestions()
{
    Register();
    wxEvtHandler::AddFilter(this);
}

OpenQuestions::~OpenQuestions()
{
    wxEvtHandler::RemoveFilter(this);
}

wxDialog* OpenQuestions::GetNewest() const
{
    const auto newest_first = m_questions | std::views::reverse;
    const auto question = std::ranges::find_if(newest_first, [](const Question& each) { return IsOpen(each.dialog); });
    if (question == newest_first.end())
        return nullptr;
    wxDialog* newest = question->dialog;
    for (const wxWeakRef<wxDialog>& notice : m_notices)
        if (notice && notice->IsShown() && GetWindowBelow(*notice) == GetGtkWindow(*newest))
            newest = notice;
    return newest;
}

void OpenQuestions::PutNoticeAbove(wxDialog& notice)
{
    const wxDialog* below = GetNewest();
    if (!below || below == &notice)
        return;
    CloseGap(notice);
    PutAbove(notice, GetGtkWindow(*below));
    SetModal(notice, true);
    notice.Unbind(wxEVT_SHOW, OnShow);
    notice.Bind(wxEVT_SHOW, OnShow);
    m_notices.emplace_back(&notice);
}

void OpenQuestions::Cancel()
{
    m_cancelled = true;
    wxDialog* newest = m_questions.empty() ? nullptr : m_questions.back().dialog.get();
    if (!IsOpen(newest))
        return;
    if (newest->IsModal())
        return newest->EndModal(wxID_CANCEL);
    // GTK's own message box ends when it is hidden, but overrides `Show`.
    newest->wxDialog::Show(true);
    newest->wxDialog::Show(false);
}

void OpenQuestions::OnLoopEntered(wxEventLoopBase& loop)
{
    if (loop.IsMain())
        return;
    if (FindByLoop(&loop))
        return EndLoopOfAnswered(loop);
    Question* const newest = FindByLoop(nullptr);
    if (!newest || !newest->dialog)
        return;
    newest->loop = &loop;
    if (IsOpen(newest->dialog))
        return;
    // Answered while it opened: wxWidgets has shown it all the same. A loop can't be ended before it runs.
    newest->dialog->Hide();
    wxTheApp->WakeUpIdle();
}

void OpenQuestions::OnIdle()
{
    if (wxEventLoopBase* loop = wxEventLoopBase::GetActive())
        EndLoopOfAnswered(*loop);
}

void OpenQuestions::EndLoopOfAnswered(wxEventLoopBase& loop)
{
    const Question* question = FindByLoop(&loop);
    if (question && !IsOpen(question->dialog))
        loop.ScheduleExit();
}

OpenQuestions::Question* OpenQuestions::FindByLoop(const wxEventLoopBase* loop)
{
    const auto newest_first = m_questions | std::views::reverse;
    const auto found = std::ranges::find(newest_first, loop, &Question::loop);
    return found == newest_first.end() ? nullptr : &*found;
}

int OpenQuestions::Enter(wxDialog* dialog)
{
    if (m_cancelled)
        return wxID_CANCEL;
    for (Question& question : m_questions)
        if (question.dialog == dialog && question.loop && !question.answer && !IsOpen(dialog))
            question.answer = dialog->GetReturnCode();
    m_questions.push_back({.dialog = dialog, .asked_in = FindActiveDialog()});
    dialog->Bind(wxEVT_SHOW, OnShow);
    LetInputThrough();
    return wxID_NONE;
}

void OpenQuestions::Exit(wxDialog* dialog)
{
    dialog->Unbind(wxEVT_SHOW, OnShow);
    while (m_questions.back().dialog != dialog)
        m_questions.pop_back();
    const wxWeakRef<wxDialog> asked_in = m_questions.back().asked_in;
    m_questions.pop_back();
    for (const Question& question : m_questions)
        if (question.dialog == dialog && question.answer)
            dialog->SetReturnCode(*question.answer);
    if (!m_cancelled && asked_in && asked_in->IsShown() && HasPlayerAnswered(*dialog))
        ReturnTo(*asked_in);
    if (!m_questions.empty())
        return;
    for (const wxWeakRef<wxDialog>& notice : std::exchange(m_notices, {}))
        if (notice)
            SetModal(*notice, false);
}

int OpenQuestions::FilterEvent(wxEvent& event)
{
    if (event.GetEventType() != wxEVT_ACTIVATE || !dynamic_cast<wxActivateEvent&>(event).GetActive())
        return Event_Skip;
    auto* const window = dynamic_cast<wxWindow*>(event.GetEventObject());
    // A question that opens only now comes to the front by itself.
    if (!window || !GetModalWindowOver(*window))
        return Event_Skip;
    // Later: when one box follows another, the window manager turns to a window below for a moment.
    wxTheApp->CallAfter(
        [active = wxWeakRef<wxWindow>(window)]
        {
            if (active)
                UncoverModalWindow(*active);
        });
    return Event_Skip;
}
