"""The flat square that bullet marks and signs on the ground are shown on, 1 m wide and facing -y: `blender -b -P fx/mark.py`."""
import os
import sys

import bpy

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import MODELS, Model

model = Model("mark", reach=0, ground=False)
corners = [(x / 2, 0, z / 2) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
model.part("Mark").solid(corners, [(0, 1, 2, 3)], "white", bare=True, tint=1.25)
model.save()

# The whole picture once, in place of a metre of a tiling one.
for corner in bpy.data.meshes["Mark"].uv_layers["Metres"].data:
    corner.uv = [at + 0.5 for at in corner.uv]
bpy.ops.export_scene.gltf(filepath=os.path.join(MODELS, "mark.glb"), export_animations=False)
