#pragma once

#include "engine/render/renderers/Renderer.h"
#include "engine/render/resources/Mesh.h"

namespace engine {

// Shows a mesh that bends with a skeleton: objects of the scene, moved by an animator or by code.
class SkinnedMeshRenderer : public Renderer {
 public:
  Ref<engine::Mesh> Mesh;
  std::vector<Ref<Object>> Bones;  // one for each of the mesh's; a missing one follows the root bone
  Ref<Object> RootBone;            // what the bounds stand around; none: its own object
  engine::Bounds Box;              // in the root bone's space; without a size the bounds follow the bones

  // Finds each of the mesh's bones by name below the skeleton's top object, so that one outfit fits every soldier.
  // Returns how many were found.
  int Bind(Object* skeleton);

  // Other forms of the mesh: how much of each is blended in, from 0 to 100. An unknown number does nothing and reads 0.
  int ShapeCount() const;
  void SetShape(int number, float weight);
  float GetShape(int number) const { return size_t(number) < _weights.size() ? _weights[size_t(number)] : 0; }

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  static void Describe(Type<SkinnedMeshRenderer>& type);

 protected:
  void OnValidate() override;  // a mesh that is authored without Bones finds its own from RootBone down
  void Collect(DrawList& list) override;

 private:
  const engine::Mesh& Shaped();

  std::vector<float> _weights;
  std::unique_ptr<engine::Mesh> _shaped;  // the mesh with its shapes blended in; none while all weights are 0
  bool _stale = false;
  int64_t _boneFrame = -1;  // when its bones were last handed over
  float _bonePlace = 0;
};

}  // namespace engine
