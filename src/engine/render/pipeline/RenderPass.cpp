#include "engine/render/pipeline/RenderPass.h"

#include <algorithm>

namespace engine {

void PassQueue::Add(RenderPass* pass) {
  auto behind = std::upper_bound(_passes.begin(), _passes.end(), pass,
                                 [](const RenderPass* a, const RenderPass* b) { return a->Place < b->Place; });
  _passes.insert(behind, pass);
}

}  // namespace engine
