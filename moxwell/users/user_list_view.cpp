/*
 * Builds the panel of users and fills its list from the active tab. Changes only request an
 * update; `Rebuild` then filters the tab's ordered users into `m_shown` and gives the same vector
 * to the list, whose handlers look up their user there by row number. Whoever needs the rows at
 * once goes through `Shown` or `UpdateNow`, which flush the request first. The sort menu writes
 * the chosen style to the preferences, from where the heading and the sorting read it.
 */
#include "moxwell/users/user_list_view.h"

#include "common/resource_pictures.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/users/countries.h"
#include "moxwell/users/name_filter.h"
#include "moxwell/users/search_player_form.h"

namespace
{

struct SortItem
{
    const char* name;
    const char* caption;
};

// By `UserOrder`.
constexpr SortItem sort_items[] = {
    {"mnuDontSort", "Don't sort"},     {"mnuSortByName", "Sort by name"},       {"mnuSortByStatus", "Sort by status"},
    {"mnuSortByRank", "Sort by rank"}, {"mnuSortByCountry", "Sort by country"}, {"mnuSortByGroup", "Sort by group"},
};

constexpr int lowest_row = 20; ///< room for the pictures

} // namespace

// The order matters: the menu must exist before `ShowSortStyle` ticks an item in it, and the list
// before the layout and `ApplyFont` use `ClientsListBox`.
UserListView::UserListView(wxWindow& parent, TMainForm& form) : wxPanel(&parent), m_form(form)
{
    Own(form, "UsersPanel", this);
    MakeSortMenu();
    m_count_label = NewBoldLabel(this, "PlayersLabel", "Players:");
    // The handler reads both members through `this` when it is clicked, as `m_sort_label` gets its
    // value only after `NewLink` has returned.
    m_sort_label = NewLink(this, "SortLabel", "Sort", [this] { PopupBelow(m_sort_menu, m_sort_label); });
    MakeList();

    form.PlayerFiltersTextbox = NewEdit(this, "PlayerFiltersTextbox", 6, [this] { UpdateNow(); });
    form.PlayerFiltersTextbox->SetHint("Filter players");
    form.PlayerFiltersTextbox->SetToolTip("Parts of names with blanks between them, or re= and a regular expression");
    wxButton* search = NewButton(this, "SearchPlayerButton", "", {}, wxBU_EXACTFIT | wxBU_NOTEXT);
    search->SetBitmap(ResourceBitmap("moxwell/icons/search.png"));
    search->SetToolTip("Search for a player");
    ComponentOf(search).OnClick = [search] { SearchPlayerForm->DropDown(*search); };

    // As high as the chat's tabs, so that the list begins where the chat does.
    wxSizer* heading = Row({m_count_label, Spring(), m_sort_label});
    heading->SetMinSize(0, GetCharHeight() + 12);
    SetContent(this,
               Column({heading, Grow(form.ClientsListBox), Row({Grow(form.PlayerFiltersTextbox), Tall(search)}, 4)}, 4),
               0);
    ApplyFont();
    ShowSortStyle();
}

void UserListView::MakeSortMenu()
{
    m_sort_menu = NewPopupMenu(&m_form, "SortPopupMenu");
    // The index doubles as the `UserOrder` value, so the table must keep the order of that enum:
    // the fourth item, "Sort by rank", has index 3, which is `UsersByRank`.
    for (int style = 0; style < std::ssize(sort_items); ++style)
    {
        wxMenuItem* item = AddMenuItem(
            m_sort_menu, sort_items[style].name, sort_items[style].caption,
            [this, style] { m_form.SortMenuItemClick(style); }, wxITEM_RADIO);
        ComponentOf(item).Tag = style;
    }
}

// The handlers index `m_shown` without a check of the upper end, which holds as long as `m_shown`
// and the rows of the list are changed together, as in `Rebuild`.
void UserListView::MakeList()
{
    auto* list = new VirtualDrawTree(this, "ClientsListBox", {{"Player"}}, VirtualDrawTree::no_header);
    m_form.ClientsListBox = list;
    list->OnDrawCell = [this](ListCell& cell) { ClientsListBoxDrawItem(cell); };
    list->OnGetRowColour = [this](int row) -> std::optional<wxColour>
    {
        if (const GroupPtr group = m_shown[row]->GetGroup())
            return ToColour(group->Color);
        return std::nullopt;
    };
    list->OnGetHint = [this](int row, int, int) { return UserHint(*m_shown[row]); };
    list->OnDblClick = [this](int row, int) { m_form.OpenPrivateChat(wxString(m_shown[row]->Name)); };
    list->OnContextMenu = [this](int row, int)
    {
        // A negative row means that no user was hit, so there is nobody to open the menu for.
        if (row >= 0)
            m_form.ShowClientPopupMenu(*m_shown[row], *m_form.ClientsListBox);
    };
    list->OnKeyDown = [this](const wxKeyEvent& key) { return ClientsListBoxKeyDown(key); };

    // Its own menu, too, takes the focus away, but counts as the list.
    const auto deselect_if_left = [list]
    {
        // Without a focused window in this program, as when the player turns to another one, the
        // selection stays.
        if (wxWindow* focus = FindFocus(); focus && !list->IsDescendant(focus))
            list->SetFocusedRow(-1);
    };
    // Focus events don't travel up to the parent window, so each part of the list needs its own
    // handler.
    for (wxWindow* part : list->GetChildren())
        part->Bind(wxEVT_KILL_FOCUS,
                   [=](wxFocusEvent& event)
                   {
                       event.Skip();
                       // While the event is handled, the focus may not have arrived at its new
                       // window yet, so the check waits until the event is over.
                       list->CallAfter(deselect_if_left);
                   });
}

void UserListView::UpdateNow()
{
    m_update.Request();
    m_update.Flush();
}

const std::vector<ClientPtr>& UserListView::Shown()
{
    m_update.Flush();
    return m_shown;
}

void UserListView::Rebuild()
{
    // Without a tab there is no active one to ask, and the list stays as it is.
    if (m_form.TabCount() == 0)
        return;
    const TMyTabSheet& tab = m_form.ActiveTab();
    const NameFilter filter(m_form.PlayerFiltersTextbox->GetValue());
    std::vector<ClientPtr> shown;
    // The local tab shows everybody, the others their own users. `InOrder` also sorts in those who
    // have come since the last reading.
    for (const ClientPtr& client : tab.IsLocal() ? AllClients.Items() : tab.Clients.InOrder())
    {
        // The result is kept in the client too, also for those who are left out of the list.
        client->FilterMatch = filter.Matches(client->LowerName);
        if (client->FilterMatch)
            shown.push_back(client);
    }
    m_shown = std::move(shown);
    m_form.ClientsListBox->SetRows(m_shown);

    const wxString count = m_shown.empty() ? wxString("Players:") : wxString::Format("Players (%zu):", m_shown.size());
    // A new text may need another width, so the heading is laid out again, but only when the
    // number has really changed.
    if (count != m_count_label->GetLabel())
    {
        m_count_label->SetLabel(count);
        Layout();
    }
}

void UserListView::ApplyFont()
{
    m_form.ClientsListBox->SetFont(ChatFont.ToFont());
    // Two pixels for each point of the font, but never less than the pictures need: size 9 gives
    // 20, size 12 gives 24.
    m_form.ClientsListBox->SetRowHeight(std::max(lowest_row, 2 * ChatFont.Size));
}

void UserListView::ShowSortStyle()
{
    // The preference may hold a number without a menu item: 9 is shown as 5, "Sort by group", and
    // -1 as 0. The preference itself isn't corrected here.
    const int style = std::clamp<int>(CurrentPreferences.SortStyle, 0, std::ssize(sort_items) - 1);
    m_sort_menu->FindItemByPosition(style)->Check();
    SetCaption(m_sort_label, sort_items[style].caption);
}

bool UserListView::SelectMatch(const wxString& keyword, int first_row)
{
    const wxString wanted = keyword.Lower();
    // An empty keyword selects nobody, though every name would contain it. `Shown` in the
    // condition flushes a waiting update before `m_shown` is read, and the search ends at the last
    // row without starting over.
    for (int row = first_row; !wanted.empty() && row < std::ssize(Shown()); ++row)
        if (m_shown[row]->LowerName.Contains(wanted))
        {
            m_form.ClientsListBox->SetFocusedRow(row);
            return true;
        }
    return false;
}

void UserListView::ClientsListBoxDrawItem(ListCell& cell) const
{
    const TClient& client = *m_shown[cell.row];
    cell.DrawPicture(m_form.PlayerStateImageList.Get(client.GetStateImageIndex()));
    if (CurrentPreferences.ShowFlags)
        cell.DrawPicture(m_form.GetFlagBitmap(client.CountryCode));
    if (client.GetBotMode())
        cell.DrawPicture(m_form.BotImage);
    for (const int cup : client.LadderCups)
        cell.DrawPicture(m_form.LadderCupsImageList.Get(cup));

    // Who is away while in a game keeps the usual colour. The colour has to be set before the name
    // is drawn.
    if (client.GetAwayStatus() && !client.GetInGameStatus())
        cell.SetTextColour(ToColour(Colors.ClientAway));
    cell.DrawText(client.Name);

    cell.DrawPicture(m_form.RanksImageList.Get(client.GetRank()));
    for (const ScriptPlayerIcon& icon : ScriptPlayerIcons(client.CustomIconIds))
        cell.DrawPicture(icon.picture);
    if (client.GetAccess())
        cell.DrawPicture(m_form.PlayerStateImageList.Get(PlayerPictureModerator));
}

bool UserListView::ClientsListBoxKeyDown(const wxKeyEvent& key)
{
    if (key.GetKeyCode() != WXK_F3)
        return false;
    // The update comes first, because the focused row is read next and has to fit the rows that
    // are searched.
    m_update.Flush();
    SelectMatch(SearchPlayerForm->KeywordsEdit->GetValue(), std::max(m_form.ClientsListBox->GetFocusedRow(), 0) + 1);
    return true;
}

wxString UserHint(const TClient& client)
{
    // The parts are joined with commas: name, country, then the group if there is one, then the
    // description of each script icon.
    wxString hint = client.Name + ", " + CountryName(client.CountryCode);
    if (const GroupPtr group = client.GetGroup())
        hint += ", " + group->Name;
    for (const ScriptPlayerIcon& icon : ScriptPlayerIcons(client.CustomIconIds))
        hint += ", " + icon.description;
    return hint;
}

void TMainForm::UpdateClientsListBox()
{
    Users->UpdateSoon();
}

const TMainForm::ClientList& TMainForm::ShownClients()
{
    return Users->Shown();
}

void TMainForm::SortMenuItemClick(int style)
{
    // The preference is set first, since both calls below read the style from there.
    CurrentPreferences.SortStyle = style;
    ShowSortStyle();
    ResortClientsLists();
}

void TMainForm::ShowSortStyle()
{
    Users->ShowSortStyle();
}

wxString TMainForm::GetCountryName(const wxString& code)
{
    return CountryName(code);
}
