/*
 * Picks a standing block for the flames in one pass, without a list, and stops the fire when none
 * is left.
 */
#include "world/grid/GridFlames.h"

#include "enemies/burning/IgnitionHandler.h"
#include "world/grid/GridDestructionBlock.h"

void GridFlames::OnFrame() {
  if (!Structure || !Structure->Ignition || !Structure->Ignition->IsBurning()) return;
  int seen = 0;
  const GridDestructionBlock* chosen = nullptr;
  // The k-th standing block replaces the choice with chance 1/k. Of three, the second stays with
  // 1/2 times 2/3, so 1/3 like the others.
  for (const Ref<GridDestructionBlock>& block : Structure->_blocks)
    if (block && !block->IsDestroyed() && _random.Range(0, ++seen) == 0) chosen = block.Get();
  if (chosen) Self()->SetPosition(chosen->Self()->Position());
  else Structure->Ignition->BurnStop();
}

void GridFlames::Describe(Type<GridFlames>& type) { type.Field("Structure", &GridFlames::Structure); }
