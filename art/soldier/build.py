"""Makes content/models/soldier.glb: meshes, skeleton, clips.

  blender -b --factory-startup -t 3 -P art/soldier/build.py
"""
import json
import os
import struct
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import bpy
import numpy

import body
import clips
import skeleton
from kit import MODELS, Model
from pose import Solver

FPS = 30


def bind(model, bones=skeleton.build):
    """Hangs the meshes that the kit has made on a skeleton."""
    rig = bones(bpy.context.scene)
    for part in model.parts:
        thing = bpy.data.objects[part.name]
        groups, corners = {}, [corner for face in part.faces for corner in face[0]]  # the kit gives every face its own
        for i, bones in enumerate(part.bones[corner] for corner in corners):
            for bone, weight in (bones if isinstance(bones, dict) else {bones: 1}).items():
                groups.setdefault(bone, []).append((i, weight))
        for bone, points in sorted(groups.items()):
            group = thing.vertex_groups.new(name=bone)
            for i, weight in points:
                group.add([i], weight, "REPLACE")
        thing.parent = rig
        thing.modifiers.new("Skeleton", "ARMATURE").object = rig
    return rig


class Glb:
    """A .glb file to which clips are added. A bone that a clip does not move has one key."""

    def __init__(self, path):
        with open(path, "rb") as file:
            data = file.read()
        size = struct.unpack_from("<I", data, 12)[0]
        self.path, self.tree, self.data = path, json.loads(data[20:20 + size]), bytearray(data[28 + size:])
        self.nodes = {node["name"]: i for i, node in enumerate(self.tree["nodes"])}
        self.times = {}

    def _values(self, values, kind):
        values = numpy.asarray(values, "<f4")
        self.tree["bufferViews"].append({"buffer": 0, "byteOffset": len(self.data), "byteLength": values.nbytes})
        self.data += values.tobytes()
        self.tree["accessors"].append({"bufferView": len(self.tree["bufferViews"]) - 1, "componentType": 5126,
                                       "count": len(values), "type": kind})
        if kind == "SCALAR":
            self.tree["accessors"][-1] |= {"min": [float(values.min())], "max": [float(values.max())]}
        return len(self.tree["accessors"]) - 1

    def _clock(self, seconds, count):
        if (seconds, count) not in self.times:
            self.times[seconds, count] = self._values(numpy.linspace(0, seconds if count > 1 else 0, count), "SCALAR")
        return self.times[seconds, count]

    def add(self, name, seconds, tracks):
        """`tracks`: (bone, "rotation" or "translation", a value for each frame)."""
        samplers, channels = [], []
        for bone, path, values in tracks:
            values = numpy.asarray(values)
            if numpy.abs(values - values[0]).max() < 1e-5:
                values = values[:1]
            samplers.append({"input": self._clock(seconds, len(values)),
                             "output": self._values(values, "VEC4" if path == "rotation" else "VEC3")})
            channels.append({"sampler": len(samplers) - 1, "target": {"node": self.nodes[bone], "path": path}})
        self.tree.setdefault("animations", []).append({"name": name, "samplers": samplers, "channels": channels})

    def save(self):
        self.tree["buffers"][0]["byteLength"] = len(self.data)
        text = json.dumps(self.tree, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(self.path, "wb") as file:
            file.write(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(self.data)))
            file.write(struct.pack("<I4s", len(text), b"JSON") + text + struct.pack("<I4s", len(self.data),
                                                                                    b"BIN\0") + self.data)


def clip(solver, seconds, pose):
    """Every bone's rotation and the hips' place, frame by frame, measured from the parent as glTF wants them."""
    last = max(1, round(seconds * FPS)) if seconds else 0
    turns, places = {bone: [] for bone in solver.rest}, []
    for frame in range(last + 1):
        solver.solve(pose(frame / last if last else 0))
        for bone, keys in turns.items():
            turn = solver.local(bone)
            if keys and turn.dot(keys[-1]) < 0:
                turn.negate()
            keys.append(turn)
        places.append(solver.hips())
    return [(bone, "rotation", [(q.x, q.y, q.z, q.w) for q in keys]) for bone,
            keys in turns.items()] + [("hips", "translation", places)]


def write(name, rig, poses):
    """Writes what stands in the scene as content/models/NAME.glb, with a clip for each (name, seconds, pose) of the rig."""
    path = os.path.join(MODELS, name + ".glb")
    bpy.ops.export_scene.gltf(filepath=path, export_animations=False)
    file, solver = Glb(path), Solver(rig)
    for clip_name, seconds, pose in poses:
        solver.short = 0
        file.add(clip_name, seconds, clip(solver, seconds, pose))
        if solver.short > .004:
            print(f"{clip_name}: a hand or foot falls {solver.short * 100:.1f} cm short")
    file.save()
    print(f"{name}: {len(file.tree.get('animations', []))} clips, {os.path.getsize(path) // 1024} KB")


def write_clips(name, poses):
    """Writes clips alone, for the soldier's skeleton."""
    model = Model(name, reach=0, ground=False, plain=True)
    model.parts.append(body.Skin("Speck"))  # a skeleton is only read with a skin on it
    model.parts[0].box((.01, .01, .01), (0, 0, 1), "white", bone="hips")
    model.save()
    write(name, bind(model), poses)


def write_bodies(name, makers, poses):
    """Writes a mesh for each of the makers, all on one skeleton, and a clip for each (seconds, pose)."""
    model = Model(name, reach=.12, ground=False, plain=True)
    for i, make in enumerate(makers):
        model.parts.append(body.Skin(make.__name__.title()))
        make(model.parts[-1])
        model.parts[-1].matrix.translation.x = 3 * i  # or one would shade the other
    model.save()
    for part in model.parts:
        bpy.data.objects[part.name].location.x = 0
    write(name, bind(model), [(pose.__name__, seconds, pose) for seconds, pose in poses])


if __name__ == "__main__":
    model = Model("soldier", reach=.12)
    body.model(model)
    model.save()  # shades the meshes; with their skeleton they are written once more
    write("soldier", bind(model), [(name, seconds, pose) for name, (seconds, _, pose) in clips.CLIPS.items()])
