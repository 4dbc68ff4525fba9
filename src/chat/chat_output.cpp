/*
 * Queues the lines of a chat and writes them in one go, so that a burst of them costs one update.
 * Append also enforces the history limit, counting written and waiting lines together.
 */
#include "chat/chat_output.h"

#include "chat/chat_look.h"

#include <algorithm>

namespace
{
constexpr int lines_dropped_together = 20;
} // namespace

void ChatOutput::UseLook()
{
    for (Style& style : m_styles)
        style.colour = chatlook().GetSuccessor(style.colour);
    ApplyStyles(chatlook().normal, chatlook().font, chatlook().background);
}

void ChatOutput::Append(ChatOutputLine line)
{
    m_waiting.push_back(std::move(line));

    const int limit = chatlook().history_length;
    const int total = CountKeptLines() + static_cast<int>(m_waiting.size());
    if (limit <= 0 || total <= limit)
        return;
    for (int i = std::min(lines_dropped_together, limit); i > 0; --i)
    {
        if (CountKeptLines() > 0)
            OutdateLine();
        else
            m_waiting.pop_front();
    }
}

void ChatOutput::WriteWaiting()
{
    if (m_waiting.empty())
        return;

    for (const ChatOutputLine& line : m_waiting)
    {
        BeginLine();
        Collect(line.stamp, line.stamp_style.colour, line.stamp_style.font);
        Collect(line.text, line.text_style.colour, line.text_style.font);
    }
    m_waiting.clear();
    WriteCollected();
}

bool ChatOutput::MayStayBehind() const
{
    return chatlook().smart_scroll;
}
