"""The harbour's fish market: `blender -b -P props/market.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import run
from shipping import SIDES, mark, patch, railing, sagging, scenery

FLAGS = ("signal-yellow", "whitewash", "turquoise", "sea-blue")


def fish(part, long, paint="sea-blue", sword=False, **where):
    """Along x, its head at +x."""
    with part.within(scale=long, **where):
        rings = [((x, 0, 0), deep * 0.55, deep) for x, deep in ((-0.38, 0.02), (-0.15, 0.1), (0.12, 0.135), (0.34, 0.095), (0.5, 0.012))]
        below = part.base.inverted()
        part.loft(rings, lambda centre: paint if (below @ centre).z > -0.02 else "whitewash", u=(0, 1, 0), v=(0, 0, 1), tint=1.1)
        part.prism([(-0.35, 0), (-0.54, 0.19), (-0.46, 0), (-0.54, -0.19)], 0.016, paint, axis="y")
        part.prism([(0.2, 0.11), (0.04, 0.26), (0.02, 0.11)], 0.014, "signal-yellow", axis="y")
        part.prism([(0, -0.1), (-0.14, -0.2), (-0.12, -0.09)], 0.014, "signal-yellow", axis="y")
        part.lathe([(0.016, -0.05), (0.016, 0.05)], "navy", 6, axis="y", at=(0.37, 0, 0.02))
        if sword:
            part.rod((0.48, 0, 0), (0.8, 0, 0), 0.014, paint, 4, tip=0.003)


def gallows(name):
    """3.4 m wide and 3.9 m high: the morning's tunnies hang by their tails."""
    model, part = scenery(name, 0)
    for side in SIDES:
        part.box((0.18, 0.18, 3.8), (side * 1.6, 0, 1.9), "whitewash", tint=1.15)
        part.beam((side * 1.6, 0, 3), (side * 1, 0, 3.7), (0.1, 0.1), "whitewash")
    part.box((3.8, 0.22, 0.26), (0, 0, 3.8), "turquoise")
    for x, long in ((-0.85, 1.7), (0, 2.3), (0.85, 1.5)):
        part.rod((x, 0, 3.7), (x, 0, 3.1), 0.02, "rope", 4)
        fish(part, long, "navy", at=(x, 0, 3.15 - long * 0.38), turn=(0, 90, 20 * x))
    model.save()


def slab(part, wide):
    """A tiled counter, 1 m high, with fish on ice."""
    part.box((wide, 0.66, 0.86), (0, 0, 0.43), "whitewash", tint=1.1)
    part.box((wide + 0.08, 0.76, 0.08), (0, 0, 0.9), "rail")
    mark(part, 0, 0, wide - 0.04, 0.64, "whitewash", z=0.945, tint=1.25)
    count = round(wide / 0.21)
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            for i in range(count):
                for row in range(3):
                    if (i + row) % 2:
                        patch(part, (i + 0.5) * wide / count - wide / 2, 0.3 + row * 0.2, wide / count, 0.2, -0.335, ("sea-blue", "turquoise")[row % 2], 1.1)
    for i in range(count // 2):
        fish(part, 0.56, part.random.choice(("sea-blue", "wagon-slate")), at=(i * 0.42 + 0.22 - wide / 2, 0, 0.98), turn=(70, 0, -70))


def counter(name):
    """Cover: 2.1 m wide and 1 m high."""
    model, part = scenery(name, 0)
    slab(part, 2.1)
    model.save()


def stall(name):
    """A counter under a striped awning of 2.8 x 2.2 m, 2.3 to 2.9 m up; the seller's place is behind it."""
    model, part = scenery(name, 0)
    paint = {"yellow": "signal-yellow", "turquoise": "turquoise"}[name.split("-")[1]]
    slab(part, 2.1)
    for side in SIDES:
        for y, high in ((-0.4, 2.45), (1.4, 2.9)):
            part.rod((side * 1.3, y, 0), (side * 1.3, y, high), 0.035, "whitewash", 5)
    for i in range(10):
        x, colour = (i - 4.5) * 0.28, (paint, "whitewash")[i % 2]
        part.beam((x, -0.7, 2.4), (x, 1.5, 2.95), (0.28, 0.02), colour, tint=1.2)
        part.prism([(x - 0.14, 2.41), (x - 0.14, 2.24), (x, 2.16), (x + 0.14, 2.24), (x + 0.14, 2.41)], 0.015, colour, axis="y", at=(0, -0.7, 0), tint=1.2)
    model.save()


def bunting(name):
    """9 m of flags along x; they hang 1 m below their ends."""
    model, part = scenery(name, 0)
    for i, at in enumerate(sagging(part, (-4.5, 0, 0), (4.5, 0, 0), 0.6, 0.012, "navy", 20)[1:-1]):
        part.prism([(-0.16, 0), (0.16, 0), (0, -0.4)], 0.008, FLAGS[i % 4], axis="y", at=at, turn=(part.random.uniform(-25, 25), 0, 0), tint=1.25)
    model.save()


def opening(part, x, z, y, wide, high, paint):
    """A window between its shutters."""
    part.box((wide + 0.14, 0.1, high + 0.14), (x, y, z), "whitewash", tint=1.25)
    for side in SIDES:
        patch(part, x + side * wide / 4, z, wide / 2 - 0.05, high - 0.04, y - 0.056, "glass", 1.2)
        part.box((wide / 2, 0.07, high), (x + side * (wide * 0.75 + 0.08), y, z), paint, tint=1.1)


def house(part, wide, high, wall, paint):
    """Its front is at y = 0."""
    part.box((wide, 6, high), (0, 3, high / 2), wall, tint=1.2)
    part.box((wide + 0.04, 6.04, 0.7), (0, 3, 0.35), paint, tint=0.9)
    for side in SIDES:
        for i in range(round(wide / 0.45)):
            x = (i + 0.5) * wide / round(wide / 0.45) - wide / 2
            part.beam((x, 3 + side * 3.3, high), (x, 3, high + 1.3), (0.46, 0.14), "tile", tint=0.85 + 0.2 * (i % 2))
    part.prism([(0, high), (6, high), (3, high + 1.2)], wide, wall, tint=1.2)
    for floor in range(int(high / 2.6)):
        for x in (-wide / 4, wide / 4):
            opening(part, x, 1.7 + floor * 2.6, 0, 0.8, 1.2, paint)
        for side in SIDES:
            with part.within((0, 3, 0), (0, 0, side * 90)):
                opening(part, 0, 1.7 + floor * 2.6, -wide / 2, 0.8, 1.2, paint)


def houses(name):
    """Three of them, 15 m along x and 6 m deep behind their fronts. The middle one, the lowest, has a terrace 2.6 m up and 2.4 m deep."""
    model, part = scenery(name, 0)
    for x, wide, high, wall, paint in ((-5, 4.8, 8, "ochre", "turquoise"), (0, 5.2, 5.4, "whitewash", "sea-blue"), (5, 4.8, 7.9, "whitewash", "turquoise")):
        with part.within((x, 0, 0)):
            house(part, wide, high, wall, paint)
    part.box((12, 2.4, 0.25), (0, -1.2, 2.475), "whitewash", tint=1.15)
    for i in range(7):
        part.box((0.3, 0.3, 2.35), (i * 1.95 - 5.85, -2.2, 1.175), "whitewash", tint=1.2)
    for i in range(24):
        patch(part, (i - 11.5) * 0.5, 2.47, 0.5, 0.2, -2.406, ("sea-blue", "whitewash")[i % 2], 1.15)
    railing(part, [(i * 1.95 - 5.85, -2.3, 2.6) for i in range(7)], "sea-blue", 0.7, 0.02)
    for x in (-2.2, 2.2, -4.5, 4.6):
        part.lathe([(0.16, 2.6), (0.26, 3.05)], "tile", 7, at=(x, -1.95, 0))
        part.clump((0.4, 0.4, 0.5), (x, -1.95, 3.45), "pine", rough=0.06, tint=1.25)
    with part.within((1.4, 4.5, 0)):  # the chapel's tower behind them
        part.box((1.6, 1.6, 8), (0, 0, 4), "whitewash", tint=1.25)
        patch(part, 0, 7.3, 0.6, 0.9, -0.81, "navy")
        part.lathe([(0.9, 8), (0.85, 8.5), (0.5, 9), (0, 9.2)], "sea-blue", 10, tint=1.2)
    model.save()


def hall(name):
    """10.6 m wide, 12 m deep behind its front, 7.2 m high: iron arches under an open roof. Its front has room for 3 x 2 panes of 2 m,
    and a gallery crosses it 7 m in, 3 m up."""
    model, part = scenery(name, 0)
    arc = [(3.2 * math.cos(a), 4.2 + 2.3 * math.sin(a)) for a in (math.pi * i / 12 for i in range(13))]
    for y in (0, 3, 6, 9, 12):
        thick, paint = (0.3, "turquoise") if y in (0, 12) else (0.14, "whitewash")
        for (x0, z0), (x1, z1) in zip(arc, arc[1:]):
            part.beam((x0, y, z0), (x1, y, z1), (thick, thick), paint, tint=1.1)
        for side in SIDES:
            part.box((thick, thick, 4.2), (side * 3.2, y, 2.1), paint)
    for x, z in arc[2:-1:2]:
        part.beam((x, 0, z), (x, 12, z), (0.12, 0.05), "whitewash", tint=1.2)
    for y in (0, 12):
        part.box((6.4, 0.26, 0.34), (0, y, 4.22), "signal-yellow", tint=1.15)
        part.prism(arc, 0.1, "whitewash", axis="y", at=(0, y, 0), tint=1.25)
    for side in SIDES:
        part.box((0.06, 0.1, 4.1), (side * 1.03, 0, 2.05), "navy")
    fish(part, 2.6, sword=True, at=(-0.4, -0.3, 5.05), turn=(0, -8, 0))
    for side in SIDES:
        part.box((2, 0.4, 4.4), (side * 4.3, 0, 2.2), "whitewash", tint=1.2)
        part.box((2, 0.4, 4.4), (side * 4.3, 12, 2.2), "whitewash", tint=1.2)
        part.box((0.3, 11.6, 4.2), (side * 5.15, 6, 2.1), "whitewash", tint=1.2)
        part.box((0.36, 12.44, 0.9), (side * 5.15, 6, 0.45), "sea-blue")
        part.beam((side * 5.6, 6, 4.3), (side * 3.2, 6, 4.7), (12.8, 0.12), "turquoise")
        opening(part, side * 4.3, 2.4, -0.2, 0.7, 1.6, "signal-yellow")
        for y in (2, 6, 10):
            with part.within((0, y, 0), (0, 0, side * 90)):
                opening(part, 0, 2.5, -5.3, 1.2, 1.6, "signal-yellow")
        for y in (7.5, 10.5):
            with part.within((side * 2.4, y, 0), (0, 0, side * 90)):
                slab(part, 2.1)
    part.box((10, 1.8, 0.26), (0, 7.5, 2.87), "whitewash", tint=1.15)  # the boots of the fallen reach 0.2 into it
    railing(part, [(i * 2 - 5, 6.65, 3) for i in range(6)], "signal-yellow", 0.7, 0.02)
    for i in range(8):
        for j in range(15):
            mark(part, (i - 3.5) * 0.8, 0.4 + j * 0.8, 0.8, 0.8, ("river", "quay-stone")[(i + j) % 2], tint=0.6)
    model.save()


def slipway(name):
    """The cradle for a boat whose middle is 2.3 m up: 9 m along x, with props and a ladder."""
    model, part = scenery(name, 0)
    for y in SIDES:
        part.box((10, 0.2, 0.16), (0, y, 0.08), "rail-rust")
    for x in (-4, -1.5, 1, 3.2):
        part.box((0.4, 3.4, 0.3), (x, 0, 0.3), "timber")
        for side in SIDES:
            part.beam((x, side * 2.5, 0), (x, side * 1.45, 1.4), (0.14, 0.14), "wood")
    for x in (-0.3, 0.2):
        part.rod((x, -2.6, 0), (x, -1.85, 2.3), 0.03, "signal-yellow", 4)
    for i in range(1, 7):
        part.rod((-0.3, -2.6 + i * 0.107, i * 0.33), (0.2, -2.6 + i * 0.107, i * 0.33), 0.022, "signal-yellow", 4)
    model.save()


def hut(name):
    """3 x 3 m and 3.2 m high, of striped boards."""
    model, part = scenery(name, 0)
    for quarter in range(4):
        with part.within(turn=(0, 0, quarter * 90)):
            for i in range(10):
                patch(part, (i - 4.5) * 0.3, 1.2, 0.3, 2.4, -1.5, ("whitewash", "turquoise")[i % 2], 1.15)
            if quarter:
                part.lathe([(0.2, -0.04), (0.28, -0.09), (0.36, -0.04)], "signal-yellow", 10, axis="y", at=(0, -1.61, 1.5), hoop=True, tint=1.2)
    part.box((0.9, 0.06, 2), (0, -1.52, 1), "signal-yellow")
    part.lathe([(2.5, 2.35), (2.5, 2.45), (0, 3.2)], "navy", 4, tint=1.2)
    model.save()


run({**{make.__name__: make for make in (gallows, counter, bunting, houses, hall, slipway, hut)}, "stall-yellow": stall, "stall-turquoise": stall})
