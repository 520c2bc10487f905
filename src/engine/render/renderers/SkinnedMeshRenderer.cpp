/*
 * Draws a mesh bent by scene objects that serve as its bones. Bind fills Bones in the order of the
 * mesh's own, and everything else relies on the two lists matching by number. For drawing, Collect
 * writes one matrix per bone into the shared BonePool and adds the mesh, or the copy that Shaped
 * blends from the shape weights.
 */
#include "engine/render/renderers/SkinnedMeshRenderer.h"

#include <algorithm>

#include "engine/render/pipeline/DrawList.h"

namespace engine {

int SkinnedMeshRenderer::Bind(Object* skeleton) {
  Bones.clear();
  int found = 0;
  for (size_t i = 0; Mesh && skeleton && i < Mesh->Bones().size(); ++i) {
    const std::string& name = Mesh->Bones()[i].Name;
    Object* bone = skeleton->Name == name ? skeleton : skeleton->FindDeep(name);
    // A bone that is not found still takes its place as null, or all later ones would shift.
    Bones.push_back(bone);
    found += bone != nullptr;
  }
  return found;
}

void SkinnedMeshRenderer::OnValidate() {
  if (Bones.empty() && RootBone) Bind(RootBone.Get());
}

// A body in motion reaches further than the mesh at rest.
Bounds SkinnedMeshRenderer::LocalBounds() const {
  if (Box.Extents != Vec3() || !Mesh) return Box;
  Bounds bounds = Mesh->Bounds();
  // Half a metre at rest becomes 0.5 * 1.2 + 0.2 = 0.8.
  bounds.Extents = bounds.Extents * 1.2f + Vec3{0.2f, 0.2f, 0.2f};
  return bounds;
}

// Bones may leave the object far behind, a ragdoll's do: then the skin is where they are.
Bounds SkinnedMeshRenderer::WorldBounds() const {
  if (Box.Extents != Vec3() || !Mesh) return Box.Placed((RootBone ? RootBone.Get() : Self())->World());
  std::optional<Bounds> around;
  for (const Ref<Object>& bone : Bones)
    if (bone) around = around.value_or(Bounds{bone->Position(), {}}).Around({bone->Position(), {}});
  const Bounds rest = LocalBounds().Placed(Self()->World());
  if (!around) return rest;
  // The box around the bones' origins has no flesh yet, so it grows by the whole diagonal: extents
  // of 0.2, 0.3 and 0.6 add 0.7 on each side.
  around->Extents += Vec3::One * rest.Extents.Length();
  return *around;
}

int SkinnedMeshRenderer::ShapeCount() const { return Mesh ? int(Mesh->Parts()[0]->Shapes.size()) : 0; }

void SkinnedMeshRenderer::SetShape(int number, float weight) {
  if (number < 0 || number >= ShapeCount() || GetShape(number) == weight) return;
  _weights.resize(size_t(ShapeCount()));
  _weights[size_t(number)] = weight;
  _stale = true;
}

const Mesh& SkinnedMeshRenderer::Shaped() {
  // Blending waits until the mesh is drawn, so many SetShape calls cost one blend. With all
  // weights at 0 the copy is dropped.
  if (_stale) {
    _stale = false;
    _shaped = std::all_of(_weights.begin(), _weights.end(), [](float weight) { return weight == 0; })
                  ? nullptr
                  : Mesh->Blended(_weights);
  }
  return _shaped ? *_shaped : *Mesh;
}

void SkinnedMeshRenderer::Collect(DrawList& list) {
  if (!Mesh) return;
  const std::vector<engine::Mesh::Bone>& bones = Mesh->Bones();
  Instance instance = DrawList::Place(Self()->World());
  // Bones are written once a frame; further calls in that frame reuse _bonePlace.
  if (!bones.empty() && _boneFrame != BonePool::Frame()) {
    _boneFrame = BonePool::Frame();
    // What has no bone of its own goes with the root bone, or stays with the object.
    Pose rest = Self()->World();
    for (size_t i = 0; RootBone && i < std::min(bones.size(), Bones.size()); ++i)
      if (Bones[i] == RootBone) rest = RootBone->World() * bones[i].Inverse;
    float* rows = BonePool::Add(bones.size(), _bonePlace);
    for (size_t i = 0; i < bones.size(); ++i, rows += 12) {
      const Object* bone = i < Bones.size() ? Bones[i].Get() : nullptr;
      // The inverse takes a point from the mesh into the bone's space, and the bone's pose takes
      // it on into the world.
      Instance placed = DrawList::Place(bone ? bone->World() * bones[i].Inverse : rest);
      std::copy(placed.Rows, placed.Rows + 12, rows);
    }
  }
  instance.Bones = _bonePlace;
  list.Add(*this, Shaped(), instance, WorldBounds());
}

void SkinnedMeshRenderer::Describe(Type<SkinnedMeshRenderer>& type) {
  type.Base<Renderer>();
  type.Field("Mesh", &SkinnedMeshRenderer::Mesh);
  type.Field("Bones", &SkinnedMeshRenderer::Bones);
  type.Field("RootBone", &SkinnedMeshRenderer::RootBone);
  type.Field("Box", &SkinnedMeshRenderer::Box);
}

}  // namespace engine
