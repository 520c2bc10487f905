"""The railway's measures, and track along any line, for the scripts that lay some. A line is a list of points (x, y), one for
each sleeper's bay."""
import math

from mathutils import Vector

GAUGE = 0.75  # from a track's middle to a rail's
RAIL_TOP = 0.2
DECK = 1.2  # of wagons and platforms
SIDES = (-1, 1)


def straight(x, start, end):
    bays = round(abs(end - start) * 1.4)
    return [(x, start + (end - start) * i / bays) for i in range(bays + 1)]


def sweep(part, line, section, paints, tints=(1, 1)):
    """An open skin: the `section`, points (across, up) from left to right, drawn along the line. A paint for each strip."""
    points = [Vector((*p, 0)) for p in line]
    rows = []
    for i, point in enumerate(points):
        ahead = (points[min(i + 1, len(points) - 1)] - points[max(i - 1, 0)]).normalized()
        rows.append([point + ahead.cross(Vector((0, 0, 1))) * across + Vector((0, 0, up)) for across, up in section])
    for near, far in zip(rows, rows[1:]):
        for i, paint in enumerate(paints):
            part.solid([near[i], near[i + 1], far[i + 1], far[i]], [(0, 1, 2, 3)], paint, bare=True, tint=part.random.uniform(*tints))


def bed(part, line, drop=0.0):
    section = [(-1.95, -0.03), (-1.5, 0.06 - drop), (-0.6, 0.06 - drop), (0.6, 0.06 - drop), (1.5, 0.06 - drop), (1.95, -0.03)]
    sweep(part, line, section, ["ballast"] * 5, (0.88, 1.04))


def sleepers(part, line):
    for (x, y), (to_x, to_y) in zip(line, line[1:]):
        turn = math.degrees(math.atan2(to_y - y, to_x - x)) + 90 + part.random.uniform(-1.2, 1.2)
        corners = [(a, b, c) for c in (-0.05, 0.05) for a, b in ((-1.2, -0.13), (1.2, -0.13), (1.2, 0.13), (-1.2, 0.13))]
        faces = [(4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)]  # it lies in the ballast
        part.solid(corners, faces, "sleeper", bare=True, turn=(0, 0, turn), tint=part.random.uniform(0.85, 1.25),
                   at=((x + to_x) / 2 + part.random.uniform(-0.04, 0.04), (y + to_y) / 2, 0.055))


def rails(part, line, drop=0.0):
    if all(x == line[0][0] for x, _ in line):
        line = [line[0], line[-1]]
    for x in (-GAUGE, GAUGE):
        section = [(x - 0.07, 0.1), (x - 0.04, RAIL_TOP - drop), (x + 0.04, RAIL_TOP - drop), (x + 0.07, 0.1)]
        sweep(part, line, section, ["rail-rust", "rail", "rail-rust"])


def track(part, line):
    bed(part, line[::2])
    sleepers(part, line)
    rails(part, line)


def gantry(part, left, right, signals, height):
    """A lattice bridge across the tracks at y = 0, with a semaphore at each x of `signals`."""
    for x in (left, right):
        for y in (-0.35, 0.35):
            part.box((0.16, 0.14, height + 0.7), (x, y, height / 2 + 0.35), "wagon-slate", tint=0.7)
        for step in range(int(height / 0.7)):
            way = 0.35 if step % 2 else -0.35
            part.beam((x, way, 0.5 + step * 0.7), (x, -way, 1.2 + step * 0.7), (0.05, 0.05), "wagon-slate", tint=0.7)
        part.box((0.6, 1.2, 0.5), (x, 0, 0.2), "masonry")
    bays = round((right - left) / 0.7)
    for y in (-0.35, 0.35):
        for z in (height, height + 0.7):
            part.box((right - left, 0.1, 0.1), ((left + right) / 2, y, z), "wagon-slate", tint=0.7)
        for bay in range(bays):
            a, b = (left + (right - left) * k / bays for k in (bay, bay + 1))
            part.beam((a, y, height + 0.7 * (bay % 2)), (b, y, height + 0.7 * (1 - bay % 2)), (0.05, 0.05), "wagon-slate", tint=0.7)
    for i, x in enumerate(signals):
        top = height + 2.1 + 0.4 * (i % 2)
        part.box((0.14, 0.14, top - height + 0.3), (x, 0, (top + height + 0.3) / 2), "wagon-slate", tint=0.7)  # white would be lost in the mist
        with part.within((x, 0, top), (0, -40 * (i % 2), 0)):
            part.box((1.05, 0.14, 0.2), (0.45, 0, 0), "amber", tint=1.2)
            part.box((0.13, 0.15, 0.21), (0.72, 0, 0), "frame")
        part.box((0.24, 0.2, 0.3), (x - 0.2, 0, top - 0.35), "frame")
        part.box((0.13, 0.22, 0.13), (x - 0.2, 0, top - 0.35), "lamp")
