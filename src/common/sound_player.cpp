#include "common/sound_player.h"

#include "base/global_object_holder.h"
#include "base/late_library.h"
#include "common/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <map>
#include <string>
#include <utility>

namespace
{
struct Quality
{
    int frequency;
    int channels;

    bool operator==(const Quality&) const = default;
};

constexpr Quality signal_quality{11025, 1};
constexpr Quality music_quality{44100, 2};
} // namespace

/// The sound library, the device and the clips that have been played.
struct SoundPlayer::Device
{
    explicit Device(Quality wanted) : quality(wanted)
    {
        if (!sdl || !mixer)
            return;
        // Otherwise SDL takes Ctrl+C away from the program.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        is_open = SDL_Init(SDL_INIT_AUDIO) == 0 &&
                  Mix_OpenAudio(quality.frequency, AUDIO_S16LSB, quality.channels, 1024) == 0;
    }

    ~Device()
    {
        if (!sdl || !mixer)
            return;
        StopFile();
        StopMusic();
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

    void PlayFile(const std::string& path)
    {
        StopFile();
        if (is_open && (file_clip = Mix_LoadWAV_RW(SDL_RWFromFile(path.c_str(), "rb"), 1)))
            Mix_PlayChannel(-1, file_clip, 0);
    }

    void PlayMusic(const std::string& path)
    {
        constexpr int for_ever = -1;
        StopMusic();
        if (is_open && (music = Mix_LoadMUS(path.c_str())))
            Mix_PlayMusic(music, for_ever);
    }

    void StopFile()
    {
        if (file_clip)
            Mix_FreeChunk(std::exchange(file_clip, nullptr));
    }

    void StopMusic()
    {
        if (music)
            Mix_FreeMusic(std::exchange(music, nullptr));
    }

    const wxDllType sdl = LoadLate("libSDL2-2.0.so.0");
    const wxDllType mixer = LoadLate("libSDL2_mixer-2.0.so.0");
    LATE_FUNCTION(sdl, SDL_SetHint);
    LATE_FUNCTION(sdl, SDL_Init);
    LATE_FUNCTION(sdl, SDL_Quit);
    LATE_FUNCTION(sdl, SDL_RWFromConstMem);
    LATE_FUNCTION(sdl, SDL_RWFromFile);
    LATE_FUNCTION(mixer, Mix_OpenAudio);
    LATE_FUNCTION(mixer, Mix_CloseAudio);
    LATE_FUNCTION(mixer, Mix_LoadWAV_RW);
    LATE_FUNCTION(mixer, Mix_FreeChunk);
    LATE_FUNCTION(mixer, Mix_PlayChannel);
    LATE_FUNCTION(mixer, Mix_LoadMUS);
    LATE_FUNCTION(mixer, Mix_FreeMusic);
    LATE_FUNCTION(mixer, Mix_PlayMusic);
    LATE_FUNCTION(mixer, Mix_PauseMusic);
    LATE_FUNCTION(mixer, Mix_ResumeMusic);
    const Quality quality;
    bool is_open = false;
    Mix_Chunk* file_clip = nullptr;
    Mix_Music* music = nullptr;
    std::map<std::string, Mix_Chunk*> clips;
};

SoundPlayer::SoundPlayer() : m_device(std::make_unique<Device>(signal_quality)) {}

SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::Play(std::string_view name)
{
    m_device->Play(name);
}

void SoundPlayer::PlayFile(const std::string& path)
{
    DeviceForFiles().PlayFile(path);
}

void SoundPlayer::PlayMusic(const std::string& path)
{
    DeviceForFiles().PlayMusic(path);
}

void SoundPlayer::PauseMusic(bool pause)
{
    if (m_device->music)
        (pause ? m_device->Mix_PauseMusic : m_device->Mix_ResumeMusic)();
}

void SoundPlayer::StopMusic()
{
    m_device->StopMusic();
}

void SoundPlayer::StopFile()
{
    m_device->StopFile();
}

SoundPlayer::Device& SoundPlayer::DeviceForFiles()
{
    if (m_device->quality != music_quality)
    {
        // There is only one device: the old one is closed first.
        m_device.reset();
        m_device = std::make_unique<Device>(music_quality);
    }
    return *m_device;
}

SoundPlayer& sound()
{
    static constinit GlobalObjectHolder<SoundPlayer> holder;
    return holder;
}
