/*
 * Show predicts the whole flight anew on each call, then sets the line and puts the marker at its
 * end. The colour is set apart from that, by UpdateTrajectoryColor. While shown, the marker has no
 * parent; Hide gives it back to the one that Show remembered.
 */
#include "weapons/grenades/GrenadeTrajectoryPreview.h"

#include "engine/render/renderers/LineRenderer.h"

void GrenadeTrajectoryPreview::OnCreate() {
  _points.reserve(128);
  _lineRenderer->Points.reserve(128);
}

GrenadeTrajectorySimulator::State GrenadeTrajectoryPreview::Show(Vec3 position, Vec3 velocity, float impactRadius,
                                                                 const GrenadeTrajectorySimulator::Settings& settings) {
  // GrenadeProjectile flies with this step too; another one would shift the bounces.
  auto end = GrenadeTrajectoryPrediction::Calculate(position, velocity, Clock::FixedStep, settings, _points);
  _lineRenderer->SetPoints(_points);
  Object* marker = _impactMarker->Self();
  // Later calls find no parent and must not overwrite the remembered one with null.
  if (marker->Parent()) {
    _impactMarkerParent = marker->Parent();
    marker->SetParent(nullptr);
  }
  // Without a parent, local values are world values. A radius of 5 m gives a scale of 10.
  marker->SetLocal({end.Position, Quat::Euler(-90, 0, 0), Vec3::One * (2 * impactRadius)});
  marker->SetActive(true);
  return end;
}

void GrenadeTrajectoryPreview::UpdateTrajectoryColor(bool isBlocked) {
  _lineRenderer->Colors = isBlocked ? TrajectoryBlockedColor : TrajectoryNormalColor;
  _impactMarker->OwnMaterial()->Set(_impactMarkerColorProperty, _lineRenderer->Colors.Evaluate(1));
}

void GrenadeTrajectoryPreview::Hide() {
  if (_lineRenderer) _lineRenderer->Points.clear();
  if (!_impactMarker) return;  // it stood free, and ended first with the scene
  Object* marker = _impactMarker->Self();
  marker->SetActive(false);
  if (!_impactMarkerParent || marker->Parent()) return;
  // A parent on its way out can't take the marker back, and free as it is, the marker wouldn't end
  // with it.
  if (_impactMarkerParent->Doomed()) Object::Destroy(marker);
  else marker->SetParent(_impactMarkerParent.Get());
}

void GrenadeTrajectoryPreview::Describe(Type<GrenadeTrajectoryPreview>& type) {
  using Me = GrenadeTrajectoryPreview;
  type.Field("_lineRenderer", &Me::_lineRenderer);
  type.Field("_impactMarkerColorProperty", &Me::_impactMarkerColorProperty);
  type.Field("_impactMarker", &Me::_impactMarker);
  type.Field("TrajectoryNormalColor", &Me::TrajectoryNormalColor);
  type.Field("TrajectoryBlockedColor", &Me::TrajectoryBlockedColor);
}
