"""How the soldier shows a weapon in the armoury, in a file of its own: content/models/soldier-showing.glb.

  blender -b --factory-startup -t 3 -P art/soldier/showing.py
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

from build import write_clips
from clips import TURN, breathe
from pose import RELAXED, TRIGGER, Foot, Pose, carried, hand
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
    write_clips("soldier-showing", [(pose.__name__, 4, pose) for pose in (ShowRifle, ShowSidearm)])
