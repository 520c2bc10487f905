"""What stands on the harbour's quays: `blender -b -P props/dockside.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import run
from shipping import HIGH, LIVERIES, SIDES, container, door, far_stack, mark, patch, railing, ribs, sagging, scenery, tyre


def quay(name):
    """80 x 80 m, with walls down into the sea. Its material needs no more than the corners."""
    model, part = scenery(name, 0, plain=False)
    part.box((80, 80, 3), (0, 0, -1.5), "paving", tint=1.25)
    model.save()


def post(part):
    part.lathe([(0.3, 0), (0.3, 0.06), (0.19, 0.1), (0.17, 0.42)], "navy", 8)
    part.lathe([(0.17, 0.42), (0.3, 0.5), (0.28, 0.6), (0, 0.66)], "signal-yellow", 8, tint=1.15)


def bollard(name):
    """0.66 m high, with a coil of rope."""
    model, part = scenery(name, 0.3)
    post(part)
    for i in range(3):
        part.lathe([(0.19, 0), (0.23, 0.04), (0.27, 0), (0.23, -0.04)], "rope", 8, at=(0, 0, 0.14 + i * 0.08), hoop=True)
        part.lathe([(0.3, 0), (0.34, 0.04), (0.38, 0), (0.34, -0.04)], "rope", 10, at=(0.75 + i * 0.03, 0.1, 0.04 + i * 0.07), hoop=True)
    model.save()


def quay_edge(name):
    """20 m of kerb along x, with bollards and fenders; the water is ahead."""
    model, part = scenery(name, 0)
    for i in range(20):
        part.box((1, 0.4, 0.18), (i - 9.5, 0.14, 0.07), ("signal-yellow", "navy")[i % 2], tint=1.1)
    mark(part, 0, 1.7, 20, 0.14, "signal-yellow", tint=1.15)
    for x in (-7.5, -2.5, 2.5, 7.5):
        tyre(part, (x + 1.2, -0.16, -0.7), 0.5)
        part.box((0.3, 0.24, 2.2), (x - 1.2, -0.12, -1.1), "timber")
        with part.within((x, 0.85, 0)):
            post(part)
    model.save()


def bay(name):
    """Paint on the ground: a lane 4.4 m wide and 14 m along y, with an arrow and a number."""
    model, part = scenery(name, 0)
    for side in SIDES:
        mark(part, side * 2.2, 0, 0.14, 14, "signal-yellow", tint=1.15)
    for y in (-6, -3, 0):
        mark(part, 0, y, 0.12, 1.5, "whitewash", tint=1.25)
    part.solid([(-0.5, 2.6, 0.006), (0, 1.4, 0.006), (0.5, 2.6, 0.006)], [(0, 1, 2)], "whitewash", bare=True, tint=1.25)
    mark(part, 0, 3.3, 0.3, 1.4, "whitewash", tint=1.25)
    part.stencil("14", (0, 5.4, 0.006), 1.2, "signal-yellow", turn=(-90, 0, 180), tint=1.15)
    model.save()


def one_container(name):
    model, part = scenery(name, 0)
    container(part, dict(zip(("white", "turquoise", "yellow", "blue"), LIVERIES))[name.split("-")[1]])
    model.save()


def container_open(name):
    """Yellow and hollow; its leaves are models of their own."""
    model, part = scenery(name, 0)
    container(part, "signal-yellow", doors=False)
    model.save()


def container_leaf(name):
    model, part = scenery(name, 0)
    door(part, 1, "signal-yellow")
    model.save()


def stack(name):
    """Three abreast, along y: three, two and three high; or, the low one, one, two and one."""
    model, part = scenery(name, 0)
    for i, pile in enumerate(((1, 0, 2), (3, 2), (0, 1, 3)) if name == "stack" else ((2,), (0, 1), (3,))):
        for k, livery in enumerate(pile):
            with part.within(((i - 1) * 2.56, part.random.uniform(-0.08, 0.08), k * HIGH), (0, 0, 180 * ((i + k) % 3 == 2))):
                container(part, LIVERIES[livery])
    model.save()


def stack_far(name):
    """13 x 19 m and up to four high."""
    model, part = scenery(name, 0)
    far_stack(part, 5, 3, 4)
    model.save()


def wheel(part, x, y, radius, wide=0.12):
    part.lathe([(radius * 0.8, -wide), (radius, -wide * 0.6), (radius, wide * 0.6), (radius * 0.8, wide)], "rubber", 10, axis="x", at=(x, y, radius))
    part.lathe([(radius * 0.52, -wide - 0.01), (radius * 0.52, wide + 0.01)], "rail", 8, axis="x", at=(x, y, radius))


def pallet(part, wide=1.2, deep=1.0):
    for x in (-wide / 2 + 0.05, 0, wide / 2 - 0.05):
        part.box((0.1, deep, 0.1), (x, 0, 0.05), "wood", tint=0.8)
    part.box((wide, deep, 0.035), (0, 0, 0.12), "wood")


def forklift(name):
    """1.3 m wide, 3.4 m long with its load, 2.6 m high."""
    model, part = scenery(name, 0.5)
    part.prism([(-0.6, 0.25), (1.3, 0.25), (1.4, 0.6), (1.3, 1.2), (0.55, 1.2), (0.45, 0.8), (-0.3, 0.7), (-0.6, 1.05)], 1.1, "signal-yellow", bevel=0.04, tint=1.15)
    part.box((0.5, 0.5, 0.12), (0, 0.25, 0.92), "rubber")
    part.box((0.5, 0.1, 0.55), (0, 0.5, 1.25), "rubber")
    part.rod((0, -0.5, 1), (0, -0.25, 1.35), 0.03, "rubber")
    part.lathe([(0.18, 0), (0.18, 0.03)], "rubber", 8, at=(0, -0.25, 1.35), turn=(-35, 0, 0))
    part.box((1.1, 1.2, 0.06), (0, 0.15, 2.15), "navy")
    part.lathe([(0.07, 2.18), (0.06, 2.34)], "amber", 6, at=(0.35, 0.6, 0))
    part.lathe([(0, -0.45), (0.17, -0.36), (0.17, 0.36), (0, 0.45)], "whitewash", 8, axis="x", at=(0, 1.02, 1.38))
    for side in SIDES:
        wheel(part, side * 0.55, -0.3, 0.36)
        wheel(part, side * 0.53, 0.95, 0.28)
        part.beam((side * 0.5, -0.55, 1), (side * 0.5, -0.4, 2.15), (0.06, 0.06), "navy")
        part.beam((side * 0.5, 0.75, 1.2), (side * 0.5, 0.7, 2.15), (0.06, 0.06), "navy")
        part.box((0.1, 0.14, 2.5), (side * 0.33, -0.78, 1.35), "dark-steel")
        part.box((0.1, 1.1, 0.05), (side * 0.28, -1.4, 0.45), "dark-steel")
    for z in (0.6, 1.2, 2.55):
        part.box((0.8, 0.1, 0.1), (0, -0.84, z), "dark-steel")
    with part.within((0, -1.45, 0.4)):
        pallet(part)
        part.box((1.05, 0.9, 0.75), (0, 0, 0.52), "wood", bevel=0.02, tint=1.15)
        for x in (-0.3, 0.3):
            part.box((0.05, 0.92, 0.77), (x, 0, 0.52), "navy")
    model.save()


def car(name):
    """1.75 m wide, 4.1 m long and 1.45 m high; its bonnet is 0.95 m high. The crushed one is yellow."""
    paint = {"white": "whitewash", "turquoise": "turquoise", "yellow": "signal-yellow", "crushed": "signal-yellow"}[name.split("-")[1]]
    model, part = scenery(name, 0.4)
    part.prism([(-2, 0.28), (2, 0.28), (2.03, 0.85), (1.9, 0.95), (-0.95, 0.95), (-1.9, 0.82), (-2.04, 0.66)], 1.72, paint, bevel=0.05, tint=1.15)
    low, top = [(-0.8, -0.95), (0.8, -0.95), (0.8, 1.6), (-0.8, 1.6)], [(-0.66, -0.35), (0.66, -0.35), (0.66, 1.1), (-0.66, 1.1)]
    part.solid([(*p, 0.94) for p in low] + [(*p, 1.4) for p in top], [(0, 1, 2, 3), (4, 5, 6, 7)] + [(i, (i + 1) % 4, 4 + (i + 1) % 4, 4 + i) for i in range(4)],
               "glass", tint=1.25)
    part.box((1.4, 1.55, 0.06), (0, 0.38, 1.42), paint, bevel=0.02, tint=1.15)
    for a, b in (*zip(low, top), *(((s * 0.8, 0.35), (s * 0.66, 0.4)) for s in SIDES)):
        part.beam((*a, 0.94), (*b, 1.41), (0.08, 0.08), paint, tint=1.15)
    part.box((0.7, 0.04, 0.14), (0, -2.04, 0.62), "rubber")
    for side in SIDES:
        part.box((1.76, 0.14, 0.16), (0, side * 2.02, 0.4), "dark-steel", bevel=0.03)
        part.box((0.3, 0.06, 0.14), (side * 0.6, -2.02, 0.66), "whitewash", tint=1.25)
        part.box((0.3, 0.06, 0.12), (side * 0.6, 2.02, 0.74), "amber")
        part.box((0.14, 0.06, 0.1), (side * 0.93, -0.7, 1.02), paint)
        for y in (-1.25, 1.25):
            wheel(part, side * 0.78, y, 0.33)
    if name == "car-crushed":
        for i in range(11):  # the windscreen's cracks
            angle, reach = i * 0.571, part.random.uniform(0.25, 0.6)
            ends = [(0.2 + r * math.cos(angle), -0.67 + r * 0.5 * math.sin(angle), 1.18 + r * 0.39 * math.sin(angle)) for r in (0.04, reach)]
            part.rod(*ends, 0.012, "whitewash", 3, tint=1.25)
        part.shift(lambda p: (p.x, p.y, p.z - (0.3 + 0.14 * p.x) * min(1, max(0, p.z - 0.94) / 0.4) - 0.16 * (0.8 < p.z < 0.96 and p.y < -0.9) * (p.x > 0)))
    model.save()


def fish_box(part, at, paint, full=False):
    with part.within(at, (0, 0, part.random.uniform(-3, 3))):
        part.box((0.62, 0.56, 0.2), (0, 0, 0.1), paint, tint=1.05)
        part.box((0.67, 0.61, 0.05), (0, 0, 0.225), paint, tint=1.2)
        for turn in (0, 180):
            with part.within(turn=(0, 0, turn)):
                patch(part, 0, 0.13, 0.2, 0.05, -0.284, "navy", 0.6)
        if full:
            mark(part, 0, 0, 0.58, 0.52, "whitewash", z=0.254, tint=1.25)
            for x in (-0.18, 0, 0.18):
                part.lathe([(0, -0.24), (0.055, -0.1), (0.015, 0.16), (0.06, 0.25)], "wagon-slate", 4, axis="y", at=(x, 0, 0.27))


def fish_boxes(name):
    """Cover: 2 m wide and 1 m high."""
    model, part = scenery(name, 0.3)
    for i in range(3):
        for k in range(4):
            fish_box(part, ((i - 1) * 0.68, 0, k * 0.245), part.random.choice(("whitewash", "whitewash", "turquoise", "sea-blue", "signal-yellow")), k == 3)
    model.save()


def block(name):
    """Cover: 2.1 m wide and 1 m high, of concrete with a striped band."""
    model, part = scenery(name, 0.4)
    part.prism([(-0.33, 0), (0.33, 0), (0.33, 0.2), (0.18, 0.45), (0.18, 1), (-0.18, 1), (-0.18, 0.45), (-0.33, 0.2)], 2.1, "quay-stone", bevel=0.025, tint=1.1)
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            for i in range(8):
                x = i * 0.225 - 1
                part.solid([(x, -0.185, 0.58), (x + 0.225, -0.185, 0.58), (x + 0.425, -0.185, 0.88), (x + 0.2, -0.185, 0.88)], [(0, 1, 2, 3)],
                           ("signal-yellow", "navy")[i % 2], bare=True, tint=1.15)
            for x in (-0.55, 0.55):
                patch(part, x, 0.06, 0.3, 0.12, -0.335, "rubber")
    model.save()


def cargo(name):
    """Cover: 2.1 m wide and 1 m high; a crate and sacks on pallets."""
    model, part = scenery(name, 0.4)
    with part.within((-0.54, 0, 0)):
        pallet(part, 1.02, 0.72)
        part.box((0.92, 0.6, 0.84), (0, 0, 0.56), "wood", tint=0.7)
        for side in SIDES:
            part.planks((0.96, 0.03, 0.86), 5, "wood", at=(0, side * 0.31, 0.57))
            part.box((0.05, 0.68, 0.88), (side * 0.28, 0, 0.57), "turquoise")
        part.box((0.98, 0.66, 0.03), (0, 0, 0.98), "wood", tint=1.2)
    with part.within((0.54, 0, 0)):
        pallet(part, 1.02, 0.72)
        for k in range(4):
            for side in SIDES:
                part.box((0.49, 0.66, 0.22), (side * 0.25, 0, 0.245 + k * 0.213), "whitewash", bevel=0.06, rough=0.012,
                         tint=part.random.uniform(0.85, 1), turn=(0, 0, part.random.uniform(-4, 4)))
    model.save()


def nets(name):
    """3.2 m along x and 2.4 m high: a net that dries on poles, and a heap with floats before it."""
    model, part = scenery(name, 0)
    for side in SIDES:
        part.rod((side * 1.6, 0, 0), (side * 1.6, 0, 2.4), 0.05, "timber")
    top = sagging(part, (-1.6, 0, 2.3), (1.6, 0, 2.3), 0.25, 0.02, "rope", 14)
    for i, at in enumerate(top):
        for side in SIDES:
            reach = min(7, i if side < 0 else 14 - i)
            if reach:
                part.rod(at, top[i + side * reach] - type(at)((0, 0.03 * reach, 0.25 * reach)), 0.011, "turquoise", 3, tint=0.6)
        if i % 2:
            part.clump((0.07, 0.06, 0.06), at, "signal-yellow", tint=1.2)
    for side in SIDES:
        for k in range(1, 7):
            part.rod((side * 1.6, -0.03 * k, 2.3 - 0.25 * k), (side * (1.6 - (7 - k) * 0.229), -0.21, 0.45), 0.011, "turquoise", 3, tint=0.6)
    for x, size, paint in ((-0.8, 0.8, "turquoise"), (0.3, 0.9, "weed"), (1.1, 0.55, "turquoise")):
        part.clump((size, 0.5, size * 0.55), (x, -0.3, 0.1), paint, 2, rough=0.05, tint=0.8)
        for i in range(4):
            part.clump((0.08, 0.08, 0.08), (x + size * 0.7 * math.cos(i * 1.7), -0.3 + 0.36 * math.sin(i * 1.7), 0.12 + size * 0.4), "signal-yellow", tint=1.2)
    model.save()


def warehouse(name):
    """16 m wide, 12 m deep and 8 m high, shut; an awning over its two gates."""
    model, part = scenery(name, 0)
    part.prism([(-8, 0), (8, 0), (8, 6), (0, 8), (-8, 6)], 12, "whitewash", axis="y", tint=1.15)
    part.box((16.1, 12.1, 0.9), (0, 0, 0.45), "turquoise", tint=0.9)
    for side in SIDES:
        for i in range(10):
            part.prism([(side * 8.5, 5.85), (side * 8.5, 6.05), (0, 8.2), (0, 8)], 1.28, "turquoise", axis="y", at=(0, (i - 4.5) * 1.28, 0), tint=0.9 + 0.14 * (i % 2))
        with part.within(turn=(0, 0, side * 90)):
            for i in range(5):
                part.box((1.6, 0.08, 1.1), ((i - 2) * 2.3, -8, 4.4), "navy")
                for x in (-0.38, 0.38):
                    patch(part, (i - 2) * 2.3 + x, 4.4, 0.68, 0.94, -8.05, "river", 0.9)
        with part.within(turn=(0, 0, 90 + side * 90)):
            for x in (-3.8, 3.8):
                part.box((4.3, 0.14, 3.9), (x, -6.02, 1.95), "navy")
                with part.within((x, 0, 0)):
                    ribs(part, 3.9, 0.05, 3.7, -6.16, "signal-yellow")
            part.box((1, 0.14, 2.1), (0, -6.02, 1.05), "navy")
            part.disc(0.95, (0, -6.02, 6.1), "navy")
            part.stencil("12", (0, -6.04, 6.1), 0.9, "whitewash", tint=1.25)
    for i in range(20):
        part.box((0.7, 1.8, 0.06), ((i - 9.5) * 0.7, -6.85, 4.3), ("turquoise", "whitewash")[i % 2], turn=(14, 0, 0), tint=1.15)
    model.save()


def mast(name):
    """A floodlight, 11 m high."""
    model, part = scenery(name, 0)
    part.lathe([(0.35, 0), (0.35, 0.9)], "signal-yellow", 8)
    part.rod((0, 0, 0.9), (0, 0, 11), 0.14, "whitewash", 6, tip=0.07)
    part.box((2.2, 0.1, 0.1), (0, 0, 10.6), "whitewash")
    for x in (-0.9, -0.3, 0.3, 0.9):
        part.box((0.45, 0.3, 0.4), (x, -0.1, 10.9), "navy", turn=(20, 0, 0))
    model.save()


def dock(name):
    """A platform of 6 x 3.4 m, 1.2 m high. Slopes come down along its back, to x = -6 and 6."""
    model, part = scenery(name, 0.6)
    part.box((6, 3.4, 1.2), (0, 0, 0.6), "quay-stone", rim=0.3, tint=1.1)
    for side in SIDES:
        part.prism([(side * 3, 0), (side * 6, 0), (side * 3, 1.2)], 1.7, "quay-stone", axis="y", at=(0, 0.85, 0), tint=1.1)
    for i in range(12):
        patch(part, (i - 5.5) * 0.5, 1.1, 0.5, 0.2, -1.706, ("signal-yellow", "navy")[i % 2], 1.15)
    for x in (-2.2, 0, 2.2):
        tyre(part, (x, -1.8, 0.55), 0.36)
    model.save()


def carrier(name):
    """A straddle carrier, 5.6 m wide, 8 m long and 8.6 m high, with a container that hangs 4 m up."""
    model, part = scenery(name, 0)
    for side in SIDES:
        x = side * 2.5
        part.box((0.6, 8, 0.7), (x, 0, 1.5), "signal-yellow", bevel=0.05, tint=1.15)
        part.box((0.6, 7, 0.6), (x, 0, 7.6), "signal-yellow", tint=1.15)
        part.box((4.4, 0.6, 0.6), (0, side * 2.6, 7.6), "signal-yellow", tint=1.15)
        for y in (-3.2, -1.1, 1.1, 3.2):
            wheel(part, x, y, 0.62, 0.26)
        for y in (-2.6, 2.6):
            part.box((0.5, 0.55, 5.5), (x, y, 4.6), "signal-yellow", tint=1.15)
            part.beam((x, y, 6.2), (side * 1.5, y, 7.4), (0.25, 0.25), "signal-yellow")
            part.rod((side * 0.9, y, 7.4), (side * 0.9, y, 6.7), 0.04, "dark-steel", 4)
            for z in (2.1, 2.7, 3.3):
                part.box((0.52, 0.57, 0.3), (x, y, z), "navy")
        railing(part, [(i * 1.25 - 2.5, side * 2.85, 7.9) for i in range(5)], "whitewash", 0.7)
    part.box((2.3, 6, 0.2), (0, 0, 6.7), "navy")
    part.box((1.4, 1.4, 1.5), (-2.1, -3.7, 6.9), "whitewash", bevel=0.06, tint=1.2)
    part.box((1.44, 1.1, 0.7), (-2.1, -3.88, 7.05), "glass")
    with part.within((0, 0, 4)):
        container(part, "turquoise")
    model.save()


def crane_deck(name):
    """The floor between a crane's portal beams, 13.3 m up: 14 m along x, and from y = -9.5 to -1."""
    model, part = scenery(name, 0)
    for i in range(14):
        part.box((0.97, 8.5, 0.08), (i - 6.5, -5.25, 13.26), "wagon-slate", tint=part.random.uniform(0.5, 0.6))
        mark(part, i - 6.5, -9.35, 0.97, 0.3, ("signal-yellow", "navy")[i % 2], z=13.306)
    railing(part, [(i * 2 - 7, -1.05, 13.3) for i in range(8)])
    model.save()


run({**{make.__name__.replace("_", "-"): make for make in (quay, quay_edge, bollard, bay, container_open, container_leaf, stack, stack_far,
                                                          forklift, fish_boxes, block, cargo, nets, warehouse, mast, dock, carrier, crane_deck)},
     "stack-low": stack, **{"container-" + colour: one_container for colour in ("white", "turquoise", "yellow", "blue")},
     **{"car-" + colour: car for colour in ("white", "turquoise", "yellow", "crushed")}})
