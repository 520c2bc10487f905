/*
 * Joins the soldier to the parts that make him the player. OnCreate sets them up and ties them by
 * events: a changed outfit becomes armour, a hit moves his body, and the death of his health makes
 * him limp. Each frame his cover is copied into his health, which decides by it what can hurt him.
 * GoToWork brings him back after a death, and the commands are handed on to the soldier.
 */
#include "player/character/PlayerHumanoid.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/RagdollController.h"
#include "core/events/GameEvents.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/physics/Rigidbody.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "player/loadout/PlayerOutfitController.h"
#include "player/loadout/PlayerSkinLoader.h"

using MoveModes = HumanoidMotion::MoveModes;

namespace {

constexpr float ExposedFrom = 0.1f;  // of the way out of his cover

}  // namespace

void PlayerHumanoid::OnCreate() {
  Controlled->Initialize();
  if (PlayerCamera) PlayerCamera->Init(this);
  HealthController->Init();

  const HumanoidBody& body = *Controlled->Body;
  OutfitController->Init(body.BaseRenderer.Get(), Controlled->Inventory.Get(), body.BonesList.Get());
  // Listens before Load, so that a change raised while the outfit loads reaches his health as
  // well.
  OutfitController->OutfitChanged.Add(this, [this](const PlayerOutfitController::SlotData& slot, OutfitDataSO* outfit) {
    HealthController->SetArmor(outfit, slot.OutfitType);
  });
  OutfitController->Load();

  EquipmentLoader->Init(Controlled.Get());
  // Without an app context his reserve is not infinite.
  EquipmentLoader->Load(AppContext::Instance && AppContext::Instance->GameConfigModule->InfinitePlayerReserve());
  SkinLoader->Init();
  SkinLoader->Load();

  Controlled->WeaponController->ShootEvent.Add(this, &PlayerHumanoid::OnShoot);
  HealthController->DeadEvent.Add(this, &PlayerHumanoid::OnDead);
  // His health raises HitEvent before DeadEvent, so on a killing hit this still comes before he
  // goes limp.
  HealthController->HitEvent.Add(this, [this](const DamageData&, auto) { Controlled->Animation->HinRandom(); });
  if (SetupFactionData) SetFaction(SetupFactionData->Faction);
  // Set last: until all of the above is done, OnStart gives him no weapon and OnFrame leaves his
  // health alone.
  _isInitialized = true;
}

void PlayerHumanoid::OnStart() {
  if (_isInitialized && TakeWeaponOnStart) TakeStarterWeapon();
}

void PlayerHumanoid::OnFrame() {
  if (!_isInitialized) return;
  const HumanoidCombatController& combat = *Controlled->CombatController;
  const Shelter* shelter = combat.Cover->CurrentCover();
  // No cover, or one that can't block damage, leaves him unprotected.
  HealthController->IsProtectedByCover = shelter && shelter->CanBlockDamage();
  // At 0.1 he still counts as hidden; at 0.2 he is out, and bullets reach him even behind his
  // cover.
  HealthController->IsLookOut = combat.LookOut->LookOutValue() > ExposedFrom;
}

// Keeps the tag of his own target equal to the id of his faction. A soldier without such a target
// only has the faction stored.
void PlayerHumanoid::SetFaction(const FactionData& faction) {
  _faction = faction;
  if (Controlled->SelfAttackTarget) Controlled->SelfAttackTarget->Tag = faction.FactionId();
}

void PlayerHumanoid::TakeStarterWeapon() {
  if (TakeWeaponFromSlot < 0) return;
  HumanoidEquipController& equip = *Controlled->EquipController;
  // If slot 0 is wanted but empty, the equip controller looks for a slot that has a weapon.
  bool filled = Controlled->Inventory->IsSlotContainsItem(TakeWeaponFromSlot);
  equip.ForceSelectWeapon(filled ? TakeWeaponFromSlot : equip.FindSlotWithWeapon());
}

void PlayerHumanoid::OnShoot() {
  // The listener stays on while this component is switched off, so the state is asked at each
  // shot.
  if (EnabledAndActive()) GameEvents::RaisePlayerShoot(this);
}

// --- commands --------------------------------------------------------------------------------------------------------

void PlayerHumanoid::RunTo(WayPoint* wayPoint) { Controlled->GoToWithMode(wayPoint, MoveModes::Run, false); }
void PlayerHumanoid::WalkTo(WayPoint* wayPoint) { Controlled->GoToWithMode(wayPoint, MoveModes::Walk, false); }
void PlayerHumanoid::WalkToWithCombat(WayPoint* wayPoint) { Controlled->GoToWithMode(wayPoint, MoveModes::Walk, true); }
void PlayerHumanoid::CrouchTo(WayPoint* wayPoint) { Controlled->GoToWithMode(wayPoint, MoveModes::Crouch, false); }

// The two calls below need a selector to be authored.
PlayerTargetSelector* PlayerHumanoid::TargetSelector() const { return _targetSelector.Get(); }
bool PlayerHumanoid::TrySelectTarget(AttackTarget* target) { return _targetSelector->TryNameTarget(target); }
void PlayerHumanoid::ClearTarget(AttackTarget* target) { _targetSelector->ClearTarget(target); }

// --- dying, and getting up again -------------------------------------------------------------------------------------

void PlayerHumanoid::OnDead(DamageData damage) {
  // His own movement and controls stop before the ragdoll takes over the body, so that they don't
  // work against it.
  Controlled->Motion->Disable();
  Controlled->CombatController->DisableControll();
  LetGoOfWeapon(*Controlled);
  // After the weapon is let go: one that has left its attach point by now is passed over and keeps
  // its rigid body, so it can fall by itself.
  FixCarriedItems();
  const HumanoidBody& body = *Controlled->Body;
  body.RagdollController->Kill(damage);
  // Solving would go on pulling at limbs that now belong to the ragdoll.
  body.IKController->DisableAll();
  body.IKController->DisableSolving();
  // Comes last, so a listener that calls GoToWork finds everything shut down that it is to
  // restore.
  DeadEvent.Raise(damage);
}

// Without bodies of their own they belong to the limb that they hang on.
void PlayerHumanoid::FixCarriedItems() {
  for (const Inventory::SlotData& slot : Controlled->Inventory->Slots) {
    // Empty slots are skipped, and so are items that hang somewhere other than on their slot's
    // attach point.
    if (!slot.Item || slot.AttachPoint != slot.Item->Self()->Parent()) continue;
    if (auto* body = slot.Item->Get<engine::Rigidbody>()) Object::Destroy(body);
  }
}

// Takes back what OnDead did, the ragdoll first, so that solving and motion start on a body that
// is his own again. Health follows once he has his controls and weapon, and the event comes last:
// its listeners find him alive and at full health.
void PlayerHumanoid::GoToWork() {
  Controlled->Body->RagdollController->Restore();
  Controlled->Body->IKController->EnableSolving();
  Controlled->Motion->Enable();
  Controlled->CombatController->EnableControll();
  Controlled->EquipController->RestoreWeapon();
  HealthController->Revival();
  RevivedEvent.Raise();
}

void PlayerHumanoid::Describe(Type<PlayerHumanoid>& type) {
  using Me = PlayerHumanoid;
  type.Field("DeadEvent", &Me::DeadEvent);
  type.Field("RevivedEvent", &Me::RevivedEvent);
  type.Field("CharacterIndex", &Me::CharacterIndex);
  type.Field("Controlled", &Me::Controlled);
  type.Field("HealthController", &Me::HealthController);
  type.Field("PlayerCamera", &Me::PlayerCamera);
  type.Field("OutfitController", &Me::OutfitController);
  type.Field("EquipmentLoader", &Me::EquipmentLoader);
  type.Field("SkinLoader", &Me::SkinLoader);
  type.Field("SetupFactionData", &Me::SetupFactionData);
  // Authored data reaches the private member under this name; in code the getter of the same name
  // only reads it.
  type.Field("TargetSelector", &Me::_targetSelector);
  type.Field("TakeWeaponOnStart", &Me::TakeWeaponOnStart);
  type.Field("TakeWeaponFromSlot", &Me::TakeWeaponFromSlot);
  DescribeWeaponDrop(type);
  type.Operation("TakeStarterWeapon", &Me::TakeStarterWeapon);
  type.Operation("GoToWork", &Me::GoToWork);
  type.Operation("RunTo", &Me::RunTo);
  type.Operation("WalkTo", &Me::WalkTo);
  type.Operation("WalkToWithCombat", &Me::WalkToWithCombat);
  type.Operation("CrouchTo", &Me::CrouchTo);
  type.Operation("SelectTarget", &Me::SelectTarget);
  type.Operation("ClearTarget", &Me::ClearTarget);
}
