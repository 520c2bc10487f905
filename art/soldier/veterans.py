"""The raiders of the harbour and the refinery: content/models/raiders/veterans.glb with the heavy, the grenadier, the
rocketeer and their chief, and what they and others wear on head and chest. They are made as those of raiders.py are. The
clip in which the soldier sends an attack drone lies in the same file.

  blender -b --factory-startup -t 3 -P art/soldier/veterans.py
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

from body import Skin, share
from build import write_bodies
from clips import grenade
from kit import PAINTS, Model
from pose import OPEN, RELAXED, ease, hand
from raiders import HEAD, arm, head, leg, trunk
from skeleton import CHEST, SIDES, Y, Z

PAINTS.update({"plate": ("#B9BCC6", 0.6, 0), "hazard": ("#FFC21E", 0.8, 0)})


def plates(body, wide, paint, stout=1.0):
    """Breastplate, apron, a slab on each shoulder, cuffs round the arms, and greaves for legs that are so `stout`."""
    body.block((.44 * wide, .10, .34), (0, -.165, 1.30), paint, bone="chest", taper=(1.16, .8), bevel=.02, tint=1.1)
    body.block((.44 * wide, .10, .42), (0, .175, 1.30), "soot", bone="chest", taper=(1.16, .8), bevel=.02)
    for z, bone in ((1.09, share("hips", "spine", .6)), (1.0, "hips")):
        body.block((.40 * wide, .07, .085), (0, -.165, z), "soot", bone=bone, bevel=.012, tint=1.2)
    body.block((.15, .05, .24), (0, -.165, .85), "raider", bone="hips", taper=(1.5, 1), bevel=.012)
    body.loft([((0, .025, 1.47), .20, .165), ((0, .035, 1.60), .185, .15)], "soot", bone="chest", sides=8, tint=1.1)
    for s, x in SIDES:
        body.block((.25, .33, .21), (.265 * x * wide, 0, 1.52), "raider", bone="clavicle" + s, turn=(0, 24 * x, 0), taper=(.8, .85),
                   bevel=.02, tint=1.15)
        body.loft([((px * x, 0, 1.45), r * wide, r * wide) for px, r in ((.27, .112), (.45, .125))], paint, bone="arm" + s, u=Y, v=Z, sides=6)
        body.loft([((px * x, 0, 1.45), r, r) for px, r in ((.53, .088), (.70, .072))], paint, bone="forearm" + s, u=Y, v=Z, sides=6)
        body.block((.17 * stout, .07, .27), (.135 * x, -.125 * stout, .76), "raider", bone="thigh" + s, taper=(1.2, 1), turn=(0, 0, 14 * x),
                   bevel=.012)
        body.block((.15 * stout, .07 * stout, .36), (.11 * x, -.09 * stout, .37), paint, bone="shin" + s, taper=(1.25, 1.3), bevel=.015)


def heavy(body):
    """A wardrobe: pale plates, and shoulders twice as wide as a rifleman's."""
    trunk(body, 1.32, 1.26)
    head(body, "soot")
    plates(body, 1, "plate")
    body.prism([(-.17, 1.43), (0, 1.32), (.17, 1.43), (.17, 1.35), (0, 1.23), (-.17, 1.35)], .02, "raider", axis="y", at=(0, -.212, 0),
               bone="chest", tint=1.2)
    for s, x in SIDES:
        arm(body, s, x, 1.32, .72)
        leg(body, s, x, 1.26)


def grenadier(body):
    """Crossed bandoliers of yellow grenades, bags on both hips, and a fan of stick grenades behind his head."""
    trunk(body, .98, 1.0)
    head(body, "soot")
    for s, x in SIDES:
        body.strap([(-.16 * x, -.08, 1.04), (-.07 * x, -.125, 1.17), (.04 * x, -.135, 1.33), (.12 * x, -.09, 1.46), (.125 * x, 0, 1.51),
                    (.10 * x, .10, 1.45), (0, .13, 1.27), (-.16 * x, .08, 1.04)], .075, "soot", thick=.02,
                   bone=[bone for bone in ("hips", "spine", *["chest"] * 5, "hips") for _ in range(4)])
        for px, z, bone in ((-.115, 1.12, "spine"), (-.05, 1.22, "chest"), (.095, 1.40, "chest")):
            body.clump((.047, .047, .058), (px * x, -.16, z), "hazard", bone=bone, tint=1.2)
        body.block((.13, .22, .24), (.245 * x, .01, .90), "soot", bone="hips", taper=(.8, .9), bevel=.02, tint=1.25)
        arm(body, s, x, 1.0, .34)
        leg(body, s, x, .96)
    body.block((.26, .13, .30), (0, .19, 1.30), "soot", bone="chest", bevel=.02)
    for angle in (-44, -24, 24, 44):
        with body.within((0, .19, 1.30), (0, angle, 0)):
            body.rod((0, 0, .1), (0, 0, .46), .018, "bone", bone="chest")
            body.rod((0, 0, .44), (0, 0, .58), .05, "hazard", bone="chest", tint=1.2)


def rocketeer(body):
    """A padded collar, and two spare rockets whose heads look out of the pack beside his own."""
    trunk(body, 1.04, 1.04)
    head(body, "raider")
    body.loft([((0, .01, 1.40), .235, .160), ((0, .012, 1.50), .20, .145), ((0, .012, 1.57), .11, .11)], "soot", bone="chest", sides=8,
              tint=1.15)
    body.block((.34, .12, .44), (0, .19, 1.26), "soot", bone="chest", bevel=.02)
    for s, x in SIDES:
        with body.within((.10 * x, .24, 1.05), (0, 12 * x, 0)):
            body.loft([((0, 0, z), r, r) for z, r in ((.36, .050), (.46, .082), (.56, .082))], "bone", bone="chest", sides=8, power=1)
            body.loft([((0, 0, z), r, r) for z, r in ((.56, .082), (.75, .015))], "raider", bone="chest", sides=8, power=1, tint=1.2)
        body.block((.12, .05, .16), (.106 * x, -.095, .50), "bone", bone="shin" + s, taper=(1.05, .8))
        arm(body, s, x, 1.04, .72)
        leg(body, s, x, 1.0)


def chief(body):
    """The heavy's plates and more: spiked shoulders, a drum of cartridges with two exhausts on his back, a furnace door for a chest."""
    trunk(body, 1.45, 1.34)
    head(body, "soot")
    plates(body, 1.14, "plate", 1.35)
    body.loft([((0, y, 1.31), r, r) for y, r in ((-.20, .125), (-.245, .11))], "soot", bone="chest", u=(1, 0, 0), v=Z, sides=8, power=1)
    for px in (-.05, 0, .05):
        body.block((.03, .02, .15 - abs(px)), (px, -.25, 1.31), "hazard", bone="chest", tint=1.25)
    body.loft([((0, y, 1.33), r, r) for y, r in ((.2, .27), (.42, .27), (.45, .2))], "raider", bone="chest", u=(1, 0, 0), v=Z, sides=10,
              power=1)
    for s, x in SIDES:
        body.rod((.19 * x, .33, 1.45), (.26 * x, .36, 1.98), .05, "slate", bone="chest")
        body.rod((.25 * x, .356, 1.90), (.265 * x, .362, 2.02), .066, "hazard", bone="chest", tint=1.2)
        for y in (-.1, 0, .1):
            body.rod((.34 * x, y, 1.57), (.45 * x, y * 1.3, 1.80 - abs(y) * .5), .042, "bone", tip=.004, bone="clavicle" + s, tint=1.2)
        arm(body, s, x, 1.45, .72)
        leg(body, s, x, 1.62)
        body.block((.19, .27, .13), (.115 * x, -.05, .075), "soot", bone="foot" + s, taper=(.85, .8), bevel=.02, tint=1.25)
    for i in range(9):
        angle = math.radians(-70 + 17 * i)
        body.block((.036, .03, .11), (.27 * math.sin(angle), -.13 - .1 * math.cos(angle), 1.13 - .02 * i), "brass", bone="hips", tint=1.25)


# --- headgear ---------------------------------------------------------------------------------------------------------

def visor(part):
    """A welder's mask of pale steel, down to the collar."""
    with part.within((0, 0, -HEAD)):
        part.loft([((0, 0, z), w, d) for z, w, d in ((1.70, .135, .145), (1.82, .125, .14), (1.885, .06, .07))], "raider", sides=8, tint=1.15)
        part.prism([(-.14, -.06), (-.10, -.165), (0, -.195), (.10, -.165), (.14, -.06)], .30, "plate", axis="z", at=(0, 0, 1.67), tint=1.2)
        for _, x in SIDES:
            part.box((.10, .02, .035), (.05 * x, -.182, 1.72), "soot", turn=(0, 0, 17 * x), tint=.4)


def beret(part):
    with part.within((0, 0, 1.775 - HEAD), (0, 14, 0)):
        part.loft([((0, 0, z), .098, .114) for z in (-.03, .0)], "soot", sides=10)
        part.loft([((.02, 0, z), r, r * 1.05) for z, r in ((0, .105), (.035, .155), (.07, .12), (.085, .04))], "raider", sides=10, tint=1.15)
        part.box((.045, .02, .045), (-.04, -.14, .03), "hazard", tint=1.2)


def captain(part):
    """His cap: white, with a black peak and gold braid."""
    with part.within((0, 0, 1.775 - HEAD)):
        part.loft([((0, 0, z), .102, .118) for z in (-.03, .03)], "soot", sides=10)
        part.loft([((0, -.01, z), r, r * 1.1) for z, r in ((.03, .108), (.085, .175), (.11, .17), (.125, .06))], "whitewash", sides=10, tint=1.25)
        part.prism([(-.1, -.06), (-.085, -.18), (0, -.215), (.085, -.18), (.1, -.06)], .014, "soot", axis="z", at=(0, 0, -.025))
        part.box((.17, .02, .018), (0, -.118, -.005), "hazard", tint=1.2)
        part.box((.05, .03, .05), (0, -.15, .045), "hazard", tint=1.2)


def headset(part):
    """A tanker's padded cap, with goggles over the eyes."""
    with part.within((0, 0, -HEAD)):
        part.loft([((0, 0, z), w, d) for z, w, d in ((1.735, .102, .12), (1.81, .095, .112), (1.86, .05, .06))], "soot", sides=8, tint=1.25)
        for _, x in SIDES:
            part.box((.05, .10, .12), (.105 * x, 0, 1.69), "soot", bevel=.015, tint=1.25)
            part.box((.075, .04, .055), (.044 * x, -.112, 1.71), "hazard", turn=(0, 0, 16 * x), bevel=.012, tint=1.2)


def horns(part):
    """The chief's: a pale skull of steel between two horns."""
    with part.within((0, 0, -HEAD)):
        part.loft([((0, 0, z), w, d) for z, w, d in ((1.60, .12, .13), (1.80, .13, .145), (1.89, .06, .07))], "raider", sides=8, tint=1.15)
        part.prism([(-.11, 1.80), (-.115, 1.67), (-.06, 1.54), (.06, 1.54), (.115, 1.67), (.11, 1.80)], .06, "bone", axis="y",
                   at=(0, -.145, 0), bevel=.012, tint=1.2)
        for _, x in SIDES:
            part.box((.075, .02, .04), (.052 * x, -.175, 1.72), "soot", turn=(0, -16 * x, 0), tint=.3)
            part.box((.014, .02, .08), (.02 * x, -.175, 1.59), "soot", tint=.3)
            part.rod((.10 * x, -.03, 1.80), (.22 * x, -.06, 1.86), .042, "bone", tip=.032, tint=1.2)
            part.rod((.21 * x, -.06, 1.85), (.24 * x, -.11, 2.03), .032, "bone", tip=.004, tint=1.2)


def breastplate(part):
    """Pale steel from belt to collar, with a wing at each side that leaves only his head free. Its origin is the chest's joint."""
    with part.within((0, 0, -CHEST.z)):
        for z, wide, height in ((1.40, 1, .26), (1.19, .88, .15)):
            part.prism([(-.25 * wide, -.06), (-.19 * wide, -.19), (0, -.25), (.19 * wide, -.19), (.25 * wide, -.06)], height, "plate", axis="z",
                       at=(0, 0, z), bevel=.012, tint=1.2)
        part.prism([(-.235, -.05), (-.17, -.20), (0, -.262), (.17, -.20), (.235, -.05)], .035, "soot", axis="z", at=(0, 0, 1.268))
        for _, x in SIDES:
            part.box((.15, .05, .19), (.225 * x, -.10, 1.585), "plate", turn=(0, 14 * x, -24 * x), bevel=.012, tint=1.2)
            part.box((.10, .012, .035), (.105 * x, -.232, 1.44), "hazard", turn=(0, 0, 17 * x))


def shield(part):
    """Of pale steel, as tall as from his knees to his chin, with a port for the gun. It goes before the breast, at whose joint its origin is."""
    with part.within((0, -.50, -CHEST.z)):
        part.box((.34, .03, 1.02), (0, 0, 1.05), "plate", bevel=.012, tint=1.2)
        part.box((.26, .035, .20), (0, -.012, .72), "hazard", tint=1.1)
        part.box((.35, .04, .045), (0, -.006, 1.535), "soot")
        part.prism([(-.13, 1.22), (0, 1.11), (.13, 1.22), (.13, 1.14), (0, 1.02), (-.13, 1.14)], .03, "raider", axis="y", at=(0, -.02, 0), tint=1.2)
        for _, x in SIDES:
            with part.within((.17 * x, 0, 0), (0, 0, 26 * x)):
                part.box((.17, .03, .94), (.08 * x, 0, 1.03), "plate", bevel=.012, tint=1.1)
                part.box((.172, .035, .09), (.08 * x, -.004, .72), "soot")


# --- clips ------------------------------------------------------------------------------------------------------------

def PalmLaunch(k):
    """His open hand dips, and tosses what lies on it straight up at 0.4 of the clip."""
    dip, toss, back = ease(k / .22), ease((k - .22) / .24), ease((k - .62) / .38)
    height = (.06 - .12 * dip + .48 * toss) * (1 - back) + .06 * back
    return grenade().but(weapon=hand("R", "chest", (-.34, -.34, height), (-.25, -.95, .1), (0, .1, 1)), fingers=(RELAXED, OPEN))


if __name__ == "__main__":
    for make in (visor, beret, captain, headset, horns, breastplate, shield):
        model = Model("raiders/" + make.__name__, reach=.08, ground=False, plain=True)
        model.parts.append(Skin(make.__name__.title()))
        make(model.parts[0])
        model.save()

    write_bodies("raiders/veterans", (heavy, grenadier, rocketeer, chief), [(.6, PalmLaunch)])
