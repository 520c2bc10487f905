/*
 * A button whose click destroys an object; Target is looked at only when the click comes, so it
 * can be set until then.
 */
#pragma once

#include "Common.h"
#include "engine/ui/widgets/Button.h"

// Removes a thing, or itself when it has no target.
class DestroyButton : public engine::Button {
 public:
  Ref<Object> Target;

  static void Describe(Type<DestroyButton>& type) {
    type.Base<engine::Button>();
    type.Field("Target", &DestroyButton::Target);
  }

 protected:
  void OnCreate() override { Click.Add(this, &DestroyButton::DestroyTarget); }
  // Drops all listeners of Click, not just this one.
  void OnDestroy() override { Click.Clear(); }

 private:
  void DestroyTarget() { Object::Destroy(Target ? Target.Get() : Self()); }
};
