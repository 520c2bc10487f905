"""What the yard's missions are furnished with: `blender -b -P props/camp.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector, noise


def scenery(name, reach):
    model = Model("camp/" + name, reach=reach, plain=True)
    return model, model.part(name.capitalize())


def bank(name):
    """The butt of a firing range, 7 m wide and 2.6 m high: earth behind sleepers, a number over each of three lanes."""
    model, part = scenery(name, 0.9)
    rows = [[(x * wide, y, z * (1 - 0.55 * (abs(x) > 3)) * (abs(x) < 4) + 0.14 * noise.noise(Vector((x, y, 3))) * (z > 0))
             for x in (-4.3, -3.4, -2.2, -1.1, 0, 1.1, 2.2, 3.4, 4.3)]
            for y, z, wide in ((0.1, 0, 0.8), (0.12, 1.3, 0.8), (0.7, 2.1, 0.95), (1.3, 2.6, 1), (2.0, 2.2, 1), (3.2, 0, 0.9))]
    for near, far in zip(rows, rows[1:]):
        for i in range(8):
            for face in ((near[i], near[i + 1], far[i + 1]), (near[i], far[i + 1], far[i])):
                part.solid(face, [(0, 1, 2)], "gravel", bare=True, tint=part.random.uniform(0.95, 1.15))
    for level in range(6):
        for x in (-1.9, 0, 1.9):
            part.box((1.87, 0.2, 0.225), (x, part.random.uniform(-0.015, 0.015), 0.12 + level * 0.24), "wood-grey",
                     bevel=0.015, tint=part.random.uniform(0.8, 1.1))
    for x in (-2.85, -0.95, 0.95, 2.85):
        part.box((0.16, 0.16, 1.62), (x, -0.16, 0.81), "bark", bevel=0.015)
    for lane, x in enumerate((-1.7, 0, 1.7)):
        part.box((0.07, 0.07, 1.2), (x, -0.13, 1.4), "wood-grey")
        part.box((0.68, 0.04, 0.68), (x, -0.19, 1.92), "teal", bevel=0.015)
        part.stencil(str(lane + 2), (x, -0.215, 1.92), 0.48, tint=1.2)
    model.save()


def bench(name):
    """A board on two trestles, 1.6 m long, its top 1 m up: bottles stand on it."""
    model, part = scenery(name, 0.4)
    part.box((1.6, 0.3, 0.05), (0, 0, 0.975), "wood", bevel=0.01)
    for x in (-0.6, 0.6):
        for y in (-1, 1):
            part.beam((x, y * 0.28, 0), (x, y * 0.05, 0.95), (0.06, 0.06), "wood-grey")
        part.box((0.05, 0.4, 0.06), (x, 0, 0.4), "wood-grey")
    model.save()


def cards(name):
    """A cable drum for a table, 0.7 m high, with a game of cards, two mugs and a lantern on it."""
    model, part = scenery(name, 0.35)
    part.lathe([(0.5, 0), (0.5, 0.06), (0.2, 0.06), (0.2, 0.64), (0.52, 0.64), (0.52, 0.7)], "wood", 12)
    for i in range(9):
        at = (part.random.uniform(-0.36, 0.36), part.random.uniform(-0.3, 0.05), 0.703 + i * 0.002)
        part.box((0.08, 0.115, 0.003), at, ("white", "white", "red")[i % 3], turn=(0, 0, i * 47), tint=1.2)
    for x, y in ((-0.34, 0.18), (0.36, 0.12)):
        part.lathe([(0.04, 0.7), (0.045, 0.8)], "teal", 8, at=(x, y, 0))
    with part.within((0, 0.26, 0.7)):
        part.lathe([(0.08, 0), (0.08, 0.05), (0.05, 0.06)], "dark-steel", 8)
        part.lathe([(0.05, 0.06), (0.07, 0.14), (0.045, 0.22)], "lamp", 8)
        part.lathe([(0.07, 0.22), (0.02, 0.28)], "dark-steel", 8)
    model.save()


def net(name):
    """A shade net on poles, 6 x 4 m and 3.3 m up."""
    model, part = scenery(name, 0.5)

    def at(u, v):
        sag = 0.45 * math.sin(math.pi * u) + 0.25 * math.sin(math.pi * v)
        pull = 1 - 0.1 * math.sin(math.pi * v), 1 - 0.14 * math.sin(math.pi * u)
        return (6 * (u - 0.5) * pull[0], 4 * (v - 0.5) * pull[1], 3.5 + 0.9 * v - sag + part.random.uniform(-0.05, 0.05))

    def paint(centre):
        value = noise.noise(centre * 1.1)
        return "olive" if value > 0.1 else "khaki" if value < -0.15 else "canvas"

    part.sheet([[at(i / 10, j / 6) for i in range(11)] for j in range(7)], paint, 0.02, tint=1.15)
    for x in (-3, 3):
        for y, top in ((-2, 3.6), (2, 4.5)):
            part.rod((x, y, 0), (x, y, top), 0.045, "wood", 6)
            part.rod((x, y, top - 0.1), (x * 1.3, y * 1.3, 0), 0.012, "khaki", 4)
    model.save()


def gate(name):
    """The camp's gate, 4.4 m between its pillars: a steel truss above it bears the sector's number."""
    model, part = scenery(name, 0.8)
    for x in (-2.55, 2.55):
        part.box((0.7, 0.7, 3.3), (x, 0, 1.65), "concrete", bevel=0.03, rim=0.3)
        part.box((0.76, 0.76, 1.0), (x, 0, 0.5), "teal", bevel=0.02, rim=0.25)
        part.box((0.84, 0.84, 0.14), (x, 0, 3.35), "concrete", bevel=0.03)
        part.box((0.14, 0.14, 1.7), (x, 0, 4.2), "dark-steel")
        part.box((0.22, 0.16, 0.16), (x, -0.42, 2.8), "lamp")
        part.box((0.3, 0.26, 0.04), (x, -0.45, 2.9), "dark-steel")
    for z in (4.3, 4.95):
        part.box((5.3, 0.09, 0.09), (0, 0, z), "dark-steel")
    for i in range(8):
        part.beam((-2.5 + i * 0.625, 0, (4.3, 4.95)[i % 2]), (-1.875 + i * 0.625, 0, (4.95, 4.3)[i % 2]), (0.05, 0.05),
                  "dark-steel")
    part.box((1.9, 0.06, 1.25), (0, -0.09, 4.7), "teal", bevel=0.025, tint=1.1)
    part.stencil("27", (0, -0.126, 4.7), 0.85, tint=1.25)
    with part.within((2.0, -0.6, 0.95), (0, 84, 0)):  # the boom stands open, out of the way of who looks through
        for i in range(7):
            part.box((0.5, 0.08, 0.1), (-0.25 - i * 0.5, 0, 0), ("white", "amber")[i % 2], tint=1.15)
    part.box((0.3, 0.3, 1.1), (2.0, -0.6, 0.55), "dark-steel", bevel=0.02)
    model.save()


def hut(name):
    """A barrack hut of whitewashed boards under tin, 7 m along x and 4 m deep."""
    model, part = scenery(name, 0.9)
    part.box((7.1, 4.1, 0.3), (0, 0, 0.15), "concrete", bevel=0.02, tint=0.85)
    part.prism([(-1.95, 0.3), (1.95, 0.3), (1.95, 2.7), (0, 3.6), (-1.95, 2.7)], 6.9, "white", tint=0.95)
    for row in range(8):
        paint = "teal" if row < 2 else "white"
        part.box((7, 4, 0.27), (0, 0, 0.45 + row * 0.3), paint, tint=part.random.uniform(0.92, 1.08))
    for side in (-1, 1):
        for i in range(16):
            x = -3.75 + 0.5 * i
            # Flush: from afar a step between two sheets would be a dotted line.
            part.beam((x, 0, 3.68), (x, side * 2.4, 2.58), (0.5, 0.04), "steel", tint=part.random.uniform(0.85, 1.2))
        with part.within(turn=(0, 0, 90 + 90 * side)):
            for x in (-2.4, -0.9, 2.4):
                part.box((1.0, 0.08, 0.9), (x, -2.0, 1.8), "wood", bevel=0.012)
                for pane in (-0.22, 0.22):
                    part.box((0.38, 0.02, 0.74), (x + pane, -2.04, 1.8), "lamp" if x == -0.9 else "glass")
            part.box((1.0, 0.08, 2.0), (0.8, -2.0, 1.3), "teal", bevel=0.015, tint=0.85)
            part.box((1.4, 0.6, 0.16), (0.8, -2.35, 0.08), "concrete", bevel=0.02)
    part.rod((-2, 0.7, 3.2), (-2, 0.7, 4.4), 0.09, "dark-steel", 8)
    part.lathe([(0.18, 4.42), (0, 4.56)], "dark-steel", 8, at=(-2, 0.7, 0))
    model.save()


def gabions(name):
    """Three baskets of wire and felt, filled with sand: 3.3 m long and 2.1 m high with two more on top."""
    model, part = scenery(name, 0.6)
    for x, z in ((-1.1, 0), (0, 0), (1.1, 0), (-0.55, 1.05), (0.55, 1.05)):
        rings = [((x, 0, z + h), w, w) for h, w in ((0, 0.58), (0.45, 0.62), (1.04, 0.58))]
        part.loft(rings, "khaki", 8, power=0.3, tint=part.random.uniform(0.95, 1.12))
        for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1)):
            part.rod((x + a * 0.53, b * 0.55, z), (x + a * 0.53, b * 0.55, z + 1.08), 0.018, "dark-steel", 4)
        for h in (0.26, 0.53, 0.8):
            part.box((1.1, 1.22, 0.014), (x, 0, z + h), "steel", tint=0.8)
    model.save()


def deck(name):
    """A loading deck of concrete, 5 x 3 m and 1.2 m high; a ramp leads up along its back from the left and the right."""
    model, part = scenery(name, 0.8)
    part.box((5, 3, 1.2), (0, 0, 0.6), "concrete", bevel=0.03, rim=0.3)
    for i in range(10):
        part.box((0.5, 0.04, 0.16), (-2.25 + i * 0.5, -1.51, 1.08), ("amber", "rubber")[i % 2])
    for x in (-1.6, 0, 1.6):
        part.box((0.26, 0.14, 0.7), (x, -1.56, 0.58), "wood-grey", bevel=0.02)  # what lorries back against
    for side in (-1, 1):
        part.prism([(side * 2.5, 0), (side * 5.3, 0), (side * 2.5, 1.2)], 1.6, "concrete", axis="y", at=(0, 0.7, 0), tint=0.92)
    model.save()


def mast(name):
    """A radio mast, 15 m, with a dish and a lamp on top."""
    model, part = scenery(name, 0)
    legs = [Vector((math.cos(a), math.sin(a), 0)) for a in (0.5, 2.6, 4.7)]
    corner = lambda leg, level: legs[leg % 3] * (0.8 - level * 0.065) + Vector((0, 0, level * 1.4))
    for level in range(10):
        paint = ("white", "teal")[level // 2 % 2]
        for leg in range(3):
            part.rod(corner(leg, level), corner(leg, level + 1), 0.05, paint, 4)
            part.rod(corner(leg + level % 2, level), corner(leg + 1 - level % 2, level + 1), 0.028, paint, 3)
    part.rod((0, 0, 14), (0, 0, 16), 0.025, "steel", 4)
    part.clump((0.16, 0.16, 0.16), (0, 0, 14.2), "reticle")
    part.lathe([(0, 0.3), (0.45, 0.42), (0.7, 0.65), (0, 0.5)], "white", 10, axis="y", at=(0, 0, 10.5), turn=(0, 0, 25))
    model.save()


def pole(name):
    """A power pole, 7 m, whose three wires hang along x to the next one 12 m away."""
    model, part = scenery(name, 0)
    part.rod((0, 0, 0), (0, 0, 7), 0.12, "bark", 6, tip=0.08)
    part.box((0.09, 1.7, 0.1), (0, 0, 6.5), "wood-grey")
    part.lathe([(0.2, 5.2), (0.2, 5.9)], "steel", 8, at=(0, -0.3, 0))
    for y in (-0.75, 0.2, 0.75):
        part.lathe([(0.045, 6.55), (0.03, 6.72)], "white", 5, at=(0, y, 0))
        wire = [(12 * i / 8, y, 6.7 - 0.8 * math.sin(math.pi * i / 8)) for i in range(9)]
        for a, b in zip(wire, wire[1:]):
            part.rod(a, b, 0.016, "rubber", 3)
    model.save()


run({make.__name__: make for make in (bank, bench, cards, net, gate, hut, gabions, deck, mast, pole)})
