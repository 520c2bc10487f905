"""The rail depot's fights: `python3 music/depot.py`.

A train's music, in twelve-eight: wheels knock over rail joints in the drums, cellos drive the rods, and a steel guitar's tune
hangs in the mist. Far horns answer it, with the chord of a locomotive's.
"""
import os
import sys
from functools import partial

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import CELLO, CHOIR, HORN, MUTED_GUITAR, PIANO, ROCK_KIT, STRINGS, SYNTH_BASS, TIMPANI, TROMBONE, Score, pitch

STEEL_GUITAR, BELLS = 27, 14
BAR, BARS = 4, 32
piece = Score(BARS * BAR, 118, seed=6)
piece.instrument("kit", ROCK_KIT, 104, room=35, drums=True)
piece.instrument("timpani", TIMPANI, 92, 60, 50)
piece.instrument("bass", SYNTH_BASS, 68, 64, 5)
piece.instrument("muted", MUTED_GUITAR, 90, 92, 25)
piece.instrument("cello", CELLO, 92, 40, 35)
piece.instrument("strings", STRINGS, 92, 50, 50)
piece.instrument("piano", PIANO, 82, 84, 75)
piece.instrument("steel", STEEL_GUITAR, 120, 58, 90)
piece.instrument("choir", CHOIR, 66, 64, 100)
piece.instrument("bells", BELLS, 70, 30, 100)
piece.instrument("horn", HORN, 104, 76, 85)
piece.instrument("trombone", TROMBONE, 84, 48, 60)

KICK, RIM, SNARE, HAT, SHAKER, RIDE_BELL, CRASH = 36, 37, 38, 42, 70, 53, 49
# One chord a bar: its root, and its third in half tones.
CHORDS = [("E2", 3), ("E2", 3), ("G2", 4), ("A2", 4), ("E2", 3), ("C2", 4), ("A1", 3), ("B1", 4)]

beat = partial(piece.beat, length=0.28)

for bar in range(BARS):
    at, part, turn = bar * BAR, bar // 8, bar % 4 == 3  # getting up steam; the tune; full speed; coasting, and the way back
    root, third = pitch(CHORDS[bar % 8][0]), CHORDS[bar % 8][1]
    coasting = 24 <= bar < 28
    beat("kit", at, "856856856856", SHAKER, 100)
    beat("kit", at, "89....78....", RIM, 104)
    beat("bass", at, "9.67.69.67.7", root, 104)
    beat("muted", at, "9.67.69.6767", root + 12, 110, length=0.2)
    if not coasting:
        beat("kit", at, "9.7...9.7...", KICK, 104)
        beat("kit", at, "...9....5978" if turn else "...9.....9..", SNARE, 104)
        beat("kit", at, "7..7..7..7..", RIDE_BELL if part == 2 else HAT, 84)
        beat("timpani", at, "9.......6678" if turn else "9...........", root + (12 if root < 40 else 0), 104)
        for i, step in enumerate((0, 0, 7, 12, 7, 0, 0, 0, 7, 12 + third, 12, 7)):
            piece.note("cello", at + i / 3, 0.3, root + 12 + step, 108 if i % 3 == 0 else 88)
            if part == 2:
                piece.note("strings", at + i / 3, 0.28, root + 24 + step, 104 if i % 3 == 0 else 86)
    for i, step in enumerate((24, 31, 36, 36 + third, 38, 31)):
        piece.note("piano", at + i * 2 / 3, 1.2, root + step, 78 if part in (0, 3) else 62)
    if part:
        for step in (24, 24 + third, 31):
            piece.note("choir", at, 4.05, root + step, 74)
    if bar % 4 == 0:
        piece.note("bells", at, 4, "E5" if bar % 8 == 0 else "B4", 80)

TUNE = [("B4", 2), ("E5", 2 / 3), ("D5", 1 / 3), ("B4", 1), ("A4", 2 / 3), ("G4", 1 / 3), ("E4", 3), ("G4", 1), ("B4", 1), ("D5", 2),
        ("C#5", 3), ("A4", 1), ("B4", 2), ("E5", 2 / 3), ("F#5", 1 / 3), ("G5", 1), ("E5", 3), ("C5", 1), ("E5", 1), ("C5", 1),
        ("A4", 2), ("B4", 2), ("D#5", 2)]
piece.line("steel", 8 * BAR, TUNE, 108)
piece.line("steel", 16 * BAR, TUNE, 112)
for name, down in (("horn", 12), ("trombone", 12)):
    piece.line(name, 16 * BAR, [(pitch(sound) - down, length) for sound, length in TUNE], 102)
for bar in (1, 4, 25, 28):
    for when, long in ((0, 0.6), (1, 2.6)):
        piece.chord("horn", bar * BAR + when, long, "E4 G4 B4 C#5", 84)
for bar in (0, 8, 16, 20, 28):
    piece.note("kit", bar * BAR, 3, CRASH, 84)

# The dip at 2 kHz leaves room for shouts and for the ticks of hits.
piece.write("music/depot", ["highpass", "50", "bass", "-6", "180", "treble", "+4", "3500", "equalizer", "2000", "1q", "-3",
                            "compand", "0.004,0.2", "-60,-60,-24,-19,0,-9"])
