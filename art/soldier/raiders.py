"""The raiders: content/models/raiders/bodies.glb with a mesh for each kind and their own clips, and what they wear on the head.

  blender -b --factory-startup -t 3 -P art/soldier/raiders.py

They stand on the soldier's skeleton and play his clips. All paint lies in the vertices, so that all men of one kind are
one draw. They are seen from 7 to 16 m: three tones in large fields, and an outline for each kind.
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

from mathutils import Vector

from body import Skin, share
from build import write_bodies
from kit import PAINTS, Model
from pose import OPEN, ON_GRIP, RELAXED, Foot, Held, Pose, ease, hand
from skeleton import SIDES, X, Y, Z, turn

PAINTS.update({
    "raider": ("#F0242B", 0.9, 0),
    "guard": ("#1787F5", 0.9, 0),
    "soot": ("#3A3942", 0.9, 0),
    "slate": ("#62606E", 0.9, 0),
    "bone": ("#FFF4DC", 0.9, 0),
    "tan": ("#E8A87C", 0.8, 0),
})
TURN = 2 * math.pi
HEAD = 1.59  # the height of its joint


# --- what all have ------------------------------------------------------------------------------------------------------

def trunk(body, wide, deep, cloth="raider"):
    rings = ((.865, .095, .085, "hips"), (.92, .165, .115, "hips"), (1.02, .162, .116, "hips"))
    body.loft([((0, .004, z), w * wide, d * deep, bone) for z, w, d, bone in rings], "slate", sides=8)
    rings = ((1.00, .168, .122, "hips"), (1.11, .158, .114, share("hips", "spine", .6)),
             (1.21, .168, .118, share("spine", "chest", .3)), (1.33, .186, .126, "chest"), (1.44, .182, .114, "chest"),
             (1.505, .095, .075, "chest"))
    body.loft([((0, .003, z), w * wide, d * deep, bone) for z, w, d, bone in rings], cloth, sides=10, mottle=.08)
    body.loft([((0, .004, z), .176 * wide, .130 * deep) for z in (.975, 1.025)], "soot", bone="hips", sides=10)


def head(body, mask):
    """A face behind a cloth that reaches up to the eyes."""
    body.loft([((0, .008, 1.48), .055, .057, "chest"), ((0, -.004, 1.62), .052, .058, "head")], "tan", sides=6)
    body.loft([((0, -.016, 1.66), .078, .092), ((0, -.008, 1.75), .080, .097)], "tan", bone="head", sides=8, power=.85)
    body.loft([((0, .022, 1.64), .074, .074), ((0, .012, 1.735), .085, .090), ((0, -.004, 1.755), .084, .102),
               ((0, .003, 1.805), .062, .080), ((0, .006, 1.825), .028, .036)], "soot", bone="head", sides=8, power=.85)
    body.loft([((0, -.045, 1.555), .036, .040), ((0, -.028, 1.60), .072, .086), ((0, -.020, 1.672), .086, .106)],
              mask, bone="head", sides=8, power=.85, tint=1.15)
    for _, x in SIDES:
        body.block((.044, .012, .020), (.034 * x, -.101, 1.704), "soot", bone="head", turn=(0, -12 * x, 14 * x), tint=.5)


def arm(body, s, x, thick, sleeve, cloth="raider"):
    """`sleeve`: how far from his middle it reaches."""
    clavicle, upper, fore, palm = "clavicle" + s, "arm" + s, "forearm" + s, "hand" + s
    along = {"u": Y, "v": Z}
    rings = [(.11, .066, share("chest", clavicle, .4)), (.20, .074, share(clavicle, upper, .5)), (.34, .064, upper),
             (.482, .056, share(upper, fore, .5)), (.56, .057, fore), (.72, .040, fore)]

    def tube(part, factor, paint):
        body.loft([((at * x, 0, 1.45), r * factor, r * factor, bone) for at, r, bone in part], paint, sides=6, mottle=.08,
                  **along)
    tube([ring for ring in rings if ring[0] <= sleeve], thick, cloth)
    if sleeve < .72:
        tube(rings[2:], thick * .84, "tan")
    body.loft([((.70 * x, 0, 1.45), .046, .044, fore), ((.775 * x, -.003, 1.45), .048, .030, palm),
               ((.84 * x, -.004, 1.45), .050, .021, share(palm, "grip1" + s, .5)),
               ((.888 * x, -.004, 1.45), .048, .018, share("grip1" + s, "grip2" + s, .5)),
               ((.94 * x, -.004, 1.45), .040, .013, "grip2" + s)], "soot", sides=6, **along)


def leg(body, s, x, thick):
    thigh, shin, foot, toe = "thigh" + s, "shin" + s, "foot" + s, "toe" + s
    rings = ((.085, .004, .98, .080, "hips"), (.098, .004, .89, .098, share("hips", thigh, .6)), (.105, 0, .68, .088, thigh),
             (.106, -.004, .52, .076, share(thigh, shin, .5)), (.108, .014, .37, .076, shin), (.110, .02, .25, .060, shin))
    body.loft([((px * x, y, z), r * thick, r * thick * 1.12, bone) for px, y, z, r, bone in rings], "slate", sides=8,
              mottle=.1)
    body.loft([((.11 * x, .022, .07), .052, .062, foot), ((.11 * x, .02, .16), .054, .062, share(foot, shin, .4)),
               ((.11 * x, .02, .28), .064 * thick, .072 * thick, shin)], "soot", sides=6)
    rings = ((.09, .044, .055, foot), (-.03, .056, .058, foot), (-.125, .062, .040, share(foot, toe, .5)), (-.215, .042, .024, toe))
    body.loft([((.112 * x, y, h), w, h, bone) for y, w, h, bone in rings], "soot", sides=6, power=.5, u=X, v=Z)


# --- the kinds ----------------------------------------------------------------------------------------------------------

def recruit(body):
    """Thin, with bare arms, a pale neckerchief and one belt across the chest."""
    trunk(body, .84, .86)
    head(body, "soot")
    body.solid([(-.085, -.075, 1.57), (.085, -.075, 1.57), (0, -.128, 1.39), (0, -.135, 1.56)],
               [(0, 1, 2), (0, 2, 3), (1, 3, 2), (0, 3, 1)], "soot", bone=["neck", "neck", "chest", "neck"], tint=1.1)
    body.strap([(-.14, -.07, 1.04), (-.06, -.108, 1.17), (.04, -.116, 1.33), (.11, -.08, 1.46), (.115, 0, 1.505),
                (.10, .085, 1.45), (0, .115, 1.27), (-.14, .07, 1.04)], .05, "soot", thick=.016,
               bone=[bone for bone in ("hips", "spine", *["chest"] * 5, "hips") for _ in range(4)])
    for s, x in SIDES:
        arm(body, s, x, .88, .34)
        leg(body, s, x, .82)


def rifleman(body):
    """Broad: a padded jacket, a dark vest, and a pack whose roll stands out over both shoulders."""
    trunk(body, 1.10, 1.10)
    head(body, "soot")
    low = share("spine", "chest", .6)
    body.loft([((0, .002, 1.07), .196, .150, low), ((0, .002, 1.30), .204, .154, "chest")], "soot", sides=10)
    for x in (-.095, 0, .095):
        body.block((.08, .05, .14), (x, -.165, 1.17), "slate", bone=low, turn=(0, 0, x * 130), tint=1.2)
    body.block((.36, .20, .50), (0, .235, 1.34), "soot", bone="chest", taper=(.94, .85), bevel=.025, tint=1.2)
    body.block((.22, .05, .20), (0, .345, 1.28), "raider", bone="chest")
    body.loft([((x, .215, 1.655), r, r) for x, r in ((-.33, .06), (-.30, .088), (.30, .088), (.33, .06))], "slate",
              bone="chest", u=Y, v=Z, sides=8, power=1, mottle=.1)
    for s, x in SIDES:
        body.loft([((px * x, .215, 1.655), .093, .093) for px in (.19, .225)], "soot", bone="chest", u=Y, v=Z, sides=8, power=1)
        body.strap([(.10 * x, -.148, 1.29), (.105 * x, -.128, 1.44), (.11 * x, -.02, 1.515), (.11 * x, .14, 1.48)], .06,
                   "soot", thick=.02, bone="chest")
        clavicle, upper = "clavicle" + s, "arm" + s
        body.loft([((.17 * x, 0, 1.47), .078, .070, share(clavicle, upper, .45)), ((.23 * x, 0, 1.47), .104, .092, upper),
                   ((.34 * x, 0, 1.46), .086, .078, upper)], "raider", sides=8, u=Y, v=Z, tint=1.1)
        body.block((.12, .05, .16), (.106 * x, -.095, .50), "soot", bone="shin" + s, taper=(1.05, .8))
        arm(body, s, x, 1.12, .72)
        leg(body, s, x, 1.08)


def rusher(body):
    """A wedge: a dark cape over the shoulders, a long jacket, bare forearms, and pale shells across the chest."""
    trunk(body, .96, .96)
    head(body, "raider")
    body.loft([((0, .01, 1.33), .275, .165), ((0, .01, 1.47), .255, .140), ((0, .012, 1.57), .105, .100)], "soot", bone="chest",
              sides=8, mottle=.1, tint=1.15)
    for i in range(5):
        body.block((.036, .036, .085), (-.10 + .05 * i, -.128, 1.13 + .035 * i), "bone", bone=share("spine", "chest", .5),
                   turn=(0, -25, 0), tint=1.15)
    for s, x in SIDES:
        body.loft([((.085 * x, .01, 1.0), .105, .130, "hips"), ((.11 * x, .015, .87), .118, .136, share("hips", "thigh" + s, .7)),
                   ((.125 * x, .02, .74), .125, .140, "thigh" + s)], "raider", sides=6, mottle=.08)
        arm(body, s, x, .98, .482)
        leg(body, s, x, .88)


def gunner(body):
    """A barrel of a man, with bare arms, square plates on his shoulders and a belt of cartridges round his neck."""
    trunk(body, 1.26, 1.24)
    head(body, "soot")
    for s, x in SIDES:
        body.block((.20, .24, .07), (.25 * x, 0, 1.545), "slate", bone="clavicle" + s, turn=(0, 14 * x, 0), bevel=.015, tint=1.2)
        for i in range(7):
            body.block((.10, .03, .034), (.10 * x, -.135 - .012 * min(i, 3), 1.47 - .05 * i), "brass", bone="chest", tint=1.2)
        arm(body, s, x, 1.30, .34)
        leg(body, s, x, 1.16)


def marksman(body):
    """A cone: a cloak that falls from a dark, ragged collar to his calves, open in front."""
    trunk(body, .88, .90)
    head(body, "raider")
    body.loft([((0, .015, 1.27), .300, .190), ((0, .01, 1.47), .262, .150), ((0, .012, 1.58), .100, .100)], "raider", bone="chest",
              sides=10, mottle=.12, tint=1.1)
    for i in range(12):
        with body.within(turn=(0, 0, 30 * i)):
            body.solid([(-.05, -.10, 1.59), (.05, -.10, 1.59), (0, -.10, 1.52), (0, -.21 - .07 * abs(math.sin(TURN * i / 12)), 1.42)],
                       [(0, 1, 2), (0, 2, 3), (1, 3, 2), (0, 3, 1)], "soot", bone="chest", tint=1.2)
    # Flat behind, and led by the thighs: he may fall on it, or sit down.
    rows = ((1.34, .26, .16, 0), (1.02, .30, .15, 0), (.70, .34, .13, .5), (.36, .37, .12, .65))
    for s, x in SIDES:
        angles = [math.radians(a) for a in (-35, -5, 30, 60, 92)]
        cloth = [[(x * w * math.cos(a), .02 + d * math.sin(a), z - .09 * (i % 2) * (z < .5)) for i, a in enumerate(angles)]
                 for z, w, d, _ in rows]
        bones = [share("hips", "thigh" + s, led) if led else "chest" if z > 1.1 else "hips" for z, _, _, led in rows for _ in angles]
        body.sheet([row[::x] for row in cloth], "raider", .02, bone=bones * 2, mottle=.15)
        arm(body, s, x, .92, .72)
        leg(body, s, x, .84)


def guard(body):
    """No raider, but the player's friend in a match: slim, in a pale vest, as he often stands right before the camera."""
    trunk(body, .96, .98, "guard")
    head(body, "guard")
    body.loft([((0, .002, 1.08), .180, .136, share("spine", "chest", .6)), ((0, .002, 1.33), .188, .140, "chest")], "bone",
              sides=10)
    body.block((.28, .14, .36), (0, .20, 1.33), "soot", bone="chest", taper=(.9, .9), bevel=.02, tint=1.2)
    for z in (1.27, 1.36):
        body.block((.16, .03, .035), (0, .28, z), "guard", bone="chest", tint=1.2)
    for s, x in SIDES:
        arm(body, s, x, 1, .72, "guard")
        leg(body, s, x, .94)


# --- things of their own; headgear has its origin at the head's joint ---------------------------------------------------

def cap(part):
    with part.within((0, 0, -HEAD)):
        part.loft([((0, -.004, 1.735), .092, .110), ((0, -.008, 1.80), .092, .110), ((0, -.012, 1.85), .066, .084)],
                  "raider", sides=10, tint=1.15)
        part.prism([(-.088, -.07), (-.08, -.20), (-.04, -.235), (.04, -.235), (.08, -.20), (.088, -.07)], .014, "soot",
                   axis="z", at=(0, 0, 1.762), turn=(5, 0, 0))
        part.box((.06, .012, .04), (0, -.118, 1.795), "bone", tint=1.2)


def helmet(part):
    """Deep, with a skirt that flares over ears and neck, and a pale stripe from brow to nape."""
    with part.within((0, 0, -HEAD)):
        rings = [(1.725, .132, .152), (1.79, .124, .146), (1.85, .096, .116), (1.89, .045, .058)]
        part.loft([((0, 0, z), w, d) for z, w, d in rings], "raider", sides=12, mottle=.06, tint=1.15)
        part.loft([((0, .052, 1.645), .168, .140), ((0, .024, 1.73), .132, .132)], "raider", sides=12)
        part.loft([((0, -.006, z), .140, .166) for z in (1.722, 1.738)], "soot", sides=12)
        ridge = [(-d - .004, z + .004) for z, _, d in rings] + [(d + .004, z + .004) for z, _, d in rings[::-1]]
        part.prism(ridge, .055, "bone", tint=1.2)


def kepi(part):
    """The guards'."""
    with part.within((0, 0, -HEAD)):
        part.loft([((0, -.004, 1.745), .094, .112), ((0, -.004, 1.785), .096, .114)], "soot", sides=10)
        part.loft([((0, -.002, 1.78), .100, .118), ((.03, .01, 1.83), .138, .146), ((.05, .015, 1.865), .100, .110)],
                  "guard", sides=10, tint=1.15)


def hood(part):
    """A deep, round hood that slumps on to the back, with pale goggles pushed up on it."""
    with part.within((0, 0, -HEAD)):
        part.loft([((0, .085, 1.55), .150, .125), ((0, .070, 1.65), .152, .135), ((0, .045, 1.75), .130, .128)], "soot", sides=8,
                  tint=1.25)
        part.loft([((0, -.002, 1.74), .130, .156), ((0, .004, 1.81), .116, .144), ((0, .02, 1.865), .066, .090)], "soot", sides=8,
                  mottle=.08, tint=1.25)
        for _, x in SIDES:
            part.box((.075, .04, .055), (.046 * x, -.145, 1.785), "bone", turn=(0, 0, 16 * x), bevel=.012, tint=1.2)


def dish(part):
    """A flat helmet with a wide brim, over ear defenders."""
    with part.within((0, 0, -HEAD)):
        part.loft([((0, 0, z), r, r * 1.08) for z, r in ((1.745, .205), (1.757, .205), (1.785, .116), (1.84, .092), (1.865, .04))],
                  "raider", sides=12, mottle=.06, tint=1.15)
        for _, x in SIDES:
            part.box((.05, .09, .10), (.105 * x, 0, 1.69), "bone", bevel=.015)


def hat(part):
    """A hunter's: dark, its wide brim turned up at one side, with a long pale feather."""
    with part.within((0, 0, 1.765 - HEAD), (4, -13, 0)):
        part.loft([((0, 0, z), r, r * 1.1) for z, r in ((-.012, .225), (.002, .225), (.022, .108), (.13, .088), (.14, .05))],
                  "soot", sides=10, mottle=.08, tint=1.25)
        part.loft([((0, 0, z), .110, .121) for z in (.02, .06)], "raider", sides=10, tint=1.15)
        part.prism([(.09, .03), (.19, .13), (.25, .30), (.13, .19)], .02, "bone", axis="y", tint=1.2)


def cards(part):
    """A hand of five, as a left hand holds it."""
    for i in range(5):
        with part.within((0, i * .002, 0), (0, (i - 2) * 17, 0)):
            part.box((.065, .002, .12), (0, 0, .08), "bone", tint=1.2)


def stool(part):
    """An ammunition box on its end, 0.44 m high."""
    part.box((.40, .30, .44), (0, .10, .22), "olive", bevel=.015)
    for z in (.09, .35):
        part.box((.41, .31, .035), (0, .10, z), "dark-steel")


# --- clips --------------------------------------------------------------------------------------------------------------

def Cards(k):
    """On the stool, the rifle stood beside him. He broods over his hand, plays a card and looks up."""
    play = ease((k - .55) / .08) * (1 - ease((k - .70) / .12))
    look = ease((k - .74) / .06) * (1 - ease((k - .92) / .08))
    chest = turn(6 - 14 * play, 17 + 12 * play - 9 * look + 1.5 * math.sin(2 * TURN * k))
    palm = Vector((.10, -.33, .90)).lerp(Vector((.06, -.62, .80)), play)
    return Pose(hips=(0, .10, .555), hips_turn=turn(0, 4), chest=chest,
                head=turn(8 + 7 * math.sin(TURN * k) - 24 * look, 24 - 26 * look),
                weapon=Held("body", (-.36, -.12, .50), turn(-10, -80)),
                left=hand("L", "body", palm, (-.55, -.65, .5), (-.35, .7, .6)),
                feet=(Foot(.22, -.46, 16), Foot(-.21, -.36, -18)), knees=(16, 18), fingers=(RELAXED, ON_GRIP))


def CardsInTurn(k):
    """For the man across the table: he plays while the other broods."""
    return Cards((k + .5) % 1)


def Burning(k):
    """He staggers, beats at the flames and sinks to his knees."""
    beat, sink = math.sin(7 * TURN * k), ease((k - .68) / .3)
    step = math.sin(3.5 * TURN * k) * (1 - sink)
    chest = turn(26 * math.sin(2.5 * TURN * k), 8 - 14 * math.cos(2 * TURN * k) + 34 * sink, 10 * step)
    return Pose(hips=(.05 * step, .04, .90 - .38 * sink), hips_turn=turn(12 * step, 10 * sink), chest=chest,
                head=turn(-18 * beat, -16 + 50 * sink),
                weapon=Held("chest", (-.36, -.22, .30 + .16 * beat - .4 * sink), turn(-30, -50)),
                left=hand("L", "chest", (.27, -.20, .42 - .16 * beat - .45 * sink), (0, -.3, .9), (-.9, .2, 0)),
                feet=(Foot(.17, -.12, 14, lift=max(0, step) * .16), Foot(-.17, .04, -20, lift=max(0, -step) * .16)),
                knees=(12, 12), fingers=(OPEN, ON_GRIP))


if __name__ == "__main__":
    for make in (cap, helmet, kepi, hood, dish, hat, cards, stool):
        model = Model("raiders/" + make.__name__, reach=.08, ground=make is stool, plain=True)
        model.parts.append(Skin(make.__name__.title()))  # for its mottling
        make(model.parts[0])
        model.save()

    write_bodies("raiders/bodies", (recruit, rifleman, rusher, gunner, marksman, guard), ((6, Cards), (6, CardsInTurn), (2.4, Burning)))
