"""What drives and flies, and the barrier that is driven through: `blender -b -P props/vehicles.py -- [NAME ...]`.

Fronts look along -y, and +x is their left. Ours are blue, the raiders' soot and red. A part that turns stands at its pivot.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import PAINTS, Model, run

PAINTS.update({
    "guard-blue": ("#4F86C6", 0.6, 0),
    "raider": ("#E8302C", 0.8, 0),
    "soot": ("#4A4952", 0.8, 0),
    "bone": ("#F4EBD6", 0.9, 0),
    "canopy": ("#6C9CAC", 0.2, 0),
})
SIDES = (-1, 1)


def arch(y, radius=0.54, z=0.5):
    """The cut for a wheel in a side's outline, from its back to its front."""
    return [(y + radius * math.cos(a), z + radius * math.sin(a)) for a in map(math.radians, (0, 48, 76, 104, 132, 180))]


def car(model, paint, trim):
    """A pickup, 5 m long, whose axles are 1.55 m from its middle. The cab is open, so that one sees who drives."""
    body = model.part("Shell")
    body.box((1.3, 4.6, 0.2), (0, 0, 0.46), "rubber", tint=0.7)
    for y in (-1.55, 1.55):
        body.rod((-0.8, y, 0.42), (0.8, y, 0.42), 0.06, "dark-steel")
        body.box((1.2, 1.1, 0.5), (0, y, 0.78), "rubber", tint=0.5)
    # bonnet and face
    body.prism([(-2.42, 0.62), (-2.42, 1.16), (-2.28, 1.27), (-0.92, 1.36), (-0.92, 0.62)], 1.36, paint, bevel=0.03)
    body.prism([(-2.2, 1.27), (-2.15, 1.305), (-1.0, 1.385), (-1.0, 1.3)], 0.5, trim, bevel=0.01)
    body.box((1.0, 0.04, 0.36), (0, -2.43, 0.95), "rubber", tint=0.45)
    for i in range(7):
        body.box((0.05, 0.03, 0.32), ((i - 3) * 0.135, -2.45, 0.95), "steel")
    body.box((1.96, 0.16, 0.2), (0, -2.5, 0.6), "dark-steel", bevel=0.03)
    body.box((1.9, 0.14, 0.16), (0, 2.52, 0.6), "dark-steel", bevel=0.03)
    for x in SIDES:
        body.prism([(-2.4, 0.6), (-2.4, 1.13), (-2.26, 1.23), (-0.88, 1.32), (-0.88, 0.5), *arch(-1.55)], 0.27, paint,
                   at=(x * 0.81, 0, 0), bevel=0.025)
        body.prism([(0.38, 0.5), (0.38, 1.32), (2.45, 1.32), (2.45, 0.62), *arch(1.55)], 0.12, paint, at=(x * 0.885, 0, 0),
                   bevel=0.02)
        for y in (-1.55, 1.55):
            body.prism(arch(y, 0.61) + arch(y, 0.52)[::-1], 0.1, "rubber", at=(x * 0.96, 0, 0))
        body.box((0.02, 1.9, 0.09), (x * 0.95, 1.42, 1.19), trim)
        body.lathe([(0.15, 0), (0.15, 0.05)], "dark-steel", 10, axis="y", at=(x * 0.72, -2.39, 0.98))
        body.disc(0.12, (x * 0.72, -2.446, 0.98), "lamp", corners=10)
        body.box((0.1, 0.03, 0.24), (x * 0.86, 2.46, 1.08), "red", tint=1.2)
        body.box((0.2, 1.15, 0.05), (x * 0.98, -0.27, 0.46), "dark-steel")
        # cab
        body.beam((x * 0.88, -0.9, 1.32), (x * 0.8, -0.58, 2.0), (0.08, 0.08), paint)
        body.beam((x * 0.88, 0.44, 1.32), (x * 0.8, 0.4, 2.0), (0.1, 0.16), paint)
        body.box((0.5, 0.52, 0.26), (x * 0.42, 0, 0.72), "soot", bevel=0.04)
        body.box((0.5, 0.1, 0.66), (x * 0.42, 0.38, 1.14), "soot", bevel=0.04, turn=(-5, 0, 0))
    body.box((1.72, 1.2, 0.08), (0, -0.08, 2.03), trim, bevel=0.035)
    body.box((1.8, 1.4, 0.06), (0, -0.22, 0.55), "rubber")
    body.box((1.7, 0.26, 0.3), (0, -0.8, 1.2), "rubber", bevel=0.04)
    body.box((1.7, 0.07, 0.9), (0, 0.48, 0.98), paint, bevel=0.015)
    body.lathe([(0.16, -0.015), (0.19, -0.015), (0.19, 0.015), (0.16, 0.015)], "rubber", 10, axis="y", hoop=True,
               at=(0.42, -0.5, 1.3), turn=(25, 0, 0))
    body.beam((0.25, -0.5, 1.3), (0.59, -0.5, 1.3), (0.03, 0.04), "rubber")
    # bed
    body.box((1.68, 1.95, 0.08), (0, 1.48, 0.86), "dark-steel")
    body.box((1.68, 0.07, 0.62), (0, 2.43, 1.0), paint, bevel=0.02)
    body.box((0.9, 0.02, 0.14), (0, 2.47, 1.08), trim)

    def door(part, x):
        """From its hinge backwards."""
        part.box((0.08, 1.22, 0.78), (0, 0.63, 0.92), paint, bevel=0.025)
        part.box((0.02, 1.1, 0.09), (x * 0.045, 0.63, 1.19), trim)
        part.box((0.03, 0.16, 0.035), (x * 0.055, 1.05, 1.07), "dark-steel")
        part.box((0.2, 0.04, 0.16), (x * 0.14, 0.1, 1.44), "rubber", bevel=0.012)
        with part.within((x * 0.043, 0.6, 0.86), (0, 0, 90 * x)):
            part.stencil("27" if paint == "guard-blue" else "6", (0, -0.004, 0), 0.3, "bone")
    with body.within((-0.905, -0.87, 0)):
        door(body, -1)
    door(model.part("Door", at=(0.905, -0.87, 0)), 1)
    return body


def pickup(name):
    """Ours, with a load and a bar of lamps."""
    model = Model("vehicles/" + name, reach=0.5, plain=True)
    body = car(model, "guard-blue", "bone")
    body.box((0.7, 0.9, 0.55), (-0.38, 1.1, 1.18), "olive", bevel=0.03)
    body.box((0.6, 0.55, 0.4), (0.4, 1.95, 1.1), "wood", bevel=0.03, turn=(0, 0, 8))
    body.lathe([(0.17, -0.7), (0.19, -0.3), (0.17, 0.2), (0.19, 0.7)], "canvas", 8, axis="x", at=(0, 1.0, 1.6))
    body.beam((-0.7, -0.5, 2.1), (0.7, -0.5, 2.1), (0.05, 0.05), "dark-steel")
    for x in (-0.54, -0.18, 0.18, 0.54):
        body.lathe([(0.06, -0.06), (0.1, 0.05)], "dark-steel", 8, axis="y", at=(x, -0.52, 2.2))
        body.disc(0.08, (x, -0.576, 2.2), "lamp", corners=8)
    body.rod((-0.85, 0.6, 1.3), (-0.85, 0.75, 2.9), 0.012, "dark-steel", 4)
    model.save()


def gun_car(name):
    """Theirs, with plates before the cab and a ram. Its gunner stands on a deck 1.25 m high, 1.35 m behind the middle."""
    model = Model("vehicles/" + name, reach=0.5, plain=True)
    body = car(model, "raider", "soot")
    with body.within((0, -0.77, 1.66), (-25, 0, 0)):
        body.box((1.66, 0.04, 0.72), (0, 0, 0), "soot", bevel=0.012)
        for x in SIDES:
            body.box((0.55, 0.02, 0.09), (x * 0.4, -0.02, 0.1), "rubber", tint=0.2)
    for x in SIDES:
        body.box((0.04, 1.0, 0.42), (x * 0.86, -0.14, 1.54), "soot", turn=(0, -7 * x, 0), bevel=0.01)
        body.box((0.04, 1.8, 0.5), (x * 0.93, 1.5, 1.55), "soot", turn=(0, 8 * x, 0), bevel=0.01)
        body.box((1.0, 0.05, 0.46), (x * 0.48, -2.72, 0.56), "soot", turn=(-18, 0, 17 * x), bevel=0.012)
        for i in range(3):
            body.lathe([(0.08, 0), (0, 0.3)], "bone", 4, axis="y", at=(x * (0.2 + i * 0.3), -2.8 + i * 0.09, 0.58))
        body.beam((x * 0.45, -2.56, 0.7), (x * 0.45, -2.52, 1.28), (0.06, 0.06), "dark-steel")
        body.rod((x * 0.98, 0.58, 0.9), (x * 0.98, 0.58, 2.3), 0.05, "dark-steel")
    body.beam((-0.48, -2.52, 1.28), (0.48, -2.52, 1.28), (0.06, 0.06), "dark-steel")
    body.box((1.6, 1.8, 0.35), (0, 1.45, 1.075), "dark-steel")
    model.save()


def wheel(name):
    """Of both cars: 0.42 m from hub to tread, and the same from either side."""
    model = Model("vehicles/" + name, reach=0.15, ground=False, plain=True)
    part = model.part("Wheel")
    part.lathe([(0.24, -0.14), (0.37, -0.15), (0.4, -0.1), (0.4, 0.1), (0.37, 0.15), (0.24, 0.14)], "rubber", 14, axis="x")
    part.lathe([(0.07, -0.18), (0.1, -0.15), (0.23, -0.15), (0.23, 0.15), (0.1, 0.15), (0.07, 0.18)], "steel", 10, axis="x")
    for i in range(14):
        with part.within(turn=(360 / 14 * i, 0, 0)):
            part.box((0.17, 0.1, 0.05), (0.06 * (-1) ** i, 0, 0.395), "rubber", tint=1.15)
    for i in range(5):
        with part.within(turn=(72 * i, 0, 0)):
            part.box((0.31, 0.07, 0.07), (0, 0, 0.165), "rubber", tint=0.4)
    model.save()


def motorcycle(name):
    """A dirt bike: the saddle 0.86 m high, the grips 1.14 m, its wheels 0.34 m from hub to tread."""
    model = Model("vehicles/" + name, reach=0.25, plain=True)
    frame = model.part("Frame")
    frame.box((0.26, 0.42, 0.3), (0, -0.05, 0.44), "dark-steel", bevel=0.04)
    for z in (0.6, 0.64, 0.68):
        frame.box((0.24, 0.2, 0.02), (0, -0.14, z), "steel")
    frame.loft([((0, -0.44, 0.9), 0.06, 0.07), ((0, -0.3, 0.86), 0.17, 0.14), ((0, -0.08, 0.82), 0.14, 0.11),
                ((0, 0.02, 0.8), 0.08, 0.06)], "raider", u=(1, 0, 0), v=(0, 0, 1))
    frame.box((0.22, 0.62, 0.09), (0, 0.28, 0.82), "rubber", bevel=0.03)
    frame.prism([(0.1, 0.58), (0.05, 0.78), (0.6, 0.8), (1.0, 0.92), (0.62, 0.72)], 0.2, "raider", bevel=0.015)
    frame.prism([(-1.08, 0.76), (-0.85, 0.84), (-0.52, 0.8), (-0.45, 0.66), (-0.56, 0.75), (-0.85, 0.79)], 0.17, "raider")
    frame.box((0.26, 0.06, 0.28), (0, -0.56, 0.98), "bone", turn=(-20, 0, 0), bevel=0.02)
    frame.lathe([(0.07, -0.03), (0.1, 0.06)], "dark-steel", 8, axis="y", at=(0, -0.6, 0.98))
    frame.disc(0.085, (0, -0.666, 0.98), "lamp", corners=8)
    frame.rod((-0.14, -0.2, 0.5), (-0.16, 0.35, 0.62), 0.03, "steel")
    frame.rod((-0.16, 0.35, 0.62), (-0.16, 0.85, 0.74), 0.055, "steel")
    frame.rod((0, -0.46, 0.95), (0, -0.26, 0.34), 0.03, "soot")
    for x in SIDES:
        frame.rod((x * 0.09, -0.72, 0.34), (x * 0.09, -0.44, 1.08), 0.026, "steel")
        frame.beam((x * 0.1, 0.1, 0.4), (x * 0.1, 0.72, 0.34), (0.035, 0.06), "soot")
        frame.rod((x * 0.1, 0.6, 0.36), (x * 0.1, 0.42, 0.76), 0.025, "amber")
        frame.rod((0, -0.44, 1.08), (x * 0.24, -0.4, 1.14), 0.016, "dark-steel")
        frame.rod((x * 0.24, -0.4, 1.14), (x * 0.4, -0.37, 1.14), 0.022, "rubber")
        frame.rod((x * 0.1, 0, 0.3), (x * 0.28, 0, 0.3), 0.016, "dark-steel")
    for label, y in (("Front", -0.72), ("Back", 0.72)):
        part = model.part(label, at=(0, y, 0.34))
        part.lathe([(0.24, -0.04), (0.31, -0.06), (0.34, 0), (0.31, 0.06), (0.24, 0.04)], "rubber", 16, axis="x", hoop=True)
        part.lathe([(0.07, -0.06), (0.07, 0.06)], "steel", 8, axis="x")
        for i in range(3):
            part.box((0.02, 0.5, 0.03), (0, 0, 0), "steel", turn=(60 * i, 0, 0))
    model.save()


ROTOR = 4.2  # metres from hub to tip


def helicopter(name):
    """9 m from nose to fin, round the middle of its cabin; a gun in each door. The tail is a part that can break off."""
    model = Model("vehicles/" + name, reach=0.6, ground=False, plain=True)
    hull, along = model.part("Body"), {"u": (1, 0, 0), "v": (0, 0, 1)}

    def skin(at):
        if -2.3 < at.y < -1.0 and at.z > 0.1:
            return "canopy"
        return "raider" if at.y < -2.3 and at.z > -0.3 or at.y > 0.9 and abs(at.z - 0.2) < 0.3 else "soot"
    hull.loft([((0, -3.1, -0.5), 0.16, 0.1), ((0, -2.35, -0.34), 0.62, 0.42), ((0, -1.7, -0.1), 0.9, 0.76),
               ((0, -1.0, 0), 1.0, 0.92), ((0, 0.9, 0), 1.0, 0.92), ((0, 1.7, 0.2), 0.7, 0.62), ((0, 2.3, 0.36), 0.36, 0.36)],
              skin, sides=12, power=0.7, **along)
    for x in (-0.5, 0, 0.5):  # the canopy's frame
        top = 0.03 - 0.08 * abs(x)
        hull.beam((x * 0.66, -2.36, 0.06 + top), (x, -1.7, 0.64 + top), (0.07, 0.05), "soot")
        hull.beam((x, -1.7, 0.64 + top), (x * 1.1, -1.0, 0.9 + top), (0.07, 0.05), "soot")
    hull.loft([((0, -0.8, 0.95), 0.3, 0.12), ((0, -0.4, 1.08), 0.52, 0.3), ((0, 1.1, 1.02), 0.5, 0.3), ((0, 1.8, 0.8), 0.24, 0.18)],
              "raider", power=0.7, **along)
    hull.rod((0, 0, 1.3), (0, 0, 1.8), 0.09, "dark-steel")
    hull.lathe([(0.12, -0.1), (0.17, 0.1)], "dark-steel", 8, axis="y", at=(0, -2.3, -0.82))
    hull.disc(0.14, (0, -2.406, -0.82), "lamp", corners=8)
    for x in SIDES:
        hull.box((0.04, 1.3, 0.95), (x * 0.975, -0.1, 0), "rubber", tint=0.25)
        hull.box((0.05, 0.6, 0.9), (x * 1.0, 0.85, 0), "raider", bevel=0.015)
        hull.lathe([(0.17, -0.45), (0.15, 0.5), (0.2, 0.55)], "dark-steel", 8, axis="y", at=(x * 0.55, 0.9, 1.0))
        hull.beam((x * 0.9, -0.4, -0.55), (x * 1.5, -0.55, -0.45), (0.4, 0.07), "soot", bevel=0.015)
        for y in (-0.12, 0.12):
            hull.lathe([(0.1, -0.6), (0.13, -0.4), (0.13, 0.45), (0.04, 0.75)], lambda at: "bone" if at.y < -0.9 else "olive", 8,
                       axis="y", at=(x * 1.35 + y * 1.1, -0.45, -0.68))
        hull.rod((x * 1.45, -0.55, -0.45), (x * 1.45, -0.55, -0.2), 0.05, "dark-steel")
        hull.rod((x * 1.1, -1.6, -1.4), (x * 1.1, 1.4, -1.4), 0.055, "dark-steel")
        hull.rod((x * 1.1, -1.6, -1.4), (x * 1.1, -2.0, -1.2), 0.055, "dark-steel")
        for y in (-1.0, 0.8):
            hull.rod((x * 0.65, y, -0.8), (x * 1.1, y, -1.4), 0.045, "dark-steel")

    tail = model.part("Tail", at=(0, 2.3, 0.36))
    tail.loft([((0, y, y * 0.06), r, r) for y, r in ((0, 0.36), (1.6, 0.27), (2.1, 0.24), (3.7, 0.13))],
              lambda at: "bone" if 1.6 < at.y < 2.1 else "soot", **along)
    tail.prism([(3.0, 0.25), (3.75, 1.45), (4.15, 1.5), (3.8, 0.2), (3.9, -0.45), (3.65, -0.42)], 0.09, "raider", bevel=0.02)
    tail.box((1.9, 0.45, 0.06), (0, 2.6, 0.16), "raider", bevel=0.02)

    rotor = model.part("Blades", at=(0, 0, 1.8))
    rotor.lathe([(0.26, -0.07), (0.26, 0.05), (0.08, 0.18)], "dark-steel", 8)
    fan = model.part("TailBlades", at=(0.14, 6.05, 1.3))
    for i in range(4):
        with rotor.within(turn=(0, 0, 90 * i)):
            rotor.box((0.3, ROTOR - 0.6, 0.04), (0, ROTOR / 2 - 0.1, 0), "soot", turn=(0, 8, 0))
            rotor.box((0.3, 0.4, 0.04), (0, ROTOR - 0.2, 0), "amber", turn=(0, 8, 0))
    for i in range(2):
        fan.box((0.03, 1.6, 0.14), (0, 0, 0), "soot", turn=(90 * i, 0, 0))
    model.save()


def door_gun(name):
    """Round its pivot; the muzzle is 1.1 m ahead."""
    model = Model("vehicles/" + name, reach=0.15, ground=False, plain=True)
    part = model.part("Gun")
    part.box((0.2, 0.6, 0.22), (0, 0, 0), "gunmetal", bevel=0.025)
    part.box((0.3, 0.22, 0.26), (0, 0.05, -0.2), "olive", bevel=0.02)
    part.lathe([(0.075, 0.3), (0.075, 0.7), (0.04, 0.72), (0.04, 1.0), (0.065, 1.02), (0.065, 1.1)], "gunmetal", 8, axis="y")
    model.save()


def blur(name):
    """A flat cone of radius 1, seen from both sides, for the picture of a turning rotor."""
    model = Model("vehicles/" + name, reach=0, ground=False, plain=True)
    rim = [(math.cos(a), math.sin(a), 0.06) for a in (2 * math.pi * i / 24 for i in range(24))]
    part = model.part("Blur")
    for way in SIDES:
        part.solid([(0, 0, 0), *rim], [(0, 1 + i, 1 + (i + 1) % 24)[::way] for i in range(24)], "plain", bare=True, tint=1.25)
    model.save()


def beam(name):
    """The cone of a lamp's light, 1 m long and 1 m wide at its end."""
    model = Model("vehicles/" + name, reach=0, ground=False, plain=True)
    model.part("Beam").lathe([(0.03, 0), (0.5, 1)], "plain", 16, axis="y")
    model.save()


def boom(name):
    """A crossing's barrier: the post stands at the origin, and its boom of three pieces reaches 5.4 m along -x."""
    model = Model("vehicles/" + name, reach=0.4, plain=True)
    post = model.part("Post")
    post.box((0.7, 0.7, 0.2), (0, 0, 0.1), "concrete", bevel=0.03)
    post.box((0.4, 0.4, 1.1), (0, 0, 0.75), "bone", bevel=0.04)
    post.box((0.5, 0.2, 0.36), (0.6, -0.28, 1.05), "soot", bevel=0.03)
    post.box((1.3, 0.09, 0.18), (-0.25, -0.28, 1.05), "bone")
    post.rod((0, 0, 1.3), (0, 0, 3.7), 0.05, "steel")
    for lean in (-32, 32):
        post.box((1.4, 0.03, 0.2), (0, -0.08 - lean / 2000, 3.25), "bone", turn=(0, lean, 0), tint=1.2)
        for x in SIDES:
            with post.within((0, -0.08 - lean / 2000, 3.25), (0, lean, 0)):
                post.box((0.24, 0.04, 0.204), (x * 0.585, 0, 0), "red")
    post.box((1.0, 0.08, 0.44), (0, -0.08, 2.35), "rubber", bevel=0.03, tint=0.5)
    for x in SIDES:
        post.disc(0.13, (x * 0.27, -0.126, 2.35), "rust", corners=10)
        post.box((0.3, 0.2, 0.02), (x * 0.27, -0.2, 2.52), "rubber", tint=0.5)
    post.box((0.1, 0.16, 0.96), (-5.3, -0.28, 0.48), "bone", bevel=0.015)
    for i in range(3):
        piece = model.part(f"Piece{i + 1}", at=(-1.65 - 1.5 * i, -0.28, 1.05))
        for k in range(3):
            piece.box((0.5, 0.08, 0.16), ((1 - k) * 0.5, 0, 0), "bone" if (i + k) % 2 else "red", tint=1.2)
    model.save()


run({"pickup": pickup, "gun-car": gun_car, "wheel": wheel, "motorcycle": motorcycle, "helicopter": helicopter,
     "door-gun": door_gun, "blur": blur, "beam": beam, "boom": boom})
