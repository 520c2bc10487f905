"""What a soldier takes cover behind, and what lies about: `blender -b -P props/cover.py -- [NAME ...]`."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run


def crate(name, width=1.0, depth=1.0, height=1.0, boards=4, batten=0.085, wear=0.0):
    """An ammunition crate: boards in a frame, a stripe in the colour of what it holds. With `wear` 1 no board is whole."""
    model = Model(name)
    part = model.part("Crate")
    foot, lid = 0.05, 0.03
    x, y = width / 2, depth / 2
    middle, tall = (foot + height) / 2, height - foot
    hollow = 0.2 if wear else 0.07
    part.box((width - hollow, depth - hollow, tall - 0.04), (0, 0, middle), "wood", tint=0.22 if wear else 0.5)
    for turn, across, away in ((0, width, y), (90, depth, x), (180, width, y), (270, depth, x)):
        with part.within(turn=(0, 0, turn)):
            if wear:
                with part.within(at=(0, -away + 0.03, middle)):
                    shot_boards(part, across - 0.06, tall - 0.05, boards, wear, turn // 90)
            else:
                part.planks((tall - 0.05, 0.02, across - 0.06), boards, "wood", (0, -away + 0.03, middle), (0, 90, 0))
            for z in (foot + batten / 2, height - batten / 2 - lid):
                part.box((across, 0.03, batten), (0, -away + 0.012, z), "wood-grey", bevel=0.008)
            for side in (-1, 1):
                part.box((batten, 0.03, tall - lid), (side * (across / 2 - batten / 2), -away + 0.006, middle - lid / 2),
                         "wood-grey", bevel=0.008, tint=0.95)
    with part.within(at=(0, 0, 0.03 * wear), turn=(2 * wear, 3 * wear, 6 * wear)):  # the lid works loose
        part.planks((width, lid, depth), boards + 1, "wood", (0, 0, height - lid / 2), (90, 0, 0))
        for side in (-1, 1):
            part.box((0.07, depth + 0.012, 0.012), (side * x * 0.6, 0, height + 0.003), "olive")
    for side in (-1, 1):
        part.box((0.09, depth - 0.1, foot), (side * (x - 0.12), 0, foot / 2), "wood-grey", tint=0.8)
    model.save()


def shot_boards(part, length, height, count, wear, first):
    """A side of lying boards round the origin. Some are shot in two: their halves end in splinters and hang down."""
    half = height / count / 2 - 0.006
    for i in range(count):
        z, tint = (i - (count - 1) / 2) * height / count, part.random.uniform(0.82, 1.12)
        if (i + first * 3 + 2) % count >= wear * count:
            part.box((length, 0.02, 2 * half), (0, 0, z), "wood", tint=tint)
            continue
        split = part.random.uniform(-0.15, 0.15)
        for side in (-1, 1):
            reach = length / 2 - side * split - 0.05 - 0.08 * wear
            teeth = [(-side * (reach - part.random.uniform(0.05, 0.16) * (k % 2)), half * (k / 3 - 1)) for k in range(7)]
            part.prism([(0, -half), *teeth, (0, half)], 0.02, "wood", axis="y", at=(side * length / 2, 0, z),
                       turn=(0, -side * part.random.uniform(0, 12) * wear, 0), tint=tint * 1.08)


def board(name):
    """What a crate falls apart into: 0.9 m along x, on its edge, round its centre."""
    model = Model(name, reach=0, ground=False)
    ends = [(-0.45, -0.11), (0.41, -0.11), (0.45, -0.06), (0.37, -0.02), (0.44, 0.04), (0.35, 0.11), (-0.45, 0.11)]
    part = model.part("Board")
    part.prism(ends, 0.022, "wood", axis="y")
    part.box((0.08, 0.036, 0.225), (-0.405, 0, 0), "wood-grey", bevel=0.006)
    model.save()


def crate_small(name):
    crate(name, 0.62, 0.42, 0.38, boards=2, batten=0.055)


def barrier(name):
    """A road barrier of concrete, 2 m long and 1 m high, with its warning stripes half worn off."""
    model = Model(name, plain=True)
    part = model.part("Barrier")
    outline = [(-0.30, 0), (0.30, 0), (0.30, 0.10), (0.17, 0.34), (0.11, 1.0), (-0.11, 1.0), (-0.17, 0.34), (-0.30, 0.10)]
    part.prism(outline, 2.0, "concrete", bevel=0.022, rim=0.2)
    low, high, stripe = 0.60, 0.84, 0.19
    for side in (-1, 1):
        with part.within(turn=(0, 0, 90 + 90 * side)):
            for i in range(9):
                x = -0.95 + i * stripe
                corners = [(x, low), (x + stripe, low), (x + stripe * 1.9, high), (x + stripe * 0.9, high)]
                points = [(a, -0.173 + (b - 0.34) * 0.0909, b) for a, b in corners]
                part.solid(points, [(0, 1, 2, 3)], "amber" if i % 2 == 0 else "rubber", bare=True,
                           tint=part.random.uniform(0.85, 1.1))
        part.box((0.26, 0.62, 0.07), (side * 0.55, 0, 0.05), "concrete", tint=0.3)
    for x in (-0.5, 0.5):
        part.rod((x, -0.04, 1.0), (x, -0.04, 1.05), 0.012, "rust", sides=5)
        part.rod((x, 0.04, 1.0), (x, 0.04, 1.05), 0.012, "rust", sides=5)
        part.rod((x, -0.052, 1.05), (x, 0.052, 1.05), 0.012, "rust", sides=5)
    model.save()


def bullet_marks(part, count, low, high):
    """Splintered holes on a face that looks along -y, between two corners (x, y, z)."""
    for _ in range(count):
        x, y, z = (part.random.uniform(a, b) for a, b in zip(low, high))
        part.disc(0.030, (x, y - 0.004, z), "khaki", 0.013, 6, 0.3, tint=1.1)
        part.disc(0.013, (x, y - 0.004, z), "rubber", 0, 6, tint=0.4)


def wall_cover(name):
    """A training wall of boards on a timber frame, 1.6 m wide and 2.4 m high, shot at for years."""
    model = Model(name, plain=True)
    part = model.part("Wall")
    half = 0.055
    for side, number in ((-1, "04"), (1, "07")):
        with part.within(turn=(0, 0, 90 + 90 * side)):
            for middle, tall, paint in ((0.46, 0.72, "teal"), (1.57, 1.46, "wood")):
                part.planks((tall, 0.04, 1.50), 3 if paint == "teal" else 6, paint, (0, -half + 0.02, middle), (0, 90, 0),
                            uneven=0.006, rim=0.12)
            part.stencil(number, (0, -half - 0.004, 1.72), 0.46)
            bullet_marks(part, 11, (-0.6, -half, 0.9), (0.6, -half, 2.2))
    for x in (-0.775, 0.775):
        part.box((0.085, half * 2 + 0.05, 2.3), (x, 0, 1.18), "wood-grey", bevel=0.01, rim=0.12)
    part.box((1.50, 0.05, 2.2), (0, 0, 1.2), "wood", tint=0.5)
    part.box((1.64, 0.17, 0.07), (0, 0, 2.365), "wood-grey", bevel=0.012, rim=0.1)
    part.box((1.68, 0.24, 0.09), (0, 0, 0.045), "wood-grey", bevel=0.012, rim=0.1)
    for x in (-0.6, 0.6):  # struts keep it upright
        for side in (-1, 1):
            part.beam((x, side * 0.27, 0.03), (x, side * 0.07, 0.5), (0.05, 0.06), "wood-grey", tint=0.9)
    model.save()


def sandbags(name):
    """A breastwork, 2 m wide and 1 m high: two bags deep at its foot, one at its top."""
    model = Model(name, reach=0.3, plain=True)
    part = model.part("Sandbags")
    chance = part.random
    layer, length = 0.2, 0.5
    for row in range(5):
        for deep in ((-0.16, 0.17) if row < 2 else (0,)):
            count = 4 if row % 2 == 0 else 3
            ends = [] if row % 2 == 0 else [-0.875, 0.875]
            places = [((i - (count - 1) / 2) * length, length) for i in range(count)] + [(x, length / 2) for x in ends]
            for x, long in places:
                half = long / 2 + 0.012
                slump = chance.uniform(-0.012, 0.012)
                with part.within((x, deep + chance.uniform(-0.02, 0.02), (row + 0.5) * layer),
                                 (chance.uniform(-4, 4), chance.uniform(-2, 2), chance.uniform(-4, 4))):
                    rings = [((half * at, 0, rise), wide, tall) for at, wide, tall, rise in (
                        (-1, 0.115, 0.045, -0.012), (-0.88, 0.155, 0.086, 0), (-0.4, 0.176, 0.104, slump),
                        (0.4, 0.176, 0.104, -slump), (0.88, 0.155, 0.086, 0), (1, 0.115, 0.045, -0.012))]
                    first = len(part.faces)
                    part.loft(rings, "khaki", sides=8, power=0.62, u=(0, 1, 0), v=(0, 0, 1), rough=0.007,
                              tint=chance.uniform(0.88, 1.12))
                    # Nobody sees what it lies on, nor its ends within the next ones.
                    hidden = [first + 8 * ring + 5 for ring in (1, 2, 3)]
                    hidden += [first + 40] * (x - long / 2 > -0.99) + [first + 41] * (x + long / 2 < 0.99)
                    for face in reversed(hidden):
                        del part.faces[face]
    model.save()


def barrel(name):
    """A drum of 200 litres, its paint going to rust."""
    model = Model(name, reach=0.3, plain=True)
    part = model.part("Barrel")
    profile = [(0.285, 0), (0.29, 0.02), (0.28, 0.05), (0.28, 0.27), (0.292, 0.29), (0.28, 0.31), (0.28, 0.56), (0.292, 0.58),
               (0.28, 0.60), (0.28, 0.84), (0.29, 0.86), (0.29, 0.885)]
    rusty = lambda centre: "rust" if centre.z < 0.06 or centre.z > 0.845 else "teal"
    part.lathe(profile, rusty, 14)
    part.lathe([(0.268, 0.86), (0.268, 0.8705)], "rust", 14, tint=0.7)
    part.lathe([(0.2815, 0.36), (0.2815, 0.50)], "white", 14)
    part.lathe([(0.03, 0.87), (0.03, 0.89)], "steel", 6, at=(0.15, 0.08, 0))
    part.lathe([(0.018, 0.87), (0.018, 0.885)], "steel", 6, at=(-0.17, -0.04, 0))
    model.save()


def tyres(name):
    """Five old tyres, one on the other, the top one painted."""
    model = Model(name, reach=0.3, plain=True)
    part = model.part("Tyres")
    chance = part.random
    tyre = [(0.20, 0.02), (0.24, 0), (0.33, 0.005), (0.365, 0.045), (0.365, 0.155), (0.33, 0.195), (0.24, 0.20), (0.20, 0.18)]
    for i in range(5):
        at = (chance.uniform(-0.025, 0.025), chance.uniform(-0.025, 0.025), i * 0.198)
        part.lathe(tyre, "white" if i == 4 else "rubber", 14, hoop=True, at=at, turn=(0, 0, chance.uniform(0, 26)),
                   tint=1 if i == 4 else chance.uniform(0.85, 1.2))
    model.save()


def pallet(name):
    """A loading pallet, 1.2 x 0.8 m."""
    model = Model(name, reach=0.15)
    part = model.part("Pallet")
    for y in (-0.35, 0, 0.35):
        part.box((1.2, 0.1, 0.02), (0, y, 0.01), "wood-grey", tint=0.85)
        for x in (-0.53, 0, 0.53):
            part.box((0.14, 0.1, 0.08), (x, y, 0.06), "wood-grey", tint=0.9)
    part.planks((1.2, 0.022, 0.8), 7, "wood-grey", (0, 0, 0.111), (90, 0, 0), gap=0.05, uneven=0.01)
    model.save()


def plank(name):
    """A loose board, 2 m long."""
    model = Model(name, reach=0.1)
    model.part("Plank").box((2.0, 0.2, 0.04), (0, 0, 0.02), "wood", bevel=0.006)
    model.save()


def crossing(name):
    """Two decks of the assault course, 1.2 m high: a ramp leads onto the first, only a plank to the second.

    Ahead of its origin the ramp runs to 3.2 m, the first deck to 5, the gap to 7.6 and the second deck to 10.6.
    """
    model = Model(name, reach=0.6)
    part = model.part("Crossing")
    high, board = 1.2, 0.05

    def boards(long, wide):
        """Told apart by their colours: gaps this flat would flicker."""
        count = round(long / 0.22)
        for i in range(count):
            part.box((wide + part.random.uniform(-0.05, 0.05), long / count, board), (0, ((i + 0.5) / count - 0.5) * long, 0),
                     "wood", tint=part.random.uniform(0.5, 0.66) if i % 2 else part.random.uniform(0.76, 0.95))

    for near, far, wide in ((3.2, 5.0, 1.7), (7.6, 10.6, 2.6)):
        with part.within((0, -(near + far) / 2, high - board / 2)):
            boards(far - near, wide)
        x = wide / 2 - 0.12
        corners = [(-x, -near - 0.1), (x, -near - 0.1), (x, -far + 0.1), (-x, -far + 0.1)]
        for (ax, ay), (bx, by) in zip(corners, corners[1:] + corners[:1]):
            part.box((0.15, 0.15, high - board + 0.1), (ax, ay, (high - board - 0.1) / 2), "wood-grey", bevel=0.014)
            part.beam((ax, ay, high - 0.15), (bx, by, high - 0.15), (0.19, 0.19), "teal", bevel=0.012)
            part.beam((ax, ay, 0.12), (bx, by, high - 0.28), (0.05, 0.11), "wood-grey", tint=0.9)
    slope = math.degrees(math.atan2(high, 3.2))
    with part.within((0, -1.6, (high - board) / 2), (-slope, 0, 0)):
        long = math.hypot(3.2, high)
        boards(long, 1.7)
        for x in (-0.73, 0.73):
            part.box((0.12, long, 0.18), (x, 0, -0.115), "teal", bevel=0.012)
    for y in (-5.04, -7.56):  # the ledges that the plank lies on, marked for the eye
        part.box((1.1, 0.12, 0.1), (0, y, high - 0.12), "amber", bevel=0.01)
    part.box((0.44, 2.6, 0.07), (0, -6.3, high - 0.035), "wood-grey", bevel=0.01, tint=1.15)
    model.save()


run({
    "crossing": crossing,
    "crate": crate,
    "crate-small": crate_small,
    "crate-worn": lambda name: crate(name, wear=0.25),
    "crate-wrecked": lambda name: crate(name, wear=0.75),
    "board": board,
    "barrier": barrier,
    "wall-cover": wall_cover,
    "sandbags": sandbags,
    "barrel": barrel,
    "tyres": tyres,
    "pallet": pallet,
    "plank": plank,
})
