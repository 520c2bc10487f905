"""The raiders' shouts and cries: `python3 sound/voices.py`. Writes content/sounds/raider/VOICE/OCCASION-N.ogg.

The words come from eSpeak NG, which only speaks. They are made a shout here: the pitch is raised and bent into an arch
by playing them unevenly, the voice is made rough and pressed, muffled by the cloth over his mouth, and heard across the yard.
Cries are no words: a throat and three resonances.
"""
import os
import subprocess
import sys

import numpy as np
from scipy.signal import lfilter, resample_poly

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import RATE, band, drive, finish, mix, noise, room, seed, times, write

# name: eSpeak's voice, its pitch from 0 to 99, the pitch of his cries in hertz, the size of his throat, how many cries he has
VOICES = {"young": ("en-us+m3", 88, 270, 1.06, 4), "gruff": ("en-gb+m1", 66, 190, 0.93, 1)}
LINES = {
    "young": {"start": ("Over there!", "Hey!", "Heads up!"), "fight": ("Get him!", "Go, go!", "There he is!"),
              "reload": ("I'm out!", "Cover me!"), "taunt": ("Come on!", "Ha ha!")},
    "gruff": {"taunt": ("Come out!", "Go home!")},
}
AH, UH, EH, OH = (800, 1250, 2650), (620, 1150, 2500), (640, 1750, 2550), (520, 880, 2500)
CRIES = ((0.55, AH, UH), (0.30, UH, OH), (0.75, EH, AH), (0.40, OH, UH))  # seconds, from one vowel to another
BURNING = ((0, 1, (0.95, AH, EH)), (0.72, 0.85, (0.6, OH, AH)), (1.2, 0.95, (0.95, EH, UH)))  # start, level, cry
WALLS = ((0.021, 0.25), (0.058, 0.2), (0.13, 0.14))


def outdoors(dry):
    dry = band(dry, 170, 4200)
    return mix((0, 1, dry), (0, 1, room(dry, 0.55, bright=3000, echoes=WALLS, wet=0.42)))


def rough(sound, amount):
    """A strained throat flutters, and breath comes with it."""
    seconds = len(sound) / RATE + 0.01
    flutter = band(noise(seconds), 45, 130)[:len(sound)]
    breath = band(noise(seconds), 900, 3800)[:len(sound)] * band(np.abs(sound), high=40)
    return sound * (1 + amount * flutter / flutter.std()) + breath * amount * 5


def shout(voice, words):
    speaker, pitch, _, size, _ = VOICES[voice]
    spoken = subprocess.run(["espeak-ng", "-v", speaker, "-p", str(pitch), "-s", "150", "-a", "90", "--stdout", words],
                            check=True, capture_output=True).stdout
    sound = resample_poly(np.frombuffer(spoken[44:], "<i2") / 32768, 2, 1)
    loud = np.nonzero(np.abs(sound) > 0.01)[0]
    sound = sound[loud[0]:loud[-1]]
    k = np.linspace(0, 1, len(sound) * 2)
    places = np.cumsum(size * (1.04 + 0.16 * np.sin(np.pi * np.minimum(k * 2.2, 1) ** 0.9)))
    sound = np.interp(places[places < len(sound)], np.arange(len(sound)), sound)
    sound = sound + 1.8 * band(sound, 900, 3000)
    return outdoors(drive(rough(sound, 0.25), 3.5))


def cry(voice, seconds, first, last):
    _, _, pitch, size, _ = VOICES[voice]
    k = times(seconds) / seconds
    wobble = band(noise(seconds), high=35)
    pitches = pitch * (0.8 + 0.45 * np.minimum(k / 0.12, 1) - 0.72 * k ** 1.6) * (1 + 0.025 * wobble / wobble.std())
    phase = np.cumsum(pitches) / RATE
    throat = sum(np.sin(2 * np.pi * n * phase) / n ** 0.7 for n in range(1, 18))
    throat = throat * (1 + 0.5 * k * np.sin(np.pi * phase)) + noise(seconds) * (0.8 + 2 * k)  # it breaks as it sinks

    def vowel(peaks):
        result = 0
        for peak, width, loud in zip(peaks, (110, 140, 220), (1, 0.9, 0.55)):
            radius = np.exp(-np.pi * width / RATE)
            result = result + loud * lfilter([1 - radius, 0, radius - 1],
                                             [1, -2 * radius * np.cos(2 * np.pi * peak * size / RATE), radius ** 2], throat)
        return result
    sound = vowel(first) * (1 - k) + vowel(last) * k
    return outdoors(drive(rough(sound, 0.3), 2.2) * np.minimum(k * seconds / 0.02, 1) * (1 - k ** 2.5))


for voice in VOICES:
    for occasion, lines in LINES[voice].items():
        for i, words in enumerate(lines, 1):
            seed(voice + words)
            write(f"raider/{voice}/{occasion}-{i}", finish(shout(voice, words), -17), quality=2)
    for i, kind in enumerate(CRIES[:VOICES[voice][-1]], 1):
        seed(f"{voice}{i}")
        write(f"raider/{voice}/death-{i}", finish(cry(voice, *kind), -15), quality=2)
    seed(f"{voice} burning")
    write(f"raider/{voice}/burning", finish(mix(*((start, level, cry(voice, *kind)) for start, level, kind in BURNING)), -15), quality=2)
