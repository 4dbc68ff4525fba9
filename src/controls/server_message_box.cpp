/*
 * Collects messages in three windows, one for each kind, and opens a window only when none of its
 * kind is showing. The public functions choose the window and hand over to AppendToWindow, which
 * adds a line or builds a new window first. Each window widens with its longest line. The weak
 * references become null when a window is destroyed, so the next message starts afresh.
 */
#include "controls/server_message_box.h"

#include "common/shorten.h"
#include "common/window_utils.h"
#include "controls/message_box.h"

#include <wx/datetime.h>
#include <wx/display.h>
#include <wx/frame.h>
#include <wx/listctrl.h>
#include <wx/sizer.h>
#include <wx/weakref.h>

#include <algorithm>

namespace
{

wxWeakRef<ServerMessageBox> server_messages;
wxWeakRef<MutelistWindow> mutelist;
wxWeakRef<ActNotifBox> action_notifications;

template <class Window>
void AppendToWindow(wxWeakRef<Window>& window, int owner, const wxString& message, const wxString& caption, long style,
                    const wxPoint& position)
{
    // A window that is closed but not yet deleted still has its reference, so being shown counts
    // as well. An open window keeps its caption and owner; those arguments matter only for a new
    // one.
    if (window && window->IsShown())
    {
        window->AppendMessage(message);
        return;
    }
    // Built without a message, which is appended afterwards: during construction a virtual call
    // would not reach ActNotifBox, and its first line would lack the time.
    window = new Window(GetMessageBoxIcon(owner), GetNoticeParent(owner), wxEmptyString, caption, style, position);
    window->AppendMessage(message);
    CentreWhenShown(*window);
    DestroyWhenHidden(*window);
    ComeBeforeOpenQuestions(*window);
    // Nobody asked for it: what is being typed into a chat must not land here.
    window->ShowWithoutActivating();
}

template <class Window>
void CloseWindow(wxWeakRef<Window>& window)
{
    // Destroy may put off the deletion, so the reference is cleared at once.
    if (window)
        window->Destroy();
    window = nullptr;
}

} // namespace

ServerMessageBox::ServerMessageBox(const wxIcon& icon, wxWindow* parent, const wxString& message,
                                   const wxString& caption, long, const wxPoint& position)
    : wxDialog(parent, wxID_ANY, caption, position, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER | wxFRAME_FLOAT_ON_PARENT)
{
    SetIcon(icon);
    m_messages =
        new wxListCtrl(this, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(400, 200)), wxLC_REPORT | wxLC_NO_HEADER);
    m_messages->AppendColumn(wxEmptyString, wxLIST_FORMAT_LEFT, wxLIST_AUTOSIZE);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_messages, wxSizerFlags(1).Expand().Border(wxALL, 10));
    sizer->Add(CreateButtonSizer(wxOK), wxSizerFlags().CentreHorizontal().Border(wxALL, 10));
    SetSizerAndFit(sizer);

    ServerMessageBox::AppendMessage(message);
}

void ServerMessageBox::AppendMessage(const wxString& message)
{
    // The constructor comes through here with an empty text and must not leave a blank row.
    if (message.empty())
        return;
    const int row = m_messages->GetItemCount();
    m_messages->InsertItem(row, Shorten(message, longest_message));
    // Measured again after each insertion, so the column fits the longest of all the rows and not
    // just the newest.
    m_messages->SetColumnWidth(0, wxLIST_AUTOSIZE);
    m_messages->EnsureVisible(row);

    // The longest line is to fit, as far as the screen allows.
    const int missing = m_messages->GetColumnWidth(0) + 25 - m_messages->GetClientSize().x;
    if (missing <= 0)
        return;
    // With a column of 500, a list 400 wide inside and a dialog of 440, 125 are missing, and the
    // dialog becomes 565 wide or as wide as the screen allows. The height stays.
    const wxSize size(std::min(GetSize().x + missing, wxDisplay(this).GetClientArea().width), GetSize().y);
    IsShown() ? SetSize(size) : SetFirstSize(*this, size);
}

void ActNotifBox::AppendMessage(const wxString& message)
{
    // The prefix, such as "14:05: ", means that even an empty message adds a row here.
    ServerMessageBox::AppendMessage(wxDateTime::Now().Format("%H:%M: ") + message);
}

void ShowServerMessageBox(int owner, const wxString& message, const wxString& caption, long style, int x, int y)
{
    AppendToWindow(server_messages, owner, message, caption, style, wxPoint(x, y));
}

void ShowMutelistWindow(const wxString& message, const wxString& caption, long style, int x, int y)
{
    AppendToWindow(mutelist, OWNER_LOBBY, message, caption, style, wxPoint(x, y));
}

void ShowActionNotification(int owner, const wxString& message, const wxString& caption, long style, int x, int y)
{
    AppendToWindow(action_notifications, owner, message, caption, style, wxPoint(x, y));
}

// The mutelist window is left open.
void CloseServerMessageBoxes()
{
    CloseWindow(server_messages);
    CloseWindow(action_notifications);
}
