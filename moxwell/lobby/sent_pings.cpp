#include "moxwell/lobby/sent_pings.h"

#include <algorithm>

int TSentPings::TakeAnswered(int number_of_answer)
{
    const auto answered = number_of_answer == Line::no_message_id ? m_message_ids.begin()
                                                                  : std::ranges::find(m_message_ids, number_of_answer);
    if (answered == m_message_ids.end())
        return number_of_answer;
    const int message_id = *answered;
    m_message_ids.erase(m_message_ids.begin(), answered + 1);
    return message_id;
}
