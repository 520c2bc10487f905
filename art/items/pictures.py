"""The shop's pictures of its items, photographed from their models: `blender -b -P items/pictures.py -- [NAME ...]`.

Each is 256 x 256 without a background and goes to textures/ui/items. All stand in one studio: the key light from the upper
left, a cool one from the right, a strong one from behind that parts dark steel from dark panels.
"""
import json
import math
import os
import sys

import bpy
from mathutils import Matrix, Vector
from PIL import Image

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path[:0] = [ART, os.path.join(ART, "soldier")]
from kit import arguments, place
from look import HANG, soldier
from palette import linear
from photograph import load
from pictures import TEXTURES

SIZE = 256
FILLED = .94  # the share of the picture that a thing takes
FRONT = Vector((.30, -1, .34)).normalized()  # where the camera is
RIGHT = FRONT.cross((0, 0, -1)).normalized()
UP = FRONT.cross(RIGHT)

LONG, SHORT, WORN = (-74, 38), (-70, 14), (-10, 0)  # how far things are turned, and tilted in the picture
ITEMS = {  # picture: (model, view)
    "wren": ("pistol", SHORT), "bishop": ("weapons/bishop", SHORT), "hornet": ("weapons/hornet", SHORT),
    "heron": ("rifle", LONG), **{name: ("weapons/" + name, LONG) for name in (
        "swift", "boar", "corvus", "mongoose", "ox", "longbow", "harrier", "anvil", "porter", "drummer", "gemini", "salamander",
        "mule", "fire-gun")},
    "attack-drone": ("items/attack-drone", (-30, 28)),
    "frag-grenade": ("grenade", (-40, 12)), "stick-grenade": ("items/stick-grenade", (-20, 34)),
    "aid-kit": ("items/aid-kit", (-24, 0)), "field-kit": ("items/field-kit", (-24, 0)),
    **{name: ("items/" + name, (-26, 0)) for name in ("case-yard", "case-field", "case-command")},
    **{name: ("items/" + name, (-24, -10)) for name in ("charm-tags", "charm-dice", "charm-cartridge", "charm-star")},
    "dog": ("moments/dog", (-28, 0)),
    "charm-duck": ("items/charm-duck", (-52, 0)),
    **{name: ("outfits/" + name, WORN) for name in (
        "yard-helmet", "filter-mask", "ghost-mask", "ridge-helmet", "scout-rig", "yard-vest", "bulwark", "bastion",
        "field-trousers", "patrol-trousers", "guard-greaves", "yard-boots", "march-boots", "ram-boots")},
}
SKINS = ("skin-sand", "skin-pine", "skin-frost", "skin-teal", "skin-dusk", "skin-night")  # their colours stand in data/materials/skins


def solid(meshes):
    """The same meshes as they look, without the skeleton that some hang on."""
    graph = bpy.context.evaluated_depsgraph_get()
    copies = []
    for mesh in meshes:
        copy = bpy.data.objects.new("item", bpy.data.meshes.new_from_object(mesh.evaluated_get(graph)))
        copy.matrix_world = mesh.matrix_world
        mesh.hide_render = True
        bpy.context.scene.collection.objects.link(copy)
        copies.append(copy)
    return copies


def dressed(skin):
    """The soldier with his rifle, without helmet and vest, his cloth in the colour of that skin."""
    rig, clips = soldier()
    rig.animation_data.action = clips["Idle"]
    rig.matrix_world = place(turn=(0, 0, 38)) @ rig.matrix_world
    bpy.context.scene.frame_set(0)
    with open(os.path.join(TEXTURES, "..", "data", "materials", "skins", skin.removeprefix("skin-") + ".json")) as file:
        colour = linear(json.load(file)["Values"]["_BaseColor"], 1)
    for node in bpy.data.materials["cloth"].node_tree.nodes:
        if node.label == "Color Factor":
            next(way for way in node.inputs if way.type == "RGBA" and not way.is_linked).default_value = colour
    for thing in bpy.data.objects:
        thing.hide_render = True
    return [bpy.data.objects["Body"], *load("rifle", rig.matrix_world @ rig.pose.bones["weaponR"].matrix @ HANG)]


def fill(meshes, above=-math.inf):
    """Brings them before the camera, as large as the picture allows; what lies below `above` may be cut off."""
    bpy.context.view_layer.update()
    points = [point for mesh in meshes for v in mesh.data.vertices if (point := mesh.matrix_world @ v.co).z > above]
    centre, size = Vector(), 0
    for axis in (RIGHT, UP):
        along = [p.dot(axis) for p in points]
        centre += axis * (max(along) + min(along)) / 2
        size = max(size, max(along) - min(along))
    move = Matrix.Scale(FILLED / size, 4) @ Matrix.Translation(-centre)
    for mesh in meshes:
        mesh.matrix_world = move @ mesh.matrix_world


def lamp(way, colour, strength):
    light = bpy.data.objects.new("lamp", bpy.data.lights.new("lamp", "SUN"))
    light.rotation_euler = Vector(way).to_track_quat("-Z", "Y").to_euler()
    light.data.energy, light.data.color, light.data.angle = strength, linear(colour), .12
    bpy.context.scene.collection.objects.link(light)


def shoot(path):
    scene = bpy.context.scene
    lamp(RIGHT * .75 - UP * .75 - FRONT * .8, "#FFE3BE", 4.6)
    lamp(-RIGHT * .9 - UP * .1 - FRONT * .45, "#B9D6E8", 1.5)
    lamp(-RIGHT * .35 - UP * .8 + FRONT * .75, "#FFF1DC", 5.0)
    world = scene.world = bpy.data.worlds.new("studio")
    world.color = linear("#A9A7A0")
    camera = scene.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.data.type, camera.data.ortho_scale = "ORTHO", 1
    camera.location, camera.rotation_euler = FRONT * 20, (-FRONT).to_track_quat("-Z", "Y").to_euler()
    scene.collection.objects.link(camera)
    for material in bpy.data.materials:
        if material.node_tree:
            material.node_tree.nodes["Principled BSDF"].inputs["Specular"].default_value = .25
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = "CYCLES", 96, False
    scene.cycles.max_bounces, scene.view_settings.view_transform, scene.view_settings.exposure = 1, "Standard", .25
    scene.render.resolution_x = scene.render.resolution_y = SIZE
    scene.render.film_transparent, scene.render.filepath = True, path
    bpy.ops.render.render(write_still=True)
    Image.open(path).save(path, optimize=True)  # without the date that Blender notes in it


for name in arguments() or (*ITEMS, *SKINS):
    if name in SKINS:
        fill(solid(dressed(name)), above=.78)
    else:
        model, (turn, tilt) = ITEMS[name]
        bpy.ops.wm.read_factory_settings(use_empty=True)
        fill(solid(load(model, Matrix.Rotation(math.radians(-tilt), 4, FRONT) @ place(turn=(0, 0, turn)))))
    shoot(os.path.join(TEXTURES, "ui", "items", name + ".png"))
