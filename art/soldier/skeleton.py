"""The soldier's joints and bones, as he stands with his arms out.

Blender's axes: x to his left, -y ahead, z up; metres. A bone turns about its head and points along its own +Y;
`up` is where its own +Z looks. Sockets carry no skin: what is hung on one with no turn of its own lies along the
socket's +Z (a weapon's muzzle) with its top along +Y.
"""
from math import radians

import bpy
from mathutils import Matrix, Quaternion, Vector

X, Y, Z = Vector((1, 0, 0)), Vector((0, 1, 0)), Vector((0, 0, 1))
AHEAD, BACK = -Y, Y
SIDES = (("L", 1), ("R", -1))


def frame(first, second):
    """A turn whose x lies along `first` and whose y is as near to `second` as it can be."""
    x = Vector(first).normalized()
    z = x.cross(Vector(second)).normalized()
    return Matrix((x, z.cross(x), z)).transposed()


def turn(yaw=0.0, pitch=0.0, roll=0.0):
    """Degrees: yaw to his left, pitch forward and down, roll (first) onto his left."""
    return Quaternion(Z, radians(yaw)) @ Quaternion(X, radians(pitch)) @ Quaternion(Y, radians(roll))


# Where fingers and palm of the right hand look on a pistol grip, in the weapon's axes (muzzle -y, top z).
GRIP_FINGERS, GRIP_PALM = Vector((0.10, -1, -0.16)), Vector((1, 0.12, 0))
PALM = Vector((0.072, 0.004, -0.034))  # from the left wrist, arm out, to the middle of what the hand holds

# How the chest is turned behind an aimed rifle, and the middle of the rifle's butt from the chest's joint.
AIM_CHEST = turn(pitch=13) @ turn(yaw=-30)
AIM_BUTT = Vector((-.103, -.088, .208))


def hand_turn(fingers, palm, side):
    """The turn that takes a hand from the stretched arm to these two directions."""
    rest = frame(X * side, -Z)
    return (frame(fingers, palm) @ rest.transposed()).to_quaternion()


def palm_offset(side):
    return Vector((PALM.x * side, PALM.y, PALM.z))


def turn_weapon(muzzle, top):
    """The turn that takes a weapon from its own axes (muzzle -y, top z) to these directions."""
    return (frame(muzzle, top) @ frame(AHEAD, Z).transposed()).to_quaternion()


# Where a rifle hangs on the back, from the chest's joint, and a pistol at the hip, from the hips'.
CHEST, HIPS = Vector((0, 0, 1.28)), Vector((0, 0, .98))
SLUNG = Vector((-.13, .335, .19)), turn_weapon(muzzle=(.42, .05, -1), top=(-1, 0, -.42))
HOLSTER = Vector((-.215, .035, -.025)), turn_weapon(muzzle=(0, -.10, -1), top=(0, -1, .10))


def bones():
    """Name, parent, head, tail, up."""
    rows = [("hips", None, (0, 0, .98), (0, 0, 1.11), AHEAD), ("waist", "hips", (0, 0, 1.05), (0, 0, 1.11), AHEAD),
            ("spine", "waist", (0, 0, 1.11), (0, 0, 1.28), AHEAD),
            ("chest", "spine", (0, 0, 1.28), (0, 0, 1.50), AHEAD), ("neck", "chest", (0, 0, 1.50), (0, 0, 1.59), AHEAD),
            ("head", "neck", (0, 0, 1.59), (0, 0, 1.84), AHEAD)]
    for s, x in SIDES:
        at = lambda px, py, pz: Vector((px * x, py, pz))
        wrist = at(.750, 0, 1.45)
        rows += [
            ("clavicle" + s, "chest", at(.035, 0, 1.45), at(.200, 0, 1.45), Z),
            ("arm" + s, "clavicle" + s, at(.200, 0, 1.45), at(.482, 0, 1.45), Z),
            ("forearm" + s, "arm" + s, at(.482, 0, 1.45), wrist, Z),
            ("hand" + s, "forearm" + s, wrist, at(.840, 0, 1.45), Z),
            ("thumb1" + s, "hand" + s, at(.782, -.038, 1.442), at(.818, -.066, 1.436), Z),
            ("thumb2" + s, "thumb1" + s, at(.818, -.066, 1.436), at(.858, -.088, 1.432), Z),
            ("index1" + s, "hand" + s, at(.838, -.033, 1.45), at(.888, -.035, 1.45), Z),
            ("index2" + s, "index1" + s, at(.888, -.035, 1.45), at(.944, -.035, 1.45), Z),
            ("grip1" + s, "hand" + s, at(.836, .014, 1.45), at(.886, .016, 1.45), Z),
            ("grip2" + s, "grip1" + s, at(.886, .016, 1.45), at(.940, .016, 1.45), Z),
            ("thigh" + s, "hips", at(.100, 0, .945), at(.105, 0, .520), AHEAD),
            ("shin" + s, "thigh" + s, at(.105, 0, .520), at(.110, .025, .100), AHEAD),
            ("foot" + s, "shin" + s, at(.110, .025, .100), at(.110, -.125, .100), Z),
            ("toe" + s, "foot" + s, at(.112, -.115, .030), at(.112, -.205, .030), Z)]
        # What a hand holds: the weapon's axes as they lie when the arm is stretched out.
        fingers, palm = (Vector((-x * way.x, way.y, way.z)) for way in (GRIP_FINGERS, GRIP_PALM))
        rows.append(socket("weapon" + s, "hand" + s, wrist + palm_offset(x), hand_turn(fingers, palm, x).inverted()))
    back = AIM_CHEST.inverted()
    rows += [socket("aim", "chest", CHEST + back @ AIM_BUTT, back), socket("back", "chest", CHEST + SLUNG[0], SLUNG[1]),
             socket("hip", "hips", HIPS + HOLSTER[0], HOLSTER[1])]
    return rows


def socket(name, parent, at, rotation):
    at = Vector(at)
    return name, parent, at, at + rotation @ Z * .06, rotation @ AHEAD


SOCKETS = ("weaponL", "weaponR", "back", "hip", "aim")


def build(scene):
    """The armature, ready to pose."""
    data = bpy.data.armatures.new("Soldier")
    rig = bpy.data.objects.new("Soldier", data)
    scene.collection.objects.link(rig)
    bpy.context.view_layer.objects.active = rig
    bpy.ops.object.mode_set(mode="EDIT")
    for name, parent, head, tail, up in bones():
        bone = data.edit_bones.new(name)
        bone.head, bone.tail = head, tail
        bone.align_roll(up)
        bone.use_deform = name not in SOCKETS
        if parent:
            bone.parent = data.edit_bones[parent]
    bpy.ops.object.mode_set(mode="OBJECT")
    return rig
