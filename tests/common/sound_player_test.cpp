/*
 * Plays the two sounds through SDL drivers chosen by environment variables, so that no loudspeaker
 * is needed. Each test sets the driver before it makes its player. What was played is read from a
 * file, and whether a device is open is seen from the names of the process's threads.
 */
#include "common/resources.h"
#include "common/sound_player.h"

#include "support/window_test.h"

#include <wx/utils.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>

TEST(SoundPlayer, Plays)
{
    wxSetEnv("SDL_AUDIODRIVER", "disk");
    wxSetEnv("SDL_DISKAUDIOFILE", "sound.raw");
    SoundPlayer player;
    player.PlayChatSound();
    player.PlayRingSound();
    const auto is_heard = []
    {
        std::ifstream file("sound.raw");
        // Silence is written as zeros, so one other byte proves a sound. A file that is not there
        // yet reads as empty and gives false.
        return std::any_of(std::istreambuf_iterator(file), {}, [](char byte) { return byte != 0; });
    };
    for (int look = 0; look < 1500 && !is_heard(); ++look)
        wxMilliSleep(10);
    EXPECT_TRUE(is_heard());
}

TEST_F(WindowTest, TheSoundDeviceIsClosedOnceAllIsSilent)
{
    const auto feeds_device = []
    {
        // Linux keeps a folder here for each thread of the process, with the thread's name in
        // "comm".
        return std::ranges::any_of(std::filesystem::directory_iterator("/proc/self/task"),
                                   [](const auto& thread)
                                   {
                                       std::string name;
                                       std::ifstream(thread.path() / "comm") >> name;
                                       return name.starts_with("SDLAudio");
                                   });
    };
    wxSetEnv("SDL_AUDIODRIVER", "dummy");
    SoundPlayer player;
    EXPECT_FALSE(feeds_device());
    player.PlayChatSound();
    EXPECT_TRUE(WaitUntil(feeds_device));
    EXPECT_TRUE(WaitUntil(std::not_fn(feeds_device)));
    // A sound after the silence has to open the device again.
    player.PlayChatSound();
    EXPECT_TRUE(WaitUntil(feeds_device));
}

TEST(SoundPlayer, IsSilentWithoutADevice)
{
    wxSetEnv("SDL_AUDIODRIVER", "nonsense");
    SoundPlayer player;
    player.PlayChatSound();
    player.PlayRingSound();
}

TEST(SoundPlayer, LeavesNoThreadBehindADeviceThatDoesNotOpen)
{
    wxSetEnv("SDL_AUDIODRIVER", "alsa");
    // SDL takes the name of the ALSA device from this variable, so the driver is found but its
    // device does not open.
    wxSetEnv("AUDIODEV", "nonsense");
    SoundPlayer player;
    player.PlayChatSound();
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
    {
        std::string name;
        std::getline(std::ifstream(thread.path() / "comm"), name);
        EXPECT_FALSE(name.starts_with("SDL")) << name;
    }
}
