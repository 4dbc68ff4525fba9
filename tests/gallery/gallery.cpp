// Shows every shared control and every picture of the program in one window, to be looked at.

#include "base/locale.h"
#include "chat/autojoin_channel_dialog.h"
#include "chat/channel_chooser_dialog.h"
#include "chat/chat_options_tab.h"
#include "common/resource_pictures.h"
#include "common/sound_player.h"
#include "common/steady_app.h"
#include "controls/art/colour_utils.h"
#include "controls/art/icon_image_list.h"
#include "controls/art/qn_art_provider.h"
#include "controls/color_button.h"
#include "controls/credits_dialog.h"
#include "controls/lists/custom_virt_list_ctrl.h"
#include "controls/lists/user_list_ctrl.h"
#include "controls/message_box.h"
#include "controls/server_message_box.h"
#include "controls/spin_ctrl_dbl.h"
#include "controls/text_completion_database.h"
#include "controls/text_ctrl_hist.h"
#include "lobby/user_status.h"

#include <wx/aui/auibook.h>
#include <wx/button.h>
#include <wx/frame.h>
#include <wx/log.h>
#include <wx/sizer.h>
#include <wx/statbmp.h>
#include <wx/stattext.h>
#include <wx/wrapsizer.h>

namespace
{

// What the lists need to know of a player. PlayerList points to these, while the UserListctrl is
// given only nick and country.
struct Player
{
    wxString nick;
    wxString country;
    UserStatus status;
};

// Has to outlive the windows, because PlayerList keeps pointers to the elements. Together the
// entries have each rank from 0 to 7, and the last one has no country, so that the flag column
// meets an empty code too.
const Player players[] = {
    {"Ada", "GB", {.rank = 6, .moderator = true}},
    {"boris", "BG", {.in_game = true, .rank = 2}},
    {L"Chlo\u00e9", "FR", {.away = true, .rank = 3}},
    {"[MM]dario", "IT", {.rank = 0}},
    {"Elke", "DE", {.in_game = true, .rank = 5, .moderator = true}},
    {"RelayHost1", "CH", {.bot = true}},
    {"fumiko", "JP", {.rank = 4}},
    {"gustavo", "BR", {.rank = 1}},
    {"nobody", "", {.rank = 7}},
};

// A virtual list: it stores pointers in m_data, and the cells are asked for when they are drawn.
// Columns 0 to 2 are pictures from OnGetItemColumnImage, and column 3 is text from GetWholeText. A
// column that is added, moved or removed has to be changed in those two and in Compare as well.
class PlayerList : public CustomVirtListCtrl<const Player*>
{
public:
    explicit PlayerList(wxWindow* parent)
        : CustomVirtListCtrl(parent, wxID_ANY, wxDefaultPosition, wxSize(340, 220), wxLC_REPORT, "gallery", 4, 3,
                             Compare, false, 0)
    {
        AddColumn(0, 20, "s", "Status");
        AddColumn(1, 20, "c", "Country");
        AddColumn(2, 20, "r", "Rank");
        AddColumn(3, 180, "Nickname", "The name of the player in the lobby");
        // An order that is there already stays. Otherwise the nickname (column 3) comes first and
        // the rank (column 2) decides between equal nicknames, both with direction 1.
        if (m_sort_order.empty())
            m_sort_order = {{0, {3, 1}}, {1, {2, 1}}};
        // The loop variable must be a reference: the address of a copy would dangle after each
        // round.
        for (const Player& player : players)
            m_data.push_back(&player);
        // A virtual list control doesn't see m_data, so it has to be told the number of rows.
        SetItemCount(m_data.size());
        SortList(true);
        // Comes after the sorting, so it means the third row as shown and not the third entry of
        // the array.
        SetItemState(2, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    }

private:
    // Multiplying by the direction turns the sign around: with -1 a positive result becomes
    // negative, and the order is reversed. Column 0 has no order, so all players are equal there.
    // Nicknames are compared without regard to case, which puts "boris" between "Ada" and "Elke".
    static int Compare(const Player* a, const Player* b, int column, int direction)
    {
        switch (column)
        {
        case 1:
            return direction * a->country.Cmp(b->country);
        case 2:
            return direction * CompareValues(a->status.rank, b->status.rank);
        case 3:
            return direction * a->nick.CmpNoCase(b->nick);
        default:
            return 0;
        }
    }

    long GetIndexFromData(const Player* const& player) const override
    {
        // Looks for the same address, not for equal contents.
        return std::ranges::find(m_data, player) - m_data.begin();
    }

    wxString GetWholeText(long row, long column) const override { return column == 3 ? m_data[row]->nick : wxString(); }
    // -1 is the toolkit's value for no picture. The pictures are chosen for each column below.
    int OnGetItemImage(long) const override { return -1; }
    int OnGetItemColumnImage(long row, long column) const override
    {
        const Player& player = *m_data[row];
        return column == 0   ? icons().GetUserStateIcon(player.status, false)
               : column == 1 ? icons().GetFlagIcon(player.country)
               : column == 2 ? icons().GetRankIcon(player.status.rank)
                             : -1;
    }
};

// Shows the pictures of the icon list by their index, then the larger ones by name. Its signature
// is the one that add_notebook expects of a page maker, so it can be passed there as it is.
wxWindow* MakeIconsPage(wxWindow* parent)
{
    auto* page = new wxPanel(parent);
    auto* sizer = new wxWrapSizer(wxHORIZONTAL);
    for (int i = 0; i < icons().GetImageCount(); ++i)
        sizer->Add(new wxStaticBitmap(page, wxID_ANY, icons().GetBitmap(i)), wxSizerFlags().Border(wxALL, 5));
    // Names without their ending; ".png" is added below. A new picture of this kind appears here
    // only when it is listed.
    for (const char* name : {"pages/chat", "pages/multiplayer", "pages/singleplayer", "pages/options", "pages/replays",
                             "pages/downloads", "options/chat", "options/general", "chat/closed", "chat/server",
                             "chat/channel", "chat/user", "program", "settings_editor"})
        sizer->Add(new wxStaticBitmap(page, wxID_ANY, ResourceBitmap(std::string(name) + ".png")),
                   wxSizerFlags().Border(wxALL, 5));
    page->SetSizer(sizer);
    return page;
}

// A page with three bands: the two player lists, which take the spare height, then the labelled
// fields, then a row of buttons that open the dialogs and play the sounds.
class ControlsPage : public wxPanel
{
public:
    explicit ControlsPage(wxWindow* parent) : wxPanel(parent)
    {
        // Each name stands for itself, so the completion is the plain nickname.
        m_names.AddMapping("Alice", "Alice");
        m_names.AddMapping("Bob", "Bob");

        auto* lists = new wxBoxSizer(wxHORIZONTAL);
        lists->Add(new PlayerList(this), wxSizerFlags(1).Expand().Border(wxALL, 5));
        auto* users = new UserListctrl(this, "gallery_users", false);
        for (const Player& player : players)
            users->AddUser({player.nick, player.country});
        lists->Add(users, wxSizerFlags(1).Expand().Border(wxALL, 5));

        // Two columns, with 6 pixels between rows and 12 between columns. Only the second one
        // grows, so the labels keep their width.
        auto* fields = new wxFlexGridSizer(2, 6, 12);
        fields->AddGrowableCol(1);
        // The sizer fills its cells from left to right, so the label has to be added before its
        // control, and each call makes exactly one row.
        const auto add_field = [&](const wxString& label, wxWindow* control)
        {
            fields->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical());
            fields->Add(control, wxSizerFlags().CentreVertical());
        };
        // Made in two steps: the constructor without arguments leaves the window to Create. The
        // last four numbers are the range from 0 to 6, the start at 1.5 and the step of 0.25.
        auto* number = new wxSpinCtrlDbl;
        number->Create(this, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, 0, 0, 6, 1.5, 0.25);
        add_field("Number", number);
        auto* colours = new wxPanel(this);
        auto* colour_row = new wxBoxSizer(wxHORIZONTAL);
        for (const wxColour& colour : {*wxRED, *wxWHITE, wxColour(200, 100, 0), wxColour(20, 20, 20)})
        {
            auto* button = new ColorButton(colours, wxID_ANY, colour);
            // The pointer is captured by value, because the variable is gone when the loop goes
            // on, long before a click. The handler belongs to the button itself, so the pointer is
            // valid whenever it runs.
            button->Bind(wxEVT_BUTTON,
                         [button](wxCommandEvent&)
                         {
                             // A colour that isn't valid means that none was chosen, and the
                             // button keeps its own.
                             if (const wxColour chosen = GetColourFromUser(button, button->GetColor(), "Choose color");
                                 chosen.IsOk())
                                 button->SetColor(chosen);
                         });
            colour_row->Add(button, wxSizerFlags().Border(wxRIGHT, 5));
        }
        colours->SetSizer(colour_row);
        add_field("Colours", colours);
        add_field("Chat line (Tab completes Alice and Bob)",
                  new wxTextCtrlHist(m_names, this, wxID_ANY, "", wxDefaultPosition, wxSize(300, -1)));

        auto* buttons = new wxWrapSizer(wxHORIZONTAL);
        // The handler keeps its own copy of the action, since the parameter ends with this call
        // and the click comes later. For the same reason an action must not refer to locals of the
        // constructor.
        const auto add_button = [&](const wxString& label, const std::function<void()>& action)
        {
            auto* button = new wxButton(this, wxID_ANY, label);
            button->Bind(wxEVT_BUTTON, [action](wxCommandEvent&) { action(); });
            buttons->Add(button, wxSizerFlags().Border(wxALL, 3));
        };
        add_button("Question",
                   [] {
                       ShowModalMessageBox(OWNER_LOBBY, "Do you want to leave the battle?", "Leave",
                                           wxYES_NO | wxICON_QUESTION);
                   });
        add_button("Error",
                   []
                   {
                       ShowMessageBox(
                           OWNER_LOBBY,
                           "Couldn't connect to the server: the name example.org could not be found. Look at the "
                           "address in the connect window, and whether this computer is online.",
                           "Error", wxOK | wxICON_ERROR);
                   });
        add_button("Messages",
                   []
                   {
                       ShowServerMessageBox(OWNER_LOBBY,
                                            "The server restarts in five minutes. Games that run go on, but nobody can "
                                            "join a battle before it is back.",
                                            "Server Message");
                       ShowActionNotification(OWNER_LOBBY, "Alice is online", "User action notification");
                   });
        add_button("Credits",
                   [this]
                   {
                       // May live on the stack, because ShowModal returns only when the dialog has
                       // been closed.
                       CreditsDialog dialog(this, "Credits", OWNER_SETTINGS_EDITOR);
                       dialog.AddCredit("Ada", "the engine");
                       dialog.AddCredit("Grace", "everything else");
                       dialog.ShowModal();
                   });
        add_button("Channels",
                   [this]
                   {
                       // Show returns at once, so this dialog has to be on the heap; on the stack
                       // it would vanish at the end of the handler.
                       auto* chooser = new ChannelChooserDialog(this, wxID_ANY, "Choose channels to join");
                       // "main" is the beginning of "mainhelp" and differs from "Main" only by
                       // case, so the chooser has to keep three similar names apart. The second
                       // has an empty topic.
                       chooser->AddChannel("main", 312, "Welcome! Be kind to new players.");
                       chooser->AddChannel("mainhelp", 12, "");
                       chooser->AddChannel("Main", 1, "Not the other one");
                       chooser->Show();
                   });
        add_button("Auto-join", [this] { (new AutojoinChannelDialog(this))->Show(); });
        add_button("Ring", [] { sound().PlayRingSound(); });
        add_button("Chat", [] { sound().PlayChatSound(); });

        auto* sizer = new wxBoxSizer(wxVERTICAL);
        sizer->Add(lists, wxSizerFlags(1).Expand());
        sizer->Add(fields, wxSizerFlags().Border(wxALL, 10));
        sizer->Add(buttons, wxSizerFlags().Expand().Border(wxALL, 7));
        SetSizer(sizer);
    }

private:
    TextCompletionDatabase m_names;
};

// The toolkit creates this object and calls OnInit, which builds the frame with two notebooks, one
// above the other. The event loop starts because OnInit returns true.
class GalleryApp : public SteadyApp
{
public:
    bool OnInit() override
    {
        UseProgramLocale();
        // SetActiveTarget hands back the former target, which then belongs to the caller, hence
        // the delete. From here on log messages go to the error stream.
        delete wxLog::SetActiveTarget(new wxLogStderr);
        auto* frame = new wxFrame(nullptr, wxID_ANY, "Gallery", wxDefaultPosition, wxSize(900, 960));
        frame->SetIcon(GetMessageBoxIcon(OWNER_LOBBY));
        // Set before the frame is shown, so that the boxes opened by the buttons find their
        // parent.
        SetLobbyMessageBoxParent(frame);

        auto* sizer = new wxBoxSizer(wxVERTICAL);
        // make_page gets the new notebook as the parent of its page, and auto lets it be a lambda
        // or a plain function. The share divides the height: with 3 and 2, a client area 900 high
        // gives 540 and 360.
        const auto add_notebook = [&](auto make_page, int share)
        {
            auto* notebook = new wxAuiNotebook(frame, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                               wxAUI_NB_DEFAULT_STYLE | wxAUI_NB_WINDOWLIST_BUTTON);
            // The notebook takes ownership of its art provider, so each one needs an object of its
            // own.
            notebook->SetArtProvider(new QNArtProvider);
            notebook->AddPage(make_page(notebook), "First page", true, ResourceBitmap("pages/chat.png"));
            notebook->AddPage(new ChatOptionsTab(notebook), "Chat options", false, ResourceBitmap("options/chat.png"));
            // A tab without a bitmap beside two that have one, so that both layouts are seen.
            notebook->AddPage(new wxPanel(notebook), "Without a picture");
            sizer->Add(notebook, wxSizerFlags(share).Expand());
        };
        add_notebook([](wxWindow* parent) { return new ControlsPage(parent); }, 3);
        add_notebook(MakeIconsPage, 2);
        frame->SetSizer(sizer);
        frame->Show();
        return true;
    }
};

} // namespace

// Stands outside the unnamed namespace because it defines the program's entry point, which the
// linker must find.
wxIMPLEMENT_APP(GalleryApp);
