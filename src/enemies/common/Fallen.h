#pragma once

#include "Common.h"

// What has fallen shields nobody: it may lie over the next man's cover. Shots pass the dead and the wrecked, and all
// that is part of them, from this call on.
void LetShotsPass(Object& fallen);
