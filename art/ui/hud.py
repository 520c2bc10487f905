"""What the HUD and the tutorials are drawn with: `python3 ui/hud.py`.

Markers are white in a thin dark rim, to be tinted where they are used and to show on sand as on shadow.
"""
import math
import os
import sys

import numpy

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import Canvas, save


def rimmed(size, width, trace, rim=6):
    """Strokes what `trace` draws around the middle, first wider and dark, then white."""
    canvas = Canvas(size, size)
    pen = canvas.pen
    pen.translate(size / 2, size / 2)
    for colour, extra in (((0, 0, 0, 0.75), rim), ((1, 1, 1, 1), 0)):
        pen.new_path()
        trace(pen)
        pen.set_source_rgba(*colour)
        pen.set_line_width(width + extra)
        pen.stroke()
    return canvas.pixels()


def spokes(inner, outer, angles):
    def trace(pen):
        for angle in map(math.radians, angles):
            pen.move_to(inner * math.cos(angle), inner * math.sin(angle))
            pen.line_to(outer * math.cos(angle), outer * math.sin(angle))
    return trace


def arcs(radius, spans):
    def trace(pen):
        for start, end in spans:
            pen.new_sub_path()
            pen.arc(0, 0, radius, math.radians(start), math.radians(end))
    return trace


def launcher_sight(pen):
    """A chevron on the point, wings beside it and a ladder below."""
    pen.move_to(-26, 26), pen.line_to(0, 0), pen.line_to(26, 26)
    spokes(52, 104, (0, 180))(pen)
    for down, half in ((52, 20), (76, 12)):
        pen.move_to(-half, down), pen.line_to(half, down)


def corners(pen):
    for _ in range(4):
        pen.rotate(math.pi / 2)
        pen.move_to(72, 116), pen.line_to(116, 116), pen.line_to(116, 72)


def barred(pen):
    arcs(96, ((0, 360),))(pen)
    spokes(-96, 96, (45,))(pen)


def chevron(pen):
    pen.move_to(-34, 16), pen.line_to(0, -18), pen.line_to(34, 16)


def eight(pen):
    for step in range(121):
        turn = step / 120 * 2 * math.pi
        pen.line_to(230 * math.sin(turn), 70 * math.sin(2 * turn))


def edge(colour, reach, strength, size=128):
    """A glow along the screen's edges that leaves the middle, where the fight is, clear."""
    at = numpy.abs(numpy.linspace(-1, 1, size))
    out = (at[None, :] ** 4 + at[:, None] ** 5) ** (1 / 4)
    glow = numpy.clip((out - (1 - reach)) / (reach + 0.08), 0, 1) ** 1.7
    shade = numpy.array(colour)[None, None, :] * (1 - 0.35 * glow[:, :, None] ** 2)
    return numpy.dstack([shade, glow * strength])


def glow(size=64):
    """Lies behind a weapon's dark picture."""
    at = numpy.linspace(-1, 1, size)
    fade = numpy.clip(1 - numpy.hypot(at[None, :], at[:, None]), 0, 1)
    return numpy.dstack([numpy.ones((size, size, 3)), fade * fade * (3 - 2 * fade)])


def frame(size=96, cut=12, width=6):
    """The outline of a slot, with a glow from its foot."""
    canvas = Canvas(size, size)
    pen, low, high = canvas.pen, width / 2, size - width / 2
    for point in ((low + cut, low), (high, low), (high, high - cut), (high - cut, high), (low, high), (low, low + cut)):
        pen.line_to(*point)
    pen.close_path()
    pen.set_source_rgba(1, 1, 1, 0.13)
    pen.fill_preserve()
    pen.set_source_rgb(1, 1, 1)
    pen.set_line_width(width)
    pen.stroke()
    return canvas.pixels()


def hand(size=256):
    """A right hand that points up; the tip of its finger is at 39 % from the left and 7 % from the top."""
    canvas = Canvas(size, size, size / 100)
    pen = canvas.pen

    def outline():
        pen.new_path()
        pen.move_to(32, 58)
        pen.line_to(32, 12)
        pen.arc(39, 12, 7, math.pi, 0)
        pen.line_to(46, 37)
        pen.arc(52.3, 38, 6.3, math.pi, 0)
        pen.arc(64.6, 42, 6, math.pi, 0)
        pen.arc(76.3, 47, 5.7, math.pi, 0)
        pen.curve_to(82, 68, 82, 74, 75, 84)
        pen.line_to(40, 84)
        pen.curve_to(34, 78, 24, 68, 15, 56)
        pen.curve_to(11, 49, 19, 44, 24, 50)
        pen.close_path()

    pen.save()
    pen.translate(2.5, 3)
    outline()
    pen.set_source_rgba(0, 0, 0, 0.3)
    pen.fill()
    pen.restore()
    outline()
    pen.set_source_rgb(1, 0.98, 0.94)
    pen.fill_preserve()
    pen.set_source_rgb(0.09, 0.1, 0.09)
    pen.set_line_width(2.8)
    pen.stroke()
    pen.set_line_width(2.2)
    for x, top in ((46, 37), (58.6, 40), (70.6, 45)):
        pen.move_to(x, top), pen.line_to(x, 53)
    pen.stroke()
    pen.rectangle(37, 84, 41, 11)  # the cuff
    pen.set_source_rgb(1, 0.69, 0.18)
    pen.fill_preserve()
    pen.set_source_rgb(0.09, 0.1, 0.09)
    pen.set_line_width(2.8)
    pen.stroke()
    return canvas.pixels()


def sign(shape, size=128):
    """A dark plate with a white edge, for what marks a man: a foe's stands on its point."""
    canvas = Canvas(size, size, size / 100)
    pen = canvas.pen
    pen.new_path()
    for point in shape:
        pen.line_to(*point)
    pen.close_path()
    pen.set_source_rgba(0, 0, 0, 0.55)
    pen.set_line_width(13)
    pen.stroke_preserve()
    pen.set_source_rgba(0.06, 0.07, 0.08, 0.62)
    pen.fill_preserve()
    pen.set_source_rgb(1, 1, 1)
    pen.set_line_width(7)
    pen.stroke()
    return canvas.pixels()


def pointer(pen):
    """An arrow's head, filled by its broad line."""
    pen.move_to(-20, 22), pen.line_to(0, -27), pen.line_to(20, 22), pen.line_to(0, 10), pen.close_path()


DIAGONALS = (45, 135, 225, 315)
save("ui/hud/hit", rimmed(192, 9, spokes(60, 86, DIAGONALS)))
save("ui/hud/on-target", rimmed(32, 12, spokes(0, 0.1, (0,)), rim=4))
save("ui/hud/launcher", rimmed(256, 7, launcher_sight))
save("ui/hud/corners", rimmed(256, 10, corners))
save("ui/hud/barred", rimmed(256, 14, barred))
save("ui/hud/chevron", rimmed(96, 14, chevron))
save("ui/hud/foe", sign(((50, 8), (92, 50), (50, 92), (8, 50))))
save("ui/hud/pointer", rimmed(96, 12, pointer))
save("ui/hud/arming", rimmed(256, 18, arcs(112, ((0, 360),))))
save("ui/hud/eight", rimmed(512, 10, eight)[160:352])
save("ui/hud/edge-hurt", edge((0.9, 0.05, 0.03), 0.42, 0.92))
save("ui/hud/edge-heal", edge((0.35, 1, 0.5), 0.34, 0.7))
save("ui/hud/glow", glow())
save("ui/hud/frame", frame(), [20, 20, 20, 20])
save("ui/hud/hand", hand())
