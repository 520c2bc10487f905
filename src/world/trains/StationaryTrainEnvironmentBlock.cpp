/*
 * Measures the ground mesh along the block's z axis, and checks that it can be measured.
 */
#include "world/trains/StationaryTrainEnvironmentBlock.h"

#include "engine/render/renderers/MeshRenderer.h"

using Block = StationaryTrainEnvironmentBlock;
using engine::Mat4;

Block::Interval Block::GetTravelInterval(bool isTravelReversed) const {
  // By local poses, so that the answer is the same wherever the block stands.
  Mat4 toBlock;
  // Stops below the block's own object, whose pose is left out; its scale comes in through
  // WorldScale.
  for (const Object* at = _ground->Self(); at && at != Self(); at = at->Parent())
    toBlock = Mat4::Of(at->Local()) * toBlock;
  const Bounds bounds = _ground->LocalBounds();
  const Vec3 row{toBlock.m[2], toBlock.m[6], toBlock.m[10]};
  const float scale = Self()->WorldScale().z;
  // A ground from -10 to 30 has its middle at 10 and a half of 20; reversed, the middle is -10 and
  // it runs from -30 to 10.
  const float middle = (Dot(row, bounds.Center) + toBlock.m[14]) * (isTravelReversed ? -scale : scale);
  // With absolute values, a turned ground counts its x or y extent too.
  const float half = Dot({std::abs(row.x), std::abs(row.y), std::abs(row.z)}, bounds.Extents) * std::abs(scale);
  return {middle - half, middle + half};
}

float Block::Length() const {
  const auto [start, end] = GetTravelInterval(false);
  return end - start;
}

std::optional<std::string> Block::GetConfigurationError() const {
  if (!_ground) return "Assign the module's ground mesh renderer.";
  if (!_ground->Self()->IsBelow(Self())) return "The ground mesh must belong to the module's hierarchy.";
  // The negated test also catches NaN.
  if (!(Length() > 0) || !std::isfinite(Length())) return "The ground mesh must have a positive, finite length.";
  const auto [start, end] = GetTravelInterval(false);
  if (!std::isfinite(start) || !std::isfinite(end)) return "The ground mesh must have finite geometry offsets.";
  return {};
}

void Block::Describe(Type<Block>& type) { type.Field("_ground", &Block::_ground); }
