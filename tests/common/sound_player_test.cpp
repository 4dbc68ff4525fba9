#include "common/resources.h"
#include "common/sound_player.h"

#include "support/window_test.h"

#include <wx/file.h>
#include <wx/utils.h>

#include <algorithm>

TEST(SoundPlayer, Plays)
{
    wxSetEnv("SDL_AUDIODRIVER", "disk");
    wxSetEnv("SDL_DISKAUDIOFILE", "sound.raw");
    {
        SoundPlayer player;
        player.PlayChatSound();
        player.PlayRingSound();
        wxMilliSleep(500);
    }
    wxFile file("sound.raw");
    std::string samples(file.Length(), '\0');
    file.Read(samples.data(), samples.size());
    EXPECT_TRUE(std::ranges::any_of(samples, [](char byte) { return byte != 0; }));
}

TEST(SoundPlayer, IsSilentWithoutADevice)
{
    wxSetEnv("SDL_AUDIODRIVER", "nonsense");
    SoundPlayer player;
    player.PlayChatSound();
    player.PlayRingSound();
}
