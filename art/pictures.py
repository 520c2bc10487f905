"""Writing pictures below content/textures, and drawing with cairo on a canvas of any unit."""
import json
import os

import cairo
import numpy
from PIL import Image

TEXTURES = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "content", "textures")


def image(pixels):
    data = (numpy.clip(pixels, 0, 1) * 255 + 0.5).astype(numpy.uint8)
    return Image.fromarray(data if data.shape[2] > 1 else data[:, :, 0])


def save(key, pixels, border=None):
    """Writes `pixels` (height x width x 1 to 4 channels, 0 to 1) as content/textures/KEY.png.

    border: left, bottom, right, top in pixels, for pictures that are stretched between their corners
    """
    path = os.path.join(TEXTURES, key + ".png")
    os.makedirs(os.path.dirname(path), exist_ok=True)
    image(pixels).save(path, optimize=True)
    if border:
        with open(os.path.join(TEXTURES, key + ".sprite.json"), "w", encoding="utf-8") as file:
            file.write(json.dumps({"border": border}) + "\n")


def save_view(key, picture):
    """Writes an opaque picture that fills a screen or a card, a PIL image, as content/textures/KEY.jpg: a quarter as large."""
    picture.convert("RGB").save(os.path.join(TEXTURES, key + ".jpg"), quality=88, subsampling=0, optimize=True)


class Canvas:
    """A transparent picture of width x height pixels; drawing on `.pen` (a cairo context) is in `unit` pixels."""

    FINE = 4  # drawn this much larger, then averaged

    def __init__(self, width, height, unit=1.0):
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width * self.FINE, height * self.FINE)
        self.pen = cairo.Context(self.surface)
        self.pen.scale(self.FINE * unit, self.FINE * unit)
        self.pen.set_line_join(cairo.LINE_JOIN_ROUND)
        self.pen.set_line_cap(cairo.LINE_CAP_ROUND)

    def pixels(self):
        """Height x width x red, green, blue, alpha; the colours under transparent pixels go on from their neighbours'."""
        self.surface.flush()
        height, width = self.surface.get_height(), self.surface.get_width()
        raw = numpy.frombuffer(self.surface.get_data(), numpy.uint8).reshape(height, -1, 4)[:, :width] / 255
        fine = self.FINE
        raw = raw.reshape(height // fine, fine, width // fine, fine, 4).mean((1, 3))
        colour, alpha = raw[:, :, 2::-1].copy(), raw[:, :, 3]
        weight = alpha.copy()
        for _ in range(6):  # spread outwards, so that filtering finds no dark rim
            spread, total = colour.copy(), weight.copy()
            for axis in (0, 1):
                for step in (-1, 1):
                    spread += numpy.roll(colour, step, axis)
                    total += numpy.roll(weight, step, axis)
            empty = alpha == 0
            colour[empty], weight[empty] = spread[empty], total[empty]
        mean = raw[:, :, 2::-1].sum((0, 1)) / max(alpha.sum(), 1e-9)
        known = weight > 1e-6
        colour[known] /= weight[known][:, None]
        colour[~known] = mean
        return numpy.dstack([colour, alpha])
