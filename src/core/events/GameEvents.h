#pragma once

#include <any>

#include "core/damage/DamageData.h"

class PlayerHumanoid;
class Weapon;
namespace engine {
class PhysicsMaterial;
}

// The game's notice board: anyone may raise these, anyone may listen. Every handler gets its own copy of the values.
class GameEvents {
 public:
  static inline Event<> PlayerDead, HitToPlayerWithDamage;
  static inline Event<PlayerHumanoid*> PlayerShoot;
  static inline Event<float> HealthItemUsed;                    // the health that it added
  static inline Event<DamageData> ActorHeadshotted, ActorDead;  // with the hit
  static inline Event<> StartLevel, WinLevel, FailLevel, LeaveLevel;
  static inline Event<engine::PhysicsMaterial*> WeaponHit;  // the surface that a shot hit; may be null
  static inline Event<Weapon*, std::string, DamageData> WeaponHitWithDamage;  // with the shooter's id
  static inline Event<Vec3> Explosion;                                        // where
  static inline Event<> ItemUpgraded;

  static void RaisePlayerDead() { PlayerDead.Raise(); }
  static void RaiseHitToPlayerWithDamage() { HitToPlayerWithDamage.Raise(); }
  static void RaisePlayerShoot(PlayerHumanoid* player) { PlayerShoot.Raise(player); }
  static void RaiseHealthItemUsed(float addValue) { HealthItemUsed.Raise(addValue); }
  static void RaiseActorHeadshotted(const DamageData& damage) { ActorHeadshotted.Raise(damage); }
  static void RaiseActorDead(const DamageData& damage) { ActorDead.Raise(damage); }
  static void RaiseStartLevel() { StartLevel.Raise(); }
  static void RaiseWinLevel() { WinLevel.Raise(); }
  static void RaiseFailLevel() { FailLevel.Raise(); }
  static void RaiseLeaveLevel() { LeaveLevel.Raise(); }
  static void RaiseWeaponHit(engine::PhysicsMaterial* surface) { WeaponHit.Raise(surface); }
  static void RaiseWeaponHitWithDamage(Weapon* weapon, const std::string& owner, const DamageData& damage) {
    WeaponHitWithDamage.Raise(weapon, owner, damage);
  }
  static void RaiseExplosion(Vec3 position) { Explosion.Raise(position); }
  static void RaiseItemUpgraded() { ItemUpgraded.Raise(); }

  // An event by its name, for those who learn only from content what they listen to.
  struct Entry {
    std::string_view Name;
    int ArgumentCount;
    // The handler gets the values as what they are: a float, a DamageData. The number is for Unsubscribe.
    int (*Subscribe)(Component* owner, std::function<void(std::span<const std::any>)> handler);
    void (*Unsubscribe)(int number);
  };
  static const Entry* Find(std::string_view name);  // null when there is none of exactly that name
};

// A value of whatever type, as an argument of a response. Scenes can't write one.
template <>
struct engine::SpecialKind<std::any> {
  static const Kind* Get();
};
using ObjectEvent = SceneEvent<std::any>;
using Object2Event = SceneEvent<std::any, std::any>;

// Names one of the GameEvents: the asset is called like it, as content/data/events/WinLevel.json.
class GameEventKey : public DataAsset {
 public:
  std::string_view EventName() const { return Name(); }
};

// Lets a scene respond to one of the GameEvents while it is switched on.
class GameEventListener : public Component {
 public:
  static void Describe(Type<GameEventListener>& type);

 protected:
  void OnEnable() override { Subscribe(); }
  void OnDisable() override { Unsubscribe(); }

 private:
  void Subscribe();
  void Unsubscribe();

  Ref<GameEventKey> _eventKey;
  ObjectEvent _objectResponse;                // with the event's value, or an empty one
  Object2Event _object2Response;              // to events with two values
  const GameEvents::Entry* _event = nullptr;  // while it listens
  int _subscription = 0;
};
