"""The songs that players choose for their cities: a minute each, in a ring like all music, and as different as the
places they are named after."""

import numpy as np
from music import CITY_LOUDNESS, Ring, ground, low_string, notes
from synth import (
    CHAHARGAH,
    HOMAYUN,
    ISFAHAN,
    MAHUR,
    NAVA,
    RATE,
    SHUR,
    bak,
    bell,
    kamancheh,
    mix,
    ney,
    pitch,
    rings,
    santur,
    setar,
    tom,
)

DRUMS = {"D": (tom, 0.5, 0.1), "d": (tom, 0.25, 0.1), "k": (bak, 0.35, 0.15), "t": (bak, 0.16, 0.25), "r": (rings, 0.12, -0.5)}


def struck(instrument, length):
    return lambda frequency, _, seed: mix((0, instrument(frequency, length, seed=seed)))


PLAYERS = {  # how each sounds, its volume and place
    "santur": (struck(santur, 1.7), 0.9, -0.25),
    "setar": (struck(setar, 1.6), 1.5, 0.2),
    "ney": (lambda frequency, length, seed: ney(frequency, length, seed=seed), 0.42, -0.1),
    "kamancheh": (lambda frequency, length, seed: kamancheh(frequency, length, seed=seed), 0.4, 0.1),
    "bell": (lambda frequency, _, seed: mix((0, bell(frequency, 1.4))), 0.35, 0.4),
}


def song(mode, meter, pace, sections, beat, chord, wet=0.35):
    """`sections` are (players, tune): the first leads, the others join an octave below or, with "+", above. `beat` has
    a mark for each eighth of a bar, `chord` the steps of the open fifth that the accompaniment plays there."""
    tunes = [(players, notes(tune), len(tune.replace("|", " ").split())) for players, tune in sections]
    ring = Ring(sum(length for _, _, length in tunes), pace)
    start = 0
    for players, tune, length in tunes:
        for number, name in enumerate(players.split()):
            sound, volume, side = PLAYERS[name.strip("+")]
            octave = 0 if number == 0 else 1 if "+" in name else -1
            for place, step, held in tune:
                frequency = pitch(mode, step + 7 * octave)
                accent = (1 if place % meter == 0 else 0.8) * (1 if number == 0 else 0.5)
                ring.add(start + place, sound(frequency, held * pace, step + 50), volume * accent, side)
        for first in range(0, length, meter):
            root = ground(mode, [note for note in tune if first <= note[0] < first + meter])
            ring.add(start + first, low_string(pitch(mode, root - 14)), 0.4)
            for eighth, above in enumerate(chord.split()):
                if above != ".":
                    frequency = pitch(mode, root - 7 + int(above))
                    ring.add(start + first + eighth, mix((0, setar(frequency, 1.5, seed=eighth))), 0.4, 0.35)
            for eighth, mark in enumerate(beat.split()):
                for one in mark.strip("."):
                    drum, volume, side = DRUMS[one]
                    ring.add(start + first + eighth, drum(), volume, side)
        start += length
    return ring.finished(wet, CITY_LOUDNESS)


def isfahan():
    """Nights of Isfahan: a ney over the river, slow and wide."""
    theme = """4 - - 5 - 4 | 3 - 4 2 - - | 3 - - 4 - 3 | 2 - 3 1 - - | 2 - - 3 - 2 | 1 - 2 0 - - | 1 - 0 -1 - 0 | 0 - - - - . |"""
    above = """7 - - 8 - 7 | 6 - 5 4 - - | 5 - 6 7 - 6 | 5 - - 4 - - | 4 - 5 4 - 3 | 3 - 2 2 - - | 3 - 2 1 - 2 | 0 - - - - . |"""
    bridge = """0 2 4 7 - - | 7 6 5 4 - - | 3 5 7 8 - 7 | 4 - - - - - |"""
    return song(
        ISFAHAN, 6, 0.28,
        [("santur", bridge), ("ney", theme), ("santur setar", above), ("ney santur", theme), ("kamancheh ney+", above)],
        "D . r k . t", "0 4 7 4 7 4", 0.5,
    )  # fmt: skip


def nightingale():
    """The nightingale and the rose: quick and bright, with the bird's calls high above."""
    theme = """4 4 5 4 3 2 | 3 3 4 3 2 1 | 2 2 3 2 1 0 | 1 2 3 4 - - | 4 4 5 4 3 2 | 3 3 4 3 2 1 | 2 3 2 1 0 -1 | 0 - - 0 - - |"""
    rise = """7 - 8 7 6 5 | 6 - 7 6 5 4 | 5 - 6 5 4 3 | 4 - - 4 - - | 7 - 8 7 6 5 | 6 - 7 6 5 4 | 5 4 3 2 1 2 | 0 - - 0 - - |"""
    call = """9 - 7 9 - 7 | 8 9 8 7 - - | 8 - 6 8 - 6 | 7 8 7 4 - - | 5 6 7 4 - - | 3 4 5 2 - - | 4 3 2 1 2 3 | 4 - - - - - |"""
    return song(
        MAHUR, 6, 0.205,
        [("santur", theme), ("santur setar", theme), ("santur bell+", call), ("santur setar", rise), ("setar bell+", theme),
         ("ney santur", rise)],
        "Dr . t k . t", "0 . 7 4 . 7",
    )  # fmt: skip


def harbour():
    """Dhows of the harbour: the drums of the south, and short calls that are answered."""
    call = """0 0 1 2 - 2 | 3 2 1 2 - - | 3 3 2 1 - 1 | 2 1 0 0 - - |"""
    reply = """4 4 3 4 - 4 | 5 4 3 4 - - | 3 3 2 3 - 3 | 4 3 2 2 - - |"""
    run = """7 - 7 6 5 4 | 5 - 5 4 3 2 | 3 - 3 2 1 0 | 1 2 1 0 - - |"""
    return song(
        SHUR, 6, 0.166,
        [("ney", call), ("ney setar", call), ("santur", reply), ("ney santur", reply), ("santur setar", run), ("ney setar", run),
         ("setar santur+", call), ("kamancheh setar", call), ("kamancheh", reply), ("kamancheh santur", reply),
         ("ney santur", run), ("ney kamancheh", run), ("santur setar", call), ("ney santur", reply), ("ney santur", run)],
        "Dr k t Dk t k", "0 . 4 7 . 4", 0.25,
    )  # fmt: skip


def gilan():
    """Rain over Gilan: a fiddle on the veranda, and drops that fall where they like."""
    theme = """4 - - 3 4 - 5 - | 4 - - - 2 - - - | 3 - - 2 3 - 4 - | 2 - - - - - . . |
               2 - - 1 2 - 3 - | 1 - - - 0 - - - | 1 - 2 - 3 - 1 - | 0 - - - - - . . |"""
    answer = """7 - - 6 7 - 8 - | 7 - - - 4 - - - | 5 - - 4 5 - 6 - | 4 - - - - - . . |
                4 - - 3 4 - 5 - | 3 - - - 2 - - - | 3 - 2 - 1 - 2 - | 0 - - - - - . . |"""
    drops = np.random.default_rng(34)
    rain = " ".join(str(drops.choice([7, 9, 11, 14])) if drops.random() < 0.4 else "." for _ in range(64))
    return song(
        NAVA, 8, 0.235,
        [("kamancheh", theme), ("ney santur", answer), ("bell santur", rain), ("kamancheh santur", theme)],
        "d . . t . . r .", "0 4 7 4 0 4 7 4", 0.5,
    )  # fmt: skip


def pomegranate():
    """Pomegranate evening: a setar almost alone, by the fire of the longest night."""
    theme = """0 - 2 3 4 - - - | 5 4 3 4 - - - - | 4 3 2 3 2 1 2 - | 2 - - - - - . . | 2 3 4 5 4 3 4 - | 3 4 3 2 1 - 2 - | 3 2 1 0 1 - 0 - | 0 - - - - - . . |"""
    far = """7 - 7 8 7 6 7 - | 7 6 5 6 5 4 5 - | 5 4 3 4 3 2 3 - | 4 - - - - - . . | 4 5 6 7 6 5 6 - | 5 4 3 4 3 2 3 - | 3 2 1 2 1 0 1 - | 0 - - - - - . . |"""
    return song(
        HOMAYUN, 8, 0.235,
        [("setar", theme), ("setar ney", far), ("setar santur", theme), ("setar kamancheh", far)],
        "d . . . t . . .", "0 . 4 . 7 . 4 .", 0.4,
    )  # fmt: skip


def alborz():
    """Roof of Alborz: broad steps of the fiddles and big drums, as one climbs."""
    climb = """0 - 0 0 1 2 | 2 - - 2 - - | 2 - 2 2 3 4 | 4 - - 4 - - | 4 - 5 4 3 2 | 3 - 4 3 2 1 | 2 - 3 2 1 0 | 0 - - 0 - - |"""
    peak = """7 - 7 7 8 9 | 9 - - 8 - 7 | 8 - 8 8 7 6 | 7 - - 4 - - | 7 - 6 5 4 3 | 4 - 5 4 3 2 | 3 - 2 1 2 1 | 0 - - 0 - - |"""
    return song(
        CHAHARGAH, 6, 0.208,
        [("santur", climb), ("kamancheh santur", climb), ("santur kamancheh", peak), ("ney kamancheh", climb),
         ("kamancheh santur+", peak), ("santur setar", peak)],
        "Dr . d Dk . k", "0 . 0 4 . 7",
    )  # fmt: skip


SONGS = {maker.__name__: maker for maker in (isfahan, nightingale, harbour, gilan, pomegranate, alborz)}
PACKS = {"pomegranate": "yalda/evening.mp3"}


def preview(piece, length=15):
    """The beginning of its second part, rising and fading, so that it may also go round."""
    first = piece.shape[1] // 4
    part = piece[:, first : first + length * RATE].copy()
    edge = int(0.8 * RATE)
    part[:, :edge] *= np.linspace(0, 1, edge) ** 2
    part[:, -2 * edge :] *= np.linspace(1, 0, 2 * edge) ** 2
    return part
