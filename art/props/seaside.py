"""What is seen from the harbour's quays: `blender -b -P props/seaside.py -- [NAME ...]`.

The game's z is this -y, and its x this -x. The quay is at height 0.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import run
from mathutils import Vector, noise
from mathutils.bvhtree import BVHTree
from shipping import SEA, SIDES, TURN, far_container, far_stack, patch, railing, sagging, scenery, tyre


def ramp(value, start, end):
    t = min(1, max(0, (value - start) / (end - start)))
    return t * t * (3 - 2 * t)


def sea(name):
    """To the horizon. Its waves are its material's."""
    model, part = scenery(name, 0, plain=False)
    part.lathe([(640, SEA - 1), (640, SEA), (200, SEA), (60, SEA), (0, SEA)], "sea", 24)
    model.save()


def height(x, y):
    """Hills round a bay that opens to the game's right."""
    far, lumps = math.hypot(x, y), lambda size: noise.noise(Vector((x / size, y / size, 7.5)))
    land = ramp(abs(math.degrees(math.atan2(y + 0.45 * far, -x))), 12, 48)
    shore = ramp(far + 36 * lumps(150), 250, 420)
    return SEA - 3 + land * (shore * (46 + 26 * lumps(120)) + ramp(far, 400, 570) * (46 - 70 * abs(lumps(190)) + 14 * lumps(50)))


def house(part, at, chance):
    wide, deep, high = chance.uniform(6, 11), chance.uniform(6, 8), chance.choice((4, 4, 6.5, 6.5, 9))
    with part.within(at, (0, 0, math.degrees(math.atan2(at.y, at.x)) - 90 + chance.uniform(-25, 25))):
        part.box((wide, deep, high + 4), (0, 0, high / 2 - 2), chance.choice(("whitewash",) * 6 + ("ochre", "cream")), tint=1.25)
        if chance.random() < 0.65:
            part.prism([(-deep / 2 - 0.4, high), (deep / 2 + 0.4, high), (0, high + 2)], wide + 0.6, "tile", tint=chance.uniform(0.85, 1.15))
        for floor in range(int(high / 2.6)):
            for x in (-wide / 4, wide / 4):
                patch(part, x, high - 1.7 - floor * 2.6, 1.1, 1.3, -deep / 2 - 0.25, "navy", 1.2)


def coast(name):
    """From 240 m to the horizon, with a white town up its slopes."""
    model, part = scenery(name, 0)
    rings, sectors, chance = (225, 250, 275, 300, 330, 360, 400, 450, 510, 580), 80, random.Random(3)
    for radius in rings:
        for i in range(sectors):
            angle = TURN * (i + chance.uniform(-0.3, 0.3)) / sectors
            x, y = radius * math.cos(angle), radius * math.sin(angle)
            part.points.append(Vector((x, y, height(x, y))))
    for r in range(len(rings) - 1):
        for i in range(sectors):
            a, b = r * sectors + i, r * sectors + (i + 1) % sectors
            for face in ((a, a + sectors, b + sectors), (a, b + sectors, b)):
                high = sum(part.points[k].z for k in face) / 3
                paint = "sand" if high < 1.5 else "masonry" if high + chance.uniform(-12, 12) > 78 else "maquis"
                part.faces.append((list(face), paint, Vector((1, 1, 1)) * chance.uniform(0.26, 0.4)))
    slopes, taken = BVHTree.FromPolygons(part.points, [face for face, _, _ in part.faces]), []
    for _ in range(2600):
        angle, radius = chance.uniform(0, TURN), chance.uniform(255, 385)
        x, y = radius * math.cos(angle), radius * math.sin(angle)
        foot = slopes.ray_cast((x, y, 500), (0, 0, -1))[0]
        if not foot or foot.z < 0 or any((foot - other).length < 11 for other in taken):
            continue
        if foot.z < 20 + 16 * math.cos(angle + 1.3) + 26 * noise.noise(Vector((x / 90, y / 90, 1))):
            house(part, foot, chance)
            taken.append(foot)
        elif chance.random() < 0.3:
            part.lathe([(chance.uniform(1.6, 3), -1), (0, chance.uniform(7, 12))], "pine", 4, at=foot)
    for x, y in ((22, -335), (300, -120), (-40, 330)):  # churches
        with part.within(slopes.ray_cast((x, y, 500), (0, 0, -1))[0]):
            part.box((15, 15, 18), (0, 0, 4), "whitewash", tint=1.25)
            part.lathe([(6.4, 13), (6, 16), (4, 19), (0, 21)], "sea-blue", 10, tint=1.2)
            part.box((5, 5, 28), (12, 0, 10), "whitewash", tint=1.25)
            part.lathe([(3.6, 24), (0, 30)], "sea-blue", 4, at=(12, 0, 0))
    model.save()


def lighthouse(name):
    """19 m high, at the head of a mole that runs 90 m along the game's x."""
    model, part = scenery(name, 0)
    part.box((90, 5, 3), (-45, 0, -0.5), "quay-stone")
    part.lathe([(6.5, -2), (6, 1.4)], "quay-stone", 10)
    for i in range(46):
        part.stone((2.2, 1.8, 1.6), (4 - i * 2, 3.4 * SIDES[i % 2], SEA + 0.3), "masonry", 9, tint=part.random.uniform(0.8, 1.1))
    for i in range(5):
        part.lathe([(2.4 - i * 0.18, 1.4 + i * 2.6), (2.22 - i * 0.18, 4 + i * 2.6)], ("whitewash", "turquoise")[i % 2], 12, tint=1.2)
    part.lathe([(1.5, 14), (2.4, 14.5), (2.4, 14.8)], "navy", 12)
    part.lathe([(1.2, 14.8), (1.2, 17)], "signal-yellow", 8, tint=1.25)
    part.lathe([(1.7, 17), (0.2, 18.4), (0, 19.4)], "navy", 8)
    model.save()


def terminal(name):
    """A far pier of 130 x 36 m, stacked with containers; its side towards +y is left free for cranes."""
    model, part = scenery(name, 0)
    part.box((130, 36, 3), (0, 0, -1.52), "quay-stone")
    for i in range(32):
        part.box((0.8, 0.4, 1.5), (i * 4 - 62, 18.2, -0.8), "rubber")
    for x in (-48, -16, 16, 48):
        with part.within((x, -11, 0), (0, 0, 90)):
            far_stack(part, 2, 4, 4)
    model.save()


def crane(name):
    """37 m high on legs 13 m apart (x) and 14 m (y), with 12 m clear under its portal. The boom, 24 m up, reaches 36 m ahead."""
    model, part = scenery(name, 0)
    paint = "signal-yellow"
    for side in SIDES:
        x = side * 6.5
        for y in (-7, 7):
            part.box((1.1, 1.1, 22.4), (x, y, 12.8), paint, tint=1.1)
            part.box((3.8, 0.9, 0.7), (x, y, 0.95), "navy")
            for wheel in (-1.4, -0.5, 0.5, 1.4):
                part.lathe([(0.36, -0.3), (0.36, 0.3)], "dark-steel", 8, axis="y", at=(x + wheel, y, 0.36))
            for band in range(3):
                part.box((1.14, 1.14, 0.4), (x, y, 1.5 + band * 0.8), "navy")
            part.beam((x, y, 24), (side * 1.6, -5, 36.5), (0.6, 0.6), paint)
        for z in (12.6, 23.4):
            part.box((0.9, 13, 1.3), (x, 0, z), paint)
            part.box((12, 0.9, 1.3), (0, side * 7, z), paint)
        part.beam((x, 6.6, 13.2), (x, -6.6, 22.8), (0.55, 0.55), paint)
        railing(part, [(x + side * 0.4, i * 2 - 6, 13.25) for i in range(7)], "whitewash", thick=0.04)
        part.box((0.8, 54, 1.4), (side * 1.6, -9, 24.6), "whitewash", tint=1.15)
        for y in (-33, -20, 16):
            part.rod((side * 1.6, -5, 36.5), (side * 1.6, y, 25.2), 0.13, "whitewash", 4)
        with part.within(turn=(0, 0, 90 + side * 90)):
            patch(part, 0, 12.6, 3, 1.1, -7.48, "navy")
            part.stencil("27", (0, -7.52, 12.6), 0.8, "whitewash", tint=1.25)
        for y in (-18.5, -16):
            part.rod((side * 1.2, y, 23.6), (side * 2.6, -17.2 + (y + 17.2) * 0.7, 17.4), 0.05, "dark-steel", 3)
    for y in range(-35, 19, 6):
        part.box((4.2, 0.6, 1.44), (0, y, 24.6), "turquoise")
    part.box((4, 1, 1), (0, -5, 36.6), paint)
    part.box((6, 9, 3.6), (0, 11, 27.1), "whitewash", tint=1.2)
    part.box((6.1, 9.1, 0.7), (0, 11, 27.6), "turquoise")
    part.box((4, 4, 0.6), (0, -17.2, 23.6), "navy")
    part.box((2.2, 2.6, 2.3), (0, -13.4, 22.4), "whitewash", tint=1.2)
    part.box((2.26, 2, 1), (0, -13.8, 22.4), "glass")
    part.box((6.1, 2.2, 0.4), (0, -17.2, 17.3), paint)
    with part.within((0, -17.2, 14.5), (0, 0, 90)):
        far_container(part, (0, 0, 0), "turquoise")
    model.save()


def hull(part, stations, bands):
    """Stations are (x, half width at the deck, at the water, rise of the deck); bands (from, to as shares of the height, paint)."""
    def point(station, share, side):
        x, deck, water, top = station
        rake = (1 - share) * (top - SEA) * (0.55 if deck < 0.2 else 0)
        return x - rake, side * (water + (deck - water) * share), SEA - 0.3 + (top - SEA + 0.3) * share
    for low, high, paint in bands:
        for a, b in zip(stations, stations[1:]):
            for side in SIDES:
                part.solid([point(a, low, side), point(b, low, side), point(b, high, side), point(a, high, side)][::-side], [(0, 1, 2, 3)],
                           paint, bare=True, tint=1.15)
        stern = stations[0]
        part.solid([point(stern, low, 1), point(stern, low, -1), point(stern, high, -1), point(stern, high, 1)], [(0, 1, 2, 3)], paint, bare=True)
    for a, b in zip(stations, stations[1:]):
        part.solid([point(a, 1, -1), point(b, 1, -1), point(b, 1, 1), point(a, 1, 1)], [(0, 1, 2, 3)], "quay-stone", bare=True)


def freighter(name):
    """104 m along x and 17 m wide; its deck is 5.5 m above the quay, its mast 27 m. The bow is at the game's -x."""
    model, part = scenery(name, 0)
    hull(part, [(-50, 6.5, 4, 5.5), (-42, 8.5, 8, 5.5), (26, 8.5, 8.3, 5.5), (38, 7, 5, 6.5), (48, 3.6, 1.6, 8), (54, 0.1, 0.05, 8.8)],
         ((0, 0.2, "turquoise"), (0.2, 0.25, "whitewash"), (0.25, 0.88, "navy"), (0.88, 1, "whitewash")))
    for floor in range(5):
        wide, z = (18 if floor == 4 else 14), 6.85 + floor * 2.7
        part.box((10 - floor * 0.5, wide, 2.7), (-36, 0, z), "whitewash", tint=1.25)
        part.box((11 - floor * 0.5, wide + 0.8, 0.2), (-36, 0, z + 1.35), "whitewash")
        for quarter, count, far in ((0, 4, wide / 2), (2, 4, wide / 2), (1, 7, 5 - floor / 4), (3, 7, 5 - floor / 4)):
            with part.within((-36, 0, z), (0, 0, quarter * 90)):
                for i in range(count):
                    patch(part, (i - (count - 1) / 2) * 1.8, 0.3, 1.6 if floor == 4 else 0.7, 1 if floor == 4 else 0.7, -far - 0.06, "glass")
    part.rod((-35, 0, 19), (-35, 0, 27), 0.3, "whitewash", 5, tip=0.1)
    part.box((0.3, 6, 0.3), (-35, 0, 23.5), "whitewash")
    for low, high, paint in ((5.5, 18, "signal-yellow"), (18, 19.6, "turquoise"), (19.6, 21, "navy")):
        part.loft([((-45, 0, low), 2.6, 2.2), ((-45, 0, high), 2.6, 2.2)], paint, sides=10, power=0.6, tint=1.15)
    part.rod((45, 0, 7), (45, 0, 16), 0.3, "whitewash", 5, tip=0.12)
    for x, most in ((-21, 3), (-6, 4), (9, 2), (24, 3)):
        with part.within((x, 0, 5.5), (0, 0, 90)):
            far_stack(part, 5, 2, most)
    for side in SIDES:
        with part.within(turn=(0, 0, 90 - side * 90)):
            part.stencil("4-117", (side * 10, -8.56, 2.6), 2, "whitewash", tint=1.25)
            for x in range(-40, 26, 3):
                patch(part, side * x, 2.5, 0.07, 4.2, -8.52, "navy", 0.6)  # the seams of its plates, and what runs down from its scuppers
                patch(part, side * (x + 1.5), 4.85, 0.6, 0.2, -8.52, "navy", 0.5)
                long = part.random.uniform(0.3, 0.9)
                patch(part, side * (x + 1.5), 4.6 - long / 2, 0.16, long, -8.52, "iron-rust", 0.7)
    model.save()


def boat(name):
    """A fishing boat, 11 m along x and 3.6 m wide, afloat; its mast ends 6 m above the quay."""
    model, part = scenery(name, 0)
    hull(part, [(-5, 1.4, 1, -0.3), (-3, 1.8, 1.5, -0.4), (1.5, 1.8, 1.4, -0.3), (4.2, 1.1, 0.6, 0.15), (6, 0.05, 0.02, 0.6)],
         ((0, 0.32, "navy"), (0.32, 0.75, "whitewash"), (0.75, 0.9, "turquoise"), (0.9, 1, "signal-yellow")))
    part.box((2.6, 2.1, 2.3), (-1.6, 0, 0.75), "whitewash", tint=1.2)
    part.box((3.1, 2.5, 0.14), (-1.5, 0, 1.95), "turquoise")
    for quarter in range(4):
        with part.within((-1.6, 0, 1.3), (0, 0, quarter * 90)):
            for x in (-0.62, 0, 0.62):
                patch(part, x, 0, 0.5, 0.6, -(1.32 if quarter % 2 else 1.07), "glass")
    part.rod((1.4, 0, -0.3), (1.4, 0, 6), 0.09, "signal-yellow", 5, tip=0.05)
    part.rod((1.4, 0, 1.6), (-4, 0, 4.2), 0.06, "signal-yellow", 5)
    for end in ((5.8, 0, 0.6), (-4, 0, 4.2)):
        for i, at in enumerate(sagging(part, (1.4, 0, 5.8), end, 0.2, 0.018, "rope", 7)[1:-1]):
            part.prism([(-0.18, 0), (0.18, 0), (0, -0.45)], 0.01, ("signal-yellow", "whitewash", "sea-blue")[i % 3], axis="y", at=at, tint=1.2)
    part.lathe([(0.05, 4.2), (0.3, 2), (0.7, 0.3), (0.6, -0.3)], "turquoise", 6, at=(-3.9, 0, 0), rough=0.08, tint=0.7)
    for side in SIDES:
        for x in (-2.6, -0.6, 1.2):
            tyre(part, (x, side * 1.85, -0.75), 0.33)
    model.save()


def gulls(name):
    """A flock of 36 m across. Each flies on a ring whose radius is a multiple of 3 m: shaders/gulls.glsl counts on that."""
    model, part = scenery(name, 0, plain=False)
    for ring in range(2, 7):
        for i in range(3):
            with part.within(turn=(0, 0, i * 120 + part.random.uniform(0, 80))), part.within((ring * 3, 0, part.random.uniform(-2.5, 2.5))):
                part.lathe([(0, -0.36), (0.06, -0.24), (0.1, 0), (0.04, 0.26), (0, 0.42)], "gull", 4, axis="y", tint=1.25)
                for side in SIDES:
                    edge = [(0.04, -0.14, 0.14), (0.36, -0.2, 0.06), (0.62, -0.08, 0.08), (0.84, 0.12, 0.13)]
                    for (x0, f0, b0), (x1, f1, b1), tint in zip(edge, edge[1:], (1.2, 1.0, 0.1)):
                        part.solid([(side * x0, f0, 0), (side * x1, f1, 0), (side * x1, b1, 0), (side * x0, b0, 0)], [(0, 1, 2, 3)], "gull",
                                   bare=True, tint=tint)
    model.save()


run({make.__name__: make for make in (sea, coast, lighthouse, terminal, crane, freighter, boat, gulls)})
