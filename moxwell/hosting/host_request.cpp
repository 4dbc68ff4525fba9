#include "moxwell/hosting/host_request.h"

#include "moxwell/mainwindow/main_form.h"

#include <algorithm>

void THostRequest::Send(const wxString& parameters)
{
    if (m_unanswered > 0)
    {
        // The server would refuse a second battle.
        MainForm->TryToSendCommand("LEAVEBATTLE");
        m_ping = MainForm->TryToSendCommand("PING", WithMessageId);
    }
    ++m_unanswered;
    MainForm->TryToSendCommand("OPENBATTLE", parameters);
}

bool THostRequest::TakeAnswer()
{
    m_unanswered = std::max(m_unanswered - 1, 0);
    return m_unanswered == 0;
}

void THostRequest::OnPong(int message_id)
{
    // A request that has got no answer by now gets none.
    if (message_id == m_ping)
        m_unanswered = 1;
}
