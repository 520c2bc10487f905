"""What is thrown, used up or opened, and charms: `blender -b -P items/supplies.py -- [NAME ...]`."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run


def stick_grenade(name):
    """A heavy grenade on a handle, 0.22 m, its centre at the origin."""
    model = Model("items/" + name, reach=.03, ground=False, plain="arms")
    part = model.part("Grenade")
    part.lathe([(.016, -.112), (.019, -.106), (.019, -.094), (.0125, -.088), (.0125, .000), (.018, .006)], "wood", 10,
               tint=(.92, .78, .66))
    part.lathe([(.020, .002), (.036, .008), (.038, .014), (.038, .084), (.034, .092), (.012, .096)], "olive", 12, bevel=.002)
    for up in (.026, .046, .066):
        part.lathe([(.0392, up), (.0392, up + .006)], "olive", 12, tint=.75)
    part.lathe([(.0396, .034), (.0396, .041)], "red", 12)
    part.lathe([(.010, .094), (.010, .104), (.006, .108)], "steel", 8)
    model.save()


def cross(part, at, size, thick, paint="white", turn=(0, 0, 0)):
    """The helper's cross, on a face that looks along -y."""
    long, short = size / 2, size * .17
    corner = [(short, long), (short, short), (long, short)]
    outline = [p for a, b in ((1, 1), (1, -1), (-1, -1), (-1, 1))
               for p in [(x * a, z * b) for x, z in corner][::a * b]]
    with part.within(at, turn):
        part.prism(outline, thick, paint, axis="y", tint=1.25)


def aid_kit(name):
    """A soft pouch with a green patch."""
    model = Model("items/" + name, reach=.06, ground=False)
    part = model.part("Kit")
    part.box((.170, .070, .130), (0, 0, 0), "khaki", bevel=.014)
    part.box((.174, .074, .046), (0, 0, .044), "khaki", bevel=.010, tint=1.12)
    part.box((.084, .006, .084), (0, -.036, -.012), "leaf-dark", bevel=.002, tint=(.9, 1.3, 1))
    cross(part, (0, -.040, -.012), .058, .004)
    for x in (-.064, .064):
        part.box((.018, .078, .136), (x, 0, 0), "rubber", tint=1.4)
        part.box((.026, .010, .016), (x, -.040, .016), "steel")
    part.rod((-.030, 0, .066), (-.022, 0, .084), .005, "rubber")
    part.rod((.030, 0, .066), (.022, 0, .084), .005, "rubber")
    part.rod((-.023, 0, .083), (.023, 0, .083), .005, "rubber")
    model.save()


def field_kit(name):
    """A surgeon's hard white case."""
    model = Model("items/" + name, reach=.08, ground=False)
    part = model.part("Kit")
    part.box((.250, .090, .084), (0, 0, -.044), "white", bevel=.010, tint=1.15)
    part.box((.250, .090, .084), (0, 0, .044), "white", bevel=.010, tint=1.2)
    part.box((.254, .094, .008), (0, 0, 0), "leaf-dark", tint=(.9, 1.3, 1))
    part.lathe([(.050, 0), (.050, .005)], "leaf-dark", 16, axis="y", at=(0, -.045, .010), tint=(.9, 1.3, 1))
    cross(part, (0, -.052, .010), .066, .005)
    for x in (-.082, .082):
        part.box((.028, .010, .034), (x, -.047, 0), "steel", bevel=.003)
    for x in (-.040, .040):
        part.box((.012, .018, .030), (x, 0, .098), "rubber")
    part.box((.092, .020, .014), (0, 0, .112), "rubber", bevel=.004)
    for x in (-.118, .118):
        for z in (-.078, .078):
            part.box((.026, .096, .026), (x, 0, z), "steel", bevel=.004, tint=.9)
    model.save()


def case(paint, trim, band, tint=1.0):
    """A transit case with ribs, latches and a band in the colour of what is inside."""
    def make(name):
        model = Model("items/" + name, reach=.25, ground=False)
        part = model.part("Case")
        lid = model.part("Lid", at=(0, .160, .300))
        part.box((.620, .380, .280), (0, 0, .150), paint, bevel=.020, tint=tint)
        lid.box((.620, .380, .110), (0, -.160, .062), paint, bevel=.020, tint=(tint * 1.1,) * 3)
        part.box((.634, .394, .020), (0, 0, .285), trim, tint=.9)
        lid.box((.634, .394, .020), (0, -.160, .010), trim)
        for x in (-.190, .190):
            part.box((.060, .400, .270), (x, 0, .145), paint, bevel=.008, tint=tint * .88)
            lid.box((.060, .400, .104), (x, -.160, .066), paint, bevel=.008, tint=tint * .95)
            part.box((.050, .022, .060), (x, -.204, .262), trim, bevel=.004, tint=1.2)
            lid.box((.036, .020, .044), (x, -.366, .026), "brass", bevel=.004)
        for x in (-.290, .290):
            for y in (-.170, .170):
                part.box((.064, .064, .060), (x, y, .030), trim, bevel=.010)
                lid.box((.064, .064, .044), (x, y - .160, .100), trim, bevel=.010)
        part.box((.220, .012, .080), (0, -.192, .140), band, bevel=.004, tint=1.1)
        lid.box((.220, .030, .020), (0, -.160, .124), "rubber", bevel=.006)
        part.disc(.026, (0, -.1995, .140), trim, corners=5)
        model.save()
    return make


# --- charms: they hang from the origin, 4 to 5 cm long -----------------------------------------------------------------

def charm(shape):
    """The ring and the chain that every charm hangs on, then its own shape."""
    def make(name):
        model = Model("items/" + name, reach=.012, ground=False)
        part = model.part("Charm")
        for i, (radius, flat) in enumerate(((.0042, False), (.0030, True), (.0030, False))):
            with part.within((0, 0, -.003 - i * .0052), (0, 0, 90 * flat)):
                ring = [(radius * math.cos(a), 0, radius * math.sin(a)) for a in (math.tau * j / 8 for j in range(8))]
                for a, b in zip(ring, ring[1:] + ring[:1]):
                    part.rod(a, b, .0009, "steel", 4)
        shape(part)
        model.save()
    return make


def tags(part):
    for x, y, lean, paint in ((.002, .0016, 7, "steel"), (-.002, -.0016, -9, "brass")):
        with part.within((x, y, -.016), (0, lean, 0)):
            part.loft([((0, -.0006, -.017), .0105, .015), ((0, .0006, -.017), .0105, .015)], paint, sides=12, power=.7,
                      u=(1, 0, 0), v=(0, 0, 1), tint=1.15)
            for up in (-.012, -.017, -.022):
                part.box((.012, .0003, .0014), (0, -.0008, up), paint, tint=.6)
                part.box((.012, .0003, .0014), (0, .0008, up), paint, tint=.6)


def dice(part):
    diagonal, corners = ((-.0042, .0042), (.0042, -.0042)), tuple((a, b) for a in (-.0042, .0042) for b in (-.0042, .0042))
    sides = {(0, 0, 0): ((0, 0),), (0, 0, 90): diagonal, (-90, 0, 0): ((0, 0), *diagonal), (90, 0, 0): corners,
             (0, 0, -90): ((0, 0), *corners), (0, 0, 180): (*corners, (-.0042, 0), (.0042, 0))}
    for at, turn, paint, dots in (((.004, 0, -.026), (24, 14, 30), "red", "white"),
                                  ((-.006, .002, -.041), (-12, 38, -16), "white", "rubber")):
        with part.within(at, turn):
            part.box((.016, .016, .016), (0, 0, 0), paint, bevel=.002, tint=1.15)
            for way, places in sides.items():
                with part.within((0, 0, 0), way):
                    for a, b in places:
                        part.disc(.0016, (a, -.0082, b), dots, corners=8)


def duck(part):
    part.loft([((0, .019, -.035), .002, .002), ((0, .013, -.036), .008, .007), ((0, .002, -.038), .0135, .0115),
               ((0, -.010, -.037), .0115, .0105), ((0, -.017, -.036), .004, .005)], "amber", sides=10, u=(1, 0, 0), v=(0, 0, 1),
              tint=1.15)
    part.clump((.0090, .0090, .0090), (0, -.009, -.023), "amber", fine=2, tint=1.2)
    part.loft([((0, -.016, -.0235), .0045, .0024), ((0, -.0245, -.0245), .0040, .0010)], "red", sides=6, u=(1, 0, 0),
              v=(0, 0, 1), tint=1.2)
    for x in (-1, 1):
        part.clump((.0015, .0012, .0018), (.0062 * x, -.0150, -.0200), "rubber")
        part.solid([(.0125 * x, -.004, -.033), (.0140 * x, .008, -.034), (.0120 * x, .016, -.030), (.0130 * x, .006, -.040)],
                   [(0, 1, 2), (0, 3, 1), (1, 3, 2), (0, 2, 3)], "amber", tint=.95)


def cartridge(part):
    part.lathe([(.0062, -.048), (.0062, -.0465), (.0052, -.0458), (.0052, -.0448), (.0062, -.0438), (.0059, -.026),
                (.0042, -.0225)], "brass", 10)
    part.lathe([(.0041, -.0228), (.0040, -.0190), (.0022, -.0140), (.0010, -.0125)], "rust", 10, tint=1.2)


def star(part):
    rim = []
    for i in range(10):
        radius, angle = .0085 if i % 2 else .0185, math.tau * i / 10
        rim.append((radius * math.sin(angle), 0, radius * math.cos(angle) - .034))
    for side in (-1, 1):
        part.solid([*rim, (0, side * .0042, -.034)], [(i, (i + 1) % 10, 10) for i in range(10)] + [tuple(range(10))], "amber",
                   tint=1.2)


charms = {"charm-tags": tags, "charm-dice": dice, "charm-duck": duck, "charm-cartridge": cartridge, "charm-star": star}

run({
    "stick-grenade": stick_grenade,
    "aid-kit": aid_kit,
    "field-kit": field_kit,
    "case-yard": case("olive", "rubber", "khaki"),
    "case-field": case("teal", "rubber", "white", .8),
    "case-command": case("rubber", "brass", "amber", 1.3),
    **{name: charm(shape) for name, shape in charms.items()},
})
