/*
 * Builds the main window's controls and switches between its two arrangements, the lobby and the
 * expanded news. The constructor runs the helpers one after another; each stores what it makes in
 * members of the form, where later steps expect to find it. `ArrangeNews` needs the panels of both
 * `MakeNews` and `MakeLobby`, and `FormCreate` follows once controls, hooks and timer handlers are
 * in place. The destructor goes the other way: first the hooks, then the controls.
 */
#include "moxwell/mainwindow/main_form.h"

#include "common/resource_pictures.h"
#include "common/writing_line.h"
#include "moxwell/battlelist/battle_list_view.h"
#include "moxwell/chat/chat_menu.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/toolbar.h"
#include "moxwell/misc/report.h"
#include "moxwell/users/user_list_view.h"
#include "moxwell/users/user_menu.h"
#include "moxwell/users/user_order.h"

#include <gtk/gtk.h>
#include <wx/aui/auibook.h>
#include <wx/settings.h>

#include <climits>

namespace
{

// As the window is at the first start, in pixels.
const wxSize window_size(1200, 700);
constexpr int chat_height = 310;
constexpr int users_width = 240;
// Also the height to which `ArrangeNews` returns the band whenever the news is folded up.
constexpr int news_band_height = 50;

void MakeNews(TMainForm& form)
{
    form.NewsMainPanel = NewPanel(&form, "NewsMainPanel");
    form.NewsPanel = NewPanel(form.NewsMainPanel, "NewsPanel");
    form.ScrollingNewsPanel = NewPanel(form.NewsMainPanel, "ScrollingNewsPanel");
    // It starts without a caption, because `ArrangeNews` sets caption and picture for each
    // arrangement.
    form.ExpandNewsButton = NewButton(
        form.NewsMainPanel, "ExpandNewsButton", "", [&form] { form.ExpandNewsButtonClick(); }, wxBORDER_NONE);

    // The browser covers it.
    wxStaticText* no_news = NewLabel(form.ScrollingNewsPanel, "NoNewsLabel", "No news at the moment.");
    no_news->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
    SetContent(form.ScrollingNewsPanel, Row({no_news}), layout_gap);

    Dock(form.NewsMainPanel, Align::Top, news_band_height);
    Dock(form.ExpandNewsButton, Align::Right);
    // Both panels claim the same remaining space, which works because `ArrangeNews` shows one and
    // hides the other.
    Dock(form.NewsPanel, Align::Client);
    Dock(form.ScrollingNewsPanel, Align::Client);
}

void MakeChat(TMainForm& form)
{
    form.ChatPanel = NewPanel(form.MainPanel, "ChatPanel");
    form.PageControl1 = Own(form, "PageControl1",
                            new wxAuiNotebook(form.ChatPanel, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                              wxAUI_NB_TOP | wxAUI_NB_SCROLL_BUTTONS | wxBORDER_NONE));
    form.PageControl1->SetMinSize({200, 100});
    ComponentOf(form.PageControl1).OnChange = [&form] { form.PageControl1Change(); };
    // `CallAfter` lets the notebook finish with the click before the page at that index is dealt
    // with.
    form.PageControl1->Bind(wxEVT_AUINOTEBOOK_TAB_RIGHT_DOWN, [&form](wxAuiNotebookEvent& click)
                            { form.CallAfter(&TMainForm::OnCloseTabMessage, click.GetSelection()); });
    form.ApplyTabStyle();
    form.RichEditPopupMenu = NewChatMenu(form);

    // One object under two members: `UsersPanel` for docking, `Users` for what only the list's own
    // type offers.
    form.UsersPanel = form.Users = new UserListView(*form.ChatPanel, form);
    MakeUserMenu(form);

    // Measured in the panel's font: a heading 300 pixels wide widens the panel to 300, one of 210
    // leaves it at 240.
    const int heading_width = form.UsersPanel->GetTextExtent("Players: 1000    Sort by country").x;
    Dock(form.UsersPanel, Align::Right, std::max(users_width, heading_width));
    NewSplitter(form.ChatPanel, "Splitter1", Align::Right);
    Dock(form.PageControl1, Align::Client);
}

void MakeLobby(TMainForm& form)
{
    form.MainPanel = NewPanel(&form, "MainPanel");
    auto* with_margins = new wxBoxSizer(wxVERTICAL);
    with_margins->Add(form.MainPanel, 1, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, layout_gap);
    SetContent(&form, with_margins, 0);

    // Creates `ChatPanel` inside `MainPanel`, so it has to stand between the making of the one and
    // the docking of the other.
    MakeChat(form);
    Dock(form.ChatPanel, Align::Top, chat_height);
    NewSplitter(form.MainPanel, "Splitter2", Align::Top);
    form.BattleList = new BattleListView(*form.MainPanel, form);
    Dock(form.BattleList, Align::Client);
}

} // namespace

TMainForm::TMainForm() : Form("MainForm", "Moxwell", window_size)
{
    // Set first, so that whatever runs during the rest of the constructor already finds the form
    // through the global.
    MainForm = this;
    // `DebugMode` is read for each line, so switching it takes effect from the next line on.
    WriteMainLog = [this](const wxString& line, int color, bool only_in_debug_mode)
    {
        if (DebugMode || !only_in_debug_mode)
            AddMainLog(line, color);
    };
    LoadPictures();
    Dock(NewToolbar(*this), Align::Top);
    MakeNews(*this);
    MakeLobby(*this);
    ArrangeNews(false);
    ShowBattleSortStyle();

    TClient::OnStateChanged = KeepUserInOrder;
    KeepAliveTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { KeepAliveTimerTimer(); });
    HighlighBattlesTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { HighlighBattlesTimerTimer(); });
    ScrollingNewsImter.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { ScrollingNewsImterTimer(); });
    FormCreate();
    // The tab is looked up when the function is called, not now, so a change of tab is followed.
    // Without tabs it gives null, which `ActiveTab` can't, as it returns a reference.
    LeadWritingTo([this] { return TabCount() > 0 ? ActiveTab().InputEdit : nullptr; }, *this);
}

TMainForm::~TMainForm()
{
    // Both hooks outlive the form, and this one holds `this`. They are cleared before the controls
    // go, so that a line logged during the teardown doesn't reach them.
    WriteMainLog = nullptr;
    TClient::OnStateChanged = nullptr;
    // Their handlers reach this class, which is gone when wxWidgets would destroy them.
    DestroyChildren();
}

void TMainForm::ArrangeNews(bool expanded)
{
    // Has to be read before the panels are switched, since the visibility of `NewsPanel` is the
    // only record of the state.
    const bool was_expanded = IsNewsExpanded();
    MainPanel->Show(!expanded);
    // What is shown anew would take the clicks of what a script has put above it.
    MainPanel->Lower();
    NewsPanel->Show(expanded);
    ScrollingNewsPanel->Show(!expanded);
    ExpandNewsButton->SetLabel(expanded ? "Back to the lobby" : "News");
    ExpandNewsButton->SetBitmap(
        ResourceBitmap(expanded ? "moxwell/icons/arrow_up.png" : "moxwell/icons/arrow_down.png"));

    AlignSizer::Of(*NewsMainPanel).SetAlign(*ExpandNewsButton, expanded ? Align::Bottom : Align::Right);
    // The extent is a width at the right edge but a height at the bottom, so the old number must
    // not be carried over.
    SetDockedExtent(ExpandNewsButton, wxDefaultCoord);
    // A docked panel gets no more than there is.
    SetDockedExtent(NewsMainPanel, expanded ? SHRT_MAX : news_band_height);
    Relayout(NewsPanel);
    // While its focus is hidden the window hears no keys. `SetFocus` would pull it to the front.
    if (expanded)
        gtk_widget_grab_focus(ExpandNewsButton->GetHandle());
    else if (was_expanded)
        PageControl1Change();
}

bool TMainForm::IsNewsExpanded() const
{
    // `IsShown` reports the panel's own flag, so the answer stays right while the whole window is
    // hidden.
    return NewsPanel->IsShown();
}
