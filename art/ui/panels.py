"""What the interface's boxes, buttons and bars are stretched from: `python3 ui/panels.py [SHEET.png]`.

Made for a canvas of 1080 x 1920. The corners at the top left and bottom right are cut; bars and icons are white, to be
tinted where they are used.
"""
import math
import os
import sys

import cairo
import numpy
from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from palette import ACCENT
from pictures import Canvas, save

INK = (0.075, 0.085, 0.078)  # the panels' dark green-grey


def rgb(colour):
    return tuple(int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5))


def mixed(colour, other, share):
    return tuple(a + (b - a) * share for a, b in zip(colour, other))


def cut_box(pen, x, y, width, height, cut, soft=4):
    """A box with cut corners at the top left and bottom right and slightly round ones elsewhere."""
    pen.new_path()
    pen.move_to(x + cut, y)
    pen.arc(x + width - soft, y + soft, soft, -math.pi / 2, 0)
    pen.line_to(x + width, y + height - cut)
    pen.line_to(x + width - cut, y + height)
    pen.arc(x + soft, y + height - soft, soft, math.pi / 2, math.pi)
    pen.line_to(x, y + cut)
    pen.close_path()


def panel(fill, alpha, edge_alpha, size=96, cut=16):
    canvas = Canvas(size, size)
    cut_box(canvas.pen, 0, 0, size, size, cut)
    canvas.pen.set_source_rgba(*fill, alpha)
    canvas.pen.fill()
    cut_box(canvas.pen, 1, 1, size - 2, size - 2, cut - 0.6)
    canvas.pen.set_source_rgba(1, 0.95, 0.85, edge_alpha)
    canvas.pen.set_line_width(2)
    canvas.pen.stroke()
    return canvas.pixels()


def button(face, size=112, cut=18, lip=7):
    """A face with a light upper edge on a darker lip."""
    canvas = Canvas(size, size)
    pen = canvas.pen
    cut_box(pen, 0, 0, size, size, cut)
    pen.set_source_rgb(*mixed(face, (0, 0, 0), 0.45))
    pen.fill()
    height = size - lip
    shine = cairo.LinearGradient(0, 0, 0, height)
    shine.add_color_stop_rgb(0, *mixed(face, (1, 1, 1), 0.12))
    shine.add_color_stop_rgb(1, *mixed(face, (0, 0, 0), 0.04))
    cut_box(pen, 0, 0, size, height, cut)
    pen.set_source(shine)
    pen.fill()
    cut_box(pen, 1.5, 1.5, size - 3, height - 3, cut - 1)
    pen.set_source_rgba(1, 1, 1, 0.28)
    pen.set_line_width(3)
    pen.stroke()
    return canvas.pixels()


def button_round(size=192):
    canvas, middle = Canvas(size, size), size / 2
    for radius, alpha, width in ((middle - 4, 0.55, 0), (middle - 4, 0.75, 4)):
        canvas.pen.new_path()
        canvas.pen.arc(middle, middle, radius, 0, 2 * math.pi)
        canvas.pen.set_source_rgba(*((1, 0.95, 0.85) if width else INK), alpha)
        canvas.pen.set_line_width(width)
        canvas.pen.stroke() if width else canvas.pen.fill()
    return canvas.pixels()


def tab(size=96):
    """For the tab that is open: its foot glows in the accent colour."""
    canvas, pen = Canvas(size, size), None
    pen = canvas.pen
    glow = cairo.LinearGradient(0, 0, 0, size)
    glow.add_color_stop_rgba(0.15, *rgb(ACCENT), 0)
    glow.add_color_stop_rgba(1, *rgb(ACCENT), 0.30)
    pen.set_source(glow)
    pen.rectangle(0, 0, size, size)
    pen.fill()
    pen.set_source_rgb(*rgb(ACCENT))
    pen.rectangle(0, size - 6, size, 6)
    pen.fill()
    return canvas.pixels()


def bar(back, width=64, height=32, cut=8):
    canvas = Canvas(width, height)
    cut_box(canvas.pen, 0, 0, width, height, cut, soft=3)
    canvas.pen.set_source_rgba(*(INK if back else (1, 1, 1)), 0.8 if back else 1)
    canvas.pen.fill()
    if back:
        cut_box(canvas.pen, 1, 1, width - 2, height - 2, cut - 0.5, soft=3)
        canvas.pen.set_source_rgba(1, 0.95, 0.85, 0.25)
        canvas.pen.set_line_width(2)
        canvas.pen.stroke()
    else:
        canvas.pen.rectangle(0, height * 0.62, width, height)
        canvas.pen.set_operator(cairo.OPERATOR_ATOP)
        canvas.pen.set_source_rgba(0, 0, 0, 0.14)
        canvas.pen.fill()
    return canvas.pixels()


def gradient(size=128):
    """White, from clear at the top to full at the bottom."""
    fade = numpy.linspace(0, 1, size)
    alpha = numpy.repeat((fade * fade * (3 - 2 * fade))[:, None], 8, 1)
    return numpy.dstack([numpy.ones((size, 8, 3)), alpha])


def ring(size=256, width=10):
    canvas = Canvas(size, size)
    canvas.pen.set_source_rgb(1, 1, 1)
    canvas.pen.arc(size / 2, size / 2, size / 2 - width / 2 - 1, 0, 2 * math.pi)
    canvas.pen.set_line_width(width)
    canvas.pen.stroke()
    return canvas.pixels()


def crosshair(size=128):
    """Four strokes and a dot, white in a thin dark rim, so that it shows on white sacks as on shadow."""
    canvas, middle = Canvas(size, size), size / 2
    pen = canvas.pen
    for colour, alpha, extra in (((0, 0, 0), 0.8, 5), ((1, 1, 1), 1, 0)):
        pen.set_source_rgba(*colour, alpha)
        pen.set_line_width(5 + extra)
        for x, y in ((1, 0), (-1, 0), (0, 1), (0, -1)):
            pen.move_to(middle + x * (26 - extra / 2), middle + y * (26 - extra / 2))
            pen.line_to(middle + x * (50 + extra / 2), middle + y * (50 + extra / 2))
        pen.stroke()
        pen.arc(middle, middle, 4 + extra / 2, 0, 2 * math.pi)
        pen.fill()
    return canvas.pixels()


PIECES = {  # name: (pixels, border: left, bottom, right, top)
    "panel": (panel(INK, 0.78, 0.22), [24, 24, 24, 24]),
    "panel-solid": (panel((0.125, 0.14, 0.128), 1, 0.16), [24, 24, 24, 24]),
    "button": (button((0.29, 0.32, 0.28)), [28, 32, 28, 28]),
    "button-accent": (button(rgb(ACCENT)), [28, 32, 28, 28]),
    "button-round": (button_round(), None),
    "slot": (panel((0.03, 0.035, 0.03), 0.6, 0.3, size=96, cut=12), [20, 20, 20, 20]),
    "tab": (tab(), [4, 8, 4, 4]),
    "bar-back": (bar(True), [12, 12, 12, 12]),
    "bar-fill": (bar(False), [12, 12, 12, 12]),
    "gradient": (gradient(), None),
    "ring": (ring(), None),
    "crosshair": (crosshair(), None),
}


def stretched(pixels, border, width, height):
    """The piece as the engine draws it at another size."""
    def spread(size, low, high, wanted):
        at = numpy.arange(wanted)
        inner = low + (at - low) * (size - low - high) / max(wanted - low - high, 1)
        return numpy.where(at < low, at, numpy.where(at >= wanted - high, at - wanted + size, inner)).astype(int)
    left, bottom, right, top = border
    return pixels[spread(pixels.shape[0], top, bottom, height)][:, spread(pixels.shape[1], left, right, width)]


def sheet(path):
    """All pieces on sand, those with a border stretched."""
    page = Image.new("RGB", (1080, 1320), "#9A7A55")
    x = y = 20
    for name, (pixels, border) in PIECES.items():
        if border:
            pixels = stretched(pixels, border, 480, 36 if "bar" in name else 120 if "button" in name else 190)
        picture = Image.fromarray((pixels * 255).astype("uint8"))
        if x + picture.width > 1060:
            x, y = 20, y + 210
        page.paste(picture, (x, y), picture)
        x += picture.width + 20
    page.save(path)


for key, (pixels, border) in PIECES.items():
    save("ui/" + key, pixels, border)
if len(sys.argv) > 1:
    sheet(sys.argv[1])
