"""A charm hangs from a nail on a signpost. He takes it down, looks at it, and puts it in his vest."""

from mathutils import Matrix, Vector

from pose import FIST, RELAXED, through
from skeleton import turn
from stage import FLAT, PINCH, clip, keyed, matrix_of, moved, new_model, prop, resting, right, save, standing

POST, NAIL = Vector((-.05, -.70, 0)), Vector((-.25, -.62, 1.22))
GRAB = right(NAIL + Vector((-.02, .055, .02)), (.3, -.9, .1), (.75, .2, -.6))
RAISED = moved(GRAB, Matrix.Translation((.11, .17, .36)))


@prop
def signpost():
    model = new_model("signpost")
    part = model.part("Signpost")
    part.box((.1, .08, 1.5), POST + Vector((0, 0, .75)), "wood-grey", bevel=.01)
    part.box((.62, .035, .11), POST + Vector((0, .055, 1.24)), "wood", bevel=.008)
    part.rod(NAIL + Vector((0, -.02, 0)), NAIL + Vector((0, .02, .008)), .005, "steel")
    part.box((.5, .035, .11), POST + Vector((.05, .055, 1.4)), "teal", turn=(0, 0, 9), bevel=.008)
    part.lathe([(.1, 0), (.075, .05), (.05, .1), (0, .11)], "steel", 8, at=POST + Vector((0, 0, 1.5)))
    model.node("Nail", NAIL + Vector((0, .012, 0)))
    model.nodes.append(("Grip", matrix_of(GRAB)))
    save(model)


def looking():
    return standing().but(chest=turn(-4, 2), head=turn(-12, 10, -4), weapon=RAISED, fingers=(RELAXED, PINCH),
                          elbows=((.6, .6, -.8), (-.6, .1, -1)))


@clip(1.9)
def CharmUp(t):
    reach = standing().but(hips=(0, -.04, .93), chest=turn(12, 14), head=turn(-14, 22), weapon=GRAB, fingers=(RELAXED, FLAT))
    holding = reach.but(fingers=(RELAXED, PINCH))
    return through(t, (0, standing()), (.75, reach), (1, holding), (1.9, resting(looking(), 0)))


@clip(3)
def CharmLook(t):
    return resting(looking(), t)


@clip(1.6)
def CharmTake(t):
    pocket = looking().but(chest=turn(6, 8), head=turn(8, 30), weapon=right((.03, -.21, .1), (.9, .1, .3), (0, 1, 0), "chest"),
                           elbows=((.6, .6, -.8), (-1, -.3, -.6)))
    return through(t, (0, looking()), (.7, pocket), (.9, pocket), (1.6, standing())).but(
        fingers=(RELAXED, keyed(t, (0, PINCH), (.3, FIST), (.7, FIST), (.9, FLAT), (1.4, RELAXED))))
