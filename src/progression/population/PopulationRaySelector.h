#pragma once

#include "Common.h"

class IsoCameraMover;

// A tap on somebody makes the camera follow him; a tap on nobody, and every drag, ends that.
class PopulationRaySelector : public Component {
 public:
  Ref<IsoCameraMover> CameraMover;
  LayerMask CastMask;  // of the people's colliders

  static void Describe(Type<PopulationRaySelector>& type);

 protected:
  void OnFrame() override;

 private:
  Ref<Object> _touched;
};
