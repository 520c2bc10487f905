"""The clips of a soldier at the wheel and in the saddle, in a file of their own: content/models/vehicles/riding.glb.

  blender -b --factory-startup -t 3 -P art/soldier/riding.py

His root stays on the ground, below the seat. The measures are those of props/vehicles.py; he gets on and off at the left.
"""
import math
import os
import sys
from dataclasses import replace

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

from mathutils import Vector

from build import write_clips
from clips import TURN, breathe, flow, ready, stepping, unarmed
from pose import ON_GRIP, ON_GUARD, RELAXED, Foot, Held, Pose, ease, hand, mix
from skeleton import turn


def from_root(pose, x):
    """A pose that was laid out round the seat, as a root that stands x to the left of it sees it."""
    return pose.but(hips=pose.hips - Vector((x, 0, 0)), feet=tuple(replace(foot, x=foot.x - x) for foot in pose.feet))


def gone(k, start, end, metres):
    """How far the state's `path` has taken his root."""
    return metres * min(1, max(0, (k - start) / (end - start)))


def at_wheel(root=0.0, steer=0.0):
    """Both hands on the wheel: left, right."""
    return (hand("L", "body", (.17 - root, -.47, 1.33 + steer), (-.1, -.75, .65), (-1, 0, -.1)),
            hand("R", "body", (-.17 - root, -.47, 1.33 - steer), (.1, -.75, .65), (1, 0, -.1)))


def CarSit(k):
    left, right = at_wheel(steer=.025 * math.sin(TURN * k))
    return breathe(Pose(hips=(0, .04, .97), hips_turn=turn(0, -10), chest=turn(0, 6), head=turn(9 * math.sin(TURN * k), 2),
                        left=left, weapon=right, feet=(Foot(.15, -.68, 6, -20, .56), Foot(-.14, -.68, -6, -20, .56)),
                        knees=((.2, -.5, 1), (-.2, -.5, 1)), fingers=(ON_GUARD, ON_GUARD)), k)


def CarOut(k):
    """He pushes the door open, swings his legs out, ducks under the roof and stands 1.15 m to the left."""
    t, root, free = k * 1.7, gone(k, .3, .85, 1.15), unarmed()
    pose = from_root(Pose(
        hips=flow(t, (0, 0, .04, .97), (.3, .04, .02, .97), (.62, .34, -.06, .98), (.95, .76, -.10, .86), (1.2, 1.02, -.04, .84),
                  (1.6, 1.135, .015, .945)),
        hips_turn=turn(*flow(t, (0, 0, -10, 0), (.3, 14, -6, 0), (.62, 58, 4, 4), (.95, 62, 18, 0), (1.2, 34, 14, 0),
                             (1.6, -14, 1, -2))),
        chest=turn(*flow(t, (0, 0, 6, 0), (.3, 30, 12, 8), (.62, 62, 34, 6), (.95, 58, 36, 0), (1.2, 26, 20, 0),
                         (1.6, -6, 4, 0))),
        head=turn(*flow(t, (0, 0, 2), (.25, 55, 8), (.62, 72, 26), (.95, 50, 16), (1.25, 10, 4), (1.6, 4, 3))),
        feet=(stepping(t, (0, .15, -.68, 6, -20, .56), (.25, .17, -.64, 12, -10, .58), (.55, .72, -.42, 60, 10, .52),
                       (.86, 1.12, -.26, 55, 0, 0), (1.25, 1.12, -.26, 45, 0, 0), (1.38, 1.2, -.2, 28, 5, .06),
                       (1.52, 1.285, -.16, 12, 0, 0)),
              stepping(t, (0, -.14, -.68, -6, -20, .56), (.35, -.10, -.64, 6, -10, .57), (.66, .42, -.50, 45, 15, .56),
                       (.88, .62, -.40, 45, 30, .46), (1.04, .86, -.16, 20, 20, .2), (1.2, 1.005, .04, -10, 0, 0),
                       (1.6, 1.005, .04, -28, 0, 0))),
        knees=tuple(flow(t, (0, x, -.5, 1), (.62, .8, -.4, .8), (1.1, .6, -.8, .1), (1.6, x, -1, .1)) for x in (.2, -.2))), root)
    left, right = at_wheel(root)
    door = hand("L", "body", flow(t, (.2, .44 - root, -.30, 1.22), (.55, .80 - root, -.44, 1.28)), (.3, -.7, .6), (.9, .2, -.2))
    left = mix(left, door, ease(t / .2)) if t < .7 else mix(door, free.left, ease((t - .7) / .4))
    return pose.but(left=left, weapon=mix(right, free.weapon, ease((t - .25) / .6)),
                    fingers=(mix(ON_GUARD, RELAXED, ease(t / .5)),) * 2)


def at_bars(root=0.0):
    """The left hand on its grip; the right one keeps his rifle, laid over the other."""
    return (hand("L", "body", (.31 - root, -.385, 1.15), (-.05, -.95, -.2), (0, .2, -1)),
            Held("body", (-.29 - root, -.34, 1.19), turn(6, -8)))


def MotoIdle(k):
    left, right = at_bars()
    bump = math.sin(3 * TURN * k)
    return Pose(hips=(0, .20, .97 + .008 * bump), hips_turn=turn(0, 16), chest=turn(0, 32 + 1.5 * bump), head=turn(0, 2),
                left=left, weapon=right, feet=(Foot(.23, -.06, 8, 12, .30), Foot(-.23, -.06, -8, 12, .30)),
                knees=((.35, -1, .3), (-.35, -1, .3)), elbows=((1, .3, -.3), (-1, .3, -.3)), fingers=(ON_GRIP, ON_GRIP))


def MotoExit(k):
    """The left foot down, the right leg back over the saddle; he ends 0.7 m to the left."""
    t, root, end = k * 1.1, gone(k, .1, .9, .7), ready()
    pose = from_root(Pose(
        hips=flow(t, (0, 0, .20, .97), (.28, .24, .12, .93), (.55, .44, .06, .93), (.8, .62, .04, .89), (1.1, .685, .015, .945)),
        hips_turn=turn(*flow(t, (0, 0, 16, 0), (.28, -10, 30, 12), (.52, -34, 52, 22), (.8, -26, 18, 0), (1.1, -14, 1, -2))),
        chest=turn(*flow(t, (0, 0, 32, 0), (.28, -12, 40, 4), (.52, -28, 50, 4), (.8, -22, 22, 0), (1.1, -12, 5, -1))),
        head=turn(*flow(t, (0, 0, 2), (.5, -8, 14), (1.1, 4, 3))),
        feet=(stepping(t, (0, .23, -.06, 8, 12, .30), (.25, .52, -.10, 6, 0, 0), (.78, .52, -.10, 6, 0, 0),
                       (.9, .68, -.14, 10, 8, .07), (1.04, .835, -.16, 12, 0, 0)),
              stepping(t, (0, -.23, -.06, -8, 12, .30), (.2, -.26, .16, -20, 40, .46), (.38, -.16, .68, -40, 80, .92),
                       (.54, .2, .84, -40, 90, .90), (.68, .48, .5, -34, 50, .34), (.8, .555, .04, -28, 0, 0))),
        knees=((.3, -1, .2), flow(t, (0, -.35, -1, .3), (.45, -1, -.2, -.4), (.8, -.4, -1, .1))),
        elbows=mix(((1, .3, -.3), (-1, .3, -.3)), end.elbows, ease(k))), root)
    left, right = at_bars(root)
    return pose.but(left=mix(left, end.left, ease((t - .6) / .4)), weapon=mix(right, end.weapon, ease((t - .12) / .6)),
                    fingers=(mix(ON_GRIP, ON_GUARD, ease(k)), ON_GRIP))


def MotoEnter(k):
    return MotoExit(1 - k)


if __name__ == "__main__":
    write_clips("vehicles/riding", [(pose.__name__, seconds, pose) for seconds, pose in (
        (3, CarSit), (1.7, CarOut), (1, MotoIdle), (1.1, MotoExit), (1.1, MotoEnter))])
