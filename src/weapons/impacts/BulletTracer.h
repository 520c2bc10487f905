#pragma once

#include "core/control/PooledObject.h"

namespace engine {
class LineRenderer;
}

// The line that a shot draws through the air. The weapon that made it sets Pool, to have it back.
class BulletTracer : public Component {
 public:
  Ref<ObjectPool<BulletTracer>> Pool;  // none: it ends with its life
  Ref<engine::LineRenderer> Tracer;    // its points stand in the world, those of a short one in its object's space
  float Lifetime = 0;                  // seconds

  virtual void Init(Vec3 origin, Vec3 destination);
  void Remove();

  static void Describe(Type<BulletTracer>& type);

 protected:
  virtual Routine IETracerLife();
};

// A short streak that flies from the muzzle to where the shot ends.
class BulletTracerShort : public BulletTracer {
 public:
  float DestroyDistance = 0;
  float MoveSpeed = 0;                          // metres a second; at 0 it isn't seen
  float MinLength1 = 0.5f, MaxLength1 = 0.75f;  // metres: one in three,
  float MinLength2 = 1.8f, MaxLength2 = 2.5f;   // and the others
  float MinWidth = 0.09f, MaxWidth = 0.11f;

  void Init(Vec3 origin, Vec3 destination) override;

  static void Describe(Type<BulletTracerShort>& type);

 protected:
  Routine IETracerLife() override;

 private:
  float _length = 1;
  Vec3 _destinationPoint;
};
