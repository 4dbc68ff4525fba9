#pragma once

#include "moxwell/lobby/line.h"

#include <deque>

/// The lines with "PING" that the server hasn't answered yet. It answers them in turn, but not every server gives their
/// numbers back. A new connection begins without any.
class TSentPings
{
public:
    void Add(int message_id) { m_message_ids.push_back(message_id); }
    /// For a "PONG": the number of the line that it answers.
    int TakeAnswered(int number_of_answer);

private:
    std::deque<int> m_message_ids;
};

inline TSentPings SentPings;
