"""What the HUD tells the ear: `python3 sound/hud.py`.

They have to come through the player's own gunfire, so they are pitched where a shot is noise: a dry tick for a hit, a
ring for a head.
"""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import band, burst, clank, drive, fade, finish, mix, noise, room, seed, times, tone, write


def ring(pitch, fall, overtone=0.3):
    t = times(fall * 7)
    return fade(np.sin(2 * np.pi * pitch * t) + overtone * np.sin(2 * np.pi * pitch * 2.76 * t) * np.exp(-t / fall * 2), fall, 0.001)


def hit():
    return mix((0, 0.7, clank(2200, 7000, 0.005, 14, 0.1, 0.0001)), (0, 0.8, ring(1900, 0.014)), (0, 0.4, ring(950, 0.012)))


def headshot():
    bells = mix((0.06, 0.7, ring(1760, 0.09)), (0.14, 1, ring(2349, 0.18)))
    return mix((0, 1, bells), (0, 0.3, room(bells, 0.7, 7000, 3000)))


def heal():
    """The injector's hiss, and three notes up."""
    notes = mix(*((0.1 + 0.08 * k, 0.5, ring(pitch, 0.12, 0.1)) for k, pitch in enumerate((587, 740, 880))))
    return mix((0, 0.7, fade(band(noise(0.5), 3000, 9000), 0.09, 0.03)), (0, 1, notes))


def wound():
    """A blow on his own armour: heavier and longer than what he hears of anybody else's."""
    thud = drive(fade(tone(330, 120, 0.3, 0.025), 0.045), 5)
    return mix((0, 0.5, thud), (0, 1, burst({400: (1.2, 0.035), 800: (1.2, 0.028), 1600: (0.8, 0.015), 3200: (0.4, 0.008)})),
               (0.004, 0.35, clank(480, 2400, 0.04, 10)))


# What answers a shot waits for a frame's time: the shot's crack would hide it, and their peaks would add up.
for name, level, wait, make in (("hit", -18, 0.018, hit), ("wound-1", -12.5, 0.03, wound), ("wound-2", -12.5, 0.03, wound), ("headshot", -18, 0, headshot),
                                ("heal", -17, 0, heal)):
    seed(name)
    write("hud/" + name, mix((wait, 1, finish(make(), level, 0.55))))
