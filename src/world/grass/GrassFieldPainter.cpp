/*
 * Scatters blades over the ground within a brush and adds those that fit to a GrassField.
 * GrassSower looks for the ground under each of its patches and paints it in three dabs, each a
 * call of Paint, which casts rays and asks HasEnoughSpacing before it adds a point. So the blades
 * already there limit what a later dab can add.
 */
#include "world/grass/GrassFieldPainter.h"

#include "engine/physics/Physics.h"

using namespace engine;

// A copy, so that GrassSower can change radius and density from dab to dab and leave the field's
// own alone.
GrassPaintingSettings::GrassPaintingSettings(const GrassField& field)
    : OnlyHoveredObject(field.OnlyHoveredObject),
      PaintMask(field.PaintMask),
      BrushRadius(field.BrushRadius),
      MinSpacing(field.MinSpacing),
      DensityPerSquareMeter(field.DensityPerSquareMeter),
      MaxSlope(field.MaxSlope),
      ScaleRange(field.ScaleRange) {}

int GrassFieldPainter::Paint(GrassField* field, const RayHit& hit, const GrassPaintingSettings& settings,
                             RandomSource& chance) {
  const float radius = settings.BrushRadius, density = settings.DensityPerSquareMeter;
  if (!field || !hit.Collider || !ContainsLayer(settings.PaintMask, hit.Self()->Layer)) return 0;
  if (radius <= 0 || density <= 0) return 0;

  // On nearly level ground the cross product with up all but vanishes, so right takes its place.
  const Vec3 normal = hit.Normal.Normalized(), level = Cross(normal, Vec3::Up);
  const Vec3 across = (level.SqrLength() < 0.001f ? Cross(normal, Vec3::Right) : level).Normalized();
  const Vec3 along = Cross(normal, across).Normalized();
  const float lift = std::max(2 * radius, 2.f);
  const auto [least, most] = std::minmax(settings.ScaleRange.x, settings.ScaleRange.y);
  const Pose& pose = field->Self()->World();

  int added = 0;
  // One try for each blade the disc should hold: density 10 and radius 2 give 126. A refused try
  // isn't made again.
  for (int tries = int(std::ceil(density * Pi * radius * radius)); tries > 0; --tries) {
    // The root spreads blades evenly by area: half the radius encloses a quarter of the disc and
    // gets a quarter of the draws.
    const float out = radius * std::sqrt(chance.Value()), angle = chance.Range(0.f, 2 * Pi);
    const Vec3 from = hit.Point + (across * std::cos(angle) + along * std::sin(angle)) * out + normal * lift;
    RayHit ground;
    if (!Physics::Raycast(from, -normal, ground, 2 * lift, settings.PaintMask, Triggers::Ignore)) continue;
    if (settings.OnlyHoveredObject && ground.Self() != hit.Self()) continue;
    if (Angle(ground.Normal, Vec3::Up) > Clamp(settings.MaxSlope, 0.f, 180.f)) continue;
    if (!HasEnoughSpacing(*field, ground.Point, settings.MinSpacing)) continue;
    field->AddPoint({pose.PointInverse(ground.Point), (pose.Rotation.Inverse() * ground.Normal).Normalized(),
                     chance.Range(0.f, 360.f), chance.Range(least, most)});
    ++added;
  }
  return added;
}

bool GrassFieldPainter::HasEnoughSpacing(GrassField& field, Vec3 worldPoint, float spacing) {
  if (spacing <= 0) return true;
  const Pose& pose = field.Self()->World();
  const Vec3 local = pose.PointInverse(worldPoint), reach = Vec3::One * field.WorldRadiusToLocalRadius(spacing);
  const Int2 first = field.GetChunkCoordinate(local - reach), last = field.GetChunkCoordinate(local + reach);
  // Multiplied by the scale, the local offset is in world metres, as spacing is. A blade exactly
  // that far off is allowed.
  auto tooNear = [&](const GrassPoint& point) {
    return ((point.localPosition - local) * pose.Scale).SqrLength() < spacing * spacing;
  };
  for (int x = first.x; x <= last.x; ++x)
    for (int z = first.y; z <= last.y; ++z)
      if (GrassChunk * chunk; field.TryGetChunk({x, z}, chunk) && std::ranges::any_of(chunk->points, tooNear))
        return false;
  return true;
}

void GrassSower::OnStart() {
  constexpr float Reach = 0.1f;  // metres above and below its own level in which it looks for the ground
  const Ref field = Get<GrassField>();
  GrassPaintingSettings brush(*field);
  RandomSource chance;
  Physics::SyncTransforms();
  for (const auto& [x, z, radius] : Patches) {
    RayHit hit;
    const Vec3 from = Self()->ToWorld({x, 0, z}) + Vec3::Up * Reach;
    if (!Physics::Raycast(from, -Vec3::Up, hit, 2 * Reach, brush.PaintMask, Triggers::Ignore)) continue;
    // A thick heart, and a thin fringe that hides the brush's edge.
    for (auto [size, share] : {std::pair(0.7f, 1.f), std::pair(1.f, 0.5f), std::pair(1.5f, 0.12f)}) {
      // With a radius of 2 and a density of 10, the dabs reach 1.4, 2 and 3 metres at densities of
      // 10, 5 and 1.2.
      brush.BrushRadius = radius * size;
      brush.DensityPerSquareMeter = field->DensityPerSquareMeter * share;
      GrassFieldPainter::Paint(field.Get(), hit, brush, chance);
    }
  }
}
