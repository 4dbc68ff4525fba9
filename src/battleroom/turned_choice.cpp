/*
 * Sends a choice's first change at once and holds back only the newest of the later ones, until
 * the timer runs out or another choice is turned.
 */
#include "battleroom/turned_choice.h"

#include <utility>

TurnedChoice::TurnedChoice(std::function<void()> at_rest) : m_at_rest(std::move(at_rest))
{
    m_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { Stop(); });
}

void TurnedChoice::Follow(const wxComboBox& choice, const std::function<void()>& send)
{
    constexpr int milliseconds_to_rest = 250;
    if (Is(&choice))
        m_waiting = send;
    else
    {
        SendWaiting();
        m_choice = &choice;
        send();
    }
    // Each change starts the wait anew: changes at 0, 100 and 200 ms are sent at 0 and, with the
    // last value, at 450.
    m_timer.StartOnce(milliseconds_to_rest);
}

void TurnedChoice::Stop()
{
    m_choice = nullptr;
    SendWaiting();
    m_at_rest();
}

void TurnedChoice::Forget()
{
    m_timer.Stop();
    m_choice = nullptr;
    m_waiting = nullptr;
}

void TurnedChoice::SendWaiting()
{
    // Emptied before the call, so that nothing is sent twice.
    if (const auto waiting = std::exchange(m_waiting, nullptr))
        waiting();
}
