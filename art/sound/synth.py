"""Sounds out of noise, resonances and rooms. A sound is a NumPy array at 44,100 samples a second."""
import os
import subprocess
import wave

import numpy as np
from scipy.signal import butter, fftconvolve, sosfilt

RATE = 44100
SOUNDS = os.path.join(os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__)))), "content", "sounds")
YARD = ((0.0043, 0.35), (0.019, 0.20), (0.034, 0.15), (0.057, 0.10), (0.083, 0.06))  # echoes of ground, crates and walls

chance = np.random.default_rng(1)


def seed(name):
    """Makes the noise that follows the same on every run, and different for every name."""
    global chance
    chance = np.random.default_rng([ord(c) for c in name])


def times(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def noise(seconds):
    return chance.normal(size=round(seconds * RATE)) * 0.3


def band(sound, low=None, high=None, order=2):
    """Keeps what lies between two frequencies; either may be missing."""
    if low and high:
        return sosfilt(butter(order, (low, high), "bandpass", fs=RATE, output="sos"), sound)
    return sosfilt(butter(order, low or high, "highpass" if low else "lowpass", fs=RATE, output="sos"), sound)


def fade(sound, fall, rise=0.0):
    """Lets a sound rise for `rise` seconds and then die away; after `fall` more it is down to a third."""
    t = times(len(sound) / RATE)[:len(sound)]
    return sound * np.exp(-np.maximum(t - rise, 0) / fall) * (np.minimum(t / rise, 1) if rise else 1)


def tone(start, end, seconds, slide=0.03):
    """A sine whose pitch slides from one frequency to another within about `slide` seconds."""
    t = times(seconds)
    return np.sin(2 * np.pi * np.cumsum(end + (start - end) * np.exp(-t / slide)) / RATE)


def burst(bands, rise=0.0):
    """Noise that darkens as it dies, as all that is shot, struck or thrown does.

    bands: frequency -> (loudness, seconds until it is down to a third); each band is an octave wide
    """
    seconds = max(fall for _, fall in bands.values()) * 7
    result = np.zeros(round(seconds * RATE))
    for middle, (loud, fall) in bands.items():
        octave = band(noise(seconds), middle / 1.41, min(middle * 1.41, 20000))
        result += fade(octave / octave.std(), fall, rise) * loud
    return result * 0.3


def clank(low, high, fall, modes=16, dull=0.5, soft=0.0004):
    """A hard thing that is struck: it sings with many pitches between two frequencies, without being a note.

    fall: seconds until its lowest pitches are down to a third; dull: how much sooner and weaker the high ones are
    soft: how long the blow takes; a longer one leaves out the high pitches
    """
    seconds = fall * 7
    t, result = times(seconds), np.zeros(round(seconds * RATE))
    for i in range(modes):
        pitch = low * (high / low) ** ((i + chance.uniform(0, 0.9)) / modes)
        share = (low / pitch) ** dull
        sine = np.sin(2 * np.pi * pitch * t + chance.uniform(0, 6))
        result += chance.uniform(0.3, 1) * share * sine * np.exp(-t / fall / share)
    blow = np.hanning(max(3, round(soft * 2 * RATE)))
    result = fftconvolve(result, blow / blow.sum())[:len(result)]
    return result / np.abs(result).max()


def grains(seconds, count, low, high, late=0.5):
    """Sand, splinters and gravel: many tiny knocks, thinning out. `late` is the mean time of a grain as a share."""
    result = np.zeros(round(seconds * RATE))
    for _ in range(count):
        size = chance.uniform(0, 1) ** 2
        pitch = high * (low / high) ** size
        grain = np.sin(2 * np.pi * pitch * times(0.006)) * np.exp(-times(0.006) * pitch * 0.45) * (0.15 + size)
        start = min(chance.exponential(late * seconds), seconds - 0.01)
        at = round(start * RATE)
        part = result[at:at + len(grain)]
        part += grain[:len(part)] * chance.choice((-1, 1)) * chance.uniform(0.3, 1) * (1 - start / seconds)
    return result


def scrape(seconds, low, high):
    """One hard thing that slides along another, unevenly."""
    rough = np.maximum(band(np.abs(noise(seconds)) - 0.24, high=90), 0) * 40
    slide = np.hanning(round(seconds * RATE)) ** 0.7
    return band(noise(seconds), low, high) * (0.1 + rough) * slide


def blast(length):
    """The pressure of an explosion at one place: a jump, then a longer suck."""
    t = times(length * 12)
    return (1 - t / length) * np.exp(-t / length)


def mix(*layers):
    """Adds up (start in seconds, loudness, sound)."""
    ends = [round(start * RATE) + len(sound) for start, _, sound in layers]
    result = np.zeros(max(ends))
    for (start, loudness, sound), end in zip(layers, ends):
        result[end - len(sound):end] += sound * loudness
    return result


def room(sound, seconds, bright=5000, dark=900, echoes=(), wet=1.0):
    """What comes back from around: `echoes` (delay, loudness) from near walls, and a tail that darkens.

    wet: how strong all of it is, compared with the sound itself
    """
    length = seconds * 1.2
    t = times(length)
    tail = noise(length) * np.exp(-6.9 * t / seconds)
    light, deep = band(tail, high=bright), band(tail, high=dark)
    share = np.exp(-4 * t / seconds)
    answer = (light * share + deep * (1 - share) * 1.6) * np.minimum(t / 0.02, 1) * 0.15
    for delay, loudness in echoes:
        answer[round(delay * RATE)] += loudness
    heard = fftconvolve(band(sound, high=bright), answer)
    return heard * (wet * np.linalg.norm(sound) / np.linalg.norm(heard))


def drive(sound, amount):
    """Presses a sound against a soft ceiling, as a microphone does when a rifle is fired next to it."""
    return np.tanh(sound / np.abs(sound).max() * amount)


def loudness(sound):
    """How loud the loudest tenth of a second seems, in decibels below full scale."""
    heard = band(sound, low=90) + 0.6 * band(sound, low=1800)
    window = min(len(heard), RATE // 10)
    power = np.convolve(heard ** 2, np.ones(window) / window, "valid")
    return 10 * np.log10(power.max() + 1e-12)


def limit(sound):
    """Bends the peaks that would clip; the codec may add a tenth to what is left."""
    size = np.abs(sound)
    return np.where(size > 0.6, np.sign(sound) * (0.6 + 0.24 * np.tanh((size - 0.6) / 0.24)), sound)


def finish(sound, level, ceiling=1.0):
    """Trims silence, brings a sound to a loudness and bends the peaks that would clip.

    ceiling: a lower one bends them sooner; for sounds that come several in one moment, whose peaks add up
    """
    sound = sound - sound.mean()
    sound = sound * 10 ** ((level - loudness(sound)) / 20)
    loud = np.nonzero(np.abs(sound) > 10 ** (-62 / 20))[0]
    sound = sound[max(loud[0] - 20, 0):loud[-1] + 1]
    sound = limit(sound / ceiling) * ceiling
    end = min(len(sound) // 4, RATE // 50)
    sound[-end:] *= np.linspace(1, 0, end)
    return sound


def write(key, sound, quality=5):
    """Writes content/sounds/KEY.ogg; two columns make it stereo."""
    path = os.path.join(SOUNDS, key + ".ogg")
    os.makedirs(os.path.dirname(path), exist_ok=True)
    raw = (np.clip(sound, -1, 1) * 32767).astype("<i2")
    with wave.open(path + ".wav", "wb") as file:
        file.setnchannels(1 if raw.ndim == 1 else raw.shape[1])
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(raw.tobytes())
    subprocess.run(["oggenc", "-Q", "-q", str(quality), "-s", "1", "-o", path, path + ".wav"], check=True)
    os.remove(path + ".wav")
