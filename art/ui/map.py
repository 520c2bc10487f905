"""The map of the missions, and what is set on it: `python3 ui/map.py`.

A paper map in the evening: bands of height, lit from the left, with roads, a river and the coast. The places that the
markers stand at are in PLACES, in pixels from the map's middle with y up, as the menu takes them.
"""
import math
import os
import sys

import cairo
import numpy
from scipy import ndimage

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from palette import ACCENT, PAINTS
from pictures import Canvas, save

WIDTH, HEIGHT = 1280, 1600
PLACES = {"yard": (-150, -330), "range": (160, -450), "depot": (200, -60), "harbour": (-170, 460), "refinery": (300, 400)}
ROADS = [["yard", (-60, -190), (90, -130), "depot"], ["depot", (60, 90), (-120, 190), "harbour"],
         ["depot", (320, 110), (250, 260), "refinery"], ["yard", (-240, -520), (-200, -700), (-260, -860)],
         ["yard", (-50, -400), (50, -400), "range"], ["depot", (430, -90), (700, -60)]]
RIVER = [(700, 110), (500, 130), (400, 220), (180, 190), (20, 240), (-150, 290), (-380, 290), (-550, 318)]


def rgb(colour):
    return numpy.array([int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5)])


def spot(place):
    """A place in pixels from the upper left."""
    x, y = PLACES[place] if isinstance(place, str) else place
    return WIDTH / 2 + x, HEIGHT / 2 - y


def heights():
    """Hills from 0 to 1, flat around the places, sinking into the sea at the left."""
    noise = numpy.random.default_rng(7)
    land = numpy.zeros((HEIGHT, WIDTH))
    for size, weight in ((190, 1), (90, 0.5), (42, 0.24), (18, 0.1)):
        layer = ndimage.gaussian_filter(noise.standard_normal((HEIGHT // 4, WIDTH // 4)), size / 4, mode="wrap")
        land += ndimage.zoom(layer / layer.std(), 4, order=1) * weight
    y, x = numpy.mgrid[0:HEIGHT, 0:WIDTH]
    land = 0.55 + 0.17 * land
    for place in PLACES:
        px, py = spot(place)
        near = numpy.exp(-((x - px) ** 2 + (y - py) ** 2) / (2 * 75 ** 2))
        land += (0.46 - land) * near
    coast = 150 + 60 * numpy.sin(y / 190 + 0.6) + 26 * numpy.sin(y / 61) - 190 * numpy.exp(-((y - 590) / 170) ** 2)
    shore = (x - coast) / 170
    return numpy.where(shore < 1, land * numpy.clip(shore, -0.3, 1) + 0.16 * (1 - numpy.clip(shore, 0, 1)), land)


def paper():
    land = heights()
    sea = 0.2
    bands = numpy.clip((land - sea) / 0.75, 0, 0.999)
    step = numpy.floor(bands * 9) / 9
    tints = numpy.array([rgb(c) for c in ("#6F7350", "#7D7C54", "#94875A", "#A99161", "#B99A6B", "#C9A878")])
    at = step * (len(tints) - 1)
    low = numpy.floor(at).astype(int)
    colour = tints[low] + (tints[numpy.minimum(low + 1, len(tints) - 1)] - tints[low]) * (at - low)[..., None]
    slope_y, slope_x = numpy.gradient(ndimage.gaussian_filter(land, 2.5))
    light = numpy.clip(1 + (slope_x * 0.85 + slope_y * 0.5) * 60, 0.62, 1.28)
    colour = colour * light[..., None]
    lines = bands * 18
    line = numpy.abs(lines - numpy.round(lines)) / numpy.maximum(numpy.hypot(*numpy.gradient(lines)), 1e-4)
    strong = numpy.where(numpy.round(lines) % 6 == 0, 0.34, 0.17)
    colour *= (1 - strong * numpy.clip(1.1 - line, 0, 1))[..., None]

    depth = numpy.clip((sea - land) / 0.3, 0, 1)
    water = rgb("#3F6A6B") * (1 - 0.45 * depth[..., None])
    wet = numpy.clip((sea - land) * 260, 0, 1)[..., None]
    rim = numpy.exp(-numpy.abs(land - sea) * 70)[..., None]
    colour = colour * (1 - wet) + water * wet
    return colour + (rgb("#E8DDBE") - colour) * rim * 0.35


def path(pen, points):
    """A soft line through the points."""
    points = [spot(p) for p in points]
    points = [points[0]] + points + [points[-1]]
    pen.move_to(*points[1])
    for a, b, c, d in zip(points, points[1:], points[2:], points[3:]):
        pen.curve_to(b[0] + (c[0] - a[0]) / 6, b[1] + (c[1] - a[1]) / 6, c[0] - (d[0] - b[0]) / 6, c[1] - (d[1] - b[1]) / 6, *c)


def ink():
    """What people drew on it."""
    canvas = Canvas(WIDTH, HEIGHT)
    pen = canvas.pen
    path(pen, RIVER)
    pen.set_source_rgba(*rgb("#4C7A78"), 1)
    pen.set_line_width(13)
    pen.stroke()
    for width, colour, alpha in ((13, "#3B352A", 0.55), (8, "#E6D3A6", 1)):
        for road in ROADS:
            path(pen, road)
        pen.set_source_rgba(*rgb(colour), alpha)
        pen.set_line_width(width)
        pen.stroke()
    houses = numpy.random.default_rng(3)
    for place in PLACES:
        x, y = spot(place)
        for _ in range(26):
            angle, far = houses.uniform(0, 2 * math.pi), houses.uniform(34, 92)
            pen.save()
            pen.translate(x + math.cos(angle) * far * 1.2, y + math.sin(angle) * far * 0.8)
            pen.rotate(houses.choice([0.2, 0.2 + math.pi / 2]))
            pen.rectangle(-houses.uniform(4, 9), -houses.uniform(4, 6), houses.uniform(9, 18), houses.uniform(8, 12))
            pen.set_source_rgba(*rgb("#4A3F30"), 0.85)
            pen.fill()
            pen.restore()
    pen.set_source_rgba(0.1, 0.09, 0.07, 0.2)
    pen.set_line_width(1.6)
    for k in range(160, WIDTH, 160):
        pen.move_to(k, 0)
        pen.line_to(k, HEIGHT)
    for k in range(160, HEIGHT, 160):
        pen.move_to(0, k)
        pen.line_to(WIDTH, k)
    pen.stroke()
    return canvas.pixels()


def sheet():
    picture, drawn = paper(), ink()
    picture = picture * (1 - drawn[..., 3:]) + drawn[..., :3] * drawn[..., 3:]
    y, x = numpy.mgrid[0:HEIGHT, 0:WIDTH]
    edge = numpy.hypot((x / WIDTH - 0.5) * 2, (y / HEIGHT - 0.5) * 2)
    picture *= (0.86 - 0.25 * numpy.clip(edge - 0.55, 0, 1))[..., None]
    return numpy.round(picture * 63) / 63  # fewer colours: a third of the file


def dot():
    """A full circle, white, to be tinted."""
    canvas = Canvas(64, 64)
    canvas.pen.arc(32, 32, 31, 0, 2 * math.pi)
    canvas.pen.set_source_rgb(1, 1, 1)
    canvas.pen.fill()
    return canvas.pixels()


def pin(fill):
    """A marker that stands on its tip; an icon goes into its head."""
    canvas = Canvas(128, 160)
    pen = canvas.pen
    for grow, colour in ((0, (0.07, 0.08, 0.075)), (6, fill)):
        pen.new_path()
        pen.arc(64, 62, 58 - grow, math.pi * 0.82, math.pi * 0.18)
        pen.line_to(64, 154 - grow * 1.9)
        pen.close_path()
        pen.set_source_rgb(*colour)
        pen.fill()
    pen.set_source_rgba(1, 1, 1, 0.28)
    pen.set_line_width(3)
    pen.arc(64, 62, 49, math.pi * 1.08, math.pi * 1.92)
    pen.stroke()
    return canvas.pixels()


if __name__ == "__main__":
    save("ui/map", sheet())
    save("ui/dot", dot())
    save("ui/pin", pin(rgb(ACCENT)))
    save("ui/pin-locked", pin(rgb("#5B625D")))
