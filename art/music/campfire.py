"""What is played at the base's fire: `python3 music/campfire.py`. One guitar, picked, in the menu's key."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import Score

NYLON_GUITAR = 24
CHORDS = {"Dm": "D3 A3 D4 F4", "F": "F2 A3 C4 F4", "C": "C3 G3 C4 E4", "Gm": "G2 G3 Bb3 D4", "Bb": "Bb2 F3 Bb3 D4", "A": "A2 A3 C#4 E4"}
FORM = zip("Dm F C Gm Bb F Gm A".split(), ("A4 F4", "A4 C5", "G4 E4", "G4 Bb4", "F4 D4", "F4 A4", "G4 F4", "E4 A4"))

piece = Score(32, 96)
piece.instrument("guitar", NYLON_GUITAR, 110, 64, 45)
for bar, (chord, tune) in enumerate(FORM):
    strings = CHORDS[chord].split()
    for eighth, string in enumerate((0, 1, 2, 3, 1, 2, 3, 2)):
        piece.note("guitar", bar * 4 + eighth / 2, 3.5 if string == 0 else 1, strings[string], 74 if string == 0 else 58)
    piece.line("guitar", bar * 4, zip(tune.split(), (2.5, 1.5)), 88)
piece.write("music/campfire", ["highpass", "70", "treble", "+4", "2800"])
