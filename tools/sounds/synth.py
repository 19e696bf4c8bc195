"""Strings, bells, drums, wood and cards, made of noise and decaying waves. A sound is a numpy array at RATE."""

import numpy as np
from scipy.signal import butter, fftconvolve, lfilter, sosfilt, sosfiltfilt

RATE = 44100
TONIC = 293.66  # D; music and effects share it, so that they never clash

# The seven steps of the modes in cents. The odd ones are the quarter tones.
SHUR = (0, 150, 300, 500, 700, 800, 1000)
HOMAYUN = (0, 150, 400, 500, 700, 800, 1000)
CHAHARGAH = (0, 150, 400, 500, 700, 850, 1100)
MAHUR = (0, 200, 400, 500, 700, 900, 1100)
ISFAHAN = (0, 200, 300, 500, 700, 850, 1100)
NAVA = (0, 200, 300, 500, 700, 850, 1000)
SEGAH = (0, 200, 350, 500, 700, 850, 1000)
TORK = (0, 200, 400, 500, 700, 900, 1050)
DASHTI_DOWN = (0, 150, 300, 500, 650, 800, 1000)  # Dashti has the steps of Shur, but on its way down the fifth sinks
DELKASH = (0, 200, 400, 500, 700, 850, 1000)  # where Mahur turns darker


def pitch(mode, step):
    """The frequency of a step; 7 is the tonic an octave up, -7 an octave down."""
    octave, place = divmod(step, 7)
    return TONIC * 2 ** (octave + mode[place] / 1200)


def time(length):
    return np.arange(int(length * RATE)) / RATE


def fade(length, half_life):
    return 0.5 ** (time(length) / half_life)


def noise(length, seed):
    return np.random.default_rng(seed).standard_normal(int(length * RATE))


def band(signal, low, high):
    return sosfilt(butter(2, (low, high), "bandpass", fs=RATE, output="sos"), signal)


def fade_out(sound, longest=0.08):
    tail = min(int(longest * RATE), len(sound) // 3)
    return np.concatenate([sound[:-tail], sound[-tail:] * np.cos(np.linspace(0, np.pi / 2, tail)) ** 2])


def mix(*parts):
    """Adds sounds; each part is (start in seconds, sound) or (start, sound, volume). None of them ends in a click."""
    total = np.zeros(max(int(part[0] * RATE) + len(part[1]) for part in parts))
    for start, sound, *volume in parts:
        first = int(start * RATE)
        total[first : first + len(sound)] += fade_out(sound) * (volume[0] if volume else 1)
    return total


def levels(signal):
    """How loud every fifth of a second is, as the ear weighs it, in dB below full scale."""
    heard = np.atleast_2d(sosfilt(butter(1, 350, "highpass", fs=RATE, output="sos"), signal))
    window = int(0.2 * RATE)
    energy = np.cumsum(np.pad(np.mean(heard**2, axis=0), window))
    return 10 * np.log10((energy[window:] - energy[:-window]) / window + 1e-12)


def loudness(signal):
    """That of its loudest fifth of a second."""
    return levels(signal).max()


def even(note):
    """The same loudness for every note, however its partials happen to meet."""
    return note * 10 ** ((-16 - loudness(note)) / 20)


def string(frequency, length, ring, seed, pick=0.13, softness=0.1):
    """A plucked string: a burst with all partials that runs round in a loop one period long and loses its edge.

    `ring` is the time in which it fades by 60 dB, `pick` the place of the pluck along the string, `softness` (0 to
    0.25) how fast the high partials die.
    """
    softness *= min(1, (350 / frequency) ** 1.5)  # or high strings would hardly ring
    period = RATE / frequency
    partial = np.arange(1, int(period) // 2 + 1)
    phases = np.random.default_rng(seed).uniform(0, 2 * np.pi, len(partial))
    burst = np.fft.irfft(np.concatenate([[0], np.exp(1j * phases) / partial]), int(period))
    burst = np.concatenate([burst, np.zeros(int(pick * period) + 1)])
    burst -= np.roll(burst, int(pick * period) + 1)
    whole = int(period - 2)
    part = period - whole - 1  # between 1 and 2: the middle of the four taps, where they are most exact
    taps = np.array([np.prod([(part - j) / (i - j) for j in range(4) if j != i]) for i in range(4)])
    loop = np.convolve(taps, [softness, 1 - 2 * softness, softness])
    loop *= 10 ** (-3 * period / RATE / ring)
    before = len(loop) - 1
    signal = np.zeros(before + int(length * RATE))
    burst = burst[: int(length * RATE)]
    signal[before : before + len(burst)] = burst
    for start in range(before + whole, len(signal), whole):
        round_before = np.convolve(signal[start - whole - before : start], loop, "valid")
        signal[start : start + whole] += round_before[: len(signal) - start]
    return even(signal[before:])


def partials(frequency, length, parts):
    """Decaying sine waves; each part is (ratio, volume, half-life in seconds)."""
    at = time(length)
    return sum(
        volume * np.sin(2 * np.pi * frequency * ratio * at) * 0.5 ** (at / half) for ratio, volume, half in parts
    )


def santur(frequency, length=1.6, volume=1.0, seed=1):
    """Hammered: three strings a hair apart that start as one, the tap of the mallet and a wooden box. They ring for so
    long that every note has to fade."""
    strings = sum(string(frequency * detune, length, 5, seed, 0.12, 0.02) for detune in (0.9997, 1, 1.0003))
    box = partials(190, length, [(1, 0.08, 0.025), (2.2, 0.07, 0.015)])
    mallet = band(noise(length, seed + 9), 1800, 6000) * fade(length, 0.002) * 0.25
    return volume * fade_out(even(strings / 3 + box + mallet), 0.3)


def setar(frequency, length=1.2, volume=1.0, seed=1):
    """Plucked by the nail: two thin strings, bright and short."""
    strings = string(frequency, length, 1.9, seed, 0.07, 0.035) + 0.6 * string(
        frequency * 1.0006, length, 1.6, seed, 0.11, 0.05
    )
    return volume * 0.9 * even(strings)


def bell(frequency, length=1.4, volume=1.0):
    parts = [(1, 1, 0.22), (2.01, 0.5, 0.15), (2.99, 0.3, 0.09), (4.18, 0.22, 0.05), (5.43, 0.16, 0.03)]
    return volume * 0.5 * partials(frequency, length, parts)


def held(notes, length, seed, tremble):
    """A tone that one breath or one stroke of the bow holds while it glides from note to note: its phase, how it trembles
    (-1 to 1), and how strong it is. Each of `notes` is (begin, frequency, strength, turns), and each of the turns (begin,
    end, ratio): there the tone flips up, as a voice does in a tahrir. The first note slides in from below, never twice
    alike. Before each other one the tone gives way, most before the same note again. It trembles where it has settled,
    never quite evenly."""
    at = time(length)
    begins, frequencies, strengths, turns = zip(*notes)
    lasts = np.diff([int(begin * RATE) for begin in begins] + [len(at)])

    def follow(goal, lag=0.022):
        near = 1 - np.exp(-1 / lag / RATE)
        return lfilter([near], [1, near - 1], goal, zi=[(1 - near) * goal[0]])[0]

    chance = np.random.default_rng(seed)
    points = np.arange(0, length + 0.3, 0.3)
    wander = np.interp(at, points, chance.normal(0, 1, len(points)))
    settled = follow(np.clip((at - np.repeat(begins, lasts) - 0.18) / 0.4, 0, 1))
    swing = settled * np.sin(2 * np.pi * np.cumsum(5.2 + 0.3 * wander) / RATE)
    bend = tremble * swing + 0.0007 * wander - chance.uniform(0, 0.028) * np.exp(-at / 0.03)
    for begin, end, ratio in (turn for each in turns for turn in each):
        bend += (ratio - 1) * np.clip(np.minimum(at - begin, end - at) / 0.012, 0, 1)
    strength = follow(np.repeat(strengths, lasts), 0.06)
    for begin, before, frequency in zip(begins[1:], frequencies, frequencies[1:]):
        strength *= 1 - (0.35 if frequency != before else 0.7) * np.exp(-(((at - begin) / 0.025) ** 2))
    return 2 * np.pi * np.cumsum(follow(np.repeat(frequencies, lasts)) * (1 + bend)) / RATE, swing, strength


def swelling(length, attack, release):
    at = np.linspace(0, length, int(length * RATE))
    ends = np.sin(np.pi / 2 * np.clip(np.minimum(at / attack, (length - at) / release), 0, 1)) ** 2
    return ends * (0.78 + 0.22 * np.sin(np.pi * (at / length) ** 0.8))


def waves(phase):
    """sin(n * phase) for n from 1 on. Each wave is made of the one before, which takes much less time."""
    turn = np.exp(1j * phase)
    wave = turn
    while True:
        yield wave.imag
        wave = wave * turn


def ney(notes, length, seed=6):
    """A reed flute: the harder it is blown, the more overtones it has; high notes have few. Air is heard first."""
    length += 0.12
    phase, swing, strength = held(notes, length, seed, 0.004)
    breath = strength * swelling(length, 0.08, 0.13) * (1 + 0.12 * swing)
    high, tone, blown = np.gradient(phase) * RATE / 2 / np.pi / 1500, 0, 1
    for n, share, wave in zip(range(1, 6), (1, 1, 0.8, 0.35, 0.2), waves(phase)):
        blown = blown * breath
        tone += share * blown * wave / (1 + (n * high) ** 2)
    hiss, middle = noise(length, seed), np.mean([frequency for _, frequency, *_ in notes])
    air = 0.1 * band(hiss, middle * 0.8, middle * 2.5) + 0.05 * band(hiss, 2000, 7000)
    return even(tone + air * np.sqrt(breath) * (1 + 1.5 * np.exp(-time(length) / 0.05)))


def kamancheh_body(frequency):
    """How well the small skin-covered body carries a frequency: best near its own tones, whichever note is played."""
    tones = ((430, 1), (980, 1.2), (1650, 0.9), (2900, 0.8))
    return 0.2 + sum(share / (1 + ((frequency / tone - 1) / 0.13) ** 2) for tone, share in tones)


def kamancheh(notes, length, seed=7):
    """A spike fiddle: the bow wakes all partials, the high ones by its pressure. The hand makes up for most of what the
    body carries badly."""
    length += 0.15
    phase, _, strength = held(notes, length, seed, 0.007)
    some = np.arange(0, len(phase), 64)
    now = np.gradient(phase)[some] * RATE / 2 / np.pi
    bow = strength * swelling(length, 0.06, 0.15)
    highest = int(min(20, 8000 / max(frequency for _, frequency, *_ in notes)))
    tone, carried, pressed, light = 0, 0, bow, bow**0.125
    for n, wave in zip(range(1, highest + 1), waves(phase)):
        pressed, body = pressed * light, kamancheh_body(n * now) / n
        tone += pressed * wave * np.interp(np.arange(len(phase)), some, body)
        carried += body**2 / (1 + (350 / n / now) ** 2)  # as the ear weighs it
    tone /= np.interp(np.arange(len(phase)), some, carried**0.4)
    scrape = band(noise(length, seed), 1200, 6000) * bow * (0.02 + 0.1 * np.exp(-time(length) / 0.03))
    return even(tone + scrape)


def wood(frequency, volume=1.0, length=0.16):
    """A soft tap on a small block of wood: as much noise as tone."""
    parts = [(1, 0.7, 0.015), (1.62, -0.55, 0.011), (2.57, 0.4, 0.0075), (4.1, -0.2, 0.0045)]
    tap = band(noise(length, int(frequency)), frequency * 0.6, 5000) * fade(length, 0.01)
    return volume * (partials(frequency, length, parts) + tap * np.minimum(1, time(length) / 0.001) * 0.45)


def tom(volume=1.0, frequency=92.0, length=0.5, seed=3):
    """The deep beat in the middle of the drum's skin; its pitch sinks as it settles."""
    at = time(length)
    phase = 2 * np.pi * frequency * (at + 0.012 * (1 - np.exp(-at / 0.02)))
    skin = np.sin(phase) * 0.5 ** (at / 0.07) + 0.3 * np.sin(phase * 1.59) * 0.5 ** (at / 0.035)
    return volume * (skin + band(noise(length, seed), 200, 1200) * fade(length, 0.004) * 0.5)


def bak(volume=1.0, seed=4):
    """The snap of the fingers on the drum's rim."""
    skin = partials(410, 0.18, [(1, 0.5, 0.016), (1.9, 0.4, 0.01), (3.3, 0.25, 0.006)])
    return volume * (skin + band(noise(0.18, seed), 1200, 6500) * fade(0.18, 0.007) * 0.5)


def rings(volume=1.0, seed=5, length=0.25):
    """The small chain inside a daf."""
    return volume * band(noise(length, seed), 5000, 11000) * fade(length, 0.03) * np.minimum(1, time(length) / 0.008)


def slide(length, low, high, seed, peak=0.5):
    """Paper over felt: noise whose colour rises from `low` to `high` while it swells and dies."""
    at = np.linspace(0, 1, int(length * RATE))
    hiss = noise(length, seed)
    colours = np.geomspace(low, high, 5)
    sound = sum(band(hiss, c * 0.7, c * 1.5) * np.exp(-((at - i / 4) ** 2) / 0.08) for i, c in enumerate(colours))
    return sound * np.where(at < peak, np.sin(at / peak * np.pi / 2), np.cos((at - peak) / (1 - peak) * np.pi / 2)) ** 2


def snap(seed, volume=1.0, table=170.0):
    """A card put down firmly: its edge, its face a moment later, and the table under the felt."""
    edge = band(noise(0.06, seed), 1600, 7500) * fade(0.06, 0.0022)
    face = band(noise(0.08, seed + 1), 700, 3800) * fade(0.08, 0.006)
    thump = partials(table, 0.22, [(1, 1, 0.022), (1.83, 0.5, 0.014), (3.1, 0.25, 0.008)])
    return volume * mix((0, edge, 0.8), (0.007, face, 0.8), (0.006, thump, 0.75))


def room(signal, share=0.16, length=0.9, seed=11):
    """A small room with carpets: the highs die first."""
    tail = noise(length, seed) * fade(length, 0.11)
    tail = 0.7 * band(tail, 250, 2600) + 0.3 * band(tail, 2600, 7000) * fade(length, 0.06)
    tail[: int(0.008 * RATE)] = 0
    wet = fftconvolve(signal, tail / np.sqrt(np.sum(tail**2)))
    wet[: len(signal)] += signal / share
    return wet * share


def finish(signal, level):
    """No rumble, no silence at the end, no click at either end, and the wanted loudness below a safe peak."""
    padded = np.pad(signal, int(0.05 * RATE))
    signal = sosfiltfilt(butter(1, 35, "highpass", fs=RATE, output="sos"), padded)[int(0.05 * RATE) :]
    heard = np.flatnonzero(np.abs(signal) > np.abs(signal).max() * 0.002)
    signal = signal[: heard[-1] + 1]
    edge = int(0.0005 * RATE)
    signal[:edge] *= np.linspace(0, 1, edge)
    signal = fade_out(signal) * 10 ** ((level - loudness(signal)) / 20)
    ceiling = 0.89
    if np.abs(signal).max() > ceiling:  # round the peaks off instead of making the whole softer
        knee = 0.6
        over = np.maximum(np.abs(signal) - knee, 0)
        signal = np.sign(signal) * (
            np.minimum(np.abs(signal), knee) + (ceiling - knee) * np.tanh(over / (ceiling - knee))
        )
    return signal
