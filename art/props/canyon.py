"""The canyon of "Desert" and what stands in it: `blender -b -P props/canyon.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from mathutils import Vector, noise

# Its middle line, as the level has it (x, z), with half its width and its depth there.
COURSE = [(0.6, -58, 4.5, 7), (0.6, -44, 3.8, 8), (0.6, -32, 3.2, 9), (0.6, -23, 2.5, 10), (0.2, -16, 2.5, 10), (-3, -9.5, 3.2, 9),
          (-7, -3, 2.3, 7.5), (-10.5, 2.5, 3.4, 8), (-10.5, 8, 3.4, 8), (-9.6, 14, 2.9, 8.5), (-8.3, 20.5, 3.0, 6.5), (-4.6, 25.5, 3.9, 4.4),
          (0.5, 31, 5.6, 4), (6, 37, 7.5, 6), (11, 43, 6.5, 8), (14, 46.5, 0.3, 8)]
# From the floor to the rim: part of the height, how far the rock stands back, and the band above.
BANDS = [(-0.02, -0.55, "sand", 1.1), (0.07, 0.1, "sandstone", 1.12), (0.2, 0.28, "white", 0.98), (0.27, 0.1, "sandstone", 1.2),
         (0.4, -0.1, "rock", 1.2), (0.45, 0.3, "sandstone", 1.1), (0.6, 0.4, "white", 1.0), (0.66, 0.15, "rock", 1.15),
         (0.8, 0.35, "mesa", 1.2), (0.85, 0.9, "sandstone", 1.1), (0.96, 1.1, "rock", 1.2), (1.0, 2.2, "sandstone", 1.1), (1.02, 4.5, "", 0)]


def scenery(name, reach, ground=True):
    model = Model("canyon/" + name, reach=reach, ground=ground, plain=True)
    return model, model.part(name.capitalize())


def skin(part, rows, look):
    """Triangles between rows of points; `look(row, middle)` gives each its paint and tint."""
    for r, (low, high) in enumerate(zip(rows, rows[1:])):
        for i in range(len(low) - 1):
            for face in ((low[i], low[i + 1], high[i + 1]), (low[i], high[i + 1], high[i])):
                paint, tint = look(r, sum(map(Vector, face), Vector()) / 3)
                part.solid(face, [(0, 1, 2)], paint, bare=True, tint=tint * part.random.uniform(0.97, 1.03))


def stations():
    """Along the course, a metre apart: the middle, the way to the right, half the width, the depth."""
    line = []
    for i in range(len(COURSE) - 1):
        a, b, c, d = (Vector(COURSE[min(max(j, 0), len(COURSE) - 1)]) for j in (i - 1, i, i + 1, i + 2))
        steps = round((c.xy - b.xy).length)
        line += [0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3)
                 for t in (step / steps for step in range(steps))]
    line.append(Vector(COURSE[-1]))
    for i, point in enumerate(line):
        ahead = (line[min(i + 3, len(line) - 1)].xy - line[max(i - 3, 0)].xy).normalized()
        yield Vector((point.x, point.y, 0)), Vector((ahead.y, -ahead.x, 0)), point.z, point.w


def walls(name):
    """Both walls, in bands of pale stone with buttresses. The level places it turned by 180 degrees."""
    model, part = scenery(name, 0, False)
    along = list(stations())
    for side in (-1, 1):
        rows = []
        for height, back, _, _ in BANDS:
            row = []
            for middle, right, half, deep in along:
                foot = middle + right * side * half
                buttress = 1.3 * abs(noise.noise(foot * 0.33)) + 0.35 * noise.noise(foot * 0.8 + Vector((0, 0, height * 9)))
                z = height * deep * (1 + 0.3 * height * noise.noise(foot * 0.19 + Vector((7, 0, 0)))) + 0.25 * noise.noise(foot * 0.3) * (height > 0.1)
                row.append(foot + right * side * (back + buttress * min(1, half)) + Vector((0, 0, z)))
            rows.append(row[::-side])
        skin(part, rows, lambda band, _: BANDS[band][2:])
        for middle, right, half, _ in along[::2]:
            size = part.random.uniform(0.12, 0.42)
            part.stone((size * 1.3, size, size), middle + right * side * (half - part.random.uniform(0, 0.45)), "sandstone", 9,
                       tint=part.random.uniform(0.9, 1.15))
    model.save()


def floor(name):
    """Its bed of pale sand, with the dry course of a stream. Placed like the walls."""
    model, part = scenery(name, 0, False)
    along = list(stations())
    rows = [[middle + right * (across * (half + 1.5) + 0.5 * math.sin(i * 0.35) * (abs(across) < 0.7) + part.random.uniform(-0.1, 0.1))
             for across in (-1, -0.65, -0.4, -0.14, 0.1, 0.36, 0.62, 1)] for i, (middle, right, half, _) in enumerate(along)]
    skin(part, rows, lambda _, at: ("sand", 0.9 + 0.14 * noise.noise(at * 0.4)))
    for i, (middle, right, half, _) in enumerate(along):
        for _ in range(3):
            size = part.random.uniform(0.03, 0.09)
            part.stone((size * 1.4, size, size * 0.6), middle + right * (0.5 * math.sin(i * 0.35) + part.random.gauss(0, 0.6))
                       + Vector((0, part.random.uniform(-0.5, 0.5), 0.01)), part.random.choice(("white", "rock")), 7)
    model.save()


def arch(name):
    """A bridge of stone that the wind has left, 9 m wide and 4.6 m clear."""
    model, part = scenery(name, 0, False)
    rows = []
    for corner in range(8):
        turn, row = -2 * math.pi * corner / 7, []
        for i in range(15):
            angle, thick = math.pi * i / 14, 0.55 + 1.1 * abs(i / 7 - 1) ** 1.5
            out = thick * math.cos(turn)
            point = Vector((-(3.9 + out) * math.cos(angle), thick * 1.1 * math.sin(turn), 1.6 + (3.6 + out) * math.sin(angle) ** 0.7 - 1.8 * (i % 14 == 0)))
            row.append(point + noise.noise_vector(point * 0.9) * 0.3)
        rows.append(row)
    skin(part, rows[::-1], lambda _, at: BANDS[min(10, int(max(0, at.z) * 1.5))][2:])
    model.save()


def boulder(name):
    """A slab to hide behind, 1.7 m long and 1 m high."""
    model, part = scenery(name, 0.5)
    for z, tall, wide, paint in ((0.2, 0.42, 1.0, "sandstone"), (0.56, 0.32, 0.93, "rock"), (0.84, 0.26, 0.86, "sandstone")):
        part.loft([((0, 0, z - tall / 2), wide * 0.92, 0.33), ((0, 0, z), wide, 0.4), ((0, 0, z + tall / 2), wide * 0.92, 0.32)], paint, 8,
                  power=0.55, rough=0.035, tint=1.12)
    part.stone((0.3, 0.25, 0.22), (0.9, -0.3, 0.08), "sandstone", 10)
    model.save()


def spire(name):
    """A needle of rock with a cap, 4.5 m high and 2 m wide at its foot: raiders wait behind it."""
    model, part = scenery(name, 0.7)
    profile = [(0, 1.15), (0.6, 0.95), (1.4, 0.85), (1.8, 0.95), (2.6, 0.68), (3.4, 0.45), (3.8, 0.5), (3.9, 0.85), (4.3, 0.75), (4.5, 0.3)]
    rows = [[Vector((r * math.cos(a), r * math.sin(a), z)) + noise.noise_vector(Vector((math.cos(a), math.sin(a), z)) * 1.3) * 0.2
             for a in (2 * math.pi * i / 8 for i in range(9))] for z, r in profile]
    skin(part, rows + [[Vector((0, 0, 4.55))] * 9], lambda band, _: BANDS[band + 1][2:])
    model.save()


def cactus(name):
    """2.6 m, with two arms."""
    model, part = scenery(name, 0.4)
    part.lathe([(0.15, 0), (0.19, 1.2), (0.17, 2.4), (0, 2.6)], "leaf", 7)
    for side, z, top in ((-1, 1.0, 1.9), (1, 1.4, 2.2)):
        part.rod((0, 0, z), (side * 0.5, 0, z + 0.12), 0.11, "leaf", 6)
        part.lathe([(0, z - 0.02), (0.12, z + 0.1), (0.12, top - 0.12), (0, top)], "leaf", 6, at=(side * 0.5, 0, 0))
    part.clump((0.07, 0.07, 0.06), (0.5, 0, 2.22), "amber")
    model.save()


def palisade(name):
    """Stakes across the canyon, 8 m, round a gap of 1.3 x 2.15 m for a door; a steer's skull hangs above it."""
    model, part = scenery(name, 0.5)
    for i in range(12):
        for side in (-1, 1):
            x, tall = side * (0.82 + i * 0.29), 3.5 if i == 0 else part.random.uniform(1.2, 1.55) + 0.7 * (i > 6)
            part.lathe([(0.155, 0), (0.145, tall), (0, tall + 0.35)], "wood", 6, at=(x, 0, 0), turn=(part.random.uniform(-2, 2), 0, i * 20),
                       tint=part.random.uniform(0.75, 1.1))
    for side in (-1, 1):
        for z in (0.4, 1.05):
            part.beam((side * 0.7, -0.17, z), (side * 4, -0.17, z + 0.1), (0.06, 0.14), "wood-grey")
        part.rod((side * 0.12, -0.26, 3.45), (side * 0.42, -0.3, 3.5), 0.05, "white", 5, tip=0.04, tint=1.2)
        part.rod((side * 0.42, -0.3, 3.5), (side * 0.56, -0.34, 3.78), 0.04, "white", 5, tip=0.005, tint=1.2)
        part.disc(0.04, (side * 0.08, -0.335, 3.35), "rubber", corners=6)
    part.rod((-1.15, -0.12, 3.3), (1.15, -0.12, 3.3), 0.11, "wood", 6)
    part.prism([(-0.17, 3.5), (0.17, 3.5), (0.16, 3.25), (0.07, 2.98), (-0.07, 2.98), (-0.16, 3.25)], 0.14, "white", axis="y", at=(0, -0.26, 0),
               tint=1.25)
    model.save()


def bridge(name):
    """A footbridge on trestles, 9 m from wall to wall and 3 m up, with boards along its front and a shack at each end."""
    model, part = scenery(name, 0.5)
    part.box((9, 1.8, 0.1), (0, 0, 2.95), "wood")
    for i in range(22):
        tall = part.random.uniform(0.7, 0.85)
        part.box((0.3, 0.04, tall), (-3.4 + i * 0.325, -0.9, 2.95 + tall / 2), "teal" if i % 7 in (2, 3) else "wood", turn=(0, part.random.uniform(-3, 3), 0),
                 tint=part.random.uniform(0.85, 1.2))
    for side in (-1, 1):
        for y in (-0.95, 0.9):
            part.rod((side * 2.4, y, 0), (side * 2.24, y, 4.5), 0.09, "bark", 6, tint=1.15)
        part.planks((2, 0.05, 2.2), 7, "wood-grey", (side * 3.25, -0.96, 4.05), uneven=0.1)
        # Beside the passage, through which the camera follows him.
        part.rod((side * 2, -0.95, 2.9), (side * 2, -0.95, 2.65), 0.01, "rubber", 3)
        part.lathe([(0.06, 2.42), (0.09, 2.52), (0.05, 2.65)], "lamp", 6, at=(side * 2, -0.95, 0))
    model.save()


def pueblo(name):
    """Old houses of mud on three steps, 9 m wide. The front one's roof, 2.6 m up, has a parapet and a door at its right."""
    model, part = scenery(name, 0.9)
    for size, at in (((6.4, 2.8, 2.6), (0.6, 1.4, 1.3)), ((4.2, 3, 5.2), (-1.9, 4.3, 2.6)), ((3.4, 3, 7.4), (1.7, 5.2, 3.7)),
                     ((1.6, 0.3, 2.3), (3.0, 0.15, 3.75)), ((3, 3, 3.6), (-4.2, 2.2, 1.8))):
        part.box(size, at, "white", bevel=0.08, rim=0.5, tint=(1.12, 1.08, 0.98))
        front, top = at[1] - size[1] / 2, at[2] + size[2] / 2
        for i in range(int(size[0] / 0.7)):
            x = at[0] - size[0] / 2 + 0.45 + i * 0.7
            part.rod((x, front + 0.1, top - 0.35), (x, front - 0.35, top - 0.35), 0.06, "bark", 5)
    part.box((4.9, 0.3, 0.8), (-0.15, 0.15, 3.0), "white", bevel=0.08, rim=0.3, tint=(1.12, 1.08, 0.98))
    for x, y, z, wide, tall in ((-1.1, 0, 0.95, 0.9, 1.9), (0.9, 0, 1.5, 0.6, 0.6), (2.4, 0, 1.5, 0.6, 0.6), (-2.4, 2.8, 4.2, 0.55, 0.7),
                                (1.1, 3.7, 6.1, 0.5, 0.8), (2.3, 3.7, 6.1, 0.5, 0.8)):
        part.box((wide + 0.2, 0.04, tall + 0.2), (x, y - 0.01, z), "teal", tint=1.2)
        part.box((wide, 0.06, tall), (x, y - 0.02, z), "glass")
    with part.within((-0.6, 3.3, 5.2), (-8, 14, 0)):
        for x in (-0.2, 0.2):
            part.rod((x, 0, 0), (x, 0, 3), 0.04, "bark", 4)
        for rung in range(7):
            part.rod((-0.26, 0, 0.3 + rung * 0.38), (0.26, 0, 0.3 + rung * 0.38), 0.03, "bark", 4)
    for x, size in ((0.1, 1), (0.55, 0.7)):
        part.lathe([(0.14 * size, 0), (0.3 * size, 0.35 * size), (0.12 * size, 0.7 * size), (0.16 * size, 0.76 * size)], "rust", 8, at=(x, -0.45, 0))
    model.save()


def pool(name):
    """A spring, 3 m wide, in a ring of stones and reeds."""
    model, part = scenery(name, 0, False)
    with part.within((0, 0, 0.02), (-90, 0, 0)):
        part.disc(1.5, (0, 0, 0), "water", ragged=0.12, corners=14, tint=1.25)
    for i in range(17):
        x, y, size = 1.55 * math.cos(i * 0.37), 1.55 * math.sin(i * 0.37), part.random.uniform(0.12, 0.24)
        part.stone((size * 1.4, size, size * 0.7), (x, y, 0.04), "sandstone", 9, tint=part.random.uniform(0.9, 1.15))
        for _ in range(5 * (i % 4 == 0)):
            part.rod((x, y, 0), (x + part.random.uniform(-0.25, 0.25), y + part.random.uniform(-0.25, 0.25), part.random.uniform(0.3, 0.6)),
                     0.02, "leaf", 3, tip=0.003, tint=1.15)
    model.save()


run({make.__name__: make for make in (walls, floor, arch, boulder, spire, cactus, palisade, bridge, pueblo, pool)})
