"""What a team match is about, and whose side is whose: `blender -b --factory-startup -P match.py`.

`models/match/flag` has the pole with its foot, the cloth, which flies and as its shape "Hanging" hangs down, and the curb
round the ground that has to be held. `banner` stands at a base, `sign` hangs on a wall. All cloth is white: the match
tints it, and an arena with the materials `match/blue` and `match/red`.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run

WIDTH, HEIGHT = 1.8, 1.1
COLUMNS, ROWS = 16, 5
LOWERED = 4.7  # where the cloth's upper edge waits: raised from there, it hides no name beyond the pole


def droop(x):
    return 0.09 * x + 0.025 * math.sin(x * 4)


def ripple(x, down):
    return 0.1 * math.sin(x * 4.3 + down * 0.7) * min(1, x / 0.5)


def flying(x, down):
    """A point of the cloth in the wind: x from the pole, `down` from 0 at the upper edge to 1."""
    return x, ripple(x, down), -droop(x) - down * (HEIGHT - 0.06 * x)


def hanging(point):
    """Where a point of the flying cloth comes to when the wind drops: in folds beside the pole."""
    x, y, z = point
    down = (-droop(x) - z) / (HEIGHT - 0.06 * x)
    along = x / WIDTH
    loose = min(1, along * 5)
    fold = along * 15 + down * 0.8
    return (0.02 + 0.42 * along + 0.07 * loose * math.sin(fold) * (0.6 + 0.4 * down),
            0.11 * loose * math.cos(fold) * (0.5 + 0.5 * down) + (y - ripple(x, down)),
            -down * HEIGHT * (1 - 0.08 * along) - 0.5 * WIDTH * along ** 0.8 * (1 - 0.25 * down))


def cloth(x_z):
    """White, with a dark hem at the pole and two stripes: the match's colour tints all of it."""
    x, _, z = x_z
    down = (-droop(x) - z) / (HEIGHT - 0.06 * x)
    return "steel" if x < WIDTH / COLUMNS or 0.4 < down < 0.6 else "white"


def flag(name):
    model = Model(name, reach=0.4, plain=True)
    pole = model.part("Pole")
    pole.lathe([(0.055, 0), (0.035, 6.55)], "white", 8)
    pole.clump((0.1, 0.1, 0.1), (0, 0, 6.62), "amber")
    pole.lathe([(0.62, 0), (0.62, 0.16), (0.54, 0.2)], "concrete", 8)
    pole.lathe([(0.3, 0.2), (0.3, 0.36), (0.2, 0.42)], "dark-steel", 8)
    for angle in range(0, 360, 90):
        with pole.within(turn=(0, 0, angle + 45)):
            pole.beam((0.08, 0, 0.85), (0.27, 0, 0.38), (0.05, 0.05), "dark-steel")
    pole.rod((0.09, 0, 0.9), (0.075, 0, 6.45), 0.008, "rope", 4)

    sheet = model.part("Cloth", at=(0.06, 0, LOWERED))
    rows = [[flying(i * WIDTH / COLUMNS, j / ROWS) for i in range(COLUMNS + 1)] for j in range(ROWS + 1)]
    sheet.sheet(rows[::-1], cloth, 0.012, tint=1.2)
    sheet.forms["Hanging"] = hanging

    curb = model.part("Curb")
    wide, deep, corner, dash = 4.6, 2.8, 1.3, 0.8
    for side in range(4):
        along, out = (wide, deep) if side % 2 == 0 else (deep, wide)
        dashes = 3 if along == wide else 1
        gap = (2 * (along - corner) - dashes * dash) / (dashes + 1)
        pieces = [(-along, corner - along), (along - corner, along - 0.16)]  # the next side's first piece fills the corner
        for i in range(dashes):
            start = corner - along + gap + i * (dash + gap)
            pieces.append((start, start + dash))
        with curb.within(turn=(0, 0, side * 90)):
            for start, end in pieces:
                curb.box((end - start, 0.16, 0.05), ((start + end) / 2, 0.08 - out, 0.025), "white", tint=1.2)
    model.save()


def banner(name):
    """A post, 4.6 m, with a long banner that hangs from its arm and looks along -y and y."""
    model = Model(name, reach=0.4, plain=True)
    post = model.part("Post")
    post.lathe([(0.3, 0), (0.3, 0.12), (0.2, 0.2)], "concrete", 8)
    post.lathe([(0.05, 0.1), (0.04, 4.6)], "steel", 7)
    post.beam((-0.04, 0, 4.45), (1.1, 0, 4.45), (0.05, 0.05), "steel")
    post.beam((0, 0, 4.0), (0.4, 0, 4.45), (0.035, 0.035), "steel")
    cloth_ = model.part("Cloth", at=(0.12, 0, 4.4))
    emblem(cloth_, 0.95, 2.7)
    model.save()


def sign(name):
    """A broad cloth, 3.2 x 1.2 m, that looks along -y; it hangs from its upper edge."""
    model = Model(name, reach=0, ground=False, plain=True)
    emblem(model.part("Cloth"), 3.2, 1.2, across=True)
    model.save()


def emblem(part, width, height, across=False):
    """Cloth that hangs from z = 0 between x = 0 and `width`, with chevrons cut out of its colour."""
    columns, rows = (16, 3) if across else (4, 9)
    part.sheet([[(width * i / columns, 0.03 * math.sin(i * 1.3 + j * 0.9), -height * j / rows - 0.015 * math.cos(i * 2.1))
                 for i in range(columns + 1)] for j in range(rows + 1)][::-1], "white", 0.01, tint=1.2)
    for side in (-1, 1):
        for k in range(3):
            if across:
                at = (width * (0.3 + 0.2 * k), side * 0.05, -height / 2)
            else:
                at = (width / 2, side * 0.05, -height * (0.3 + 0.17 * k))
            reach, thick = (height * 0.3, height * 0.2) if across else (width * 0.32, width * 0.2)
            points = [(-reach, -reach * 0.8), (0, 0), (reach, -reach * 0.8), (reach, -reach * 0.8 + thick), (0, thick),
                      (-reach, -reach * 0.8 + thick)]
            if across:
                points = [(z, x) for x, z in points][::-1]
            corners = [(x, 0, z) for x, z in points]
            faces = [(0, 1, 4, 5), (1, 2, 3, 4)]
            part.solid(corners, [f if side < 0 else f[::-1] for f in faces], "dark-steel", at=at, bare=True)


run({"match/flag": flag, "match/banner": banner, "match/sign": sign})
