#pragma once

#include <memory>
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

private:
    struct Device;
    std::unique_ptr<Device> m_device;
};

/// The one player; the sound device is opened by the first call.
SoundPlayer& sound();
