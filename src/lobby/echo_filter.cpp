#include "lobby/echo_filter.h"

#include "lobby/status_words.h"

#include <utility>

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
    m_newest[subject.Lower()] = value;
    m_unanswered.NoteSent(subject, value);
}

bool EchoFilter::TakeNews(const wxString& subject, const wxString& value)
{
    const bool is_news = IsNoEcho(subject, value);
    if (is_news)
        m_newest[subject.Lower()] = value;
    return is_news;
}

bool EchoFilter::IsNoEcho(const wxString& subject, const wxString& value)
{
    const bool is_repeated = std::exchange(m_last_heard[subject.Lower()], value) == value;
    // The old map and lock come along with each new count of spectators, until the server has heard of the new ones.
    // Anything else is said again only by somebody who wants it back.
    const bool comes_along = is_repeated && (subject == map || subject == lock);
    if (!comes_along)
        return m_unanswered.TakeNews(subject, value);
    return !m_unanswered.TakeEcho(subject, value) && !m_unanswered.Has(subject);
}

bool EchoFilter::TakeOvertaken(const wxString& subject, const wxString& value)
{
    return !TakeNews(subject, value) && m_unanswered.Has(subject);
}

bool EchoFilter::HasOtherValue(const wxString& subject, const wxString& value) const
{
    const auto newest = m_newest.find(subject.Lower());
    return newest != m_newest.end() && newest->second != value;
}
