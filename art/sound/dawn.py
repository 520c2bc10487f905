"""The rail depot's ambience: `python3 sound/dawn.py`. Wind in pines, crows, wagons being shunted, a horn down the valley."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import RATE, band, clank, mix, noise, room, seed, times, write

SECONDS = 38
COUNT = SECONDS * RATE


def wind():
    """Its end runs into its start."""
    pitch, t = np.fft.rfftfreq(COUNT, 1 / RATE), np.arange(COUNT) / COUNT * 2 * np.pi

    def endless(shape):
        sound = np.fft.irfft((synth.chance.normal(size=len(pitch)) + 1j * synth.chance.normal(size=len(pitch))) * shape, COUNT)
        return sound / sound.std()

    gusts = sum(np.sin(k * t + synth.chance.uniform(0, 6)) / k ** 0.5 for k in (2, 3, 5, 7))
    gusts = 0.5 + 0.5 * gusts / np.abs(gusts).max()
    hush = endless(np.where(pitch > 140, 1 / np.maximum(pitch, 140), 0) * np.exp(-pitch / 1100))
    needles = endless(np.exp(-((pitch - 1500) / 1300) ** 2) * (pitch > 300))
    return 0.7 * hush * (0.5 + 0.6 * gusts) + 0.4 * needles * gusts ** 2


def caw(pitch, seconds):
    """A hoarse voice that rises and falls, through an open beak."""
    t = times(seconds)
    k = t / seconds
    hoarse = band(noise(seconds), high=300)
    phase = 2 * np.pi * np.cumsum(pitch * (0.86 + 0.2 * np.sin(np.pi * k ** 0.6) + 0.06 * hoarse / hoarse.std())) / RATE
    voice = sum(np.sin(n * phase) / n ** 0.4 for n in range(1, 10)) * (1 + 0.7 * np.sin(2 * np.pi * 68 * t)) + noise(seconds) * 2
    return (band(voice, 1050, 1750) + 0.35 * band(voice, 2200, 3000)) * np.sin(np.pi * k ** 0.55) ** 0.8


def crow(pitch, calls):
    return mix(*((i * synth.chance.uniform(0.46, 0.52), 1 - 0.1 * i, caw(pitch * (1 - 0.02 * i), 0.3)) for i in range(calls)))


def shunt(wagons):
    """A knock runs down a row of wagons."""
    return mix(*((i * 0.27 + synth.chance.uniform(0, 0.05), 0.8 ** i, clank(240, 2100, 0.11, soft=0.0006)) for i in range(wagons)))


def horn():
    def blow(seconds):
        t = times(seconds)
        sag = t - 0.004 * (1 - np.exp(-t / 0.08))
        chord = sum(np.sin(2 * np.pi * pitch * n * sag) / n for pitch in (330, 392, 494) for n in range(1, 6))
        return chord * np.minimum(1, t / 0.09) * np.minimum(1, (seconds - t) / 0.2)
    return band(mix((0, 1, blow(0.6)), (0.85, 1, blow(1.8))), high=1100)


def far(sound, wet):
    """As it comes over the yard, with the valley's answer."""
    heard = mix((0, 1, sound), (0, 1, room(sound, 2.2, 3000, echoes=((0.42, 1.5), (0.9, 0.8)), wet=wet)))
    return heard / np.abs(heard).max()


seed("dawn")
loop = wind()
for start, loud, sound in ((1.5, 7, far(crow(520, 3), 0.5)), (6, 7, far(shunt(6), 0.7)), (11.5, 3.5, far(crow(600, 2), 0.9)),
                           (15, 5.5, far(horn(), 1.2)), (22.5, 6, far(crow(490, 4), 0.6)), (24.2, 3, far(crow(620, 2), 1)),
                           (29, 4.5, far(shunt(4), 1)), (34, 3, far(crow(560, 3), 1))):
    loop[(round(start * RATE) + np.arange(len(sound))) % COUNT] += sound * loud
write("ambience/dawn", loop / loop.std() * 10 ** (-35 / 20), quality=3)
