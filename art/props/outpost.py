"""The raiders' outpost round the watchtower: `blender -b -P props/outpost.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
import bpy
from kit import MODELS, Model, place, run
from mathutils import Vector

CORNERS = [(-1, -1), (1, -1), (1, 1), (-1, 1)]


def scenery(name, reach):
    model = Model("outpost/" + name, reach=reach, plain=True)
    return model, model.part(name.capitalize())


def watchtower(name):
    """The yard's landmark: a cabin 7.6 m up on steel legs 3.8 m apart, with the clip of its fall towards +x."""
    model = Model("outpost/" + name, reach=0.7, plain=True)
    feet = model.part("Feet")
    for x, y in CORNERS:
        feet.box((0.84, 0.84, 1.0), (x * 1.9, y * 1.9, 0.5), "concrete", bevel=0.04, rim=0.2, tint=1.1)
        feet.box((0.88, 0.88, 0.14), (x * 1.9, y * 1.9, 0.24), "amber")
    floor = 7.6

    def piece(title, at):
        part = model.part(title, at)
        part.base.translation = -Vector(at)
        return part

    def corner(i, level):
        x, y = CORNERS[i % 4]
        half = 1.9 - level * 0.24
        return Vector((x * half, y * half, 1 + level * (floor - 1) / 3))

    legs = piece("Legs", (1.9, 0, 1))
    for i in range(4):
        for level in range(3):
            legs.beam(corner(i, level), corner(i, level + 1), (0.2, 0.2), ("white", "teal")[level % 2], tint=1.1)
            legs.beam(corner(i, level + 1), corner(i + 1, level + 1), (0.12, 0.14), "teal")
            if level:
                legs.rod(corner(i, level), corner(i + 1, level + 1), 0.045, "white", 4)
                legs.rod(corner(i + 1, level), corner(i, level + 1), 0.045, "white", 4)
        for a, b in ((i, i + 1), (i + 1, i)):
            legs.rod(corner(a, 0).lerp(corner(a, 1), 0.4), corner(a, 1).lerp(corner(b, 1), 0.4), 0.05, "white", 4)
    for x in (-0.22, 0.22):
        legs.rod((x, 1.95, 1), (x, 1.25, floor), 0.03, "dark-steel", 4)
    for rung in range(17):
        at = Vector((0, 1.95, 1)).lerp(Vector((0, 1.25, floor)), rung / 17)
        legs.box((0.44, 0.04, 0.04), at, "dark-steel")

    cabin = piece("Cabin", (0, 0, floor + 1))
    cabin.box((3.7, 3.7, 0.16), (0, 0, floor + 0.08), "dark-steel", bevel=0.02)
    for turn in (0, 90, 180, 270):
        with cabin.within((0, 0, floor), (0, 0, turn)):
            cabin.planks((3, 0.06, 1.05), 10, "white", (0, -1.5, 0.68))
            cabin.box((3.15, 0.14, 0.1), (0, -1.5, 1.22), "teal", bevel=0.012)
            for x in (-1.5, -0.5, 0.5):
                cabin.box((0.1, 0.1, 1.1), (x, -1.5, 1.75), "teal")
    cabin.sheet([[(x + 0.04 * j, -1.6 - 0.05 * ((i + j) % 2), floor + z - 0.3 * (j == 0 and i != 1)) for i, x in enumerate((-0.55, 0, 0.55))]
                 for j, z in enumerate((-0.9, -0.2, 0.5, 1.2))], "teal", tint=1.2)
    cabin.clump((0.16, 0.16, 0.16), (0, 0, floor + 2), "lamp")
    with cabin.within((1.25, -1.7, floor + 1.55), (14, 0, -15)):
        cabin.lathe([(0.16, -0.25), (0.32, 0.05), (0.34, 0.3)], "dark-steel", 10, axis="y")
        cabin.lathe([(0.29, 0.29), (0.27, 0.32)], "lamp", 10, axis="y", tint=1.25)

    roof = piece("Roof", (0, 0, floor + 2.5))
    roof.lathe([(2.75, floor + 2.26), (2.75, floor + 2.34), (0.15, floor + 3.15)], "rust", 4, tint=1.1)
    for turn in (0, 90, 180, 270):
        with roof.within(turn=(0, 0, turn)):
            for x in (-1.45, -0.75, 0, 0.75, 1.45):
                roof.beam((x, -1.97, floor + 2.36), (x, -abs(x) - 0.1, floor + 3.15 - 0.42 * abs(x)), (0.07, 0.05), "rust", tint=0.8)
                roof.box((0.08, 1.9 - abs(x), 0.1), (x, -0.97 - abs(x) / 2, floor + 2.21), "wood-grey")
            roof.box((3.9, 0.06, 0.16), (0, -1.93, floor + 2.27), "white")
    roof.rod((0, 0, floor + 3), (0, 0, floor + 4.3), 0.03, "dark-steel", 4)
    roof.clump((0.1, 0.1, 0.1), (0, 0, floor + 4.3), "reticle")
    model.save()
    fall(model)


def fall(model):
    """It sags, leans ever faster and strikes a lorry at x = 9.9 after 2.2 s. The legs are torn off their feet and driven half
    into the ground, the cabin comes down on the lorry with its roof askew."""
    scene, things = bpy.context.scene, bpy.data.objects
    scene.render.fps, scene.frame_end, strike = 30, 120, 2.2
    rest = {name: things[name].matrix_world.copy() for name in ("Legs", "Cabin", "Roof")}
    hinge = rest["Legs"].translation
    ends = {"Legs": ((2.6, 0, -1.75), (0, 91, 0), 0, 0.45), "Cabin": ((9.7, -0.3, 2.95), (6, 26, -24), 1.6, 0.9),
            "Roof": ((10.6, -0.9, 3.85), (18, 44, -30), 1.9, 1.1)}  # to, turned, rise, seconds

    def leaning(name, time):
        lean = 4 * min(1, time / 0.25) + 72 * (time / strike) ** 3.2
        return place(hinge, (0, lean, 0)) @ (rest[name].translation - hinge), Vector((0, lean, 0))

    for frame in range(scene.frame_end + 1):
        time = frame / scene.render.fps
        for name, (to, turned, rise, seconds) in ends.items():
            at, turn = leaning(name, min(time, strike))
            done, after = min(1, max(0, time - strike) / seconds), max(0, time - strike - seconds)
            at, turn = at.lerp(Vector(to), done), turn.lerp(Vector(turned), done)
            at.z += 4 * rise * done * (1 - done) + 0.2 * math.exp(-6 * after) * abs(math.sin(9 * after))
            things[name].location, things[name].rotation_euler = at, [math.radians(a) for a in turn]
            for moved in ("location", "rotation_euler"):
                things[name].keyframe_insert(moved, frame=frame)
    scene.frame_start = 0
    scene.frame_set(0)
    bpy.ops.export_scene.gltf(filepath=os.path.join(MODELS, model.name + ".glb"), export_nla_strips=False, export_force_sampling=True)


def bunker(name):
    """A pillbox, 5 m wide and 3.4 m deep; a gun can stand on its roof, 1.9 m up, between two horns of concrete."""
    model, part = scenery(name, 0.8)
    outline = [(-2.5, 1.7), (-2.5, -0.7), (-1.5, -1.7), (1.5, -1.7), (2.5, -0.7), (2.5, 1.7)]
    for z, tall, size, paint, tint in ((0.55, 1.1, 1, "concrete", 1.05), (1.25, 0.3, 0.9, "rubber", 0.4), (1.65, 0.5, 1.04, "concrete", 1.15)):
        part.prism([(x * size, y * size) for x, y in outline], tall, paint, axis="z", at=(0, 0, z), bevel=0.05, tint=tint)
    for x, y in outline[1:5] + [(0, -1.7)]:
        part.box((0.4, 0.4, 0.32), (x * 0.9, y * 0.88, 1.25), "concrete", tint=1.05)
    for x in (-1.75, 1.75):
        part.box((1.0, 0.5, 0.6), (x, -0.9, 2.2), "concrete", bevel=0.05, turn=(0, 0, 22 * x), tint=1.1)
    for x, z, size in ((-0.9, 0.55, 0.38), (0.35, 0.35, 0.3), (1.05, 0.7, 0.3)):
        part.disc(size, (x, -1.706, z), "olive", ragged=0.3, corners=9, tint=1.15)
    part.stencil("05", (0, -1.775, 1.65), 0.32, "teal")
    part.rod((2, 1.2, 1.9), (2, 1.2, 5), 0.02, "dark-steel", 4)
    model.save()


def hedgehog(name):
    """Three crossed girders, 1.2 m high."""
    model, part = scenery(name, 0.3)
    for turn in (10, 130, 250):
        with part.within(turn=(0, 0, turn)):
            part.beam((-0.65, 0.07, 0), (0.65, 0.07, 1.2), (0.11, 0.13), "dark-steel", bevel=0.012, tint=1.25)
    model.save()


def wire(name):
    """4 m of coiled wire on stakes, knee-high."""
    model, part = scenery(name, 0)
    coil = [(-2 + i / 20 + 0.1 * math.sin(i * 0.785), 0.33 * math.cos(i * 0.785), 0.34 + 0.33 * math.sin(i * 0.785)) for i in range(81)]
    for a, b in zip(coil, coil[1:]):
        part.rod(a, b, 0.012, "steel", 3)
    for x in (-1.9, 0, 1.9):
        part.rod((x, 0, 0), (x + 0.05, 0, 0.9), 0.035, "wood-grey", 5)
    model.save()


def rampart(name):
    """A wall of sand baskets, 7 m wide, with a walk 1.2 m up behind its breastwork; a pile of 3.3 m stands at its left end."""
    model, part = scenery(name, 0.6)

    def basket(x, y, z, tall):
        part.loft([((x, y, z + h * tall), w, w * 0.6) for h, w in ((0, 0.58), (0.45, 0.62), (1, 0.58))], "khaki", 8, power=0.3,
                  tint=part.random.uniform(1.05, 1.25))
        for side in (-1, 1):
            part.rod((x + side * 0.53, y - 0.33, z), (x + side * 0.53, y - 0.33, z + tall), 0.018, "dark-steel", 4)
        for h in (0.25, 0.5, 0.75):
            part.box((1.1, 0.74, 0.014), (x, y, z + h * tall), "steel", tint=0.8)

    for i in range(7):
        for level, tall in enumerate((1.15, 0.9, 1.2)[:3 if i < 2 else 2]):
            basket(i * 1.1 - 3.85, 0, (0, 1.15, 2.05)[level], tall)
    part.box((7.6, 2, 1.2), (-0.55, 1.3, 0.6), "wood-grey")
    model.save()


run({make.__name__: make for make in (watchtower, bunker, hedgehog, wire, rampart)})
