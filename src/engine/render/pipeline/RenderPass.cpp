/*
 * Keeps a camera's passes sorted by place while they are queued, and describes a feature's
 * settings.
 */
#include "engine/render/pipeline/RenderPass.h"

#include <algorithm>

namespace engine {

void PassQueue::Add(RenderPass* pass) {
  // upper_bound stops behind equal places: a new 500 among 450, 500, 600 becomes the third.
  auto behind = std::upper_bound(_passes.begin(), _passes.end(), pass,
                                 [](const RenderPass* a, const RenderPass* b) { return a->Place < b->Place; });
  _passes.insert(behind, pass);
}

void RendererFeature::Describe(Type<RendererFeature>& type) {
  type.Base<DataAsset>();
  type.Field("LeastQuality", &RendererFeature::LeastQuality);
}

}  // namespace engine
