"""The songs that players choose for their cities: a minute each, in a ring like all music, and as different as the
places they are named after."""

import numpy as np
from ensemble import Ring, length_of, perform
from music import CITY_LOUDNESS
from synth import CHAHARGAH, HOMAYUN, ISFAHAN, MAHUR, NAVA, RATE, SHUR


def song(mode, meter, pace, sections, beat, chord, wet=0.35):
    sections = [(0, players + " bass chords drum", tune) for players, tune in sections]
    ring = Ring((length_of(sections), pace))
    perform(ring, mode, meter, sections, beat, chord)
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
    theme = """0 - 2 3 4 - - - | 5 4 3 4 - - - - | 4 3 2 3 2 1 2 - | 1 - - - - - . . | 2 3 4 5 4 3 4 - | 3 4 3 2 1 - 2 - | 3 2 1 0 1 - 0 - | 0 - - - - - . . |"""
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
