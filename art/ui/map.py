"""The locations' maps, and the pins that are set on them: `python3 ui/map.py [yard depot ...]`.

Each is a painted sheet in the light of its location: land in bands of height, lit from the upper left, and on it what
people built, seen from above. Places are canvas units from the sheet's middle with y up, as the templates in
menu/maps take them. On the smallest screen what lies between -540 and 540, and between -150 and 680, is in the clear.
"""
import math
import os
import sys

import numpy
from scipy import ndimage

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from palette import ACCENT
from pictures import Canvas, image, save, save_view

WIDTH, HEIGHT = 1280, 1600  # pixels
UNIT = WIDTH / 1520         # pixels a canvas unit
X, Y = numpy.meshgrid((numpy.arange(WIDTH) - WIDTH / 2) / UNIT, (HEIGHT / 2 - numpy.arange(HEIGHT)) / UNIT)


def rgb(colour):
    return numpy.array([int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5)])


def soft(points, steps=16):
    """Many points on a soft line through the few."""
    p = numpy.array([points[0], *points, points[-1]], float)
    t = numpy.linspace(0, 1, steps, endpoint=False)[:, None]
    parts = [b + t * ((c - a) + t * ((2 * a - 5 * b + 4 * c - d) + t * (3 * b - a - 3 * c + d))) / 2
             for a, b, c, d in zip(p, p[1:], p[2:], p[3:])]
    return numpy.vstack([*parts, p[-1:]])


def along(points, every):
    """Place and heading, in degrees, at even distances on a soft line."""
    line = soft(points)
    way = numpy.concatenate([[0], numpy.cumsum(numpy.hypot(*numpy.diff(line, axis=0).T))])
    at = lambda far: numpy.array([numpy.interp(far, way, line[:, k]) for k in (0, 1)])
    for far in numpy.arange(every / 2, way[-1], every):
        ahead = at(far + 4) - at(far - 4)
        yield (*at(far), math.degrees(math.atan2(ahead[1], ahead[0])))


def distance(*lines):
    """Of every pixel from the nearest of the soft lines."""
    away = numpy.ones((HEIGHT + 400, WIDTH + 400), bool)
    for line in lines:
        for x, y, _ in along(line, 1):
            row, column = round(HEIGHT / 2 - y * UNIT) + 200, round(WIDTH / 2 + x * UNIT) + 200
            if 0 <= row < away.shape[0] and 0 <= column < away.shape[1]:
                away[row, column] = False
    return ndimage.distance_transform_edt(away)[200:-200, 200:-200] / UNIT


def rise(value, low, high):
    t = numpy.clip((value - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


class Sheet(Canvas):
    FINE = 2

    def __init__(self, seed, shadow):
        super().__init__(WIDTH, HEIGHT)
        self.pen.translate(WIDTH / 2, HEIGHT / 2)
        self.pen.scale(UNIT, -UNIT)
        self.chance = numpy.random.default_rng(seed)
        self.shadow = shadow  # where a thing of height 1 throws it
        self.lamps = []

    # --- the land ---
    def noise(self, *sizes):
        """Hills of these widths, about -2 to 2."""
        total = 0
        for size in sizes:
            layer = ndimage.gaussian_filter(self.chance.standard_normal((HEIGHT // 4, WIDTH // 4)), size / 4, mode="wrap")
            total = total + ndimage.zoom(layer / layer.std(), 4, order=3) * size / sizes[0]
        return total

    def land(self, height, tints, water="#3F6A6B"):
        """Heights from 0 to 1 go through the tints; below 0 is water."""
        self.height = height
        bands = numpy.clip(height, 0, 0.999)
        step = ndimage.gaussian_filter(numpy.floor(bands * 10) / 9, 0.7)
        tints = numpy.array([rgb(c) for c in tints])
        colour = numpy.dstack([numpy.interp(step, numpy.linspace(0, 1, len(tints)), tints[:, k]) for k in range(3)])
        slope_y, slope_x = numpy.gradient(ndimage.gaussian_filter(bands, 2))
        colour *= numpy.clip(1 + (slope_x * 0.85 + slope_y * 0.5) * 42, 0.6, 1.25)[..., None]
        lines = bands * 10
        line = numpy.abs(lines - numpy.round(lines)) / numpy.maximum(numpy.hypot(*numpy.gradient(lines)), 1e-4)
        colour *= (1 - 0.2 * numpy.clip(1.2 - line, 0, 1) * (bands > 0))[..., None]
        sea = rgb(water) * (1 - 0.4 * numpy.floor(numpy.clip(-height / 0.4, 0, 1) * 5) / 5)[..., None]
        wet = numpy.clip(-height * 300, 0, 1)[..., None]
        colour += (sea - colour) * wet
        self.ground = colour + (rgb("#F0EAD8") - colour) * numpy.exp(-numpy.abs(height) * 90)[..., None] * 0.4

    def scatter(self, count, where):
        """Places by chance among the pixels that `where` allows, the upper ones first."""
        found = numpy.argwhere(where)
        return [(X[r, c], Y[r, c]) for r, c in found[numpy.sort(self.chance.integers(0, len(found), count))]]

    # --- the pen ---
    def fill(self, colour, light=1.0, alpha=1.0):
        self.pen.set_source_rgba(*numpy.clip(rgb(colour) * light, 0, 1), alpha)
        self.pen.fill()

    def shape(self, points):
        self.pen.new_sub_path()
        for point in points:
            self.pen.line_to(*point)

    def line(self, points, width, colour, alpha=1.0, dash=(), straight=False):
        self.shape(points if straight else soft(points))
        self.pen.set_source_rgba(*rgb(colour), alpha)
        self.pen.set_line_width(width)
        self.pen.set_dash(dash)
        self.pen.stroke()
        self.pen.set_dash(())

    def disc(self, x, y, radius, colour, light=1.0, alpha=1.0):
        self.pen.new_sub_path()
        self.pen.arc(x, y, radius, 0, 2 * math.pi)
        self.fill(colour, light, alpha)

    def cast(self, corners, tall):
        """The shadow of what stands on these corners."""
        off = numpy.array(self.shadow) * tall
        for a, b in zip(corners, numpy.roll(corners, 1, 0)):
            left = (b - a)[0] * off[1] - (b - a)[1] * off[0] > 0
            self.shape([a, b, b + off, a + off][::1 if left else -1])
        self.fill("#140F14", alpha=0.36)

    # --- what people built ---
    def box(self, x, y, length, width, turn, colour, tall=10, ridge=False, ribs=0):
        cos, sin = math.cos(math.radians(turn)), math.sin(math.radians(turn))
        at = lambda *points: numpy.array([(x + u * length / 2 * cos - v * width / 2 * sin,
                                           y + u * length / 2 * sin + v * width / 2 * cos) for u, v in points])
        corners = at((-1, -1), (1, -1), (1, 1), (-1, 1))
        if tall:
            self.cast(corners, tall)
        self.shape(corners)
        self.fill(colour)
        if ridge:
            away = -1 if cos + sin > 0 else 1
            self.shape(at((-1, 0), (1, 0), (1, away), (-1, away)))
            self.fill(colour, 0.74)
        for u in numpy.linspace(-1, 1, ribs + 2)[1:-1]:
            self.line(at((u, -0.92), (u, 0.92)), 1.4, "#000000", 0.18, straight=True)
        if tall:
            self.line([*corners, corners[0]], 1.8, "#1E1812", 0.55, straight=True)

    def tank(self, x, y, radius, colour, tall=16):
        turns = numpy.linspace(0, 2 * math.pi, 24, endpoint=False)
        self.cast(numpy.array([(x + radius * math.cos(t), y + radius * math.sin(t)) for t in turns]), tall)
        for share, light in ((1, 0.45), (0.93, 0.82), (0.76, 1)):
            self.disc(x - radius * 0.05 * (share < 0.9), y + radius * 0.05 * (share < 0.9), radius * share, colour, light)
        self.disc(x, y, radius * 0.16, colour, 0.65)

    def tree(self, x, y, radius, colour, points=7):
        turns = numpy.linspace(0, 2 * math.pi, points * 2, endpoint=False) + self.chance.uniform(0, 1)
        rim = numpy.array([(math.cos(t), math.sin(t)) for t in turns]) * numpy.tile([[1], [0.72]], (points, 1)) * radius
        self.shape(rim + (x, y) + numpy.array(self.shadow) * radius * 0.7)
        self.fill("#140F14", alpha=0.3)
        light = self.chance.uniform(0.82, 1.1)
        for share, more in ((1, 0.8), (0.62, 1.12)):
            self.shape(rim * share + (x - radius * (1 - share) * 0.4, y + radius * (1 - share) * 0.4))
            self.fill(colour, light * more)

    def road(self, *roads, colour, width=24):
        for grow, paint, alpha in ((7, "#2A241C", 0.4), (0, colour, 1)):
            for road in roads:
                self.line(road, width + grow, paint, alpha)

    def rails(self, *tracks):
        for track in tracks:
            self.line(track, 28, "#6B6A66")
        for track in tracks:
            for x, y, turn in along(track, 10):
                self.box(x, y, 4, 21, turn, "#3D342C", tall=0)
        for track in tracks:
            for side in (-5.5, 5.5):
                self.line([(x - side * math.sin(math.radians(t)), y + side * math.cos(math.radians(t)))
                           for x, y, t in along(track, 10)], 2.2, "#D3D8DA", straight=True)

    def train(self, track, first, colours):
        for (x, y, turn), colour in zip(list(along(track, 66))[first:], colours):
            self.box(x, y, 60, 24, turn, colour, tall=9, ribs=5)

    def fence(self, points):
        self.line(points, 2.5, "#2A241C", 0.7, straight=True)
        self.line(points, 7, "#2A241C", 0.85, dash=(0.1, 22), straight=True)

    def picture(self):
        for k in range(-1000, 1001, 190):
            self.line([(k, -950), (k, 950)], 1.6, "#14100C", 0.12, straight=True)
            self.line([(-760, k), (760, k)], 1.6, "#14100C", 0.12, straight=True)
        drawn = self.pixels()
        picture = self.ground + (drawn[..., :3] - self.ground) * drawn[..., 3:]
        for x, y, reach, colour in self.lamps:
            picture += rgb(colour) * (1 / (1 + ((X - x) ** 2 + (Y - y) ** 2) / reach ** 2) ** 1.6)[..., None]
        picture *= (0.96 - 0.34 * numpy.clip(numpy.hypot(X / 760, (Y - 200) / 950) - 0.5, 0, 1))[..., None]
        return numpy.round(numpy.clip(picture, 0, 1) * 63) / 63  # fewer colours: a third of the file


def yard():
    """Evening in a basin between mesas. The road passes the five stations of its mission."""
    s = Sheet(7, (1.2, -0.7))
    road = [(-560, -1000), (-430, -560), (-420, -200), (-330, -20), (-40, -30), (290, 40), (300, 190), (-20, 230), (-290, 290),
            (-250, 430), (20, 420), (250, 440), (520, 620), (800, 700)]
    range_road = [(-420, -300), (-100, -400), (260, -380)]
    near = distance(road, range_road)
    basin = numpy.minimum(near * 1.25, numpy.hypot((X - 80) / 1.5, (Y + 150) / 1.5) - 230) + 26 * s.noise(60, 24, 9)
    canyon = rise(near + 10 * s.noise(22, 8), 48, 84) * rise(numpy.hypot(X + 290, (Y - 350) * 1.2) + 14 * s.noise(30), 300, 230)
    s.land(0.2 + 0.035 * s.noise(110, 40, 14) + 0.4 * numpy.maximum(rise(basin, 200, 250), canyon) + 0.3 * rise(basin, 330, 380),
           ("#B39566", "#CFAE7A", "#C49A68", "#B67F58", "#BE8660", "#D19C70"))
    s.road(road, range_road, colour="#EBD9AE")
    for x, y in s.scatter(260, (near > 40) & (s.height < 0.3)):
        s.disc(x, y, s.chance.uniform(2, 5), "#8E7A48", alpha=0.7)
    # the gate and the targets
    s.fence([(-350, -110), (-150, -120), (-140, -80)])
    for k in range(4):
        s.box(-480 + 8 * k, 110 - 46 * k, 50, 34, -8, "#84854F", 9, ridge=True)
    for k in range(5):
        s.line([(-60 + 70 * k, -450), (-60 + 70 * k, -680)], 34, "#DCC595", 0.6)
        s.tank(-60 + 70 * k, -690, 12, "#CF4A30", 6)
    # the fuel dump
    s.box(50, -150, 250, 120, 4, "#B9AC96", 0)
    for k, colour in enumerate(("#EFE5D0", "#EFE5D0", "#5E9C94")):
        s.tank(-30 + 74 * k, -152 + 5 * k, 31, colour)
    for k in range(12):
        s.tank(-90 + 17 * (k % 6), 62 + 17 * (k // 6), 7.5, "#CF4A30" if k % 3 else "#5E9C94", 6)
    s.box(110, 100, 58, 26, 14, "#84854F", 9, ribs=3)
    # the barracks
    for k in range(3):
        s.box(440 + 6 * k, 190 - 84 * k, 130, 54, 5, "#5E9C94", 15, ridge=True, ribs=9)
    s.box(320, -110, 110, 56, -20, "#AA6243", 15, ridge=True, ribs=7)
    s.fence([(370, 260), (540, 275), (570, -170), (380, -200)])
    # the watchtower
    s.box(385, 400, 56, 56, 20, "#B5563C", 62, ridge=True)
    s.box(150, 340, 62, 27, -10, "#9A4A38", 9, ribs=3)
    for x, y, turn in along([(110, 500), (200, 530), (290, 545)], 20):
        s.box(x, y, 18, 11, turn, "#C9B583", 4)
    built = (numpy.abs(X - 60) < 560) & (numpy.abs(Y - 20) < 260) | (numpy.abs(X - 80) < 200) & (numpy.abs(Y + 560) < 170)
    for x, y in s.scatter(60, (near > 46) & (s.height < 0.28) & ~built):
        s.tree(x, y, s.chance.uniform(12, 22), "#7F8C46")
    return s.picture()


def depot():
    """A misty dawn among pines: sidings fan out, and the line leaves over the gorge."""
    s = Sheet(11, (1.1, -0.6))
    main = [(-800, -250), (-520, -90), (-300, 40), (-60, 170), (130, 310), (330, 470), (560, 660), (800, 860)]
    sidings = [[(-520, -90), (-330, -10), (-120, 40 - 44 * k), (120, 70 - 52 * k), (400 - 30 * k, 85 - 56 * k)] for k in range(4)]
    gorge = [(-100, 1000), (40, 720), (220, 560), (380, 400), (560, 330), (820, 180)]
    road = [(-800, 420), (-480, 330), (-290, 330), (-150, 240), (-90, 60), (-110, -250), (-20, -560), (-80, -1000)]
    near, lane, river = distance(main, *sidings), distance(road), distance(gorge) + 7 * s.noise(30, 10)
    wild = rise(numpy.minimum(near, lane * 1.6), 90, 380)
    s.land((0.34 + wild * (0.24 + 0.12 * s.noise(130, 55, 20))) * rise(river, 16, 105) - 0.1 * rise(river, 34, 0),
           ("#4D5A58", "#6C7870", "#7D8A70", "#62785A", "#7C8F7C", "#A9B4AE"), water="#5F8F9C")
    s.line([(-260, -30), (60, -30), (330, -10)], 270, "#8B8B82", 0.55)
    s.road(road, colour="#B9B6A6")
    s.box(345, 482, 290, 46, 39, "#B7AFA0", 46, ribs=7)  # the viaduct
    s.rails(*sidings, main)
    s.train(sidings[0], 7, ["#AA6243", "#5C7482", "#AA6243", "#7A8450", "#AA6243"])
    s.train(sidings[2], 8, ["#C9C5B8", "#C9C5B8", "#8A4A38"])
    s.train(sidings[3], 6, ["#7A8450", "#AA6243", "#5C7482", "#5C7482"])
    s.train(main, 13, ["#5C7482", "#AA6243", "#AA6243", "#2F3A40"])
    s.box(440, 52, 150, 120, 3, "#56646E", 20, ridge=True, ribs=9)    # the engine shed
    s.box(-395, 70, 120, 46, 31, "#9A5238", 14, ridge=True, ribs=8)   # the station
    s.box(-10, 290, 44, 34, 35, "#9A5238", 24, ridge=True)            # the signal box
    s.tank(-400, 400, 40, "#B0684A", 64)                              # the water tower
    for k in range(6):
        s.box(60 + 62 * k, -190 - 9 * (k % 2), 46, 26, 4, "#8E6F55", 6, ribs=4)
    clear = (numpy.hypot(X + 370, Y - 400) < 120) | (numpy.hypot(X - 440, Y - 50) < 130) | (numpy.hypot(X - 200, (Y + 170) * 3) < 240)
    for x, y in s.scatter(1150, (near > 88) & (lane > 42) & (river > 92) & ~clear & (s.noise(70, 30) > -0.45)):
        s.tree(x, y, s.chance.uniform(13, 23), "#3F6048", points=8)
    picture = s.picture()
    mist = (0.34 * rise(s.noise(120, 50) + 1.6 * rise(river, 160, 0), 0.2, 2.6))[..., None]
    return numpy.round((picture + (rgb("#DDE2DE") - picture) * mist) * 63) / 63


def harbour():
    """Hard noon: stacks on the quay, cranes, and the freighter."""
    s = Sheet(5, (0.45, -0.35))
    shore = (Y - 120 - 0.12 * X + 34 * s.noise(110, 40, 14)) / 520
    s.land(numpy.where(shore > 0, -shore * 0.5, -shore * (0.42 + 0.07 * s.noise(90, 36))),
           ("#E6DCBE", "#D5CCA6", "#B4B784", "#98A572", "#C7C39C"), water="#35B4B8")
    s.box(0, 60, 1180, 470, 0, "#DAD8D0", 8)
    s.box(-450, 460, 110, 340, 0, "#DAD8D0", 8)
    s.road([(-800, -330), (-400, -230), (100, -240), (480, -300), (800, -520)], [(100, -240), (60, -600), (160, -1000)], colour="#8C9092", width=32)
    colours = ("#35BDB8", "#2F7FA8", "#F2C230", "#F4F1E8", "#2FA39A")
    for column in range(8):
        for row in range(9):
            if row % 5 != 4 and s.chance.random() < 0.85:
                s.box(-230 + 98 * column, -130 + 33 * row, 78, 28, 0, s.chance.choice(colours), s.chance.choice([10, 22]), ribs=8)
    s.box(-430, 30, 190, 250, 0, "#9CD2DA", 22, ribs=7)  # the fish market
    hull = numpy.array([(-280, 335), (330, 335), (430, 365), (480, 405), (430, 445), (330, 475), (-280, 475), (-305, 405)], float)
    s.cast(hull, 30)
    for share, colour in ((1, "#1C3A50"), (0.93, "#5C7C90")):
        s.shape((hull - (80, 405)) * (0.98 + 0.02 * share, share - 0.05 * (share < 1)) + (80, 405))
        s.fill(colour)
    s.box(-225, 405, 70, 112, 0, "#F4F1E8", 34)
    for k in range(18):
        s.box(-120 + 84 * (k // 3), 373 + 32 * (k % 3), 76, 28, 0, s.chance.choice(colours), 10, ribs=8)
    for x in (-40, 250):
        s.box(x, 245, 96, 62, 0, "#D9A520", 40)
        s.box(x, 340, 22, 300, 0, "#FFCF33", 60)
    for x, y, turn in ((-350, 570, 10), (-548, 430, 170), (-545, 540, 185), (330, 680, 30)):
        s.box(x, y, 62, 22, turn, "#F4F1E8", 6, ribs=1)
    for y in range(-380, -900, -84):
        for x in (-440, -350, -260, -130, -40, 210, 300, 390):
            if s.chance.random() < 0.7:
                s.box(x + s.chance.uniform(-8, 8), y - 0.06 * abs(x), 60, 40, s.chance.choice([4, 94]), "#D9825A", 14, ridge=True)
    return s.picture()


def refinery():
    """A moonlit night: tanks and pipes under lamps, and the flare."""
    s = Sheet(3, (0.8, -0.5))
    wild = rise(numpy.maximum(numpy.abs(X) - 520, numpy.abs(Y - 200) - 470), 0, 260)
    s.land(0.25 + wild * (0.3 + 0.14 * s.noise(120, 50, 18)), ("#232A48", "#2B3356", "#343E66", "#465280"))
    s.box(0, 200, 1020, 880, 0, "#39415E", 0)
    s.fence([(-40, -240), (-510, -240), (-510, 640), (510, 640), (510, -240), (40, -240)])
    s.road([(-200, -1000), (-20, -560), (0, -200), (0, 600)], [(-490, 210), (490, 210)], colour="#59627F", width=30)
    for x in (-410, -270, -130):
        for y in (-140, 90):
            s.line([(x, y), (x, -25), (-60, -25)], 6, "#C9742E", straight=True)
            s.tank(x, y, 56, "#9AA8C4", 26)
    for k, colour in enumerate(("#8E9AB4", "#C9742E", "#8E9AB4", "#6C7896")):
        s.line([(-460, 262 + 11 * k), (300 - 11 * k, 262 + 11 * k), (300 - 11 * k, 480)], 7, colour, straight=True)
        s.line([(60 + 11 * k, -190), (60 + 11 * k, 150 - 11 * k), (460, 150 - 11 * k)], 7, colour, straight=True)
    for k in range(5):
        s.tank(-420 + 82 * k, 400 + 30 * (k % 2), 22 + 6 * (k % 2), "#B4BED4", 70)
    s.box(-260, 560, 330, 76, 0, "#566488", 22, ridge=True, ribs=14)
    s.box(290, 10, 250, 120, 0, "#66739A", 24, ridge=True, ribs=11)
    for k in range(4):
        s.tank(190 + 80 * k, -150, 30, "#9AA8C4", 18)
    s.tank(285, 510, 24, "#8E9AB4", 130)
    s.lamps = [(285, 510, 20, "#FFE9B0"), (285, 510, 130, "#A8480C")]
    s.lamps += [(x, y, 26, "#C88A3C") for x, y in ((-34, -220), (34, -40), (-34, 176), (34, 400), (-340, 180), (470, 240), (-470, 480), (150, 590), (470, -70))]
    return s.picture()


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
    for paint in (yard, depot, harbour, refinery):
        if paint.__name__ in sys.argv[1:] or not sys.argv[1:]:
            save_view("ui/maps/" + paint.__name__, image(paint()))
    save("ui/dot", dot())
    save("ui/pin", pin(rgb(ACCENT)))
    save("ui/pin-open", pin(rgb("#EFE5D0")))
    save("ui/pin-locked", pin(rgb("#5B625D")))
