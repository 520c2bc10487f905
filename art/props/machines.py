"""The raiders' drone and turret, their chief's barrels, and the player's attack drone: `blender -b -P props/machines.py -- [NAME ...]`."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import PAINTS, Model, run

PAINTS.update({"raider": ("#F0242B", 0.9, 0), "soot": ("#3A3942", 0.9, 0), "slate": ("#62606E", 0.9, 0), "bone": ("#FFF4DC", 0.9, 0),
               "hazard": ("#FFC21E", 0.8, 0), "side": ("#12A5F0", 0.85, 0)})
CORNERS = ((1, 1), (-1, -1), (1, -1), (-1, 1))  # those across from each other turn the same way


def guard(part, at, radius, height, paint):
    """The ring round a rotor."""
    part.loft([((at[0], at[1], at[2] + z), r, r) for z, r in ((-height, radius), (height, radius), (height, radius * .9), (-height, radius * .9))],
              paint, sides=12, hoop=True, tint=1.2)


def barrels(part, count, radius, start, end):
    """A bundle along -y."""
    for i in range(count):
        x, z = (radius * f(2 * math.pi * i / count) for f in (math.cos, math.sin))
        part.rod((x, -start, z), (x, -end, z), radius * .42, "slate", sides=5)
    for ahead in (start + .05, end - .1):
        part.lathe([(radius * 1.55, ahead), (radius * 1.55, ahead + .05)], "soot", 8, axis="y")


def drone(name):
    """1.5 m across. It is seen from the front and from below: its rings stand tilted, so that they have a face."""
    model = Model("machines/" + name, reach=.1, ground=False, plain=True)
    body = model.part("Body")
    body.loft([((0, y, z), w, h) for y, z, w, h in ((-.36, 0, .13, .11), (-.2, .02, .25, .18), (.2, .03, .24, .17), (.42, .05, .1, .07))], "raider",
              u=(1, 0, 0), v=(0, 0, 1), power=.7, tint=1.2)
    body.lathe([(.115, .3), (.115, .39), (.085, .39)], "soot", 10, axis="y")
    body.lathe([(.07, .385), (.05, .415), (0, .425)], "reticle", 10, axis="y")
    body.box((.1, .5, .03), (0, 0, .2), "bone", tint=1.2)
    body.box((.16, .2, .12), (0, 0, -.19), "soot")
    for i, (x, y) in enumerate(CORNERS):
        hub = (.5 * x, .4 * y, .16 + .09 * y)
        body.beam((.15 * x, .12 * y, .04), hub, (.08, .06), "soot")
        with body.within(hub):
            guard(body, (0, 0, .03), .27, .05, "bone" if y > 0 else "raider")
            body.lathe([(.03, -.13), (.065, -.07), (.065, .03)], "slate", 8)
        body.rod((.15 * x, .12 * y, -.1), (.3 * x, .2 * y, -.4), .02, "soot", tip=.012)
        model.part(f"Rotor{i + 1}", (hub[0], hub[1], hub[2] + .09)).box((.46, .07, .012), (0, 0, 0), "soot", turn=(14, 0, 0))
    gun = model.part("Gun", (0, 0, -.29))
    gun.box((.12, .26, .12), (0, 0, 0), "slate", bevel=.015)
    barrels(gun, 3, .03, .12, .56)
    model.save()


def turret(name):
    """Its barrels lie 1.25 m up."""
    model = Model("machines/" + name, reach=.12, plain=True)
    legs = model.part("Tripod")
    legs.lathe([(.13, .5), (.16, .62), (.09, .7), (.09, .98), (.2, 1.0), (.2, 1.05)], "soot", 8)
    for angle in (0, 120, 240):
        with legs.within(turn=(0, 0, angle)):
            legs.beam((0, .08, .62), (0, .5, .45), (.13, .11), "hazard", tint=1.2)
            legs.beam((0, .47, .48), (0, .72, .03), (.1, .09), "slate")
            legs.box((.24, .24, .05), (0, .72, .025), "soot")
    model.save()

    model = Model("machines/turret-head", reach=.12, ground=False, plain=True)
    head = model.part("Shell")
    head.box((.46, .62, .42), (0, .04, .03), "raider", bevel=.05, tint=1.2)
    barrels(head, 6, .06, .25, .95)
    head.box((.26, .3, .17), (0, -.1, .32), "soot", bevel=.03)
    head.lathe([(.06, .24), (.045, .27), (0, .28)], "reticle", 10, axis="y", at=(0, 0, .32))
    head.rod((.15, .26, .2), (.17, .3, .85), .012, "soot")
    for x in (-1, 1):
        head.lathe([(.2, .23 * x), (.2, .44 * x), (.14, .48 * x)], "slate", 10, axis="x", at=(0, .1, 0))
        with head.within((.15 * x, -.32, 0), (0, 0, 20 * x)):
            head.prism([(0, -.28), (.28 * x, -.28), (.38 * x, -.14), (.38 * x, .16), (.26 * x, .3), (0, .3)], .035, "bone", axis="y", tint=1.2)
            head.prism([(0, -.08), (.38 * x, .03), (.38 * x, .15), (0, .05)], .045, "raider", axis="y", tint=1.2)
    model.save()


def belt_gun(name):
    """What the chief has had fitted to the front of his machine gun."""
    model = Model("machines/" + name, reach=.05, ground=False, plain=True)
    part = model.part("Barrels")
    barrels(part, 6, .048, 0, .62)
    part.lathe([(.085, -.06), (.085, .06)], "hazard", 8, axis="y", tint=1.2)
    model.save()


def attack_drone(name):
    """A charge under four rotors, 0.42 m across."""
    model = Model("items/" + name, reach=.04, ground=False, plain=True)
    part = model.part("Drone")
    part.box((.09, .17, .05), (0, 0, .03), "side", bevel=.014, tint=1.2)
    part.box((.025, .13, .006), (0, 0, .057), "white", tint=1.2)
    part.lathe([(.012, -.11), (.034, -.06), (.034, .08), (.022, .13), (0, .16)], "olive", 10, axis="y", at=(0, 0, -.025), tint=1.2)
    part.lathe([(.0355, .04), (.0355, .065)], "amber", 10, axis="y", at=(0, 0, -.025), tint=1.2)
    part.lathe([(.017, .08), (.017, .1)], "soot", 8, axis="y", at=(0, 0, .033))
    for i, (x, y) in enumerate(CORNERS):
        hub = (.125 * x, .115 * y, .04)
        part.beam((.03 * x, .04 * y, .03), hub, (.02, .014), "soot")
        guard(part, (hub[0], hub[1], .055), .085, .009, "side" if y < 0 else "white")
        part.lathe([(.016, -.015), (.016, .018)], "steel", 8, at=hub)
        part.box((.145, .02, .004), (hub[0], hub[1], .06), "soot", turn=(12, 0, 50 * i + 20))
    model.save()


run({"drone": drone, "turret": turret, "belt-gun": belt_gun, "attack-drone": attack_drone})
