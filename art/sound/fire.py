"""The flame weapons and the injector: `python3 sound/fire.py`."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import RATE, YARD, band, blast, burst, clank, drive, fade, finish, grains, mix, noise, room, seed, times, write


def jet():
    """Two seconds that loop: a roar that flutters, a hiss, and crackling."""
    flutter = 1 + .3 * np.sin(2 * np.pi * 13 * times(2.3)) + .2 * np.sin(2 * np.pi * 7.5 * times(2.3))
    roar = drive(band(noise(2.3), 220, 1100) * flutter, 1.5) + .22 * band(noise(2.3), 1500, 6000)
    roar = mix((0, 1, roar), (0, .5, grains(2.2, 120, 1200, 5000, 1)))
    loop, seam = roar[:2 * RATE].copy(), np.linspace(0, 1, RATE // 4)
    loop[:len(seam)] = loop[:len(seam)] * np.sqrt(seam) + roar[2 * RATE:2 * RATE + len(seam)] * np.sqrt(1 - seam)
    return loop


def burning_shot():
    """A shotgun's thud, the fire's breath, and sparks that sizzle."""
    dry = drive(mix((0, 1, blast(.0008)), (0, 1, burst({120: (1, .07), 350: (1.2, .06), 1100: (.8, .035), 4000: (.5, .02)}))), 2.4)
    return mix((0, 1, dry), (0, 1, room(dry, .9, 4000, 700, YARD, .35)), (.02, 1.1, fade(band(noise(.9), 300, 1600), .16, .04)),
               (.08, .3, grains(.7, 90, 2500, 9000)))


def inject():
    """The spring snaps as the needle goes in, and the gas hisses."""
    return mix((0, .3, clank(2400, 9000, .006)), (.38, 1, clank(900, 6000, .012)), (.41, .9, fade(band(noise(.7), 2500, 8000), .2, .02)))


for key, level, make in (("flames/jet", -15, jet), ("flames/shot-1", -12.5, burning_shot), ("flames/shot-2", -12.5, burning_shot),
                         ("moments/inject", -17, inject)):
    seed(key)
    write(key, finish(make(), level, .66))
