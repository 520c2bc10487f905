#pragma once

#include "core/damage/DamageData.h"

// What became of a hit.
struct DamageResult {
  bool IsApplied = false;    // the damage was taken
  bool IsDestroyed = false;  // and it destroyed the receiver
  bool IsIgnored = false;    // the receiver let it pass, as cover does: shooters show no hit effect

  static const DamageResult Rejected;  // the wrong kind, switched off, dead, or nobody there
  static const DamageResult Applied, Destroyed, Ignored;

  bool operator==(const DamageResult&) const = default;
};
inline constexpr DamageResult DamageResult::Rejected{}, DamageResult::Applied{true, false, false},
    DamageResult::Destroyed{true, true, false}, DamageResult::Ignored{false, false, true};

// Everything that takes damage. Whoever hits a collider looks for one on its object.
class IDamageable {
 public:
  virtual ~IDamageable() = default;
  virtual Object* GetDamagedObject() const = 0;  // what counts as damaged; null: the struck collider's own object
  virtual DamageResult OnDamage(DamageData damage) = 0;
};
