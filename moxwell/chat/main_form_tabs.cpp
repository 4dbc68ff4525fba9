/*
 * Opens, finds, fills and closes the tabs of the chat, together with their logs. A tab is found by
 * its caption or by its index in PageControl1; an index holds only until a tab before it is
 * closed. AddTabWindow connects a new sheet, opens its log and shows the last lines of it. From
 * then on AddTextToChatWindow brings a line to the view and the log, and highlights the tab if it
 * isn't in front. A log that is null means that nothing is written.
 */
#include "base/safe_text.h"
#include "common/steady_app.h"
#include "moxwell/chat/chat_tab_art.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/chat/log_stream.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/component.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/split.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/users/user_list_view.h"

#include <wx/datetime.h>
#include <wx/textctrl.h>

namespace
{

constexpr int old_lines_shown = 30;

/// Scripts find a tab by it, so it has none of the characters that a path can't hold.
wxString ComponentName(const wxString& caption, const std::vector<TMyTabSheet*>& tabs)
{
    // Counts the open tabs whose captions differ from this one only in case, since the names have
    // to differ in more than that. With "Bob" open, "bob" becomes "TabSheet_bob_1". "#main" alone
    // becomes "TabSheet_Channel_main_0".
    const int namesakes = std::ranges::count_if(
        tabs, [&](const TMyTabSheet* tab) { return tab->Caption != caption && tab->Caption.CmpNoCase(caption) == 0; });
    wxString name = wxString::Format("TabSheet_%s_%d", caption, namesakes);
    for (const auto& [character, word] :
         {std::pair{"$", "Internal_"}, {"#", "Channel_"}, {"[", "_OB_"}, {"]", "_EB_"}, {".", "_"}})
        name.Replace(character, word);
    return name;
}

/// Made once a second, however many lines come.
const wxString& TimeStamp()
{
    static time_t made_at = 0;
    static wxString stamp;
    // The exchange stores the new second and hands back the old one for the comparison, so the
    // text is formatted again only when they differ.
    if (const time_t now = wxDateTime::GetTimeNow(); now != std::exchange(made_at, now))
        stamp = "[" + wxDateTime(now).FormatTime() + "] ";
    return stamp;
}

wxString LogPath(const wxString& caption)
{
    return ProgramFile("lobby/logs/" + SafeFileName(caption) + ".log");
}

// Returns null after the complaint, and the tab goes on without a log.
std::shared_ptr<TLogStream> OpenLogOrComplain(const wxString& path)
{
    auto stream = TMainForm::OpenLog(path);
    if (!stream)
        MainForm->AddMainLog("Error: unable to access file: " + path, Colors.Error);
    return stream;
}

void OpenLogOf(TMyTabSheet& tab)
{
    tab.LogFileName = LogPath(tab.Caption);
    tab.LogStream = OpenLogOrComplain(tab.LogFileName);
}

/// Their keywords are marked like all others, but are no news.
void ShowOldLines(TMyTabSheet& tab)
{
    // The log has been opened by now and its first lines flushed, so the note about the start of
    // logging can be among these.
    for (const wxString& line : SplitAtChar(ReadLastLogFileLines(tab.LogFileName, old_lines_shown), '\n'))
    {
        tab.RichEdit->AddLine(line, Colors.OldMsgs);
        if (HighlightingForm)
            HighlightingForm->MarkKeywordsInLastLine(*tab.RichEdit, 1);
    }
}

void SetHighlighted(TMyTabSheet& tab, bool highlighted)
{
    // The tabs are drawn again only if the state has really changed, not for each line that
    // arrives.
    if (std::exchange(tab.Highlighted, highlighted) != highlighted)
        MainForm->PageControl1->GetActiveTabCtrl()->Refresh();
}

} // namespace

int TMainForm::AddTabWindow(const wxString& caption, bool activate)
{
    auto* tab = new TMyTabSheet(*PageControl1, caption, ComponentName(caption, Tabs()));
    // A key that InputEditKeyDown has used is not skipped, and so doesn't reach the input.
    tab->InputEdit->Bind(wxEVT_KEY_DOWN, [this, tab](wxKeyEvent& key) { key.Skip(!InputEditKeyDown(*tab, key)); });
    tab->InputEdit->Bind(wxEVT_LEFT_DOWN,
                         [this, tab](wxMouseEvent& click)
                         {
                             click.Skip();
                             InputEditClick(*tab->InputEdit);
                         });
    ConnectChatView(*tab->RichEdit);
    ComponentOf(tab->RichEdit).PopupMenu = RichEditPopupMenu;
    // Comes before the log is opened, so that a complaint about the log of the very first tab
    // already has a tab to appear in.
    PageControl1->AddPage(tab, caption);

    if (CurrentPreferences.SaveLogs)
        OpenLogOf(*tab);
    if (tab->LogStream)
        ShowOldLines(*tab);
    // AddPage puts the new page at the end.
    const int index = TabCount() - 1;
    if (activate)
        ChangeActivePageAndUpdate(index);
    return index;
}

// Case matters here: "Bob" and "bob" are two tabs.
int TMainForm::GetTabWindowPageIndex(const wxString& caption) const
{
    for (int index = 0; index < TabCount(); ++index)
        if (TabAt(index).Caption == caption)
            return index;
    return -1;
}

TMyTabSheet* TMainForm::FindTab(const wxString& caption) const
{
    const int index = GetTabWindowPageIndex(caption);
    return index < 0 ? nullptr : &TabAt(index);
}

// The index must be that of an open page, and each page must be a TMyTabSheet, as the cast doesn't
// check it.
TMyTabSheet& TMainForm::TabAt(int index) const
{
    return *static_cast<TMyTabSheet*>(PageControl1->GetPage(index));
}

std::vector<TMyTabSheet*> TMainForm::Tabs() const
{
    std::vector<TMyTabSheet*> tabs;
    for (int index = 0; index < TabCount(); ++index)
        tabs.push_back(&TabAt(index));
    return tabs;
}

int TMainForm::TabCount() const
{
    return PageControl1->GetPageCount();
}

TMyTabSheet& TMainForm::ActiveTab() const
{
    return TabAt(ActiveTabIndex());
}

int TMainForm::ActiveTabIndex() const
{
    // Without a selection GetSelection gives -1, which becomes 0. ActiveTab therefore still needs
    // at least one tab.
    return std::max(PageControl1->GetSelection(), 0);
}

void TMainForm::ChangeActivePageAndUpdate(int index)
{
    // ChangeSelection sends no event about the page, so the handler is called by hand.
    PageControl1->ChangeSelection(index);
    PageControl1Change();
}

void TMainForm::PageControl1Change()
{
    if (TabCount() == 0)
        return;
    // Whoever looks at the tab has seen its news.
    SetHighlighted(ActiveTab(), false);
    if (!IsNewsExpanded())
        ActiveTab().SetFocus();
    Users->UpdateNow();
}

void TMainForm::TryToCloseTab(TMyTabSheet& tab)
{
    if (tab.IsLocal())
        return;
    // A copy, because `tab` may be gone once the command has been sent. It must not be used from
    // there on.
    const wxString caption = tab.Caption;
    if (tab.IsChannel() && ConnectionState == TConnectionState::Connected)
        TryToSendCommand("LEAVE", tab.ChannelName());

    // A script has seen that line, and may have closed the tab itself.
    const int index = GetTabWindowPageIndex(caption);
    if (index < 0)
        return;
    // Taken before the page is removed, as the index then belongs to the next tab. RemovePage,
    // unlike DeletePage, leaves the window alive.
    TMyTabSheet& closing = TabAt(index);
    // Turns to the neighbour only when this one was in front.
    PageControl1->RemovePage(index);
    closing.LogStream.reset();
    RemoveComponent(closing);
    // The tab may be closing from a command typed into its own input, whose key handler is still
    // running, so the window can't be deleted on the spot.
    SteadyApp::DestroyAfterHandlers(closing);
}

// The call may have been queued, and tabs may have closed since, so the index is checked first.
void TMainForm::OnCloseTabMessage(int index)
{
    if (index >= 0 && index < TabCount())
        TryToCloseTab(TabAt(index));
}

void TMainForm::OpenPrivateChat(const wxString& name)
{
    if (name == MyUsername)
    {
        MessageDlg("Feel like talking to yourself? No way!", MessageKind::Information);
        return;
    }
    // A chat that is already open is used again instead of getting a second tab.
    const int open_index = GetTabWindowPageIndex(name);
    const int index = open_index >= 0 ? open_index : AddTabWindow(name, false);
    AddClientToTab(TabAt(index), name);
    ChangeActivePageAndUpdate(index);
    // The change of page above leaves the focus alone while the news are expanded. Here the player
    // wants to type, so the input gets it in any case.
    TabAt(index).InputEdit->SetFocus();
}

void TMainForm::ApplyTabStyle()
{
    // The notebook takes ownership of the new art and deletes the one before.
    PageControl1->SetArtProvider(new ChatTabArt(CurrentPreferences.TabStyle));
    PageControl1->Refresh();
}

void TMainForm::ApplyChatFont()
{
    for (TMyTabSheet* tab : Tabs())
        tab->ApplyFont();
    Users->ApplyFont();
}

void TMainForm::AddTextToChatWindow(TMyTabSheet& tab, const wxString& text, int color, int highlight_from,
                                    bool no_highlight)
{
    const wxString stamp = CurrentPreferences.TimeStamps ? TimeStamp() : wxString();
    const wxString line = stamp + text;
    // The position counts from 1 within the text and has to move past the stamp. A stamp like
    // "[12:34:56] " has 11 characters, so 1 becomes 12 and no keyword is found in the time.
    AddTextToRichEdit(tab.RichEdit, line, color, tab.AutoScroll, highlight_from + stamp.length());
    TryToAddLog(tab.LogStream, line);
    if (!no_highlight && &tab != &ActiveTab())
        SetHighlighted(tab, true);
}

void TMainForm::AddTextToChatWindow(TMyTabSheet& tab, const wxString& text, int color, bool no_highlight)
{
    AddTextToChatWindow(tab, text, color, 1, no_highlight);
}

void TMainForm::AddMainLog(const wxString& text, int color)
{
    // Holds copies, since it may run after this method has returned. The tabs are counted again
    // for the same reason.
    const auto add = [this, text, color]
    {
        if (TabCount() > 0)
            AddTextToChatWindow(TabAt(0), text, color);
    };
    // The start may have something to say before it has made the first tab.
    if (wxThread::IsMain() && TabCount() > 0)
        add();
    else
        CallAfter(add);
}

void TMainForm::AddMainLog(const wxString& text, int color, int check_number)
{
    AddMainLog(wxString::Format("%s [#%d]", text, check_number), color);
}

std::shared_ptr<TLogStream> TMainForm::OpenLog(const wxString& path)
{
    auto stream = std::make_shared<TLogStream>(path);
    if (!stream->IsOpen())
        return nullptr;
    // The empty line sets this session apart from the one before. The flush below lets
    // ShowOldLines read the file at once.
    stream->Add("");
    stream->Add("Logging started on " + wxDateTime::Now().Format("%a %b %d %H:%M:%S %Y"));
    stream->Flush();
    return stream;
}

void TMainForm::TryToAddLog(const std::shared_ptr<TLogStream>& stream, const wxString& text)
{
    if (stream)
        stream->Add(text);
}

void TMainForm::OpenAllLogs()
{
    // Tabs that already have a log keep it and get no second start line.
    for (TMyTabSheet* tab : Tabs())
        if (!tab->LogStream)
            OpenLogOf(*tab);
    if (!BattleLogStream)
        BattleLogStream = OpenLogOrComplain(LogPath("$battle"));
}

void TMainForm::CloseAllLogs()
{
    // Later lines still reach the views; TryToAddLog passes over a null stream.
    for (TMyTabSheet* tab : Tabs())
        tab->LogStream.reset();
    BattleLogStream.reset();
}
