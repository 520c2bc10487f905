"""Reads content/models/soldier.glb back and measures what a player would see go wrong. Ends with 1 when anything does.

  blender -b --factory-startup -t 3 -P art/soldier/check.py

Every clip is there with its length; loops close and move; no bone turns over from one frame to the next; nothing is under
the ground; a foot on the ground moves back at the clip's speed; in poses that shoot, the rifle lies along `aim` and the left hand is on the handguard.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))

import bpy
from mathutils import Vector

import clips
from look import soldier

AHEAD = Vector((0, 0, 1))  # of a socket
faults = []


def wrong(clip, text):
    faults.append(text)
    print(f"{clip}: {text}")


def frames(clip, seconds):
    """Matrices of all bones, thirty times a second."""
    rig.animation_data.action = action = taken[clip]
    length, count = action.frame_range[1] - action.frame_range[0], max(1, round(seconds * 30))
    if seconds and abs(length - seconds * 30) > .01:
        wrong(clip, f"lasts {length / 30:.3f} s, not {seconds:.3f}")
    for i in range(count + 1 if seconds else 1):
        at = action.frame_range[0] + length * i / count
        bpy.context.scene.frame_set(int(at), subframe=at % 1)
        yield {bone.name: bone.matrix.copy() for bone in rig.pose.bones}


rig, taken = soldier()
for name, (seconds, loop, _) in clips.CLIPS.items():
    if name not in taken:
        wrong(name, "is missing")
        continue
    poses = list(frames(name, seconds))
    if loop:
        gap = max((poses[0][b].translation - poses[-1][b].translation).length for b in poses[0])
        if gap > .002:
            wrong(name, f"jumps {gap * 100:.1f} cm at its end")
        if len(poses) > 2 and max((poses[0][b].translation - poses[len(poses) // 3][b].translation).length
                                  for b in poses[0]) < .001:
            wrong(name, "does not move")
    turn, bone = max((math.degrees(2 * math.acos(min(1, abs(a[b].to_quaternion().dot(c[b].to_quaternion()))))), b)
                     for a, c in zip(poses, poses[1:] or poses) for b in a)
    if turn > 80:
        wrong(name, f"{bone} turns {turn:.0f} degrees within a frame")
    low = min(pose[b].translation.z for pose in poses for b in ("toeL", "toeR", "footL", "footR", "handL", "handR",
                                                                "shinL", "shinR"))
    if low < .02:
        wrong(name, f"{low * 100:.1f} cm over the ground is too low for a joint")
    speed = {"Run": clips.RUN, "Walk": clips.WALK}.get(name)
    if speed:
        for side in "LR":
            steps = [(b["toe" + side].translation - a["toe" + side].translation) * 30 for a, b in zip(poses, poses[1:])
                     if max(a["toe" + side].translation.z, b["toe" + side].translation.z) < .034]
            slide = max(abs(step.y - speed) for step in steps)
            if len(steps) < 3 or slide > .05:
                wrong(name, f"foot {side} slides up to {slide:.2f} m/s in {len(steps)} frames on the ground")
    if name.startswith(("Aim", "LeanOut", "Primary", "Lying")):
        for pose in poses:
            off = math.degrees((pose["aim"].to_3x3() @ AHEAD).angle(pose["weaponR"].to_3x3() @ AHEAD))
            palm = (pose["weaponL"].translation - pose["weaponR"] @ Vector((0, .062, .30))).length
            if off > .5 or palm > .02:
                wrong(name, f"rifle {off:.1f} degrees off its aim, left hand {palm * 100:.1f} cm off the handguard")
                break
print(f"{len(clips.CLIPS)} clips, {len(faults)} faults")
sys.exit(bool(faults))
