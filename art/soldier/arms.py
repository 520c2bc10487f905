"""Makes content/models/soldier-arms.glb: the soldier's clips for single weapons, on his bare skeleton.

  blender -b --factory-startup -t 3 -P art/soldier/arms.py

A reload comes three times, as `Reload` does: in the open, `…Ducked` and `…AtWall`. Places on a weapon are (ahead, up) in
metres, as in items/gunsmith.py. The moments of its state in data/animators/soldier.json must be those of its keys here.
"""
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

from mathutils import Vector

import clips
from build import write_clips
from clips import flow, pistol, pistol_ducked, pistol_low, ready, sit_cover, stand_cover, upper
from pose import ON_GRIP, OPEN, Foot, Held, carried, guard, hand, through
from skeleton import AIM_CHEST, turn

CLIPS = {}  # name: (seconds, pose(k))
TIGHT, LOOSE, PINCH = (40, 25, 62, 50, 62, 50), (15, 10, 30, 25, 30, 25), (50, 30, 45, 35, 70, 70)
ELBOWS = (.7, .1, -1), (-.9, .2, -.8)
POUCH = hand("L", "chest", (.085, -.235, -.115), (-.35, .15, -.9), (-.2, .95, .2))


# --- the left hand on a weapon ------------------------------------------------------------------------------------------

def on(place, fingers, palm, left=0.0, ahead=0.0, up=0.0):
    return hand("L", "weapon", (left, -place[0] - ahead, place[1] + up), fingers, palm)


def round_magazine(well, down=0.0, left=0.0, ahead=0.0):
    """As a magazine's `Grab` lies."""
    return on(well, (-.40, -.85, .25), (-.88, .42, 0), .006 + left, .008 + ahead - down * .25, -.085 - down)


def from_above(place, left=0.0, ahead=0.0, up=0.0):
    return on(place, (-.85, -.30, -.35), (-.3, .35, -.85), left, ahead, .03 + up)


def from_below(place, down=0.0, ahead=0.0):
    return on(place, (-.55, -.75, .30), (-.25, .25, .93), .012, ahead, -.04 - down)


# --- reloads ------------------------------------------------------------------------------------------------------------

def reloading(name, seconds, support):
    """Registers keys(hold, pouch), the (moment, pose) between two rests. `support`: where the left hand rests.

    hold(left hand, its fingers, roll, pitch, reach) is the weapon before him; `reach` pushes it along its barrel.
    """
    crouched, upright = sit_cover(-1), stand_cover(-1)
    stances = {"": (ready(), turn(-24, 9), (-.115, -.275, .055), 14, 0),
               "Ducked": (crouched, crouched.chest, (-.12, -.21, -.13), 72, -4),
               "AtWall": (upright, upright.chest, turn(-66) @ Vector((-.10, -.29, -.06)), -62, -38)}

    def add(keys):
        for suffix, (rest, chest, at, yaw, tilt) in stances.items():
            rest = rest.but(left=guard(*support))

            def hold(left, fingers, roll, pitch, reach=0.0):
                place = Vector(at) + turn(yaw, pitch + tilt) @ Vector((0, -reach, 0))
                return rest.but(chest=chest, head=turn(2, 20, -6), weapon=carried(chest, place, yaw, pitch + tilt, roll),
                                left=left, fingers=(fingers, ON_GRIP), elbows=ELBOWS)
            pouch = round_magazine((.092, .03), .10, .17) if suffix == "Ducked" else POUCH
            stops = ((0, rest), *keys(hold, pouch), (.96, rest), (1, rest))
            CLIPS[name + suffix] = seconds, lambda k, stops=stops: through(k, *stops)
    return add


def changing(hold, pouch, well, roll=-14, pitch=-20, reach=0.0):
    """Magazine off at 0.2, a new one at 0.4, in at 0.6."""
    return ((.13, hold(round_magazine(well), TIGHT, roll, pitch, reach)),
            (.20, hold(round_magazine(well), TIGHT, roll - 2, pitch - 2, reach)),
            (.27, hold(round_magazine(well, .18, .06), LOOSE, roll, pitch, reach)),
            (.40, hold(pouch, TIGHT, roll + 4, pitch + 2, reach)),
            (.54, hold(round_magazine(well, .09, .01), TIGHT, roll - 2, pitch - 4, reach)),
            (.60, hold(round_magazine(well), TIGHT, roll, pitch + 2, reach)),
            (.64, hold(round_magazine(well, .01), TIGHT, roll + 1, pitch + 1, reach)))


@reloading("Swift", 1.9, (.225, .062))
def _(hold, pouch):
    """The cocking lever is slapped home with the flat hand."""
    lever = .200, .112
    return (*changing(hold, pouch, (.108, .030), pitch=-34),
            (.75, hold(from_above(lever, .05, -.03, .10), OPEN, 8, -22)), (.80, hold(from_above(lever, .02), OPEN, 4, -10)),
            (.85, hold(from_above(lever, .10, .02, -.08), LOOSE, 0, -8)))


@reloading("Boar", 2.4, (.240, .046))
def _(hold, pouch):
    """The magazine is rocked out and in, nose first; then he turns the rifle over and reaches under it for the bolt."""
    well, bolt = (.092, .040), (.060, .084)
    return ((.13, hold(round_magazine(well), TIGHT, -32, -24)), (.20, hold(round_magazine(well, ahead=.04), TIGHT, -36, -26)),
            (.27, hold(round_magazine(well, .14, .12, .10), LOOSE, -30, -22)), (.40, hold(pouch, TIGHT, -24, -20)),
            (.54, hold(round_magazine(well, .01, 0, .07), TIGHT, -34, -28)), (.60, hold(round_magazine(well), TIGHT, -30, -18)),
            (.73, hold(from_below(bolt, .02, .03), TIGHT, -66, -16)), (.80, hold(from_below(bolt, .02, -.07), TIGHT, -70, -12)),
            (.85, hold(from_below(bolt, .09, -.05), LOOSE, -56, -14)))


@reloading("Corvus", 2.3, (.150, .048))
def _(hold, pouch):
    """Held away from him, muzzle up, for the magazine sits behind his right hand."""
    lever = .020, .118
    return (*changing(hold, pouch, (-.150, .034), -30, -40, .13), (.75, hold(from_above(lever, .02, .03), TIGHT, 22, -10)),
            (.80, hold(from_above(lever, .02, -.05), TIGHT, 24, -8)), (.84, hold(from_above(lever, .06), LOOSE, 18, -8)))


@reloading("Mongoose", 1.6, (.150, -.010))
def _(hold, pouch):
    """With a flick of the wrist, and a thumb on the catch."""
    catch = .120, .096
    return (*changing(hold, pouch, (.110, -.006), -44, -28), (.74, hold(from_above(catch, .09, 0, -.04), OPEN, -10, -16)),
            (.80, hold(from_above(catch, .04, 0, -.04), OPEN, -2, -12)))


@reloading("Ox", 3.6, (.290, .060))
def _(hold, pouch):
    """The lid up at 0.12, the box off at 0.28, a new one at 0.42, on at 0.58, the belt laid in, the lid struck shut at 0.82."""
    well, lid = (.092, .040), (.050, .110)
    return ((.08, hold(from_above(lid), TIGHT, 10, 6)), (.14, hold(from_above(lid, 0, .08, .12), LOOSE, 10, 4)),
            (.23, hold(round_magazine(well, 0, .04), TIGHT, -8, 4)), (.28, hold(round_magazine(well, 0, .04), TIGHT, -12, 2)),
            (.33, hold(round_magazine(well, .12, .16), LOOSE, -6, -4)), (.42, hold(pouch, TIGHT, -4, -2)),
            (.53, hold(round_magazine(well, .07, .06), TIGHT, -12, 0)), (.58, hold(round_magazine(well), TIGHT, -8, 8)),
            (.65, hold(from_above(lid, .09, 0, -.04), PINCH, 12, 6)), (.70, hold(from_above(lid, .01), PINCH, 14, 6)),
            (.78, hold(from_above(lid, 0, .06, .15), OPEN, 8, 2)), (.82, hold(from_above(lid), OPEN, 6, 12)),
            (.86, hold(from_above(lid, .03, 0, .03), LOOSE, 6, 6)))


def feeding(hold, pouch, port, roll, pitch, reach):
    """Three shells, each taken 0.1 before it goes in: at 0.26, 0.46 and 0.66."""
    for moment in (.26, .46, .66):
        yield moment - .11, hold(pouch, PINCH, roll, pitch, reach)
        yield moment - .035, hold(from_below(port, .03, -.04), PINCH, roll - 4, pitch - 2, reach)
        yield moment, hold(from_below(port, 0, .02), PINCH, roll - 2, pitch + 2, reach + .012)


def pumping(hold, pump):
    """Back at 0.82."""
    return ((.76, hold(guard(*pump), TIGHT, 0, -24)), (.82, hold(guard(pump[0] - .07, pump[1]), TIGHT, 0, -30)),
            (.87, hold(guard(*pump), TIGHT, 0, -20)))


@reloading("Porter", 2.3, (.280, .042))
def _(hold, pouch):
    return (*feeding(hold, pouch, (.100, .044), -48, -22, 0), *pumping(hold, (.280, .042)))


@reloading("Gemini", 2.8, (.220, .034))
def _(hold, pouch):
    return (*feeding(hold, pouch, (-.170, -.006), -40, -42, .14), *pumping(hold, (.220, .034)))


@reloading("Drummer", 2.7, (.218, .010))
def _(hold, pouch):
    """The new drum is wound up, in two turns."""
    drum = .128, .046
    def winding(up):
        return hold(on(drum, (-.2, -.9, .3), (-1, .1, 0), .075, 0, up), LOOSE, -10, -14)
    return (*changing(hold, pouch, drum, -24, -14), (.70, winding(.05)), (.75, winding(-.04)), (.80, winding(.05)),
            (.85, winding(-.04)))


@reloading("Salamander", 2.8, (.215, .020))
def _(hold, pouch):
    """A new bottle behind his right hand, and its valve is opened."""
    def valve(ahead):
        return hold(from_above((.060, .115), .01, ahead), PINCH, 14, -12)
    return (*changing(hold, pouch, (-.150, .060), -30, -36, .14), (.74, valve(.02)), (.80, valve(-.02)), (.85, valve(.02)))


@reloading("Mule", 2.1, (.196, .046))
def _(hold, pouch):
    """The tube sinks back; a rocket from his belt at 0.3 is pushed into its mouth at 0.66."""
    def rocket(ahead, left=0.0):
        return hold(on((.402, .110), (-.42, -.80, -.34), (-.62, 0, .78), .006 + left, ahead, -.03), TIGHT, -6, -26, -.20)
    return ((.16, hold(pouch, LOOSE, -4, -20, -.14)), (.30, hold(pouch, TIGHT, -6, -24, -.20)), (.48, rocket(.10, .12)),
            (.57, rocket(.13)), (.66, rocket(.03)), (.74, rocket(.03)))


def revolver(rest, chest, at, yaw):
    """Muzzle up to shake the cases out at 0.25, muzzle down for the new ones at 0.62, shut with a flick at 0.8."""
    def hold(left, fingers, roll, pitch):
        return rest.but(chest=chest, head=turn(0, 16), weapon=carried(chest, at, yaw, pitch, roll), left=left,
                        fingers=(fingers, ON_GRIP), elbows=ELBOWS)
    def cylinder(back=0.0, left=0.0):
        return on((.048, .050), (-.55, -.65, .5), (-.75, .55, .2), .045 + left, -back, -.02)
    stops = ((0, rest), (.12, hold(cylinder(), TIGHT, 24, -10)), (.22, hold(cylinder(-.04), OPEN, 20, -72)),
             (.27, hold(cylinder(), OPEN, 20, -62)), (.42, hold(POUCH, PINCH, 26, 10)), (.56, hold(cylinder(.08), PINCH, 34, 36)),
             (.62, hold(cylinder(.03), PINCH, 34, 40)), (.72, hold(cylinder(0, .06), LOOSE, 44, 10)),
             (.80, hold(cylinder(0, .09), LOOSE, -34, -4)), (.95, rest), (1, rest))
    return 2.2, lambda k: through(k, *stops)


CLIPS["Bishop"] = revolver(pistol_low(), turn(-16, 8), (-.10, -.36, .08), 16)
CLIPS["BishopDucked"] = revolver(pistol_ducked(), pistol_ducked().chest, (-.12, -.25, -.08), 52)


# --- kicks: from the aimed pose and back to it --------------------------------------------------------------------------

def kicking(name, seconds, rest, back, rise, twist):
    """`back` in metres; the muzzle's `rise` and the chest's `twist` in degrees."""
    def pose(k):
        kick, = flow(k, (0, 0), (.16, 1), (.42, .55), (1, 0))
        world = AIM_CHEST.inverted()
        return rest.but(chest=turn(-twist * kick, -twist * kick) @ AIM_CHEST, shrug=.03 * kick,
                        head=turn(0, -twist * .7 * kick) @ rest.head,
                        weapon=Held("chest", rest.weapon.at + world @ Vector((0, back, rise * .002)) * kick,
                                    world @ turn(-kick, -rise * kick)))
    CLIPS[name] = seconds, pose


kicking("KickHeavy", .40, upper(), .055, 9, 6)
kicking("KickRevolver", .42, pistol(), .06, 30, 3)


# --- behind a scope -----------------------------------------------------------------------------------------------------

def going_down():
    """On his feet; on one knee; on both and the left hand; flat. The hips end half a metre behind his root."""
    ahead = (.1, -1, 0), (-.1, -1, 0)
    standing, flat = ready().but(knees=ahead), clips.Lying(0)
    chest = turn(0, 34) @ turn(-10)
    kneeling = standing.but(hips=(0, .16, .52), hips_turn=turn(-10, 20), chest=chest, head=turn(0, 14),
                            weapon=carried(chest, (-.20, -.26, -.10), 12, -14, 6),
                            feet=(Foot(.16, -.16, 8), Foot(-.17, .52, -8, 66)))
    chest = turn(0, 76) @ turn(-8)
    propped = kneeling.but(hips=(.02, .38, .44), hips_turn=turn(-4, 66), chest=chest, head=turn(0, 26),
                           weapon=Held("body", (-.20, -.26, .27), turn(4, -8)), fingers=(OPEN, ON_GRIP),
                           left=hand("L", "body", (.27, -.16, .04), (0, -1, 0), (0, 0, -1)),
                           feet=(Foot(.20, .88, -6, 104, .02, 0), Foot(-.18, .90, 6, 104, .02, 0)),
                           knees=((.2, -.4, -1), (-.2, -.4, -1)), elbows=((.9, .3, -.6), (-.9, .3, -.6)))
    return standing, kneeling, propped, flat


DOWN = tuple(zip((0, .34, .66, 1), going_down()))
CLIPS["LieDown"] = 1.2, lambda k: through(k, *DOWN)
CLIPS["GetUp"] = 1.0, lambda k: through(1 - k, *DOWN)


if __name__ == "__main__":
    write_clips("soldier-arms", [(name, seconds, pose) for name, (seconds, pose) in CLIPS.items()])
