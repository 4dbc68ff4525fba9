/*
 * Builds a help window of four tabs, with legends of pictures, tables of keys and commands, and
 * short texts. The constructor runs one filling function per tab, and each gets a fresh `Page`
 * that makes the labels and pictures and joins them into sizers. The pictures come from the image
 * lists of `MainForm`, which must therefore exist before this form is made. Everything is laid out
 * once, in the constructor; afterwards only the selected tab changes.
 */
#include "moxwell/windows/help_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/users/rank_names.h"

namespace
{
using Legend = std::vector<std::pair<wxBitmap, wxString>>;
using Glossary = std::vector<std::pair<wxString, wxString>>;

constexpr int LineGap = 3;
constexpr int ParagraphLetters = 95;

/// Makes the pieces of one page, and numbers their names.
class Page
{
public:
    // The number is taken before the sheet is added, hence the + 1: with no pages yet, the first
    // is "TabSheet1" with the caption "Page 1".
    explicit Page(wxNotebook* pages) : m_number(static_cast<int>(pages->GetPageCount()) + 1)
    {
        m_sheet = NewTabSheet(pages, wxString("TabSheet") << m_number, wxString("Page ") << m_number);
    }

    // A bold title with one row per picture below it. The title takes the first name and each row
    // two more, so five entries use up eleven names.
    wxSizer* Section(const wxString& title, const Legend& legend)
    {
        std::vector<LayoutItem> lines{NewBoldLabel(m_sheet, NextName(), title)};
        for (const auto& [picture, meaning] : legend)
            lines.push_back(Row({NewImage(m_sheet, NextName(), picture), NewLabel(m_sheet, NextName(), meaning)}));
        return Column(lines, LineGap);
    }

    // Terms and meanings share one grid, which lines up the meanings of all rows; separate rows,
    // as in `Section`, would start each meaning at a different place.
    wxSizer* Table(const wxString& title, const Glossary& glossary)
    {
        // Two columns, with the small gap between lines and the wide one between term and meaning.
        auto* table = new wxFlexGridSizer(2, LineGap, layout_margin);
        for (const auto& [term, meaning] : glossary)
        {
            // The grid fills row by row, so each term must be followed directly by its meaning, or
            // all later cells shift.
            table->Add(NewLabel(m_sheet, NextName(), term));
            table->Add(NewLabel(m_sheet, NextName(), meaning));
        }
        // The title is made after the cells and so has the last name of the table, though it
        // stands on top: eleven entries take 22 names, and the title the 23rd.
        return Column({NewBoldLabel(m_sheet, NextName(), title), table}, LineGap);
    }

    wxSizer* Text(const wxString& title, const wxString& text)
    {
        return Column(
            {NewBoldLabel(m_sheet, NextName(), title), NewParagraph(m_sheet, NextName(), text, ParagraphLetters)},
            LineGap);
    }

    // Gives the sheet its layout, so it is called once, after all sections have been made.
    void Fill(const std::vector<LayoutItem>& sections) { SetContent(m_sheet, Column(sections, layout_margin)); }

private:
    // Names follow the order of creation, as in "Page1Item1" and "Page1Item2". An entry put in
    // between renumbers all that come after it on that page, which matters to whatever finds a
    // control by its name.
    wxString NextName() { return wxString::Format("Page%dItem%d", m_number, ++m_items); }

    const int m_number;
    // Starts anew on each page; the page number in front keeps the names apart.
    int m_items = 0;
    wxPanel* m_sheet;
};

// Three columns of pictures above the table of keys. Entries are chosen by their index in the
// image list, not by their place in the legend, so a change to the order of those lists has to be
// followed here.
void FillIconsPage(Page page)
{
    const PictureList& players = MainForm->PlayerStateImageList;
    const PictureList& battles = MainForm->BattleStatusImageList;
    const PictureList& sync = MainForm->SyncImageList;
    wxSizer* left = page.Section("Players", {{players.Get(0), "In the lobby"},
                                             {players.Get(1), "In a battle room"},
                                             {players.Get(2), "In a game"},
                                             {players.Get(3), "Away"},
                                             {players.Get(PlayerPictureModerator), "Moderator"}});
    wxSizer* middle = page.Section("Battles", {{battles.Get(0), "Open"},
                                               {battles.Get(1), "Full"},
                                               {battles.Get(2), "In progress"},
                                               {battles.Get(3), "Needs a password"},
                                               {battles.Get(BattlePictureLadder), "Ladder battle"},
                                               {battles.Get(BattlePictureLock), "Locked by the host"},
                                               {battles.Get(BattlePictureNat), "Uses NAT traversal"}});
    // In the battle pictures, 6 to 9 repeat the states of 0 to 3 for replays: 2 is a battle in
    // progress, and 8 a replay being watched.
    wxSizer* right = Column({page.Section("Hosted replays", {{battles.Get(6), "Open"},
                                                             {battles.Get(7), "Full"},
                                                             {battles.Get(8), "Being watched"},
                                                             {battles.Get(9), "Needs a password"}}),
                             page.Section("Synchronisation", {{sync.Get(1), "Has the host's map and mod"},
                                                              {sync.Get(2), "Map or mod is missing or differs"},
                                                              {sync.Get(0), "Not known yet"}})},
                            layout_margin);
    page.Fill({Row({Tall(Grow(left)), Tall(Grow(middle)), Tall(Grow(right))}, layout_margin),
               page.Table("Keyboard shortcuts", {{"F1", "This help"},
                                                 {"F2", "Switch between the main window and the battle room"},
                                                 {"Tab", "Complete the name that you are typing"},
                                                 {"Alt+Left, Alt+Right", "Previous and next chat"},
                                                 {"Ctrl+Shift+H", "Host a battle"},
                                                 {"Ctrl+Shift+M", "Online maps"},
                                                 {"Ctrl+Shift+N", "Notifications"},
                                                 {"Shift and drag", "Draw a start box on the minimap, as the host"},
                                                 {"Ctrl and drag", "Move the start box"},
                                                 {"1 to 9, 0", "Give the start box below the mouse to that team"},
                                                 {"Delete", "Remove the start box below the mouse"}})});
}

void FillRanksPage(Page page)
{
    // Only text for the reader: no rank is worked out from these hours.
    constexpr std::array hours = {"under 5",    "5 to 15",     "15 to 30", "30 to 100",
                                  "100 to 300", "300 to 1000", "over 1000"};
    Legend ranks;
    // The same number picks the picture, the name and the hours, so all three must be in the same
    // order. The array sets how many ranks are listed: its seven entries give 0 to 6, and rank 2
    // reads "15 to 30 hours in game".
    for (int rank = 0; rank < std::ssize(hours); ++rank)
        ranks.emplace_back(MainForm->RanksImageList.Get(rank), RankName(rank) + ": " + hours[rank] + " hours in game");
    page.Fill(
        {page.Text("Players in a battle",
                   "The column \"Players\" of the battle list counts them as 3+2/8: three play, two spectate, and "
                   "eight may play at most. Spectators take no player's place."),
         page.Section("Ranks", ranks)});
}

void FillCommandsPage(Page page)
{
    page.Fill({page.Text("Useful to know", "Double-click a name to chat in private, and a battle to join it. A right "
                                           "click on either opens a menu. Commands in the list under Options, Server, "
                                           "\"Perform ...\" are run at every login."),
               page.Table("Commands", {{"/join #channel", "Join a channel"},
                                       {"/part", "Close the current chat"},
                                       {"/channels", "List the server's channels"},
                                       {"/me text", "Say what you are doing"},
                                       {"/msg name text", "Send a private message"},
                                       {"/ring name", "Ring a player in your battle"},
                                       {"/ignore name", "Put somebody on the ignore list"},
                                       {"/ingame", "Ask for your hours in game"},
                                       {"/rename name", "Rename your account"},
                                       {"/password old new", "Change your password"},
                                       {"/ping", "Measure how long the server takes to answer"},
                                       {"/quit", "Leave Moxwell"}})});
}

void FillLadderPage(Page page)
{
    // The index is the place on the ladder less one: 0 is the cup for the first, 2 the one for the
    // third.
    const PictureList& cups = MainForm->LadderCupsImageList;
    page.Fill({page.Text("Ladder accounts",
                         "Ladder battles are ranked. To play them you need a ladder account: it has the name of your "
                         "lobby account and a password of its own. Create it, or enter its password, under Options, "
                         "Account. Spectators need none."),
               page.Section("Cups", {{cups.Get(0), "Gold: first on a ladder"},
                                     {cups.Get(1), "Silver: second"},
                                     {cups.Get(2), "Bronze: third"}})});
}
} // namespace

THelpForm::THelpForm() : Form("HelpForm", "Help", wxDefaultSize, fixed)
{
    PageControl1 = NewTabControl(this, "PageControl1");
    // The order here is the order of the tabs. Each `Page` counts the tabs already there, so it
    // must be made only when the one before it has been added, as the loop does.
    for (const auto fill : {FillIconsPage, FillRanksPage, FillCommandsPage, FillLadderPage})
        fill(Page(PageControl1));
    // Both buttons go round: back from the first tab leads to the last, and forward from the last
    // to the first.
    wxButton* back = NewButton(this, "Button2", "<<", [this] { PageControl1->AdvanceSelection(false); });
    wxButton* forward = NewButton(this, "Button3", ">>", [this] { PageControl1->AdvanceSelection(true); });
    wxButton* close = NewButton(this, "Button1", "Close", [this] { Close(); });
    close->SetDefault();
    SetContent(this, Column({Grow(PageControl1), Row({back, forward, Spring(), close})}, layout_margin));
}
