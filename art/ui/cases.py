"""The wheel of fortune, its pointer and its icon, and the back of a case's card: `python3 ui/cases.py`."""
import math
import os
import sys

import cairo

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES

GOLD, DEEP, LIGHT, INK = "#FFB02E", "#B86E14", "#FFE39A", "#14181A"
# Counter-clockwise from the top, as the prizes of templates/chains/wheel stand.
WEDGES = ["#2B3337", "#1F4A66", "#2B3337", "#3C4A3A", "#2B3337", "#4A3570", "#3C4A3A", "#8F4E12"]


def paint(pen, colour, alpha=1):
    pen.set_source_rgba(*(int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5)), alpha)


def picture(name, width, height, draw):
    """Draws around the middle."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    pen = cairo.Context(surface)
    pen.translate(width / 2, height / 2)
    draw(pen)
    surface.write_to_png(os.path.join(TEXTURES, "ui", "cases", name + ".png"))


def disc(pen, colour, radius, x=0, y=0):
    pen.arc(x, y, radius, 0, 2 * math.pi)
    paint(pen, colour)
    pen.fill()


def shape(pen, points):
    for point in points:
        pen.line_to(*point)
    pen.close_path()


def star(pen, radius, colour, shade):
    for facet in range(10):
        corners = [(radius * (.42 if k % 2 else 1), k * math.pi / 5) for k in (facet, facet + 1)]
        shape(pen, [(0, 0)] + [(far * math.sin(angle), -far * math.cos(angle)) for far, angle in corners])
        paint(pen, shade if facet % 2 else colour)
        pen.fill()


def wedge(pen, index, radius, gap=0):
    middle = -math.pi / 2 - index * math.pi / 4
    pen.move_to(gap * math.cos(middle), gap * math.sin(middle))
    pen.arc(gap * math.cos(middle), gap * math.sin(middle), radius, middle - math.pi / 8, middle + math.pi / 8)
    pen.close_path()


def wheel(pen):
    for colour, radius in (INK, 399), (DEEP, 395), (GOLD, 388), (INK, 362):
        disc(pen, colour, radius)
    for index, colour in enumerate(WEDGES):
        wedge(pen, index, 350, 6)
        paint(pen, colour)
        pen.fill_preserve()
        sheen = cairo.RadialGradient(0, 0, 60, 0, 0, 356)
        sheen.add_color_stop_rgba(0, 0, 0, 0, .45)
        sheen.add_color_stop_rgba(1, 1, 1, 1, .1)
        pen.set_source(sheen)
        pen.fill()
    for rivet in range(16):
        x, y = 375 * math.sin(rivet * math.pi / 8), 375 * math.cos(rivet * math.pi / 8)
        disc(pen, DEEP, 9, x, y)
        disc(pen, LIGHT, 6, x, y)
    for colour, radius in (INK, 76), (GOLD, 68), (INK, 59):
        disc(pen, colour, radius)
    star(pen, 46, LIGHT, GOLD)


def pointer(pen):
    shape(pen, [(-40, -48), (40, -48), (40, -20), (0, 48), (-40, -20)])
    paint(pen, INK)
    pen.set_line_width(12)
    pen.set_line_join(cairo.LINE_JOIN_ROUND)
    pen.stroke()
    for side, colour in (-1, "#FFFFFF"), (1, LIGHT):
        shape(pen, [(0, -48), (40 * side, -48), (40 * side, -20), (0, 48)])
        paint(pen, colour)
        pen.fill()


def icon(pen):
    for index in range(8):
        wedge(pen, index, 52, 8)
        paint(pen, "#FFFFFF" if index % 2 else GOLD)
        pen.fill()
    disc(pen, INK, 17)
    disc(pen, "#FFFFFF", 10)


os.makedirs(os.path.join(TEXTURES, "ui", "cases"), exist_ok=True)
picture("wheel", 800, 800, wheel)
picture("pointer", 96, 112, pointer)
picture("icon-wheel", 128, 128, icon)
