#!/usr/bin/python3
"""Makes everything in assets/sounds. Needs python3-numpy, python3-scipy and lame; the game itself needs none of them.

    tools/sounds/make.py [NAME ...]    all sounds, or only these
"""

import pathlib
import subprocess
import sys
import wave

import numpy as np
from effects import EFFECTS
from music import MUSIC
from scipy.signal import resample_poly
from synth import RATE, finish, loudness

FOLDER = pathlib.Path(__file__).resolve().parents[2] / "assets" / "sounds"


def write(path, signal, rate=RATE):
    """16 bits; a stereo signal has two rows."""
    samples = np.round(np.asarray(signal).T * 32767).astype("<i2")
    with wave.open(str(path), "wb") as file:
        file.setparams((samples.ndim, 2, rate, 0, "NONE", ""))
        file.writeframes(samples.tobytes())


def make_effect(name):
    level, make = EFFECTS[name]
    made = make()
    sounds = {f"{name}-{i + 1}": sound for i, sound in enumerate(made)} if isinstance(made, list) else {name: made}
    for file, sound in sounds.items():
        sound = finish(sound, level)
        write(FOLDER / f"{file}.wav", resample_poly(sound, 320, 441), 32000)
        print(
            f"{file:30} {len(sound) / RATE:5.2f} s  peak {np.abs(sound).max():.2f}  loudness {loudness(sound):6.1f} dB"
        )


def make_music(name):
    plain = FOLDER / f"{name}.tmp"
    write(plain, MUSIC[name]())
    subprocess.run(
        ["lame", "--quiet", "-b", "96", "--resample", "44.1", "-q", "0", plain, FOLDER / f"{name}.mp3"], check=True
    )
    plain.unlink()
    print(f"{name:30} {(FOLDER / f'{name}.mp3').stat().st_size // 1024} KB")


if __name__ == "__main__":
    FOLDER.mkdir(parents=True, exist_ok=True)
    for wanted in sys.argv[1:] or [*EFFECTS, *MUSIC]:
        (make_effect if wanted in EFFECTS else make_music)(wanted)
