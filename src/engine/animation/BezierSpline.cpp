/*
 * Turns authored points into a chain of cubic curves and answers questions about it by travelled
 * length. Lengths measures the chain once, in short steps, as a table of running lengths, and
 * Locate uses that table to turn a share t into a segment and a place within it. GetPoint and
 * GetTangent evaluate the curve there and bring the result into the world; moving, searching and
 * the walker build on these. The table is kept after its first use, so the points have to be in
 * place by then.
 */
#include "engine/animation/BezierSpline.h"

#include <algorithm>

namespace engine {

namespace {

constexpr size_t Steps = 48;      // in which a segment is measured
constexpr int Refinements = 16;   // of the nearest point; each halves the doubt
constexpr float Creeping = 0.2f;  // metres a second: a braking walker gets no slower

}  // namespace

// --- BezierSpline ---
Vec3 BezierSpline::Cubic::Point(float u) const {
  const float v = 1 - u;
  return A * (v * v * v) + B * (3 * v * v * u) + C * (3 * v * u * u) + D * (u * u * u);
}

// The derivative without its constant factor 3: only its direction is used, as GetTangent
// normalises it.
Vec3 BezierSpline::Cubic::Slope(float u) const {
  const float v = 1 - u;
  return (B - A) * (v * v) + (C - B) * (2 * v * u) + (D - C) * (u * u);
}

// Half-way between the direction in which it comes to the point and that in which it goes on.
Vec3 BezierSpline::Heading(size_t point) const {
  // At an end the missing neighbour is the point itself, so that side adds nothing and the other
  // side alone gives the direction.
  const Vec3 before = Points[point ? point - 1 : 0], after = Points[std::min(point + 1, Points.size() - 1)];
  return ((Points[point] - before).Normalized() + (after - Points[point]).Normalized()).Normalized();
}

BezierSpline::Cubic BezierSpline::Segment(size_t index) const {
  const Vec3 from = Points[index], to = Points[index + 1];
  // With handles of a third, points 3 m apart on a straight line get control points at 1 m and 2
  // m, and u runs evenly.
  const float handle = Distance(from, to) / 3;
  return {from, from + Heading(index) * handle, to - Heading(index + 1) * handle, to};
}

const std::vector<float>& BezierSpline::Lengths() const {
  // Three points give 2 * 48 + 1 = 97 entries. None or one leave the single 0, which Locate tests
  // for.
  if (!_lengths.empty()) return _lengths;
  _lengths.push_back(0);
  for (size_t i = 0; i + 1 < Points.size(); ++i) {
    const Cubic curve = Segment(i);
    for (size_t step = 0; step < Steps; ++step)
      _lengths.push_back(_lengths.back() +
                         Distance(curve.Point(float(step) / Steps), curve.Point(float(step + 1) / Steps)));
  }
  return _lengths;
}

BezierSpline::Cubic BezierSpline::Locate(float t, float& u) const {
  const std::vector<float>& lengths = Lengths();
  if (lengths.size() < 2) {
    const Vec3 only = Points.empty() ? Vec3::Zero : Points[0];
    u = 0;
    return {only, only, only, only};
  }
  const float length = Clamp01(t) * lengths.back();
  // The search leaves out the first and last entry, so step + 1 is still an entry when t is 1.
  // Step 60 is step 12 of segment 1, which makes u at least 12 / 48 = 0.25.
  const size_t step = size_t(std::upper_bound(lengths.begin() + 1, lengths.end() - 1, length) - lengths.begin()) - 1;
  u = (float(step % Steps) + InverseLerp(lengths[step], lengths[step + 1], length)) / Steps;
  return Segment(step / Steps);
}

Vec3 BezierSpline::GetPoint(float t) const {
  float u;
  const Cubic curve = Locate(t, u);
  return Self()->ToWorld(curve.Point(u));
}

Vec3 BezierSpline::GetTangent(float t) const {
  float u;
  const Cubic curve = Locate(t, u);
  const Vec3 tangent = Self()->VectorToWorld(curve.Slope(u)).Normalized();
  return tangent == Vec3::Zero ? Self()->Forward() : tangent;
}

float BezierSpline::GetLength(float from, float to) const {
  // The table is in the object's space; its z scale stands for all axes, so metres come out right
  // under an even scale.
  return std::abs((Clamp01(to) - Clamp01(from)) * Lengths().back() * Self()->WorldScale().z);
}

Vec3 BezierSpline::MoveAlong(float& t, float distance) const {
  // Without a length there is nothing to divide by, and any movement leads straight to an end. A
  // walker on a single point thus arrives at its first step forwards.
  if (const float length = GetLength(); length > 0) t = Clamp01(t + distance / length);
  else if (distance != 0) t = distance > 0 ? 1 : 0;
  return GetPoint(t);
}

Vec3 BezierSpline::FindNearestPoint(Vec3 position, float& t) const {
  float least = INFINITY;
  auto consider = [&](float place) {
    const float away = (GetPoint(place) - position).SqrLength();
    if (away < least) least = away, t = Clamp01(place);
  };
  // Two points have 49 entries and so 13 intervals to try. The halving steps after that can reach
  // as far as the neighbouring samples, but not a nearer bend elsewhere that the samples missed.
  const size_t samples = Lengths().size() / 4 + 1;
  t = 0;
  for (size_t i = 0; i <= samples; ++i) consider(float(i) / float(samples));
  float reach = 1 / float(samples);
  for (int i = 0; i < Refinements; ++i) {
    // Copied, because the first try may change t and both must start from the same place.
    const float best = t;
    reach /= 2;
    consider(best - reach);
    consider(best + reach);
  }
  return GetPoint(t);
}

void BezierSpline::Describe(Type<BezierSpline>& type) { type.Field("Points", &BezierSpline::Points); }

// --- BezierWalker ---
void BezierWalker::Restart(BezierSpline* spline) {
  // The fields change while it is off, so that OnEnable places the object by the new spline and
  // not by the old one.
  SetEnabled(false);
  NormalizedT = 0;
  Spline = spline;
  SetEnabled(true);
}

void BezierWalker::Place() {
  if (Spline) Self()->SetPose(Spline->GetPoint(NormalizedT), Quat::Look(Spline->GetTangent(NormalizedT)));
}

void BezierWalker::OnFixedStep() {
  // At the end it does nothing more, so the event comes once until NormalizedT is set back.
  if (!Spline || NormalizedT >= 1) return;
  float speed = Speed;
  // The speed from which the rest of the way suffices to stop: with Braking 2 and 4 m left, sqrt(2
  // * 2 * 4) = 4 m/s. It falls to 0 with the distance, so without the lower bound the end would
  // hardly be reached.
  if (Braking > 0) speed = std::min(speed, std::max(Creeping, std::sqrt(2 * Braking * Spline->GetLength(NormalizedT))));
  Spline->MoveAlong(NormalizedT, speed * Clock::GameStep());
  Place();
  if (NormalizedT >= 1) CompletedEvent.Raise();
}

void BezierWalker::Describe(Type<BezierWalker>& type) {
  type.Field("Spline", &BezierWalker::Spline);
  type.Field("Speed", &BezierWalker::Speed);
  type.Field("Braking", &BezierWalker::Braking);
  type.Field("NormalizedT", &BezierWalker::NormalizedT);
  type.Field("CompletedEvent", &BezierWalker::CompletedEvent);
}

}  // namespace engine
