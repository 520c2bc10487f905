"""The raiders' mounted gun, whose pivot is 1.12 m up, and the rocket in flight: `blender -b -P weapons/mounted.py -- [NAME ...]`."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import PAINTS, Model, run

PAINTS.update({"soot": ("#3A3942", 0.9, 0), "slate": ("#62606E", 0.9, 0), "bone": ("#FFF4DC", 0.9, 0)})


def tripod(name):
    model = Model("mounted/" + name, reach=.08, plain=True)
    part = model.part("Tripod")
    part.rod((0, 0, .45), (0, 0, 1.04), .04, "dark-steel", sides=8)
    part.lathe([(.08, .44), (.08, .58), (.045, .63)], "soot", 8)
    for x, y in ((0, -.62), (-.58, .30), (.58, .30)):
        part.rod((0, 0, .54), (x, y, .02), .03, "dark-steel")
        part.box((.14, .14, .03), (x, y, .015), "soot")
    model.save()


def shield(name):
    """From the pivot: the fork, an apron and two wings. Between the wings the gunner's chest and head stay open."""
    model = Model("mounted/" + name, reach=.08, ground=False, plain=True)
    part = model.part("Shield")
    part.lathe([(.075, -.13), (.075, -.08)], "soot", 8)
    for x in (-1, 1):
        part.box((.02, .10, .15), (.07 * x, 0, -.04), "dark-steel")
        with part.within((.24 * x, -.17, 0), (0, 0, 22 * x)):
            part.prism([(0, -.50), (.22 * x, -.50), (.30 * x, -.38), (.30 * x, .22), (.22 * x, .32), (.07 * x, .32), (0, -.07)],
                       .025, "slate", axis="y")
            part.box((.25, .034, .09), (.165 * x, 0, .02), "bone")
    part.box((.49, .025, .43), (0, -.17, -.285), "slate")
    part.box((.06, .17, .04), (0, -.085, -.12), "dark-steel")
    model.save()


def gun(name):
    """Likewise. Its two handles stand 0.27 m behind the pivot."""
    model = Model("mounted/" + name, reach=.06, ground=False, plain=True)
    part = model.part("Gun")
    part.box((.10, .42, .13), (0, .0, .02), "gunmetal", bevel=.01)
    part.box((.11, .20, .03), (0, -.08, .095), "soot", bevel=.006)
    part.lathe([(.045, .20), (.045, .52), (.022, .55), (.020, .80), (.036, .82), (.042, .92), (.02, .92)], "soot", 8, axis="y",
               at=(0, 0, .03))
    for ahead in (.26, .34, .42):
        part.lathe([(.049, ahead), (.049, ahead + .03)], "steel", 8, axis="y", at=(0, 0, .03))
    part.box((.012, .02, .06), (0, -.50, .095), "gunmetal")
    for x in (-.085, .085):
        part.rod((x, .27, -.04), (x, .27, .09), .017, "bark")
    for z in (-.04, .09):
        part.box((.20, .09, .014), (0, .245, z), "dark-steel")
    part.box((.20, .12, .17), (.18, -.06, -.02), "olive", bevel=.012)
    part.box((.13, .08, .016), (.10, -.06, .078), "brass", turn=(0, 10, 0))
    model.save()


def rocket(name):
    """Its point is at the origin."""
    model = Model("weapons/" + name, reach=.04, ground=False, plain=True)
    part = model.part("Rocket")
    part.lathe([(.022, -.56), (.016, -.52), (.018, -.21), (.043, -.15), (.043, -.11), (.028, -.05), (.006, 0)], "olive", 8, axis="y")
    part.lathe([(.0445, -.14), (.0445, -.12)], "amber", 8, axis="y")
    for roll in (45, 135):
        part.box((.19, .07, .006), (0, .50, 0), "gunmetal", turn=(0, roll, 0))
    model.save()


run({"tripod": tripod, "shield": shield, "gun": gun, "rocket": rocket})
