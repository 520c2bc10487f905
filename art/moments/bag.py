"""He unzips a bag, spreads it, and holds up a bundle of what is in it."""
from mathutils import Matrix, Vector

from pose import RELAXED, through
from skeleton import turn
from stage import (FLAT, HOLDING, PINCH, clip, hinge, keyed, kneeling, left, low_crate, matrix_of, moved, new_model, piece, prop,
                   right, save, span)

MIDDLE, HALF, SEAM, TOP = -.66, .24, .53, .605  # the zip runs along x, from HALF to -HALF
GRAB = right((-.04, MIDDLE + .01, .555), (.25, -.9, -.35), (0, .35, -1))
NOTE = {"paint": "white", "tint": (.62, 1.1, .66)}


def moves(t):
    spread = keyed(t, (1.5, 0), (1.95, 128), (2.1, 118))
    return {"Near": hinge((0, MIDDLE + .15, SEAM), "X", -spread), "Far": hinge((0, MIDDLE - .15, SEAM), "X", spread),
            "Zip": Matrix.Translation((-2 * HALF * span(t, .62, 1.18), 0, 0))}


def bundle(part, at, turned):
    with part.within(at, turned):
        part.box((.17, .08, .032), (0, 0, 0), bevel=.003, **NOTE)
        part.box((.14, .058, .034), (0, 0, 0), "bottle")
        part.box((.036, .083, .037), (0, 0, 0), "white", tint=1.2)


@prop
def bag():
    model = new_model("bag", .15)
    body = model.part("Body")
    low_crate(body, MIDDLE - .12)
    section = [(-.15, SEAM), (-.195, .45), (-.19, .34), (-.14, .282), (.14, .282), (.19, .34), (.195, .45), (.15, SEAM)]
    body.sheet([[(x, MIDDLE + y * full, z) for y, z in section] for x, full in ((-HALF, 1), (-.1, 1.05), (.08, 1.02), (HALF, 1))], "teal",
               tint=.62)
    for side in (-1, 1):
        body.loft([((side * x, MIDDLE, .442 - sag), .205 * size, .168 * size) for x, size, sag in
                   ((HALF, 1, 0), (HALF + .07, .98, .004), (HALF + .14, .8, .025), (HALF + .16, .5, .03))], "teal", 12, .75,
                  u=(0, 1, 0), v=(0, 0, 1), tint=.55)
        for x in (-.14, .14):
            body.sheet([[(x + edge, MIDDLE + side * (y * 1.05 + .014), z) for y, z in section[4:]] for edge in (-.02, .02)], "khaki", .006)
        handle = [(-.14, .215, .46), (-.1, .235, .37), (0, .24, .34), (.1, .235, .37), (.14, .215, .46)]
        for a, b in zip(handle, handle[1:]):
            body.rod(*((x, MIDDLE + side * y, z) for x, y, z in (a, b)), .012, "khaki", 5)
    body.box((2 * HALF, .33, .1), (0, MIDDLE, .42), "leaf-dark", tint=.5)
    for i in range(12):
        chance = body.random.uniform
        bundle(body, ((i % 3 - 1) * .15, MIDDLE + (i // 3 - 1.5) * .072, .482 + chance(0, .018)), (chance(-9, 9), chance(-6, 6), chance(-14, 14)))
    for name, side in (("Near", 1), ("Far", -1)):
        flap = piece(model, name, (0, MIDDLE + side * .15, SEAM))
        flap.sheet([[(x, MIDDLE + side * y, z) for y, z in ((.15, SEAM), (.085, .587), (.008, TOP))] for x in (-HALF, 0, HALF)], "teal", tint=.7)
        flap.box((2 * HALF, .012, .012), (0, MIDDLE + side * .007, TOP), "brass")
    piece(model, "Zip", (HALF, MIDDLE, TOP)).box((.045, .022, .016), (HALF + .01, MIDDLE, TOP + .012), "steel", bevel=.004, tint=1.4)
    bundle(piece(model, "Money", matrix_of(GRAB)), GRAB.at + Vector((.012, -.03, -.018)), (12, 0, 16))
    save(model, Shut=(0, moves), Open=(2.2, moves))


@clip(4)
def OpenBag(t):
    rest = kneeling()
    pose = through(t, (0, rest), (.55, kneeling(34, 24, 38, .11)), (1.2, kneeling(32, -4, 40, .09)), (1.5, kneeling(36, 0, 42, .11)),
                   (2, kneeling(28, 0, 44, .08)), (2.4, kneeling(33, 4, 44, .09)), (3.1, kneeling(10, -14, 10, .03).but(head=turn(-32, 10))), (4, kneeling(9, -16, 8, .03).but(head=turn(-34, 8, -6))))
    parts = moves(min(t, 1.8))
    zipping = moved(right((HALF - .02, MIDDLE + .03, TOP + .04), (.6, -.6, -.5), (0, .5, -1)), parts["Zip"])
    end = left((HALF + .07, MIDDLE + .05, TOP + .015), (-.1, -1, -.1), (0, 0, -1))
    far = moved(left((.13, MIDDLE + .01, TOP + .03), (-.2, -.9, -.4), (0, .3, -1)), Matrix.Translation(
        parts["Far"] @ Vector((0, MIDDLE, TOP)) - Vector((0, MIDDLE, TOP))) if t < 1.7 else Matrix.Translation((0, -.08, .08)))
    near = moved(right((-.13, MIDDLE + .03, TOP + .03), (.2, -.9, -.4), (0, .3, -1)), Matrix.Translation(
        parts["Near"] @ Vector((0, MIDDLE, TOP)) - Vector((0, MIDDLE, TOP))))

    def shown(up):
        return right((-.3, -.33, 1.08 + up), (.25, -.55, .8), (-.55, .6, .55))
    return pose.but(
        weapon=keyed(t, (0, rest.weapon), (.55, zipping), (1.2, zipping), (1.48, near), (1.8, near),
                     (2.12, moved(GRAB, Matrix.Translation((0, .04, .13)))), (2.34, GRAB), (2.48, GRAB), (3.1, shown(.03)), (3.3, shown(-.02)),
                     (3.5, shown(.03)), (3.75, shown(0))),
        left=keyed(t, (0, rest.left), (.5, end), (1.2, end), (1.48, far), (1.68, far), (2.2, end), (2.6, end), (3.2, rest.left)),
        fingers=(RELAXED, keyed(t, (.3, RELAXED), (.58, PINCH), (1.2, PINCH), (1.45, RELAXED), (2.2, FLAT), (2.42, HOLDING))))
