#pragma once

#include <wx/timer.h>

#include <functional>

class wxComboBox;

/// An arrow key that is held goes through many items, and a host kicks whoever sends him so many statuses: after the
/// first one, only that at which the choice stops is sent.
class TurnedChoice
{
public:
    /// Told when a choice has stopped, and what it says is sent.
    explicit TurnedChoice(std::function<void()> at_rest);

    void Follow(const wxComboBox& choice, const std::function<void()>& send);
    /// The player still turns this one: it is ahead of what the server knows.
    bool Is(const wxComboBox* choice) const { return choice == m_choice; }

    /// Takes the choice as it is now.
    void Stop();
    /// What waits is never sent.
    void Forget();

private:
    void SendWaiting();

    const wxComboBox* m_choice = nullptr;
    std::function<void()> m_waiting;
    std::function<void()> m_at_rest;
    wxTimer m_timer;
};
