"""What the scripted moments share. Each is one file in which the prop and the soldier's clips are made from the same
measures, so that his hands find it. He stands at the origin and looks along -y; times are seconds.
"""
import os
import sys

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path += [os.path.join(ART, "soldier"), ART]

from mathutils import Matrix, Vector

from build import FPS, Glb
from clips import aim_crouch, breathe, ready, unarmed
from kit import MODELS, Model
from pose import RELAXED, Held, ease, hand, mix
from skeleton import GRIP_FINGERS, GRIP_PALM, hand_turn, turn

CLIPS = {}  # the soldier's; name: (seconds, pose(t))
PROPS = []  # functions that each write a model
SOLVER = []  # two of the soldier's, once he has a skeleton: the second is for the man whom he touches

TO_FILE = Matrix(((1, 0, 0, 0), (0, 0, 1, 0), (0, -1, 0, 0), (0, 0, 0, 1)))  # from Blender's axes to glTF's
FLAT, HOLDING, PINCH = (8, 6, 10, 10, 12, 12), (40, 25, 38, 38, 42, 40), (42, 30, 48, 40, 70, 80)  # fingers


def clip(seconds):
    def add(pose):
        CLIPS[pose.__name__] = (seconds, pose)
        return pose
    return add


def prop(make):
    PROPS.append(make)
    return make


def span(t, start, end):
    """From 0 to 1 between two moments, gently."""
    return ease((t - start) / (end - start))


def keyed(t, *keys):
    """What lies at `t` on a way through (moment, value) keys. A hand's keys may move meanwhile: then it goes along."""
    for (start, a), (end, b) in zip(keys, keys[1:]):
        if t <= end:
            return mix(a, b, span(t, start, end))
    return keys[-1][1]


def left(at, fingers, palm, space="body"):
    return hand("L", space, at, fingers, palm)


def right(at, fingers, palm, space="body"):
    return hand("R", space, at, fingers, palm)


def moved(held, matrix):
    """A hand that goes along with a thing."""
    return Held("body", matrix @ held.at, matrix.to_quaternion() @ held.turn)


def matrix_of(held):
    return Matrix.Translation(held.at) @ held.turn.to_matrix().to_4x4()


def left_socket(held):
    """Where a thing hangs in the left hand; in the right one that is `matrix_of`."""
    fingers, palm = (Vector((-way.x, way.y, way.z)) for way in (GRIP_FINGERS, GRIP_PALM))
    return matrix_of(Held("body", held.at, held.turn @ hand_turn(fingers, palm, 1).inverted()))


def hinge(at, axis, degrees):
    """A turn about a point."""
    return Matrix.Translation(at) @ Matrix.Rotation(degrees / 57.29578, 4, axis) @ Matrix.Translation(-Vector(at))


# --- poses --------------------------------------------------------------------------------------------------------------

def standing():
    free = unarmed()
    return ready().but(chest=free.chest, weapon=free.weapon, left=free.left, fingers=free.fingers,
                       elbows=((.6, .6, -.8), (-.6, .6, -.8)))


def kneeling(lean=16, yaw=0, look=24, ahead=0.0):
    """On his right knee, his left hand on the other."""
    return aim_crouch().but(
        hips=(0, .07 - ahead, .52), hips_turn=turn(-8, 4 + lean * .4), chest=turn(yaw, lean), head=turn(yaw * .6, look),
        fingers=(RELAXED, RELAXED), elbows=((.9, .4, -.6), (-.9, .4, -.6)),
        left=left((.21, -.27, .63), (-.3, -.9, -.3), (0, .2, -1)), weapon=right((-.23, -.08, .47), (.2, -.6, -.75), (.6, .6, -.4)))


def resting(pose, t, seconds=3):
    return breathe(pose, t / seconds, 1, .6)


# --- props --------------------------------------------------------------------------------------------------------------

def new_model(name, reach=.25, ground=True):
    return Model("moments/" + name, reach=reach, ground=ground, plain=True)


def piece(model, name, origin):
    """A part with its origin at a point or a matrix, whose shapes are still given where they stand on the stage."""
    part = model.part(name)
    part.matrix = origin if isinstance(origin, Matrix) else Matrix.Translation(origin)
    part.base = part.matrix.inverted()
    return part


def save(model, **clips):
    """Writes the model with its clips: NAME=(seconds, moves), where moves(t) gives a matrix for each part that moves."""
    model.save()
    if not clips:
        return
    file = Glb(os.path.join(MODELS, model.name + ".glb"))
    rest = {part.name: part.matrix for part in model.parts} | dict(model.nodes)
    for name, (seconds, moves) in clips.items():
        last, tracks = max(1, round(seconds * FPS)), []
        frames = [moves(seconds * frame / last) for frame in range(last + 1)]
        for part in frames[0]:
            places = [TO_FILE @ frame[part] @ rest[part] @ TO_FILE.inverted() for frame in frames]
            turns = [place.to_quaternion() for place in places]
            for before, now in zip(turns, turns[1:]):
                if now.dot(before) < 0:
                    now.negate()
            tracks += [(part, "rotation", [(q.x, q.y, q.z, q.w) for q in turns]),
                       (part, "translation", [place.translation for place in places])]
        file.add(name, seconds, tracks)
    file.save()


def low_crate(part, y):
    """What a case or a bag lies on: 0.28 m high."""
    part.box((.98, .52, .22), (0, y, .13), "wood-grey", tint=.6)
    part.planks((.56, .03, 1.04), 4, "wood", (0, y, .265), (90, 0, 90), bevel=.004)
    for side in (-1, 1):
        for z in (.075, .19):
            part.box((1.02, .025, .105), (0, y + side * .265, z), "wood", bevel=.005, tint=part.random.uniform(.85, 1.05))
            part.box((.025, .52, .105), (side * .5, y, z), "wood", bevel=.005, tint=part.random.uniform(.8, 1))
        for x in (-.44, .44):
            part.box((.07, .02, .26), (x, y + side * .285, .13), "wood-grey", bevel=.004)
