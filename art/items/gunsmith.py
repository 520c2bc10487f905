"""What the weapons of the shop have in common, for scripts that Blender runs without a window.

A `Gun` is a model of the kit with the nodes that the game looks for: the parts `Body`, `Magazine` and `Bolt`, and the
places `Muzzle`, `LeftGrip`, `Ejection` and `MagazineSocket`. It points along -y with its grip at the origin. Everything
here is measured as (ahead, up) in metres, as it is seen from the side.

    gun = Gun("swift")
    gun.body.slab([(-.1, .06), (-.1, .1), (.15, .1), (.15, .06)], .04, "gunmetal", bevel=.003)
    gun.body.tube([(.008, .15), (.008, .3)], .084, "steel")
    gun.places(muzzle=(.3, .084), left=(.22, .05), ejection=(.06, .09), magazine=(.1, .03))
    gun.save()
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from kit import Model, Part

WALNUT = {"paint": "bark", "tint": (1.12, .90, .74)}

class Piece(Part):
    """One mesh of a weapon."""

    def slab(self, outline, thick, paint, x=0.0, **more):
        """An outline with a thickness; `x` is how far its middle lies to the left."""
        self.prism([(-ahead, up) for ahead, up in outline], thick, paint, at=(x, 0, 0), **more)

    def tube(self, profile, up, paint, x=0.0, sides=8, **more):
        """A turned shape along the barrel: (radius, ahead) from back to front."""
        self.lathe(profile, paint, sides, axis="y", at=(x, 0, up), **more)

    def bar(self, start, end, size, paint, x=0.0, **more):
        """A bar with a square section between two points."""
        self.beam(*((x, -ahead, up) for ahead, up in (start, end)), size, paint, **more)

    def grip(self, paint, thick=.030, up=.044):
        """A rifle's pistol grip."""
        self.slab([(.018, up), (-.036, up), (-.062, -.058), (-.056, -.066), (-.018, -.070)], thick, paint, bevel=.005)

    def trigger(self, paint="gunmetal", up=.040):
        """A trigger and its guard, up to the receiver's lower edge."""
        self.slab([(.058, up), (.054, .002), (.014, -.002), (.010, .006), (.046, .010), (.050, up)], .010, paint)
        self.slab([(.034, up), (.024, up), (.026, .012), (.032, .010)], .008, "brass")

    def rail(self, start, end, up, thick=.020):
        """A toothed rail for sights."""
        self.slab([(start, up - .004), (start, up), (end, up), (end, up - .004)], thick * .8, "gunmetal", tint=.85)
        count = max(2, round((end - start) / .030))
        for i in range(count):
            self.box((thick, .014, .007), (0, -(start + (i + .5) * (end - start) / count), up + .002), "gunmetal")

    def slots(self, start, end, up, count, thick, high=.010, paint="polymer"):
        """Dark openings along both sides of a handguard."""
        step = (end - start) / count
        for i in range(count):
            self.box((thick, step * .72, high), (0, -(start + (i + .5) * step), up), paint, tint=.55)

    def scope(self, start, end, up, radius=.019, paint="gunmetal"):
        """A telescopic sight with its mounts, `up` is its axis."""
        long = end - start
        self.tube([(radius * 1.05, start), (radius * 1.15, start + .006), (radius * 1.1, start + long * .16),
                   (radius * .72, start + long * .24), (radius * .72, start + long * .66), (radius * 1.35, start + long * .78),
                   (radius * 1.4, end - .004), (radius * 1.35, end)], up, paint, sides=10)
        self.tube([(radius * .85, start - .001), (radius * .85, start + .001)], up, "glass", sides=10, tint=1.2)
        self.tube([(radius * 1.15, end - .001), (radius * 1.15, end + .0015)], up, "glass", sides=10, tint=1.25)
        middle = start + long * .45
        self.lathe([(radius * .55, 0), (radius * .55, radius * 1.35)], paint, 8, at=(0, -middle, up))
        self.lathe([(radius * .5, 0), (radius * .5, radius * 1.3)], paint, 8, axis="x", at=(0, -middle, up))
        for at in (start + long * .32, start + long * .60):
            self.box((radius * 1.7, .014, radius * 1.6), (0, -at, up - radius * .75), paint, tint=.8)

    def dot(self, ahead, up):
        """A small reflex sight on a rail of that height."""
        self.slab([(ahead - .026, up), (ahead - .026, up + .010), (ahead + .026, up + .010), (ahead + .026, up)], .026,
                  "polymer", bevel=.002)
        self.slab([(ahead - .004, up + .008), (ahead - .006, up + .042), (ahead + .010, up + .046), (ahead + .016, up + .038),
                   (ahead + .014, up + .008)], .032, "polymer", bevel=.004)
        for x in (-.007, .017):
            self.box((.022, .002, .022), (0, -(ahead + x), up + .027), "glass", tint=1.2)

    def legs(self, ahead, up, length, folded=False, paint="gunmetal"):
        """A bipod; folded, it lies along the barrel."""
        for side in (-1, 1):
            foot = (side * .022, -(ahead + length), up - .012) if folded else (side * length * .42, -(ahead + .03), up - length)
            self.rod((side * .012, -ahead, up), foot, .0055, paint, sides=5)
            self.lathe([(.008, -.006), (.008, .006)], "rubber", 6, at=foot)
        self.box((.034, .018, .014), (0, -ahead, up), paint)


class Gun(Model):
    def __init__(self, name, reach=.08):
        super().__init__("weapons/" + name, reach=reach, ground=False, plain="arms")
        self.body = self.part("Body")

    def part(self, name, at=(0, 0, 0), turn=(0, 0, 0)):
        self.parts.append(Piece(name, at, turn))
        return self.parts[-1]

    def moving(self, name, ahead, up, x=0.0):
        """`Magazine` or `Bolt`: its own origin lies there."""
        return self.part(name, (x, -ahead, up))

    def places(self, muzzle, left, ejection, magazine, side=-.026):
        """Where the game finds things. Cases fly out to the right, `side` from the middle."""
        def at(place, x=0.0):
            return x, -place[0], place[1]
        self.node("Muzzle", at(muzzle))
        self.node("LeftGrip", at(left))
        self.node("Ejection", at(ejection, side), (-25, 0, -90))
        self.node("MagazineSocket", at(magazine))
