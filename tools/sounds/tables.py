"""The music of the tables: somebody remembers a tune, alone, softly and in no hurry. The game lets the players take turns
and leaves long silences between them (src/ui/sound/TableMusic.cpp)."""

import numpy as np
import tunes
from ensemble import PLACES, Ring, ground, low_string, notes, steps_into, struck, tahrir
from scipy.signal import butter, sosfilt
from synth import HOMAYUN, ISFAHAN, MAHUR, NAVA, RATE, SEGAH, SHUR, fade_out, levels, ney, pitch, santur, setar

LOUDEST, MEDIAN = -20.3, -25.5  # dB, for whichever of the two a tune reaches first; cards must be heard above it

PLAYERS = (  # the instrument, the mode, the eighths of a bar, the seconds of an eighth, and the three tunes they remember
    ("setar", HOMAYUN, 6, 0.43, tunes.ANSWER, tunes.CLOSING, tunes.NEAR),
    ("ney", SHUR, 6, 0.45, tunes.LAMENT, tunes.SHEPHERD, tunes.REEDS),
    ("santur", MAHUR, 8, 0.37, tunes.TEA, tunes.STALLS, tunes.COPPER),
    ("setar", ISFAHAN, 6, 0.46, tunes.DUSK, tunes.WELL, tunes.STARS),
    ("ney", HOMAYUN, 6, 0.43, tunes.AFAR_CLOSING, tunes.HOME, tunes.RISE_CLOSING),
    ("santur", SHUR, 6, 0.41, tunes.ROAD, tunes.RIDERS, tunes.SWAYING),
    ("setar", SEGAH, 6, 0.44, tunes.LAMP, tunes.EMBERS, tunes.GARDEN),
    ("santur", NAVA, 6, 0.42, tunes.CALL, tunes.CIRCLE, tunes.TURN),
)
REMEMBERED = [(*player[:4], tune) for player in PLAYERS for tune in player[4:]]


def in_no_hurry(tune, meter, pace, chance):
    """The notes of a tune as (second, place, step, seconds), and when it is over. Every two bars slow down towards
    their end, the last ones most. Long notes are held, and then the player breathes, deeper after four bars."""
    phrase, now, played = 2 * meter, 0.1, []
    for place, step, length in notes(tune):
        if place > 0 and place % phrase == 0:
            now += chance.uniform(0.8, 1.5) if place % (2 * phrase) == 0 else chance.uniform(0.2, 0.6)
        slower = 1 + (0.6 if place >= 3 * phrase else 0.3) * (place % phrase / phrase) ** 2
        seconds = length * pace * slower * (1.3 if length > 2 else 1) * chance.uniform(0.97, 1.03)
        played.append((now, place, step, seconds))
        now += seconds
    return played, now


def play(ring, name, mode, meter, pace, tune, played, begins_high):
    """The second half is adorned. The setar stays an octave below, or only sinks there after the first half."""
    own, side = PLACES[name]
    written = notes(tune)
    for number, (at, place, step, seconds) in enumerate(played):
        length, returns = written[number][2], place >= 4 * meter
        octave = -1 if name == "setar" and (returns or not begins_high) else 0
        frequency, above = (pitch(mode, near + 7 * octave) for near in (step, step + 1))
        strength = 0.6 + 0.4 * np.sin(np.pi * (place / meter / 2 % 1) ** 0.8)
        if name == "ney":
            turns = tahrir(seconds, above / frequency, number) if returns and length > 2 else ()
            ring.add(at, ney(frequency, seconds, seed=place, strength=strength, turns=turns), own * strength, side)
            continue
        instrument = setar if name == "setar" else santur
        rings_for = seconds + 0.2 if name == "setar" else 2.4
        ring.add(at, struck(instrument, frequency, round(rings_for, 2), number % 4), own * strength, side)
        for early, beside in steps_into(written, number) if returns else ():
            grace = struck(instrument, pitch(mode, step + beside + 7 * octave), 0.3)
            ring.add(at - early * pace, grace, own * strength * 0.4, side)
        if length > 2:  # the open string below keeps a long note company
            ring.add(at + seconds * 0.45, struck(instrument, frequency / 2, 1.2), own * strength * 0.3, side)


def remembrance(number):
    name, mode, meter, pace, tune = REMEMBERED[number]
    played, now = in_no_hurry(tune, meter, pace, np.random.default_rng(number))
    ring = Ring((int(now) + 4, 1))
    play(ring, name, mode, meter, pace, tune, played, begins_high=number % 3 == 1)  # one of each player's three
    _, end, rest, _ = played[-1]
    for at, place, step, _ in played:
        if place % (2 * meter) == 0 or place == end:
            root = rest if (step - rest) % 7 == 0 else ground(mode, [(0, step, meter)])
            ring.add(at, low_string(pitch(mode, root - 14)), 0.35)
    return softly(ring.finished(0.4, 0.1, 0.33))


def softly(sound):
    sound = sosfilt(butter(1, 2600, fs=RATE, output="sos"), sound)
    heard = levels(sound)
    heard = heard[heard > heard.max() - 40]  # what is playing, without the silence at the end
    sound = sound * 10 ** (min(LOUDEST - heard.max(), MEDIAN - np.median(heard)) / 20)
    end = np.flatnonzero(np.abs(sound).max(axis=0) > 0.0003)[-1]
    return np.array([fade_out(channel, 0.5) for channel in sound[:, : end + 1]])
