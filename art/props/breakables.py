"""What breaks into many pieces: `blender -b -P props/breakables.py -- [NAME ...]`. Fronts look along -y."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run


def face(part, outline, y, tint):
    """A flat piece seen from both sides; its points are x and z."""
    corners = tuple(range(len(outline)))
    part.solid([(x, y, z) for x, z in outline], [corners], "plain", bare=True, tint=tint)
    part.solid([(x, y, z) for x, z in outline], [corners[::-1]], "plain", bare=True, tint=tint)


def glass(name):
    """A "Pane", 1 x 1 m with streaks of light, and "Shard", a right triangle with legs of 1 m and bright edges.

    Every triangle is two right ones, so that this one shard, stretched, makes any pattern of cracks in one draw.
    """
    model = Model("breakables/" + name, reach=0, ground=False, plain=True)
    pane = model.part("Pane")
    cuts = [(-0.5, -0.5), (-0.42, 0.02), (-0.24, 0.2), (-0.18, 0.26), (-0.13, 0.31), (0.5, 0.5)]  # at the top, at the foot
    for i, (left, right) in enumerate(zip(cuts, cuts[1:])):
        face(pane, [(left[1], -0.5), (right[1], -0.5), (right[0], 0.5), (left[0], 0.5)], 0, 1.25 if i % 2 else 0.55)
    shard = model.part("Shard")
    outer = [(1 / 3, -1 / 3), (-2 / 3, -1 / 3), (1 / 3, 2 / 3)]
    inner = [(x * 0.88, z * 0.88) for x, z in outer]
    face(shard, inner, 0, 0.55)
    for i in range(3):
        face(shard, [outer[i], outer[i - 1], inner[i - 1], inner[i]], 0, 1.25)
    model.part("Hull").prism(outer, 0.008, "plain", axis="y")  # for colliders
    model.save()


def frame(part, width, height, foot, bar, paint):
    """Four bars round an opening whose lower edge is `foot` up."""
    for side in (-1, 1):
        part.box((bar, 0.12, height + 2 * bar), (side * (width + bar) / 2, 0, foot + height / 2), paint, bevel=0.01)
        part.box((width, 0.11, bar), (0, 0, foot + height / 2 + side * (height + bar) / 2), paint, bevel=0.01)


def window(name):
    """A frame round an opening of 1.2 x 1.2 m, which begins 0.14 m above the underside of its sill."""
    model = Model("breakables/" + name, reach=0.15, ground=False, plain=True)
    part = model.part("Frame")
    frame(part, 1.2, 1.2, 0.14, 0.09, "white")
    part.box((1.52, 0.26, 0.06), (0, 0, 0.03), "teal", bevel=0.01)
    part.box((1.48, 0.2, 0.05), (0, 0, 1.45), "teal", bevel=0.01)
    model.save()


def screen(name):
    """A steel screen with an opening of 1.6 x 1.6 m, which begins 0.6 m above the ground."""
    model = Model("breakables/" + name, reach=0.25, plain=True)
    part = model.part("Frame")
    frame(part, 1.6, 1.6, 0.6, 0.08, "dark-steel")
    part.planks((1.6, 0.05, 0.46), 8, "teal", at=(0, 0, 0.29), gap=0.008)
    for x in (-0.84, 0.84):
        part.box((0.08, 0.12, 0.52), (x, 0, 0.26), "dark-steel", bevel=0.01)
        part.box((0.14, 0.6, 0.06), (x, 0, 0.03), "dark-steel", bevel=0.01)
    model.save()


def timber(name):
    """A barricade's pieces, each with its origin in its middle: three boards of 0.6 m, 0.6 m of post, a cleat for it and
    the foot that it stands in; and a can of fuel."""
    model = Model("breakables/" + name, reach=0, ground=False, plain=True)
    for kind, paint, tint in (("A", "wood", 1.1), ("B", "wood", 0.8), ("C", "wood-grey", 0.95)):
        board = model.part("Board" + kind)
        for z in (-0.075, 0.075):
            board.box((0.6, 0.05, 0.135), (0, 0, z), paint, bevel=0.008, rough=0.003, tint=tint * (1 + z))
            board.box((0.022, 0.06, 0.022), (0.17, 0, z), "dark-steel")
    model.part("Post").box((0.16, 0.16, 0.6), (0, 0, 0), "bark", bevel=0.015)
    cleat = model.part("Cleat")
    cleat.box((0.34, 0.04, 0.15), (0, 0, 0), "amber", bevel=0.008)
    for x in (-0.09, 0.03):
        cleat.prism([(x - 0.03, -0.07), (x + 0.03, -0.07), (x + 0.09, 0.07), (x + 0.03, 0.07)], 0.048, "rubber", axis="y")
    foot = model.part("Foot")
    foot.box((0.16, 0.16, 0.6), (0, 0, 0), "bark", bevel=0.015)
    foot.box((0.2, 0.95, 0.1), (0, 0, -0.25), "bark", bevel=0.015, tint=0.85)
    for y in (-0.4, 0.4):
        foot.beam((0, y, -0.22), (0, y * 0.12, 0.2), (0.08, 0.07), "wood-grey")
    can = model.part("Can")
    can.box((0.36, 0.18, 0.44), (0, 0, 0), "danger", bevel=0.03, tint=1.2)
    can.box((0.15, 0.19, 0.15), (0, 0, 0), "white", turn=(0, 45, 0), tint=1.2)
    can.box((0.17, 0.04, 0.05), (0.05, 0, 0.245), "danger")
    can.lathe([(0.04, 0.21), (0.04, 0.28)], "steel", 6, at=(-0.11, 0, 0))
    model.save()


run({make.__name__: make for make in (glass, window, screen, timber)})
