#include "common/line_queue.h"

#include "common/guarded.h"
#include "common/held_lines.h"

#include <chrono>
#include <utility>

namespace
{
constexpr std::chrono::milliseconds longest_turn(20);
constexpr int milliseconds_between_turns = 1;
constexpr int milliseconds_between_looks_while_held = 20;
} // namespace

LineQueue::LineQueue(std::function<void()> line_waits) : m_line_waits(std::move(line_waits))
{
    m_turn_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { TakeTurn(); });
}

void LineQueue::Add(const wxString& text)
{
    for (size_t begin = 0, end; (end = text.find('\n', begin)) != wxString::npos; begin = end + 1)
        m_entries.emplace_back(text.substr(begin, end - begin));
    AskForTurn();
}

wxString LineQueue::Dequeue()
{
    if (m_entries.empty() || !std::holds_alternative<wxString>(m_entries.front()))
        return {};
    wxString line = std::get<wxString>(std::move(m_entries.front()));
    m_entries.pop_front();
    return line;
}

void LineQueue::AfterWaitingLines(const std::function<wxString()>& receive, std::function<void()> step)
{
    // A program that was asleep, or has loaded a large game, has yet to be told of much.
    constexpr int most_reads = 50; // a flood may have no end
    wxString lines;
    for (int i = 0; i < most_reads && !(lines = receive()).empty(); ++i)
        Add(lines);
    m_entries.emplace_back(std::move(step));
    AskForTurn();
}

void LineQueue::End(std::function<void()> ended)
{
    m_ended = std::move(ended);
    AskForTurn();
}

void LineQueue::Clear()
{
    m_entries.clear();
    m_ended = nullptr;
    m_has_asked = false;
    m_turn_timer.Stop();
}

/// By way of the application's pending events: a timer that is always due would keep them waiting, and the windows from
/// being painted.
void LineQueue::AskForTurn()
{
    if ((m_entries.empty() && !m_ended) || std::exchange(m_has_asked, true))
        return;
    m_turn_timer.CallAfter(
        [this] {
            m_turn_timer.StartOnce(HeldLines::AreHeld() ? milliseconds_between_looks_while_held
                                                        : milliseconds_between_turns);
        });
}

void LineQueue::TakeTurn()
{
    m_has_asked = false;
    // First: a handler may not return before its dialog is closed.
    AskForTurn();

    const auto end_of_turn = std::chrono::steady_clock::now() + longest_turn;
    while (!m_entries.empty() && !HeldLines::AreHeld() && std::chrono::steady_clock::now() < end_of_turn)
        Guarded([this] { HandleFirst(); });
    if (m_entries.empty() && m_ended && !HeldLines::AreHeld())
        std::exchange(m_ended, nullptr)();
}

void LineQueue::HandleFirst()
{
    if (!std::holds_alternative<Step>(m_entries.front()))
        return m_line_waits();
    const Step step = std::get<Step>(std::move(m_entries.front()));
    m_entries.pop_front();
    step();
}
