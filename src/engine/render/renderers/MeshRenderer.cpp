/*
 * Draws one mesh at its object's pose; Collect passes on the bounds that WorldBounds last stored,
 * so WorldBounds has to run first.
 */
#include "engine/render/renderers/MeshRenderer.h"

#include "engine/render/pipeline/DrawList.h"

namespace engine {

Bounds MeshRenderer::WorldBounds() const {
  uint32_t version = Self()->PoseVersion(), mesh = Mesh.Id();
  // The stored box holds until the pose or the mesh changes.
  if (_version != version || _mesh != mesh) {
    _bounds = LocalBounds().Placed(Self()->World());
    _version = version;
    _mesh = mesh;
  }
  return _bounds;
}

void MeshRenderer::Collect(DrawList& list) {
  if (Mesh) list.Add(*this, *Mesh, DrawList::Place(Self()->World()), _bounds);
}

void MeshRenderer::Describe(Type<MeshRenderer>& type) {
  type.Base<Renderer>();
  type.Field("Mesh", &MeshRenderer::Mesh);
}

}  // namespace engine
