"""The squad on the radio: `python3 sound/radio.py`. Writes content/sounds/radio/OCCASION-N.ogg.

eSpeak NG speaks the words. They go through a field radio: a narrow band, a pressed and fading carrier with its hiss, a beep
before and the squelch's tail behind.
"""
import os
import subprocess
import sys

import numpy as np
from scipy.signal import resample_poly

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import RATE, band, finish, mix, noise, seed, times, write

LINES = {
    "start": ("Two seven, move in.", "You are clear to engage."),
    "end": ("Two seven, report.", "Two seven, stand by."),  # after a win and after a loss
    "clear": ("The flare is out. Sector two seven is clear. Come home.",),  # at the end of the campaign
    "hurt": ("You're hit! Keep your head down.",),
    "chatter": ("Movement ahead.", "Keep pushing.", "Watch your flank."),
}


def speak(words):
    spoken = subprocess.run(["espeak-ng", "-v", "en-us+m2", "-p", "32", "-s", "165", "--stdout", words],
                            check=True, capture_output=True).stdout
    sound = resample_poly(np.frombuffer(spoken[44:], "<i2") / 32768, 2, 1)
    loud = np.nonzero(np.abs(sound) > 0.01)[0]
    return sound[loud[0]:loud[-1]]


def transmit(voice):
    seconds = len(voice) / RATE
    voice = band(voice, 450, 2600)
    fading = band(noise(seconds + 0.01), high=9)[:len(voice)]
    voice = np.tanh(4 * voice / np.abs(voice).max()) * (1 + 0.12 * fading / fading.std())

    def hiss(length):
        sound = band(noise(length), 700, 3400)
        return sound / sound.std()

    beep = np.sin(2 * np.pi * 1250 * times(0.06)) * np.hanning(len(times(0.06))) ** 0.3
    tail = hiss(0.13) * np.linspace(1, 0.5, len(hiss(0.13)))
    return band(mix((0, 0.3, beep), (0.06, 0.035, hiss(seconds + 0.16)), (0.14, 0.6, voice), (seconds + 0.2, 0.16, tail)), 380, 3200)


for occasion, lines in LINES.items():
    for number, words in enumerate(lines, 1):
        name = f"radio/{occasion}-{number}"
        seed(name)
        write(name, finish(transmit(speak(words)), -20), quality=2)
