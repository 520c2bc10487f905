"""The faces that players of a match have, taken by the game itself: `python3 ui/portraits.py [GAME [NAME ...]]`, after `./play` has built it.

All look to the right; whoever stands on the other side is shown mirrored.
"""
import glob
import json
import os
import shutil
import struct
import subprocess
import sys
import tempfile

from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from palette import linear
from pictures import TEXTURES

CONTENT = os.path.dirname(TEXTURES)
GAME = os.path.abspath(sys.argv[1]) if len(sys.argv) > 1 else os.path.join(CONTENT, "../build/release/game")
SIZE = 256

PALE, TAN, BROWN, DARK = "#EBB795", "#D29468", "#9C6240", "#6B4330"
OLIVE, SAND, SLATE, COAL, SNOW = "#76794F", "#B39A6B", "#5F6C78", "#41434A", "#B9C0C0"
# Name: ground, scarf and bands, face, gear, uniform, what he wears on the head and the chest. A raider's headgear has a slash.
PORTRAITS = {
    "rookie": ("#6C93A3", "#E9E4D4", TAN, OLIVE, "sand", "yard-helmet", "scout-rig"),
    "grin": ("#B0443A", "#F2C14B", BROWN, COAL, "night", "ghost-mask", "yard-vest"),
    "fog": ("#5E8048", "#E07A34", PALE, OLIVE, "pine", "filter-mask", "bulwark"),
    "knight": ("#D79A38", "#A8322C", TAN, SLATE, "sand", "ridge-helmet", "bastion"),
    "runner": ("#8566A0", "#7ED0A8", DARK, COAL, "frost", None, "scout-rig"),
    "beret": ("#41689B", "#D9483B", PALE, SAND, "sand", "raiders/beret", "yard-vest"),
    "cap": ("#C98A5A", "#3D5F86", BROWN, COAL, "night", "raiders/cap", "scout-rig"),
    "hat": ("#9A925A", "#B5483A", DARK, SAND, "sand", "raiders/hat", "bulwark"),
    "hood": ("#5B6C76", "#E8B23C", PALE, COAL, "night", "raiders/hood", "scout-rig"),
    "headset": ("#3C8F88", "#F0E9DA", BROWN, SLATE, "frost", "raiders/headset", "yard-vest"),
    "dish": ("#4C5A6E", "#DDD6C4", TAN, OLIVE, "pine", "raiders/dish", "bastion"),
    "visor": ("#7C4658", "#4A4F58", TAN, SNOW, "frost", "raiders/visor", "bulwark"),
    "miner": ("#5C87A8", "#F2C14B", DARK, SLATE, "night", "raiders/helmet", "yard-vest"),
    "frost": ("#A2C3CF", "#5566A8", PALE, SNOW, "frost", "ridge-helmet", "bulwark"),
    "skull": ("#478A70", "#C94F7C", TAN, SAND, "sand", "ghost-mask", "scout-rig"),
    "snout": ("#C49199", "#4FA39B", TAN, COAL, "night", "filter-mask", "bastion"),
    "scout": ("#B8A04A", "#4F8C4A", DARK, COAL, "pine", "yard-helmet", "bulwark"),
    "veteran": ("#7B8A5C", "#D9D2C0", PALE, COAL, "pine", None, "bastion"),
    "courier": ("#D0A08A", "#3F7FA6", TAN, SAND, "sand", "raiders/hood", "yard-vest"),
    "diver": ("#3F7C94", "#EFC04A", TAN, SNOW, "night", "filter-mask", "yard-vest"),
    "warden": ("#A5524A", "#E8E2D2", BROWN, OLIVE, "pine", "ridge-helmet", "scout-rig"),
    "pilot": ("#8C9CC4", "#C9543C", PALE, OLIVE, "pine", "raiders/headset", "bulwark"),
    "ranger": ("#6E7F4A", "#E7A13B", BROWN, SAND, "pine", "yard-helmet", "yard-vest"),
    "joker": ("#C8B560", "#7C4FA0", TAN, OLIVE, "frost", "ghost-mask", "bulwark"),
}


def recolour(path, colours):
    """Gives a model's materials other colours, by their names."""
    with open(path, "rb") as file:
        data = file.read()
    end = 20 + struct.unpack("<I", data[12:16])[0]
    scene = json.loads(data[20:end])
    for material in scene["materials"]:
        if material["name"] in colours:
            material["pbrMetallicRoughness"]["baseColorFactor"] = [*linear(colours[material["name"]]), 1]
    text = json.dumps(scene).encode()
    text += b" " * (-len(text) % 4)
    os.remove(path)  # it is a link
    with open(path, "wb") as file:
        file.write(data[:8] + struct.pack("<II", 20 + len(text) + len(data) - end, len(text)) + data[16:20] + text + data[end:])


def soldier(skin, head, chest):
    raider = head and "/" in head
    worn = {"Headgear": None if raider else head, "BodyArmor": chest, "Pants": "field-trousers", "Boots": "yard-boots"}
    slots = [{"OutfitType": slot, "Source": "ItemData", "Connector": {"Headgear": "*head", "BodyArmor": "*chest"}.get(slot, "*hips"),
              **({"OverrideItem": "items/outfits/" + item} if item else {})} for slot, item in worn.items()]
    changes = {":PlayerOutfitController": {"Slots": slots}, ":PlayerSkinLoader": {"OverrideSkin": "items/skins/skin-" + skin},
               ":PlayerEquipmentLoader": {"SlotsConfig": []}}
    if raider:
        changes["*head"] = {"objects": [{"name": "Gear", "components": [
            {"type": "MeshRenderer", "Mesh": head, "Materials": ["materials/raider/living"]}]}]}
    return {"name": "Soldier", "template": "menu/soldier", "turn": [0, 158, 0], "set": changes}


def ground(colour):
    """A coloured card behind him, lighter around his head."""
    light = "#" + "".join(f"{(int(colour[k:k + 2], 16) + 255) // 2:02X}" for k in (1, 3, 5))
    picture = lambda name, size, **more: {"name": name, "components": [
        {"type": "RectTransform", "Size": size}, {"type": "Image", "TakesTouches": False, **more}]}
    return {"name": "Ground", "at": [0, 1.64, 2], "scale": 0.01, "components": [{"type": "RectTransform", "Size": [400, 400]}, {"type": "Canvas", "Mode": "World"}],
            "objects": [picture("Colour", [400, 400], Color=colour), picture("Light", [190, 190], Sprite="fx/soft", Color=light)]}


def photograph(name):
    card, side, face, gear, *clothes = PORTRAITS[name]
    scene = [
        {"name": "Time", "components": [{"type": "GameTime"}]},
        {"name": "Sun", "turn": [30, 35, 0], "components": [{"type": "Light", "Color": "#FFE6C4", "Intensity": 3}]},
        {"name": "Air", "components": [{"type": "Environment", "AmbientStrength": 1.2, "HazeDensity": 0, "Vignette": 0, "Features": []}]},
        {"name": "Camera", "at": [0, 1.64, -2.6], "components": [{"type": "Camera", "Fov": 14.5, "Far": 50}]},
        soldier(*clothes), ground(card)]
    with tempfile.TemporaryDirectory() as folder:  # the game's own content, with one scene more and repainted models
        content = os.path.join(folder, "content")
        shutil.copytree(CONTENT, content, copy_function=os.symlink)
        for model in [f"{content}/models/soldier.glb", *glob.glob(f"{content}/models/outfits/*.glb")]:
            recolour(model, {"side": side, "skin": face, "gear": gear})
        with open(f"{content}/scenes/Portrait.json", "w", encoding="utf-8") as file:
            json.dump({"objects": scene}, file)
        with open(f"{folder}/script", "w", encoding="utf-8") as file:
            file.write("until scene Portrait\nwait 0.8\n")
        subprocess.run([GAME, "--scene", "Portrait", "--script", "script", "--step", "0.04", "--seed", "1", "--player", "player", "--no-drawing",
                        "--offscreen", f"{SIZE * 3}x{SIZE * 3}", "--picture", "picture.png"], cwd=folder, check=True, capture_output=True)
        picture = Image.open(f"{folder}/picture.png").convert("RGB").resize((SIZE, SIZE), Image.LANCZOS)
    target = os.path.join(TEXTURES, "ui", "portraits")
    os.makedirs(target, exist_ok=True)
    picture.save(f"{target}/{name}.png", optimize=True)


for name in sys.argv[2:] or PORTRAITS:
    photograph(name)
