"""Special weapons, shotguns and what burns or explodes: `blender -b -P items/specials.py -- [NAME ...]`."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from gunsmith import WALNUT, Gun
from kit import run


def porter(name):
    """A pump shotgun with wooden furniture and spare shells at its side. Its pump is the bolt."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.086, .044), (-.092, .090), (-.076, .104), (.150, .104), (.158, .096), (.158, .042), (.020, .036)], .036,
              "gunmetal", bevel=.005)
    body.trigger(up=.038)
    body.slab([(-.080, .046), (-.084, .088), (-.120, .082), (-.290, .084), (-.298, .076), (-.300, -.034), (-.280, -.044),
               (-.150, .018), (-.090, .004), (-.066, -.030), (-.044, -.030), (-.020, .042)], .034, bevel=.007, **WALNUT)
    body.slab([(-.292, .088), (-.310, .082), (-.312, -.034), (-.294, -.044)], .036, "rubber", bevel=.005)
    body.tube([(.0135, .150), (.0125, .570)], .088, "gunmetal")
    body.tube([(.0125, .150), (.0125, .490), (.015, .494), (.015, .516), (.010, .520)], .056, "gunmetal", tint=1.1)
    body.slab([(.474, .048), (.474, .100), (.490, .100), (.490, .048)], .024, "gunmetal", bevel=.003)
    body.clump((.005, .005, .005), (0, -.556, .104), "brass")
    # five shells in a holder at the left
    body.slab([(.000, .058), (.000, .074), (.130, .074), (.130, .058)], .0445, "rubber", x=.004)
    for i in range(5):
        x, ahead = .0255, .016 + i * .025
        body.lathe([(.0088, 0), (.0088, .036)], "red", 8, at=(x, -ahead, .060))
        body.lathe([(.0092, -.010), (.0092, 0)], "brass", 8, at=(x, -ahead, .060))
    magazine = gun.moving("Magazine", .100, .044)
    magazine.slab([(-.040, -.006), (-.040, .004), (.036, .004), (.036, -.006)], .020, "steel", tint=.8)
    pump = gun.moving("Bolt", .280, .056)
    pump.tube([(.019, -.070), (.025, -.058), (.025, .060), (.020, .074)], 0, sides=8, **WALNUT)
    for ahead in (-.045, -.025, -.005, .015, .035):
        pump.tube([(.0262, ahead), (.0262, ahead + .008)], 0, WALNUT["paint"], tint=.8)
    gun.places(muzzle=(.572, .088), left=(.280, .032), ejection=(.060, .088), magazine=(.100, .044))
    gun.save()


def drummer(name):
    """A shotgun round a drum of twelve shells."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.070, .044), (-.076, .104), (-.064, .116), (.080, .116), (.080, .044)], .040, "gunmetal", bevel=.005)
    body.grip("polymer", thick=.032, up=.048)
    body.trigger("polymer", up=.044)
    body.slab([(.176, .034), (.176, .116), (.190, .122), (.260, .116), (.266, .106), (.264, .052), (.240, .040)], .044,
              "gunmetal", bevel=.006)
    body.slab([(.076, .104), (.076, .120), (.186, .120), (.186, .104)], .036, "gunmetal", bevel=.004)
    body.tube([(.014, .260), (.0125, .400), (.017, .404), (.017, .440), (.013, .444)], .088, "gunmetal")
    for ahead in (.410, .424):
        body.box((.040, .006, .008), (0, -ahead, .088), "polymer", tint=.5)
    # front grip
    body.slab([(.198, .046), (.240, .050), (.236, -.056), (.226, -.066), (.204, -.064), (.200, -.052)], .030, "polymer",
              bevel=.006)
    # the stock lies folded on top
    for x in (-.017, .017):
        body.rod((x, .050, .112), (x, .050, .136), .005, "steel", sides=5)
        body.rod((x, .050, .136), (x, -.230, .138), .005, "steel", sides=5)
    body.slab([(.216, .128), (.216, .152), (.226, .160), (.246, .160), (.250, .128)], .046, "polymer", bevel=.004)
    body.slab([(.380, .098), (.384, .116), (.392, .116), (.396, .098)], .010, "amber")
    drum = gun.moving("Magazine", .128, .046)
    drum.tube([(.052, -.046), (.060, -.040), (.060, .040), (.052, .046)], 0, "gunmetal", sides=12, tint=1.15)
    drum.tube([(.0612, -.006), (.0612, .006)], 0, "gunmetal", sides=12, tint=.8)
    for i in range(12):
        angle = math.tau * (i + .5) / 12
        x, z = .041 * math.cos(angle), .041 * math.sin(angle)
        drum.tube([(.0085, -.0475), (.0085, -.0455)], z, "brass", x=x, sides=6)
    drum.tube([(.013, -.052), (.013, .052)], 0, "steel", sides=8)
    bolt = gun.moving("Bolt", .020, .092, x=-.022)
    bolt.box((.008, .050, .014), (0, 0, 0), "steel")
    gun.places(muzzle=(.444, .088), left=(.218, .000), ejection=(.020, .092), magazine=(.128, .046))
    gun.save()


def gemini(name):
    """Two barrels one above the other, two tubes of shells under them, everything behind the hand."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.300, -.020), (-.306, .100), (-.290, .114), (.090, .114), (.100, .100), (.100, .046), (-.070, .036), (-.120, -.008),
               (-.280, -.026)], .056, "polymer", bevel=.008, tint=1.25)
    body.slab([(-.302, .108), (-.322, .102), (-.322, -.018), (-.302, -.028)], .056, "rubber", bevel=.005)
    body.slab([(-.250, .040), (-.250, .072), (-.130, .072), (-.130, .040)], .058, "amber", tint=.85)
    body.grip("polymer", thick=.034, up=.048)
    body.trigger("polymer", up=.046)
    for x in (-.0145, .0145):
        body.tube([(.0135, .090), (.0135, .372), (.016, .374), (.016, .396)], .094, "gunmetal", x=x)
        body.tube([(.012, .090), (.012, .330)], .060, "gunmetal", x=x, tint=1.1)
    body.slab([(.318, .044), (.318, .112), (.334, .112), (.334, .044)], .060, "gunmetal", bevel=.003)
    body.rail(-.160, .320, .122, .022)
    body.dot(-.020, .126)
    magazine = gun.moving("Magazine", -.170, -.006)
    magazine.slab([(-.060, -.012), (-.060, .002), (.050, .006), (.050, -.004)], .040, "steel", tint=.8)
    pump = gun.moving("Bolt", .220, .056)
    pump.slab([(-.070, -.026), (-.074, .018), (.070, .018), (.074, -.020), (.040, -.030)], .070, "polymer", bevel=.008, tint=1.25)
    for ahead in (-.045, -.020, .005, .030):
        pump.box((.073, .012, .026), (0, -ahead, -.004), "polymer", tint=.7)
    gun.places(muzzle=(.396, .094), left=(.220, .024), ejection=(-.140, .010), magazine=(-.170, -.006), side=0)
    gun.save()


def salamander(name):
    """A flamethrower made in a workshop: a red bottle, a hose, a long nozzle with its pilot flame."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.120, .050), (-.124, .096), (.120, .096), (.130, .086), (.130, .056), (.040, .044)], .040, "steel", bevel=.005)
    body.grip("rubber", up=.048)
    body.trigger(up=.046)
    body.tube([(.018, .126), (.024, .136), (.024, .360), (.018, .372)], .078, "gunmetal", sides=10)
    for ahead in (.160, .200, .240, .280, .320):
        for turn in (0, 60, -60):
            body.box((.049, .022, .010), (0, -ahead, .078), "polymer", turn=(0, turn, 0), tint=.5)
    body.tube([(.012, .370), (.012, .440), (.020, .470), (.022, .520), (.018, .522)], .078, "rust", sides=10)
    body.tube([(.014, .5222), (.014, .5225)], .078, "rubber", sides=10, tint=.4)
    # pilot burner below the nozzle
    body.tube([(.006, .300), (.006, .500)], .046, "brass", sides=6)
    body.slab([(.476, .040), (.476, .062), (.490, .062), (.490, .040)], .010, "brass")
    body.tube([(.007, .500), (.0095, .512), (.005, .534), (0, .552)], .046, "reticle", sides=6)
    # front handle, gauge, frame at the back
    body.slab([(.196, .058), (.236, .058), (.230, -.040), (.206, -.044)], .028, "rubber", bevel=.006)
    body.lathe([(.020, -.006), (.020, .006)], "brass", 10, axis="x", at=(.026, -.030, .098))
    body.lathe([(.016, .0062), (.016, .0072)], "white", 10, axis="x", at=(.026, -.030, .098))
    body.bar((-.120, .080), (-.300, .080), (.012, .012), "steel")
    body.slab([(-.290, .096), (-.310, .090), (-.308, -.020), (-.290, -.028)], .036, "rubber", bevel=.005)
    # hose from the bottle to the nozzle
    hose = [(.022, -.020, .000), (.044, .010, .010), (.048, -.030, .040), (.040, -.090, .062), (.018, -.130, .070)]
    for a, b in zip(hose, hose[1:]):
        body.rod(a, b, .0075, "rubber", sides=6, tint=1.3)
    bottle = gun.moving("Magazine", -.150, .030)
    bottle.tube([(.016, -.130), (.040, -.112), (.042, .060), (.030, .084), (.014, .092), (.014, .112)], 0, "red", sides=10)
    bottle.tube([(.0432, -.040), (.0432, -.014)], 0, "white", sides=10)
    bottle.tube([(.018, .100), (.018, .116)], 0, "brass", sides=8)
    bolt = gun.moving("Bolt", .060, .102)
    bolt.lathe([(.005, 0), (.005, .012), (.016, .013), (.016, .020)], "red", 8)
    gun.places(muzzle=(.524, .078), left=(.215, .010), ejection=(.000, .070), magazine=(-.150, .030))
    gun.save()


def fire_gun(name):
    """The captain's own: a brass bell of a muzzle behind a heat shield, and a drum of red shells."""
    gun = Gun(name)
    body = gun.body
    body.slab([(-.080, .044), (-.086, .100), (-.070, .116), (.170, .116), (.176, .044)], .046, "brass", bevel=.006, tint=.9)
    body.grip("bark", thick=.032, up=.048)
    body.trigger(up=.044)
    body.slab([(-.082, .050), (-.086, .098), (-.296, .086), (-.304, -.030), (-.280, -.040), (-.150, .026)], .036, bevel=.007, **WALNUT)
    body.slab([(-.298, .090), (-.314, .084), (-.318, -.030), (-.300, -.040)], .038, "brass", bevel=.004)
    body.tube([(.030, .176), (.030, .400)], .088, "gunmetal", sides=10)
    for ahead in (.200, .245, .290, .335):
        body.tube([(.0312, ahead), (.0312, ahead + .022)], .088, "danger", sides=10)
    body.tube([(.022, .400), (.024, .450), (.034, .495), (.052, .524), (.046, .526)], .088, "brass", sides=10, tint=1.15)
    body.tube([(.042, .5262), (.042, .5266)], .088, "rubber", sides=10, tint=.4)
    body.slab([(.198, .060), (.240, .060), (.236, -.056), (.226, -.066), (.204, -.064), (.200, -.052)], .030, bevel=.006, **WALNUT)
    drum = gun.moving("Magazine", .128, .046)
    drum.tube([(.056, -.040), (.064, -.034), (.064, .034), (.056, .040)], 0, "danger", sides=8)
    drum.tube([(.0655, -.007), (.0655, .007)], 0, "white", sides=8)
    bolt = gun.moving("Bolt", .020, .092, x=-.025)
    bolt.box((.008, .050, .014), (0, 0, 0), "steel")
    gun.places(muzzle=(.528, .088), left=(.218, .000), ejection=(.020, .092), magazine=(.128, .046))
    gun.save()


def mule(name):
    """A rocket launcher for the shoulder. The rocket is its magazine."""
    gun = Gun(name)
    body, up = gun.body, .110
    body.tube([(.050, -.430), (.046, -.420), (.026, -.350), (.026, .380), (.030, .384), (.030, .400), (.026, .402)], up, "olive",
              sides=10)
    body.tube([(.044, -.4302), (.044, -.4305)], up, "rubber", sides=10, tint=.4)
    body.tube([(.032, -.230), (.036, -.220), (.036, .060), (.032, .070)], up, sides=10, **WALNUT)
    for ahead in (-.200, -.085, .030):
        body.tube([(.0375, ahead), (.0375, ahead + .014)], up, "gunmetal", sides=10)
    body.grip("polymer", up=.082)
    body.trigger(up=.076)
    body.slab([(-.040, .070), (-.040, .092), (.070, .092), (.070, .070)], .026, "gunmetal", bevel=.003)
    body.slab([(.176, .090), (.214, .090), (.208, -.010), (.184, -.014)], .028, "polymer", bevel=.006)
    body.slab([(-.230, .078), (-.180, .078), (-.176, .058), (-.236, .058)], .060, "rubber", bevel=.006)
    # its sight stands at the left
    body.box((.030, .024, .030), (.032, -.110, up + .018), "gunmetal")
    body.slab([(.078, .150), (.078, .196), (.092, .206), (.150, .206), (.160, .196), (.160, .150)], .032, "gunmetal", x=.044,
              bevel=.006)
    body.box((.022, .002, .030), (.044, -.1605, .178), "glass", tint=1.2)
    body.box((.018, .002, .020), (.044, -.0775, .178), "glass", tint=1.2)
    body.slab([(.320, .134), (.324, .166), (.332, .166), (.336, .134)], .010, "gunmetal")
    rocket = gun.moving("Magazine", .402, up)
    rocket.tube([(.020, -.060), (.020, .010), (.026, .024), (.043, .070), (.043, .110), (.028, .172), (.010, .206), (.006, .216)], 0,
                "olive", sides=10, tint=1.15)
    rocket.tube([(.0442, .080), (.0442, .094)], 0, "amber", sides=10)
    bolt = gun.moving("Bolt", -.040, .098)
    bolt.slab([(-.010, -.004), (-.020, .004), (-.016, .012), (.002, .008)], .010, "steel")
    gun.places(muzzle=(.402, up), left=(.196, .036), ejection=(-.300, up), magazine=(.402, up))
    gun.save()


run({"porter": porter, "drummer": drummer, "gemini": gemini, "salamander": salamander, "fire-gun": fire_gun, "mule": mule})
