"""Models that carry lamps. The renderer's few lights are for guns and fire, so a lamp's light is worked out here.

What it throws on its own model goes into the alpha of the vertices (materials/lamplit: large faces need corners where the light
changes). Its halo, its cone and its pool on the ground are squares for shaders/lamplight.glsl, and a second draw.

    model = NightModel("refinery/hut", 0.6)
    model.lamp((0, -2, 3), pool=3.5)
"""
import math

from kit import FLAT, Model
from mathutils import Vector

BRIGHTEST = 6  # `_Lamplight` of materials/lamplit
GLOWING = {"bulb": BRIGHTEST, "lit-window": 1.5}
CORNERS = ((0, 0), (1, 0), (1, 1), (0, 1))


class NightModel(Model):
    """It has one part, `body`. Places are measured as that measures them at the moment."""

    def __init__(self, name, reach, **more):
        super().__init__(name, reach, plain="lamplit", **more)
        self.body = self.part(name.split("/")[-1].title().replace("-", ""))
        self.lights = []

    def shine(self, at, strength):
        """Light from a point: a face that looks at it from d metres gets strength / (1 + d²)."""
        self.lights.append((self.body.base @ Vector(at), strength))

    def halo(self, at, radius, bright=1.0):
        self._square([(a * 0.01, 0, b * 0.01) for a, b in CORNERS], at, radius, bright)

    def cone(self, at, length, bright=1.0):
        self._square([(b * 0.01, a * 0.01, 0) for a, b in CORNERS], at, length, bright)

    def pool(self, at, radius, bright=1.0):
        self._square([((2 * a - 1) * radius, (2 * b - 1) * radius, 0.025) for a, b in CORNERS], at, radius, bright)

    def lamp(self, at, strength=5, halo=0.8, pool=0, bulb=0.1):
        """A bulb under a shade, with all that it does."""
        at = Vector(at)
        self.body.lathe([(0, -bulb), (bulb, 0), (bulb, bulb * 0.5)], "bulb", 5, at=at, tint=1.25)
        self.body.lathe([(bulb * 2.2, bulb * 0.5), (bulb * 0.5, bulb * 1.8)], "girder", 6, at=at)
        self.shine(at - Vector((0, 0, 0.2)), strength)
        self.halo(at, halo)
        if pool:
            self.pool((at.x, at.y, 0), pool, min(1, pool / 5))

    def _square(self, points, at, size, bright):
        self.body.solid(points, [(0, 1, 2, 3)], "lamplight", at=at, bare=True, tint=(math.sqrt(size / 16) / FLAT, bright / FLAT, 0))

    def colour(self, shaded, face, polygon, corner):
        _, paint, tint = face
        if paint == "lamplight":
            return (*CORNERS[corner.index - polygon.vertices[0]], tint[0], tint[1])
        light = GLOWING.get(paint, 0)
        if not light:
            for at, strength in self.lights:
                way = at - corner.co
                if way.length_squared < strength * 30:
                    light += strength * max(0, way.normalized().dot(polygon.normal) * 0.85 + 0.15) / (1 + way.length_squared)
            light = min(light, 2)
        return (*shaded, 1 - math.sqrt(light / BRIGHTEST))
