"""Low-poly models out of a few shapes, for scripts that Blender runs without a window.

A `Model` is one .glb file. It has parts (mesh objects) and nodes (places with a direction); a `Part` collects shapes.
Axes as in Blender: -y ahead, z up, metres; angles in degrees. Every face has a paint from the palette and a tint; at the
end the tint, worn edges and soft shadows in the creases become one vertex colour, which the renderer multiplies in.
Texture coordinates are metres on the face, so that any tiling texture fits any model.

    model = Model("bench")
    model.part("Seat").box((1.2, 0.3, 0.05), (0, 0, 0.45), "wood")
    model.save()
"""
import itertools
import math
import os
import random
import sys

import bmesh
import bpy
from mathutils import Euler, Matrix, Vector
from mathutils.bvhtree import BVHTree

from palette import LIGHTS, PAINTS, linear

MODELS = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "content", "models")

FLAT = 0.80  # tint of an ordinary face; worn edges have 1
SHARP = math.radians(25)


def arguments():
    """What stands after `--` on Blender's command line."""
    return sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []


def place(at=(0, 0, 0), turn=(0, 0, 0), scale=1):
    """The matrix that scales, then turns (degrees round x, y, z), then moves."""
    turned = Euler([math.radians(a) for a in turn]).to_matrix().to_4x4()
    return Matrix.Translation(at) @ turned @ Matrix.Scale(scale, 4)


def material(name):
    """The Blender material of a paint or a light of the palette."""
    found = bpy.data.materials.get(name)
    if found:
        return found
    made = bpy.data.materials.new(name)
    made.use_nodes = made.use_backface_culling = True
    surface = made.node_tree.nodes["Principled BSDF"].inputs
    if name in LIGHTS:
        surface["Base Color"].default_value = surface["Emission"].default_value = linear(LIGHTS[name], 1)
    else:
        colour, surface["Roughness"].default_value, surface["Metallic"].default_value = PAINTS[name]
        surface["Base Color"].default_value = linear(colour, 1)
    return made


_SIX = [[(0.96, 0.86), (0.76, 1), (0.24, 1), (0, 0.86), (0, 0.14), (0.24, 0), (0.38, 0)],
        [(0.62, 0), (0.76, 0), (1, 0.14), (1, 0.42), (0.76, 0.56), (0.22, 0.56)]]
_HALF = [(0.76, 1), (1, 0.87), (1, 0.65), (0.76, 0.52), (1, 0.39), (1, 0.13), (0.76, 0)]  # of an eight
# The strokes of each figure in a field of 1 x 1. What they enclose hangs on bridges.
FIGURES = {
    "0": [[(0.38, 1), (0.24, 1), (0, 0.86), (0, 0.14), (0.24, 0), (0.38, 0)], [(0.62, 0), (0.76, 0), (1, 0.14), (1, 0.86), (0.76, 1), (0.62, 1)]],
    "1": [[(0.6, 1.1), (0.6, -0.1)], [(0.06, 0.72), (0.5, 0.95)]],
    "2": [[(0, 0.86), (0.24, 1), (0.76, 1), (1, 0.86), (1, 0.62), (0, 0.14), (0, 0), (1, 0)]],
    "3": [[(0, 0.86), (0.24, 1), *_HALF, (0.24, 0), (0, 0.14)], [(0.22, 0.52), (0.6, 0.52)]],  # its bar tells it from a C
    "4": [[(0.34, 1.08), (0, 0.28), (1.1, 0.28)], [(0.72, 0.72), (0.72, 0.38)], [(0.72, 0.18), (0.72, -0.1)]],
    "5": [[(0.95, 1), (0.04, 1), (0, 0.57), (0.76, 0.57), (1, 0.43), (1, 0.14), (0.76, 0), (0.24, 0), (0, 0.14)]],
    "6": _SIX,
    "7": [[(0, 1), (1, 1), (1, 0.84), (0.34, -0.08)]],
    "8": [[(0.62, 1), *_HALF, (0.62, 0)], [(0.38, 0), *[(1 - x, z) for x, z in _HALF[::-1]], (0.38, 1)]],
    "9": [[(1 - x, 1 - z) for x, z in stroke] for stroke in _SIX],
    "-": [[(0.12, 0.5), (0.88, 0.5)]],
}

class Part:
    """One mesh of a model.

    Every shape takes `paint` (a name, or a function that maps a face's centre to one), and by keyword:

    at, turn    where its centre is and how it is turned
    bevel       width of its worn edges, 0 for none
    tint        a factor on its colour, or three
    rough       how far each corner may stray
    rim         width of a strip along the edges of large faces in which the shadow of a neighbour fades
    """

    def __init__(self, name, at=(0, 0, 0), turn=(0, 0, 0)):
        self.name, self.matrix = name, place(at, turn)
        self.points, self.faces = [], []  # a face: (indices, paint, tint)
        self.forms = {}  # other forms that the game can blend in: a name, and where each point of the mesh moves to
        self.random = random.Random(name)
        self.base = Matrix.Identity(4)  # put in front of each shape's own place

    # --- shapes ------------------------------------------------------------------------------------------------------
    def solid(self, points, faces, paint, at=(0, 0, 0), turn=(0, 0, 0), bevel=0.0, tint=1.0, rough=0.0, rim=0.0,
              bare=False):
        """Any closed mesh. With `bare` it is taken as it is: open, seen from the side that its faces look to."""
        mesh = bmesh.new()
        corners = [mesh.verts.new(p) for p in points]
        for face in faces:
            mesh.faces.new([corners[i] for i in face])
        if not bare:
            bmesh.ops.recalc_face_normals(mesh, faces=mesh.faces)
        if rim:
            _cut_rim(mesh, rim)
        worn = set()
        if bevel:
            edges = [e for e in mesh.edges if e.is_manifold and e.calc_face_angle() > SHARP]
            made = bmesh.ops.bevel(mesh, geom=edges, offset=bevel, segments=1, affect="EDGES", clamp_overlap=True)
            worn = set(made["faces"])
        if rough:
            for corner in mesh.verts:
                corner.co += Vector([self.random.uniform(-rough, rough) for _ in range(3)])
        tints = Vector(tint if hasattr(tint, "__len__") else (tint,) * 3)
        matrix, first = self.base @ place(at, turn), len(self.points)
        mesh.verts.index_update()
        self.points += [matrix @ v.co for v in mesh.verts]
        flip = matrix.determinant() < 0
        for face in mesh.faces:
            indices = [first + v.index for v in face.verts]
            name = paint if isinstance(paint, str) else paint(matrix @ face.calc_center_median())
            self.faces.append((indices[::-1] if flip else indices, name, tints * (1.0 if face in worn else FLAT)))
        mesh.free()

    def box(self, size, at, paint, **more):
        """A box, its centre at `at`."""
        x, y, z = (s / 2 for s in size)
        points = [(a, b, c) for c in (-z, z) for a, b in ((-x, -y), (x, -y), (x, y), (-x, y))]
        self.solid(points, [(0, 3, 2, 1), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)], paint,
                   at=at, **more)

    def prism(self, outline, thickness, paint, axis="x", **more):
        """An outline with a thickness, which lies centred along `axis`. The outline's points are the two other axes."""
        def point(a, b, c):
            return {"x": (c, a, b), "y": (a, c, b), "z": (a, b, c)}[axis]
        count, half = len(outline), thickness / 2
        points = [point(a, b, c) for c in (-half, half) for a, b in outline]
        sides = [(i, (i + 1) % count, count + (i + 1) % count, count + i) for i in range(count)]
        self.solid(points, [tuple(range(count)), tuple(range(count, 2 * count)), *sides], paint, **more)

    def lathe(self, profile, paint, sides=12, axis="z", **more):
        """A turned shape: (radius, position along the axis) from end to end. A radius of 0 closes it in a point."""
        rings = [((0, 0, height), radius, radius) for radius, height in profile]
        turn = {"z": (0, 0, 0), "y": (90, 0, 0), "x": (0, 90, 0)}[axis]
        base, self.base = self.base, self.base @ place(more.pop("at", (0, 0, 0)), more.pop("turn", (0, 0, 0)))
        self.loft(rings, paint, sides=sides, turn=turn, **more)
        self.base = base

    def loft(self, rings, paint, sides=8, power=1.0, u=(1, 0, 0), v=(0, 1, 0), hoop=False, **more):
        """A skin over rings (centre, half width along u, half depth along v). A power below 1 squares the rings.

        Its ends are closed, or with `hoop` joined, as a tyre's section is.
        """
        u, v, points, loops = Vector(u), Vector(v), [], []
        for centre, width, depth in rings:
            first = len(points)
            if width == 0 and depth == 0:
                points.append(Vector(centre))
                loops.append([first] * sides)
                continue
            for i in range(sides):
                angle = 2 * math.pi * (i + 0.5) / sides
                a, b = (math.copysign(abs(q) ** power, q) for q in (math.cos(angle), math.sin(angle)))
                points.append(Vector(centre) + u * width * a + v * depth * b)
            loops.append(list(range(first, first + sides)))
        faces = []
        for low, high in zip(loops, loops[1:] + loops[:1] if hoop else loops[1:]):
            for i in range(sides):
                j = (i + 1) % sides
                faces.append(tuple(dict.fromkeys((low[i], low[j], high[j], high[i]))))
        if not hoop:
            faces += [tuple(loop) for loop in (loops[0], loops[-1]) if loop[0] != loop[1]]
        self.solid(points, faces, paint, **more)

    def rod(self, start, end, radius, paint, sides=6, tip=None, **more):
        """A straight round bar from one point to another; `tip` is its radius at the end."""
        start, end = Vector(start), Vector(end)
        ahead = (end - start).normalized()
        u = ahead.orthogonal().normalized()
        tip = radius if tip is None else tip
        self.loft([(start, radius, radius), (end, tip, tip)], paint, sides=sides, u=u, v=ahead.cross(u), **more)

    def beam(self, start, end, size, paint, **more):
        """A bar with a square or flat section from one point to another: `size` is (width, height)."""
        start, end = Vector(start), Vector(end)
        ahead = end - start
        side = ahead.cross((0, 0, 1))
        side = side.normalized() if side.length > 1e-6 else Vector((1, 0, 0))
        up = side.cross(ahead).normalized()
        matrix = Matrix((side, ahead.normalized(), up)).transposed().to_4x4()
        base, self.base = self.base, self.base @ Matrix.Translation((start + end) / 2) @ matrix
        self.box((size[0], ahead.length, size[1]), (0, 0, 0), paint, **more)
        self.base = base

    def clump(self, size, at, paint, fine=1, **more):
        """A rough ball with three half widths: a rock, the leaves of a branch."""
        ball = bmesh.new()
        bmesh.ops.create_icosphere(ball, subdivisions=fine, radius=1)
        points = [[c * s for c, s in zip(v.co, size)] for v in ball.verts]
        faces = [[v.index for v in face.verts] for face in ball.faces]
        ball.free()
        self.solid(points, faces, paint, at=at, **more)

    def stone(self, size, at, paint, corners=14, **more):
        """A broken rock with three half widths: few large faces."""
        rock = bmesh.new()
        for _ in range(corners):
            way = Vector([self.random.gauss(0, 1) for _ in range(3)]).normalized() * self.random.uniform(0.9, 1)
            rock.verts.new([c * s for c, s in zip(way, size)])
        hull = bmesh.ops.convex_hull(rock, input=rock.verts)
        bmesh.ops.delete(rock, geom=list({v for v in hull["geom_interior"] if isinstance(v, bmesh.types.BMVert)}))
        rock.verts.index_update()
        points, faces = [v.co.copy() for v in rock.verts], [[v.index for v in face.verts] for face in rock.faces]
        rock.free()
        self.solid(points, faces, paint, at=at, **more)

    def sheet(self, rows, paint, thickness=0.01, **more):
        """Cloth, tin or leaves: rows of points, all of one length, seen from both sides."""
        across, down = len(rows[0]), len(rows)
        points = [Vector(p) for row in rows for p in row]
        faces = [(r * across + c, r * across + c + 1, (r + 1) * across + c + 1, (r + 1) * across + c)
                 for r in range(down - 1) for c in range(across - 1)]
        lift = [Vector() for _ in points]
        for face in faces:
            a, b, c, d = (points[i] for i in face)
            for i in face:
                lift[i] += (c - a).cross(d - b).normalized()
        count = len(points)
        under = [p - n.normalized() * thickness for p, n in zip(points, lift)]
        self.solid(points + under, faces + [tuple(count + i for i in face[::-1]) for face in faces], paint, bare=True, **more)

    def stencil(self, text, at, height, paint="white", **more):
        """Figures from 0 to 9 and dashes on a face that looks along -y, cut as from tin: `at` is their centre."""
        half, wide = height * 0.085, height * 0.4
        for i, sign in enumerate(text):
            left = (i - len(text) / 2) * height * 0.7 + (height * 0.7 - wide) / 2
            for stroke in FIGURES[sign]:
                line = [Vector((left + x * wide, (z - 0.5) * (height - 2 * half))) for x, z in stroke]
                ways = [(b - a).normalized() for a, b in zip(line, line[1:])]
                points = []
                for point, before, after in zip(line, [ways[0], *ways], [*ways, ways[-1]]):
                    out = Vector((before.y + after.y, -before.x - after.x)) * half / (1 + before.dot(after))
                    points += [(q.x, 0, q.y) for q in (point + out, point - out)]
                self.solid(points, [(k, k + 2, k + 3, k + 1) for k in range(0, len(points) - 2, 2)], paint, at=at, bare=True, **more)

    def disc(self, radius, at, paint, inner=0.0, corners=16, ragged=0.0, **more):
        """A painted disc, or a ring round an `inner` radius, on a face that looks along -y.

        Let paint lie 4 mm before its ground, and beside other paint, never on it: nearer faces flicker from afar.
        """
        edge = [(math.cos(a), math.sin(a), 1 + self.random.uniform(-ragged, ragged))
                for a in (2 * math.pi * i / corners for i in range(corners))]
        points = [(c * radius * r, 0, s * radius * r) for c, s, r in edge]
        if not inner:
            self.solid(points, [tuple(range(corners))], paint, at=at, bare=True, **more)
            return
        points += [(c * inner * r, 0, s * inner * r) for c, s, r in edge]
        around = [(i, (i + 1) % corners, corners + (i + 1) % corners, corners + i) for i in range(corners)]
        self.solid(points, around, paint, at=at, bare=True, **more)

    def planks(self, size, count, paint, at=(0, 0, 0), turn=(0, 0, 0), gap=0.012, uneven=0.0, **more):
        """Boards side by side along x, each (width / count, thickness, length), no two quite alike in colour."""
        width = size[0] / count
        with self.within(at, turn):
            for i in range(count):
                tint, off = self.random.uniform(0.82, 1.12), [self.random.uniform(-uneven, uneven) for _ in range(2)]
                self.box((width - gap, size[1], size[2] + off[0]), ((i - (count - 1) / 2) * width, 0, off[1]), paint,
                         tint=(tint, tint * 0.99, tint * 0.96), **more)

    # --- for several shapes ------------------------------------------------------------------------------------------
    def within(self, at=(0, 0, 0), turn=(0, 0, 0), scale=1):
        """`with part.within(at, turn):` moves every shape that is added inside."""
        return _Within(self, place(at, turn, scale))

    def shift(self, move):
        """Moves every corner made so far to `move(point)`."""
        self.points = [Vector(move(p)) for p in self.points]


class _Within:
    def __init__(self, part, matrix):
        self.part, self.matrix = part, matrix

    def __enter__(self):
        self.before, self.part.base = self.part.base, self.part.base @ self.matrix

    def __exit__(self, *_):
        self.part.base = self.before


def _cut_rim(mesh, width):
    for axis in range(3):
        low, high = (f(v.co[axis] for v in mesh.verts) for f in (min, max))
        if high - low < 3 * width:
            continue
        for cut in (low + width, high - width):
            at, normal = Vector(), Vector()
            at[axis], normal[axis] = cut, 1
            bmesh.ops.bisect_plane(mesh, geom=[*mesh.verts, *mesh.edges, *mesh.faces], plane_co=at, plane_no=normal)


class Model:
    """One .glb file: parts, and nodes that only mark a place.

    reach    how far soft shadows reach, metres; 0 for none
    ground   whether it stands on the ground, which then shades its foot and leaves dust there
    plain    its paints go into the vertex colours and share one material: scenery then costs one draw, not one a paint.
             "arms" does the same with the sheen of a weapon, "lamplit" for night.py
    """

    def __init__(self, name, reach=0.6, ground=True, plain=False):
        self.name, self.reach, self.ground, self.plain = name, reach, ground, plain
        self.parts, self.nodes = [], []
        bpy.ops.wm.read_factory_settings(use_empty=True)

    def part(self, name, at=(0, 0, 0), turn=(0, 0, 0)):
        self.parts.append(Part(name, at, turn))
        return self.parts[-1]

    def node(self, name, at, turn=(0, 0, 0)):
        """A place without a mesh; its -y shows the direction."""
        self.nodes.append((name, place(at, turn)))

    def colour(self, shaded, face, polygon, corner):
        """The four numbers that a corner of a face is given."""
        return (*shaded, 1)

    def save(self):
        """Shades the model and writes it below content/models."""
        shade = _Shade(self)
        for part in self.parts:
            mesh = bpy.data.meshes.new(part.name)
            # Every face has its own corners: flat shading needs that, and Debian's glTF export mixes up colours that are
            # stored per corner of a face (it looks them up by the vertex's number).
            corners = [part.points[i] for indices, _, _ in part.faces for i in indices]
            starts = [0, *itertools.accumulate(len(indices) for indices, _, _ in part.faces)]
            mesh.from_pydata(corners, [], [tuple(range(a, b)) for a, b in zip(starts, starts[1:])])
            faces = [_folded(*face, self.plain) for face in part.faces] if self.plain else part.faces
            paints = list(dict.fromkeys(paint for _, paint, _ in faces))
            for paint in paints:
                mesh.materials.append(material(paint))
            mesh.uv_layers.new(name="Metres")
            colours = mesh.color_attributes.new("Shade", "FLOAT_COLOR", "POINT").data
            spread = mesh.uv_layers["Metres"].data
            for polygon, (_, paint, tint), face in zip(mesh.polygons, faces, part.faces):
                across = [axis for axis in range(3) if axis != _steepest(polygon.normal)]
                polygon.material_index = paints.index(paint)
                for i, light in zip(polygon.vertices, shade.corners(part, polygon, mesh)):
                    spread[i].uv = [mesh.vertices[i].co[axis] for axis in across]
                    colours[i].color = self.colour([min(1, t * l) for t, l in zip(tint, light)], face, polygon, mesh.vertices[i])
            thing = bpy.data.objects.new(part.name, mesh)
            thing.matrix_world = part.matrix
            bpy.context.scene.collection.objects.link(thing)
            if part.forms:
                thing.shape_key_add(name="Basis")
            for name, move in part.forms.items():
                for point in thing.shape_key_add(name=name, from_mix=False).data:
                    point.co = move(point.co)
        for name, matrix in self.nodes:
            thing = bpy.data.objects.new(name, None)
            thing.matrix_world = matrix
            bpy.context.scene.collection.objects.link(thing)
        path = os.path.join(MODELS, self.name + ".glb")
        os.makedirs(os.path.dirname(path), exist_ok=True)
        bpy.ops.export_scene.gltf(filepath=path, export_animations=False)
        triangles = sum(len(f[0]) - 2 for part in self.parts for f in part.faces)
        print(f"{self.name}: {triangles} triangles, {os.path.getsize(path) // 1024} KB")


def _folded(indices, paint, tint, plain):
    """A face with its paint as its tint. What shines keeps its own material, unless it is on a weapon."""
    if paint in LIGHTS and plain != "arms":
        return indices, paint, tint
    colour = linear(LIGHTS.get(paint) or PAINTS[paint][0])
    return indices, "plain" if plain is True else plain, [min(1, t) * c for t, c in zip(tint, colour)]


def _steepest(normal):
    return max(range(3), key=lambda axis: abs(normal[axis]))


class _Shade:
    """How much of the sky each corner of a face sees, by rays."""

    RAYS = 48
    DARKEST = 0.35
    DUST = Vector((1.0, 0.86, 0.68))  # what the lowest centimetres are multiplied with

    def __init__(self, model):
        self.reach, self.ground = model.reach, model.ground
        points, faces = [], []
        for part in model.parts:
            first = len(points)
            points += [part.matrix @ p for p in part.points]
            faces += [[first + i for i in indices] for indices, _, _ in part.faces]
        if model.ground:
            first = len(points)
            points += [Vector((x, y, 0)) for x, y in ((-99, -99), (99, -99), (99, 99), (-99, 99))]
            faces.append([first, first + 1, first + 2, first + 3])
        self.tree = BVHTree.FromPolygons(points, faces)
        self.rays = []
        for i in range(self.RAYS):  # evenly over the half sphere, more of them straight up
            height, angle = math.sqrt(1 - (i + 0.5) / self.RAYS), i * math.pi * (3 - math.sqrt(5))
            flat = math.sqrt(1 - height * height)
            self.rays.append(Vector((flat * math.cos(angle), flat * math.sin(angle), height)))

    def corners(self, part, polygon, mesh):
        """Red, green and blue factors for each corner of a polygon."""
        normal = (part.matrix.to_3x3() @ polygon.normal).normalized()
        centre = part.matrix @ polygon.center
        turn = Vector((0, 0, 1)).rotation_difference(normal)
        rays = [turn @ ray for ray in self.rays]
        corners = [part.matrix @ mesh.vertices[i].co for i in polygon.vertices]
        light = []
        if not self.reach:
            return [(1, 1, 1)] * len(corners)
        for corner in corners:
            inward = centre - corner
            inward *= min(0.3, max(0.08, 0.01 / max(inward.length, 1e-6)))
            light.append(self._light(corner + inward + normal * 0.002, rays))
        seen = [l for l in light if l is not None]
        rest = sum(seen) / len(seen) if seen else self.DARKEST
        result = []
        for corner, value in zip(corners, light):
            value = rest if value is None else value
            dust = max(0, 1 - corner.z / 0.35) * 0.7 if self.ground else 0
            result.append([value * (1 - dust + dust * d) for d in self.DUST])
        return result

    def _light(self, origin, rays):
        """From `DARKEST` to 1, or None for a point inside another shape."""
        shadow = inside = 0
        for ray in rays:
            _, normal, _, distance = self.tree.ray_cast(origin, ray, self.reach)
            if distance is not None:
                shadow += 1 - distance / self.reach
                inside += normal.dot(ray) > 0
        if inside > len(rays) * 0.6:
            return None
        return max(self.DARKEST, 1 - 0.85 * shadow / len(rays))


def run(models):
    """Makes the models that Blender's command line names after `--`, or all: `models` maps names to functions."""
    for name in arguments() or models:
        models[name](name)
