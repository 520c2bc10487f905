"""A shipping container whose padlock he shoots off. Its doors swing open on a crate of gold."""
import math

from mathutils import Matrix

import shipping
from stage import hinge, keyed, new_model, piece, prop, save

DOORS = -4.5  # how far ahead they are
LOCK = (0, DOORS + .1, 1.2)
PAINT = "turquoise"


def moves(t):
    fall = min(t, .5)
    swing = keyed(t, (.25, 0), (1.15, 118), (1.3, 108), (1.5, 112))
    return {"Padlock": Matrix.Translation((fall * .5, fall * 1.4, fall * 1.2 - 6.9 * fall * fall)) @ hinge(LOCK, "X", fall * 540),
            **{name: hinge((side * 1.1, DOORS, 0), "Z", -side * swing) for name, side in (("LeafL", 1), ("LeafR", -1))}}


@prop
def container():
    model = new_model("container", 0)
    body = model.part("Body")
    with body.within((0, DOORS - shipping.LONG / 2 + .06, 0), (0, 0, 180)):
        shipping.container(body, PAINT, doors=False)
    for name, side in (("LeafL", 1), ("LeafR", -1)):
        leaf = piece(model, name, (side * 1.1, DOORS, 0))
        with leaf.within((side * 1.1, DOORS, 0), (0, 0, 180)):
            shipping.door(leaf, -side, PAINT)
        leaf.box((.22, .04, .1), (side * .12, DOORS + .05, 1.38), "dark-steel", bevel=.01)
    lock = piece(model, "Padlock", LOCK)
    lock.box((.24, .09, .2), (0, LOCK[1], 1.14), "signal-yellow", bevel=.025, tint=1.2)
    lock.box((.03, .094, .07), (0, LOCK[1], 1.12), "rubber")
    bow = [(.075 * math.cos(a * math.pi / 6), LOCK[1], 1.33 + .075 * math.sin(a * math.pi / 6)) for a in range(7)]
    bow = [(.075, LOCK[1], 1.22), *bow, (-.075, LOCK[1], 1.22)]
    for a, b in zip(bow, bow[1:]):
        lock.rod(a, b, .02, "rail", 6)
    save(model, Shut=(0, moves), Open=(1.6, moves))


def carton(part, size):
    """Taped up, with a label and two arrows towards the doors."""
    tall, front = size * 1.4, size / 2
    part.box((size, size, tall), (0, 0, tall / 2), "wood-grey", bevel=.03)
    part.box((size * .13, size + .012, tall + .012), (0, 0, tall / 2), "wood", tint=1.15)
    part.box((size + .010, size + .010, size * .05), (0, 0, tall * .52), "wood", tint=.8)
    part.box((size * .30, .014, size * .22), (-size * .27, front + .004, tall * .76), "wood-grey", tint=1.7)
    for x in (.20, .36):
        part.prism([(size * (x + a), tall * .74 + size * b) for a, b in ((-.06, .06), (.06, .06), (0, .15))], .014, "navy", axis="y",
                   at=(0, front + .004, 0))
        part.box((size * .04, .014, size * .14), (size * x, front + .004, tall * .74), "navy")


@prop
def gold():
    """Ten bars on a crate, a metre inside."""
    model = new_model("gold", .2)
    part, y = model.part("Gold"), DOORS - .9
    part.box((1.1, .8, .66), (0, y, .35), "wood", bevel=.02, tint=.9)
    for x in (-.5, .5):
        part.box((.1, .84, .68), (x, y, .35), "wood-grey", bevel=.01)
    part.box((.84, .66, .02), (0, y, .69), "navy")
    for row in range(4):
        for i in range(4 - row):
            x, z = (i - (3 - row) / 2) * .19, .7 + row * .085
            part.prism([(x - .085, z), (x + .085, z), (x + .06, z + .085), (x - .06, z + .085)], .4, "signal-yellow", axis="y",
                       at=(0, y, 0), bevel=.01, tint=(1.25, 1.1, .8))
    for x, back, size in ((-.7, 1.3, .8), (.55, 1.5, 1.0), (.5, 2.7, 1.1), (-.55, 2.6, 1.0)):
        with part.within((x, y - back, 0), (0, 0, x * 9)):
            carton(part, size)
    save(model)
