#pragma once

#include "core/damage/DamageType.h"

// One hit of any kind, handed on by value: each receiver works on its own copy.
struct DamageData {
  enum class DamagePhase { Direct = 0, Contact = 1 };  // contact: burning by touching fire

  DamageType Type;
  float Value = 0;            // health to take away, before armour
  Vec3 Direction;             // in which the shot or blast travels
  Vec3 Point, Normal;         // where it lands, in the world
  float Impulse = 0;          // push at Point along Direction
  float Distance = 0;         // from its source to Point
  Ref<Object> DamagedObject;  // what counts as damaged
  Ref<Object> HitObject;      // that of the collider that was struck
  DamagePhase Phase = DamagePhase::Direct;
  int DestructionTier = 0;  // receivers of a higher tier refuse it
  bool IsHeadshot = false;
  bool ByGrenade = false;
  std::string SourceTag = {};  // the attacker's id

  bool ByPlayer() const { return SourceTag == "Player"; }
  std::string ToString() const;  // for logs, a line for each value

  static void Describe(engine::Type<DamageData>& type);
};
constexpr auto EnumNames(DamageData::DamagePhase) { return std::to_array<EnumName>({{"Direct", 0}, {"Contact", 1}}); }
