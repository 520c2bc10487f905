"""He slings his rifle, seizes a sentry from behind, drags him back and lowers him to the ground."""
import math

from mathutils import Matrix, Vector

from clips import at_back, beside, flow, ready, stepping
from pose import ON_GRIP, ON_GUARD, RELAXED, Held, Pose, mix
from skeleton import turn
from stage import FLAT, HOLDING, SOLVER, clip, keyed, left, moved, right, span

AHEAD = 1.05  # where the sentry stands, with his back to him


@clip(2.9)
def TakedownVictim(t):
    rest = ready()
    fight = span(t, .8, 1) * (1 - span(t, 1.6, 2.2))
    writhe, limp = math.sin(t * 15) * fight, span(t, 1.8, 2.4)
    claw = (left((.07, -.2, .27), (-.6, .1, .8), (-.2, 1, 0), "chest"), right((-.15, -.19, .23), (.5, .2, .8), (.3, 1, 0), "chest"))
    hang = (left((.3, -.06, -.28), (0, -.2, -1), (-1, 0, 0), "chest"), right((-.3, -.06, -.28), (0, -.2, -1), (1, 0, 0), "chest"))
    flung = (left((.42, -.3, .1), (.5, -.7, .4), (0, -.5, -.8), "chest"), right((-.36, -.34, .02), (-.3, -.9, .2), (.8, -.2, -.5), "chest"))
    pitch, roll = flow(t, (.72, 5, -1), (.98, -20, 0), (1.9, -24, 2), (2.35, -26, 10), (2.9, -48, 62))
    return Pose(
        hips=flow(t, (.72, -.015, .015, .945), (.98, 0, .03, .88), (1.45, 0, .3, .8), (1.95, .04, .5, .68), (2.6, .24, .46, .19), (2.9, .28, .46, .15)),
        hips_turn=turn(*flow(t, (.72, -14, 1, -2), (.98, 0, -12, 0), (1.95, 4, -26, 0), (2.6, 12, -46, 20), (2.9, 12, -60, 34))),
        chest=turn(-12 * (1 - span(t, .72, 1)) + 7 * writhe, pitch, roll),
        head=turn(*flow(t, (0, 4, 3, 0), (.45, 4, 3, 0), (.72, -24, 0, 0), (.95, -8, -28, 4), (1.9, -6, -24, 6), (2.5, 6, 0, 26), (2.9, 6, -20, 70))),
        weapon=keyed(t, (.74, rest.weapon), (.92, flung[1]), (1.2, claw[1]), (1.75, claw[1]), (2.3, hang[1])),
        left=keyed(t, (.74, rest.left), (.9, flung[0]), (1.15, claw[0]), (1.9, claw[0]), (2.4, hang[0])),
        feet=(stepping(t, (.85, .135, -.16, 12, 0, 0), (1.05, .14, -.3, 12, -20, .16), (1.25, .14, -.12, 12, -10, 0), (1.45, .16, -.2, 14, -30, .12),
                       (1.65, .17, -.15, 18, -30, 0), (2.6, .3, -.38, 34, -52, 0)),
              stepping(t, (1, -.145, .04, -28, 0, 0), (1.2, -.15, -.1, -20, -10, .14), (1.4, -.15, .05, -20, -10, 0), (1.62, -.14, -.16, -18, -30, .1),
                       (1.85, -.13, -.14, -22, -30, 0), (2.6, -.04, -.4, -26, -52, 0))),
        knees=((.25, -1, .2 + limp), (-.25, -1, .2 + limp)), elbows=((.7, 0, -1), (-.8, 0, -1)),
        fingers=(keyed(t, (.75, ON_GUARD), (.9, FLAT), (1.2, HOLDING), (2.3, RELAXED)), keyed(t, (.75, ON_GRIP), (.9, FLAT), (1.2, HOLDING), (2.3, RELAXED))))


def on_victim(t, held):
    """A hand that rides on the sentry's head or chest."""
    solver = SOLVER[1]
    solver.solve(TakedownVictim(t))
    return moved(held, Matrix.Translation(solver.places[held.space] + Vector((0, -AHEAD, 0))) @ solver.turns[held.space].to_matrix().to_4x4())


@clip(3.8)
def Takedown(t):
    rest, slung, round_shoulder = ready(), at_back().weapon, Held("chest", (-.44, -.22, .42), beside().weapon.turn)
    mouth = on_victim(t, right((-.045, -.125, .05), (.9, -.35, .1), (.35, .9, 0), "head"))
    shoulder = on_victim(t, left((.2, -.03, .22), (0, -.9, -.4), (-.3, .3, -.9), "chest"))
    wide = right((-.36, -.42, .25), (.1, -1, .2), (1, 0, 0), "chest")
    free = left((.24, -.3, -.05), (-.1, -1, 0), (-.7, 0, -.7), "chest")
    return Pose(
        hips=flow(t, (0, -.015, .015, .945), (.3, 0, -.1, .84), (.72, .02, -.62, .87), (.98, .03, -.55, .86), (1.45, .03, -.32, .82),
                  (1.95, .03, -.03, .8), (2.6, .04, .1, .56), (2.8, .03, .1, .57), (3.35, -.01, .03, .92), (3.8, -.015, .015, .945)),
        hips_turn=turn(*flow(t, (0, -14, 1, -2), (.72, -10, 10, 0), (1, -16, -2, 0), (1.95, -12, 4, 0), (2.6, 4, 24, 0), (3.4, -14, 1, -2))),
        chest=turn(*flow(t, (0, -12, 5, -1), (.3, 8, 16, 3), (.72, 4, 16, 2), (1, -6, -2, 4), (1.95, -4, 6, 4), (2.6, 16, 38, 4), (2.8, 14, 36, 2),
                         (3.3, 12, 8, 4), (3.8, -12, 5, -1))),
        head=turn(*flow(t, (0, 4, 3, 0), (.72, 0, 4, 6), (1, -12, 4, 16), (1.95, -10, 14, 14), (2.6, 14, 34, 0), (3, -18, 8, 0), (3.8, 4, 3, 0))),
        weapon=keyed(t, (0, rest.weapon), (.17, round_shoulder), (.3, slung), (.42, round_shoulder), (.6, wide), (.78, mouth), (2.3, mouth),
                     (2.65, wide), (2.9, wide), (3.12, round_shoulder), (3.28, slung), (3.48, round_shoulder), (3.75, rest.weapon)),
        left=keyed(t, (0, rest.left), (.15, free), (.45, free), (.74, shoulder), (2.5, shoulder), (2.8, free), (3.6, free), (3.8, rest.left)),
        feet=(stepping(t, (.2, .135, -.16, 12, 0, 0), (.4, .18, -.52, 12, 0, .1), (.6, .24, -.88, 14, 0, 0), (1.15, .24, -.88, 14, 0, 0),
                       (1.42, .24, -.52, 14, 10, .09), (1.68, .135, -.16, 12, 0, 0)),
              stepping(t, (.3, -.145, .04, -28, 0, 0), (.48, -.145, .04, -24, 36, 0), (.62, -.17, -.2, -26, 20, .08), (.78, -.19, -.42, -30, 0, 0),
                       (.92, -.19, -.42, -30, 0, 0), (1.08, -.17, -.2, -30, 14, .07), (1.24, -.145, .04, -28, 0, 0))),
        knees=(mix(6, 34, span(t, 1.7, 2.4) - span(t, 2.9, 3.4)), 14),
        elbows=((.9, .3, -.7), keyed(t, (0, (-.75, .3, -1)), (.17, (-1, -.6, -.3)), (.3, (-.7, -.6, .8)), (.55, (-1, .1, -.3)), (2.95, (-1, .1, -.3)),
                                     (3.28, (-.7, -.6, .8)), (3.48, (-1, -.6, -.3)), (3.75, (-.75, .3, -1)))),
        fingers=(keyed(t, (0, ON_GUARD), (.4, FLAT), (.8, HOLDING), (2.7, HOLDING), (3, RELAXED), (3.8, ON_GUARD)),
                 keyed(t, (.3, ON_GRIP), (.5, FLAT), (.8, RELAXED), (3.1, RELAXED), (3.28, ON_GRIP))))
