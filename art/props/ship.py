"""The freighter that the harbour's finale is fought on: `blender -b -P props/ship.py -- [NAME ...]`.

Her deck is at height 0, and her bow along +y: turned round in the game, x is its x and y its z. The colliders stand in
templates/props/ship/freighter.json.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector
from shipping import HIGH, SEA, SIDES, container, mark, patch, railing, sagging

QUAY = -3.4
WATER = QUAY + SEA
STATIONS = ((-9, 5.5, 3), (-4, 7.6, 6), (2, 8, 7.8), (80, 8, 7.6), (86.5, 7, 5.6), (93, 4.8, 3), (98, 2.2, .9), (101, .1, .05))  # y, half widths
FORECASTLE, RISE = 86.5, 1.2
HOUSE, TIER = (39, 49), 3.1
PASSAGE = (-1.6, 1.4, 2.7)  # left, right, top
WHITE = {"paint": "whitewash", "tint": 1.15}
FLAGS = ("signal-yellow", "sea-blue", "whitewash", "turquoise", "navy")


def new(name, reach=0):
    model = Model("ship/" + name, reach=reach, ground=False, plain=True)
    return model, model.part(name.title())


def half_width(y):
    (a, wide, _), (b, then, _) = next(pair for pair in zip(STATIONS, STATIONS[1:]) if y <= pair[1][0])
    return wide + (then - wide) * (y - a) / (b - a)


def porthole(part, x, y, z, radius=.24):
    part.disc(radius * 1.3, (x, y - .01, z), "brass", inner=radius, corners=10, tint=1.2)
    part.disc(radius, (x, y - .01, z), "glass", corners=10, tint=1.3)


def lifebuoy(part, x, y, z):
    for i in range(8):
        a, b = (Vector((x + .3 * math.cos(k * math.pi / 4), y, z + .3 * math.sin(k * math.pi / 4))) for k in (i, i + 1))
        part.rod(a, b, .07, ("amber", "whitewash")[i % 2], 5, tint=1.2)


def bunting(part, start, end, sag, count):
    points = sagging(part, start, end, sag, .015, "navy", count)
    for i, (a, b) in enumerate(zip(points, points[1:])):
        a, b = a.lerp(b, .15), a.lerp(b, .85)
        tip = (a + b) / 2 + Vector((.08, .05, -.6))
        for face in ((0, 1, 2), (2, 1, 0)):
            part.solid([a, b, tip], [face], FLAGS[i % len(FLAGS)], bare=True, tint=1.25)


def ventilator(part, x, y, z, high=1.5):
    part.lathe([(.3, 0), (.3, .1), (.2, .14), (.2, high)], at=(x, y, z), sides=8, **WHITE)
    part.lathe([(0, -.3), (.24, -.2), (.34, .1), (.4, .4)], axis="y", at=(x, y, z + high), sides=10, **WHITE)
    part.disc(.35, (x, y - .405, z + high), "turquoise", corners=10, tint=.6)


def bitts(part, x, y, z=0):
    part.box((.4, 1.1, .08), (x, y, z + .04), "navy")
    for end in SIDES:
        part.lathe([(.14, 0), (.14, .45), (.19, .48), (.19, .55)], "signal-yellow", 8, at=(x, y + end * .3, z))


def coil(part, x, y, z=0):
    for i in range(3):
        part.lathe([(.36, 0), (.41, .05), (.46, 0), (.41, -.05)], "rope", 10, at=(x + i * .02, y, z + .05 + i * .08), hoop=True)


def hull(name):
    model, part = new(name)

    def point(station, z, side):
        y, deck, water = station
        share = min(1, (z - WATER) / -WATER)
        return side * (water + (deck - water) * share), y - (1 - share) * 4 * (deck < 3), z
    for low, high, paint in ((WATER - .3, WATER + .9, "navy"), (WATER + .9, -.7, "sea-blue"), (-.7, -.45, "signal-yellow"), (-.45, .15, "whitewash")):
        for side in SIDES:
            for a, b in zip(STATIONS, STATIONS[1:]):
                part.solid([point(a, low, side), point(b, low, side), point(b, high, side), point(a, high, side)][::side], [(0, 1, 2, 3)],
                           paint, bare=True, tint=1.2)
        stern = STATIONS[0]
        part.solid([point(stern, low, -1), point(stern, low, 1), point(stern, high, 1), point(stern, high, -1)], [(0, 1, 2, 3)], paint, bare=True)
    with part.within(turn=(0, 0, -90)):  # the side at the quay
        part.stencil("4-117", (-19, -8.03, -1.75), 1.5, "whitewash", tint=1.25)
        for y in range(3, 80, 3):
            patch(part, -y, -2.1, .06, 2.7, -8.01, "sea-blue", .85)
            if not 14 < y < 24:
                porthole(part, -y - 1.5, -8.01, -1.35)
    for y, to in ((-5, -14), (30, 24), (50, 58), (84, 92)):
        sagging(part, (-half_width(y), y, .1), (-9.5, to, QUAY + .5), .5, .05, "rope")

    # plates, no two quite alike
    rows = [-9, -6.5, -4, -1, 2, *range(4, 81, 2), 82, 84, FORECASTLE, 89, 91, 93, 95.5, 98, 101]
    for a, b in zip(rows, rows[1:]):
        z = RISE if a >= FORECASTLE else 0
        for i in range(8):
            corners = [((k / 4 - 1) * half_width(y), y, z) for k, y in ((i, a), (i + 1, a), (i + 1, b), (i, b))]
            part.solid(corners, [(0, 1, 2, 3)], "turquoise", bare=True, tint=Vector((5.2, .62, .66)) * part.random.uniform(.86, .98))
        if z:
            for side in SIDES:
                wall = [(side * half_width(y), y, up) for y, up in ((a, .15), (b, .15), (b, RISE + .15), (a, RISE + .15))]
                part.solid(wall[::side], [(0, 1, 2, 3)], bare=True, **WHITE)
    for start, end in ((17.5, 38.8), (49.2, 65), (75, 86)):
        for x in PASSAGE[:2]:
            mark(part, x, (start + end) / 2, .12, end - start, "signal-yellow", tint=1.2)
        for y in range(int(start) + 2, int(end) - 1, 3):
            for side in SIDES:
                mark(part, side * .22 - .1, y, .14, .7, "whitewash", turn=(0, 0, side * 42), tint=1.2)
    for side in SIDES:
        for start, end, z in ((-9, 9, 0), (11.6, FORECASTLE, 0), (FORECASTLE, 100.9, RISE)) if side < 0 else ((-9, FORECASTLE, 0), (FORECASTLE, 100.9, RISE)):
            count = round((end - start) / 1.8)
            ys = [start + (end - start) * i / count for i in range(count + 1)]
            railing(part, [(side * (half_width(y) - .08), y, z) for y in ys], "whitewash", thick=.035)
        for y in (6, 20, 52, 78):
            bitts(part, side * 7.2, y)
    model.save()


def gangway(name):
    """From the quay up along her side, to a landing."""
    model, part = new(name)
    foot, head = Vector((-10.6, -1, QUAY)), Vector((-10.6, 9, 0))
    for i in range(25):
        at = foot.lerp(head, (i + .5) / 25)
        part.box((1.8, .425, .06), at - Vector((0, 0, .03)), "steel", turn=(18.8, 0, 0), tint=(.85, 1.15)[i % 2])
    for side in SIDES:
        edge = Vector((side * .92, 0, 0))
        part.beam(foot + edge, head + edge, (.08, .3), "signal-yellow", tint=1.15)
        railing(part, [foot.lerp(head, i / 6) + edge for i in range(7)], thick=.035)
        for y in (4.5, 9.2, 11.4):
            part.rod((-10.6 + side * .85, y, QUAY), (-10.6 + side * .85, y, min(0, (y - 9) * .34) - .1), .07, "navy")
    part.box((3.6, 2.6, .16), (-9.75, 10.3, -.08), "wood", tint=1.1)
    railing(part, [(-11.52, 9, 0), (-11.52, 11.55, 0), (-9.8, 11.55, 0), (-8, 11.55, 0)], thick=.035)
    railing(part, [(-9.68, 9, 0), (-8, 9, 0)], thick=.035)
    lifebuoy(part, -8.9, 8.9, .55)
    model.save()


def bulkhead(part, left, right):
    """Across the deck, 2.8 m high."""
    part.box((right - left, .24, 2.8), ((left + right) / 2, 0, 1.4), **WHITE)
    part.box((right - left, .26, .5), ((left + right) / 2, 0, .25), "sea-blue", tint=1.1)
    part.box((right - left, .4, .1), ((left + right) / 2, 0, 2.8), "signal-yellow", tint=1.15)


def doorway(name):
    """4 m of that with a watertight door, as stop/kick wants it."""
    model, part = new(name)
    door = model.part("Door")
    bulkhead(part, -2, -.6)
    bulkhead(part, .6, 2)
    part.box((1.2, .24, .6), (0, 0, 2.5), **WHITE)
    part.box((1.2, .4, .1), (0, 0, 2.8), "signal-yellow", tint=1.15)
    part.box((1.4, .32, .12), (0, 0, 2.24), "navy")
    door.box((1.16, .08, 2.16), (0, 0, 1.1), "signal-yellow", bevel=.02, tint=1.15)
    for side in SIDES:
        part.box((.12, .32, 2.2), (side * .64, 0, 1.1), "navy")
        with door.within(turn=(0, 0, 90 + side * 90)):
            porthole(door, 0, -.04, 1.72, .16)
            door.lathe([(.2, 0), (.225, .025), (.25, 0), (.225, -.025)], "navy", 10, axis="y", at=(0, -.07, 1.1), hoop=True)
            for turn in (0, 60, 120):
                door.box((.44, .025, .03), (0, -.06, 1.1), "navy", turn=(0, turn, 0))
        with part.within(turn=(0, 0, 90 + side * 90)):
            lifebuoy(part, 1.3, -.2, 1.55)
            part.stencil("2", (-1.3, -.13, 1.7), .6, "navy")
    model.save()


def house(name):
    """Amidships, with a passage right through it; and the bulkhead and the boxes abaft."""
    model, part = new(name)
    (aft, fore), (left, right, top) = HOUSE, PASSAGE
    for a, b in ((-7, left), (right, 7)):
        part.box((b - a, fore - aft, TIER - .1), ((a + b) / 2, (aft + fore) / 2, (TIER - .1) / 2), **WHITE)
        part.box((b - a + .03, fore - aft + .03, .5), ((a + b) / 2, (aft + fore) / 2, .25), "sea-blue", tint=1.1)
    part.box((right - left, fore - aft, TIER - top - .1), ((left + right) / 2, (aft + fore) / 2, (TIER + top - .1) / 2), **WHITE)
    part.box((14.6, fore - aft + .6, .14), (0, (aft + fore) / 2, TIER - .07), "signal-yellow", tint=1.15)
    for y in range(aft + 1, fore, 2):
        for x in (left, right):
            part.box((.16, .16, top), (x, y, top / 2), "turquoise", tint=1.2)
        part.box((.5, .16, .06), (-.1, y, top - .03), "lamp")
    part.rod((right - .14, aft, 2.3), (right - .14, fore, 2.3), .07, "signal-yellow")
    for x in (-5.8, -4.2, 4, 5.6):
        porthole(part, x, aft, 1.9)
    lifebuoy(part, -2.6, aft - .08, 1.9)
    lifebuoy(part, 2.4, aft - .08, 1.9)
    railing(part, [(x - 7.2, aft - .2, TIER) for x in (i * 1.8 for i in range(9))], "whitewash", .9)

    part.box((9, 6, 2.5), (0, 46, TIER + 1.25), **WHITE)
    part.box((9.6, 6.5, .14), (0, 46, TIER + 2.55), "sea-blue", tint=1.15)
    for x in (-3.4, -2.1, -.8, .5, 1.8, 3.1):
        porthole(part, x, 43, TIER + 1.6)
    for side in SIDES:  # the bridge's wings, boats under them
        part.box((4.6, 2.4, 2.3), (side * 5.2, 47.8, TIER + 3.75), **WHITE)
        part.box((4.7, 2.5, .8), (side * 5.2, 47.8, TIER + 4.1), "glass", tint=1.3)
        part.box((5, 2.9, .14), (side * 5.2, 47.8, TIER + 4.95), "sea-blue", tint=1.15)
        part.loft([((side * 6.4, y, TIER + 1.3), wide, wide * .8) for y, wide in ((41.2, .1), (42, .7), (43.8, .95), (45.6, .7), (46.4, .1))],
                  "amber", u=(1, 0, 0), v=(0, 0, 1), tint=1.15)
        for y in (42.2, 45.4):
            part.beam((side * 5.2, y, TIER), (side * 5.6, y, TIER + 2.7), (.14, .14), "whitewash")
            part.beam((side * 5.6, y, TIER + 2.7), (side * 6.6, y, TIER + 2.4), (.14, .14), "whitewash")
    for low, high, paint in ((5.7, 7.4, "signal-yellow"), (7.4, 8.3, "turquoise"), (8.3, 8.7, "whitewash"), (8.7, 9.5, "navy")):
        part.loft([((.6, 45.6 - z * .05, z), 1.15, 1.6) for z in (low, high)], paint, sides=12, power=.8, tint=1.2)
    ventilator(part, -1.9, 43.8, TIER + 2.6, 1.1)
    part.rod((0, 48.5, 5.7), (0, 48.5, 15), .18, tip=.07, **WHITE)
    part.box((4, .14, .14), (0, 48.5, 12.4), **WHITE)
    bunting(part, (-7.4, 30, 7), (7.4, 33, 7.2), 1.3, 22)
    for x, y in ((-7.4, 30), (7.4, 33)):
        part.rod((x, y, 0), (x, y, 7.4), .12, tip=.06, **WHITE)
    bunting(part, (-7.4, 30, 7.3), (0, 48.5, 14.8), 1, 24)

    with part.within((0, 17, 0)):
        bulkhead(part, -8, -6.5)
        bulkhead(part, -2.5, 8)
    for x, y, z, paint in ((-5.6, 33.6, 0, "turquoise"), (5.4, 29.5, 0, "signal-yellow"), (-4.6, 2.5, 0, "signal-yellow"), (-4.6, 2.5, HIGH, "whitewash"),
                           (-2, 2.5, 0, "turquoise"), (3, 9, 0, "sea-blue"), (3, 9, HIGH, "signal-yellow"), (5.6, 9, 0, "whitewash")):
        with part.within((x, y, z)):
            container(part, paint)
    coil(part, 1.9, 29.4)
    model.save()


def foredeck(name):
    """The hatch and its derrick; the forecastle."""
    model, part = new(name)
    part.box((7, 4, 1), (3, 68, .5), **WHITE)
    for i in range(5):
        part.box((1.4, 4.2, .2), (.16 + i * 1.42, 68, 1.1), "sea-blue", bevel=.03, tint=1.2)
    for i in range(14):
        patch(part, i * .5 - .25, .82, .5, .22, 65.99, ("signal-yellow", "navy")[i % 2], 1.15)
    part.stencil("1", (1.6, 65.99, .38), .45, "navy")
    for x, y, z, turn, paint in ((-6.4, 61, 0, 0, "signal-yellow"), (-6.4, 61, HIGH, 0, "turquoise"), (6.3, 59, 0, 0, "sea-blue"),
                                 (-6.3, 78.5, 0, 0, "turquoise"), (5.6, 78.6, 0, 0, "signal-yellow")):
        with part.within((x, y, z), (0, 0, turn)):
            container(part, paint)
    part.lathe([(.55, 0), (.55, 1.6), (.34, 1.9), (.26, 9), (.1, 13)], "signal-yellow", 10, at=(2.9, 71.2, 0), tint=1.2)
    part.box((3.6, .2, .2), (2.9, 71.2, 9), "signal-yellow", tint=1.2)
    tip = Vector((.1, 67.4, 8))
    part.rod((2.9, 70.8, 2), tip, .16, tip=.1, **WHITE)
    part.rod((2.9, 71.2, 9.2), tip, .025, "navy", 4)
    part.rod(tip, (tip.x, tip.y, 6.2), .025, "navy", 4)
    with part.within((tip.x, tip.y, 4.4), (0, 0, 24)):  # a sling of crates
        part.box((1.5, 1.2, .1), (0, 0, 0), "wood-grey")
        for x, z, paint in ((-.36, .35, "wood"), (.36, .35, "turquoise"), (0, .92, "wood")):
            part.box((.68, 1, .56), (x, 0, z), paint, bevel=.03, tint=1.15)
        for x in SIDES:
            for y in SIDES:
                part.rod((x * .74, y * .6, 0), (0, 0, 1.85), .02, "rope", 4)
    bunting(part, (2.9, 71.2, 8.6), (-7.6, 64, 1), .5, 14)
    ventilator(part, -4.4, 67.6, 0, 1.9)
    coil(part, -1.9, 59.6)

    part.box((13.9, .2, RISE), (0, FORECASTLE + .1, RISE / 2 - .005), **WHITE)
    part.box((13.9, .26, .12), (0, FORECASTLE + .1, RISE - .05), "signal-yellow", tint=1.15)
    for x in (-5, -3.4, -1.8, -.2, 1.4, 3, 4.6):
        porthole(part, x, FORECASTLE, .62, .17)
    with part.within((0, 0, RISE)):
        for side in SIDES:
            with part.within((side * 3.4, 90, 0)):
                windlass(part)
            for i in range(14):
                part.box((.07 if i % 2 else .16, .32, .16 if i % 2 else .07), (side * (3.2 - i * .11), 90.8 + i * .3, .1), "navy", turn=(0, 0, side * 20))
            bitts(part, side * 1.2, 97)
        part.lathe([(.3, 0), (.2, 1), (.07, 8)], at=(0, 94.5, 0), sides=8, **WHITE)
        part.lathe([(.2, 4), (.55, 4.15), (.55, 4.9), (.5, 4.9)], "signal-yellow", 8, at=(0, 94.5, 0), tint=1.2)
        part.box((2.6, .1, .1), (0, 94.5, 6.4), **WHITE)
        part.lathe([(.2, 2), (.16, 2.2), (.05, 2.34)], "brass", 8, at=(0, 94.1, 0), tint=1.3)
        for side in SIDES:
            bunting(part, (0, 94.5, 7.6), (side * 6.6, 87, 1), .5, 16)
        part.rod((0, 100.5, 0), (0, 100.7, 3), .04, **WHITE)
    model.save()


def windlass(part):
    part.box((2, .7, .14), (0, 0, .07), "navy")
    part.lathe([(.33, -.5), (.33, .5)], "rope", 10, axis="x", at=(-.25, 0, .56), tint=1.1)
    for i in range(6):
        part.lathe([(.35, -.03), (.35, .03)], "rope", 10, axis="x", at=(i * .16 - .65, 0, .56), tint=.85)
    for x in (-.82, .3):
        part.lathe([(.44, -.05), (.44, .05)], "signal-yellow", 12, axis="x", at=(x, 0, .56), tint=1.15)
    part.box((.6, .64, .86), (.68, 0, .57), "whitewash", bevel=.05, tint=1.1)
    part.box((.62, .66, .16), (.68, 0, .72), "sea-blue", tint=1.15)


def winch(name):
    """Cover: 2 m wide and 1 m high."""
    model, part = new(name, .3)
    windlass(part)
    model.save()


def leaf(name):
    """Half of the passage's gate, hinged at the origin and reaching along +x."""
    model, part = new(name)
    part.box((1.49, .08, 2.66), (.75, 0, 1.35), "sea-blue", bevel=.02, tint=1.2)
    for i in range(5):
        part.box((.3, .09, .3), (.15 + i * .298, 0, .2), ("signal-yellow", "navy")[i % 2], tint=1.15)
    for turn, x in ((0, .75), (180, -.75)):
        with part.within(turn=(0, 0, turn)):
            porthole(part, x, -.04, 1.85)
    model.save()


def rockets(name):
    """What she smuggles: 1.8 m wide, 1.2 m deep and 1.3 m high."""
    model, part = new(name, .3)
    part.box((1.8, 1.2, .12), (0, 0, .06), "wood-grey")
    for x in (-.45, .45):
        for z in (.32, .72):
            part.box((.86, 1.16, .38), (x, 0, z), "olive", bevel=.025, tint=1.1)
            part.box((.87, 1.17, .1), (x, 0, z), "danger")
    for x, z in ((-.6, 1.03), (-.3, 1.03), (0, 1.03), (.3, 1.03), (.6, 1.03), (-.15, 1.27), (.15, 1.27)):
        part.lathe([(.13, -.3), (.13, .3)], "white", 8, axis="y", at=(x, 0, z))
        for end in SIDES:
            part.lathe([(.13, end * .3), (.12, end * .45), (0, end * .66)], "danger", 8, axis="y", at=(x, 0, z))
    model.save()


run({make.__name__: make for make in (hull, gangway, doorway, house, foredeck, winch, leaf, rockets)})
