"""The ground, the horizon and what grows: `blender -b -P props/land.py -- [NAME ...]`."""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import FLAT, Model, run
from mathutils import Vector, noise
from mathutils.geometry import delaunay_2d_cdt


def lumps(x, y, size):
    """Smooth chance from -1 to 1 whose hills are about `size` metres wide."""
    return noise.noise(Vector((x / size, y / size, 0.5)))


def ribbon(points, width, ragged=0.04, seed=1):
    """The outline of a strip along a smooth curve through some points."""
    chance, line = random.Random(seed), []
    for i in range(len(points) - 1):
        a, b, c, d = (Vector(points[min(max(j, 0), len(points) - 1)]) for j in (i - 1, i, i + 1, i + 2))
        steps = max(2, round((c - b).length / 1.1))
        for step in range(steps):
            t = step / steps
            line.append(0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3))
    line.append(Vector(points[-1]))
    left, right = [], []
    for i, point in enumerate(line):
        ahead = (line[min(i + 1, len(line) - 1)] - line[max(i - 1, 0)]).normalized()
        side = Vector((-ahead.y, ahead.x)) * width / 2
        left.append(point + side * (1 + chance.uniform(-ragged, ragged) / width))
        right.append(point - side * (1 + chance.uniform(-ragged, ragged) / width))
    return left + right[::-1]


def inside(point, outline):
    """Whether a point lies in a polygon."""
    x, y, odd = point[0], point[1], False
    for a, b in zip(outline, [*outline[1:], outline[0]]):
        if (a[1] > y) != (b[1] > y) and x < (b[0] - a[0]) * (y - a[1]) / (b[1] - a[1]) + a[0]:
            odd = not odd
    return odd


def rectangle(x, y, width, depth):
    return [Vector((x + a * width / 2, y + b * depth / 2)) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]


def tracks(drive, gauge=1.7, width=0.28):
    """The two ruts that a lorry leaves along a way."""
    for side in (-1, 1):
        line = []
        for i, point in enumerate(drive):
            ahead = Vector(drive[min(i + 1, len(drive) - 1)]) - Vector(drive[max(i - 1, 0)])
            line.append(Vector(point) + Vector((-ahead.y, ahead.x)).normalized() * gauge / 2 * side)
        yield ribbon(line, width, 0.07, seed=side)


def blot(x, y, size, chance):
    """A round patch with a ragged edge."""
    return [Vector((x + size * chance.uniform(0.7, 1.25) * math.cos(a),
                    y + size * 0.8 * chance.uniform(0.7, 1.25) * math.sin(a)))
            for a in (2 * math.pi * i / 11 for i in range(11))]


def ground(name):
    """60 x 60 m of dry dirt, all but flat for 20 m round the middle.

    A pad of old concrete slabs to start from, a way between two gates, ruts, patches of gravel and pebbles.
    """
    model = Model(name, reach=0, ground=False)
    part = model.part("Ground")
    chance = random.Random(7)
    way = [(-31, 9), (-24, 8.5), (-17, 8), (-11, 5), (-8, -1), (-7, -8), (-3, -14), (3, -17), (4, -22), (3, -31)]
    loop = [(-9, 3), (-4, 5.4), (3, 6.2), (9, 4.5), (12, 0), (10, -6)]
    patches = [(blot(*at, chance), "gravel", 0.92) for at in (
        (-6, -11, 2.2), (6.5, -6, 1.6), (-12, 12, 2.6), (2.5, 0.5, 1.3), (-3, 2, 1.1), (12, 9, 2.4), (14, -12, 2.0),
        (-14, -12, 1.8))]
    patches.append((ribbon(way, 3.6, 0.5), "dirt", 0.92))  # later ones lie on top
    patches += [(rut, "dirt-dark", 1.04) for line in (way, loop) for rut in tracks(line)]
    pad, slab = (0, 9.2), 2.2
    patches.append((rectangle(*pad, slab * 4 + 0.12, slab * 2 + 0.12), "dirt-dark", 0.75))
    for i in range(4):
        for j in range(2):
            x, y = pad[0] + (i - 1.5) * slab, pad[1] + (j - 0.5) * slab
            corners = rectangle(x, y, slab - 0.07, slab - 0.07)
            broken = chance.randrange(4)  # one corner has gone
            a, b, c = corners[broken - 1], corners[broken], corners[(broken + 1) % 4]
            corners[broken:broken + 1] = [b.lerp(a, chance.uniform(0.1, 0.35)), b.lerp(c, chance.uniform(0.1, 0.35))]
            patches.append((corners, "concrete", chance.uniform(0.84, 0.98)))
    for x, y, width in ((-2.9, 7.45, 2.6), (0.2, 7.45, 2.9), (3.2, 7.45, 2.1)):  # the firing line, worn through in places
        patches.append((rectangle(x, y, width, 0.13), "white", 1.05))
    for x in (-5.5, -1.8, 1.9, 5.6):
        patches.append((rectangle(x, -9.3, 2.6, 0.12), "white", 0.92))

    points, edges = [], []
    for outline, _, _ in patches:
        first = len(points)
        points += [Vector(p[:2]) for p in outline]
        edges += [(first + i, first + (i + 1) % len(outline)) for i in range(len(outline))]
    step, count = 0.75, 80
    for i in range(count + 1):
        for j in range(count + 1):
            x, y = (60 * q / count - 30 for q in (i, j))
            if max(abs(x), abs(y)) > 13 and (i % 2 or j % 2):
                continue  # coarser where nobody looks closely
            wide = step * (1.8 if max(abs(x), abs(y)) > 13 else 0.9)
            points.append(Vector((x + chance.uniform(-0.42, 0.42) * wide * (0 < i < count),
                                  y + chance.uniform(-0.42, 0.42) * wide * (0 < j < count))))
    points, _, faces, *_ = delaunay_2d_cdt(points, edges, [], 0, 1e-4)

    def height(x, y):
        if abs(x - pad[0]) < slab * 2.1 and abs(y - pad[1]) < slab * 1.1:
            return 0
        if max(abs(x), abs(y)) > 29.9:
            return -0.35
        away = min(1, max(0, math.hypot(x, y) - 20) / 8)
        return 0.016 * lumps(x, y, 1.3) + away * (0.03 + 0.10 * lumps(x, y, 9))

    part.points = [Vector((x, y, height(x, y))) for x, y in points]
    for face in faces:
        middle = sum((points[i] for i in face), Vector((0, 0))) / len(face)
        paint, tint = "dirt", 1.04
        for outline, patch, shade in patches:
            if inside(middle, outline):
                paint, tint = patch, shade
        tint *= FLAT * (1 + 0.09 * lumps(middle.x, middle.y, 6) + chance.uniform(-0.05, 0.05))
        warm = 1 + chance.uniform(-0.03, 0.03) + 0.05 * lumps(middle.x, middle.y, 11)
        part.faces.append((list(face), paint, Vector((tint, tint * warm, tint * warm * warm))))
    for _ in range(62):
        size, x, y = chance.uniform(0.025, 0.085), chance.uniform(-14, 14), chance.uniform(-14, 14)
        part.stone((size * 1.3, size, size * 0.7), (x, y, size * 0.2), "rock", 8, tint=chance.uniform(0.9, 1.2))
    model.save()


def field(name):
    """84 x 84 m of level dirt for a mission to stand on, with patches of gravel and pebbles."""
    model = Model(name, reach=0, ground=False, plain=True)
    part = model.part("Field")
    chance, half, count = random.Random(27), 42, 70
    points = [Vector([2 * half * (q + chance.uniform(-0.4, 0.4) * (0 < q < count)) / count - half for q in (i, j)])
              for i in range(count + 1) for j in range(count + 1)]
    points, _, faces, *_ = delaunay_2d_cdt(points, [], [], 0, 1e-4)
    part.points = [Vector((x, y, -0.45 if max(abs(x), abs(y)) > half - 0.01 else 0)) for x, y in points]
    for face in faces:
        x, y = sum((points[i] for i in face), Vector((0, 0))) / len(face)
        paint = "gravel" if lumps(x + 40, y, 5) > 0.3 else "dirt"
        tint = FLAT * (1.04 + 0.11 * lumps(x, y, 6) + chance.uniform(-0.05, 0.05))
        warm = 1 + chance.uniform(-0.03, 0.03) + 0.05 * lumps(x, y, 11)
        part.faces.append((list(face), paint, Vector((tint, tint * warm, tint * warm * warm))))
    for _ in range(260):
        size, x, y = chance.uniform(0.025, 0.08), chance.uniform(-26, 26), chance.uniform(-32, 32)
        part.stone((size * 1.3, size, size * 0.7), (x, y, size * 0.2), "rock", 7, tint=chance.uniform(0.9, 1.2))
    model.save()


def lay(part, outline, height, paint, tint):
    """A flat patch a little above the ground."""
    points, _, faces, *_ = delaunay_2d_cdt([Vector(p[:2]) for p in outline], [], [range(len(outline))], 1, 1e-4)
    for face in faces:
        part.solid([(*points[i], height) for i in face], [(0, 1, 2)], paint, bare=True,
                   tint=tint * part.random.uniform(0.96, 1.04))


def ruts(name):
    """16 m of a lorry's way along y, which sways a little, to be laid on the field."""
    model = Model(name, reach=0, ground=False, plain=True)
    part = model.part("Ruts")
    for rut in tracks([(0, -8), (0.35, -4), (0, 0), (-0.35, 4), (0, 8)]):
        lay(part, rut[::-1], 0.006, "dirt-dark", 1.12)
    model.save()


def slabs(name):
    """A pad of old concrete, 6.6 x 6.6 m, with a worn line and oil stains, to be laid on the field."""
    model = Model(name, reach=0, ground=False, plain=True)
    part = model.part("Slabs")
    chance = part.random
    for i in range(3):
        for j in range(3):
            corners = rectangle((i - 1) * 2.2, (j - 1) * 2.2, 2.13, 2.13)
            broken = chance.randrange(4)
            a, b, c = corners[broken - 1], corners[broken], corners[(broken + 1) % 4]
            corners[broken:broken + 1] = [b.lerp(a, chance.uniform(0.05, 0.3)), b.lerp(c, chance.uniform(0.05, 0.3))]
            lay(part, corners, 0.011, "concrete", chance.uniform(0.74, 0.88))
    for x, y, size in ((-2.1, 0.3, 0.5), (0.3, -2.2, 0.38), (2.2, 2.0, 0.45)):
        lay(part, blot(x, y, size, chance), 0.016, "dirt-dark", 0.8)
    for x, width in ((-2.2, 1.3), (0, 1.5), (2.2, 1.1)):
        lay(part, rectangle(x, 1.5, width, 0.13), 0.016, "amber", 0.95)
    model.save()


def tufts(name):
    """Dry grass and a few stones on 9 x 9 m, thinning towards the edge."""
    model = Model(name, reach=0, ground=False, plain=True)
    part = model.part("Tufts")
    chance = part.random
    for _ in range(46):
        x, y = chance.gauss(0, 2.2), chance.gauss(0, 2.2)
        blades(part, x, y, chance.uniform(0.16, 0.42), "leaf" if lumps(x, y, 3) > 0.25 else "grass", chance)
    for _ in range(5):
        size = chance.uniform(0.05, 0.14)
        part.stone((size * 1.3, size, size * 0.7), (chance.gauss(0, 2), chance.gauss(0, 2), size * 0.2), "rock", 8)
    model.save()


def blades(part, x, y, tall, paint, chance):
    """One tuft of grass."""
    for blade in range(6):
        lean, long = math.radians(chance.uniform(8, 48)), tall * chance.uniform(0.6, 1.1)
        with part.within((x, y, -0.03), (0, 0, blade * 137.5 + x * 50)):
            tip = (0.03 + math.sin(lean) * long, 0, math.cos(lean) * long)
            part.solid([(0.04, -0.02, 0), (0.04, 0.02, 0), (0.01, 0, 0), tip], [(0, 1, 3), (1, 2, 3), (2, 0, 3)], paint,
                       bare=True, tint=chance.uniform(0.95, 1.25))


def tree_a(name):
    """A thorn tree: a bent trunk under flat roofs of leaves."""
    model = Model(name, reach=1.6, plain=True)
    part = model.part("Tree")
    path = [(0, 0, -0.1), (0.12, 0.05, 0.9), (-0.05, 0.1, 1.8), (0.15, 0.0, 2.7)]
    for i, (a, b) in enumerate(zip(path, path[1:])):
        part.rod(a, b, 0.2 - i * 0.045, "bark", 7, tip=0.155 - i * 0.045)
    for end, radius, thick in (((1.35, 0.3, 3.5), 1.15, 0.42), ((-1.1, 0.7, 3.7), 1.0, 0.40),
                               ((-0.3, -1.0, 3.95), 1.05, 0.42),
                               ((0.5, 0.6, 4.4), 1.2, 0.48)):
        start = path[2] if end[2] < 3.6 else path[3]
        part.rod(start, end, 0.085, "bark", 5, tip=0.035)
        part.clump((radius, radius * 0.9, thick), end, "leaf", fine=2, rough=0.09, turn=(0, 0, radius * 400))
    model.save()


def tree_b(name):
    """A date palm with a skirt of dead leaves."""
    model = Model(name, reach=1.2, plain=True)
    part = model.part("Palm")
    chance = part.random
    path = [Vector((0.016 * z * z, 0.12 * math.sin(z), z)) for z in (-0.1, 0.4, 1.3, 2.2, 3.1, 4.0, 4.9, 5.7)]
    for i, (a, b) in enumerate(zip(path, path[1:])):
        part.rod(a, b, 0.21 - i * 0.012, "bark", 7, tip=0.155 - i * 0.008, tint=(0.95, 1.08)[i % 2])
    crown = path[-1]
    for kind, count, rise, length in (("leaf", 7, 50, 2.3), ("leaf", 9, 18, 2.7), ("leaf-dark", 7, -14, 2.4),
                                      ("grass", 8, -58, 1.5)):
        for k in range(count):
            turn = 360 / count * k + chance.uniform(-10, 10) + rise
            frond(part, crown, turn, rise + chance.uniform(-7, 7), length * chance.uniform(0.9, 1.1), kind)
    part.clump((0.24, 0.24, 0.3), crown + Vector((0, 0, 0.05)), "bark")
    model.save()


def frond(part, root, turn, rise, length, paint):
    """A palm leaf: a ridge that bends down, with a jagged roof of leaflets on both sides."""
    steps, rows = 5, []
    angle, at = math.radians(rise), Vector((0.12, 0, 0))
    for i in range(steps + 1):
        t = i / steps
        width = 0.34 * math.sin(math.pi * min(1, 0.12 + t * 0.9)) ** 0.7
        rows.append([at + Vector((0.16 * (i < steps), -width, -width * 0.55)), at.copy(),
                     at + Vector((0.16 * (i < steps), width, -width * 0.55))])
        at += Vector((math.cos(angle), 0, math.sin(angle))) * length / steps
        angle -= math.radians(15 + 5 * i)
    with part.within(root, (0, 0, turn)):
        part.sheet(rows, paint, 0.012, tint=part.random.uniform(0.9, 1.2))


def bush(name):
    """A dry bush, hip-high."""
    model = Model(name, reach=0.5, plain=True)
    part = model.part("Bush")
    chance = part.random
    for x, y, size, paint in ((0, 0, 0.55, "leaf"), (0.5, 0.15, 0.38, "leaf-dark"), (-0.45, 0.22, 0.42, "leaf"),
                              (-0.1, -0.4, 0.36, "grass"),
                              (0.3, -0.32, 0.28, "leaf")):
        part.clump((size, size * 0.95, size * 0.72), (x, y, size * 0.5), paint, fine=2 if size > 0.5 else 1, rough=0.05,
                   tint=chance.uniform(0.9, 1.15), turn=(0, 0, chance.uniform(0, 90)))
    model.save()


def grass_tuft(name):
    """Dry grass, knee-high: a dozen blades."""
    model = Model(name, reach=0.12)
    part = model.part("Grass")
    chance = part.random
    for i in range(13):
        turn, lean, tall = i * 137.5, chance.uniform(6, 42), chance.uniform(0.22, 0.46)
        far = chance.uniform(0.01, 0.09)
        with part.within((far * math.cos(math.radians(turn)), far * math.sin(math.radians(turn)), -0.01), (0, 0, turn)):
            bend = math.radians(lean)
            middle = Vector((math.sin(bend * 0.5), 0, math.cos(bend * 0.5))) * tall * 0.55
            tip = middle + Vector((math.sin(bend * 1.5), 0, math.cos(bend * 1.5))) * tall * 0.5
            points = [(0, -0.014, 0), (0, 0.014, 0), (-0.012, 0, 0), middle + Vector((0, -0.011, 0)),
                      middle + Vector((0, 0.011, 0)),
                      middle + Vector((-0.01, 0, 0)), tip]
            part.solid(points, [(0, 1, 4, 3), (1, 2, 5, 4), (2, 0, 3, 5), (3, 4, 6), (4, 5, 6), (5, 3, 6)], "grass",
                       tint=chance.uniform(0.9, 1.25))
    model.save()


def scrub(name):
    """What grows and lies about on the ground: dry grass in patches, thin where soldiers run, and stones."""
    model = Model(name, reach=0, ground=False)
    part = model.part("Scrub")
    chance = random.Random(11)
    for _ in range(4200):
        x, y = chance.uniform(-24, 24), chance.uniform(-28, 26)
        trodden = min(1, max(0.4, (abs(x) - 3) / 6))
        if (abs(x) < 4.7 and abs(y - 9.2) < 2.5) or chance.random() > trodden * (lumps(x, y, 3.1) - 0.02) * 1.7:
            continue
        if chance.random() < 0.14:
            size = chance.uniform(0.04, 0.13)
            part.stone((size * 1.3, size, size * 0.7), (x, y, size * 0.2), "rock", 8, tint=chance.uniform(0.9, 1.2))
            continue
        tall, paint = chance.uniform(0.16, 0.26 + 0.24 * trodden), "leaf" if lumps(x, y, 7) > 0.22 else "grass"
        blades(part, x, y, tall, paint, chance)
    model.save()


def rock_a(name):
    """A boulder, 1 m high, that gives cover, with smaller ones at its foot."""
    model = Model(name, reach=0.6)
    part = model.part("Rock")
    part.stone((0.95, 0.70, 0.80), (0, 0, 0.32), "rock", 22, bevel=0.03)
    part.stone((0.42, 0.38, 0.34), (0.92, -0.25, 0.10), "rock", 14, bevel=0.02, tint=0.93)
    part.stone((0.25, 0.3, 0.2), (-0.85, -0.45, 0.06), "rock", 12, tint=1.05)
    model.save()


def hills(name):
    """The land from the ground's edge to the horizon: a plain, flat for 50 m, and mesas between 150 and 400 m away."""
    model = Model(name, reach=0, ground=False, plain=True)
    plain = model.part("Plain")
    chance, sectors = random.Random(3), 48
    rings = [29, 34, 42, 55, 75, 105, 145, 200, 280, 420]
    for r, radius in enumerate(rings):
        for i in range(sectors):
            angle = 2 * math.pi * (i + 0.5 * (r % 2) + (chance.uniform(-0.25, 0.25) if r else 0)) / sectors
            far = radius * (chance.uniform(0.94, 1.06) if r else 1)
            if r == 0:  # a square that fits under the ground's edge
                far /= max(abs(math.cos(angle)), abs(math.sin(angle)))
            x, y, rise = far * math.cos(angle), far * math.sin(angle), min(1, max(0, far - 50) / 60)
            plain.points.append(Vector((x, y, -0.3 if r == 0 else rise * (1.2 + 3.4 * lumps(x, y, 60)) - 0.04)))
    for r in range(len(rings) - 1):
        for i in range(sectors):
            a, b = r * sectors + i, r * sectors + (i + 1) % sectors
            c, d = a + sectors, b + sectors
            for face in (((a, c, b), (b, c, d)) if r % 2 else ((a, c, d), (a, d, b))):
                middle = sum((plain.points[k] for k in face), Vector()) / 3
                tint = FLAT * (0.98 + 0.12 * lumps(middle.x, middle.y, 25) + chance.uniform(-0.03, 0.03))
                paint = "grass" if lumps(middle.x, middle.y, 33) > 0.25 else "dirt"
                plain.faces.append((list(face), paint, Vector((tint, tint, tint))))
    rocks = model.part("Mesas")
    for near, far, count, widest, highest in ((160, 210, 9, 17, 15), (230, 300, 13, 34, 36), (320, 390, 12, 62, 62)):
        for i in range(count):
            angle = 2 * math.pi * (i + chance.uniform(-0.4, 0.4)) / count + far
            mesa(rocks, chance.uniform(near, far), angle, widest * chance.uniform(0.45, 1), highest * chance.uniform(0.45, 1),
                 chance)
    model.save()


def mesa(part, far, angle, radius, tall, chance):
    """A table mountain: a slope of rubble, a cliff in bands, a flat top."""
    sides = 13
    shape = [chance.uniform(0.72, 1.25) for _ in range(sides)]
    steps = ((1.75, -0.04, "dirt"), (1.2, 0.36, "mesa"), (1.08, 0.62, "rock"), (1.04, 0.68, "mesa"), (0.93, 1.0, "rock"))
    with part.within((far * math.cos(angle), far * math.sin(angle), 0), (0, 0, math.degrees(angle))):
        rings = []
        for wide, high, _ in steps:
            uneven = 0.03 * (0 < high < 1)
            rings.append([(radius * wide * s * math.cos(2 * math.pi * k / sides),
                           radius * wide * s * math.sin(2 * math.pi * k / sides) * 1.5,
                           tall * (high + chance.uniform(-uneven, uneven))) for k, s in enumerate(shape)])
        for (low, high), (_, _, paint) in zip(zip(rings, rings[1:]), steps):
            for k in range(sides):
                m = (k + 1) % sides
                part.solid([low[k], low[m], high[m], high[k]], [(0, 1, 2, 3)], paint, bare=True,
                           tint=chance.uniform(0.9, 1.1))
        part.solid(rings[-1], [tuple(range(sides))], "rock", bare=True, tint=1.1)


run({
    "ground": ground,
    "field": field,
    "ruts": ruts,
    "slabs": slabs,
    "tufts": tufts,
    "hills": hills,
    "tree-a": tree_a,
    "tree-b": tree_b,
    "bush": bush,
    "grass-tuft": grass_tuft,
    "scrub": scrub,
    "rock-a": rock_a,
})
