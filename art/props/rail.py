"""Track, rolling stock and the station: `blender -b -P props/rail.py -- [NAME ...]`.

All of it runs along y, its front towards -y, and stands on the ground: a wagon is put where its track is. Rust stays below
the decks and in streaks, so that no raider stands before a red wall.
"""
import math
import os
import sys

import bpy

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import MODELS, Model, run
from railway import DECK, GAUGE, RAIL_TOP, SIDES, bed, rails, sleepers, straight, track

WHEEL, DRIVER = 0.44, 0.55  # radii
HALF = 4.6  # of a wagon without its buffers


def scenery(name, reach=0.6, ground=True):
    model = Model("rail/" + name, reach=reach, ground=ground, plain=True)
    return model, model.part(name.capitalize())


# --- track -----------------------------------------------------------------------------------------------------------
def track_straight(name):
    """10 m, its middle at the origin."""
    model, part = scenery(name, 0.25, ground=False)
    track(part, straight(0, 5, -5))
    model.save()


def track_points(name):
    """20 m from the origin on, with a branch that ends 4.5 m to the right, parallel again; and the lever that throws it."""
    model, part = scenery(name, 0.25, ground=False)
    main = straight(0, 0, -20)
    branch = [(-2.25 + 2.25 * math.cos(math.pi * y / 20), y) for _, y in main]
    bed(part, main)
    bed(part, branch, drop=0.012)
    for i, ((x, y), (_, on)) in enumerate(zip(branch, branch[1:])):
        if x > -2.6:
            part.box((2.4 - x, 0.26, 0.1), (x / 2, (y + on) / 2, 0.055), "sleeper", tint=part.random.uniform(0.85, 1.2))
        else:
            sleepers(part, main[i:i + 2])
            sleepers(part, branch[i:i + 2])
    rails(part, main)
    rails(part, branch, drop=0.004)
    part.box((1.4, 0.08, 0.05), (1.4, -1.5, 0.1), "frame")
    part.box((0.4, 0.5, 0.25), (2.1, -1.5, 0.12), "frame", bevel=0.02)
    part.rod((2.1, -1.5, 0.2), (2.1, -1.5, 1.15), 0.03, "frame")
    part.box((0.3, 0.24, 0.3), (2.1, -1.5, 1.25), "white", bevel=0.02)
    part.rod((2.1, -1.5, 0.25), (2.1, -0.85, 0.75), 0.025, "frame")
    part.lathe([(0.13, -0.05), (0.13, 0.05)], "amber", 8, axis="x", at=(2.1, -1.0, 0.63))
    model.save()


def buffer_stop(name):
    """It stands on a track's end, and its buffers look back along it, towards +y."""
    model, part = scenery(name)
    for x in (-GAUGE, GAUGE):
        part.box((0.14, 0.16, 1.2), (x, 0, 0.7), "rail-rust")
        part.beam((x, 0, 1.2), (x, -1.7, 0.15), (0.12, 0.14), "rail-rust")
    part.box((2.6, 0.22, 0.42), (0, 0.17, 1.0), "white", bevel=0.02)
    for x in (-1.1, -0.37, 0.37, 1.1):
        part.prism([(x - 0.19, 0.81), (x + 0.03, 0.81), (x + 0.19, 1.19), (x - 0.03, 1.19)], 0.01, "frame", axis="y", at=(0, 0.285, 0))
    buffers(part, 0.28, 1)
    part.rod((0, 0.1, 1.2), (0, 0.1, 1.7), 0.025, "frame")
    part.lathe([(0.22, -0.015), (0.22, 0.015)], "amber", 10, axis="y", at=(0, 0.1, 1.85))
    part.clump((1.2, 1.0, 0.5), (0, -1.3, 0), "ballast", rough=0.08)
    model.save()


# --- what all rolling stock has ----------------------------------------------------------------------------------------
def wheelset(part, radius, paint):
    """Two spoked wheels on their axle, round the origin."""
    part.lathe([(0.07, -0.98), (0.07, 0.98)], "frame", 6, axis="x")
    for side in SIDES:
        with part.within((side * GAUGE, 0, 0)):
            part.lathe([(radius + 0.035, -0.07 * side), (radius, -0.04 * side), (radius, 0.07 * side)], "steel", 14, axis="x")
            part.lathe([(radius - 0.07, 0), (radius - 0.07, 0.075 * side)], "rubber", 14, axis="x", tint=0.55)
            for spoke in range(3):
                part.box((0.03, 0.085, 2 * radius - 0.1), (0.085 * side, 0, 0), paint, turn=(60 * spoke, 0, 0))


def axle(name):
    model, part = scenery(name, 0, ground=False)
    wheelset(part, WHEEL, "rail-rust")
    model.save()


def driver(name):
    """The locomotive's, with a crank 0.28 m below its middle and a weight above."""
    model, part = scenery(name, 0, ground=False)
    wheelset(part, DRIVER, "rust")
    for side in SIDES:
        weight = [(0.47 * math.sin(a), 0.47 * math.cos(a)) for a in map(math.radians, range(-54, 55, 27))]
        part.prism(weight, 0.05, "rust", at=(side * (GAUGE + 0.1), 0, 0))
        part.box((0.08, 0.18, 0.46), (side * (GAUGE + 0.17), 0, -0.14), "rust")
    model.save()


def rods(name):
    """What joins the locomotive's three cranks; the middle one is the origin."""
    model, part = scenery(name, 0, ground=False)
    for side in SIDES:
        part.box((0.05, 4.4, 0.11), (side * 1.02, 0, 0), "rail")
        for y in (-2.2, 0, 2.2):
            part.lathe([(0.11, -0.05), (0.11, 0.05)], "rail", 8, axis="x", at=(side * 1.02, y, 0))
    model.save()


def buffers(part, y, way):
    """Two of them, 0.4 m long."""
    for x in (-0.9, 0.9):
        part.rod((x, y, 0.98), (x, y + way * 0.36, 0.98), 0.1, "frame", tip=0.07)
        part.rod((x, y + way * 0.35, 0.98), (x, y + way * 0.39, 0.98), 0.2, "steel", 10)


def headstock(part, y, way):
    buffers(part, y, way)
    part.beam((0, y, 0.98), (0, y + way * 0.44, 0.92), (0.07, 0.1), "rail-rust")
    hose = [(0.35, y, 0.9), (0.33, y + way * 0.16, 0.62), (0.2, y + way * 0.4, 0.52)]
    for a, b in zip(hose, hose[1:]):
        part.rod(a, b, 0.03, "rubber", 4)


def underframe(part, width=3.0):
    """Up to 6 cm below the deck, with springs over the axles at 2.8 m from the middle."""
    part.box((width - 0.1, 2 * HALF, 0.1), (0, 0, DECK - 0.11), "frame")
    part.box((1.1, 2 * HALF - 0.4, 0.3), (0, 0, DECK - 0.3), "frame", tint=0.6)
    hub = RAIL_TOP + WHEEL
    for side in SIDES:
        part.box((width, 0.14, 0.32), (0, side * (HALF - 0.07), DECK - 0.22), "frame", bevel=0.015)
        headstock(part, side * HALF, side)
        x = side * 1.02
        part.box((0.1, 2 * HALF - 0.3, 0.2), (side * (width / 2 - 0.1), 0, DECK - 0.17), "rail-rust", tint=0.95)
        for y in (-2.8, 2.8):
            part.box((0.16, 0.22, 0.22), (x, y, hub), "frame", bevel=0.02, tint=1.25)
            for way in SIDES:
                part.beam((x, y, hub + 0.14), (x, y + way * 0.62, hub + 0.3), (0.09, 0.07), "frame", tint=1.2)
                part.box((0.05, 0.05, 0.2), (x, y + way * 0.62, hub + 0.38), "frame")
            part.beam((x, y * 0.7, DECK - 0.2), (x, y * 0.28, 0.55), (0.05, 0.05), "frame")
            part.box((0.3, 0.4, 0.04), (side * (width / 2 - 0.15), y * 1.5, 0.55), "frame", tint=1.3)
            part.box((0.03, 0.03, 0.45), (side * (width / 2 - 0.05), y * 1.5, 0.77), "frame")
        part.box((0.05, 1.6, 0.05), (x, 0, 0.55), "frame")
    part.lathe([(0.19, -0.6), (0.19, 0.6)], "rail-rust", 8, axis="y", at=(0.6, 0, 0.72))


def on_sides(part):
    """Twice, each time with one side of a wagon looking along -y."""
    for turn in (90, -90):
        with part.within(turn=(0, 0, turn)):
            yield


def streak(part, at, length):
    """Rust that has run down a face that looks along -y."""
    width = part.random.uniform(0.04, 0.09)
    part.solid([(-width, 0, 0), (0, 0, -length), (width, 0, 0)], [(0, 1, 2)], "rail-rust", at=at, bare=True, tint=1.3)


# --- wagons: 10 m over their buffers -----------------------------------------------------------------------------------
def boxed(name, paint, number):
    """3 m wide, its roof 3.8 m up."""
    model, part = scenery(name)
    underframe(part)
    eaves, boards = 3.5, 8
    high = (eaves - DECK + 0.06) / boards
    for row in range(boards):
        z = DECK - 0.06 + (row + 0.5) * high
        for y in (-3.83, -2.3, 0, 2.3, 3.83):
            part.box((2.88, 3.06 if y == 0 else 1.53, high - 0.018), (0, y, z), paint, tint=part.random.uniform(0.92, 1.12))
    part.box((2.84, 9.14, eaves - DECK), (0, 0, (eaves + DECK) / 2), "frame")
    arc = [(1.53 * math.sin(a), eaves + 0.3 * math.cos(a)) for a in map(math.radians, range(-90, 91, 30))]
    part.prism(arc, 9.4, "wagon-pale", axis="y", tint=0.85)
    for y in (-4.6, -3.06, -1.53, 0, 1.53, 3.06, 4.6):
        part.prism([(x * 1.01, z + 0.025) for x, z in arc], 0.08, "steel", axis="y", at=(0, y, 0))
    for _ in on_sides(part):
        for x in (-4.55, -3.06, -1.53, 1.53, 3.06, 4.55):
            part.box((0.1, 0.07, eaves - DECK + 0.2), (x, -1.46, (eaves + DECK) / 2 - 0.1), "frame", tint=1.3)
        for way in SIDES:
            part.beam((way * 3.06, -1.45, DECK), (way * 1.53, -1.45, eaves), (0.04, 0.08), "frame", tint=1.3)
            part.box((0.9, 0.04, 0.36), (way * 3.8, -1.45, 3.15), "frame", tint=0.9)
            streak(part, (way * 3.8 + 0.3, -1.445, 2.98), part.random.uniform(0.4, 0.9))
        part.planks((2.1, 0.07, 2.1), 7, paint, (0, -1.48, 2.27))
        for z in (1.2, 2.27, 3.34):
            part.box((2.2 if z == 2.27 else 4.3, 0.06, 0.08), (0 if z == 2.27 else 1, -1.52, z), "frame", tint=1.2)
        part.box((0.05, 0.06, 0.5), (-0.9, -1.55, 1.9), "amber")
        part.box((1.1, 0.02, 0.5), (-3.8, -1.45, 1.85), "frame", tint=0.8)
        part.stencil(number, (-3.8, -1.465, 1.85), 0.3, tint=1.2)
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            for x in (-0.5, 0.5):
                part.box((0.1, 0.08, 2.5), (x, -4.62, 2.4), "frame", tint=1.3)
            for x in (0.85, 1.25):
                part.box((0.03, 0.03, 2.5), (x, -4.68, 2.35), "amber")
            for step in range(7):
                part.box((0.4, 0.03, 0.03), (1.05, -4.68, 1.35 + step * 0.34), "amber")
            part.stencil(number[:2], (0, -4.6, 2.9), 0.42, tint=1.2)
    model.save()


def wagon_flat(name):
    """A deck of boards, 3.4 m wide and 1.2 m up, with plates that bridge the buffers."""
    model, part = scenery(name)
    underframe(part, 3.4)
    with part.within(turn=(0, 0, 90)):
        part.planks((2 * HALF, 0.06, 3.3), 30, "wood-grey", (0, 0, DECK - 0.03), (90, 0, 0), gap=0.02)
    for side in SIDES:
        part.box((0.09, 2 * HALF, 0.2), (side * 1.68, 0, DECK - 0.06), "wagon-slate", bevel=0.012)
        part.box((2.4, 0.46, 0.03), (0, side * (HALF + 0.16), DECK + 0.005), "steel")
        part.box((2.4, 0.09, 0.034), (0, side * (HALF - 0.1), DECK + 0.007), "amber")
        for y in (-4.2, -2.1, 0, 2.1, 4.2):
            part.box((0.1, 0.16, 0.26), (side * 1.74, y, DECK - 0.08), "frame", tint=1.2)
            part.box((0.06, 0.09, 0.42), (side * 1.74, y, DECK + 0.24), "wagon-slate", tint=0.85)
    model.save()


def wagon_tank(name):
    """A barrel 2.3 m across whose top is 3.5 m up, with a dome and a ladder."""
    model, part = scenery(name)
    underframe(part)
    radius, middle = 1.15, 2.38
    shape = [(0, -4.3), (0.6, -4.22), (1.02, -4.02), (radius, -3.75), *((radius, y) for y in (-2.4, -0.8, 0.8, 2.4)),
             (radius, 3.75), (1.02, 4.02), (0.6, 4.22), (0, 4.3)]
    part.lathe(shape, "wagon-pale", 18, axis="y", at=(0, 0, middle), tint=1.1)
    for y in (-2.8, 2.8):
        part.prism([(-1.3, DECK - 0.06), (1.3, DECK - 0.06), (0.95, 1.85), (-0.95, 1.85)], 0.5, "frame", axis="y", at=(0, y, 0), tint=1.2)
        part.lathe([(radius + 0.02, -0.09), (radius + 0.02, 0.09)], "rail-rust", 18, axis="y", at=(0, y, middle))
    part.lathe([(radius + 0.012, -0.55), (radius + 0.012, 0.55)], "wagon-moss", 18, axis="y", at=(0, 0, middle))
    part.lathe([(0.42, 3.4), (0.42, 3.75), (0.48, 3.75), (0.48, 3.81), (0.2, 3.9)], "steel", 10)
    part.box((1.7, 1.5, 0.05), (0, 0, 3.52), "frame", tint=1.3)
    for _ in on_sides(part):
        for x in (-0.22, 0.22):
            way = [(x, -1.45, 0.9), (x, -1.25, 2.7), (x, -0.85, 3.55), (x, -0.85, 4.1)]
            for a, b in zip(way, way[1:]):
                part.rod(a, b, 0.022, "amber", 4)
        for step in range(6):
            part.box((0.44, 0.03, 0.03), (0, -1.43 + step * 0.036, 1.1 + step * 0.32), "amber")
        part.box((0.5, 0.02, 0.5), (1.7, -1.16, middle), "amber", turn=(0, 45, 0), tint=1.2)
        part.disc(0.12, (1.7, -1.175, middle), "rubber", corners=8)
        part.stencil("27-4", (-1.7, -1.14, middle), 0.3, "frame")
    model.save()


def locomotive(name):
    """A diesel of 12 m over its buffers: a long bonnet, the cab behind it. Its clip turns the fan in the bonnet's nose."""
    model, part = scenery(name)
    plate = 1.45
    part.box((3.0, 11.2, 0.14), (0, 0, plate - 0.07), "frame", bevel=0.015, tint=1.2)
    part.box((1.3, 10.6, 0.85), (0, 0, 0.92), "frame", tint=0.6)
    for side in SIDES:
        part.box((0.04, 11.2, 0.12), (side * 1.51, 0, plate - 0.07), "amber")
        part.box((3.0, 0.16, 0.95), (0, side * 5.52, 0.85), "amber", bevel=0.02)
        for x in (-1.2, -0.6, 0, 0.6, 1.2):
            part.prism([(x - 0.27, 0.4), (x, 0.4), (x + 0.27, 1.3), (x, 1.3)], 0.01, "frame", axis="y", at=(0, side * 5.605, 0), tint=0.7)
        headstock(part, side * 5.6, side)
        part.box((2.5, 1.3, 0.7), (0, side * 3.8, 0.9), "frame", bevel=0.08)
        for z in (0.45, 0.9):
            part.box((0.35, 0.6, 0.04), (side * 1.33, -5.05, z), "steel")
            part.box((0.35, 0.6, 0.04), (side * 1.33, 5.05, z), "steel")
        posts = [(side * 1.43, y) for y in (-5.3, -3.7, -2.1, -0.5, 1.1)]
        for at in posts:
            part.rod((*at, plate), (*at, plate + 0.95), 0.022, "white", 4)
        part.rod((*posts[0], plate + 0.95), (side * 1.43, 1.6, plate + 0.95), 0.025, "white", 4)

    def bonnet(front, back, top):
        outline = [(-0.98, plate), (0.98, plate), (0.98, top - 0.28), (0.68, top), (-0.68, top), (-0.98, top - 0.28)]
        part.prism(outline, back - front, "wagon-moss", axis="y", at=(0, (front + back) / 2, 0), bevel=0.04, rim=0.4, tint=0.85)
        part.box((1.98, back - front + 0.02, 0.2), (0, (front + back) / 2, 2.0), "white")

    bonnet(-4.9, 1.6, 3.3)
    bonnet(3.9, 5.0, 2.9)
    cab = [(-1.42, plate), (1.42, plate), (1.42, 2.9), (1.28, 3.85), (-1.28, 3.85), (-1.42, 2.9)]
    part.prism(cab, 2.3, "wagon-moss", axis="y", at=(0, 2.75, 0), bevel=0.04, rim=0.4, tint=0.85)
    part.box((2.86, 2.32, 0.2), (0, 2.75, 2.0), "white")
    part.prism([(1.4 * math.sin(a), 3.85 + 0.24 * math.cos(a)) for a in map(math.radians, range(-90, 91, 30))], 2.7,
               "wagon-pale", axis="y", at=(0, 2.75, 0))
    for side in SIDES:
        for y in (2.2, 3.25):
            part.box((0.04, 0.8, 0.66), (side * 1.35, y, 3.33), "glass", turn=(0, -side * 8.4, 0))
        for x in (-0.72, 0.72):
            part.box((0.9, 0.04, 0.42), (x, 2.75 + side * 1.15, 3.55), "glass")
        with part.within((0, 2.75, 0), (0, 0, side * 90)):
            part.stencil("270", (0, -1.425, 2.52), 0.42, "amber", tint=1.2)
        for y in (-4.1, -2.95, -1.8, -0.65, 0.5):
            part.box((0.04, 0.95, 0.72), (side * 0.98, y, 2.58), "wagon-moss", tint=0.72)
            for slat in range(4):
                part.box((0.03, 0.75, 0.05), (side * 1.005, y, 2.36 + slat * 0.15), "frame")
        for y, way in ((-5.3, -1), (5.3, 1)):
            part.rod((side * 1.05, y, 1.62), (side * 1.05, y + way * 0.2, 1.62), 0.15, "frame", 8)
            part.rod((side * 1.05, y, 1.62), (side * 1.05, y + way * 0.21, 1.62), 0.11, "white", 8, tint=1.25)
    part.lathe([(0.2, 3.25), (0.17, 3.9), (0.21, 3.98)], "frame", 8, at=(0, -1, 0))
    part.lathe([(0.55, 3.28), (0.55, 3.42)], "frame", 10, at=(0, -3.6, 0), tint=1.2)
    part.rod((0.4, 1.5, 4.1), (0.4, 0.95, 4.1), 0.03, "brass", tip=0.09)
    part.disc(0.52, (0, -4.905, 2.62), "rubber", tint=0.5)
    part.disc(0.58, (0, -4.97, 2.62), "steel", inner=0.5)
    part.rod((0, -4.7, 3.38), (0, -5.0, 3.38), 0.17, "frame", 8)
    part.rod((0, -4.7, 3.38), (0, -5.01, 3.38), 0.13, "white", 8, tint=1.25)
    fan = model.part("Fan", at=(0, -4.94, 2.62))
    for blade in range(3):
        fan.box((0.16, 0.02, 0.94), (0, 0, 0), "steel", turn=(0, 60 * blade, 0))
    model.save()

    scene, thing = bpy.context.scene, bpy.data.objects["Fan"]
    scene.render.fps = scene.frame_end = 24
    for frame in range(25):
        thing.rotation_euler[1] = 2 * math.pi * frame / 24
        thing.keyframe_insert("rotation_euler", frame=frame)
    bpy.ops.export_scene.gltf(filepath=os.path.join(MODELS, model.name + ".glb"), export_nla_strips=False, export_force_sampling=True)


# --- the station -------------------------------------------------------------------------------------------------------
def platform(name):
    """20 x 4 m and as high as a wagon's deck, with a roof. Its middle lies 3.85 m beside a track's, to either side."""
    model, part = scenery(name, 0.9)
    part.box((3.7, 20, DECK - 0.14), (0, 0, DECK / 2 - 0.07), "concrete", tint=0.7, rim=0.4)
    for row in range(10):
        y = -9 + row * 2
        for x in (-0.75, 0.75):
            part.box((1.48, 1.98, 0.14), (x, y, DECK - 0.07), "wagon-pale", tint=part.random.uniform(0.88, 1.02))
        for side in SIDES:
            part.box((0.49, 1.98, 0.14), (side * 1.755, y, DECK - 0.07), "white", tint=part.random.uniform(0.95, 1.1))
            part.box((0.1, 1.9, 0.01), (side * 1.42, y, DECK + 0.004), "amber")
    top = DECK + 3.3
    for y in (-7.5, -2.5, 2.5, 7.5):
        part.lathe([(0.17, DECK), (0.17, DECK + 0.6), (0.1, DECK + 0.7), (0.08, top + 0.4)], "wagon-moss", 8, at=(0, y, 0), tint=0.75)
        part.box((3.8, 0.1, 0.12), (0, y, top), "wagon-moss", tint=0.75)
        for side in SIDES:
            part.beam((0, y, top - 1), (side * 1.2, y, top), (0.07, 0.07), "wagon-moss", tint=0.75)
    for side in SIDES:
        for row in range(10):
            part.box((2.25, 1.98, 0.06), (side * 1.07, -9 + row * 2, top + 0.36), "wagon-slate", turn=(0, side * 14, 0),
                     tint=part.random.uniform(0.8, 0.95))
        teeth = [(-10 + i * 0.25, top - (0.3 if i % 2 else 0.16)) for i in range(81)]
        for a, b, c in zip(teeth[::2], teeth[1::2], teeth[2::2]):
            part.prism([a, b, c, (c[0], top + 0.1), (a[0], top + 0.1)], 0.03, "white", at=(side * 2.13, 0, 0))
    for y in (-5, 5):
        for side in SIDES:
            part.box((0.42, 1.8, 0.05), (side * 0.3, y, DECK + 0.45), "wood")
            part.box((0.5, 0.07, 0.45), (0, y + side * 0.75, DECK + 0.22), "frame")
        part.box((0.08, 1.8, 0.4), (0, y, DECK + 0.75), "wood")
    part.rod((0.9, 2.5, top), (0.9, 2.5, top - 0.3), 0.02, "frame", 4)
    part.lathe([(0.36, -0.07), (0.36, 0.07)], "frame", 14, axis="y", at=(0.9, 2.5, top - 0.62))
    for turn in (0, 180):
        with part.within((0.9, 2.5, top - 0.62), (0, 0, turn)):
            part.disc(0.31, (0, -0.075, 0), "white", tint=1.25)
            part.box((0.035, 0.01, 0.2), (0, -0.085, -0.09), "rubber")
            part.box((0.27, 0.01, 0.025), (0.11, -0.085, 0.06), "rubber", turn=(0, -30, 0))
    model.save()


run({
    "track": track_straight,
    "points": track_points,
    "buffer-stop": buffer_stop,
    "axle": axle,
    "driver": driver,
    "rods": rods,
    "wagon-box": lambda name: boxed(name, "wagon-slate", "41-7"),
    "wagon-box-moss": lambda name: boxed(name, "wagon-moss", "08-3"),
    "wagon-flat": wagon_flat,
    "wagon-tank": wagon_tank,
    "locomotive": locomotive,
    "platform": platform,
})
