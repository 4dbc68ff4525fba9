/*
 * Keeps a queue of sent values for each subject, oldest first, to tell the server's echoes from
 * changes made elsewhere. Each lookup first drops what has waited too long.
 */
#include "common/unanswered_changes.h"

#include <algorithm>

namespace
{
/// Not every server repeats every kind of line.
constexpr auto longest_wait = std::chrono::seconds(30);
} // namespace

std::deque<UnansweredChanges::Change>& UnansweredChanges::WaitingFor(const wxString& subject)
{
    // Creates an empty queue for an unknown subject, even when `Has` only asks.
    std::deque<Change>& changes = m_subjects[subject.Lower()];
    std::erase_if(changes, [now = Clock::now()](const Change& change) { return now - change.time > longest_wait; });
    return changes;
}

void UnansweredChanges::NoteSent(const wxString& subject, const wxString& value)
{
    WaitingFor(subject).push_back({value, Clock::now()});
}

bool UnansweredChanges::TakeEcho(const wxString& subject, const wxString& value)
{
    std::deque<Change>& changes = WaitingFor(subject);
    // Finds the oldest match: with A, B, C waiting, an echo of B removes A and B, and C still
    // waits.
    const auto echo = std::ranges::find(changes, value, &Change::value);
    if (echo == changes.end())
        return false;
    // The server answers in order: what was sent before this one will not come any more.
    changes.erase(changes.begin(), echo + 1);
    return true;
}

bool UnansweredChanges::Has(const wxString& subject)
{
    return !WaitingFor(subject).empty();
}

void UnansweredChanges::ForgetAllBut(const wxString& subject)
{
    std::erase_if(m_subjects, [kept = subject.Lower()](const auto& entry) { return entry.first != kept; });
}

bool UnansweredChanges::TakeNews(const wxString& subject, const wxString& value)
{
    if (TakeEcho(subject, value))
        return false;
    // Echoes of own changes that arrive after this count as news too.
    Forget(subject);
    return true;
}
