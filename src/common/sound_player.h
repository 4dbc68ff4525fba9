#pragma once

#include <memory>
#include <string>
#include <string_view>

class wxTimer;

/// Plays the sounds that are part of the program. A machine without a sound device stays silent and notices nothing.
/// The device is open only around the sounds: it wants to be fed ten times a second, also with silence.
class SoundPlayer
{
public:
    SoundPlayer();
    ~SoundPlayer();
    SoundPlayer(const SoundPlayer&) = delete;
    SoundPlayer& operator=(const SoundPlayer&) = delete;

    /// By its path below the resources folder: "sounds/chat.wav".
    void Play(std::string_view name);
    void PlayRingSound() { Play("sounds/ring.ogg"); }
    void PlayChatSound() { Play("sounds/chat.wav"); }

    // Files on the disk. One that is missing, or no sound, is silence.

    /// Takes the place of the file that was played before.
    void PlayFile(const std::string& path);
    /// Again and again, until it is stopped or replaced.
    void PlayMusic(const std::string& path);
    void PauseMusic(bool pause);
    void StopMusic();
    void StopFile();

private:
    struct Device;
    struct Quality;
    Device& Open(const Quality& quality);
    void CloseWhenSilent();

    std::unique_ptr<Device> m_device;
    std::unique_ptr<wxTimer> m_close_timer;
};

/// The one player.
SoundPlayer& sound();
