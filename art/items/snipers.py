"""Sniper rifles: `blender -b -P items/snipers.py -- [NAME ...]`."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from gunsmith import WALNUT, Gun
from kit import run


def longbow(name):
    """A hunter's rifle: one long piece of wood, a slender barrel, a bolt to work by hand."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.320, -.036), (-.324, .064), (-.300, .072), (-.150, .072), (-.090, .050), (-.060, .046), (-.020, .066),
               (.330, .074), (.344, .064), (.330, .046), (.120, .036), (.030, .034), (.000, .014), (-.030, -.036), (-.056, -.044),
               (-.066, -.030), (-.080, .010), (-.120, .012), (-.300, -.040)], .036, bevel=.008, **WALNUT)
    body.slab([(-.316, .068), (-.332, .062), (-.328, -.036), (-.314, -.044)], .038, "rubber", bevel=.004)
    body.slab([(-.250, .070), (-.240, .088), (-.140, .086), (-.130, .070)], .030, "rubber", bevel=.006)
    body.trigger(up=.036)
    body.slab([(-.070, .064), (-.066, .088), (.130, .092), (.140, .070)], .030, "gunmetal", bevel=.005)
    body.tube([(.013, .130), (.0105, .300), (.0085, .560)], .080, "gunmetal", sides=8)
    body.tube([(.012, .556), (.012, .592)], .080, "gunmetal", tint=1.15)
    body.slab([(.520, .084), (.524, .104), (.532, .104), (.536, .084)], .006, "gunmetal")
    body.slab([(.240, .036), (.246, .048), (.260, .048), (.266, .038)], .010, "steel")
    body.scope(-.050, .200, .124, .017)
    magazine = gun.moving("Magazine", .080, .034)
    magazine.slab([(-.034, .010), (.034, .010), (.034, -.024), (-.030, -.030)], .026, "gunmetal", bevel=.003, tint=1.1)
    bolt = gun.moving("Bolt", -.040, .080, x=-.014)
    bolt.rod((0, 0, 0), (-.044, 0, -.026), .0045, "steel")
    bolt.clump((.0095, .0095, .0095), (-.048, 0, -.029), "steel")
    bolt.tube([(.010, -.040), (.010, .030)], 0, "steel", x=.012, tint=.9)
    gun.places(muzzle=(.592, .080), left=(.260, .036), ejection=(.030, .084), magazine=(.080, .034), side=-.020)
    gun.save()


def harrier(name):
    """A marksman's rifle: sand-coloured frame, open stock with a cheek rest, a large sight."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.090, .044), (-.094, .104), (.160, .104), (.160, .048), (.040, .040)], .040, "gunmetal", bevel=.004)
    body.slab([(.062, .018), (.056, .046), (.146, .046), (.140, .020)], .040, "khaki", bevel=.004, tint=.9)
    body.grip("khaki", up=.046)
    body.trigger(up=.042)
    body.slab([(.156, .052), (.156, .098), (.168, .108), (.420, .106), (.428, .098), (.424, .066), (.404, .056)], .044, "khaki",
              bevel=.007, tint=.9)
    body.slots(.185, .415, .082, 5, .046, .012)
    body.rail(-.080, .415, .110, .020)
    body.tube([(.011, .420), (.0095, .580), (.017, .584), (.017, .650), (.012, .656)], .082, "gunmetal")
    for ahead in (.597, .613, .629):
        body.box((.038, .008, .009), (0, -ahead, .082), "polymer", tint=.5)
    body.legs(.395, .052, .190, folded=True)
    # stock: a frame round a hole, a rest on top
    body.slab([(-.092, .060), (-.092, .092), (-.300, .092), (-.308, .084), (-.312, -.036), (-.290, -.044), (-.276, .000),
               (-.240, .006), (-.200, .050)], .030, "khaki", bevel=.006, tint=.9)
    body.slab([(-.286, .066), (-.284, .020), (-.248, .024), (-.216, .066)], .0305, "polymer", tint=.45)
    body.slab([(-.250, .094), (-.240, .112), (-.140, .112), (-.130, .094)], .034, "polymer", bevel=.006)
    body.slab([(-.304, .094), (-.322, .088), (-.324, -.036), (-.308, -.044)], .034, "rubber", bevel=.005)
    body.scope(-.060, .210, .152, .021)
    magazine = gun.moving("Magazine", .100, .022)
    magazine.slab([(-.036, .014), (.036, .014), (.042, -.076), (-.028, -.082)], .028, "gunmetal", bevel=.003, tint=1.15)
    for drop in (-.025, -.048):
        magazine.box((.030, .050, .005), (0, -.002, drop), "gunmetal", tint=.8)
    bolt = gun.moving("Bolt", .050, .086, x=-.020)
    bolt.box((.006, .052, .016), (0, 0, 0), "steel")
    bolt.box((.024, .010, .010), (-.012, .020, 0), "steel", bevel=.002)
    gun.places(muzzle=(.656, .082), left=(.300, .054), ejection=(.050, .090), magazine=(.100, .022))
    gun.save()


def anvil(name):
    """For armour and engines: a beam of a receiver, a barrel with rings, an arrowhead of a muzzle brake."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.200, .050), (-.206, .112), (-.194, .122), (.240, .122), (.250, .112), (.250, .056), (.070, .042), (-.040, .042)],
              .056, "gunmetal", bevel=.007)
    body.slab([(-.150, .070), (-.146, .104), (.060, .104), (.064, .070)], .058, "teal", bevel=.004, tint=.8)
    body.grip("polymer", thick=.034, up=.046)
    body.trigger(up=.044)
    body.tube([(.024, .246), (.024, .380), (.019, .384), (.016, .640)], .086, "gunmetal", sides=10)
    for ahead in (.262, .282, .302, .322, .342, .362):
        body.tube([(.0285, ahead), (.0285, ahead + .009)], .086, "gunmetal", sides=10, tint=1.15)
    # the brake
    body.slab([(.632, .066), (.632, .106), (.670, .112), (.742, .104), (.742, .068), (.670, .060)], .034, "steel", bevel=.004)
    for side in (-1, 1):
        for ahead in (.652, .694):
            body.solid([(side * .014, -ahead, .066), (side * .014, -ahead, .106), (side * .014, -ahead - .040, .106),
                        (side * .014, -ahead - .040, .066), (side * .046, -ahead + .010, .072), (side * .046, -ahead + .010, .100),
                        (side * .044, -ahead + .002, .100), (side * .044, -ahead + .002, .072)],
                       [(0, 1, 2, 3), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)], "steel", tint=.9)
    body.rail(-.150, .230, .126, .022)
    body.scope(-.110, .200, .172, .025)
    body.legs(.240, .056, .235, folded=True)
    # stock with a leg of its own
    body.slab([(-.196, .056), (-.196, .110), (-.300, .112), (-.312, .102), (-.316, -.030), (-.296, -.036), (-.282, .040)], .042,
              "teal", bevel=.007, tint=.8)
    body.slab([(-.310, .116), (-.334, .108), (-.336, -.028), (-.314, -.040)], .044, "rubber", bevel=.006)
    body.slab([(-.270, .110), (-.262, .132), (-.190, .132), (-.184, .118)], .040, "polymer", bevel=.006)
    magazine = gun.moving("Magazine", .126, .048)
    magazine.slab([(-.048, .014), (.052, .014), (.062, -.092), (-.040, -.100)], .040, "gunmetal", bevel=.004, tint=1.15)
    magazine.slab([(-.044, -.090), (-.044, -.106), (.068, -.098), (.066, -.082)], .045, "polymer", bevel=.003)
    bolt = gun.moving("Bolt", .000, .092, x=-.030)
    bolt.box((.006, .080, .022), (0, 0, 0), "steel")
    bolt.rod((-.002, .028, 0), (-.040, .028, -.012), .006, "steel")
    bolt.clump((.011, .011, .011), (-.044, .028, -.013), "steel")
    gun.places(muzzle=(.742, .086), left=(.200, .056), ejection=(.060, .096), magazine=(.126, .048), side=-.034)
    gun.save()


run({"longbow": longbow, "harrier": harrier, "anvil": anvil})
