"""Makes content/models/moments: the props of the scripted moments, the dog, and the soldier's clips for them.

  blender -b --factory-startup -t 3 -P art/moments/make.py -- [PROP ...]      with names: the clips and only those props
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))

import bpy

import stage  # first: it finds the others
import bag, cage, case, charm, container, handover, takedown, vending
import skeleton
from build import Glb, clip
from kit import MODELS, arguments
from pose import Solver

model = stage.new_model("clips", 0, False)  # his skeleton without a skin, and his knife
rig, path = skeleton.build(bpy.context.scene), os.path.join(MODELS, "moments", "clips.glb")
solver = Solver(rig)
stage.SOLVER += [solver, Solver(rig)]
case.knife(model.part("Knife"))
model.save()
file = Glb(path)
for name, (seconds, pose) in stage.CLIPS.items():
    misses = []

    def watched(k):
        misses.append((solver.short, k * seconds))
        solver.short = 0
        return pose(k * seconds)
    solver.short = 0
    file.add(name, seconds, clip(solver, seconds, watched))
    if max(misses)[0] > .01:
        print("%s: a hand or foot falls %.2f m short at %.1f s" % (name, *max(misses)))
file.save()
for make in stage.PROPS:
    if make.__name__ in (arguments() or [make.__name__]):
        make()
