#pragma once

#include "core/damage/DamageData.h"

class DamageNumber;
class SimpleBot;

// Shows each hit on a bot as a number. The scene needs a DamageNumberSystem and a camera.
class SimpleBotDamageNumberView : public Component {
 public:
  static void Describe(Type<SimpleBotDamageNumberView>& type);

 protected:
  void OnValidate() override { _prewarmCount = std::max(_prewarmCount, 0); }
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  void OnDamage(DamageData damage);

  Ref<SimpleBot> _bot;
  Ref<DamageNumber> _prefab;  // a template
  int _prewarmCount = 16;
  Color _criticalColor{1, 0.92156863f, 0.015686275f, 1};  // of a headshot
  Color _fatalColor{1, 0, 0, 1};                          // of the hit that kills
};
