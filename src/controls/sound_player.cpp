/*
 * Loads two short clips from the program's resources once and plays them on demand through
 * SDL_mixer. When the device can't be opened, the clip pointers stay null and playing does
 * nothing.
 */
#include "controls/sound_player.h"

#include "base/global_object_holder.h"
#include "base/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace
{

Mix_Chunk* LoadClip(std::string_view name)
{
    const auto file = GetResource(name);
    return Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), file.size()), 1);
}

void Play(Mix_Chunk* clip)
{
    // Channel -1 means the first free one, and 0 repeats play the clip once.
    if (clip)
        Mix_PlayChannel(-1, clip, 0);
}

} // namespace

SoundPlayer::SoundPlayer()
{
    // Otherwise SDL takes Ctrl+C away from the program.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_Init(SDL_INIT_AUDIO) < 0 || Mix_OpenAudio(11025, AUDIO_S16LSB, 1, 1024) < 0)
        return;
    m_ring_sound = LoadClip("sounds/ring.ogg");
    m_chat_sound = LoadClip("sounds/chat.wav");
}

SoundPlayer::~SoundPlayer()
{
    // Chunks are freed while the mixer is still open, and SDL itself goes last.
    Mix_FreeChunk(m_ring_sound);
    Mix_FreeChunk(m_chat_sound);
    Mix_CloseAudio();
    SDL_Quit();
}

void SoundPlayer::PlayRingSound()
{
    Play(m_ring_sound);
}

void SoundPlayer::PlayChatSound()
{
    Play(m_chat_sound);
}

SoundPlayer& sound()
{
    static constinit GlobalObjectHolder<SoundPlayer> holder;
    return holder;
}
