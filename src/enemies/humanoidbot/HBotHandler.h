#pragma once

#include "characters/damage/IAlive.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/states/HumanoidBotCutIdleModule.h"
#include "enemies/states/HumanoidBotMoveModules.h"
#include "items/catalogue/OutfitTypes.h"

class OutfitDataSO;
class Weapon;
class Weapon_BotGrenade;
class WeaponDataSO;

// What a bot is given. Each may be none; an item wins over a weapon, which may be a template.
struct HBotEquipmentData {
  Ref<WeaponDataSO> PrimaryWeaponData;
  Ref<Weapon> PrimaryWeapon;
  Ref<WeaponDataSO> GrenadeData;
  Ref<Weapon_BotGrenade> Grenade;
  Ref<OutfitDataSO> Headgear, BodyArmor, Top, Pants, Boots, Gloves;

  static void Describe(Type<HBotEquipmentData>& type);
};

// A level's hold on one HumanoidBot: before its first frame it fits him out and starts him, and from then on passes the
// level's orders on to him. It stands in for him as a health and as a condition.
class HBotHandler : public Component, public IAlive, public ICondition {
 public:
  enum class FactionOverrideTypes { Data = 0, Preset = 1 };

  Ref<HumanoidBot> Target;
  bool HealthOverride = false;
  float InitialHealth = 100;
  HumanoidBot::StartModes StartMode = HumanoidBot::StartModes::External;  // Auto: nothing below this line counts
  Ref<WayPoint> StartWayPoint;                                            // none: his own
  HumanoidBot::InitStateTypes StartInitState = HumanoidBot::InitStateTypes::Init;
  HumanoidBotStartModule::Context InitContext;  // for the state that he starts in
  HumanoidBotCutIdleModule::Context InitCutContext;
  bool UseDefaultEquipment = true;
  HBotEquipmentData DefaultEquipment;
  Ref<Weapon> FirstWeapon;                 // in its place
  Ref<HumanoidBotStateModule> DeadModule;  // none: his own
  bool FactionOverride = false;
  FactionOverrideTypes FactionOverrideType = FactionOverrideTypes::Data;
  FactionData Faction;
  Ref<FactionDataSO> FactionPreset;
  SceneEvent<> PreparedEvent, StartedEvent;  // before and after he is started

  void SetTarget(HumanoidBot* hBot, bool configurate);
  void Configurate();

  // --- fitting him out; see HumanoidBotLoadout ---
  void SetInitialHealth(float value);
  void SetWeapon(WeaponDataSO* weaponData, int slotIndex);
  void SetWeapon(Weapon* weapon, int slotIndex);
  void RemoveWeapon(int slotIndex);
  void SetOutfit(OutfitDataSO* outfitData);
  void RemoveOutfit(OutfitTypes outfitType);

  // --- orders; see HumanoidBot ---
  void PlaceBotHere();
  void SetNavAgentEnabled(bool enabled);
  void GoToRun(WayPoint* point) { Target->GoTo(point); }
  void GoToWalk(WayPoint* point) { Target->GoToWalk(point); }
  void GoToTeleport(WayPoint* point) { Target->GoToTeleport(point); }
  void ToWait() { Target->ToWait(); }
  void ToEntry() { Target->ToEntry(); }
  void Tease() { Target->Tease(); }
  void Reload() { Target->Reload(); }
  void Kill() { Target->Kill(); }
  void SetAimTarget(AttackTarget* attackTarget) { Target->SetAimTarget(attackTarget); }
  void SetAimTargetAuto() { Target->SetAimTargetAuto(); }
  void SetAimToPlayer() { Target->SetAimPlayer(); }
  void ThrowGrenade();
  void Burn();  // until BurnStop, or his death
  void BurnStop();

  // A bot who is gone counts as dead.
  bool IsAlive() const override { return Target && !Target->IsComplete(); }
  float Health() const override;
  float MaxHealth() const override;
  bool IsComplete() const override { return !IsAlive(); }
  Object* GetConditionObject() const override { return Target ? Target->Self() : Self(); }

  static void Describe(Type<HBotHandler>& type);

 protected:
  void OnCreate() override { SetTarget(Target.Get(), false); }
  void OnStart() override;

 private:
  void SetDefaultEquipment();
  void SetStartContext();
  void OnHealthChanged(float health) { IHealthChangedEvent.Raise(health); }
  void OnCondition(ICondition* bot) { ConditionEvent.Raise(bot); }

  Ref<HumanoidBot> _configured;  // the last one
};
constexpr auto EnumNames(HBotHandler::FactionOverrideTypes) {
  return std::to_array<EnumName>({{"Data", 0}, {"Preset", 1}});
}
