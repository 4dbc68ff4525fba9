/*
 * Writes the lines of one room to a text file, which is opened with the first line to be logged
 * and not by the constructor. Two flags can stop it: `m_logging_usable` is shared by all rooms and
 * is cleared when the folder can't be made, while `m_active` concerns this room and is cleared
 * when a write fails. If only the opening fails, `m_logfile` stays empty and the next line tries
 * again. The player is warned once per log at most.
 */
#include "chat/chat_log.h"

#include "base/checks.h"
#include "base/safe_text.h"
#include "chat/chat_look.h"
#include "controls/message_box.h"
#include "settings/settings.h"

#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/intl.h>

#include <ctime>

namespace
{
wxString Now(const char* format)
{
    char text[64];
    // `strftime` returns the number of characters it wrote, which is the length that `FromUTF8`
    // needs. The longest format used here gives 16, well within the buffer.
    const std::time_t now = std::time(nullptr);
    return wxString::FromUTF8(text, std::strftime(text, sizeof text, format, std::localtime(&now)));
}

// Windows allows no colon in a file name: "host:8200" becomes "host_8200".
wxString WithoutColons(wxString server)
{
    server.Replace(":", "_");
    return server;
}
} // namespace

ChatLog::ChatLog(const wxString& server, const wxString& room) : m_server(WithoutColons(server)), m_room(room)
{
    wxLogMessage("ChatLog::ChatLog( %s, %s )", m_server, m_room);
}

// Defined here because the header only declares `wxFFile`, and `unique_ptr` needs the whole type
// to delete it.
ChatLog::~ChatLog()
{
    wxLogMessage("ChatLog::~ChatLog()");
    if (!m_logfile || !m_active)
        return;
    // An exception that left the destructor would end the program.
    try
    {
        WriteLine(_("### Session Closed at [") + Now("%Y-%m-%d %H:%M") + _("]") + " \n \n \n");
        Flush();
    }
    catch (const std::exception& error)
    {
        wxLogWarning("closing the log of %s: %s", m_room, error.what());
    }
}

bool ChatLog::AddMessage(const wxString& text)
{
    if (!chatlook().log)
        return true;
    // Opened only while there is no file. Once `m_logfile` is set, later lines don't raise
    // `m_active` again, so a room that has given up stays silent.
    if (!m_logfile)
        m_active = OpenLogFile();
    return m_active && WriteLine(Now("[%H:%M]") + " " + text + "\n");
}

void ChatLog::Flush()
{
    if (m_logfile && m_active && !m_logfile->Flush())
        GiveUpWriting();
}

bool ChatLog::OpenLogFile()
{
    wxLogMessage("OpenLogFile( %s, %s )", m_server, m_room);
    // Tested first: after one failure with the folder, no room tries again or warns about it.
    if (!m_logging_usable || !CreateFolder())
        return false;

    // Both names come from others: neither may lead out of the folder.
    wxFileName path(settings().GetChatLogDir(), "");
    path.AppendDir(SafeFileName(m_server));
    path.SetFullName(SafeFileName(m_room) + ".txt");
    auto file = std::make_unique<wxFFile>();
    {
        // Silences the messages of wxWidgets itself. It must end with this block, or the warning
        // below would be swallowed, too.
        const wxLogNull silence;
        // Opened for appending, so earlier sessions stay in the file.
        file->Open(path.GetFullPath(), "a");
    }
    if (!file->IsOpened())
    {
        wxLogWarning("Can't open log file %s", path.GetFullPath());
        Warn(_("Can't open log file. \nBe sure that there isn't a write protection.\n") + path.GetFullPath());
        return false;
    }
    // Handed over only when open: elsewhere a set `m_logfile` means a file that was opened.
    m_logfile = std::move(file);
    m_active = true;
    WriteLine("### Session Start at [" + Now("%Y-%m-%d %H:%M") + "]\n");
    return true;
}

bool ChatLog::CreateFolder()
{
    const wxString parent = settings().GetChatLogDir();
    wxFileName folder(parent, "");
    folder.AppendDir(SafeFileName(m_server));
    bool exists = false;
    // Without a parent folder nothing is created; the path would otherwise be a relative one.
    if (!parent.empty())
    {
        const wxLogNull silence;
        // Makes missing parent folders as well, and a folder that already exists counts as
        // success.
        exists = folder.Mkdir(0777, wxPATH_MKDIR_FULL);
    }
    if (exists)
        return true;
    // The settings name no folder that they could not make.
    const wxString path =
        parent.empty() ? settings().GetCurrentUsedDataDir() + "/lobby/Quennet/chatlog" : folder.GetPath();
    wxLogWarning("can't create logging folder: %s", path);
    Warn(_("Couldn't create folder. \nBe sure that there isn't a write protection.\n") + path + "\n" +
         _("Log function is disabled until restart Quennet."));
    m_logging_usable = false;
    return false;
}

bool ChatLog::WriteLine(const wxString& text)
{
    // `m_logfile` must be set here; the callers see to that. The text is written as UTF-8.
    if (m_logfile->Write(text, wxConvUTF8))
        return true;
    GiveUpWriting();
    return false;
}

void ChatLog::GiveUpWriting()
{
    // The file object is kept, which is what prevents `AddMessage` from opening it anew.
    m_active = false;
    const wxString room = m_server + "::" + m_room;
    wxLogWarning("can't write message to log (%s)", room);
    Warn(_("Couldn't write message to log.\nLogging will be disabled for room ") + room +
         _(".\n\nRejoin room to reactivate logging."));
}

void ChatLog::Warn(const wxString& message)
{
    // Not modal: a connection that ends behind a modal box would delete this log. And not again for each line.
    if (!m_warned)
        ShowMessageBox(OWNER_LOBBY, message, _("Log Warning"), wxOK | wxICON_INFORMATION);
    m_warned = true;
}
