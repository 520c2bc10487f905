"""The picture behind the loading screen, taken by the game itself: `python3 ui/loading.py [GAME]`, after `./play` has built it."""
import json
import os
import subprocess
import sys
import tempfile

from PIL import Image, ImageFilter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES, save_view

CONTENT = os.path.dirname(TEXTURES)
GAME = os.path.abspath(sys.argv[1]) if len(sys.argv) > 1 else os.path.join(os.path.dirname(CONTENT), "build/release/game")
SIZE = (720, 1280)


def thing(template, at, turn=0, **more):
    return {"name": os.path.basename(template), "template": template, "at": [at[0], 0, at[1]], "turn": [0, turn, 0], **more}


SCENE = [  # a soldier on his way home, the sun between the hills
    {"name": "Time", "components": [{"type": "GameTime"}]},
    {"name": "Sun", "turn": [7.5, 190, 0], "components": [{"type": "Light", "Color": "#FFB878", "Intensity": 3.8}]},
    {"name": "Air", "components": [{"type": "Environment", "HazeDensity": 0.02, "RimStrength": 1.1, "AmbientStrength": 1.15}]},
    {"name": "Camera", "at": [0.1, 1, -3.6], "turn": [-3.5, 3, 0], "components": [{"type": "Camera", "Fov": 58, "Far": 700}]},
    thing("props/ground", (0, 0)),
    thing("models/hills", (0, 0)),
    thing("props/tower", (8.2, 21), 200),
    thing("props/truck", (-6.2, 15), 118),
    thing("props/sandbags", (2.3, 2.6), 16),
    thing("models/grass-tuft", (1.5, 0.2), 90),
    thing("models/soldier", (0, 0.1), 66, components=[{"type": "Animator", "Controller": "animators/soldier"}],
          set={"*weaponR": {"objects": [{"name": "Rifle", "template": "models/rifle"}]}}),
]

with tempfile.TemporaryDirectory() as folder:  # the game's own content, with one scene more
    scenes = os.path.join(folder, "content", "scenes")
    os.makedirs(scenes)
    for source, target in ((CONTENT, os.path.dirname(scenes)), (os.path.join(CONTENT, "scenes"), scenes)):
        for name in os.listdir(source):
            if name != "scenes":
                os.symlink(os.path.join(source, name), os.path.join(target, name))
    with open(os.path.join(scenes, "Loading.json"), "w", encoding="utf-8") as file:
        json.dump({"objects": SCENE}, file)
    with open(os.path.join(folder, "script"), "w", encoding="utf-8") as file:
        file.write("until scene Loading\n/soldier:Animator.SetBool IsEquiped true\nwait 2\n")
    picture = os.path.join(folder, "picture.png")
    subprocess.run([GAME, "--scene", "Loading", "--script", "script", "--step", "0.04", "--player", "player",
                    "--offscreen", f"{SIZE[0] * 2}x{SIZE[1] * 2}", "--picture", picture], cwd=folder, check=True)
    view = Image.open(picture).convert("RGB")
    seam = (0, 1594, view.width, 1612)  # of the ground: from so low it shines
    view.paste(view.crop(seam).filter(ImageFilter.MedianFilter(9)), seam)
    save_view("ui/loading", view.resize(SIZE, Image.LANCZOS))
