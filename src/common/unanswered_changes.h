#pragma once

#include <wx/string.h>

#include <chrono>
#include <deque>
#include <map>

/// What the player has changed, and the server has not yet repeated to him. A subject is one thing that can be changed,
/// its values are texts; the case of a subject doesn't matter.
class UnansweredChanges
{
public:
    void NoteSent(const wxString& subject, const wxString& value);

    /// Whether the server repeats a change from here: that one and all before it are answered then.
    bool TakeEcho(const wxString& subject, const wxString& value);
    bool Has(const wxString& subject);
    void Forget(const wxString& subject) { m_subjects.erase(subject.Lower()); }
    void ForgetAllBut(const wxString& subject);

    /// False for an echo, which is used up. What somebody else has changed has to be shown, and so has every own change
    /// that comes after it at the server.
    bool TakeNews(const wxString& subject, const wxString& value);

private:
    using Clock = std::chrono::steady_clock;

    struct Change
    {
        wxString value;
        Clock::time_point time;
    };

    std::deque<Change>& WaitingFor(const wxString& subject);

    std::map<wxString, std::deque<Change>> m_subjects;
};
