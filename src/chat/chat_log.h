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

    /// False when the line could not be written; true also while logs are switched off. Lines reach the disk
    /// together, with `Flush` or when the log ends.
    bool AddMessage(const wxString& text);
    void Flush();

private:
    bool OpenLogFile();
    bool CreateFolder();
    bool WriteLine(const wxString& text);
    void GiveUpWriting();
    void Warn(const wxString& message);

    wxString m_server;
    wxString m_room;
    std::unique_ptr<wxFFile> m_logfile;
    bool m_active = false;
    bool m_warned = false;

    /// Of all rooms, until the program ends.
    static inline bool m_logging_usable = true;
};
