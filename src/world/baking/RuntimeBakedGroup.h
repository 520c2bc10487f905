#pragma once

#include "Common.h"
#include "engine/render/renderers/MeshRenderer.h"

// Scenery of many different meshes with one material, merged into one mesh so that it costs one draw. Copies of one
// mesh need none of this: they are drawn together anyway.
class RuntimeBakedGroup : public Component {
 public:
  enum class ActionWithTypes { Object = 0, Renderer = 1 };

  engine::ShadowMode ShadowCast = engine::ShadowMode::On;
  bool LightmapData = false;  // makes no difference: baked light lies in the vertices, and always comes along
  bool ShadowReceive = true;
  bool AddCollider = false;                             // of the merged mesh
  bool DeleteSources = false;                           // else they are hidden
  ActionWithTypes SourcesAs = ActionWithTypes::Object;  // what of each source goes
  bool DisableBake = false;
  std::vector<Ref<engine::MeshRenderer>> BakeList;

  // Makes the child "baked_NAME", once. A source with several materials stays as it is; one without a mesh leaves the
  // whole group as it is.
  void Bake();
  bool IsBaked() const { return _mesh != nullptr; }
  void RemoveMissings();  // from BakeList

  static void Describe(Type<RuntimeBakedGroup>& type);

 private:
  std::vector<engine::MeshRenderer*> SourcesToMerge() const;
  void Show(Material* material);
  void Retire(engine::MeshRenderer& source) const;

  std::unique_ptr<engine::Mesh> _mesh;
};
constexpr auto EnumNames(RuntimeBakedGroup::ActionWithTypes) {
  return std::to_array<EnumName>({{"Object", 0}, {"Renderer", 1}});
}

// Bakes all groups there are, those that are switched off too.
class RuntimeMeshBaker : public Component {
 public:
  bool AutoBakeOnAwake = false;

  void Bake();

  static void Describe(Type<RuntimeMeshBaker>& type);

 protected:
  void OnCreate() override;
};
