"""A voice for each weapon of the shop, and what its reload sounds like: `python3 sound/arms.py [arms/boar-1 ...]`.

The first rifle, pistol and shotgun stand in effects.py. Guns that fire fast are quieter by the shot, and heavy ones get
their weight from length, so that all are about as loud in a fight.
"""
import os
import sys
from functools import partial

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import YARD, band, blast, burst, clank, drive, fade, finish, grains, mix, noise, room, scrape, seed, tone, write

HILLS = (*YARD, (0.21, 0.16), (0.38, 0.13), (0.64, 0.09), (0.95, 0.05))


def shot(body, fall, crack, thump, tail, action=(), echoes=YARD, pressed=1.9):
    """body: the pitch around which the gas burns, and `fall` for how long; crack, thump: how much above and below it
    tail: seconds of the place's answer; action: (moment, loudness, lowest pitch) of the metal that moves
    """
    bands = {pitch: (0.15 + 1.1 * np.exp(-(np.log2(pitch / body) / 2) ** 2), fall * (body / pitch) ** 0.38)
             for pitch in (80, 160, 320, 640, 1280, 2560, 5120, 10000)}
    snap = mix((0, 1.6, blast(0.3 / body)), (0, 1.5, burst({2500: (0.9, 0.005), 5000: (1.1, 0.004), 11000: (0.8, 0.003)})))
    low = fade(tone(body * 0.4, 45 + body * 0.06, fall * 8, fall * 0.45), fall)
    dry = drive(mix((0, crack, snap), (0.0003, 1, burst(bands)), (0.001, thump, low)), pressed)
    return mix((0, 1, dry), (0, 1, room(dry, tail, 3000 + body * 3, 600 + body * 0.4, echoes, 0.25 + tail * 0.13)),
               *((moment, loud, clank(pitch, pitch * 4.5, 0.012)) for moment, loud, pitch in action))


def launch():
    """The charge's thud, and the motor that tears away."""
    motor = fade(band(noise(1.3), 500, 5000), 0.22, 0.05) + fade(band(noise(1.3), 250, 1100), 0.4, 0.12)
    return mix((0, 1, shot(300, 0.07, 0.4, 0.9, 1.2)), (0.03, 1.5, motor), (0.01, 0.15, clank(260, 1400, 0.09)))


def knock(low, fall=0.014, weight=0.5):
    return mix((0, 1, clank(low, low * 9, fall, 22, 0.25, 0.0002)), (0, weight, burst({low * 0.35: (1, fall * 1.1)})))


def shell_in():
    return mix((0, 0.3, scrape(0.05, 900, 3200)), (0.04, 1, knock(420, 0.010, 0.7)), (0.07, 0.4, clank(1900, 7000, 0.008)))


def heavy_out():
    return mix((0, 0.7, knock(700)), (0.03, 0.3, scrape(0.16, 600, 2800)), (0.2, 0.9, knock(330, 0.022)))


def heavy_in():
    return mix((0, 0.5, knock(480)), (0.09, 1, knock(300, 0.026, 0.9)), (0.1, 0.2, grains(0.15, 20, 1200, 3500)))


def lid():
    return mix((0, 1, knock(260, 0.04, 1)), (0.004, 0.6, clank(1500, 7000, 0.02)), (0.03, 0.3, grains(0.22, 40, 1800, 6000)))


def belt():
    return mix((0, 0.8, heavy_in()), (0.25, 0.9, grains(0.4, 70, 1800, 6500, 0.5)), (0.45, 0.4, knock(1100)))


def slap():
    return mix((0, 0.8, burst({500: (1, 0.010), 1400: (0.8, 0.007)})), (0.035, 1, knock(900, 0.018)))


def catch():
    return mix((0, 0.4, clank(2400, 9000, 0.006)), (0.04, 1, knock(1150, 0.012, 0.3)))


def winding():
    return mix(*((0.045 * i + 0.1 * (i // 4), 0.6 + 0.05 * i, clank(1200 + 60 * i, 6500, 0.006)) for i in range(8)))


def cases_out():
    return mix((0, 0.7, knock(1300)), *((0.3 + 0.037 * i * (1 + i % 3 * 0.3), 0.3, clank(3000, 12000, 0.03, 8)) for i in range(6)))


def cylinder_shut():
    return mix((0, 1, knock(950, 0.02, 0.3)), *((0.05 + 0.022 * i * (1 + i * 0.09), 0.3, clank(2600, 9000, 0.004)) for i in range(9)))


def rocket_in():
    return mix((0, 0.5, clank(380, 2400, 0.03)), (0.02, 0.4, scrape(0.2, 350, 1800)), (0.2, 1, knock(240, 0.05, 1)))


def bolt_action(low):
    """Up, back, ahead, down."""
    return mix((0, 0.5, knock(low * 1.5)), (0.07, 0.3, scrape(0.12, low * 1.6, low * 6)), (0.19, 0.8, knock(low)),
               (0.34, 0.3, scrape(0.1, low * 2, low * 7)), (0.44, 1, knock(low * 0.8, 0.02)), (0.53, 0.6, knock(low * 1.3)))


SHOTS = {  # loudness, and how it is made
    "swift": (-11.5, partial(shot, 1000, 0.016, 0.6, 0.3, 0.45, ((0.028, 0.22, 2400), (0.05, 0.16, 1700)))),
    "boar": (-10.5, partial(shot, 400, 0.040, 0.9, 0.7, 0.9, ((0.046, 0.2, 950), (0.082, 0.16, 700)), pressed=2.5)),
    "corvus": (-11.5, partial(shot, 1400, 0.016, 1.5, 0.45, 0.7, ((0.035, 0.08, 2800),))),
    "mongoose": (-14, partial(shot, 650, 0.011, 0.08, 0.5, 0.22, ((0.004, 0.5, 2100), (0.03, 0.4, 3000)), pressed=1.1)),
    "ox": (-11.5, partial(shot, 300, 0.048, 0.8, 0.9, 1.0, ((0.03, 0.18, 600), (0.055, 0.12, 3600)), pressed=2.8)),
    "bishop": (-11, partial(shot, 520, 0.052, 1.3, 0.8, 1.3, ((0.002, 0.12, 1500), (0.36, 0.05, 2600)), HILLS, 2.6)),
    "hornet": (-13.5, partial(shot, 1700, 0.010, 0.7, 0.2, 0.35, ((0.022, 0.25, 3100),))),
    "drummer": (-13, partial(shot, 460, 0.042, 0.6, 0.7, 0.7, ((0.11, 0.16, 800), (0.17, 0.2, 1250)), pressed=2.3)),
    "gemini": (-12.5, partial(shot, 290, 0.075, 1.1, 0.9, 1.1, ((0.003, 0.14, 500),), pressed=2.7)),
    "longbow": (-11, partial(shot, 620, 0.048, 1.6, 0.6, 2.0, (), HILLS, 2.4)),
    "harrier": (-11.5, partial(shot, 950, 0.030, 1.7, 0.5, 1.4, ((0.05, 0.16, 1300), (0.10, 0.2, 900)), HILLS)),
    "anvil": (-10.5, partial(shot, 260, 0.10, 1.4, 1.0, 2.6, ((0.002, 0.2, 350),), HILLS, 3.2))}
SOUNDS = {f"arms/{name}-{take}": made for name, made in SHOTS.items() for take in (1, 2)} | {
    "arms/launch": (-11, launch), "arms/bolt-action": (-21, partial(bolt_action, 750)),
    "arms/bolt-heavy": (-20, partial(bolt_action, 420))} | {
    "reload/" + make.__name__.replace("_", "-"): (-21.5, make)
    for make in (shell_in, heavy_out, heavy_in, lid, belt, slap, catch, winding, cases_out, cylinder_shut, rocket_in)}

for name in sys.argv[1:] or SOUNDS:
    seed(name)
    loudness, make = SOUNDS[name]
    write(name, finish(make(), loudness, 0.66), quality=3)
