"""The pictures in the README, taken by the game itself: `python3 ui/screens.py [GAME]`, after `./play` has built it."""
import os

from PIL import Image

from places import ROOT, photograph

SIZE = (432, 864)
TO_THE_GATE = "/Level/Stops/Range:Module.CallComplete\nwait 4.5\n/Level/Stops/Cards:Module.CallComplete\n"
GRENADE = "/Lessons/Grenade/Tap/select_grenade"
AIMING = TO_THE_GATE + f"until {GRENADE} tappable\nwait 0.7\ntap {GRENADE}\nwait 1.5\npress 60% 35%\nwait 0.6\n"
PUMPS = "/Level/Player:Humanoid.GoTeleport /Level/Stops/Pumps/Cover\nwait 5.2\npress 80% 25%\n"
STRIPS = {  # name of the picture: scenes, and what happens in each before it is taken
    "fight": [("1 Tutorial", "wait 4"), ("2 Fuel Dump", "wait 5.2\npress 80% 25%\nwait 0.5"),
              ("1 Tutorial", AIMING + "release\nuntil /Level/Stops/Gate/Wave1/B/Bot:SimpleBot.Health 0\nwait 0.7"),
              ("2 Fuel Dump", PUMPS + "wait 0.5")],
    "between": [("MainMenu", "wait 1.5"), ("1 Tutorial", AIMING), ("2 Fuel Dump", "fight\nwait 2"),
                ("2 Fuel Dump", "wait 5\n/Level/Player:PlayerHealth.Kill\nwait 4")],
}

for name, scenes in STRIPS.items():
    strip = Image.new("RGB", ((SIZE[0] + 8) * len(scenes) - 8, SIZE[1]), "#14171A")
    for i, (scene, script) in enumerate(scenes):
        strip.paste(photograph(scene, script, SIZE, 0.02), ((SIZE[0] + 8) * i, 0))
    strip.save(os.path.join(ROOT, "docs", f"{name}.jpg"), quality=90)
