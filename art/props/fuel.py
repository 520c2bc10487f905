"""The fuel dump: `blender -b -P props/fuel.py -- [NAME ...]`. Fronts look along -y. Nothing here is red: red explodes."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run


def scenery(name, reach):
    model = Model("fuel/" + name, reach=reach, plain=True)
    return model, model.part(name.capitalize())


def drop(part, at, size, ground="white", paint="teal"):
    """The depot's mark, on a face that looks along -y: a drop on a diamond of the face's own colour.

    A diamond that can be seen promises an explosion.
    """
    with part.within(at, scale=size):
        part.box((1, 0.03, 1), (0, 0, 0), ground, turn=(0, 45, 0))
        outline = [(0.24 * math.cos(a), -0.12 + 0.24 * math.sin(a)) for a in map(math.radians, range(150, 400, 30))]
        part.prism([*outline, (0, 0.42)], 0.02, paint, axis="y", at=(0, -0.02, 0))


def silo(name):
    """A standing tank, 6.4 m across and 8 m high, with a ladder and a railing round its roof."""
    model, part = scenery(name, 1.0)
    radius, sides = 3.2, 24
    part.lathe([(radius + 0.25, 0), (radius + 0.25, 0.3)], "concrete", sides, tint=0.85)
    for ring in range(6):
        low = 0.3 + ring * 1.2
        part.lathe([(radius, low), (radius, low + 1.16), (radius + 0.03, low + 1.18), (radius, low + 1.2)],
                   "teal" if ring == 4 else "white", sides, tint=part.random.uniform(0.98, 1.12))
    part.lathe([(radius + 0.08, 7.5), (radius + 0.08, 7.6), (0.4, 8.3), (0.4, 8.55)], "steel", sides, tint=1.2)
    posts = [(radius * math.cos(a), radius * math.sin(a)) for a in (2 * math.pi * i / 14 for i in range(15))]
    for a, b in zip(posts, posts[1:]):
        part.rod((*a, 7.6), (*a, 8.5), 0.028, "dark-steel", 4)
        part.rod((*a, 8.5), (*b, 8.5), 0.028, "amber", 4)
    with part.within(turn=(0, 0, 37.5)):
        for x in (-0.25, 0.25):
            part.rod((x, -radius - 0.15, 0.3), (x, -radius - 0.15, 8.5), 0.03, "dark-steel", 4)
        for step in range(20):
            part.box((0.5, 0.03, 0.03), (0, -radius - 0.15, 0.6 + step * 0.36), "dark-steel")
    drop(part, (0, -radius - 0.03, 5.7), 1.25, "teal", "white")
    with part.within(turn=(0, 0, -45)):
        part.rod((0, -radius + 0.1, 0.8), (0, -radius - 0.7, 0.8), 0.16, "steel", 8)
        part.rod((0, -radius - 0.6, 0.95), (0, -radius - 0.6, 0), 0.16, "steel", 8)
    model.save()


def tank(name):
    """A lying tank on two saddles, 5.6 m along x and 2.9 m high."""
    model, part = scenery(name, 0.9)
    for x in (-1.6, 1.6):
        part.prism([(-1.05, 0), (1.05, 0), (0.85, 1.1), (-0.85, 1.1)], 0.4, "concrete", at=(x, 0, 0), bevel=0.03)
    shape = [(0, -2.8), (0.6, -2.7), (1.0, -2.45), (1.1, -2.2), (1.1, 2.2), (1.0, 2.45), (0.6, 2.7), (0, 2.8)]
    part.lathe(shape, "white", 14, axis="x", at=(0, 0, 1.75), tint=1.05)
    for x in (-1.6, 1.6):
        part.lathe([(1.125, -0.2), (1.125, 0.2)], "teal", 14, axis="x", at=(x, 0, 1.75))
    part.lathe([(0.35, 2.8), (0.35, 3.05), (0.42, 3.05), (0.42, 3.11)], "steel", 10)
    part.rod((0.9, 0, 2.8), (0.9, 0, 3.7), 0.05, "dark-steel")
    drop(part, (0, -1.11, 1.8), 0.6)
    model.save()


def pipes(name):
    """Three pipes that cross a way 6 m wide at a height of 4 m."""
    model, part = scenery(name, 0.5)
    for x in (-3, 3):
        for y in (-0.55, 0.55):
            part.box((0.16, 0.16, 4), (x, y, 2), "dark-steel", tint=1.2)
            part.box((0.4, 0.4, 0.3), (x, y, 0.15), "concrete", bevel=0.02)
        part.box((0.16, 1.4, 0.16), (x, 0, 3.95), "dark-steel", tint=1.2)
        part.beam((x, -0.55, 0.6), (x, 0.55, 3.6), (0.06, 0.06), "dark-steel")
    for y, radius, paint, out in ((-0.42, 0.19, "amber", 3.5), (0.02, 0.14, "white", 3.9), (0.42, 0.2, "teal", 3.6)):
        z = 4.03 + radius
        way = [(-out, y, 0), (-out, y, z - 0.35), (-out + 0.35, y, z), (out - 0.35, y, z), (out, y, z - 0.35), (out, y, 0)]
        for a, b in zip(way, way[1:]):
            part.rod(a, b, radius, paint, 8)
        for joint in way[1:-1]:
            part.clump((radius * 1.12,) * 3, joint, paint)
        for x in (-1.5, 1.5):
            part.lathe([(radius + 0.05, -0.05), (radius + 0.05, 0.05)], "steel", 8, axis="x", at=(x, y, z))
    model.save()


def shed(name):
    """A roof of tin on four posts, 6 x 4 m and 3.6 m up, with a pump at each side."""
    model, part = scenery(name, 0.8)
    for x in (-2.6, 2.6):
        part.box((0.9, 3.6, 0.16), (x, 0, 0.08), "concrete", bevel=0.03)
        for y in (-1.5, 1.5):
            part.box((0.16, 0.16, 3.6), (x, y, 1.8), "white", bevel=0.012)
        part.box((0.5, 0.75, 1.5), (x, 0, 0.9), "teal", bevel=0.05)
        part.box((0.54, 0.55, 0.36), (x, 0, 1.3), "white", bevel=0.015)
        hose = [(x, -0.38, 1.3), (x, -0.62, 0.9), (x, -0.58, 0.45), (x, -0.4, 0.8)]
        for a, b in zip(hose, hose[1:]):
            part.rod(a, b, 0.025, "rubber", 5)
        part.box((0.9, 0.12, 0.05), (x / 2, 0, 3.55), "lamp")
    part.box((6.4, 4.2, 0.5), (0, 0, 3.85), "white", bevel=0.03, rim=0.4)
    part.box((6.44, 4.24, 0.18), (0, 0, 3.85), "teal")
    drop(part, (0, -2.15, 4.1), 0.85)
    model.save()


def drums(name):
    """Empty drums on pallets, two high: 2 m wide, 1.3 m deep and 2.1 m high."""
    model, part = scenery(name, 0.5)
    profile = [(0.285, 0), (0.28, 0.27), (0.295, 0.29), (0.28, 0.31), (0.28, 0.56), (0.295, 0.58), (0.28, 0.6), (0.29, 0.88)]
    for z, places in ((0, [(x, y) for x in (-0.62, 0, 0.62) for y in (-0.31, 0.31)]),
                      (1.02, [(-0.6, 0.3), (0.02, 0.28), (-0.32, -0.28), (0.62, 0.1)])):
        part.planks((2, 0.04, 1.3), 8, "wood", (0, 0, z + 0.12), (90, 0, 0), gap=0.05)
        for y in (-0.58, 0, 0.58):
            part.box((2, 0.1, 0.1), (0, y, z + 0.05), "wood-grey")
        for x, y in places:
            part.lathe(profile, part.random.choice(("teal", "olive", "teal", "white")), 10, at=(x, y, z + 0.14),
                       tint=part.random.uniform(0.85, 1.1))
    model.save()


def cans(name):
    """Four fuel cans, one of them fallen."""
    model, part = scenery(name, 0.25)
    for at, turn, paint in (((0, 0, 0), (0, 0, 4), "olive"), ((0.2, 0.03, 0), (0, 0, -3), "khaki"),
                            ((0.41, -0.02, 0), (0, 0, 9), "olive"), ((-0.2, -0.25, 0.085), (0, -90, 30), "olive")):
        with part.within(at, turn):
            part.prism([(-0.17, 0), (0.17, 0), (0.17, 0.4), (-0.08, 0.4), (-0.17, 0.33)], 0.165, paint, bevel=0.02)
            part.box((0.03, 0.2, 0.03), (0, 0.05, 0.45), paint)
            part.rod((0, -0.11, 0.35), (0, -0.16, 0.42), 0.03, "dark-steel")
    model.save()


run({make.__name__: make for make in (silo, tank, pipes, shed, drums, cans)})
