/*
 * Plays short clips, sound files and looping music through a single SDL_mixer device that exists
 * only while it is needed. Each request to play goes through `Open`, which makes or upgrades the
 * `Device` and restarts a timer; the timer's handler throws the device away once it finds nothing
 * playing. Stopping and pausing never open a device, so they have to cope with there being none.
 */
#include "common/sound_player.h"

#include "base/global_object_holder.h"
#include "common/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <wx/app.h>
#include <wx/timer.h>

#include <map>
#include <string>
#include <utility>

struct SoundPlayer::Quality
{
    int frequency;
    int channels;
};

namespace
{
/// To open the device takes a moment: the sounds of a lively chat find it open.
constexpr int milliseconds_between_looks = 5000;
} // namespace

/// The device and the clips that have been played.
struct SoundPlayer::Device
{
    explicit Device(Quality wanted) : quality(wanted)
    {
        // Otherwise SDL takes Ctrl+C away from the program.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        // The buffer of 1024 sample frames lasts about 93 ms at 11025 Hz, and about 23 ms at 44100
        // Hz.
        is_open = SDL_Init(SDL_INIT_AUDIO) == 0 &&
                  Mix_OpenAudio(quality.frequency, AUDIO_S16LSB, quality.channels, 1024) == 0;
        // Otherwise a thread of SDL's looks for new devices ten times a second.
        if (!is_open)
            SDL_Quit();
    }

    ~Device()
    {
        // Chunks and music have to be freed while the mixer is still open, so closing it comes
        // after them.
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
        // A clip that couldn't be loaded leaves a null entry here, and is tried again at the next
        // call.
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

    // SDL_mixer counts paused music as playing, so a pause doesn't let the timer close the device.
    bool IsPlaying() const { return Mix_Playing(-1) > 0 || Mix_PlayingMusic(); }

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

    const Quality quality;
    bool is_open = false;
    Mix_Chunk* file_clip = nullptr;
    Mix_Music* music = nullptr;
    // Loading converts a clip to the format of the open device, so the clips live and die with it.
    std::map<std::string, Mix_Chunk*> clips;
};

SoundPlayer::SoundPlayer() = default;

SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::Play(std::string_view name)
{
    Open({11025, 1}).Play(name);
}

void SoundPlayer::PlayFile(const std::string& path)
{
    Open({44100, 2}).PlayFile(path);
}

void SoundPlayer::PlayMusic(const std::string& path)
{
    Open({44100, 2}).PlayMusic(path);
}

void SoundPlayer::PauseMusic(bool pause)
{
    if (m_device && m_device->music)
        (pause ? Mix_PauseMusic : Mix_ResumeMusic)();
}

void SoundPlayer::StopMusic()
{
    if (m_device)
        m_device->StopMusic();
}

void SoundPlayer::StopFile()
{
    if (m_device)
        m_device->StopFile();
}

/// At least of this quality.
SoundPlayer::Device& SoundPlayer::Open(const Quality& quality)
{
    // Comparing the frequency is enough for the two qualities in use: a chat sound plays on a
    // device opened for 44100 Hz, but a file closes one opened for 11025 Hz, and cuts off its
    // sounds.
    if (!m_device || m_device->quality.frequency < quality.frequency)
    {
        // There is only one device: the old one is closed first.
        m_device.reset();
        m_device = std::make_unique<Device>(quality);
    }
    if (m_device->is_open && !m_close_timer && wxTheApp)
    {
        m_close_timer = std::make_unique<wxTimer>();
        m_close_timer->Bind(wxEVT_TIMER, [this](wxTimerEvent&) { CloseWhenSilent(); });
    }
    // Each request puts off the next look: after sounds at 0 and 3 seconds it comes at 8.
    if (m_close_timer)
        m_close_timer->Start(milliseconds_between_looks);
    return *m_device;
}

void SoundPlayer::CloseWhenSilent()
{
    // The timer runs only while there is a device, so the pointer isn't null here.
    if (m_device->IsPlaying())
        return;
    m_device.reset();
    m_close_timer->Stop();
}

SoundPlayer& sound()
{
    static constinit GlobalObjectHolder<SoundPlayer> holder;
    return holder;
}
