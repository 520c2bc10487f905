/*
 * Merges the meshes of a group's sources into one and puts the sources away. Bake first collects
 * what can be merged, then combines it, shows the result as a child and only then retires the
 * sources. _mesh both owns the merged mesh and marks the group as baked. RuntimeMeshBaker starts
 * this for all groups, by call or on its creation.
 */
#include "world/baking/RuntimeBakedGroup.h"

#include "engine/physics/Collider.h"

using engine::Mesh;
using engine::MeshRenderer;

// --- RuntimeBakedGroup ---
void RuntimeBakedGroup::Bake() {
  if (DisableBake || IsBaked()) return;
  const std::vector<MeshRenderer*> sources = SourcesToMerge();
  if (sources.empty()) return;
  // Each mesh is placed by its source's world transform, so the merged vertices are in world
  // coordinates.
  std::vector<Mesh::Placed> placed;
  for (const MeshRenderer* source : sources)
    placed.push_back({source->Mesh.Get(), engine::Mat4::Of(source->Self()->World())});
  _mesh = Mesh::Combine(placed);
  // The first source's material serves for the whole mesh, so sources of another material would
  // change their look. It has to be read before the sources are retired, as that may destroy them.
  Show(sources.front()->SharedMaterial());
  for (MeshRenderer* source : sources) Retire(*source);
}

std::vector<MeshRenderer*> RuntimeBakedGroup::SourcesToMerge() const {
  std::vector<MeshRenderer*> sources;
  bool failed = false;
  for (const Ref<MeshRenderer>& source : BakeList) {
    if (!source) continue;
    // The loop goes on after a failure, so one run logs every source that has no mesh.
    if (!source->Mesh) {
      Log::Error("Cannot Read: " + source->Self()->Name, source->Self());
      failed = true;
    } else if (source->Materials.size() > 1) {
      Log::Error(format("The group {} holds a multi-material object", Self()->Name), source->Self());
    } else {
      sources.push_back(source.Get());
    }
  }
  // One bad source among ten empties the list: Bake then returns with nothing retired and the
  // group unbaked, so it can be tried again.
  if (failed) sources.clear();
  return sources;
}

void RuntimeBakedGroup::Show(Material* material) {
  Object* baked = Object::Create("baked_" + Self()->Name);
  baked->SetParent(Self());
  auto* renderer = baked->Add<MeshRenderer>();
  // The group keeps ownership; the renderer is only given the pointer.
  renderer->Mesh = _mesh.get();
  renderer->Materials = {material};
  renderer->CastShadows = ShadowCast;
  renderer->ReceiveShadows = ShadowReceive;
  if (!AddCollider) return;
  const engine::ModelFile::Mesh& merged = *_mesh->Parts().front();
  std::vector<Vec3> points;
  for (const auto& vertex : merged.Vertices) points.push_back(vertex.Position);
  baked->Add<engine::MeshCollider>()->SetMesh(std::move(points), merged.Indices);
}

void RuntimeBakedGroup::Retire(MeshRenderer& source) const {
  // Object takes everything on the source with it, its colliders too; Renderer leaves those in
  // place and removes just the picture.
  if (SourcesAs == ActionWithTypes::Object) {
    if (DeleteSources) Object::Destroy(source.Self());
    else source.Self()->SetActive(false);
  } else {
    if (DeleteSources) Object::Destroy(&source);
    else source.SetEnabled(false);
  }
}

void RuntimeBakedGroup::RemoveMissings() {
  // Logged before the erase, so the indices fit the list as it was set up.
  for (size_t i = 0; i < BakeList.size(); ++i)
    if (!BakeList[i]) Log::Info(format("Missing in BakeList {} - index = {}", Self()->Name, i), Self());
  std::erase_if(BakeList, [](const Ref<MeshRenderer>& source) { return !source; });
}

void RuntimeBakedGroup::Describe(Type<RuntimeBakedGroup>& type) {
  type.Field("ShadowCast", &RuntimeBakedGroup::ShadowCast);
  type.Field("LightmapData", &RuntimeBakedGroup::LightmapData);
  type.Field("ShadowReceive", &RuntimeBakedGroup::ShadowReceive);
  type.Field("AddCollider", &RuntimeBakedGroup::AddCollider);
  type.Field("DeleteSources", &RuntimeBakedGroup::DeleteSources);
  type.Field("SourcesAs", &RuntimeBakedGroup::SourcesAs);
  type.Field("DisableBake", &RuntimeBakedGroup::DisableBake);
  type.Field("BakeList", &RuntimeBakedGroup::BakeList);
  type.Operation("Bake", &RuntimeBakedGroup::Bake);
  type.Operation("RemoveMissings", &RuntimeBakedGroup::RemoveMissings);
}

// --- RuntimeMeshBaker ---
void RuntimeMeshBaker::OnCreate() {
  if (AutoBakeOnAwake) Bake();
}

void RuntimeMeshBaker::Bake() {
  // A second call is harmless, since groups already baked return at once.
  for (RuntimeBakedGroup* group : Scenes::FindAll<RuntimeBakedGroup>(true)) group->Bake();
}

void RuntimeMeshBaker::Describe(Type<RuntimeMeshBaker>& type) {
  type.Field("AutoBakeOnAwake", &RuntimeMeshBaker::AutoBakeOnAwake);
  type.Operation("Bake", &RuntimeMeshBaker::Bake);
}
