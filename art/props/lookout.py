"""Where a sniper lies: `blender -b -P props/lookout.py -- [NAME ...]`."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector


def deck(name):
    """Planks round the water tower, out to 6.5 m and level with its gallery. The railing is gone at two places."""
    model = Model("lookout/" + name, reach=0.5, ground=False, plain=True)
    part, floor = model.part("Deck"), 9.5

    def at(degrees, radius, z=floor):
        """Degrees to the right of straight ahead."""
        return Vector((-radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees)), z))
    for start in range(0, 360, 15):
        for board in range(10):
            inner, outer = 3.5 + board * 0.3, 3.785 + board * 0.3
            outline = [at(a, r).xy for a, r in ((start, inner), (start + 15, inner), (start + 15, outer), (start, outer))]
            part.solid([(*corner, floor + 0.01) for corner in outline], [(0, 1, 2, 3)], "timber", bare=True,
                       tint=part.random.uniform(0.95, 1.3))
        part.prism([at(a, r).xy for a, r in ((start, 3.45), (start + 15, 3.45), (start + 15, 6.5), (start, 6.5))], 0.14, "timber",
                   axis="z", at=(0, 0, floor - 0.075), tint=0.6)
        if start % 45 == 0:
            part.beam(at(start, 2, 6.6), at(start, 6.1, floor - 0.15), (0.16, 0.2), "timber")
        if start not in (15, 75):
            part.rod(at(start, 6.42), at(start, 6.42, floor + 1), 0.04, "iron-green", 4)
        if start not in (0, 15, 60, 75):
            for up in (0.5, 1):
                part.rod(at(start, 6.42, floor + up), at(start + 15, 6.42, floor + up), 0.028, "iron-green", 4)
    model.save()


def post(name):
    """A mat, bags to either side of the rifle, and a box of cartridges. He lies with his chest over its origin."""
    model = Model("lookout/" + name, reach=0.25, plain=True)
    part = model.part("Post")
    part.box((0.8, 2, 0.03), (0, 0.6, 0.02), "olive", bevel=0.01)
    for x, y, z, yaw in ((0.62, -0.3, 0.09, 70), (0.66, 0.18, 0.09, 95), (0.64, -0.08, 0.25, 80), (-1.02, 0.45, 0.06, 70)):
        part.box((0.5, 0.28, 0.18), (x, y, z), "canvas", turn=(0, 0, yaw), bevel=0.06, tint=part.random.uniform(0.9, 1.1))
    part.box((0.2, 0.34, 0.2), (0.68, 0.75, 0.1), "olive", bevel=0.012, tint=0.8)
    part.box((0.205, 0.08, 0.1), (0.68, 0.75, 0.12), "amber")
    model.save()


run({"deck": deck, "post": post})
