"""The training yard's music: `python3 music/yard.py`.

Drums, a bass that never rests, and little else: it must not tire anybody.
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from score import (MUTED_GUITAR, ORCHESTRAL_KIT, PIZZICATO, STRINGS, SYNTH_BASS, TAIKO, TAIKO_D, TAIKO_F, TOM_A, TOM_D, TOM_F,
                   TOM_HIGH_A, TOMS, TREMOLO, TROMBONE, TUBA, Score)

BAR, BARS = 4, 32
piece = Score(BARS * BAR, 108, seed=3)
piece.instrument("taiko", TAIKO, 122, 60, 50)
piece.instrument("taiko 2", TAIKO, 104, 96, 60)
piece.instrument("toms", TOMS, 104, 34, 50)
piece.instrument("bass", SYNTH_BASS, 70, 64, 10)
piece.instrument("guitar", MUTED_GUITAR, 80, 40, 25)
piece.instrument("stabs", STRINGS, 90, 78, 60)
piece.instrument("pluck", PIZZICATO, 92, 50, 60)
piece.instrument("tremolo", TREMOLO, 74, 70, 80)
piece.instrument("low brass", TROMBONE, 92, 76, 70)
piece.instrument("tuba", TUBA, 88, 64, 60)
piece.instrument("kit", ORCHESTRAL_KIT, 92, room=45, drums=True)

SNARE, SIDE_STICK, HAT, CRASH, SHAKER = 38, 37, 42, 57, 70
# sixteenths: a figure is a loudness from 1 to 9, a dot is silence
BEATS = {
    "taiko": ("9..5..7...6.5...", "9..5..7...6.5.67"), "taiko 2": ("....6.....6.....", "....6.....6...55"),
    "toms": ("..........3.4...", "..3...3.4.4.5.67"), "shaker": ("4.3.5.3.4.3.5.3.", "4.3.5.3.4.3.5.34"),
    "stick": ("....5.......5...", "....5.......5..3"),
}
ROOTS = ["D", "D", "F", "D", "D", "D", "Bb", "C"]  # one a bar


def beat(name, at, figures, sound, most=118):
    for i, figure in enumerate(figures):
        if figure != ".":
            piece.note(name, at + i / 4, 0.24, sound, int(figure) * most / 9)


for bar in range(BARS):
    at, part, turn = bar * BAR, bar // 8, bar % 4 == 3  # drums; the guitar; brass and strings; a breath and the way back
    root = ROOTS[bar % 8]
    if part != 3 or bar >= 28:
        beat("taiko", at, BEATS["taiko"][turn], TAIKO_D)
        beat("taiko 2", at, BEATS["taiko 2"][turn], TAIKO_F)
        beat("toms", at, BEATS["toms"][turn], TOM_F if bar % 8 == 7 else TOM_D)
    else:
        beat("taiko", at, "9.......5...4...", TAIKO_D, 104)
    beat("kit", at, BEATS["shaker"][turn], SHAKER, 76)
    beat("kit", at, BEATS["stick"][turn], SIDE_STICK if part % 2 == 0 else SNARE, 92 if part % 2 == 0 else 74)
    low = 2 if root in ("D", "F", "C") else 1
    for i, figure in enumerate("7.557.5.7.557.65"):
        if figure != ".":
            lift = 1 if i in (6, 14) and part else 0
            piece.note("bass", at + i / 4, 0.2, f"{root}{low + lift}", int(figure) * 12)
            if part in (1, 2):
                piece.note("guitar", at + i / 4, 0.16, f"{root}{low + 1}", int(figure) * 11)
    if part == 2:
        fifth, third = {"D": ("A3", "F4"), "F": ("C4", "A4"), "Bb": ("F3", "D4"), "C": ("G3", "E4")}[root]
        for when, long in ((0, 0.4), (1.5, 0.4), (3, 0.3)):
            piece.chord("stabs", at + when, long, f"{root}4 {fifth} {third}", 84)
        if bar % 2 == 0:
            piece.note("low brass", at, 3.5, f"{root}3", 84)
            piece.note("tuba", at, 3.5, f"{root}2", 80)
    if part == 3:
        piece.chord("tremolo", at, 4.05, {"D": "D4 A4", "F": "F4 A4", "Bb": "F4 Bb4", "C": "E4 G4"}[root],
                    60 + (bar - 24) * 5)

HOOK = [("D4", 0.75), ("F4", 0.75), ("E4", 0.5), ("D4", 1), (None, 1), ("A4", 0.75), ("G4", 0.75), ("F4", 0.5), ("E4", 1),
        (None, 1)]
for bar in (8, 12, 16, 20, 24):
    piece.line("pluck", bar * BAR, HOOK, 84 if bar < 24 else 66)
piece.line("low brass", 28 * BAR, [("D3", 4), ("F3", 4), ("G3", 4), ("A3", 4)], 86)
for bar in (8, 16):
    piece.note("kit", bar * BAR, 3, CRASH, 78)
for i in range(16):  # into the start again
    piece.note("kit", BARS * BAR - 4 + i / 4, 0.2, SNARE, 34 + i * 4)
    if i >= 8:
        piece.note("toms", BARS * BAR - 4 + i / 4, 0.2, (TOM_HIGH_A, TOM_F, TOM_D, TOM_A)[(i - 8) // 2], 70 + i * 2)

piece.write("music/yard", ["highpass", "40", "bass", "-6", "150", "treble", "+9", "2800", "compand", "0.008,0.25",
                           "-60,-60,-24,-19,0,-8"])
