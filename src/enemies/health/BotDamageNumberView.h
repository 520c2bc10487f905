#pragma once

#include "Common.h"
#include "core/damage/DamageData.h"

class DamageNumber;
class HumanoidBotHealth;
class IAlive;
class SimpleBot;

// Shows each hit on a bot as a number.
// The scene needs a DamageNumberSystem and a camera.
class BotDamageNumberView : public Component {
 public:
  static void Describe(Type<BotDamageNumberView>& type);

 protected:
  void OnValidate() override { _prewarmCount = std::max(_prewarmCount, 0); }
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

  virtual SceneEvent<DamageData>* Hits() const = 0;  // null when the bot is gone
  virtual const IAlive& Victim() const = 0;

 private:
  void OnDamage(DamageData damage);

  Ref<DamageNumber> _prefab;  // a template
  int _prewarmCount = 16;
  Color _criticalColor{1, 0.92156863f, 0.015686275f, 1};  // of a headshot
  Color _fatalColor{1, 0, 0, 1};                          // of the hit that kills
};

class SimpleBotDamageNumberView : public BotDamageNumberView {
 public:
  static void Describe(Type<SimpleBotDamageNumberView>& type);

 private:
  SceneEvent<DamageData>* Hits() const override;
  const IAlive& Victim() const override;

  Ref<SimpleBot> _bot;
};

class HBotDamageNumberView : public BotDamageNumberView {
 public:
  static void Describe(Type<HBotDamageNumberView>& type);

 private:
  SceneEvent<DamageData>* Hits() const override;
  const IAlive& Victim() const override;

  Ref<HumanoidBotHealth> _health;
};
