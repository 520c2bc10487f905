"""A depot's first-aid dispenser: a coin, a turn of the crank, and a capsule drops from the drum into the tray."""
import math

from mathutils import Matrix, Vector

from clips import flow
from pose import FIST, RELAXED, through
from skeleton import turn
from stage import (FLAT, PINCH, clip, hinge, keyed, left, left_socket, moved, new_model, piece, prop, resting, right, save,
                   span, standing)

FRONT = -.60
SLOT, CRANK, ARM = Vector((-.30, FRONT, 1.17)), Vector((-.10, FRONT, 1.03)), .085
DRUM, TRAY, BALL = Vector((0, FRONT - .27, 1.66)), Vector((.22, FRONT + .045, .86)), .062
GRAB = left(TRAY + Vector((.03, .03, -.03)), (-.2, -.95, .1), (-.65, .1, .75))
GREEN = {"paint": "bottle", "tint": 1.1}


def cranked(t):
    return hinge(CRANK, "Y", 360 * span(t, 1.45, 2.25))


def acting(t):
    return {"Crank": cranked(t), "Pivot": Matrix.Translation((0, -.2, .16))}


def dropping(t):
    y, z = flow(t, (0, -.2, .16), (.16, -.1, .09), (.3, -.03, 0), (.38, 0, .025), (.47, .012, 0), (.65, 0, 0))
    return {"Crank": Matrix(), "Pivot": Matrix.Translation((0, y, z))}


def half_ball(part, at, up, paint, size=BALL, **more):
    part.lathe([(size * math.cos(a), up * size * math.sin(a)) for a in (0, .5, 1)] + [(0, up * size)], paint, 10, at=at, **more)


def cross(part, at, size, **more):
    part.box((size, .012, size * .34), at, **more)
    part.box((size * .34, .013, size), at, **more)


@prop
def vending():
    model, middle = new_model("vending", .35), FRONT - .3
    body = model.part("Body")
    body.box((.9, .54, .1), (0, middle, .05), "dark-steel")
    body.box((.96, .6, 1.2), (0, middle, .7), "white", bevel=.025, rim=.1)
    body.box((.968, .608, .3), (0, middle, .27), "teal", bevel=.02)
    cross(body, (-.2, FRONT + .002, .63), .26, **GREEN)
    for z in (.52, .57, .62):
        body.box((.26, .012, .018), (.22, FRONT + .002, z), "dark-steel")
    body.box((.46, .02, .38), (-.18, FRONT + .004, 1.07), "teal", bevel=.008)
    body.box((.075, .016, .11), SLOT + Vector((0, .018, 0)), "brass", bevel=.005)
    body.box((.012, .02, .07), SLOT + Vector((0, .019, 0)), "polymer")
    body.lathe([(.115, 0), (.115, .012), (0, .012)], "steel", 14, axis="y", at=CRANK + Vector((0, .026, 0)), tint=1.3)
    body.box((.2, .014, .2), (TRAY.x, FRONT + .002, TRAY.z + .04), "polymer", tint=.4)
    body.box((.24, .14, .016), (TRAY.x, FRONT + .06, TRAY.z - BALL - .008), "steel", bevel=.004, tint=1.3)
    body.box((.24, .012, .035), (TRAY.x, FRONT + .128, TRAY.z - BALL), "steel", bevel=.004, tint=1.3)
    body.box((.24, .05, .016), (TRAY.x, FRONT + .02, TRAY.z + .145), "steel", bevel=.004, tint=1.3)
    body.box((.96, .05, .74), (0, middle - .275, 1.66), "teal", tint=.6)
    for side in (-1, 1):
        body.box((.07, .07, .74), (side * .445, FRONT - .035, 1.66), "white", bevel=.015)
        for z in range(5):
            body.clump((.02, .02, .02), (side * .445, FRONT + .004, 1.38 + z * .14), "lamp")
    body.box((1.02, .68, .27), (0, middle + .02, 2.15), "teal", bevel=.03)
    body.box((.84, .012, .19), (0, FRONT + .064, 2.15), "white", tint=1.25)
    for x in (-.26, 0, .26):
        cross(body, (x, FRONT + .07, 2.15), .14, **GREEN)
    body.rod(DRUM, DRUM + Vector((0, -.3, 0)), .025, "dark-steel")

    drum = piece(model, "Drum", DRUM)
    for i in range(12):
        a, b = (Vector((math.cos(n * math.pi / 6), 0, math.sin(n * math.pi / 6))) * .33 for n in (i, i + 1))
        for y in (Vector((0, -.17, 0)), Vector((0, .17, 0))):
            drum.rod(DRUM + a + y, DRUM + b + y, .012, "brass", 4)
            if i % 2:
                drum.rod(DRUM + y, DRUM + a + y, .007, "brass", 4)
        drum.rod(DRUM + a - y, DRUM + a + y, .007, "brass", 4)
    for i in range(20):
        angle, far = i * 2.4, .12 + .14 * math.sqrt(i / 19)
        with drum.within(DRUM + Vector((far * math.cos(angle), drum.random.uniform(-.1, .1), far * math.sin(angle))),
                         [drum.random.uniform(0, 360) for _ in range(3)]):
            half_ball(drum, (0, 0, 0), 1, "white", tint=1.2)
            half_ball(drum, (0, 0, 0), -1, ("bottle", "amber", "teal")[i % 3])

    crank = piece(model, "Crank", CRANK)
    crank.box((.034, .016, ARM + .05), CRANK + Vector((0, .04, ARM / 2)), "dark-steel", bevel=.005)
    crank.rod(CRANK + Vector((0, .04, ARM)), CRANK + Vector((0, .125, ARM)), .019, "amber", 8)
    model.node("Pivot", TRAY)
    save(model, Rest=(0, acting), WendingAction=(2.3, acting), WendingTake=(.7, dropping))


@prop
def capsule():
    """Its origin is its middle; the cap is hinged at its far side."""
    model = new_model("capsule", 0, False)
    cup = model.part("Cup")
    half_ball(cup, (0, 0, 0), -1, **GREEN)
    with cup.within((0, 0, .012), (-90, 0, 0)):
        cup.box((.07, .02, .07), (0, 0, 0), "khaki", bevel=.006)
        cross(cup, (0, -.008, 0), .05, paint="white", tint=1.25)
    half_ball(piece(model, "Cap", (0, -BALL, 0)), (0, 0, 0), 1, "white", tint=1.2)
    model.nodes.append(("HandViewL", Matrix.Translation(-TRAY) @ left_socket(GRAB)))
    save(model)


def at_machine(lean=8, yaw=0, look=14, bend=0.0):
    return standing().but(hips=(0, -.02 + bend * .5, .94 - bend), hips_turn=turn(-8, lean * .4), chest=turn(yaw, lean), head=turn(yaw * .3, look))


def watching():
    return at_machine(0, -4, -4).but(weapon=right((-.24, -.02, .08), (.4, -.7, -.5), (1, .2, -.3), "hips"), elbows=((.6, .6, -.8), (-1, .5, -.1)))


@clip(2.8)
def WendingAction(t):
    rest = standing()
    pose = through(t, (0, rest), (.35, at_machine(8, -18, 28)), (.9, at_machine(10, 4, 22)), (1.4, at_machine(14, 12, 28)),
                   (2.25, at_machine(14, 8, 22)), (2.8, resting(watching(), 0)))
    pocket = right((-.22, -.07, 0), (.2, -.3, -.9), (1, .2, 0), "hips")

    def coin(y):
        return right(SLOT + Vector((-.015, y, 0)), (.1, -1, .1), (1, .1, 0))
    knob = cranked(t) @ (CRANK + Vector((0, .115, ARM)))
    turning = right(knob, (.35, -.9, 0), (.6, .25, -.75))
    return pose.but(weapon=keyed(t, (0, rest.weapon), (.28, pocket), (.4, pocket), (.85, coin(.15)), (1, coin(.085)), (1.12, coin(.14)),
                                 (1.42, turning), (2.28, turning), (2.8, watching().weapon)),
                    fingers=(RELAXED, keyed(t, (.25, RELAXED), (.4, PINCH), (1, PINCH), (1.2, FLAT), (1.44, FIST), (2.28, FIST), (2.5, RELAXED))))


@clip(3)
def WendingWait(t):
    return resting(watching(), t)


@clip(3)
def WendingTake(t):
    rest, stoop = watching(), at_machine(30, -14, 40, .09)
    pose = through(t, (0, rest), (.3, rest.but(head=turn(8, 30))), (.95, stoop), (1.1, stoop), (1.75, at_machine(6, 28, 30)),
                   (3, at_machine(5, 26, 28).but(head=turn(34, 28))))
    held = Vector((.26, -.3, 1.2))
    holding = moved(GRAB, Matrix.Translation(held) @ turn(0, 0, 10).to_matrix().to_4x4() @ Matrix.Translation(-TRAY))

    def on_cap(up, ahead):
        return right(held + Vector((-.04, .03 - ahead, BALL + up)), (.8, -.55, 0), (0, -ahead * 6, -1))
    return pose.but(left=keyed(t, (.35, rest.left), (.95, GRAB), (1.1, GRAB), (1.7, holding)),
                    weapon=keyed(t, (1.3, rest.weapon), (1.9, on_cap(.005, 0)), (2.15, on_cap(0, 0)), (2.35, on_cap(.08, .06)), (2.95, standing().weapon)),
                    fingers=(keyed(t, (.4, RELAXED), (.8, FLAT), (1.05, RELAXED)), keyed(t, (1.7, FLAT), (1.95, RELAXED))))
