#include "common/sound_player.h"

#include "base/global_object_holder.h"
#include "base/late_library.h"
#include "common/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <map>
#include <string>

/// The sound library, the device and the clips that have been played.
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
        for (const auto& [name, clip] : clips)
            Mix_FreeChunk(clip);
        Mix_CloseAudio();
        SDL_Quit();
    }

    void Play(std::string_view name)
    {
        const auto file = GetResource(name);
        if (!is_open)
            return;
        Mix_Chunk*& clip = clips[std::string(name)];
        if (!clip)
            clip = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), file.size()), 1);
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
    std::map<std::string, Mix_Chunk*> clips;
};

SoundPlayer::SoundPlayer() : m_device(std::make_unique<Device>())
{
}

SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::Play(std::string_view name)
{
    m_device->Play(name);
}

SoundPlayer& sound()
{
    static constinit GlobalObjectHolder<SoundPlayer> holder;
    return holder;
}
