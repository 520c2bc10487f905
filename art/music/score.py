"""Notes into music: a score becomes a MIDI file, FluidSynth plays it with Debian's free sound font, SoX masters it.

Times and lengths are in beats, pitches are names such as "D4" or "Bb2".
"""
import os
import random
import struct
import subprocess
import sys
import tempfile
import wave

import numpy as np

sys.path.insert(0, os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "sound"))
from synth import RATE, limit, write

FONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"
TICKS = 480
LEVEL = 0.11  # how strong a piece is on average, of 1
DRUMS = 9  # the channel on which a pitch is a drum

# instruments, by the font's programme numbers
HARP, TIMPANI, STRINGS, SLOW_STRINGS, CHOIR = 46, 47, 48, 49, 52
CELLO, BASSES, PIZZICATO, TREMOLO = 42, 43, 45, 44
TROMBONE, TUBA, HORN, BRASS = 57, 58, 60, 61
SYNTH_BASS, MUTED_GUITAR, PIANO, TAIKO, TOMS, REVERSE_CYMBAL = 38, 28, 0, 116, 117, 119
DRIVEN_GUITAR = 30
ROCK_KIT, ORCHESTRAL_KIT = 16, 48
# The font's taikos and toms climb half a tone in two keys. Keys at which they ring in D minor:
TAIKO_D, TAIKO_F, TOM_A, TOM_D, TOM_F, TOM_HIGH_A = "G#3", "D4", "A2", "G3", "C#4", "A4"


def pitch(name):
    """The MIDI number of "C#4" or "Bb2"; numbers are passed through."""
    if isinstance(name, int):
        return name
    step = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}[name[0]]
    return step + name.count("#") - name[1:].count("b") + 12 * (int(name[-1]) + 1)


class Score:
    """A piece of so many beats that runs from its end into its start."""

    def __init__(self, beats, tempo, seed=1):
        self.beats, self.tempo = beats, tempo
        self.events, self.channels = [], {}
        self.chance = random.Random(seed)

    def instrument(self, name, programme, volume=100, pan=64, room=60, drums=False):
        """Takes a channel; pan goes from 0 (left) to 127, volume and room likewise."""
        free = [c for c in range(16) if c != DRUMS and c not in self.channels.values()]
        channel = DRUMS if drums else free[0]
        self.channels[name] = channel
        self.events.append((0, 0, bytes((0xC0 | channel, programme))))
        for control, value in ((7, volume), (10, pan), (91, room), (93, 0)):
            self.events.append((0, 0, bytes((0xB0 | channel, control, value))))

    def note(self, name, at, length, sound, loud=80):
        """One note, played by a person: never quite on time, never twice as loud."""
        key, channel = pitch(sound), self.channels[name]
        loud = max(1, min(127, round(loud + self.chance.uniform(-5, 5))))
        for turn in (0, self.beats):  # the piece is played twice, and the second time kept
            start = max(0, at + turn + self.chance.uniform(-0.008, 0.012))
            self.events.append((start, 2, bytes((0x90 | channel, key, loud))))
            self.events.append((start + length * 0.97, 1, bytes((0x80 | channel, key, 0))))

    def line(self, name, at, notes, loud=80):
        """Notes one after the other: (pitch or None for a rest, length)."""
        for sound, length in notes:
            if sound is not None:
                self.note(name, at, length, sound, loud)
            at += length

    def chord(self, name, at, length, sounds, loud=80):
        for sound in sounds.split():
            self.note(name, at, length, sound, loud)

    def beat(self, name, at, figures, sound, most=118, length=0.22):
        """A bar of four beats in equal steps: a figure is a loudness from 1 to 9, a dot is silence."""
        for i, figure in enumerate(figures):
            if figure != ".":
                self.note(name, at + 4 * i / len(figures), length, sound, int(figure) * most / 9)

    def swell(self, name, at, length, start, end):
        """Lets an instrument grow or fade: its expression from `start` to `end`, 0 to 127."""
        steps = max(2, round(length * 8))
        for turn in (0, self.beats):
            for i in range(steps + 1):
                value = round(start + (end - start) * i / steps)
                self.events.append((at + turn + length * i / steps, 0, bytes((0xB0 | self.channels[name], 11, value))))

    def play(self, effects):
        """The piece twice over, as two columns of samples. `effects` are SoX's."""
        track, before = bytearray(b"\x00\xff\x51\x03" + struct.pack(">I", round(60e6 / self.tempo))[1:]), 0
        for at, _, message in sorted(self.events, key=lambda event: event[:2]):
            tick = round(at * TICKS)
            track += _length(tick - before) + message
            before = tick
        track += _length(TICKS * 8) + b"\xff\x2f\x00"
        with tempfile.TemporaryDirectory() as folder:
            notes, played, mastered = (os.path.join(folder, name) for name in ("notes.mid", "played.wav", "mastered.wav"))
            with open(notes, "wb") as file:
                file.write(b"MThd" + struct.pack(">IHHH", 6, 0, 1, TICKS) + b"MTrk" + struct.pack(">I", len(track)) + track)
            subprocess.run(["fluidsynth", "-ni", "-g", "0.5", "-r", str(RATE), "-F", played,
                            "-o", "synth.reverb.room-size=0.75", "-o", "synth.reverb.damp=0.35", "-o",
                            "synth.reverb.level=0.7", "-o", "synth.polyphony=512", FONT, notes],
                           check=True, stdout=subprocess.DEVNULL)
            subprocess.run(["sox", "-D", played, mastered, *effects, "norm", "-1"], check=True)
            with wave.open(mastered) as file:
                return np.frombuffer(file.readframes(file.getnframes()), "<i2").reshape(-1, 2) / 32768

    def write_once(self, key, effects, seconds, level):
        """Writes the piece's first seconds as content/sounds/KEY.ogg, dying away: for what is heard once."""
        sound = self.play(effects)[:round(seconds * RATE)]
        sound[-RATE // 2:] *= np.linspace(1, 0, RATE // 2)[:, None]
        write(key, limit(sound * (level / sound.std())), 4)

    def write(self, key, effects, quality=3):
        """Writes content/sounds/KEY.ogg as a loop."""
        sound = self.play(effects)
        length, seam = round(self.beats * 60 / self.tempo * RATE), RATE // 20
        loop = sound[length:2 * length].copy()
        share = np.linspace(0, 1, seam)[:, None]  # the last moment becomes the one that led into the first note kept
        loop[-seam:] = loop[-seam:] * (1 - share) + sound[length - seam:length] * share
        write(key, limit(loop * (LEVEL / loop.std())), quality)


def _length(value):
    """A number as MIDI writes it, seven bits a byte."""
    result = [value & 0x7F]
    while value := value >> 7:
        result.append(value & 0x7F | 0x80)
    return bytes(reversed(result))
