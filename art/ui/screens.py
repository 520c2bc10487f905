"""The pictures in the README, taken by the game itself: `python3 ui/screens.py [GAME]`, after `./play` has built it."""
import os

from PIL import Image

from places import ROOT, photograph

SIZE = (432, 768)
TO_COVER = "tap /Hud/Orders/Next\n"
FIRING = TO_COVER + "wait 3.9\nfinger 2 press /Hud/Fire\n"
SIDE = "tap /Hud/Watch/Side\n"
SHOT = 'until /Hud/Weapon/Bullets text "25 / 30"\n'
STRIPS = {  # name of the picture: scenes, and what happens in each before it is taken
    "range": [("Range", SIDE + TO_COVER + "wait 1.76"), ("Range", FIRING + SHOT), ("Range", SIDE + FIRING + SHOT),
              ("Range", FIRING + "until /Raiders/A/Raider:SimpleBot.Health 0\nwait 0.7")],
    "places": [("MainMenu", "wait 1.5"), ("Yard", "tap /Hud/Orders/Aim\nwait 2.2"),
               ("Range", TO_COVER * 3 + "wait 2.75"), ("Range", "tap /Hud/Orders/Target\n" + FIRING + "until /Ground/CrateTop/Boards visible\nwait 0.3")],
}

for name, scenes in STRIPS.items():
    strip = Image.new("RGB", ((SIZE[0] + 8) * len(scenes) - 8, SIZE[1]), "#14171A")
    for i, (scene, script) in enumerate(scenes):
        strip.paste(photograph(scene, script, SIZE, 0.02), ((SIZE[0] + 8) * i, 0))
    strip.save(os.path.join(ROOT, "docs", f"{name}.jpg"), quality=90)
