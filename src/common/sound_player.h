#pragma once

#include <memory>

struct Mix_Chunk;

/// Plays the two notification sounds. A machine without a sound device stays silent and notices nothing.
class SoundPlayer
{
public:
    SoundPlayer();
    ~SoundPlayer();
    SoundPlayer(const SoundPlayer&) = delete;
    SoundPlayer& operator=(const SoundPlayer&) = delete;

    void PlayRingSound();
    void PlayChatSound();

private:
    struct Device;
    std::unique_ptr<Device> m_device;
    Mix_Chunk* m_ring_sound;
    Mix_Chunk* m_chat_sound;
};

/// The one player; the sound device is opened by the first call.
SoundPlayer& sound();
