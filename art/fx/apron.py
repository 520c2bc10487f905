"""The refinery's ground, for shaders/terrain.glsl: `python3 fx/apron.py`. It repeats both ways.

Red: 4 x 4 slabs with joints and cracks. Green: where it is stained. Blue: nothing, for it has no rock.
"""
import os
import sys

import numpy as np
from PIL import Image, ImageDraw
from scipy.ndimage import gaussian_filter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES

SIZE, SLAB = 512, 128
chance = np.random.default_rng(16)


def clouds(blur):
    """Smooth chance with a spread of 1."""
    result = gaussian_filter(chance.normal(size=(SIZE, SIZE)), blur, mode="wrap")
    return result / result.std()


def cracks():
    picture = Image.new("L", (SIZE * 2, SIZE * 2), 255)
    for _ in range(9):
        way = chance.normal(size=2)
        steps = way / np.hypot(*way) * 14 + chance.normal(size=(8, 2)) * 8
        ImageDraw.Draw(picture).line([tuple(p) for p in chance.uniform(140, SIZE * 2 - 140, 2) + np.cumsum(steps, 0)], 150, 2)
    return np.asarray(picture.resize((SIZE, SIZE), Image.LANCZOS)) / 255


joint = np.where(np.arange(SIZE) % SLAB < 2, 0.3, 1)
slabs = np.kron(chance.uniform(0.42, 0.58, (4, 4)), np.ones((SLAB, SLAB))) + 0.018 * np.round(clouds(9)) + 0.012 * np.round(clouds(1.2))
picture = np.stack((slabs * np.minimum.outer(joint, joint) * cracks(), 0.5 + 0.13 * clouds(16) + 0.04 * clouds(4), np.full((SIZE, SIZE), 0.5)), -1)
Image.fromarray((np.clip(picture, 0, 1) * 255).astype(np.uint8)).save(os.path.join(TEXTURES, "apron.png"), optimize=True)
