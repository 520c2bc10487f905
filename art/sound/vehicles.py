"""Motors, doors, brakes and a crossing's bell: `python3 sound/vehicles.py`.

A motor is a row of bangs in a pipe. Loops are made in a circle, so that they have no seam; the game bends their pitch.
"""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import RATE, band, burst, clank, drive, fade, finish, grains, loudness, mix, noise, room, seed, times, write


def in_circle(seconds, beats):
    """A loop of (start, loudness, sound): what runs over its end comes in at its beginning."""
    loop = np.zeros(round(seconds * RATE))
    for start, loud, sound in beats:
        np.add.at(loop, (round(start * RATE) + np.arange(len(sound))) % len(loop), sound * loud)
    return loop


def hiss(seconds, low, high):
    spectrum, pitch = np.fft.rfft(noise(seconds)), np.fft.rfftfreq(round(seconds * RATE), 1 / RATE)
    sound = np.fft.irfft(spectrum * ((pitch > low) & (pitch < high)) * (low / np.maximum(pitch, low)) ** 0.7)
    return sound / sound.std()


def motor(rate, accents, pipe, rasp, seconds=2):
    """`rate` bangs a second with their round of `accents`; `pipe`: the (pitch, loudness, fall) that it rings with."""
    def bang():
        t = times(0.06)
        ring = sum(loud * np.sin(2 * np.pi * pitch * t) * np.exp(-t / fall) for pitch, loud, fall in pipe)
        return ring + rasp * fade(band(noise(0.06), 500, 3500), 0.005) * 3
    return drive(in_circle(seconds, [((i + synth.chance.uniform(0, 0.06)) / rate, accents[i % len(accents)], bang())
                                     for i in range(rate * seconds)]), 1.6)


def car():
    return motor(56, (1, 0.6, 0.85, 0.5), ((112, 1, 0.014), (240, 0.8, 0.011), (410, 0.7, 0.008), (690, 0.35, 0.005)), 0.4) + \
        0.03 * hiss(2, 300, 3000)


def bike():
    return motor(48, (1, 0.8), ((190, 0.8, 0.009), (470, 1, 0.007), (980, 0.7, 0.005), (1900, 0.3, 0.003)), 0.8)


def rotor():
    """Fourteen slaps a second, the wind of the blades and the turbine's whine."""
    slaps = in_circle(2, [(i / 14, 1 - 0.2 * (i % 2), burst({90: (1.2, 0.02), 200: (1.2, 0.014), 450: (1.1, 0.010), 1000: (0.6, 0.006)}))
                          for i in range(28)])
    t = times(2)
    wind = hiss(2, 250, 4000) * (0.6 + 0.4 * np.cos(2 * np.pi * 14 * t))
    return drive(slaps, 1.8) + 0.08 * wind + 0.014 * np.sin(2 * np.pi * 2450 * t) + 0.01 * np.sin(2 * np.pi * 3675 * t)


def bell():
    return in_circle(1, [(i / 2, 1, sum(loud * fade(np.sin(2 * np.pi * pitch * k * times(1.5)), fall, 0.001)
                                        for k, loud, fall in ((1, 1, 0.22), (2.02, 0.5, 0.14), (2.76, 0.4, 0.08), (5.4, 0.2, 0.03))))
                         for i, pitch in enumerate((880, 830))])


def door_open():
    return mix((0, 1, clank(900, 5000, 0.012)), (0.05, 0.7, clank(300, 1800, 0.04)), (0.1, 0.12, fade(band(noise(0.4), 700, 1100, 4), 0.12, 0.1) * 4))


def door_shut():
    slam = mix((0, 1, burst({110: (1, 0.04), 230: (1.2, 0.035), 480: (1, 0.025), 1000: (0.5, 0.012)})), (0.012, 0.5, clank(500, 4500, 0.02)))
    return mix((0, 1, slam), (0, 0.25, room(slam, 0.5)))


def skid():
    """Tyres that slide over gravel."""
    t = times(1.3)
    swell = np.minimum(t / 0.12, 1) * (1 - t / 1.3) ** 0.7
    return (band(noise(1.3), 350, 2600) + 0.7 * grains(1.3, 900, 700, 6000, 0.6)) * swell


for name, level, make in (("car", -17, car), ("bike", -19, bike), ("rotor", -14, rotor), ("bell", -22, bell)):
    seed(name)
    loop = make()
    loop -= loop.mean()
    write("vehicles/" + name, synth.limit(loop * 10 ** ((level - loudness(loop)) / 20)), 4)
for name, level, make in (("door-open", -20, door_open), ("door-shut", -16, door_shut), ("skid", -17, skid)):
    seed(name)
    write("vehicles/" + name, finish(make(), level))
