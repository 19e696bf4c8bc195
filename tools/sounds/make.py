#!/usr/bin/python3
"""Makes everything in assets/sounds, and the songs that the local services offer.

    tools/sounds/make.py [NAME ...]    all sounds, or only these
"""

import pathlib
import subprocess
import sys
import wave
from concurrent.futures import ProcessPoolExecutor

import numpy as np
from effects import EFFECTS
from music import CITY_LOUDNESS, MENU_LOUDNESS, MUSIC
from scipy.signal import resample_poly
from songs import PACKS, SONGS, preview
from synth import RATE, finish, loudness
from tables import REMEMBERED, remembrance

TREE = pathlib.Path(__file__).resolve().parents[2]
FOLDER = TREE / "assets" / "sounds"
SONG_FOLDER = TREE / "server" / "songs"
TABLE_MUSIC = [f"tableMusic-{number + 1}" for number in range(len(REMEMBERED))]


def write(path, signal, rate=RATE):
    """Writes a WAV file with 16 bits for each sample. A stereo signal has two rows."""
    samples = np.round(np.asarray(signal).T * 32767).astype("<i2")
    with wave.open(str(path), "wb") as file:
        file.setparams((samples.ndim, 2, rate, 0, "NONE", ""))
        file.writeframes(samples.tobytes())


def make_effect(name):
    level, make = EFFECTS[name]
    made = make()
    sounds = {f"{name}-{i + 1}": sound for i, sound in enumerate(made)} if isinstance(made, list) else {name: made}
    for (file, sound), own_level in zip(sounds.items(), np.broadcast_to(level, len(sounds))):
        sound = finish(sound, own_level)
        write(FOLDER / f"{file}.wav", resample_poly(sound, 320, 441), 32000)
        print(
            f"{file:30} {len(sound) / RATE:5.2f} s  peak {np.abs(sound).max():.2f}  loudness {loudness(sound):6.1f} dB"
        )


def write_mp3(path, signal, kilobits=96):
    plain = path.with_suffix(".tmp")
    write(plain, signal)
    subprocess.run(["lame", "--quiet", "-b", str(kilobits), "--resample", "44.1", "-q", "0", plain, path], check=True)
    plain.unlink()
    print(f"{path.name:30} {signal.shape[1] / RATE:5.1f} s  {path.stat().st_size // 1024} KB")


def checksum(data):
    crc = 0
    for byte in data:
        crc ^= byte
        for _ in range(8):
            crc = crc >> 1 ^ (0xA001 if crc & 1 else 0)
    return crc


def leave_out(path, before, after):
    """Makes programs that play this MP3 file leave out so many samples at its beginning and at its end."""
    data = bytearray(path.read_bytes())
    tag = data.index(b"Info")
    lengths = tag + 141  # where the file stores the lengths of the silence at its two ends, 12 bits each
    silence = int.from_bytes(data[lengths : lengths + 3], "big") + (before << 12) + after
    data[lengths : lengths + 3] = silence.to_bytes(3, "big")
    end = tag + 154
    data[end : end + 2] = checksum(data[:end]).to_bytes(2, "big")
    path.write_bytes(data)


def write_ring(movements, paths):
    """Writes each part of a piece of music with a bit of its neighbours, or there would be a crack where they meet."""
    extra = 1152
    for i, (movement, path) in enumerate(zip(movements, paths)):
        before, after = movements[i - 1], movements[(i + 1) % len(movements)]
        is_rest = np.median(np.abs(movement)) < 0.001
        write_mp3(path, np.concatenate([before[:, -extra:], movement, after[:, :extra]], axis=1), 64 if is_rest else 96)
        leave_out(path, extra, extra)


def make_music(name):
    made = MUSIC[name]()
    if isinstance(made, list):
        write_ring(made, [FOLDER / f"{name}-{i + 1}.mp3" for i in range(len(made))])
    else:
        write_ring([made], [FOLDER / f"{name}.mp3"])


def make_table_music(name):
    write_mp3(FOLDER / f"{name}.mp3", remembrance(TABLE_MUSIC.index(name)), 48)


def make_song(name):
    song = SONGS[name]()
    write_ring([song], [SONG_FOLDER / f"{name}.mp3"])
    write_mp3(SONG_FOLDER / f"{name}-preview.mp3", preview(song))
    if name in PACKS:  # a content pack that also plays this song in the menu
        write_ring([song * MENU_LOUDNESS / CITY_LOUDNESS], [TREE / "server" / "packs" / PACKS[name]])


if __name__ == "__main__":
    for folder in (FOLDER, SONG_FOLDER):
        folder.mkdir(parents=True, exist_ok=True)
    makers = {
        **dict.fromkeys(EFFECTS, make_effect),
        **dict.fromkeys(MUSIC, make_music),
        **dict.fromkeys(SONGS, make_song),
        **dict.fromkeys(TABLE_MUSIC, make_table_music),
    }
    with ProcessPoolExecutor() as processors:
        for made in [processors.submit(makers[name], name) for name in sys.argv[1:] or makers]:
            made.result()
