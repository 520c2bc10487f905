"""Sidearms: `blender -b -P items/sidearms.py -- [NAME ...]`. The service pistol stands in weapons/weapons.py."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from gunsmith import WALNUT, Gun
from kit import run


def bishop(name):
    """A heavy revolver with a wooden grip. Its cylinder is the magazine, its hammer the bolt."""
    gun = Gun(name, reach=.04)
    body = gun.body
    body.slab([(-.030, .030), (-.040, .052), (-.020, .070), (.018, .076), (.080, .076), (.080, .020), (.028, .016),
               (.000, .022)], .016, "steel", bevel=.003)
    body.slab([(.078, .030), (.078, .074), (.090, .078), (.196, .078), (.202, .072), (.202, .050), (.190, .034)], .019, "steel",
              bevel=.003)
    body.tube([(.0085, .190), (.0085, .206)], .062, "gunmetal")
    for ahead in (.105, .130, .155):
        body.box((.020, .015, .006), (0, -ahead, .074), "gunmetal", tint=.5)
    body.slab([(.172, .078), (.176, .090), (.188, .092), (.194, .078)], .005, "amber", tint=1.1)
    body.slab([(-.020, .070), (-.020, .080), (-.006, .078), (-.004, .070)], .014, "gunmetal")
    # grip, guard, trigger
    body.slab([(-.002, .028), (-.034, .046), (-.046, .030), (-.040, .004), (-.064, -.056), (-.058, -.070), (-.020, -.074),
               (-.012, -.046), (-.006, -.004)], .031, bevel=.006, **WALNUT)
    body.lathe([(.006, -.017), (.006, .017)], "brass", 8, axis="x", at=(0, .034, .008))
    body.slab([(.010, .024), (.012, -.002), (.024, -.010), (.050, -.008), (.060, .004), (.060, .022), (.054, .022), (.053, .006),
               (.046, -.002), (.026, -.003), (.018, .002), (.016, .024)], .009, "steel")
    body.slab([(.036, .022), (.026, .022), (.030, .006), (.035, .004)], .006, "brass")
    cylinder = gun.moving("Magazine", .048, .050)
    cylinder.tube([(.0195, -.024), (.0215, -.020), (.0215, .018), (.0185, .024)], 0, "gunmetal", sides=12)
    for i, (x, z) in enumerate(((0, 1), (.87, .5), (.87, -.5), (0, -1), (-.87, -.5), (-.87, .5))):
        cylinder.box((.006, .026, .006), (x * .0205, -.008, z * .0205), "gunmetal", turn=(0, 60 * i, 0), tint=.45)
        cylinder.tube([(.0045, -.0262), (.0045, -.0232)], z * .0125, "brass", x=x * .0125, sides=6)
    hammer = gun.moving("Bolt", -.026, .060)
    hammer.slab([(-.004, -.004), (-.016, .014), (-.024, .018), (-.022, .024), (-.006, .022), (.004, .006)], .008, "gunmetal")
    gun.places(muzzle=(.206, .062), left=(.004, -.010), ejection=(.024, .060), magazine=(.048, .050), side=-.020)
    gun.save()


def hornet(name):
    """A machine pistol: a box with a long magazine through the grip and a wire stock folded over it."""
    gun = Gun(name, reach=.05)
    body = gun.body
    body.slab([(-.070, .040), (-.074, .072), (-.066, .084), (.142, .084), (.150, .076), (.150, .046), (.120, .036)], .036,
              "gunmetal", bevel=.004)
    body.slab([(.020, .040), (-.040, .040), (-.046, -.052), (-.040, -.060), (.008, -.060), (.014, -.050)], .032, "polymer",
              bevel=.005)
    for drop in (-.010, -.026, -.042):
        body.box((.034, .040, .006), (0, .016, drop), "polymer", tint=.65)
    body.trigger("polymer", up=.038)
    body.slab([(.088, .040), (.142, .042), (.136, .024), (.118, .018), (.114, -.028), (.094, -.030), (.090, .010)], .028,
              "polymer", bevel=.005)
    body.tube([(.011, .148), (.011, .178), (.0095, .180), (.0095, .192)], .064, "gunmetal")
    body.slots(.050, .130, .070, 3, .038, .007)
    body.slab([(.122, .084), (.126, .098), (.134, .098), (.138, .084)], .012, "gunmetal")
    body.slab([(-.060, .084), (-.060, .096), (-.048, .096), (-.046, .084)], .020, "gunmetal")
    body.slab([(-.010, .062), (-.010, .070), (.030, .070), (.030, .062)], .038, "amber", tint=.9)
    # the stock, folded over the top
    for x in (-.021, .021):
        body.rod((x, .078, .060), (x, .078, .094), .0035, "steel", sides=5)
        body.rod((x, .078, .094), (x, -.096, .094), .0035, "steel", sides=5)
    body.slab([(.092, .088), (.092, .112), (.100, .114), (.104, .088)], .052, "steel", bevel=.003)
    magazine = gun.moving("Magazine", -.016, -.050)
    magazine.slab([(-.020, .020), (.020, .020), (.026, -.096), (-.014, -.098)], .022, "gunmetal", tint=1.1)
    magazine.slab([(-.018, -.092), (-.018, -.104), (.032, -.102), (.032, -.090)], .027, "polymer", bevel=.002)
    bolt = gun.moving("Bolt", .060, .086)
    bolt.box((.012, .016, .012), (0, 0, .004), "steel", bevel=.002)
    gun.places(muzzle=(.192, .064), left=(.104, .000), ejection=(.030, .070), magazine=(-.016, -.050), side=-.020)
    gun.save()


run({"bishop": bishop, "hornet": hornet})
