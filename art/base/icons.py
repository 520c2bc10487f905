"""The pictures on the base's cards: `python3 base/icons.py`."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import Canvas, save


def shape(pen, colour, *corners):
    pen.set_source_rgb(*colour)
    for corner in corners:
        pen.line_to(*corner)
    pen.close_path()
    pen.set_line_width(4)
    pen.fill_preserve()
    pen.stroke()


def line(pen, colour, width, *corners):
    pen.set_source_rgb(*colour)
    pen.set_line_width(width)
    for corner in corners:
        pen.line_to(*corner)
    pen.stroke()


def tank(pen):
    armour, light = (.50, .60, .34), (.64, .74, .44)
    line(pen, armour, 7, (52, 36), (94, 27))
    shape(pen, light, (24, 46), (29, 28), (53, 28), (63, 46))
    line(pen, (.18, .62, .92), 5, (30, 38), (52, 38))
    shape(pen, armour, (6, 62), (11, 49), (76, 49), (92, 62))
    line(pen, (.36, .37, .38), 22, (18, 73), (80, 73))
    pen.set_source_rgb(*light)
    for i in range(5):
        pen.arc(18 + 15.5 * i, 73, 6, 0, 2 * math.pi)
        pen.fill()


def blueprint(pen):
    white = (.92, .97, 1)
    shape(pen, (.16, .45, .85), (16, 20), (92, 20), (92, 82), (16, 82))
    line(pen, (.42, .68, .98), 16, (13, 18), (13, 78))
    line(pen, white, 4, (32, 40), (82, 40), (82, 48), (58, 48), (56, 54), (48, 54), (45, 68), (34, 68), (38, 49), (32, 47), (32, 40))
    line(pen, white, 2.5, (32, 30), (82, 30))
    line(pen, white, 2.5, (62, 72), (82, 72))


for draw in tank, blueprint:
    canvas = Canvas(128, 128, 1.28)
    draw(canvas.pen)
    save("ui/base/" + draw.__name__, canvas.pixels())
