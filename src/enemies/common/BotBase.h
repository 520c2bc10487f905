#pragma once

#include "characters/combat/WeaponDrop.h"
#include "characters/targets/FactionData.h"
#include "core/control/ICondition.h"

class Humanoid;
class SelectableAttackTarget;

// What both kinds of enemy soldier, SimpleBot and HumanoidBot, have in common: a humanoid to steer, a side, the level's
// difficulty, and a death that is a condition met.
class BotBase : public Component, public ICondition, public WeaponDrop {
 public:
  Ref<Humanoid> Controlled;
  Ref<FactionDataSO> SetupFaction;
  Ref<SelectableAttackTarget> SelfTarget;  // may be none
  float Firepower = 1;                     // times what his guns do, not what he throws; counts with the difficulty
  Event<float> TakeAimEvent;               // he shows himself, and fires in that many seconds

  const FactionData& Faction() const { return _faction; }
  void SetFaction(const FactionData& faction);  // his target's tag follows
  // The last two go for every weapon that he holds from now on. He need not be awake yet.
  virtual void ApplyDifficulty(float afterShootDelayMultiplier, float weaponSpreadMultiplier,
                               float weaponDamageMultiplier) = 0;

  // For his cycles: a wait, a little shorter or longer by chance; and whether he reloads what he holds.
  static float Vary(float seconds, float mostAdded = 0.15f) { return seconds + Random::Range(-0.15f, mostAdded); }
  bool WantsToReload() const;
  bool WantsToReloadStand() const;

  static void Describe(Type<BotBase>& type);

 protected:
  void SetWeaponMultipliers(float spread, float damage);

  FactionData _faction;

 private:
  void OnWeaponShown(int);

  float _weaponSpreadMultiplier = 1, _weaponDamageMultiplier = 1;
};
