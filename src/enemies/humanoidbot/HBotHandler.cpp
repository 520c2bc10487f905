/*
 * Keeps one bot for a level: SetTarget hooks the handler up to his condition and health events,
 * Configurate writes the handler's settings into him and starts him, and later orders go straight
 * on to Target. OnCreate attaches the bot named in Target without configuring him; OnStart then
 * does so, unless it has been done by then. _configured remembers who was fitted out last, which
 * is how OnStart can tell. Apart from the queries for health and condition, the calls passed on to
 * him need a Target.
 */
#include "enemies/humanoidbot/HBotHandler.h"

#include "characters/covers/WayPoint.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/burning/IgnitionHandler.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "items/catalogue/OutfitDataSO.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

// --- setting him up ---
void HBotHandler::OnStart() {
  // A bot configured before the first frame, say one that a replacer put in, is not done twice.
  // Without a target Configurate is still called, so that the error gets logged.
  if (!Target || _configured != Target) Configurate();
}

void HBotHandler::SetTarget(HumanoidBot* hBot, bool configurate) {
  // The old bot is let go first, so that his events no longer reach the handler's listeners once
  // another has taken his place. Setting the same bot again removes and adds the listeners in
  // turn, which leaves one subscription and not two.
  if (Target) {
    Target->ConditionEvent.Remove(this, &HBotHandler::OnCondition);
    Target->HealthController->IHealthChangedEvent.Remove(this, &HBotHandler::OnHealthChanged);
  }
  Target = hBot;
  if (Target) {
    Target->ConditionEvent.Add(this, &HBotHandler::OnCondition);
    Target->HealthController->IHealthChangedEvent.Add(this, &HBotHandler::OnHealthChanged);
  }
  if (configurate) Configurate();
}

void HBotHandler::Configurate() {
  if (!Target) return Log::Error("Target is null", this);
  // The steps below lean on what HumanoidBot::OnCreate sets up: the loadout, for one, learns there
  // which bot it serves.
  if (!Target->Self()->Active()) return Log::Error("Target bot is inactive and cannot be configured yet", this);
  // The mark and the health come before the check for Auto, so they hold for a bot who starts by
  // himself too.
  _configured = Target;
  if (HealthOverride) SetInitialHealth(InitialHealth);
  if (StartMode == HumanoidBot::StartModes::Auto) return;

  // All of this must be in place before StartBot, which enters the start state at once.
  // StartInitState has to be written before SetStartContext, which asks the bot for the module it
  // selects.
  Target->StartMode = StartMode;
  Target->StartInitState = StartInitState;
  if (StartWayPoint) Target->StartWaypoint = StartWayPoint;
  // SetFirstWeapon takes the weapon as it is, without copying it or destroying what the slot held;
  // null leaves the slot alone.
  if (UseDefaultEquipment) SetDefaultEquipment();
  else Target->Loadout->SetFirstWeapon(FirstWeapon.Get());
  Target->SetDeadState(DeadModule.Get());
  SetStartContext();
  // Preset reads the faction from the FactionPreset asset, which must then be set; Data takes the
  // one written in the handler itself.
  if (FactionOverride)
    Target->SetFaction(FactionOverrideType == FactionOverrideTypes::Preset ? FactionPreset->Faction : Faction);
  // On the first pass, listeners find him fitted out but not yet running. StartBot counts only
  // once for each bot, so configuring the same one again repeats the fitting out and both events
  // but doesn't restart him.
  PreparedEvent.Raise();
  Target->StartBot();
  StartedEvent.Raise();
}

void HBotHandler::SetDefaultEquipment() {
  const HBotEquipmentData& kit = DefaultEquipment;
  // With neither an item nor a weapon, SetWeapon gets null and does nothing, so the slot keeps
  // what it held: a kit with GrenadeData alone changes slot 1 and leaves slot 0 as it was.
  if (kit.PrimaryWeaponData) SetWeapon(kit.PrimaryWeaponData.Get(), HumanoidBotLoadout::PrimarySlot);
  else SetWeapon(kit.PrimaryWeapon.Get(), HumanoidBotLoadout::PrimarySlot);
  if (kit.GrenadeData) SetWeapon(kit.GrenadeData.Get(), HumanoidBotLoadout::GrenadeSlot);
  else SetWeapon(kit.Grenade.Get(), HumanoidBotLoadout::GrenadeSlot);
  // The loadout ignores an empty entry, so he keeps what he wears there; taking a piece off needs
  // RemoveOutfit.
  for (Ref<OutfitDataSO> outfit : {kit.Headgear, kit.BodyArmor, kit.Top, kit.Pants, kit.Boots, kit.Gloves})
    SetOutfit(outfit.Get());
}

void HBotHandler::SetStartContext() {
  // The bot's StartInitState already equals the handler's here, so the module fetched and the
  // branch taken belong together. A module of another class than the branch expects is left with
  // the context it has.
  HumanoidBotStateModule* first = Target->GetStartInitState();
  if (StartInitState == HumanoidBot::InitStateTypes::Init) {
    if (auto* start = dynamic_cast<HumanoidBotStartModule*>(first)) start->OverrideStartContext(InitContext);
  } else if (auto* idle = dynamic_cast<HumanoidBotCutIdleModule*>(first)) {
    idle->OverrideStartContext(InitCutContext);
  }
}

void HBotHandler::SetInitialHealth(float value) { Target->HealthController->SetInitialHealth(value); }
void HBotHandler::SetWeapon(WeaponDataSO* weaponData, int slotIndex) {
  Target->Loadout->SetWeapon(weaponData, slotIndex);
}
void HBotHandler::SetWeapon(Weapon* weapon, int slotIndex) { Target->Loadout->SetWeapon(weapon, slotIndex); }
void HBotHandler::RemoveWeapon(int slotIndex) { Target->Loadout->RemoveWeapon(slotIndex); }
void HBotHandler::SetOutfit(OutfitDataSO* outfitData) { Target->Loadout->SetOutfit(outfitData); }
void HBotHandler::RemoveOutfit(OutfitTypes outfitType) { Target->Loadout->RemoveOutfit(outfitType); }

// --- orders ---
void HBotHandler::PlaceBotHere() { Target->Self()->SetPose(Self()->Position(), Self()->Rotation()); }

void HBotHandler::SetNavAgentEnabled(bool enabled) {
  if (enabled) Target->Controlled->Motion->Enable();
  else Target->Controlled->Motion->Disable();
}

void HBotHandler::ThrowGrenade() {
  // Only the first combat module found is asked; a bot without one ignores the order.
  if (auto* combat = Target->GetStateModule<HumanoidBotCombatModule>()) combat->ActivateGrenadeState();
}

void HBotHandler::Burn() { Target->HealthController->Ignition->Burn(-1); }
void HBotHandler::BurnStop() { Target->HealthController->Ignition->BurnStop(); }

// Without a bot both values are 0, in line with IsAlive, which is false then.
float HBotHandler::Health() const { return Target ? Target->HealthController->Health() : 0; }
float HBotHandler::MaxHealth() const { return Target ? Target->HealthController->MaxHealth() : 0; }

void HBotEquipmentData::Describe(Type<HBotEquipmentData>& type) {
  type.Field("PrimaryWeaponData", &HBotEquipmentData::PrimaryWeaponData);
  type.Field("PrimaryWeapon", &HBotEquipmentData::PrimaryWeapon);
  type.Field("GrenadeData", &HBotEquipmentData::GrenadeData);
  type.Field("Grenade", &HBotEquipmentData::Grenade);
  type.Field("Headgear", &HBotEquipmentData::Headgear);
  type.Field("BodyArmor", &HBotEquipmentData::BodyArmor);
  type.Field("Top", &HBotEquipmentData::Top);
  type.Field("Pants", &HBotEquipmentData::Pants);
  type.Field("Boots", &HBotEquipmentData::Boots);
  type.Field("Gloves", &HBotEquipmentData::Gloves);
}

// SetWeapon isn't among the operations. Being overloaded, it would need a cast to pick one
// version, as HumanoidBot does for GoTo.
void HBotHandler::Describe(Type<HBotHandler>& type) {
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("Target", &HBotHandler::Target);
  type.Field("HealthOverride", &HBotHandler::HealthOverride);
  type.Field("InitialHealth", &HBotHandler::InitialHealth);
  type.Field("StartWayPoint", &HBotHandler::StartWayPoint);
  type.Field("StartMode", &HBotHandler::StartMode);
  type.Field("StartInitState", &HBotHandler::StartInitState);
  type.Field("InitContext", &HBotHandler::InitContext);
  type.Field("InitCutContext", &HBotHandler::InitCutContext);
  type.Field("FirstWeapon", &HBotHandler::FirstWeapon);
  type.Field("UseDefaultEquipment", &HBotHandler::UseDefaultEquipment);
  type.Field("DefaultEquipment", &HBotHandler::DefaultEquipment);
  type.Field("DeadModule", &HBotHandler::DeadModule);
  type.Field("FactionOverride", &HBotHandler::FactionOverride);
  type.Field("FactionOverrideType", &HBotHandler::FactionOverrideType);
  type.Field("Faction", &HBotHandler::Faction);
  type.Field("FactionPreset", &HBotHandler::FactionPreset);
  type.Field("PreparedEvent", &HBotHandler::PreparedEvent);
  type.Field("StartedEvent", &HBotHandler::StartedEvent);
  type.Operation("SetInitialHealth", &HBotHandler::SetInitialHealth);
  type.Operation("RemoveWeapon", &HBotHandler::RemoveWeapon);
  type.Operation("SetOutfit", &HBotHandler::SetOutfit);
  type.Operation("RemoveOutfit", &HBotHandler::RemoveOutfit);
  type.Operation("PlaceBotHere", &HBotHandler::PlaceBotHere);
  type.Operation("SetNavAgentEnabled", &HBotHandler::SetNavAgentEnabled);
  type.Operation("GoToRun", &HBotHandler::GoToRun);
  type.Operation("GoToWalk", &HBotHandler::GoToWalk);
  type.Operation("GoToTeleport", &HBotHandler::GoToTeleport);
  type.Operation("ToWait", &HBotHandler::ToWait);
  type.Operation("ToEntry", &HBotHandler::ToEntry);
  type.Operation("Tease", &HBotHandler::Tease);
  type.Operation("Reload", &HBotHandler::Reload);
  type.Operation("Kill", &HBotHandler::Kill);
  type.Operation("SetAimTarget", &HBotHandler::SetAimTarget);
  type.Operation("SetAimTargetAuto", &HBotHandler::SetAimTargetAuto);
  type.Operation("SetAimToPlayer", &HBotHandler::SetAimToPlayer);
  type.Operation("ThrowGrenade", &HBotHandler::ThrowGrenade);
  type.Operation("Burn", &HBotHandler::Burn);
  type.Operation("BurnStop", &HBotHandler::BurnStop);
}
