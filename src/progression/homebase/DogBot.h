#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

namespace engine {
class Animator;
}

// A dog that walks straight to where it is sent. It turns slowly, so place it facing its way. See templates/dog.json.
class DogBot : public Component {
 public:
  Ref<engine::Animator> GetAnimator;  // with the bool "IsMoving"
  float MoveSpeed = 2;                // metres a second
  SceneEvent<> DestinationEvent;

  void GoTo(Object* target);  // in place of the walk that it is on
  bool IsMoving() const { return _isMoving; }

  static void Describe(Type<DogBot>& type);

 protected:
  void OnFrame() override;

 private:
  Routine WalkIE();

  RoutineSlot _walk;
  Ref<Object> _target;
  bool _isMoving = false;
};
