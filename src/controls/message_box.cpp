/*
 * Builds the program's message boxes and decides which window each one belongs to. A modal box
 * blocks its caller and turns the pressed button into a style bit, while a modeless one is shown
 * at once and looks after its own end. The lobby and the settings editor register their main
 * windows here, and later boxes take these as parents unless, for a box that waits, a question or
 * dialog is open. The windows are held by weak references, so one that has been destroyed reads as
 * null.
 */
#include "controls/message_box.h"

#include "common/box_picture.h"
#include "common/open_questions.h"
#include "common/resource_pictures.h"
#include "common/shorten.h"
#include "common/window_utils.h"
#include "controls/server_message_box.h"

#include <wx/app.h>
#include <wx/choicdlg.h>
#include <wx/frame.h>
#include <wx/sizer.h>
#include <wx/statbmp.h>
#include <wx/weakref.h>

namespace
{

wxWeakRef<wxWindow> lobby_parent;
wxWeakRef<wxWindow> settings_parent;
wxWeakRef<CustomMessageBox> last_message_box;

// Keeps the icon bits and other flags away from CreateButtonSizer: of wxYES | wxNO |
// wxICON_QUESTION, only the first two get through.
const long known_buttons = wxOK | wxCANCEL | wxYES | wxNO | wxHELP | wxNO_DEFAULT;

wxArtID GetArtForStyle(long style)
{
    switch (style & wxICON_MASK)
    {
    case wxICON_WARNING:
        return wxART_WARNING;
    case wxICON_ERROR:
        return wxART_ERROR;
    case wxICON_QUESTION:
        return wxART_QUESTION;
    default:
        return wxART_INFORMATION;
    }
}

/// He may be in the middle of a password there, and the window manager gives the focus to the main window.
void ReturnToActiveDialog(wxDialog& box)
{
    // The dialog is looked up now, before the box is shown, and held weakly because it may be
    // destroyed while the box is open. The focus goes back only if the box still has it when it
    // hides, so a player who has moved to another window stays there, and an open question comes
    // first.
    box.Bind(wxEVT_SHOW,
             [&box, before = wxWeakRef<wxDialog>(FindActiveDialog())](wxShowEvent& event)
             {
                 event.Skip();
                 if (!event.IsShown() && box.IsActive() && before && before->IsShown() && !FindOpenQuestion())
                     ReturnTo(*before);
             });
}

} // namespace

wxBEGIN_EVENT_TABLE(CustomMessageBox, wxDialog)
    EVT_BUTTON(wxID_NO, CustomMessageBox::OnNo)
wxEND_EVENT_TABLE()

// The caller's bits are no window style: some of them mean something else there.
CustomMessageBox::CustomMessageBox(const wxIcon& icon, wxWindow* parent, const wxString& message,
                                   const wxString& caption, long style, const wxPoint& position)
    : wxDialog(parent, wxID_ANY, caption, position, wxDefaultSize, wxDEFAULT_DIALOG_STYLE | wxFRAME_FLOAT_ON_PARENT)
{
    SetIcon(icon);
    CloseOnEscape(*this);

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticBitmap(this, wxID_ANY, GetBoxPicture(GetArtForStyle(style))), wxSizerFlags().CentreVertical());
    const int widest_line = FromDIP(560);
    // wxWidgets drops empty lines.
    wxString text = Shorten(message, longest_message);
    // A line with a single space survives: "a\n\nb" becomes "a\n \nb" and keeps its gap.
    text.Replace("\n\n", "\n \n");
    row->Add(CreateTextSizer(text, widest_line), wxSizerFlags().CentreVertical().Border(wxLEFT, 10));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(row, wxSizerFlags(1).CentreHorizontal().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    sizer->AddSpacer(10);
    // There is no button sizer when the style names none of the known buttons; the box then has
    // only its text and picture.
    if (wxSizer* buttons = CreateButtonSizer(style & known_buttons))
    {
        const wxSizerFlags flags = wxSizerFlags().Border(wxALL, 10);
        sizer->Add(buttons,
                   style & (wxYES | wxNO) ? wxSizerFlags(flags).CentreHorizontal() : wxSizerFlags(flags).Expand());
    }
    SetSizerAndFit(sizer);
    CentreWhenShown(*this);
    ReturnToActiveDialog(*this);
}

// wxDialog ends by itself on its affirmative button and on Cancel, but not on No. EndDialog serves
// both kinds of box: it ends a modal one and hides a modeless one.
void CustomMessageBox::OnNo(wxCommandEvent&)
{
    EndDialog(wxID_NO);
}

int ShowModalMessageBox(int owner, const wxString& message, const wxString& caption, long style, int x, int y)
{
    CustomMessageBox box(GetMessageBoxIcon(owner), GetMessageBoxParent(owner), message, caption, style, wxPoint(x, y));
    // The ids of the buttons are other numbers than the style bits that callers compare with, so
    // each is translated.
    switch (box.ShowModal())
    {
    case wxID_OK:
        return wxOK;
    case wxID_CANCEL:
        return wxCANCEL;
    case wxID_YES:
        return wxYES;
    case wxID_NO:
        return wxNO;
    default:
        return -1;
    }
}

wxWindow* ShowMessageBox(int owner, const wxString& message, const wxString& caption, long style, int x, int y)
{
    // The server can make the same thing happen without end.
    const wxString name = caption + "\n" + message;
    // A box that shows the same caption and message is returned instead of a second one, whoever
    // its owner is. A closed box can stay in this list until wxWidgets deletes it, hence the
    // checks for shown and scheduled windows.
    for (wxWindow* window : wxTopLevelWindows)
        if (window->GetName() == name && window->IsShown() && !wxTheApp->IsScheduledForDestruction(window))
            return window;

    last_message_box =
        new CustomMessageBox(GetMessageBoxIcon(owner), GetNoticeParent(owner), message, caption, style, wxPoint(x, y));
    // The search above finds a box by this name. It holds the whole message, so two long texts
    // that differ only after the shortened part still get a box each.
    last_message_box->SetName(name);
    DestroyWhenHidden(*last_message_box);
    ComeBeforeOpenQuestions(*last_message_box);
    if (wxTheApp->IsActive())
    {
        last_message_box->Show();
        return last_message_box;
    }
    // The player may be writing in another program.
    last_message_box->ShowWithoutActivating();
    AskForAttention(*last_message_box);
    return last_message_box;
}

int GetSingleChoiceIndex(const wxString& message, const wxString& caption, const wxArrayString& choices, int selection,
                         wxWindow* parent, int, int, bool)
{
    wxSingleChoiceDialog dialog(parent ? parent : GetMessageBoxParent(OWNER_LOBBY), message, caption, choices);
    // A negative selection leaves the dialog's own preselection alone.
    if (selection >= 0)
        dialog.SetSelection(selection);
    MakeRoomForAllChoices(dialog);
    CentreWhenShown(dialog);
    return dialog.ShowModal() == wxID_OK ? dialog.GetSelection() : -1;
}

void SetLobbyMessageBoxParent(wxWindow* window)
{
    lobby_parent = window;
}

void SetSettingsMessageBoxParent(wxWindow* window)
{
    settings_parent = window;
}

wxWindow* GetLobbyMessageBoxParent()
{
    return lobby_parent;
}

wxWindow* GetSettingsMessageBoxParent()
{
    return settings_parent;
}

void CloseAllMessageBoxes()
{
    // Destroy may delete a top-level window only later, so the reference is cleared by hand and
    // nobody meets the dying box through it.
    if (last_message_box)
        last_message_box->Destroy();
    last_message_box = nullptr;
    CloseServerMessageBoxes();
}

wxIcon GetMessageBoxIcon(int owner)
{
    wxIcon icon;
    if (owner == OWNER_LOBBY)
        icon.CopyFromBitmap(ResourceBitmap("program.png"));
    else if (owner == OWNER_SETTINGS_EDITOR)
        icon.CopyFromBitmap(ResourceBitmap("settings_editor.png"));
    return icon;
}

wxWindow* GetNoticeParent(int owner)
{
    switch (owner)
    {
    case OWNER_LOBBY:
        return lobby_parent;
    case OWNER_SETTINGS_EDITOR:
        return settings_parent;
    default:
        return nullptr;
    }
}

wxWindow* GetMessageBoxParent(int owner)
{
    // Only above its own parent is a box safe from being put behind, where nobody could see and answer it.
    wxDialog* question = FindOpenQuestion();
    // An open question wins over the active dialog, and the owner's window is the last resort. The
    // result is null if that has not been set or is gone.
    wxDialog* dialog = question ? question : FindActiveDialog();
    return dialog ? dialog : GetNoticeParent(owner);
}
