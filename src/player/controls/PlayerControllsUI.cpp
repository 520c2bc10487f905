/*
 * Finger events mostly set flags and move one point of the world, _crosshairWorldPosition; OnFrame
 * then turns these into the soldier's wishes, his look and his target. Drags, the automatic aim, a
 * new destination and resets all write that point. Once a frame it is projected to the screen to
 * place CrosshairRoot, and CrosshairPixel reads the pixel back from there, so a point moved later
 * in the frame shows in the next. _shootingInput and _aimInput decide whether he fires and whether
 * finger or selector leads. Initialize must come first, as the handlers rely on the player it
 * stores.
 */
#include "player/controls/PlayerControllsUI.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/events/GameEvents.h"
#include "core/scenetools/Spinning.h"
#include "core/screens/UIScreenController.h"
#include "core/time/GameTime.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/widgets/Button.h"
#include "items/equipment/PlayerEquipment.h"
#include "menus/gameplay/CrosshairHitIndicator.h"
#include "missions/level/LevelManager.h"
#include "missions/targets/ShootTarget.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/controls/AimArea.h"
#include "player/controls/PlayerLoadoutView.h"
#include "player/hud/CrosshairView.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/launchers/Weapon_RPG.h"
#include "world/destructables/DestructableObject.h"
#include "world/explosives/ExplodingObject.h"

using engine::Screen;

namespace {

constexpr float FarAim = 100;     // metres to where he aims when nothing is in the way
constexpr float LookAtRate = 20;  // shares of the remaining way, a second
// Also shares of the remaining way a second: at 60 frames a second the crosshair goes 6 / 60, a
// tenth of what is left, in each.
constexpr float AutoAimRate = 6;
constexpr float FingerRadius = 0.15f;  // inches: what is so near to a finger, it has come down on
constexpr double IdleDrag = 0.4;       // seconds

engine::Camera& RenderCamera() { return *Ref(MainCameraSM::Instance->RenderCamera()); }
Vec2 ScreenSize() { return {float(Screen::Width()), float(Screen::Height())}; }
Vec3 Along(const engine::ViewRay& ray, float distance) { return ray.Origin + ray.Direction * distance; }

// By a pause, or for good: nobody wants to throw a grenade then.
bool IsFightHalted() {
  const LevelManager* level = LevelManager::Current.Get();
  return GameTime::IsPaused() || (level && level->State() == LevelManager::States::End);
}

// Neither what is broken already nor what raiders fire at: that he protects.
bool IsWorthAShot(const Object& struck) {
  // A ray strikes a collider, which may be a child of the thing, so each kind is looked for among
  // the parents as well.
  const auto* explosive = struck.GetInParents<ExplodingObject>();
  const auto* target = struck.GetInParents<ShootTarget>();
  const auto* thing = struck.GetInParents<DestructableObject>();
  return !struck.GetInParents<AttackTarget>() &&
         ((explosive && explosive->IsAlive()) || (target && target->IsAlive()) || (thing && !thing->IsDestroyed()));
}

// Both sides are clamped around the center: with center 500 and size 200 the range is 400 to 600,
// so 650 becomes 600.
Vec2 Within(Vec2 point, Vec2 center, Vec2 size) {
  Vec2 low = center - size / 2, high = center + size / 2;
  return {engine::Clamp(point.x, low.x, high.x), engine::Clamp(point.y, low.y, high.y)};
}

}  // namespace

void PlayerControllsUI::Initialize(PlayerHumanoid* player) {
  // A second run would add every handler again, and each event would then be answered twice.
  if (_isInitialized) throw std::logic_error("Player controls are already initialized.");
  if (!player) throw std::invalid_argument("player");
  _gameCanvasScaler = CrosshairZone->RootCanvas();
  // Player() and TargetSelector() go through _player, so it is set before anything below calls
  // them.
  _player = player;
  _mainSlotIndex = player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Main);
  _specialSlotIndex = player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Special);

  // The view is set up before OnEquipChanged, which already tells it the slot of a throw.
  LoadoutView->Init(player);
  LoadoutView->SelectSlotEvent.Add(this, &PlayerControllsUI::DownReloadOfSlot);
  LoadoutView->CancelThrowEvent.Add(this, &PlayerControllsUI::OnCancelThrow);

  Humanoid& soldier = *player->Controlled;
  soldier.EquipController->ChangedEvent.Add(this, &PlayerControllsUI::OnEquipChanged);
  // The event tells only of later changes; the weapon he holds now needs its crosshair, too.
  OnEquipChanged(soldier.EquipController->SelectedSlot());
  soldier.Motion->TeleportEvent.Add(this, &PlayerControllsUI::ResetCrosshairToCenter);
  soldier.Motion->DestinationEvent.Add(this, &PlayerControllsUI::OnDestination);
  soldier.WeaponController->StartReloadEvent.Add(this, &PlayerControllsUI::OnReloadStarted);
  soldier.WeaponController->EndReloadEvent.Add(this, &PlayerControllsUI::OnReloadEnded);
  soldier.WeaponController->CancelReloadEvent.Add(this, &PlayerControllsUI::OnReloadEnded);

  TargetSelector()->Init(player, &RenderCamera(), AutoSelectTargetArea.Get());
  // ResetCrosshairToCenter does nothing until this is set, so the order of these two lines
  // matters.
  _isInitialized = true;
  ResetCrosshairToCenter();
}

Humanoid* PlayerControllsUI::Player() const { return _player ? _player->Controlled.Get() : nullptr; }
PlayerTargetSelector* PlayerControllsUI::TargetSelector() const {
  return _player ? _player->TargetSelector() : nullptr;
}

// --- on and off ------------------------------------------------------------------------------------------------------

void PlayerControllsUI::Activate() {
  if (!_isInitialized) return;
  _controlsEnabled = true;
  ControllsScreen->Show();
  ControllsScreen->CanvGroup()->BlocksTouches = true;
  ResetControlls();
  // After the reset, which would otherwise let go again of a press that the area takes up anew.
  if (auto* area = Self()->GetInChildren<AimArea>()) area->TakeAnew();
}

void PlayerControllsUI::Deactivate() {
  if (!_isInitialized) return;
  // This stops drags and the automatic reload. The crosshair, the choice of a target and the
  // change of an empty weapon go on in OnFrame.
  _controlsEnabled = false;
  // Asked before Hide, which is about to change what the screen is doing.
  const bool isComing = ControllsScreen->VisibleState == Vask::UISystem::UIScreenView::VisibleStateType::Showing;
  ControllsScreen->Hide(true);
  if (isComing) ControllsScreen->Root()->HideActiveView(true);  // at once: it would be seen whole as it fades out
  ResetControlls();
}

void PlayerControllsUI::ResetControlls() {
  if (_shootingInput && Player()) OnCancelThrow();  // no finger has let go of what he aims with
  _aimInput = false;
}

void PlayerControllsUI::OnEnable() { GameEvents::WeaponHitWithDamage.Add(this, &PlayerControllsUI::OnWeaponHit); }

// The hit event is shared by the whole game and not owned by the soldier, so it is let go of here;
// OnEnable adds it again.
void PlayerControllsUI::OnDisable() {
  ResetControlls();
  GameEvents::WeaponHitWithDamage.Remove(this, &PlayerControllsUI::OnWeaponHit);
}

// A telephone call throws no grenade.
void PlayerControllsUI::OnAppPause(bool paused) {
  if (paused) ResetControlls();
}

// --- what fingers do -------------------------------------------------------------------------------------------------

void PlayerControllsUI::UpShootButton() { UpShootButtonAt(engine::Input::Pointer()); }

void PlayerControllsUI::UpShootButtonAt(Vec2 point) {
  if (!_isInitialized || !Player() || !LoadoutView) return;  // also while the scene ends
  // Three ways to end a press: in a halted fight or over the cancel area the throw is called off,
  // anywhere else the finger is simply lifted. A halted fight counts only if the button was held.
  if ((_shootingInput && IsFightHalted()) || LoadoutView->IsPointerOverCancelThrowArea(point)) OnCancelThrow();
  else SetShootingInput(false);
}

void PlayerControllsUI::OnCancelThrow() {
  if (!_isInitialized) return;
  // Called off while the wish to fire still stands; only then is the press ended.
  Player()->WeaponController->CancelMainAction();
  SetShootingInput(false);
}

void PlayerControllsUI::SetShootingInput(bool value) {
  if (!_isInitialized) return;
  // The combat wishes and the aiming slot are renewed even if the value is the same, but listeners
  // hear only of a change: two presses in a row raise the event once.
  const bool changed = std::exchange(_shootingInput, value) != value;
  UpdateCombatInput();
  UpdateThrowAiming();
  if (changed) ShootingInputEvent.Raise(value);
}

void PlayerControllsUI::InputAimDown(const engine::PointerEvent& pointer) {
  // The start of the drag is noted even when nobody may be chosen, so that a later drag measures
  // from this press. While a target is locked, the press chooses nothing.
  CrosshairControlDown(pointer);
  if (!_isInitialized || TargetSelector()->IsLocked()) return;
  // From the finger outwards.
  constexpr Vec2 Around[] = {{0, 0}, {0, 0.5f},     {0.5f, 0}, {0, -0.5f},     {-0.5f, 0}, {0, 1},       {0.7f, 0.7f},
                             {1, 0}, {0.7f, -0.7f}, {0, -1},   {-0.7f, -0.7f}, {-1, 0},    {-0.7f, 0.7f}};
  // At 200 dots an inch this is 30 pixels. The finger's own point is tried first, then four points
  // 15 pixels off, then eight at about 30; the first that yields something wins, so what is nearer
  // to the finger goes before what is farther.
  const float radius = FingerRadius * Screen::Dpi();
  for (const Vec2 way : Around)
    if (TryAimAt(pointer.Position + way * radius)) return;
}

// Chooses the enemy who shows there, or puts the crosshair on a thing that is worth a shot, as a drag would.
bool PlayerControllsUI::TryAimAt(Vec2 pixel) {
  const Object* struck = TargetSelector()->DamageableAt(pixel);
  if (!struck) return false;
  // An enemy is only selected and _aimInput stays off: the automatic aim then brings the crosshair
  // to him. A thing has no such target, so below the crosshair is led there as by a drag.
  if (TargetSelector()->TrySelectTarget(TargetSelector()->FindEnemyOf(*struck))) return true;
  if (!IsWorthAShot(*struck)) return false;
  _aimInput = true;
  _restsSince = Clock::Game();
  LeadCrosshairTo(pixel);
  return true;
}

void PlayerControllsUI::CrosshairControlDown(const engine::PointerEvent& pointer) {
  _aimInput = false;
  _aimStartDragPosition = _aimDragPosition = pointer.Position;
}

void PlayerControllsUI::InputAimDrag(const engine::PointerEvent& pointer) {
  if (_isInitialized && _controlsEnabled) CrosshairControlDrag(pointer);
}

void PlayerControllsUI::CrosshairControlDrag(const engine::PointerEvent& pointer) {
  _aimDragPosition = pointer.Position;
  // With the default of 0.075 inches and 200 dots an inch, the finger must go more than 15 pixels.
  // Once it aims, the same distance tells a real move from a tremble: each time it is passed, the
  // start moves along and the idle time begins anew.
  const bool isFar = Distance(_aimDragPosition, _aimStartDragPosition) > CrosshairDragThreshold * Screen::Dpi();
  if (isFar) {
    _aimStartDragPosition = _aimDragPosition;
    _restsSince = Clock::Game();
  }
  // The drag that passes the threshold only switches aiming on. The crosshair moves from the next
  // one, by that event's own move, so it doesn't jump by the distance already gone.
  if (_aimInput) LeadCrosshairTo(CrosshairPixel() + pointer.Move * CrosshairSensitivity);
  else _aimInput = isFar;
}

void PlayerControllsUI::LeadCrosshairTo(Vec2 pixel) {
  const Rect zone = CrosshairZone->Rect();
  // The zone is measured in canvas units, the finger in pixels: 400 units at a scale of 2.5 are
  // 1000 pixels, which lets the crosshair go 500 to either side of the center.
  const Vec2 size = zone.Size() * _gameCanvasScaler->ScaleFactor();
  _crosshairWorldPosition =
      CalculateAimWorldTarget(Within(pixel, CrosshairZone->ToScreen(zone.Center()), size), MinAimDistanceToTarget);
}

void PlayerControllsUI::DownReload() {
  if (_isInitialized) Player()->Reload();
}

void PlayerControllsUI::DownReloadOfSlot(int slot) {
  // The bar reports a press on any slot; those he doesn't hold are ignored here.
  if (_isInitialized && slot == Player()->EquipController->SelectedSlot()) DownReload();
}

void PlayerControllsUI::OnItemUse(ItemDataSO* itemData) {
  if (!_isInitialized || !itemData) return;
  Ref<PlayerHealth> health = _player->HealthController;
  const StaticParameter* heals = itemData->GetStaticParameter("Health");
  PlayerEquipment* equipment = LoadoutView->PlayerEquipment();
  // With a maximum of 100, a health of 99.6 rounds to 100 and counts as full, while 99.4 rounds to
  // 99 and may be healed.
  const bool isHealthy = std::lround(health->Health()) >= std::lround(health->MaxHealth());  // as he reads it
  if (!health->IsAlive() || isHealthy || !heals || !equipment) return;
  const float amount = float(heals->GetValue<int>());
  // Using the item comes after all other checks, so none is spent on somebody who is dead or
  // healthy, and he is healed only if one was really taken.
  if (!equipment->TryUseItem(itemData->Key, 1)) return;
  health->AddHealth(amount);
  GameEvents::RaiseHealthItemUsed(amount);
}

// --- every frame -----------------------------------------------------------------------------------------------------

void PlayerControllsUI::OnFrame() {
  if (!_isInitialized) return;
  UpdateCrosshair();
  UpdateAutoReload();
  UpdateAutoSwap();
}

void PlayerControllsUI::UpdateCrosshair() {
  // First, because it locks or frees the target, and UpdateTarget below goes by that lock.
  UpdateCombatInput();
  UpdateLookAt();

  if (RenderCamera().WorldToScreen(_crosshairWorldPosition).z <= 0) ResetCrosshairToCenter();  // it has turned away
  // Projected again, since the reset may just have moved the point.
  const Vec3 seen = RenderCamera().WorldToScreen(_crosshairWorldPosition);
  CrosshairRoot->SetPosition({seen.x, seen.y, 0});

  const bool ready = Player()->CombatController->IsCombatReady();
  CrosshairZone->Self()->SetActive(ready);
  if (!ready) ResetCrosshairToCenter();
  // Asked at the pixel where the crosshair was placed above; both its look and the end of an idle
  // drag depend on the answer.
  const bool isOnTarget = TargetSelector()->IsDamagableAtCrosshair(CrosshairPixel());
  if (CurrentCrosshair) CurrentCrosshair->IsOnTarget(isOnTarget);

  EndIdleDrag(isOnTarget);
  UpdateTarget();
  UpdateLookAt();
}

// A finger that fires and lies still, with nothing to fire at, aims no longer: the automatic aim finds somebody. What
// flies once it is lifted may go anywhere.
void PlayerControllsUI::EndIdleDrag(bool isOnTarget) {
  const WeaponContext& held = Player()->WeaponController->Context;
  const bool waits = held.IsThrowType() || dynamic_cast<const Weapon_RPG*>(held.Weapon.Get());
  if (isOnTarget || waits) _restsSince = Clock::Game();
  // Game time, so a pause doesn't count as rest. With a target in sight or a weapon that waits,
  // the start was just set to now and the difference is 0.
  if (!_aimInput || Clock::Game() - _restsSince < IdleDrag) return;
  _aimInput = false;
  // The finger may still be down: it has to travel the whole threshold from here before it aims
  // again.
  _aimStartDragPosition = _aimDragPosition;
}

void PlayerControllsUI::UpdateCombatInput() {
  HumanoidInput& wishes = *Player()->Input;
  if (!_shootingInput) {
    wishes.SetLookOut(false);
    wishes.Shooting = false;
    TargetSelector()->UserUnlockTarget();
    return;
  }
  const Weapon* weapon = Player()->WeaponController->Context.Weapon.Get();
  if (!weapon) return;
  // With lateShootingTime at 1 and something seen at 10.0, he fires until 11.0 without looking
  // again. Then the crosshair is checked anew: a hit starts another second, a miss stops the fire.
  // As the time begins at minus infinity, he never fires such a weapon before the first sighting.
  bool fires = !weapon->ShootOnlyAtDamageable || Clock::Game() - _lastTimeWhenDamageableAtCrosshair < lateShootingTime;
  if (!fires && TargetSelector()->IsDamagableAtCrosshair(CrosshairPixel())) {
    _lastTimeWhenDamageableAtCrosshair = Clock::Game();
    fires = true;
  }
  // He leans out as soon as the button is held, even while the weapon waits for something to hit;
  // the target is locked only once he fires.
  wishes.SetLookOut(true);
  wishes.Shooting = fires;
  if (fires) TargetSelector()->UserLockTarget();
}

void PlayerControllsUI::UpdateLookAt() {
  Object& point = *Player()->Body->IKController->LookAtPoint;
  // The point he looks at trails the crosshair, so that a jump of the crosshair doesn't jerk his
  // body.
  point.SetPosition(Lerp(point.Position(), _crosshairWorldPosition, LookAtRate * Clock::GameStep()));
}

void PlayerControllsUI::UpdateTarget() {
  PlayerTargetSelector& selector = *TargetSelector();
  bool locked = selector.IsLocked();
  // The finger keeps the crosshair where it led it, and the selector picks whoever is there. With
  // a locked target this is skipped, and the crosshair goes to the point that the selector gives,
  // even during a drag.
  if (_aimInput && !locked) return selector.SelectTargetAtCrosshair();
  if (!Player()->CombatController->IsCombatReady()) return;
  if (!locked) selector.AutoAimingUpdate();
  // A free target is approached gently; a locked one is followed without delay, so that shots
  // don't trail behind him as he moves.
  if (Vec3 point; selector.TryGetAutoAimPosition(point)) MoveCrosshairToTargetUpdate(point, !locked);
}

void PlayerControllsUI::UpdateAutoReload() {
  const WeaponContext& held = Player()->WeaponController->Context;
  if (_controlsEnabled && _autoReloadEnabled && held.IsNeedReload() && held.CanReload()) Player()->Reload();
}

void PlayerControllsUI::UpdateAutoSwap() {
  HumanoidEquipController& equip = *Player()->EquipController;
  const HumanoidWeaponsController& weapons = *Player()->WeaponController;
  if (equip.SwapAction() || !equip.CanSwapWeapon || weapons.IsReloading()) return;
  // Only a weapon that needs a reload and can't have one is changed; one that can is left to
  // UpdateAutoReload.
  if (!weapons.Context.IsNeedReload() || weapons.Context.CanReload() || equip.SelectedSlot() < 0) return;
  // Main and special stand in for each other. From any other slot nothing is changed.
  if (equip.SelectedSlot() == _mainSlotIndex) equip.SelectWeapon(_specialSlotIndex);
  else if (equip.SelectedSlot() == _specialSlotIndex) equip.SelectWeapon(_mainSlotIndex);
}

void PlayerControllsUI::UpdateThrowAiming() {
  // Runs when the press or the weapon changes, not every frame; -1 tells the view that no slot
  // aims a throw.
  bool aims = _shootingInput && Player()->WeaponController->Context.IsThrowType();
  LoadoutView->SetThrowAimingSlot(aims ? Player()->EquipController->SelectedSlot() : -1);
}

// --- the crosshair ---------------------------------------------------------------------------------------------------

Vec2 PlayerControllsUI::CrosshairPixel() const { return {CrosshairRoot->Position().x, CrosshairRoot->Position().y}; }

Vec3 PlayerControllsUI::CalculateAimWorldTarget(Vec2 screenPoint, float minAimDistance) const {
  engine::ViewRay ray = RenderCamera().ScreenToRay(screenPoint);
  engine::RayHit hit;
  // The mask is inverted: the ray strikes every layer but the ignored ones, and passes through
  // triggers.
  if (!engine::Physics::Raycast(ray.Origin, ray.Direction, hit, INFINITY, {~AimIgnoredLayer.Bits},
                                engine::Triggers::Ignore))
    return Along(ray, FarAim);
  Vec3 chest = Player()->Body->SpineMid->Position();
  if (Distance(hit.Point, chest) >= minAimDistance) return hit.Point;
  // The camera's distance to his chest plus the minimum, measured along the ray, can't end nearer
  // than the minimum. With the camera 3 metres from the chest and a minimum of 2, the point lies 5
  // metres out, at least 2 from him in any direction.
  return Along(ray, Distance(ray.Origin, chest) + minAimDistance);
}

void PlayerControllsUI::MoveCrosshairToTargetUpdate(Vec3 point, bool eased) {
  Vec3 seen = RenderCamera().WorldToScreen(point);
  if (seen.z <= 0) return;  // behind the camera, where its pixel would be a mirror image
  // The target's pixel is cast back into the scene, so the crosshair rests on what is in front of
  // him if something covers him. A target beside the view is followed only to the edge of the
  // screen.
  Vec3 aim = CalculateAimWorldTarget(Within({seen.x, seen.y}, ScreenSize() / 2, ScreenSize()), MinAimDistanceToTarget);
  _crosshairWorldPosition = eased ? Lerp(_crosshairWorldPosition, aim, AutoAimRate * Clock::GameStep()) : aim;
}

void PlayerControllsUI::ResetCrosshairToCenter() {
  // The camera is asked for only after Initialize; before that, a call changes nothing.
  if (_isInitialized) _crosshairWorldPosition = Along(RenderCamera().ScreenToRay(ScreenSize() / 2), FarAim);
}

// The camera is still on its way: the crosshair waits where it will look.
void PlayerControllsUI::OnDestination() {
  const WayPoint* point = Player()->Motion->GetCurrentTarget();
  if (point && point->HasShelter() && _player->PlayerCamera)
    _crosshairWorldPosition = Along(_player->PlayerCamera->GetNormalTargetCenterRay(), FarAim);
}

// --- what the soldier tells ------------------------------------------------------------------------------------------

void PlayerControllsUI::OnEquipChanged(int) {
  UpdateThrowAiming();
  Weapon* weapon = Player()->WeaponController->Context.Weapon.Get();
  // Only a crosshair made for a weapon is destroyed. The default one belongs to the scene, and is
  // merely hidden until a weapon without its own needs it.
  if (CurrentCrosshair && CurrentCrosshair != DefaultCrosshair) Object::Destroy(CurrentCrosshair->Self());
  const CrosshairView* own = weapon && weapon->WeaponData ? weapon->WeaponData->Crosshair.Get() : nullptr;
  DefaultCrosshair->Self()->SetActive(!own);
  CurrentCrosshair = own ? Object::Instantiate(own, DefaultCrosshair->Self()->Parent()) : DefaultCrosshair.Get();
  CurrentCrosshair->SetWeapon(weapon);
  _selectedWeapon = weapon;
}

void PlayerControllsUI::OnWeaponHit(Weapon* weapon, std::string, DamageData damage) {
  // The weapon is checked for null first: with empty hands _selectedWeapon is null as well, and
  // the two would match. Damage marked as the player's counts even if it comes from another
  // weapon.
  if (_isInitialized && ((weapon && _selectedWeapon == weapon) || damage.ByPlayer())) HitIndicator->RaiseHit();
}

void PlayerControllsUI::OnReloadStarted() {
  if (_reloadButtonAnimation) _reloadButtonAnimation->Play();
}

void PlayerControllsUI::OnReloadEnded() {
  if (_reloadButtonAnimation) _reloadButtonAnimation->Stop();
}

// Fields and operations are registered under fixed text, so renaming a member here doesn't rename
// it for whoever looks it up by that text. What Initialize sets, such as _player, isn't
// registered.
void PlayerControllsUI::Describe(Type<PlayerControllsUI>& type) {
  using Me = PlayerControllsUI;
  type.FrameOrder(engine::Order::Input);
  type.Field("ControllsScreen", &Me::ControllsScreen);
  type.Field("CrosshairSensitivity", &Me::CrosshairSensitivity);
  type.Field("CrosshairDragThreshold", &Me::CrosshairDragThreshold);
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
