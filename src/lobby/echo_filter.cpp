#include "lobby/echo_filter.h"

#include "lobby/status_words.h"

#include <algorithm>
#include <utility>

namespace
{
/// Not every server repeats every kind of line.
constexpr auto longest_wait = std::chrono::seconds(30);
} // namespace

wxString EchoFilter::Edges(int left, int top, int right, int bottom)
{
    return wxString::Format("%d %d %d %d", left, top, right, bottom);
}

wxString EchoFilter::Limit(const wxString& unit, int count)
{
    return wxString::Format("%s=%d", unit.Lower(), count);
}

wxString EchoFilter::Status(UserBattleStatus status)
{
    status.handicap = 0;
    return wxString::Format("%u %d", BattleStatusToInt(status), ColourToInt(status.colour));
}

void EchoFilter::NoteSent(const wxString& subject, const wxString& value)
{
    m_subjects[subject.Lower()].unanswered.push_back({value, Clock::now()});
}

bool EchoFilter::IsNews(const wxString& subject, const wxString& value)
{
    auto& [unanswered, last_heard] = m_subjects[subject.Lower()];
    std::erase_if(unanswered, [now = Clock::now()](const Sent& sent) { return now - sent.time > longest_wait; });
    const bool is_repeated = std::exchange(last_heard, value) == value;

    // The server answers in order: what was sent before this one will not come any more.
    if (const auto echo = std::ranges::find(unanswered, value, &Sent::value); echo != unanswered.end())
    {
        unanswered.erase(unanswered.begin(), echo + 1);
        return false;
    }
    // The old map and lock come along with each new count of spectators, until the server has heard of the new ones.
    // Anything else is said again only by somebody who wants it back.
    if (is_repeated && !unanswered.empty() && (subject == map || subject == lock))
        return false;
    // Own changes that are still under way come after this one at the server, and so they have to here.
    unanswered.clear();
    return true;
}

bool EchoFilter::IsOvertaken(const wxString& subject, const wxString& value)
{
    return !IsNews(subject, value) && !m_subjects[subject.Lower()].unanswered.empty();
}
