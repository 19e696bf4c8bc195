"""Strings, bells, drums, wood and cards, made of noise and decaying waves. A sound is a numpy array at RATE."""

import numpy as np
from scipy.signal import butter, fftconvolve, sosfilt, sosfiltfilt

RATE = 44100
TONIC = 293.66  # D; music and effects share it, so that they never clash

# The seven steps of the modes in cents. The odd ones are the quarter tones.
SHUR = (0, 150, 300, 500, 700, 800, 1000)
HOMAYUN = (0, 150, 400, 500, 700, 800, 1000)
CHAHARGAH = (0, 150, 400, 500, 700, 850, 1100)
MAHUR = (0, 200, 400, 500, 700, 900, 1100)
ISFAHAN = (0, 200, 300, 500, 700, 800, 1100)
NAVA = (0, 200, 300, 500, 700, 850, 1000)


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
    signal = signal[before:]
    return signal / np.abs(signal).max()


def partials(frequency, length, parts):
    """Decaying sine waves; each part is (ratio, volume, half-life in seconds)."""
    at = time(length)
    return sum(
        volume * np.sin(2 * np.pi * frequency * ratio * at) * 0.5 ** (at / half) for ratio, volume, half in parts
    )


def santur(frequency, length=1.6, volume=1.0, seed=1):
    """Hammered: three strings a hair apart, the tap of the mallet and a wooden box."""
    strings = sum(
        string(frequency * detune, length, 2.6, seed + i, 0.12, 0.06) for i, detune in enumerate((0.9985, 1, 1.0013))
    )
    box = partials(190, length, [(1, 0.08, 0.025), (2.2, 0.07, 0.015)])
    mallet = band(noise(length, seed + 9), 1800, 6000) * fade(length, 0.002) * 0.25
    return volume * (strings / 3 + box + mallet)


def setar(frequency, length=1.2, volume=1.0, seed=1):
    """Plucked by the nail: two thin strings, bright and short."""
    strings = string(frequency, length, 1.5, seed, 0.07, 0.035) + 0.6 * string(
        frequency * 1.002, length, 1.3, seed + 1, 0.11, 0.05
    )
    return volume * 0.6 * strings


def bell(frequency, length=1.4, volume=1.0):
    parts = [(1, 1, 0.22), (2.01, 0.5, 0.15), (2.99, 0.3, 0.09), (4.18, 0.22, 0.05), (5.43, 0.16, 0.03)]
    return volume * 0.5 * partials(frequency, length, parts)


def ney(frequency, length, volume=1.0, seed=6):
    """A reed flute: few partials, breath around the tone, and a tremble that comes late."""
    at = time(length + 0.12)
    tremble = 0.005 * np.minimum(1, at / 0.7) ** 2 * np.sin(2 * np.pi * 4.8 * at)
    phase = 2 * np.pi * np.cumsum(frequency * (1 + tremble - 0.012 * np.exp(-at / 0.03))) / RATE
    tone = np.sin(phase) + 0.32 * np.sin(2 * phase) + 0.14 * np.sin(3 * phase)
    breath = band(noise(length + 0.12, seed), frequency * 0.8, min(frequency * 4, 9000)) * 0.16
    swell = np.minimum(1, at / 0.09) * np.minimum(1, (at[-1] - at) / 0.14) * (0.8 + 0.2 * np.sin(np.pi * at / at[-1]))
    return volume * 0.5 * (tone + breath) * swell


def kamancheh(frequency, length, volume=1.0, seed=7):
    """A spike fiddle: the bow wakes all partials, the small skin-covered body lets the middle ones through."""
    at = time(length + 0.15)
    tremble = 0.006 * np.minimum(1, at / 0.5) * np.sin(2 * np.pi * 5.4 * at)
    phase = 2 * np.pi * np.cumsum(frequency * (1 + tremble - 0.02 * np.exp(-at / 0.04))) / RATE
    highest = int(min(14, 9000 / frequency))
    tone = sum(np.sin(n * phase) / n**1.35 * (1.5 if n in (2, 3) else 1) for n in range(1, highest + 1))
    bow = band(noise(length + 0.15, seed), 1500, 6000) * 0.03
    swell = np.minimum(1, at / 0.07) * np.minimum(1, (at[-1] - at) / 0.16) * (0.75 + 0.25 * np.sin(np.pi * at / at[-1]))
    return volume * 0.42 * (tone + bow) * swell


def wood(frequency, volume=1.0, length=0.16):
    """A soft tap on a small block of wood."""
    parts = [(1, 1, 0.013), (2.57, 0.45, 0.007), (4.95, 0.2, 0.004)]
    tap = band(noise(length, int(frequency)), 900, 5000) * fade(length, 0.0012) * 0.5
    return volume * (partials(frequency, length, parts) + tap)


def tom(volume=1.0, frequency=92.0, length=0.5):
    """The deep beat in the middle of the drum's skin; its pitch sinks as it settles."""
    at = time(length)
    phase = 2 * np.pi * frequency * (at + 0.012 * (1 - np.exp(-at / 0.02)))
    skin = np.sin(phase) * 0.5 ** (at / 0.07) + 0.3 * np.sin(phase * 1.59) * 0.5 ** (at / 0.035)
    return volume * (skin + band(noise(length, 3), 200, 1200) * fade(length, 0.004) * 0.5)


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


def loudness(signal):
    """The loudest fifth of a second as the ear weighs it, in dB below full scale."""
    heard = sosfilt(butter(1, 350, "highpass", fs=RATE, output="sos"), signal)
    window = int(0.2 * RATE)
    energy = np.cumsum(np.pad(heard, window) ** 2)
    return 10 * np.log10((energy[window:] - energy[:-window]).max() / window + 1e-12)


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
