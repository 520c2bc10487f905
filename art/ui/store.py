"""The store's heaps of money and gold, piled from the rewards' pictures: `python3 ui/store.py`, after ui/results.py."""
import os
import sys

from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES

WIDTH, HEIGHT = 300, 200
HEAPS = {  # from the back to the front: x, y, size
    "small": [(150, 104, 150)],
    "medium": [(96, 118, 120), (204, 118, 120), (150, 100, 150)],
    "large": [(108, 62, 100), (192, 62, 100), (56, 134, 104), (244, 134, 104), (104, 132, 116), (196, 132, 116), (150, 116, 146)],
}

os.makedirs(os.path.join(TEXTURES, "ui", "store"), exist_ok=True)
for currency in "money", "gold":
    piece = Image.open(os.path.join(TEXTURES, "ui", "rewards", currency + ".png")).convert("RGBA")
    for name, places in HEAPS.items():
        heap = Image.new("RGBA", (WIDTH, HEIGHT))
        for x, y, size in places:
            shade = min(0.45 + size / 270, 1)  # what lies behind is smaller, and darker
            *colours, alpha = piece.resize((size, size), Image.LANCZOS).split()
            shaded = Image.merge("RGBA", [part.point(lambda value: round(value * shade)) for part in colours] + [alpha])
            heap.alpha_composite(shaded, (x - size // 2, y - size // 2))
        heap.save(os.path.join(TEXTURES, "ui", "store", f"{currency}-{name}.png"), optimize=True)
