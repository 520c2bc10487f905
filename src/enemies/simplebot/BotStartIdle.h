#pragma once

#include "core/damage/DamageData.h"

class PlayerHumanoid;
class SimpleBot;

// Keeps a SimpleBot in an idle pose, from a frame after he has entered until he hears the fight or is told to join it.
class BotIdleBase : public Component {
 public:
  std::string IdleName;              // a state of the base layer; empty: he doesn't idle
  bool DetectPlayerShooting = true;  // the player's shots and all explosions wake him
  bool LeftHanded = true;
  Ref<Object> ObjectInHand;  // may be none
  SceneEvent<> EnterEvent, EndEvent;

  bool canActive() const { return !IdleName.empty(); }
  void ToIdleState();
  void ToNormalState();             // he takes up his weapon and plays
  void ToNormalStateWithoutAnim();  // he is left as he stands, to whoever takes over; as at his death
  void DropObjectInHand();

  static void Describe(Type<BotIdleBase>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

  virtual void Halt() {}

  Ref<SimpleBot> _bot;

 private:
  Routine StartIE();
  void UnsubscribeEvents();
  void OnExplosion(Vec3) { ToNormalState(); }
  void OnPlayerShoot(PlayerHumanoid* player);
  void OnDead(DamageData) { ToNormalStateWithoutAnim(); }

  bool _isIdle = false;
};

// Stands beside its bot.
class BotStartIdle : public BotIdleBase {
 public:
  static void Describe(Type<BotStartIdle>& type) { type.Base<BotIdleBase>(); }

 protected:
  void OnCreate() override;
};

// Stands anywhere and names its "Bot". It can take him out of a running fight too.
class IdleBotController : public BotIdleBase {
 public:
  static void Describe(Type<IdleBotController>& type);

 protected:
  void OnCreate() override;
  void Halt() override;
};
