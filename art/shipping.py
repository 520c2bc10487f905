"""What the harbour's scripts share: containers, and the small fittings of quays and ships. Axes as in `kit.py`."""
import math

from kit import Model
from mathutils import Vector

SIDES = (-1, 1)
TURN = 2 * math.pi
WIDE, LONG, HIGH = 2.44, 6.06, 2.6  # a container
SEA = -1.6  # the water, below the quay
LIVERIES = ("whitewash", "turquoise", "signal-yellow", "sea-blue")  # red is the raiders'


def scenery(name, reach, **more):
    model = Model("harbour/" + name, reach=reach, **{"plain": True, "ground": False, **more})
    return model, model.part(name.title().replace("-", ""))


def patch(part, x, z, width, high, y, paint, tint=1.0):
    """A flat piece on a face that looks along -y."""
    corners = [(x + a * width / 2, y, z + b * high / 2) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    part.solid(corners, [(0, 1, 2, 3)], paint, bare=True, tint=tint)


def mark(part, x, y, width, long, paint, z=0.006, **more):
    """Paint on level ground."""
    corners = [(a * width / 2, b * long / 2, 0) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    part.solid(corners, [(0, 1, 2, 3)], paint, at=(x, y, z), bare=True, **more)


def railing(part, points, paint="signal-yellow", high=1.0, thick=0.028):
    points = [Vector(p) for p in points]
    for point in points:
        part.rod(point, point + Vector((0, 0, high)), thick, paint, 4)
    for a, b in zip(points, points[1:]):
        for up in (high / 2, high):
            part.rod(a + Vector((0, 0, up)), b + Vector((0, 0, up)), thick, paint, 4)


def sagging(part, start, end, sag, radius, paint, pieces=6):
    """A rope; returns the points along it."""
    points = [Vector(start).lerp(Vector(end), i / pieces) - Vector((0, 0, sag * 4 * i / pieces * (1 - i / pieces))) for i in range(pieces + 1)]
    for a, b in zip(points, points[1:]):
        part.rod(a, b, radius, paint, 4)
    return points


def tyre(part, at, radius=0.42, **more):
    part.lathe([(radius * 0.55, -0.1), (radius * 0.85, -0.14), (radius, -0.08), (radius, 0.08), (radius * 0.85, 0.14), (radius * 0.55, 0.1)],
               "rubber", 10, axis="y", at=at, hoop=True, **more)


def ribs(part, width, low, high, y, paint, pitch=0.4, tint=1.0):
    """Corrugated tin that looks along -y."""
    count = round(width / pitch)
    steps = [(-width / 2 + (i + t) * width / count, y + back) for i in range(count) for t, back in ((0, 0.05), (0.35, 0.05), (0.5, 0), (0.85, 0))]
    steps.append((width / 2, y + 0.05))
    for i, ((x0, y0), (x1, y1)) in enumerate(zip(steps, steps[1:])):
        part.solid([(x0, y0, low), (x1, y1, low), (x1, y1, high), (x0, y0, high)], [(0, 1, 2, 3)], paint, bare=True,
                   tint=tint * (0.95, 0.74, 1.08, 1.2)[i % 4])


def emblem(part, paint, y):
    """The line's sign on a container's side: two waves on a board."""
    ground, ink = ("turquoise", "whitewash") if paint == "whitewash" else ("whitewash", "navy" if paint == "signal-yellow" else paint)
    patch(part, 1.2, 1.62, 2.2, 0.9, y - 0.008, ground, 1.15)
    for z in (1.42, 1.7):
        crest = [(0.3 + i * 0.15, z + 0.07 * math.sin(i * math.pi / 2)) for i in range(13)]
        for (x0, z0), (x1, z1) in zip(crest, crest[1:]):
            part.solid([(x0, y - 0.016, z0), (x1, y - 0.016, z1), (x1, y - 0.016, z1 + 0.14), (x0, y - 0.016, z0 + 0.14)], [(0, 1, 2, 3)], ink, bare=True)


def door(part, side, paint):
    """One leaf, hinged at the origin; shut, it looks along -y and reaches towards -`side`."""
    middle = -side * 0.55
    part.box((1.09, 0.05, 2.3), (middle, 0, 1.3), paint, tint=1.05)
    for z in (0.55, 1.05, 1.55, 2.05):
        patch(part, middle, z, 0.95, 0.1, -0.03, paint, 0.76)
    for x in (middle - 0.24, middle + 0.24):
        part.rod((x, -0.06, 0.1), (x, -0.06, 2.5), 0.022, "rail", 4)
        part.box((0.26, 0.03, 0.04), (x + 0.1, -0.07, 1.0), "rail")


def container(part, paint, doors=True):
    """Along y, with its doors at -y. Without them it is hollow, and shows its floor."""
    for side in SIDES:
        with part.within(turn=(0, 0, side * 90)):
            ribs(part, LONG - 0.3, 0.14, HIGH - 0.1, -WIDE / 2, paint)
            emblem(part, paint, -WIDE / 2)
        for end in SIDES:
            part.box((0.16, 0.16, HIGH), (side * (WIDE / 2 - 0.07), end * (LONG / 2 - 0.07), HIGH / 2), paint, tint=0.85)
        for z in (0.08, HIGH - 0.07):
            part.box((0.1, LONG - 0.3, 0.13), (side * (WIDE / 2 - 0.045), 0, z), paint, tint=0.8)
            if doors or side > 0 or z > 1:
                part.box((WIDE - 0.3, 0.1, 0.13), (0, side * (LONG / 2 - 0.045), z), paint, tint=0.8)
    part.box((WIDE - 0.1, LONG - 0.1, 0.04), (0, 0, HIGH - 0.03), paint, tint=1.05)
    with part.within(turn=(0, 0, 180)):
        ribs(part, WIDE - 0.3, 0.14, HIGH - 0.1, -LONG / 2, paint)
    if doors:
        part.box((WIDE - 0.1, LONG - 0.1, 0.04), (0, 0, 0.06), paint, tint=0.6)  # some are seen from below
        for side in SIDES:
            with part.within((side * 1.1, -LONG / 2 + 0.06, 0)):
                door(part, side, paint)
        part.stencil(str(part.random.randint(20, 99)), (0.55, -LONG / 2 + 0.02, 2.28), 0.22, "navy" if paint == "whitewash" else "whitewash")
        return
    for side in SIDES:
        part.box((0.02, LONG - 0.2, HIGH - 0.1), (side * (WIDE / 2 - 0.08), 0, HIGH / 2), "quay-stone", tint=0.8)
    part.box((WIDE - 0.2, 0.02, HIGH - 0.1), (0, LONG / 2 - 0.1, HIGH / 2), "quay-stone", tint=0.7)
    mark(part, 0, 0, WIDE - 0.2, LONG, "wood", z=0.02)


def far_container(part, at, paint):
    """Along y, for 30 m and more."""
    tint = part.random.uniform(0.92, 1.15)
    with part.within(at):
        part.box((WIDE, LONG, HIGH - 0.08), (0, 0, HIGH / 2), paint, tint=tint)
        for side in SIDES:
            with part.within(turn=(0, 0, side * 90)):
                for i in range(5):
                    patch(part, (i - 2) * 1.15, HIGH / 2, 0.3, HIGH - 0.5, -WIDE / 2 - 0.04, paint, tint * 0.8)
            with part.within(turn=(0, 0, 90 + side * 90)):
                patch(part, 0, HIGH / 2, 0.25, HIGH - 0.4, -LONG / 2 - 0.04, paint, tint * 0.65)


def far_stack(part, across, along, most):
    """A block of containers round the origin, up to `most` high."""
    for i in range(across):
        for j in range(along):
            for k in range(part.random.randint(max(1, most - 2), most)):
                far_container(part, ((i - (across - 1) / 2) * 2.6, (j - (along - 1) / 2) * 6.4, k * HIGH), part.random.choice(LIVERIES))
