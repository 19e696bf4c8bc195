"""The music of the tables: somebody remembers a tune, alone, softly and in no hurry. The game lets the players take turns
and leaves long silences between them (src/ui/sound/TableMusic.cpp)."""

import numpy as np
import tunes
from ensemble import PLACES, SUNG, Ring, ground, low_string, notes, phrases, steps_into, struck, tahrir
from scipy.signal import butter, sosfilt
from synth import (
    CHAHARGAH,
    DASHTI_DOWN,
    HOMAYUN,
    ISFAHAN,
    MAHUR,
    NAVA,
    RATE,
    SEGAH,
    SHUR,
    TORK,
    fade_out,
    levels,
    pitch,
    santur,
    setar,
)

LOUDEST, MEDIAN = -20.3, -25.5  # dB, for whichever of the two a tune reaches first; cards must be heard above it

# The instrument, the mode, that of the way down, the eighths of a bar, the seconds of an eighth, and the three tunes that
# this player remembers.
PLAYERS = (
    ("setar", HOMAYUN, HOMAYUN, 6, 0.43, tunes.ANSWER, tunes.CLOSING, tunes.NEAR),
    ("ney", SHUR, DASHTI_DOWN, 6, 0.45, tunes.LAMENT, tunes.SHEPHERD, tunes.REEDS),
    ("santur", MAHUR, MAHUR, 8, 0.37, tunes.TEA, tunes.STALLS, tunes.COPPER),
    ("kamancheh", ISFAHAN, ISFAHAN, 6, 0.44, tunes.BRIDGES, tunes.TILES, tunes.MIRROR),
    ("setar", TORK, TORK, 8, 0.36, tunes.THRESHOLD, tunes.WALNUT, tunes.STREAM),
    ("ney", HOMAYUN, HOMAYUN, 6, 0.43, tunes.AFAR_CLOSING, tunes.HOME, tunes.RISE_CLOSING),
    ("santur", CHAHARGAH, CHAHARGAH, 6, 0.4, tunes.DAWN, tunes.RIDGE, tunes.BEACON),
    ("setar", ISFAHAN, ISFAHAN, 6, 0.46, tunes.DUSK, tunes.WELL, tunes.STARS),
    ("ney", SEGAH, SEGAH, 6, 0.44, tunes.MOTH, tunes.CRANES, tunes.DEW),
    ("santur", SHUR, SHUR, 6, 0.41, tunes.ROAD, tunes.RIDERS, tunes.SWAYING),
    ("setar", SEGAH, SEGAH, 6, 0.44, tunes.LAMP, tunes.EMBERS, tunes.GARDEN),
    ("santur", NAVA, NAVA, 6, 0.42, tunes.CALL, tunes.CIRCLE, tunes.TURN),
)
REMEMBERED = [(*player[:5], tune) for player in PLAYERS for tune in player[5:]]


def in_no_hurry(tune, meter, pace, chance):
    """When each note of a tune begins and how long it lasts, in seconds, and when all is over. Phrases slow down towards
    their end, the last one most. Long notes are held, and then the player breathes, deeper after four bars."""
    now, played = 0.1, []
    for phrase in phrases(tune, meter):
        begin, end = phrase[0][1][0], phrase[-1][1][0] + phrase[-1][1][2]
        if played:
            now += chance.uniform(0.8, 1.5) if begin <= 4 * meter < end else chance.uniform(0.2, 0.6)
        for _, (place, _, length) in phrase:
            slower = 1 + (0.6 if end > 7 * meter else 0.3) * ((place - begin) / meter / 2) ** 2
            seconds = length * pace * slower * (1.3 if length > 2 else 1) * chance.uniform(0.97, 1.03)
            played.append((now, seconds))
            now += seconds
    return played, now


def sinks(tune, number):
    """Whether the tune is on its way down here: three notes fall, and this is one of the first two."""
    falls = [then < step for (_, step, _), (_, then, _) in zip(tune, tune[1:])]
    return [True, True] in (falls[max(0, number - 1) : number + 1], falls[number : number + 2])


def play(ring, name, meter, pace, tune, played, pitches):
    """The second half is adorned. `pitches` gives the frequency of a note, or of its neighbours."""
    own, side = PLACES[name]
    strengths = [0.6 + 0.4 * np.sin(np.pi * (place / meter / 2 % 1) ** 0.8) for place, *_ in tune]
    adorned = [place >= 4 * meter for place, *_ in tune]
    if name in SUNG:
        for phrase in phrases(tune, meter):
            first, sung = played[phrase[0][0]][0], []
            for number, (_, _, length) in phrase:
                (at, seconds), frequency = played[number], pitches(number)
                turns = tahrir(at - first, seconds, pitches(number, 1) / frequency, number)
                sung.append((at - first, frequency, strengths[number], turns if adorned[number] and length > 2 else ()))
            ring.add(first, SUNG[name](sung, at + seconds - first, seed=phrase[0][0]), own, side)
        return
    for number, (_, _, length) in enumerate(tune):
        (at, seconds), frequency, strength = played[number], pitches(number), own * strengths[number]
        instrument = setar if name == "setar" else santur
        rings_for = seconds + 0.2 if name == "setar" else 2.4
        ring.add(at, struck(instrument, frequency, round(rings_for, 2), number % 4), strength, side)
        for early, beside in steps_into(tune, number) if adorned[number] else ():
            ring.add(at - early * pace, struck(instrument, pitches(number, beside), 0.3), strength * 0.4, side)
        if length > 2:  # the open string below keeps a long note company
            ring.add(at + seconds * 0.45, struck(instrument, frequency / 2, 1.2), strength * 0.3, side)


def remembrance(number):
    name, mode, down, meter, pace, written = REMEMBERED[number]
    tune = notes(written)
    played, now = in_no_hurry(tune, meter, pace, np.random.default_rng(number))
    ring = Ring((int(now) + 4, 1))
    begins_high = number % 3 == 1  # one of each player's three
    second_half = next(phrase[0][0] for phrase in phrases(tune, meter) if phrase[-1][1][0] >= 4 * meter)

    def pitches(note, beside=0):
        # The setar stays an octave below, or only sinks there after the first half.
        step = tune[note][1]
        octave = -7 if name == "setar" and (note >= second_half or not begins_high) else 0
        return pitch(down if sinks(tune, note) else mode, step + beside + octave)

    play(ring, name, meter, pace, tune, played, pitches)
    end, rest, _ = tune[-1]
    for (place, step, _), (at, _) in zip(tune, played):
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
