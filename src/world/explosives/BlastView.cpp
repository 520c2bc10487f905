/*
 * Finds the ground under a blast when the effect is created, lays the marks along its slope, and
 * carries the effect along if that ground moves. OnCreate keeps the effect's place in the ground's
 * space for OnLateFrame to turn back into a world position. Without GroundMarks no ground is
 * sought, and the effect stays where it is.
 */
#include "world/explosives/BlastView.h"

#include "engine/physics/Physics.h"

void BlastView::OnCreate() {
  if (!GroundMarks) return;
  // What can move, such as the barrel that has just gone up, is no ground.
  engine::RayHit hits[8];
  int count = engine::Physics::RaycastAll(Self()->Position() + Vec3::Up * 0.1f, -Vec3::Up, hits, GroundReach,
                                          GroundMask, engine::Triggers::Ignore);
  const engine::RayHit* ground =
      std::find_if(hits, hits + count, [](const engine::RayHit& hit) { return !hit.Body(); });
  if (ground == hits + count) return GroundMarks->SetActive(false);
  // The tilt is applied on top of the marks' own rotation, so on level ground they keep the
  // heading they had.
  GroundMarks->SetPose(ground->Point, Quat::FromTo(Vec3::Up, ground->Normal) * GroundMarks->Rotation());
  _ground = ground->Self();
  _place = _ground->ToLocal(Self()->Position());
  _groundVersion = _ground->PoseVersion();
}

void BlastView::OnLateFrame() {
  if (_ground && !_ground->Active()) _ground = nullptr;
  // The exchange stores the new version and returns the old, so the position is written only after
  // the ground's pose has changed.
  if (_ground && std::exchange(_groundVersion, _ground->PoseVersion()) != _ground->PoseVersion())
    Self()->SetPosition(_ground->ToWorld(_place));
}

void BlastView::Describe(Type<BlastView>& type) {
  type.Field("GroundMarks", &BlastView::GroundMarks);
  type.Field("GroundReach", &BlastView::GroundReach);
  type.Field("GroundMask", &BlastView::GroundMask);
  type.Field("StartEvent", &BlastView::StartEvent);
}
