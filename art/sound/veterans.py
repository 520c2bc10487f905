"""Drones, the turret, the chief, and the warning of a blast: `python3 sound/veterans.py`."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import RATE, YARD, band, burst, clank, drive, fade, finish, loudness, mix, noise, room, seed, times, tone, write


def buzz(pitch, overtones=9):
    """A saw's tone that follows a row of pitches."""
    phase = 2 * np.pi * np.cumsum(pitch) / RATE
    return sum(np.sin(n * phase) / n for n in range(1, overtones + 1))


def rotors(seconds, start, end):
    """Four of them, never quite in tune. With whole pitches and seconds it is a loop."""
    pitch = np.linspace(start, end, round(seconds * RATE))
    return sum(buzz(pitch + off) for off in (0, 3, 7, 12))


def swell(sound, rise, fall):
    t = np.arange(len(sound)) / RATE
    return sound * np.minimum(t / rise, 1) * np.minimum((t[-1] - t) / fall, 1)


def warning():
    """Pips that come faster and higher for two and a half seconds."""
    starts = 2.5 * (1 - (1 - np.arange(11) / 11) ** 0.62)
    return mix(*((2.4 - start, 1 - start / 5, fade(tone(1900 - 220 * start, 1900 - 220 * start, 0.12), 0.03, 0.004)) for start in starts))


def spin_up():
    """Barrels that come up to speed."""
    t = times(0.9)
    pitch = 90 + 520 * (t / 0.9) ** 0.7
    return swell(buzz(pitch, 6) * (0.6 + 0.4 * np.sin(2 * np.pi * np.cumsum(pitch / 12) / RATE)) + band(noise(0.9), 900, 4000), 0.1, 0.08)


def roar():
    """A big man's, through a mask of steel."""
    t = times(1.7)
    throat = buzz(78 + 46 * np.sin(np.pi * t / 1.9) + band(noise(1.7), high=40) * 420, 40) + noise(1.7) * 0.9
    voice = band(throat, 480, 800) + 0.7 * band(throat, 950, 1300) + 0.3 * band(throat, 2200, 2800)
    voice = drive(swell(voice, 0.12, 0.6), 3)
    return mix((0, 1, voice), (0, 1, room(voice, 1.6, echoes=YARD, wet=0.6)))


def stomp():
    """Two hundredweight on a steel grating."""
    blow = mix((0, 1, clank(140, 1800, 0.16)), (0, 1.2, burst({90: (1, 0.1), 360: (0.8, 0.06), 1400: (0.3, 0.03)})))
    return mix((0, 1, blow), (0, 1, room(blow, 1.2, echoes=YARD, wet=0.5)))


for name, level, make in (("drone/hover", -21, lambda: rotors(2, 236, 236)),):
    seed(name)
    loop = make()
    write(name, synth.limit(loop * 10 ** ((level - loudness(loop)) / 20)), 4)
for name, level, make in (("drone/take-off", -18, lambda: swell(rotors(1.0, 240, 620), 0.05, 0.6)),
                          ("drone/strike", -16, lambda: swell(rotors(1.5, 420, 900) + 5 * band(noise(1.5), 800, 3000), 0.9, 0.1)),
                          ("alarm/blast", -19, warning), ("chief/spin-up", -18, spin_up), ("chief/roar", -14, roar), ("chief/stomp", -14, stomp)):
    seed(name)
    write(name, finish(make(), level))
