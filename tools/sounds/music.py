"""The music of the game. Every piece runs in a ring: what still sounds at the end goes on at the beginning.
`ensemble.py` says how tunes are written, and plays them."""

import tunes
from ensemble import Ring, length_of, low_string, notes, perform, sing, struck
from synth import DELKASH, HOMAYUN, ISFAHAN, MAHUR, NAVA, SHUR, bak, pitch, setar, tom

MENU_LOUDNESS = 0.115
CITY_LOUDNESS = 0.025  # the city plays its music at a much higher volume than the menu


def on_fourth(mode):
    """The same mode a fourth higher, on G. Isfahan has the notes of Homayun there, so the game's other sounds still fit."""
    return tuple(cents + 500 for cents in mode)


def menu_theme():
    """Four movements of five minutes together, and a rest: the swinging theme, dusk in a courtyard, a morning in the
    bazaar, and a dance. In each of them one player begins alone, others join, and all of them end it. Each goes to a
    neighbouring mode for one section."""
    theme = [
        (-3, "santur", tunes.ASKING), (-2, "santur setar bass taps", tunes.CLOSING),
        (-1, "santur setar bass taps", tunes.RISE_ASKING), (0, "santur setar kamancheh bass chords drum", tunes.RISE_CLOSING),
        (-3, "setar", tunes.ANSWER), (-2.5, "ney bass", tunes.AFAR), (-2, "kamancheh setar bass taps", tunes.NEAR, SHUR),
        (-1, "ney santur bass chords taps", tunes.HOME), (0, "santur setar kamancheh bass chords drum", tunes.CLOSING),
    ]  # fmt: skip
    courtyard = [
        (-3.5, "ney", tunes.DUSK), (-2, "setar ney bass", tunes.WELL),
        (-1.5, "kamancheh santur bass taps", tunes.STARS, on_fourth(NAVA)),
        (-1, "ney setar bass chords taps", tunes.DUSK), (0, "santur setar kamancheh bass chords drum", tunes.WELL),
    ]  # fmt: skip
    bazaar = [
        (-5, "setar", tunes.STALLS), (-2, "santur bell+ bass taps", tunes.COPPER), (-3, "ney setar bass", tunes.TEA, DELKASH),
        (-1, "santur setar bass chords drum", tunes.STALLS), (-1, "setar bell+ kamancheh bass chords drum", tunes.COPPER),
    ]  # fmt: skip
    dance = [
        (-3, "kamancheh", tunes.CIRCLE), (-2, "kamancheh santur bass taps", tunes.CIRCLE),
        (-1.5, "santur setar bass chords drum", tunes.TURN), (-3, "ney", tunes.CALL, SHUR),
        (-3, "setar santur bass taps", tunes.CIRCLE), (-1.5, "santur kamancheh bass chords drum", tunes.TURN),
        (-0.5, "santur kamancheh ney setar bass chords drum", tunes.CIRCLE),
    ]  # fmt: skip
    rest = 45  # seconds

    ring = Ring(
        (length_of(theme), 0.205, 6), (length_of(courtyard), 0.25, 6), (length_of(bazaar), 0.2, 8), (length_of(dance), 0.175, 6),
        (rest, 1),
    )  # fmt: skip
    perform(ring, HOMAYUN, 6, theme, "Dr . k dtr . k", "0 . 4 . 7 .")
    ring.go_to(1)
    perform(ring, on_fourth(ISFAHAN), 6, courtyard, "d . r t . .", "0 4 7 4 7 4")
    ring.go_to(2)
    perform(ring, MAHUR, 8, bazaar, "D . t k . t k .", "0 . 4 . 7 . 4 .")
    ring.go_to(3)
    perform(ring, NAVA, 6, dance, "Br . K BK . K", "0 . 7 4 . 7")
    played = 1 - rest / ring.ends[-1]  # the silence makes the mean softer, but not the music
    return ring.movements(ring.finished(0.3, MENU_LOUDNESS * played**0.5))


def quiet_theme():
    """For long games: slow broken chords of the setar, and now and then a ney from afar."""
    roots = (0, 0, 3, 0, 2, 3, 0, 0, 0, 5, 3, 0, 2, 5, 3, 0, 0, 0, 2, 5, 2, 3, 0, 0)
    near = """4 - - - 5 4 3 - | 4 - - - - - . . | 3 - 4 - 5 - 4 3 | 2 - - - - - . . |
              2 - 3 - 4 - 3 2 | 3 - - - 2 1 - - | 0 - 1 - 2 - 1 - | 0 - - - - - . . |"""
    alone = """7 - 6 5 4 - - - | 5 - 4 3 5 - - - | 3 - 4 5 3 - - - | 4 - - - . . . . |
               4 - 3 2 4 - - - | 5 - 4 3 2 - - - | 3 - 2 1 0 - 1 - | 0 - - - . . . . |"""
    far = """7 - - - 8 7 6 - | 7 - - - - - . . | 6 - 7 6 4 - - - | 5 - - - 4 - . . |
             4 - 5 - 4 3 2 - | 3 - - - 2 1 - - | 0 - 1 - 2 1 - - | 0 - - - - - . . |"""

    ring = Ring((24 * 8, 0.34))
    for start, player, share, tune in ((0, "ney", 0.31, near), (64, "santur", 0.55, alone), (128, "ney", 0.31, far)):
        sing(ring, player, SHUR, 8, start, notes(tune), share=share)

    for bar, root in enumerate(roots):
        breath = (0.85, 1, 1, 0.75)[bar % 4]
        for eighth, above in enumerate((-7, 0, 2, 4, 7, 4, 2, 0)):
            strength = breath * (0.5 if eighth == 0 else 0.3)
            ring.add(bar * 8 + eighth, struck(setar, pitch(SHUR, root - 7 + above), 1.9, eighth % 2), strength, 0.25)
        ring.add(bar * 8, low_string(pitch(SHUR, root - 14)), 0.34)
        ring.add(bar * 8, tom(), 0.16)
        if bar % 4 < 3:
            ring.add(bar * 8 + 5, bak(seed=bar % 5), 0.05, 0.2)
    return ring.finished(0.45, CITY_LOUDNESS)


MUSIC = {"defaultMainMusic": menu_theme, "cityMainMusic": quiet_theme}
