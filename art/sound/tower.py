"""The watchtower's fall: `python3 sound/tower.py`. Its times are those of the clip in props/outpost.py."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import RATE, band, clank, finish, grains, mix, room, seed, times, write

STRIKE = 2.2


def groan():
    """Steel that gives way slips in jerks, ever faster, and each jerk makes the whole frame ring."""
    t = times(STRIKE)
    jerks = np.diff(np.floor(np.cumsum(22 + 95 * (t / STRIKE) ** 2 + 9 * np.sin(9 * t)) / RATE), prepend=0)
    sound = np.convolve(jerks * (0.3 + t / STRIKE), clank(240, 1500, 0.035, 12))
    return band(sound / np.abs(sound).max(), 180, 2600)


def fall():
    bolts = [(at, 0.3, clank(900, 5000, 0.05)) for at in (0.5, 1.05, 1.3, 1.62, 1.8)]
    pieces = [(STRIKE + at, loud, clank(low, 3500, 0.2, 30)) for at, loud, low in
              ((0, 1, 120), (0.12, 0.6, 200), (0.5, 0.3, 300), (1.0, 0.8, 110), (1.35, 0.3, 260), (1.6, 0.55, 330))]
    dry = mix((0.15, 0.6, groan()), *bolts, *pieces, (STRIKE, 0.5, grains(2, 160, 500, 5000)))
    return mix((0, 1, dry), (0, 0.3, room(dry, 1.4)))


seed("tower-fall")
write("tower-fall", finish(fall(), -13))
