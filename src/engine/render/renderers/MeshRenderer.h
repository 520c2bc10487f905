#pragma once

#include "engine/render/renderers/Renderer.h"
#include "engine/render/resources/Mesh.h"

namespace engine {

// Shows a mesh at its object's place.
class MeshRenderer : public Renderer {
 public:
  Ref<engine::Mesh> Mesh;

  Bounds LocalBounds() const override { return Mesh ? Mesh->Bounds() : Bounds(); }
  Bounds WorldBounds() const override;
  static void Describe(Type<MeshRenderer>& type);

 protected:
  void Collect(DrawList& list) override;

 private:
  mutable Bounds _bounds;  // kept as long as nothing moves
  mutable uint32_t _version = ~0u, _mesh = 0;
};

}  // namespace engine
