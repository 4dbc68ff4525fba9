#include "chat/chat_log.h"

#include "base/checks.h"

#include <wx/ffile.h>

ChatLog::ChatLog(const wxString& server, const wxString& room) : m_server(server), m_room(room) {}

ChatLog::~ChatLog() = default;

bool ChatLog::AddMessage(const wxString&)
{
    NotBuilt();
}
