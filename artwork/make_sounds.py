#!/usr/bin/env python3
"""Makes the two notification sounds in resources/sounds/ (needs sox)."""

import pathlib
import struct
import subprocess
import wave
from math import exp, pi, sin

SOUNDS = pathlib.Path(__file__).parent.parent / "resources" / "sounds"
RING_SIZE = 6929
RING_QUALITY = "2"


def bell(t, frequency, decay):
    """A struck bar: its tone and two fainter ones above it."""
    if t < 0:
        return 0
    attack = min(1, t / 0.004)
    return attack * sum(level * sin(2 * pi * frequency * ratio * t) * exp(-decay * ratio * t)
                        for ratio, level in ((1, 0.62), (2, 0.2), (3.9, 0.12)))


def ring(t):
    """Two short trills, as of a telephone."""
    sound = 0
    for start in (0, 0.7):
        for stroke in range(10):
            sound += 0.5 * bell(t - start - stroke * 0.05, 1174.7 if stroke % 2 else 987.8, 14)
    return sound


def chat(t):
    """Two notes upwards."""
    return 0.7 * bell(t, 784, 9) + 0.7 * bell(t - 0.11, 1174.7, 8)


def write(path, sound, rate, frames, channels):
    fade = int(rate * 0.05)
    with wave.open(str(path), "wb") as file:
        file.setparams((channels, 2, rate, frames, "NONE", None))
        for i in range(frames):
            level = max(-1, min(1, sound(i / rate))) * min(1, (frames - 1 - i) / fade)
            file.writeframes(struct.pack("<h", int(level * 26000)) * channels)


def main():
    SOUNDS.mkdir(parents=True, exist_ok=True)
    write(SOUNDS / "chat.wav", chat, 22050, 13741, 2)

    clip = SOUNDS / "ring.wav"
    write(clip, ring, 11025, int(11025 * 1.4), 1)
    # A comment fills the file up to its fixed size.
    ring_file = SOUNDS / "ring.ogg"
    filling = 0
    for _ in range(5):
        comment = "Ring" + "." * filling
        subprocess.run(["sox", "-R", clip, "-C", RING_QUALITY, "--comment", comment, ring_file], check=True)
        filling += RING_SIZE - ring_file.stat().st_size
    clip.unlink()


if __name__ == "__main__":
    main()
