"""The trains: `python3 sound/rail.py [NAME ...]`, all of them without a name."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import RATE, band, burst, clank, drive, finish, loudness, mix, noise, room, seed, times, write

HILLS = ((0.09, 0.2), (0.21, 0.14), (0.38, 0.1))  # echoes


def looped(sound, seconds):
    """What reaches beyond the loop's end is laid over its beginning."""
    count = round(seconds * RATE)
    result = np.zeros(count)
    for start in range(0, len(sound), count):
        piece = sound[start:start + count]
        result[:len(piece)] += piece
    return result


def steady(seconds, low, high):
    """Noise between two frequencies whose end runs into its beginning."""
    once = noise(seconds)
    sound = band(np.tile(once, 2), low, high)[len(once):]
    return sound / sound.std()


def rolling():
    """Wheels on jointed rails, a wagon in 0.8 s: two knocks and their answer over the rumble."""
    seconds, knocks = 6.4, []
    for wagon in range(8):
        for start, loud in ((0, 1), (0.13, 0.8), (0.36, 0.45), (0.49, 0.38)):
            knock = mix((0, 1, clank(260, 2600, 0.035, 20, 0.5, 0.0008)), (0, 1.3, burst({110: (1, 0.04), 330: (0.9, 0.03), 800: (0.5, 0.015)})))
            knocks.append((wagon * 0.8 + start + synth.chance.uniform(0, 0.008), loud * synth.chance.uniform(0.8, 1), knock))
    swell = 1 + 0.2 * np.sin(2 * np.pi * times(seconds) * 3 / seconds)
    return looped(mix(*knocks), seconds) + (0.12 * steady(seconds, 60, 260) + 0.085 * steady(seconds, 300, 900)) * swell + \
        0.025 * steady(seconds, 1200, 4500)


def engine():
    """A big diesel that idles: twelve strokes a second."""
    strokes = [(i / 12, (1, 0.7, 0.85)[i % 3], burst({90: (1, 0.03), 190: (1, 0.025), 400: (0.9, 0.018), 900: (0.4, 0.01), 2200: (0.15, 0.005)}))
               for i in range(36)]
    return looped(mix(*strokes), 3) + 0.03 * steady(3, 300, 1400)


def coupling():
    """A chain that comes taut, and the wagon that rings with it."""
    dry = mix((0, 0.35, clank(900, 5200, 0.02)), (0.035, 0.4, clank(700, 4800, 0.02)), (0.08, 1, clank(210, 3400, 0.13, 30, 0.45)),
              (0.08, 1.2, burst({90: (1, 0.07), 200: (0.9, 0.05), 450: (0.7, 0.03)})), (0.2, 0.25, clank(500, 3000, 0.04)))
    return mix((0, 1, dry), (0, 1, room(dry, 1.1, 3500, 700, HILLS, 0.45)))


def horn():
    """Three reeds: short, then long."""
    def blow(seconds):
        t = times(seconds)
        bend = t - 0.002 * (1 - np.exp(-t / 0.05))
        chord = sum(np.sin(2 * np.pi * pitch * k * bend + k) / k ** 0.9 for pitch in (311, 370, 466) for k in range(1, 9))
        return chord * np.minimum(t / 0.04, 1) * np.minimum((seconds - t) / 0.1, 1)
    dry = band(drive(mix((0, 1, blow(0.4)), (0.52, 1, blow(1.2))), 1.5), 200, 3200)
    return mix((0, 1, dry), (0, 1, room(dry, 1.8, 2500, 700, HILLS, 0.5)))


def brakes():
    """Blocks that grind and sing for five and a half seconds, and the air that is let off."""
    seconds = 5.6
    t = times(seconds)
    shape = np.minimum(t / 1.2, 1) * np.minimum((seconds - t) / 0.25, 1)
    song = sum(loud * np.sin(2 * np.pi * np.cumsum(pitch * (1 - 0.012 * t + 0.004 * np.sin(t * wobble * 3))) / RATE) * (0.6 + 0.4 * np.sin(t * wobble))
               for pitch, loud, wobble in ((1480, 0.5, 2.1), (2230, 0.3, 3.3), (3110, 0.14, 1.4)))
    air = synth.fade(band(noise(1.6), 1800, 8000), 0.4, 0.03)
    return mix((0, 1, (0.3 * song + band(noise(seconds), 400, 2400)) * shape), (seconds - 0.1, 1, coupling() * 0.5), (seconds + 0.3, 1, air))


def leak():
    """Gas out of a broken flange."""
    return steady(3, 1500, 7000) * (1 + 0.15 * np.sin(2 * np.pi * times(3) * 7 / 3)) + 0.4 * steady(3, 400, 1200)


LOOPS = {"rolling": (-20, rolling), "engine": (-23, engine), "leak": (-26, leak)}
ONCE = {"coupling-1": (-16, coupling), "coupling-2": (-16, coupling), "coupling-3": (-16, coupling), "horn": (-16, horn),
        "brakes": (-20, brakes)}
for name in sys.argv[1:] or [*LOOPS, *ONCE]:
    seed(name)
    level, make = {**LOOPS, **ONCE}[name]
    sound = make()
    write("rail/" + name, sound * 10 ** ((level - loudness(sound)) / 20) if name in LOOPS else finish(sound, level), quality=4)
