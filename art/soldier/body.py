"""The soldier's meshes, part by part, each point with its share in the bones that move it.

Three meshes on one skeleton: `Body`, `Helmet`, and `Vest` with pouches and pack, so that a head can lose its helmet.
"""
import math

from mathutils import Vector

from kit import PAINTS, Part
from skeleton import SIDES, X, Y, Z

# The engine paints `side` in the faction's colour. Few paints, many tints: each paint of a mesh is a draw.
PAINTS.update({
    "cloth": ("#AC9D73", 0.95, 0),
    "gear": ("#767D53", 0.9, 0),
    "dark": ("#68615A", 0.8, 0),
    "skin": ("#E0A581", 0.8, 0),
    "side": ("#12A5F0", 0.85, 0),
})
CANVAS = Vector((1.10, 1.0, .84))  # its tint among olive things


def share(a, b, k):
    """`k` of b, the rest of a."""
    return {a: 1 - k, b: k}


def knee(s):
    """What lies on it turns half as far as the shin, like the cloth below."""
    return share("thigh" + s, "shin" + s, .5)


class Skin(Part):
    """A part that also takes `bone`: a name, {name: share}, or one of these for every point.

    `mottle` darkens faces by chance, up to that share. The rings of a loft may carry their own bone as fourth value.
    """

    def __init__(self, name):
        super().__init__(name)
        self.bones = []

    def solid(self, points, faces, paint, bone=None, mottle=0.0, **more):
        corners, sides = len(self.points), len(self.faces)
        super().solid(points, faces, paint, **more)
        self.bones += bone if isinstance(bone, list) else [bone] * (len(self.points) - corners)
        self.faces[sides:] = [(at, paint, tint * (1 - mottle * self.random.random())) for at, paint,
                              tint in self.faces[sides:]]

    def loft(self, rings, paint, bone=None, sides=10, power=.75, **more):
        if len(rings[0]) > 3:
            bone = [ring[3] for ring in rings for _ in range(sides)]
        super().loft([ring[:3] for ring in rings], paint, bone=bone, sides=sides, power=power, **more)

    def block(self, size, at, paint, taper=(1, 1), lean=(0, 0), **more):
        """A box whose top is `taper` times as wide and deep, and `lean` aside."""
        w, d, h = (s / 2 for s in size)
        ring = ((w, -d), (w, d), (-w, d), (-w, -d))
        points = [(x, y, -h) for x, y in ring] + [(x * taper[0] + lean[0], y * taper[1] + lean[1], h) for x, y in ring]
        self.solid(points, [(0, 1, 2, 3), (4, 5, 6, 7), *((i, (i + 1) % 4, 4 + (i + 1) % 4, 4 + i) for i in range(4))],
                   paint, at=at, **more)

    def strap(self, path, width, paint, across=X, thick=.009, bone=None, **more):
        """A band along `path`, `width` wide along `across`."""
        path, across, points = [Vector(p) for p in path], Vector(across), []
        for i, p in enumerate(path):
            out = (path[min(i + 1, len(path) - 1)] - path[max(i - 1, 0)]).cross(across).normalized()
            points += [p + across * a * width / 2 + out * b * thick / 2
                       for a, b in ((1, 1), (-1, 1), (-1, -1), (1, -1))]
        last = len(points) - 4
        faces = [(s + i, s + (i + 1) % 4, s + 4 + (i + 1) % 4, s + 4 + i) for s in range(0, last, 4) for i in range(4)]
        self.solid(points, [*faces, (0, 1, 2, 3), tuple(range(last, last + 4))], paint, bone=bone, **more)


def torso(body):
    body.loft([
        ((0, .005, .865), .095, .085, "hips"), ((0, .005, .920), .168, .118, "hips"),
        ((0, .003, 1.00), .170, .120, "hips"), ((0, 0, 1.10), .158, .114, share("hips", "spine", .6)),
        ((0, 0, 1.20), .165, .117, share("spine", "chest", .3)), ((0, .003, 1.31), .180, .124, "chest"),
        ((0, .006, 1.41), .178, .118, "chest"), ((0, .008, 1.475), .135, .092, "chest"),
        ((0, .005, 1.515), .070, .070, "chest")], "cloth", sides=12, mottle=.08)
    # Belt, and what hangs from it: buckle, holster, pouches, bottle.
    body.loft([((0, .004, .985), .179, .130), ((0, .004, 1.03), .176, .128)], "dark", bone="hips", sides=12, tint=.75)
    body.block((.052, .018, .040), (0, -.131, 1.008), "dark", bone="hips", tint=1.2)
    body.block((.048, .088, .170), (-.205, .030, .930), "dark", bone="hips", taper=(1, 1.15), bevel=.008, tint=.9)
    body.block((.062, .120, .110), (.207, .020, .960), "cloth", bone="hips", bevel=.010, tint=.88)
    body.block((.066, .126, .034), (.207, .020, 1.002), "cloth", bone="hips", tint=.78)
    body.block((.110, .060, .115), (-.115, .140, .965), "cloth", bone="hips", bevel=.010, tint=.88)
    body.loft([((.090, .150, .900), .046, .036), ((.090, .150, .915), .052, .040), ((.090, .150, .995), .052, .040),
               ((.090, .150, 1.015), .026, .024)], "cloth", bone="hips", sides=8, power=1, tint=.72)


def head(body):
    # Neck and a cloth around it in the side's colour.
    body.loft([((0, .008, 1.48), .058, .060, "chest"), ((0, -.004, 1.62), .054, .060, "head")], "skin", sides=8)
    body.loft([((0, -.006, 1.475), .100, .092, "chest"), ((0, -.012, 1.503), .120, .112, share("chest", "neck", .3)),
               ((0, -.014, 1.545), .108, .108, share("chest", "neck", .7)),
               ((0, -.010, 1.576), .080, .086, share("neck", "head", .3))], "side", mottle=.16)
    body.block((.115, .036, .085), (.012, -.124, 1.470), "side", bone="chest", taper=(.6, 1), lean=(-.01, .012),
               bevel=.008, turn=(0, 180, 0), tint=.9)
    # Face: chin to brow, hair, nose, mouth, dark glasses, ears.
    body.loft([((0, -.040, 1.570), .034, .034), ((0, -.034, 1.588), .053, .062), ((0, -.024, 1.628), .067, .080),
               ((0, -.016, 1.665), .075, .090), ((0, -.010, 1.705), .078, .097), ((0, -.006, 1.765), .076, .094)],
              "skin", bone="head", sides=12, power=.85)
    body.loft([((0, .020, 1.638), .072, .074), ((0, .018, 1.700), .081, .086), ((0, .010, 1.742), .082, .092),
               ((0, -.004, 1.762), .081, .101), ((0, .003, 1.808), .063, .081), ((0, .007, 1.830), .030, .040)],
              "dark", bone="head", sides=12, power=.85, tint=(.72, .58, .46), mottle=.15)
    body.solid([(-.010, -.106, 1.684), (.010, -.106, 1.684), (-.020, -.099, 1.641), (.020, -.099, 1.641),
                (0, -.131, 1.646), (0, -.080, 1.660)],
               [(0, 1, 4), (0, 4, 2), (1, 3, 4), (2, 4, 3), (0, 2, 5), (1, 5, 3), (0, 5, 1), (2, 3, 5)], "skin",
               bone="head", tint=1.1)
    body.block((.046, .010, .009), (0, -.100, 1.616), "skin", bone="head", tint=(.72, .52, .50))
    around = lambda angles, z, out=0.0: [(math.sin(a) * (.087 + out), -.020 - math.cos(a) * (.097 + out), z)
                                         for a in map(math.radians, angles)]
    body.strap(around((-86, -52, -17, 17, 52, 86), 1.692), .014, "dark", across=Z, thick=.012, bone="head", tint=.30)
    for _, x in SIDES:
        body.strap(around([x * a for a in (6, 30, 54)][::int(x)], 1.682, .004), .038, "dark", across=Z, thick=.012, bone="head",
                   tint=(.14, .18, .24))
        body.strap(around([x * a for a in (22, 40)][::int(x)], 1.689, .011), .007, "dark", across=Z, thick=.003, bone="head",
                   tint=(1.0, 1.45, 1.8))
    for _, x in SIDES:
        body.block((.018, .036, .052), (.080 * x, .004, 1.668), "skin", bone="head", tint=.95)


def arm(body, s, x):
    at = lambda px, py=0.0, pz=1.45: (px * x, py, pz)
    clavicle, upper, fore, hand = "clavicle" + s, "arm" + s, "forearm" + s, "hand" + s
    along = {"u": Y, "v": Z}
    body.loft([
        (at(.110), .066, .066, share("chest", clavicle, .4)), (at(.190), .070, .067, share(clavicle, upper, .5)),
        (at(.250), .068, .066, upper), (at(.350), .063, .062, upper), (at(.435, .002), .059, .058, upper),
        (at(.482, .006), .058, .056, share(upper, fore, .5)), (at(.530, .004), .060, .058, fore),
        (at(.620), .052, .051, fore), (at(.690), .042, .041, fore), (at(.712), .038, .037, fore)],
        "cloth", mottle=.08, **along)
    # Shoulder plate in the side's colour, its rim, a pad at the elbow.
    body.loft([(at(.163, 0, 1.468), .070, .064, share(clavicle, upper, .45)),
               (at(.195, 0, 1.466), .088, .080, share(clavicle, upper, .65)),
               (at(.262, 0, 1.464), .087, .076, upper), (at(.322, 0, 1.463), .075, .066, upper)],
              "side", sides=8, **along)
    body.loft([(at(.318, 0, 1.461), .077, .068), (at(.335, 0, 1.461), .075, .066)],
              "dark", bone=upper, sides=8, tint=.7, **along)
    body.block((.092, .036, .076), at(.484, .046), "dark", bone=share(upper, fore, .6), bevel=.010, tint=.95)
    # Glove: cuff, palm, a plate over the knuckles, an index finger, the other three as one, a thumb.
    body.loft([(at(.692), .053, .051, fore), (at(.748), .048, .043, share(fore, hand, .4)),
               (at(.776), .044, .031, hand)], "dark", sides=8, tint=.95, **along)
    body.loft([(at(.764), .036, .024), (at(.790, -.004), .051, .024), (at(.846, -.006), .050, .020)],
              "dark", bone=hand, sides=8, tint=.72, **along)
    body.block((.052, .078, .014), at(.815, -.006, 1.472), "dark", bone=hand)
    for name, y, width, tip in (("index", -.034, .0150, .944), ("grip", .016, .0315, .940)):
        one, two = name + "1" + s, name + "2" + s
        body.loft([(at(.826, y), width, .0165, hand), (at(.842, y), width, .0170, share(hand, one, .5)),
                   (at(.878, y), width, .0160, one), (at(.890, y), width, .0160, share(one, two, .5)),
                   (at(.902, y), width, .0155, two), (at(tip, y), width * .8, .0120, two)],
                  "dark", sides=6, power=.6, tint=.72, **along)
    way, side = Vector((.72 * x, -.62, -.12)).normalized(), Vector((.62 * x, .72, 0)).normalized()
    base, one, two = Vector(at(.772, -.026, 1.443)), "thumb1" + s, "thumb2" + s
    body.loft([(base, .019, .019, hand), (base + way * .045, .018, .017, one),
               (base + way * .062, .017, .016, share(one, two, .5)), (base + way * .105, .013, .012, two)],
              "dark", sides=6, tint=.72, u=side, v=Z)


def leg(body, s, x):
    at = lambda px, py, pz: (px * x, py, pz)
    thigh, shin, foot, toe = "thigh" + s, "shin" + s, "foot" + s, "toe" + s
    body.loft([
        (at(.085, .004, .985), .080, .100, "hips"), (at(.098, .004, .905), .096, .114, share("hips", thigh, .5)),
        (at(.103, .002, .810), .098, .110, thigh), (at(.105, 0, .660), .086, .096, thigh),
        (at(.106, -.002, .570), .078, .086, thigh), (at(.106, -.004, .520), .076, .084, share(thigh, shin, .5)),
        (at(.106, 0, .470), .075, .083, shin), (at(.108, .014, .370), .074, .084, shin),
        (at(.110, .020, .285), .078, .086, shin), (at(.110, .022, .245), .058, .066, shin)], "cloth", mottle=.10)
    body.block((.038, .118, .155), at(.202, .006, .715), "cloth", bone=thigh, bevel=.008, tint=.94)
    body.block((.042, .126, .044), at(.203, .006, .775), "cloth", bone=thigh, tint=.82)
    # Knee pad with its strap.
    body.block((.114, .046, .165), at(.106, -.092, .498), "dark", bone=knee(s), taper=(1.08, .8), bevel=.014, tint=.80)
    body.block((.074, .026, .088), at(.106, -.112, .508), "dark", bone=knee(s), taper=(.9, .8), bevel=.007, tint=1.05)
    body.loft([(at(.107, .002, .448), .081, .088), (at(.107, .002, .470), .081, .088)], "dark", bone=knee(s), tint=.65)
    # Boot: shaft, upper, a sole that bends at the ball.
    body.loft([(at(.110, .022, .075), .053, .063, foot), (at(.110, .020, .150), .056, .063, share(foot, shin, .4)),
               (at(.110, .020, .235), .062, .070, shin), (at(.110, .020, .268), .066, .073, shin)],
              "dark", sides=8, tint=.92, mottle=.06)
    rings = [(.088, .041, .058, .050, foot), (.050, .051, .064, .056, foot), (-.030, .051, .062, .054, foot),
             (-.085, .057, .051, .043, foot), (-.125, .060, .044, .036, share(foot, toe, .5)),
             (-.175, .057, .041, .031, toe), (-.214, .038, .033, .020, toe)]
    body.loft([(at(.112, y, z), w, h, bone) for y, w, z, h, bone in rings], "dark", sides=8, u=X, v=Z, tint=.98)
    body.loft([(at(.112, y + math.copysign(.006, y), .015), w + .007, .015, bone) for y, w, _, _, bone in rings],
              "dark", sides=4, power=0, u=X, v=Z, tint=.55)


def helmet(hat):
    """A bowl whose rim is high over the eyes and low over ears and neck."""
    around, middle, top = 14, Vector((0, .002, 1.700)), .178
    angles = [2 * math.pi * (i + .5) / around for i in range(around)]
    rim = {a: 1.652 + .066 * max(0, -math.sin(a)) ** 1.5 - .006 * max(0, math.sin(a)) for a in angles}

    def at(a, z, grow=0.0):
        wide = math.sqrt(max(0, 1 - (max(0, z - middle.z) / (top + grow)) ** 2))
        return Vector((math.cos(a) * (.118 + grow) * wide, middle.y + math.sin(a) * (.146 + grow) * wide, z))

    def rings(rows, closed):
        """Quads between rows of points; `closed` joins the last row to the first."""
        n, rows = around, len(rows)
        return [(r * n + i, r * n + (i + 1) % n, (r + 1) % rows * n + (i + 1) % n, (r + 1) % rows * n + i)
                for r in range(rows if closed else rows - 1) for i in range(n)]

    rows = [[at(a, rim[a] + .020, -.014) for a in angles], [at(a, rim[a], .010) for a in angles],
            [at(a, rim[a] + .016, .004) for a in angles]]
    rows += [[at(a, rim[a] + (middle.z + top - rim[a]) * k) for a in angles] for k in (.30, .55, .78, .93)]
    peak, last = len(rows) * around, (len(rows) - 1) * around
    lid = [(last + i, last + (i + 1) % around, peak) for i in range(around)]
    hat.solid([p for row in rows for p in row] + [middle + Z * top], rings(rows, False) + [tuple(range(around))] + lid,
              "gear", bone="head", mottle=.07, tint=1.1)
    # A band in the side's colour, goggles pushed up, chin straps.
    band = [[at(a, max(rim[a], 1.672) + lift, grow) for a in angles]
            for lift, grow in ((.040, .002), (.040, .010), (.071, .011), (.071, .002))]
    hat.solid([p for row in band for p in row], rings(band, True), "side", bone="head")
    hat.block((.060, .030, .030), (0, -.138, 1.800), "gear", bone="head", turn=(-28, 0, 0), tint=.45)
    for x in (-1, 1):
        hat.block((.074, .040, .054), (.041 * x, -.137, 1.793), "gear", bone="head", bevel=.008, turn=(-28, 0, 14 * x),
                  tint=.5)
        hat.block((.054, .022, .034), (.042 * x, -.153, 1.798), "side", bone="head", turn=(-28, 0, 14 * x), tint=1.15)
        hat.strap([(.100 * x, -.020, 1.665), (.078 * x, -.050, 1.610), (.030 * x, -.083, 1.566)], .016, "gear",
                  across=Y, bone="head", tint=.45)


def vest(vest):
    low = share("spine", "chest", .6)
    vest.loft([((0, .002, 1.075), .182, .136, low), ((0, .002, 1.110), .188, .142, low),
               ((0, 0, 1.230), .184, .140, "chest"), ((0, .002, 1.330), .188, .146, "chest"),
               ((0, .004, 1.410), .158, .136, "chest"), ((0, .006, 1.468), .128, .112, "chest"),
               ((0, .006, 1.492), .105, .090, "chest")], "gear", sides=12, tint=.80)
    # Front plate, three magazines, a small pouch, a name tape, a radio.
    vest.block((.265, .056, .250), (0, -.150, 1.318), "gear", bone="chest", taper=(.78, .9), lean=(0, .018), bevel=.016,
               tint=.92)
    for x in (-.088, 0, .088):
        vest.block((.076, .058, .135), (x, -.183, 1.148), "gear", bone=low, bevel=.009, tint=1.12, turn=(0, 0, x * 130))
        vest.block((.080, .064, .042), (x, -.186, 1.206), "gear", bone=low, bevel=.006, tint=.92, turn=(0, 0, x * 130))
    vest.block((.095, .030, .070), (-.055, -.186, 1.335), "gear", bone="chest", bevel=.007, tint=1.12)
    vest.block((.070, .016, .040), (.058, -.180, 1.358), "side", bone="chest")
    vest.block((.050, .046, .110), (.135, -.130, 1.330), "gear", bone="chest", bevel=.007, tint=.5, turn=(0, 0, 35))
    vest.rod((.148, -.128, 1.380), (.154, -.124, 1.470), .006, "gear", bone="chest", sides=4, tint=.4)
    for _, x in SIDES:
        vest.block((.052, .120, .125), (.198 * x, .010, 1.160), "gear", bone=low, bevel=.009, tint=1.05)
        vest.strap([(.092 * x, -.154, 1.400), (.098 * x, -.112, 1.480), (.100 * x, -.020, 1.520),
                    (.100 * x, .070, 1.507), (.100 * x, .140, 1.440)], .062, "gear", thick=.018, bone="chest", tint=1.1)
    # Pack: bag, lid, pockets, a roll below, straps, a patch in the side's colour, an aerial.
    vest.block((.300, .155, .330), (0, .222, 1.290), "gear", bone="chest", taper=(.94, .86), lean=(0, -.010),
               bevel=.020, tint=CANVAS * 1.06)
    vest.block((.294, .168, .070), (0, .214, 1.462), "gear", bone="chest", taper=(.90, .86), bevel=.016,
               tint=CANVAS * 1.16)
    vest.block((.200, .050, .140), (0, .305, 1.225), "gear", bone="chest", bevel=.011, tint=CANVAS * 1.14)
    vest.block((.160, .020, .080), (0, .312, 1.365), "side", bone="chest", bevel=.004)
    vest.loft([((x, .215, 1.078), r, r) for x, r in ((-.185, .046), (-.165, .056), (.165, .056), (.185, .046))],
              "gear", bone="chest", u=Y, v=Z, sides=8, power=1, tint=.95)
    for _, x in SIDES:
        vest.block((.050, .110, .170), (.167 * x, .215, 1.230), "gear", bone="chest", bevel=.009, tint=CANVAS * 1.12)
        vest.strap([(.085 * x, .302, 1.130), (.085 * x, .314, 1.300), (.085 * x, .298, 1.455), (.085 * x, .215, 1.504)],
                   .022, "gear", bone="chest", tint=.5)
        vest.strap([(.110 * x, .158, 1.078), (.110 * x, .215, 1.137), (.110 * x, .273, 1.078), (.110 * x, .215, 1.019)],
                   .020, "gear", bone="chest", tint=.5)
    vest.rod((.130, .170, 1.420), (.136, .188, 1.790), .007, "gear", bone="chest", sides=4, tip=.004, tint=.4)


def model(model):
    """Adds the three parts to a model of the kit."""
    model.parts += [Skin("Body"), Skin("Helmet"), Skin("Vest")]
    body, hat, armour = model.parts
    torso(body)
    head(body)
    for s, x in SIDES:
        arm(body, s, x)
        leg(body, s, x)
    helmet(hat)
    vest(armour)
