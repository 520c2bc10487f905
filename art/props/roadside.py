"""The roads to the rail depot, and what stands along them: `blender -b -P props/roadside.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from kit import PAINTS, Model, run
from mathutils import Vector
from railway import RAIL_TOP, SIDES, sweep
from railyard import patch, roof, stones, window

PAINTS.update({
    "asphalt": ("#80858A", 0.9, 0),
    "track-dirt": ("#C6B79C", 1.0, 0),
    "fresh-wood": ("#F0D29A", 0.9, 0),
    "fern": ("#6C9450", 1.0, 0),
})


def scenery(name, reach, **more):
    model = Model("roadside/" + name, reach=reach, plain=True, **more)
    return model, model.part(name.title().replace("-", ""))


def line(*places):
    """A smooth line with a point every metre or two, past places (x, z) of a level."""
    points = [Vector((-x, -z)) for x, z in places]
    for _ in range(3):
        points = [points[0], *(a.lerp(b, k) for a, b in zip(points, points[1:]) for k in (0.25, 0.75)), points[-1]]
    even = [points[0]]
    for a, b in zip(points, points[1:]):
        for i in range(1, 21):
            if (a.lerp(b, i / 20) - even[-1]).length >= 1.5:
                even.append(a.lerp(b, i / 20))
    return [tuple(point) for point in even]


def lane(name):
    """The two ruts on which he drives to the sidings, where they lie in that level."""
    model, part = scenery(name, 0, ground=False)
    way = line((-6, -96), (-9, -76), (-15.5, -60), (-15, -44), (-11.7, -33), (-12, -22), (-13, -4))
    for x in (-0.85, 0.85):
        sweep(part, way, [(x - 0.5, -0.01), (x - 0.24, 0.035), (x + 0.24, 0.02), (x + 0.5, -0.01)], ["track-dirt"] * 3, (0.9, 1.08))
    model.save()


def road(name):
    """The road to the crossing and beyond, 5 m wide, where it lies in that level."""
    model, part = scenery(name, 0, ground=False)
    way = line((12, -62), (6.5, -42), (-0.5, -17), (-3.5, -5), (-3.5, 12), (-3.5, 44), (-2, 60), (5, 76))
    across = [(-3.1, -0.01), (-2.5, 0.025), (-0.8, 0.03), (0.8, 0.03), (2.5, 0.025), (3.1, -0.01)]
    sweep(part, way, across, ["track-dirt", *["asphalt"] * 3, "track-dirt"], (0.96, 1.04))
    for x in (-2.25, 2.25):
        sweep(part, way, [(x - 0.06, 0.04), (x + 0.06, 0.04)], ["cream"], (0.95, 1.25))
    for i in range(0, len(way) - 1, 3):
        sweep(part, way[i:i + 2], [(-0.07, 0.04), (0.07, 0.04)], ["cream"], (1.0, 1.25))
    for i in range(2, len(way) - 1, 5):  # where it was mended
        x = part.random.choice(SIDES) * part.random.uniform(0.75, 1.5)
        sweep(part, way[i:i + 2], [(x - 0.5, 0.038), (x + 0.5, 0.038)], ["asphalt"], (0.72, 0.85))
    for (x, y), (to_x, to_y) in list(zip(way, way[1:]))[::6]:
        aside = Vector((to_y - y, x - to_x)).normalized() * 3.2
        for side in SIDES if not 15 < -y < 32 else ():
            at = Vector((x, y)) + aside * side
            part.box((0.12, 0.12, 0.9), (*at, 0.45), "cream", tint=1.2)
            part.box((0.13, 0.13, 0.16), (*at, 0.7), "coal")
    model.save()


def planking(name):
    """Where a road crosses a track that runs along y: 8 m of boards up to the rails' top, with a slope to each side."""
    model, part = scenery(name, 0.1, ground=False)
    for x in (-1.3, -1.0, -0.5, -0.17, 0.17, 0.5, 1.0, 1.3):
        for y in (-2, 2):
            part.box((0.3, 3.96, 0.16), (x, y, RAIL_TOP - 0.1), "timber", tint=part.random.uniform(0.9, 1.25))
    for side in SIDES:
        part.prism([(side * 1.47, 0), (side * 1.47, RAIL_TOP - 0.02), (side * 3.2, 0)], 8, "asphalt", axis="y", tint=0.92)
    model.save()


def gate(name):
    """The depot's: 4.6 m clear between two piers, under a board with a number. Its leaves stand open to the back."""
    model, part = scenery(name, 0.5)
    for side in SIDES:
        part.box((0.7, 0.7, 2.6), (side * 2.65, 0, 1.3), "brick", rim=0.2)
        part.box((0.85, 0.85, 0.18), (side * 2.65, 0, 2.69), "granite", bevel=0.03)
        stones(part, side * 2.65 - 0.35, side * 2.65 + 0.35, 0.2, 2.5, -0.35, "brick", (0.33, 0.16), 0.35)
        part.rod((side * 2.65, 0, 2.7), (side * 2.65, 0, 4.3), 0.06, "iron-green")
        with part.within((side * 2.3, 0.2, 0), (0, 0, 90 + side * 14)):
            for z in (0.25, 1.0, 1.9):
                part.box((2.2, 0.05, 0.07), (1.1, 0, z), "iron-green")
            for i in range(10):
                part.rod((0.05 + i * 0.235, 0, 0.15), (0.05 + i * 0.235, 0, 2.1), 0.018, "iron-green", 4)
    for z in (3.75, 4.25):
        part.box((5.4, 0.06, 0.07), (0, 0, z), "iron-green")
    for i in range(12):
        part.rod((-2.64 + i * 0.44, 0, 3.75 + 0.5 * (i % 2)), (-2.2 + i * 0.44, 0, 4.25 - 0.5 * (i % 2)), 0.02, "iron-green", 4)
    part.box((1.5, 0.06, 0.85), (0, -0.07, 4.0), "cream", bevel=0.02, tint=1.15)
    part.stencil("6-40", (0, -0.106, 4.0), 0.44, "coal")
    model.save()


def brazier(name):
    """A drum with a fire in it."""
    model, part = scenery(name, 0.3)
    part.lathe([(0.3, 0), (0.3, 0.28), (0.32, 0.3), (0.3, 0.32), (0.3, 0.58), (0.32, 0.6), (0.3, 0.62), (0.31, 0.9), (0.27, 0.9),
                (0.27, 0.76)], lambda at: "coal" if at.z > 0.62 else "iron-rust", 12)
    for i in range(9):
        with part.within(turn=(0, 0, 40 * i + 15)):
            part.disc(0.035, (0, -0.302, 0.17 + 0.28 * (i % 2)), "lamp", corners=5)
    for i in range(3):
        part.box((0.07, 0.04, 0.6), (0.1 * i - 0.1, 0.05, 0.85), "coal", turn=(18 * i - 14, 20 * i - 20, 0))
    model.save()


def log(part, x, z, radius, length, y=0.0):
    """Along y, with pale ends."""
    part.lathe([(radius, -length / 2), (radius, length / 2)], "pine-bark", 9, axis="y", at=(x, y, z), tint=part.random.uniform(0.85, 1.2))
    for turn in (0, 180):
        with part.within((x, y, z), (0, 0, turn)):
            part.disc(radius * 0.8, (0, -length / 2 - 0.006, 0), "fresh-wood", corners=9, tint=part.random.uniform(0.9, 1.25))


def log_pile(name):
    """Their ends to the front: 4 m wide, 4 m deep and 2.3 m high."""
    model, part = scenery(name, 0.5)
    for row, count in enumerate((6, 5, 4, 3)):
        for i in range(count):
            log(part, (i - (count - 1) / 2) * 0.66, 0.33 + row * 0.56, part.random.uniform(0.29, 0.35), 4, part.random.uniform(-0.2, 0.2))
    model.save()


def boards(name):
    """Cover: sawn boards on bearers, 2.1 m wide, 0.7 m deep and 1 m high."""
    model, part = scenery(name, 0.25)
    for layer in range(7):
        z = 0.1 + layer * 0.14
        for x in (-0.75, 0, 0.75):
            part.box((0.07, 0.72, 0.06), (x, 0, z - 0.07), "timber")
        for y in (-0.23, 0, 0.23):
            part.box((2.05, 0.21, 0.085), (part.random.uniform(-0.06, 0.06), y, z), "fresh-wood", tint=part.random.uniform(0.78, 1.05))
    model.save()


def sawmill(name):
    """An open shed of 7 x 5 m on a floor 1.2 m high, its gable to the front, with a log before the saw. Ramps lead up to
    the middle of both sides."""
    model, part = scenery(name, 0.9)
    part.box((7, 5, 1.1), (0, 0, 0.55), "granite", rim=0.3)
    stones(part, -3.5, 3.5, 0, 1.1, -2.5, "granite", (0.6, 0.27), 0.4)
    part.planks((7.1, 0.1, 5.1), 18, "timber", (0, 0, 1.15), (90, 0, 0))
    for side in SIDES:
        part.prism([(side * 3.5, 0), (side * 3.5, 1.2), (side * 6.3, 0)], 1.9, "timber", axis="y", at=(0, -0.9, 0))
        for y in (-2.3, 0.3, 2.3):
            part.box((0.2, 0.2, 3.1), (side * 3.2, y, 2.75), "pine-bark")
        part.beam((side * 3.2, -2.3, 3.3), (side * 2.2, -2.3, 4.25), (0.12, 0.12), "pine-bark")
    part.box((6.8, 0.2, 0.22), (0, -2.3, 4.3), "pine-bark")
    for i in range(17):
        x = (i - 8) * 0.38
        high = 1.75 * (1 - abs(x) / 3.6)
        part.box((0.36, 0.05, high), (x, -2.32, 4.4 + high / 2), "cream", tint=part.random.uniform(0.85, 1.15))
    part.disc(0.42, (0, -2.36, 5.1), "iron-green", corners=16)
    part.disc(0.08, (0, -2.37, 5.1), "cream", corners=8)
    roof(part, 7.8, 5.9, 4.2, 6.2, 5)
    part.box((5.4, 0.9, 0.7), (0, 1.4, 1.55), "iron-green", bevel=0.03)
    teeth = [((1.0, 0.86)[i % 2] * math.cos(a), (1.0, 0.86)[i % 2] * math.sin(a)) for i, a in
             ((i, math.pi * (i // 2 + 0.1 * (i % 2)) / 11) for i in range(44))]
    part.prism(teeth, 0.03, "rail", axis="y", at=(-0.6, 1.2, 2.3), tint=1.25)
    part.disc(0.16, (-0.6, 1.17, 2.3), "dark-steel", corners=8)
    with part.within((1.6, 1.4, 0), (0, 0, 90)):
        log(part, 0, 2.2, 0.3, 2.8)
    model.save()


def cottage(name):
    """The crossing keeper's: 4.6 m wide, 6 m deep and 5.6 m high, its gable to the front."""
    model, part = scenery(name, 0.9)
    part.prism([(-2.3, 0), (2.3, 0), (2.3, 3.2), (0, 5.2), (-2.3, 3.2)], 6, "cream", axis="y", tint=1.1)
    part.box((4.7, 6.1, 0.7), (0, 0, 0.35), "granite")
    stones(part, -2.3, 2.3, 0, 0.7, -3.05, "granite", (0.5, 0.23), 0.4)
    for x in (-2.24, -0.1, 2.24):
        part.box((0.14, 0.06, 2.5), (x, -3.02, 1.95), "pine-bark")
    part.box((4.6, 0.07, 0.16), (0, -3.02, 3.2), "pine-bark")
    window(part, 1.05, 1.95, 1.0, 1.0, -3.0, frame="iron-green", lit=True)
    window(part, 0, 3.95, 0.6, 0.6, -3.0, frame="iron-green")
    part.box((0.95, 0.14, 2.1), (-1.15, -3.04, 1.15), "iron-green", bevel=0.02)
    part.box((1.4, 0.6, 0.14), (-1.15, -3.3, 0.07), "granite")
    patch(part, -1.15, 2.6, 0.6, 0.36, -3.012, "coal")
    part.stencil("8", (-1.15, -3.02, 2.6), 0.26, "cream")
    for turn in (90, 270):
        with part.within(turn=(0, 0, turn)):
            part.box((6, 0.06, 0.16), (0, -2.32, 3.05), "pine-bark")
            for x in (-1.4, 1.4):
                window(part, x, 1.95, 1.0, 1.0, -2.3, frame="iron-green", lit=x > 0)
    roof(part, 5.5, 6.8, 2.85, 5.25, 5)
    part.box((0.55, 0.55, 1.7), (0.9, 0.8, 5.1), "brick")
    model.save()


def sign(name):
    """Beware of trains."""
    model, part = scenery(name, 0)
    part.rod((0, 0, 0), (0, 0, 2.9), 0.04, "steel")
    part.box((0.8, 0.03, 0.8), (0, -0.06, 2.6), "amber", turn=(0, 45, 0), tint=1.2)
    for lean in (-45, 45):
        part.box((0.62, 0.01, 0.1), (0, -0.082 - lean / 20000, 2.6), "coal", turn=(0, lean, 0))
    model.save()


def ferns(name):
    """Three of them round a stump, on 2 x 2 m."""
    model, part = scenery(name, 0.25)
    part.lathe([(0.36, 0), (0.26, 0.14), (0.24, 0.42)], lambda at: "fresh-wood" if at.z > 0.41 else "pine-bark", 8)
    for x, y, size in ((-0.7, -0.3, 1), (0.6, 0.4, 0.85), (0.35, -0.7, 0.65)):
        for i in range(8):
            with part.within((x, y, 0), (0, 0, 45 * i + part.random.uniform(-14, 14)), size * part.random.uniform(0.8, 1.15)):
                part.sheet([[(-w, out, z), (w, out, z)] for out, z, w in ((0, 0, 0.02), (0.25, 0.48, 0.12), (0.58, 0.62, 0.1), (0.9, 0.46, 0.005))],
                           "fern", 0.004, tint=part.random.uniform(0.8, 1.2))
    model.save()


run({make.__name__.replace("_", "-"): make for make in (lane, road, planking, gate, brazier, log_pile, boards, sawmill, cottage, sign, ferns)})
