#include "controls/sound_player.h"

#include "base/checks.h"

SoundPlayer::SoundPlayer()
{
    NotBuilt();
}

SoundPlayer::~SoundPlayer()
{
    NotBuilt();
}

void SoundPlayer::PlayRingSound()
{
    NotBuilt();
}

void SoundPlayer::PlayChatSound()
{
    NotBuilt();
}

SoundPlayer& sound()
{
    NotBuilt();
}
