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
from mathutils import Euler, Vector

SIDES = (-1, 1)
LENGTH, HALF, DEPTH = 72, 4, 30  # of the bridge, half its width, and down to the river
TRUSS = 24, 48
LEDGES = -21, -11, -2, 10, 21, 32, 43


def scenery(name, reach, plain=True):
    model = Model("gorge/" + name, reach=reach, ground=False, plain=plain)
    return model, model.part(name.capitalize())


def course(x):
    """The river's middle. From the bridge's left parapet one looks along it."""
    return LENGTH / 2 + ramp(abs(x), 14, 40) * (10 * lumps(x, 0, 70) - (0.37 if x < 0 else 0.12) * x)


def level(x, y):
    """The uplands, a mountain beyond the bridge, and the gorge cut through both."""
    aside, middle = ramp(abs(x), 14, 40), course(x)
    rim = LENGTH / 2 - 1 + aside * 7 * lumps(x, y, 17)
    cut = (1 - ramp(abs(y - middle), rim * 0.42, rim)) * (1 - ramp(abs(x), 165, 200))
    beyond = y - middle - rim
    mountain = (33 + 16 * lumps(x, 9, 50)) * ramp(beyond, 12, 62) * (1 - ramp(math.hypot(x, y), 170, 236))
    top = height(-x, -y) + mountain * (1 + 0.2 * lumps(x, y, 24))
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
            corners = [part.points[k] for k in face]
            middle = sum(corners, Vector()) / 3
            if middle.xy.length > 250:
                continue
            flat = (corners[1] - corners[0]).cross(corners[2] - corners[0]).normalized().z
            if middle.y < 2 and flat > 0.8:
                paint, tint = "terrain", WHITE.lerp(Vector((0.2, 0.32, 0.33)), 0.7 * ramp(middle.length, 50, 150))
            else:
                paint, tint = ("moss", 0.6 * WHITE) if flat > 0.7 else ("cliff", 0.7 * WHITE)
            part.faces.append((list(face), paint, tint * chance.uniform(0.9, 1.1)))
    model.save()


def crag(part, at, uphill, wide, chance):
    """A block of the wall: broken faces, darker towards the foot, and moss on its top, which lies at `at`."""
    sides, turn, warmth, tall, deep = 7, chance.uniform(0, 6), chance.uniform(0.8, 1.08), 13, chance.uniform(3.6, 5)
    rings = []
    for drop, grown in ((0, 0.8), (0.16, 0.97), (0.55, 0.93), (1.7, 1.2)):
        ring = []
        for i in range(sides):
            angle, out = turn + math.tau * i / sides, grown * chance.uniform(0.88, 1.1)
            point = Vector((deep * out * math.cos(angle), wide * out * math.sin(angle), (chance.uniform(-0.07, 0.07) - drop) * tall))
            point.rotate(Euler((0, 0, uphill)))
            ring.append(at + point)
        rings.append(ring)
    part.solid(rings[0], [tuple(range(sides))], "moss", bare=True, tint=chance.uniform(0.8, 1))
    for (upper, lower), tint in zip(zip(rings, rings[1:]), (1.12, 0.95, 0.72)):
        for i in range(sides):
            j = (i + 1) % sides
            for face in ((upper[i], lower[i], lower[j]), (upper[i], lower[j], upper[j])):
                part.solid(face, [(0, 1, 2)], "cliff", bare=True, tint=tint * warmth * chance.uniform(0.93, 1.07))


def woods(name):
    """The walls of the gorge in ledges, pines wherever they find a hold, and the river."""
    model, part = scenery(name, 0)
    chance, blocks = random.Random(9), {ledge: [] for ledge in LEDGES}
    for _ in range(9000):
        x, y = chance.uniform(-1, 1), chance.uniform(-20, 215)
        x = 220 * (0.6 * x + 0.4 * x ** 3)
        here, slope = level(x, y), Vector((level(x + 1.5, y) - level(x - 1.5, y), level(x, y + 1.5) - level(x, y - 1.5), 0)) / 3
        ledge = min(LEDGES, key=lambda z: abs(z - here))
        wide = 3.8 + math.hypot(x, y - 40) * 0.03
        if slope.length < 0.45 or math.hypot(x, y) > 230:
            continue
        at = Vector((x, y, 0)) + slope * (ledge - here) / slope.length_squared
        if any((at - other).length < wide * 1.15 for other in blocks[ledge]):
            continue
        blocks[ledge].append(at.copy())
        at.z = ledge + chance.uniform(-1.6, 1.2)
        crag(part, at - slope.normalized() * 1.5, math.atan2(slope.y, slope.x), wide * chance.uniform(0.9, 1.25), chance)
        if abs(x) > 9 and chance.random() < 0.6:
            far_pine(part, at - Vector((0, 0, 0.5)), chance.uniform(6, 11), 5 if abs(x) < 70 else 3, chance)
    for _ in range(1900):
        x, y = chance.gauss(0, 70), chance.gauss(40, 70)
        z = level(x, y)
        steep = max(abs(level(x + 2, y) - z), abs(level(x, y + 2) - z)) > 2.4
        bare = z > 4 and y > 80 and lumps(x, y, 26) < 0.05
        if steep or bare or z < 3 - DEPTH or (abs(x) < (24 if y < 0 else 10) and y < 92) or math.hypot(x, y) > 225:
            continue
        far_pine(part, Vector((x, y, z - 0.8)), chance.uniform(7, 14), 5 if math.hypot(x, y - 10) < 70 else 3, chance)
    part.solid([(-240, -10, -DEPTH), (240, -10, -DEPTH), (240, 160, -DEPTH), (-240, 160, -DEPTH)], [(0, 1, 2, 3)], "water", bare=True, tint=(0.65, 0.46, 0.6))
    for _ in range(150):
        x, long, wide = chance.uniform(-170, 90), chance.uniform(2, 6), chance.uniform(0.15, 0.4)
        y, bend = course(x) + chance.gauss(0, 6), (course(x + 2) - course(x - 2)) / 4
        part.solid([(x - long, y - bend * long, 0), (x, y - wide, 0), (x + long, y + bend * long, 0), (x, y + wide, 0)], [(0, 1, 2, 3)],
                   "river", at=(0, 0, 0.06 - DEPTH), bare=True)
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
