/*
 * Checks a built scene for what a match needs before it is played: a player, targets, a surface to
 * run on, enough spawn points, and covers from which somebody can be seen. CheckArena finds the
 * PVPmanager and passes it to the other checks, which report through scene.Refuse. For the covers,
 * Walls first gathers the triangles of the scene's colliders, and rays from each cover to the
 * others are then tested against them.
 */
#include "teammatch/manager/ArenaCheck.h"

#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneFile.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/PVPConfig.h"

using engine::BuiltScene;

namespace {

// Metres above the waypoint's position; the second is for shelters of type Stay.
constexpr float CrouchingChest = 0.9f, StandingChest = 1.35f;

// The sleeping scene's walls, for rays: its colliders aren't in the physical world yet.
class Walls {
 public:
  // Triggers and whatever belongs to a Humanoid are left out, so that neither blocks the view.
  explicit Walls(const BuiltScene&) {
    for (const engine::Collider* collider : Scenes::FindAll<engine::Collider>(true))
      if (!collider->Trigger && !collider->Self()->GetInParents<Humanoid>(true) && IsOn(collider->Self()))
        collider->AddTriangles(_vertices, _indices);
  }

  // Whether a ray comes so far, or near enough.
  bool LetSee(Vec3 eyes, Vec3 goal, float tolerance) const {
    // The way isn't normalized, so distances along it are fractions of its length. For 10 m and a
    // tolerance of 0.5, enough is 0.95: a wall at 9 m blocks, one at 9.6 m doesn't.
    const Vec3 way = goal - eyes;
    const float length = way.Length(), enough = (length - tolerance) / length;
    for (size_t i = 0; i < _indices.size(); i += 3) {
      const Vec3 a = _vertices[_indices[i]], ab = _vertices[_indices[i + 1]] - a, ac = _vertices[_indices[i + 2]] - a;
      const Vec3 across = Cross(way, ac);
      const float slant = Dot(ab, across);
      // The ray runs parallel to the triangle, or the triangle has no area; dividing by slant
      // would give nothing usable.
      if (std::abs(slant) < 1e-9f) continue;
      const Vec3 from = eyes - a;
      const float u = Dot(from, across) / slant;
      const Vec3 along = Cross(from, ab);
      const float v = Dot(way, along) / slant, at = Dot(ac, along) / slant;
      // The first three conditions put the hit inside the triangle, the last two put it between
      // the eyes and the goal. The sign of slant isn't asked, so a wall blocks from both sides.
      if (u >= 0 && v >= 0 && u + v <= 1 && at > 0 && at < enough) return false;
    }
    return true;
  }

 private:
  // An object is on only if its parents are too, up to the root.
  static bool IsOn(const Object* object) { return !object || (object->ActiveSelf() && IsOn(object->Parent())); }

  std::vector<Vec3> _vertices;
  std::vector<uint32_t> _indices;
};

// Points within 1 cm of each other count as one, as the limit is a squared distance: three points,
// two of them 5 mm apart, make two.
void CheckSpawnPoints(const BuiltScene& scene, const PVPmanager& match) {
  auto check = [&](const std::vector<Ref<Object>>& points, size_t wanted, const std::string& whose) {
    std::vector<Vec3> distinct;
    for (const Ref<Object>& point : points)
      if (point && std::ranges::none_of(distinct,
                                        [&](Vec3 other) { return (point->Position() - other).SqrLength() <= 0.0001f; }))
        distinct.push_back(point->Position());
    if (distinct.size() < wanted)
      scene.Refuse(match.Self(), format("has {} spawn points for {}, which may need {}: the match would shrink",
                                        distinct.size(), whose, wanted));
  };
  // A negative count is raised to 0 before the cast, which would otherwise turn it into a huge
  // number.
  if (match.Mode == PVPmanager::MatchMode::Deathmatch)
    return check(match.SpawnPoints, size_t(std::max(match.DeathmatchParticipantCount, 0)), "all");
  for (const PVPmanager::TeamDefinition& team : match.Teams)
    check(team.SpawnPoints, size_t(PVPConfig::FullTeam), "team " + team.Name);
}

void CheckCovers(const BuiltScene& scene, const PVPmanager& match) {
  const Walls walls(scene);
  std::vector<PVPWaypointSettings*> points = Scenes::FindAll<PVPWaypointSettings>(true);
  // Must come first and end the check at the first fault, because chestAt uses the Waypoint and
  // Shelter of every point untested.
  for (PVPWaypointSettings* point : points)
    if (!point->Waypoint || !point->Waypoint->Self()->GetInChildren<Shelter>(true))
      return scene.Refuse(point->Self(), "has no WayPoint with a Shelter below it: nobody can fight there");

  auto chestAt = [](const PVPWaypointSettings& point) {
    const bool stands = point.Waypoint->Self()->GetInChildren<Shelter>(true)->Type == Shelter::ShelterType::Stay;
    return point.Waypoint->Self()->Position() + Vec3::Up * (stands ? StandingChest : CrouchingChest);
  };
  for (const PVPWaypointSettings* point : points) {
    if (!point->VisibilityOrigin) {
      scene.Refuse(point->Self(), "has no VisibilityOrigin: nobody is ever seen from there");
      continue;
    }
    const engine::Pose& pose = point->Waypoint->Self()->World();
    const Vec3 eyes = point->VisibilityOrigin->Position();
    // One other cover is enough. The distance runs from this waypoint's position up to the other's
    // chest, so height counts: a standing enemy 1.2 m away on level ground is about 1.81 m off.
    // The angles are taken from the waypoint, but the ray starts at VisibilityOrigin; it comes
    // last because it may go through all the triangles.
    const bool anybody = std::ranges::any_of(points, [&](const PVPWaypointSettings* other) {
      const Vec3 chest = chestAt(*other);
      return other != point && Distance(chest, pose.Position) <= match.AttackDistance &&
             Distance(chest, pose.Position) > match.CoverEnemyDeadZoneRadius &&
             PVPWaypointNavigation::IsFacingTarget(pose, chest, point->FireLeftAngle, point->FireRightAngle) &&
             walls.LetSee(eyes, chest, match.VisibilityHitTolerance);
    });
    if (!anybody) scene.Refuse(point->Self(), "is a cover from which nobody can be seen in any other");
  }
}

}  // namespace

// A scene without a PVPmanager is no arena and passes unexamined.
void CheckArena(const BuiltScene& scene) {
  const PVPmanager* match = Scenes::FindFirst<PVPmanager>(true);
  if (!match) return;
  if (!match->ScenePlayer || !match->Player) scene.Refuse(match->Self(), "has no ScenePlayer, or no Player");
  if (match->Targets.empty()) scene.Refuse(match->Self(), "has no Targets: nobody would advance");
  if (!Scenes::FindFirst<engine::NavSurface>(true))
    scene.Refuse(match->Self(), "has no NavSurface in its scene: nobody can run");
  CheckSpawnPoints(scene, *match);
  CheckCovers(scene, *match);
}
