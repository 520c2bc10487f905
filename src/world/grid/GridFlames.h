#pragma once

#include "Common.h"

class GridDestructionObject;

// While a structure burns, hops from one of its standing blocks to the next, frame by frame. So the particle effects at
// and below it set all of them alight in one draw, and no flame hangs where a block is gone. With the last block it
// puts the fire out.
class GridFlames : public Component {
 public:
  Ref<GridDestructionObject> Structure;

  static void Describe(Type<GridFlames>& type);

 protected:
  void OnFrame() override;

 private:
  engine::RandomSource _random;
};
