"""What particles and bullet marks are drawn with, and tiling noise: `python3 fx/particles.py [SHEET.png]`.

All are white, or nearly so, with the shape in their alpha: the effect that uses one gives it its colour.
"""
import os
import sys

import numpy as np
from PIL import Image
from scipy.interpolate import LinearNDInterpolator
from scipy.ndimage import gaussian_filter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from pictures import save


def polar(size):
    """Distance from the middle (1 at the edge) and angle of every pixel."""
    at = (np.arange(size) + 0.5) / size * 2 - 1
    x, y = np.meshgrid(at, at)
    return np.hypot(x, y), np.arctan2(y, x)


def clouds(size, roughness, seed, widest=1.0):
    """Tiling noise from 0 to 1 with mean 0.5. Roughness 1 is sand, 2.5 soft clouds; `widest` is the largest lump's share."""
    chance = np.random.default_rng(seed)
    waves = np.fft.fft2(chance.normal(size=(size, size)))
    step = np.hypot(*np.meshgrid(np.fft.fftfreq(size) * size, np.fft.fftfreq(size) * size))
    step[0, 0] = 1
    waves = waves / np.maximum(step, 1 / widest) ** roughness
    waves[0, 0] = 0
    field = np.fft.ifft2(waves).real
    return np.clip(0.5 + field / field.std() * 0.18, 0, 1)


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def white(alpha, light=1.0):
    return np.dstack([np.ones((*alpha.shape, 3)) * np.atleast_3d(light), alpha])


def soft(size=128):
    far, _ = polar(size)
    return white(smooth(1, 0, far) ** 1.3)


def puff(size, seed, blobs, thick, grain):
    """A cloud of round blobs, lit from above; `grain` is how much of it is dust that one can tell apart."""
    chance = np.random.default_rng(seed)
    at = (np.arange(size) + 0.5) / size * 2 - 1
    x, y = np.meshgrid(at, at)
    lumps = clouds(size, 2.1, seed, 0.25) - 0.5
    x, y = x + 0.10 * lumps, y + 0.10 * np.roll(lumps, size // 3, 0)  # no blob is quite round
    depth = np.zeros((size, size))
    for _ in range(blobs):
        far, way, radius = 0.62 * chance.uniform() ** 0.6, chance.uniform(0, 2 * np.pi), chance.uniform(0.13, 0.32)
        square = (x - far * np.cos(way)) ** 2 + (y - far * np.sin(way)) ** 2
        depth += np.sqrt(np.maximum(radius ** 2 - square, 0)) * (1 - far * 0.6)
    depth = gaussian_filter(depth, size / 42)
    alpha = (1 - np.exp(-thick * depth)) * smooth(1, 0.75, polar(size)[0])
    alpha *= 1 - grain * clouds(size, 0.5, seed + 1)
    slope = np.gradient(depth, axis=0) * size / 2
    return white(alpha, np.clip(0.86 + 0.09 * slope, 0.66, 1))


def spark(size=128):
    """A hot needle, to be stretched along its flight: its head is to the right."""
    at = (np.arange(size) + 0.5) / size * 2 - 1
    x, y = np.meshgrid(at, at)
    width = 0.04 + 0.13 * smooth(-1, 0.7, x) * smooth(1, 0.75, x)
    body = np.exp(-(y / width) ** 2) * smooth(-1, 0.6, x) * smooth(1, 0.82, x)
    glow = np.exp(-((x - 0.45) ** 2 * 9 + y * y * 16)) * 0.35
    return white(np.clip(body + glow, 0, 1) * smooth(1, 0.7, np.abs(y)))


def flash(size=256):
    """Burning gas at a muzzle, seen from ahead: a hot heart and uneven tongues."""
    far, angle = polar(size)
    chance = np.random.default_rng(8)
    reach = np.full_like(far, 0.42)
    for towards in np.arange(6) * np.pi / 3 + chance.normal(size=6) * 0.22:
        length, width = chance.uniform(0.7, 1.05), chance.uniform(0.26, 0.42)
        off = np.abs((angle - towards + np.pi) % (2 * np.pi) - np.pi)
        reach = np.maximum(reach, length * np.exp(-(off / width) ** 1.25))
    reach = reach * (0.70 + 0.6 * clouds(size, 2.0, 3, 0.2))
    return white(np.clip(1.15 * smooth(1, 0.0, far / reach) + np.exp(-(far / 0.20) ** 2), 0, 1) * smooth(1, 0.9, far))


def glint(size=128):
    """Light on a lens: a small heart, four long rays and four short ones."""
    far, angle = polar(size)

    def rays(turned, length, width):
        off = np.abs((angle + turned + np.pi / 4) % (np.pi / 2) - np.pi / 4) * far
        return smooth(1, 0.2, off / np.maximum(width * (1 - far / length), 1e-6))
    return white(np.clip(np.maximum(rays(0, 1, 0.11), rays(np.pi / 4, 0.42, 0.08)) + 0.5 * smooth(0.4, 0, far), 0, 1))


def hole(size=128):
    """A bullet's mark: a black hole in a chipped, lighter rim with cracks. It keeps its own greys."""
    far, angle = polar(size)
    chance = np.random.default_rng(11)
    ragged = sum(chance.uniform(0.3, 1) / k * np.cos(k * angle + chance.uniform(0, 6)) for k in range(2, 9)) * 0.10
    chip = smooth(0.66 + ragged, 0.56 + ragged, far)
    deep = smooth(0.30 + ragged * 0.4, 0.20 + ragged * 0.4, far)
    cracks = np.zeros_like(far)
    for _ in range(5):
        towards, length = chance.uniform(-np.pi, np.pi), chance.uniform(0.75, 0.98)
        off = np.abs((angle - towards + 0.12 * np.sin(far * 14) + np.pi) % (2 * np.pi) - np.pi) * far
        cracks = np.maximum(cracks, smooth(0.03, 0.008, off) * smooth(length, length - 0.3, far))
    grey = 0.82 - 0.25 * (clouds(size, 0.9, 5) - 0.5) - 0.25 * smooth(0.35, 0.62, far) * np.sin(angle)
    grey = grey * (1 - deep) * (1 - 0.8 * cracks * (1 - chip)) + 0.03
    return white(np.clip(np.maximum(chip * 0.85, np.maximum(deep, cracks * 0.7)), 0, 1), np.clip(grey, 0, 1))


def billow(size=256):
    """A ball of burning gas, for shaders/fire.glsl: its grey says how hot each of its lobes is."""
    chance = np.random.default_rng(4)
    at = (np.arange(size) + 0.5) / size * 2 - 1
    x, y = np.meshgrid(at, at)
    lumps = clouds(size, 2.0, 6, 0.2) - 0.5
    x, y = x + 0.13 * lumps, y + 0.13 * np.roll(lumps, size // 3, 0)
    front, lobe = np.zeros((size, size)), np.zeros((size, size))
    for _ in range(70):
        far, way = 0.64 * chance.uniform() ** 0.5, chance.uniform(0, 2 * np.pi)
        radius = chance.uniform(0.15, 0.34) * (1 - 0.4 * far)
        bulge = np.sqrt(np.maximum(radius ** 2 - (x - far * np.cos(way)) ** 2 - (y - far * np.sin(way)) ** 2, 0))
        height = (bulge + 0.6 * np.sqrt(0.45 - far ** 2)) * (bulge > 0)
        lobe, front = np.where(height > front, bulge / radius, lobe), np.maximum(front, height)
    heat = 0.40 * gaussian_filter(lobe, 1.5) + 0.60 * gaussian_filter(front / front.max(), 5) + 0.3 * (clouds(size, 1.6, 2, 0.12) - 0.5)
    return white(np.clip(gaussian_filter((front > 0) * 1.0, 4), 0, 1) * smooth(1, 0.9, polar(size)[0]), np.clip(heat, 0, 1))


def tongues(size=128, points=42):
    """Tiling facets, for shaders/flame.glsl: whatever is cut out of them at one height has straight edges."""
    chance = np.random.default_rng(12)
    at, height = chance.uniform(size=(points, 2)), (np.arange(points) + 0.5) / points
    for _ in range(30):  # moves them apart
        way = (at[:, None] - at + 0.5) % 1 - 0.5
        far = np.hypot(*way.T).T[..., None] + 1e-6
        at = (at + (way / far * np.maximum(0.16 - far, 0) * 0.3).sum(1)) % 1
    around = [(x, y) for x in (-1, 0, 1) for y in (-1, 0, 1)]
    facets = LinearNDInterpolator(np.concatenate([at + step for step in around]), np.tile(height, len(around)))
    return facets(*np.meshgrid(*[(np.arange(size) + 0.5) / size] * 2))[..., None]


def scorch(size=256):
    """Soot on the ground, thrown outwards in rays."""
    far, angle = polar(size)
    chance = np.random.default_rng(5)
    rays = sum(chance.uniform(0.3, 1) / k ** 0.55 * np.cos(k * angle + chance.uniform(0, 6)) for k in range(3, 40)) * 0.06
    return white(np.clip(smooth(0.85 + rays, 0.15, far) * (0.65 + 0.7 * clouds(size, 1.2, 7, 0.2)), 0, 1) * smooth(1, 0.9, far))


PICTURES = {
    "fx/billow": billow(),
    "fx/tongues": tongues(),
    "fx/scorch": scorch(),
    "fx/soft": soft(),
    "fx/smoke": puff(256, 21, 34, 3.2, 0.0),
    "fx/dust": puff(256, 37, 22, 1.5, 0.7),
    "fx/spark": spark(),
    "fx/flash": flash(),
    "fx/glint": glint(),
    "fx/hole": hole(),
}
for name, pixels in PICTURES.items():
    save(name, pixels)
if len(sys.argv) > 1:
    sheet = Image.new("RGB", (4 * 270, 3 * 270), "#6B5A45")
    for i, pixels in enumerate(PICTURES.values()):
        picture = Image.fromarray((np.squeeze(pixels) * 255).astype("uint8")).convert("RGBA")
        sheet.paste(picture, (i % 4 * 270, i // 4 * 270), picture)
    sheet.save(sys.argv[1])
