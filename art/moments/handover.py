"""Weapons change hands: he lets his own fall, takes one from a long case or from the ground; and he uses an injector."""
from mathutils import Matrix, Vector

from clips import grenade, ready
from pose import FIST, ON_GRIP, ON_GUARD, OPEN, RELAXED, Held, carried, guard, through
from skeleton import turn
from stage import FLAT, clip, hinge, keyed, kneeling, left, low_crate, moved, new_model, piece, prop, right, save, standing

# Where the weapons' grips are: templates/stop/weapon-case.json and drop.json put them there.
IN_CASE = Held("body", (-.15, -.62, .50), turn(65))
ON_GROUND = Held("body", (-.14, -.42, .04), turn(50, 0, 90))

CASE = Matrix.Translation((*IN_CASE.at[:2], 0)) @ Matrix.Rotation(-25 / 57.29578, 4, "Z") @ Matrix.Translation((.12, 0, 0))
LONG, DEEP, FLOOR, RIM, TOP = 1.0, .36, .28, .44, .68


def lid(t, most=180):
    angle = min(most, keyed(t, (.85, 0), (1.4, 108), (1.5, 101), (1.6, 105)))
    return CASE @ hinge((0, -DEEP / 2, RIM), "X", angle) @ CASE.inverted()


@prop
def weapon_case():
    model = new_model("weapon-case")

    def shell(part, low, high):
        for side in (-1, 1):
            part.box((LONG, .03, high - low), (0, side * (DEEP - .03) / 2, (low + high) / 2), "amber", bevel=.008)
            part.box((.03, DEEP, high - low), (side * (LONG - .03) / 2, 0, (low + high) / 2), "amber", bevel=.008)
            for end in (-1, 1):
                part.box((.07, .07, high - low + .004), (side * (LONG / 2 - .02), end * (DEEP / 2 - .02), (low + high) / 2),
                         "dark-steel", bevel=.012)

    body = model.part("Body")
    body.base = CASE
    low_crate(body, 0)
    shell(body, FLOOR, RIM)
    body.box((LONG - .05, DEEP - .05, .13), (0, 0, FLOOR + .07), "white", tint=.9)
    for x, high in ((-.36, .08), (.22, .15)):
        body.box((.05, .14, high), (x, 0, .41 + high / 2), "rubber", bevel=.008)

    top = piece(model, "Lid", CASE @ Matrix.Translation((0, -DEEP / 2, RIM)))
    top.base @= CASE
    shell(top, RIM + .004, TOP - .02)
    top.box((LONG, DEEP, .035), (0, 0, TOP - .018), "amber", bevel=.012)
    for x in (-.32, .32):
        top.box((.07, DEEP + .012, .02), (x, 0, TOP), "polymer", bevel=.006)
        top.box((.06, .02, .13), (x, DEEP / 2 + .006, RIM + .05), "steel", bevel=.005, tint=1.5)
    for i in range(8):
        for j in range(2):
            top.box((.105, .13, .03), ((i - 3.5) * .113, (j - .5) * .14, TOP - .048), "white", bevel=.012, tint=.8)
    flame = [(0, -.11), (.07, -.08), (.09, -.02), (.05, .06), (.04, .01), (0, .12), (-.03, .04), (-.06, .06), (-.09, -.02), (-.07, -.08)]
    top.prism([(x, -y) for x, y in flame], .006, "danger", axis="z", at=(0, 0, TOP + .002))
    save(model, Shut=(0, lambda t: {"Lid": lid(0)}), Open=(1.7, lambda t: {"Lid": lid(t)}))


def showing(yaw=58, pitch=-38, roll=-12):
    """Upright, with the weapon across his chest and his eyes on it."""
    chest = turn(-8, 2)
    return ready().but(chest=chest, head=turn(10, 16), weapon=carried(chest, (-.14, -.30, -.06), yaw, pitch, roll), left=guard(.23, .04))


@clip(.9)
def DropWeapon(t):
    aside = standing().but(chest=turn(-20, 6), head=turn(-28, 20), weapon=Held("body", (-.46, -.16, .92), turn(-16, 24, -20)),
                           fingers=(RELAXED, ON_GRIP))
    return through(t, (0, ready()), (.48, aside), (.6, aside.but(fingers=(RELAXED, OPEN))), (.9, standing()))


@clip(3.6)
def TakeWeaponFromCase(t):
    held = showing()
    pose = through(t, (0, standing()), (.7, kneeling(30, 4, 34, .08)), (1.3, kneeling(20, 0, 16, .08)), (1.75, kneeling(40, 16, 42, .12)),
                   (1.92, kneeling(40, 16, 42, .12)), (2.75, held), (3.1, showing(50, -30, 14)), (3.6, ready()))

    def on_lid(side, x):
        return moved(side((x, DEEP / 2 + .025, RIM + .08), (0, -.4, .9), (0, -.9, -.4)), lid(t, 50) @ CASE)
    above = moved(IN_CASE, Matrix.Translation((0, .04, .28)))
    return pose.but(
        weapon=keyed(t, (.2, pose.weapon), (.8, on_lid(right, -.25)), (1.12, on_lid(right, -.25)), (1.5, above), (1.75, IN_CASE),
                     (1.92, IN_CASE), (2.2, above), (2.7, pose.weapon)),
        left=keyed(t, (.2, pose.left), (.8, on_lid(left, .08)), (1.12, on_lid(left, .08)), (1.6, kneeling().left), (2, kneeling().left),
                   (2.4, held.left), (3.1, held.left), (3.6, ready().left)),
        fingers=(keyed(t, (.3, RELAXED), (.7, FLAT), (1.5, RELAXED), (2.2, RELAXED), (2.4, ON_GUARD)),
                 keyed(t, (.3, RELAXED), (.7, FLAT), (1.65, OPEN), (1.85, ON_GRIP))))


@clip(2.9)
def PickUpWeapon(t):
    low, held = kneeling(66, 16, 58, .06).but(hips=(0, .04, .42)), showing()
    pose = through(t, (0, standing()), (.65, low), (.82, low), (1.55, held), (2.0, showing(66, -30, 34)), (2.4, showing(48, -42, -16)),
                   (2.9, ready()))
    above = moved(ON_GROUND, Matrix.Translation((0, 0, .3)))
    return pose.but(weapon=keyed(t, (.05, pose.weapon), (.42, above), (.66, ON_GROUND), (.82, ON_GROUND), (1.05, above), (1.5, pose.weapon)),
                    left=keyed(t, (0, standing().left), (.65, low.left), (1.15, standing().left), (1.55, held.left), (2.4, held.left), (2.9, ready().left)),
                    fingers=(pose.fingers[0], keyed(t, (.2, RELAXED), (.55, OPEN), (.75, ON_GRIP))))


# --- the injector -------------------------------------------------------------------------------------------------------

@prop
def injector():
    """It stands in his fist as a grip does, needle down."""
    model = new_model("injector", .03, False)
    part = model.part("Body")
    part.lathe([(.012, -.115), (.022, -.09), (.022, -.06)], "amber", 10)
    part.lathe([(.02, -.06), (.02, .07)], "white", 10, tint=1.15)
    part.lathe([(.024, .07), (.024, .082)], "steel", 10)
    part.lathe([(.021, .082), (.021, .15)], "bottle", 10, tint=1.4)
    part.lathe([(.025, .15), (.025, .168), (.012, .17), (.012, .185)], "white", 10, tint=1.15)
    part.rod((0, 0, -.115), (0, 0, -.15), .003, "steel", 4, tint=1.5)
    save(model)


@clip(1.6)
def Inject(t):
    """Into his left forearm. It is added to `ThrowHold`, with which it begins and ends."""
    rest = grenade()
    arm = rest.but(head=turn(-8, 30), left=left((-.05, -.38, -.03), (-.8, -.6, 0), (0, 0, 1), "chest"), fingers=(FIST, ON_GRIP),
                   elbows=((.8, -.2, -.8), (-1, .2, -.3)))

    def needle(up):
        return arm.but(weapon=Held("chest", Vector((.04, -.33, .07 + up)), turn(60)))
    return through(t, (0, rest), (.28, needle(.2)), (.4, needle(0)), (.95, needle(0).but(head=turn(0, -14))), (1.15, needle(.14)), (1.6, rest))
