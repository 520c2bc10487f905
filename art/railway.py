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
        part.box((2.4, 0.26, 0.1), ((x + to_x) / 2 + part.random.uniform(-0.04, 0.04), (y + to_y) / 2, 0.055), "sleeper",
                 turn=(0, 0, turn), tint=part.random.uniform(0.85, 1.25))


def rails(part, line, drop=0.0):
    if all(x == line[0][0] for x, _ in line):
        line = [line[0], line[-1]]
    for x in (-GAUGE, GAUGE):
        section = [(x - 0.07, 0.1), (x - 0.04, RAIL_TOP - drop), (x + 0.04, RAIL_TOP - drop), (x + 0.07, 0.1)]
        sweep(part, line, section, ["rail-rust", "rail", "rail-rust"])


def track(part, line):
    bed(part, line)
    sleepers(part, line)
    rails(part, line)
