"""The land that a train ride goes through: `blender -b -P props/lineside.py -- [NAME ...]`.

Each stretch is two models, its ground and what stands on it, without the tracks: the ridden one lies at x = 0, the other at
x = -4.5. All grounds end in the same outline, so that they meet in any order. Nothing lower than 7.5 m comes near the tracks.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector
from props.uplands import far_pine, grow_pine, lumps, mossy, ramp
from railway import SIDES, gantry

MIDDLE = -2.25  # between the tracks
ACROSS = (0, 5.4, 7, 9, 12, 16, 21, 28, 37, 48, 62)  # the ground's corners, from there


class Stretch:
    """`relief(out, y)` is the ground's height in its middle, `out` metres to a side; towards its ends that fades."""

    def __init__(self, name, relief=lambda out, y: 0, length=30):
        self.name, self.relief, self.half = "rail/land/" + name, relief, length / 2
        self.lay_ground()
        self.model = Model(self.name, reach=0, ground=False, plain=True)
        self.part = self.model.part(name.capitalize())
        self.chance = self.part.random

    def height(self, x, y):
        out, inside = abs(x - MIDDLE), ramp(self.half - abs(y), 0, 7)
        bumps = lumps(x, y + 7 * len(self.name), 8) * ramp(out, 6, 16)
        return 15 * ramp(out, 14, 70) + inside * (self.relief(out, y) + bumps)

    def lay_ground(self):
        model = Model(self.name + "-ground", reach=0, ground=False)
        part = model.part("Ground")
        xs = sorted({MIDDLE + side * out for out in ACROSS for side in SIDES})
        ys = [-self.half + 2.5 * i for i in range(round(self.half / 1.25) + 1)]
        part.points = [Vector((x, y, self.height(x, y))) for y in ys for x in xs]
        for row in range(len(ys) - 1):
            for a in range(row * len(xs), (row + 1) * len(xs) - 1):
                b = a + len(xs)
                part.faces += [(face, "terrain", Vector((1, 1, 1))) for face in ([a, a + 1, b + 1], [a, b + 1, b])]
        model.save()

    def place(self, side, near, far):
        x, y = MIDDLE + side * self.chance.uniform(near, far), self.chance.uniform(-self.half, self.half)
        return x, y, self.height(x, y)

    def wood(self, side, edge, count=5):
        """Pines from `edge` metres beside the tracks' middle on; none in a river."""
        for _ in range(count):
            at, tall = self.place(side, edge, edge + 7), self.chance.choice((4, 9, 11, 12, 14))
            if at[2] > -1:
                with self.part.within(at):
                    grow_pine(self.part, tall, tall * 0.2 if tall > 5 else 0.4, 7 if tall > 5 else 4)
        for _ in range(round(self.half * 1.1)):
            at = self.place(side, edge + 6, 48)
            if at[2] > -1:
                far_pine(self.part, at, self.chance.uniform(10, 15), 4, self.chance)

    def rocks(self, count, near, far, size):
        """Before anything else, since all that is there gets moss."""
        for i in range(count):
            wide = size * self.chance.uniform(0.4, 1)
            self.part.stone((wide, wide * 1.4, wide * 0.9), self.place(SIDES[i % 2], near + wide, far), "granite", 16,
                            tint=self.chance.uniform(0.85, 1.1))
        mossy(self.part)

    def poles(self):
        """A telegraph line: it measures the speed."""
        part, x = self.part, 3.7
        for y in (-7.5, 7.5):
            part.rod((x, y, 0), (x, y, 6.4), 0.12, "timber", tip=0.08)
            for z in (5.4, 6):
                part.box((1.3, 0.08, 0.08), (x, y, z), "timber")
                for side in SIDES:
                    part.box((0.07, 0.07, 0.16), (x + side * 0.55, y, z + 0.12), "white")
        for y in (-10, 0, 10):
            part.box((0.14, 0.14, 0.7), (MIDDLE, y, 0.35), "white")

    def save(self):
        self.model.save()


def woods(name):
    stretch = Stretch(name)
    stretch.rocks(8, 6, 10, 0.8)
    stretch.poles()
    for side in SIDES:
        stretch.wood(side, 8.2, 8)
    stretch.save()


def cutting(name):
    stretch = Stretch(name, lambda out, y: 5.5 * ramp(out, 6.5, 10))
    stretch.rocks(26, 6, 9.5, 2)
    stretch.poles()
    for side in SIDES:
        stretch.wood(side, 11)
    stretch.save()


def clearing(name):
    """With a bridge of signals, and timber that waits for a train."""
    stretch = Stretch(name)
    part = stretch.part
    stretch.rocks(6, 6, 14, 0.6)
    stretch.poles()
    gantry(part, MIDDLE - 5.4, MIDDLE + 5.4, (-4.5, 0), 7.6)
    for side in SIDES:
        stretch.wood(side, 15, 4)
        for y in range(-14, 15, 4):
            part.box((0.12, 0.12, 1.2), (MIDDLE + side * 7, y, 0.55), "timber")
        for z in (0.55, 1):
            part.box((0.05, 28, 0.1), (MIDDLE + side * 7, 0, z), "timber", tint=1.15)
        for row in range(3):
            for i in range(4 - row):
                at = (MIDDLE + side * 10.5, side * 5 + (i + row / 2) * 0.6, 0.3 + row * 0.5)
                part.lathe([(0.3, -2.3), (0.3, 2.3)], "pine-bark", 6, axis="x", at=at)
                part.lathe([(0.25, -2.32), (0.25, 2.32)], "khaki", 6, axis="x", at=at, tint=1.2)
    stretch.save()


def river(name):
    """The tracks cross it within a truss."""
    stretch = Stretch(name, lambda out, y: -6 - 15 * ramp(out, 14, 70))
    part, top = stretch.part, 8.2
    stretch.rocks(16, 6, 22, 1.4)
    part.box((120, 24, 0.1), (MIDDLE, 0, -4.4), "river", tint=1.2)
    part.box((10.2, 30, 0.8), (MIDDLE, 0, -0.42), "frame")
    ends = [-15 + 5 * i for i in range(7)]
    for side in SIDES:
        stretch.wood(side, 10, 6)
        x = MIDDLE + side * 5.2
        part.box((0.4, 30, 1), (x, 0, -0.2), "iron-green")
        part.box((0.42, 20.3, 0.42), (x, 0, top), "iron-green")
        part.box((11.5, 2, 6), (MIDDLE, side * 14, -3.05), "masonry")
        for a, b in zip(ends, ends[1:]):
            low, high = (a, b) if a in (-15, 0, 5) else (b, a)
            part.beam((x, low, 0), (x, high, top), (0.42, 0.42) if abs(low) == 15 else (0.2, 0.2), "iron-green")
        for y in ends[1:-1]:
            part.box((0.32, 0.26, top), (x, y, top / 2), "iron-green", tint=1.1)
            part.beam((x, y, top - 1.6), (x - side * 1.6, y, top), (0.16, 0.16), "iron-green")
            if y < 10:
                part.beam((x, y, top), (x - side * 10.4, y + 5, top), (0.14, 0.14), "iron-green")
    for y in ends[1:-1]:
        part.box((10.4, 0.26, 0.4), (MIDDLE, y, top), "iron-green", tint=1.1)
    stretch.save()


def arch(name):
    """A road crosses above, from bank to bank."""
    stretch = Stretch(name, lambda out, y: 9.5 * ramp(out, 7, 14) * (1 - ramp(out, 20, 60)))
    part = stretch.part
    stretch.rocks(14, 6.5, 11, 1.3)
    curve = [(6.2 * math.cos(a), 4.2 + 4.6 * math.sin(a)) for a in (math.pi * i / 16 for i in range(17))]
    with part.within((MIDDLE, 0, 0)):
        for side in SIDES:
            part.prism([(side * 6.2, 0), *((side * x, z) for x, z in curve[:9]), (0, 10.8), (side * 17, 10.8), (side * 17, 0)], 4.5,
                       "masonry", axis="y")
            part.box((1.2, 5.1, 11.4), (side * 7.9, 0, 5.7), "masonry", tint=0.85)
        for a, b in zip(curve, curve[1:]):
            part.beam((a[0] * 1.04, 0, a[1] + 0.2), (b[0] * 1.04, 0, b[1] + 0.2), (4.8, 0.75), "masonry", tint=part.random.uniform(0.65, 0.9))
        for z in (9.8, 10.85):
            part.box((34, 4.85, 0.22), (0, 0, z), "masonry", tint=0.8)
    for side in SIDES:
        stretch.wood(side, 15, 4)
    stretch.save()


def halt(name):
    """90 m of level ground for a station, on the ridden track's side."""
    stretch = Stretch(name, lambda out, y: -15 * ramp(out, 14, 70) * (1 - ramp(out, 22, 40)), 90)
    stretch.rocks(10, 20, 30, 1.2)
    stretch.wood(1, 23, 14)
    stretch.wood(-1, 10, 12)
    stretch.save()


run({make.__name__: make for make in (woods, cutting, clearing, river, arch, halt)})
