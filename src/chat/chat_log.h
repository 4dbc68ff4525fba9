#pragma once

#include <wx/string.h>

#include <memory>

class wxFFile;

/// The text file of one chat room: every line that its page shows, while the player has chat logs switched on.
class ChatLog
{
public:
    ChatLog(const wxString& server, const wxString& room);
    ~ChatLog();
    ChatLog(const ChatLog&) = delete;
    ChatLog& operator=(const ChatLog&) = delete;

    /// False when the line could not be written; true also while logs are switched off.
    bool AddMessage(const wxString& text);

private:
    wxString m_server;
    wxString m_room;
    std::unique_ptr<wxFFile> m_logfile;
    bool m_active = false;
};
