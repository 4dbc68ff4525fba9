/*
 * Sets up a world of its own for each test of Moxwell and drives the real program inside it. The
 * fixture's constructor fills the program folder, the registry and Moxwell.ini, `Start` creates
 * the application and returns once the main form is ready, and `Quit` takes it down again. `LogIn`
 * and `Receive` play the server's side of the conversation, while `Press` acts on a control that
 * is found by its path. Settings belong before `Start`. The message box hook is there from the
 * constructor on, so it covers the whole life of the program.
 */
#include "moxwell/moxwell_test.h"

#include "base/locale.h"
#include "moxwell/app/moxwell_app.h"
#include "moxwell/forms/controls.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/ini_file.h"
#include "platform/registry/reg_key.h"
#include "support/own_display.h"

#include <wx/modalhook.h>

namespace fs = std::filesystem;

namespace
{
constexpr int closed_port = 1;

RegKey MoxwellKey(const wxString& name)
{
    return RegKey("HKEY_CURRENT_USER\\Software\\Moxwell\\" + name);
}

/// The hooks are asked newest first: this one hears only of what no `Answers` has taken.
class UnexpectedBoxes : public wxModalDialogHook
{
public:
    // Registered with the fixture, so it is older than a hook that a test body creates and is
    // asked after it.
    UnexpectedBoxes() { Register(); }

private:
    int Enter(wxDialog* dialog) override
    {
        const auto* box = dynamic_cast<wxMessageDialog*>(dialog);
        if (!box)
            return wxID_NONE;
        // An answer other than wxID_NONE keeps the box from being shown. The test is marked as
        // failed and goes on, where a modal box would wait for a player who isn't there.
        ADD_FAILURE() << "a message box that the test doesn't answer: " << box->GetMessage();
        return wxID_CANCEL;
    }
};

/// What Moxwell needs in its folder, as far as it has been built.
void InstallBesideProgram(const fs::path& folder)
{
    const fs::path programs = PROGRAMS_FOLDER;
    fs::create_directories(folder / "lobby");
    // A real copy, so that what the program writes below "lobby" stays in the folder of this test.
    for (const auto& entry : fs::directory_iterator(programs / "lobby"))
        fs::copy(entry, folder / "lobby" / entry.path().filename(), fs::copy_options::recursive);
    // Hard links save copying, but they need both folders on the same file system. One that isn't
    // there is skipped.
    for (const char* file : {"moxwell_browser.so", "OrvelDownloader.exe"})
        if (fs::exists(programs / file))
            fs::create_hard_link(programs / file, folder / file);
}
} // namespace

struct MoxwellTest::Run
{
    // The order of the members matters: they are destroyed from the last to the first, so the
    // activator goes before the loop that it refers to, and the hook goes last.
    UnexpectedBoxes unexpected_boxes;
    /// Some calls of the toolkit want a running loop, as the program has it.
    std::unique_ptr<wxGUIEventLoop> loop;
    std::unique_ptr<wxEventLoopActivator> loop_is_active;
};

MoxwellTest::MoxwellTest(std::unique_ptr<LobbyPeer> peer) : server(std::move(peer)), m_run(std::make_unique<Run>())
{
    UseProgramLocale();
    content.AddSamples();
    InstallBesideProgram(content.GetPath().utf8_string());

    Configure("ServerIP", "127.0.0.1");
    Configure("ServerPort", wxString::Format("%d", server->Port()));
    Configure("Username", "bob");
    Configure("Password", "Xr3iwEcK8GOQv6kT6hwscZ==");
    Configure("LastOpenMap", "Twin_Rivers.smf");
    for (const char* on : {"RememberPasswords", "ConnectOnStartup", "ScriptWarningMsgShown"})
        Configure(on, 1);
    for (const char* off :
         {"UseLogonForm", "ScriptsEnabled2", "EnableOrvelDownloader", "JoinMainChannel", "ReconnectToBackup"})
        Configure(off, 0);
    MoxwellKey("Forms\\TipsForm").SetValue("ShowTips", 0L);
    SetWebPort(closed_port);
}

MoxwellTest::~MoxwellTest()
{
    // The members outlive this body, so the program ends while its folder and its server still
    // exist.
    Quit();
}

void MoxwellTest::Configure(const wxString& name, const wxString& value)
{
    MoxwellKey("Preferences").SetValue(name, value);
}

void MoxwellTest::Configure(const wxString& name, int value)
{
    MoxwellKey("Preferences").SetValue(name, static_cast<long>(value));
}

void MoxwellTest::SetEndpoint(const wxString& name, const wxString& address)
{
    const wxString path = content.GetPath() + "/Moxwell.ini";
    // Each call opens the file, changes one entry and saves it, so calls can follow one another,
    // as `SetWebPort` makes them.
    IniFile settings(path);
    settings.WriteString("Endpoints", name, address);
    settings.Save(path);
}

void MoxwellTest::SetWebPort(int port)
{
    for (const char* site : {"Updates", "Website", "NewsSite", "ContentSite", "ReplaySite", "LadderSite", "PortalSite",
                             "GameSite", "OtherGameSite"})
        SetEndpoint(site, wxString::Format("127.0.0.1:%d", port));
}

void MoxwellTest::Start(const std::vector<wxString>& arguments)
{
    NeedDisplay();
    wxSetAssertHandler(FailOnAssert);
    // Set before wxEntryStart, which would otherwise create an application object itself. The
    // toolkit owns it from here on, and wxEntryCleanup deletes it.
    wxApp::SetInstance(new MoxwellApp(content.GetPath()));

    // The toolkit keeps the pointers.
    static std::vector<std::string> texts = {"moxwell"};
    static std::vector<char*> pointers;
    for (const wxString& argument : arguments)
        texts.push_back(argument.utf8_string());
    // A loop of its own after all texts are in: a growing vector moves its strings, and pointers
    // taken earlier would dangle. `Start({"-server", "host:1"})` gives a count of 3 and four
    // pointers, the last one null.
    for (std::string& text : texts)
        pointers.push_back(text.data());
    pointers.push_back(nullptr);
    static int count = static_cast<int>(texts.size());
    wxEntryStart(count, pointers.data());
    m_run->loop = std::make_unique<wxGUIEventLoop>();
    m_run->loop_is_active = std::make_unique<wxEventLoopActivator>(m_run->loop.get());

    // The question whether to cache the minimaps now is answered "No".
    struct : wxModalDialogHook
    {
        // The newest hook while `Start` runs, so it answers before `UnexpectedBoxes` does. Other
        // dialogs get wxID_NONE and pass on to the older hooks.
        int Enter(wxDialog* dialog) override
        {
            const auto* box = dynamic_cast<wxMessageDialog*>(dialog);
            return box && box->GetMessage().Contains("minimaps cached") ? wxID_NO : wxID_NONE;
        }
    } no_minimaps;
    no_minimaps.Register();

    ASSERT_TRUE(wxTheApp->CallOnInit());
    // `MainForm` is tested first because it may still be null. A failed ASSERT leaves just this
    // method, not the test that has called it.
    ASSERT_TRUE(WaitUntil([] { return MainForm && MainForm->AfterCreateDone; }));
}

void MoxwellTest::LogIn(const std::vector<std::string>& lines)
{
    Start();
    // The answers may go out only after the program has asked to log in.
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    for (const char* line : {"ACCEPTED bob", "ADDUSER bob DE 3000", "LOGININFOEND"})
        server->Send(line);
    Receive(lines);
}

void MoxwellTest::Receive(const std::vector<std::string>& lines)
{
    for (const std::string& line : lines)
        server->Send(line);
    server->CatchUp();
}

void MoxwellTest::Quit()
{
    // The loop tells whether the program runs. It is null before `Start` and after `Quit`, so a
    // test may quit by itself and the destructor's second call does nothing.
    if (!m_run->loop)
        return;
    wxTheApp->OnExit();
    // The activator makes the previous loop the active one again, so it has to go while its own
    // loop still exists.
    m_run->loop_is_active.reset();
    m_run->loop.reset();
    wxEntryCleanup();
}

void Press(const wxString& path)
{
    wxObject& object = Find<wxObject>(path);
    if (auto* item = dynamic_cast<wxMenuItem*>(&object))
    {
        ASSERT_TRUE(item->IsEnabled()) << path;
        // The mark changes before the click, so a handler finds the new state, as with a real
        // click. A radio item can only be turned on: pressing a marked one leaves it marked.
        if (item->IsCheckable())
            item->Check(item->IsRadio() || !item->IsChecked());
        return Click(item);
    }

    // The cast to a reference throws for an object that is neither a menu item nor a window.
    ASSERT_TRUE(dynamic_cast<wxWindow&>(object).IsEnabled()) << path;
    if (auto* box = dynamic_cast<wxCheckBox*>(&object))
        SetChecked(box, !box->GetValue());
    else if (auto* button = dynamic_cast<wxRadioButton*>(&object))
        SetChecked(button, true);
    else
        Click(&object);
}
