#include "common/sound_player.h"

#include "base/global_object_holder.h"
#include "base/late_library.h"
#include "common/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>

/// The sound library, the device and the two clips.
struct SoundPlayer::Device
{
    Device()
    {
        if (!sdl || !mixer)
            return;
        // Otherwise SDL takes Ctrl+C away from the program.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        is_open = SDL_Init(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(11025, AUDIO_S16LSB, 1, 1024) == 0;
    }

    ~Device()
    {
        if (!sdl || !mixer)
            return;
        Mix_CloseAudio();
        SDL_Quit();
    }

    Mix_Chunk* Load(std::string_view name)
    {
        const auto file = GetResource(name);
        return is_open ? Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), file.size()), 1) : nullptr;
    }

    void Free(Mix_Chunk* clip)
    {
        if (clip)
            Mix_FreeChunk(clip);
    }

    void Play(Mix_Chunk* clip)
    {
        if (clip)
            Mix_PlayChannel(-1, clip, 0);
    }

    const wxDllType sdl = LoadLate("libSDL2-2.0.so.0");
    const wxDllType mixer = LoadLate("libSDL2_mixer-2.0.so.0");
    LATE_FUNCTION(sdl, SDL_SetHint);
    LATE_FUNCTION(sdl, SDL_Init);
    LATE_FUNCTION(sdl, SDL_Quit);
    LATE_FUNCTION(sdl, SDL_RWFromConstMem);
    LATE_FUNCTION(mixer, Mix_OpenAudio);
    LATE_FUNCTION(mixer, Mix_CloseAudio);
    LATE_FUNCTION(mixer, Mix_LoadWAV_RW);
    LATE_FUNCTION(mixer, Mix_FreeChunk);
    LATE_FUNCTION(mixer, Mix_PlayChannel);
    bool is_open = false;
};

SoundPlayer::SoundPlayer()
    : m_device(std::make_unique<Device>()),
      m_ring_sound(m_device->Load("sounds/ring.ogg")),
      m_chat_sound(m_device->Load("sounds/chat.wav"))
{
}

SoundPlayer::~SoundPlayer()
{
    m_device->Free(m_ring_sound);
    m_device->Free(m_chat_sound);
}

void SoundPlayer::PlayRingSound()
{
    m_device->Play(m_ring_sound);
}

void SoundPlayer::PlayChatSound()
{
    m_device->Play(m_chat_sound);
}

SoundPlayer& sound()
{
    static constinit GlobalObjectHolder<SoundPlayer> holder;
    return holder;
}
