"""The refinery's plant and its horizon: `blender -b -P props/refinery.py -- [NAME ...]`.

Fronts look along -y. The templates in content/templates/props/refinery give the sizes. Orange is kept towards yellow: red is
the raiders'.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector, noise
from night import NightModel

SIDES = (-1, 1)
TURN = 2 * math.pi
UP = Vector((0, 0, 1))


def scenery(name, reach=0.5, **more):
    model = NightModel("refinery/" + name, reach, **more)
    return model, model.body


def polar(radius, degrees, z=0):
    """0 degrees is the front, 90 the right."""
    return Vector((radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees)), z))


def patch(part, x, z, width, high, y, paint, tint=1.0):
    """A flat piece on a face that looks along -y."""
    part.solid([(x + a * width / 2, y, z + b * high / 2) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [(0, 1, 2, 3)], paint,
               bare=True, tint=tint)


def stripes(part, left, right, low, high, y):
    """Yellow and black, aslant."""
    count = max(2, round((right - left) / 0.22))
    step = (right - left) / count
    for i in range(count):
        feet = [left + step * k for k in (i, i + 1)]
        heads = [left if i == 0 else feet[0] + step * 0.7, right if i == count - 1 else feet[1] + step * 0.7]
        part.solid([(feet[0], y, low), (feet[1], y, low), (heads[1], y, high), (heads[0], y, high)], [(0, 1, 2, 3)],
                   "coal" if i % 2 else "hazard", bare=True, tint=1.2)


def pipe(part, points, radius, paint, sides=8, piece=2.0, flanges=True):
    """From point to point in pieces, so that lamplight can change along it; a ball makes each bend."""
    points = [Vector(p) for p in points]
    for a, b in zip(points, points[1:]):
        count, ahead = max(1, round((b - a).length / piece)), (b - a).normalized()
        u = ahead.orthogonal().normalized()
        part.loft([(a.lerp(b, i / count), radius, radius) for i in range(count + 1)], paint, sides, u=u, v=ahead.cross(u))
        for i in range(1, count, 2) if flanges else ():
            at = a.lerp(b, i / count)
            part.rod(at - ahead * 0.05, at + ahead * 0.05, radius * 1.25, paint, sides, tint=0.75)
    for bend in points[1:-1]:
        part.clump((radius * 1.2,) * 3, bend, paint)


def wheel(part, at, radius, paint="hazard", turn=(0, 0, 0)):
    """A valve's hand wheel, looking along -y."""
    with part.within(at, turn):
        rim = [Vector((math.cos(a), 0, math.sin(a))) * radius for a in (TURN * i / 10 for i in range(11))]
        for a, b in zip(rim, rim[1:]):
            part.rod(a, b, radius * 0.11, paint, 4, tint=1.2)
        for end in rim[:10:2]:
            part.rod((0, 0, 0), end, radius * 0.07, paint, 3)
        part.rod((0, -0.03, 0), (0, 0.25, 0), radius * 0.16, "dark-steel", 5)


def railing(part, points, paint="hazard", thick=0.022):
    points = [Vector(p) for p in points]
    for point in points:
        part.rod(point, point + UP, thick * 1.15, paint, 4)
    for a, b in zip(points, points[1:]):
        for up in (0.5, 1):
            part.rod(a + UP * up, b + UP * up, thick, paint, 4)


def ladder(part, x, y, low, high):
    for side in SIDES:
        pipe(part, [(x + side * 0.22, y, low), (x + side * 0.22, y, high)], 0.03, "hazard", 3, 3, False)
    for step in range(int((high - low) / 0.5)):
        part.rod((x - 0.22, y, low + 0.3 + step * 0.5), (x + 0.22, y, low + 0.3 + step * 0.5), 0.02, "hazard", 3)


def shell(part, radius, low, high, paint, sides, course=1.5, band=None):
    """A round wall in courses of plates, no two quite alike."""
    count = max(1, round((high - low) / course))
    for row in range(count):
        z0, z1 = (low + (high - low) * k / count for k in (row, row + 1))
        for i in range(sides):
            a, b = (360 * k / sides for k in (i, i + 1))
            part.solid([polar(radius, a, z0), polar(radius, b, z0), polar(radius, b, z1), polar(radius, a, z1)], [(0, 1, 2, 3)],
                       band[1] if band and row == band[0] % count else paint, bare=True, tint=part.random.uniform(0.94, 1.06))


def gallery(part, radius, z, corners=10):
    part.lathe([(radius - 0.5, z - 0.3), (radius, z - 0.1), (radius, z)], "girder", corners)
    railing(part, [polar(radius - 0.08, 360 * i / corners, z) for i in range(corners + 1)], thick=0.03)


# --- ground and horizon ---------------------------------------------------------------------------------------------------
def field(name):
    model = Model("refinery/" + name, reach=0, ground=False)
    model.part("Field").solid([(-40, -40, 0), (40, -40, 0), (40, 40, 0), (-40, 40, 0)], [(0, 1, 2, 3)], "apron", bare=True, tint=1.25)
    model.save()


def land(name):
    """Level for 300 m, then hills."""
    model = Model("refinery/" + name, reach=0, ground=False)
    part, rings, sectors = model.part("Land"), (60, 300, 380, 460, 540, 620), 60
    for radius in rings:
        for i in range(sectors):
            at = polar(radius, 360 * i / sectors)
            part.points.append(at + UP * (max(0, radius - 300) / 320 * (38 + 46 * noise.noise(at / 170)) - 0.05))
    part.faces.append((list(range(sectors)), "apron", Vector((1, 1, 1))))
    for r in range(len(rings) - 1):
        for i in range(sectors):
            a, b = r * sectors + i, r * sectors + (i + 1) % sectors
            part.faces += [(face, "apron", Vector((0.25, 0.27, 0.4) if r else (1, 1, 1))) for face in ([a, a + sectors, b + sectors], [a, b + sectors, b])]
    model.save()


def skyline(name):
    """The rest of the works, from 70 m outwards; a lane towards -y is kept low for the flare."""
    model, part = scenery(name, 0, ground=False)
    chance = random.Random(27)

    def spark(at, strength=9):
        model.shine(at, strength)
        model.halo(at, chance.uniform(1.1, 1.9), chance.uniform(0.6, 1))

    def far_column(tall):
        radius, paint = chance.uniform(0.8, 1.5), chance.choice(("galvanised", "galvanised", "girder"))
        shell(part, radius, 0, tall, paint, 6, 2.5)
        part.lathe([(radius, tall), (0.2, tall + 1), (0.15, tall + 3)], paint, 6)
        part.rod((radius + 0.5, 0, 0), (radius + 0.5, 0, tall - 1), 0.2, "pipe-orange", 3)
        for z in range(5, int(tall), 5):
            part.lathe([(radius + 0.9, z - 0.3), (radius + 0.9, z)], "girder", 6)
            spark(polar(radius + 1.1, chance.uniform(-70, 70), z + 1.3))

    def far_tank(_):
        radius, tall = chance.uniform(5, 8), chance.uniform(5, 8)
        shell(part, radius, 0, tall, "tank-white", 14, 2.2, (-1, chance.choice(("indigo", "pipe-orange", "tank-white"))))
        part.lathe([(radius, tall), (0, tall + 1)], "galvanised", 14)
        spark(polar(radius + 2, chance.uniform(-50, 50), 2.5), 22)
        spark(polar(radius, chance.uniform(-50, 50), tall + 1), 2)

    def far_chimney(tall):
        for i in range(8):
            part.lathe([(1.7 - 0.09 * k, tall * 1.25 * k / 8) for k in (i, i + 1)], "pipe-orange" if i in (5, 7) else "cement", 7)
        spark((0, -4, 3), 40)
        spark((0, -1.3, tall * 1.25), 3)

    def far_frame(tall):
        floors = max(2, int(tall / 6))
        for floor in range(1, floors + 1):
            part.box((10, 5, 0.35), (0, 0, floor * 3.6), "girder")
            part.rod((-3, 0, floor * 3.6 + 1.1), (chance.uniform(0, 4), 0, floor * 3.6 + 1.1), 0.9, "galvanised", 6)
            part.rod((-4.8, -2.4, floor * 3.6 - 3.6 * (floor % 2)), (0, -2.4, floor * 3.6 - 3.6 * (1 - floor % 2)), 0.12, "girder", 3)
            for x in (-3.5, 3):
                spark((x + chance.uniform(-1, 1), -2.6, floor * 3.6 - 0.8))
        for x in (-4.8, 0, 4.8):
            part.box((0.35, 0.35, floors * 3.6), (x, -2.4, floors * 1.8), "girder")

    for near, count, tall, kinds in ((84, 26, 12, (far_tank, far_tank, far_frame)), (112, 44, 17, (far_column, far_frame, far_tank, far_column)),
                                     (175, 70, 27, (far_column, far_chimney, far_column, far_frame, far_column))):
        for i in range(count):
            angle = 360 * (i + chance.uniform(-0.3, 0.3)) / count
            make = far_tank if near < 150 and abs((angle + 180) % 360 - 180) < 9 else chance.choice(kinds)
            with part.within(polar(near * chance.uniform(1, 1.25), angle), (0, 0, angle + 180)):
                make(tall * chance.uniform(0.7, 1.2))
                if near < 150:
                    model.pool((0, -7, 0.1), 13, 0.8)
    for i in range(36):  # a pipe bridge all round closes the gaps
        with part.within(polar(140, i * 10), (0, 0, i * 10 + 180)):
            part.box((24.6, 1, 3), (0, 3, 1.5), "indigo")
            for z, paint in ((4, "galvanised"), (5.2, "pipe-orange")):
                pipe(part, [(-12.3, 0, z), (12.3, 0, z)], 0.4, paint, 4, 6, False)
            for x in (-6, 6):
                part.box((0.5, 0.5, 6), (x, 0, 3), "girder")
                spark((x, -1.5, 3))
    model.save()


def flare(name):
    model, part = scenery(name, 0)
    for i in range(12):
        part.lathe([(0.55, i * 2), (0.55, i * 2 + 2)], "pipe-orange" if i > 5 and i % 2 else "tank-white", 8)
    part.lathe([(0.55, 24), (0.85, 24.6), (0.85, 25.6), (0.6, 26)], "dark-steel", 8)
    legs = [[polar(3.4 - 2.2 * (k / 7) ** 0.75, 45 + 90 * i, k * 3.1) for k in range(8)] for i in range(4)]
    for leg, other in zip(legs, legs[1:] + legs[:1]):
        part.box((1, 1, 0.6), leg[0] + UP * 0.3, "cement")
        for k in range(7):
            part.rod(leg[k], leg[k + 1], 0.15, "galvanised", 4)
            for a, b in ((leg[k], other[k + 1]), (other[k], leg[k + 1]), (leg[k + 1], other[k + 1])):
                part.rod(a, b, 0.075, "galvanised", 3)
    for z, radius in ((9.3, 3), (15.5, 2.4), (21.7, 2.1)):
        gallery(part, radius, z, 8)
        for angle in (-60, 60, 180):
            model.lamp(polar(radius, angle, z + 1.3), 4, 1.1)
    pipe(part, [(0, 0, 1.5), (5, 0, 1.5), (5, 0, -0.2)], 0.45, "pipe-orange")
    model.shine((0, -6, 2), 25)
    model.save()


# --- what is large --------------------------------------------------------------------------------------------------------
def storage(name, radius, tall, sides, number, band):
    model, part = scenery(name, 0)
    part.lathe([(radius + 0.3, 0), (radius + 0.3, 0.3)], "cement", sides, tint=0.8)
    shell(part, radius, 0.3, tall, "tank-white", sides, 1.1, (-2, band))
    part.lathe([(radius + 0.08, tall - 0.12), (radius + 0.08, tall), (0.5, tall + radius * 0.15), (0.5, tall + radius * 0.15 + 0.4)], "galvanised", sides)
    railing(part, [polar(radius, 360 * i / (sides // 2), tall) for i in range(sides // 2 + 1)], thick=0.028)
    for figure, side in zip(number, SIDES):
        with part.within(turn=(0, 0, side * 180 / sides)):
            part.stencil(figure, (0, -radius * math.cos(math.pi / sides) - 0.012, tall * 0.44), radius * 10 / sides, "indigo")
    pipe(part, [polar(radius - 0.2, -38, 0.8), polar(radius + 0.8, -38, 0.8), polar(radius + 0.8, -38, -0.1)], 0.2, "pipe-orange")
    for angle in (-20, 100, 220):
        part.rod(polar(radius, angle, tall * 0.42 + 0.15), polar(radius + 1.1, angle, tall * 0.42 + 0.15), 0.03, "girder", 4)
        model.lamp(polar(radius + 1.1, angle, tall * 0.42), 3.5, pool=3.4)
    return model, part


def tank(name):
    model, part = storage(name, 6, 7, 32, "17", "pipe-orange")
    steps = [polar(6.4, 15 + i * 2.6, 0.2 + i * 0.2) for i in range(35)]
    for i, at in enumerate(steps):
        part.box((0.32, 0.8, 0.05), at, "girder", turn=(0, 0, 15 + i * 2.6))
    outer = [Vector((at.x * 1.06, at.y * 1.06, at.z)) for at in steps[::2]]
    railing(part, outer, thick=0.028)
    for a, b in zip(outer, outer[1:]):
        part.beam(a, b, (0.05, 0.22), "girder")
    model.lamp(polar(6, 30, 8.3), 3)
    model.save()


def tank_small(name):
    model, part = storage(name, 2.4, 5.5, 18, "04", "indigo")
    with part.within(turn=(0, 0, 50)):
        ladder(part, 0, -2.55, 0, 6.4)
    model.save()


def sphere(name):
    model, part = scenery(name, 0)
    part.lathe([(max(0, round(4 * math.sin(a), 3)), 5.6 - 4 * math.cos(a)) for a in (math.pi * i / 13 for i in range(14))],
               lambda at: "pipe-orange" if abs(at.z - 5.6) < 0.3 else "tank-white", 24)
    for i in range(8):
        foot, other = polar(3.9, 22.5 + 45 * i), polar(3.9, 67.5 + 45 * i)
        pipe(part, [foot, foot + UP * 5.4], 0.2, "cement", 6, 1.8, False)
        for a, b in ((foot, other), (other, foot)):
            part.rod(a + UP * 0.4, b + UP * 3.6, 0.035, "girder", 3)
    gallery(part, 1.4, 9.6, 8)
    pipe(part, [(0, 0, 1.8), (0, 0, 0.6), (0, 4.5, 0.6)], 0.22, "pipe-orange")
    model.lamp((0.9, -1, 11), 3)
    for angle in (-25, 100, 215):
        model.shine(polar(6.2, angle, 1.6), 11)
    model.lamp((0, -2.2, 1.9), 2, pool=5)
    model.save()


def vessel(name):
    model, part = scenery(name)
    part.lathe([(0, -3), (0.7, -2.85), (1.1, -2.4), *((1.1, x) for x in (-1.6, -1.2, -0.4, 0.4, 1.2, 1.6)), (1.1, 2.4), (0.7, 2.85), (0, 3)],
               lambda at: "pipe-orange" if 1.2 < abs(at.x) < 1.6 else "galvanised", 14, axis="x", at=(0, 0, 1.5))
    for side in SIDES:
        part.box((0.4, 1.9, 1), (side * 1.9, 0, 0.5), "cement", bevel=0.03)
    part.box((3.4, 0.5, 0.6), (0, 0, 0.3), "girder")
    part.lathe([(0.3, 2.5), (0.3, 2.8), (0.4, 2.8), (0.4, 2.9)], "girder", 8, at=(-0.6, 0, 0))
    pipe(part, [(2, 0, 2.5), (2, 0, 3.1), (2, 1.4, 3.1), (2, 1.4, 0)], 0.12, "pipe-orange", 6)
    part.rod((0.5, -0.3, 2.5), (0.5, -1.5, 3.2), 0.03, "girder", 4)
    model.lamp((0.5, -1.5, 3.05), 3, pool=3)
    model.save()


def raise_column(model, radius, tall, floors):
    part = model.body
    part.lathe([(radius + 0.35, 0), (radius + 0.3, 0.5), (radius, 1.6)], "cement", 12)
    shell(part, radius, 1.6, tall, "galvanised", 12, 1.1, (-2, "pipe-orange"))
    part.lathe([(radius, tall), (radius * 0.7, tall + radius * 0.5), (0, tall + radius * 0.7)], "galvanised", 12)
    pipe(part, [(0, 0, tall), (0, 0, tall + 1.5), (radius + 0.45, 0.3, tall + 1.5), (radius + 0.45, 0.3, 0)], 0.2, "pipe-orange", 6)
    ladder(part, -0.3, -radius - 0.12, 0, floors[-1])
    for i, z in enumerate(floors):
        gallery(part, radius + 0.9, z)
        for angle in (35, 215):
            model.lamp(polar(radius + 0.85, angle - 75 * (i % 2), z + 1.6), 3.5, 1)


def column(name):
    model, _ = scenery(name, 0)
    raise_column(model, 1.2, 16, (4, 8.5, 13))
    model.lamp((0.7, -1.8, 2.8), 3, pool=3.5)
    model.save()


def columns(name):
    model, part = scenery(name, 0)
    for x, y, radius, tall, floors in ((-3.8, 0, 0.9, 10, (4, 8)), (0, 0.8, 1.3, 18, (4, 9.5, 15)), (3.8, 0, 0.8, 13, (6, 11))):
        with part.within((x, y, 0)):
            raise_column(model, radius, tall, floors)
    for z, paint in ((2.2, "pipe-orange"), (2.9, "tank-white")):
        pipe(part, [(-5.4, -1.5, 0), (-5.4, -1.5, z), (5.4, -1.5, z), (5.4, -1.5, 0)] if z < 2.5 else [(-3.8, -0.9, z), (3.8, -0.8, z)], 0.18, paint)
    model.lamp((1.8, -2, 3.3), 4, pool=4)
    model.save()


def pipe_rack(name):
    model, part = scenery(name, 0)
    for x in (-5.8, 5.8):
        for y in (-1.3, 1.3):
            part.box((0.6, 0.6, 0.5), (x, y, 0.25), "cement", bevel=0.03)
            for k in range(3):
                part.box((0.28, 0.28, 2), (x, y, 1.5 + 2 * k), "girder")
            part.beam((x, y, 3.4), (x * 0.78, y, 4.6), (0.1, 0.14), "girder")
    for z in (4.7, 6):
        for x in (-5.8, -2, 2, 5.8):
            part.box((0.2, 3, 0.22), (x, 0, z), "girder")
    for y in (-1.3, 1.3):
        for i in range(8):
            for z in (4.6, 5.9):
                part.box((1.5, 0.14, 0.16), (-5.25 + 1.5 * i, y, z), "girder")
            part.rod((-6 + 1.5 * i, y, 4.6 + 1.3 * (i % 2)), (-4.5 + 1.5 * i, y, 5.9 - 1.3 * (i % 2)), 0.04, "girder", 4)
    for y, z, radius, paint in ((-0.85, 4.8, 0.3, "pipe-orange"), (-0.1, 4.8, 0.2, "tank-white"), (0.7, 4.8, 0.34, "galvanised"),
                                (-0.9, 6.1, 0.2, "tank-white"), (-0.3, 6.1, 0.14, "pipe-orange"), (0.5, 6.1, 0.42, "galvanised")):
        pipe(part, [(-6, y, z + radius), (6, y, z + radius)], radius, paint, piece=1.5)
    for x in (-2, 2):
        model.lamp((x, -1.55, 4.35), 4, pool=3.6)
        model.shine((x, -2.4, 5), 2.5)
    model.save()


def pipes(name):
    model, part = scenery(name, 0.4)
    for x in (-3, 0, 3):
        part.box((0.35, 1.5, 0.25), (x, 0, 0.125), "cement", bevel=0.02)
    for y, radius, paint in ((-0.45, 0.17, "pipe-orange"), (-0.03, 0.13, "tank-white"), (0.42, 0.24, "galvanised")):
        pipe(part, [(-4, y, -0.1), (-4, y, 0.25 + radius), (4, y, 0.25 + radius), (4, y, -0.1)], radius, paint)
    model.save()


def pipe_arch(name):
    model, part = scenery(name, 0)
    for y, wide, z, radius, paint in ((-0.5, 3.2, 4.2, 0.28, "pipe-orange"), (0.35, 3.5, 4.8, 0.36, "galvanised")):
        pipe(part, [(-wide, y, 0), (-wide, y, z - 0.7), (0.7 - wide, y, z), (wide - 0.7, y, z), (wide, y, z - 0.7), (wide, y, 0)], radius, paint, 10, 1.1)
    for side in SIDES:
        part.box((1.2, 1.8, 0.4), (side * 3.35, 0, 0.2), "cement", bevel=0.03)
        wheel(part, (side * 3.2, -0.98, 1.4), 0.26)
    model.lamp((0, -0.85, 3.8), 4, pool=4)
    model.save()


def stairs(part, x, y, top):
    """1.3 m wide, down towards +y: a metre and a half for each metre of height."""
    count = round(top / 0.2)
    for i in range(1, count):
        part.box((1.3, 0.32, 0.05), (x, y + (i - 0.5) * 0.3, top - i * 0.2 - 0.025), "galvanised")
    for side in SIDES:
        head, foot = Vector((x + side * 0.68, y, top)), Vector((x + side * 0.68, y + top * 1.5, 0))
        part.beam(head - UP * 0.1, foot - UP * 0.1, (0.06, 0.24), "girder")
        railing(part, [head.lerp(foot, k / math.ceil(top)) for k in range(math.ceil(top) + 1)])


def raise_catwalk(name, floor):
    model, part = scenery(name)
    for i in range(10):
        x = i - 4.5
        part.box((0.98, 2.2, 0.08), (x, 0, floor - 0.04), "galvanised", tint=part.random.uniform(0.9, 1.1))
        for y in (-1.1, 1.1):
            part.box((1, 0.08, 0.26), (x, y, floor - 0.12), "girder")
    stripes(part, -5, 5, floor - 0.16, floor - 0.02, -1.146)
    for x in (-4.9, -2.4, 2.4, 4.9):
        for y in (-1, 1):
            part.box((0.16, 0.16, floor - 0.1), (x, y, floor / 2 - 0.05), "girder")
            part.box((0.36, 0.36, 0.16), (x, y, 0.08), "cement")
    for side in SIDES:
        for a, b in ((0.2, floor - 0.3), (floor - 0.3, 0.2)):
            part.rod((side * 2.4, -1, a), (side * 4.9, -1, b), 0.03, "girder", 4)
        railing(part, [(side * x, y, floor) for x, y in ((2.4, -1.08), (3.7, -1.08), (4.97, -1.08), (4.97, 1.08))])
        stairs(part, side * 4.3, 1.1, floor)
        part.rod((side * 2.2, 1.08, floor), (side * 2.2, 1.08, floor + 2.6), 0.035, "girder", 4)
        part.rod((side * 2.2, 1.08, floor + 2.6), (side * 2.2, 0.6, floor + 2.65), 0.03, "girder", 4)
        model.lamp((side * 2.2, 0.6, floor + 2.5), 6)
        model.cone((side * 2.2, 0.6, floor + 2.5), 2.6, 0.7)
    railing(part, [(x * 1.2, 1.08, floor) for x in range(-3, 4)])
    if floor > 2:
        model.lamp((0, 0, floor - 0.3), 3, 0.6, 3.6)
    else:
        pipe(part, [(-5, -0.4, 0.5), (5, -0.4, 0.5)], 0.26, "pipe-orange")
    model.save()


def catwalk_low(name):
    raise_catwalk(name, 1.2)


def catwalk(name):
    raise_catwalk(name, 2.6)


def catwalk_high(name):
    raise_catwalk(name, 4)


def control_room(name):
    model, part = scenery(name, 0.8)
    for x in range(8):
        for low, high, paint in ((0, 0.9, "indigo"), (0.9, 1.8, "cement"), (1.8, 2.6, "cement")):
            part.box((1, 5, high - low), (x - 3.5, 0, (low + high) / 2), paint)
    part.box((8.5, 5.5, 0.22), (0, 0, 2.6 - 0.1), "girder")
    for turn, xs, y in ((0, (-3, -1.9, -0.8, 0.3), -2.5), (90, (-1.1, 0, 1.1), -4), (180, (-2.2, -1.1, 1.1, 2.2), -2.5), (270, (-1.1, 0, 1.1), -4)):
        with part.within(turn=(0, 0, turn)):
            for x in xs:
                part.box((1.1, 0.08, 1.05), (x, y, 1.65), "girder")
                patch(part, x, 1.65, 0.96, 0.9, y - 0.046, "lit-window", part.random.uniform(0.7, 1.1))
                patch(part, x + part.random.uniform(-0.2, 0.2), 1.36, 0.4, 0.32, y - 0.052, "indigo")
            model.pool((sum(xs) / len(xs), y - 1.2, 0), 2.8, 0.5)
    part.box((1.1, 0.1, 2.05), (2.2, -2.5, 1.03), "pipe-orange", bevel=0.02)
    patch(part, 2.2, 1.55, 0.4, 0.4, -2.556, "lit-window")
    model.lamp((3.2, -2.85, 2.2), 2, 0.7, 2.6)
    for x in (-2.8, -1.2):
        part.box((1.3, 1, 0.8), (x, 1.8, 3), "galvanised", bevel=0.03)
        part.disc(0.3, (x, 1.29, 3), "coal")
    part.rod((3.4, 2, 2.6), (3.4, 2, 6.5), 0.05, "galvanised", 4, tip=0.02)
    model.halo((3.4, 2, 6.5), 0.5)
    model.save()


# --- what is small --------------------------------------------------------------------------------------------------------
def pump(name):
    model, part = scenery(name, 0.4)
    part.box((2.8, 1.2, 0.25), (0, 0, 0.125), "cement", bevel=0.03)
    stripes(part, -1.36, 1.36, 0.05, 0.2, -0.606)
    part.box((2.4, 0.6, 0.2), (0, 0, 0.35), "girder")
    part.lathe([(0.25, -1.25), (0.4, -1.15), (0.4, -0.15), (0.2, -0.05)], "indigo", 10, axis="x", at=(0, 0, 0.82), tint=1.25)
    for i in range(5):
        part.lathe([(0.44, -1 + i * 0.18), (0.44, -0.95 + i * 0.18)], "indigo", 10, axis="x", at=(0, 0, 0.82))
    part.box((0.45, 0.36, 0.4), (0.15, 0, 0.8), "hazard", bevel=0.04)
    part.lathe([(0.2, -0.3), (0.5, -0.2), (0.5, 0.2), (0.2, 0.3)], "pipe-orange", 12, axis="y", at=(0.82, 0, 0.85))
    part.disc(0.13, (0.82, -0.31, 0.85), "dark-steel")
    pipe(part, [(1.05, 0, 1), (1.05, 0, 1.75), (1.05, 0.7, 1.75), (1.05, 0.7, 0)], 0.16, "galvanised", piece=0.4)
    wheel(part, (1.05, -0.32, 1.55), 0.2)
    model.shine((0, -1.5, 3), 5)
    model.save()


def valve(name):
    model, part = scenery(name, 0.4)
    pipe(part, [(-0.9, 0, 0), (-0.9, 0, 0.7), (0.9, 0, 0.7), (0.9, 0, 0)], 0.2, "pipe-orange", 10, 0.45)
    part.lathe([(0.2, 0.4), (0.3, 0.55), (0.3, 0.9), (0.12, 1.1), (0.1, 1.45)], "girder", 8)
    wheel(part, (0, -0.25, 1.35), 0.32)
    model.shine((0, -1.5, 3), 5)
    model.save()


def cover(name):
    """Some lamp always shines on it, from above."""
    model, part = scenery(name, 0.35)
    model.shine((0.6, -0.9, 3), 2.4)
    model.shine((-0.6, 1.2, 3), 1.6)
    return model, part


def block(name):
    model, part = cover(name)
    part.prism([(-0.33, 0), (0.33, 0), (0.33, 0.2), (0.17, 0.45), (0.17, 1), (-0.17, 1), (-0.17, 0.45), (-0.33, 0.2)], 2, "cement", bevel=0.025)
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            stripes(part, -0.9, 0.9, 0.62, 0.86, -0.176)
            for side in SIDES:
                patch(part, side * 0.5, 0.07, 0.3, 0.12, -0.336, "coal")
    model.save()


def pipe_stack(name):
    model, part = cover(name)
    for y, z, paint in ((-0.19, 0.25, "galvanised"), (0.19, 0.25, "galvanised"), (-0.17, 0.56, "pipe-orange"), (0.17, 0.56, "pipe-orange"), (0, 0.84, "galvanised")):
        x = part.random.uniform(-0.08, 0.08)
        part.lathe([(0.1, -0.8), (0.13, -1), (0.19, -1), (0.19, -0.93), (0.16, -0.93), (0.16, 0), (0.16, 0.93), (0.19, 0.93), (0.19, 1), (0.13, 1), (0.1, 0.8)],
                   paint, 10, axis="x", at=(x, y, z))
    for side in SIDES:
        part.box((0.12, 0.86, 0.1), (side * 0.6, 0, 0.05), "girder")
        for y in (-0.39, 0.39):
            part.box((0.08, 0.06, 0.85), (side * 0.6, y, 0.45), "girder")
    model.save()


def drums(name):
    model, part = cover(name)
    part.box((2, 0.72, 0.12), (0, 0, 0.06), "hazard", bevel=0.015)
    for x, paint in ((-0.64, "wagon-slate"), (0, "tank-white"), (0.64, "wagon-slate")):
        ribs = [(r, z + dz) for z in (0.4, 0.7) for r, dz in ((0.29, -0.03), (0.31, 0), (0.29, 0.03))]
        part.lathe([(0.29, 0.12), *ribs, (0.29, 0.96), (0.31, 1), (0.27, 1), (0.27, 0.97)],
                   lambda at, paint=paint: "indigo" if 0.43 < at.z < 0.67 else paint, 12, at=(x, 0, 0))
        part.lathe([(0.04, 0.97), (0.04, 1)], "dark-steel", 6, at=(x + 0.14, 0.08, 0))
    model.save()


def plate(name):
    model, part = cover(name)
    part.box((1.5, 0.06, 0.9), (0, 0, 0.53), "galvanised", bevel=0.012)
    for x in (-0.72, 0, 0.72):
        part.box((0.07, 0.14, 1), (x, 0, 0.5), "girder")
    part.box((1.56, 0.15, 0.06), (0, 0, 0.98), "hazard")
    model.save()


def cabinet(name):
    model, part = cover(name)
    part.box((2.5, 1, 0.15), (0, 0, 0.075), "cement")
    part.box((2.5, 1.05, 0.08), (0, 0, 2.2), "girder")
    for x in (-0.8, 0, 0.8):
        part.box((0.78, 0.85, 2), (x, 0, 1.15), "galvanised", bevel=0.02)
        for z in (0.45, 0.55, 0.65):
            patch(part, x, z, 0.5, 0.04, -0.432, "coal")
        for k in range(3):
            patch(part, x - 0.2 + 0.12 * k, 1.8, 0.06, 0.06, -0.432, "bulb" if part.random.random() < 0.6 else "coal")
    part.solid([(-0.18, -0.432, 1.15), (0.18, -0.432, 1.15), (0, -0.432, 1.47)], [(0, 1, 2)], "hazard", bare=True, tint=1.25)
    model.save()


def wall(name):
    model, part = scenery(name)
    for i in range(4):
        for k in range(3):
            part.box((1, 0.2, 0.78), (i - 1.5, 0, 0.4 + 0.8 * k), "indigo" if k == 0 else "cement", tint=part.random.uniform(0.92, 1.05))
    for side in SIDES:
        part.box((0.24, 0.36, 2.5), (side * 1.88, 0, 1.25), "cement", bevel=0.02, tint=0.85)
    model.shine((0, -2, 3), 4)
    model.save()


def netting(part, left, right, tall):
    """Wire in diamonds."""
    for i in range(-round(tall / 0.25), round((right - left) / 0.25)):
        start = left + i * 0.25
        low, high = max(0, left - start), min(tall, right - start)
        for mirror in (lambda x: x, lambda x: left + right - x):
            if high > low:
                part.rod((mirror(start + low), 0, 0.1 + low), (mirror(start + high), 0, 0.1 + high), 0.009, "galvanised", 3)


def fence(name):
    model, part = scenery(name, 0)
    netting(part, -2, 2, 2.25)
    part.box((4, 0.2, 0.2), (0, 0, 0.1), "cement")
    for x in (-2, 0, 2):
        part.rod((x, 0, 0), (x, 0, 2.4), 0.045, "galvanised", 5)
        part.rod((x, 0, 2.4), (x, -0.35, 2.8), 0.03, "galvanised", 4)
    for y, z, thick in ((0, 2.35, 0.025), (-0.15, 2.58, 0.01), (-0.33, 2.78, 0.01)):
        part.rod((-2, y, z), (2, y, z), thick, "galvanised", 3)
    model.shine((0, -2, 4), 6)
    model.save()


def gate(name):
    model, part = scenery(name, 0)
    for side in SIDES:
        for k in range(5):
            part.box((0.7, 0.7, 1), (side * 3, 0, 0.5 + k), "cement", tint=part.random.uniform(0.92, 1.05))
        stripes(part, side * 3 - 0.35, side * 3 + 0.35, 0.5, 1.1, -0.356)
        with part.within((side * 2.6, 0.3, 0), (0, 0, 90 - side * 6)):  # the leaves stand open
            netting(part, 0, 2.5, 2)
            pipe(part, [(0, 0, 0.1), (0, 0, 2.1), (2.5, 0, 2.1), (2.5, 0, 0.1), (0, 0, 0.1)], 0.04, "hazard", 4, 3, False)
        model.lamp((side * 1.7, -0.6, 4.2), 4, 1, 4)
        model.cone((side * 1.7, -0.6, 4.2), 4, 0.7)
        model.shine((side * 1.2, -1.3, 5), 2.5)
    for x in range(7):
        part.box((0.96, 0.5, 0.95), (x * 0.96 - 2.88, 0, 4.9), "indigo")
    stripes(part, -3.36, 3.36, 4.42, 4.56, -0.256)
    part.stencil("27", (0, -0.258, 4.97), 0.6, "lit-window")
    model.save()


def lamp(name):
    model, part = scenery(name, 0)
    part.box((0.4, 0.4, 0.4), (0, 0, 0.2), "cement", bevel=0.03)
    pipe(part, [(0, 0, 0.4), (0, 0, 4.7), (0, -0.4, 5.1), (0, -1.3, 5.15)], 0.06, "galvanised", 6, 1, False)
    model.lamp((0, -1.3, 4.95), 6, 1.5, 5, 0.15)
    model.cone((0, -1.3, 4.95), 5)
    model.save()


def mast(name):
    model, part = scenery(name, 0)
    part.box((0.7, 0.7, 0.5), (0, 0, 0.25), "cement", bevel=0.03)
    pipe(part, [(0, 0, 0.5), (0, 0, 9)], 0.13, "galvanised", 6, 1.5)
    part.box((2.2, 0.12, 0.12), (0, 0, 8.9), "girder")
    for x in (-0.85, 0, 0.85):
        model.lamp((x, -0.3, 8.7), 4, 1.8, bulb=0.2)
    model.cone((0, -0.3, 8.7), 9, 0.8)
    model.pool((0, -2, 0), 8)
    model.save()


def lamplight(name):
    """The pool of a lamp that is out of sight."""
    model, _ = scenery(name, 0)
    model.pool((0, 0, 0), 4, 0.8)
    model.save()


def lane(name):
    model, part = scenery(name, 0, ground=False)

    def paint(x, y, width, length, colour):
        part.solid([(x + a * width / 2, y + b * length / 2, 0.008) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [(0, 1, 2, 3)], colour,
                   bare=True, tint=part.random.uniform(0.7, 1))

    for i in range(12):
        for side in SIDES:
            paint(side * 1.7, i - 5.5, 0.12, 0.97, "hazard")
    for y in (-3, 3):
        paint(0.9, y, 0.7, 0.7, "girder")
        for k in range(5):
            with part.within((0, 0, 0.004)):
                paint(0.66 + 0.12 * k, y, 0.06, 0.56, "coal")
    model.save()


if __name__ == "__main__":  # the levels' own scripts build with these shapes too
    run({make.__name__.replace("_", "-"): make
         for make in (field, land, skyline, flare, tank, tank_small, sphere, vessel, column, columns, pipe_rack, pipes, pipe_arch, catwalk_low,
                      catwalk, catwalk_high, control_room, pump, valve, block, pipe_stack, drums, plate, cabinet, wall, fence, gate, lamp, mast,
                      lamplight, lane)})
