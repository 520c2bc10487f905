"""What single missions in the refinery need: `blender -b -P props/works.py -- [NAME ...]`. Fronts look along -y."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from kit import run
from refinery import SIDES, ladder, pipe, polar, railing, raise_column, scenery, stripes, wheel


def guard_post(name):
    model, part = scenery(name)
    for x in SIDES:
        for y in SIDES:
            pipe(part, [(x * 1.5, y * 1.4, 0), (x * 1.3, y * 1.2, 2.6)], 0.09, "galvanised", 4, 1, False)
            part.rod((x * 1.35, y * 1.25, 2.6), (x * 1.35, y * 1.25, 5), 0.05, "girder", 4)
            part.box((0.5, 0.5, 0.3), (x * 1.5, y * 1.4, 0.15), "cement")
            part.rod((x * 1.5, y * 1.4, 0.3), (-x * 1.3, y * 1.2, 2.4), 0.03, "galvanised", 4)
        part.box((0.06, 2.5, 1), (x * 1.37, 0, 3.1), "galvanised")
        part.box((0.55, 0.06, 1), (x * 1.1, -1.27, 3.1), "galvanised")
    part.box((2.9, 2.7, 0.2), (0, 0, 2.5), "girder")
    stripes(part, -1.45, 1.45, 2.43, 2.58, -1.356)
    for i in range(6):
        for k in range(3):
            part.box((0.44, 0.06, 0.8), (i * 0.45 - 1.125, 1.27, 3 + 0.8 * k), "cement", tint=1 - 0.1 * (i % 2))
    part.lathe([(2.45, 5), (2.45, 5.1), (0.2, 5.7)], "indigo", 4)
    ladder(part, 1.85, 0.6, 0, 3.6)
    model.lamp((0, 0.3, 4.8), 3.5, 0.7)
    model.lamp((0, 0, 2.2), 2, 0.6, 3.5)
    model.save()


def tanker(name):
    """Its nose is at -x."""
    model, part = scenery(name)
    part.box((7.2, 1, 0.3), (0, 0, 0.8), "frame")
    part.loft([((x, 0, 1.95), 1.15 * r, 0.95 * r) for x, r in ((-1.75, 0.6), (-1.6, 1), (-0.6, 1), (0.4, 1), (1.4, 1), (2.4, 1), (3.5, 1), (3.7, 0.6))],
              lambda at: "pipe-orange" if abs(at.z - 1.95) < 0.2 else "tank-white", 14, u=(0, 1, 0), v=(0, 0, 1))
    part.prism([(-3.75, 0.6), (-3.75, 1.6), (-3.5, 2.55), (-2, 2.55), (-2, 0.6)], 2.2, "wagon-slate", axis="y", bevel=0.06)
    part.beam((-3.71, 0, 1.75), (-3.53, 0, 2.42), (1.9, 0.04), "glass")
    part.box((0.2, 2.3, 0.28), (-3.8, 0, 0.6), "frame")
    for side in SIDES:
        part.box((1, 0.04, 0.6), (-2.85, side * 1.1, 2.05), "glass")
        part.box((0.06, 0.3, 0.18), (-3.76, side * 0.8, 1.05), "bulb")
        model.halo((-3.85, side * 0.8, 1.05), 0.9)
        for x in (-2.8, 1.6, 2.75):
            part.lathe([(0.42, -0.2), (0.52, -0.13), (0.52, 0.13), (0.42, 0.2)], "rubber", 12, axis="y", at=(x, side * 0.95, 0.52))
            part.lathe([(0.25, -0.22), (0.25, 0.22)], "galvanised", 8, axis="y", at=(x, side * 0.95, 0.52))
        part.box((2.4, 0.5, 0.06), (2.2, side * 0.95, 1.1), "frame")
    for x in (-0.7, 0.9, 2.5):
        part.lathe([(0.3, 2.85), (0.3, 3.02)], "galvanised", 8, at=(x, 0, 0))
    part.stencil("27-4", (0.9, -1.157, 1.95), 0.3, "indigo")
    model.pool((-6, 0, 0), 2.8, 0.7)
    model.shine((0.5, -2.8, 3.8), 9)
    model.save()


def bund(name):
    model, part = scenery(name, 0.35)
    for i in range(6):
        part.prism([(-0.3, 0), (0.3, 0), (0.18, 1), (-0.18, 1)], 0.99, "cement", at=(i - 2.5, 0, 0), bevel=0.015, tint=part.random.uniform(0.9, 1.05))
        part.box((0.99, 0.4, 0.05), (i - 2.5, 0, 0.99), "hazard" if i % 2 else "coal")
    model.shine((0, -1.5, 3.5), 5)
    model.save()


def manifold(name):
    model, part = scenery(name, 0)
    pipe(part, [(-3.2, 0, 0), (-3.2, 0, 0.5), (3.2, 0, 0.5), (3.2, 0, 0)], 0.3, "galvanised", piece=1)
    for i in range(6):
        x, tall = i - 2.5, 2.3 + 0.3 * (i % 2)
        pipe(part, [(x, 0, 0.5), (x, 0, tall), (x, 1.2, tall), (x, 1.2, 0)], 0.19, ("pipe-orange", "tank-white", "galvanised")[i % 3], piece=0.9)
        part.box((0.5, 0.5, 0.4), (x, 0, 1.4), "girder", bevel=0.08)
        wheel(part, (x, -0.48, 1.4), 0.26)
        part.box((0.98, 0.08, 2), (x, 0.6, 1), "cement")
    part.rod((0, 0.6, 2), (0, 0.6, 3.5), 0.04, "girder", 4)
    part.rod((0, 0.6, 3.5), (0, -1, 3.5), 0.03, "girder", 4)
    model.lamp((0, -1, 3.35), 7, 1, 4)
    model.save()


def timber(name):
    """Planks and tyres, thrown together."""
    model, part = scenery(name, 0.4)
    chance = part.random
    for i in range(9):
        x = -1 + i * 0.25
        part.beam((x + chance.uniform(-0.2, 0.2), -0.45, 0), (x + chance.uniform(-0.3, 0.3), 0.1, chance.uniform(1.5, 2.3)), (0.22, 0.05), "wood",
                  tint=chance.uniform(0.6, 1.1))
    for z in (0.5, 1.15):
        part.beam((-1.15, z * 0.3 - 0.52, z + chance.uniform(-0.15, 0.15)), (1.15, z * 0.3 - 0.52, z), (0.05, 0.2), "wood-grey")
    part.box((2, 0.6, 1.3), (0, 0.4, 0.65), "wood-grey", tint=0.5)
    for z in (0.11, 0.33):
        part.lathe([(0.24, z - 0.11), (0.4, z - 0.08), (0.4, z + 0.08), (0.24, z + 0.11)], "rubber", 10, at=(0.6 - z * 0.3, -0.8, 0))
    model.shine((0, -1.8, 2.8), 6)
    model.save()


def perch(name):
    """Angles go from straight ahead to the game's right. The railing is gone at two places, where he lies."""
    model, part = scenery(name, 0)
    floor = 13
    with part.within(turn=(0, 0, 180)):  # its pipe and ladder stand where no camera follows him; the lamps change places
        raise_column(model, 1.8, 23, (4.5, 8.5, 19))
    for start in range(0, 360, 15):
        for inner, outer in ((1.7, 3.3), (3.33, 4.9), (4.93, 6.3), (6.3, 6.5)):
            outline = [polar(r, -a).xy for a, r in ((start + 0.2, inner), (start + 14.8, inner), (start + 14.8, outer), (start + 0.2, outer))]
            part.prism(outline, 0.12, "hazard" if inner > 6 else "galvanised", axis="z", at=(0, 0, floor - 0.06), tint=part.random.uniform(0.7, 0.85))
        if start % 45 == 0:
            part.beam(polar(1.7, -start, floor - 3), polar(6.1, -start, floor - 0.15), (0.16, 0.2), "girder")
    for angles in (range(45, 301, 15), range(-15, 16, 15)):
        railing(part, [polar(6.42, -a, floor) for a in angles], thick=0.028)
    for angle in (-45, 45, 180):
        model.lamp(polar(2.4, angle, floor + 2.8), 7)
    model.save()


run({make.__name__.replace("_", "-"): make for make in (guard_post, tanker, bund, manifold, timber, perch)})
