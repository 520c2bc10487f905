"""The films of the cases that fall, rattle and burst open, and their still: `blender -b -P video/case.py`. Needs ffmpeg.

Blender takes the case without a background; the glow, the rays and the sparks are painted around it.
"""
import math
import os
import random
import subprocess
import sys
import tempfile

import bpy
import numpy
from mathutils import Matrix, Vector
from PIL import Image, ImageDraw, ImageFilter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from palette import linear
from photograph import load
from pictures import TEXTURES

SIZE, RATE, FRAMES = 640, 30, 66
LANDS, RATTLES, BURSTS = .3, .6, 1.25  # seconds
FRONT = Vector((.42, -1, .42)).normalized()  # where the camera is
GROUND, GOLD = numpy.array((20, 24, 26)), numpy.array((255, 176, 46))
MOUTH = (.5, .56)  # where the light comes from, in the picture


def share(time, start, end):
    return min(max((time - start) / (end - start), 0), 1)


def lamp(kind, colour, strength, way=(0, 0, -1)):
    light = bpy.data.objects.new("lamp", bpy.data.lights.new("lamp", kind))
    light.rotation_euler = Vector(way).to_track_quat("-Z", "Y").to_euler()
    light.data.energy, light.data.color = strength, linear(colour)
    bpy.context.scene.collection.objects.link(light)
    return light


def studio():
    """Returns the lamp inside the case."""
    scene = bpy.context.scene
    lamp("SUN", "#FFE3BE", 4.2, (.6, .7, -.8))
    lamp("SUN", "#B9D6E8", 1.4, (-1, .2, -.2))
    scene.world = bpy.data.worlds.new("studio")
    scene.world.color = linear("#6A6966")
    camera = scene.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.location, camera.rotation_euler = FRONT * 3 + Vector((0, 0, .38)), (-FRONT).to_track_quat("-Z", "Y").to_euler()
    camera.data.angle = math.radians(24)
    scene.collection.objects.link(camera)
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising, scene.cycles.max_bounces = "CYCLES", 24, False, 0
    scene.view_settings.view_transform, scene.render.film_transparent = "Standard", True
    scene.render.resolution_x = scene.render.resolution_y = SIZE
    inside = lamp("POINT", "#FFB02E", 0)
    inside.location, inside.data.shadow_soft_size = (0, -.12, .5), .3
    return inside


def lining():
    """The model is solid: this is the light that fills it."""
    bpy.ops.mesh.primitive_plane_add(size=1, location=(0, 0, .297))
    glow = bpy.context.object
    glow.scale = (.57, .33, 1)
    material = bpy.data.materials.new("glow")
    material.use_nodes = True
    material.node_tree.nodes["Principled BSDF"].inputs["Emission"].default_value = linear("#FFC24A", 1)
    glow.data.materials.append(material)


def pose(time):
    """The case's place, and the angle of its lid."""
    fall = 1.1 * (1 - share(time, 0, LANDS) ** 2) + .05 * math.sin(math.pi * share(time, LANDS, LANDS + .18))
    rattle = share(time, RATTLES, BURSTS) * (time < BURSTS)
    hop = .07 * math.sin(math.pi * share(time, BURSTS, BURSTS + .25))
    opened = max(time - BURSTS, 0)
    lid = 108 * (1 - math.exp(-11 * opened) * math.cos(17 * opened)) + 6 * rattle * abs(math.sin(time * 43))
    return Matrix.Translation((0, 0, fall + hop)) @ Matrix.Rotation(.09 * rattle * math.sin(time * 52), 4, "Y"), lid


def painted(case, time):
    y, x = (numpy.mgrid[:SIZE, :SIZE] + .5) / SIZE
    far, angle = numpy.hypot(x - MOUTH[0], y - MOUTH[1]), numpy.arctan2(y - MOUTH[1], x - MOUTH[0])
    burst = share(time, BURSTS, BURSTS + .15)
    rim = numpy.clip(1 - numpy.hypot(x - .5, y - .5) * 2, 0, 1)  # the picture's edge is the menu's ground
    rays = numpy.clip(numpy.sin(angle * 12 + time * 2.2) * 3, 0, 1)
    light = rim * (.22 + .3 * share(time, RATTLES, BURSTS) + burst * (.35 + .75 * rays))
    picture = Image.fromarray((GROUND + (GOLD - GROUND) * numpy.clip(light, 0, 1)[..., None]).astype("uint8"))
    picture.paste(case.filter(ImageFilter.MedianFilter(3)), mask=case)  # without the grain of few samples
    draw, dice = ImageDraw.Draw(picture, "RGBA"), random.Random(1)
    for _ in range(46 * (time > BURSTS)):
        age, way, speed = time - BURSTS, dice.uniform(-.8, .8), dice.uniform(.35, 1.05)
        at = (MOUTH[0] + math.sin(way) * speed * age * .7, MOUTH[1] - math.cos(way) * speed * age + .55 * age * age)
        radius = SIZE * dice.uniform(.004, .0125) * (1 - share(age, .3, .85))
        if radius > 1.5:
            draw.regular_polygon((at[0] * SIZE, at[1] * SIZE, radius), 4, 45, fill="#FFE9B0")
    flash = burst * (.3 + .9 * (1 - share(time, BURSTS + .1, BURSTS + .5))) * numpy.exp(-(far / .15) ** 2)
    return numpy.clip(numpy.asarray(picture) + flash[..., None] * (255, 214, 130), 0, 255).astype("uint8")


def film(model, name):
    bpy.ops.wm.read_factory_settings(use_empty=True)
    load("items/" + model, Matrix())
    lining()
    case, lid = bpy.data.objects.new("case", None), bpy.data.objects["Lid"]
    for thing in list(bpy.context.scene.objects):
        if thing.parent is None:
            thing.parent = case
    bpy.context.scene.collection.objects.link(case)
    inside, lid.rotation_mode = studio(), "XYZ"

    videos = os.path.join(TEXTURES, "..", "videos")
    os.makedirs(videos, exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        for frame in range(FRAMES):
            time = frame / RATE
            case.matrix_world, angle = pose(time)
            lid.rotation_euler.x, inside.data.energy = -math.radians(angle), 9 * share(time, BURSTS, BURSTS + .1)
            path = bpy.context.scene.render.filepath = os.path.join(folder, f"{frame:02}.png")
            bpy.ops.render.render(write_still=True)
            Image.fromarray(painted(Image.open(path), time)).save(path)
        Image.open(os.path.join(folder, "00.png")).resize((120, 120)).save(os.path.join(TEXTURES, "ui", "case-opening.png"))
        subprocess.run(["ffmpeg", "-y", "-loglevel", "error", "-framerate", str(RATE), "-i", os.path.join(folder, "%02d.png"),
                        "-c:v", "libvpx", "-pix_fmt", "yuv420p", "-auto-alt-ref", "0", "-crf", "8", "-b:v", "900k",
                        os.path.join(videos, name + ".ivf")], check=True)


film("case-yard", "case-opening-yard")
film("case-command", "case-opening-command")
film("case-field", "case-opening")
