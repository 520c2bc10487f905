"""The blur of a rotor, and the soot of a wreck: `python3 fx/vehicles.py`."""
import os
import sys

import numpy as np
from scipy.ndimage import gaussian_filter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import save

at = (np.arange(256) + 0.5) / 128 - 1
x, y = np.meshgrid(at, at)
radius, behind = np.hypot(x, y), np.arctan2(y, x) / (np.pi / 2) % 1  # of the way from one blade to the next
trail = np.minimum(behind / 0.06, 1) * np.exp(-behind * 4)
alpha = (0.16 + 0.75 * trail) * np.clip((0.99 - radius) / 0.03, 0, 1)
tips = np.clip((radius - 0.88) / 0.02, 0, 1)[..., None]
save("fx/rotor", np.dstack([(1 - tips) * (0.16, 0.16, 0.19) + tips * (0.9, 0.62, 0.16), alpha]))

grain = np.random.default_rng(3).normal(size=(128, 128))
blots = sum(layer / layer.std() * weight for layer, weight in ((gaussian_filter(grain, size, mode="wrap"), weight)
                                                                 for size, weight in ((14, 1), (4, 0.4))))
rust = np.clip(blots - 0.3, 0, 1)[..., None]
save("fx/soot", (1 - rust) * (0.42, 0.5, 0.5) + rust * (0.62, 0.64, 0.56))
