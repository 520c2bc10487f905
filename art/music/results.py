"""The end of a level: `python3 music/results.py`. A fanfare in D major, its fall in D minor, and the sound of a card."""
from score import BASSES, BRASS, HORN, ORCHESTRAL_KIT, SLOW_STRINGS, STRINGS, TIMPANI, TROMBONE, Score
from synth import burst, finish, seed, write

TRUMPET, GLOCKENSPIEL = 56, 9
THIRD = 1 / 3

won = Score(12, 138)
for name, programme, volume, pan in (("trumpet", TRUMPET, 108, 58), ("brass", BRASS, 96, 76), ("trombone", TROMBONE, 92, 48),
                                     ("strings", STRINGS, 84, 64), ("timpani", TIMPANI, 112, 64), ("bells", GLOCKENSPIEL, 62, 84)):
    won.instrument(name, programme, volume, pan)
won.instrument("kit", ORCHESTRAL_KIT, 92, drums=True)
won.line("trumpet", 0, [("A4", THIRD), ("A4", THIRD), ("A4", THIRD), ("D5", 1), ("C5", 0.5), ("E5", 0.5), ("F#5", 2.6)], 108)
for at, length, chord, bass in ((1, 0.95, "D4 F4 Bb4", "Bb2"), (2, 0.95, "E4 G4 C5", "C3"), (3, 2.6, "F#4 A4 D5", "D3")):
    won.chord("brass", at, length, chord, 100)
    won.chord("strings", at, length, chord, 96)
    won.note("trombone", at, length, bass, 100)
    won.note("timpani", at, 1, bass, 112)
for i in range(6):
    won.note("kit", i / 6, 0.15, 38, 60 + i * 8)
won.note("kit", 3, 3, 57, 100)
won.line("bells", 3, [("D6", 0.25), ("F#6", 0.25), ("A6", 0.25), ("D7", 1)], 80)
won.write_once("results/win", ["highpass", "50", "treble", "+5", "2800"], 3.8, 0.075)

lost = Score(12, 84)
for name, programme, volume in (("horn", HORN, 110), ("strings", SLOW_STRINGS, 90), ("basses", BASSES, 84), ("timpani", TIMPANI, 104)):
    lost.instrument(name, programme, volume, room=90)
lost.line("horn", 0, [("A4", 0.75), ("G4", 0.25), ("F4", 0.5), ("E4", 0.5), ("D4", 2)], 88)
for at, chord, bass in ((0, "G3 Bb3 D4", "G2"), (2, "F3 A3 D4", "D2")):
    lost.chord("strings", at, 2, chord, 80)
    lost.note("basses", at, 2, bass, 84)
    lost.note("timpani", at, 1, bass, 92)
lost.write_once("results/fail", ["highpass", "50", "treble", "+5", "2800"], 4.2, 0.065)

seed("results")
write("results/card", finish(burst({250: (0.8, 0.03), 900: (1, 0.018), 3600: (0.6, 0.012)}, 0.004), -20))
