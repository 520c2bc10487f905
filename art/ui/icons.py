"""The white icons of the interface: `python3 ui/icons.py [SHEET.png]`; with a name it also saves them all at 64 pixels.

Each is drawn on 24 x 24 units, y down, within 2 to 22, lines 2.2 wide. A function per icon, named after it.
"""
import math
import os
import sys
from contextlib import contextmanager

import cairo
from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import Canvas, save

SIZE, UNITS, STROKE = 128, 24, 2.2


class Icon:
    def __init__(self):
        self.canvas = Canvas(SIZE, SIZE, SIZE / UNITS)
        self.pen = self.canvas.pen
        self.pen.set_source_rgb(1, 1, 1)

    def path(self, points, close):
        self.pen.new_path()
        for point in points:
            if len(point) == 6:
                self.pen.curve_to(*point)
            else:
                self.pen.line_to(*point)
        if close:
            self.pen.close_path()

    def line(self, *points, width=STROKE, close=False):
        """Through points; a point of six numbers is a Bézier curve."""
        self.path(points, close)
        self.pen.set_line_width(width)
        self.pen.stroke()

    def shape(self, *points, soft=1.0):
        """A filled outline whose corners are rounded by `soft` / 2; the outline grows by as much."""
        self.path(points, True)
        self.pen.set_line_width(soft)
        self.pen.fill_preserve()
        self.pen.stroke()

    def box(self, x, y, width, height, soft=1.0):
        """A filled box; `soft` rounds its corners and stays inside."""
        s = soft / 2
        self.shape((x + s, y + s), (x + width - s, y + s), (x + width - s, y + height - s), (x + s, y + height - s),
                   soft=soft)

    def disc(self, x, y, radius):
        self.pen.new_path()
        self.pen.arc(x, y, radius, 0, 2 * math.pi)
        self.pen.fill()

    def arc(self, x, y, radius, start=0, end=360, width=STROKE):
        """Degrees, clockwise from the right."""
        self.pen.new_path()
        self.pen.arc(x, y, radius, math.radians(start), math.radians(end))
        self.pen.set_line_width(width)
        self.pen.stroke()

    @contextmanager
    def cut(self):
        """What is drawn inside is taken away."""
        self.pen.set_operator(cairo.OPERATOR_DEST_OUT)
        yield
        self.pen.set_operator(cairo.OPERATOR_OVER)

    @contextmanager
    def turned(self, degrees, x=12, y=12, scale=1.0):
        self.pen.save()
        self.pen.translate(x, y)
        self.pen.rotate(math.radians(degrees))
        self.pen.scale(scale, scale)
        self.pen.translate(-x, -y)
        yield
        self.pen.restore()


# --- buttons -----------------------------------------------------------------------------------------------------------
def play(i):
    i.shape((7, 4.5), (19.5, 12), (7, 19.5), soft=2)


def pause(i):
    i.box(5, 3.5, 5, 17, 1.6)
    i.box(14, 3.5, 5, 17, 1.6)


def settings(i):
    i.disc(12, 12, 7.2)
    for turn in range(0, 360, 45):
        with i.turned(turn):
            i.shape((10.6, 3), (13.4, 3), (14.2, 6), (9.8, 6), soft=0.8)
    with i.cut():
        i.disc(12, 12, 3.2)


def back(i):
    i.line((15.5, 4), (7.5, 12), (15.5, 20), width=3)


def close(i):
    i.line((5, 5), (19, 19), width=3)
    i.line((19, 5), (5, 19), width=3)


def check(i):
    i.line((3.8, 12.8), (9.3, 18.3), (20.2, 6.2), width=3.2)


def lock(i):
    i.line((7.4, 11), (7.4, 8), (7.4, 1.9, 16.6, 1.9, 16.6, 8), (16.6, 11))
    i.box(4.5, 10.2, 15, 11.3, 2)
    with i.cut():
        i.disc(12, 14.8, 1.7)
        i.line((12, 15), (12, 17.8), width=1.7)


def plus(i):
    i.line((12, 4), (12, 20), width=3)
    i.line((4, 12), (20, 12), width=3)


def minus(i):
    i.line((4, 12), (20, 12), width=3)


def arrow_left(i):
    i.line((20.5, 12), (4.5, 12), width=2.8)
    i.line((11, 5), (4, 12), (11, 19), width=2.8)


def arrow_right(i):
    with i.turned(180):
        arrow_left(i)


def arrow_up(i):
    with i.turned(90):
        arrow_left(i)


# --- what is owned and earned --------------------------------------------------------------------------------------------
def star(i, size=1.0):
    points = []
    for k in range(10):
        radius, angle = size * (9.6, 4.3)[k % 2], math.radians(36 * k - 90)
        points.append((12 + radius * math.cos(angle), 12.8 + radius * math.sin(angle)))
    i.shape(*points, soft=1.4 * size)


def star_empty(i):
    star(i)
    with i.cut():
        star(i, 0.74)


def energy(i):
    i.shape((13.8, 2.6), (5.2, 13.4), (11, 13.4), (9.8, 21.4), (18.8, 9.9), (12.8, 9.9), soft=1)


def heart(i):
    i.shape((12, 20.2), (2.5, 13.5, 2.6, 9.6, 2.8, 8.6), (3.2, 3.6, 9.6, 2.2, 12, 7), (14.4, 2.2, 20.8, 3.6, 21.2, 8.6),
            (21.4, 9.6, 21.5, 13.5, 12, 20.2), soft=1)


def gift(i):
    i.box(2.5, 7.4, 19, 4.4, 1)
    i.box(4, 12.8, 16, 8.7, 1)
    i.line((12, 7), (8, 1.2, 3.8, 4.2, 6.6, 6.6), (12, 7), (16, 1.2, 20.2, 4.2, 17.4, 6.6), (12, 7), width=1.8)
    with i.cut():
        i.line((12, 8.6), (12, 23), width=1.7)


def trophy(i):
    i.shape((7, 3.2), (17, 3.2), (16.6, 12.6, 13.5, 14.5, 12, 14.5), (10.5, 14.5, 7.4, 12.6, 7, 3.2), soft=1)
    i.line((6.4, 5), (3, 5), (3, 9.6, 5.6, 11, 8, 11), width=1.7)
    i.line((17.6, 5), (21, 5), (21, 9.6, 18.4, 11, 16, 11), width=1.7)
    i.line((12, 14), (12, 18), width=2.4)
    i.shape((7.6, 20.9), (16.4, 20.9), (15.2, 18.2), (8.8, 18.2), soft=1)


# --- gear -----------------------------------------------------------------------------------------------------------------
def cartridge(i, x, top, bottom, width):
    half = width / 2
    i.shape((x - half, top + 6.2), (x - half, top + 3, x - 0.8, top + 0.8, x, top), (x + 0.8, top + 0.8, x + half, top + 3,
            x + half, top + 6.2), soft=0.7)
    i.box(x - half - 0.35, top + 7.7, width + 0.7, bottom - top - 7.7, 0.8)


def ammo(i):
    for x in (5.1, 12, 18.9):
        cartridge(i, x, 2.8, 21.5, 3.7)


def grenade(i):
    i.shape((12, 8.4), (18.6, 8.4, 19.6, 21.3, 12, 21.3), (4.4, 21.3, 5.4, 8.4, 12, 8.4), soft=0.8)
    i.box(9.6, 4.2, 4.8, 3.3, 0.8)
    i.line((10, 4.2), (15.5, 3), (19, 6.4), (19.4, 11.4), width=1.8)
    i.arc(6.6, 4.9, 2.3, width=1.5)
    with i.cut():
        i.line((5, 13), (19, 13), width=1.1)
        i.line((5, 17), (19, 17), width=1.1)
        i.line((12, 8.9), (12, 20.8), width=1.1)


def rifle(i):
    with i.turned(-40, 11.6, 12.6, scale=1.24):
        i.shape((7.6, 10.4), (15.6, 10.4), (15.6, 12.6), (13.4, 12.8), (7.6, 12.6), soft=0.7)  # receiver
        i.shape((1.6, 10.6), (6.9, 10.6), (6.9, 12), (4.8, 12.4), (2.2, 15), (1.6, 15), soft=0.7)  # stock
        i.line((16.4, 11.1), (23, 11.1), width=1.3)
        i.box(16, 10, 4.2, 2.5, 0.6)
        i.line((21.4, 11), (21.4, 9.2), width=0.9)
        i.shape((8.4, 13), (9.9, 13), (9, 16.2), (7.6, 16.2), soft=0.6)  # grip
        i.shape((11.6, 13), (13.6, 13), (14.8, 17.2), (12.8, 17.6), soft=0.6)  # magazine
        i.box(9.6, 7.7, 3.6, 1.7, 0.6)


def pistol(i):
    i.shape((3, 5.6), (20.6, 5.6), (20.6, 9.4), (3, 9.4), soft=1)
    i.shape((3.6, 10.9), (14.6, 10.9), (14, 12.4), (9.6, 12.9), (7.8, 19.9), (3.2, 19.9), (4.8, 13.6), soft=1)
    i.line((14, 12), (13.6, 15.9), (9.4, 15.9), width=1.4)
    with i.cut():
        for x in (4.6, 6.5, 8.4):
            i.line((x, 6.8), (x, 8.2), width=0.9)


def helmet(i):
    i.shape((2.6, 13.8), (2.2, 7, 6.6, 3.2, 12, 3.2), (17.6, 3.2, 21, 7.4, 21.4, 13.8), (16.6, 13.8), (15.2, 16), (8.2, 16),
            (7, 13.8), soft=1)
    i.line((6, 16), (8.2, 20.6), (14.4, 20.6), (17.2, 16), width=1.6)
    with i.cut():
        i.line((1.8, 11.2), (22.2, 11.2), width=1.2)
        i.box(9.8, 4.9, 4.4, 3.6, 0.6)


def vest(i):
    i.shape((5, 2.8), (8.6, 2.8), (9, 6.8, 15, 6.8, 15.4, 2.8), (19, 2.8), (19.2, 8), (20.8, 10.4), (20.8, 21.2), (3.2, 21.2),
            (3.2, 10.4), (4.8, 8), soft=1)
    with i.cut():
        i.line((2.6, 12), (21.4, 12), width=1.1)
        for x in (8.9, 15.1):
            i.line((x, 12.6), (x, 21.8), width=1.1)
        i.line((4.6, 15.2), (7.2, 15.2), width=0.9)
        i.line((10.7, 15.2), (13.3, 15.2), width=0.9)
        i.line((16.8, 15.2), (19.4, 15.2), width=0.9)


def shirt(i):
    i.shape((8.4, 3), (9.6, 6.4, 14.4, 6.4, 15.6, 3), (20, 4.8), (22.2, 11), (18.4, 12.2), (17.6, 10), (17.6, 21), (6.4, 21), (6.4, 10),
            (5.6, 12.2), (1.8, 11), (4, 4.8), soft=0.8)


def trousers(i):
    i.shape((6.4, 2.8), (17.6, 2.8), (19.4, 21.2), (14.4, 21.2), (12, 10.4), (9.6, 21.2), (4.6, 21.2), soft=0.8)
    with i.cut():
        i.line((4, 5.8), (20, 5.8), width=1.1)


def boots(i):
    i.shape((6, 2.8), (13.4, 2.8), (13.2, 11.6), (15.4, 13.2, 20.8, 13, 20.8, 17.2), (4.6, 17.2), (5.8, 11), soft=1)
    i.shape((4.2, 19.6), (21.2, 19.6), (20.8, 21.2), (12, 21.2), (11, 20.6), (9.6, 21.2), (4.2, 21.2), soft=0.8)
    with i.cut():
        for y in (6, 8.8, 11.6):
            i.line((10.6, y), (14.6, y), width=1.0)


def shield(i):
    outline = ((12, 2.6), (14.5, 4.6, 17.5, 5.3, 20.4, 5.3), (20.8, 13, 18, 18.6, 12, 21.4), (6, 18.6, 3.2, 13, 3.6, 5.3),
               (6.5, 5.3, 9.5, 4.6, 12, 2.6))
    i.shape(*outline, soft=1)
    with i.cut():
        i.shape((13, 6.4), (14.5, 7.2, 16, 7.6, 17.9, 7.7), (17.8, 12.6, 16.2, 16.2, 13, 18.2), soft=0.5)


# --- places --------------------------------------------------------------------------------------------------------------
def map_(i):
    i.shape((2.8, 5.2), (8, 3.2), (8, 18.8), (2.8, 20.8), soft=1)
    i.shape((9.6, 3.4), (14.4, 5.4), (14.4, 20.8), (9.6, 18.8), soft=1)
    i.shape((16, 5.4), (21.2, 3.2), (21.2, 18.8), (16, 20.8), soft=1)


def home(i):
    i.line((2.6, 12.2), (12, 3.6), (21.4, 12.2), width=2.4)
    i.shape((5.6, 12.6), (12, 6.9), (18.4, 12.6), (18.4, 20.8), (5.6, 20.8), soft=1)
    with i.cut():
        i.box(9.8, 14.2, 4.4, 8, 0.6)


def shop(i):
    i.line((2, 3.6), (4.8, 3.6), (7.6, 15.4), (18.6, 15.4), width=2.0)
    i.shape((6.2, 6.2), (21.4, 6.2), (19.4, 13), (7.8, 13), soft=1)
    i.disc(9, 19.6, 2)
    i.disc(17.4, 19.6, 2)


def target(i):
    i.arc(12, 12, 8.9)
    i.arc(12, 12, 4.9, width=1.9)
    i.disc(12, 12, 2)


def match(i):
    """Two sides, face to face."""
    for x in (6.4, 17.6):
        i.disc(x, 8, 3.3)
        i.shape((x - 3.6, 20.6), (x - 3.6, 12.6, x - 1.6, 13, x, 13), (x + 1.6, 13, x + 3.6, 12.6, x + 3.6, 20.6), soft=1)
    i.line((13.1, 3), (10.9, 21), width=1.5)


# --- what a soldier does ---------------------------------------------------------------------------------------------------
def run(i):
    i.disc(15.8, 4.4, 2.5)
    i.line((13.6, 8.4), (11, 13.8), width=3.6)
    i.line((11.2, 14), (15.2, 16.4), (13.8, 21.4), width=2.4)
    i.line((10.6, 14.2), (8.2, 18), (3.2, 18.2), width=2.4)
    i.line((13, 8.4), (8.4, 8), (6, 11.6), width=2)
    i.line((14, 9), (16.6, 12), (20.4, 11), width=2)


def crouch(i):
    i.disc(13.6, 5.2, 2.6)
    i.line((10.9, 9.6), (8.2, 15), width=3.8)
    i.line((8.4, 15.6), (14.8, 14.2), (15.4, 20.8), (17.6, 20.8), width=2.4)
    i.line((7.8, 15.8), (8.6, 20.8), (4.2, 20.8), width=2.4)
    i.line((11.6, 9.6), (15.2, 11.4), (20.4, 9.8), width=2)


def flag(i):
    i.line((5, 3), (5, 21.4), width=2.2)
    i.shape((6.8, 3.6), (11, 5.6, 15, 1.8, 20.6, 4), (20.6, 13.2), (15, 11, 11, 15, 6.8, 13), soft=0.8)


def aim(i):
    i.arc(12, 12, 7.4, width=2)
    for turn in range(0, 360, 90):
        with i.turned(turn):
            i.line((12, 2.2), (12, 7.4), width=2)
    i.disc(12, 12, 1.6)


def lean(i):
    i.box(2.4, 2.4, 7.4, 19.4, 1)
    with i.turned(17, 11, 21):
        i.disc(13.4, 5.2, 2.7)
        i.line((13.2, 10.2), (13.2, 14.2), width=4)
        i.line((12.6, 15), (12.2, 21), width=2.4)
        i.line((14, 15), (15.6, 20.2), width=2.4)
    i.line((17, 10.6), (21.6, 9.2), width=2)


def reload(i):
    for turn in (0, 180):
        with i.turned(turn):
            i.arc(12, 12, 8.8, 200, 322)
            i.shape((21.6, 4.2), (21.2, 10.6), (15.6, 7.9), soft=0.8)
    cartridge(i, 12, 6.6, 17.4, 3.3)


def skull(i):
    i.shape((12, 2.8), (18.4, 2.8, 21, 6.8, 21, 10.6), (21, 13.4, 19.6, 15, 17.6, 16), (17, 20.8), (7, 20.8), (6.4, 16),
            (4.4, 15, 3, 13.4, 3, 10.6), (3, 6.8, 5.6, 2.8, 12, 2.8), soft=0.8)
    with i.cut():
        i.disc(8.2, 11.2, 2.4)
        i.disc(15.8, 11.2, 2.4)
        i.shape((12, 14), (13, 15.8), (11, 15.8), soft=0.5)
        for x in (10, 14):
            i.line((x, 18.6), (x, 22), width=1.1)


# --- the device ------------------------------------------------------------------------------------------------------------
def music(i):
    i.line((8.6, 17.8), (8.6, 5), (19.6, 3.2), (19.6, 15.8), width=2)
    i.line((8.6, 7), (19.6, 5.2), width=3)
    i.disc(6.2, 18, 3.4)
    i.disc(17.2, 16, 3.4)


def vibration(i):
    i.box(7.6, 2.6, 8.8, 18.8, 2)
    i.line((4.6, 7), (4.6, 17), width=1.9)
    i.line((19.4, 7), (19.4, 17), width=1.9)
    i.line((1.7, 9.6), (1.7, 14.4), width=1.7)
    i.line((22.3, 9.6), (22.3, 14.4), width=1.7)
    with i.cut():
        i.box(9.2, 5.2, 5.6, 11.6, 0.5)
        i.disc(12, 19, 0.9)


def clock(i):
    i.arc(12, 12, 8.9)
    i.line((12, 6.8), (12, 12), (15.6, 14.2), width=2)


def camera(i):
    i.box(2.2, 6.4, 13.6, 11.2, 2)
    i.shape((17.4, 10.6), (21.4, 7.8), (21.4, 16.2), (17.4, 13.4), soft=0.8)


def wifi(i):
    for radius in (5.2, 9.6, 14):
        i.arc(12, 19.2, radius, -135, -45, width=2.3)
    i.disc(12, 18.6, 2)


def warning(i):
    i.shape((12, 3.8), (21.4, 20), (2.6, 20), soft=2)
    with i.cut():
        i.line((12, 9.4), (12, 13.8), width=2.2)
        i.disc(12, 17.3, 1.3)


ICONS = [play, pause, settings, back, close, check, lock, plus, minus, star, star_empty, energy, heart, ammo, grenade, rifle,
         pistol, helmet, vest, shirt, trousers, boots, shield, map_, home, shop, gift, trophy, target, match, run, flag, crouch, aim, lean, reload, skull,
         music, vibration, clock, camera, wifi, warning, arrow_left, arrow_right, arrow_up]


def main():
    drawn = []
    for icon in ICONS:
        name = icon.__name__.strip("_").replace("_", "-")
        canvas = Icon()
        icon(canvas)
        drawn.append(canvas.canvas.pixels())
        save(f"ui/icon-{name}", drawn[-1])
    if len(sys.argv) > 1:
        sheet = Image.new("RGB", (9 * 80, -(-len(drawn) // 9) * 80), "#2A2C28")
        for at, pixels in enumerate(drawn):
            small = Image.fromarray((pixels * 255).astype("uint8")).resize((64, 64), Image.LANCZOS)
            sheet.paste(small, (at % 9 * 80 + 8, at // 9 * 80 + 8), small)
        sheet.save(sys.argv[1])


main()
