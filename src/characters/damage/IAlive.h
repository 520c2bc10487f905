#pragma once

#include "Common.h"

// The health of something that lives, or at least can be broken.
class IAlive {
 public:
  virtual ~IAlive() = default;
  virtual bool IsAlive() const = 0;
  virtual float Health() const = 0;
  virtual float MaxHealth() const = 0;

  SceneEvent<float> IHealthChangedEvent;  // the new health
};
