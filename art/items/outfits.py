"""What the soldier can wear: `blender -b -P items/outfits.py -- [NAME ...]`.

Each piece is made round his body and hangs on a skeleton of its own with the same bones, so that it can be bound to his.
What is painted `side` takes his side's colour.
"""
import math
import os
import sys

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path[:0] = [ART, os.path.join(ART, "soldier")]

import bpy

import body
from body import Skin, knee, share
from build import bind
from kit import MODELS, Model, run
from skeleton import SIDES, X, Y, Z


def piece(part_name, shape):
    """A model of one mesh on the soldier's skeleton."""
    def make(name):
        model = Model("outfits/" + name, reach=.12, ground=False)
        model.parts.append(Skin(part_name))
        shape(model.parts[0])
        model.save()  # shades it; with its skeleton it is written once more
        bind(model)
        bpy.ops.export_scene.gltf(filepath=os.path.join(MODELS, "outfits", name + ".glb"), export_animations=False)
    return make


# --- on the head: crown 1.83 m, eyes 1.68, chin 1.57 --------------------------------------------------------------------

def hood(part, paint, tint):
    """Cloth over head and neck."""
    part.loft([((0, -.004, 1.515), .088, .090, share("chest", "neck", .6)), ((0, -.012, 1.560), .078, .088, share("neck", "head", .5)),
               ((0, -.014, 1.625), .084, .100, "head"), ((0, -.006, 1.700), .093, .111, "head"),
               ((0, .000, 1.775), .091, .110, "head"), ((0, .004, 1.830), .068, .084, "head"), ((0, .006, 1.856), .026, .032, "head")],
              paint, sides=12, power=.88, tint=tint, mottle=.08)
    for _, x in SIDES:  # over the ears
        part.block((.026, .054, .070), (.083 * x, .004, 1.668), paint, bone="head", bevel=.006, tint=tint * .9)


def filter_mask(part):
    """Rubber over the face, two round glasses, a canister at the left cheek."""
    hood(part, "gear", .95)
    part.loft([((0, -.070, 1.578), .034, .036), ((0, -.062, 1.600), .056, .060), ((0, -.054, 1.646), .074, .084),
               ((0, -.040, 1.700), .082, .080), ((0, -.034, 1.738), .078, .082), ((0, -.028, 1.752), .060, .070)],
              "dark", bone="head", sides=12, power=.85, tint=.55)
    for _, x in SIDES:
        with part.within((.036 * x, -.112, 1.690), (0, 0, 16 * x)):
            part.lathe([(.029, -.006), (.029, .008), (.024, .011)], "dark", 10, axis="y", bone="head", tint=.9)
            part.lathe([(.0235, .0105), (.0215, .0135)], "glass", 10, axis="y", bone="head", tint=1.3)
    part.rod((0, -.108, 1.618), (0, -.142, 1.606), .024, "dark", bone="head", sides=10, tip=.020, tint=.7)
    part.rod((.040, -.098, 1.616), (.098, -.128, 1.590), .020, "dark", bone="head", sides=8, tint=.7)
    part.rod((.072, -.116, 1.602), (.122, -.142, 1.578), .040, "gear", bone="head", sides=12, tint=1.15)
    part.rod((.094, -.127, 1.592), (.102, -.131, 1.588), .0415, "side", bone="head", sides=12)
    part.rod((.121, -.1415, 1.5785), (.124, -.143, 1.577), .026, "dark", bone="head", sides=10, tint=.5)
    for up in (1.640, 1.730):
        arc = [(math.sin(a) * .098, -.004 - math.cos(a) * .114, up) for a in map(math.radians, (58, 90, 125, 160, 180))]
        for x in (1, -1):
            part.strap([(px * x, py, pz) for px, py, pz in arc], .014, "dark", across=Z, thick=.006, bone="head", tint=.6)


def ghost_mask(part):
    """A black hood with a pale, carved face."""
    hood(part, "dark", .50)
    bone = {"bone": "head", "tint": 1.25}
    part.block((.048, .044, .056), (0, -.116, 1.662), "dark", bone="head", taper=(.6, .6), lean=(0, .006), tint=.4)  # the nose
    # brow, cheeks, teeth
    part.solid([(x, y - .012, z) for x, y, z in ((-.060, -.088, 1.742), (.060, -.088, 1.742), (.070, -.084, 1.712), (.016, -.112, 1.706),
                                                 (0, -.115, 1.690), (-.016, -.112, 1.706), (-.070, -.084, 1.712))]
               + [(0, -.070, 1.722)], [(0, 1, 2, 3, 4, 5, 6), *((i, (i + 1) % 7, 7) for i in range(7))], "white", **bone)
    for _, x in SIDES:
        points = [(.020, -.119, 1.668), (.064, -.094, 1.676), (.076, -.070, 1.650), (.052, -.090, 1.622), (.014, -.118, 1.640)]
        part.solid([(a * x, b, c) for a, b, c in points] + [(.045 * x, -.060, 1.650)],
                   [(0, 1, 2, 3, 4), *((i, (i + 1) % 5, 5) for i in range(5))], "white", **bone)
        part.block((.030, .010, .020), (.038 * x, -.108, 1.690), "dark", bone="head", turn=(0, 10 * x, 18 * x), tint=.25)
    for i in range(5):
        a = math.radians((i - 2) * 15)
        part.block((.0125, .012, .024), (math.sin(a) * .082, -.030 - math.cos(a) * .084, 1.604), "white", turn=(0, 0, math.degrees(a)),
                   bevel=.002, **bone)
    part.block((.060, .014, .018), (0, -.108, 1.582), "white", bevel=.004, **bone)
    part.strap([(math.sin(a) * .099, -.002 - math.cos(a) * .115, 1.776) for a in map(math.radians, range(-180, 181, 24))], .022,
               "side", across=Z, thick=.008, bone="head")


def ridge_helmet(part):
    """A heavy helmet with a visor down to the chin and a plate over the neck."""
    part.loft([((0, .010, 1.640), .118, .132), ((0, .006, 1.700), .128, .150), ((0, .004, 1.780), .124, .148),
               ((0, .006, 1.845), .098, .122), ((0, .010, 1.886), .052, .070), ((0, .012, 1.894), .018, .026)],
              "gear", bone="head", sides=14, power=.9, tint=1.05, mottle=.05)
    part.loft([((0, y, z), w, .012) for y, z, w in ((-.140, 1.800, .016), (-.080, 1.876, .018), (.010, 1.902, .018),
                                                    (.100, 1.872, .018), (.148, 1.790, .016))],
              "gear", bone="head", sides=4, u=X, v=Z, power=.3, tint=.75)
    part.strap([(math.sin(a) * .131, .004 - math.cos(a) * .153, 1.738) for a in map(math.radians, range(55, 306, 25))], .030, "side",
               across=Z, thick=.006, bone="head")
    rows = []
    for z, wide, deep in ((1.752, .128, .158), (1.700, .130, .166), (1.640, .122, .164), (1.580, .100, .150)):
        rows.append([(math.sin(a) * wide, .002 - math.cos(a) * deep, z) for a in map(math.radians, range(-66, 67, 22))])
    across = len(rows[0])
    points = [p for row in rows for p in row]
    inner = [(x * .95, y * .95, z) for x, y, z in points]
    count = len(points)
    faces = [(r * across + i, r * across + i + 1, (r + 1) * across + i + 1, (r + 1) * across + i)
             for r in range(len(rows) - 1) for i in range(across - 1)]
    edge = [*range(across), *(r * across + across - 1 for r in range(1, len(rows))),
            *range(count - 2, count - across - 1, -1), *(r * across for r in range(len(rows) - 2, 0, -1))]
    part.solid(points + inner, faces + [tuple(count + i for i in f[::-1]) for f in faces]
               + [(a, b, count + b, count + a) for a, b in zip(edge, edge[1:] + edge[:1])], "glass", bone="head", tint=1.5)
    part.strap([(math.sin(a) * .133, .002 - math.cos(a) * .162, 1.756) for a in map(math.radians, range(-72, 73, 24))], .022, "dark",
               across=Z, thick=.012, bone="head", tint=.6)
    for _, x in SIDES:
        part.lathe([(.022, -.010), (.022, .010)], "dark", 10, axis="x", at=(.130 * x, -.040, 1.744), bone="head", tint=.8)
        part.block((.022, .085, .080), (.118 * x, -.004, 1.626), "gear", bone="head", bevel=.008, tint=.9)
    part.block((.190, .022, .075), (0, .128, 1.612), "gear", bone="head", turn=(-14, 0, 0), bevel=.010, tint=.85)


# --- on the chest -------------------------------------------------------------------------------------------------------

LOW = share("spine", "chest", .6)


def shell(part, paint, grow, tint, low=1.080):
    """The trunk of a vest."""
    part.loft([((0, .002, low), .178 + grow, .130 + grow, LOW), ((0, .000, 1.225), .178 + grow, .130 + grow, "chest"),
               ((0, .003, 1.330), .182 + grow, .134 + grow, "chest"), ((0, .006, 1.410), .152 + grow, .124 + grow, "chest"),
               ((0, .008, 1.470), .122 + grow, .100 + grow, "chest"), ((0, .008, 1.494), .098 + grow, .078 + grow, "chest")],
              paint, sides=12, tint=tint, mottle=.05)


def straps(part, paint, tint, width=.062, out=0.0):
    for _, x in SIDES:
        part.strap([(.092 * x, -.142 - out, 1.395), (.098 * x, -.112 - out, 1.480), (.100 * x, -.018, 1.524), (.100 * x, .072, 1.508),
                    (.100 * x, .132 + out, 1.440)], width, paint, thick=.018, bone="chest", tint=tint)


def scout_rig(part):
    """A belt of pouches on crossed straps, and little else."""
    part.loft([((0, .002, 1.105), .180, .132, LOW), ((0, .000, 1.205), .178, .130, "chest")], "dark", sides=12, tint=.62)
    for i, x in enumerate((-.118, -.040, .040, .118)):
        lean = x * 190
        y = -.150 + abs(x) * .22
        part.block((.070, .052, .120), (x, y, 1.150), "gear", bone=LOW, bevel=.009, turn=(0, 0, lean), tint=1.1)
        part.block((.074, .058, .036), (x, y - .001, 1.202), "side" if i == 1 else "gear", bone=LOW, bevel=.006, turn=(0, 0, lean), tint=.95)
    for _, x in SIDES:
        part.block((.046, .110, .110), (.190 * x, .016, 1.152), "gear", bone=LOW, bevel=.009)
        part.strap([(.110 * x, -.128, 1.200), (.100 * x, -.140, 1.330), (.100 * x, -.112, 1.462), (.098 * x, -.016, 1.522),
                    (.075 * x, .080, 1.500), (0, .140, 1.400), (-.075 * x, .142, 1.300), (-.120 * x, .118, 1.200)], .050, "dark", thick=.014,
                   bone="chest", tint=.62)
    # A flat water pack where the straps cross: what the player sees of him most of the time.
    part.block((.230, .044, .270), (0, .146, 1.335), "dark", bone="chest", taper=(.86, .9), bevel=.014, tint=.55)
    for x in (-1, 1):
        for up in (1.385, 1.315):
            part.block((.098, .012, .034), (.040 * x, .169, up), "side", bone="chest", turn=(0, 28 * x, 0))
    part.block((.060, .040, .090), (-.104, -.156, 1.372), "dark", bone="chest", bevel=.007, tint=.7)
    part.rod((-.120, -.150, 1.410), (-.126, -.140, 1.520), .005, "dark", bone="chest", sides=4, tint=.6)


def bulwark(part):
    """Thick plates back and front, pads on the shoulders, a collar."""
    shell(part, "gear", .012, .78)
    for y, turn in ((-.166, 0), (.170, 180)):
        part.block((.290, .046, .270), (0, y, 1.310), "gear", bone="chest", taper=(.76, .9), lean=(0, .016 if y < 0 else -.016), bevel=.016,
                   tint=1.05)
        part.block((.250, .030, .026), (0, y * 1.15, 1.262), "dark", bone="chest", tint=.7)
        part.block((.270, .044, .100), (0, y * .99, 1.118), "gear", bone=LOW, bevel=.012, tint=.95)
    part.block((.130, .012, .050), (0, -.192, 1.376), "side", bone="chest", bevel=.003)
    for x in (-.080, 0, .080):
        part.block((.070, .040, .100), (x, -.205, 1.155), "dark", bone=LOW, bevel=.008, tint=.85)
    part.loft([((0, .006, 1.468), .118, .112), ((0, -.004, 1.500), .124, .122), ((0, -.004, 1.556), .116, .116),
               ((0, -.004, 1.550), .096, .096), ((0, .000, 1.490), .090, .086)], "gear", bone="chest", sides=12, tint=.9)
    straps(part, "gear", 1.0, .070, .020)
    for s, x in SIDES:
        bone = share("clavicle" + s, "arm" + s, .6)
        part.loft([((.150 * x, 0, 1.484), .086, .070), ((.205 * x, 0, 1.482), .102, .088), ((.290 * x, 0, 1.470), .098, .084),
                   ((.335 * x, 0, 1.462), .086, .074)], "gear", bone=bone, sides=8, u=Y, v=Z, tint=1.05)
        part.loft([((.300 * x, 0, 1.470), .101, .086), ((.318 * x, 0, 1.466), .097, .083)], "side", bone=bone, sides=8, u=Y, v=Z)
        part.block((.040, .170, .200), (.204 * x, .004, 1.190), "gear", bone=LOW, bevel=.012, tint=.92)


def bastion(part):
    """A bomb squad's suit: bands of armour, a collar up to the ears, plates down to the thighs."""
    shell(part, "dark", .020, .70)
    for i, (up, wide, deep) in enumerate(((1.098, .214, .178), (1.168, .218, .184), (1.238, .216, .186))):
        part.loft([((0, 0, up), wide, deep), ((0, 0, up + .060), wide - .006, deep - .006)], "gear", bone=LOW, sides=12,
                  tint=.95 + i * .06)
    for y in (-1, 1):
        part.block((.310, .060, .170), (0, .172 * y, 1.385), "gear", bone="chest", taper=(.74, .8), lean=(0, -.020 * y), bevel=.018, tint=1.2)
    part.block((.120, .014, .060), (0, -.205, 1.388), "amber", bone="chest", bevel=.004)
    part.loft([((0, .010, 1.470), .138, .128), ((0, .004, 1.510), .150, .146), ((0, .002, 1.610), .146, .146),
               ((0, .002, 1.604), .122, .122), ((0, .006, 1.500), .100, .096)], "gear", bone="chest", sides=14, tint=1.05)
    part.loft([((0, .002, 1.586), .1485, .1485), ((0, .002, 1.600), .148, .148)], "side", bone="chest", sides=14)
    for s, x in SIDES:
        bone = share("clavicle" + s, "arm" + s, .6)
        for j, (far, size) in enumerate(((.150, .104), (.212, .112), (.274, .106))):
            part.loft([((far * x, 0, 1.476 - j * .004), size - .012, size - .026), (((far + .020) * x, 0, 1.476 - j * .004), size, size - .014),
                       (((far + .066) * x, 0, 1.470 - j * .004), size - .006, size - .020)], "gear", bone=bone, sides=8, u=Y, v=Z,
                      tint=1.12 - j * .08)
        part.strap([(.090 * x, -.150, 1.080), (.098 * x, -.170, .980), (.104 * x, -.158, .860)], .130, "gear", thick=.034, bone="hips", tint=.95)
    part.block((.130, .040, .210), (0, -.168, .975), "gear", bone="hips", taper=(1.3, 1), bevel=.012, tint=1.05)
    part.block((.230, .090, .210), (0, .246, 1.300), "dark", bone="chest", bevel=.016, tint=.95)
    for _, x in SIDES:
        part.lathe([(.036, -.090), (.036, .090), (.020, .104)], "dark", 8, at=(.064 * x, .300, 1.300), bone="chest", tint=1.15)


# --- legs and feet --------------------------------------------------------------------------------------------------------

def trousers(part, paint, tint, grow=.006):
    """Both legs and the seat."""
    part.loft([((0, .005, .880), .100, .092, "hips"), ((0, .005, .920), .172 + grow, .124 + grow, "hips"),
               ((0, .003, 1.00), .174 + grow, .124 + grow, "hips"), ((0, .002, 1.060), .164 + grow, .118 + grow, "hips")], paint,
              sides=12, tint=tint, mottle=.05)
    part.loft([((0, .004, 1.012), .181 + grow, .130 + grow), ((0, .004, 1.050), .176 + grow, .127 + grow)], "dark", bone="hips",
              sides=12, tint=.7)
    part.block((.052, .016, .036), (0, -.136 - grow, 1.031), "dark", bone="hips", tint=1.3)
    for s, x in SIDES:
        thigh, shin = "thigh" + s, "shin" + s
        rings = [((.086, .004, .975), .084, .104, "hips"), ((.099, .004, .905), .100, .118, share("hips", thigh, .5)),
                 ((.104, .002, .810), .102, .114, thigh), ((.106, 0, .660), .091, .100, thigh),
                 ((.107, -.002, .570), .083, .091, thigh), ((.107, -.004, .520), .081, .089, share(thigh, shin, .5)),
                 ((.107, 0, .470), .080, .088, shin), ((.109, .014, .370), .080, .090, shin),
                 ((.111, .020, .282), .085, .093, shin), ((.111, .022, .256), .070, .078, shin)]
        part.loft([((a * x, b, c), w + grow, d + grow, bone) for (a, b, c), w, d, bone in rings], paint, tint=tint, mottle=.08)


def pocket(part, s, x, at, size, paint, tint):
    bone = "thigh" + s
    part.block(size, (at[0] * x, at[1], at[2]), paint, bone=bone, bevel=.009, tint=tint)
    part.block((size[0] + .006, size[1] + .008, size[2] * .3), (at[0] * x, at[1], at[2] + size[2] * .38), paint, bone=bone, bevel=.005,
               tint=tint * .86)


def field_trousers(part):
    """Sand-coloured, with large pockets."""
    trousers(part, "cloth", 1.0)
    for s, x in SIDES:
        pocket(part, s, x, (.206, .006, .710), (.042, .126, .165), "cloth", 1.06)
        part.block((.084, .024, .150), (.106 * x, -.100, .505), "cloth", bone=knee(s), bevel=.010, tint=.84)


def patrol_trousers(part):
    """Olive, with hard knees and a strapped-on pouch."""
    trousers(part, "gear", .95)
    for s, x in SIDES:
        pocket(part, s, x, (.208, .006, .690), (.040, .120, .150), "gear", 1.12)
        part.block((.122, .050, .180), (.106 * x, -.096, .500), "dark", bone=knee(s), taper=(1.08, .8), bevel=.016, tint=.85)
        part.block((.080, .028, .096), (.106 * x, -.118, .510), "dark", bone=knee(s), taper=(.9, .8), bevel=.008, tint=1.15)
        for up in (.452, .548):
            part.loft([((.107 * x, .002, up - .010), .091, .099), ((.107 * x, .002, up + .010), .091, .099)], "dark",
                      bone=("shin" if up < .5 else "thigh") + s, tint=.6)
    for up in (.770, .640):
        part.loft([((-.106, .001, up - .012), .106, .118), ((-.106, .001, up + .012), .106, .118)], "dark", bone="thighR", tint=.6)
    part.block((.050, .110, .190), (-.222, .004, .705), "dark", bone="thighR", bevel=.010, tint=.95)
    part.block((.054, .050, .060), (-.224, .004, .770), "side", bone="thighR", bevel=.005)


def guard_greaves(part):
    """Plates over thighs, knees and shins."""
    trousers(part, "dark", .72)
    for s, x in SIDES:
        thigh, shin = "thigh" + s, "shin" + s
        for up, deep, tall in ((.800, -.116, .130), (.680, -.104, .120)):
            part.block((.160, .040, tall), (.112 * x, deep, up), "gear", bone=thigh, taper=(1.08, .9), bevel=.014, tint=1.12)
        part.block((.046, .170, .240), (.212 * x, 0, .745), "gear", bone=thigh, bevel=.014, tint=1.0)
        part.block((.050, .110, .036), (.214 * x, 0, .830), "side", bone=thigh, bevel=.005)
        part.block((.132, .066, .130), (.106 * x, -.108, .528), "gear", bone=shin, taper=(.86, .7), bevel=.020, tint=1.25)
        part.block((.120, .044, .190), (.110 * x, -.086, .372), "gear", bone=shin, taper=(1.1, 1), bevel=.014, tint=1.05)
        part.block((.050, .018, .150), (.110 * x, -.112, .374), "dark", bone=shin, bevel=.005, tint=1.1)
    part.block((.120, .036, .150), (0, -.140, .940), "gear", bone="hips", taper=(1.4, 1), bevel=.012, tint=1.0)


def boots(part, paint, tint, top, sole=.55, grow=.005):
    """A pair up to the height `top`."""
    for s, x in SIDES:
        foot, toe, shin = "foot" + s, "toe" + s, "shin" + s
        part.loft([((.110 * x, .022, .075), .055 + grow, .065 + grow, foot), ((.110 * x, .020, .150), .058 + grow, .066 + grow, share(foot, shin, .4)),
                   ((.110 * x, .020, .235), .066 + grow, .074 + grow, shin), ((.110 * x, .020, top), .078 + grow, .087 + grow, shin),
                   ((.110 * x, .020, top - .004), .064, .072, shin)], paint, sides=8, tint=tint, mottle=.05)
        rings = [(.090, .041, .058, .050, foot), (.050, .051, .064, .056, foot), (-.030, .051, .062, .054, foot),
                 (-.085, .057, .051, .043, foot), (-.125, .060, .044, .036, share(foot, toe, .5)), (-.177, .057, .041, .031, toe),
                 (-.218, .038, .033, .020, toe)]
        part.loft([((.112 * x, y, z), w + grow, h + grow, bone) for y, w, z, h, bone in rings], paint, sides=8, u=X, v=Z, tint=tint * 1.05)
        part.loft([((.112 * x, y * 1.04, .016), w + .010 + grow, .017, bone) for y, w, _, _, bone in rings], "dark", sides=4, power=0,
                  u=X, v=Z, tint=sole)


def laces(part, tint, ups):
    for s, x in SIDES:
        for up in ups:
            part.block((.060, .012, .010), (.110 * x, -.052 - max(0, up - .18) * .16, up), "cloth", bone="shin" + s, tint=tint)


def yard_boots(part):
    """Plain brown leather."""
    boots(part, "dark", 1.05, .275)
    laces(part, 1.0, (.150, .175, .200, .225))


def march_boots(part):
    """Suede up to the calf, a strap over the instep."""
    boots(part, "cloth", .92, .320, sole=.75)
    laces(part, .60, (.145, .168, .191, .214, .237, .260))
    for s, x in SIDES:
        part.loft([((.110 * x, .020, .284), .084, .093), ((.110 * x, .020, .308), .085, .094)], "gear", bone="shin" + s, sides=8, tint=.9)
        part.block((.108, .060, .040), (.112 * x, -.170, .034), "dark", bone="toe" + s, bevel=.010, tint=.9)


def ram_boots(part):
    """Steel over toes, instep and shin."""
    boots(part, "dark", .62, .330, sole=.42, grow=.008)
    for s, x in SIDES:
        part.block((.120, .094, .062), (.112 * x, -.186, .046), "gear", bone="toe" + s, taper=(.84, .7), lean=(0, .010), bevel=.014, tint=1.25)
        part.block((.092, .080, .030), (.112 * x, -.098, .098), "gear", bone="foot" + s, turn=(28, 0, 0), bevel=.008, tint=1.1)
        for up, wide in ((.185, .100), (.240, .108), (.295, .116)):
            part.block((wide, .030, .060), (.110 * x, -.060 - (up - .185) * .12, up), "gear", bone="shin" + s, bevel=.010, tint=1.15)
        part.block((.040, .008, .036), (.110 * x, -.084, .296), "side", bone="shin" + s, bevel=.003)
        part.block((.100, .050, .060), (.110 * x, .098, .060), "gear", bone="foot" + s, bevel=.012, tint=1.0)


run({
    "yard-helmet": piece("Headgear", body.helmet),
    "filter-mask": piece("Headgear", filter_mask),
    "ghost-mask": piece("Headgear", ghost_mask),
    "ridge-helmet": piece("Headgear", ridge_helmet),
    "scout-rig": piece("Armour", scout_rig),
    "yard-vest": piece("Armour", body.vest),
    "bulwark": piece("Armour", bulwark),
    "bastion": piece("Armour", bastion),
    "field-trousers": piece("Trousers", field_trousers),
    "patrol-trousers": piece("Trousers", patrol_trousers),
    "guard-greaves": piece("Trousers", guard_greaves),
    "yard-boots": piece("Boots", yard_boots),
    "march-boots": piece("Boots", march_boots),
    "ram-boots": piece("Boots", ram_boots),
})
