// What keeps the connection alive, notices its death, and tells the others when the player has walked away.

#include "moxwell/lobby/keep_alive.h"

#include "moxwell/battle/battle_state.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"

#include <wx/utils.h>

#include <utility>

namespace
{
using namespace std::chrono_literals;
using Clock = TMainForm::Clock;

constexpr int milliseconds_between_pings = 8000;
constexpr auto longest_ping = 15s;
constexpr auto silence_before_ping = 10s;
constexpr auto silence_before_timeout = 30s;
constexpr auto time_between_hellos = 15s;
constexpr auto idle_time_before_away = 5min;
/// A tick that comes later than this was held up by the program itself, which hasn't read the socket either.
constexpr auto latest_tick = 5s;

std::chrono::milliseconds Since(Clock::time_point then)
{
    return std::chrono::floor<std::chrono::milliseconds>(Clock::now() - then);
}

// Compares this tick with the last and stores it for the next. Ticks at 0, 1 and 8 seconds give
// false, false, true, as the gap of 7 exceeds 5. The first call has nothing to compare with and
// gives false.
bool WasHeldUp()
{
    static Clock::time_point last_tick = Clock::now();
    return Since(std::exchange(last_tick, Clock::now())) > latest_tick;
}

void DropOldPings()
{
    const auto is_old = [](const TMainForm::Ping& ping) { return Since(ping.SendTick) > longest_ping; };
    for (size_t dropped = std::erase_if(MainForm->PingList, is_old); dropped > 0; --dropped)
        MainForm->AddMainLog("Ping dropped locally (timeout)", Colors.Error);
}

void WatchSilence()
{
    // The older of the two ticks decides, so silence in either direction is enough: with a line
    // sent 2 seconds ago but nothing received for 12, a PING still goes out.
    if (Since(std::min(MainForm->LastSendTick, MainForm->LastReceiveTick)) > silence_before_ping)
        MainForm->TryToSendCommand("PING");
    if (Since(MainForm->LastReceiveTick) > silence_before_timeout)
    {
        MainForm->AddMainLog("Timeout assumed. Disconnecting ...", Colors.Error);
        MainForm->TryToDisconnect();
    }
}

/// The router forgets the port that the host has been told, unless it is used.
void KeepNatOpen()
{
    if (BattleState != RoomState::Joined || InGame || MyUdpSourcePort == 0 ||
        Since(MainForm->LastHelloTick) <= time_between_hellos)
        return;
    // Set before the attempt, so that a failed send also waits its 15 seconds instead of logging
    // an error at every tick.
    MainForm->LastHelloTick = Clock::now();
    try
    {
        SendUDPStrEx(MainForm->Connection->GetPeerAddress(), MainForm->ServerUdpPort, MyUdpSourcePort, "HELLO");
    }
    catch (const std::runtime_error&)
    {
        MainForm->AddMainLog("Error: Unable to send UDP packet. Ignoring ...", Colors.Error);
    }
}

void WatchMouse()
{
    const wxPoint position = wxGetMousePosition();
    const wxPoint before = std::exchange(MainForm->LastMousePos, position);
    if (position.x == before.x || position.y == before.y)
        return;
    MainForm->LastActivityTick = Clock::now();
    MainForm->AutoSetBack();
}

void GoAwayWhenIdle()
{
    if (Since(MainForm->LastActivityTick) <= idle_time_before_away || !MyClient || MyClient->GetAwayStatus())
        return;
    MainForm->SetAway(TMainForm::AwayWithoutSavedMessage);
    MainForm->AwayMessage = "The user has been idling for $t minutes.";
    // `AutoSetBack` does nothing without this flag, so an away state that was not set by idling
    // isn't ended by a mouse movement.
    MainForm->AutoAway = true;
}
} // namespace

void TKeepAliveThread::Execute()
{
    // The login is checked inside the posted step, on the main thread, so it counts as it stands
    // when the PING is sent, not when the sleep ended.
    while (Sleep(milliseconds_between_pings))
        PostToMain(
            []
            {
                if (MainForm->AreWeLoggedIn())
                    MainForm->TryToSendCommand("PING");
            });
}

void TMainForm::KeepAliveTimerTimer()
{
    // Silence is counted anew after a hold-up; otherwise `WatchSilence` could take the program's
    // own 30 seconds of standing still for a dead server.
    if (WasHeldUp())
        LastReceiveTick = Clock::now();
    DropOldPings();
    if (ConnectionState != TConnectionState::Connected)
        return;
    Connection->Flush();
    WatchSilence();
    // Also ends the tick when `WatchSilence` has just disconnected, since that clears `LoggedIn`.
    if (!LoggedIn)
        return;
    KeepNatOpen();
    // Before the idle check, so that a movement noticed in this tick still keeps the player from
    // being set away.
    WatchMouse();
    GoAwayWhenIdle();
}

void TMainForm::AutoSetBack()
{
    if (!AreWeLoggedIn() || !AutoAway || !MyClient || !MyClient->GetAwayStatus())
        return;
    // Coming back by activating the window moves no mouse: without a new tick here,
    // `GoAwayWhenIdle` would find the old idle time and set the player away again.
    LastActivityTick = Clock::now();
    AutoAway = false;
    mnuBackClick();
}

void TMainForm::ApplicationEvents1Activate()
{
    AutoSetBack();
}

void TMainForm::ApplicationEvents1Deactivate()
{
    // The five idle minutes start no earlier than the moment the player leaves the program.
    LastActivityTick = Clock::now();
}
