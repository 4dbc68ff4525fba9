/*
 * Runs the dialog in which the player picks a server and logs in or registers. "Ok" hides the
 * window, completes and checks the typed server, and goes on to `Login` or `Register` depending on
 * the notebook's page; both use the server field of the login page. Nickname and password follow
 * the server as long as two flags say that the player hasn't typed them. The flags are set by text
 * events, so code that fills a field without claiming it for the player uses `ChangeValue`, which
 * sends none. The remembered values come from the settings or from the last accepted login.
 */
#include "mainwindow/connect_window.h"

#include "base/text_util.h"
#include "common/open_questions.h"
#include "common/resource_pictures.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/combobox.h>
#include <wx/log.h>
#include <wx/notebook.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace
{
constexpr int server_id = wxID_HIGHEST;
constexpr int border = 4;
// This index follows from the order of the `AddPage` calls in the constructor. A selection above
// it counts as registering.
constexpr int login_page = 0;
// The colon is part of it, so that it can be put right behind a host: "myhost" becomes
// "myhost:8200".
constexpr const char* default_port = ":8200";

/// Why a typed server can't be used.
struct Refusal
{
    // This goes to the log as it is. The other two are only marked for translation, because the
    // constants exist before a language is chosen; `OnOk` translates them when it shows them.
    const char* logged;
    const char* caption;
    const char* message;
};
constexpr Refusal no_port{"Invalid port.", wxTRANSLATE("Invalid port"), wxTRANSLATE("Invalid port.")};
constexpr Refusal port_out_of_range{
    "port number out of range", wxTRANSLATE("Invalid port"),
    wxTRANSLATE("Port number out of range.\n\nIt must be an integer between 1 and 65535")};
constexpr Refusal no_host{"invalid host/port.", wxTRANSLATE("Invalid host"), wxTRANSLATE("Invalid host/port.")};

/// Finds out where a server is: a saved one, or "host:port". Null when it is neither.
const Refusal* FindAddress(const wxString& server, HostAndPort& address)
{
    if (!server.Contains(":"))
    {
        // Without a colon it can only be the name of a saved server, as `CompleteServer` has given
        // a port to everything else.
        address = {settings().GetServerHost(server), settings().GetServerPort(server)};
        return nullptr;
    }
    wxString port_text;
    address.host = server.BeforeFirst(':', &port_text);
    // `BeforeFirst` cuts at the first colon, so "a:b:1" leaves "b:1" as the port, and the second
    // colon gives it away. An empty field arrives here as ":8200" and is refused for its empty
    // host.
    if (address.host.empty() || port_text.Contains(":"))
        return &no_host;
    // This fails for "myhost:" and for "myhost:80x", as the whole text has to be a number.
    if (!port_text.ToInt(&address.port))
        return &no_port;
    // 1 and 65535 still pass, 0 and 65536 don't.
    return address.port < 1 || address.port > 65535 ? &port_out_of_range : nullptr;
}

/// The name of a saved server, or an address: what has no port gets the usual one.
wxString CompleteServer(const wxString& typed)
{
    // `Trim` changes the string it is called on, hence the copy.
    const wxString server = wxString(typed).Trim().Trim(false);
    return server.Contains(":") || settings().ServerExists(server) ? server : server + default_port;
}

void ShowBox(const wxString& caption, const wxString& message)
{
    ShowModalMessageBox(OWNER_LOBBY, message, caption, wxOK);
}

void RefuseNickname()
{
    ShowBox(_("Invalid nickname"),
            _("The entered nickname contains invalid characters like )? &%.\n Please try again"));
}

/// Rows of a label and its field, the labels in one column.
class Form : public wxFlexGridSizer
{
public:
    // Two columns, with 8 pixels between the rows and 12 between the columns. The second column,
    // that of the fields, takes all the additional width.
    explicit Form(wxWindow* page) : wxFlexGridSizer(2, 2 * border, 3 * border), m_page(page) { AddGrowableCol(1); }

    // It gives back the field with its own type, so that a caller can create, add and store it in
    // one statement.
    template <typename Field>
    Field* AddField(const wxString& label, Field* field)
    {
        Add(new wxStaticText(m_page, wxID_ANY, label), 0, wxALIGN_CENTRE_VERTICAL);
        field->SetName(label);
        Add(field, 0, wxEXPAND);
        return field;
    }

private:
    wxWindow* m_page;
};

/// The Tab key goes from one field to the other and back, and not to the arrow of a list between them.
void JoinTabStops(wxWindow* first, wxWindow* second)
{
    const auto go = [](wxWindow* from, wxWindow* to, int modifiers)
    {
        // This event comes before the usual handling of keys. A Tab that isn't skipped goes no
        // further, so the focus moves once; every other key must be skipped or it would be lost.
        // The handler outlives this call and therefore captures by value.
        from->Bind(wxEVT_CHAR_HOOK,
                   [=](wxKeyEvent& event)
                   {
                       if (event.GetKeyCode() == WXK_TAB && event.GetModifiers() == modifiers)
                           to->SetFocus();
                       else
                           event.Skip();
                   });
    };
    // The modifiers must match exactly, so Ctrl+Tab, for example, passes through to whatever else
    // handles it.
    go(first, second, wxMOD_NONE);
    go(second, first, wxMOD_SHIFT);
}

wxTextCtrl* MakePasswordField(wxWindow* page)
{
    return new wxTextCtrl(page, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, wxTE_PASSWORD);
}
} // namespace

ConnectWindow::ConnectWindow(wxWindow* parent, Ui& ui)
    : wxDialog(parent, wxID_ANY, _("Connect to lobby server"), wxDefaultPosition, wxDefaultSize,
               wxCAPTION | wxSYSTEM_MENU | wxCLOSE_BOX | wxCLIP_CHILDREN),
      m_ui(ui)
{
    wxIcon icon;
    icon.CopyFromBitmap(ResourceBitmap("connect.png"));
    SetIcon(icon);

    m_pages = new wxNotebook(this, wxID_ANY);
    m_pages->AddPage(BuildLoginPage(m_pages), _("Login"), true);
    m_pages->AddPage(BuildRegisterPage(m_pages), _("Register"));

    auto* ok = new wxButton(this, wxID_OK, _("Ok"));
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(ok);
    buttons->AddStretchSpacer();
    buttons->Add(new wxButton(this, wxID_CANCEL, _("Cancel")));
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_pages, 1, wxEXPAND | wxALL, 2 * border);
    sizer->Add(buttons, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, 2 * border);
    sizer->SetMinSize(FromDIP(wxSize(380, -1)));
    SetSizerAndFit(sizer);

    ok->SetDefault();

    // Hiding sends this event as well, and `OnShow` tells the two apart.
    Bind(wxEVT_SHOW, &ConnectWindow::OnShow, this);
    Bind(wxEVT_BUTTON, &ConnectWindow::OnOk, this, wxID_OK);
    Bind(wxEVT_BUTTON, &ConnectWindow::OnCancel, this, wxID_CANCEL);
    Bind(wxEVT_COMBOBOX, &ConnectWindow::OnServerChange, this, server_id);
    // These come after the pages have been built. The fields don't exist before that, and the
    // `SetValue` that fills in the saved password would otherwise count as typing.
    m_server->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { ShowRememberedAccount(); });
    m_nick->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { m_nick_is_typed = true; });
    m_password->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { m_password_is_typed = true; });
}

wxWindow* ConnectWindow::BuildLoginPage(wxNotebook* pages)
{
    const wxString server = settings().GetDefaultServer();
    auto* page = new wxPanel(pages);
    auto* form = new Form(page);
    m_server = form->AddField(_("Server"), new wxComboBox(page, server_id, server));
    m_server->SetToolTip(TooltipIfEnabled(
        _("Server to connect to. You can connect to any server you like by typing in hostaddress:port format.")
            .wc_str()));
    m_nick = form->AddField(_("Nickname"), new wxTextCtrl(page, wxID_ANY, settings().GetServerAccountNick(server)));
    JoinTabStops(m_server, m_nick);
    m_password = form->AddField(_("Password"), MakePasswordField(page));
    m_password->SetValue(settings().GetServerAccountPass(server));

    m_remember_password = new wxCheckBox(page, wxID_ANY, _("Remember password"));
    m_remember_password->SetValue(settings().GetServerAccountSavePass(server));
    m_autoconnect = new wxCheckBox(page, wxID_ANY, _("Autoconnect next time"));
    m_autoconnect->SetValue(settings().GetAutoconnect());
    m_autoconnect->SetToolTip(TooltipIfEnabled(
        _("remember connection details and automatically connect to server on next lobby startup").wc_str()));
    auto* choices = new wxBoxSizer(wxVERTICAL);
    choices->Add(m_remember_password);
    choices->Add(m_autoconnect, 0, wxTOP, border);
    // An empty cell in the column of labels, which puts the check boxes below the fields.
    form->AddSpacer(0);
    form->Add(choices);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(form, 0, wxEXPAND | wxALL, 3 * border);
    sizer->Add(new wxStaticLine(page), 0, wxEXPAND | wxLEFT | wxRIGHT, 3 * border);
    sizer->Add(new wxStaticText(page, wxID_ANY,
                                _("Note: If you do not have an account, you\n can register one for free under the\n"
                                  "\"Register\" tab.")),
               0, wxALL, 3 * border);
    page->SetSizer(sizer);
    return page;
}

wxWindow* ConnectWindow::BuildRegisterPage(wxNotebook* pages)
{
    auto* page = new wxPanel(pages);
    auto* form = new Form(page);
    m_new_nick = form->AddField(_("Nick"), new wxTextCtrl(page, wxID_ANY));
    m_new_password = form->AddField(_("Password"), MakePasswordField(page));
    m_new_password_again = form->AddField(_("Retype password"), MakePasswordField(page));
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(form, 0, wxEXPAND | wxALL, 3 * border);
    page->SetSizer(sizer);
    return page;
}

void ConnectWindow::OnShow(wxShowEvent& event)
{
    event.Skip();
    if (!event.IsShown())
        return;
    // A login has perhaps brought a new server since the last time.
    ReloadServerList();
    FocusFirstField();
}

/// The one to fill in, or a typed password: what was wrong is mostly that, but for a new account with the same password
/// twice it was the nick. "Ok" when there is nothing to type.
void ConnectWindow::FocusFirstField()
{
    const bool registers = m_pages->GetSelection() > login_page;
    wxTextCtrl* nick = registers ? m_new_nick : m_nick;
    wxTextCtrl* password = registers ? m_new_password : m_password;
    // With the nickname "bob", the passwords "x" and "x" lead to the nickname, while "x" and "y"
    // lead to the password. On the login page this is always false.
    const bool has_both_passwords =
        registers && !password->IsEmpty() && password->GetValue() == m_new_password_again->GetValue();
    if (nick->IsEmpty() || has_both_passwords)
        nick->SetFocus();
    else if (registers || m_password_is_typed || password->IsEmpty())
        password->SetFocus();
    else
        FindWindow(wxID_OK)->SetFocus();
}

void ConnectWindow::ReloadServerList()
{
    // Replacing the list can clear the text, so what was typed is kept and put back.
    const wxString typed = m_server->GetValue();
    m_server->Set(settings().GetServers());
    m_server->SetValue(typed);
}

void ConnectWindow::OnServerChange(wxCommandEvent&)
{
    const wxString server = CompleteServer(m_server->GetValue());
    // A server chosen from the list replaces even a typed nickname, whereas typing another server
    // leaves it alone.
    m_nick->ChangeValue(settings().GetServerAccountNick(server));
    m_nick_is_typed = false;
    // A typed password gives way only if the new server has a saved one to put in its place.
    if (settings().GetServerAccountSavePass(server))
        m_password_is_typed = false;
    ShowRememberedAccount();
}

/// Its password is for this server only: another one could log in with it. What the player has typed stays.
void ConnectWindow::ShowRememberedAccount()
{
    const wxString server = CompleteServer(m_server->GetValue());
    // This runs with each letter typed into the server field, and half a name is mostly no saved
    // server. The nickname then stays as it is, but a password that wasn't typed is cleared, since
    // there is none to remember for such a server.
    const wxString nick = settings().ServerExists(server) ? settings().GetServerAccountNick(server) : wxString();
    if (!m_nick_is_typed && !nick.empty())
        m_nick->ChangeValue(nick);
    if (!m_password_is_typed)
        m_password->ChangeValue(GetRememberedPassword(server));
}

wxString ConnectWindow::GetRememberedPassword(const wxString& server) const
{
    // The accepted login goes first: its password is the one that has just worked, and the
    // settings may have none.
    if (m_accepted_login && m_accepted_login->server == server)
        return m_accepted_login->password;
    return settings().ServerExists(server) ? settings().GetServerAccountPass(server) : wxString();
}

void ConnectWindow::OnLoginAccepted(const ServerLogin& login)
{
    // The player may be typing already what is for another server.
    if (m_password->GetValue() != login.password)
        return;
    // From here on the fields count as remembered, no longer as typed, so choosing another server
    // may replace both. If the password has changed in the meantime, the flags stay and protect
    // it.
    m_accepted_login = login;
    m_nick_is_typed = false;
    m_password_is_typed = false;
}

void ConnectWindow::OnCancel(wxCommandEvent&)
{
    Hide();
}

void ConnectWindow::OnOk(wxCommandEvent&)
{
    // The window goes first, so that it doesn't stand in front of the boxes or the login that
    // follow.
    Hide();
    const bool registers = m_pages->GetSelection() > login_page;
    const wxString server = CompleteServer(m_server->GetValue());
    HostAndPort address;
    if (const Refusal* refusal = FindAddress(server, address))
    {
        wxLogWarning("%s", refusal->logged);
        ShowBox(wxGetTranslation(refusal->caption), wxGetTranslation(refusal->message));
        Show(registers);
    }
    else if (registers)
        Register(address);
    else
        Login(server, address);
}

void ConnectWindow::Login(const wxString& server, const HostAndPort& address)
{
    // `GetValue` returns a copy, so the field itself keeps its blanks. Only blanks inside the name
    // are left to be refused.
    const wxString nick = m_nick->GetValue().Trim().Trim(false);
    // The server would take the words behind a blank for the password and what follows, and may answer with them.
    if (nick.empty() || nick.find_first_of(" \t") != wxString::npos)
    {
        RefuseNickname();
        Show();
        return;
    }
    m_ui.DoConnect({.server = server,
                    .address = address,
                    .nick = nick,
                    .password = m_password->GetValue(),
                    .save_password = m_remember_password->GetValue() || m_autoconnect->GetValue(),
                    .autoconnect = m_autoconnect->GetValue()});
}

void ConnectWindow::Register(const HostAndPort& address)
{
    const wxString nick = m_new_nick->GetValue();
    const wxString password = m_new_password->GetValue();
    // Unlike in `Login`, the nickname isn't trimmed here, so the check sees it exactly as it was
    // typed.
    if (!IsValidNickname(nick))
    {
        RefuseNickname();
        Show();
        return;
    }

    wxString reason;
    bool registered = false;
    // Both fields empty would count as equal, so an empty password has a test of its own. Neither
    // case gets as far as the server.
    if (password.empty() || password != m_new_password_again->GetValue())
    {
        wxLogWarning("registration failed, reason: password/confirmation mismatch");
        reason = _("Password / confirmation mismatch (or empty passwort)");
    }
    else
    {
        // `reason` is handed over to be filled in, and is read only when this gives false.
        registered = m_ui.DoRegister(address, nick, password, reason);
        if (!registered)
            wxLogWarning("registration failed, reason: %s", reason);
    }

    if (registered)
    {
        m_pages->SetSelection(login_page);
        // `SetValue`, not `ChangeValue`: its text event marks the new account as typed, so that
        // changing the server doesn't overwrite it.
        m_nick->SetValue(nick);
        m_password->SetValue(password);
    }
    // This leads to `FocusFirstField`. After a success it finds the login page with a typed
    // password and goes to the password field.
    Show();
    // Not `ShowBox`: its parent would be the active window, which this isn't yet. When the box closes, GNOME gives the
    // focus to its parent, and Xfce to the main window.
    CustomMessageBox box(GetMessageBoxIcon(OWNER_LOBBY), this,
                         registered ? _("Registration successful,\nyou should now be able to login.")
                                    : _("Registration failed, the reason was:\n") + reason,
                         registered ? _("Registration successful") : _("Registration failed."), wxOK);
    box.ShowModal();
    ReturnTo(*this);
}
