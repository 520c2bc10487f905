#pragma once

#include "Common.h"

class MissionSO;

// Neither of these opens the base: the menu's tab goes by the player's level (templates/base/tab.json).

namespace MetaBase {

class MetaBaseController : public Component {
 public:
  static inline Ref<MetaBaseController> Instance;  // the newest

  bool BaseUnlocked() const;  // the preference "MetaBaseUnlocked" is 1
  void EnableBase() {}

  static void Describe(Type<MetaBaseController>& type);

 protected:
  void OnCreate() override { Instance = this; }
};

}  // namespace MetaBase

// Holds a rule for opening the base, and doesn't act on it.
class MetaBaseUnlocker : public Component {
 public:
  std::string BaseUnlockKey;
  Ref<MissionSO> Mission;
  int OpenLevel = 6;
  SceneEvent<> UnlockEvent;

  static void Describe(Type<MetaBaseUnlocker>& type);
};
