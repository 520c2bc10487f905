#pragma once

#include "world/explosives/ExplodingObject.h"

// A crane's hook: the first hit lets its load fall onto the ExplosionPivot, and there it does what a blast would.
// content/templates/props/harbour/jib.json is a whole one.
class HangingLoad : public ExplodingObject {
 public:
  Ref<Object> Load;  // straight above the pivot
  SceneEvent<> ReleaseEvent;

  void ApplyDamage(DamageData damage) override;
  bool IsSetOff() const override { return _released || ExplodingObject::IsSetOff(); }

  static void Describe(Type<HangingLoad>& type);

 private:
  Routine FallIE();

  bool _released = false;
};
