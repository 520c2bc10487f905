"""The harbour's customs: `blender -b -P props/customs.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
import bpy
from kit import MODELS, Model, run
from mathutils import Vector
from shipping import SIDES, TURN, mark, patch, railing, scenery

# Strokes in a box of 2 x 4.
LETTERS = {"C": [(2, 4), (0, 4), (0, 0), (2, 0)], "U": [(0, 4), (0, 0), (2, 0), (2, 4)], "S": [(2, 4), (0, 4), (0, 2), (2, 2), (2, 0), (0, 0)],
           "T": [(0, 4), (2, 4), (1, 4), (1, 0)], "O": [(0, 0), (0, 4), (2, 4), (2, 0), (0, 0)], "M": [(0, 0), (0, 4), (1, 2), (2, 4), (2, 0)]}


def sign(part, at, high, paint, letters="CUSTOMS"):
    """The word, 6 times as wide as it is high, or what is left of it."""
    with part.within(at, scale=high / 4):
        for i, letter in enumerate(letters, "CUSTOMS".index(letters)):
            points = [Vector((x + i * 3.5 - 11.5, 0, z - 2)) for x, z in LETTERS[letter]]
            for a, b in zip(points, points[1:]):
                over = (b - a).normalized() * 0.3
                part.rod(a - over, b + over, 0.46, paint, 4, tint=1.25)


def palm(name):
    """6.5 m high; it leans a little towards +x."""
    model, part = scenery(name, 0)
    part.lathe([(0.6, 0), (0.6, 0.25)], "whitewash", 8, tint=1.15)
    trunk = [Vector((0.5 * (i / 8) ** 2, 0, i * 0.7)) for i in range(9)]
    for i, (a, b) in enumerate(zip(trunk, trunk[1:])):
        part.rod(a, b, 0.15 - i * 0.005, "timber", 6, tip=0.2 - i * 0.006, tint=1.05 + 0.15 * (i % 2))
    for i in range(15):
        rise = (1.9, 1.1, 0.3)[i % 3]
        with part.within(trunk[-1], (0, 0, i * 24)):
            part.sheet([[(2.3 * t, side * half, rise * t * 1.5 - 1.7 * t * t - abs(side) * half * 0.6) for side in (-1, 0, 1)]
                        for t, half in ((0, 0.04), (0.25, 0.26), (0.5, 0.32), (0.75, 0.24), (1, 0.02))], ("maquis", "bottle")[i % 2], tint=1.1)
    model.save()


def road(name):
    """6 m wide and 40 m along y, with a zebra crossing 4 m from its front end."""
    model, part = scenery(name, 0)
    mark(part, 0, 20, 6, 40, "wagon-slate", z=0.008, tint=0.8)
    for side in SIDES:
        mark(part, side * 2.8, 20, 0.12, 40, "signal-yellow", z=0.016, tint=1.15)
    for i in range(6):
        mark(part, (i - 2.5) * 0.9, 7, 0.45, 2.2, "whitewash", z=0.016, tint=1.2)
    for i in range(9):
        mark(part, 0, 11 + i * 3.4, 0.14, 1.7, "whitewash", z=0.016, tint=1.2)
    model.save()


def car_rack(name):
    """A trailer of two decks for cars, 9 m along x; the decks are 0.7 and 2.6 m up."""
    model, part = scenery(name, 0)
    for z in (0.7, 2.6):
        part.box((9, 2.2, 0.14), (0, 0, z - 0.07), "sea-blue", tint=1.1)
    for y in (-1.08, 1.08):
        for i in range(4):
            part.box((0.14, 0.1, 1.9), (i * 2.95 - 4.43, y, 1.6), "sea-blue", tint=1.1)
        for x in (-1, 1):
            part.beam((x * 4.4, y, 0.7), (x * 1.5, y, 2.5), (0.07, 0.07), "whitewash")
        railing(part, [(i * 1.5 - 4.5, y, 2.6) for i in range(7)], "whitewash", 0.5, 0.018)
    for x in (-3.5, -2.7, 2.7, 3.5):
        part.lathe([(0.32, -1.14), (0.32, 1.14)], "rubber", 10, axis="y", at=(x, 0, 0.32))
        part.disc(0.15, (x, -1.145, 0.32), "whitewash", corners=8)
    model.save()


def arch(name):
    """The old gate, 5.2 m wide and 6 m high, with 8 m of wall to each side and the clip of its fall, after which the left pier stands."""
    model = Model("harbour/" + name, reach=0, plain=True, ground=False)

    def piece(title, at):
        part = model.part(title, at)
        part.base.translation = -Vector(at)
        return part

    def courses(part, x, first, last):
        for i in range(first, last):
            part.box((0.86 + 0.08 * (i % 2), 0.8 + 0.08 * (i % 2), 0.4), (x, 0, i * 0.4 + 0.2), ("ochre", "whitewash")[i % 2], bevel=0.025, tint=1.15)

    def ring(part, side, first, last):
        """So many of its six stones on each side, with the masonry above them."""
        for i in range(first, last):
            a, b = (k * TURN / 24 for k in (i, i + 1))
            stone = [(side * r * math.cos(q), 2.8 + (r - 0.35) * math.sin(q)) for r, q in ((1.7, a), (2.2, a), (2.2, b), (1.7, b))]
            part.prism(stone, 0.8, ("ochre", "sea-blue")[i % 2], axis="y", tint=1.15)
            part.prism([stone[1], (stone[1][0], 4.7), (stone[2][0], 4.7), stone[2]], 0.66, "whitewash", axis="y", tint=1.15)

    walls = model.part("Walls")
    for side in SIDES:
        x = side * 2.15
        courses(walls, x, 0, 3 if side > 0 else 7)
        walls.stone((0.4, 0.36, 0.3), (x, 0, 1.2 if side > 0 else 2.8), "quay-stone")
        walls.box((8, 0.5, 2.5), (side * 6.6, 0, 1.25), "whitewash", tint=1.15)
        walls.box((8, 0.7, 0.14), (side * 6.6, 0, 2.57), "tile")
        walls.box((8, 0.54, 0.6), (side * 6.6, 0, 0.3), "sea-blue")
    courses(piece("PierLow", (2.15, 0, 1.6)), 2.15, 3, 5)
    courses(piece("PierHigh", (2.15, 0, 2.4)), 2.15, 5, 7)
    for title, side, first, last in (("RightFoot", 1, 0, 2), ("RightCrown", 1, 2, 6), ("LeftCrown", -1, 2, 6), ("LeftFoot", -1, 0, 2)):
        stones = piece(title, (side * (2 if first == 0 else 0.9), 0, 3.8 if first == 0 else 4.4))
        ring(stones, side, first, last)
        if first == 0:
            stones.box((0.4, 0.66, 1.9), (side * 2.4, 0, 3.75), "whitewash", tint=1.15)

    # The sign breaks between its letters.
    for title, left, right, letters, gable in (("SignLeft", -2.6, -0.28, "CUS", [(-1.5, 5.64), (-0.2, 5.64), (-0.3, 6.05)]),
                                               ("SignMiddle", -0.28, 0.53, "TO", [(-0.2, 5.64), (0.6, 5.64), (0.45, 5.97), (0, 6.15), (-0.3, 6.05)]),
                                               ("SignRight", 0.53, 2.6, "MS", [(0.6, 5.64), (1.5, 5.64), (0.45, 5.97)])):
        top = piece(title, ((left + right) / 2, 0, 5.15))
        slant = [0 if abs(x) > 2 else 0.09 for x in (left, right)]
        top.prism([(left - slant[0], 4.75), (right - slant[1], 4.75), (right + slant[1], 5.55), (left + slant[0], 5.55)], 0.6, "navy", axis="y")
        for z in (4.73, 5.58):
            ends = left - (left < -2) * 0.15, right + (right > 2) * 0.15
            top.box((ends[1] - ends[0], 0.8, 0.12), (sum(ends) / 2, 0, z), "ochre", tint=1.2)
        top.prism(gable, 0.5, "whitewash", axis="y", tint=1.2)
        sign(top, (0, -0.3, 5.15), 0.5, "signal-yellow", letters)

    rubble = piece("Rubble", (0, 0, 0))
    for _ in range(6):
        rubble.clump((rubble.random.uniform(0.7, 1.2), rubble.random.uniform(0.5, 0.9), rubble.random.uniform(0.16, 0.34)),
                     (rubble.random.uniform(-1.4, 1.6), rubble.random.uniform(-1.7, 0.7), 0), "quay-stone", rough=0.05)
    for _ in range(90):
        x, y, size = rubble.random.gauss(0.2, 0.9), rubble.random.gauss(-1.3, 1.2), rubble.random.uniform(0.07, 0.28)
        turn = [rubble.random.uniform(-40, 40) for _ in range(3)]
        rubble.box((size * 1.7, size * 1.2, size), (x, y, 0.06 + 0.3 * math.exp(-x * x / 2 - y * y)), rubble.random.choice(("ochre", "whitewash", "whitewash", "sea-blue", "quay-stone")),
                   turn=turn, bevel=size * 0.12, tint=1.1)
    model.save()
    fall(model)


def fall(model):
    """The right pier is blown out, and its upper half flies onto the car that stands 3 m before the gate. What stood on it follows."""
    falls = {  # start and seconds, to, turned, rise
        "PierLow": (0, 0.7, (3.6, -1.2, 0.45), (86, 10, 35), 0.7), "PierHigh": (0, 1.25, (1.7, -2.75, 1.42), (14, -12, 38), 1.3),
        "RightFoot": (0.15, 0.95, (2.5, 0.8, 0.42), (-70, 20, 40), 0), "RightCrown": (0.35, 0.9, (0.9, 0.5, 0.4), (-82, 14, 50), 0),
        "SignRight": (0.3, 1, (1.75, -0.7, 0.62), (-24, 30, -16), 0), "SignMiddle": (0.45, 0.95, (0.45, -1.5, 0.42), (-66, -24, 20), 0),
        "SignLeft": (0.55, 1.05, (-1.05, -0.75, 0.85), (-22, 33, 7), 0), "LeftCrown": (0.65, 0.95, (-0.7, 0.7, 0.4), (-84, 0, -18), 0),
        "LeftFoot": (0.9, 0.8, (-2.7, 1.1, 0.45), (-80, 0, -30), 0), "Rubble": (1, 0.4, (0, 0, 0), (0, 0, 0), 0)}
    scene = bpy.context.scene
    scene.render.fps, scene.frame_start, scene.frame_end = 30, 0, 75
    for name, (start, seconds, to, turned, rise) in falls.items():
        thing = bpy.data.objects[name]
        rest = thing.location.copy()
        if name == "Rubble":  # it waits below the ground
            rest.z = -1
        for frame in range(scene.frame_end + 1):
            time = frame / scene.render.fps - start
            done, after = min(1, max(0, time / seconds)), max(0, time - seconds)
            thing.location = rest.lerp(Vector(to), done if rise else done * done)
            thing.location.z += 4 * rise * done * (1 - done)
            if name != "Rubble":
                thing.location.z += 0.2 * math.exp(-7 * after) * abs(math.sin(11 * after))
            thing.rotation_euler = [math.radians(a) * done * done for a in turned]
            for moved in ("location", "rotation_euler"):
                thing.keyframe_insert(moved, frame=frame)
    scene.frame_set(0)
    bpy.ops.export_scene.gltf(filepath=os.path.join(MODELS, model.name + ".glb"), export_nla_strips=False, export_force_sampling=True)


def customs_house(name):
    """15 m wide and 7 m deep behind its front. Its arcade, 2.4 m deep, carries a balcony 2.8 m up, with a closed bay at each end."""
    model, part = scenery(name, 0)
    part.box((15, 7, 5.6), (0, 3.5, 2.8), "ochre", tint=1.15)
    part.box((15.4, 7.4, 0.2), (0, 3.5, 5.7), "whitewash", tint=1.2)
    part.prism([(-0.3, 5.8), (7.3, 5.8), (3.5, 7)], 15.4, "tile")
    part.prism([(-2.3, 5.2), (2.3, 5.2), (2.3, 6.1), (0, 7.3), (-2.3, 6.1)], 0.7, "whitewash", axis="y", at=(0, -0.1, 0), tint=1.2)
    part.disc(0.72, (0, -0.46, 6.15), "navy", inner=0.6)
    part.disc(0.6, (0, -0.46, 6.15), "whitewash", tint=1.25)
    for i in range(12):
        part.disc(0.035, (0.5 * math.cos(i * TURN / 12), -0.47, 6.15 + 0.5 * math.sin(i * TURN / 12)), "navy", corners=4)
    for x, z in ((-0.2, 0.42), (0.03, 0.33)):
        part.rod((0, -0.49, 6.15), (x, -0.49, 6.15 + z), 0.03, "navy", 4)
    for x in (-6.4, -1.9, 0, 1.9, 6.4):
        for low, high in ((0, 1.7), (2.9, 4.4)):
            for half, y, paint in ((0.62, -0.02, "whitewash"), (0.48, -0.04, "river" if low else "sea-blue")):
                outline = [(x - half, low), (x + half, low)] + [(x + half * math.cos(i * TURN / 12), high + half * math.sin(i * TURN / 12)) for i in range(7)]
                part.prism(outline, 0.04, paint, axis="y", at=(0, y, 0), tint=1.2)
            patch(part, x, (low + high + 0.45) / 2, 0.05, high - low + 0.45, -0.066, "whitewash", 1.2)
    part.box((11, 2.4, 0.5), (0, -1.2, 2.55), "whitewash", tint=1.2)
    patch(part, 0, 2.55, 2.7, 0.44, -2.406, "navy")
    sign(part, (0, -2.41, 2.55), 0.26, "signal-yellow")
    railing(part, [(i * 0.6 - 3, -2.3, 2.8) for i in range(11)], "navy", 0.6, 0.016)
    for side in SIDES:
        for x in (1.5, 3.2, 5.2):
            part.lathe([(0.28, 0), (0.28, 0.2), (0.19, 0.26), (0.16, 2.1), (0.28, 2.3)], "whitewash", 10, at=(side * x, -2.1, 0), tint=1.2)
        part.box((2.5, 0.3, 2.5), (side * 4.25, -2.25, 4.05), "ochre", tint=1.15)
        part.box((2.8, 2.6, 0.16), (side * 4.25, -1.2, 5.38), "tile")
        patch(part, side * 4.25, 4.2, 1, 1.3, -2.406, "sea-blue", 1.1)
        part.rod((side * 2.75, -0.2, 5.7), (side * 2.75, -0.2, 8), 0.035, "whitewash", 4)
        part.sheet([[(side * 2.75 + i * 0.3, -0.2 + 0.1 * (i % 2), z - 0.04 * i) for i in range(5)] for z in (7.2, 7.9)], ("sea-blue", "turquoise")[side > 0], tint=1.2)
    model.save()


def planter(name):
    """Cover: 2.1 m wide and 1 m high."""
    model, part = scenery(name, 0.3)
    part.box((2, 0.6, 0.72), (0, 0, 0.36), "whitewash", bevel=0.03, tint=1.15)
    part.box((2.1, 0.7, 0.1), (0, 0, 0.75), "tile", bevel=0.02, tint=1.1)
    part.box((2.02, 0.62, 0.14), (0, 0, 0.45), "sea-blue", tint=1.1)
    for i in range(6):
        part.clump((0.25, 0.27, 0.2), (i * 0.33 - 0.83, 0, 0.83), "maquis", rough=0.03, tint=part.random.uniform(0.8, 1.1))
    for _ in range(18):
        part.clump((0.04,) * 3, (part.random.uniform(-0.95, 0.95), part.random.uniform(-0.2, 0.2), 0.98), part.random.choice(("signal-yellow", "whitewash")), tint=1.25)
    model.save()


def checkpoint(name):
    """A canopy, 12 m wide and 4.4 m up, over a lane of 4.2 m between two booths."""
    model, part = scenery(name, 0)
    for i in range(12):
        x = i - 5.5
        part.box((1.04, 5, 0.14), (x, 0, 5.4 + 0.3 * math.cos(x * 1.05)), ("turquoise", "whitewash")[i % 2], turn=(0, 17 * math.sin(x * 1.05), 0), tint=1.15)
    part.box((12, 0.3, 0.7), (0, -2.2, 4.6), "navy")
    sign(part, (0, -2.35, 4.6), 0.42, "whitewash")
    for side in SIDES:
        x = side * 2.9
        part.box((1.6, 5.4, 0.2), (x, 0, 0.1), "signal-yellow", bevel=0.04, tint=1.1)
        part.box((1.3, 2.2, 2.4), (x, 0, 1.4), "whitewash", bevel=0.05, tint=1.2)
        part.box((1.34, 2.24, 0.8), (x, 0, 1.85), "glass", tint=1.25)
        part.box((1.6, 2.6, 0.14), (x, 0, 2.67), "sea-blue")
        part.stencil(str(2 + side), (x, -1.11, 0.85), 0.6, "sea-blue")
        part.disc(0.24, (side * 2.1, -2.36, 4.6), "signal-yellow", inner=0.12, tint=1.25)
        for y in (-2.2, 2.2):
            part.rod((x, y, 0.2), (x, y, 5.1), 0.12, "whitewash", 6, tint=1.2)
    model.save()


run({make.__name__.replace("_", "-"): make for make in (palm, road, car_rack, arch, customs_house, planter, checkpoint)})
