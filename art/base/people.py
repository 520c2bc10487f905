"""Who lives at the base: content/models/base/people.glb, with a mesh for each kind and what they do all day.

  blender -b --factory-startup -t 3 -P art/base/people.py

They are seen from above and from afar, so what tells them apart is on head and shoulders. Whoever sits has his seat
0.42 m behind his root, and 0.44 m high.
"""
import math
import os
import sys

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path[:0] = [os.path.join(ART, "soldier"), ART]

from mathutils import Vector

from body import share
from build import write_bodies
from clips import TURN, breathe, gait
from kit import PAINTS
from pose import ON_GRIP, RELAXED, Foot, Held, Pose, ease, hand, through
from raiders import arm, head, leg, trunk
from skeleton import SIDES, turn

PAINTS.update({"guard": ("#1E9BEA", 0.9, 0), "coat": ("#FFFFFF", 0.9, 0), "copper": ("#B8552A", 0.9, 0)})


def figure(body, wide, sleeve, shirt, trousers):
    trunk(body, wide, wide)
    head(body, "tan")
    for s, x in SIDES:
        arm(body, s, x, wide, sleeve)
        leg(body, s, x, wide)
    paints = {"raider": shirt, "slate": trousers}
    body.faces = [(at, paints.get(paint, paint), tint) for at, paint, tint in body.faces]


def dome(body, rings, paint, y=0.0):
    body.loft([((0, y, z), r, r * 1.14) for z, r in rings], paint, bone="head", sides=10, tint=1.15)


def soldier(body):
    figure(body, 1.12, .72, "guard", "khaki")
    body.loft([((0, .002, 1.07), .20, .152), ((0, .002, 1.32), .212, .158)], "olive", bone=share("spine", "chest", .6))
    dome(body, ((1.73, .134), (1.80, .124), (1.86, .092), (1.89, .04)), "olive")
    dome(body, ((1.745, .138), (1.785, .132)), "guard")


def mechanic(body):
    figure(body, 1.16, .34, "guard", "olive")
    dome(body, ((1.75, .098), (1.81, .098), (1.855, .066)), "amber")
    body.box((.16, .13, .016), (0, -.16, 1.765), "amber", bone="head")


def scientist(body, hair="white"):
    figure(body, 1.0, .72, "coat", "slate")
    for s, x in SIDES:
        body.loft([((.085 * x, .01, 1.04), .108, .136, "hips"), ((.11 * x, .015, .87), .122, .142, share("hips", "thigh" + s, .7)),
                   ((.125 * x, .02, .60), .128, .142, "thigh" + s)], "coat", sides=6, tint=1.15)
        body.box((.062, .016, .046), (.04 * x, -.108, 1.704), "water", bone="head")
    body.box((.07, .02, .30), (0, -.122, 1.33), "guard", bone="chest")
    dome(body, ((1.74, .098), (1.80, .100), (1.85, .06)), hair, .012)


def engineer(body):
    scientist(body, "copper")
    body.clump((.06, .07, .07), (0, .135, 1.78), "copper", bone="head")


# --- clips --------------------------------------------------------------------------------------------------------------

def hanging(side, swing=0.0):
    x = 1 if side == "L" else -1
    return hand(side, "chest", (.27 * x, -.04 - .2 * swing, -.36 + .05 * abs(swing)), (0, -.2 - .5 * swing, -.9), (-x, 0, 0))


def flat(side, at):
    return hand(side, "body", at, (0, -1, 0), (0, 0, -1))


def standing(**changes):
    return Pose(hips=(0, 0, .955), chest=turn(0, 2), weapon=hanging("R"), left=hanging("L"),
                feet=(Foot(.14, -.12, 10), Foot(-.14, -.08, -12)), knees=(4, 4), elbows=((.4, .8, -.5), (-.4, .8, -.5)),
                fingers=(RELAXED, RELAXED)).but(**changes)


def seated(**changes):
    return standing(hips=(0, .40, .555), feet=(Foot(.22, -.16, 16), Foot(-.21, -.08, -18)), knees=(16, 18)).but(**changes)


def Idle(k):
    return breathe(standing(head=turn(14 * math.sin(TURN * k))), k, 1.2, 2)


def Walk(k):
    """At 1.3 m/s."""
    left, bounce = math.cos(TURN * k), math.cos(2 * TURN * (k - .05))
    return standing(hips=(.018 * math.sin(TURN * k + .2), 0, .935 - .014 * bounce), hips_turn=turn(-7 * left, 2),
                    chest=turn(6 * left, 4), weapon=hanging("R", left), left=hanging("L", -left),
                    feet=gait(k, 1.3 * .9, -.36, .58, .095, 38, 16, .07, 44))


def Explain(k):
    beat = math.sin(3 * TURN * k)
    return standing(chest=turn(8 * math.sin(TURN * k), 3), head=turn(0, 6 * beat),
                    weapon=hand("R", "chest", (-.30 - .12 * beat, -.36, .02 + .10 * math.cos(3 * TURN * k)), (-.4, -1, .2), (.3, 0, 1)))


def Boast(k):
    """It was that big."""
    wide = .5 - .5 * math.cos(2 * TURN * k)
    left, right = (hand(s, "chest", ((.16 + .46 * wide) * x, -.38 + .14 * wide, .18 * wide), (.6 * x * wide, -1, .2), (-x, 0, 0))
                   for s, x in SIDES)
    return standing(chest=turn(0, 5 - 12 * wide), head=turn(0, -8 * wide), left=left, weapon=right)


def Point(k):
    away = ease(k / .2) * (1 - ease((k - .6) / .2))
    at = Vector((-.25, -.30, -.05)).lerp(Vector((-.60, -.32, .42)), away)
    return standing(chest=turn(-18 * away, 2), head=turn(-50 * away, -8 * away), weapon=hand("R", "chest", at, (-away, -.7, .4), (0, 0, -1)),
                    left=hand("L", "hips", (.22, -.03, .06), (-.3, -.8, -.5), (-1, 0, 0)))


def Inspect(k):
    """Takes the rifle from its cradle at 0.12, looks it over, sights along it and lays it back at 0.86."""
    def holding(at, yaw, pitch, roll, **changes):
        return standing(weapon=Held("body", at, turn(yaw, pitch, roll)), fingers=(RELAXED, ON_GRIP)).but(**changes)
    cradle = holding((-.15, -.50, 1.06), 90, 0, 0, chest=turn(8, 20), head=turn(0, 30))
    guard = hand("L", "weapon", (0, -.24, .02), (-1, 0, .3), (0, 0, 1))
    return through(k, (0, standing()), (.12, cradle),
                   (.26, holding((-.14, -.32, 1.24), 75, -18, -30, head=turn(10, 22), left=guard)),
                   (.42, holding((-.14, -.32, 1.26), 70, -34, 35, head=turn(16, 8, 10), left=guard)),
                   (.56, holding((-.12, -.27, 1.44), 10, -8, 0, chest=turn(-24, 4), head=turn(6, 10, -10), left=guard)),
                   (.70, holding((-.12, -.27, 1.44), 36, -14, 0, chest=turn(0, 4), head=turn(32, 6, -10), left=guard)),
                   (.86, cradle), (1, standing()))


def Typing(k):
    tap, look = math.sin(9 * TURN * k), math.sin(TURN * k)
    return standing(chest=turn(4 * look, 14), head=turn(24 * look, 8), left=flat("L", (.16, -.48, 1.05 + .025 * tap)),
                    weapon=flat("R", (-.16 + .08 * look, -.48, 1.05 - .025 * tap)))


def Blueprint(k):
    """Leans over the table and follows a line with his finger."""
    trace = math.sin(TURN * k)
    return standing(hips=(0, .06, .94), hips_turn=turn(0, 12), chest=turn(10 * trace, 34), head=turn(16 * trace, 42),
                    left=flat("L", (.32, -.48, .99)), weapon=flat("R", (-.12 + .2 * trace, -.62 + .06 * math.cos(2 * TURN * k), 1.0)))


def Sit(k):
    """Warms his hands, and nods along."""
    rub = .03 * math.sin(5 * TURN * k)
    return seated(chest=turn(0, 20 + 2 * math.sin(2 * TURN * k)), head=turn(16 * math.sin(TURN * k), 6 + 5 * math.sin(6 * TURN * k)),
                  left=hand("L", "body", (.05, -.10 + rub, .84), (0, -1, .3), (-1, 0, 0)),
                  weapon=hand("R", "body", (-.05, -.10 - rub, .84), (0, -1, .3), (1, 0, 0)))


def Guitar(k):
    """For the guitar of camp.py, which lies in his lap."""
    strum, chord = math.sin(8 * TURN * k), .05 * math.tanh(5 * math.sin(TURN * k))
    return seated(chest=turn(6, 10, 3 * math.sin(2 * TURN * k)), head=turn(22, 16 + 7 * math.sin(4 * TURN * k)),
                  left=hand("L", "body", (.40 + chord, .12, .95 + chord * .4), (0, -.5, 1), (0, -1, -.3)),
                  weapon=hand("R", "body", (-.08, .03, .82 + .07 * strum), (1, -.1, -.3), (0, 1, 0)),
                  elbows=((.6, .3, -1), (-1, 0, -.1)),
                  feet=(Foot(.22, -.16, 16, -14 * max(0, math.sin(4 * TURN * k))), Foot(-.21, -.08, -18)))


if __name__ == "__main__":
    write_bodies("base/people", (soldier, mechanic, scientist, engineer), (
        (4, Idle), (.9, Walk), (4, Explain), (4, Boast), (4, Point), (9, Inspect), (3, Typing), (5, Blueprint), (5, Sit), (4, Guitar)))
