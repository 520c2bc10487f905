"""The pattern that shaders/terrain.glsl paints the ground with: `python3 fx/terrain.py`. It repeats both ways.

Red: gravel, in flat stones. Green: where moss grows, in flat facets too. Blue: the beds of a rock face.
"""
import os
import sys

import numpy as np
from PIL import Image
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import TEXTURES

SIZE = 512
chance = np.random.default_rng(13)
PIXELS = np.stack(np.meshgrid(*[(np.arange(SIZE) + 0.5) / SIZE] * 2), -1)


def cells(count, flat=1):
    """For each pixel its cell and how far it lies from the cell's edge, and the cells' middles. `flat` squeezes them."""
    middles = chance.uniform(0, 1, (count, 2))
    far, which = cKDTree(middles * (1, flat), boxsize=(1, flat)).query(PIXELS * (1, flat), 2)
    return which[..., 0], far[..., 1] - far[..., 0], middles


def swell(points, most):
    """Smooth chance with a spread of 1, of at most so many waves across."""
    waves = [(k, np.hypot(*k)) for k in chance.integers(-most, most + 1, (60, 2)) if k.any()]
    total = sum(np.sin(2 * np.pi * points @ k + chance.uniform(0, 7)) / length ** 0.8 for k, length in waves)
    return total / total.std()


def gravel():
    which, _, middles = cells(90)
    result = 0.5 + chance.uniform(-0.09, 0.09, 90)[which]
    for count, share, edge in ((5200, 0.2, 0.002), (900, 0.08, 0.008)):
        which, inside, middles = cells(count)
        lies = chance.uniform(0, 1, count) < share * (1 + 0.9 * swell(middles, 3))
        stone = lies[which] & (inside > edge)
        result = np.where(stone, chance.choice((0.22, 0.34, 0.7, 0.8, 0.95), count)[which], result)
    return result


def moss():
    which, _, middles = cells(14000)
    return (0.5 + 0.17 * swell(middles, 14) + chance.uniform(-0.04, 0.04, len(middles)))[which]


def beds():
    which, inside, middles = cells(110, 5)
    return chance.uniform(0.3, 0.8, len(middles))[which] * np.where(inside < 0.006, 0.55, 1)


picture = np.clip(np.stack((gravel(), moss(), beds()), -1), 0, 1)
Image.fromarray((picture * 255).astype(np.uint8)).save(os.path.join(TEXTURES, "terrain.png"), optimize=True)
