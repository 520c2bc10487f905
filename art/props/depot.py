"""A small depot and what moves about it: `blender -b -P props/depot.py -- [NAME ...]`. Fronts look along -y.

Gate, door and hatch are models of their own, their origins where they slide or hinge; `depot` has the places for them.
"""
import math
import os
import sys

import bpy

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import MODELS, Model, run

WIDE, HIGH, DEEP, WALL = 6.0, 5.1, 4.0, 0.24
# left, right, lower and upper edge of each opening in the front
OPENINGS = {"gate": (-2.4, 0.2, 0, 2.5), "door": (1.15, 2.1, 0, 2.1), "hatch": (1.0, 2.25, 3.15, 4.15)}


def depot(name):
    """Two storeys of plastered concrete: a wide gate, a door beside it, and a hatch to load through above that."""
    model = Model(name, reach=1.0)
    part = model.part("Depot")
    edges = [sorted({-WIDE / 2, WIDE / 2, *(e for o in OPENINGS.values() for e in o[:2])}),
             sorted({0, 1.0, 2.85, HIGH, *(e for o in OPENINGS.values() for e in o[2:])})]
    for left, right in zip(edges[0], edges[0][1:]):
        for low, high in zip(edges[1], edges[1][1:]):
            x, z = (left + right) / 2, (low + high) / 2
            if not any(o[0] < x < o[1] and o[2] < z < o[3] for o in OPENINGS.values()):
                part.box((right - left, WALL, high - low), (x, 0, z), "teal" if high <= 1.0 else "concrete", rim=0.2)
    for side in (-1, 1):
        part.box((WALL, DEEP, HIGH), (side * (WIDE - WALL) / 2, DEEP / 2, HIGH / 2), "concrete", rim=0.4)
        part.box((0.34, 0.34, HIGH), (side * (WIDE / 2 - 0.1), -0.02, HIGH / 2), "concrete", bevel=0.02, rim=0.3)
    part.box((WIDE, WALL, HIGH), (0, DEEP, HIGH / 2), "concrete", rim=0.4)
    part.box((WIDE + 0.4, DEEP + 0.5, 0.16), (0, DEEP / 2, HIGH + 0.06), "concrete", bevel=0.03)
    part.box((WIDE + 0.1, 0.34, 0.12), (0, -0.02, 2.92), "concrete", bevel=0.02)
    part.box((WIDE, DEEP, 0.04), (0, DEEP / 2, 0.02), "gravel", tint=0.7)
    for left, right, low, high in OPENINGS.values():  # frames of steel
        for x in (left - 0.035, right + 0.035):
            part.box((0.07, 0.32, high - low + 0.07), (x, -0.02, (low + high + 0.07) / 2), "dark-steel", bevel=0.008)
        part.box((right - left + 0.14, 0.32, 0.07), ((left + right) / 2, -0.02, high + 0.035), "dark-steel", bevel=0.008)
    left, right, low, _ = OPENINGS["hatch"]
    part.box((right - left + 0.3, 0.3, 0.07), ((left + right) / 2, -0.12, low - 0.03), "concrete", bevel=0.015)
    part.beam((1.62, 0.1, 4.75), (1.62, -1.1, 4.75), (0.12, 0.14), "wood-grey", bevel=0.01)  # the hoist
    part.rod((1.62, -1.0, 4.68), (1.62, -1.0, 4.2), 0.012, "dark-steel", 5)
    part.lathe([(0.06, -0.03), (0.06, 0.03)], "dark-steel", 8, axis="y", at=(1.62, -1.0, 4.2))
    part.stencil("27", (-1.1, -0.126, 3.72), 0.62, tint=1.05)
    part.rod((-2.75, -0.16, 0.1), (-2.75, -0.16, 5.0), 0.045, "rust", 6)  # the gutter's pipe
    part.box((0.34, 0.12, 0.5), (0.67, -0.18, 1.35), "olive", bevel=0.015)
    part.rod((0.67, -0.16, 1.6), (0.67, -0.16, 2.85), 0.018, "dark-steel", 5)
    with part.within((-1.1, -0.16, 4.6), (0, 0, 0)):  # a hood for a lamp above the gate
        part.prism([(0.02, 0), (-0.34, -0.06), (-0.34, -0.02), (0.02, 0.1)], 0.9, "dark-steel", axis="x", bevel=0.006)
    model.save()


def gate(name):
    """The gate: ribbed tin with a warning stripe, its origin in the middle of its lower edge."""
    left, right, _, high = OPENINGS["gate"]
    wide, ribs = right - left + 0.14, 11
    model = Model(name, reach=0.5)
    part = model.part("Gate")
    part.box((wide, 0.03, high + 0.06), (0, 0, high / 2 + 0.03), "rust", tint=0.9)
    for i in range(ribs):
        part.box((wide - 0.04, 0.035, 0.13), (0, -0.022, 0.42 + i * (high - 0.4) / ribs), "rust", bevel=0.012,
                 tint=part.random.uniform(0.95, 1.08))
    stripes, width = 13, wide / 13
    for i in range(stripes):
        x = i * width - wide / 2
        part.solid([(x, -0.045, 0.04), (x + width, -0.045, 0.04), (x + width, -0.045, 0.3), (x, -0.045, 0.3)],
                   [(0, 1, 2, 3)], "amber" if i % 2 else "dark-steel", bare=True)
    part.box((wide, 0.06, 0.34), (0, -0.012, 0.17), "dark-steel", bevel=0.01)
    part.box((0.3, 0.05, 0.04), (0, -0.07, 0.62), "steel", bevel=0.01)
    model.save()


def door(name):
    """A leaf of sheet steel, hinged at its left edge."""
    left, right, _, high = OPENINGS["door"]
    wide = right - left
    model = Model(name, reach=0.4)
    part = model.part("Door")
    part.box((wide - 0.02, 0.05, high - 0.03), (wide / 2, 0, high / 2), "olive", bevel=0.01, rim=0.12)
    for z in (0.55, 1.5):
        part.box((wide - 0.24, 0.02, 0.72), (wide / 2, -0.03, z), "olive", bevel=0.012, tint=0.92)
    part.box((0.3, 0.012, 0.18), (wide / 2, -0.044, 1.55), "amber", tint=1.05)
    for side in (-1, 1):
        part.rod((wide - 0.13, side * 0.07, 1.02), (wide - 0.27, side * 0.07, 1.02), 0.014, "steel", 6)
        part.rod((wide - 0.13, 0, 1.02), (wide - 0.13, side * 0.08, 1.02), 0.014, "steel", 6)
    for z in (0.3, 1.8):
        part.rod((0, -0.03, z - 0.07), (0, -0.03, z + 0.07), 0.02, "dark-steel", 6)
    model.save()


def hatch(name):
    """A hatch of boards, hinged at its upper edge: it hangs down from its origin."""
    left, right, low, high = OPENINGS["hatch"]
    model = Model(name, reach=0.4)
    part = model.part("Hatch")
    part.planks((right - left - 0.02, 0.04, high - low - 0.02), 6, "wood", (0, 0, (low - high) / 2), uneven=0.01)
    for z in (-0.2, low - high + 0.2):
        part.box((right - left - 0.1, 0.03, 0.1), (0, -0.034, z), "wood-grey", bevel=0.008)
    model.save()


def wall_lamp(name):
    """A lamp on a wall: its cage looks along -y; the bulb is an object of its own, for lamps that are out."""
    model = Model(name, reach=0.2, ground=False)
    part = model.part("Lamp")
    part.lathe([(0.1, 0), (0.1, 0.04), (0.07, 0.06)], "dark-steel", 10, axis="y", turn=(0, 0, 180))
    for i in range(6):
        angle = math.pi * i / 3
        x, z = 0.075 * math.cos(angle), 0.075 * math.sin(angle)
        part.rod((x, -0.05, z), (x * 0.8, -0.2, z * 0.8), 0.006, "dark-steel", 4)
    part.lathe([(0.066, 0.195), (0.066, 0.207)], "dark-steel", 10, axis="y", turn=(0, 0, 180))
    model.part("Bulb").loft([((0, -0.05, 0), 0.045, 0.045), ((0, -0.15, 0), 0.052, 0.052), ((0, -0.185, 0), 0.025, 0.025)],
                            "lamp", 8, v=(0, 0, 1), tint=1.25)
    model.save()


# --- the pump ------------------------------------------------------------------------------------------------------------
PIVOT, REACH = 2.75, 1.5     # the beam's height, and how far it reaches to both sides
CRANK, ARM, ROD = (1.5, 0.95), 0.42, 1.8  # the crank's place, its length, and the rod's from there to the beam


def linkage(turn):
    """The beam's angle for a crank that is turned so far, and where the crank holds the rod."""
    pin = CRANK[0] + ARM * math.sin(turn), CRANK[1] + ARM * math.cos(turn)
    low, high = -0.8, 0.8
    for _ in range(40):  # the higher the beam's end, the longer the rod that reaches it
        angle = (low + high) / 2
        end = REACH * math.cos(angle), PIVOT + REACH * math.sin(angle)
        low, high = (low, angle) if math.dist(pin, end) > ROD else (angle, high)
    return angle, pin


def oil_pump(name):
    """A pump over an oil well, 3.7 m long and as high, with the clip of one stroke: its head is to the left."""
    model = Model(name, reach=0.6)
    frame = model.part("Frame")
    frame.box((4.1, 1.1, 0.16), (0.1, 0, 0.08), "concrete", bevel=0.03)
    for y in (-0.36, 0.36):
        frame.box((3.9, 0.12, 0.14), (0.15, y, 0.23), "dark-steel", bevel=0.01)
        frame.beam((-0.55, y, 0.25), (0, y * 0.35, PIVOT - 0.08), (0.09, 0.09), "olive", bevel=0.008)
        frame.beam((0.6, y, 0.25), (0, y * 0.35, PIVOT - 0.08), (0.09, 0.09), "olive", bevel=0.008)
        frame.beam((-0.3, y * 0.8, 1.35), (0.33, y * 0.8, 1.35), (0.05, 0.05), "olive")
    frame.box((0.34, 0.4, 0.1), (0, 0, PIVOT - 0.06), "dark-steel", bevel=0.01)
    frame.box((0.62, 0.5, 0.75), (CRANK[0], 0, 0.62), "olive", bevel=0.03)
    frame.box((0.5, 0.44, 0.42), (2.15, 0, 0.42), "dark-steel", bevel=0.03)
    frame.lathe([(0.14, 0.16), (0.14, 0.32), (0.07, 0.34), (0.07, 0.8), (0.1, 0.82), (0.1, 0.92)], "rust", 8,
                at=(-REACH - 0.12, 0, 0))
    frame.rod((-REACH - 0.12, 0, 0.6), (-REACH - 0.6, 0, 0.6), 0.045, "rust", 6)

    beam = model.part("Beam", at=(0, 0, PIVOT))
    beam.box((2 * REACH + 0.1, 0.16, 0.22), (0, 0, 0.06), "olive", bevel=0.015)
    head = [(-REACH + 0.1 - 0.26 * math.cos(a) , 0.62 * math.sin(a)) for a in (-1.25, -0.85, -0.4, 0, 0.4, 0.85, 1.25)]
    beam.prism([(-REACH + 0.14, -0.5), *head, (-REACH + 0.14, 0.5)], 0.2, "amber", axis="y", bevel=0.012)
    beam.box((0.2, 0.3, 0.12), (REACH, 0, -0.02), "dark-steel", bevel=0.01)

    crank = model.part("Crank", at=(CRANK[0], 0, CRANK[1]))
    for y in (-0.34, 0.34):
        crank.box((0.14, 0.07, ARM + 0.75), (0, y, -0.1), "dark-steel", bevel=0.01)
        crank.prism([(-0.3, -0.62), (-0.22, -0.78), (0.22, -0.78), (0.3, -0.62), (0.24, -0.25), (-0.24, -0.25)], 0.12, "rust",
                    axis="y", at=(0, y * 1.28, 0), bevel=0.015)
    rod = model.part("Rod", at=(CRANK[0], 0, CRANK[1] + ARM))
    for y in (-0.44, 0.44):
        rod.beam((0, y, -0.05), (0, y * 0.35, ROD), (0.05, 0.05), "steel")
    cable = model.part("Cable", at=(-REACH - 0.12, 0, 0))
    cable.rod((0, 0, 0.8), (0, 0, PIVOT + 0.1), 0.014, "steel", 5)
    cable.box((0.2, 0.14, 0.06), (0, 0, 1.55), "dark-steel", bevel=0.008)
    model.save()

    scene, things = bpy.context.scene, bpy.data.objects
    scene.render.fps, steps, seconds = 24, 32, 4
    scene.frame_end = seconds * scene.render.fps
    for step in range(steps + 1):
        turn = 2 * math.pi * step / steps
        angle, pin = linkage(turn)
        end = REACH * math.cos(angle), PIVOT + REACH * math.sin(angle)
        things["Beam"].rotation_euler[1] = -angle
        things["Crank"].rotation_euler[1] = turn
        things["Rod"].location = pin[0], 0, pin[1]
        things["Rod"].rotation_euler[1] = math.atan2(end[0] - pin[0], end[1] - pin[1])
        things["Cable"].location[2] = -REACH * angle
        for thing, moved in (("Beam", "rotation_euler"), ("Crank", "rotation_euler"), ("Rod", "rotation_euler"),
                             ("Rod", "location"), ("Cable", "location")):
            things[thing].keyframe_insert(moved, frame=step * scene.frame_end / steps)
    bpy.ops.export_scene.gltf(filepath=os.path.join(MODELS, name + ".glb"), export_nla_strips=False, export_force_sampling=True)


run({
    "depot": depot,
    "gate": gate,
    "door": door,
    "hatch": hatch,
    "wall-lamp": wall_lamp,
    "oil-pump": oil_pump,
})
