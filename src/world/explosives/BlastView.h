#pragma once

#include "Common.h"

// The root of an explosion's effect, which begins when it is switched on: lays its soot and dust on the ground below,
// keeps to that ground if it is a train's, and starts what doesn't start by itself. content/templates/fx/explosion.json
// is a whole one.
class BlastView : public Component {
 public:
  Ref<Object> GroundMarks;   // its up is turned to the ground's; switched off where there is none
  float GroundReach = 1.8f;  // metres downwards
  LayerMask GroundMask;
  SceneEvent<> StartEvent;

  static void Describe(Type<BlastView>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { StartEvent.Raise(); }
  void OnLateFrame() override;

 private:
  Ref<Object> _ground;
  Vec3 _place;  // in the ground's space
  uint32_t _groundVersion = 0;
};
