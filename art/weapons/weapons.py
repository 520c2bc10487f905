"""Weapons and what comes out of them: `blender -b -P weapons/weapons.py -- [NAME ...]`.

They point along -y with the grip at the origin. Their outlines are written as (ahead, up).
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, run


def side(*outline):
    """(ahead, up) as seen from the side, for a prism along x."""
    return [(-ahead, up) for ahead, up in outline]


def rifle(name):
    """An assault rifle, 0.85 m: dark steel, sand-coloured furniture, a small sight."""
    model = Model(name, reach=0.08, ground=False, plain="arms")
    body = model.part("Body")
    # receiver
    body.prism(side((-.085, .070), (-.085, .104), (.155, .104), (.155, .070)), .040, "gunmetal", bevel=.004)
    body.prism(side((-.075, .036), (-.090, .074), (.130, .074), (.126, .030), (.062, .030), (.050, .040)), .034, "gunmetal",
               bevel=.003)
    body.prism(side((.058, .012), (.054, .044), (.130, .044), (.126, .018)), .038, "gunmetal", bevel=.003)  # magazine well
    # grip, trigger and its guard
    body.prism(side((.018, .044), (-.036, .044), (-.062, -.058), (-.056, -.066), (-.018, -.070)), .030, "furniture",
               bevel=.005)
    body.prism(side((.058, .040), (.054, .002), (.014, -.002), (.010, .006), (.046, .010), (.050, .040)), .010, "gunmetal")
    body.prism(side((.034, .036), (.024, .036), (.026, .012), (.032, .010)), .008, "brass")
    # handguard with its slots and the rail on top
    guard = side((.150, .050), (.150, .098), (.160, .108), (.395, .108), (.400, .100), (.400, .062), (.392, .052))
    body.prism(guard, .046, "furniture", bevel=.007)
    for ahead in (.200, .255, .310, .365):
        body.box((.050, .034, .010), (0, -ahead, .080), "polymer", tint=.6)
    for i in range(14):
        body.box((.022, .014, .010), (0, -(-.066 + i * .033), .110), "gunmetal")
    body.box((.018, .45, .006), (0, -.15, .107), "gunmetal", tint=.8)
    # barrel, front sight, muzzle brake
    body.lathe([(.0095, .395), (.0095, .500)], "gunmetal", 8, axis="y", at=(0, 0, .084))
    body.prism(side((.405, .070), (.408, .098), (.418, .128), (.424, .128), (.434, .098), (.434, .070)), .020, "gunmetal",
               bevel=.003)
    body.lathe([(.010, .486), (.015, .490), (.015, .540), (.012, .545)], "gunmetal", 8, axis="y", at=(0, 0, .084))
    body.box((.034, .008, .008), (0, -.505, .084), "polymer", tint=.5)
    body.box((.034, .008, .008), (0, -.523, .084), "polymer", tint=.5)
    # stock
    body.lathe([(.016, -.230), (.016, -.080)], "gunmetal", 8, axis="y", at=(0, 0, .084))
    body.prism(side((-.135, .062), (-.135, .104), (-.150, .110), (-.288, .110), (-.292, -.016), (-.262, -.024),
                    (-.205, .048)), .036, "furniture", bevel=.006)
    body.prism(side((-.288, .112), (-.305, .106), (-.305, -.016), (-.290, -.022)), .040, "polymer", bevel=.005)
    # what the hands know: selector, release, the port that cases fly out of
    body.box((.006, .058, .024), (-.0185, -.060, .088), "polymer", tint=.55)
    body.prism(side((-.030, .052), (-.012, .052), (-.010, .058), (-.030, .060)), .042, "steel")
    body.box((.042, .010, .014), (0, -.142, .052), "steel", bevel=.002)
    # sight
    body.prism(side((.020, .112), (.020, .124), (.090, .124), (.090, .112)), .028, "polymer", bevel=.003)
    body.prism(side((.026, .122), (.022, .160), (.030, .166), (.080, .166), (.088, .158), (.088, .122)), .036, "polymer",
               bevel=.006)
    body.box((.024, .002, .026), (0, -.0885, .145), "glass", tint=1.2)
    body.box((.024, .002, .026), (0, -.0225, .145), "glass", tint=1.2)
    body.box((.004, .001, .004), (0, -.0212, .145), "reticle", tint=1.25)

    rifle_magazine(model.part("Magazine", at=(0, -.092, .030)))
    bolt = model.part("Bolt", at=(-.020, -.060, .088))
    bolt.box((.006, .050, .018), (0, 0, 0), "steel", bevel=.002)
    bolt.box((.024, .010, .010), (-.012, .018, 0), "steel", bevel=.002)

    model.node("Muzzle", (0, -.545, .084))
    model.node("LeftGrip", (0, -.300, .052))
    model.node("Ejection", (-.026, -.062, .090), (-25, 0, -90))
    model.node("MagazineSocket", (0, -.092, .030))
    model.save()


def rifle_magazine(part):
    """Its origin is where it sits in the rifle."""
    part.prism(side((-.030, .012), (.032, .012), (.036, -.050), (.050, -.118), (-.012, -.132), (-.024, -.066)), .026,
               "polymer",
               bevel=.004)
    for drop in (-.040, -.062, -.084):
        lean = (-.03 - drop) * .18
        part.box((.028, .042, .005), (0, -.005 - lean, drop), "polymer", turn=(8, 0, 0), tint=1.2)
    part.prism(side((.054, -.112), (.050, -.126), (-.016, -.141), (-.017, -.127)), .032, "gunmetal", bevel=.002)
    part.prism(side((-.016, .012), (.022, .012), (.026, .018), (.014, .021), (-.016, .020)), .010, "brass")


def pistol(name):
    """A service pistol, 0.2 m. `Bolt` is its slide."""
    model = Model(name, reach=.04, ground=False, plain="arms")
    body = model.part("Body")
    body.prism(side((-.036, .034), (-.036, .046), (.128, .046), (.128, .030), (.060, .026)), .026, "polymer", bevel=.003)
    body.prism(side((.022, .034), (-.038, .034), (-.046, .024), (-.034, .006), (-.056, -.066), (-.014, -.072)), .029,
               "polymer",
               bevel=.005)
    body.prism(side((.026, .028), (.066, .028), (.064, .004), (.050, -.003), (.016, -.002), (.018, .005), (.046, .005),
                    (.056, .010), (.058, .022), (.026, .022)), .010, "polymer")
    body.prism(side((.034, .026), (.044, .026), (.036, .008), (.030, .008)), .007, "steel")
    for drop in (-.010, -.026, -.042):
        body.box((.031, .030, .007), (0, .024 - drop * .27 - .008, drop), "polymer", turn=(-15, 0, 0), tint=.7)
    body.lathe([(.0075, .100), (.0075, .1335)], "steel", 8, axis="y", at=(0, 0, .060))

    mag = model.part("Magazine", at=(0, .030, -.060))
    mag.prism(side((-.028, -.004), (.018, -.010), (.016, -.018), (-.032, -.012)), .028, "gunmetal", bevel=.002)
    mag.prism(side((-.020, -.004), (.012, -.008), (.030, .060), (-.004, .062)), .018, "steel")

    slide = model.part("Bolt", at=(0, 0, .060))
    slide.prism(side((-.040, -.014), (-.040, .010), (-.034, .014), (.126, .014), (.130, .009), (.130, -.014)), .025,
                "gunmetal",
                bevel=.003)
    for ahead in (-.030, -.022, -.014, -.006):
        slide.box((.0265, .0035, .018), (0, -ahead, .000), "gunmetal", tint=.6)
    slide.box((.004, .030, .010), (-.0115, -.048, .009), "steel", tint=.9)
    slide.box((.004, .007, .005), (0, -.120, .016), "amber", tint=1.2)
    for x in (-.006, .006):
        slide.box((.005, .008, .006), (x, .032, .016), "gunmetal")

    model.node("Muzzle", (0, -.134, .060))
    model.node("LeftGrip", (0, -.004, -.010))
    model.node("Ejection", (-.014, -.048, .070), (-40, 0, -90))
    model.node("MagazineSocket", (0, .030, -.060))
    model.save()


def grenade(name):
    """A hand grenade, 0.1 m high, its centre at the origin."""
    model = Model(name, reach=.03, ground=False, plain="arms")
    part = model.part("Grenade")
    part.lathe([(.012, -.044), (.025, -.038), (.031, -.020), (.032, .002), (.027, .020), (.016, .030)], "olive", 10,
               bevel=.002)
    part.lathe([(.0325, -.008), (.0325, -.002)], "amber", 10)
    part.lathe([(.012, .028), (.013, .046), (.009, .052)], "steel", 8)
    part.prism(side((-.012, .050), (.020, .052), (.034, .034), (.040, -.008), (.036, -.010), (.030, .030), (.018, .046),
                    (-.012, .045)), .012, "steel", bevel=.001)
    turns = ((1, 0), (.5, .87), (-.5, .87), (-1, 0), (-.5, -.87), (.5, -.87))
    ring = [(.020 + .0105 * across, .004, .044 + .0105 * up) for across, up in turns]
    for a, b in zip(ring, ring[1:] + ring[:1]):
        part.rod(a, b, .0016, "steel", 4)
    model.save()


def shell(name):
    """An empty rifle case, 45 mm, lying along -y with its centre at the origin."""
    model = Model(name, reach=0, ground=False)
    part = model.part("Shell")
    part.lathe([(.0048, -.0225), (.0048, -.0210), (.0041, -.0205), (.0041, -.0195), (.0048, -.0185), (.0046, .0120),
                (.0033, .0155),
                (.0033, .0225)], "brass", 8, axis="y")
    part.lathe([(.0026, .0226), (.0026, .0228)], "rubber", 6, axis="y", tint=.5)
    model.save()


run({
    "rifle": rifle,
    "pistol": pistol,
    "grenade": grenade,
    "shell": shell,
})
