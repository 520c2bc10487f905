"""The refinery's pipe rack and its pump house: `blender -b -P props/pipework.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)), os.path.dirname(os.path.dirname(os.path.abspath(__file__)))]
from kit import place, run
from mathutils import Vector
from refinery import SIDES, TURN, UP, cover, patch, pipe, polar, railing, scenery, shell, stripes, wheel

OURS = (0.16, 0.62, 1.25)  # makes white paint the player's blue


# --- the rack -------------------------------------------------------------------------------------------------------------
def blast_wall(name):
    model, part = cover(name)
    for i in range(6):
        part.prism([(-0.3, 0), (0.2, 0), (0.2, 1.08), (-0.12, 1.08)], 0.98, "cement", at=(i - 2.5, 0, 0), bevel=0.025,
                   tint=part.random.uniform(0.95, 1.1))
        model.shine((i - 2.5, -1.4, 1.8), 0.7)
    part.box((6, 0.36, 0.2), (0, 0.04, 0.98), "coal")
    stripes(part, -3, 3, 0.89, 1.07, -0.146)
    model.save()


def loops(name):
    """Three pipes that rise in a bow, one within the other, to have room to stretch."""
    model, part = scenery(name, 0)
    for y, wide, radius, paint in ((0, 1.5, 0.26, "pipe-orange"), (0.3, 2.2, 0.32, "tank-white"), (0.6, 3, 0.38, "pipe-orange")):
        low = wide * 0.9 - 0.7
        bow = [(-wide * math.cos(a), y, 4.2 + wide * math.sin(a)) for a in (math.pi * i / 10 for i in range(11))]
        way = [Vector(p) for p in ((-wide, y, 3), *bow, (wide, y, 3))]
        rings = [(0, 0, 1), *(after - before for before, after in zip(way, way[2:])), (0, 0, -1)]
        for (a, b), (ahead, then) in zip(zip(way, way[1:]), zip(rings, rings[1:])):
            corners = [at + (Vector(to).normalized().cross((0, 1, 0)) * math.cos(TURN * k / 10) + Vector((0, math.sin(TURN * k / 10), 0))) * radius
                       for at, to in ((a, ahead), (b, then)) for k in range(10)]
            part.solid(corners, [(k, (k + 1) % 10, 10 + (k + 1) % 10, 10 + k) for k in range(10)] + [tuple(range(10)), tuple(range(10, 20))], paint)
        for side in SIDES:
            pipe(part, [(side * wide, y, 3), (side * wide, y, low), (side * 6, y, low), (side * 6, y, 0)], radius, "galvanised", 10, 1.2)
            part.lathe([(radius * 1.3, 2.9), (radius * 1.3, 3.1)], "girder", 10, at=(side * wide, y, 0))
    for side in SIDES:
        part.box((0.25, 0.25, 2.6), (side * 4.2, 1.15, 1.3), "girder")
        wheel(part, (side * 1.5, -0.5, 2.3), 0.34)
        model.shine((side * 2.2, -1.8, 2), 5)
        model.shine((side * 1.6, -2, 6), 5)
    model.lamp((0, -0.2, 5.2), 4, 1.1, 4)
    model.cone((0, -0.2, 5.2), 5, 0.7)
    model.save()


def portal(model, y, wide, low, top):
    part = model.body
    for side in SIDES:
        pipe(part, [(side * wide, y, low), (side * wide, y, top)], 0.17, "girder", 4, 1.5, False)
        part.beam((side * wide, y, top - 1), (side * (wide - 1), y, top), (0.12, 0.14), "girder")
    for i in range(4):
        part.box((wide / 2 + 0.1, 0.24, 0.3), ((i - 1.5) * wide / 2, y, top), "hazard")


def alley(name):
    """12 m of a tall rack that is seen along its length."""
    model, part = scenery(name, 0)
    for y in (-3, 3):
        portal(model, y, 3.2, 0, 7)
        for side in SIDES:
            part.box((0.6, 0.6, 0.6), (side * 3.2, y, 0.3), "cement", bevel=0.03)
        model.lamp((0, y, 6.6), 7, 1.1, 3.6)
    for x, z, radius, paint in ((-2.5, 7.5, 0.34, "pipe-orange"), (-1.6, 7.4, 0.24, "tank-white"), (-0.8, 7.45, 0.3, "galvanised"),
                                (0.7, 7.55, 0.4, "tank-white"), (1.7, 7.4, 0.24, "pipe-orange"), (2.5, 7.45, 0.3, "pipe-orange")):
        pipe(part, [(x, -6, z), (x, 6, z)], radius, paint)
    for side in SIDES:
        pipe(part, [(side * 3.6, -6, 6.3), (side * 3.6, 6, 6.3)], 0.24, "pipe-orange")
    model.save()


def skyway(name):
    """12 m of a deck on the rack's back."""
    model, part = scenery(name, 0)
    for y in range(12):
        for x in range(4):
            part.box((1.28, 0.98, 0.08), ((x - 1.5) * 1.3, y - 5.5, 3.96), "galvanised", tint=part.random.uniform(0.82, 1))
    part.box((5.3, 12, 0.2), (0, 0, 3.82), "girder")
    for side in SIDES:
        railing(part, [(side * 2.55, y, 4) for y in range(-6, 7, 2)])
        for x, radius, paint in ((3.1, 0.36, "pipe-orange"), (3.85, 0.26, "tank-white")):
            pipe(part, [(side * x, -6, 3.5 + radius), (side * x, 6, 3.5 + radius)], radius, paint, 10, 1.5)
        for y in (-3, 3):
            part.box((0.34, 0.34, 3.4), (side * 2.7, y, 1.7), "girder")
    for y in (-3, 3):
        part.box((8.4, 0.3, 0.3), (0, y, 3.4), "girder")
    portal(model, 3, 2.7, 3.5, 8.6)
    for side in SIDES:
        model.lamp((side * 1.3, 3, 8.25), 9, 1)
    model.shine((0, -3, 7), 5)
    model.save()


def skyway_stairs(name):
    model, part = scenery(name, 0)
    for i in range(1, 21):
        part.box((3, 0.32, 0.06), (0, i * 0.3 - 3.15, i * 0.2 - 0.03), "galvanised")
        part.box((3, 0.03, 0.14), (0, i * 0.3 - 3.3, i * 0.2 - 0.13), "girder")
    for side in SIDES:
        foot, head = Vector((side * 1.55, -3, 0)), Vector((side * 1.55, 3, 4))
        part.beam(foot - UP * 0.1, head - UP * 0.1, (0.08, 0.3), "girder")
        railing(part, [*(foot.lerp(head, k / 4) for k in range(5)), (side * 2.55, 3, 4)])
        for x, radius, paint in ((3.1, 0.36, "pipe-orange"), (3.85, 0.26, "tank-white")):
            pipe(part, [(side * x, 3, 3.5 + radius), (side * x, 2.2, 3.5 + radius), (side * x, 2.2, 0)], radius, paint, 10, 1.3)
    model.shine((0, -2, 4.5), 7)
    model.pool((0, -4, 0), 3.5, 0.7)
    model.save()


def coolers(name):
    """A bank of fans on legs, seen from above."""
    model, part = scenery(name, 0)
    for x in (-3.2, 0, 3.2):
        part.box((3.1, 3.4, 1.2), (x, 0, 3.4), "tank-white", bevel=0.04)
        for z in (3.05, 3.3, 3.55, 3.8):
            patch(part, x, z, 2.6, 0.1, -1.706, "indigo")
        part.lathe([(1.4, 4), (1.25, 4.6), (1.35, 5.2), (1.2, 5.2), (1.2, 4.6)], lambda at: "pipe-orange" if at.z > 4.7 else "galvanised", 14, at=(x, 0, 0))
        for y in (-1.5, 1.5):
            for side in SIDES:
                part.box((0.2, 0.2, 2.8), (x + side * 1.4, y, 1.4), "girder")
        model.shine((x, -3.2, 5), 6)
        model.lamp((x, -1.8, 2.6), 2, pool=3)
    model.save()


def furnace(name):
    """Its fire shows through a row of grates."""
    model, part = scenery(name, 0)
    for x in range(6):
        for z in range(6):
            part.box((1.3, 5, 1.4), ((x - 2.5) * 1.3, 0, 0.7 + z * 1.4), "indigo" if z > 3 else "cement", tint=part.random.uniform(0.95, 1.15))
        across = (x - 2.5) * 1.3
        patch(part, across, 7.05, 1, 1.9, -2.51, "coal")
        for k in range(6):
            patch(part, across, 6.3 + k * 0.3, 0.8, 0.22, -2.52, "lit-window", (1.25, 0.8 - k * 0.13, 0.2 - k * 0.04))
        model.halo((across, -2.9, 6.6), 1.2, 0.5)
        model.shine((across, -3.6, 5.6), 1.6)
    for x in range(7):
        pipe(part, [((x - 3) * 1.3, -2.55, 0), ((x - 3) * 1.3, -2.55, 8.4)], 0.1, "galvanised", 4, 1.4, False)
    part.prism([(-4.1, 8.4), (4.1, 8.4), (2.6, 9.6), (-2.6, 9.6)], 5.3, "galvanised", axis="y")
    stripes(part, -4, 4, 8.15, 8.45, -2.67)
    for side in SIDES:
        with part.within((side * 1.6, -0.5, 0)):
            shell(part, 0.75, 9.6, 17, "tank-white", 10, 1.05, (1, "pipe-orange"))
            model.lamp((0, -1.7, 10.2), 4)
    model.save()


# --- the pump house -------------------------------------------------------------------------------------------------------
def round_window(part, at, radius):
    x, y, z = at
    part.disc(radius, at, "lit-window", corners=16, tint=(1.1, 0.9, 0.6))
    part.disc(radius + 0.2, (x, y - 0.01, z), "white", inner=radius, corners=16)
    part.disc(radius * 0.4, (x, y - 0.03, z), "indigo", inner=radius * 0.3, corners=12)
    for a in (math.pi * i / 4 for i in range(4)):
        way = Vector((math.cos(a), 0, math.sin(a))) * radius
        part.rod(Vector(at) - way, Vector(at) + way, 0.04, "indigo", 4)


def tall_window(part, x, y, low, high):
    patch(part, x, (low + high) / 2, 1.2, high - low + 0.2, y - 0.006, "indigo")
    for row in range(4):
        for side in SIDES:
            patch(part, x + side * 0.26, low + (row + 0.5) * (high - low) / 4, 0.45, (high - low) / 4 - 0.07, y - 0.014, "lit-window",
                  tuple(c * part.random.uniform(0.9, 1) for c in (1.1, 0.9, 0.6)))


def brickwork(part, count, width, door=()):
    """A wall of so many bays, in four courses; those of the door have the highest only."""
    for i in range(count):
        for row in range(3 if i in door else 0, 4):
            part.box((width, 0.4, 1.35), ((i + 0.5 - count / 2) * width, 0, 0.675 + 1.35 * row), "teal" if row == 0 else "wagon-pale",
                     tint=part.random.uniform(0.95, 1.08))


def pump_house(name):
    """One door in its front, and one in its right wall."""
    model, part = scenery(name, 0)
    for y in (-13, 13):
        with part.within((0, y, 0)):
            brickwork(part, 9, 1.3, (3, 4, 5) if y < 0 else ())
            for i in range(10):
                left, right = ((k - 5) * 1.17 for k in (i, i + 1))
                part.prism([(left, 5.4), (right, 5.4), (right, 8.3 - abs(right) * 0.48), (left, 8.3 - abs(left) * 0.48)], 0.4, "wagon-pale", axis="y")
            round_window(part, (0, -0.22, 6 if y < 0 else 6.2), 1.05)
            for side in SIDES:
                part.beam((0, -0.2, 8.35), (side * 6.3, -0.2, 5.35), (0.7, 0.26), "white")
                tall_window(part, side * 3.3, -0.2, 1.7, 4.6)
    for side in SIDES:
        part.box((0.3, 0.56, 4.05), (side * 2, -13, 2.02), "white", bevel=0.02)
        model.lamp((side * 2.3, -13.7, 4.5), 4, 0.9, 3.6)
        with part.within((side * 5.65, 0, 0), (0, 0, 90)):
            brickwork(part, 20, 1.3, (5, 6, 7) if side > 0 else ())
            for turn in (0, 180):
                with part.within(turn=(0, 0, turn)):
                    for x in (-9.5, 0, 9.5):
                        tall_window(part, x, -0.2, 1.7, 4.6)
        for y in range(-12, 13, 2):
            part.beam((0, y, 8.3), (side * 6.2, y, 5.35), (2, 0.12), "wagon-slate")
    part.box((4.3, 0.56, 0.36), (0, -13, 4.2), "coal")
    stripes(part, -2.15, 2.15, 4.04, 4.36, -13.286)
    model.lamp((6.4, -4.5, 4.4), 4, 0.9, 3.6)
    model.shine((0, -16, 7), 6)
    for y in (-9, -4, 1, 6, 10.5):
        if y < 6:
            part.box((11, 0.14, 0.16), (0, y, 5.9), "girder")
            for x in (-3, 0, 3):
                part.rod((x, y, 5.9), (x / 2, y, 8.2 - abs(x) * 0.24), 0.05, "girder", 4)
        for side in SIDES:
            model.lamp((side * 1.9, y, 5.6), 5, 0.7)
            model.shine((side * 3, y, 2.5), 2)
        model.pool((0, y, 0), 4.6, 0.7)
    for x in range(8):
        for y in range(19):
            part.solid([((x - 4 + a) * 1.36, (y - 9.5 + b) * 1.36, 0.012) for a, b in ((0, 0), (1, 0), (1, 1), (0, 1))], [(0, 1, 2, 3)],
                       "cement" if (x + y) % 2 else "teal", bare=True, tint=0.85)
    model.save()


def engine(name):
    """The old pumping engine: a flywheel between two cylinders."""
    model, part = scenery(name, 0)
    part.box((5.6, 1.6, 0.5), (0, 0, 0.25), "cement", bevel=0.04)
    hub = Vector((0, -0.3, 2.6))
    rim = [hub + Vector((math.cos(a), 0, math.sin(a))) * 2 for a in (TURN * i / 20 for i in range(21))]
    for a, b in zip(rim, rim[1:]):
        part.rod(a.lerp(b, -0.06), a.lerp(b, 1.06), 0.2, "iron-green", 4)
    for end in rim[:20:2]:
        part.rod(hub, end, 0.08, "hazard", 4)
    part.rod(hub - Vector((0, 0.25, 0)), hub + Vector((0, 0.8, 0)), 0.35, "dark-steel", 10)
    part.prism([(-1, 0.5), (1, 0.5), (0.3, 2.9), (-0.3, 2.9)], 0.3, "iron-green", axis="y", at=(0, 0.4, 0))
    for side in SIDES:
        with part.within((side * 2.6, 0.2, 0)):
            shell(part, 0.5, 0.5, 4, "iron-green", 10, 0.7, (-2, "hazard"))
            part.lathe([(0.6, 4), (0.6, 4.15), (0.2, 4.5), (0.15, 7)], "galvanised", 10)
    model.shine((0, -2.4, 2.6), 6)
    model.save()


def feed_pump(name):
    """Blue, as what is the player's; low, so that he fires over it. The burst one is black and has lost its cover."""
    burst = name.endswith("burst")
    blue = (0.1, 0.13, 0.18) if burst else OURS
    model, part = scenery(name, 0.3)
    part.base = place(scale=0.82)
    part.box((1.4, 0.9, 0.2), (0, 0, 0.1), "cement", bevel=0.03)
    stripes(part, -0.66, 0.66, 0.03, 0.17, -0.456)
    part.box((1, 0.5, 0.2), (0, 0, 0.3), "girder")
    part.lathe([(0.16, -0.24), (0.4, -0.17), (0.44, 0), (0.4, 0.17), (0.16, 0.24)], "tank-white", 14, axis="y", at=(-0.2, 0, 0.66), tint=blue)
    if burst:
        part.disc(0.27, (-0.2, -0.25, 0.66), "coal", corners=12, ragged=0.35, tint=0.3)
        wheel(part, (-0.5, -0.85, 0.04), 0.22, "tank-white", (84, 0, 20))
    else:
        wheel(part, (-0.2, -0.36, 0.66), 0.22, "tank-white")
    part.lathe([(0.27, 0.1), (0.27, 0.6), (0.16, 0.68)], "tank-white", 10, axis="x", at=(0, 0, 0.62), tint=blue)
    for x in (0.3, 0.42, 0.54):
        part.lathe([(0.3, x), (0.3, x + 0.04)], "tank-white", 10, axis="x", at=(0, 0, 0.62))
    pipe(part, [(0.1, 0, 0.95), (0.1, 0.55, 0.95), (0.1, 0.55, 0.16), (2.6, 0.55, 0.16), (2.6, 0.55, -0.1)], 0.12, "pipe-orange", 8, 0.6)
    part.rod((0.42, -0.1, 0.8), (0.42, -0.1, 1), 0.025, "galvanised")
    part.rod((0.42, -0.14, 1.05), (0.42, -0.06, 1.05), 0.12, "dark-steel", 10)
    part.disc(0.095, (0.42, -0.145, 1.05), "coal" if burst else "lit-window", corners=10)
    part.rod((0.42, -0.15, 1.05), (0.47, -0.15, 1.11), 0.01, "coal", 3)
    model.shine((0, -1.4, 2), 2.5)
    model.pool((0, 0, 0), 1.8, 0.6)
    model.save()


def cooling_tower(name):
    model, part = scenery(name, 0)
    waist = lambda z: 3.7 * math.sqrt(1 + ((z - 12.5) / 8) ** 2)
    for k in range(12):
        heights = (1.8 + 1.3 * k, 3.1 + 1.3 * k)
        part.lathe([(waist(z), z) for z in heights], "pipe-orange" if k == 10 else "cement", 24, tint=part.random.uniform(0.95, 1.08))
    part.lathe([(5.4, 0), (5.4, 1.8)], "lit-window", 24, tint=(1, 0.75, 0.4))
    for i in range(24):
        for step in SIDES:
            part.rod(polar(6.7, i * 15), polar(6.1, i * 15 + step * 7.5, 1.9), 0.13, "girder", 4)
    for angle in (-55, 0, 55):
        model.shine(polar(9.5, angle, 3.5), 22)
        model.shine(polar(9, angle, 10), 10)
        model.pool(polar(8, angle), 5)
        model.halo(polar(4.5, angle, 17.6), 0.9)
    model.save()


run({make.__name__.replace("_", "-"): make
     for make in (blast_wall, loops, alley, skyway, skyway_stairs, coolers, furnace, pump_house, engine, feed_pump, cooling_tower)}
    | {"feed-pump-burst": feed_pump})
