"""What a deal sounds like: `python3 sound/shop.py`. Coins and the till's bell; a ratchet and rising notes; a buckle; a wheel."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import clank, fade, finish, mix, room, seed, times, write


def bell(pitch, fall):
    t = times(fall * 7)
    return fade(np.sin(2 * np.pi * pitch * t) + 0.3 * np.sin(2 * np.pi * pitch * 2.76 * t) * np.exp(-t / fall * 2), fall, 0.001)


def buy():
    coins = [(at, 0.5, clank(3200, 9000, 0.028, 6, 0.2)) for at in (0.02, 0.07, 0.1, 0.16, 0.19)]
    bells = mix((0.16, 0.7, bell(1568, 0.1)), (0.25, 1, bell(2093, 0.2)))
    return mix((0, 0.8, clank(400, 2200, 0.02)), *coins, (0, 0.8, bells), (0, 0.2, room(bells, 0.6, 7000, 3000)))


def upgrade():
    ratchet = [(0.045 * k, 0.7, clank(900 + 150 * k, 5000, 0.008)) for k in range(4)]
    notes = mix(*((0.18 + 0.07 * k, 0.6, bell(pitch, 0.09 + 0.04 * k)) for k, pitch in enumerate((784, 1047, 1568))))
    return mix(*ratchet, (0, 0.9, notes), (0, 0.2, room(notes, 0.6, 7000, 3000)))


def equip():
    return mix((0, 0.6, clank(700, 4200, 0.012)), (0.09, 1, clank(380, 3200, 0.024)))


def wheel():
    """The pegs of the daily wheel: six turns that come to rest after four seconds."""
    pegs = 6.5 * 8
    return mix(*((4 * (1 - (1 - k / pegs) ** (1 / 3)), 1, clank(1100, 6000, 0.01)) for k in range(round(pegs))))


for make, level in (buy, -17), (upgrade, -17), (equip, -20), (wheel, -20):
    seed(make.__name__)
    write("shop/" + make.__name__, finish(make(), level, 0.6))
