#pragma once

#include "Common.h"

class Humanoid;

// What a bot holds while he idles: cards, a mug, a radio. It may have a Rigidbody. Without a prop neither does
// anything.
namespace IdleProp {

void Take(Humanoid& holder, Object* prop, bool leftHanded);
void Drop(Object* prop);  // with a little toss

}  // namespace IdleProp
