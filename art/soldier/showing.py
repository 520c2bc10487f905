"""How the soldier shows a weapon in the armoury, in a file of its own: content/models/soldier-showing.glb.

  blender -b --factory-startup -t 3 -P art/soldier/showing.py
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import bpy

from body import Skin
from build import Glb, bind, clip
from clips import TURN, breathe
from kit import MODELS, Model
from pose import RELAXED, TRIGGER, Foot, Pose, Solver, carried, hand
from skeleton import turn


def showing(k, grip, yaw, pitch, elbow):
    """Half turned away, the weapon in one hand: it stands against the sky, with its charm on the side that is seen."""
    sway, chest = math.sin(TURN * k), turn(-36, -3, 2)
    pose = Pose(hips=(.02, 0, .952), hips_turn=turn(-26, 0, 3), chest=chest, head=turn(-34 + 9 * sway, -3, 3),
                weapon=carried(chest, grip, yaw + 5 * sway, pitch + 2 * math.cos(TURN * k), 7 * sway),
                left=hand("L", "chest", (.27, -.03, -.38), (-.10, -.3, -.9), (-.9, .1, 0)),
                feet=(Foot(.13, -.13, 0), Foot(-.15, .09, -52)), knees=(4, 6), elbows=((.6, .5, -1), elbow),
                fingers=(RELAXED, TRIGGER))
    return breathe(pose, k, 1, .6)


def ShowRifle(k):
    return showing(k, (-.50, -.10, -.02), -78, -27, (-.5, .4, -1))


def ShowSidearm(k):
    return showing(k, (-.60, .04, .15), -108, -16, (-.2, .2, -1))


if __name__ == "__main__":
    model = Model("soldier-showing", reach=0, ground=False, plain=True)
    model.parts.append(Skin("Speck"))
    model.parts[0].box((.01, .01, .01), (0, 0, 1), "white", bone="hips")  # a model needs a mesh, and bones need a skin
    model.save()
    rig, path = bind(model), os.path.join(MODELS, "soldier-showing.glb")
    bpy.ops.export_scene.gltf(filepath=path, export_animations=False)
    file, solver = Glb(path), Solver(rig)
    for pose in ShowRifle, ShowSidearm:
        solver.short = 0
        file.add(pose.__name__, 4, clip(solver, 4, pose))
        if solver.short > .004:
            print(f"{pose.__name__}: a hand or foot falls {solver.short * 100:.1f} cm short")
    file.save()
