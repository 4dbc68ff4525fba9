#pragma once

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
    Mix_Chunk* m_ring_sound = nullptr;
    Mix_Chunk* m_chat_sound = nullptr;
};

/// The one player; the sound device is opened by the first call.
SoundPlayer& sound();
