"""The music of the game. Every piece runs in a ring: what still sounds at the end goes on at the beginning.
`ensemble.py` says how tunes are written, and plays them."""

from ensemble import Ring, length_of, low_string, notes, perform, sing, struck
from synth import HOMAYUN, ISFAHAN, MAHUR, NAVA, SHUR, bak, pitch, setar, tom

MENU_LOUDNESS = 0.105
CITY_LOUDNESS = 0.025  # the city plays its music at a much higher volume than the menu


def menu_theme():
    """Five minutes in four movements: the swinging theme, dusk in a courtyard, a morning in the bazaar, and a dance."""
    dusk = """4 - - 3 4 5 | 4 - 2 3 - - | 5 - - 4 5 6 | 5 - 4 4 - - | 7 - - 6 5 4 | 5 - 4 3 - 2 | 3 - 2 1 - 2 | 0 - - - - . |"""
    well = """0 - 2 4 - 2 | 3 - 2 1 - - | 1 - 3 5 - 3 | 4 - 3 2 - - | 2 - 4 7 - 6 | 5 - 4 3 - 5 | 4 - 2 1 - 1 | 0 - - - - - |"""
    stars = """7 - - 8 7 6 | 7 - 4 5 - - | 6 - - 7 6 5 | 4 - - - 3 4 | 5 - - 6 5 4 | 3 - 4 2 - - | 1 - 2 3 - 1 | 0 - - - - . |"""
    courtyard = [("ney", dusk), ("setar santur", well), ("kamancheh", stars), ("ney setar", dusk), ("santur setar", well)]

    stalls = """0 0 2 2 4 - 2 - | 3 3 2 1 2 - - - | 1 1 3 3 5 - 3 - | 4 4 3 2 4 - - - |
                4 4 5 4 7 - 5 - | 6 6 5 4 5 - - - | 4 3 2 3 4 2 1 - | 0 - 0 - 0 - - - |"""
    copper = """7 - 5 - 6 5 4 - | 5 - 3 - 4 - - - | 6 - 4 - 5 4 3 - | 4 - 2 - 4 - - - |
                7 - 5 - 6 7 8 - | 9 - 8 7 7 - - - | 6 5 4 3 4 2 1 - | 0 - 2 - 0 - - - |"""
    tea = """4 - - 5 4 3 2 - | 3 - - - 5 - - - | 5 - - 6 5 4 3 - | 4 - - - - - . . |
             2 - - 3 4 5 4 - | 3 - 2 - 1 - - - | 2 - 3 - 1 - -1 - | 0 - - - - - . . |"""
    bazaar = [("setar santur", stalls), ("santur bell+", copper), ("ney setar", tea), ("santur setar", stalls), ("setar bell+", copper)]

    circle = """0 - 0 1 2 3 | 4 - - 3 - - | 4 - 4 5 4 3 | 2 - - - - - | 2 - 2 3 4 5 | 3 - - 2 - - | 1 - 2 3 2 1 | 0 - - - - - |"""
    turn = """4 - 7 6 - 5 | 6 - 5 4 - - | 3 - 6 5 - 4 | 5 - 4 3 - - | 4 - 5 6 - 7 | 8 - 7 6 5 4 | 5 4 3 2 3 1 | 0 - - - - - |"""
    call = """7 - - 7 8 9 | 8 - 7 6 - - | 6 - - 6 7 8 | 7 - 6 4 - - | 5 - - 5 6 7 | 6 - 5 4 - 3 | 4 - 3 2 1 2 | 0 - - - - . |"""
    dance = [("kamancheh", circle), ("kamancheh santur", circle), ("santur setar", turn), ("ney santur", call),
             ("setar santur", circle), ("santur kamancheh", turn), ("kamancheh ney+", circle)]  # fmt: skip

    theme = swinging_theme()
    ring = Ring((length_of(theme), 0.205), (length_of(courtyard), 0.25), (length_of(bazaar), 0.2), (length_of(dance), 0.21))
    perform(ring, HOMAYUN, 6, theme, "Dr . k dtr . k", "0 . 4 . 7 .")
    ring.go_to(1)
    perform(ring, ISFAHAN, 6, courtyard, "d . r t . .", "0 4 7 4 7 4")
    ring.go_to(2)
    perform(ring, MAHUR, 8, bazaar, "D . t k . t k .", "0 . 4 . 7 . 4 .")
    ring.go_to(3)
    perform(ring, NAVA, 6, dance, "Dr . t k . t", "0 . 7 4 . 7")
    return ring.movements(ring.finished(0.3, MENU_LOUDNESS))


def swinging_theme():
    """A swinging six-eight: the santur leads, a setar answers, the drum keeps them together; then a ney and a kamancheh
    take the tune to quieter places, and the santur fetches it back. What asks, rests on the quarter tone (step 1)."""
    opening = """4 - 4 5 4 3 | 2 - 3 4 - - | 4 5 6 5 - 4 | 3 - 2 3 - - | 3 - 3 4 3 2 | 1 - 2 3 - - | 2 3 2 1 - 0 | """
    rise = """7 - 7 6 7 8 | 7 - - 6 - 5 | 6 - 6 5 6 7 | 6 - - 5 - 4 | 5 - 5 4 5 6 | 5 - - 4 - 3 | """
    answer = """0 - 1 2 - - | 3 - 2 1 - - | 2 3 2 1 - 2 | 1 - - - - - | 2 - 3 4 - - | 5 - 4 3 - - | 2 - 1 0 - -1 | 0 - - - - - |"""
    afar = """4 - - - 3 4 | 5 - 4 3 - - | 3 - - 4 5 6 | 7 - - - - . | 7 - - 8 7 6 | 5 - 6 4 - - | 3 - 4 3 2 - | 1 - - - - . |"""
    near = """2 - 3 4 - - | 3 - 4 2 - - | 1 - 2 3 - 2 | 1 - - - - - | 0 - 2 4 - 5 | 6 - 5 4 - - | 3 4 3 2 - 1 | 0 - - - - . |"""
    home = """7 - - - 8 9 | 9 - 8 7 - - | 6 - - 5 6 5 | 6 - 5 4 - - | 5 - 4 3 - 4 | 5 - - 4 3 2 | 3 - 2 1 - - | 0 - - - - . |"""
    asking, closing, soft = opening + "1 - - - - - |", opening + "0 - - - - - |", "d . . t . ."
    return [
        ("santur", asking), ("santur setar", closing),
        ("santur", rise + "4 3 2 3 - 2 | 1 - - - - - |"), ("santur setar", rise + "2 3 2 1 - 1 | 0 - - - - - |"),
        ("setar", answer, soft), ("ney", afar, soft), ("kamancheh", near, soft), ("ney", home, soft), ("santur setar kamancheh", closing),
    ]  # fmt: skip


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
