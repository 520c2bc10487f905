"""The wharf under the cranes: `blender -b -P props/wharf.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import run
from mathutils import Vector
from shipping import SIDES, TURN, mark, patch, railing, ribs, scenery

UP = 3.6  # gantry and roof


def propeller(name):
    """A ship's screw, 5.4 m across, upright on a low loader."""
    model, part = scenery(name, 0)
    part.box((6.4, 2.2, 0.3), (0, 0, 0.75), "turquoise")
    for x in (-2.7, -1.9, -1.1, 1.1, 1.9, 2.7):
        part.lathe([(0.34, -1.12), (0.34, 1.12)], "rubber", 8, axis="y", at=(x, 0, 0.34))
        part.disc(0.16, (x, -1.125, 0.34), "whitewash", corners=8)
    for side in SIDES:
        part.beam((side * 1.6, 0.7, 0.9), (0, 0.7, 3.3), (0.3, 0.3), "navy")
    with part.within((0, 0, 3.4)):
        part.lathe([(0.55, -0.8), (0.6, 0.3), (0.42, 0.75), (0, 1.1)], "brass", 12, axis="y", tint=1.1)
        for blade in range(5):
            with part.within(turn=(0, blade * 72 + 8, 0)):
                part.sheet([[(sweep + t * half, t * half * (0.9 - r * 0.2), r - 0.12 * t * t * r / 2.7) for t in (-1, -0.5, 0, 0.5, 1)]
                            for r, half, sweep in ((0.4, 0.25, 0), (0.9, 0.45, 0), (1.5, 0.7, 0.08), (2.1, 0.76, 0.22), (2.5, 0.56, 0.38), (2.72, 0.2, 0.5))],
                           "brass", 0.06, tint=1.25)
    model.save()


def drum(name):
    """A drum of cable, 2.5 m high and 1.7 m along y."""
    model, part = scenery(name, 0)
    with part.within((0, 0, 1.25)):
        part.lathe([(0.92 + 0.06 * (i % 2), i * 0.1 - 0.7) for i in range(15)], "navy", 12, axis="y")
        for turn in (0, 180):
            with part.within(turn=(0, 0, turn)):
                part.lathe([(1.25, 0.7), (1.25, 0.85)], "wood", 16, axis="y", tint=1.2)
                part.disc(1.24, (0, -0.856, 0), "sea-blue", inner=1.08)
                part.disc(0.3, (0, -0.856, 0), "navy", corners=10)
                for i in range(6):
                    part.disc(0.06, (0.66 * math.cos(i * TURN / 6), -0.856, 0.66 * math.sin(i * TURN / 6)), "dark-steel", corners=6)
    model.save()


def pipes(name):
    """Cover: 2.1 m wide and 1 m high."""
    model, part = scenery(name, 0)
    for y, z in ((-0.17, 0.22), (0.17, 0.22), (-0.17, 0.53), (0.17, 0.53), (-0.17, 0.84), (0.17, 0.84)):
        part.lathe([(0.11, -1.05), (0.16, -1.05), (0.16, 1.05), (0.11, 1.05)], part.random.choice(("sea-blue", "turquoise")), 8, axis="x", at=(0, y, z), hoop=True, tint=1.15)
    for x in (-0.65, 0.65):
        part.box((0.07, 0.68, 1), (x, 0, 0.5), "signal-yellow", tint=1.15)
    model.save()


def buoy(name):
    """Ashore for painting: 2.4 m across and 5 m high."""
    paint = {"yellow": "signal-yellow", "turquoise": "turquoise"}[name.split("-")[1]]
    model, part = scenery(name, 0)
    part.lathe([(0.7, 0), (1.2, 0.7)], "weed", 12)
    part.lathe([(1.2, 0.7), (1.2, 1.7), (0.75, 2.1)], paint, 12, tint=1.15)
    part.lathe([(1.23, 1.05), (1.23, 1.35)], "whitewash", 12, tint=1.2)
    for i in range(4):
        x, y = math.cos((i + 0.5) * TURN / 4), math.sin((i + 0.5) * TURN / 4)
        part.rod((x * 0.68, y * 0.68, 2.1), (x * 0.28, y * 0.28, 4.1), 0.05, paint, 4)
    for z, radius in ((2.9, 0.56), (4.1, 0.42)):
        part.lathe([(radius, z), (radius, z + 0.08)], paint, 8)
    part.lathe([(0.26, 3.05), (0.16, 3.35), (0, 3.5)], "brass", 8)
    part.lathe([(0.14, 4.18), (0.14, 4.5)], "whitewash", 6, tint=1.25)
    part.lathe([(0.32, 4.5), (0, 5)], "navy", 6)
    model.save()


def rails(name):
    """60 m of the cranes' track along y, let into the paving."""
    model, part = scenery(name, 0)
    for side in SIDES:
        mark(part, side * 0.75, 0, 0.3, 60, "dark-steel")
        part.box((0.08, 60, 0.03), (side * 0.75, 0, 0.015), "rail", tint=1.2)
        for i in range(40):
            mark(part, side * 1.2, i * 1.5 - 29.25, 0.16, 0.9, "signal-yellow", tint=1.15)
    model.save()


def gantry(name):
    """A walk from x = -3 to 10 and y = -2.5 to 1.4; stairs 3 m wide come up to it from y = -10.5."""
    model, part = scenery(name, 0)
    for i in range(13):
        part.box((0.97, 3.9, 0.08), (i - 2.5, -0.55, UP - 0.04), "wagon-slate", tint=part.random.uniform(0.75, 0.9))
        mark(part, i - 2.5, 1.27, 0.97, 0.24, ("signal-yellow", "navy")[i % 2], z=UP + 0.006, tint=1.15)
    for y in (-2.4, 1.3):
        part.box((13, 0.25, 0.5), (3.5, y, UP - 0.33), "signal-yellow", tint=1.1)
        for x in (-2.8, 3, 8.8):
            part.box((0.35, 0.35, UP - 0.5), (x, y, UP / 2 - 0.25), "signal-yellow", tint=1.1)
    railing(part, [(x, 1.35, UP) for x in (2.2, 4.15, 6.1, 8.05, 10)])
    railing(part, [(x, -2.45, UP) for x in (1.5, 3.6, 5.7, 7.8, 10)])
    railing(part, [(-1.5, -2.45, UP), (-2.95, -2.45, UP), (-2.95, -0.5, UP), (-2.95, 1.35, UP), (-1.2, 1.35, UP)])
    for i in range(20):
        part.box((3, 0.42, 0.18), (0, -10.1 + i * 0.39, (i + 0.5) * UP / 20 - 0.01), "wagon-slate", tint=0.85)
        mark(part, 0, -10.27 + i * 0.39, 3, 0.07, "signal-yellow", z=(i + 1) * UP / 20 - 0.004, tint=1.15)
    for side in SIDES:
        part.beam((side * 1.55, -10.5, -0.05), (side * 1.55, -2.5, UP - 0.05), (0.1, 0.45), "signal-yellow", tint=1.1)
        railing(part, [(side * 1.55, -10.5 + i * 2, i * UP / 4) for i in range(5)])
    model.save()


def jib(name):
    """A slewing crane. The rope from its jib ends 5.9 m up, 2 m to the right and 6 m ahead."""
    model, part = scenery(name, 0)
    part.lathe([(1.2, 0), (1.2, 0.4), (0.7, 0.7), (0.6, 3.2), (1, 3.5)], "whitewash", 10, tint=1.15)
    for z in (1, 1.6):
        part.lathe([(0.71, z), (0.7, z + 0.3)], "navy", 10)
    reach = math.hypot(2, 6)
    with part.within(turn=(0, 0, math.degrees(math.atan2(2, 6)))):
        part.box((2, 3, 1.9), (0, 0.4, 4.45), "signal-yellow", bevel=0.08, tint=1.15)
        part.box((2.04, 1.1, 0.8), (0, -0.58, 4.75), "glass", tint=1.25)
        part.box((2.2, 0.9, 1.2), (0, 2.2, 4.2), "navy")
        tip, top = Vector((0, -reach, 8.1)), Vector((0, 0.9, 7.6))
        chords = [[Vector((side * 0.5, -0.8, 5.4)).lerp(tip + Vector((side * 0.14, 0, 0)), i / 6) for i in range(7)] for side in SIDES]
        for i in range(6):
            part.rod(chords[i % 2][i], chords[1 - i % 2][i + 1], 0.04, "signal-yellow", 4, tint=1.15)
        for side, chord in zip(SIDES, chords):
            part.beam(chord[0], chord[-1], (0.14, 0.2), "signal-yellow", tint=1.15)
            part.beam((side * 0.8, 1.4, 5.4), top, (0.12, 0.12), "signal-yellow")
        part.rod(top, tip, 0.025, "dark-steel", 4)
        part.lathe([(0.3, -0.1), (0.3, 0.1)], "navy", 10, axis="x", at=tip)
        for x in (-0.07, 0.07):
            part.rod((x, -reach, 8), (x, -reach, 5.9), 0.022, "dark-steel", 4)
    model.save()


def hook(name):
    """Red, for it is to be shot. Its block is 0.6 m above the origin."""
    model, part = scenery(name, 0)
    part.lathe([(0.3, -0.14), (0.38, -0.08), (0.38, 0.08), (0.3, 0.14)], "danger", 12, axis="y", at=(0, 0, 0.66), tint=1.25)
    part.lathe([(0.12, -0.16), (0.12, 0.16)], "whitewash", 8, axis="y", at=(0, 0, 0.66), tint=1.25)
    bend = [(0, 0, 0.34)] + [(0.17 * math.sin(a), 0, 0.04 + 0.17 * math.cos(a)) for a in (-i * TURN / 8 for i in range(7))]
    for a, b in zip(bend, bend[1:]):
        part.rod(a, b, 0.06, "danger", 5, tint=1.25)
    model.save()


def fruit(part, at):
    part.clump((0.11, 0.085, 0.085), at, "signal-yellow", turn=(0, 0, part.random.uniform(0, 180)), tint=1.25)


def lemon(name):
    model, part = scenery(name, 0)
    fruit(part, (0, 0, 0))
    model.save()


def load(name):
    """Crates of lemons on a pallet, 2.2 m wide; their slings meet 2.2 m up."""
    model, part = scenery(name, 0)
    part.box((2.3, 1.7, 0.14), (0, 0, 0.07), "wood", tint=0.8)
    for x in (-0.54, 0.54):
        for y in (-0.4, 0.4):
            part.box((1, 0.72, 1.1), (x, y, 0.7), "signal-yellow", tint=0.9)
            for z in (0.28, 0.58, 0.88, 1.16):
                part.box((1.04, 0.76, 0.21), (x, y, z), "wood", tint=part.random.uniform(1, 1.25))
            for i in range(12):
                fruit(part, (x + (i % 4 - 1.5) * 0.23, y + (i // 4 - 1) * 0.22, 1.28))
            corner = (x * 2.08, y * 2.05)
            part.rod((*corner, 0.1), (*corner, 1.28), 0.03, "navy", 4)
            part.rod((*corner, 1.28), (0, 0, 2.2), 0.03, "navy", 4)
    model.save()


def spill(name):
    """What is left of the load."""
    model, part = scenery(name, 0)
    spread = part.random.gauss
    part.clump((1.1, 0.9, 0.3), (0, 0, 0), "signal-yellow", 2, rough=0.06, tint=1.1)
    for _ in range(130):
        x, y = spread(0, 1.1), spread(0, 1.1)
        fruit(part, (x, y, 0.08 + 0.26 * max(0, 1 - x * x - y * y)))
    for _ in range(22):
        part.box((1, 0.2, 0.03), (spread(0, 0.9), spread(0, 0.9), part.random.uniform(0.04, 0.2)), "wood",
                 turn=(spread(0, 12), spread(0, 14), part.random.uniform(0, 180)), tint=part.random.uniform(0.9, 1.25))
    model.save()


def shed(name):
    """A flat roof 16 m wide, from y = 0 to 22, as high as the gantry. Its parapet is open at the front, from x = -1.4 to 2.5."""
    model, part = scenery(name, 0)
    part.box((15.8, 21.8, UP - 0.1), (0, 11, UP / 2 - 0.05), "whitewash", tint=1.15)
    for i in range(16):
        part.box((1, 22, 0.1), (i - 7.5, 11, UP - 0.05), "turquoise" if i % 4 == 0 else "whitewash", tint=0.95 + 0.08 * (i % 2))
        part.box((0.05, 22, 0.03), (i - 7, 11, UP + 0.015), "wagon-slate")
    for side in SIDES:
        railing(part, [(side * 7.9, i * 2.2, UP) for i in range(11)])
        with part.within((0, 11, 0), (0, 0, side * 90)):
            for x in (-7, 0, 7):
                with part.within((x, 0, 0)):
                    ribs(part, 3.6, 0, 2.9, -7.98, "sea-blue")
    railing(part, [(i * 2 - 8, 21.9, UP) for i in range(9)])
    railing(part, [(x, 0.1, UP) for x in (-7.9, -5.7, -3.5, -1.4)])
    railing(part, [(x, 0.1, UP) for x in (2.5, 4.3, 6.1, 7.9)])
    for x in (-4, 5.2):  # the stair heads, 2.4 x 3 m
        part.box((2.4, 3, 2.5), (x, 14.5, UP + 1.25), "whitewash", tint=1.2)
        part.box((2.7, 3.3, 0.16), (x, 14.5, UP + 2.58), "turquoise")
        patch(part, x, UP + 1, 0.95, 2, 12.99, "sea-blue", 1.1)
    for x, y in ((-1.7, 19), (3.4, 20)):
        part.lathe([(0.25, UP), (0.25, UP + 1.2), (0.42, UP + 1.3), (0.46, UP + 1.6), (0.3, UP + 1.85), (0, UP + 1.9)], "rail", 10, at=(x, y, 0), tint=1.2)
    model.save()


def cooler(name):
    """Cover on a roof: 2.1 m wide and 1 m high."""
    model, part = scenery(name, 0.3)
    part.box((2.1, 0.66, 0.88), (0, 0, 0.56), "wagon-slate", bevel=0.03, tint=1.2)
    part.box((1.9, 0.5, 0.12), (0, 0, 0.06), "navy")
    for turn in (0, 180):
        for x in (-0.5, 0.5):
            with part.within(turn=(0, 0, turn)), part.within((x, -0.335, 0.56)):
                part.disc(0.33, (0, 0, 0), "navy")
                part.disc(0.38, (0, 0, 0), "whitewash", inner=0.33, tint=1.2)
                for blade in range(3):
                    part.box((0.58, 0.01, 0.09), (0, -0.01 - blade * 0.004, 0), "rail", turn=(0, blade * 60 + x * 40, 0))
    model.save()


run({**{make.__name__: make for make in (propeller, drum, pipes, rails, gantry, jib, hook, lemon, load, spill, shed, cooler)},
     "buoy-yellow": buoy, "buoy-turquoise": buoy})
