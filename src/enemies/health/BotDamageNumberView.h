#pragma once

#include "core/control/RoutineSlot.h"
#include "core/damage/DamageData.h"

class DamageNumber;
class HumanoidBotHealth;
class IAlive;
class SimpleBot;

// Shows the last hit on a bot as a number, and the pellets of a volley as one.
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
  Routine ShowVolleyIE();
  void Show(const DamageData& damage);
  Vec3 StartOf(const DamageData& damage) const;

  Ref<DamageNumber> _prefab;  // a template
  int _prewarmCount = 16;
  Color _criticalColor{1, 0.92156863f, 0.015686275f, 1};  // of a headshot
  Color _fatalColor{1, 0, 0, 1};                          // of the hit that kills
  Ref<Object> _beside;                                    // his head; none: they start where he was hit
  Vec2 _offset{0.7f, 0.15f};                              // metres from it, towards the picture's middle and up

  DamageData _volley;  // the pellets so far, added up
  RoutineSlot _gathering;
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
