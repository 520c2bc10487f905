"""Contact sheets of the soldier's clips as the game's file has them, to judge them by.

  blender -b --factory-startup -t 3 -P art/soldier/look.py -- OUT.png CLIP[:VIEW[:FROM-TO]] ...

Each clip gets a row, its moments from left to right. VIEW is how far he is turned, in degrees: 0 faces you, 90 looks to
the right, 180 away. FROM-TO are parts of the clip, 0-1. Before OUT may stand `--columns N`, `--height METRES` and
`--pixels N` (both of a row), and with a single row `--low METRES`, where it begins. Keep the pictures out of the
repository.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import bpy
from mathutils import Matrix

from kit import MODELS, Part, arguments, material
from photograph import load

HANG = Matrix(((1, 0, 0, 0), (0, 0, 1, 0), (0, -1, 0, 0), (0, 0, 0, 1)))  # a weapon's axes in its socket's


def soldier():
    """Reads the soldier into an empty scene: his rig, and his clips by name."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    bpy.context.scene.render.fps = 30
    bpy.ops.import_scene.gltf(filepath=os.path.join(MODELS, "soldier.glb"), bone_heuristic="BLENDER")
    rig = next(thing for thing in bpy.data.objects if thing.type == "ARMATURE")
    for track in rig.animation_data.nla_tracks:
        track.mute = True
    return rig, {action.name.removesuffix("_" + rig.name): action for action in bpy.data.actions}


def held(clip):
    """What he has in his hand in a clip."""
    if clip in ("Throw", "ThrowHold", "Dead"):
        return []
    name = "pistol" if "Sidearm" in clip or "Hip" in clip else "rifle"
    if os.path.exists(os.path.join(MODELS, name + ".glb")):
        return load(name, Matrix.Identity(4))
    return [box((.030, .19, .034), (0, -.06, .055)), box((.028, .045, .11), (0, .01, -.01))]


def box(size, at, paint="gunmetal"):
    part = Part("box")
    part.box(size, at, paint)
    mesh = bpy.data.meshes.new("box")
    mesh.from_pydata(part.points, [], [face[0] for face in part.faces])
    mesh.materials.append(material(paint))
    thing = bpy.data.objects.new("box", mesh)
    bpy.context.scene.collection.objects.link(thing)
    return thing


def wall(clip):
    """The wall that a cover clip is made for: where it ends, and how high it is."""
    if not clip.endswith(("Left", "Right")):
        return []
    side, height = (1 if clip.endswith("Left") else -1), 1.0 if "Sit" in clip else 2.0
    return [box((1.2, .25, height), (side * -.45, -.575, height / 2), "concrete")]


def sheet(path, rows, columns=6, height=2.1, pixels=290, low=-.06):
    rig, clips = soldier()
    body = [thing for thing in bpy.data.objects if thing.type == "MESH" and thing.parent == rig]
    wide, copies = height * .72, []
    for row, (clip, view, start, end) in enumerate(rows):
        action, weapon, around = clips[clip], held(clip), wall(clip)
        rig.animation_data.action = action
        first, last = action.frame_range
        for column in range(columns):
            at = first + (last - first) * (start + (end - start) * column / max(1, columns - 1))
            bpy.context.scene.frame_set(int(at), subframe=at % 1)
            place = Matrix.Translation((wide * column, 0, -row * height)) @ Matrix.Rotation(math.radians(view), 4, "Z")
            graph = bpy.context.evaluated_depsgraph_get()
            hand = rig.pose.bones["weaponR"].matrix @ HANG
            for thing in (*body, *weapon, *around):
                copy = bpy.data.objects.new("copy", bpy.data.meshes.new_from_object(thing.evaluated_get(graph)))
                copy.matrix_world = place @ (hand @ thing.matrix_world if thing in weapon else thing.matrix_world)
                copies.append(copy)
        box((wide * columns, height * .7, .02), (wide * (columns - 1) / 2, 0, -row * height - .012), "dirt")
        for thing in (*weapon, *around):
            thing.hide_render = True
    for thing in body:
        thing.hide_render = True
    for copy in copies:
        bpy.context.scene.collection.objects.link(copy)
    light()
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.data.type, camera.data.ortho_scale = "ORTHO", max(columns * wide, len(rows) * height)
    camera.location = ((columns - 1) * wide / 2, -40,
                       height / 2 + low - (len(rows) - 1) * height / 2 + 40 * math.tan(math.radians(5)))
    camera.rotation_euler = (math.radians(85), 0, 0)
    scene = bpy.context.scene
    scene.collection.objects.link(camera)
    scene.camera, scene.view_settings.view_transform = camera, "Standard"
    scene.render.engine = "CYCLES"
    scene.cycles.samples, scene.cycles.use_denoising, scene.cycles.max_bounces = 14, False, 1
    scene.render.resolution_x, scene.render.resolution_y = round(columns * wide * pixels / height), len(rows) * pixels
    scene.render.filepath = os.path.abspath(path)
    bpy.ops.render.render(write_still=True)


def light():
    """The sun half behind the camera, so that every side can be judged."""
    sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
    sun.rotation_euler = (math.radians(52), 0, math.radians(-35))
    sun.data.energy, sun.data.color, sun.data.angle = 3.4, (1, .84, .66), .03
    world = bpy.context.scene.world = bpy.data.worlds.new("sky")
    world.color = (.36, .38, .44)
    bpy.context.scene.collection.objects.link(sun)


if __name__ == "__main__":
    words, options = arguments(), {}
    while words[0].startswith("--"):
        option, value, *words = words
        options[option[2:]] = float(value) if "." in value else int(value)
    rows = []
    for word in words[1:]:
        clip, view, part = (word + ":35:0-1" if ":" not in word else word + ":0-1").split(":")[:3]
        rows.append((clip, float(view), *map(float, part.split("-"))))
    sheet(words[0], rows, **options)
