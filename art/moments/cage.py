"""He lets the dog out of a cage at his left, or calls a stray one to his hand."""
import math

from mathutils import Matrix, Vector

from clips import ready
from dog import TROT, head_of, leaving, sniffing
from pose import FIST, ON_GRIP, ON_GUARD, RELAXED, Held, through
from skeleton import turn
from stage import FLAT, clip, hinge, keyed, kneeling, left, moved, new_model, piece, prop, resting, save, span, standing

NEAR, FAR, FRONT, BACK, HIGH = .42, 1.18, -.62, -2.1, 1.12  # NEAR and FAR: the sides, to his left
BOLT = Vector((NEAR + .1, FRONT + .035, .74))
IN_CAGE = Matrix.Translation(((NEAR + FAR) / 2, -1.32, 0)) @ Matrix.Rotation(math.pi, 4, "Z")
AT_HAND = Matrix.Translation((.32, -1.08, 0)) @ Matrix.Rotation(math.pi, 4, "Z")
ARRIVES = 2 + 2.6 / TROT  # the stray, from 2.6 m further on


def moves(t):
    door = hinge((FAR, FRONT, 0), "Z", -keyed(t, (2.3, 0), (3.6, 156), (3.9, 148)))
    return {"Door": door, "Bolt": door @ Matrix.Translation((.075 * span(t, 1.42, 1.56), 0, 0))}


def bars(part, start, end, count, low=.04):
    start, end = Vector(start), Vector(end)
    for i in range(1, count):
        at = start.lerp(end, i / count)
        part.rod((at.x, at.y, low), (at.x, at.y, HIGH - .03), .008, "steel", 4)
    for z in (low, .56, HIGH - .03):
        part.beam((start.x, start.y, z), (end.x, end.y, z), (.026, .026), "dark-steel")


@prop
def cage():
    model, middle = new_model("cage", .2), Vector(((NEAR + FAR) / 2, (FRONT + BACK) / 2, 0))
    body = model.part("Cage")
    for x in (NEAR - .03, FAR + .03):
        bars(body, (x, FRONT), (x, BACK), 12)
        for y in (FRONT, BACK):
            body.box((.05, .05, HIGH), (x, y, HIGH / 2), "rust", bevel=.008)
    body.planks((FAR - NEAR, .025, HIGH), 5, "wood-grey", (middle.x, BACK, HIGH / 2))
    body.box((FAR - NEAR, FRONT - BACK, .012), middle + Vector((0, 0, .006)), "grass")
    body.beam((NEAR, FRONT, HIGH), (FAR, FRONT, HIGH), (.05, .05), "rust")
    body.sheet([[(NEAR - .1 + i * .06, y, HIGH + .03 + i % 2 * .02) for i in range(17)] for y in (BACK - .08, middle.y - .1)], "teal")
    for i in range(6):
        body.rod((NEAR, FRONT - .12 * (i + 1), HIGH - .02), (FAR, FRONT - .12 * (i + 1), HIGH - .02), .008, "steel", 4)
    body.box((.035, .04, .07), (NEAR - .02, BOLT.y, BOLT.z), "dark-steel", bevel=.005)
    body.lathe([(.07, .012), (.1, .07), (.09, .07), (.065, .03), (0, .03)], "steel", 10, at=(FAR - .1, FRONT - .5, 0), tint=1.3)

    door = piece(model, "Door", (FAR, FRONT, 0))
    bars(door, (NEAR + .015, FRONT), (FAR - .015, FRONT), 6, .07)
    for x in (NEAR + .015, FAR - .015):
        door.box((.03, .03, HIGH - .08), (x, FRONT, HIGH / 2 + .02), "dark-steel")
    door.box((.22, .014, .11), (NEAR + .12, FRONT + .012, BOLT.z), "amber", bevel=.004)
    bolt = piece(model, "Bolt", BOLT)
    bolt.rod(BOLT + Vector((-.14, 0, 0)), BOLT + Vector((.04, 0, 0)), .011, "steel", tint=1.5)
    bolt.rod(BOLT, BOLT + Vector((0, .06, 0)), .012, "steel", tint=1.5)
    save(model, Shut=(0, moves), Open=(4, moves))


def stroking(head, t, fingers):
    """His left hand goes over the dog's head and down its neck, again and again."""
    along = .5 - .5 * math.cos(t * 6.5)
    return left(head @ Vector((0, -.04 + .07 * along, .115 - .01 * along)), fingers, (0, 0, -1))


@clip(9.5)
def OpenCage(t):
    def turned(lean, yaw, look, head):
        return kneeling(lean, yaw, look, .04).but(head=turn(head, look), hips_turn=turn(yaw * .4, 8))
    rest, work, greeting = kneeling(), turned(24, 14, 22, 34), turned(10, 46, 16, 70)
    pose = through(t, (0, standing()), (.85, rest), (1.3, work), (2.3, work), (2.75, turned(24, 36, 16, 44)), (3.6, turned(8, 22, 14, 34)),
                   (4.4, turned(8, 24, 14, 36)), (5.5, greeting), (6.4, greeting), (7, turned(16, 50, 18, 76)), (9.5, turned(13, 50, 16, 76)))
    knob = moved(left(BOLT + Vector((-.01, .075, .005)), (.4, -.9, 0), (-.3, -.1, -.95)), moves(min(t, 2.64))["Bolt"])
    calling = left((.36, -.12, .66), (.8, -.55, .1), (0, 0, 1))
    offered = left((.4, .24, .6), (1, .1, .1), (0, 0, 1))
    pat = stroking(IN_CAGE @ head_of(leaving(min(max(t - 4, 0), 4))), t, (1, -.25, .1))
    beckon = max(0, math.sin((t - 3.3) * 11)) * (span(t, 3.3, 3.4) - span(t, 4.3, 4.5))
    return resting(pose, t).but(
        left=keyed(t, (.7, pose.left), (1.3, knob), (2.62, knob), (3.3, calling), (4.5, calling), (5.3, offered), (6.2, offered),
                   (6.6, moved(pat, Matrix.Translation((-.15, 0, .06)))), (6.9, pat), (7.85, pat), (8.4, offered), (9.4, rest.left)),
        fingers=(keyed(t, (1.1, RELAXED), (1.35, FIST), (2.62, FIST), (2.8, keyed(beckon, (0, FLAT), (1, FIST)))), RELAXED))


@clip(9.5)
def TakeDogCut(t):
    """He keeps his weapon, upright in his right hand."""
    def down(lean, look):
        return kneeling(lean, -10, look, .04).but(weapon=Held("body", (-.36, -.2, .62), turn(-10, -72)), head=turn(14, look))
    pose = through(t, (0, ready()), (1, down(14, 6)), (ARRIVES, down(18, 20)), (ARRIVES + 1.8, down(18, 22)), (ARRIVES + 2.5, down(32, 16)))
    offered = left((.31, -.42, .6), (.05, -1, .1), (0, 0, 1))
    pat = stroking(AT_HAND @ head_of(sniffing(min(max(t - ARRIVES, 0), 5))), t, (0, -1, .1))
    beckon = max(0, math.sin((t - 1.2) * 11)) * (span(t, 1.2, 1.3) - span(t, 2.6, 2.8))
    return resting(pose, t).but(
        left=keyed(t, (.2, ready().left), (1.1, offered), (ARRIVES + 1.7, offered), (ARRIVES + 2.2, moved(pat, Matrix.Translation((0, .25, .06)))),
                   (ARRIVES + 2.6, pat)),
        fingers=(keyed(t, (.2, ON_GUARD), (1, keyed(beckon, (0, FLAT), (1, FIST)))), ON_GRIP))
