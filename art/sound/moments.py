"""What the scripted moments and the dog sound like: `python3 sound/moments.py`."""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from synth import RATE, band, burst, clank, drive, fade, finish, grains, mix, noise, room, seed, times, tone, write


def shaped(seconds, *keys):
    """A line through (share of the time, value) keys."""
    return np.interp(times(seconds) / seconds, *zip(*keys))


def swell(seconds):
    return np.sin(np.pi * times(seconds) / seconds) ** 1.5


def buzz(pitch, jitter=0.0):
    """A saw whose pitch follows a line."""
    wobble = band(noise(len(pitch) / RATE), high=90)
    return 2 * (np.cumsum(pitch * (1 + jitter * wobble / wobble.std())) / RATE % 1) - 1


def throat(sound, *formants):
    return sum(band(sound, middle / 1.18, middle * 1.18) * loud for middle, loud in formants)


def cloth(seconds):
    return band(noise(seconds), 500, 5000) * swell(seconds) * (1 + band(noise(seconds), high=40) * 30).clip(0, 2)


def thud(pitch=190):
    return mix((0, 1, fade(tone(pitch * 2, pitch / 2, .25, .02), .045)), (0, .8, burst({350: (1, .03), 900: (.6, .018), 2500: (.25, .01)})))


def creak(seconds, *pitches):
    return throat(buzz(shaped(seconds, *pitches), .05), (900, 1), (1900, .8), (3300, .4)) * swell(seconds)


def latch():
    return mix((0, .5, clank(1500, 6000, .008)), (.05, 1, clank(600, 5000, .035)), (.05, .4, thud(260)), (.2, .25, clank(1100, 5000, .02)))


def lid():
    """From the moment at which he puts his knife away."""
    return mix((0, .15, cloth(.25)), (.32, .25, fade(band(noise(.3), 1500, 6000), .07, .02)), (.38, .8, creak(.6, (0, 70), (.6, 150), (1, 110))),
               (1.03, .9, thud()), (1.03, .5, clank(400, 3000, .05)))


def zipper():
    """From the moment at which he reaches for it."""
    teeth = band(np.diff(buzz(shaped(.56, (0, 90), (.5, 420), (1, 160)), .06)), 1200, 7000) * swell(.56)[1:]
    return mix((0, .1, cloth(.3)), (.32, 1, teeth), (1.2, .3, cloth(.5)), (2.1, .3, grains(.3, 60, 1500, 6000)))


def coin():
    return mix(*((at, loud, clank(2600, 9000, .04, 7, .1)) for at, loud in ((0, .6), (.11, .4), (.19, .35), (.34, 1), (.41, .4))))


def crank():
    return mix(*((.8 * (.5 + np.arcsin(i / 5 - 1) / np.pi), .6, clank(900, 5000, .009)) for i in range(11)), (.82, 1, clank(400, 3500, .03)))


def drum():
    """It turns for two seconds and rests for 0.4; then the capsule drops."""
    knocks = [(i * .045 + .02 * np.sin(i * i), .25 + .2 * np.sin(i * 2.3), clank(600 + 60 * (i % 7), 3200, .012, 8)) for i in range(1, 46)]
    motor = band(buzz(shaped(2.1, (0, 40), (.1, 110), (.92, 110), (1, 30)), .02), 300, 1500) * swell(2.1) ** .2
    return mix(*knocks, (0, .35, motor), (2.05, .5, fade(tone(1568, 1568, 1), .2, .002)), (2.7, 1, clank(500, 3500, .03)), (2.87, .5, clank(600, 3500, .02)))


def pop():
    return mix((0, 1, fade(tone(380, 1100, .1, .02), .02)), (0, .5, clank(1200, 6000, .008)))


def tags():
    return mix(*((at, loud, clank(3000, 9500, .05, 6, .1)) for at, loud in ((0, 1), (.07, .5), (.19, .7), (.36, .3))))


def bolt():
    return mix((0, .4, band(noise(.13), 1800, 6000) * swell(.13)), (.12, 1, clank(500, 5000, .06)))


def gate():
    return mix((0, .6, clank(300, 3000, .09)), (.08, 1, creak(1.1, (0, 420), (.4, 760), (.8, 610), (1, 380))), (1.3, .4, clank(300, 2500, .1)))


def scuffle():
    """A cry behind a glove, and heels in the gravel."""
    cry = band(buzz(shaped(.7, (0, 150), (.2, 230), (1, 130)), .04), 280, 750, 3) * swell(.7) ** .6
    return mix((0, 1, thud()), (0, .6, cloth(.4)), (.1, .9, cry), (.9, .4, cry[::2]), (.4, .4, cloth(1.3)),
               *((at, .5, grains(.25, 90, 700, 5000)) for at in (.45, .65, .9, 1.1)))


def bark(pitch):
    long = .19
    voice = buzz(shaped(long, (0, pitch * .7), (.2, pitch), (1, pitch * .55)), .05) + noise(long) * .9
    both = mix((0, 1, throat(voice, (620, 1), (1250, .7), (2500, .25)) * shaped(long, (0, 0), (.1, 1), (.35, .7), (.6, 0), (1, 0))),
               (0, .7, throat(voice, (400, 1), (800, .4)) * shaped(long, (0, .2), (.45, 1), (1, 0))))
    dry = drive(both, 2)
    return mix((0, 1, dry), (0, .3, room(dry, .6)))


def whine():
    def one(seconds, top):
        phase = 2 * np.pi * np.cumsum(shaped(seconds, (0, top * .7), (.3, top), (1, top * .6)) * (1 + .015 * np.sin(times(seconds) * 70))) / RATE
        return (np.sin(phase) + .3 * np.sin(2 * phase) + band(noise(seconds), 2000, 5000) * .2) * swell(seconds)
    return mix((.15, .7, one(.25, 1250)), (.48, 1, one(.6, 1400)))


def breaths(count, apart, seconds, *formants):
    return mix(*((i * apart, 1 - .4 * (i % 2), throat(noise(seconds), *formants) * swell(seconds)) for i in range(count)))


for key, level, make in (
        ("moments/latch-1", -15, latch), ("moments/latch-2", -15, latch), ("moments/lid", -16, lid), ("moments/zip", -18, zipper),
        ("moments/coin", -19, coin), ("moments/crank", -17, crank), ("moments/drum", -17, drum), ("moments/pop", -17, pop),
        ("moments/tags", -20, tags), ("moments/bolt", -16, bolt), ("moments/gate", -19, gate), ("moments/scuffle", -15, scuffle),
        ("dog/bark-1", -13, lambda: bark(470)), ("dog/bark-2", -13, lambda: bark(540)), ("dog/whine", -21, whine),
        ("dog/sniff", -23, lambda: breaths(5, .12, .08, (2400, 1), (4200, .7))),
        ("dog/pant", -25, lambda: breaths(9, 1 / 6, .14, (900, 1), (1700, .8), (3000, .3))),
        ("dog/jump", -21, lambda: mix((0, .6, grains(.2, 60, 900, 5000)), (.4, 1, thud(240)), (.42, .6, tags())))):
    seed(key)
    write(key, finish(make(), level))
