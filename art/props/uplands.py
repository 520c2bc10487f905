"""The land round the rail depot, and what grows there: `blender -b -P props/uplands.py -- [NAME ...]`.

The game's z is this -y, and its x this -x.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, Part, run
from mathutils import Vector, noise
from mathutils.bvhtree import BVHTree

TURN = 2 * math.pi
WHITE = Vector((1, 1, 1))
LAND, HILLS = (70, 85, 100, 118, 138, 160, 185, 212, 240), (240, 270, 300, 330, 360, 400, 450, 500, 550, 600)  # rings, metres


def scenery(name, reach, **more):
    model = Model("depot/" + name, reach=reach, **{"plain": True, **more})
    return model, model.part(name.title().replace("-", ""))


def lumps(x, y, size):
    """Smooth chance from -1 to 1 whose hills are about `size` metres wide."""
    return noise.noise(Vector((x / size, y / size, 2.5)))


def ramp(value, start, end):
    t = min(1, max(0, (value - start) / (end - start)))
    return t * t * (3 - 2 * t)


def height(x, y):
    """A level floor for 75 m, a valley along the railway, wooded shoulders, and two ridges behind each other."""
    far = math.hypot(x, y)
    valley = ramp(abs(x), 22, 110 + far * 0.15)
    shoulders = ramp(far, 75, 190) * valley * (21 + 20 * lumps(x, y, 80))
    ridge = math.exp(-((far - 330) / 62) ** 2) * (32 + 34 * lumps(x, y, 130)) * (0.55 + 0.45 * valley)
    peaks = ramp(far, 400, 560) * (104 - 150 * abs(lumps(x, y, 210)) + 22 * lumps(x, y, 60))
    return max(shoulders, 0) + max(ridge, 0) + peaks


def field(name):
    """80 x 80 m of level ground. Its material needs no more than the corners."""
    model, part = scenery(name, 0, ground=False, plain=False)
    part.solid([(-40, -40, 0), (40, -40, 0), (40, 40, 0), (-40, 40, 0)], [(0, 1, 2, 3)], "terrain", bare=True, tint=1.25)
    model.save()


def rings_of_land(part, rings, sectors=72):
    def point(radius, i):
        chance = random.Random(radius * 1000 + i)
        angle, far = TURN * (i + chance.uniform(-0.3, 0.3)) / sectors, radius * chance.uniform(0.975, 1.025)
        x, y = far * math.cos(angle), far * math.sin(angle)
        return Vector((x, y, height(x, y) - 0.05))

    part.points = [point(radius, i) for radius in rings for i in range(sectors)]
    for r in range(len(rings) - 1):
        for i in range(sectors):
            a, b = r * sectors + i, r * sectors + (i + 1) % sectors
            for face in ((a, a + sectors, b + sectors), (a, b + sectors, b)):
                middle = sum((part.points[k] for k in face), Vector()) / 3
                wooded = ramp(middle.length, 60, 110) * 0.6 + ramp(middle.z, 1, 10) * 0.4
                part.faces.append((list(face), "terrain", WHITE.lerp(Vector((0.2, 0.32, 0.33)), wooded)))


def land(name):
    """From the middle to 240 m. Trees stand on its slopes: see `forest`."""
    model, part = scenery(name, 0, ground=False, plain=False)
    rings_of_land(part, LAND)
    part.faces.append((list(range(72)), "terrain", WHITE))
    model.save()


def far_pine(part, at, tall, tiers, chance):
    """A pine for the distance: a few triangles a tier."""
    tint, wide, sides = chance.uniform(0.45, 0.8), tall * chance.uniform(0.18, 0.24), 6 if tiers > 4 else 4
    with part.within(at, (0, 0, chance.uniform(0, 90))):
        for tier in range(tiers):
            low, radius = tall * (0.1 + 0.78 * tier / tiers), wide * (1 - 0.85 * tier / tiers)
            top = tall if tier == tiers - 1 else low + tall * 1.55 / tiers
            points = [(radius * math.cos(a), radius * math.sin(a), low + chance.uniform(-0.4, 0.4))
                      for a in (TURN * (i + tier / 2) / sides for i in range(sides))]
            part.solid([*points, (0, 0, top)], [(i, (i + 1) % sides, sides) for i in range(sides)], "pine", bare=True, tint=tint)
        if tiers > 3:
            points = [(0.3 * math.cos(a), 0.3 * math.sin(a), -1) for a in (0, 2.1, 4.2)]
            part.solid([*points, (0, 0, tall / 2)], [(i, (i + 1) % 3, 3) for i in range(3)], "pine-bark", bare=True)


def hills(name):
    """From 240 m to the horizon: a ridge with a comb of pines, and bare peaks."""
    model, part = scenery(name, 0, ground=False, plain=False)
    rings_of_land(part, HILLS)
    model.save()


def forest(name):
    """Pines from 64 m outwards. They leave a lane of 30 m along the railway."""
    model, part = scenery(name, 0, ground=False)
    chance, ground = random.Random(5), Part("Ground")
    rings_of_land(ground, LAND + HILLS[1:])
    slopes = BVHTree.FromPolygons(ground.points, [face for face, _, _ in ground.faces])
    for near, far, count, tiers in ((64, 100, 230, 6), (100, 215, 620, 3), (315, 340, 700, 1)):
        for _ in range(count):
            angle, radius = chance.uniform(0, TURN), chance.uniform(near, far)
            x, y = radius * math.cos(angle), radius * math.sin(angle)
            before_viaduct = -150 < y < -60 and abs(x) < 26
            if (tiers > 1 and abs(x) < 15) or before_viaduct or lumps(x, y, 28) < -0.2:
                continue
            foot = slopes.ray_cast((x, y, 500), (0, 0, -1))[0] or Vector((x, y, 0))
            far_pine(part, foot - Vector((0, 0, 0.3 if tiers > 3 else 2.5)), chance.uniform(9, 16), tiers, chance)
    model.save()


def grow_pine(part, tall, bare, tiers):
    """Boughs that droop in ragged skirts, above a trunk that is `bare` for so many metres."""
    chance = part.random
    part.rod((0, 0, -0.2), (0, 0, tall * 0.85), 0.07 + tall * 0.017, "pine-bark", 6, tip=0.04)
    for tier in range(tiers):
        t = tier / tiers
        low, radius = bare + (tall - bare) * t * 0.95, (0.5 + (tall - bare) * 0.21) * (1 - t * 0.88)
        top = tall if tier == tiers - 1 else low + (tall - bare) * 1.75 / tiers
        corners, start = 12 if t < 0.6 else 8, chance.uniform(0, TURN)
        rim = []
        for i in range(corners):
            reach = radius * (chance.uniform(0.85, 1.15) if i % 2 else 0.55)
            angle = start + TURN * i / corners
            rim.append((reach * math.cos(angle), reach * math.sin(angle), low - (radius * 0.2 if i % 2 else -radius * 0.12)))
        ring = [(i, (i + 1) % corners) for i in range(corners)]
        part.solid([*rim, (0, 0, top)], [(a, b, corners) for a, b in ring], "pine", bare=True, tint=0.95 + 0.3 * t)
        part.solid([*rim, (0, 0, low + radius * 0.2)], [(b, a, corners) for a, b in ring], "pine", bare=True, tint=0.6)


def pine(name):
    """11 m; a man walks under its lowest boughs."""
    model, part = scenery(name, 0)
    grow_pine(part, 11, 2.9, 8)
    model.save()


def pine_young(name):
    """3.6 m, with boughs to the ground: somebody can wait behind it."""
    model, part = scenery(name, 0)
    grow_pine(part, 3.6, 0.45, 5)
    model.save()


def pines(name):
    """A grove of seven on 14 x 7 m."""
    model, part = scenery(name, 0)
    for x, y, tall in ((-6, 0.5, 9), (-3.2, -2, 12.5), (-0.6, 2.4, 14), (2.4, -1, 10.5), (5.8, 1.5, 12), (4.6, -2.8, 4), (-1.2, -2.6, 3)):
        with part.within((x, y, 0), (part.random.uniform(-2, 2), part.random.uniform(-2, 2), 0)):
            grow_pine(part, tall, tall * 0.24 if tall > 5 else 0.4, 8 if tall > 5 else 5)
    model.save()


def mossy(part):
    """Whatever of the stone looks up gets moss."""
    for i, (face, paint, tint) in enumerate(part.faces):
        a, b, c = (part.points[k] for k in face[:3])
        if (b - a).cross(c - a).normalized().z > part.random.uniform(0.55, 0.85):
            part.faces[i] = (face, "moss", tint)


def rock(name):
    """A boulder, 2 m wide and 1 m high: cover."""
    model, part = scenery(name, 0.6)
    part.stone((1.1, 0.55, 0.72), (0, 0, 0.38), "granite", 30, bevel=0.02)
    part.stone((0.45, 0.4, 0.4), (0.95, -0.15, 0.12), "granite", 14, tint=0.92)
    part.stone((0.28, 0.3, 0.2), (-0.9, -0.35, 0.06), "granite", 12)
    mossy(part)
    model.save()


def crag(name):
    """An outcrop, 8 x 5 m and 4.5 m high."""
    model, part = scenery(name, 1.5)
    for size, at in (((2.4, 2, 3.4), (0, 0.4, 1.3)), ((1.9, 1.7, 2.2), (2.4, -0.2, 0.7)), ((1.8, 1.5, 1.7), (-2.4, 0, 0.5)),
                     ((1, 0.8, 0.8), (-0.8, -1.8, 0.2)), ((0.6, 0.5, 0.5), (1.4, -2, 0.1))):
        part.stone(size, at, "granite", 26, tint=part.random.uniform(0.9, 1.1))
    mossy(part)
    model.save()


def grass(name):
    """A tuft of seven blades, one triangle each, for world/grass; 0.4 m high."""
    model, part = scenery(name, 0, ground=False, plain=False)
    chance = part.random
    for i in range(7):
        tall, lean, out = chance.uniform(0.2, 0.4), chance.uniform(0.02, 0.16), chance.uniform(0.02, 0.16)
        with part.within(turn=(0, 0, i * 137.5)):
            part.solid([(out, -0.018, -0.01), (out, 0.018, -0.01), (out + lean, chance.uniform(-0.05, 0.05), tall)], [(0, 1, 2)],
                       "blade", bare=True, tint=chance.uniform(0.85, 1.25))
    model.save()


def puddle(name):
    """2.6 x 1.6 m, and a small one beside it. The water fades into a dark, wet edge."""
    model, part = scenery(name, 0, ground=False, plain=False)
    for x, y, size in ((0, 0, 1.2), (1.7, 0.8, 0.45)):
        edge = [Vector((math.cos(a), math.sin(a) * 0.65, 0)) * size * (1 + 0.45 * lumps(math.cos(a) + x, math.sin(a), 0.9))
                for a in (TURN * i / 22 for i in range(22))]
        part.solid(edge, [tuple(range(22))], "puddle", at=(x, y, 0.012), bare=True, tint=1.25)
        part.solid(edge + [p * (1 + 0.09 / size) for p in edge], [(i, 22 + i, 22 + (i + 1) % 22, (i + 1) % 22) for i in range(22)],
                   "puddle", at=(x, y, 0.012), bare=True, tint=0.3)
    model.save()


if __name__ == "__main__":  # lineside.py plants its pines too
    run({make.__name__.replace("_", "-"): make
         for make in (field, land, hills, forest, pine, pine_young, pines, rock, crag, grass, puddle)})
