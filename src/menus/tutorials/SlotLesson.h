#pragma once

class Humanoid;

// What the lessons share that have the player tap a weapon's slot.
namespace SlotLesson {

bool CanHave(const Humanoid& player, int slot);  // there is a weapon that he could select
// True when he has that slot's weapon or draws it now. A tap while he is busy isn't one: the lesson goes on asking.
bool Take(const Humanoid& player, int slot);

}  // namespace SlotLesson
