"""The training yard's fights: `python3 music/yard.py`.

A level lasts about a minute, so it drives from its first bar: a backbeat, a riff in sixteenths, and strings that carry that
riff where a phone's speaker can play it. The brass keeps to long notes, which gunfire doesn't blur.
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import (BRASS, DRIVEN_GUITAR, HORN, MUTED_GUITAR, PIZZICATO, ROCK_KIT, STRINGS, SYNTH_BASS, TAIKO, TAIKO_D, TOM_A, TOM_D,
                   TOM_F, TOM_HIGH_A, TOMS, TREMOLO, Score, pitch)

BAR, BARS = 4, 32
piece = Score(BARS * BAR, 136, seed=3)
piece.instrument("kit", ROCK_KIT, 104, room=25, drums=True)
piece.instrument("taiko", TAIKO, 100, 60, 45)
piece.instrument("toms", TOMS, 100, 40, 45)
piece.instrument("bass", SYNTH_BASS, 70, 64, 5)
piece.instrument("muted", MUTED_GUITAR, 92, 34, 20)
piece.instrument("guitar", DRIVEN_GUITAR, 74, 94, 25)
piece.instrument("strings", STRINGS, 100, 46, 40)
piece.instrument("pluck", PIZZICATO, 88, 80, 40)
piece.instrument("tremolo", TREMOLO, 80, 70, 70)
piece.instrument("horn", HORN, 108, 56, 65)
piece.instrument("brass", BRASS, 88, 76, 55)

KICK, SNARE, HAT, OPEN_HAT, CRASH = 36, 38, 42, 46, 57
# One chord a bar: its root, and its third in half tones.
CHORDS = [("D2", 3), ("D2", 3), ("Bb1", 4), ("C2", 4), ("D2", 3), ("F2", 4), ("G2", 3), ("A1", 4)]
RIFF = "9.669.669.669.86"  # sixteenths: a figure is a loudness from 1 to 9, a dot is silence

beat = piece.beat

for bar in range(BARS):
    at, part, turn = bar * BAR, bar // 8, bar % 4 == 3  # the riff; the horn's theme; all of them; a breath and the way back
    root, third = pitch(CHORDS[bar % 8][0]), CHORDS[bar % 8][1]
    breath = 24 <= bar < 28
    beat("taiko", at, "9.....7...7.6.67" if turn else "9.....7.....6...", TAIKO_D)
    beat("kit", at, "7.5.7.5.7.5.7.5." if breath else "7454745474547...", HAT, 96)
    beat("bass", at, RIFF, root, 104)
    beat("muted", at, RIFF, root + 12, 112, 0.16)
    if not breath:
        beat("kit", at, "9..7..8.9.7.....", KICK, 104)
        beat("kit", at, "....9.......9.67" if turn else "....9.......9...", SNARE, 108)
        beat("kit", at, "..............7.", OPEN_HAT, 92)
        for when, long in ((0, 0.65), (0.75, 0.65), (1.5, 0.9), (3, 0.8)) if part else ((0, 1.4), (1.5, 0.5)):
            for step in (12, 19, 24):
                piece.note("guitar", at + when, long, root + step, 92)
    for i, step in enumerate((0, 0, 7, 0, third, 0, 12, 7)):
        piece.note("pluck", at + i / 2, 0.3, root + 24 + step, 96 if i % 3 == 0 else 76)
        if not breath:
            piece.note("strings", at + i / 2, 0.36, root + (36 if part == 2 else 24) + step, 108 if i % 3 == 0 else 88)
    if part == 3:
        for step in (31, 36):
            piece.note("tremolo", at, 4.05, root + step, 64 + (bar - 24) * 5)
    if bar % 8 == 7:
        for i in range(8):
            piece.note("toms", at + 2 + i / 4, 0.2, (TOM_HIGH_A, TOM_F, TOM_D, TOM_A)[i // 2], 86 + i * 3)

THEME = [("D4", 1.5), ("F4", 0.5), ("A4", 2), ("G4", 1), ("F4", 0.5), ("E4", 0.5), ("F4", 2), ("D4", 1.5), ("F4", 0.5), ("Bb4", 2),
         ("G4", 3), ("E4", 1), ("F4", 1.5), ("A4", 0.5), ("D5", 2), ("C5", 3), ("A4", 1), ("Bb4", 1.5), ("A4", 0.5), ("G4", 2),
         ("A4", 4)]
piece.line("horn", 8 * BAR, THEME, 100)
piece.line("horn", 16 * BAR, THEME, 108)
piece.line("brass", 16 * BAR, THEME, 100)
piece.line("brass", 28 * BAR, [("D4", 4), ("F4", 4), ("G4", 4), ("A4", 4)], 92)
for bar in (0, 8, 16, 20, 28):
    piece.note("kit", bar * BAR, 3, CRASH, 88)

# The dip at 2 kHz leaves room for shouts and for the ticks of hits.
piece.write("music/yard", ["highpass", "50", "bass", "-6", "180", "treble", "+5", "3500", "equalizer", "2000", "1q", "-3",
                           "compand", "0.004,0.2", "-60,-60,-24,-19,0,-9"])
