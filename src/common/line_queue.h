#pragma once

#include <wx/string.h>
#include <wx/timer.h>

#include <deque>
#include <functional>
#include <variant>

/// The lines of a connection, from their arrival until they are handled.
///
/// That happens in their order and in short turns, so that the windows live during a flood. A handler that opens a
/// dialog lets the following ones through.
class LineQueue
{
public:
    /// The handler takes one line with `Dequeue`.
    explicit LineQueue(std::function<void()> line_waits);

    /// Whole lines, as `Socket::Receive` gives them.
    void Add(const wxString& text);
    /// Empty when there is none.
    wxString Dequeue();
    bool IsEmpty() const { return m_entries.empty(); }
    /// Does the step once all that has arrived by now, also what `receive` still gives, has been handled. Later lines
    /// don't put it off.
    void AfterWaitingLines(const std::function<wxString()>& receive, std::function<void()> step);
    /// The connection has ended: calls this later, when all of its lines are handled.
    void End(std::function<void()> ended);
    /// Nothing of what waits is handled any more, nor is its end told.
    void Clear();

private:
    using Step = std::function<void()>;

    void AskForTurn();
    void TakeTurn();
    void HandleFirst();

    const std::function<void()> m_line_waits;
    std::deque<std::variant<wxString, Step>> m_entries; ///< lines, and the steps that wait between them
    std::function<void()> m_ended;
    bool m_has_asked = false; ///< for a turn that hasn't come yet
    wxTimer m_turn_timer;
};
