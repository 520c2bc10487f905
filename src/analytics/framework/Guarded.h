#pragma once

#include "engine/base/Log.h"

// An error in one outside service is that service's alone: its sender goes on, and so do the other services.
template <class Work>
void Guarded(const Work& work) {
  try {
    work();
  } catch (...) {
    engine::Log::Caught();
  }
}
