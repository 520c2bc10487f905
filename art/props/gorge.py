"""The gorge of "Viaduct" and the bridge across it: `blender -b -P props/gorge.py -- [NAME ...]`.

The level places them turned by 180 degrees, so that x and y here are its x and z. The deck lies at height 0.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from uplands import WHITE, far_pine, height, lumps, ramp
from kit import Model, run
from mathutils import Vector

SIDES = (-1, 1)
LENGTH, HALF, DEPTH = 72, 4, 30  # of the bridge, half its width, and down to the river
TRUSS = 24, 48


def scenery(name, reach, plain=True):
    model = Model("gorge/" + name, reach=reach, ground=False, plain=plain)
    return model, model.part(name.capitalize())


def level(x, y):
    """The uplands, a mountain beyond the bridge, and the gorge cut through both."""
    aside = ramp(abs(x), 14, 40)
    middle = LENGTH / 2 + aside * (16 * lumps(x, 0, 70) - 0.12 * x)
    rim = LENGTH / 2 - 1 + aside * 7 * lumps(x, y, 17)
    cut = (1 - ramp(abs(y - middle), rim * 0.42, rim)) * (1 - ramp(abs(x), 150, 215))
    mountain = 52 * math.exp(-((x - 15) / 75) ** 2) * ramp(y, 84, 135) * (1 - ramp(math.hypot(x, y), 170, 236))
    top = height(-x, -y) + mountain * (1 + 0.3 * lumps(x, y, 24))
    return top * (1 - cut) - cut * (DEPTH + 1.5) + 16 * cut * (1 - cut) * lumps(x, y, 8)


def land(name):
    """In place of the depot's own, out to the hills; fine near the bridge."""
    model, part = scenery(name, 0, plain=False)
    count, chance = 84, random.Random(4)

    def point(i, j):
        x, y = (250 * (0.36 * t + 0.64 * t ** 3) for t in (2 * (q + chance.uniform(-0.3, 0.3)) / count - 1 for q in (i, j)))
        y += 25 * (1 - abs(y) / 250)
        return Vector((x, y, level(x, y) - 0.03))

    part.points = [point(i, j) for j in range(count + 1) for i in range(count + 1)]
    for a in (j * (count + 1) + i for j in range(count) for i in range(count)):
        for face in ((a, a + 1, a + count + 2), (a, a + count + 2, a + count + 1)):
            middle = sum((part.points[k] for k in face), Vector()) / 3
            if middle.xy.length < 250:
                part.faces.append((list(face), "terrain", WHITE.lerp(Vector((0.2, 0.32, 0.33)), 0.7 * ramp(middle.length, 50, 150))))
    model.save()


def woods(name):
    """Pines wherever they find a hold, and the river."""
    model, part = scenery(name, 0)
    chance = random.Random(9)
    for _ in range(2300):
        x, y = chance.gauss(0, 70), chance.gauss(40, 70)
        z = level(x, y)
        steep = max(abs(level(x + 2, y) - z), abs(level(x, y + 2) - z)) > 2.4
        if steep or z < 3 - DEPTH or (abs(x) < (24 if y < 0 else 10) and y < 92) or math.hypot(x, y) > 225:
            continue
        far_pine(part, Vector((x, y, z - 0.8)), chance.uniform(7, 14), 5 if math.hypot(x, y - 10) < 70 else 3, chance)
    part.solid([(-200, -10, -DEPTH), (200, -10, -DEPTH), (200, 90, -DEPTH), (-200, 90, -DEPTH)], [(0, 1, 2, 3)], "river", bare=True, tint=0.45)
    model.save()


def arch(part, start, span):
    """Along y, with the pier at its far end."""
    radius = (span - 2) / 2
    arc = [(start + span / 2 - radius * math.cos(a), -1.6 - radius * (1 - math.sin(a))) for a in (math.pi * i / 10 for i in range(11))]
    for (y0, z0), (y1, z1) in zip(arc, arc[1:]):
        part.prism([(y0, z0), (y0, -0.3), (y1, -0.3), (y1, z1)], 2 * HALF, "brick", tint=part.random.uniform(0.55, 0.68))
        outer = [(y + (y - start - span / 2) * 0.15, z + (z + 1.6 + radius) * 0.15) for y, z in ((y0, z0), (y1, z1))]
        part.prism([(y0, z0 - 0.03), *outer, (y1, z1 - 0.03)], 2 * HALF + 0.3, "masonry", tint=part.random.uniform(0.6, 0.85))


def pier(part, y):
    for top in range(0, DEPTH + 2, 4):
        grown = top * 0.05
        part.box((2 * HALF + 0.4 + grown, 2.1 + grown, 3.75), (0, y, -2.2 - top), "brick", tint=part.random.uniform(0.55, 0.72))
        part.box((2 * HALF + 0.7 + grown, 2.4 + grown, 0.3), (0, y, -4.2 - top), "granite", tint=0.7)
    # Its foot, and the stones that the river breaks on.
    part.box((2 * HALF + 4, 5.4, 2.6), (0, y, -DEPTH), "granite", tint=0.55)
    for i in range(10):
        angle = i * math.tau / 10
        part.clump((2.2, 1.8, 1.5), (math.cos(angle) * (HALF + 3), y + math.sin(angle) * 3.4, -DEPTH), "granite", tint=0.45 + 0.06 * (i % 3))


def truss(part):
    """A bow of steel on each side, 6.6 m high in the middle, braced across."""
    start, end = TRUSS
    tops = [(start + (end - start) * i / 8, z) for i, z in enumerate((0, 4.9, 5.9, 6.4, 6.6, 6.4, 5.9, 4.9, 0))]
    for side in SIDES:
        x = side * (HALF - 0.25)
        part.box((0.4, end - start, 1.3), (x, (start + end) / 2, -0.45), "iron-green")
        for i, ((y0, z0), (y1, z1)) in enumerate(zip(tops, tops[1:])):
            part.beam((x, y0, z0), (x, y1, z1), (0.42, 0.4), "iron-green", tint=1.1)
            if z0:
                part.box((0.22, 0.22, z0), (x, y0, z0 / 2), "iron-green")
                part.box((0.46, 0.7, 0.6), (x, y0, z0 - 0.15), "iron-rust")
            if z0 and z1:
                part.beam((x, y0, z0 * (i < 4)), (x, y1, z1 * (i >= 4)), (0.12, 0.2), "iron-rust")
                part.beam((x, y0, z0), (-x, y1, z1), (0.1, 0.1), "iron-green")
    for y, z in tops[1:-1]:
        part.box((2 * HALF - 0.5, 0.25, 0.3), (0, y, z), "iron-green", tint=1.1)
    y, z = tops[1]
    for i in range(10):
        part.beam((i * 0.75 - 3.75, y, z + 0.8 * (i % 2)), (i * 0.75 - 3, y, z + 0.8 * (1 - i % 2)), (0.1, 0.09), "iron-green")
    part.box((2 * HALF - 0.5, 0.2, 0.16), (0, y, z + 0.8), "iron-green")
    part.box((1.7, 0.06, 0.8), (0, y - 0.15, z + 0.4), "cream", tint=1.15)
    part.stencil("1927", (0, y - 0.186, z + 0.4), 0.46, "roof-slate")


def tower(part):
    """One of the two that guard the bridge."""
    part.lathe([(0.3, -7), (1.25, -4), (1.25, 0.9), (1.1, 1.05)], "granite", 8)
    part.lathe([(1.1, 1.05), (1.0, 5.2)], "brick", 8, tint=0.85)
    part.lathe([(1.0, 5.2), (1.35, 5.7), (1.35, 6.6)], "masonry", 8, tint=1.15)
    part.lathe([(1.6, 6.6), (0.5, 8.3), (0, 9.8)], "roof-slate", 8)
    for z in (2.4, 4.1):
        part.box((0.5, 0.12, 0.95), (0, -0.97, z), "masonry", tint=1.2)
        part.box((0.24, 0.14, 0.7), (0, -0.98, z), "lamp" if z > 3 else "glass")


def bridge(name):
    """Two arches, a span of steel, two arches, and the tunnel's mouth. The left parapet is down from y = 15 to 24."""
    model, part = scenery(name, 0)
    for y in range(-2, LENGTH + 14, 2):
        part.box((2 * HALF + 0.5, 2, 0.3), (0, y + 1, -0.145), "timber" if TRUSS[0] <= y < TRUSS[1] else "masonry",
                 tint=part.random.uniform(0.55, 0.7))
    for y in (0, 12, 48, 60):
        arch(part, y, 12)
    for y in (0, 12, 24, 48, 60, 72):
        pier(part, y)
    truss(part)
    for side in SIDES:
        for y in (*range(0, TRUSS[0]), *range(TRUSS[1], LENGTH)):
            tall = part.random.uniform(0.08, 0.3) if side < 0 and 15 <= y < 24 else 0.9
            part.box((0.45, 0.98, tall), (side * HALF, y + 0.5, tall / 2), "brick", tint=part.random.uniform(0.7, 0.9))
            if tall > 0.5:
                part.box((0.6, 0.98, 0.14), (side * HALF, y + 0.5, 0.97), "masonry", tint=part.random.uniform(1.05, 1.25))
        with part.within((side * (HALF + 0.55), 12, 0)):
            tower(part)
    with part.within((0, LENGTH + 14, 0)):
        part.box((13, 8, 9), (0, 4, 4.5), "brick", tint=1.1)
        part.box((13.6, 8.4, 0.6), (0, 4, 9.2), "masonry", tint=1.1)
        part.disc(3.4, (0, -0.02, 3), "masonry", inner=2.7, tint=1.2)
        part.disc(2.7, (0, -0.02, 3), "coal", tint=0.3)
        part.box((5.4, 0.1, 3), (0, -0.03, 1.5), "coal", tint=0.3)
    model.save()


run({make.__name__: make for make in (land, woods, bridge)})
