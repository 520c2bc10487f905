#pragma once

#include "core/save/AppDataStorage.h"

// Keeps the player's statistics and which achievements were rewarded.
class AchievementsSystem : public Component {
 public:
  static Ref<AchievementsSystem> Instance;  // the first one that woke
  static bool Initialized;

  void Init(Ref<AppDataStorage> storage);  // the first call of the run counts

 protected:
  void OnCreate() override;

 private:
  Ref<AppDataStorage> _storage;
};
