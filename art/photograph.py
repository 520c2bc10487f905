"""Pictures of the models as the game shows them: one warm sun, light from the sky, haze, shaded by vertex colours.

  blender -b --factory-startup -t 3 -P photograph.py -- OUT.png MODEL [MODEL ...]     models side by side
  blender -b --factory-startup -t 3 -P photograph.py -- OUT.png --scene FILE X Z TURN  a scene, on a phone

A MODEL may end with `@TURN` in degrees. X, Z and TURN are where a soldier stands, past whom the camera looks. Pictures go
wherever OUT says; keep them out of the repository.
"""
import json
import math
import os
import sys

import bpy
import numpy
from mathutils import Matrix, Vector

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from kit import MODELS, arguments, place
from palette import linear

EVENING = (-0.70, -0.48, -0.42)  # the ways the sun shines, in Blender's axes: in the yard, and for single models
STUDIO = (-0.62, 0.55, -0.55)
FRONT = Vector((0.45, -1, 0.5)).normalized()  # where the camera is for single models
HAZE = "#E7B98C"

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


def shade():
    """Fades every material into the haze with its distance. Vertex colours are multiplied in by the import."""
    for material in bpy.data.materials:
        nodes, link = material.node_tree.nodes, material.node_tree.links.new
        surface = nodes["Principled BSDF"]
        surface.inputs["Specular"].default_value = 0.2
        kinds = ("CameraData", "MapRange", "Emission", "MixShader")
        eye, fade, haze, blend = (nodes.new("ShaderNode" + kind) for kind in kinds)
        for i, value in enumerate((0, 10, 420, 0, 0.92)):
            fade.inputs[i].default_value = value
        haze.inputs["Color"].default_value = linear(HAZE, 1)
        link(eye.outputs["View Distance"], fade.inputs[0])
        link(fade.outputs[0], blend.inputs[0])
        link(surface.outputs[0], blend.inputs[1])
        link(haze.outputs[0], blend.inputs[2])
        link(blend.outputs[0], nodes["Material Output"].inputs["Surface"])


def sky():
    """Warm at the horizon, pale blue-green above; what the camera sees also lights the scene."""
    world = bpy.context.scene.world = bpy.data.worlds.new("sky")
    world.use_nodes = True
    nodes, link = world.node_tree.nodes, world.node_tree.links.new
    where, split, ramp = (nodes.new("ShaderNode" + kind) for kind in ("TexCoord", "SeparateXYZ", "ValToRGB"))
    stops = ((0.0, "#8A6B4E"), (0.49, "#C59A72"), (0.5, HAZE), (0.56, "#E3C7A0"), (0.68, "#A9BDB8"), (1.0, "#5F8FA6"))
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


def light_and_shoot(path, size, samples, light, eye, at, lens_degrees, clear=False):
    """Makes the picture; with `clear` it has no background, and is a little brighter, to lie on dark panels."""
    scene = bpy.context.scene
    sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
    sun.rotation_euler = Vector(light).to_track_quat("-Z", "Y").to_euler()
    sun.data.energy, sun.data.color, sun.data.angle = 4.2, (1, 0.74, 0.47), 0.02
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.location = eye
    camera.rotation_euler = (Vector(at) - Vector(eye)).to_track_quat("-Z", "Y").to_euler()
    camera.data.sensor_fit, camera.data.clip_end = "VERTICAL", 1000
    camera.data.angle = math.radians(lens_degrees)
    for thing in (sun, camera):
        scene.collection.objects.link(thing)
    sky()
    shade()
    scene.camera = camera
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = "CYCLES", samples, False
    scene.cycles.max_bounces = 1
    scene.view_settings.view_transform = "Standard"
    scene.render.resolution_x, scene.render.resolution_y = size
    scene.render.film_transparent, scene.view_settings.exposure = clear, 0.7 * clear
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
    size = (1200, round(1200 * rows / columns))
    light_and_shoot(path, size, 24, STUDIO, FRONT * 30, (0, 0, 0), math.degrees(2 * math.atan(rows / 2 / 30)))


def scene_file(path, file, x, z, turn):
    """The props that a scene's objects name, from behind a place where a soldier stands."""
    with open(file, encoding="utf-8") as text:
        objects = json.load(text)["objects"]
    known = {}
    for thing in objects:
        name = thing.get("template", "").partition("/")[2]  # props/crate shows the model crate, as models/crate does
        if not os.path.exists(os.path.join(MODELS, name + ".glb")):
            continue
        (right, up, ahead), way = thing.get("at", (0, 0, 0)), thing.get("turn", (0, 0, 0))[1]
        matrix = place((-right, -ahead, up), (0, 0, -way), thing.get("scale", 1))
        if name not in known:
            meshes = load(name, Matrix.Identity(4))
            bpy.context.view_layer.update()
            known[name] = [(mesh.data, mesh.matrix_world.copy()) for mesh in meshes]
            for mesh in meshes:
                bpy.data.objects.remove(mesh)
        for data, local in known[name]:
            copy = bpy.data.objects.new(name, data)
            copy.matrix_world = matrix @ local
            bpy.context.scene.collection.objects.link(copy)
    stand, ahead = Vector((-x, -z, 0)), place(turn=(0, 0, -turn)) @ Vector((0, -1, 0))
    right = ahead.cross((0, 0, 1))
    eye = stand - ahead * 3 + right * 0.5 + Vector((0, 0, 2))
    light_and_shoot(path, (540, 960), 32, EVENING, eye, eye + ahead * 10 - Vector((0, 0, 1.2)), 62)


if __name__ == "__main__":
    out, *rest = arguments()
    bpy.ops.wm.read_factory_settings(use_empty=True)
    if rest[0] == "--scene":
        scene_file(out, rest[1], *map(float, rest[2:5]))
    else:
        side_by_side(out, rest)
