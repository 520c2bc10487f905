#pragma once

#include <functional>

// What comes first; any number between them will do.
struct AttentionPriorities {
  static constexpr int Override = 0;  // these wait for no pause
  static constexpr int High = 100;
  static constexpr int Medium = 200;
  static constexpr int Low = 300;
};

// Something that wants the screen for itself. AttentionController gives it to one after the other.
class IAttentionRequest {
 public:
  virtual ~IAttentionRequest() = default;
  virtual int Priority() const = 0;                                 // lower ones come first
  virtual bool CanRequestAttention() const = 0;                     // while it is false, the queue waits
  virtual void RequestFocus(std::function<void()> onComplete) = 0;  // it shows itself and calls back when it is done
};
