"""The menu's music: `python3 music/menu.py`.

D minor, slow: a pulse in the low strings, a horn far off, then the whole orchestra.
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import (BASSES, BRASS, CHOIR, HARP, HORN, ORCHESTRAL_KIT, REVERSE_CYMBAL, SLOW_STRINGS, STRINGS, TAIKO, TAIKO_D,
                   TAIKO_F, TIMPANI, Score)

BAR = 4
CHORDS = {  # bass; what the low strings pulse on: root, third, fifth below; held notes
    "Dm": ("D2", ("D3", "F3", "A2"), "D3 A3 F4"), "F": ("F2", ("F3", "A3", "C3"), "C4 F3 A4"),
    "C": ("C2", ("C3", "E3", "G2"), "C4 G3 E4"),
    "Gm": ("G2", ("G2", "Bb2", "D3"), "D4 G3 Bb3"), "Bb": ("Bb1", ("Bb2", "D3", "F3"), "D4 F3 Bb3"),
    "Asus": ("A1", ("A2", "D3", "E3"), "D4 E3 A3"), "A": ("A1", ("A2", "C#3", "E3"), "C#4 E3 A3"),
}
FORM = "Dm Dm Bb Bb Gm Gm Asus A  Dm F C Gm Bb F Gm A  Bb C Dm F Bb Gm Asus A".split()

piece = Score(len(FORM) * BAR, 76)
piece.instrument("pulse", STRINGS, 96, 78, 50)
piece.instrument("basses", BASSES, 84, 84, 45)
piece.instrument("pad", SLOW_STRINGS, 82, 50, 90)
piece.instrument("violins", STRINGS, 112, 44, 85)
piece.instrument("horn", HORN, 112, 56, 95)
piece.instrument("brass", BRASS, 74, 76, 85)
piece.instrument("choir", CHOIR, 74, 64, 110)
piece.instrument("harp", HARP, 88, 36, 90)
piece.instrument("timpani", TIMPANI, 112, 70, 80)
piece.instrument("taiko", TAIKO, 118, 60, 70)
piece.instrument("cymbal", REVERSE_CYMBAL, 74, 64, 90)
piece.instrument("kit", ORCHESTRAL_KIT, 90, room=90, drums=True)

for bar, name in enumerate(FORM):
    at, part = bar * BAR, bar // 8  # three parts of eight bars: waiting, marching, triumph that ebbs away
    bass, (root, third, fifth), held = CHORDS[name]
    strong = (48, 66, 74)[part] - max(0, bar - 20) * 8
    for i, sound in enumerate((root, root, fifth, root, third, root, fifth, root)):
        piece.note("pulse", at + i / 2, 0.28, sound, strong + (14 if i % 4 == 0 else 0))
    piece.note("basses", at, 4, bass, (70, 84, 92)[part])
    piece.chord("pad", at, 4.1, held, (50, 62, 74)[part])
    if part:
        for when, loud in ((0, 104), (1.5, 62), (2, 84), (3, 70), (3.5, 78)):
            piece.note("taiko", at + when, 0.5, TAIKO_D if loud > 80 else TAIKO_F,
                       loud - (10 if part == 1 else max(0, bar - 20) * 12))
        piece.note("timpani", at, 1, "D2" if name in ("Dm", "Bb", "Gm") else "A2", 84)
    if part == 2:
        piece.chord("choir", at, 4.1, held, 66)
        piece.chord("brass", at, 3.8, held, 62)
    elif bar % 2 == 0:
        for i, sound in enumerate((root, third, fifth)):
            piece.note("harp", at + 2 + i / 2, 2, "".join((sound[:-1], str(int(sound[-1]) + 2))), 54)

piece.line("horn", 2 * BAR, [("A3", 1), ("D4", 3), ("F4", 1), ("E4", 0.5), ("D4", 2.5), (None, 1), ("Bb3", 1), ("D4", 1),
                             ("G4", 3), (None, 0.5), ("F4", 0.5), ("E4", 3), ("C#4", 1)], 66)
THEME = [("D4", 2.5), ("E4", 0.5), ("F4", 0.5), ("G4", 0.5), ("A4", 3), ("C5", 1), ("G4", 2), ("E4", 1), ("C4", 1),
         ("D4", 3), ("Bb3", 1), ("D4", 1), ("F4", 2), ("G4", 1), ("A4", 2.5), ("G4", 0.5), ("F4", 1), ("G4", 2), ("Bb4", 1),
         ("A4", 0.5), ("G4", 0.5), ("A4", 3), ("E4", 1)]
piece.line("horn", 8 * BAR, THEME, 92)
piece.line("violins", 12 * BAR, [("D5", 4), ("C5", 4), ("Bb4", 2), ("D5", 2), ("C#5", 4)], 62)
HYMN = [("D5", 2), ("F5", 2), ("E5", 2), ("G5", 1), ("E5", 1), ("F5", 1), ("E5", 1), ("D5", 2), ("A4", 3), ("C5", 1),
        ("D5", 2),
        ("Bb4", 2), ("G4", 2), ("Bb4", 1), ("D5", 1), ("A4", 4), ("A4", 2), ("G4", 1), ("E4", 1)]
piece.line("violins", 16 * BAR, HYMN, 88)
piece.line("horn", 16 * BAR, [(f"{sound[:-1]}{int(sound[-1]) - 1}", length) for sound, length in HYMN], 84)
for start, count in ((7, 8), (15, 10), (23, 6)):  # rolls that lead over
    for i in range(count * 2):
        piece.note("timpani", (start + 1) * BAR - count / 4 + i / 8, 0.15, "A2", 36 + i * 48 / count / 2)
for start in (8, 16):
    piece.note("cymbal", start * BAR - 2.6, 2.6, "C4", 78)
    piece.note("kit", start * BAR, 4, 57, 82)
piece.swell("horn", 21 * BAR, 12, 127, 60)
piece.swell("horn", BAR, 1, 127, 127)
piece.swell("violins", 8 * BAR, 1, 100, 100)
piece.swell("violins", 16 * BAR, 4, 96, 120)
piece.swell("violins", 21 * BAR, 12, 120, 56)
piece.swell("choir", 16 * BAR, 4, 70, 115)
piece.swell("choir", 21 * BAR, 12, 115, 40)
piece.swell("brass", 16 * BAR, 4, 80, 112)
piece.swell("brass", 21 * BAR, 11, 112, 45)

piece.write("music/menu", ["highpass", "40", "bass", "-6", "160", "treble", "+8", "2800", "compand", "0.02,0.5",
                           "-60,-60,-26,-22,0,-9"])
