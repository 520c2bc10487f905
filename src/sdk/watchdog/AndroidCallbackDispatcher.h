#pragma once

#include <functional>

#include "Common.h"

// Knows which thread is the main one, so that any other can be attached to the system for the time of a call.
class AndroidCallbackDispatcher : public Component {
 public:
  static void Initialize();  // makes the one that lives through changes of scene, unless it is there
  static void CheckThreadAttach(const std::function<void()>& action);  // runs it at once, on the calling thread

 protected:
  void OnCreate() override;
};
