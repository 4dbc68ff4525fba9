#pragma once

#include "chat/chat_output_line.h"
#include "common/chat_text.h"

#include <deque>

/// The text of a chat. Lines wait here and are written together, without those that the history would drop at once.
class ChatOutput : public ChatText
{
public:
    using ChatText::ChatText;

    void UseLook();

    void Append(ChatOutputLine line);
    void WriteWaiting();

private:
    bool MayStayBehind() const override;

    std::deque<ChatOutputLine> m_waiting;
};
