"""The shops' cards, one for each rarity, and the frame around the selected one: `python3 ui/shop.py`."""
import json
import os
import sys

import cairo

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES, Canvas, save

WIDTH, HEIGHT, CUT, FOOT = 332, 280, 22, 58


def rgb(colour):
    return tuple(int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5))


def outline(pen, inset, width=WIDTH, height=HEIGHT):
    right, bottom, cut = width - inset, height - inset, CUT - inset * 0.6
    pen.move_to(inset + cut, inset)
    for point in (right, inset), (right, bottom - cut), (right - cut, bottom), (inset, bottom), (inset, inset + cut):
        pen.line_to(*point)
    pen.close_path()


def card(colour, width=WIDTH, middle=WIDTH / 2):
    """Lit from behind in its rarity's colour, brightly enough for a black gun to stand against it."""
    canvas = Canvas(width, HEIGHT)
    pen = canvas.pen
    outline(pen, 0, width)
    pen.set_source_rgb(*(0.7 * part for part in rgb(colour)))
    pen.fill()
    outline(pen, 3, width)
    pen.clip()
    light = cairo.RadialGradient(middle, 140, 10, middle, 140, 210)
    light.add_color_stop_rgb(0, *(0.24 + 0.42 * part for part in rgb(colour)))
    light.add_color_stop_rgb(0.55, *(0.13 + 0.2 * part for part in rgb(colour)))
    light.add_color_stop_rgb(1, *(0.09 + 0.07 * part for part in rgb(colour)))
    pen.set_source(light)
    pen.paint()
    pen.rectangle(0, HEIGHT - FOOT, width, FOOT)
    pen.set_source_rgba(*rgb("#0C0F10"), 0.88)
    pen.fill()
    return canvas.pixels()


def frame(side=96):
    canvas = Canvas(side, side)
    pen = canvas.pen
    pen.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    outline(pen, 0, side, side)
    outline(pen, 8, side, side)
    pen.set_source_rgb(1, 1, 1)
    pen.fill()
    return canvas.pixels()


def foot(side=96):
    """Fills a card's lower edge, whose right corner is cut."""
    canvas = Canvas(side, side)
    pen = canvas.pen
    for point in (0, 0), (side, 0), (side, side - CUT + 2), (side - CUT + 2, side), (0, side):
        pen.line_to(*point)
    pen.set_source_rgb(1, 1, 1)
    pen.fill()
    return canvas.pixels()


with open(os.path.join(TEXTURES, "..", "data", "ItemsRarityConfig.json"), encoding="utf-8") as file:
    for rarity in json.load(file)["Items"]:
        save("ui/shop/card-" + rarity["Type"].lower(), card(rarity["HEXColor"]))
save("ui/shop/card-wide", card("#9AA3AD", 506, 100))
for name, picture in ("selected", frame()), ("foot", foot()):
    save("ui/shop/" + name, picture)
    with open(os.path.join(TEXTURES, "ui", "shop", name + ".sprite.json"), "w", encoding="utf-8") as file:
        json.dump({"border": [26, 26, 26, 26]}, file)
