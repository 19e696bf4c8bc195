"""The game's short sounds by name, as arrays. A list of sounds becomes numbered files: notif-1, notif-2 ... All have the
same loudness, or each its own."""

import numpy as np
from synth import (
    CHAHARGAH,
    HOMAYUN,
    RATE,
    SHUR,
    bak,
    band,
    bell,
    fade,
    fade_out,
    mix,
    noise,
    partials,
    pitch,
    rings,
    room,
    santur,
    setar,
    slide,
    snap,
    string,
    time,
    tom,
    wood,
)

REWARD = CHAHARGAH  # bright: wins, gifts, new levels
CALM = SHUR  # turns, messages, refusals


def phrase(instrument, mode, notes, pace=0.1, length=1.3, seed=20):
    """Notes one after another, one every `pace` seconds; None is a rest and a tuple sounds together. A hand damps each
    note once the next one has begun, since neighbouring steps would rub."""
    parts, begin_next = [], None
    for i, note in reversed(list(enumerate(notes))):
        if note is None:
            continue
        for j, step in enumerate(note if isinstance(note, tuple) else (note,)):
            sound = instrument(pitch(mode, step), length, seed=seed + 3 * i + j)
            if begin_next is not None:
                sound = sound[: int((begin_next - i * pace + 0.18) * RATE)]
            parts.append((i * pace + j * 0.012, sound))
        begin_next = i * pace
    return mix(*parts)


def sinking(sound, half_life):
    """Dies away, so that a chord at its end isn't louder than the notes before."""
    return sound * 0.5 ** (np.arange(len(sound)) / RATE / half_life)


def together(*parts):
    return room(mix(*parts))


def bells(mode, steps, pace=0.07, length=1.0):
    return mix(*((i * pace, bell(pitch(mode, step), length)) for i, step in enumerate(steps)))


def tremolo(step, length, mode=REWARD, pace=0.062):
    """A long note as the santur plays it: many light strokes that swell."""
    count = int(length / pace)
    return mix(*((i * pace, santur(pitch(mode, step), 0.9, 0.35 + 0.4 * i / count, 40 + i)) for i in range(count)))


def coin(seed, volume=1.0):
    high = 2350 * (1 + 0.06 * (seed % 5))
    parts = [(1, 1, 0.05), (1.51, 0.7, 0.035), (2.43, 0.45, 0.02), (3.3, 0.25, 0.012)]
    return volume * mix(
        (0, partials(high, 0.4, parts), 0.45), (0.001, band(noise(0.03, seed), 3000, 9000) * fade(0.03, 0.001), 0.3)
    )


def pop(start, end, length=0.11):
    """A bubble: a round tone that slips upwards."""
    at = time(length)
    frequency = start * (end / start) ** (at / length)
    return np.sin(2 * np.pi * np.cumsum(frequency) / RATE) * np.sin(np.pi * at / length) ** 0.6 * 0.5 ** (at / 0.05)


def card_laid(seed, table=170.0, force=0.4):
    """A card that comes to rest on felt: little edge, a slow face, and the dull thump of a padded table, which has no
    tone. With more force (up to 1) the edge is sharper, the face faster, and the thump grows most."""
    edge = band(noise(0.06, seed), 1400, 4300 + 3000 * force) * fade(0.06, 0.004)
    face = band(noise(0.12, seed + 1), 500, 1800 + 2000 * force) * fade(0.12, 0.018 - 0.01 * force)
    thump = band(noise(0.2, seed + 3), table * 0.6, table * 3) * fade(0.2, 0.018) * np.minimum(1, time(0.2) / 0.003)
    thud = (5 + 10 * force) / np.sqrt(np.sum(thump**2))
    return mix((0, edge, 0.14 + 0.4 * force), (0.003, face, 0.75), (0.002, thump, thud))


def card_played(i, force=0.4):
    """It leaves the hand and lands as long after as in the picture (CardTableView::PlayCardSound). The more force, the
    shorter and brighter is the way."""
    table = 154 + 28 * (5 * i % 12) / 11
    way = slide(0.21 - 0.07 * force, 900 + 400 * force, 2600 + 1200 * force, 100 + i, 0.8)
    return mix((0.07 * force, way, 0.22 + 0.2 * force), (0.2, card_laid(110 + 8 * i, table, force)))


def card_turned(i):
    return mix((0, slide(0.07, 1200, 3200, 170 + i, 0.7), 0.35), (0.05, card_laid(180 + 7 * i, 190 + 14 * i), 0.7))


def card_dealt(i):
    return mix((0, slide(0.13, 900 + 90 * i, 4200, 150 + i, 0.55), 0.9), (0.1, snap(160 + 5 * i, 0.38, 190 + 9 * i)))


def trick_taken(i):
    sweep = [(0.045 * k, slide(0.17, 700 + 130 * k, 3300, 200 + 10 * i + k, 0.5), 0.6) for k in range(4)]
    return mix(*sweep, (0.27, snap(240 + i, 0.5, 150 + 12 * i)), (0.335, snap(250 + i, 0.3, 200)))


def hakem_drawn(i):
    return mix((0, card_played(i)), (0.2, setar(pitch(CALM, (0, 2, 4)[i]), 0.9, 0.5, 60 + i)))


def trump_struck(i):
    """The blow under a trump, on another low string each time. The game plays it louder for an ace."""
    return together(
        (0, tom(0.9, (78, 84, 73)[i])),
        (0.004, card_laid(92 + 4 * i), 0.9),
        (0, rings(0.5, 93 + 4 * i, 0.5)),
        (0.01, santur(pitch(CALM, (-7, -3, -10)[i]), 1.2, 0.6, 1 + i)),
    )


def riffle():
    """Two halves of a pack that fall into each other, then the bridge closes."""
    edge = [band(noise(0.04, 300 + k), 900, 5200) * fade(0.04, 0.004) for k in range(28)]
    flicks = [(0.5 * (k / 28) ** 0.85, flick, 0.5 + 0.3 * (k % 3 == 0)) for k, flick in enumerate(edge)]
    return mix(*flicks, (0.5, slide(0.16, 2600, 900, 330, 0.3), 0.5), (0.62, snap(340, 0.8)))


def dice_rolled(i):
    """A die of bone on a wooden board: it lands on an edge or a corner, never twice alike, and comes to rest."""
    chance, at, gap, knocks = np.random.default_rng(411 + i), 0.0, 0.13, []
    for k in range(10):
        loud = 0.86**k * chance.uniform(0.7, 1.15)
        colour, hit = chance.uniform(900, 2400), noise(0.1, 630 + 20 * i + k)
        corner = band(hit, colour, colour * 2.5) * fade(0.1, 0.005) + wood(colour, 0.15, 0.1)
        board = band(hit, 180, 900) * fade(0.1, 0.012)
        knocks += [(at, corner, loud), (at + 0.001, board, loud * chance.uniform(0.8, 1.4))]
        at, gap = at + gap * chance.uniform(0.7, 1.3), gap * 0.8
    return mix(*knocks)


def string_touched(step, seed):
    """A fingertip on the setar's low string, and on the wood below. It is heard with every fourth card, so it is short
    and has hardly a tone."""
    note = string(pitch(CALM, step), 0.28, 0.9, seed, 0.11, 0.06) * fade(0.28, 0.09)
    return mix((0, wood(500, 1, 0.1), 0.5), (0.004, note))


def shimmer(steps, mode=REWARD):
    return room(mix((0, bells(mode, steps, 0.045)), (0, rings(0.25, 71, 0.5))), 0.3)


def knocks(times, frequency):
    """Knuckles on the table: how a bidder passes."""
    return mix(
        *((at, mix((0, wood(frequency, 0.8)), (0, partials(frequency * 0.45, 0.2, [(1, 0.9, 0.02)])))) for at in times)
    )


def roll(count, length):
    """A drum roll that swells."""
    return mix(
        *((length * k / count, bak(0.25 + 0.6 * k / count, 80 + k)) for k in range(count)),
        (length, tom(1.1)),
        (length, rings(0.5))
    )


# Loudness in dB: what comes with every tap is soft, what marks an event is louder. What comes with others (a new level,
# its gift and the coins in it) is softer than what stands alone.
TAP, CARD, TALK, EVENT = -27, -22, -23, -20

# How hard each of the played cards lands, from softly laid to thrown. Only a few are much louder than the others.
FORCES = np.linspace(0, 1, 12)

EFFECTS = {
    # Cards
    "cardPlaySounds": (
        CARD - 6.5 + 5 * FORCES**1.75,
        lambda: [fade_out(room(card_played(i, force), 0.12)[: int(0.72 * RATE)], 0.24) for i, force in enumerate(FORCES)],
    ),
    "cardTurnSounds": (CARD - 5, lambda: [card_turned(i) for i in range(3)]),
    "cardStartSounds": (CARD - 7, lambda: [card_dealt(i) for i in range(4)]),
    "hokmSounds": (CARD - 2, lambda: [room(hakem_drawn(i)) for i in range(3)]),
    "takeCardsSounds": (CARD - 2, lambda: [trick_taken(i) for i in range(3)]),
    "riffle": (CARD - 3, riffle),
    "breaking": (EVENT - 6.5, lambda: [trump_struck(i) for i in range(3)]),
    "zing": (
        CARD - 4,
        lambda: mix((0, slide(0.1, 1600, 6000, 94, 0.6), 0.7), (0.04, bell(pitch(REWARD, 14), 0.35, 0.25))),
    ),
    "hokmChoice": (EVENT - 1, lambda: together((0, snap(95)), (0.03, phrase(santur, CALM, [0, 4, 7], 0.085)))),
    "uhakem": (
        EVENT - 1.5,
        lambda: together(
            (0, tom(0.9)),
            (0, phrase(santur, REWARD, [4, 5, 6], 0.09)),
            (0.27, tremolo(7, 0.5)),
            (0.27, tom(0.7)),
            (0.3, rings(0.4)),
            (0.8, santur(pitch(REWARD, 7), 1.4)),
        ),
    ),
    "magic": (EVENT - 3, lambda: shimmer([7, 9, 11, 14, 11, 16])),
    "shelemPassAudioClips": (
        TALK - 2,
        lambda: [knocks(times, f) for times, f in (((0, 0.13), 330), ((0, 0.1), 370), ((0, 0.15), 300))],
    ),
    "shelemObligateAudioClips": (  # the auction climbs a step with each bid
        TALK - 2,
        lambda: [together((0, knocks((0,), 280)), (0.02, setar(pitch(CALM, step), 0.9, 0.7))) for step in range(8)],
    ),
    "directionChanged": (  # there and back
        TALK - 2,
        lambda: mix(
            (0, slide(0.2, 700, 3400, 61, 0.7), 0.8), (0.16, slide(0.24, 3400, 600, 62, 0.3), 0.8), (0.2, wood(700, 0.3))
        ),
    ),
    "seatSkipped": (  # a hop over the player whose turn is left out
        TALK - 2,
        lambda: mix((0, wood(560, 0.8)), (0.03, pop(330, 620, 0.14), 0.5), (0.17, wood(420))),
    ),
    # Buttons, panels and refusals
    "buttonClick": (TAP, lambda: wood(640)),
    "buttonClickDown": (TAP - 1, lambda: wood(520)),
    "buttonClickUp": (TAP - 1, lambda: wood(780)),
    "back": (TAP, lambda: mix((0, wood(600, 0.8)), (0.055, wood(430)))),
    "snap": (TAP - 3, lambda: mix((0, wood(1080, 0.6, 0.08)), (0, slide(0.05, 1200, 2400, 96), 0.3))),
    "selectItem": (TAP + 2, lambda: together((0, wood(700)), (0.01, setar(pitch(CALM, 7), 0.7, 0.7)))),
    "dontPlay": (
        TALK,
        lambda: mix(
            (0, wood(300)),
            (0.1, wood(250)),
            (0, setar(pitch(CALM, -6), 0.35, 0.6)),
            (0.1, setar(pitch(CALM, -7), 0.45, 0.7, 3)),
        ),
    ),
    "vipError": (
        TALK,
        lambda: together((0, bell(pitch(CALM, 1), 0.5)), (0.14, bell(pitch(CALM, 0), 0.8)), (0.14, wood(260))),
    ),
    # Turns, scores and rewards
    "uTurn": (CARD - 8, lambda: [string_touched(step, 20 + 3 * i) for i, step in enumerate((0, -3, 0))]),
    "timerAlarm": (
        TALK,
        lambda: mix(
            *(
                (0.25 * k, mix((0, wood(900 if k % 2 else 1150)), (0, bell(pitch(CALM, 7 + k // 4), 0.22, 0.35))))
                for k in range(12)
            )
        ),
    ),
    "scoreUp": (EVENT - 2, lambda: room(phrase(santur, REWARD, [7, 8, 9], 0.075, 1.0))),
    "exp": (TAP + 1, lambda: bells(REWARD, [11, 14], 0.05, 0.4)),
    "lvlUp": (
        EVENT - 2.5,
        lambda: together(
            (0, phrase(santur, REWARD, [7, 8, 9, 11, 12, 13], 0.085)),
            (0.5, tremolo(14, 0.65)),
            (0.5, tom(1)),
            (0.75, tom(0.7)),
            (1.15, santur(pitch(REWARD, 14), 1.5)),
            (1.15, santur(pitch(REWARD, 7), 1.5, 0.8)),
            (1.15, tom(1.1)),
            (1.15, rings(0.6, 72, 0.5)),
        ),
    ),
    "changeBorder": (EVENT - 2, lambda: shimmer([0, 2, 4, 7, 9, 11, 14, 16, 18, 21])),
    "winGame": (
        EVENT - 1,
        lambda: together(
            (0, roll(9, 0.42)),
            (
                0.42,
                phrase(santur, REWARD, [(0, 7), None, 8, 9, None, (4, 11), 9, None, 11, 12, 13, (7, 14)], 0.115, 1.7),
            ),
            (0.88, tom(0.8)),
            (1.0, bak(0.6)),
            (1.34, tom(0.8)),
            (1.685, tom(1.1)),
            (1.685, rings(0.6, 73, 0.6)),
        ),
    ),
    "loseGame": (
        EVENT - 2,
        lambda: room(sinking(phrase(setar, HOMAYUN, [4, None, 3, 2, None, 1, None, (0, -7)], 0.15, 1.6), 0.75), 0.25),
    ),
    "achievementDone": (
        EVENT,
        lambda: together(
            (0, phrase(santur, REWARD, [4, 7, (7, 11)], 0.12)), (0.24, rings(0.5, 74, 0.5)), (0.24, tom(0.8))
        ),
    ),
    "match": (EVENT - 2, lambda: together((0, bells(REWARD, [7, 11], 0.09)), (0.09, santur(pitch(REWARD, 4), 1)))),
    "collect": (EVENT - 3, lambda: room(phrase(santur, REWARD, [4, 5, 6, 7], 0.065, 1.1))),
    "collectCoin": (TAP, lambda: coin(3)),
    "collectCoins": (
        TALK - 3,
        lambda: mix(*((0.055 * k + 0.012 * (k * 7 % 3), coin(k, 0.6 + 0.4 * (k % 2))) for k in range(9))),
    ),
    "buyItem": (
        EVENT - 2,
        lambda: together((0, coin(1)), (0.08, coin(4)), (0.14, phrase(santur, REWARD, [4, 7], 0.09))),
    ),
    # Doors: the menu, a table, the guests of honour
    "mainMenu": (
        EVENT - 3,
        lambda: room(phrase(santur, HOMAYUN, [-7, -3, 0, 2, 4, 7, None, (4, 11)], 0.105, 1.8), 0.25),
    ),
    "startGame": (
        EVENT - 2,
        lambda: together((0, roll(7, 0.36)), (0.36, phrase(santur, CALM, [(-7, 0), 4, (0, 7)], 0.14, 1.4))),
    ),
    "vipEnter": (
        EVENT - 0.7,
        lambda: room(
            mix(
                (0, tom(1, 80)),
                (0.05, phrase(santur, REWARD, [0, 1, 2, 4, 5, 6, 7], 0.07, 1.6)),
                (0.5, bells(REWARD, [7, 11, 14], 0.1, 1.4), 0.4),
                (0.5, tom(0.8, 80)),
                (0.5, rings(0.5, 75, 0.6)),
            ),
            0.3,
        ),
    ),
    # The wheel of luck
    "spin": (TAP - 3, lambda: wood(1000, 1, 0.1)),  # one peg, for each field that passes
    "goldenSpin": (
        EVENT - 1,
        lambda: mix((0, shimmer([0, 2, 4, 7, 9, 11, 14])), (0.45, shimmer([4, 7, 9, 11, 14, 16, 18]))),
    ),
    "spinWheelEnter": (
        EVENT - 2,
        lambda: together((0, slide(0.5, 500, 3800, 99, 0.8), 0.6), (0.35, bells(REWARD, [4, 7, 11], 0.07))),
    ),
    # People: notices of five kinds (game, gift, plain, invitation, birthday), chat and faces
    "notif": (
        TALK,
        lambda: [
            room(sound)
            for sound in (
                phrase(santur, CALM, [0, 4, 7, 4], 0.1),
                mix((0, shimmer([4, 7, 11, 14])), (0.02, coin(2, 0.5))),
                bells(CALM, [7, 4], 0.12),
                phrase(setar, CALM, [4, 4, 7], 0.12),
                phrase(santur, REWARD, [4, 4, 5, 4, 7, 6], 0.15),
            )
        ],
    ),
    "friendPrivateChatReceived": (
        TALK - 2,
        lambda: together(
            (0, pop(420, 700), 0.5), (0.08, setar(pitch(CALM, 2), 0.9, 0.8, 30)), (0.2, setar(pitch(CALM, 4), 0.9, 0.6, 33))
        ),
    ),
    "bubble": (TAP, lambda: pop(420, 900)),
    "emojiVisitors": (TAP + 2, lambda: mix((0, pop(380, 760)), (0.08, pop(520, 1100)), (0.15, pop(700, 1500)))),
    # Ludo and the city
    "ludoDiceRollClips": (CARD - 3, lambda: [dice_rolled(i) for i in range(3)]),
    "diceSixRollClip": (
        EVENT - 1,
        lambda: together((0, wood(900)), (0.02, phrase(santur, REWARD, [4, 7, 11], 0.07, 1.1)), (0.16, rings(0.4))),
    ),
    "autoDiceAudioClip": (TALK - 1, lambda: mix(*((0.05 * k, wood(760 + 90 * k, 0.6)) for k in range(5)))),
    "noMoveAudioClip": (
        TALK,
        lambda: together((0, setar(pitch(CALM, 2), 0.5)), (0.14, setar(pitch(CALM, 0), 0.8)), (0.14, wood(240))),
    ),
    "nutClickClip": (TAP, lambda: mix((0, wood(860)), (0, pop(600, 900, 0.06), 0.4))),
    "nutMoveAudioClips": (
        TAP + 1,
        lambda: [mix((0, wood(f)), (0, partials(f * 0.42, 0.15, [(1, 0.7, 0.016)]))) for f in (560, 610, 660, 590)],
    ),
    "nutMoveWinPlaceAudioClips": (
        TALK,
        lambda: [together((0, wood(700)), (0.01, santur(pitch(REWARD, step), 1.0))) for step in (4, 7, 9, 11)],
    ),
    "nutHitAudioClip": (
        EVENT - 2,
        lambda: mix((0, tom(1, 120, 0.3)), (0, wood(420, 1.2)), (0, bak(0.8)), (0.06, pop(1300, 330, 0.3), 0.5)),
    ),
    "happyNutClip": (TALK, lambda: room(phrase(setar, REWARD, [7, 9, 11, 9, 14], 0.09, 0.7))),
    "endGameClip": (
        EVENT,
        lambda: together(
            (0, phrase(santur, REWARD, [7, 11, 10, 9, 8, (0, 7)], 0.14, 1.7)),
            (0, tom(0.9)),
            (0.42, bak(0.6)),
            (0.7, tom(1.1)),
            (0.7, rings(0.6, 76, 0.5)),
        ),
    ),
    "dicePress": (
        TAP + 2,
        lambda: mix((0, wood(380)), (0, partials(150, 0.2, [(1, 0.8, 0.025)])), (0.07, wood(950, 0.4))),
    ),
    "losingLightClip": (
        TALK,
        lambda: together((0, bells(HOMAYUN, [9, 7, 4, 1], 0.1, 0.8)), (0.4, slide(0.35, 2200, 300, 77, 0.15), 0.4)),
    ),
}
