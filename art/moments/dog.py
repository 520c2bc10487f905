"""The dog: a shepherd of 0.6 m at the shoulder, its skeleton and its clips. It looks along -y from the origin.

A clip says how body and head stand at every moment, and where the paws belong; they step there by themselves, two at a time.
"""
import math
import os
from dataclasses import dataclass, replace

import bpy
from mathutils import Matrix, Quaternion, Vector

from stage import new_model, prop, span  # first: it finds the others
from build import Glb, bind, clip
from clips import TURN, flow
from kit import MODELS, Part
from pose import Solver, ease, mix
from skeleton import SIDES, X, frame, turn

TROT, STRIDE = 1.3, 14 / 30  # metres a second; seconds for a step of all four
COAT, SADDLE, PALE = {"paint": "wood", "tint": (1.1, .8, .5)}, {"paint": "rubber", "tint": .75}, {"paint": "khaki", "tint": 1.15}

JOINTS = {"hips": (None, (0, .24, .50)), "spine": ("hips", (0, .02, .50)), "chest": ("spine", (0, -.20, .50)),
          "neck": ("chest", (0, -.26, .54)), "head": ("neck", (0, -.38, .71)), "jaw": ("head", (0, -.46, .675)),
          "tail1": ("hips", (0, .34, .54)), "tail2": ("tail1", (0, .47, .54)), "tail3": ("tail2", (0, .59, .54))}
for s, x in SIDES:
    JOINTS |= {"ear" + s: ("head", (.052 * x, -.37, .785)),
               "arm" + s: ("chest", (.085 * x, -.23, .47)), "forearm" + s: ("arm" + s, (.085 * x, -.15, .28)),
               "hand" + s: ("forearm" + s, (.08 * x, -.20, .05)),
               "thigh" + s: ("hips", (.08 * x, .26, .47)), "shin" + s: ("thigh" + s, (.095 * x, .16, .29)),
               "hock" + s: ("shin" + s, (.088 * x, .32, .17)), "foot" + s: ("hock" + s, (.088 * x, .30, .04))}
AT = {name: Vector(at) for name, (_, at) in JOINTS.items()}


def skeleton(scene):
    rig = bpy.data.objects.new("Dog", bpy.data.armatures.new("Dog"))
    scene.collection.objects.link(rig)
    bpy.context.view_layer.objects.active = rig
    bpy.ops.object.mode_set(mode="EDIT")
    for name, (parent, _) in JOINTS.items():
        bone = rig.data.edit_bones.new(name)
        bone.head, bone.tail = AT[name], AT[name] + Vector((0, .05, 0))
        bone.parent = rig.data.edit_bones[parent] if parent else None
    bpy.ops.object.mode_set(mode="OBJECT")
    return rig


# --- its body -----------------------------------------------------------------------------------------------------------

class Hide(Part):
    def __init__(self):
        super().__init__("Body")
        self.bones = []

    def hang(self, *bones):
        """What was added since the last call hangs on these: on one, or in equal shares of its points on one after the other."""
        count = len(self.points) - len(self.bones)
        self.bones += [bones[i * len(bones) // count] for i in range(count)]

    def tube(self, rings, sides=8, **paint):
        """Through rings of (centre, half width, half height, bones), each across the way that they run."""
        centres = [Vector(ring[0]) for ring in rings]
        points = []
        for i, (_, width, height, _) in enumerate(rings):
            up = X.cross(centres[min(i + 1, len(rings) - 1)] - centres[max(i - 1, 0)]).normalized()
            points += [centres[i] + X * width * math.cos(a) + up * height * math.sin(a) for a in (TURN * (n + .5) / sides for n in range(sides))]
        faces = [(r + n, r + (n + 1) % sides, r + sides + (n + 1) % sides, r + sides + n)
                 for r in range(0, len(points) - sides, sides) for n in range(sides)]
        self.solid(points, [*faces, range(sides), range(len(points) - sides, len(points))], **paint)
        self.hang(*(ring[3] for ring in rings))

    def dye(self, first, where, paint, tint):
        """Paints the faces from the `first` on anew whose middles lie there."""
        for i, (corners, _, _) in enumerate(self.faces[first:], first):
            if where(sum((self.points[c] for c in corners), Vector()) / len(corners)):
                self.faces[i] = corners, paint, Vector((tint,) * 3) * .8


def both(a, b):
    return {a: .5, b: .5}


def body():
    part = Hide()
    part.tube([((0, .375, .5), .045, .05, "hips"), ((0, .3, .485), .095, .095, "hips"), ((0, .14, .495), .088, .088, both("hips", "spine")),
               ((0, 0, .475), .108, .12, "spine"), ((0, -.14, .455), .118, .15, both("spine", "chest")), ((0, -.26, .46), .105, .135, "chest"),
               ((0, -.33, .46), .055, .075, "chest")], 10, **COAT)
    part.dye(0, lambda p: p.z > .49 and -.2 < p.y < .32, **SADDLE)
    part.dye(0, lambda p: p.y < -.29 or p.z < .35, **PALE)
    part.tube([((0, -.22, .49), .1, .115, "chest"), ((0, -.3, .59), .092, .1, "neck"), ((0, -.375, .71), .066, .072, "head")], **COAT)
    part.tube([((0, -.318, .618), .094, .101, "neck"), ((0, -.336, .646), .088, .094, both("neck", "head"))], paint="teal", tint=1.1)
    part.clump((.017, .008, .02), (0, -.412, .565), "brass")
    part.hang("neck")
    first = len(part.faces)
    part.tube([((0, -.32, .73), .045, .045, "head"), ((0, -.37, .73), .08, .074, "head"), ((0, -.45, .728), .07, .064, "head"),
               ((0, -.495, .707), .042, .036, "head"), ((0, -.595, .695), .028, .024, "head")], **COAT)
    part.dye(first, lambda p: p.y < -.5, **SADDLE)
    part.clump((.02, .016, .015), (0, -.6, .706), "polymer", tint=.3)
    for _, x in SIDES:
        part.clump((.011, .011, .011), (.044 * x, -.472, .748), "polymer", tint=.2)
        part.box((.024, .012, .008), (.04 * x, -.464, .768), turn=(-30, 14 * x, 0), **PALE)
    part.hang("head")
    part.tube([((0, -.44, .675), .042, .018, "jaw"), ((0, -.578, .665), .021, .01, "jaw")], 6, **PALE)
    part.box((.028, .095, .006), (0, -.54, .677), "red", tint=(1.2, 1.5, 2.2))
    part.hang("jaw")
    part.tube([((0, .32, .535), .028, .028, "hips"), ((0, .40, .54), .03, .034, "tail1"), ((0, .48, .54), .038, .046, "tail2"),
               ((0, .6, .54), .034, .042, "tail3"), ((0, .72, .54), .006, .006, "tail3")], 6, **SADDLE)
    for s, x in SIDES:
        ear, arm, fore, paw, thigh, shin, hock, foot = (name + s for name in ("ear", "arm", "forearm", "hand", "thigh", "shin", "hock", "foot"))
        with part.within(AT[ear], (0, 14 * x, 18 * x)):
            part.solid([(-.034, -.012, -.025), (.034, -.012, -.025), (0, .03, -.025), (0, 0, .105)], [(0, 1, 2), (0, 1, 3), (1, 2, 3), (2, 0, 3)], **SADDLE)
            part.solid([(-.018, -.0135, .0), (.018, -.0135, .0), (0, -.006, .075)], [(0, 1, 2)], bare=True, **COAT)
        part.hang(ear)
        part.tube([(AT[arm] + Vector((-.02 * x, 0, .07)), .025, .045, "chest"), (AT[arm] + Vector((0, .015, -.04)), .044, .072, both("chest", arm)),
                   (AT[fore], .032, .042, both(arm, fore)), (AT[fore].lerp(AT[paw], .6), .023, .026, fore), (AT[paw], .022, .024, paw)], 6, **COAT)
        part.tube([(AT[thigh] + Vector((-.025 * x, 0, .07)), .03, .06, "hips"), (AT[thigh] + Vector((0, -.015, -.04)), .052, .1, thigh),
                   (AT[shin] + Vector((0, .03, .01)), .038, .06, both(thigh, shin)), (AT[hock], .021, .028, both(shin, hock)),
                   (AT[foot], .02, .022, foot)], 6, **COAT)
        for name in (paw, foot):
            part.box((.058, .088, .046), (AT[name].x, AT[name].y - .018, .023), bevel=.014, **PALE)
            part.hang(name)
    return part


# --- its poses ----------------------------------------------------------------------------------------------------------

@dataclass
class Dog:
    """Angles are degrees; a pitch above 0 is nose down."""
    x: float = 0
    y: float = 0
    heading: float = 0
    sit: float = 0     # 1 on its haunches
    bow: float = 0     # 1 with its chest low, to play
    up: float = 0      # metres, of all its body
    wiggle: float = 0  # its rump to the side
    neck: float = 0
    yaw: float = 0     # these three of its head
    pitch: float = 0
    roll: float = 0
    jaw: float = 0
    ears: float = 0    # laid back
    tail: float = -45  # above the line of its back
    wag: tuple = 0, 0  # how far, and where in its swing
    paws: list = None  # for each (place, how far it is in the air from 0 to 1); without, they stand where they belong

    def place(self):
        return Matrix.Translation((self.x, self.y, 0)) @ turn(self.heading).to_matrix().to_4x4()

    def homes(self):
        """Left and right in front, then behind."""
        front = [AT["hand" + s] + Vector((0, -.1 * self.bow, 0)) for s, _ in SIDES]
        rear = [AT["foot" + s] + Vector((.035 * x, -.3, 0)) * self.sit for s, x in SIDES]
        return [self.place() @ home for home in front + rear]


def trotting(act, t):
    """The dog `act(t)` on paws that stay where they are set down."""
    paws, stance = [], .45
    for i, late in enumerate((0, .5, .5, 0)):
        step, part = divmod(t / STRIDE + late, 1)
        here, there = (act((n - late + stance / 2) * STRIDE).homes()[i] for n in (step, step + 1))
        air = max(0, (part - stance) / (1 - stance))
        high = math.sin(math.pi * air) * min(1, (there - here).length / .3)
        paws.append((here.lerp(there, mix(air, ease(air), .7)) + Vector((0, 0, .075 * high)), high))
    return replace(act(t), paws=paws)


class DogSolver(Solver):
    def solve(self, dog):
        self.turns, self.places = {}, {}
        put, facing = self._put, turn(dog.heading)
        pitch = -50 * dog.sit + 20 * dog.bow
        rump, back, chest = (facing @ turn(dog.wiggle * side, pitch + arch * dog.sit) for side, arch in ((1, -10), (0, 8), (-.4, 22)))
        front = dog.place() @ (AT["chest"] + Vector((0, .03 * dog.sit, dog.up - .15 * dog.bow)))
        self.turns["hips"] = rump
        self.places["hips"] = front - back @ (AT["chest"] - AT["spine"]) - rump @ (AT["spine"] - AT["hips"])
        put("spine", back)
        put("chest", chest)
        put("neck", facing @ turn(dog.yaw * .5, dog.neck - 14 * dog.sit))
        head = facing @ turn(dog.yaw, dog.pitch, dog.roll)
        put("head", head)
        put("jaw", head @ turn(0, dog.jaw))
        for i in range(3):
            swing = dog.wag[0] * math.sin(dog.wag[1] - i * .7) * (.7 + .3 * i)
            put(f"tail{i + 1}", facing @ turn(swing, mix(pitch + dog.tail + 16 * i, 10 * i - 24, dog.sit)))
        paws = dog.paws or [(home, 0) for home in dog.homes()]
        for (s, x), (hand, lifted), (foot, raised) in zip(SIDES, paws[:2], paws[2:]):
            put("ear" + s, head @ turn(0, -dog.ears, dog.ears * .5 * x))
            self.limb("arm" + s, "forearm" + s, "hand" + s, hand, facing @ Vector((0, 1, 0)))
            put("hand" + s, facing @ turn(0, 70 * lifted))
            behind = (facing.inverted() @ (foot - self.places["hips"])).y
            hock = facing @ turn(0, mix(behind * 90 + 25 * raised, -76, dog.sit))
            self.limb("thigh" + s, "shin" + s, "hock" + s, foot + hock @ (AT["hock" + s] - AT["foot" + s]),
                      facing @ Vector((.45 * x * dog.sit, -1, dog.sit)))
            put("hock" + s, hock)
            put("foot" + s, facing @ turn(0, 45 * raised))

    def limb(self, first, second, third, end, pole):
        self._put(first, Quaternion())
        root, upper, lower = self.places[first], AT[second] - AT[first], AT[third] - AT[second]
        line = (end - root).normalized()
        far = min((end - root).length, (upper.length + lower.length) * .998)
        along = (upper.length_squared + far * far - lower.length_squared) / (2 * far)
        aside = (pole - line * pole.dot(line)).normalized()
        joint = root + line * along + aside * math.sqrt(max(0, upper.length_squared - along * along))
        for name, way, rest in ((first, joint - root, upper), (second, root + line * far - joint, lower)):
            self._put(name, (frame(way, aside.cross(line)) @ frame(rest, upper.cross(lower)).transposed()).to_quaternion())


def head_of(dog):
    """Where its head is and how it is turned, for a hand that strokes it."""
    solver = DogSolver.__new__(DogSolver)
    solver.rest, solver.parent = {name: Matrix.Translation(at) for name, at in AT.items()}, {name: row[0] for name, row in JOINTS.items()}
    solver.solve(dog)
    return Matrix.Translation(solver.places["head"]) @ solver.turns["head"].to_matrix().to_4x4()


# --- its clips ----------------------------------------------------------------------------------------------------------

def happy(dog, t):
    """Pants and wags; the same every second."""
    pant = math.sin(3 * TURN * t)
    return replace(dog, jaw=dog.jaw + 15 + 4 * pant, up=dog.up + .003 * pant, tail=18, wag=(32, 3 * TURN * t),
                   wiggle=dog.wiggle - 4 * pant * (1 - dog.sit))


def barking(dog, t, *moments):
    bark = sum(flow(t - at, (-.1, 0), (.04, 1), (.24, 0))[0] for at in moments)
    return replace(dog, jaw=dog.jaw + 22 * bark, pitch=dog.pitch - 16 * bark, neck=dog.neck + 10 * bark, ears=dog.ears + 20 * bark)


def Idle(t):
    yaw, roll = flow(t, (0, 0, 0), (.8, 0, 0), (1.2, 24, 4), (2, 24, 4), (2.5, -10, -16), (3.4, -10, -16), (4, 0, 0))
    return Dog(yaw=yaw, roll=roll, up=.004 * math.sin(TURN * t) - .005, jaw=3, tail=-30, wag=(14, TURN * t))


def Trot(t):
    def act(t):
        beat = 2 * TURN * t / STRIDE
        return Dog(y=-TROT * t, up=-.03 - .012 * math.cos(beat - 2.6), neck=20 + 3 * math.cos(beat - 3.4), pitch=6, jaw=14,
                   ears=10 + 7 * math.cos(beat), tail=8, wag=(16, beat / 2), wiggle=4 * math.sin(beat / 2))
    dog = trotting(act, t)
    return replace(dog, y=0, paws=[(at + Vector((0, TROT * t, 0)), high) for at, high in dog.paws])


def Stay(t):
    """Sits and hangs its head; now and then it looks up."""
    hope = span(t, 1.2, 1.7) - span(t, 3.1, 3.9)
    return Dog(sit=1, up=.004 * math.sin(TURN * t / 2), neck=36 - 30 * hope, pitch=20 - 26 * hope, roll=16 * hope, yaw=14 * hope,
               ears=44 - 40 * hope, wag=(14 * hope, 2 * TURN * t))


def Wait(t):
    """On its feet, and can hardly keep them still."""
    bow = span(t, 1.3, 1.6) - span(t, 2.2, 2.5)
    return barking(happy(Dog(bow=bow, up=-.01, neck=10, pitch=-6 - 8 * bow, yaw=14 + 8 * math.sin(TURN * t / 3)), t), t, .5, 2.6)


def leaving(t):
    """Out of the cage with a hop, a sniff at the hand on its left, and down on its haunches to be stroked."""
    x, y, heading = flow(t, (.2, 0, 0, 0), (.8, -.03, -.55, -4), (1.5, -.08, -1.02, 18))
    neck, yaw, pitch, roll = flow(t, (0, 10, 14, -6, 0), (.6, 28, 0, 8, 0), (1.5, 34, 34, 6, 0), (2.1, 36, 38, 2, 0), (2.7, 0, 16, -8, 0),
                                  (3.2, 0, 12, -14, 10), (3.9, 0, 10, -12, 12), (4.2, 0, -8, -6, 0), (5, 0, -10, -4, -12))
    sniff = (span(t, 1.5, 1.6) - span(t, 2, 2.1)) * math.sin(t * 42)
    dog = Dog(x, y, heading, sit=span(t, 2.15, 2.8), up=flow(t, (.2, -.01), (.45, -.06), (.7, .02), (.95, -.04), (1.6, -.01))[0],
              neck=neck, yaw=yaw, pitch=pitch + 2.5 * sniff, roll=roll, ears=36 * (span(t, 2.7, 3) - span(t, 3.9, 4.2)))
    return barking(happy(dog, t), t, 4.25, 4.65)


def Out(t):
    return trotting(leaving, t)


def Free(t):
    """Where `Out` leaves it."""
    return happy(replace(leaving(5), jaw=0, up=-.01), t)


def sniffing(t):
    neck, pitch, roll = flow(t, (0, 20, 6, 0), (.5, 40, 8, 0), (1.5, 42, 12, 0), (2.2, 6, -10, 0), (3, 8, -14, 12), (4, 8, -12, -8), (5, 4, -10, 0))
    sniff = (span(t, .3, .4) - span(t, 1.4, 1.5)) * math.sin(t * 42)
    dog = happy(Dog(sit=span(t, 1.6, 2.3), up=-.01, neck=neck, pitch=pitch + 2.5 * sniff, roll=roll, ears=36 * span(t, 2.2, 2.6)), t)
    return replace(dog, jaw=dog.jaw * span(t, 1.5, 2))


def SnifSnif(t):
    return trotting(sniffing, t)


def Sit(t):
    return happy(Dog(sit=1, up=-.01, neck=4, pitch=-10), t)


@prop
def dog():
    model = new_model("dog", .08, False)
    model.parts.append(body())
    model.save()
    rig, path = bind(model, skeleton), os.path.join(MODELS, model.name + ".glb")
    bpy.ops.export_scene.gltf(filepath=path, export_animations=False)
    file, solver = Glb(path), DogSolver(rig)
    for seconds, pose in ((4, Idle), (STRIDE, Trot), (4, Stay), (3, Wait), (5, Out), (1, Free), (5, SnifSnif), (1, Sit)):
        file.add(pose.__name__, seconds, clip(solver, seconds, lambda k: pose(k * seconds)))
    file.save()
