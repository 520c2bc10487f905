"""What is there to be shot at: `blender -b -P props/shootables.py -- [NAME ...]`. Fronts look along -y. Red explodes."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run

FLAME = [(0, -0.36), (0.2, -0.28), (0.27, -0.08), (0.19, 0.18), (0.11, 0.04), (0.03, 0.42), (-0.14, 0.16), (-0.19, 0.24),
         (-0.27, -0.06), (-0.2, -0.28)]


def warning(part, radius, height, size):
    """A flame on a white diamond, four times round a drum."""
    for turn in range(0, 360, 90):
        with part.within(turn=(0, 0, turn)), part.within((0, -radius, height), scale=size):
            part.box((0.86, 0.06, 0.86), (0, 0, 0), "white", turn=(0, 45, 0), tint=1.25)
            part.prism(FLAME, 0.03, "rubber", axis="y", at=(0, -0.04, 0), tint=0.6)


def barrel(name):
    """A drum of fuel, 0.95 m high."""
    model = Model("shootables/" + name, reach=0.2, plain=True)
    part = model.part("Barrel")
    profile = [(0.305, 0), (0.31, 0.02), (0.3, 0.05), (0.3, 0.24), (0.315, 0.26), (0.3, 0.28), (0.3, 0.68), (0.315, 0.70),
               (0.3, 0.72), (0.3, 0.90), (0.31, 0.92), (0.31, 0.95)]
    part.lathe(profile, "danger", 14, tint=1.2)
    part.lathe([(0.303, 0.77), (0.303, 0.85)], "amber", 14, tint=1.2)
    part.lathe([(0.035, 0.95), (0.035, 0.975)], "steel", 6, at=(0.16, 0.08, 0))
    warning(part, 0.3, 0.48, 0.3)
    model.save()


def stump(name):
    """What is left of the drum: its foot, the wall torn into strips that bend outwards, and the lid on one of them."""
    model = Model("shootables/" + name, reach=0.2, plain=True)
    part = model.part("Stump")
    part.lathe([(0.3, 0), (0.31, 0.02), (0.3, 0.05), (0.3, 0.17), (0.315, 0.19), (0.3, 0.21), (0.26, 0.21), (0.26, 0.04), (0, 0.04)],
               lambda centre: "rubber" if centre.xy.length < 0.27 else "rust", 15, tint=0.55)
    # Where each strip begins and ends in degrees, its height, how far it leans out, how much of its width is left at the top.
    for start, end, height, out, left in ((-35, 35, 0.24, 0.08, 0.8), (35, 95, 0.08, 0.1, 0.5), (95, 150, 0.12, 0.16, 0.45),
                                          (150, 215, 0.2, 0.15, 0.45), (215, 275, 0.26, 0.08, 0.6), (275, 325, 0.16, 0.12, 0.4)):
        points = []
        for up in (0, 0.55, 1):
            ways = [math.radians((start + end) / 2 + (end - start) * (1 - up + up * left) * (i / 3 - 0.5)) for i in range(4)]
            for far, column in [(0.3, i) for i in range(4)] + [(0.26, i) for i in (3, 2, 1, 0)]:
                far, way = far + out * up * up, ways[column]
                points.append((far * math.cos(way), far * math.sin(way), 0.2 + height * up + (up == 1) * column % 2 * 0.05))
        faces = [(r + i, r + (i + 1) % 8, r + 8 + (i + 1) % 8, r + 8 + i) for r in (0, 8) for i in range(8)]
        part.solid(points, faces + [(16 + i, 17 + i, 22 - i, 23 - i) for i in range(3)],
                   lambda centre: "dark-steel" if centre.z > 0.3 else "rust", tint=0.6)
    half = [(0.3 * math.sin(a), 0.3 * math.cos(a)) for a in (math.pi * i / 6 for i in range(7))]
    with part.within((0.47, 0, 0.42), (0, 48, 14)):
        for turn in ((0, 20, 0), (0, 20, 180)):
            part.prism(half, 0.04, "rust", axis="z", turn=turn, tint=0.7)
    model.save()


def cylinder(name):
    """A gas bottle, 1.2 m high."""
    model = Model("shootables/" + name, reach=0.15, plain=True)
    part = model.part("Cylinder")
    part.lathe([(0.17, 0), (0.19, 0.04), (0.19, 0.9), (0.15, 1.02), (0.06, 1.08)], "danger", 12, tint=1.2)
    part.lathe([(0.193, 0.78), (0.193, 0.86)], "white", 12)
    part.lathe([(0.03, 1.08), (0.03, 1.17), (0.07, 1.17), (0.07, 1.2)], "brass", 8)
    warning(part, 0.19, 0.52, 0.19)
    model.save()


def target(name):
    """A man of steel plate on a stand. "Plate" has its origin on the hinge, 0.7 m up; its head ends at 1.75 m."""
    model = Model("shootables/" + name, reach=0.2, plain=True)
    stand = model.part("Stand")
    for x in (-0.24, 0.24):
        stand.box((0.09, 0.8, 0.08), (x, 0, 0.04), "wood", bevel=0.01)
        stand.box((0.07, 0.07, 0.68), (x, 0, 0.4), "wood", bevel=0.01)
        stand.beam((x, -0.33, 0.08), (x, 0, 0.5), (0.04, 0.05), "wood-grey")
    stand.box((0.5, 0.03, 0.12), (0, 0.045, 0.36), "wood-grey")
    stand.rod((-0.3, 0, 0.7), (0.3, 0, 0.7), 0.03, "dark-steel")
    plate = model.part("Plate", at=(0, 0, 0.7))
    half = [(0.17, 0), (0.3, 0.12), (0.32, 0.62), (0.23, 0.74), (0.07, 0.77), (0.07, 0.8), (0.12, 0.85), (0.12, 0.99), (0.06, 1.05)]
    outline = half + [(-x, z) for x, z in reversed(half)]
    plate.prism(outline, 0.04, "white", axis="y", tint=1.2)
    plate.prism([(x * 1.09, z * 1.04 - 0.015) for x, z in outline], 0.02, "dark-steel", axis="y", tint=0.7)
    for turn in (0, 180):
        with plate.within(turn=(0, 0, turn)):
            plate.disc(0.25, (0, -0.024, 0.42), "danger", inner=0.17, tint=1.2)
            plate.disc(0.09, (0, -0.024, 0.42), "danger", tint=1.2)
            plate.disc(0.05, (0, -0.024, 0.92), "danger", corners=10, tint=1.2)
    model.save()


def bottle(name):
    """A bottle, larger than life so that a thumb finds it: 0.42 m."""
    model = Model("shootables/" + name, reach=0, ground=False)
    part = model.part("Bottle")
    part.lathe([(0.06, 0), (0.068, 0.015), (0.068, 0.23), (0.026, 0.31), (0.024, 0.39), (0.031, 0.395), (0.031, 0.42)], "bottle", 8,
               tint=1.2)
    part.lathe([(0.07, 0.07), (0.07, 0.18)], "white", 8, tint=1.2)
    model.save()


def can(name):
    """An open tin, 0.26 m high."""
    model = Model("shootables/" + name, reach=0, ground=False, plain=True)
    part = model.part("Can")
    part.lathe([(0.1, 0), (0.1, 0.015), (0.094, 0.02), (0.094, 0.24), (0.1, 0.245), (0.1, 0.26)], "steel", 10, tint=1.25)
    part.lathe([(0.096, 0.05), (0.096, 0.21)], "amber", 10, tint=1.2)
    part.lathe([(0.097, 0.11), (0.097, 0.15)], "teal", 10)
    model.save()


def door(name):
    """A door of 1.2 x 2.1 m: "Whole", and the same as six pieces with their origins in their middles."""
    model = Model("shootables/" + name, reach=0, plain=True)
    whole = model.part("Whole")
    for i in range(6):
        at, tint = ((i % 3 - 1) * 0.4, 0, 0.525 + i // 3 * 1.05), whole.random.uniform(0.9, 1.15)
        for part, middle in ((whole, at), (model.part(f"Piece{i + 1}", at), (0, 0, 0))):
            with part.within(middle):
                for x in (-0.1, 0.1):
                    part.box((0.19, 0.04, 1.05), (x, 0, 0), "wood", tint=tint + x * 0.6)
                part.box((0.4, 0.09, 0.14), (0, 0, 0.15 if i // 3 else -0.15), "wood-grey")
    model.save()


def charge(name):
    """Three sticks, taped together, with a timer on both sides: 0.26 m long."""
    model = Model("shootables/" + name, reach=0, ground=False, plain=True)
    part = model.part("Charge")
    for z in (-0.055, 0, 0.055):
        part.box((0.26, 0.06, 0.052), (0, 0, z), "white", bevel=0.008, tint=1 + z * 2)
    for x in (-0.095, 0.095):
        part.box((0.03, 0.068, 0.17), (x, 0, 0), "rubber")
    part.box((0.12, 0.1, 0.1), (0, 0, 0), "dark-steel", bevel=0.006)
    part.box((0.085, 0.108, 0.03), (0, 0, 0.022), "danger")
    for x in (-0.03, 0, 0.03):
        part.box((0.018, 0.11, 0.018), (x, 0, -0.022), "amber")
    model.save()


def debris(name):
    """White bits, 1 m across, for effects to colour and scale: "Clod", "Shard" and "Scrap"."""
    model = Model("shootables/" + name, reach=0, ground=False, plain=True)
    model.part("Clod").stone((0.5, 0.4, 0.35), (0, 0, 0), "plain", corners=8)
    model.part("Shard").prism([(-0.3, -0.4), (0.35, -0.2), (0, 0.6)], 0.06, "plain")
    model.part("Scrap").sheet([[(-0.5, -0.3, 0.2), (0, -0.4, 0), (0.4, -0.2, 0.15)],
                               [(-0.3, 0.4, 0.25), (0.05, 0.25, 0), (0.5, 0.45, 0.3)]], "plain", 0.03)
    model.save()


run({make.__name__: make for make in (barrel, stump, cylinder, target, bottle, can, door, charge, debris)})
