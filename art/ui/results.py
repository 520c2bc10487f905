"""What the end of a level shows: `python3 ui/results.py`. The medal, the dog tags, the dusk behind them, reward cards."""
import json
import math
import os
import random
import sys

import cairo
import numpy

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES, Canvas, save

LIGHT, GOLD, DEEP, DARK = "#FFE39A", "#FFB02E", "#D9821A", "#8F4E12"
TEAL, DEEP_TEAL, INK = "#2F9AA0", "#1C6870", "#14181A"


def rgb(colour):
    return tuple(int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5))


def fill(pen, colour, *points, alpha=1):
    """A flat facet. Its own thin outline closes the seams to its neighbours."""
    pen.new_path()
    for point in points:
        pen.line_to(*point)
    pen.close_path()
    pen.set_source_rgba(*rgb(colour), alpha)
    pen.fill_preserve()
    pen.set_line_width(0.6 if alpha == 1 else 0)
    pen.stroke()


def disc(pen, colour, x, y, radius):
    pen.new_path()
    pen.arc(x, y, radius, 0, 2 * math.pi)
    pen.set_source_rgb(*rgb(colour))
    pen.fill()


def around(x, y, radius, degrees):
    """Clockwise from the top."""
    return x + radius * math.sin(math.radians(degrees)), y - radius * math.cos(math.radians(degrees))


def star(pen, x, y, radius, shades):
    """Five points of two facets each, lit from the upper left. shades: from light to dark"""
    for point in range(5):
        for side in (-1, 1):
            facing = math.cos(math.radians(point * 72 + side * 72 + 40))
            fill(pen, shades[min(int((1 - facing) / 2 * len(shades)), len(shades) - 1)], (x, y),
                 around(x, y, radius, point * 72), around(x, y, radius * 0.44, point * 72 + side * 36))


def medal():
    """A star on a six-sided shield, with wings and two ribbons."""
    canvas = Canvas(760, 520)
    pen, x, y = canvas.pen, 380, 215
    for side in (-1, 1):
        def at(across, down):
            return x + side * across, y + down
        fill(pen, DEEP_TEAL, at(8, 100), at(112, 80), at(160, 272), at(102, 244), at(56, 296))
        fill(pen, TEAL, at(8, 100), at(60, 90), at(102, 244), at(56, 296))
        fill(pen, GOLD, at(49, 92), at(71, 88), at(114, 250), at(102, 244), at(94, 253))
        for row, reach in reversed(list(enumerate((372, 332, 288, 240)))):
            root, tip = -78 + row * 46, -150 + row * 66
            fill(pen, DARK, at(120, root + 8), at(reach - 6, tip + 12), at(reach - 38, tip + 66), at(120, root + 58))
            fill(pen, DEEP, at(120, root), at(reach, tip), at(reach - 36, tip + 56), at(120, root + 48))
            fill(pen, (LIGHT, GOLD)[row > 0], at(120, root), at(reach, tip), at(reach - 20, tip + 31), at(120, root + 26))
    fill(pen, "#3A2008", *(around(x, y + 5, 206, corner * 60) for corner in range(6)))
    for outer, inner, shades in ((196, 170, (GOLD, DEEP, DARK, DEEP, GOLD, LIGHT)), (170, 154, (DARK, GOLD, LIGHT, GOLD, DARK, DARK)),
                                 (154, 0, ("#17525A", "#1A5D66", "#217881", "#1F7079", "#1A5D66", "#154A52"))):
        for corner, shade in enumerate(shades):
            start, end = corner * 60, corner * 60 + 60
            fill(pen, shade, around(x, y, outer, start), around(x, y, outer, end), around(x, y, inner, end), around(x, y, inner, start))
    star(pen, x + 3, y + 13, 130, ("#0F363C",))
    star(pen, x, y + 4, 130, ("#FFF4CF", LIGHT, GOLD, DEEP))
    return canvas.pixels()


def tags():
    """Two identity tags on their chain."""
    canvas = Canvas(420, 460)
    pen = canvas.pen
    for side in (-1, 1):
        for bead in range(11):
            x, y = 210 + side * (bead * 5.5 + bead * bead * 0.5), 150 - bead * 13.6
            pen.new_path()
            pen.arc(x, y, 6, 0, 2 * math.pi)
            pen.set_source_rgba(*rgb("#C4CACD"), min(1, (11 - bead) / 6))
            pen.fill()
    for degrees, face, rim in ((24, "#737C82", "#4A5257"), (-13, "#C4CACD", "#868F95")):
        pen.save()
        pen.translate(210, 156)
        pen.rotate(math.radians(degrees))
        for inset, colour in ((-6, INK), (0, rim), (9, face)):
            w, top, bottom, cut = 86 - inset, -34 + inset, 262 - inset, 38 - inset * 0.6
            fill(pen, colour, (-w + cut, top), (w - cut, top), (w, top + cut), (w, bottom - cut), (w - cut, bottom),
                 (-w + cut, bottom), (-w, bottom - cut), (-w, top + cut))
        fill(pen, "#FFFFFF", (-77, 130), (77, 20), (77, 8), (44, -25), (-44, -25), (-77, 8), alpha=0.16)
        disc(pen, INK, 0, 4, 12)
        star(pen, 0, 92, 48, ("#5A6369", "#4A5257", "#3A4145"))
        for row, length in enumerate((52, 52, 30)):
            fill(pen, "#5A6369", *((across, 162 + row * 24 + down) for across, down in ((-52, 0), (length, 0), (length, 10), (-52, 10))))
        pen.restore()
    return canvas.pixels()


def polar(size):
    at = (numpy.arange(size) + 0.5) / size * 2 - 1
    return numpy.hypot(at[:, None], at[None, :]), numpy.arctan2(at[:, None], at[None, :])


def white(alpha):
    return numpy.dstack([numpy.ones(alpha.shape + (3,)), alpha])


def rays(size=512):
    radius, angle = polar(size)
    beams = numpy.clip(numpy.sin(angle * 14) * radius * size / 50 + 0.5, 0, 1)
    return white(numpy.clip(1 - radius, 0, 1) ** 1.3 * beams)


def glow(size=256):
    return white(numpy.clip(1 - polar(size)[0] ** 1.3, 0, 1) ** 2.2)


def spinner(size=96):
    radius = polar(size)[0]
    return white(numpy.clip((0.13 - abs(radius - 0.84)) * size / 2 + 0.5, 0, 1))


def ridge():
    """Mesas and the watchtower against the dusk; the lower edge is the menu's own ground."""
    canvas, chance = Canvas(1440, 420), random.Random(27)
    pen = canvas.pen
    for colour, foot, height in (("#3B2A24", 250, 150), ("#272020", 320, 110)):
        points, x = [(0, 420)], -60
        while x < 1440:
            width, top = chance.uniform(150, 300), foot - height * chance.uniform(0.45, 1)
            points += [(x, foot), (x + 40, top + 50), (x + 52, top), (x + width, top + 6), (x + width + 14, top + 56), (x + width + 70, foot)]
            x += width + chance.uniform(110, 240)
        fill(pen, colour, *points, (1440, foot), (1440, 420))
    fill(pen, INK, (0, 420), (0, 372), (380, 356), (760, 376), (1120, 350), (1440, 368), (1440, 420))
    x = 1130
    fill(pen, INK, (x - 62, 92), (x, 58), (x + 62, 92))
    fill(pen, INK, (x - 46, 126), (x + 46, 126), (x + 46, 166), (x - 46, 166))
    pen.set_line_width(6)
    for side in (-1, 1):
        for line in (((40, 90), (36, 166), (58, 360)), ((36, 166), (-45, 250), (58, 350))):
            pen.new_path()
            for across, y in line:
                pen.line_to(x + side * across, y)
            pen.stroke()
    return canvas.pixels()


def card(colour, width=240, height=300, cut=22):
    """The frame of a reward: dark, with its rarity's colour rising from below."""
    canvas = Canvas(width, height)
    pen = canvas.pen

    def outline(inset):
        right, bottom = width - inset, height - inset
        return (inset + cut, inset), (right, inset), (right, bottom - cut), (right - cut, bottom), (inset, bottom), (inset, inset + cut)
    fill(pen, colour, *outline(0.5))
    fill(pen, "#1B2022", *outline(4))
    light = cairo.RadialGradient(width / 2, 116, 10, width / 2, 116, 150)
    light.add_color_stop_rgba(0, *rgb(colour), 0.42)
    light.add_color_stop_rgba(1, *rgb(colour), 0.03)
    pen.set_source(light)
    pen.set_operator(cairo.OPERATOR_ATOP)
    pen.paint()
    fill(pen, "#0C0F10", (4, height - 62), (width - 4, height - 62), *outline(4)[2:5], alpha=0.7)
    return canvas.pixels()


def coin(pen, x, y, radius):
    disc(pen, DARK, x, y + radius * 0.12, radius)
    disc(pen, LIGHT, x, y, radius)
    disc(pen, GOLD, x + radius * 0.03, y + radius * 0.03, radius * 0.95)
    disc(pen, DEEP, x, y, radius * 0.74)
    disc(pen, "#F29D22", x + radius * 0.02, y + radius * 0.05, radius * 0.69)
    for corner, shade in enumerate((LIGHT, GOLD, LIGHT, "#FFF4CF")):
        fill(pen, shade, (x, y), *(around(x, y, radius * (0.36 if turn % 2 else 0.52), turn * 90) for turn in (corner, corner + 1)))


def money():
    canvas = Canvas(192, 192)
    coin(canvas.pen, 96, 91, 84)
    return canvas.pixels()


def gold():
    canvas = Canvas(192, 192)
    for x, y in ((4, 100), (98, 100), (51, 42)):
        fill(canvas.pen, DARK, (x - 2, y + 62), (x + 12, y + 10), (x + 22, y - 3), (x + 68, y - 3), (x + 78, y + 10), (x + 92, y + 62))
        fill(canvas.pen, GOLD, (x + 2, y + 58), (x + 14, y + 16), (x + 76, y + 16), (x + 88, y + 58))
        fill(canvas.pen, "#FFF4CF", (x + 14, y + 16), (x + 23, y), (x + 67, y), (x + 76, y + 16))
        fill(canvas.pen, LIGHT, (x + 16, y + 58), (x + 40, y + 16), (x + 54, y + 16), (x + 30, y + 58))
    return canvas.pixels()


def experience():
    canvas = Canvas(192, 192)
    star(canvas.pen, 96, 108, 92, ("#12454B",))
    star(canvas.pen, 96, 100, 92, ("#D5FAF6", "#86E0DC", "#45B8BA", "#288A92"))
    pen = canvas.pen
    for width, colour in ((26, "#12454B"), (11, "#FFFFFF")):  # XP
        pen.new_path()
        pen.move_to(50, 84), pen.line_to(84, 134), pen.move_to(84, 84), pen.line_to(50, 134)
        pen.move_to(108, 134), pen.line_to(108, 84), pen.line_to(122, 84)
        pen.arc(122, 98, 14, -math.pi / 2, math.pi / 2)
        pen.line_to(108, 112)
        pen.set_source_rgb(*rgb(colour))
        pen.set_line_width(width)
        pen.stroke()
    return canvas.pixels()


def points():
    """Of the season's pass: two stripes of rank on a shield."""
    canvas = Canvas(192, 192)
    pen, x, y = canvas.pen, 96, 92
    fill(pen, "#2A1545", *(around(x, y + 8, 90, corner * 60) for corner in range(6)))
    for outer, inner, shades in ((90, 74, ("#C79BF5", "#9A62DA", "#6A3AA6", "#7F4BC0", "#B27FEB", "#E6D0FF")),
                                 (74, 0, ("#53298A", "#5C3096", "#6638A3", "#5C3096", "#53298A", "#47227A"))):
        for corner, shade in enumerate(shades):
            start, end = corner * 60, corner * 60 + 60
            fill(pen, shade, around(x, y, outer, start), around(x, y, outer, end), around(x, y, inner, end), around(x, y, inner, start))
    for top in (y - 46, y - 6):
        for side, shade in ((-1, "#FFF4CF"), (1, GOLD)):
            fill(pen, shade, (x, top), (x + side * 42, top + 26), (x + side * 42, top + 52), (x, top + 26))
    return canvas.pixels()


def video():
    """White, like the other icons."""
    canvas = Canvas(128, 128)
    pen = canvas.pen
    pen.set_source_rgb(1, 1, 1)
    pen.rectangle(18, 32, 92, 64)
    pen.set_line_width(18)
    pen.fill_preserve()
    pen.stroke()
    pen.set_operator(cairo.OPERATOR_DEST_OUT)
    fill(pen, INK, (50, 42), (88, 64), (50, 86))
    return canvas.pixels()


for make in (medal, tags, rays, glow, spinner, ridge, video):
    save("ui/results/" + make.__name__, make())
for make in (money, gold, experience, points):
    save("ui/rewards/" + make.__name__, make())
with open(os.path.join(TEXTURES, "..", "data", "ItemsRarityConfig.json"), encoding="utf-8") as file:
    for rarity in json.load(file)["Items"]:
        save("ui/rewards/card-" + rarity["Type"].lower(), card(rarity["HEXColor"]))
