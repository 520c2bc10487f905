"""The refinery's fights: `python3 music/refinery.py`.

A plant's music, in C minor: a sequencer runs like a pump, hammers fall on steel, and the strings rise and sink as a siren
does. The brass has the tune, and the choir joins it for the end of the campaign.
"""
import os
import sys
from functools import partial

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import BRASS, CHOIR, DRIVEN_GUITAR, HORN, ROCK_KIT, STRINGS, SYNTH_BASS, TIMPANI, TREMOLO, Score, pitch

SAW, VIBRAPHONE = 81, 11
BAR, BARS = 4, 32
piece = Score(BARS * BAR, 128, seed=16)
piece.instrument("kit", ROCK_KIT, 104, room=40, drums=True)
piece.instrument("timpani", TIMPANI, 90, 60, 50)
piece.instrument("bass", SYNTH_BASS, 72, 64, 5)
piece.instrument("pump", SAW, 68, 88, 45)
piece.instrument("guitar", DRIVEN_GUITAR, 72, 34, 25)
piece.instrument("siren", TREMOLO, 88, 50, 80)
piece.instrument("strings", STRINGS, 92, 44, 50)
piece.instrument("lamps", VIBRAPHONE, 88, 96, 100)
piece.instrument("choir", CHOIR, 76, 64, 100)
piece.instrument("horn", HORN, 112, 72, 80)
piece.instrument("brass", BRASS, 92, 56, 60)

KICK, SNARE, HAT, OPEN_HAT, ANVIL, HAMMER, CRASH = 36, 40, 42, 46, 53, 68, 49
# One chord a bar: its root, and its third in half tones.
CHORDS = [("C2", 3), ("C2", 3), ("Ab1", 4), ("Bb1", 4), ("C2", 3), ("Db2", 4), ("F2", 3), ("G1", 4)]

beat = partial(piece.beat, length=0.2)

for bar in range(BARS):
    at, part, turn = bar * BAR, bar // 8, bar % 4 == 3  # the night shift; the tune; the alarm; a lull, and the way back
    root, third = pitch(CHORDS[bar % 8][0]), CHORDS[bar % 8][1]
    beat("kit", at, "8575857585758575", HAT, 92)
    beat("kit", at, "......8......7..", HAMMER, 84)
    beat("bass", at, "9.77.79.9.77.797", root, 104)
    for i, step in enumerate((0, 12, 7, 0, 12, 7, 12 + third, 12, 0, 12, 7, 0, 12, 7, 19, 12)):
        piece.note("pump", at + i / 4, 0.16, root + 24 + step, 104 if i % 8 in (0, 3, 6) else 76)
    if not 24 <= bar < 28:
        beat("kit", at, "9...9...9...9..7", KICK, 104)
        beat("kit", at, "....9.....579789" if turn else "....9.......9...", SNARE, 100)
        beat("kit", at, "..7...7...7...7.", ANVIL if part == 2 else OPEN_HAT, 76)
        beat("timpani", at, "9.....7.....6678" if turn else "9.....7.........", root + 12, 100)
    if part in (1, 2) or bar >= 28:
        for step in (12, 19):
            beat("guitar", at, "9..8..9.9..8..87", root + step, 104)
    if part == 2:
        beat("strings", at, "9779779797797797", root + 36, 104)
        for step in (24, 24 + third, 31):
            piece.note("choir", at, 4.05, root + step, 88)
    if part in (0, 3):
        piece.line("lamps", at + 0.5, [(root + 43, 1), (root + 48, 0.5), (root + 36 + third, 2)], 84)
        piece.line("siren", at, [(root + 31, 2), (root + 36, 2)], 84)

TUNE = [("C4", 1.5), ("G4", 2.5), ("F4", 0.5), ("Eb4", 0.5), ("F4", 0.5), ("G4", 2.5), ("Ab4", 1.5), ("C5", 2.5), ("Bb4", 1.5), ("F4", 2.5),
        ("G4", 1.5), ("C5", 1.5), ("Eb5", 1), ("Db5", 3), ("Ab4", 1), ("C5", 1.5), ("Ab4", 1.5), ("F4", 1), ("G4", 2), ("B4", 2)]
piece.line("horn", 8 * BAR, TUNE, 110)
for name in ("horn", "brass"):
    piece.line(name, 16 * BAR, TUNE, 112)
for bar in (0, 8, 16, 20, 28):
    piece.note("kit", bar * BAR, 3, CRASH, 84)

# The dip at 2 kHz leaves room for shouts and for the ticks of hits.
piece.write("music/refinery", ["highpass", "50", "bass", "-6", "180", "treble", "+2", "3500", "equalizer", "2000", "1q", "-3",
                               "compand", "0.004,0.2", "-60,-60,-24,-19,0,-9"])
