"""The home base's own ground and furniture: `blender -b -P base/camp.py -- [NAME ...]`. Fronts look along -y.

Turned by 180 degrees in a scene, x and y here are x and z there.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import LIGHTS, PAINTS, Model, run
from mathutils import Vector, noise
from palette import linear

PAINTS.update({"guard": ("#2E93D8", 0.9, 0), "lawn": ("#8FB04E", 1, 0), "armour": ("#7E9457", 0.8, 0), "paper": ("#2668C0", 0.9, 0)})
LIGHTS["screen"] = "#4FD8F0"
TURN = 2 * math.pi


def scenery(name, reach=0.5):
    model = Model("base/" + name, reach=reach, plain=True)
    return model, model.part(name.capitalize())


WAYS = [[(4, -40), (2, -15), (0.6, -7), (-0.3, -1)], [(-0.3, -1), (0.2, 5), (-0.8, 11), (-1.5, 17)], [(0, 3), (3, 6)],
        [(0, -1), (6, 0.5), (12, 4)], [(0, -1), (-5, 0), (-11, 1)], [(0.8, -8), (-4, -6.5)], [(1.5, -12), (9, -9)], [(-1, 3), (-4, 4)]]
POND = Vector((-10.5, -3.5))
BARE = (POND, 2.8), ((3.9, 8.4), 4.2), ((-4.5, 6.2), 4.2)  # nothing grows in the pond, the research room or under the tank


def trodden(x, y):
    """Metres to the nearest way; less than 0 on it."""
    def away(a, b):
        a, b, p = Vector(a), Vector(b), Vector((x, y))
        return (p - a.lerp(b, min(1, max(0, (p - a).dot(b - a) / (b - a).length_squared)))).length
    return min(math.hypot(x + 0.3, y + 1) - 3.3, *(away(a, b) - 1.0 for way in WAYS for a, b in zip(way, way[1:])))


def green(x, y):
    """From 0 for sand to 1 for grass, which grows where nobody walks and thins out beyond the walls."""
    value = min(trodden(x, y) * 1.1, 2.4 - math.hypot(x / 8.5, (y - 3) / 11), 1) + noise.noise(Vector((x / 3, y / 3, 1))) * 0.9
    return min(1, max(0, value))


def ground(name):
    """An oasis, flat where people walk, with dunes round it."""
    model = Model("base/" + name, reach=0, ground=False, plain=True)
    part = model.part("Ground")
    steps = sorted({*(i * 0.8 for i in range(-22, 23)), *(s * (17.6 + i * i * 0.22 + i) for s in (-1, 1) for i in range(1, 12))})

    def corner(x, y):
        x, y = x + part.random.uniform(-0.25, 0.25), y + 3 + part.random.uniform(-0.25, 0.25)
        dune = max(0, math.hypot(x / 19, (y - 3) / 26) - 1) * 5 * (0.45 + noise.noise(Vector((x / 9, y / 9, 5))))
        return Vector((x, y, dune - 0.5 * max(0, 1 - ((Vector((x, y)) - POND).length / 3) ** 2)))
    rows = [[corner(x, y) for x in steps] for y in steps]
    for near, far in zip(rows, rows[1:]):
        for i in range(len(steps) - 1):
            for face in ((near[i], near[i + 1], far[i + 1]), (near[i], far[i + 1], far[i])):
                x, y, _ = sum(face, Vector()) / 3
                colour = Vector(linear(PAINTS["sand"][0])).lerp(Vector(linear(PAINTS["lawn"][0])), green(x, y))
                part.solid(face, [(0, 1, 2)], "plain", bare=True, tint=tuple(colour * part.random.uniform(0.93, 1.0)))
    part.lathe([(2.9, -0.5), (2.9, -0.13)], "water", 14, at=(*POND, 0), tint=1.1)
    for _ in range(1100):
        x, y = part.random.uniform(-17, 17), part.random.uniform(-18, 22)
        if any((Vector((x, y)) - Vector(at)).length < radius for at, radius in BARE):
            continue
        if green(x, y) > 0.55:
            for lean in (-0.12, 0, 0.13):
                part.rod((x, y, 0), (x + lean, y + part.random.uniform(-0.1, 0.1), part.random.uniform(0.14, 0.3)), 0.04, "lawn", 3,
                         tip=0, tint=part.random.uniform(0.8, 1.2))
            if part.random.random() < 0.12:
                part.box((0.1, 0.1, 0.05), (x, y, 0.27), part.random.choice(("white", "amber")), tint=1.25)
        elif part.random.random() < 0.3:
            size = part.random.uniform(0.05, 0.12)
            part.clump((size * 1.3, size, size * 0.6), (x, y, 0.01), "gravel")
    model.save()


def tank(name):
    """5.4 m long without its gun."""
    model, part = scenery(name, 0.6)
    part.prism([(-2.7, 0.85), (-2.2, 0.4), (2.3, 0.4), (2.6, 0.9), (2.5, 1.45), (-1.5, 1.45)], 2.1, "armour", bevel=0.04)
    for x in (-1, 1):
        part.prism([(-2.7, 0.75), (-2.0, 0), (2.0, 0), (2.65, 0.7), (2.4, 1.0), (-2.4, 1.0)], 0.6, "rubber", at=(1.3 * x, 0, 0), bevel=0.03)
        part.prism([(-2.8, 0.9), (-2.3, 1.18), (2.5, 1.18), (2.75, 0.95), (2.4, 1.06), (-2.3, 1.06)], 0.72, "armour", at=(1.32 * x, 0, 0), bevel=0.02)
        for i in range(6):
            part.lathe([(0.36, -0.33), (0.36, 0.33), (0.12, 0.37 * x)], "olive", 10, axis="x", at=(1.32 * x, -1.85 + 0.74 * i, 0.44))
        part.box((0.5, 1.0, 0.28), (1.35 * x, 1.2, 1.32), "khaki", bevel=0.03)
        part.box((0.5, 0.6, 0.22), (1.35 * x, -0.9, 1.29), "olive", bevel=0.03)
        part.lathe([(0.13, -0.1), (0.15, 0.1)], "white", 8, axis="y", at=(0.8 * x, -2.2, 1.28), tint=1.25)
        part.lathe([(0.25, -0.4), (0.25, 0.4)], "rust", 8, axis="x", at=(0.5 * x, 2.65, 1.45))
    for i in range(5):
        part.box((1.5, 0.1, 0.05), (0, 1.55 + 0.18 * i, 1.47), "dark-steel")
    part.box((0.5, 1.3, 0.02), (0, -2.1, 1.165), "guard", turn=(26.5, 0, 0), tint=1.2)
    with part.within((0, -0.1, 1.45), (0, 0, 14)):
        part.loft([((0, 0.1, z), w, d) for z, w, d in ((0, 0.9, 1.1), (0.2, 1.15, 1.4), (0.75, 0.9, 1.1))], "armour", 8, power=0.7, bevel=0.03)
        part.box((0.45, 1.7, 0.02), (0.3, 0.1, 0.76), "guard", tint=1.2)
        part.lathe([(0.33, 0.7), (0.33, 0.92), (0.2, 1.0)], "olive", 10, at=(-0.36, 0.3, 0))
        part.box((0.7, 0.5, 0.46), (0, -1.2, 0.38), "olive", bevel=0.05)
        for start, end, radius, paint in ((1.3, 3.7, 0.1, "armour"), (2.2, 2.7, 0.15, "olive"), (3.5, 3.9, 0.16, "dark-steel")):
            part.rod((0, -start, 0.25 + start * 0.1), (0, -end, 0.25 + end * 0.1), radius, paint, 8)
        part.rod((0.6, 0.9, 0.7), (0.7, 1.1, 2.4), 0.02, "dark-steel", 4)
        part.prism([(0.7, 2.0), (1.4, 2.2), (0.7, 2.4)], 0.02, "guard", axis="y", at=(0, 1.1, 0), tint=1.25)
    model.save()


def slabs(part, width, depth, across, along, paint):
    for i in range(across):
        for j in range(along):
            part.box((width / across - 0.04, depth / along - 0.04, 0.08), (width * ((i + 0.5) / across - 0.5), depth * ((j + 0.5) / along - 0.5), 0),
                     paint, tint=part.random.uniform(0.92, 1.1))


def pad(name):
    """The tank's concrete, 5 x 7.2 m."""
    model, part = scenery(name, 0)
    slabs(part, 5, 7.2, 3, 4, "concrete")
    for i in range(18):
        for x in (-2.3, 2.3):
            part.box((0.22, 0.39, 0.01), (x, -3.4 + 0.4 * i, 0.05), ("amber", "rubber")[i % 2], tint=1.15)
    model.save()


def table(part, width, depth, paint, y=0.0):
    """Its top is 0.95 m high."""
    part.box((width, depth, 0.07), (0, y, 0.915), paint, bevel=0.012)
    for a in (-1, 1):
        for b in (-1, 1):
            part.box((0.07, 0.07, 0.88), (a * (width / 2 - 0.08), y + b * (depth / 2 - 0.08), 0.44), "dark-steel")


# Whoever works at one of the next three stands at its origin and looks along -y.

def workbench(name):
    model, part = scenery(name, 0.4)
    table(part, 1.9, 0.75, "wood", -0.72)
    for x in (-0.3, 0.22):
        part.box((0.05, 0.14, 0.13), (x, -0.5, 1.01), "dark-steel")
    part.box((0.45, 0.24, 0.2), (0.62, -0.88, 1.05), "red", bevel=0.02)
    part.box((0.3, 0.2, 0.14), (-0.66, -0.88, 1.02), "olive", bevel=0.02)
    for i in range(5):
        part.lathe([(0.02, 0.95), (0.02, 1.03), (0, 1.07)], "brass", 5, at=(-0.25 + 0.1 * i, -0.92, 0))
    model.save()


def console(name):
    model, part = scenery(name, 0.4)
    table(part, 1.6, 0.7, "white", -0.7)
    part.box((0.55, 0.18, 0.03), (0, -0.5, 0.97), "polymer")
    for x in (-0.38, 0.38):
        with part.within((x, -0.86, 1.26), (18, 0, x * 36)):
            part.box((0.7, 0.07, 0.5), (0, 0, 0), "polymer", bevel=0.01)
            part.box((0.6, 0.01, 0.4), (0, 0.04, 0), "screen")
            for i in range(4):
                part.box((0.08, 0.01, 0.08 + 0.07 * (i * 3 % 4)), (-0.2 + 0.13 * i, 0.05, -0.03), "paper")
    model.save()


def drafting(name):
    model, part = scenery(name, 0.4)
    table(part, 1.8, 1.1, "wood", -0.92)
    part.box((1.4, 0.85, 0.01), (0, -0.9, 0.956), "paper", tint=1.2)
    for size, at in (((0.9, 0.03), (0, -0.7)), ((0.9, 0.03), (0, -1.1)), ((0.03, 0.4), (-0.45, -0.9)), ((0.03, 0.4), (0.45, -0.9)),
                     ((0.6, 0.03), (0.3, -0.9)), ((0.2, 0.2), (-0.1, -0.9))):
        part.box((*size, 0.01), (*at, 0.966), "white", tint=1.25)
    part.rod((0.8, -1.35, 0.99), (0.78, -0.6, 0.99), 0.04, "white")
    model.save()


def lab(name):
    """The research room, 6.4 x 5 m, open to the front and, but for a strip, to the sky."""
    model, part = scenery(name, 0.8)
    slabs(part, 6.4, 5, 6, 5, "wagon-pale")
    part.box((6.4, 0.2, 2.7), (0, 2.5, 1.35), "white", bevel=0.02, rim=0.4)
    part.box((6.44, 0.24, 0.5), (0, 2.5, 0.25), "guard")
    for x in (-3.2, 3.2):
        part.prism([(2.6, 0), (2.6, 2.7), (1.2, 2.7), (-0.4, 0.9), (-2.4, 0.9), (-2.4, 0)], 0.2, "white", at=(x, 0, 0), bevel=0.02)
        part.box((0.26, 2.1, 0.08), (x, -1.4, 0.93), "guard")
    part.box((6.8, 1.0, 0.14), (0, 2.35, 2.77), "guard", bevel=0.03)
    for x in (-2.4, -1.2, 0):
        with part.within((x, 2.5, 3.1), (28, 0, 0)):
            part.box((1.1, 0.95, 0.05), (0, 0, 0), "steel")
            for i in range(4):
                part.box((0.48, 0.4, 0.02), (i % 2 * 0.52 - 0.26, i // 2 * 0.44 - 0.22, 0.03), "paper", tint=0.6)
    part.rod((2.2, 2.4, 2.8), (2.2, 2.4, 3.6), 0.08, "steel")
    with part.within((2.2, 2.3, 3.6), (42, 0, -30)):
        part.lathe([(0, -0.05), (0.55, 0.08), (0.95, 0.36), (0.55, 0.14), (0, 0.03)], "white", 12, tint=1.2)
        part.rod((0, 0, 0), (0, 0, 0.8), 0.03, "red")
    for x in (2.05, 2.7):
        part.box((0.58, 0.6, 1.9), (x, 2.05, 0.95), "frame", bevel=0.02)
        for i in range(5):
            part.box((0.12 + 0.08 * (i * 2 % 3), 0.02, 0.05), (x - 0.08, 1.74, 0.5 + 0.26 * i), "screen")
    model.save()


def tarp(name):
    """Something of 2 x 1.2 m that waits under canvas."""
    model, part = scenery(name)
    part.loft([((0, 0, z), w, d) for z, w, d in ((0, 1.15, 0.8), (0.5, 1.05, 0.7), (1.05, 1.0, 0.62), (1.3, 0.6, 0.3))], "canvas", 12, power=0.5, rough=0.05)
    for x in (-0.5, 0.5):
        rope = [(x, -0.8, 0), (x, -0.66, 1.08), (x, -0.3, 1.35), (x, 0.3, 1.35), (x, 0.66, 1.08), (x, 0.8, 0)]
        for a, b in zip(rope, rope[1:]):
            part.rod(a, b, 0.03, "bark", 4)
    model.save()


def hearth(name):
    model, part = scenery(name, 0.3)
    part.lathe([(0.62, 0), (0.6, 0.03)], "coal", 10)
    for i in range(11):
        a = TURN * i / 11
        part.clump((0.19, 0.17, 0.15), (0.68 * math.cos(a), 0.68 * math.sin(a), 0.08), "granite", tint=part.random.uniform(0.8, 1.15))
    for i in range(5):
        a = TURN * i / 5
        part.rod((0.45 * math.cos(a), 0.45 * math.sin(a), 0.04), (0, 0, 0.42), 0.06, "bark", 5, tint=0.6)
    model.save()


def log(name):
    """For one who sits down at the origin."""
    model, part = scenery(name, 0.3)
    part.lathe([(0.22, -0.75), (0.23, 0.75)], "bark", 8, axis="x", at=(0, 0.46, 0.22))
    part.lathe([(0.18, -0.76), (0.18, 0.76)], "wood", 8, axis="x", at=(0, 0.46, 0.22), tint=1.2)
    model.save()


def guitar(name):
    """As it lies in the lap of one who sits at the origin."""
    model = Model("base/" + name, reach=0, ground=False, plain=True)
    part = model.part("Guitar")
    with part.within((-0.1, 0.13, 0.78), (-18, -22, 0)):
        for x, radius, half in ((-0.1, 0.22, 0.05), (0.14, 0.165, 0.049)):
            part.lathe([(radius, -half), (radius, half)], "amber", 12, axis="y", at=(x, 0, 0), tint=(1.1, 0.8, 0.7))
        part.disc(0.06, (0.09, -0.056, 0), "coal")
        part.box((0.52, 0.04, 0.06), (0.46, -0.045, 0), "bark", tint=0.6)
        part.box((0.15, 0.04, 0.09), (0.78, -0.04, 0), "wood")
    model.save()


def kennel(name):
    model, part = scenery(name)
    part.prism([(-0.65, 0), (0.65, 0), (0.65, 0.9), (0, 1.4), (-0.65, 0.9)], 1.4, "wood", axis="y", bevel=0.02)
    part.prism([(-0.32, 0.05), (0.32, 0.05), (0.32, 0.6), (0, 0.85), (-0.32, 0.6)], 0.02, "coal", axis="y", at=(0, -0.71, 0))
    for x in (-1, 1):
        for i in range(4):
            part.beam((0, -0.63 + 0.42 * i, 1.46), (0.86 * x, -0.63 + 0.42 * i, 0.8), (0.41, 0.06), "guard", tint=part.random.uniform(0.95, 1.2))
    part.lathe([(0.2, 0), (0.24, 0.12), (0.18, 0.12), (0.16, 0.06)], "red", 10, at=(0, -2.75, 0))
    part.rod((0.55, -1.6, 0.04), (0.85, -1.8, 0.04), 0.04, "white", tint=1.25)
    model.save()


def lights(name):
    """Pennants and bulbs between two poles, 7 m apart along x."""
    model, part = scenery(name, 0)
    line = [Vector((-3.5 + i / 2, 0, 3.3 - 0.7 * math.sin(math.pi * i / 14))) for i in range(15)]
    for x in (-3.5, 3.5):
        part.rod((x, 0, 0), (x, 0, 3.4), 0.055, "bark")
    for i, (a, b) in enumerate(zip(line, line[1:])):
        part.rod(a, b, 0.014, "rubber", 3)
        if i % 2:
            part.clump((0.08, 0.08, 0.1), a.lerp(b, 0.5) - Vector((0, 0, 0.1)), "lamp")
        else:
            part.prism([(a.x, a.z), (b.x, b.z), (a.x + 0.25, a.z - 0.5)], 0.015, ("guard", "white", "amber")[i // 2 % 3], axis="y", tint=1.25)
    model.save()


def garden(name):
    model, part = scenery(name, 0.3)
    part.box((2.6, 1.5, 0.24), (0, 0, 0.12), "wood-grey", bevel=0.02)
    part.box((2.4, 1.3, 0.04), (0, 0, 0.25), "sleeper")
    for i in range(10):
        x, y = -0.95 + 0.47 * (i % 5), -0.33 + 0.66 * (i // 5)
        part.clump((0.2, 0.2, 0.18), (x, y, 0.38), "lawn", tint=part.random.uniform(0.7, 1.1))
        if i > 4:
            part.clump((0.07, 0.07, 0.07), (x + 0.06, y - 0.12, 0.52), "danger")
    model.save()


run({make.__name__: make for make in (ground, tank, pad, workbench, console, drafting, lab, tarp, hearth, log, guitar, kennel, lights, garden)})
