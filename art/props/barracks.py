"""The barracks: `blender -b -P props/barracks.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run

STOREY = 2.7
SILL, PANE = 0.85, 1.36  # a window's opening: props/window stands 5 cm lower and covers its edges


def scenery(name, reach):
    model = Model("barracks/" + name, reach=reach, plain=True)
    return model, model.part(name.capitalize())


def window(x):
    return x - PANE / 2, x + PANE / 2, SILL, SILL + PANE


def door(x, width=1.2, height=2.2):
    return x - width / 2, x + width / 2, 0, height


def wall(part, length, height, openings, paint, skirt="teal"):
    """A wall along x with openings (left, right, bottom, top) from left to right, painted up to the sills."""
    def piece(left, right, bottom, top):
        for low, high, colour in ((bottom, min(top, SILL), skirt), (max(bottom, SILL), top, paint)):
            if high > low and right > left:
                part.box((right - left, 0.2, high - low), ((left + right) / 2, 0, (low + high) / 2), colour, rim=0.35, tint=1.1)

    x = -length / 2
    for left, right, bottom, top in openings:
        piece(x, left, 0, height)
        piece(left, right, 0, bottom)
        piece(left, right, top, height)
        x = right
    piece(x, length / 2, 0, height)


def shutters(part, x, z, shut):
    for side in (-1, 1):
        at = x + side * (0.36 if shut else 0.98)
        part.box((0.7 if shut else 0.42, 0.05, 1.42), (at, -0.13, z + SILL + PANE / 2), "teal", bevel=0.012)
        for slat in range(6):
            part.box((0.56 if shut else 0.3, 0.03, 0.05), (at, -0.165, z + SILL + 0.16 + slat * 0.21), "teal", tint=0.7)


def block(name):
    """Two storeys of ochre plaster, 11 m wide and 4 m deep, with a gallery before the upper one.

    Windows are left open at x = -1.7 and 1.7 on both floors and at 0 on the upper; the gallery's doors are at -4.2 and 4.2.
    """
    model, part = scenery(name, 1.0)
    wall(part, 11, STOREY, [window(-1.7), door(0), window(1.7)], "ochre")
    for x in (-4.2, 4.2):
        shutters(part, x, 0, True)
    for x in (-0.66, 0.66):
        part.box((0.12, 0.28, 2.2), (x, 0, 1.1), "white")
    part.box((1.5, 0.3, 0.14), (0, 0, 2.27), "white", bevel=0.015)
    with part.within((0, 0, STOREY)):
        wall(part, 11, STOREY, [door(-4.2, 1.5), window(-1.7), window(0), window(1.7), door(4.2, 1.5)], "ochre", "ochre")
        part.box((11, 5.7, 0.16), (0, 1.15, -0.08), "concrete", rim=0.5)
        part.planks((0.66, 0.05, 11), 3, "wood-grey", (0, -1.66, 0.37), (0, 90, 0), gap=0.035)
        part.box((11.1, 0.12, 0.07), (0, -1.66, 0.74), "teal", bevel=0.012)
        for x in (-5.4, -2.85, 2.85, 5.4):
            part.box((0.14, 0.14, STOREY + 0.8), (x, -1.6, (0.8 - STOREY) / 2), "teal", bevel=0.012)
        part.sheet([[(-2.4 + i * 0.22, y + 0.015 * (i % 2), z) for i in range(5)]
                    for y, z in ((-1.58, 0.5), (-1.66, 0.8), (-1.75, 0.74), (-1.75, 0.1))][::-1], "olive", tint=1.15)
    for z in (0, STOREY):
        with part.within((0, 4, z)):
            wall(part, 11, STOREY, [], "white", "white")
        for x in (-5.4, 5.4):
            with part.within((x, 2, z), (0, 0, 90)):
                wall(part, 3.8, STOREY, [], "ochre", "teal" if z == 0 else "ochre")
        with part.within((0, 0, z)):
            rooms(part, (-2.9, -0.85, 0.85, 2.9) if z else ())
    top = 2 * STOREY
    part.box((11.6, 4.8, 0.2), (0, 1.95, top + 0.1), "white", bevel=0.03)
    part.prism([(-5.5, 0), (5.5, 0), (5.5, 0.35), (1.5, 0.35), (1.5, 0.8), (0.9, 1.3), (-0.9, 1.3), (-1.5, 0.8), (-1.5, 0.35), (-5.5, 0.35)],
               0.24, "ochre", axis="y", at=(0, 0, top + 0.2), tint=1.1)
    part.disc(0.5, (0, -0.13, top + 0.85), "teal", tint=1.1)
    part.stencil("3", (0, -0.14, top + 0.85), 0.6, tint=1.25)
    part.lathe([(0.7, 0.9), (0.7, 2.2), (0, 2.5)], "steel", 10, at=(-3.1, 2, top), tint=1.2)
    for x, y in ((-3.6, 1.5), (-2.6, 1.5), (-3.1, 2.6)):
        part.rod((x, y, top), (x, y, top + 1), 0.05, "dark-steel", 4)
    part.rod((2.6, 1, top), (2.6, 1, top + 3), 0.03, "dark-steel", 4)
    for z, wide in ((2.9, 0.35), (2.6, 0.5), (2.3, 0.65)):
        part.rod((2.6 - wide, 1, top + z), (2.6 + wide, 1, top + z), 0.018, "dark-steel", 3)
    model.save()


def bunk(part):
    """Along y."""
    for x in (-0.42, 0.42):
        for y in (-0.98, 0.98):
            part.box((0.05, 0.05, 1.85), (x, y, 0.92), "dark-steel")
    for z in (0.4, 1.4):
        part.box((0.88, 2, 0.06), (0, 0, z), "dark-steel")
        part.box((0.8, 1.9, 0.14), (0, 0, z + 0.1), "white", tint=1.15)
        part.box((0.86, 1.25, 0.17), (0, -0.3, z + 0.11), part.random.choice(("olive", "teal", "khaki")), tint=1.1)
        part.box((0.5, 0.34, 0.1), (0, 0.7, z + 0.22), "white", bevel=0.03, tint=1.25)
        for y in (-0.98, 0.98):
            part.box((0.84, 0.04, 0.04), (0, y, z + 0.4), "dark-steel")


def rooms(part, partitions):
    """What one sees through the windows of a storey: it grows dark towards the back. Raiders come from the sides, before the bunks."""
    first = len(part.faces)
    for i in range(8):
        y = 0.1 + (i + 0.5) * 0.475
        for z in (0.01, STOREY - 0.18):
            part.box((10.6, 0.475, 0.02), (0, y, z), "wood" if z < 1 else "concrete")
        for x in partitions:
            part.box((0.08, 0.475, SILL), (x, y, SILL / 2), "teal")
            part.box((0.08, 0.475, STOREY - SILL - 0.16), (x, y, (STOREY + SILL - 0.16) / 2), "ochre")
    for z, tall, paint in ((SILL / 2, SILL, "teal"), ((STOREY + SILL) / 2, STOREY - SILL, "ochre")):
        part.box((10.6, 0.04, tall), (0, 3.87, z), paint)
    part.box((0.95, 0.05, 2.05), (0, 3.84, 1.02), "wood")
    for side in (-1, 1):
        with part.within((side * 2.2, 3.35, 0), (0, 0, 90)):
            bunk(part)
        for i in range(2):
            part.box((0.5, 0.4, 1.8), (side * (3.6 + i * 0.52), 3.6, 0.9), "steel", bevel=0.02)
        part.lathe([(0.24, 2.05), (0.05, 2.2)], "white", 8, at=(side * 1.7, 1.9, 0))
        part.rod((side * 1.7, 1.9, 2.2), (side * 1.7, 1.9, STOREY - 0.2), 0.015, "white", 3)
    for i, (face, paint, tint) in enumerate(part.faces[first:], first):
        deep = sum(part.points[k].y for k in face) / len(face) / 3.9
        part.faces[i] = face, paint, tint * (0.95 - 0.6 * deep)


def hall(name):
    """The dormitory, 7 m wide, from y = 0 to 19, under a roof that has lost half its tin.

    Its near end is open. The far one has a doorway in the middle, and windows are left open at x = -2.2 and 2.2.
    """
    model, part = scenery(name, 1.0)
    long, eaves, ridge = 19, 3.7, 5.7
    for i in range(14):
        for j in range(4):
            part.box((0.48, long / 4 - 0.02, 0.02), (i * 0.5 - 3.25, (j + 0.5) * long / 4, 0.01), "wood", tint=part.random.uniform(1, 1.25))
    for side in (-1, 1):
        with part.within((side * 3.5, long / 2, 0), (0, 0, 90)):
            wall(part, long, eaves, [(x - 0.9, x + 0.9, 1.3, 3.1) for x in (-7.5, -4.5, -1.5, 1.5, 4.5, 7.5)], "white")
            for x in (-7.5, -4.5, -1.5, 1.5, 4.5, 7.5):
                part.box((0.06, 0.08, 1.8), (x, 0, 2.2), "wood")
                part.box((1.8, 0.08, 0.06), (x, 0, 2.4), "wood")
        for y in (7.5, 10.5, 13.2, 16.2):
            with part.within((side * 2.42, y, 0), (0, 0, -90 * side)):
                bunk(part)
        for i in range(24):
            if part.random.random() < (0.75 if i < 3 or i > 21 else 0.42):
                y = (i + 0.5) * long / 24
                part.beam((0, y, ridge + 0.16), (side * 3.95, y, eaves - 0.1), (long / 24, 0.03), "steel", tint=part.random.uniform(1, 1.3))
        for along in (0.08, 0.5, 0.92):
            part.box((0.09, long, 0.1), (side * 3.5 * along, long / 2, ridge - (ridge - eaves) * along + 0.06), "wood")
    with part.within((0, long, 0)):
        wall(part, 7.2, eaves, [window(-2.2), door(0, 2.4, 3.0), window(2.2)], "white")
        part.prism([(-3.6, eaves), (3.6, eaves), (0, ridge + 0.05)], 0.2, "white", axis="y", tint=1.1)
        for x in (-1.26, 1.26):
            part.box((0.14, 0.3, 3), (x, 0, 1.5), "teal")
        part.box((2.8, 0.3, 0.16), (0, 0, 3.08), "teal")
        for stripe, paint in enumerate(("teal", "amber", "teal")):
            part.box((1.7, 0.02, (0.3, 0.22, 0.3)[stripe]), (0, -0.12, 4.14 + stripe * 0.26), paint, tint=1.15)
    wall(part, 7.2, eaves, [door(0, 5.6, eaves)], "ochre")
    part.prism([(-3.6, eaves), (3.6, eaves), (0, ridge + 0.05)], 0.2, "ochre", axis="y", tint=1.1)
    part.disc(0.55, (0, -0.11, 4.55), "teal", tint=1.1)
    part.stencil("4", (0, -0.12, 4.55), 0.66, tint=1.25)
    for y in (3, 6.1, 9.2, 12.3, 15.4):
        part.box((7, 0.12, 0.16), (0, y, eaves + 0.05), "wood", tint=1.1)
        part.box((0.11, 0.11, ridge - eaves), (0, y, (ridge + eaves) / 2), "wood")
        for side in (-1, 1):
            part.beam((0, y, ridge - 0.03), (side * 3.5, y, eaves), (0.12, 0.16), "wood")
            part.beam((0, y, eaves + 0.1), (side * 1.75, y, (ridge + eaves) / 2), (0.08, 0.09), "wood")
    for x, y in ((-0.9, 12.3), (1.1, 15.4)):
        part.rod((x, y, eaves), (x, y, 3.35), 0.012, "rubber", 3)
        part.lathe([(0.26, 3.17), (0.06, 3.36)], "teal", 8, at=(x, y, 0))
        part.clump((0.09, 0.09, 0.08), (x, y, 3.14), "lamp")
    model.save()


def locker(name):
    """Two lockers on their side, one on the other: 1.8 m long and 1 m high."""
    model, part = scenery(name, 0.4)
    for level in range(2):
        with part.within((0.07 * level, 0, 0.25 + level * 0.5), (0, 0, 4 * level)):
            part.box((1.75, 0.45, 0.49), (0, 0, 0), "olive", bevel=0.015, tint=1.1 + 0.1 * level)
            part.box((1.6, 0.02, 0.38), (0, -0.23, 0), "olive", bevel=0.008, tint=1.3)
            part.box((0.14, 0.03, 0.04), (0, -0.25, 0.12), "white")
            for slit in range(4):
                part.box((0.025, 0.01, 0.22), (0.45 + slit * 0.07, -0.243, 0), "rubber")
    model.save()


def washing(name):
    """A line of washing between two poles 7 m apart, 4 m up."""
    model, part = scenery(name, 0)

    def line(x):
        return x, 0, 4.3 - 0.5 * math.cos(x / 7 * math.pi)

    for x in (-3.5, 3.5):
        part.rod((x, 0, 0), (x, 0, 4.5), 0.05, "wood", 5)
    for i in range(10):
        part.rod(line(i * 0.7 - 3.5), line(i * 0.7 - 2.8), 0.012, "white", 3)
    for left, wide, long, paint in ((-2.7, 0.6, 0.75, "olive"), (-1.9, 1.1, 0.95, "white"), (-0.6, 0.5, 0.55, "teal"),
                                    (0.1, 0.55, 0.7, "khaki"), (0.9, 1.0, 0.85, "white"), (2.1, 0.55, 0.65, "olive")):
        tops = [line(left + wide * i / 3) for i in range(4)]
        part.sheet([[(x - 0.1 * down * down, 0.06 * down * (i % 2) - 0.15 * down * down, z - long * down) for i, (x, _, z) in enumerate(tops)]
                    for down in (1, 0.5, 0)], paint, tint=1.2)
    model.save()


def course(name):
    """The assault course's tower: a floor of 5 x 2.4 m, 2.6 m up, with a breastwork, ropes to climb and a hut at its left end."""
    model, part = scenery(name, 0.6)
    part.box((7.4, 2.4, 0.12), (-1.2, 0, 2.54), "wood")
    for x in (-4.8, -2.5, 0, 2.5):
        for y in (-1.2, 1.2):
            part.rod((x, y, 0), (x, y, 5.6 if abs(x) == 2.5 and y > 0 else 3.3), 0.1, "bark", 6, tint=1.2)
    for level in range(4):
        part.rod((-2.6, -1.22, 2.6 + level * 0.21), (2.7, -1.22, 2.6 + level * 0.21), 0.11, "wood", 6, tint=part.random.uniform(0.95, 1.25))
    part.planks((2.3, 0.06, 2.3), 8, "teal", (-3.7, -1.3, 3.7), uneven=0.05)
    part.box((2.7, 2.9, 0.05), (-3.7, 0, 4.9), "rust", turn=(8, 0, 0))
    part.rod((-2.8, 1.2, 5.5), (2.8, 1.2, 5.5), 0.09, "bark", 6, tint=1.2)
    for i in range(11):
        x = -2.2 + i * 0.44
        sag = 0.3 * math.cos(x / 5 * math.pi)
        part.prism([(-0.19, 0), (0.19, 0), (0, -0.42)], 0.01, ("amber", "white", "teal")[i % 3], axis="y", at=(x, 1.1, 5.42 - sag), tint=1.2)
    for x, paint in ((-1.25, "teal"), (1.25, "white")):
        part.planks((2.4, 0.06, 2.45), 9, paint, (x, -1.2, 1.23), gap=0.004, uneven=0.03)
    part.stencil("27", (1.25, -1.24, 1.95), 0.6, "teal")
    for x in (-1.8, -0.7):
        part.rod((x, -1.36, 2.6), (x, -1.3, 0.4), 0.025, "khaki", 4, tint=1.2)
        for z in (0.5, 1.1, 1.7, 2.3):
            part.clump((0.055, 0.055, 0.055), (x, -1.33, z), "khaki", tint=1.2)
    model.save()


def kitchen(name):
    """A field kitchen on two wheels, 2.2 m long, its top 1 m up."""
    model, part = scenery(name, 0.45)
    part.box((1.9, 0.9, 0.6), (0, 0, 0.68), "olive", bevel=0.03, tint=1.15)
    part.box((0.5, 0.03, 0.3), (0.55, -0.46, 0.68), "dark-steel", bevel=0.01)
    part.rod((-0.85, 0.3, 0.9), (-0.85, 0.3, 2.1), 0.06, "dark-steel", 6)
    part.lathe([(0.13, 2.12), (0, 2.24)], "dark-steel", 6, at=(-0.85, 0.3, 0))
    part.rod((0.9, 0, 0.45), (1.5, 0, 0.03), 0.04, "dark-steel", 5)
    for x in (-0.35, 0.4):
        part.lathe([(0.3, 0.98), (0.3, 1.02), (0.05, 1.07), (0.05, 1.1)], "steel", 10, at=(x, 0, 0), tint=1.25)
    for y in (-0.54, 0.54):
        part.lathe([(0.3, -0.09), (0.38, -0.06), (0.38, 0.06), (0.3, 0.09)], "rubber", 12, axis="y", at=(-0.2, y, 0.38))
        part.lathe([(0.19, -0.1), (0.19, 0.1)], "olive", 8, axis="y", at=(-0.2, y, 0.38))
    model.save()


run({make.__name__: make for make in (block, hall, locker, washing, course, kitchen)})
