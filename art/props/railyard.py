"""What the railwaymen built beside their tracks: `blender -b -P props/railyard.py -- [NAME ...]`.

Fronts look along -y. Rust is kept towards ochre, and bricks are yellow: red is the raiders'.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector

SIDES = (-1, 1)


def scenery(name, reach):
    model = Model("depot/" + name, reach=reach, plain=True)
    return model, model.part(name.title().replace("-", ""))


def patch(part, x, z, width, high, y, paint, tint=1.0):
    """A flat piece on a face that looks along -y."""
    corners = [(x + a * width / 2, y, z + b * high / 2) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    part.solid(corners, [(0, 1, 2, 3)], paint, bare=True, tint=tint)


def stones(part, left, right, low, high, y, paint, size=(0.5, 0.2), share=0.16):
    """A few lighter and darker stones of a wall, in their courses."""
    for row in range(int((high - low) / size[1])):
        x = left + size[0] * (0.5 + row % 2 / 2)
        while x + size[0] / 2 <= right:
            if part.random.random() < share:
                patch(part, x, low + (row + 0.5) * size[1], size[0] * 0.94, size[1] * 0.88, y - 0.008, paint,
                      part.random.choice((0.7, 0.8, 1.15, 1.25)))
            x += size[0]


def window(part, x, z, width, high, y, panes=(2, 2), frame="cream", lit=False):
    part.box((width + 0.16, 0.06, high + 0.16), (x, y, z), frame)
    for i in range(panes[0]):
        for j in range(panes[1]):
            w, h = width / panes[0], high / panes[1]
            patch(part, x + (i + 0.5) * w - width / 2, z + (j + 0.5) * h - high / 2, w - 0.05, h - 0.05, y - 0.04,
                  "amber" if lit else "glass", 1.25 if lit else part.random.uniform(0.9, 1.3))


def roof(part, width, length, eaves, ridge, rows=5):
    """Slates in courses on both sides of a ridge along y; moss grows on the lowest."""
    pieces = max(2, round(length / 1.6))
    for side in SIDES:
        for row in range(rows):
            (x0, z0), (x1, z1) = ((side * width / 2 * (1 - t), eaves + (ridge - eaves) * t) for t in (row / rows, (row + 1) / rows))
            for i in range(pieces):
                paint = "moss" if part.random.random() < 0.22 - row * 0.12 else "roof-slate"
                part.prism([(x0, z0), (x0, z0 + 0.13), (x1, z1 + 0.07), (x1, z1)], length / pieces, paint, axis="y",
                           at=(0, (i + 0.5) * length / pieces - length / 2, 0), tint=part.random.uniform(0.88, 1.12))


def railing(part, points, paint="iron-green", high=1.0):
    points = [Vector(p) for p in points]
    for point in points:
        part.rod(point, point + Vector((0, 0, high)), 0.03, paint, 4)
    for a, b in zip(points, points[1:]):
        for up in (high / 2, high):
            part.rod(a + Vector((0, 0, up)), b + Vector((0, 0, up)), 0.025, paint, 4)


def ladder(part, x, y, low, high):
    for side in SIDES:
        part.rod((x + side * 0.22, y, low), (x + side * 0.22, y, high), 0.025, "dark-steel", 4)
    for step in range(int((high - low) / 0.4)):
        part.rod((x - 0.22, y, low + 0.3 + step * 0.4), (x + 0.22, y, low + 0.3 + step * 0.4), 0.018, "dark-steel", 3)


def water_tower(name):
    """16 m high and 7 m across: a riveted tank on a stone shaft. Its gallery is 9.5 m up."""
    model, part = scenery(name, 1.5)
    part.lathe([(2.7, 0), (2.6, 1.2), (2.4, 1.3)], "granite", 8)
    part.lathe([(2.35, 1.3), (1.95, 8.2)], "masonry", 8)
    part.lathe([(2.05, 8.2), (2.2, 8.4), (2.9, 9.35)], "brick", 8)
    part.lathe([(3.6, 9.35), (3.6, 9.5)], "iron-green", 16)
    for ring in range(3):
        low = 9.5 + ring * 1.25
        paint = lambda centre, ring=ring: "cream" if ring == 1 else "iron-rust" if part.random.random() < 0.75 else "iron-green"
        part.lathe([(2.7, low), (2.7, low + 1.15)], paint, 16, tint=1.1 if ring == 1 else (0.85, 0.65, 0.55))
        part.lathe([(2.76, low + 1.15), (2.76, low + 1.25)], "dark-steel", 16)
    part.lathe([(3.15, 13.25), (3.15, 13.35), (0.5, 15), (0.5, 15.4), (0.75, 15.4), (0, 16.1)], "roof-slate", 16)
    railing(part, [(3.5 * math.cos(a), 3.5 * math.sin(a), 9.5) for a in (math.pi * i / 8 for i in range(17))], "dark-steel")
    for quarter in range(4):
        with part.within(turn=(0, 0, quarter * 90)):
            part.stencil("27", (0, -2.72, 11.33), 0.85, "roof-slate")
            for z in (4, 6.6):
                window(part, 0, z, 0.5, 1.0, -2.24 + (z - 0.6) * 0.054, (1, 2), "brick")
    part.box((1.1, 0.3, 2.1), (0, -2.4, 1.05), "iron-green")
    ladder(part, 1.0, -3.62, 0, 10.4)
    part.rod((-1.9, 0, 6), (-4.6, 0, 5.6), 0.17, "iron-green", 8)
    part.rod((-4.5, 0, 5.7), (-4.7, 0, 4.5), 0.19, "iron-green", 8, tip=0.12)
    model.save()


def viaduct(name):
    """Thirteen arches along x, 182 m in all; its deck is 6 m wide and 26 m up."""
    model, part = scenery(name, 0)
    span, pier, top, spring = 14, 2.6, 26, 17.5
    radius = (span - pier) / 2
    arc = [(radius * math.cos(a), spring + radius * math.sin(a)) for a in (math.pi * i / 10 for i in range(11))]
    for i in range(-6, 7):
        with part.within((i * span, 0, 0)):
            for (x0, z0), (x1, z1) in zip(arc, arc[1:]):
                part.prism([(x0, z0), (x0, top), (x1, top), (x1, z1)], 5.6, "roof-slate", axis="y", tint=part.random.uniform(0.88, 1))
                outer = [(x * 1.14, spring + (z - spring) * 1.14) for x, z in ((x0, z0), (x1, z1))]
                part.prism([(x0 * 0.99, z0 - 0.03), *outer, (x1 * 0.99, z1 - 0.03)], 5.9, "masonry", axis="y",
                           tint=part.random.uniform(0.85, 1.1))
    for i in range(-7, 7):
        with part.within(((i + 0.5) * span, 0, 0)):
            part.prism([(-2, -4), (2, -4), (pier / 2, spring), (pier / 2, top), (-pier / 2, top), (-pier / 2, spring)], 6.1, "roof-slate",
                       axis="y", tint=part.random.uniform(0.85, 1))
            part.box((pier + 0.7, 6.6, 0.6), (0, 0, spring - 0.3), "granite")
            part.box((1.6, 7, 1.7), (0, 0, top + 0.75), "granite")
    for side in SIDES:
        part.box((span * 13, 0.6, 1.4), (0, side * 3, top + 0.4), "granite", tint=1.1)
    model.save()


def engine_shed(name):
    """11 m wide, 14 m deep and 8 m high, with two open gates whose middles are 4.5 m apart, as tracks are, at both ends."""
    model, part = scenery(name, 1.6)
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            for left, right in ((-5.5, -4.05), (-0.45, 0.45), (4.05, 5.5)):
                part.box((right - left, 0.5, 4.6), ((left + right) / 2, -6.75, 2.3), "brick")
                part.box((right - left + 0.1, 0.62, 0.8), ((left + right) / 2, -6.75, 0.4), "granite")
                stones(part, left, right, 0.8, 4.6, -7, "brick", (0.44, 0.2), 0.25)
            part.prism([(-5.5, 4.6), (5.5, 4.6), (5.5, 5.3), (0, 7.8), (-5.5, 5.3)], 0.5, "brick", axis="y", at=(0, -6.75, 0))
            stones(part, -3, 3, 5.1, 6.4, -7, "brick")
            part.disc(0.75, (0, -7.04, 6.35), "cream", inner=0.58, tint=1.2)
            part.disc(0.58, (0, -7.04, 6.35), "glass")
            for number, side in enumerate(SIDES):
                part.box((4.1, 0.6, 0.42), (side * 2.25, -6.76, 4.6), "iron-green")
                part.stencil(str(number + 1), (side * 2.25, -7.03, 5.3), 0.65, "cream", tint=1.25)
                part.planks((1.3, 0.08, 4.2), 5, "iron-green", at=(side * 4.75, -7.12, 2.2))
            with part.within(turn=(0, 0, 90)):
                part.box((13, 0.4, 5.3), (0, -5.3, 2.65), "brick")
                part.box((13, 0.5, 0.8), (0, -5.3, 0.4), "granite")
                for x in (-4.5, -1.5, 1.5, 4.5):
                    window(part, x, 3.1, 1.4, 2.3, -5.5, (3, 4))
                for x in (-6, -3, 0, 3, 6):
                    part.box((0.5, 0.2, 5.2), (x, -5.55, 2.6), "brick", tint=1.15)
    roof(part, 11.9, 14.6, 5.1, 7.82)
    for y in (-4, 0, 4):
        part.box((1.1, 1.6, 0.7), (0, y, 8.1), "iron-green")
        part.prism([(-0.8, 8.45), (0.8, 8.45), (0, 8.85)], 2, "roof-slate", axis="y", at=(0, y, 0))
    model.save()


def signal_box(name):
    """4.4 x 3.2 m and 6.4 m high. A balcony, 2.6 m up and 1.3 m deep, runs along its front, with stairs to the back at the right."""
    model, part = scenery(name, 1.0)
    part.box((4.4, 3.2, 2.6), (0, 0, 1.3), "brick", rim=0.3)
    part.box((4.5, 3.3, 0.5), (0, 0, 0.25), "granite")
    part.box((4.3, 3.1, 2.5), (0, 0, 3.85), "cream", tint=1.1)
    for turn, width, y in ((0, 4.4, -1.6), (180, 4.4, -1.6), (90, 3.2, -2.2), (270, 3.2, -2.2)):
        with part.within(turn=(0, 0, turn)):
            stones(part, -width / 2, width / 2, 0.5, 2.5, y, "brick", (0.44, 0.2))
            window(part, 0, 4.35, width - 0.7, 0.95, y + 0.04, (round(width * 1.3), 2), "iron-green", lit=turn in (0, 90))
            part.box((width, 0.06, 0.12), (0, y + 0.03, 3.7), "iron-green")
    part.box((0.9, 0.1, 1.9), (-1.1, -1.64, 0.95), "iron-green")
    with part.within(turn=(0, 0, 90)):
        part.prism([(-1.55, 5.1), (1.55, 5.1), (0, 6.15)], 4.3, "cream", axis="y")
        roof(part, 4.1, 5.1, 4.85, 6.2, 4)
    part.box((0.45, 0.45, 1.4), (-1.4, 0.5, 6.2), "brick")
    part.box((5.9, 1.3, 0.14), (0.75, -2.25, 2.53), "timber")
    part.box((1.4, 1.0, 0.14), (3, -1.1, 2.53), "timber")
    for x in (-2.1, 0.75, 3.6):
        part.box((0.14, 0.14, 2.5), (x, -2.8, 1.25), "iron-green")
    railing(part, [(-2.15, -1.65, 2.6), *((x, -2.87, 2.6) for x in (-2.15, -0.7, 0.75, 2.2, 3.67)), (3.67, -0.6, 2.6)], high=0.85)
    stairs(part, 3, -0.6, 2.6, 1.4)
    model.save()


def stairs(part, x, y, high, width):
    """From a floor's edge down along y; they take one and a half times their height."""
    steps = round(high / 0.2)
    for i in range(1, steps):
        part.box((width, 0.34, 0.2), (x, y + (i - 0.5) * 0.3, high - i * high / steps - 0.1), "timber", tint=part.random.uniform(0.9, 1.15))
    for side in SIDES:
        part.beam((x + side * width / 2, y, high - 0.2), (x + side * width / 2, y + steps * 0.3, -0.2), (0.06, 0.3), "iron-green")
    part.rod((x + width / 2, y, high + 0.85), (x + width / 2, y + steps * 0.3, 0.85), 0.025, "iron-green", 4)
    part.rod((x + width / 2, y + steps * 0.3, 0), (x + width / 2, y + steps * 0.3, 0.85), 0.03, "iron-green", 4)


def footbridge(name):
    """12 m along x over two tracks, its floor 4.2 m up and 1.8 m wide. Stairs lead down to the back at both ends."""
    model, part = scenery(name, 0.6)
    floor = 4.2
    part.box((12, 1.8, 0.12), (0, 0, floor - 0.06), "timber")
    for y in (-0.92, 0.92):
        part.box((12, 0.08, 0.3), (0, y, floor - 0.1), "iron-green", tint=1.1)
        reach = 6 if y < 0 else 4.5
        part.box((2 * reach, 0.08, 0.07), (0, y, floor + 0.9), "iron-green", tint=1.2)
        for i in range(round(2 * reach / 0.75)):
            x = -reach + i * 0.75
            part.rod((x, y, floor + 0.9 * (i % 2)), (x + 0.75, y, floor + 0.9 * (1 - i % 2)), 0.028, "iron-green", 4)
        for side in SIDES:
            for x in (4.5, 5.9):
                part.box((0.18, 0.18, floor), (side * x, y, floor / 2), "iron-rust")
                part.box((0.45, 0.45, 0.4), (side * x, y, 0.2), "granite")
            part.beam((side * 4.5, y, floor - 1.2), (side * 3.3, y, floor - 0.2), (0.08, 0.1), "iron-rust")
            for a, b in ((0.5, 3.9), (3.9, 0.5)):
                part.rod((side * 4.5, y, a), (side * 5.9, y, b), 0.03, "iron-rust", 4)
    for side in SIDES:
        stairs(part, side * 5.25, 0.9, floor, 1.5)
    model.save()


def signal(name):
    """A semaphore, 6.5 m."""
    model, part = scenery(name, 0.3)
    part.box((0.5, 0.5, 0.35), (0, 0, 0.17), "granite")
    for i in range(5):
        part.box((0.17, 0.17, 1.2), (0, 0, 0.9 + i * 1.2), ("rubber", "cream")[i > 0], tint=1.1)
    part.lathe([(0.13, 6.3), (0.05, 6.45), (0, 6.9)], "dark-steel", 6)
    for z, lift in ((5.8, 40), (4.6, 0)):
        with part.within((0, -0.13, z), (0, -lift, 0)):
            part.box((1.4, 0.04, 0.27), (0.6, 0, 0), "amber", tint=1.2)
            part.box((0.17, 0.06, 0.28), (1.0, 0, 0), "rubber")
            part.box((0.42, 0.05, 0.46), (-0.3, 0, -0.08), "dark-steel")
            part.disc(0.13, (-0.3, -0.04, -0.06), "bottle" if lift else "amber", corners=8, tint=1.25)
    ladder(part, 0, 0.3, 0, 5.6)
    model.save()


def lamp_post(name):
    """5.5 m; the lamp hangs 0.9 m before it, 4.9 m up."""
    model, part = scenery(name, 0.3)
    part.lathe([(0.17, 0), (0.15, 0.9), (0.08, 1.1), (0.055, 5.1)], "iron-green", 8)
    neck = [(0, 0, 5.1), (0, -0.15, 5.42), (0, -0.5, 5.55), (0, -0.82, 5.42), (0, -0.9, 5.2)]
    for a, b in zip(neck, neck[1:]):
        part.rod(a, b, 0.04, "iron-green", 5)
    part.lathe([(0.36, 4.98), (0.12, 5.14), (0.07, 5.26)], "iron-green", 10, at=(0, -0.9, 0))
    part.clump((0.14, 0.14, 0.13), (0, -0.9, 4.92), "cream", tint=1.25)
    model.save()


def sleepers(name):
    """A stack, 2.1 m wide, 0.7 m deep and 1 m high: cover."""
    model, part = scenery(name, 0.3)
    chance = part.random
    for layer in range(6):
        z = (layer + 0.5) / 6
        if layer in (0, 3):
            for x in (-0.8, 0, 0.8):
                part.box((0.24, 0.72, 0.16), (x + chance.uniform(-0.05, 0.05), 0, z), "timber", bevel=0.012, tint=0.85)
            part.box((1.9, 0.24, 0.16), (0, 0.02, z), "timber", tint=0.5)
            continue
        for y in (-0.17, 0.17):
            x, tint = chance.uniform(-0.09, 0.09), chance.uniform(0.9, 1.25)
            with part.within((x, y, z), (0, 0, chance.uniform(-2, 2))):
                part.box((2, 0.3, 0.158), (0, 0, 0), "timber", bevel=0.016, tint=tint, rough=0.004)
                for end in SIDES:
                    part.box((0.05, 0.312, 0.168), (end * 0.88, 0, 0), "iron-rust")
                    if layer == 5:
                        part.box((0.28, 0.18, 0.025), (end * 0.55, 0, 0.085), "iron-rust", tint=0.85)
    model.save()


def drum(part, at, turn, radius, width):
    with part.within((*at, radius), (0, 0, turn)):
        part.lathe([(radius * 0.68, -width / 2), (radius * 0.68, width / 2)], "rubber", 12, axis="y")
        for side in SIDES:
            with part.within(turn=(0, 0, 90 + 90 * side)):
                part.lathe([(radius, -0.035), (radius, 0.035)], "concrete", 16, axis="y", at=(0, -width / 2, 0), tint=1.05)
                part.disc(radius * 0.97, (0, -width / 2 - 0.04, 0), "iron-green", inner=radius * 0.84)
                part.disc(radius * 0.26, (0, -width / 2 - 0.045, 0), "dark-steel", inner=radius * 0.1, corners=8)
                part.disc(radius * 0.1, (0, -width / 2 - 0.045, 0), "coal", corners=8)
                for x in (-0.6, -0.32, 0.32, 0.6):
                    patch(part, x * radius, 0, 0.012, 2 * radius * math.sqrt(0.7 - x * x), -width / 2 - 0.04, "timber", 0.6)


def cable_drums(name):
    """Two side by side, 2.1 m wide, 0.7 m deep and 1 m high: cover."""
    model, part = scenery(name, 0.4)
    drum(part, (-0.52, 0), 4, 0.52, 0.55)
    drum(part, (0.53, 0.02), -9, 0.5, 0.5)
    model.save()


def cable_drum(name):
    """A large one, 2.1 m high and wide and 1.1 m deep: it hides a standing man."""
    model, part = scenery(name, 0.6)
    drum(part, (0, 0), 0, 1.05, 1.0)
    for side in SIDES:
        part.prism([(side * 0.45, 0), (side * 0.95, 0), (side * 0.75, 0.26)], 1.2, "timber", axis="y")
    model.save()


def coal_bunker(name):
    """A hopper on legs over a walled heap of coal: 5 x 4 m and 8 m high."""
    model, part = scenery(name, 1.2)
    for x in (-2.3, 2.3):
        part.box((0.3, 4, 1.5), (x, 0, 0.75), "masonry", bevel=0.03)
        for y in (-1.6, 1.6):
            part.box((0.22, 0.22, 5.6), (x * 0.8, y, 2.8), "iron-green")
        for a, b in ((1.5, 5), (5, 1.5)):
            part.rod((x * 0.8, -1.6, a), (x * 0.8, 1.6, b), 0.04, "iron-green", 4)
        part.beam((x * 0.8, -1.6, 3.9), (x * 0.3, -1.6, 5.2), (0.1, 0.1), "iron-green")
    part.box((4.9, 0.3, 1.5), (0, 1.9, 0.75), "masonry", bevel=0.03)
    part.clump((2.1, 1.8, 1.35), (0, 0.2, 0), "coal", fine=3, rough=0.07, tint=1.2)
    for _ in range(16):
        size = part.random.uniform(0.06, 0.14)
        part.stone((size * 1.2, size, size), (part.random.uniform(-2, 2), part.random.uniform(-2.2, -1.5), 0.04), "coal", 7, tint=1.25)
    part.loft([((0, 0, 3.3), 0.6, 0.6), ((0, 0, 5.2), 2.75, 2.4)], "iron-rust", sides=4, tint=0.95)
    part.box((4, 3.5, 2.1), (0, 0, 6.25), "iron-rust", tint=1.15)
    for turn, width, y in ((0, 4, -1.75), (180, 4, -1.75), (90, 3.5, -2), (270, 3.5, -2)):
        with part.within(turn=(0, 0, turn)):
            for z in (5.2, 7.3):
                part.box((width + 0.2, 0.14, 0.16), (0, y, z), "iron-green")
            for x in (-0.48, -0.22, 0.22, 0.48):
                part.box((0.1, 0.1, 2.1), (x * width, y, 6.25), "iron-green")
            part.stencil("40", (0, y - 0.02, 6.25), 0.8, "cream", tint=1.25)
    part.clump((1.8, 1.5, 0.8), (0, 0, 7.25), "coal", fine=2, rough=0.1)
    part.beam((0, 0, 3.5), (0, -1.5, 2.7), (0.7, 0.2), "dark-steel")
    ladder(part, 2.15, -1.85, 1.5, 7.8)
    model.save()


def loading_ramp(name):
    """6 x 3.4 m and 1.2 m high, with a hand crane at the back; slopes lead up along its back from the left and the right."""
    model, part = scenery(name, 0.8)
    part.box((6, 3.4, 1.05), (0, 0, 0.525), "granite", rim=0.3)
    stones(part, -3, 3, 0, 1.05, -1.7, "granite", (0.6, 0.26), 0.6)
    part.planks((6.1, 3.5, 0.15), 20, "wood-grey", at=(0, 0, 1.125))
    for side in SIDES:
        part.prism([(side * 3, 0), (side * 6, 0), (side * 3, 1.2)], 1.7, "masonry", axis="y", at=(0, 0.85, 0))
    with part.within((-2.6, 1.55, 1.2), (0, 0, -10)):
        part.lathe([(0.14, 0), (0.1, 3.4)], "iron-green", 8)
        part.beam((0, 0, 2.1), (2.6, 0, 4), (0.13, 0.16), "amber")
        part.rod((0, 0, 3.4), (2.6, 0, 4), 0.02, "dark-steel", 4)
        part.rod((2.55, 0, 4), (2.55, 0, 3), 0.018, "dark-steel", 4)
        part.clump((0.11, 0.06, 0.16), (2.55, 0, 2.9), "dark-steel")
    model.save()


def fence(name):
    """4 m of weathered boards along x, 2 m high: nobody is seen through it."""
    model, part = scenery(name, 0.3)
    part.planks((4, 0.04, 1.9), 16, "wood-grey", at=(0, 0, 1.02), uneven=0.06)
    for z in (0.5, 1.55):
        part.box((4, 0.06, 0.1), (0, 0.05, z), "timber")
    for x in (-1.95, 0, 1.95):
        part.box((0.13, 0.13, 2.1), (x, 0.12, 1.05), "timber", tint=0.85)
    model.save()


def fence_low(name):
    """8 m of posts and rails along x, 1.1 m high."""
    model, part = scenery(name, 0)
    chance = part.random
    for i in range(5):
        part.box((0.12, 0.12, 1.25), (i * 2 - 4, 0, 0.55), "timber", turn=(chance.uniform(-4, 4), chance.uniform(-4, 4), 0))
    for i in range(4):
        for z in (0.45, 0.95):
            part.beam((i * 2 - 4, -0.07, z + chance.uniform(-0.04, 0.04)), (i * 2 - 2, -0.07, z + chance.uniform(-0.04, 0.04)),
                      (0.035, 0.12), "wood-grey", tint=chance.uniform(0.9, 1.2))
    model.save()


def hut(name):
    """The platelayers' hut, 3.4 x 2.6 m and 3.2 m high."""
    model, part = scenery(name, 0.7)
    for turn, width, y in ((0, 3.4, -1.3), (180, 3.4, -1.3), (90, 2.6, -1.7), (270, 2.6, -1.7)):
        with part.within(turn=(0, 0, turn)):
            part.planks((width, 0.06, 2.3), round(width * 4), "cream", at=(0, y, 1.15), gap=0.004)
            part.box((0.14, 0.14, 2.3), (width / 2, y, 1.15), "iron-green")
    part.box((3.3, 2.5, 2.3), (0, 0, 1.15), "timber")
    part.prism([(-1.7, 2.3), (1.7, 2.3), (0, 3.15)], 2.62, "iron-green", axis="y")
    roof(part, 4, 3.1, 2.17, 3.17, 3)
    part.box((0.85, 0.08, 1.9), (-0.7, -1.34, 0.97), "iron-green")
    window(part, 0.75, 1.45, 0.8, 0.7, -1.34, frame="iron-green", lit=True)
    part.rod((1, 0.6, 2.6), (1, 0.6, 3.9), 0.08, "iron-rust", 6)
    model.save()


if __name__ == "__main__":
    run({make.__name__.replace("_", "-"): make for make in (
        water_tower, viaduct, engine_shed, signal_box, footbridge, signal, lamp_post, sleepers, cable_drums, cable_drum, coal_bunker,
        loading_ramp, fence, fence_low, hut)})
