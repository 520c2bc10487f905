"""The soldier's clips: each a length in seconds and a pose for every moment of it.

Numbers are metres and degrees; he looks along -y, +x is his left, and his root stands on the ground at the origin.
"""
import math
from dataclasses import replace

from mathutils import Vector

from pose import (FIST, NONE, ON_GRIP, ON_GUARD, OPEN, RELAXED, TRIGGER, Foot, Held, Pose, aimed, between, carried,
                  ease, guard, hand, mix, past, through)
from skeleton import AIM_CHEST, HOLSTER, SLUNG, X, turn, turn_weapon

TURN = 2 * math.pi
CLIPS = {}  # name: (seconds, whether it loops, pose(k))


def clip(seconds, loop=False):
    """Registers pose(k), k from 0 to 1 over the clip's length, under the function's name."""
    def add(pose):
        CLIPS[pose.__name__] = (seconds, loop, pose)
        return pose
    return add


def breathe(pose, k, deep=1.0, sway=1.0):
    """Chest and shoulders rise once a loop, the weight shifts a little."""
    breath, shift = math.sin(TURN * k), math.sin(TURN * k + 1.1)
    return pose.but(
        hips=pose.hips + Vector((.007 * shift * sway, 0, -.004 * breath * deep)),
        chest=turn(0, -1.3 * breath * deep, .7 * shift * sway) @ pose.chest,
        head=turn(.8 * shift * sway, .5 * breath * deep) @ pose.head, shrug=pose.shrug + .007 * breath * deep)


# --- standing and moving ----------------------------------------------------------------------------------------------

def ready():
    """On his feet, rifle low across the body."""
    chest = turn(-12, 5, -1)
    return Pose(hips=(-.015, .015, .945), hips_turn=turn(-14, 1, -2), chest=chest, head=turn(4, 3),
                weapon=carried(chest, (-.125, -.235, -.035), 34, 38, 10), left=guard(),
                feet=(Foot(.135, -.16, 12), Foot(-.145, .04, -28)), knees=(6, 8))


@clip(3, loop=True)
def Idle(k):
    pose = ready()
    return breathe(pose.but(head=turn(7 * math.sin(TURN * k)) @ pose.head), k, 1.2, 1.4)


def gait(k, travel, front, stance, width, heel, toe, lift, kick):
    """Both feet of a walk or a run, the left landing at k = 0.

    In a cycle he gets `travel` metres ahead, and a foot on the ground moves back exactly as fast. It lands at `front`
    and stays for the share `stance` of the cycle. Angles: the lifted `heel` as it leaves, the raised `toe` as it
    lands, the `kick` up behind.
    """
    feet = []
    for x, late in ((1, 0), (-1, .5)):
        u = (k + late) % 1
        if u < stance:
            on = u / stance
            pitch = -toe * (1 - ease(on / .22)) + heel * ease((on - .50) / .50)
            feet.append(Foot(width * x, front + travel * u, 4 * x, pitch))
        else:
            air = (u - stance) / (1 - stance)
            back, slope = front + travel * stance, travel * (1 - stance)
            a, b = 2 * air ** 3 - 3 * air ** 2 + 1, air ** 3 - 2 * air ** 2 + air
            y = a * back + b * slope + (1 - a) * front + (air ** 3 - air ** 2) * slope
            pitch = mix(heel, kick, ease(air / .30)) if air < .30 else mix(kick, -toe, ease((air - .30) / .62))
            up = lift * math.sin(math.pi * air ** .75) ** 1.5
            feet.append(Foot(width * x, y, 4 * x, pitch, up, curl=1 - ease(air / .25)))
    return tuple(feet)


RUN, WALK = 4.5, 1.6  # metres a second


def running(k, speed=RUN, cycle=20 / 30):
    """His arms swing beside him, where they are seen from behind; the right one carries the weapon."""
    left = math.cos(TURN * k)  # 1 as the left foot lands
    bounce = math.cos(2 * TURN * (k - .16))
    chest = turn(-8 + 7 * left, 15 + 1.5 * bounce, 2.0 * math.sin(TURN * k))
    back = .5 + .5 * math.cos(TURN * (k - .04))  # of the left hand
    return Pose(hips=(.012 * math.sin(TURN * k + .5), .0, .895 - .032 * bounce),
                hips_turn=turn(-11 * left, 9, -4 * math.sin(TURN * k + .3)), chest=chest,
                head=turn(1.5 * left, 3 - 1.5 * bounce),
                weapon=carried(chest, (-.34, mix(.08, -.16, back), mix(-.27, -.24, back)), -16, mix(76, 60, back)),
                left=hand("L", "chest", mix(Vector((.20, -.38, .00)), Vector((.30, .15, -.22)), back) +
                          Vector((.05, 0, -.12)) * math.sin(math.pi * back),
                          mix(Vector((-.25, -.80, .45)), Vector((.05, -.45, -.90)), back), (-1, 0, 0)),
                feet=gait(k, speed * cycle, -.40, .28, .085, 52, 14, .20, 78), knees=(2, 2),
                elbows=((.3, 1, -.2), (-.35, 1, -.2)), fingers=(FIST, ON_GRIP))


@clip(20 / 30, loop=True)
def Run(k):
    return running(k)


def walking(k, speed=WALK, cycle=24 / 30):
    left, bounce = math.cos(TURN * k), math.cos(2 * TURN * (k - .05))
    chest = turn(-10 + 4 * left, 7, 1.2 * math.sin(TURN * k))
    return Pose(hips=(.018 * math.sin(TURN * k + .2), .0, .925 - .014 * bounce),
                hips_turn=turn(-7 * left, 3, -3 * math.sin(TURN * k + .2)), chest=chest, head=turn(1 * left, 2),
                weapon=carried(chest, (-.125, -.235, -.035 + .006 * math.cos(2 * TURN * (k - .2))), 36 + 2 * left,
                               30, 12),
                left=guard(), feet=gait(k, speed * cycle, -.36, .58, .095, 42, 16, .085, 50), knees=(4, 4))


@clip(24 / 30, loop=True)
def Walk(k):
    return walking(k)


@clip(1, loop=True)
def Sneak(k):
    """Bent low, a metre a second."""
    left, bounce = math.cos(TURN * k), math.cos(2 * TURN * (k - .05))
    chest = turn(0, 36) @ turn(-12 + 4 * left)
    return Pose(hips=(.02 * math.sin(TURN * k + .2), .10, .66 - .012 * bounce), hips_turn=turn(-8 * left, 22),
                chest=chest, head=turn(0, 10), weapon=carried(chest, (-.13, -.25, -.10), 40, 6, 14), left=guard(),
                feet=gait(k, 1, -.33, .62, .13, 38, 10, .07, 44), knees=(10, 10))


# --- aiming -----------------------------------------------------------------------------------------------------------

def aiming(hips, feet, hips_turn, roll=0.0, **more):
    """Whatever the legs do, chest, rifle and head stand to each other as in every other pose that shoots."""
    side = turn(0, 0, roll)
    return Pose(hips=hips, hips_turn=hips_turn, chest=side @ AIM_CHEST, head=turn(-5, 11, roll * .5 - 15),
                weapon=aimed(), left=guard(), feet=feet, fingers=(ON_GUARD, TRIGGER),
                **{"knees": (8, 12), **more})


def aim_stand():
    return aiming((-.01, .035, .915), (Foot(.125, -.21, 4), Foot(-.15, .16, -38)), turn(-20, 5))


def aim_crouch():
    return aiming((.0, .07, .52), (Foot(.14, -.28, 8), Foot(-.17, .30, -18, 62)), turn(-18, 6),
                  knees=(14, 16))


def steady(pose, k):
    """Breath and sway of a man who aims."""
    return breathe(pose, k, .45, .5)


@clip(2, loop=True)
def AimStand(k):
    return steady(aim_stand(), k)


@clip(2, loop=True)
def AimCrouch(k):
    return steady(aim_crouch(), k)


@clip(24 / 30, loop=True)
def WalkAim(k):
    legs = walking(k)
    return aiming(legs.hips - Vector((0, 0, .02)), legs.feet, turn(-8) @ legs.hips_turn, knees=legs.knees)


# --- cover ------------------------------------------------------------------------------------------------------------
# The wall's near face is 0.45 m ahead of the root; the low wall is 1 m high.

def sit_cover(x):
    """On his heel, head below the wall's top, turned toward the end he will look out at (x: 1 left, -1 right)."""
    chest = turn(0, 50) @ turn(20 * x - 8, 0, 3 * x)
    feet = (Foot(.19, -.17, 16), Foot(-.15, .27, -14, 66)) if x < 0 else (Foot(.16, .285, 12, 66),
                                                                          Foot(-.20, -.17, -18))
    return Pose(hips=(0, .205, .305), hips_turn=turn(12 * x, 26), chest=chest, head=turn(24 * x, 34),
                weapon=carried(chest, (-.13, -.19, -.09), 52 if x < 0 else 58, -14, 24), left=guard(), feet=feet,
                knees=(14, 14))


def sit_out(x):
    feet = (Foot(-.04, -.12, 4), Foot(-.60, .12, -30)) if x < 0 else (Foot(.62, -.10, 14), Foot(.08, .18, -24, 22))
    return aiming((.36 * x, .06, .81), feet, turn(-16, 12, 6 * x), roll=9 * x, knees=(14, 16))


def stand_cover(x):
    """Shoulder to the wall, turned toward its edge."""
    chest = turn(0, 0, 1) @ turn(66 * x, 3)
    return Pose(hips=(-.02 * x, .015, .890), hips_turn=turn(62 * x, 2), chest=turn(0, 5) @ chest, head=turn(80 * x, 4),
                weapon=carried(chest, turn(66 * x) @ Vector((-.115, -.235, -.02)), 54 * x + 30, 52 - 14 * x, 10),
                left=guard(), knees=(4, 4),
                feet=(Foot(.06 + .05 * x, .08 - .12 * x, 48 * x), Foot(-.06 + .05 * x, .06 + .10 * x, 56 * x)))


def stand_out(x):
    feet = (Foot(-.10, -.14, 0), Foot(-.58, .10, -34)) if x < 0 else (Foot(.66, -.10, 10), Foot(.14, .18, -28))
    return aiming((.44 * x + .04, .06, .890), feet, turn(-16, 6, 6 * x), roll=10 * x)


def cover(name, hidden, out, at, pitch):
    """On his way out and back the rifle stands steeply, at `at` from his chest: level, it would sweep through the wall."""
    def lean(k):
        pose = between(hidden, out, min(1, k / .75))
        steep = carried(pose.chest, at, 24, pitch, 8)
        return pose.but(weapon=mix(hidden.weapon, steep, ease(k / .3)) if k < .55 else
                        mix(steep, out.weapon, ease((k - .55) / .45)))
    CLIPS["Cover" + name] = (3, True, lambda k: breathe(hidden, k))
    CLIPS["LeanIn" + name] = (.35, False, lean)
    CLIPS["LeanOut" + name] = (2, True, lambda k: steady(out, k))
    CLIPS["LeanBack" + name] = (.35, False, lambda k: lean(1 - k))


for where, sign in (("Left", 1), ("Right", -1)):
    cover("Stand" + where, stand_cover(sign), stand_out(sign), (-.09, -.21, -.01), 66)
    cover("Sit" + where, sit_cover(sign), sit_out(sign), (-.12, -.24, -.08), -52)


@clip(3, loop=True)
def CoverIdle(k):
    """On one knee in the open."""
    pose, chest = aim_crouch(), turn(-8, 12)
    return breathe(pose.but(chest=chest, head=turn(6, 4), weapon=carried(chest, (-.125, -.225, -.05), 40, 25, 12),
                            fingers=(ON_GUARD, ON_GRIP)), k)


@clip(3, loop=True)
def CoverEmpty(k):
    """Upright in the open, at ease but awake."""
    pose, chest = ready(), turn(-4, 3, 2)
    return breathe(pose.but(hips=(.02, .01, .950), hips_turn=turn(-8, 0, 3), chest=chest, head=turn(-6, 3),
                            weapon=carried(chest, (-.120, -.215, -.07), 42, 46, 14)), k)


# --- setting out and stopping -----------------------------------------------------------------------------------------

SET_OUT = .66  # where in Run and Walk he sets out: over his right foot, the left one on its way


@clip(.15)
def MoveStart(k):
    pose = between(ready(), running(SET_OUT), k)
    return pose.but(feet=(pose.feet[0], mix(ready().feet[1], Foot(-.12, .05, -10, 14), ease(k))))


STOP = .46  # seconds for the last 1.45 m of a run at 4.1 m/s, when he brakes with 20 m/s²


def still_to_go(k):
    """Metres, at `k` of a stop."""
    left = (1 - k) * STOP
    braking = min(left, 4.1 / 20)
    return 10 * braking ** 2 + 4.1 * (left - braking)


@clip(STOP)
def Stop(k):
    """A last stride, the right foot down hard, the left one beside it. A foot on the ground stays where it is."""
    end, first = ready(), running(0).feet[0]
    brake = end.but(hips=(0, .07, .86), hips_turn=turn(-8, -5), chest=turn(-10, 0))
    body = through(k, (0, running(0)), (.35, running(.3)), (.72, brake), (1, end))

    def planted(foot, since):
        return replace(foot, y=foot.y + still_to_go(since) - still_to_go(k))

    def swing(a, b, start, stop, lift):
        part = (k - start) / (stop - start)
        foot = mix(a, b, ease(part))
        return replace(foot, lift=foot.lift + lift * math.sin(math.pi * part), curl=0)
    left, right = (planted(foot, 1) for foot in end.feet)
    if k < .42:
        left = replace(planted(first, 0), pitch=mix(-14, 52, ease(k / .42)))
    elif k < .9:
        left = swing(replace(first, y=first.y + still_to_go(0) - still_to_go(.42), pitch=52), left, .42, .9, .06)
    if k < .56:
        landing = replace(end.feet[1], y=end.feet[1].y - still_to_go(.56))
        right = swing(running(0).feet[1], landing, 0, .56, .08)
    return body.but(feet=(left, right))


@clip(STOP + .1)
def Slide(k):
    """Off his feet and on one knee into a low cover, the other leg ahead."""
    chest = turn(0, -12) @ turn(-18, 0, -6)
    low = Pose(hips=(-.02, .20, .46), hips_turn=turn(-22, -16, -8), chest=chest, head=turn(2, 10),
               weapon=carried(chest, (-.14, -.22, .0), 54, -34, 20), left=guard(),
               feet=(Foot(.15, -.60, 8, -22), Foot(-.13, .62, -10, 78)), knees=(8, 10))
    hidden = sit_cover(-1)
    gathered = hidden.but(hips=(0, .22, .44), hips_turn=turn(-10, 16), chest=turn(0, 34) @ turn(-16), head=turn(0, 20))
    return through(k, (0, running(0)), (.30, low), (.52, low), (1, gathered))


# --- upper body: played from `spine` up over any legs, so the hips look straight ahead --------------------------------

def upper(chest=AIM_CHEST, **more):
    return Pose(**{"hips": (0, .01, .94), "chest": chest, "head": turn(-5, 11, -15), "weapon": aimed(), "left": guard(),
                   "feet": (Foot(.12, -.13, 8), Foot(-.13, .07, -18)), "fingers": (ON_GUARD, TRIGGER), **more})


def pistol():
    """Both hands on a pistol, before the eyes."""
    back = AIM_CHEST.inverted()
    return upper(weapon=Held("chest", back @ Vector((-.035, -.47, .200)), back), head=turn(-2, 5, -5),
                 left=hand("L", "weapon", (.010, -.012, -.030), (-.38, -.85, -.22), (-.92, .38, .1)),
                 elbows=((.25, .1, -1), (-.7, .1, -1)), fingers=((30, 15, 62, 62, 66, 66), TRIGGER))


def ducked(pose):
    """The same arms on the body of a man behind a low wall."""
    body = sit_cover(-1)
    return pose.but(hips=body.hips, hips_turn=body.hips_turn, chest=body.chest, head=body.head, feet=body.feet)


def pistol_low():
    """Before his belly, muzzle down."""
    chest = ready().chest
    return pistol().but(chest=chest, weapon=carried(chest, (-.06, -.33, -.13), 14, 42, 4),
                        elbows=((.6, .3, -1), (-.8, .4, -1)))


def pistol_ducked():
    """Close to his chest, along the wall."""
    pose = ducked(pistol_low())
    return pose.but(weapon=carried(pose.chest, (-.04, -.20, -.17), 62, -18, 20), elbows=((.9, .4, -.7), (-.9, .2, -.8)))


def grenade():
    """A grenade in the right hand by the shoulder, the left hand before him."""
    chest = turn(-22, 4)
    return upper(chest, head=turn(0, 3),
                 weapon=hand("R", "chest", (-.20, -.20, .08), (-.15, -.45, .9), (.75, -.6, -.1)),
                 left=hand("L", "chest", (.12, -.40, .06), (-.35, -.7, .6), (-.3, -.6, -.7)),
                 fingers=(RELAXED, (45, 25, 48, 45, 50, 48)))


def unarmed():
    """Hands free, after a weapon was put away."""
    chest = turn(-6, 4)
    return upper(chest, head=turn(0, 3), weapon=hand("R", "chest", (-.27, -.10, -.36), (.10, -.45, -.9), (.9, .1, 0)),
                 left=hand("L", "chest", (.27, -.10, -.36), (-.10, -.45, -.9), (-.9, .1, 0)),
                 fingers=(RELAXED, RELAXED))


@clip(3, loop=True)
def SidearmIdle(k):
    return breathe(pistol(), k, .45, 0)


@clip(3, loop=True)
def SidearmLow(k):
    return breathe(pistol_low(), k, .7, 0)


@clip(3, loop=True)
def SidearmDucked(k):
    return breathe(pistol_ducked(), k, .7, 0)


@clip(3, loop=True)
def ThrowHold(k):
    return breathe(grenade(), k, .7, 0)


def at_back():
    """Right hand over the shoulder on the slung rifle's grip."""
    chest = turn(14, 8, 4)
    return upper(chest, head=turn(-10, 8), weapon=Held("chest", *SLUNG), elbows=((.5, .2, -1), (-.7, -.6, .8)),
                 left=hand("L", "chest", (.17, -.32, -.05), (-.4, -.85, .1), (-.5, .2, -.8)),
                 fingers=(RELAXED, ON_GRIP))


def at_hip():
    """Right hand on the pistol in its holster."""
    chest = turn(-8, 9, -6)
    return upper(chest, head=turn(2, 8), weapon=Held("hips", *HOLSTER), elbows=((.5, .2, -1), (-.5, 1, .1)),
                 left=hand("L", "chest", (.14, -.34, -.03), (-.4, -.85, .1), (-.5, .2, -.8)),
                 fingers=(RELAXED, ON_GRIP))


def beside():
    """Between back and front: the hand goes round the shoulder, the rifle beside him with its muzzle down."""
    return upper(turn(2, 2), head=turn(2, 6), elbows=((.5, .2, -1), (-.65, -.43, -.87)), fingers=(RELAXED, ON_GRIP),
                 weapon=Held("chest", (-.64, -.47, .63), turn_weapon(muzzle=(-.74, .06, -.73), top=(-.61, .34, .53))),
                 left=hand("L", "chest", (.20, -.34, -.10), (-.4, -.85, .1), (-.5, .2, -.8)))


def over():
    """The same where a high wall is at his side: with the muzzle up."""
    return beside().but(elbows=((.5, .2, -1), (-1, -.6, -.6)),
                        weapon=Held("chest", (-.50, -.36, .75), turn_weapon(muzzle=(-.50, .20, .85), top=(-.80, .25, -.50))))


def swap(kind, place, held, by=None, body=lambda pose: pose):
    """Draw and put away; half-way the hand is at the socket where the weapon hangs."""
    def way(a, b, k):
        return past(a, body(by()), b, k) if by else between(a, b, k)
    def both(a, b):
        return lambda k: way(a, there, k * 2) if k < .5 else way(there, b, k * 2 - 1)
    there, free = body(place()), body(unarmed())
    CLIPS["Equip" + kind] = (.5, False, both(free, held))
    CLIPS["Holster" + kind] = (.5, False, both(held, free))


swap("Back", at_back, ready(), beside)
swap("BackAtWall", at_back, ready(), over)
swap("BackDucked", at_back, sit_cover(-1), lambda: beside().but(left=guard()), ducked)
swap("Hip", at_hip, pistol_low())
swap("HipDucked", at_hip, pistol_ducked(), body=ducked)


def reload(k, rest, chest, at, yaw, tilt, hunched=False):
    """Magazine off at 0.2, a new one from the vest at 0.4, in at 0.6, bolt at 0.8, hand back at 0.95.

    He begins and ends in `rest`, and holds the rifle at `at` meanwhile, turned by `yaw` and `tilt`. Hunched, his
    vest is right beside it.
    """
    def hold(left, fingers, roll, pitch):
        return rest.but(chest=chest, head=turn(2, 20, -6), weapon=carried(chest, at, yaw, pitch + tilt, roll),
                        left=left, fingers=(fingers, ON_GRIP), elbows=((.7, .1, -1), (-.9, .2, -.8)))
    magazine = lambda down, aside=0: hand("L", "weapon", (.006 + aside, -.100 + down * .25, -.055 - down),
                                          (-.40, -.85, .25), (-.88, .42, 0))
    pouch = magazine(.10, .17) if hunched else hand("L", "chest", (.085, -.235, -.115), (-.35, .15, -.9), (-.2, .95, .2))
    bolt = hand("L", "weapon", (-.040, -.045, .118), (-.85, -.30, -.35), (-.3, .35, -.85))
    racked = Held("weapon", bolt.at + Vector((0, .075, 0)), bolt.turn)
    tight, loose = (40, 25, 62, 50, 62, 50), (15, 10, 30, 25, 30, 25)
    return through(k, (0, rest), (.13, hold(magazine(0), tight, -14, -20)),
                   (.20, hold(magazine(0), tight, -16, -22)),
                   (.27, hold(magazine(.22, .06), loose, -14, -20)), (.40, hold(pouch, tight, -10, -18)),
                   (.54, hold(magazine(.09, .01), tight, -16, -24)), (.60, hold(magazine(0), tight, -14, -18)),
                   (.64, hold(magazine(.01), tight, -13, -19)),
                   (.75, hold(bolt, tight, 30, -8)), (.80, hold(racked, tight, 32, -6)),
                   (.84, hold(bolt, loose, 26, -8)), (.95, rest), (1, rest))


def reload_sidearm(k, rest, chest, at, yaw):
    """The same moments; at 0.8 the slide."""
    def hold(left, fingers, roll, pitch):
        return rest.but(chest=chest, head=turn(0, 16), weapon=carried(chest, at, yaw, pitch, roll),
                        left=left, fingers=(fingers, ON_GRIP), elbows=((.7, .1, -1), (-.9, .2, -.8)))
    well = lambda down: hand("L", "weapon", (.012, .030 + down * .2, -.105 - down), (-.55, -.65, .5), (-.35, .35, .87))
    pouch = hand("L", "chest", (.085, -.235, -.115), (-.35, .15, -.9), (-.2, .95, .2))
    slide = hand("L", "weapon", (0, .020, .062), (-.80, -.55, 0), (0, 0, -1))
    racked = Held("weapon", slide.at + Vector((0, .045, 0)), slide.turn)
    tight, loose = (40, 25, 55, 45, 55, 45), (15, 10, 30, 25, 30, 25)
    return through(k, (0, rest), (.20, hold(well(.06), loose, -12, -24)), (.40, hold(pouch, tight, -10, -20)),
                   (.54, hold(well(.08), tight, -14, -26)),
                   (.60, hold(well(0), OPEN, -12, -20)), (.74, hold(slide, tight, 10, -4)),
                   (.80, hold(racked, tight, 12, -4)),
                   (.84, hold(slide, loose, 8, -4)), (.95, rest), (1, rest))


@clip(2.2)
def Reload(k):
    return reload(k, ready(), turn(-24, 9), (-.115, -.275, .055), 14, 0)


@clip(2.2)
def ReloadDucked(k):
    """Along the low wall."""
    rest = sit_cover(-1)
    return reload(k, rest, rest.chest, (-.12, -.21, -.13), 72, -4, hunched=True)


@clip(2.2)
def ReloadAtWall(k):
    """Muzzle up, clear of the high wall that his left shoulder leans on."""
    rest = stand_cover(-1)
    return reload(k, rest, rest.chest, turn(-66) @ Vector((-.10, -.29, -.06)), -62, -38)


@clip(1.6)
def ReloadSidearm(k):
    return reload_sidearm(k, pistol_low(), turn(-16, 8), (-.10, -.36, .08), 16)


@clip(1.6)
def ReloadSidearmDucked(k):
    rest = pistol_ducked()
    return reload_sidearm(k, rest, rest.chest, (-.12, -.25, -.08), 52)


@clip(.7)
def Throw(k):
    """Back, overhand past the ear, and down; it leaves the hand at 0.4."""
    held = grenade()
    wound = held.but(chest=turn(-48, -10, -5), head=turn(2, -2),
                     weapon=hand("R", "chest", (-.41, .17, .40), (-.1, .55, .85), (.1, -.85, .5)),
                     left=hand("L", "chest", (.26, -.47, .22), (.1, -.9, .35), (-.2, -.3, -.9)),
                     elbows=((.45, .25, -1), (-.78, -.58, -.49)), fingers=(OPEN, FIST))
    release = held.but(chest=turn(8, 10, 6), head=turn(0, 2),
                       weapon=hand("R", "chest", (-.22, -.38, .42), (0, -.75, .65), (.15, -.6, -.75)),
                       left=hand("L", "chest", (.24, -.22, -.05), (-.1, -.8, -.3), (-.7, .1, -.6)),
                       elbows=((.6, .5, -1), (-1, .1, -.2)), fingers=(RELAXED, OPEN))
    after = held.but(chest=turn(26, 24, 6), head=turn(0, 5),
                     weapon=hand("R", "chest", (.06, -.44, -.10), (.35, -.7, -.6), (.5, .3, -.75)),
                     left=hand("L", "chest", (.28, -.05, -.18), (-.1, -.7, -.6), (-.9, .1, -.1)),
                     elbows=((.6, .6, -1), (-1, .1, -.2)), fingers=(RELAXED, RELAXED))
    if k < .25:
        out = wound.but(chest=turn(-34, -2), elbows=((.45, .25, -1), (-.54, -.28, -1)),
                        weapon=hand("R", "chest", (-.50, -.40, .58), (-.5, -.3, .8), (.3, -.8, .1)))
        return past(held, out, wound, k / .25)
    if k < .40:
        high = release.but(chest=turn(-20), elbows=((.6, .5, -1), (-.40, -.12, .60)),
                           weapon=hand("R", "chest", (.13, .08, 1), (0, -.1, 1), (.15, -1, 0)))
        return past(wound, high, release, (k - .25) / .15)
    return through(k, (.40, release), (.58, after), (1, held))


def cheering(chest, left, head, **more):
    """The rifle upright in the right hand, the left hand free to speak."""
    return upper(chest, head=head, weapon=carried(chest, (-.24, -.24, -.06), 8, -62, -10), left=left,
                 elbows=((.8, .1, -.7), (-.9, .3, -.9)), **more)


@clip(1.5)
def Taunt1(k):
    """A fist in the air, twice."""
    rest = upper()
    fist = {"fingers": (FIST, ON_GRIP)}
    low = cheering(turn(6, 8), hand("L", "chest", (.22, -.25, .10), (0, -.35, .95), (-.9, .1, 0)), turn(0, 2), **fist)
    high = cheering(turn(-10, -6, -4), hand("L", "chest", (.24, -.14, .66), (0, -.1, 1), (-.95, .1, 0)), turn(2, -8),
                    **fist)
    return through(k, (0, rest), (.22, low), (.36, high), (.50, low), (.64, high), (.76, high), (1, rest))


@clip(1.5)
def Taunt2(k):
    """Come on then: the open hand beckons twice."""
    rest = upper()
    def beckon(fingers, palm, near):
        return cheering(turn(-16, 2),
                        hand("L", "chest", (.22, -.49 + near, .13 + near), (-.1, -.9 + near * 5, .25 + near * 4), palm),
                        turn(2, -3, 5),
                        fingers=(fingers, ON_GRIP))
    away, near = beckon(OPEN, (-.2, .25, 1), 0), beckon((20, 15, 70, 60, 75, 65), (-.2, .9, .4), .09)
    return through(k, (0, rest), (.24, away), (.38, near), (.50, away), (.64, near), (.76, away), (1, rest))


@clip(.15)
def Recoil(k):
    """From the aimed pose and back to it."""
    kick = math.sin(math.pi * min(1, k / .8) ** .55) if k < .8 else 0
    back = AIM_CHEST.inverted()
    held = aimed()
    return upper(turn(-1.5 * kick, -2.2 * kick) @ AIM_CHEST, head=turn(-5, 11 - 1.5 * kick, -15),
                 weapon=Held("chest", held.at + back @ Vector((0, .026, .006)) * kick,
                             back @ turn(-.8 * kick, -2.5 * kick)), shrug=.012 * kick)


def blow(name, chest, head):
    """From the aimed pose and back to it."""
    rest = upper()
    struck = rest.but(chest=chest @ AIM_CHEST, head=head, shrug=.03)
    CLIPS[name] = (.4, False, lambda k: through(k, (0, rest), (.30, struck), (1, rest)))


blow("Hit", turn(-18, -9, -7), turn(-16, 8, -20))       # to the right shoulder
blow("HitLeft", turn(16, -8, 8), turn(8, 2, -4))
blow("HitBelly", turn(3, 15, 0), turn(-5, 30, -15))


# --- scripted moments: laid out on the ground where he began, over seconds --------------------------------------------

def flow(t, *keys):
    """The numbers at `t` on a smooth way through keys of (moment, numbers...). It never overshoots: equal keys hold."""
    t = min(max(t, keys[0][0]), keys[-1][0])
    i = next(i for i in range(len(keys) - 1) if t <= keys[i + 1][0])
    span = keys[i + 1][0] - keys[i][0]
    u = (t - keys[i][0]) / span

    def slope(j, n):
        if j in (0, len(keys) - 1):
            return 0
        before, after = ((b[n] - a[n]) / (b[0] - a[0]) for a, b in (keys[j - 1:j + 1], keys[j:j + 2]))
        return 2 * before * after / (before + after) if before * after > 0 else 0
    return tuple(mix(keys[i][n], keys[i + 1][n], ease(u)) +
                 span * u * (1 - u) * ((1 - u) * slope(i, n) - u * slope(i + 1, n)) for n in range(1, len(keys[0])))


def travelling(pose, k, metres):
    """The pose as his root sees it, which the state's `path` takes so far ahead, evenly from 0.2 to 0.8 of the clip."""
    gone = metres * min(1, max(0, (k - .2) / .6))
    return pose.but(hips=pose.hips + Vector((0, gone, 0)), feet=tuple(replace(f, y=f.y + gone) for f in pose.feet)), gone


def stepping(t, *keys):
    """A foot through keys of (moment, x, y, yaw, pitch, lift)."""
    foot = Foot(*flow(t, *keys))
    return replace(foot, curl=1 - ease(foot.lift / .1))


def wielded(chest, t, *keys):
    """The weapon through keys of (moment, x, y, z, yaw, pitch, roll), as `carried` takes them."""
    now = flow(t, *keys)
    return carried(chest, now[:3], *now[3:])


@clip(1.3)
def Vault(k):
    """Over a wall 1 m high and 0.95 m ahead: his weight goes onto the left hand, his legs swing past at its right. He lands at 1.9 m."""
    t = k * 1.3
    chest = turn(*flow(t, (0, -12, 5, -1), (.22, -10, 38, 8), (.36, -4, 46, 26), (.50, 4, 40, 40), (.62, 14, 26, 34),
                       (.74, 10, 16, 18), (.86, 0, 22, 5), (.97, -8, 34, 0), (1.3, -12, 5, -1)))
    pose, gone = travelling(Pose(
        hips=flow(t, (0, -.015, .015, .945), (.22, .02, -.20, .80), (.36, -.03, -.50, 1.02), (.50, -.14, -.92, 1.27),
                  (.62, -.14, -1.28, 1.20), (.74, -.08, -1.56, .98), (.86, -.03, -1.74, .78), (.97, -.01, -1.82, .69),
                  (1.3, -.015, -1.885, .945)),
        hips_turn=turn(*flow(t, (0, -14, 1, -2), (.22, -8, 20, 6), (.36, -4, 20, 30), (.50, 0, 14, 62), (.62, 6, -4, 52),
                             (.74, 4, -8, 24), (.86, -2, 6, 6), (.97, -10, 20, 0), (1.3, -14, 1, -2))),
        chest=chest, head=turn(*flow(t, (0, 4, 3, 0), (.25, 4, 14, 0), (.50, 0, 14, 16), (.9, 0, 12, 0), (1.3, 4, 3, 0))),
        weapon=wielded(
            chest, t, (0, -.125, -.235, -.035, 34, 38, 10), (.28, -.26, -.25, -.04, 10, 10, 6), (.50, -.38, -.30, .04, -6, -24, 0),
            (.66, -.36, -.28, .02, 0, -16, 4), (.98, -.14, -.27, -.10, 36, 20, 10), (1.3, -.125, -.235, -.035, 34, 38, 10)),
        feet=(stepping(t, (0, .135, -.16, 12, 0, 0), (.11, .12, -.28, 8, 0, .08), (.22, .10, -.44, 4, 0, 0),
                       (.35, .10, -.44, 4, 50, 0), (.44, -.38, -.42, -30, 50, .74), (.51, -.78, -.78, -50, 25, 1.06),
                       (.58, -.78, -1.26, -45, 10, 1.10), (.66, -.50, -1.76, -25, 5, .86), (.76, -.08, -2.00, 0, 5, .38),
                       (.87, .135, -2.06, 12, 0, 0)),
              stepping(t, (0, -.145, .04, -28, 0, 0), (.20, -.145, .04, -20, 40, 0), (.35, -.54, -.22, -30, 50, .62),
                       (.44, -.90, -.58, -55, 30, 1.06), (.52, -.97, -1.06, -55, 10, 1.15), (.60, -.80, -1.58, -45, 0, 1.08),
                       (.70, -.40, -1.86, -25, 0, .62), (.82, -.145, -1.86, -24, 22, 0), (.92, -.145, -1.86, -28, 0, 0))),
        knees=((-.2, -1, .35), (-.35, -1, .35)), elbows=((.8, .5, -.6), (-.9, .4, -.8))), k, 1.9)
    wall = hand("L", "body", (.30, -.95 + gone, 1.015), (.35, -.94, 0), (0, 0, -1))
    free = hand("L", "chest", (.46, -.08, -.12), (.6, -.5, -.6), (-.5, 0, -.8))
    left = mix(guard(), wall, ease((t - .06) / .26)) if t < .66 else \
        mix(wall, free, ease((t - .66) / .18)) if t < .88 else mix(free, guard(), ease((t - .88) / .28))
    return pose.but(left=left, fingers=(mix(ON_GUARD, OPEN, flow(t, (.05, 0), (.25, 1), (.8, 1), (1.14, 0))[0]), ON_GRIP))


@clip(1.4)
def Kick(k):
    """A step, the right knee to the chest, and at 0.44 of the clip the sole into a door 1.15 m ahead. He ends at 0.6 m."""
    t = k * 1.4
    chest = turn(*flow(t, (0, -12, 5, -1), (.28, -26, 14, 0), (.48, -14, 2, 3), (.64, 8, -20, 6), (.78, 2, -8, 3),
                       (1.0, -12, 20, 0), (1.4, -12, 5, -1)))
    return travelling(Pose(
        hips=flow(t, (0, -.015, .015, .945), (.28, .03, -.10, .86), (.48, .08, -.26, .95), (.64, .06, -.44, .92),
                  (.78, .04, -.48, .90), (1.0, -.03, -.57, .82), (1.4, -.015, -.585, .945)),
        hips_turn=turn(*flow(t, (0, -14, 1, -2), (.28, -24, 8, 0), (.48, -2, -14, 6), (.64, 22, -26, 8),
                             (.78, 14, -16, 4), (1.0, -4, 10, 0), (1.4, -14, 1, -2))),
        chest=chest, head=turn(*flow(t, (0, 4, 3), (.48, 0, 14), (.64, 0, 10), (1.0, 0, 4), (1.4, 4, 3))),
        weapon=wielded(
            chest, t, (0, -.125, -.235, -.035, 34, 38, 10), (.46, -.13, -.24, .04, 58, -26, 16), (.66, -.12, -.22, .10, 66, -38, 18),
            (1.05, -.125, -.25, -.06, 30, 16, 10), (1.4, -.125, -.235, -.035, 34, 38, 10)), left=guard(),
        feet=(stepping(t, (0, .135, -.16, 12, 0, 0), (.13, .12, -.24, 16, 0, .06), (.26, .11, -.36, 22, 0, 0),
                       (.80, .11, -.36, 22, 0, 0), (1.0, .11, -.36, 18, 30, 0), (1.14, .12, -.56, 14, 14, .08),
                       (1.28, .135, -.76, 12, 0, 0)),
              stepping(t, (0, -.145, .04, -28, 0, 0), (.28, -.145, .04, -20, 36, 0), (.41, -.14, -.36, -8, 10, .44),
                       (.52, -.11, -.80, -4, -50, .74), (.616, -.07, -1.33, 0, -80, .86), (.68, -.07, -1.46, 0, -76, .86),
                       (.82, -.12, -.98, -10, -20, .48), (.98, -.145, -.56, -28, 0, 0))),
        knees=(6, (-.15, -1, flow(t, (.28, .1), (.5, 1.6), (.75, 1.6), (1, .1))[0]))), k, .6)[0]


@clip(3.2)
def Plant(k):
    """Down on one knee; the left hand has the charge from his belt at 0.27 and sets it 0.62 m ahead at 0.52, the right arms it."""
    free = unarmed()
    stand = ready().but(chest=free.chest, weapon=free.weapon, left=free.left, fingers=free.fingers)
    holding, pointing = (40, 25, 30, 30, 34, 30), (50, 40, 4, 6, 85, 90)
    kneel = aim_crouch().but(
        chest=turn(22, 14, 6), head=turn(38, 26), fingers=(holding, RELAXED), elbows=((.7, .7, -.5), (-.8, .4, -1)),
        left=hand("L", "hips", (.27, .0, .06), (-.1, -.5, -.85), (-1, .1, 0)),
        weapon=hand("R", "chest", (-.20, -.26, -.24), (.2, -.8, -.5), (.5, 0, -.8)))
    def setting(y):
        return kneel.but(hips=(0, -.02, .52), chest=turn(-10, 24), head=turn(0, 20), elbows=((.8, .2, -1), (-.8, .3, -1)),
                         left=hand("L", "body", (.12, y, .72), (-.10, -1, -.16), (-1, .12, 0)))
    def arming(x, y):
        return setting(-.62).but(chest=turn(0, 24), head=turn(-2, 22, -6), fingers=(holding, pointing),
                                 weapon=hand("R", "body", (x, y, .75), (.25, -.95, 0), (.5, .1, -.85)))
    return through(k, (0, stand), (.24, kneel), (.29, kneel), (.44, setting(-.50)), (.50, setting(-.62)),
                   (.54, setting(-.62)), (.62, arming(-.07, -.40)), (.655, arming(-.06, -.46)), (.69, arming(-.09, -.41)),
                   (.725, arming(-.10, -.46)), (.77, arming(-.10, -.38)), (1, stand))


# --- whole body, for special places -----------------------------------------------------------------------------------

@clip(2, loop=True)
def Lying(k):
    """Prone, on his elbows, eye at the sight."""
    sway = math.sin(TURN * k)
    chest = turn(0, 64 - .8 * sway) @ turn(-14)
    down = lambda x, y: chest.inverted() @ Vector((x, y, -1))
    return Pose(hips=(.05, .52, .155), hips_turn=turn(-8, 88), chest=chest, head=turn(-4, 17 - .3 * sway, -14),
                weapon=Held("body", (-.075, -.245, .245 + .002 * sway), NONE), left=guard(), aim=AIM_CHEST,
                feet=(Foot(.36, 1.475, -24, 152, .03, 0), Foot(-.24, 1.485, 20, 152, .03, 0)),
                knees=((1, 0, -.1), (-1, 0, -.1)), elbows=(down(.45, -.25), down(-.5, -.2)),
                fingers=(ON_GUARD, TRIGGER))


@clip(0)
def Dead(k):
    """Face down, where he fell."""
    chest = turn(0, 83) @ turn(10)
    return Pose(hips=(0, .10, .165), hips_turn=turn(0, 88) @ turn(-8), chest=chest, head=turn(8, 92) @ turn(62),
                weapon=hand("R", "body", (-.36, -.80, .045), (-.25, -.97, 0), (0, 0, -1)),
                left=hand("L", "body", (.44, .14, .060), (.25, .95, 0), (0, 0, 1)),
                feet=(Foot(.30, .78, -50, 152, .03, 0), Foot(-.20, 1.06, 26, 152, .03, 0)),
                knees=((1, -.2, 0), (-1, 0, 0)),
                elbows=(chest.inverted() @ X, chest.inverted() @ -X), fingers=(RELAXED, RELAXED))
