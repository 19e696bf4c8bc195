"""Players who make music of a tune. A tune is written step by step of its mode, one mark for each eighth: a number
strikes that step, "-" lets it ring on, "." is silence. Bars are for the eye only."""

from functools import cache

import numpy as np
from scipy.signal import butter, oaconvolve, sosfilt
from synth import (
    RATE,
    bak,
    band,
    bell,
    even,
    fade,
    fade_out,
    kamancheh,
    loudness,
    ney,
    noise,
    pitch,
    rings,
    santur,
    setar,
    string,
    tom,
)


def marks(tune):
    return tune.replace("|", " ").split()


def notes(tune):
    """(eighth, step, length in eighths) for every note."""
    found = []
    for place, mark in enumerate(marks(tune)):
        if mark == "-":
            found[-1][2] += 1
        elif mark != ".":
            found.append([place, int(mark), 1])
    return found


def phrases(tune, meter):
    """The tune in pieces of one breath or one stroke of the bow, as lists of (number, note). They last for two bars, or
    until a rest. Short notes between a long one and the bar line are an upbeat: they belong to what follows."""
    pieces = []
    for number, note in enumerate(tune):
        place, _, length = note
        before, _, held = tune[number - 1]
        to_line = -place % (2 * meter)
        breathes = to_line == 0 or (to_line < 4 and held > 2 > length - 1)
        if number == 0 or place > before + held or (breathes and place - pieces[-1][0][1][0] > 3):
            pieces.append([])
        pieces[-1].append((number, note))
    return pieces


def length_of(sections):
    return sum(len(marks(tune)) for _, _, tune, *_ in sections)


def cents(mode, step):
    return 1200 * (step // 7) + mode[step % 7]


def rub(mode, one, other):
    apart = (cents(mode, one) - cents(mode, other)) % 1200
    return 0 < min(apart, 1200 - apart) < 160


def ground(mode, bar):
    """The step whose open fifth suits the notes of a bar best. A bar that begins on the tonic leans to it, and what
    rubs on the first beat is heard most."""

    def fits(step):
        total = int(step == 0 and bar != [] and bar[0][1] % 7 == 0)
        for place, note, length in bar:
            if rub(mode, note, step) or rub(mode, note, step + 4):
                total -= max(length, 4 * (place == 0))
            elif (note - step) % 7 in (0, 4):
                total += length
        return total

    fifths = (step for step in (0, 3, 4, 2, 5, -1) if 680 < cents(mode, step + 4) - cents(mode, step) < 720)
    return max(fifths, key=fits)


def breathing(eighths, pace, meter):
    """How long each eighth lasts. Phrases of four bars begin and end 3 % slower and hurry between, and the last two bars
    slow down."""
    at = np.arange(eighths)
    late = np.clip((at - eighths) / meter / 2 + 1, 0, 1)
    return pace * (1 + 0.03 * np.cos(np.pi * at / meter / 2)) * (1 + 0.25 * late**2)


class Ring:
    """Two channels that bite their own tail. Each movement is (eighths, seconds for one of them), or, if it is to
    breathe, (eighths, seconds, eighths of a bar)."""

    def __init__(self, *movements):
        lengths = [breathing(*each) if len(each) > 2 else np.full(each[0], each[1]) for each in movements]
        self.clocks = [np.concatenate([[0], np.cumsum(each)]) for each in lengths]
        self.ends = np.cumsum([clock[-1] for clock in self.clocks])
        self.paces = [pace for _, pace, *_ in movements]
        self.breathes = len(movements[0]) > 2
        self.channels = np.zeros((2, int(self.ends[-1] * RATE)))
        self.chance = np.random.default_rng(8)
        self.volume = 1
        self.go_to(0)

    def go_to(self, movement):
        """What is added from now on belongs there."""
        self.begin = self.ends[movement - 1] if movement > 0 else 0
        self.pace = self.paces[movement]
        self.clock = self.clocks[movement]

    def when(self, eighth):
        """The second at which it comes; what comes before the first or after the last one keeps the pace."""
        inside = min(max(eighth, 0), len(self.clock) - 1)
        return np.interp(inside, np.arange(len(self.clock)), self.clock) + (eighth - inside) * self.pace

    def add(self, eighth, sound, volume=1.0, side=0.0):
        """`side` is -1 for left to 1 for right; `self.volume` is that of all players. None of them is exact to the
        millisecond, nor in strength. But no first note comes too early: its begin would belong to the movement before,
        and be missing where the music begins with this one."""
        length = self.channels.shape[1]
        at = self.when(eighth) + self.chance.normal(0, 0.004)
        start = int((self.begin + (max(at, 0) if eighth >= 0 else at)) * RATE) % length
        volume *= self.volume * self.chance.uniform(0.95, 1.05)
        for channel, share in zip(self.channels, (1 - side, 1 + side)):
            heard = sound * (volume * np.sqrt(share / 2))
            channel[start : start + len(heard)] += heard[: length - start]
            channel[: max(0, start + len(heard) - length)] += heard[length - start :]

    def finished(self, wet, loudness, half_life=0.17):
        """The whole in a room whose echo runs round like everything else, at this root of its mean square."""
        length, lasts = self.channels.shape[1], 9.4 * half_life
        for seed, channel in enumerate(self.channels):
            tail = band(noise(lasts, 30 + seed), 250, 4200) * fade(lasts, half_life)
            tail *= wet / np.sqrt(np.sum(tail**2))
            echo = oaconvolve(channel.astype(np.float32), tail.astype(np.float32))  # in half the time
            channel += echo[:length]
            channel[: len(echo) - length] += echo[length:]
        self.channels -= self.channels.mean(axis=1, keepdims=True)
        level = np.sqrt(np.mean(self.channels**2))
        return np.tanh(self.channels * loudness / level)

    def movements(self, sound):
        """The finished sound, cut where one movement ends and the next begins."""
        return np.split(sound, (self.ends[:-1] * RATE).astype(int), axis=1)


@cache
def struck(instrument, frequency, length, stroke=0, softness=0):
    """A note that rings by itself; strokes are never quite alike. What is struck softly (up to 1) is darker."""
    sound = instrument(frequency, length, seed=50 + stroke)
    if softness:
        dark = sosfilt(butter(1, 2 * frequency, fs=RATE, output="sos"), sound)
        sound = even(sound + softness * (dark - sound)) * 10 ** ((loudness(sound) + 16) / 20)
    return fade_out(sound, 0.4)


@cache
def low_string(frequency):
    return fade_out(string(frequency, 1.6, 1.8, int(frequency), 0.2, 0.2))


STRUCK = {  # and for how long they ring
    "santur": (santur, 2),
    "setar": (setar, 1.7),
    "bell": (lambda frequency, length, seed: bell(frequency, length), 1.4),
}
SUNG = {"ney": ney, "kamancheh": kamancheh}
PLACES = {  # how loud each player is, and where they sit
    "santur": (0.9, -0.25),
    "setar": (1.5, 0.2),
    "bell": (0.35, 0.4),
    "ney": (0.95, -0.1),
    "kamancheh": (0.95, 0.1),
}
DRUMS = {
    "D": (tom, 0.5, 0.1),
    "d": (tom, 0.25, 0.1),
    "k": (bak, 0.35, 0.15),
    "B": (tom, 0.65, 0.1),
    "K": (bak, 0.42, 0.15),
    "t": (bak, 0.16, 0.25),
    "r": (rings, 0.12, -0.5),
}
BEATS, TAPS = {"drum", "taps"}, str.maketrans("BDKktr", "ddtt..")  # "taps" hints at the beat of "drum"
FILLS = ("tktktk", "k.tktk", "d.k.kk")  # in sixteenths


def riz(ring, at, length, frequency, volume, side):
    """Light strokes of both hands that keep a long note of the santur alive."""
    strokes = round(length * ring.pace / 0.085)
    for stroke in range(1, strokes):
        light = 0.22 + 0.16 * np.sin(np.pi * stroke / strokes)
        ring.add(at + length * stroke / strokes, struck(santur, frequency, 0.8, stroke % 4, 0.6 * ring.breathes), volume * light, side)


def steps_into(tune, number):
    """Grace notes of a string, as (how many eighths before the note, how many steps beside it): after a long note a run
    from where the tune comes, and into a long note, if there is time, a touch from above."""
    place, step, length = tune[number]
    before, from_step, _ = tune[number - 1] if number > 0 else (place - 3, step - 1, 0)
    side = 1 if from_step > step else -1
    if length > 1 and place - before > 2:
        return ((1, 2 * side), (0.5, side))
    return ((0.4, 1),) if length > 2 and place - before == 2 else ()


def tahrir(at, seconds, above, number):
    """How a held note flips up to its neighbour: ever faster, or on every other note only once."""
    flips = [0.2 + 0.17 * flip - 0.008 * flip**2 for flip in range(4 if number % 2 else 1)]
    return [(at + begin, at + begin + 0.07, above) for begin in flips if begin < seconds - 0.15]


def swell(place, meter):
    """Each phrase of four bars swells and sinks."""
    return 0.74 + 0.26 * np.sin(np.pi * (place / meter / 4 % 1) ** 0.8)


def strength_of(place, meter):
    """Bars begin a bit louder."""
    return swell(place, meter) * (1 if place % meter == 0 else 0.85)


def sing(ring, name, mode, meter, start, tune, share=1.0, adorned=False):
    """One player's way through a tune."""
    if name in SUNG:
        return sing_phrases(ring, name, mode, meter, start, tune, share, adorned)
    own, side = PLACES[name]
    instrument, rings_for = STRUCK[name]
    for number, (place, step, length) in enumerate(tune):
        at = start + place
        seconds = ring.when(at + length) - ring.when(at)
        frequency, strength = pitch(mode, step), strength_of(place, meter)
        volume = own * share * strength
        softness = round(2 * (1 - strength), 1) if ring.breathes else 0
        ring.add(at, struck(instrument, frequency, rings_for, number % 4, softness), volume, side)
        if name == "santur" and seconds > 0.55:
            riz(ring, at, length, frequency, volume, side)
        if name == "setar" and length > 2:  # the open string below keeps a long note company
            ring.add(at + length / 2, struck(setar, frequency / 2, 1.5, number % 4), volume * 0.45, side)
        for early, beside in steps_into(tune, number) if adorned else ():
            ring.add(at - early, struck(instrument, pitch(mode, step + beside), 0.5), volume * 0.5, side)


def sing_phrases(ring, name, mode, meter, start, tune, share, adorned):
    """Breath and bow carry a whole phrase, and end a bit early to begin the next one."""
    own, side = PLACES[name]
    for phrase in phrases(tune, meter):
        first, (_, (last, _, held)) = start + phrase[0][1][0], phrase[-1]
        begin, end, played = ring.when(first), ring.when(start + last + held), []
        for number, (place, step, length) in phrase:
            at, frequency = ring.when(start + place) - begin, pitch(mode, step)
            seconds = ring.when(start + place + length) - begin - at
            turns = tahrir(at, seconds, pitch(mode, step + 1) / frequency, number) if adorned and length > 2 else ()
            played.append((at, frequency, strength_of(place, meter), turns))
        breath = min(0.25, (end - begin - played[-1][0]) / 3)
        ring.add(first, SUNG[name](played, end - begin - breath, seed=first), own * share, side)


def hold(ring, name, meter, start, bars, higher):
    """Who sings accompanies with long notes: of each bar's open fifth the one that is nearest to the note before. Breath
    and bow last for two bars."""
    own, side = PLACES[name]
    last = 2
    for first in range(0, len(bars), 2):
        at, held = start + first * meter, []
        for bar, (mode, root, _) in enumerate(bars[first : first + 2]):
            step = min((root + above for above in (-3, 0, 4, 7) if root + above >= 0), key=lambda step: abs(step - last))
            if not held or step != last:
                held.append((ring.when(at + bar * meter) - ring.when(at), pitch(mode, step + higher), 0.5, ()))
            last = step
        seconds = ring.when(at + 2 * meter - 0.7) - ring.when(at)
        ring.add(at, SUNG[name](held, seconds, seed=at), own * 0.35, side)


def answer(ring, name, mode, meter, start, tune, higher):
    """Strings accompany with soft echoes: while the tune holds a note, they repeat how it came there."""
    own, side = PLACES[name]
    instrument, rings_for = STRUCK[name]
    for number, (place, _, length) in enumerate(tune):
        echo = tune[max(0, number + 2 - min(length, 5)) : number + 1] if length > 2 else ()
        for later, (_, step, _) in enumerate(echo, 1):
            sound = struck(instrument, pitch(mode, step + higher), rings_for, later % 4, 0.4 * ring.breathes)
            ring.add(start + place + later, sound, own * 0.3 * swell(place, meter), side)


def grounds(modes, meter, tune):
    """(mode, step, step) for each bar: the ground on which it stands, and where the bass goes in its second half: towards
    the next ground, or to the fifth, or to the octave where the tune would rub against that."""
    inside = [[] for _ in modes]
    for place, step, length in tune:
        inside[place // meter].append((place % meter, step, length))
    roots = [ground(mode, bar) for mode, bar in zip(modes, inside)]
    found = []
    for mode, bar, root, then in zip(modes, inside, roots, roots[1:] + roots[:1]):
        second = root + 4 if then == root else then + (1 if then < root else -1)
        if any(rub(mode, step, second) for place, step, length in bar if place + length > meter // 2):
            second = root + 7
        found.append((mode, root, second))
    return found


def play_bass(ring, meter, start, bars):
    for bar, (mode, root, second) in enumerate(bars):
        ring.add(start + bar * meter, low_string(pitch(mode, root - 14)), 0.45)
        ring.add(start + bar * meter + meter // 2, low_string(pitch(mode, second - 14)), 0.28)


def play_chords(ring, meter, start, bars, chord):
    """Open fifths of the setar, which rest in every fourth bar, where the tune does."""
    for bar, (mode, root, _) in enumerate(bars):
        for eighth, above in enumerate(chord.split()[: 1 if bar % 4 == 3 else meter]):
            if above != ".":
                fifth = struck(setar, pitch(mode, root - 7 + int(above)), 1.5, eighth % 2)
                ring.add(start + bar * meter + eighth, fifth, 0.4 if eighth == 0 else 0.32, 0.35)


def drum(ring, meter, start, bars, beat, fill, fuller):
    """The beat has a mark for each eighth of a bar, and the fill, which leads over to what follows, one for each
    sixteenth. Its strong strokes come in every bar, and the light ones fall differently each time. The drum holds its
    breath where the tune does: in bar 4, and at the end if nothing follows."""
    chance = np.random.default_rng(start)
    if "k" not in beat.lower():
        fill = fill.replace("k", "t")  # a soft beat leads over softly

    def strike(at, mark, volume=1.0):
        sound, own, side = DRUMS[mark]
        ring.add(at, sound(seed=int(2 * at) % 5), own * volume, side)

    for bar in bars:
        first, leads = start + bar * meter, fill if bar == bars[-1] else ""
        played = 1 if bar in (3, bars[-1]) and not leads else meter - len(leads) // 2
        for eighth, mark in enumerate(beat.split()[:played]):
            for strong in mark.replace("t", "").strip("."):
                strike(first + eighth, strong)
            if chance.random() < (0.75 if "t" in mark else 0.5 if fuller else 0.2):
                strike(first + eighth, "t", 1 if "t" in mark else 0.5)
            if chance.random() < (0.2 if fuller else 0.1):
                strike(first + eighth + 0.5, "t", 0.5)
        for place, mark in enumerate(leads):
            if mark != ".":
                strike(first + played + place / 2, mark, 0.6 + 0.4 * place / len(leads))


def perform(ring, mode, meter, sections, beat, chord):
    """Each section is (decibels, players, tune), and may have a mode of its own. The first player leads, and adorns a tune
    that returns. The others accompany: "bass" and "chords" on each bar's ground, "drum" with the beat, "taps" with a hint
    of the beat, and those who could also lead with what the tune leaves open, an octave above with "+"."""
    whole, modes = [], []
    for _, _, written, *own_mode in sections:
        whole += [(len(modes) * meter + place, step, length) for place, step, length in notes(written)]
        modes += (own_mode or [mode]) * (len(marks(written)) // meter)
    standing, start, known = grounds(modes, meter, whole), 0, set()
    for section, (decibels, players, written, *_) in enumerate(sections, 1):
        ring.volume = 10 ** (decibels / 20)
        tune, count = notes(written), len(marks(written)) // meter
        bars, here = standing[start // meter :][:count], modes[start // meter]
        leader, *others = players.split()
        opening = tuple(marks(written)[: 3 * meter])
        returns = opening in known
        known.add(opening)
        sing(ring, leader, here, meter, start, tune, adorned=returns)
        for name in others:
            above, name = "+" in name, name.strip("+")
            if name == "bass":
                play_bass(ring, meter, start, bars)
            elif name == "chords":
                play_chords(ring, meter, start, bars, chord)
            elif name in BEATS:
                follows = section < len(sections) and BEATS & set(sections[section][1].split())
                own_beat, fill = beat if name == "drum" else beat.translate(TAPS), FILLS[section % 3] if follows else ""
                drum(ring, meter, start, range(0 if start else 4, count), own_beat, fill, returns)
            elif name in SUNG:
                hold(ring, name, meter, start, bars, 7 * above)
            else:
                answer(ring, name, here, meter, start, tune, 7 if above else -7)
        start += count * meter
