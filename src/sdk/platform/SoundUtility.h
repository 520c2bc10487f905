#pragma once

#include <memory>

// How loud the device plays. A phone gets a class of its own; elsewhere nothing tells it.
class IPlatformSoundUtility {
 public:
  virtual ~IPlatformSoundUtility() = default;
  virtual bool IsMuted() const { return false; }
  virtual float Volume() const { return 1; }  // 0 to 1
};

class SoundUtility {
 public:
  static inline std::unique_ptr<IPlatformSoundUtility> Instance = std::make_unique<IPlatformSoundUtility>();
  static bool IsMuted() { return Instance->IsMuted(); }
  static float Volume() { return Instance->Volume(); }
};
