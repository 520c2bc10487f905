"""What wagons carry, and the buildings along the line: `blender -b -P props/freight.py -- [NAME ...]`. Fronts look along -y."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run
from railway import DECK, SIDES, gantry


def scenery(name, reach=0.6):
    model = Model("rail/" + name, reach=reach, plain=True)
    return model, model.part(name.capitalize())


# --- loads: no wider than 1.9 m, so that a man gets past them on a deck -------------------------------------------------
def stakes(part, half, places, height):
    for y in places:
        part.box((2 * half, 0.14, 0.12), (0, y, 0.06), "sleeper")
        for side in SIDES:
            part.box((0.08, 0.12, height), (side * half, y, height / 2), "frame", tint=1.3)


def logs(name):
    """4.5 m long and 1.95 m high."""
    model, part = scenery(name, 0.35)
    stakes(part, 0.9, (-1.5, 1.5), 2.05)
    for row, count in enumerate((4, 3, 4, 3, 4)):
        for i in range(count):
            radius, off = part.random.uniform(0.18, 0.215), part.random.uniform(-0.15, 0.15)
            at = ((i - (count - 1) / 2) * 0.425, off, 0.32 + row * 0.36)
            part.lathe([(radius, -2.2), (radius, 2.2)], "sleeper", 7, axis="y", at=at, tint=part.random.uniform(1, 1.25))
            part.lathe([(radius - 0.03, -2.21), (radius - 0.03, 2.21)], "khaki", 7, axis="y", at=at, tint=part.random.uniform(1.05, 1.25))
    model.save()


def pipes(name):
    """Four of concrete, 4 m long and 1.9 m high."""
    model, part = scenery(name, 0.5)
    stakes(part, 0.92, (-1.3, 1.3), 1.95)
    for x in (-0.44, 0.44):
        for z in (0.56, 1.44):
            at = (x, part.random.uniform(-0.1, 0.1), z)
            part.lathe([(0.44, -2), (0.44, -1.7), (0.4, -1.6), (0.4, 1.6), (0.44, 1.7), (0.44, 2)], "wagon-pale", 12, axis="y", at=at)
            part.lathe([(0.32, -2.005), (0.32, 2.005)], "frame", 12, axis="y", at=at, tint=0.7)
    model.save()


def sheeted(name):
    """A machine under a tarpaulin, 3 m long and 2 m high."""
    model, part = scenery(name, 0.5)
    part.box((1.8, 3, 0.16), (0, 0, 0.08), "wood")
    rings = [((0, 0, 0.16), 0.98, 1.62), ((0, 0, 0.8), 0.93, 1.56), ((0, 0, 1.5), 0.95, 1.58), ((0, 0.1, 1.95), 0.8, 1.3), ((0, 0.1, 2.02), 0.4, 0.9)]
    part.loft(rings, "khaki", sides=16, power=0.3, rough=0.035, tint=1.15)
    for turn in (0, 180):
        with part.within(turn=(0, 0, turn)):
            for side in SIDES:
                part.beam((side * 0.8, -1.63, 0.15), (-side * 0.7, -1.6, 1.55), (0.02, 0.06), "frame", tint=1.3)
    for y in (-0.8, 0.8):
        way = [(-0.97, y, 0.1), (-0.95, y, 1.5), (-0.8, y, 1.99), (0, y, 2.07), (0.8, y, 1.99), (0.95, y, 1.5), (0.97, y, 0.1)]
        for a, b in zip(way, way[1:]):
            part.beam(a, b, (0.06, 0.015), "frame", tint=1.3)
    model.save()


def girders(name):
    """Cover: short girders on timber, 1.6 x 0.6 m and 1 m high."""
    model, part = scenery(name, 0.3)
    for row in range(3):
        z = row * 0.335
        for x in (-0.55, 0.55):
            part.box((0.1, 0.62, 0.07), (x, 0, z + 0.035), "wood")
        for y in (-0.16, 0.16):
            off, tint = part.random.uniform(-0.04, 0.04), part.random.uniform(0.85, 1.05)
            part.box((1.55, 0.04, 0.24), (off, y, z + 0.2), "wagon-pale", tint=tint * 0.85)
            for up in (0.085, 0.315):
                part.box((1.55, 0.26, 0.03), (off, y, z + up), "wagon-pale", tint=tint)
    model.save()


def stage(name):
    """Cases to stand on, 1.7 x 2 m and 1.2 m high, with smaller ones as steps behind them."""
    model, part = scenery(name, 0.4)
    for x in (-0.43, 0.43):
        part.box((0.84, 2, 1.2), (x, 0, 0.6), "khaki", bevel=0.02, tint=part.random.uniform(1, 1.15))
        for z in (0.08, 0.6, 1.12):
            part.box((0.86, 2.02, 0.07), (x, 0, z), "frame", tint=1.4)
        part.stencil("27", (x, -1.005, 0.87), 0.24, "frame")
    for step in range(4):
        high = 0.96 - 0.24 * step
        part.box((1.7, 0.4, high), (0, 1.2 + 0.4 * step, high / 2), "wood", bevel=0.015)
    model.save()


def valve(name):
    """A stub of pipe that stands 0.4 m out of a tank, with a flange that has sprung; and its wheel."""
    model = Model("rail/" + name, reach=0.2, ground=False, plain=True)
    part = model.part("Pipe")
    part.lathe([(0.24, -0.1), (0.24, 0.05), (0.12, 0.05), (0.12, 0.2), (0.17, 0.22), (0.17, 0.36), (0.04, 0.4), (0.04, 0.5)], "steel", 8, axis="y")
    part.rod((0, -0.28, 0), (0, -0.28, -0.45), 0.09, "steel", 8)
    part.rod((0, -0.28, -0.4), (0, -0.28, -0.46), 0.15, "frame", 8)
    wheel = model.part("Wheel", at=(0, -0.5, 0))
    rim = [(0.3 * math.cos(a), 0, 0.3 * math.sin(a)) for a in (math.pi * i / 6 for i in range(13))]
    for a, b in zip(rim, rim[1:]):
        wheel.rod(a, b, 0.045, "danger", 5, tint=1.2)
    for spoke in rim[:12:4]:
        wheel.rod((0, 0, 0), spoke, 0.035, "danger", 4, tint=1.2)
    model.save()


# --- buildings ---------------------------------------------------------------------------------------------------------
def signals(name):
    """A bridge of signals, 14 m wide."""
    model, part = scenery(name, 0.4)
    gantry(part, -7, 7, (-4.5, -2.2, 0, 2.2, 4.5), height=5.2)
    model.save()


def window(part, at, width, height, paint="glass"):
    """With bars, on a face that looks along -y."""
    with part.within(at):
        part.box((width + 0.16, 0.06, height + 0.16), (0, 0, 0), "white")
        for x in SIDES:
            for row in (-1, 0, 1):
                part.box((width / 2 - 0.04, 0.02, height / 3 - 0.04), (x * width / 4, -0.03, row * height / 3), paint)
        part.box((width + 0.3, 0.18, 0.08), (0, -0.04, -height / 2 - 0.1), "masonry")


def roof(part, width, depth, eaves, ridge, over=0.5):
    """Of slates, its ridge along y."""
    slope = (ridge - eaves) / (width / 2)
    for side in SIDES:
        rows = 6
        for row in range(rows):
            a, b = ((width / 2 + over) * k / rows for k in (row, row + 1.1))
            part.beam((side * a, 0, ridge + 0.08 - a * slope), (side * b, 0, ridge + 0.14 - b * slope), (depth + 2 * over, 0.08),
                      "wagon-slate", tint=part.random.uniform(0.62, 0.78))
        for y in SIDES:
            part.beam((0, y * (depth / 2 + over), ridge), (side * (width / 2 + over), y * (depth / 2 + over), eaves - over * slope),
                      (0.06, 0.26), "white")


def dock(name):
    """A goods shed behind a ramp of 12 x 4 m that is as high as a wagon's deck. The origin is the middle of the ramp's edge.
    Steps lead up at both ends; the shed's doors, 4.4 m to each side, are open."""
    model, part = scenery(name, 0.9)
    part.box((12, 10, DECK - 0.12), (0, 5.08, DECK / 2 - 0.06), "masonry", tint=0.8, rim=0.4)
    for x in range(-5, 6, 2):
        part.box((1.98, 10.1, 0.12), (x, 5.05, DECK - 0.06), "wagon-pale", tint=part.random.uniform(0.9, 1.02))
        part.box((1, 0.02, 0.12), (x, -0.005, DECK - 0.06), "amber")
        part.box((0.2, 0.14, DECK - 0.15), (x - 1, 0.04, DECK / 2 - 0.07), "sleeper")
    for side in SIDES:
        for step in range(4):
            high = DECK - 0.24 * (step + 1)
            part.box((0.4, 2.4, high), (side * (6.2 + 0.4 * step), 2.6, high / 2), "masonry")
    top = DECK + 3.4
    for left, right in ((-6, -5.2), (-3.6, 3.6), (5.2, 6)):
        part.planks((right - left, 0.12, 3.4), round((right - left) / 0.4), "wagon-pale", ((left + right) / 2, 4.2, DECK + 1.7))
        part.box((right - left, 0.16, 0.7), ((left + right) / 2, 4.18, DECK + 0.35), "wagon-moss", tint=0.85)
        part.box((right - left - 0.1, 0.05, 3.4), ((left + right) / 2, 4.28, DECK + 1.7), "frame")
    part.box((12, 0.2, 0.9), (0, 4.2, top - 0.45), "wagon-moss", tint=0.85)
    part.box((12, 0.15, 3.4), (0, 10, DECK + 1.7), "wagon-pale")
    for side in SIDES:
        part.box((0.15, 5.8, 3.4), (side * 5.95, 7.1, DECK + 1.7), "wagon-pale")
        window(part, (side * 2.2, 4.12, DECK + 1.7), 1.1, 1.0, "lamp")
    part.planks((2, 0.08, 2.4), 6, "wagon-slate", (0, 4.08, DECK + 1.22))
    part.stencil("07", (0, 4.03, DECK + 1.8), 0.6, tint=1.2)
    with part.within((0, 6.2, 0)):
        part.prism([(-6, top), (6, top), (0, top + 1.9)], 7.6, "frame", axis="y")
        for i in range(30):
            x = -5.8 + 0.4 * i
            high = 1.9 * (1 - abs(x) / 6) + 0.25
            part.box((0.385, 0.06, high), (x, -3.84, top - 0.25 + high / 2), "wagon-moss", tint=part.random.uniform(0.85, 1.05))
        roof(part, 12, 7.6, top, top + 1.9)
        part.disc(0.42, (0, -3.88, top + 0.75), "white", inner=0.32)
        part.disc(0.32, (0, -3.88, top + 0.75), "glass")
    for x in (-5.9, -3.3, 3.3, 5.9):
        part.beam((x, 4.1, top - 1.5), (x, 2.5, top - 0.1), (0.12, 0.12), "sleeper")
    model.save()


def station(name):
    """A house of two floors, 14 m along x and 7 m deep, on a terrace as high as a platform, with a clock in its gable."""
    model, part = scenery(name, 1.0)
    part.box((20, 11, DECK), (0, 0, DECK / 2), "masonry", rim=0.5)
    with part.within((0, 0.8, DECK)):
        part.box((14, 7, 6), (0, 0, 3), "white", rim=0.6, tint=0.95)
        part.box((14.1, 7.1, 0.9), (0, 0, 0.45), "masonry", tint=0.8)
        part.box((14.1, 7.1, 0.2), (0, 0, 3.2), "wagon-moss", tint=0.8)
        with part.within(turn=(0, 0, 90)):
            part.prism([(-3.5, 6), (3.5, 6), (0, 8.2)], 14, "wagon-moss", axis="y")
            roof(part, 7, 14, 6, 8.2)
        with part.within((0, -2, 0)):
            part.prism([(-2.2, 0), (2.2, 0), (2.2, 6.4), (0, 8), (-2.2, 6.4)], 4, "white", axis="y")
            roof(part, 4.4, 4, 6.4, 8, 0.35)
            part.box((1.7, 0.1, 2.5), (0, -2, 1.25), "wagon-moss", tint=0.7)
            window(part, (0, -2.02, 4.4), 1.4, 1.4, "lamp")
            part.disc(0.62, (0, -2.01, 6.4), "frame", inner=0.52)
            part.box((0.06, 0.02, 0.32), (0, -2.02, 6.26), "rubber")
            part.box((0.44, 0.02, 0.04), (0.18, -2.02, 6.5), "rubber", turn=(0, -30, 0))
        for z in (1.9, 4.5):
            for x in (-5.6, -3.5, 3.5, 5.6):
                window(part, (x, -3.52, z), 1.0, 1.4, part.random.choice(("lamp", "lamp", "glass")))
            for turn in (90, -90):
                with part.within(turn=(0, 0, turn)):
                    for x in (-1.6, 1.6):
                        window(part, (x, -7.02, z), 1.0, 1.4, part.random.choice(("lamp", "glass")))
        for x in (-4.5, 4.5):
            part.box((0.7, 0.7, 1.8), (x, 0.4, 8.3), "masonry", bevel=0.03)
    model.save()


run({make.__name__: make for make in (logs, pipes, sheeted, girders, stage, valve, signals, dock, station)})
