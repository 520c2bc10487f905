"""The harbour's ambience: `python3 sound/harbour.py`. Waves against the quay, gulls, a buoy's bell, a ship's horn."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import RATE, band, clank, fade, mix, noise, room, seed, times, write

SECONDS = 40
COUNT = SECONDS * RATE


def wave(seconds):
    """It swells, slaps the wall and runs back hissing."""
    k = times(seconds) / seconds
    body = band(noise(seconds), 180, 900) * np.sin(np.pi * k ** 0.7) ** 2
    foam = band(noise(seconds), 1200, 5500) * np.sin(np.pi * k ** 1.1) ** 4
    slap = fade(band(noise(0.6), 300, 1500), 0.12, 0.03)
    return mix((0, 1, body / body.std()), (0, 0.45, foam / foam.std()), (seconds * 0.36, 0.7, slap / slap.std()))


def cry(pitch, seconds):
    """A voice that cracks upwards and slides down again."""
    k = times(seconds) / seconds
    phase = 2 * np.pi * np.cumsum(pitch * (0.68 + 0.42 * (1 - np.exp(-k * 16)) - 0.3 * k ** 1.6)) / RATE
    voice = sum(np.sin(n * phase) * loud for n, loud in enumerate((0.6, 1, 0.6, 0.25, 0.1), 1))
    return voice * (1 + 0.35 * np.sin(2 * np.pi * 95 * k * seconds)) * np.sin(np.pi * k ** 0.6)


def gull(pitch, laughs):
    """One long call, and short ones after it."""
    return mix((0, 1, cry(pitch, 0.55)), *((0.7 + i * 0.24, 0.85 - 0.08 * i, cry(pitch * (1 - 0.025 * i), 0.17)) for i in range(laughs)))


def bell():
    t = times(3)
    strike = sum(np.sin(2 * np.pi * 660 * n * t) * np.exp(-t * n / 0.9) / n for n in (1, 1.19, 1.5, 2.01, 2.74))
    return mix((0, 1, strike), (1.1, 0.6, strike))


def horn(seconds):
    """Deep, but with the overtones that a phone can play."""
    t = times(seconds)
    sag = t - 0.012 * (1 - np.exp(-t / 0.15))
    chord = sum(np.sin(2 * np.pi * pitch * n * sag) / n ** 0.6 for pitch in (110, 146.8) for n in range(1, 12))
    return band(chord, 200, 950) * np.minimum(1, t / 0.15) * np.minimum(1, (seconds - t) / 0.35)


def far(sound, wet):
    """As it comes over the water, with the town's answer."""
    heard = mix((0, 1, sound), (0, 1, room(sound, 1.6, 4000, echoes=((0.7, 1),), wet=wet)))
    return heard / np.abs(heard).max()


seed("harbour")
loop = np.zeros(COUNT)
waves = [(i * SECONDS / 13 + synth.chance.uniform(0, 1), synth.chance.uniform(0.5, 0.9), wave(synth.chance.uniform(4.5, 6))) for i in range(13)]
for start, loud, sound in (*waves, (0.8, 5, far(gull(1150, 5), 0.3)), (3.5, 7, far(horn(3), 1)), (8.5, 3, far(gull(1320, 0), 0.6)),
                           (12, 5, far(gull(1050, 3), 0.3)), (13.1, 2.5, far(gull(1400, 6), 0.8)), (17.5, 3, far(bell(), 0.5)),
                           (22, 4.5, far(gull(1220, 4), 0.4)), (26, 4, far(clank(200, 1600, 0.25), 1)), (29, 3, far(gull(1100, 0), 0.6)),
                           (30.2, 4.5, far(gull(1280, 6), 0.4)), (35.5, 2.5, far(gull(1180, 2), 0.8))):
    loop[(round(start * RATE) + np.arange(len(sound))) % COUNT] += sound * loud
write("ambience/harbour", loop / loop.std() * 10 ** (-34 / 20), quality=3)
