/*
 * Runs the application inside a test against a scripted server. The constructor gathers settings,
 * Start writes them to the configuration file and brings up the toolkit, and LogIn plays the
 * server's side of the login. Quit takes everything down again, at the latest from the destructor.
 */
#include "support/program_test.h"

#include "app/quennet_app.h"
#include "base/locale.h"
#include "support/own_display.h"

#include <wx/fileconf.h>
#include <wx/utils.h>

ProgramTest::ProgramTest(std::unique_ptr<LobbyPeer> peer) : server(std::move(peer))
{
    content.AddSamples();
    const wxString account = "/Server/Servers/Test/";
    // Assigns the whole map, so entries set before this would be lost; a later Configure with the
    // same key replaces the default.
    m_settings = {{"/General/firstrun", "0"},      {"/General/SettingsVersion", "12"},
                  {"/General/CacheVersion", "9"},  {"/General/AutoUpdate", "0"},
                  {"/General/reportstats", "0"},   {"/Orvel/Paths/default/GarvikPath", content.GetLibrary()},
                  {"/Server/Default", "Test"},     {"/Server/Autoconnect", "1"},
                  {account + "Host", "127.0.0.1"}, {account + "Port", wxString::Format("%d", server->Port())},
                  {account + "Nick", "ann"},       {account + "Pass", "Xr4ilOzQ4PCOq3aQ0qbuaQ=="},
                  {account + "savepass", "1"}};
    // Or every login would reach for the tracker of a practice world.
    Configure("/Torrent/AutoStartMode", "2");
}

void ProgramTest::Start()
{
    NeedDisplay();
    UseProgramLocale();
    wxSetAssertHandler(FailOnAssert);
    wxApp::SetInstance(new QuennetApp);
    const wxString folder = wxGetHomeDir() + "/.quennet";
    wxMkdir(folder);
    {
        // The inner block ends the object's life, which saves the file before the application
        // starts and reads its settings.
        wxFileConfig file("", "", folder + "/quennet.conf", "", wxCONFIG_USE_LOCAL_FILE);
        for (const auto& [key, value] : m_settings)
            file.Write(key, value);
    }

    int count = 0;
    wxEntryStart(count, static_cast<char**>(nullptr));
    m_loop = std::make_unique<wxGUIEventLoop>();
    m_loop_is_active = std::make_unique<wxEventLoopActivator>(m_loop.get());
    ASSERT_TRUE(wxTheApp->CallOnInit());
    m_running = true;
    LetEventsRun(50);
}

void ProgramTest::LogIn(const std::vector<std::string>& lines)
{
    Start();
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    for (const char* line : {"ACCEPTED ann", "ADDUSER ann DE 3000", "LOGININFOEND"})
        server->Send(line);
    for (const std::string& line : lines)
        server->Send(line);
    // Waits until the client has handled the lines above, so that the test goes on from a finished
    // login.
    server->CatchUp();
    LetEventsRun(150);
}

void ProgramTest::Quit()
{
    // Clears the flag while testing it, so the destructor's call does nothing after an explicit
    // Quit.
    if (!std::exchange(m_running, false))
        return;
    wxTheApp->OnExit();
    // The activator goes first because it points to the loop.
    m_loop_is_active.reset();
    m_loop.reset();
    wxEntryCleanup();
}

ProgramTest::~ProgramTest()
{
    Quit();
}
