#include "player/controls/PlayerControllsUI.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/events/GameEvents.h"
#include "core/scenetools/Spinning.h"
#include "core/screens/UIScreenController.h"
#include "core/time/GameTime.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/widgets/Button.h"
#include "items/equipment/PlayerEquipment.h"
#include "menus/gameplay/CrosshairHitIndicator.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/controls/AimArea.h"
#include "player/controls/PlayerLoadoutView.h"
#include "player/hud/CrosshairView.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/launchers/Weapon_RPG.h"

namespace {

// By a pause, or for good: nobody wants to throw a grenade then.
bool IsFightHalted() {
  const LevelManager* level = LevelManager::Current.Get();
  return GameTime::IsPaused() || (level && level->State() == LevelManager::States::End);
}

}  // namespace

void PlayerControllsUI::Initialize(PlayerHumanoid* player) {
  if (_isInitialized) throw std::logic_error("Player controls are already initialized.");
  if (!player) throw std::invalid_argument("player");
  InitAim(player, &_throw);
  LoadoutView->Init(player);
  _reloading.Init(player, LoadoutView.Get());
  _throw.Init(player, LoadoutView.Get());
  LoadoutView->SelectSlotEvent.Add(this, &PlayerControllsUI::DownReloadOfSlot);
  LoadoutView->CancelThrowEvent.Add(this, &PlayerControllsUI::OnCancelThrow);

  Humanoid& soldier = *player->Controlled;
  soldier.EquipController->ChangedEvent.Add(this, &PlayerControllsUI::OnEquipChanged);
  OnEquipChanged(soldier.EquipController->SelectedSlot());
  soldier.Motion->TeleportEvent.Add(this, &PlayerControllsUI::OnTeleport);
  soldier.Motion->DestinationEvent.Add(this, &PlayerControllsUI::OnDestination);
  soldier.Motion->MoveEvent.Add(this, &PlayerControllsUI::OnSetOut);
  soldier.Motion->DestinationTransitionEvent.Add(this, &PlayerControllsUI::OnLastSteps);
  soldier.WeaponController->StartReloadEvent.Add(this, &PlayerControllsUI::OnReloadStarted);
  soldier.WeaponController->EndReloadEvent.Add(this, &PlayerControllsUI::OnReloadEnded);
  soldier.WeaponController->CancelReloadEvent.Add(this, &PlayerControllsUI::OnReloadEnded);

  _isInitialized = true;
}

// --- on and off ------------------------------------------------------------------------------------------------------

void PlayerControllsUI::Activate() {
  if (!_isInitialized) return;
  SwitchAim(true);
  ControllsScreen->Show();
  ControllsScreen->CanvGroup()->BlocksTouches = true;
  ResetControlls();
  if (auto* area = Self()->GetInChildren<AimArea>()) area->TakeAnew();
}

void PlayerControllsUI::Deactivate() {
  if (!_isInitialized) return;
  SwitchAim(false);
  const bool isComing = ControllsScreen->VisibleState == Vask::UISystem::UIScreenView::VisibleStateType::Showing;
  ControllsScreen->Hide(true);
  if (isComing) ControllsScreen->Root()->HideActiveView(true);  // at once: it would be seen whole as it fades out
  ResetControlls();
}

void PlayerControllsUI::ResetControlls() {
  if (IsPressed() && Player()) OnCancelThrow();  // no finger has let go of what he aims with
  UpShootButton();
  _reloading.ForgetTapped();
}

void PlayerControllsUI::OnEnable() { GameEvents::WeaponHitWithDamage.Add(this, &PlayerControllsUI::OnWeaponHit); }

void PlayerControllsUI::OnDisable() {
  ResetControlls();
  LetGoOfView();
  GameEvents::WeaponHitWithDamage.Remove(this, &PlayerControllsUI::OnWeaponHit);
}

// A telephone call throws no grenade.
void PlayerControllsUI::OnAppPause(bool paused) {
  if (!paused || !IsPressed()) return;
  InputAimUp({});
  OnCancelThrow();
}

// --- what fingers do -------------------------------------------------------------------------------------------------

void PlayerControllsUI::DownShootButton() {
  if (_isInitialized) _throw.Press();
  SetShootingInput(true);
}

void PlayerControllsUI::UpShootButton() { UpShootButtonAt(engine::Input::Pointer()); }

void PlayerControllsUI::UpShootButtonAt(Vec2 point) {
  if (!_isInitialized || !Player() || !LoadoutView) return;  // also while the scene ends
  if ((IsPressed() && IsFightHalted()) || LoadoutView->IsPointerOverCancelThrowArea(point)) OnCancelThrow();
  else if (!IsPressed() || !_throw.Lift()) LetGo();
}

// What he can't throw there he puts away: the next press shall fire his gun, not throw it after all.
void PlayerControllsUI::LetGo() {
  if (IsPressed() && Player()->WeaponController->Context.IsThrowTooClose()) Player()->CombatController->TakeGunAgain();
  if (IsPressed()) FireRocket();
  SetShootingInput(false);
}

// It leaves as the finger does.
void PlayerControllsUI::FireRocket() {
  auto* launcher = dynamic_cast<Weapon_RPG*>(Player()->WeaponController->Context.Weapon.Get());
  if (!launcher || !launcher->ActionActive() || TargetSelector()->IsLocked()) return;
  launcher->SetAimTarget(AimOfRocket(launcher->BlastRadius()));
  launcher->ActionPress();
}

void PlayerControllsUI::OnCancelThrow() {
  if (!_isInitialized) return;
  Player()->WeaponController->CancelMainAction();
  SetShootingInput(false);
}

void PlayerControllsUI::SetShootingInput(bool value) {
  if (!_isInitialized) return;
  _throw.DropPress();
  const bool changed = IsPressed() != value;
  if (value) BeginPress();
  else EndPress();
  if (changed) _reloading.Press(value);
  UpdateCombatInput();
  UpdateThrowAiming();
  if (changed) ShootingInputEvent.Raise(value);
}

void PlayerControllsUI::DownReload() {
  if (_isInitialized) Player()->Reload();
}

void PlayerControllsUI::DownReloadOfSlot(int slot) {
  if (!_isInitialized) return;
  if (_throw.HasPress()) OnCancelThrow();
  if (IsPressed() && _throw.PutsAway()) Player()->WeaponController->CancelMainAction();
  _reloading.Tap(slot);
}

void PlayerControllsUI::OnItemUse(ItemDataSO* itemData) {
  if (!_isInitialized || !itemData) return;
  Ref<PlayerHealth> health = LoadoutView->Player()->HealthController;
  const StaticParameter* heals = itemData->GetStaticParameter("Health");
  PlayerEquipment* equipment = LoadoutView->PlayerEquipment();
  const bool isHealthy = std::lround(health->Health()) >= std::lround(health->MaxHealth());  // as he reads it
  if (!health->IsAlive() || isHealthy || !heals || !equipment) return;
  float amount = float(heals->GetValue<int>());
  if (!equipment->TryUseItem(itemData->Key, 1)) return;
  health->AddHealth(amount);
  GameEvents::RaiseHealthItemUsed(amount);
}

// --- every frame -----------------------------------------------------------------------------------------------------

void PlayerControllsUI::OnFrame() {
  if (!_isInitialized) return;
  UpdateLateThrow();
  UpdateCombatInput();
  const bool canHit = UpdateAim();
  if (CurrentCrosshair) CurrentCrosshair->IsOnTarget(canHit);
  if (const int tapped = _reloading.TakeTapped(IsPressed()); tapped >= 0) DownReloadOfSlot(tapped);
  _reloading.Update(ControlsEnabled() && _autoReloadEnabled);
  if (IsPressed()) UpdateThrowAiming();
  LoadoutView->ShowThrown(Player()->WeaponController->Context.HasThrown());
}

void PlayerControllsUI::UpdateCombatInput() {
  HumanoidInput& wishes = *Player()->Input;
  if (!IsPressed() || _throw.Fetches() || _throw.PutsAway()) {
    wishes.SetLookOut(false);
    wishes.Shooting = false;
    return;
  }
  const WeaponContext& held = Player()->WeaponController->Context;
  const Weapon* weapon = held.Weapon.Get();
  if (!weapon) return;
  HumanoidCombatController& combat = *Player()->CombatController;
  if (combat.IsReloadAction() && !Player()->WeaponController->IsReloading()) combat.BreakOffReload();  // it is loaded
  bool fires = !weapon->ShootOnlyAtDamageable || Clock::Game() - _lastTimeWhenDamageableAtCrosshair < lateShootingTime;
  if (!fires && TargetSelector()->IsDamagableAtCrosshair(CrosshairPixel())) {
    _lastTimeWhenDamageableAtCrosshair = Clock::Game();
    fires = true;
  }
  // Guns with rounds to spare don't wait until the aim has caught up.
  fires = fires || (held.FireMode && TargetSelector()->IsNearTarget(CrosshairPixel()));
  wishes.SetLookOut(true);
  wishes.Shooting = fires;
  if (fires) TargetSelector()->UserLockTarget();
}

// Who is sent on as he runs has set out before.
void PlayerControllsUI::OnSetOut() {
  if (!HasJustCome()) _reloading.SetOut();
}

void PlayerControllsUI::OnLastSteps(WayPoint*) {
  if (ControlsEnabled() && _autoReloadEnabled) _reloading.LoadAll();
}

// A finger that came and went while he drew his grenade: he throws it as soon as he can, unless anything comes between.
void PlayerControllsUI::UpdateLateThrow() {
  if (!_throw.HasPress()) return;
  if (IsFightHalted() || _throw.IsPrevented()) OnCancelThrow();
  else if (_throw.IsDue()) LetGo();
}

void PlayerControllsUI::UpdateThrowAiming() {
  const bool aims = IsPressed() && _throw.IsAimed();
  if (aims) _throw.SeeAimed();  // by a finger that fired before: he sees what lifting it will do
  LoadoutView->SetThrowAimingSlot(aims ? Player()->EquipController->SelectedSlot() : -1);
}

// --- what the soldier tells ------------------------------------------------------------------------------------------

void PlayerControllsUI::OnEquipChanged(int) {
  Weapon* weapon = Player()->WeaponController->Context.Weapon.Get();
  if (CurrentCrosshair && CurrentCrosshair != DefaultCrosshair) Object::Destroy(CurrentCrosshair->Self());
  const CrosshairView* own = weapon && weapon->WeaponData ? weapon->WeaponData->Crosshair.Get() : nullptr;
  DefaultCrosshair->Self()->SetActive(!own);
  CurrentCrosshair = own ? Object::Instantiate(own, DefaultCrosshair->Self()->Parent()) : DefaultCrosshair.Get();
  CurrentCrosshair->SetWeapon(weapon);
  _selectedWeapon = weapon;
}

void PlayerControllsUI::OnWeaponHit(Weapon* weapon, std::string, DamageData damage) {
  if (_isInitialized && ((weapon && _selectedWeapon == weapon) || damage.ByPlayer())) HitIndicator->RaiseHit();
}

void PlayerControllsUI::OnReloadStarted() {
  if (_reloadButtonAnimation) _reloadButtonAnimation->Play();
}

void PlayerControllsUI::OnReloadEnded() {
  if (_reloadButtonAnimation) _reloadButtonAnimation->Stop();
}

void PlayerControllsUI::Describe(Type<PlayerControllsUI>& type) {
  using Me = PlayerControllsUI;
  type.FrameOrder(engine::Order::Input);
  type.Field("ControllsScreen", &Me::ControllsScreen);
  type.Field("CrosshairSensitivity", &Me::CrosshairSensitivity);
  type.Field("CrosshairDragThreshold", &Me::CrosshairDragThreshold);
  type.Field("EdgeLeadRate", &Me::EdgeLeadRate);
  type.Field("MinAimDistanceToTarget", &Me::MinAimDistanceToTarget);
  type.Field("AimIgnoredLayer", &Me::AimIgnoredLayer);
  type.Field("DefaultCrosshair", &Me::DefaultCrosshair);
  type.Field("CrosshairZone", &Me::CrosshairZone);
  type.Field("CrosshairRoot", &Me::CrosshairRoot);
  type.Field("HitIndicator", &Me::HitIndicator);
  type.Field("ReloadButton", &Me::ReloadButton);
  type.Field("_reloadButtonAnimation", &Me::_reloadButtonAnimation);
  type.Field("_autoReloadEnabled", &Me::_autoReloadEnabled);
  type.Field("lateShootingTime", &Me::lateShootingTime);
  type.Field("LoadoutView", &Me::LoadoutView);
  type.Field("AutoSelectTargetArea", &Me::AutoSelectTargetArea);
  type.Field("ShootingInputEvent", &Me::ShootingInputEvent);
  type.Operation("Activate", &Me::Activate);
  type.Operation("Deactivate", &Me::Deactivate);
  type.Operation("ResetControlls", &Me::ResetControlls);
  type.Operation("DownShootButton", &Me::DownShootButton);
  type.Operation("UpShootButton", &Me::UpShootButton);
  type.Operation("SetShootingInput", &Me::SetShootingInput);
  type.Operation("DownReload", &Me::DownReload);
  type.Operation("OnItemUse", &Me::OnItemUse);
  type.Operation("SetAutoReloadEnabled", &Me::SetAutoReloadEnabled);
  type.Operation("ResetCrosshairToCenter", &Me::ResetCrosshairToCenter);
}
