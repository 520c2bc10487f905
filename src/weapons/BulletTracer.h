#pragma once

#include "Common.h"

// The line that a shot draws through the air.
class BulletTracer : public Component {};
