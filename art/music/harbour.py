"""The harbour's fights: `python3 music/harbour.py`.

A southern port's music, three, three and two to the bar: hand drums and a strummed guitar, a tune picked fast on one string, and
a trumpet that takes it over. The low brass is a ship's horn.
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import BRASS, ROCK_KIT, STRINGS, TIMPANI, TROMBONE, TUBA, Score, pitch

NYLON_GUITAR, CLEAN_GUITAR, PICKED_BASS, TRUMPET, MARIMBA = 24, 27, 34, 56, 12
BAR, BARS = 4, 32
piece = Score(BARS * BAR, 132, seed=11)
piece.instrument("kit", ROCK_KIT, 104, room=30, drums=True)
piece.instrument("timpani", TIMPANI, 84, 60, 45)
piece.instrument("bass", PICKED_BASS, 92, 64, 5)
piece.instrument("strum", NYLON_GUITAR, 100, 36, 35)
piece.instrument("marimba", MARIMBA, 92, 96, 45)
piece.instrument("lead", CLEAN_GUITAR, 118, 70, 75)
piece.instrument("trumpet", TRUMPET, 104, 56, 75)
piece.instrument("brass", BRASS, 84, 84, 45)
piece.instrument("strings", STRINGS, 80, 44, 55)
piece.instrument("trombone", TROMBONE, 98, 58, 85)
piece.instrument("tuba", TUBA, 84, 64, 85)

KICK, SNARE, CLAP, HAT, CRASH, TAMBOURINE, CONGA_HIGH, CONGA_LOW, TIMBALE = 36, 38, 39, 42, 49, 54, 63, 64, 65
# One chord a bar: its root, and its third in half tones.
CHORDS = [("A1", 4), ("A1", 4), ("Bb1", 4), ("A1", 4), ("D2", 3), ("C2", 4), ("Bb1", 4), ("A1", 4)]

beat = piece.beat

for bar in range(BARS):
    at, part, turn = bar * BAR, bar // 8, bar % 4 == 3  # the quay; the guitar's tune; the trumpet's; slack water, and the way back
    root, third = pitch(CHORDS[bar % 8][0]), CHORDS[bar % 8][1]
    beat("kit", at, "..7..68...7..686", CONGA_HIGH, 100)
    beat("kit", at, "9..7....9..7....", CONGA_LOW, 100)
    beat("kit", at, "7.5.7.5.7.5.7.55", TAMBOURINE if part == 2 else HAT, 84)
    beat("bass", at, "9.....9.....8.7.", root, 108, 0.6)
    for i, step in enumerate((12, 19, 24, 24 + third, 31)):
        beat("strum", at + i * 0.012, "9.6.669.6.669.66", root + step, 96, 0.3)
    if not 24 <= bar < 28:
        beat("kit", at, "9.....9.7.......", KICK, 104)
        beat("kit", at, "....9.......9.67" if turn else "....9.......9...", SNARE if part else CLAP, 100)
        beat("timpani", at, "9.....7.........", root + 12, 100, 0.5)
    if turn:
        beat("kit", at, "..........789.98", TIMBALE, 92)
    if part != 1:
        for i, step in enumerate((36, 31, 36 + third, 36, 31, 36 + third, 43, 36 + third)):
            piece.note("marimba", at + i / 2, 0.4, root + step, 100 if i % 3 == 0 else 82)
    for step in (24, 24 + third, 31):
        if part == 2:
            beat("brass", at, "9.....8.....8...", root + step, 100, 0.45)
        if part:
            piece.note("strings", at, 4.02, root + 12 + step, 72)

TUNE = [("A4", 1.5), ("Bb4", 1.5), ("C#5", 1), ("E5", 3), ("C#5", 1), ("D5", 1.5), ("F5", 1.5), ("D5", 1), ("E5", 0.5), ("D5", 0.5), ("C#5", 3),
        ("F5", 1.5), ("A5", 1.5), ("F5", 1), ("G5", 1.5), ("E5", 1.5), ("C5", 1), ("F5", 1), ("D5", 1), ("C#5", 1), ("Bb4", 1), ("A4", 4)]
picked = [(pitch(sound) - 12, 0.25) for sound, length in TUNE for _ in range(round(length * 4))]
piece.line("lead", 8 * BAR, picked, 110)
piece.line("lead", 16 * BAR, picked, 92)
piece.line("trumpet", 16 * BAR, TUNE, 106)
for bar in (0, 4, 24, 28):
    piece.chord("trombone", bar * BAR, 5, "A2 E3" if bar % 8 == 0 else "D3 A3", 100)
    piece.note("tuba", bar * BAR, 5, "A1" if bar % 8 == 0 else "D2", 96)
for bar in (0, 8, 16, 20, 28):
    piece.note("kit", bar * BAR, 3, CRASH, 84)

# The dip at 2 kHz leaves room for shouts and for the ticks of hits.
piece.write("music/harbour", ["highpass", "50", "bass", "-6", "180", "treble", "+3", "3500", "equalizer", "2000", "1q", "-3",
                              "compand", "0.004,0.2", "-60,-60,-24,-19,0,-9"])
