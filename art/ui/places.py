"""The pictures in the briefings, taken by the game itself: `python3 ui/places.py [GAME [NAME ...]]`, after `./play` has built it."""
import os
import subprocess
import sys
import tempfile

from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES, save_view

ROOT = os.path.dirname(os.path.dirname(TEXTURES))
GAME = os.path.abspath(sys.argv[1]) if len(sys.argv) > 1 else os.path.join(ROOT, "build/release/game")
SIZE = (844, 422)


def standing_at(stop, seconds):
    return f"/Level/Hud.SetActive off\n/Level/Player:Humanoid.GoTeleport /Level/Stops/{stop}/Cover\nwait {seconds}"


def blown_up(thing, seconds):
    """The blast without the numbers of its damage."""
    return f"\n/Level/Stops/{thing}.Explode\nwait {seconds}\n/Level/Services:DamageNumberSystem.SetEnabled off\nwait 0.1"


PLACES = {  # name of the picture: its scene, and what happens there before it is taken
    "yard": ("1 Tutorial", "/Lessons.SetActive off\n" + standing_at("Gate", 5.5)),
    "base": ("HomeBase", "/Hud.SetActive off\n/Scenery/Tank:LockedTank.Unlock\n/Rig/Camera.SetAngles [24,-20,0]\n"
             "/Rig.SetPosition [0.4,6.4,-5.6]\n/Rig/Camera:Camera.SetFov 27\nwait 7"),
    "sweep-depot": ("Sweep Depot", "/Level/Hud.SetActive off\nwait 4.5"),
    "perimeter": ("16 Perimeter", "wait 6.5\n" + standing_at("Gate", 3.4)),
    "pipe-rack": ("18 Pipe Rack", "/Lesson.SetActive off\n" + standing_at("Wall", 4.2)),
    "pump-house": ("19 Pump House", standing_at("Hall", 4.6)),
    "tank-farm": ("17 Tank Farm", "/BarricadeHint.SetActive off\n" + standing_at("Barricade", 0.5) + "\n/Level/Stops/Barricade/Planks:IgnitionHandler.Burn 9\n"
                  + "".join(f"/Scenery/Barricade/{side}/Fire.SetActive on\n" for side in ("Left", "Right")) + "wait 1.5"),
    "overwatch-refinery": ("Overwatch Refinery", "/Level/Hud.SetActive off\nwait 3.2"),
    "sweep-refinery": ("Sweep Refinery", "/Level/Hud.SetActive off\nwait 6.5"),
    "fuel-dump": ("2 Fuel Dump", standing_at("Pumps", 4.5) + blown_up("Pumps/Barrel4", 0.6)),
    "barracks": ("3 Barracks", standing_at("Court", 0.2) + "\n/Level/Stops/Court/Wave2.SetActive on\nwait 4.6" + blown_up("Court/Gas", 0.2)),
    "desert": ("4 Desert", standing_at("Bridge", 5.2)),
    "watchtower": ("5 Watchtower", standing_at("Bunker", 5.5)),
    "freight": ("7 Freight", standing_at("Ambush", 5.1)),
    "express": ("9 Express", standing_at("Across", 6.6)),
    "flare": ("20 Flare", standing_at("Low", 2.9) + "\n/Level/Stops/Low/Entrance/Name.SetActive off\nwait 0.1"),
    "viaduct": ("10 Viaduct", "/Level/Hud.SetActive off\nwait 1.2"),
    "freighter": ("15 Freighter", standing_at("Quay", 3.4)),
    "overwatch-depot": ("Overwatch Depot", "/Level/Hud.SetActive off\nwait 3.2"),
    "sidings": ("6 Sidings", "wait 12.5\n" + standing_at("Wagons", 6)),
    "stacks": ("11 Stacks", "wait 6\n" + standing_at("Box", 3) + blown_up("Box/Barrel", 0.2)),
    "fish-market": ("12 Fish Market", standing_at("Stalls", 4) + blown_up("Stalls/Gas", 0.1)),
    "cranes": ("13 Cranes", standing_at("Gantry", 2.5)),
    "customs": ("14 Customs", standing_at("Arch", 8.1)),
    "sweep-harbour": ("Sweep Harbour", "/Level/Hud.SetActive off\nwait 4.5"),
    "overwatch-harbour": ("Overwatch Harbour", "/Level/Hud.SetActive off\nwait 3.2"),
    "crossing": ("8 Crossing", standing_at("Crossing", 0.2) + "\n/Level/Stops/Crossing/Wave2.SetActive on\nwait 5"),
}


def photograph(scene, script, size, step):
    """What the game shows at the end of a script."""
    with tempfile.TemporaryDirectory() as folder:
        with open(os.path.join(folder, "script"), "w", encoding="utf-8") as file:
            file.write(f"until scene \"{scene}\"\nwait 0.3\n{script}\n")
        subprocess.run([GAME, "--scene", scene, "--script", f"{folder}/script", "--step", str(step), "--seed", "1", "--player", folder,
                        "--offscreen", f"{size[0] * 2}x{size[1] * 2}", "--no-drawing", "--picture", f"{folder}/picture.png"], cwd=ROOT, check=True,
                       env=os.environ | {"force_gl_renderer": "Card"})  # smooths edges as a graphics card would
        return Image.open(f"{folder}/picture.png").convert("RGB").resize(size, Image.LANCZOS)


if __name__ == "__main__":
    for name, (scene, script) in PLACES.items():
        if sys.argv[2:] and name not in sys.argv[2:]:
            continue
        save_view(f"ui/place-{name}", photograph(scene, script, SIZE, 0.1))
