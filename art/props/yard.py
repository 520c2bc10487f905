"""What the training yard is built of: `blender -b -P props/yard.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector, noise

WALL = 2.8  # height of the yard's wall


def wall_panel(part, length):
    """Plastered brick along x, the faded teal of an old camp up to the hip; bricks show where the plaster fell off."""
    part.box((length, 0.24, WALL - 0.12), (0, 0, (WALL - 0.12) / 2), "concrete", rim=0.3)
    part.box((length, 0.34, 0.12), (0, 0, WALL - 0.06), "concrete", bevel=0.02)
    part.box((length, 0.30, 0.22), (0, 0, 0.11), "concrete", bevel=0.02, tint=0.85)
    part.box((0.36, 0.40, WALL + 0.05), (0.18 - length / 2, 0, (WALL + 0.05) / 2), "concrete", bevel=0.025, rim=0.3)
    for side in (-1, 1):
        with part.within(turn=(0, 0, 90 + 90 * side)):
            steps = 8
            top = [(length * (i / steps - 0.5), 0.98 + part.random.uniform(-0.05, 0.05)) for i in range(steps + 1)]
            for (a, high), (b, higher) in zip(top, top[1:]):
                points = [(a, -0.124, 0.22), (b, -0.124, 0.22), (b, -0.124, higher), (a, -0.124, high)]
                part.solid(points, [(0, 1, 2, 3)], "teal", bare=True, tint=part.random.uniform(0.95, 1.1))


def bricks(part, x, z, widths):
    """Where the plaster fell off the front: one row of bricks under the other from (x, z), each so many bricks wide."""
    for row, count in enumerate(widths):
        for i in range(count):
            at = (x + (i + (0.5, 0.95)[row % 2]) * 0.235 + part.random.uniform(-0.004, 0.004), -0.123, z - row * 0.088)
            part.box((0.22, 0.02, 0.075), at, "rust", tint=part.random.uniform(0.72, 1.02))


def wall(name):
    """A piece of the yard's wall, 4 m long, with its pillar at the left end."""
    model = Model(name, reach=0.8, plain=True)
    wall_panel(model.part("Wall"), 4.0)
    model.save()


def wall_worn(name):
    """The same piece after a shell hit it: bricks on both sides, to stand among the whole ones."""
    model = Model(name, reach=0.8, plain=True)
    part = model.part("Wall")
    wall_panel(part, 4.0)
    bricks(part, -1.66, 2.58, (7, 6, 6, 4, 3, 3, 1, 1))
    bricks(part, 0.9, 1.62, (1, 2, 4, 4, 3, 1))
    with part.within(turn=(0, 0, 180)):
        bricks(part, -1.98, 2.58, (5, 6, 4, 4, 2, 1))
        bricks(part, 0.3, 1.2, (2, 3, 3, 4, 2))
    model.save()


def doorway(name):
    """A piece of the yard's wall, 4 m long, with a door of 1.2 x 2.2 m in its middle. "Door" has its origin at its foot."""
    model = Model(name, reach=0.8, plain=True)
    part, door = model.part("Wall"), model.part("Door")
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            with part.within((-1.35, 0, 0)):
                wall_panel(part, 1.3)
            part.box((0.11, 0.32, 2.2), (-0.655, 0, 1.1), "wood-grey", bevel=0.012)
    part.box((1.6, 0.34, 0.16), (0, 0, 2.28), "wood-grey", bevel=0.015)
    part.box((1.4, 0.24, WALL - 2.48), (0, 0, (WALL + 2.24) / 2), "concrete")
    part.box((1.4, 0.34, 0.12), (0, 0, WALL - 0.06), "concrete", bevel=0.02)
    bricks(part, 0.78, 1.9, (2, 3, 2, 1))
    for i in range(6):
        door.box((0.19, 0.04, 2.16), (i * 0.198 - 0.495, 0, 1.1), "wood", tint=door.random.uniform(0.88, 1.15))
    for z in (0.4, 1.8):
        door.box((1.14, 0.07, 0.15), (0, 0, z), "wood-grey")
        door.box((0.42, 0.085, 0.06), (-0.38, 0, z), "rust")
    door.beam((-0.48, 0, 0.5), (0.48, 0, 1.7), (0.066, 0.13), "wood-grey")
    door.box((0.13, 0.08, 0.22), (0.48, 0, 1.08), "rust", bevel=0.01)
    model.save()


def fence(name):
    """Posts and rails, 4 m long and 1.2 m high."""
    model = Model(name, reach=0.4)
    part = model.part("Fence")
    for x in (-1.9, 0, 1.9):
        part.box((0.11, 0.11, 1.25), (x, 0, 0.62), "wood-grey", bevel=0.015, turn=(part.random.uniform(-2, 2), 0, 0))
    for z, sag in ((0.42, 0.02), (0.78, -0.03), (1.08, 0.015)):
        for left, right in ((-2, 0.05), (-0.05, 2)):
            part.beam((left, -0.075, z + sag * left), (right, -0.075, z - sag * right), (0.03, 0.12), "wood-grey",
                      tint=part.random.uniform(0.85, 1.1), bevel=0.006)
    model.save()


def container(name):
    """A shipping container, 6 m: its doors look along -y, its length lies along y."""
    model = Model(name, reach=0.9, plain=True)
    part = model.part("Container")
    width, length, height, post = 2.44, 6.06, 2.59, 0.16
    part.box((width - 0.16, length - 0.16, 0.06), (0, 0, height - 0.07), "rust", rim=0.4)
    part.box((width - 0.1, length - 0.1, 0.1), (0, 0, 0.17), "dark-steel")
    wave, deep, count = (length - 2 * post) / 18, 0.045, 18
    for side in (-1, 1):
        with part.within(turn=(0, 0, 90 * side)):
            for z, tall in ((0.42, 0.52), (1.52, 1.68), (2.42, 0.12)):
                line = []
                for i in range(count):
                    x = -length / 2 + post + i * wave
                    line += [(x, 0), (x + wave * 0.3, 0), (x + wave * 0.5, deep), (x + wave * 0.8, deep)]
                line.append((length / 2 - post, 0))
                rows = [[(x, -width / 2 + 0.03 + y, level) for x, y in line] for level in (z - tall / 2, z + tall / 2)]
                points = rows[0] + rows[1]
                faces = [(i, i + 1, len(line) + i + 1, len(line) + i) for i in range(len(line) - 1)]
                part.solid(points, faces, "rust", bare=True, tint=(0.98, 1, 1))
            for z, tall in ((0.1, 0.16), (height - 0.06, 0.12)):
                part.box((length - 0.2, 0.09, tall), (0, -width / 2 + 0.045, z), "rust", bevel=0.012)
            part.stencil("27-4", (1.5, -width / 2 + 0.022, 1.75), 0.55)
        for end in (-1, 1):
            part.box((post, post, height), (side * (width - post) / 2, end * (length - post) / 2, height / 2), "rust",
                     bevel=0.015,
                     rim=0.35)
    for end in (-1, 1):
        with part.within(turn=(0, 0, 90 + 90 * end)):
            for z, tall in ((0.1, 0.2), (height - 0.08, 0.16)):
                part.box((width - 0.2, 0.1, tall), (0, -length / 2 + 0.055, z), "rust", bevel=0.012)
            for x in (-0.54, 0.54):
                part.box((1.06, 0.05, height - 0.36), (x, -length / 2 + 0.07, height / 2), "rust", bevel=0.012, rim=0.25,
                         tint=0.95)
                if end > 0:
                    continue
                for bar in (-0.26, 0.26):
                    part.rod((x + bar, -length / 2 + 0.025, 0.2), (x + bar, -length / 2 + 0.025, height - 0.16), 0.017,
                             "steel", 5)
                    part.box((0.2, 0.03, 0.035), (x + bar * 0.7, -length / 2 + 0.02, 1.15), "steel")
    model.save()


def tower(name):
    """A watch tower of timber, 4 m up to its floor, under a tin roof."""
    model = Model(name, reach=0.8, plain=True)
    part = model.part("Tower")
    floor, top = 3.9, 6.1
    corners = [(x, y) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    for x, y in corners:
        part.beam((x * 1.45, y * 1.45, -0.1), (x * 1.12, y * 1.12, floor), (0.17, 0.17), "wood-grey", bevel=0.015)
        part.beam((x * 1.12, y * 1.12, floor), (x * 1.12, y * 1.12, top), (0.12, 0.12), "wood-grey", bevel=0.01)
    for (ax, ay), (bx, by) in zip(corners, corners[1:] + corners[:1]):
        for low, high in ((0.35, 2.0), (2.1, 3.7)):
            near, far = (1.45 - z * 0.085 + 0.06 for z in (low, high))
            part.beam((ax * near, ay * near, low), (bx * far, by * far, high), (0.05, 0.11), "wood")
            part.beam((bx * near, by * near, low), (ax * far, ay * far, high), (0.05, 0.11), "wood", tint=0.85)
        part.beam((ax * 1.34, ay * 1.34, 2.05), (bx * 1.34, by * 1.34, 2.05), (0.08, 0.12), "wood-grey")
        part.beam((ax * 1.25, ay * 1.25, floor - 0.12), (bx * 1.25, by * 1.25, floor - 0.12), (0.09, 0.18), "wood-grey",
                  bevel=0.01)
    part.planks((2.7, 0.05, 2.7), 8, "wood", (0, 0, floor), (90, 0, 0), uneven=0.03)
    for turn in (0, 90, 180, 270):
        with part.within(turn=(0, 0, turn)):
            part.planks((0.85, 0.035, 2.4), 4, "teal" if turn % 180 == 0 else "wood", (0, -1.2, floor + 0.5), (0, 90, 0),
                        uneven=0.03)
            part.box((2.5, 0.09, 0.07), (0, -1.2, floor + 0.98), "wood-grey", bevel=0.01)
    for side in (-1, 1):  # the roof: tin on two slopes
        ridge, eaves = top + 0.55, top - 0.05
        line = [(-1.65 + i * 0.3, 0.03 * (i % 2)) for i in range(12)]
        slope = ((0, ridge), (0.85, (ridge + eaves) / 2), (1.7, eaves))
        rows = [[(x, side * y, z + lift) for x, lift in line] for y, z in slope]
        part.sheet(rows if side < 0 else [row[::-1] for row in rows], "rust", 0.02,
                   tint=0.95 if side < 0 else 1.05)
        part.prism([(-1.15, top - 0.02), (1.15, top - 0.02), (0, top + 0.44)], 0.05, "wood", axis="x", at=(side * 1.1, 0, 0))
    with part.within((1.62, 0, 0), (0, -7, 0)):  # the ladder
        for y in (-0.24, 0.24):
            part.box((0.06, 0.05, floor + 0.5), (0, y, floor / 2 + 0.2), "wood-grey")
        for i in range(11):
            part.box((0.045, 0.5, 0.045), (0.01, 0, 0.35 + i * 0.35), "wood", tint=0.9)
    model.save()


def camouflage(centre):
    """Large soft patches of three colours."""
    place_ = Vector((centre.x * 0.9 + 3, centre.y * 0.9, centre.z * 1.3))
    value = noise.noise(place_)
    return "olive" if value > 0.12 else "khaki" if value < -0.22 else "canvas"


def tent(name):
    """A camouflaged tent, 4 m wide and 5 m long; it opens along -y."""
    model = Model(name, reach=1.0, plain=True)
    part = model.part("Tent")
    half, long, ridge, wall = 2.0, 5.0, 2.5, 0.95
    section = [(-half - 0.12, 0.0), (-half, wall), (-half * 0.62, 1.46), (-half * 0.3, 1.98), (0, ridge)]
    section += [(-x, z) for x, z in section[-2::-1]]
    steps = 8
    rows = []
    for i in range(steps + 1):
        y = long * (i / steps - 0.5)
        sag = 0.10 * math.sin(math.pi * (i / steps * 2 % 1))  # the cloth hangs between its poles
        rows.append([(x * (1 - sag * 0.25 * (z > 0.1)), y, z - sag * 0.8 * (abs(x) < half * 0.9)) for x, z in section])
    part.sheet(rows[::-1], camouflage, 0.02)
    back = [(x * 0.985, long / 2 - 0.06, z) for x, z in section]
    part.solid([*back, *[(x, y - 0.03, z) for x, y, z in back]],
               [tuple(range(9))[::-1], tuple(range(9, 18))], "canvas", bare=True)
    for side in (-1, 1):  # the door's two flaps, tied back
        flap = [[(side * 0.95, -long / 2 + 0.03, 0.02), (side * 1.45, -long / 2 - 0.04, 0.02),
                 (side * 2.05, -long / 2 + 0.05, 0.02)],
                [(side * 1.15, -long / 2 + 0.0, 0.85), (side * 1.5, -long / 2 - 0.05, 0.85),
                 (side * 1.96, -long / 2 + 0.03, 0.95)],
                [(side * 0.03, -long / 2 + 0.02, ridge - 0.06), (side * 0.4, -long / 2 + 0.02, 2.08),
                 (side * 0.95, -long / 2 + 0.02, 1.7)]]
        part.sheet(flap if side < 0 else [row[::-1] for row in flap], "canvas", 0.02)
        for y in (-long / 2, 0, long / 2):
            part.rod((side * half * 0.99, y, wall), (side * (half + 1.0), y * 1.06, 0.02), 0.012, "khaki", 4)
            part.rod((side * (half + 0.98), y * 1.06, -0.05), (side * (half + 1.04), y * 1.06, 0.16), 0.02, "wood", 5)
    for y in (-long / 2 + 0.12, long / 2 - 0.15):
        part.rod((0, y, 0), (0, y, ridge + 0.18), 0.035, "wood", 6)
    part.box((3.7, 4.7, 0.02), (0, 0, 0.01), "khaki", tint=0.55)
    model.save()


def floodlight(name):
    """A lamp post, 5 m: four lamps that look along -y and down."""
    model = Model(name, reach=0.5, plain=True)
    part = model.part("Post")
    part.box((0.6, 0.6, 0.35), (0, 0, 0.17), "concrete", bevel=0.04)
    part.lathe([(0.075, 0.3), (0.05, 4.9)], "steel", 8)
    part.box((0.26, 0.16, 0.42), (0, -0.13, 1.35), "olive", bevel=0.015)
    part.box((1.5, 0.07, 0.07), (0, 0, 4.85), "steel", bevel=0.01)
    part.rod((-0.4, 0, 4.85), (0, 0, 4.45), 0.02, "steel", 5)
    part.rod((0.4, 0, 4.85), (0, 0, 4.45), 0.02, "steel", 5)
    for x in (-0.58, -0.2, 0.2, 0.58):
        with part.within((x, -0.06, 5.02), (-32, 0, 0)):
            part.loft([((0, 0.1, 0), 0.07, 0.06), ((0, -0.06, 0), 0.15, 0.13), ((0, -0.11, 0), 0.155, 0.135)], "dark-steel",
                      8, power=0.6, u=(1, 0, 0), v=(0, 0, 1))
            part.loft([((0, -0.108, 0), 0.135, 0.115), ((0, -0.118, 0), 0.13, 0.11)], "lamp", 8, power=0.6, u=(1, 0, 0),
                      v=(0, 0, 1), tint=1.25)
    model.save()


def flag(name):
    """A flag pole, 7 m; the cloth is an object of its own, its origin at the pole."""
    model = Model(name, reach=0.4, plain=True)
    pole = model.part("Pole")
    pole.lathe([(0.05, 0), (0.03, 6.9)], "white", 7)
    pole.clump((0.07, 0.07, 0.07), (0, 0, 6.95), "amber")
    pole.lathe([(0.34, 0), (0.34, 0.14), (0.22, 0.2)], "concrete", 8)
    cloth = model.part("Cloth", at=(0.04, 0, 6.1))
    columns = 10

    def point(i, j):
        x = i * 0.2
        return x, 0.16 * math.sin(i * 0.95 + j * 0.25) * min(1, i / 3), 0.65 - j * 0.325 - x * 0.10 - 0.03 * math.sin(i * 0.8)

    for stripe, paint in enumerate(("teal", "teal", "amber", "teal")):
        rows = [[point(i, j) for i in range(columns)] for j in (stripe, stripe + 1)]
        cloth.sheet(rows[::-1], paint, 0.012, tint=1.1)
    model.save()


def truck(name):
    """A parked lorry, 6.6 m long, which looks along -y: a bonnet, a cab, and a bed under canvas."""
    model = Model(name, reach=0.7, plain=True)
    part = model.part("Truck")
    for x in (-0.42, 0.42):
        part.box((0.1, 6.1, 0.2), (x, 0.1, 0.72), "dark-steel")
    for y in (-2.15, 1.25, 2.4):
        part.box((1.9, 0.12, 0.12), (0, y, 0.52), "dark-steel")
        for side in (-1, 1):
            with part.within((side * 0.98, y, 0.52), (0, 90, 0)):
                part.lathe([(0.28, -0.15), (0.50, -0.15), (0.53, -0.10), (0.53, 0.10), (0.50, 0.15), (0.28, 0.15)], "rubber",
                           14)
                part.lathe([(0.26, side * 0.10), (0.22, side * 0.165), (0.10, side * 0.165), (0.08, side * 0.2)], "olive", 8)
    # bonnet, wings, bumper, lamps
    part.prism([(-3.1, 0.95), (-3.1, 1.38), (-2.95, 1.5), (-1.75, 1.62), (-1.75, 0.95)], 1.16, "olive", bevel=0.03)
    for i in range(6):
        part.box((0.06, 0.03, 0.36), ((i - 2.5) * 0.15, -3.11, 1.17), "dark-steel", tint=0.7)
    for side in (-1, 1):
        wing = [(-3.0, 0.92), (-2.95, 1.12), (-2.6, 1.24), (-1.75, 1.24), (-1.5, 0.85), (-1.6, 0.85), (-1.8, 1.14),
                (-2.5, 1.14),
                (-2.75, 1.0), (-2.8, 0.92)]
        part.prism(wing, 0.46, "olive", at=(side * 0.79, 0, 0), bevel=0.015)
        part.lathe([(0.11, 0), (0.11, 0.06), (0.09, 0.07)], "dark-steel", 8, axis="y", at=(side * 0.8, -2.98, 1.12))
        part.lathe([(0.085, 0.07), (0.08, 0.08)], "white", 8, axis="y", at=(side * 0.8, -2.98, 1.12), tint=1.2)
    part.box((2.2, 0.12, 0.22), (0, -3.25, 0.78), "dark-steel", bevel=0.03)
    # cab
    cab = [(-1.78, 0.85), (-1.78, 1.62), (-1.55, 2.3), (-0.45, 2.36), (-0.42, 0.85)]
    part.prism(cab, 1.96, "olive", bevel=0.035)
    part.box((2.0, 1.2, 0.05), (0, -1.0, 2.365), "canvas", bevel=0.02)
    with part.within((0, -1.672, 1.96), (-18.7, 0, 0)):
        for side in (-1, 1):
            part.box((0.8, 0.02, 0.46), (side * 0.44, -0.012, 0), "glass", bevel=0.008, tint=1.25)
    for side in (-1, 1):
        with part.within(turn=(0, 0, 90 * side)):  # x runs along the truck now
            part.prism([(-1.38 * -side, 1.66), (-0.62 * -side, 1.66), (-0.62 * -side, 2.16), (-1.22 * -side, 2.16)][::side],
                       0.02, "glass",
                       axis="y", at=(0, -0.982, 0), tint=1.25)
            part.box((0.16, 0.03, 0.03), (0.75 * side, -1.0, 1.5), "dark-steel")
        part.box((0.3, 0.34, 0.05), (side * 0.98, -1.0, 0.7), "dark-steel")
        part.beam((side * 0.98, -1.6, 1.75), (side * 1.2, -1.68, 1.8), (0.02, 0.02), "dark-steel")
        part.box((0.03, 0.16, 0.3), (side * 1.2, -1.7, 1.8), "dark-steel", bevel=0.01)
    # bed
    part.planks((2.2, 0.07, 3.6), 6, "wood-grey", (0, 1.5, 1.05), (90, 0, 0))
    for side in (-1, 1):
        part.planks((0.55, 0.05, 3.6), 3, "olive", (side * 1.1, 1.5, 1.36), (90, 90, 0))
        for y in (-0.25, 0.95, 2.1, 3.25):
            part.box((0.05, 0.08, 0.7), (side * 1.14, y, 1.32), "dark-steel")
    part.planks((0.55, 0.05, 2.2), 3, "olive", (0, 3.3, 1.36), (0, 90, 0))
    part.box((2.2, 0.06, 0.55), (0, -0.3, 1.36), "olive")
    hoops = [(-1.12, 1.6), (-1.12, 2.35), (-0.85, 2.68), (-0.4, 2.82)]
    hoops += [(-x, z) for x, z in hoops[::-1]]
    rows = [[(x * (1 - sag * 0.35), y, z - sag * (z > 2)) for x, z in hoops]
            for y, sag in ((-0.32, 0), (0.28, 0.07), (0.87, 0), (1.47, 0.07), (2.06, 0), (2.66, 0.07), (3.26, 0))]
    part.sheet(rows[::-1], camouflage, 0.02)
    part.solid([(x, -0.30, z) for x, z in hoops], [tuple(range(8))], "canvas", bare=True)
    model.save()


def target_dummy(name):
    """A plywood soldier with rings, on a carriage that runs on rails."""
    model = Model(name, reach=0.4)
    part = model.part("Dummy")
    half = [(0.06, 1.46), (0.10, 1.52), (0.115, 1.62), (0.10, 1.72), (0.05, 1.78)]  # the head's edge, upwards
    body = [(0.17, 0.62), (0.19, 0.95), (0.25, 1.18), (0.25, 1.36), (0.19, 1.44), *half]
    outline = body + [(-x, z) for x, z in reversed(body)]
    part.prism(outline, 0.035, "wood", axis="y", bevel=0.005)
    for height, rings in ((1.17, ((0.19, "white"), (0.135, "red"), (0.08, "white"), (0.03, "red"))),
                          (1.62, ((0.075, "white"), (0.035, "red")))):
        for i, (radius, paint) in enumerate(rings):
            inner = rings[i + 1][0] if i + 1 < len(rings) else 0
            part.disc(radius, (0, -0.022, height), paint, inner, tint=1.1)
    for x in (-0.09, 0.09):
        part.box((0.05, 0.035, 1.1), (x, 0.035, 0.75), "wood-grey", bevel=0.006)
    part.box((0.5, 0.26, 0.07), (0, 0.02, 0.23), "rust", bevel=0.012)
    for x in (-0.17, 0.17):
        for y in (-0.12, 0.16):
            part.lathe([(0.07, -0.018), (0.07, 0.018)], "dark-steel", 10, axis="y", at=(x, y, 0.14))
    for y in (-0.12, 0.16):
        part.box((1.6, 0.05, 0.07), (0, y, 0.035), "steel", bevel=0.008)
    for x in (-0.72, -0.24, 0.24, 0.72):
        part.box((0.12, 0.5, 0.045), (x, 0.02, 0.02), "wood-grey", tint=0.8)
    model.save()


run({
    "wall": wall,
    "wall-worn": wall_worn,
    "fence": fence,
    "container": container,
    "tower": tower,
    "tent": tent,
    "floodlight": floodlight,
    "flag": flag,
    "doorway": doorway,
    "truck": truck,
    "target-dummy": target_dummy,
})
