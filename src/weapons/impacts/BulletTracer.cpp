/*
 * Shows a shot as a line and takes it away again. Init sets up the line and starts IETracerLife,
 * which waits its time or flies the streak and ends in Remove. That gives the tracer back to its
 * pool, so Init has to set everything that a former shot may have left behind.
 */
#include "weapons/impacts/BulletTracer.h"

#include "engine/render/renderers/LineRenderer.h"

// --- BulletTracer ---
void BulletTracer::Init(Vec3 origin, Vec3 destination) {
  Tracer->SetPoints(std::array{origin, destination});
  StartRoutine(IETracerLife());
}

Routine BulletTracer::IETracerLife() {
  // A Lifetime of 0.1 with steps of 0.04 lasts three frames; one of 0 skips the wait and removes
  // the tracer at once.
  for (float elapsed = 0; elapsed < Lifetime; elapsed += Clock::GameStep()) co_await NextFrame();
  Remove();
}

void BulletTracer::Remove() {
  if (Pool) Pool->Release(this);
  else Object::Destroy(Self());
}

void BulletTracer::Describe(Type<BulletTracer>& type) {
  type.Field("Tracer", &BulletTracer::Tracer);
  type.Field("Lifetime", &BulletTracer::Lifetime);
}

// --- BulletTracerShort ---
void BulletTracerShort::Init(Vec3 origin, Vec3 destination) {
  // The target and the length must be set before the routine starts, as it works out its end point
  // from them.
  _destinationPoint = destination;
  _length = Random::Range(0, 3) == 1 ? Random::Range(MinLength1, MaxLength1) : Random::Range(MinLength2, MaxLength2);
  // Drawn along the object's own forward axis, so that moving the object moves the whole streak.
  Tracer->SetPoints(std::array{Vec3::Zero, Vec3::Forward * _length});
  Tracer->StartWidth = Tracer->EndWidth = Random::Range(MinWidth, MaxWidth);
  Self()->SetPose(origin, Quat::Look(destination - origin));
  StartRoutine(IETracerLife());
}

Routine BulletTracerShort::IETracerLife() {
  // For a target 10 metres away and a length of 2, the object halts at 8 metres.
  Vec3 end = _destinationPoint - Self()->Forward() * _length;  // its tip stops at the destination
  // Without the speed check, a streak that can't move would never arrive and never be removed.
  while (MoveSpeed > 0 && Distance(Self()->Position(), end) >= 0.00001f) {
    Self()->SetPosition(engine::MoveTowards(Self()->Position(), end, MoveSpeed * Clock::GameStep()));
    co_await NextFrame();
  }
  Remove();
}

void BulletTracerShort::Describe(Type<BulletTracerShort>& type) {
  type.Base<BulletTracer>();
  type.Field("DestroyDistance", &BulletTracerShort::DestroyDistance);
  type.Field("MoveSpeed", &BulletTracerShort::MoveSpeed);
  type.Field("MinLength1", &BulletTracerShort::MinLength1);
  type.Field("MaxLength1", &BulletTracerShort::MaxLength1);
  type.Field("MinLength2", &BulletTracerShort::MinLength2);
  type.Field("MaxLength2", &BulletTracerShort::MaxLength2);
  type.Field("MinWidth", &BulletTracerShort::MinWidth);
  type.Field("MaxWidth", &BulletTracerShort::MaxWidth);
}
