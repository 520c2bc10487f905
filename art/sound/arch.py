"""The fall of the customs' arch: `python3 sound/arch.py`. Its times are those of the clip in props/customs.py."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import band, clank, finish, grains, mix, room, seed, times, write


def thud(seconds):
    """Stone doesn't ring: a dull blow, and what breaks off."""
    t = times(seconds)
    blow = band(np.random.default_rng(len(t)).normal(size=len(t)), 60, 900) * np.exp(-7 * t / seconds)
    return mix((0, 1, blow / np.abs(blow).max()), (0.03, 0.45, grains(seconds, 120, 400, 3500)))


def fall():
    pieces = [(at, loud, thud(seconds)) for at, loud, seconds in ((0.7, 0.6, 0.6), (1.25, 0.9, 0.9), (1.6, 0.8, 0.8), (1.66, 1, 1.2))]
    car = clank(170, 2800, 0.12, 24)  # its roof
    dry = mix((0.1, 0.35, grains(1.4, 140, 300, 2500)), *pieces, (1.25, 0.6, car), (1.7, 0.3, grains(2, 90, 600, 5000)))
    return mix((0, 1, dry), (0, 0.3, room(dry, 1.2)))


seed("arch-fall")
write("arch-fall", finish(fall(), -13))
