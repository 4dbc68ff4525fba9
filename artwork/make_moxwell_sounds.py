#!/usr/bin/env python3
"""Makes Moxwell's sounds in resources/moxwell/sounds/."""

from make_sounds import SOUNDS, bell, ring, write

FOLDER = SOUNDS.parent / "moxwell" / "sounds"
RATE = 11025


def tune(notes, step, decay):
    """Notes that are struck one after the other."""
    return lambda t: sum(0.55 * bell(t - number * step, note, decay) for number, note in enumerate(notes))


# The sound and its length in seconds.
CLIPS = {
    "connect": (tune((523.3, 659.3, 784), 0.09, 7), 0.7),
    "disconnect": (tune((659.3, 523.3, 392), 0.11, 7), 0.75),
    "notify": (tune((880, 1174.7), 0.07, 12), 0.45),
    "battle": (tune((392, 392, 587.3, 784), 0.12, 6), 0.95),
    "ring": (ring, 1.4),
}

if __name__ == "__main__":
    FOLDER.mkdir(parents=True, exist_ok=True)
    for name, (sound, seconds) in CLIPS.items():
        write(FOLDER / f"{name}.wav", sound, RATE, int(RATE * seconds), 1)
