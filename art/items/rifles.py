"""Main weapons: `blender -b -P items/rifles.py -- [NAME ...]`. The first rifle stands in weapons/weapons.py."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from gunsmith import WALNUT, Gun
from kit import run


def swift(name):
    """A submachine gun: a round receiver, a thick short handguard, a curved magazine, a stock of two rods."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.115, .060), (-.118, .092), (-.106, .104), (.140, .104), (.150, .096), (.150, .060)], .042, "gunmetal",
              bevel=.006)
    body.slab([(-.086, .030), (-.100, .064), (.074, .064), (.070, .034), (.046, .030)], .036, "polymer", bevel=.004)
    body.grip("polymer", up=.040)
    body.trigger("polymer", up=.036)
    body.slab([(.080, .026), (.076, .062), (.140, .062), (.136, .030)], .032, "gunmetal", bevel=.003)
    body.tube([(.022, .150), (.030, .164), (.031, .200), (.029, .270), (.022, .288)], .078, "polymer", sides=8)
    for ahead in (.185, .208, .231, .254):
        body.tube([(.0318, ahead), (.0318, ahead + .008)], .078, "polymer", tint=.7)
    body.tube([(.009, .285), (.009, .338), (.013, .340), (.013, .356)], .078, "gunmetal")
    body.tube([(.010, .140), (.010, .300)], .112, "gunmetal", tint=1.1)  # the tube of the cocking handle
    body.slab([(.292, .076), (.294, .128), (.304, .138), (.312, .128), (.312, .076)], .012, "gunmetal", bevel=.002)
    body.lathe([(.013, -.010), (.013, .010)], "gunmetal", 8, axis="x", at=(0, .078, .114))
    body.slab([(-.090, .104), (-.090, .110), (-.066, .110), (-.066, .104)], .020, "gunmetal")
    # stock
    for x in (-.016, .016):
        body.bar((-.110, .088), (-.268, .088), (.008, .012), "steel", x=x)
    body.slab([(-.262, .104), (-.284, .098), (-.278, -.006), (-.262, -.014), (-.256, .040)], .038, "polymer", bevel=.005)
    magazine = gun.moving("Magazine", .108, .030)
    magazine.slab([(-.020, .010), (.022, .010), (.028, -.060), (.044, -.128), (.004, -.138), (-.014, -.066)], .024, "gunmetal",
                  bevel=.003, tint=1.1)
    magazine.slab([(.048, -.122), (.044, -.134), (-.002, -.146), (.000, -.133)], .028, "gunmetal")
    bolt = gun.moving("Bolt", .200, .112, x=.012)
    bolt.box((.026, .012, .012), (.010, 0, .004), "steel", bevel=.002)
    gun.places(muzzle=(.356, .078), left=(.225, .052), ejection=(.050, .090), magazine=(.108, .030))
    gun.save()


def boar(name):
    """An old army rifle: walnut, a long curved magazine, the gas tube above the barrel."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.120, .046), (-.122, .076), (.150, .076), (.150, .040), (.030, .040)], .036, "gunmetal", bevel=.003)
    body.slab([(-.118, .074), (-.112, .094), (-.100, .102), (.128, .102), (.140, .094), (.144, .074)], .038, "gunmetal",
              bevel=.006, tint=1.15)
    for ahead in (-.060, -.020, .020, .060):
        body.slab([(ahead - .004, .082), (ahead - .002, .1035), (ahead + .004, .1035), (ahead + .006, .082)], .040, "gunmetal",
                  tint=.8)
    body.slab([(.016, .044), (-.034, .044), (-.058, -.048), (-.050, -.058), (-.018, -.060)], .030, bevel=.005, **WALNUT)
    body.trigger(up=.042)
    # handguard: lower and upper wood, gas tube, barrel
    body.slab([(.152, .042), (.150, .078), (.330, .080), (.330, .050), (.300, .040)], .044, bevel=.007, **WALNUT)
    body.slab([(.160, .086), (.164, .112), (.300, .112), (.306, .086)], .034, bevel=.007, **WALNUT)
    body.tube([(.013, .300), (.013, .390), (.009, .396)], .100, "gunmetal")
    body.tube([(.0095, .320), (.0095, .500)], .068, "gunmetal")
    body.slab([(.372, .062), (.380, .110), (.400, .110), (.404, .062)], .022, "gunmetal", bevel=.003)
    body.slab([(.448, .060), (.452, .080), (.458, .132), (.468, .138), (.474, .130), (.474, .060)], .018, "gunmetal", bevel=.003)
    body.tube([(.013, .496), (.015, .500), (.013, .540), (.008, .552)], .068, "gunmetal", tint=1.1)
    body.slab([(.132, .098), (.136, .122), (.150, .124), (.176, .112), (.176, .104)], .018, "gunmetal", bevel=.002)
    # stock
    body.slab([(-.112, .044), (-.112, .080), (-.300, .082), (-.304, -.040), (-.276, -.046)], .036, bevel=.008, **WALNUT)
    body.slab([(-.298, .084), (-.310, .080), (-.314, -.038), (-.302, -.044)], .038, "gunmetal", bevel=.003)
    body.box((.006, .070, .010), (-.0205, -.020, .060), "steel", tint=.8, turn=(-8, 0, 0))
    magazine = gun.moving("Magazine", .092, .040)
    magazine.slab([(-.028, .008), (.030, .008), (.036, -.048), (.058, -.110), (.092, -.160), (.048, -.186), (.010, -.126),
                   (-.014, -.058)], .026, "gunmetal", bevel=.003, tint=1.2)
    magazine.slab([(.006, -.004), (.014, -.050), (.036, -.108), (.062, -.156), (.054, -.162), (.028, -.112), (.005, -.052),
                   (-.002, -.004)], .030, "gunmetal", tint=.85)
    bolt = gun.moving("Bolt", .060, .084, x=-.018)
    bolt.box((.006, .056, .014), (0, 0, 0), "steel")
    bolt.lathe([(.005, 0), (.005, .020), (.008, .022), (.008, .030)], "steel", 6, axis="x", at=(-.030, -.018, 0))
    gun.places(muzzle=(.552, .068), left=(.240, .036), ejection=(.050, .088), magazine=(.092, .040))
    gun.save()


def corvus(name):
    """A bullpup: the magazine behind the grip, a long carrying handle over everything."""
    gun = Gun(name)
    body = gun.body
    # stock and receiver in one piece
    body.slab([(-.330, -.010), (-.336, .092), (-.318, .106), (-.080, .100), (.060, .100), (.070, .050), (-.020, .040),
               (-.100, .034), (-.210, .028), (-.300, -.016)], .044, "olive", bevel=.008)
    body.slab([(-.330, .100), (-.346, .094), (-.342, -.008), (-.326, -.018)], .046, "rubber", bevel=.004)
    body.slab([(.040, .046), (.046, .098), (.200, .094), (.210, .084), (.206, .048), (.120, .040)], .042, "olive", bevel=.007)
    body.slots(.075, .195, .070, 4, .044, .010)
    # the handle, with the sights in it
    body.slab([(-.130, .098), (-.120, .150), (-.104, .164), (.190, .164), (.204, .152), (.200, .094), (.178, .094), (.172, .138),
               (-.088, .138), (-.100, .098)], .026, "polymer", bevel=.005)
    for ahead in (-.075, .145):
        body.slab([(ahead, .162), (ahead + .004, .176), (ahead + .014, .176), (ahead + .018, .162)], .020, "gunmetal")
    body.grip("polymer", up=.050)
    body.trigger("polymer", up=.046)
    body.tube([(.010, .200), (.010, .300), (.014, .302), (.014, .338), (.011, .344)], .070, "gunmetal")
    for ahead in (.308, .320):
        body.box((.032, .007, .007), (0, -ahead, .070), "polymer", tint=.5)
    body.legs(.205, .082, .150, folded=True)
    body.slab([(-.060, .058), (-.060, .080), (-.010, .080), (-.010, .058)], .0465, "steel", tint=.8)
    magazine = gun.moving("Magazine", -.150, .034)
    magazine.slab([(-.034, .014), (.030, .014), (.034, -.118), (-.030, -.122)], .026, "gunmetal", bevel=.003, tint=1.15)
    for drop in (-.030, -.055, -.080):
        magazine.box((.028, .046, .005), (0, 0, drop), "gunmetal", tint=.8)
    magazine.slab([(.040, -.112), (.038, -.128), (-.036, -.132), (-.036, -.116)], .031, "polymer", bevel=.002)
    bolt = gun.moving("Bolt", .020, .118)
    bolt.box((.014, .020, .024), (0, 0, 0), "steel", bevel=.003)
    gun.places(muzzle=(.344, .070), left=(.150, .038), ejection=(-.110, .078), magazine=(-.150, .034))
    gun.save()


def mongoose(name):
    """A stubby gun whose barrel lies as low as the hand: a tall front, a fat suppressor, a slanted magazine."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.100, .058), (-.104, .100), (-.090, .112), (.170, .112), (.180, .102), (.180, .006), (.164, -.018), (.112, -.022),
               (.070, .030), (.020, .042)], .042, "khaki", bevel=.006, tint=.86)
    body.slab([(.076, .086), (.070, .048), (.108, -.006), (.160, -.002), (.168, .012), (.168, .086)], .046, "polymer", bevel=.003)
    body.grip("polymer", up=.048)
    body.trigger("polymer", up=.046)
    body.rail(-.080, .165, .115, .022)
    body.dot(.030, .119)
    body.tube([(.014, .176), (.020, .182), (.0225, .186), (.0225, .330), (.018, .338), (.009, .340)], .046, "gunmetal", sides=10)
    for ahead in (.205, .240, .275, .310):
        body.tube([(.0232, ahead), (.0232, ahead + .005)], .046, "gunmetal", sides=10, tint=.7)
    body.tube([(.011, .176), (.011, .196)], .090, "gunmetal")
    # stock, hinged at the back
    body.slab([(-.098, .064), (-.098, .098), (-.118, .098), (-.118, .064)], .034, "gunmetal", bevel=.003)
    body.slab([(-.116, .072), (-.116, .096), (-.250, .098), (-.250, .076)], .024, "khaki", bevel=.004, tint=.86)
    body.slab([(-.240, .106), (-.268, .102), (-.266, -.012), (-.248, -.020), (-.234, .060)], .034, "polymer", bevel=.005)
    magazine = gun.moving("Magazine", .110, -.006)
    magazine.slab([(-.026, .020), (.026, .020), (.042, -.118), (-.006, -.124)], .026, "gunmetal", tint=1.15, bevel=.002)
    magazine.slab([(.046, -.108), (.048, -.126), (-.010, -.132), (-.010, -.114)], .031, "polymer", bevel=.002)
    bolt = gun.moving("Bolt", .120, .096, x=.022)
    bolt.box((.014, .030, .010), (.006, 0, 0), "steel", bevel=.002)
    gun.places(muzzle=(.340, .046), left=(.150, -.020), ejection=(.030, .080), magazine=(.110, -.006))
    gun.save()


def ox(name):
    """A machine gun: a box of belted rounds, a heavy slotted barrel, a handle to carry it by, two legs."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.140, .050), (-.144, .092), (.190, .092), (.190, .044), (.030, .040)], .046, "gunmetal", bevel=.004)
    body.slab([(-.060, .090), (-.050, .118), (.130, .118), (.150, .106), (.156, .090)], .050, "gunmetal", bevel=.007, tint=1.15)
    body.grip("polymer", up=.044)
    body.trigger(up=.042)
    body.slab([(.188, .050), (.188, .100), (.200, .110), (.400, .108), (.408, .098), (.406, .058), (.396, .050)], .050, "olive",
              bevel=.008)
    body.slots(.215, .395, .082, 4, .052, .014)
    body.tube([(.013, .400), (.012, .560), (.018, .564), (.018, .600), (.013, .622)], .078, "gunmetal", sides=10)
    for ahead in (.570, .584):
        body.box((.040, .007, .008), (0, -ahead, .078), "polymer", tint=.5)
    body.tube([(.009, .400), (.009, .470)], .050, "gunmetal")
    body.slab([(.530, .080), (.534, .124), (.546, .124), (.550, .080)], .012, "gunmetal")
    body.legs(.420, .060, .190, folded=True)
    # carrying handle, over the barrel
    body.slab([(.158, .104), (.160, .150), (.168, .158), (.276, .158), (.284, .150), (.280, .138), (.176, .138), (.174, .104)],
              .018, "polymer", bevel=.004)
    # stock
    body.slab([(-.142, .056), (-.142, .092), (-.170, .092), (-.300, .104), (-.312, .096), (-.314, -.028), (-.290, -.034),
               (-.270, .016), (-.180, .050)], .038, "olive", bevel=.007)
    body.slab([(-.282, .070), (-.278, .024), (-.240, .056), (-.240, .074)], .0385, "polymer", tint=.5)
    box = gun.moving("Magazine", .092, .040)
    box.slab([(-.052, .004), (-.052, -.108), (-.044, -.118), (.070, -.118), (.078, -.108), (.078, .004)], .086, "olive",
             bevel=.006, tint=.92)
    box.slab([(-.054, -.006), (-.054, -.024), (.080, -.024), (.080, -.006)], .089, "olive", tint=1.1)
    box.slab([(-.020, -.050), (-.020, -.084), (.046, -.084), (.046, -.050)], .0875, "amber", tint=.85)
    for i in range(5):  # the belt on its way in
        box.lathe([(.006, -.030), (.006, .012), (.003, .026)], "brass", 6, axis="y", at=(.030 - i * .002, -.006, .006 + i * .013))
    bolt = gun.moving("Bolt", .020, .066, x=-.024)
    bolt.box((.008, .060, .012), (0, 0, 0), "steel")
    bolt.box((.026, .012, .012), (-.014, .020, 0), "steel", bevel=.002)
    gun.places(muzzle=(.622, .078), left=(.290, .050), ejection=(.040, .060), magazine=(.092, .040))
    gun.save()


run({"swift": swift, "boar": boar, "corvus": corvus, "mongoose": mongoose, "ox": ox})
