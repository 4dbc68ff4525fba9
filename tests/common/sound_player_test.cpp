#include "common/resources.h"
#include "common/sound_player.h"

#include "support/window_test.h"

#include <wx/utils.h>

#include <algorithm>
#include <fstream>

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
        return std::any_of(std::istreambuf_iterator(file), {}, [](char byte) { return byte != 0; });
    };
    for (int look = 0; look < 1500 && !is_heard(); ++look)
        wxMilliSleep(10);
    EXPECT_TRUE(is_heard());
}

TEST(SoundPlayer, IsSilentWithoutADevice)
{
    wxSetEnv("SDL_AUDIODRIVER", "nonsense");
    SoundPlayer player;
    player.PlayChatSound();
    player.PlayRingSound();
}
