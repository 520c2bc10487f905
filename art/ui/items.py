"""The shop's pictures of things, photographed from their models: `blender -b -P ui/items.py -- [NAME ...]`."""
import math
import os
import sys

import bpy
from mathutils import Matrix
from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import arguments, place
from photograph import FRONT, fit, load, shoot
from pictures import TEXTURES

ITEMS = {  # name of the model: how far it is turned, and how far it is tilted in the picture
    "rifle": (-68, 36),
    "pistol": (-62, 14),
    "grenade": (-40, 12),
    "magazine": (-62, 16),
    "crate": (12, 0),
    "crate-small": (12, 0),
}

for name in arguments() or ITEMS:
    turn, tilt = ITEMS[name]
    bpy.ops.wm.read_factory_settings(use_empty=True)
    fit(load(name, Matrix.Rotation(math.radians(-tilt), 4, FRONT) @ place(turn=(0, 0, turn))), 0, 0)
    path = os.path.join(TEXTURES, "ui", f"item-{name}.png")
    shoot(path, (256, 256), 1, 96, clear=True)
    Image.open(path).save(path, optimize=True)  # without the date that Blender notes in it
