"""What the HUD tells the ear: `python3 sound/hud.py`.

They have to come through the player's own gunfire, so they are pitched where a shot is noise: a dry tick for a hit, a
ring for a head, a thud with a falling pair of notes for a kill.
"""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import RATE, band, burst, clank, drive, fade, finish, mix, noise, room, seed, times, tone, write


def ring(pitch, fall, overtone=0.3):
    t = times(fall * 7)
    return fade(np.sin(2 * np.pi * pitch * t) + overtone * np.sin(2 * np.pi * pitch * 2.76 * t) * np.exp(-t / fall * 2), fall, 0.001)


def hit():
    return mix((0, 0.7, clank(2200, 7000, 0.005, 14, 0.1, 0.0001)), (0, 0.8, ring(1900, 0.014)), (0, 0.4, ring(950, 0.012)))


def head():
    return mix((0, 0.6, clank(3000, 10000, 0.006, 14, 0.1, 0.0001)), (0, 0.8, ring(2960, 0.075)), (0, 0.4, ring(4435, 0.05)))


def kill():
    return mix((0, 1.0, fade(tone(260, 90, 0.3, 0.03), 0.05)), (0, 0.6, clank(900, 5000, 0.010, 16, 0.2)),
               (0, 0.6, ring(1175, 0.04)), (0.075, 0.75, ring(880, 0.09)))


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


def dry():
    """The magazine is spent: the bolt stays back, and its spring sings."""
    return mix((0, 1, clank(1400, 7000, 0.008, 16, 0.15, 0.0002)), (0.06, 0.8, clank(1100, 6000, 0.008, 16, 0.15, 0.0002)),
               (0.06, 0.35, ring(1480, 0.06, 0.6)))


def heartbeat():
    """One second, to be looped. A phone's speaker plays nothing of a real one: it gets a knock above 300 Hz."""
    def beat(pitch):
        low = np.tanh(2.5 * fade(tone(pitch * 1.7, pitch, 0.3, 0.03), 0.04, 0.008))
        knock = sum(fade(tone(pitch * k * 1.25, pitch * k, 0.3, 0.02), 0.032, 0.006) * loud for k, loud in ((5.5, 1), (7, 0.7), (9.3, 0.4)))
        return 0.6 * low + 0.7 * knock
    loop = np.zeros(RATE)
    both = mix((0.02, 1, beat(62)), (0.29, 0.7, beat(72)))
    loop[:len(both)] = both * 0.4 / np.abs(both).max()
    return loop


# What answers a shot waits for a frame's time: the shot's crack would hide it, and their peaks would add up.
for name, level, wait, make in (("hit", -18, 0.018, hit), ("head", -14, 0.018, head), ("kill", -14, 0.034, kill), ("dry", -18, 0.03, dry),
                                ("wound-1", -12.5, 0.03, wound), ("wound-2", -12.5, 0.03, wound), ("headshot", -18, 0, headshot),
                                ("heal", -17, 0, heal)):
    seed(name)
    write("hud/" + name, mix((wait, 1, finish(make(), level, 0.55))))
write("hud/heartbeat", heartbeat())
