"""The music of the game. Every piece runs in a ring: what still sounds at the end goes on at the beginning.

A tune is written step by step of its mode, one mark for each eighth: a number strikes that step, "-" lets it ring on,
"." is silence. Bars are for the eye only.
"""

import numpy as np
from synth import (
    HOMAYUN,
    ISFAHAN,
    MAHUR,
    NAVA,
    RATE,
    SHUR,
    bak,
    band,
    bell,
    fade,
    kamancheh,
    mix,
    ney,
    noise,
    pitch,
    rings,
    santur,
    setar,
    string,
    tom,
)

MENU_LOUDNESS = 0.11
CITY_LOUDNESS = 0.025  # the city plays its music at a much higher volume than the menu


def notes(tune):
    """(eighth, step, length in eighths) for every note."""
    found = []
    for place, mark in enumerate(tune.replace("|", " ").split()):
        if mark == "-":
            found[-1][2] += 1
        elif mark != ".":
            found.append([place, int(mark), 1])
    return found


def cents(mode, step):
    return 1200 * (step // 7) + mode[step % 7]


def ground(mode, bar):
    """The step whose open fifth suits the notes of a bar best; the tonic when several do."""

    def fits(step):
        total = 0
        for _, note, length in bar:
            apart = [(cents(mode, note) - cents(mode, low)) % 1200 for low in (step, step + 4)]
            rubs = any(0 < min(distance, 1200 - distance) < 160 for distance in apart)
            total += length * ((0 in apart) - rubs)
        return total

    return max((step for step in (0, 3, 4, 2, 5) if 680 < cents(mode, step + 4) - cents(mode, step) < 720), key=fits)


class Ring:
    """Two channels that bite their own tail. Each movement is (eighths, seconds for one of them)."""

    def __init__(self, *movements):
        self.ends = np.cumsum([eighths * pace for eighths, pace in movements])
        self.paces = [pace for _, pace in movements]
        self.channels = np.zeros((2, int(self.ends[-1] * RATE)))
        self.chance = np.random.default_rng(8)
        self.go_to(0)

    def go_to(self, movement):
        """What is added from now on belongs there."""
        self.begin = self.ends[movement - 1] if movement > 0 else 0
        self.pace = self.paces[movement]

    def add(self, eighth, sound, volume=1.0, side=0.0):
        """`side` is -1 for left to 1 for right. No player is exact to the millisecond, nor in strength."""
        start = int((self.begin + eighth * self.pace + self.chance.normal(0, 0.004)) * RATE)
        places = (start + np.arange(len(sound))) % self.channels.shape[1]
        volume *= self.chance.uniform(0.88, 1.08)
        for channel, share in zip(self.channels, (1 - side, 1 + side)):
            np.add.at(channel, places, sound * volume * np.sqrt(share / 2))

    def finished(self, wet=0.3, loudness=MENU_LOUDNESS):
        length = self.channels.shape[1]
        for seed, channel in enumerate(self.channels):
            tail = band(noise(1.6, 30 + seed), 250, 4200) * fade(1.6, 0.17)
            tail *= wet / np.sqrt(np.sum(tail**2))
            channel += np.fft.irfft(np.fft.rfft(channel) * np.fft.rfft(tail, length), length)
        self.channels -= self.channels.mean(axis=1, keepdims=True)
        level = np.sqrt(np.mean(self.channels**2))
        return np.tanh(self.channels * loudness / level)

    def movements(self, sound):
        """The finished sound, cut where one movement ends and the next begins."""
        return np.split(sound, (self.ends[:-1] * RATE).astype(int), axis=1)


def low_string(frequency, volume=1.0):
    return mix((0, string(frequency, 1.6, 1.8, int(frequency), 0.2, 0.2), volume))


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


def length_of(sections):
    return sum(len(tune.replace("|", " ").split()) for _, tune in sections)


def perform(ring, mode, meter, sections, beat, chord):
    """`sections` are (players, tune): the first leads, the others join an octave below or, with "+", above. `beat` has
    a mark for each eighth of a bar, `chord` the steps of the open fifth that the accompaniment plays there."""
    start = 0
    for players, written in sections:
        tune, length = notes(written), length_of([(players, written)])
        for number, name in enumerate(players.split()):
            sound, volume, side = PLAYERS[name.strip("+")]
            octave = 0 if number == 0 else 1 if "+" in name else -1
            for place, step, held in tune:
                frequency = pitch(mode, step + 7 * octave)
                accent = (1 if place % meter == 0 else 0.8) * (1 if number == 0 else 0.5)
                ring.add(start + place, sound(frequency, held * ring.pace, step + 50), volume * accent, side)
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

    ring = Ring((72 * 6, 0.205), (length_of(courtyard), 0.25), (length_of(bazaar), 0.2), (length_of(dance), 0.21))
    swinging_theme(ring)
    ring.go_to(1)
    perform(ring, ISFAHAN, 6, courtyard, "d . r t . .", "0 4 7 4 7 4")
    ring.go_to(2)
    perform(ring, MAHUR, 8, bazaar, "D . t k . t k .", "0 . 4 . 7 . 4 .")
    ring.go_to(3)
    perform(ring, NAVA, 6, dance, "Dr . t k . t", "0 . 7 4 . 7")
    return ring.movements(ring.finished())


def swinging_theme(ring):
    """A swinging six-eight: the santur leads, a setar answers, the drum keeps them together; then a ney and a kamancheh
    take the tune to quieter places, and the santur fetches it back."""
    opening = """4 - 4 5 4 3 | 2 - 3 4 - - | 4 5 6 5 - 4 | 3 - 2 3 - - | 3 - 3 4 3 2 | 1 - 2 3 - - | 2 3 2 1 - 0 | """
    rise = """7 - 7 6 7 8 | 7 - - 6 - 5 | 6 - 6 5 6 7 | 6 - - 5 - 4 | 5 - 5 4 5 6 | 5 - - 4 - 3 | """
    answer = """0 - 1 2 - - | 3 - 2 3 - - | 4 - 3 2 - 3 | 2 - - - - - | 2 - 3 4 - - | 5 - 4 3 - - | 2 3 2 1 - 1 | 0 - - - - - |"""
    afar = """4 - - - 3 4 | 5 - 4 3 - - | 3 - - 4 5 6 | 7 - - - - . | 7 - - 8 7 6 | 5 - 6 4 - - | 3 - 4 3 2 1 | 2 - - - - . |"""
    near = """2 - 3 4 - - | 3 - 4 2 - - | 1 - - 2 3 - | 2 - 1 0 - - | 0 - 2 4 - 5 | 6 - 5 4 - - | 3 4 3 2 - 1 | 0 - - - - . |"""
    home = """7 - - - 8 9 | 9 - 8 7 - - | 6 - - 5 6 5 | 6 - 5 4 - - | 5 - 4 3 - 4 | 5 - - 4 3 2 | 3 - 2 1 - 1 | 0 - - - - . |"""
    led = opening + "1 - - 4 - - |" + opening + "0 - - - - - |"
    led += rise + "4 3 2 3 - 2 | 4 - - - - - |" + rise + "2 3 2 1 - 1 | 0 - - - - - |"
    song = [("santur", led), ("setar", answer), ("ney", afar), ("kamancheh", near), ("ney", home), ("santur", opening + "0 - - - - - |")]
    quiet = range(32, 64)  # bars

    start, whole = 0, []
    for player, tune in song:
        for place, step, length in notes(tune):
            at, frequency, accent = start + place, pitch(HOMAYUN, step), 1.0 if place % 3 == 0 else 0.75
            whole.append((at, step, length))
            if player == "setar":
                ring.add(at, mix((0, setar(frequency, 1.5, seed=step + 50))), 1.9 * accent, 0.2)
            elif player == "ney":
                ring.add(at, ney(frequency, length * ring.pace, seed=place), 0.5, -0.1)
            elif player == "kamancheh":
                ring.add(at, kamancheh(frequency, length * ring.pace, seed=place), 0.45, 0.1)
            else:
                ring.add(at, mix((0, santur(frequency, 1.7, seed=step + 50))), accent, -0.25)
                for stroke in range(1, 2 * length if length > 2 else 0):  # long notes are kept alive by light strokes
                    ring.add(at + stroke / 2, mix((0, santur(frequency, 0.8, seed=stroke))), 0.26, -0.25)
                if place % 6 == 0:  # the setar follows an octave below
                    ring.add(at, mix((0, setar(frequency / 2, 1.4, seed=step + 90))), 0.5, 0.35)
        start += len(tune.replace("|", " ").split())

    bars = [[note for note in whole if note[0] // 6 == bar] for bar in range(72)]
    roots = [ground(HOMAYUN, bar) for bar in bars]
    for bar, root in enumerate(roots):
        first, is_quiet = bar * 6, bar in quiet
        # The bass stands on the bar's ground. In its second half it steps towards the next one, or strikes the fifth, or
        # the octave where the tune would rub against that.
        then = roots[(bar + 1) % len(roots)]
        rubs = any((step - root) % 7 == 5 for _, step, _ in bars[bar])
        second = root + (7 if rubs else 4) if then == root else then + (1 if then < root else -1)
        ring.add(first, low_string(pitch(HOMAYUN, root - 14)), 0.45)
        ring.add(first + 3, low_string(pitch(HOMAYUN, second - 14)), 0.28)
        if bar in quiet[8:]:  # whoever sings is carried by an open fifth
            for eighth, above in ((0, 0), (2, 4), (4, 7)):
                ring.add(first + eighth, mix((0, setar(pitch(HOMAYUN, root - 7 + above), 1.5, seed=eighth))), 0.45, 0.35)
        ring.add(first, tom(), 0.25 if is_quiet else 0.4, 0.1)
        for eighth, strength in ((2, 0.5), (3, 0.3), (5, 0.6)) if not is_quiet else ((3, 0.25),):
            ring.add(first + eighth, bak(seed=bar % 5), strength * 0.65, 0.15)
        if not is_quiet:
            ring.add(first + 3, tom(frequency=104), 0.2, 0.1)
            ring.add(first, rings(seed=bar % 7), 0.1, -0.5)
            ring.add(first + 3, rings(seed=bar % 7 + 9), 0.07, -0.5)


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
    for start, tune in ((0, near), (128, far)):
        for place, step, length in notes(tune):
            ring.add(start + place, ney(pitch(SHUR, step), length * ring.pace, seed=place), 0.16, -0.3)
    for place, step, length in notes(alone):
        ring.add(64 + place, mix((0, santur(pitch(SHUR, step), 1.8, seed=step + 50))), 0.5, -0.2)

    for bar, root in enumerate(roots):
        for eighth, above in enumerate((-7, 0, 2, 4, 7, 4, 2, 0)):
            strength = 0.5 if eighth == 0 else 0.3
            ring.add(bar * 8 + eighth, mix((0, setar(pitch(SHUR, root - 7 + above), 1.9, seed=eighth))), strength, 0.25)
        ring.add(bar * 8, low_string(pitch(SHUR, root - 14)), 0.32)
        ring.add(bar * 8, tom(), 0.16)
        ring.add(bar * 8 + 5, bak(seed=bar % 5), 0.05, 0.2)
    return ring.finished(0.45, CITY_LOUDNESS)


MUSIC = {"defaultMainMusic": menu_theme, "cityMainMusic": quiet_theme}
