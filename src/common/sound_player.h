#pragma once

#include <memory>
#include <string>
#include <string_view>

/// Plays the sounds that are part of the program. A machine without a sound device stays silent and notices nothing.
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
    Device& DeviceForFiles();

    std::unique_ptr<Device> m_device;
};

/// The one player; the sound device is opened by the first call.
SoundPlayer& sound();
