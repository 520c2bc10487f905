"""From what an animator thinks in (where the hips, the chest, the rifle and the feet are) to a turn for every bone.

Turns are measured from the stretched-out rest pose in the soldier's own axes: no turn at all is the rest pose.
"""
import math
from dataclasses import dataclass, replace

from mathutils import Quaternion, Vector

from skeleton import (AHEAD, AIM_BUTT, AIM_CHEST, BACK, GRIP_FINGERS, GRIP_PALM, SIDES, X, Y, Z, frame, hand_turn,
                      palm_offset, turn)

NONE = Quaternion()
UPRIGHT = turn(pitch=90)  # from the axes of the model's file to Blender's

# Fingers, degrees of bend: thumb across the palm, thumb's tip, index and its tip, the other three and theirs.
OPEN, RELAXED, FIST = (0, 5, 4, 6, 6, 8), (20, 15, 22, 28, 32, 38), (55, 50, 85, 95, 88, 95)
ON_GRIP, TRIGGER = (48, 20, 18, 12, 66, 88), (48, 20, 34, 42, 66, 88)
ON_GUARD = (18, 12, 52, 48, 56, 50)


@dataclass
class Held:
    """A place and a turn that ride on the body, the hips, the chest, the head or the weapon."""
    space: str
    at: Vector
    turn: Quaternion

    def __post_init__(self):
        self.at = Vector(self.at)


@dataclass
class Between:
    """On the way from one Held to another."""
    first: object
    second: object
    part: float


@dataclass
class Foot:
    """The ball of the foot over the ground. `pitch` > 0 lifts the heel, < 0 the toes; `curl` 1 keeps the toes flat."""
    x: float
    y: float
    yaw: float = 0.0
    pitch: float = 0.0
    lift: float = 0.0
    curl: float = 1.0


@dataclass
class Pose:
    hips: Vector
    hips_turn: Quaternion = NONE
    chest: Quaternion = NONE          # in the soldier's axes, not the hips'
    head: Quaternion = NONE           # likewise
    weapon: object = None             # right hand's grip
    left: object = None               # left palm
    # Pairs: left, right.
    feet: tuple = None
    elbows: tuple = (.45, .25, -1), (-.75, .30, -1)  # the way they point, riding on the chest
    knees: tuple = 0, 0               # degrees outward, or the way they point
    fingers: tuple = ON_GUARD, ON_GRIP
    shrug: float = 0.0                # shoulders up, metres
    aim: Quaternion = None            # where the aim socket looks when it does not ride on the chest

    def __post_init__(self):
        self.hips = Vector(self.hips)

    def but(self, **changes):
        return replace(self, **changes)


def mix(a, b, k):
    """What lies between two values of one kind."""
    if a is None or b is None:
        return a if k < .5 else b
    if isinstance(a, (int, float)):
        return a + (b - a) * k
    if isinstance(a, Vector):
        return a.lerp(b, k)
    if isinstance(a, Quaternion):
        return a.slerp(b, k)
    if isinstance(a, tuple):
        return tuple(mix(x, y, k) for x, y in zip(a, b))
    if isinstance(a, Foot):
        far = math.hypot(a.x - b.x, a.y - b.y) + abs(a.yaw - b.yaw) / 300
        step = Foot(*(mix(getattr(a, n), getattr(b, n), k) for n in ("x", "y", "yaw", "pitch", "lift", "curl")))
        step.lift += math.sin(math.pi * k) * min(.09, far * .35)
        return step
    if a is b or k <= 0:
        return a
    return b if k >= 1 else Between(a, b, k)


def ease(k):
    k = min(1, max(0, k))
    return k * k * (3 - 2 * k)


# When each part sets out and arrives on the way from one pose to the next: hips and eyes lead, hands follow.
WINDOWS = {"hips": (0, .88), "hips_turn": (0, .90), "knees": (0, .92), "head": (0, .80), "chest": (.06, 1),
           "weapon": (.10, 1), "left": (.10, 1)}


def between(a, b, k):
    """The pose at `k` (0..1) of the way from `a` to `b`. One foot steps after the other, the one on the way first."""
    def at(start, end):
        return ease((k - start) / (end - start))
    pose = Pose(**{name: mix(getattr(a, name), getattr(b, name), at(*WINDOWS.get(name, (0, 1))))
                   for name in Pose.__dataclass_fields__})
    first, then = at(0, .62), at(.38, .96)
    leads = (first, then) if b.hips.x > a.hips.x else (then, first)
    pose.feet = tuple(mix(*foot) for foot in zip(a.feet, b.feet, leads))
    return pose


def through(k, *stops):
    """The pose at `k` on a way through (moment, pose) stops."""
    for (start, a), (end, b) in zip(stops, stops[1:]):
        if k <= end:
            return between(a, b, (k - start) / (end - start))
    return stops[-1][1]


def past(a, by, b, k):
    """The pose at `k` on a bow from `a` to `b`, drawn toward `by`: for a hand that must go round the shoulder.

    Straight through the shoulder, the elbow would turn over within a frame.
    """
    def blend(one, other):
        return Pose(**{name: mix(getattr(one, name), getattr(other, name), k) for name in Pose.__dataclass_fields__})
    k = ease(k)
    return blend(blend(a, by), blend(by, b))


class Solver:
    """Knows the rest pose; turns a Pose into each bone's own rotation."""

    def __init__(self, rig):
        self.rest = {bone.name: bone.matrix_local.copy() for bone in rig.data.bones}
        self.parent = {bone.name: bone.parent.name if bone.parent else None for bone in rig.data.bones}
        self.short = 0.0  # metres by which the worst hand or foot missed its place

    def joint(self, name):
        return self.rest[name].translation

    def solve(self, pose):
        """Fills `turns` (from rest, in the soldier's axes) and `places` of every bone."""
        self.turns, self.places = {}, {}
        put = self._put
        self.turns["hips"], self.places["hips"] = pose.hips_turn, pose.hips
        put("waist", pose.hips_turn)
        put("spine", pose.hips_turn.slerp(pose.chest, .5))
        put("chest", pose.chest)
        put("neck", pose.chest.slerp(pose.head, .5))
        put("head", pose.head)
        put("aim", pose.chest if pose.aim is None else pose.aim)
        put("back", pose.chest)
        put("hip", pose.hips_turn)
        at, rotation = self._held(pose.weapon)
        self.weapon = (at, rotation)
        hands = self._held(pose.left), (at, rotation @ hand_turn(GRIP_FINGERS, GRIP_PALM, -1))
        for (s, x), hand, elbow, fingers, foot, knee in zip(SIDES, hands, pose.elbows, pose.fingers, pose.feet,
                                                            pose.knees):
            self._arm(s, x, *hand, pose.chest, Vector(elbow), fingers, pose.shrug)
            self._leg(s, x, foot, knee)

    def _put(self, name, rotation):
        parent = self.parent[name]
        self.turns[name] = rotation
        self.places[name] = self.places[parent] + self.turns[parent] @ (self.joint(name) - self.joint(parent))

    def _held(self, held):
        if isinstance(held, Between):
            (a, p), (b, q) = self._held(held.first), self._held(held.second)
            return a.lerp(b, held.part), p.slerp(q, held.part)
        if held.space == "body":
            return held.at, held.turn
        at, rotation = self.weapon if held.space == "weapon" else (self.places[held.space], self.turns[held.space])
        return at + rotation @ held.at, rotation @ held.turn

    def _two(self, first, second, end, pole, flex):
        """Turns two bones in a row so that the second ends at `end`, their joint toward `pole`."""
        root = self.places[first]
        a = (self.joint(second) - self.joint(first)).length
        tip = self.joint({"arm": "hand", "thi": "foot"}[first[:3]] + first[-1])
        b = (tip - self.joint(second)).length
        line = end - root
        self.short = max(self.short, line.length - (a + b))
        far = min(line.length, (a + b) * .9985)
        line.normalize()
        aside = (pole - line * pole.dot(line)).normalized()
        along = (a * a + far * far - b * b) / (2 * far)
        knee = root + line * along + aside * math.sqrt(max(0, a * a - along * along))
        hinge = aside.cross(line)
        for name, way, rest in ((first, knee - root, self.joint(second) - self.joint(first)),
                                (second, root + line * far - knee, tip - self.joint(second))):
            side = rest.cross(flex)
            self._put(name, (frame(way, hinge) @ frame(rest, side).transposed()).to_quaternion())

    def _arm(self, s, x, palm, hand, chest, elbow, fingers, shrug):
        wrist = palm - hand @ palm_offset(x)
        clavicle, rest = "clavicle" + s, Vector((x, 0, 0))
        self._put(clavicle, chest)
        shoulder = self.places[clavicle] + chest @ (self.joint("arm" + s) - self.joint(clavicle))
        reach = chest.inverted() @ (wrist - shoulder)
        stretch = ease((reach.length / .55 - .55) / .45)
        reach.normalize()
        way = rest + reach * .42 * stretch + Z * (.30 * max(0, reach.z) + shrug / .165)
        self._put(clavicle, chest @ rest.rotation_difference(way))
        self._put("arm" + s, chest)
        self._two("arm" + s, "forearm" + s, wrist, chest @ elbow, AHEAD)
        # Half of the wrist's twist belongs to the forearm.
        fore = self.turns["forearm" + s]
        off = fore.inverted() @ hand
        twist = Quaternion((off.w, off.x, 0, 0))
        if twist.magnitude > 1e-4:
            twist.normalize()
            if twist.w < 0:
                twist.negate()
            self.turns["forearm" + s] = fore @ NONE.slerp(twist, .5)
        self._put("hand" + s, hand)
        self._put("weapon" + s, hand)
        thumb, thumb_tip, index, index_tip, grip, grip_tip = fingers
        for name, bends in (("index", (index, index_tip)), ("grip", (grip, grip_tip))):
            bend = 0
            for i, angle in enumerate(bends, 1):
                bend += angle
                self._put(f"{name}{i}{s}", hand @ Quaternion(Y * x, math.radians(bend)))
        across = hand @ Quaternion(X, math.radians(thumb))
        self._put("thumb1" + s, across)
        self._put("thumb2" + s, across @ Quaternion(Vector((.3 * x, .9, 0)).normalized() * x, math.radians(thumb_tip)))

    def _leg(self, s, x, foot, knee):
        ankle, ball = self.joint("foot" + s), self.joint("toe" + s)
        flat, tipped = turn(yaw=foot.yaw), turn(yaw=foot.yaw, pitch=foot.pitch)
        on = Vector((foot.x, foot.y, ball.z + foot.lift))
        if foot.pitch < 0:  # on the heel
            heel = Vector((ball.x, .085, 0))
            on += flat @ (heel - ball) - tipped @ (heel - ball)
        self._put("thigh" + s, self.turns["hips"])
        way = Vector(knee) if isinstance(knee, tuple) else \
            turn(yaw=knee * x) @ (tipped @ AHEAD + self.turns["hips"] @ AHEAD * 1.2 + Z * .15)
        self._two("thigh" + s, "shin" + s, on + tipped @ (ankle - ball), way, BACK)
        self._put("foot" + s, tipped)
        self._put("toe" + s, tipped.slerp(flat, foot.curl if foot.pitch > 0 else 0))

    def local(self, name):
        """The bone's rotation from its parent's, as the model's file keeps it; the hips' from that file's upright y."""
        parent = self.parent[name]
        base = self.turns[parent] @ self.rest[parent].to_quaternion() if parent else UPRIGHT
        return base.inverted() @ self.turns[name] @ self.rest[name].to_quaternion()

    def hips(self):
        """Where the hips are, likewise."""
        return UPRIGHT.inverted() @ self.places["hips"]


BUTT = Vector((0, .305, .047))  # middle of the rifle's butt from its grip, in the weapon's axes


def aimed():
    """The rifle in the shoulder, riding on the chest: the same in every pose that shoots."""
    back = AIM_CHEST.inverted()
    return Held("chest", back @ (AIM_BUTT - BUTT), back)


def guard(along=.30, above=.062):
    """The left palm under the handguard."""
    return hand("L", "weapon", (.006, -along, above), (-.42, -.80, -.34), (-.62, 0, .78))


def hand(side, space, at, fingers, palm):
    """An empty hand: where its palm is, where the fingers point and where the palm looks."""
    fingers, palm, x = Vector(fingers), Vector(palm), 1 if side == "L" else -1
    rotation = hand_turn(fingers, palm, x)
    if side == "R":  # the right hand follows what it holds
        rotation = rotation @ hand_turn(GRIP_FINGERS, GRIP_PALM, x).inverted()
    return Held(space, at, rotation)


def carried(chest, at, yaw=0.0, pitch=0.0, roll=0.0):
    """The weapon's grip at `at` from the chest's joint, its muzzle turned from straight ahead, riding on the chest."""
    back = chest.inverted()
    return Held("chest", back @ Vector(at), back @ turn(yaw, pitch, roll))
