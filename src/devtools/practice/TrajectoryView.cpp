/*
 * Redraws the thrown arc and the straight line of a shot from its own position and direction on
 * every late frame, so both follow the object as it is moved or turned.
 */
#include "devtools/practice/TrajectoryView.h"

#include "engine/physics/Physics.h"
#include "engine/render/renderers/LineRenderer.h"

void TrajectoryView::OnLateFrame() {
  const Vec3 start = Self()->Position(), ahead = Self()->Forward();
  engine::RayHit hit;
  const bool lands = _drawer.GetArc(start, ahead * Speed, FlightTime, _points, hit);
  Arc->SetPoints(_points);
  Shot->SetPoints(std::array{start, TrajectoryDrawer::GetRayEnd(start, ahead, ShotRange)});
  Mark->SetActive(lands);
  // Lifted slightly off the surface along its normal, so that the mark doesn't sink into it or
  // flicker.
  if (lands) Mark->SetPose(hit.Point + hit.Normal * 0.02f, Quat::Look(hit.Normal));
}

void TrajectoryView::Describe(Type<TrajectoryView>& type) {
  type.Field("Speed", &TrajectoryView::Speed);
  type.Field("FlightTime", &TrajectoryView::FlightTime);
  type.Field("ShotRange", &TrajectoryView::ShotRange);
  type.Field("Arc", &TrajectoryView::Arc);
  type.Field("Shot", &TrajectoryView::Shot);
  type.Field("Mark", &TrajectoryView::Mark);
}
