"""He prises the two latches of a case with his knife, and throws its lid open."""
from mathutils import Vector

from pose import FIST, RELAXED, Held, through
from skeleton import X, frame
from stage import (FLAT, SOLVER, TO_FILE, clip, hinge, keyed, kneeling, left, low_crate, moved, new_model, piece, prop, resting,
                   right, save, standing)

FRONT, BACK, WIDE = -.56, -.98, .80
FLOOR, RIM, TOP = .28, .50, .60
LATCHES = {"LatchR": (-.19, 1.15), "LatchL": (.13, 1.75)}  # where each is, and when it springs
BLADE, LENGTH = Vector((0, -.64, .77)), .24  # where the knife points from his fist, and how far


def lid(t):
    return keyed(t, (2.62, 0), (3.35, 112), (3.45, 104), (3.56, 109))


def moves(t):
    return {"Lid": hinge((0, BACK, RIM), "X", lid(t)),
            **{name: hinge((x, FRONT + .018, RIM - .06), "X", -keyed(t, (at - .04, 0), (at + .07, 165), (at + .15, 135), (at + .24, 158)))
               for name, (x, at) in LATCHES.items()}}


@prop
def case():
    model, middle, deep = new_model("case"), (FRONT + BACK) / 2, FRONT - BACK

    def shell(part, low, high):
        for side in (-1, 1):
            part.box((WIDE, .035, high - low), (0, middle + side * (deep - .035) / 2, (low + high) / 2), "olive", bevel=.008)
            part.box((.035, deep, high - low), (side * (WIDE - .035) / 2, middle, (low + high) / 2), "olive", bevel=.008)
            for y in (FRONT - .02, BACK + .02):
                part.box((.07, .07, high - low + .004), (side * (WIDE / 2 - .02), y, (low + high) / 2), "dark-steel", bevel=.012)

    body = model.part("Body")
    low_crate(body, middle - .03)
    shell(body, FLOOR, RIM)
    body.box((WIDE - .06, deep - .06, .16), (0, middle, FLOOR + .09), "white", tint=1.1)
    for x in (-.29, .29):
        body.box((.1, .26, .03), (x, middle, RIM - .045), "teal", bevel=.006)
        body.box((.102, .05, .032), (x, middle, RIM - .045), "white")
    for side in (-1, 1):
        body.rod((side * (WIDE / 2 + .025), middle - .07, .40), (side * (WIDE / 2 + .025), middle + .07, .40), .012, "dark-steel")
    body.box((WIDE - .12, .008, .035), (0, FRONT + .002, FLOOR + .06), "amber")

    top = piece(model, "Lid", (0, BACK, RIM))
    shell(top, RIM + .004, TOP - .02)
    top.box((WIDE, deep, .035), (0, middle, TOP - .018), "olive", bevel=.012)
    for x in (-.28, .28):
        top.box((.06, deep - .04, .02), (x, middle, TOP + .004), "olive", bevel=.008, tint=.85)
    top.box((.34, .2, .006), (0, middle, TOP + .001), "amber")
    with top.within((0, middle, TOP + .008), (-90, 0, 180)):
        top.stencil("27", (0, 0, 0), .13, "polymer")
    for i in range(6):
        for j in range(3):
            top.box((.11, .105, .03), ((i - 2.5) * .118, middle + (j - 1) * .112, TOP - .048), "rubber", bevel=.012, tint=1.3)

    for name, (x, _) in LATCHES.items():
        latch = piece(model, name, (x, FRONT + .018, RIM - .06))
        latch.box((.06, .016, .125), (x, FRONT + .016, RIM - .003), "steel", bevel=.005, tint=1.5)
        latch.rod((x - .04, FRONT + .014, RIM - .06), (x + .04, FRONT + .014, RIM - .06), .012, "dark-steel")
    save(model, Shut=(0, moves), Open=(3.7, moves))


def knife(part):
    """Made to hang on the bone of his right hand, not on its socket."""
    rest = SOLVER[0].rest
    part.base = TO_FILE.inverted() @ rest["handR"].inverted() @ rest["weaponR"] @ TO_FILE
    part.base @= Vector((0, 0, 1)).rotation_difference(BLADE).to_matrix().to_4x4()
    part.box((.024, .032, .12), (0, 0, 0), "polymer", bevel=.006)
    part.box((.028, .066, .012), (0, 0, .064), "dark-steel", bevel=.003)
    part.prism([(-.019, .07), (.017, .07), (.017, .19), (.008, LENGTH), (-.019, .185)], .007, "white", bevel=.002, tint=(.9, 1, 1.15))


def cutting(tip, way):
    """The fist whose knife points that way, and ends there."""
    way = Vector(way).normalized()
    return Held("body", Vector(tip) - way * LENGTH, (frame(way, (1, .3, -.3)) @ frame(BLADE, X).transposed()).to_quaternion())


@clip(.9)
def KneelDown(t):
    return through(t, (0, standing()), (.9, resting(kneeling(), 0)))


@clip(3)
def Kneel(t):
    return resting(kneeling(), t)


@clip(4)
def OpenCase(t):
    rest, work = kneeling(), kneeling(30, 6, 38, .07)
    draw = kneeling(20, -16, 30)
    pose = through(t, (0, rest), (.42, draw), (.9, work), (1.25, work), (1.55, kneeling(32, 16, 40, .09)), (1.8, kneeling(30, 14, 38, .08)),
                   (2.2, draw), (2.6, kneeling(34, 0, 34, .09)), (3.1, kneeling(20, 0, 14, .08)), (3.7, kneeling(30, 0, 42, .09)),
                   (4, kneeling(31, 0, 44, .09)))
    belt = right((-.24, -.06, .07), (.1, -.5, -.85), (1, .1, 0), "hips")
    pries = []
    for x, at in LATCHES.values():
        tip = (x, FRONT + .012, RIM + .035)
        pries += [(at - .34, cutting((x - .03, FRONT + .06, RIM + .08), (.45, -.6, -.6))), (at - .2, cutting(tip, (.4, -.55, -.7))),
                  (at - .1, cutting(tip, (.4, -.6, -.66))), (at + .03, cutting((x, FRONT + .05, RIM + .03), (.45, -.88, -.12)))]
    lifted = hinge((0, BACK, RIM), "X", min(lid(t), 56))

    def on_lid(side, x):
        return moved(side((x, FRONT + .022, RIM + .045), (0, -.55, .83), (0, -.83, -.55)), lifted)

    def on_rim(side, x):
        return side((x, FRONT + .005, RIM + .02), (-x * .6, -1, -.1), (0, 0, -1))
    steadying = left((.29, FRONT - .05, TOP + .025), (-.3, -1, 0), (0, 0, -1))
    return pose.but(
        weapon=keyed(t, (0, rest.weapon), (.38, belt), (.48, belt), *pries, (2.2, belt), (2.3, belt), (2.62, on_lid(right, -.25)),
                     (3.02, on_lid(right, -.25)), (3.6, on_rim(right, -.3))),
        left=keyed(t, (.2, rest.left), (.75, steadying), (2.2, steadying), (2.58, on_lid(left, .25)), (3.02, on_lid(left, .25)),
                   (3.55, on_rim(left, .3))),
        fingers=(keyed(t, (.2, RELAXED), (.7, FLAT), (3.2, FLAT), (3.6, RELAXED)),
                 keyed(t, (.3, RELAXED), (.46, FIST), (2.26, FIST), (2.5, FLAT), (3.2, FLAT), (3.6, RELAXED))))
