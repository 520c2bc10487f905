"""Pictures of models, to judge them by: one warm sun, light from the sky, shaded by vertex colours as in the game.

  blender -b --factory-startup -t 3 -P photograph.py -- OUT.png MODEL [MODEL ...]

A MODEL may end with `@TURN` in degrees. Pictures go wherever OUT says; keep them out of the repository. For whole scenes
there is `./play --scene NAME --picture FILE`.
"""
import math
import os
import sys

import bpy
import numpy
from mathutils import Matrix, Vector

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from kit import MODELS, arguments, place
from palette import linear

SUN = Vector((-0.62, 0.55, -0.55))  # the way it shines
FRONT = Vector((0.45, -1, 0.5)).normalized()  # where the camera is

numpy.bool = bool  # Debian's Blender reads glTF with a name that its NumPy no longer has


def load(name, matrix):
    """Puts a model into the scene and returns its meshes."""
    before = set(bpy.data.objects)
    bpy.ops.import_scene.gltf(filepath=os.path.join(MODELS, name + ".glb"))
    made = [thing for thing in bpy.data.objects if thing not in before]
    for thing in made:
        if thing.parent is None:
            thing.matrix_world = matrix @ thing.matrix_world
    return [thing for thing in made if thing.type == "MESH"]


def sky():
    """Warm at the horizon, pale blue-green above; what the camera sees also lights the scene."""
    world = bpy.context.scene.world = bpy.data.worlds.new("sky")
    world.use_nodes = True
    nodes, link = world.node_tree.nodes, world.node_tree.links.new
    where, split, ramp = (nodes.new("ShaderNode" + kind) for kind in ("TexCoord", "SeparateXYZ", "ValToRGB"))
    stops = ((0.0, "#8A6B4E"), (0.49, "#C59A72"), (0.5, "#E7B98C"), (0.56, "#E3C7A0"), (0.68, "#A9BDB8"), (1.0, "#5F8FA6"))
    for _ in range(len(stops) - 2):
        ramp.color_ramp.elements.new(0.5)
    for element, (at, colour) in zip(ramp.color_ramp.elements, stops):
        element.position, element.color = at, linear(colour, 1)
    half = nodes.new("ShaderNodeMapRange")
    half.inputs[1].default_value = -1
    link(where.outputs["Generated"], split.inputs[0])
    link(split.outputs["Z"], half.inputs[0])
    link(half.outputs[0], ramp.inputs[0])
    link(ramp.outputs[0], nodes["Background"].inputs["Color"])
    nodes["Background"].inputs["Strength"].default_value = 0.75


def shoot(path, size, rows, samples):
    """Makes the picture of so many rows of cells, from the front."""
    scene = bpy.context.scene
    sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
    sun.rotation_euler = SUN.to_track_quat("-Z", "Y").to_euler()
    sun.data.energy, sun.data.color, sun.data.angle = 4.2, (1, 0.74, 0.47), 0.02
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.location, camera.rotation_euler = FRONT * 20, (-FRONT).to_track_quat("-Z", "Y").to_euler()
    camera.data.sensor_fit, camera.data.angle = "VERTICAL", 2 * math.atan(rows / 2 / 20)
    for thing in (sun, camera):
        scene.collection.objects.link(thing)
    sky()
    for material in bpy.data.materials:
        material.node_tree.nodes["Principled BSDF"].inputs["Specular"].default_value = 0.2
    scene.camera = camera
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = "CYCLES", samples, False
    scene.cycles.max_bounces = 1
    scene.view_settings.view_transform = "Standard"
    scene.render.resolution_x, scene.render.resolution_y = size
    scene.render.filepath = os.path.abspath(path)
    bpy.ops.render.render(write_still=True)


def fit(meshes, column, row):
    """Brings a model to the size of a cell, one metre, and into its place as seen from the front."""
    right = FRONT.cross((0, 0, -1)).normalized()
    up = FRONT.cross(right)
    bpy.context.view_layer.update()
    corners = [mesh.matrix_world @ Vector(corner) for mesh in meshes for corner in mesh.bound_box]
    centre, wide = Vector(), 0
    for axis in (right, up):
        along = [corner.dot(axis) for corner in corners]
        centre += axis * (max(along) + min(along)) / 2
        wide = max(wide, max(along) - min(along))
    move = Matrix.Translation(column * right - row * up) @ Matrix.Scale(0.9 / wide, 4) @ Matrix.Translation(-centre)
    for mesh in meshes:
        mesh.matrix_world = move @ mesh.matrix_world


def side_by_side(path, models):
    """All models in rows, each filling its cell."""
    columns = math.ceil(math.sqrt(len(models)))
    rows = math.ceil(len(models) / columns)
    for i, model in enumerate(models):
        name, _, turn = model.partition("@")
        fit(load(name, place(turn=(0, 0, float(turn or 0)))), i % columns - (columns - 1) / 2, i // columns - (rows - 1) / 2)
    shoot(path, (1200, round(1200 * rows / columns)), rows, 24)


if __name__ == "__main__":
    out, *names = arguments()
    bpy.ops.wm.read_factory_settings(use_empty=True)
    side_by_side(out, names)
