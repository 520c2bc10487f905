"""The pictures in the README, taken by the game itself: `python3 ui/screens.py [GAME]`, after `./play`, `./test campaign` and
`FILM=1 ./test campaign Viaduct`."""
import os

from PIL import Image

from places import ROOT, photograph

SIZE = (432, 960)
FILM = ("10 Viaduct", range(1800, 2175, 5))  # the level, and the frames of its film
STOPS = [("5 Watchtower", 1), ("9 Express", 4), ("12 Fish Market", 4), ("20 Flare", 3)]  # on the campaign's sheets
GEAR = "\n".join("/AppRoot/UserData/Equipment." + line for line in (
    "SetItemToSlot Weapon_Ox Main", "SetItemToSlot Weapon_Mule Special", "SetOutfit Outfit_Bulwark BodyArmor", "SetOutfit Outfit_PatrolTrousers Pants"))
PAGES = [("MainMenu", "wait 1.5"), ("MainMenu", "wait 1\ntap /Menu/Safe/Tabs/Armoury\nwait 1.5"),
         ("MainMenu", GEAR + "\nwait 1\ntap /Menu/Safe/Tabs/Outfit\nwait 1.5"), ("2 Fuel Dump", "fight\nwait 2")]


def stop(scene, number):
    sheet = Image.open(os.path.join(ROOT, "build/campaign", scene + ".png"))
    return sheet.crop((number * SIZE[0], 0, (number + 1) * SIZE[0], SIZE[1]))


for name, pictures in (("fight", [stop(*each) for each in STOPS]), ("between", [photograph(*each, SIZE, 0.02) for each in PAGES])):
    strip = Image.new("RGB", ((SIZE[0] + 8) * len(pictures) - 8, SIZE[1]), "#14171A")
    for i, picture in enumerate(pictures):
        strip.paste(picture, ((SIZE[0] + 8) * i, 0))
    strip.save(os.path.join(ROOT, "docs", f"{name}.jpg"), quality=88, optimize=True)

scene, frames = FILM
film = [Image.open(os.path.join(ROOT, f"build/campaign/run/{scene}/film-{frame:05}.png")).convert("RGB").resize((324, 720), Image.LANCZOS) for frame in frames]
film[0].save(os.path.join(ROOT, "docs", "fight.webp"), save_all=True, append_images=film[1:], duration=1000 // 12, loop=0, quality=60, method=6)
