"""The refinery's ambience: `python3 sound/refinery.py`. Motors hum, the flare roars, steam is let off, and a siren winds up far away."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import RATE, band, clank, fade, mix, noise, room, seed, times, write

SECONDS = 36
COUNT = SECONDS * RATE


def plant():
    """Its end runs into its start: every pitch fits into it a whole number of times."""
    pitch, t = np.fft.rfftfreq(COUNT, 1 / RATE), np.arange(COUNT) / RATE * 2 * np.pi
    shape = np.where(pitch > 120, 1 / np.maximum(pitch, 120), 0) * np.exp(-pitch / 1500)
    roar = np.fft.irfft((synth.chance.normal(size=len(pitch)) + 1j * synth.chance.normal(size=len(pitch))) * shape, COUNT)
    hum = sum(np.sin(motor * n * t + n * n) / n ** 0.7 for motor in (130.75, 131, 196.25) for n in (1, 2, 3, 4, 6))
    return 0.75 * roar / roar.std() * (1 + 0.2 * np.sin(t * 1.5) + 0.15 * np.sin(t / 9)) + 0.45 * hum / hum.std()


def steam(seconds):
    return mix((0, 0.6, clank(400, 2400, 0.05)), (0.05, 1, fade(band(noise(seconds), 1800, 7000), seconds / 4, 0.12)))


def siren(seconds):
    k = times(seconds) / seconds
    speed = np.minimum(1 - np.exp(-k * 7), np.exp(-(k - 0.55) * 2.2)) * (1 - 0.1 * np.sin(k * 16) ** 2)
    phase = 2 * np.pi * np.cumsum(240 + 380 * speed) / RATE
    return sum(np.sin(phase * n * rotor) / n for rotor in (1, 1.2) for n in (1, 2, 3)) * np.sin(np.pi * k) ** 1.2


def knocks(count):
    """A pipe that cools."""
    return mix(*((i * 0.34, 0.75 ** i, clank(330, 1900, 0.16)) for i in range(count)))


def far(sound, wet):
    """As it comes back from the tanks."""
    heard = mix((0, 1, sound), (0, 1, room(sound, 2, 3500, echoes=((0.23, 1.4), (0.55, 0.8)), wet=wet)))
    return heard / np.abs(heard).max()


seed("refinery")
loop = plant()
for start, loud, sound in ((1, 4, far(siren(9), 1)), (11.5, 7, far(steam(3), 0.4)), (17, 6, far(knocks(4), 0.9)), (22, 4, far(steam(4.5), 0.9)),
                           (28.5, 4, far(knocks(2), 1.2)), (32, 6, far(steam(1.6), 0.5))):
    loop[(round(start * RATE) + np.arange(len(sound))) % COUNT] += sound * loud
write("ambience/refinery", loop / loop.std() * 10 ** (-35 / 20), quality=3)
