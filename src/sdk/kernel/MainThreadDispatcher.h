#pragma once

#include <functional>

#include "Common.h"
#include "engine/scene/Frame.h"

// Takes work from other threads to the main one, where it runs at the start of the next frame.
class MainThreadDispatcher : public Component {
 public:
  void Enqueue(std::function<void()> action) { engine::Frame::Later(std::move(action)); }
};
