/*
 * Attaches a weapon to a humanoid's hands and drives it from there. ApplyWeapon is the way in and
 * out: it detaches the old weapon, fills the context that the other methods read, and attaches the
 * new one. Every frame the hands are led to the weapon's grips, while UpdateActions turns the held
 * input into start, press and end calls. A reload is begun by Reload but moves on only by the
 * animator's signals, which count while _isReloading is set, and the last one adds the bullets.
 * Ammunition entries are kept by weapon id, apart from what he holds.
 */
#include "characters/combat/HumanoidWeaponsController.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/FingerPose.h"
#include "weapons/visuals/WeaponMagazine.h"

using Me = HumanoidWeaponsController;

void HumanoidWeaponsController::Init(Humanoid* owner, Object* leftHand, Object* rightHand,
                                     WeaponAnimatorController* weaponLayers, HumanoidWeaponEventsSO* weaponEvents) {
  _owner = owner;
  _weaponPointLeft = leftHand;
  _weaponPointRight = rightHand;
  _weaponAnimator = weaponLayers;
  _weaponEvents = weaponEvents;
  // Signals arrive from here on, and OnAnimatorSignal throws if weaponEvents was null.
  owner->Body->AnimatorSignals->SignalEvent.Add(this, &Me::OnAnimatorSignal);
}

HumanoidIK& HumanoidWeaponsController::IK() const { return *_owner->Body->IKController; }

// --- into his hands and out of them ----------------------------------------------------------------------------------

void HumanoidWeaponsController::ApplyWeapon(Weapon* weapon) {
  _weaponAnimator->ResetShoot();
  if (Context.Weapon.Id()) WeaponDeattach();  // also one that was destroyed in his hands
  if (weapon) Context.SetWeapon(weapon, GetAmmoEntry(weapon));
  // Needs the new context, and has to come before RestoreWantsIK, which copies its answer.
  ChooseHands();
  SetFingerPoses(nullptr, nullptr);
  if (weapon) WeaponAttach();
  RestoreWantsIK();
}

// The hand that carries the weapon follows the animation; the other one is pulled to its grip.
void HumanoidWeaponsController::ChooseHands() {
  _canUseLeftHand = _canUseRightHand = false;
  const IWeaponSockets* sockets = Context.Sokets.Get();
  if (!sockets || sockets->IsDual()) return;
  // Right-handed, only the left hand is pulled; left-handed, only the right. A right-handed weapon
  // that is mounted or heavy pulls both, given that it has both points.
  bool leftHanded = Context.Weapon->LeftHanded;
  _canUseLeftHand = sockets->LeftHandPoint() && !leftHanded;
  _canUseRightHand = sockets->RightHandPoint() && (leftHanded || Context.IsStandWeapon() || sockets->IsHeavy());
}

void HumanoidWeaponsController::WeaponAttach() {
  Weapon& weapon = *Context.Weapon;
  _shootListener = weapon.ShootEvent.Add(this, [this] { OnShoot(); });  // this form allocates nothing
  if (Context.Throw) Context.Throw->ThrowCompleted.Add(this, &Me::OnWeaponThrowCompleted);
  weapon.OwnerID = _owner->ID;
  Object *left = nullptr, *right = nullptr;
  if (IWeaponSockets* sockets = Context.Sokets.Get()) {
    sockets->SetLeftOwnerHand(_weaponPointLeft.Get());
    sockets->SetRightOwnerHand(_weaponPointRight.Get());
    left = sockets->LeftHandPoint();
    right = sockets->RightHandPoint();
  }
  // A mounted weapon stays on its stand: it isn't put into a hand, and the finger poses stay as
  // ApplyWeapon cleared them.
  if (!weapon.WeaponOnStand) {
    if (weapon.LeftHanded) IK().PlaceInToLeftHand(weapon.Self(), left);
    else IK().PlaceInToRightHand(weapon.Self(), right);
    SetFingerPoses(left, right);
  }
  weapon.Grip();
}

void HumanoidWeaponsController::WeaponDeattach() {
  // Skipped for a destroyed weapon, while the lines after it run in any case. Listeners come off
  // before ActionEnd, so that a shot or throw raised there no longer reaches him; its true means
  // cancelled, not let go.
  if (Weapon* weapon = Context.Weapon.Get()) {
    weapon->OwnerID.clear();
    weapon->ShootEvent.Remove(_shootListener);
    weapon->ClearAimTarget();
    if (Context.Throw) Context.Throw->ThrowCompleted.Remove(this, &Me::OnWeaponThrowCompleted);
    if (!weapon->WeaponOnStand) weapon->Self()->SetParent(nullptr);
    weapon->ActionEnd(true);
    weapon->UnGrip();
  }
  // Otherwise the next weapon would take over a trigger that was held on this one.
  _mainActionInput = _lastMainActionInput = false;
  // Before the reset, because it needs the context's magazine and reloadable.
  CancelReload();
  Context.Reset();
}

void HumanoidWeaponsController::SetFingerPoses(const Object* leftGrip, const Object* rightGrip) {
  IK().SetLeftFingerPose(leftGrip ? leftGrip->Get<FingerPose>() : nullptr);
  IK().SetRightFingerPose(rightGrip ? rightGrip->Get<FingerPose>() : nullptr);
}

void HumanoidWeaponsController::RestoreWantsIK() {
  WantsLeftIK = _canUseLeftHand;
  WantsRightIK = _canUseRightHand;
}

void HumanoidWeaponsController::StartWeaponTransition() {
  if (!std::exchange(_weaponTransitionActive, true)) DisableWantsIK();
}

void HumanoidWeaponsController::EndWeaponTransition() {
  // Does nothing without a transition, as ForceHideWeapon calls it every time; only a real end
  // gives the hands back.
  if (std::exchange(_weaponTransitionActive, false)) RestoreWantsIK();
}

// --- every frame -----------------------------------------------------------------------------------------------------

void HumanoidWeaponsController::OnFrame() {
  if (!_weaponAnimator) return;
  // The reference keeps its id after the weapon is destroyed: an id without a weapon means that it
  // vanished from his hands and still has to be detached.
  if (Context.Weapon.Id() && !Context.Weapon) ApplyWeapon(nullptr);
  _weaponAnimator->SetIsEquipped(Context.Exists());
  _weaponAnimator->SetEquipType(HeldEquipType());
  if (Context.Exists())
    _owner->Body->GetAnimator->SetLayerWeight(_owner->Body->AnimatorLayersConfig->RecoilIndex,
                                              Context.Weapon->RecoilPower);
}

void HumanoidWeaponsController::OnLateFrame() {
  const IWeaponSockets* sockets = Context.Sokets.Get();
  if (!sockets) return;
  // During a reload the left hand may be carrying the magazine, so its target is left alone.
  if (!Context.Weapon->LeftHanded && !_isReloading) IK().SetLeftHandPosition(sockets->LeftHandPoint());
  IK().SetRightHandPosition(sockets->IsHeavy() ? _heavyWeaponPoint.Get() : sockets->RightHandPoint());
  if (HeldEquipType() == Weapon::EquipTypes::Throwing && Context.Throw) UpdateThrowOrigin();
}

void HumanoidWeaponsController::UpdateThrowOrigin() {
  const HumanoidThrowPoints* points = IK().ThrowPoints.Get();
  if (!points) return;
  // The order is that of ThrowSide's values, 0 to 3. Anything beyond, or a missing point, leaves
  // the origin as it was.
  const std::array bySide{points->SitL, points->SitR, points->StayL, points->StayR};
  if (size_t side = size_t(ThrowSide); side < bySide.size() && bySide[side])
    Context.Throw->SetThrowOrigin(bySide[side]->Position(), IK().LookAtPoint->Position());
}

void HumanoidWeaponsController::UpdateActions(bool aimed) {
  Ref<Weapon> weapon = Context.Weapon;
  if (!weapon) return;
  if (aimed) weapon->SetAimTarget(IK().LookAtPoint->Position());
  else weapon->ClearAimTarget();
  // A reload hides a held trigger: the weapon gets ActionEnd when it begins, and ActionStart again
  // if the trigger is still held when it is over. Throwing weapons are exempt.
  bool held = _mainActionInput && (!_isReloading || weapon->EquipType == Weapon::EquipTypes::Throwing);
  // The new value is stored before the weapon is called, so a detach set off by that call can
  // clear it for good.
  if (held != std::exchange(_lastMainActionInput, held)) {
    // What he aims with flies when he lets go of it, not because he is sent on, held back or told to take another
    // weapon.
    const HumanoidCombatController& combat = *_owner->CombatController;
    const bool letsGo = combat.IsControllEnabled() && combat.IsCombatReady() && !_owner->EquipController->SwapAction();
    if (held) weapon->ActionStart();
    else weapon->ActionEnd(_cancelMainAction || !letsGo);
    if (std::exchange(_cancelMainAction, false)) ActionCanceledEvent.Raise();
  } else if (held) {
    weapon->ActionPress();
  }
  AfterWeaponUpdateEvent.Raise();
}

void HumanoidWeaponsController::OnShoot() {
  if (Context.Exists()) _weaponAnimator->PlayShoot(Context);  // an earlier listener may have taken it from him
  ShootEvent.Raise();
}

void HumanoidWeaponsController::SwitchFireMode(Weapon_Rifle::FireModeTypes fireMode) {
  if (Context.FireMode) Context.FireMode->SelectFireMode(int(fireMode));
}

// --- reloading -------------------------------------------------------------------------------------------------------

void HumanoidWeaponsController::Reload() {
  if (!CanReload()) return;
  // Set before the animation starts, as the signals of a reload are ignored without it.
  _isReloading = true;
  _weaponAnimator->Reload(Context.Weapon->GetReloadAnimationHash());
  PrepareHandsForReload();
}

void HumanoidWeaponsController::OnAnimatorSignal(const Vask::AnimatorSignals::AnimatorSignal& signal) {
  using Names = HumanoidWeaponEventsSO;
  static constexpr std::pair<std::string Names::*, void (Me::*)()> ReloadSteps[] = {
      {&Names::ReloadStart_Event, &Me::OnReloadStart},     {&Names::ReloadDump_Event, &Me::OnReloadDump},
      {&Names::ReloadTake_Event, &Me::OnReloadTake},       {&Names::ReloadPut_Event, &Me::OnReloadPut},
      {&Names::ShutterReload_Event, &Me::OnShutterReload}, {&Names::ReloadEnd_Event, &Me::OnReloadEnd}};
  if (!_weaponEvents) throw std::runtime_error("WeaponEvents is null");
  const Names& names = *_weaponEvents;
  if (signal.Tag != names.Tag) return;
  // The conditions are tested anew for each name, since a step's listeners may cancel the reload
  // or take the weapon away. Signals that trail in after a cancel thus run no step.
  for (auto [name, step] : ReloadSteps)
    if (signal.Is(names.*name) && _isReloading && Context.Reloadable) (this->*step)();
  if (signal.Is(names.Throw_Event) && Context.Throw) Context.Throw->ReleaseThrow();
}

void HumanoidWeaponsController::OnReloadStart() {
  // Repeated here because the end of a weapon change may have given the hands back since Reload.
  PrepareHandsForReload();
  Context.Reloadable->StartReloadEvent.Raise();
  StartReloadEvent.Raise();
  SetExitReloadLock(_isReloading);  // a listener may have cancelled it
}

void HumanoidWeaponsController::OnReloadDump() {
  // A weapon without a magazine skips the move but still raises the events.
  if (WeaponMagazine* magazine = Magazine())
    if (Object* pulled = magazine->OnPullOut()) IK().PlaceInToLeftHand(pulled, magazine->GetGrabPoint());
  Context.Reloadable->DumpReloadEvent.Raise();
  ReloadDumpEvent.Raise();
}

void HumanoidWeaponsController::OnReloadTake() {
  if (WeaponMagazine* magazine = Magazine()) magazine->TakeNew();
}

void HumanoidWeaponsController::OnReloadPut() {
  if (WeaponMagazine* magazine = Magazine()) magazine->Detach();
  Context.Reloadable->PutReloadEvent.Raise();
  ReloadPutEvent.Raise();
}

void HumanoidWeaponsController::OnShutterReload() {
  Context.Reloadable->ShutterReloadEvent.Raise();
  ShutterReloadEvent.Raise();
}

void HumanoidWeaponsController::OnReloadEnd() {
  PutReloadAside();
  // Bullets go in before the flag falls and the events are raised, so listeners find the weapon
  // filled and no reload running.
  FillAmmo();
  _isReloading = false;
  if (Context.Reloadable) Context.Reloadable->EndReloadEvent.Raise();
  EndReloadEvent.Raise();
  SetExitReloadLock(false);
}

void HumanoidWeaponsController::CancelReload() {
  // The flag falls first, so a listener that cancels again, or a later signal, finds nothing to
  // do. No bullets are added.
  if (!std::exchange(_isReloading, false)) return;
  Log::Info("CancelReload", this);
  PutReloadAside();
  if (Context.Reloadable) Context.Reloadable->OnReloadCanceled();
  SetExitReloadLock(false);
  CancelReloadEvent.Raise();
}

void HumanoidWeaponsController::PrepareHandsForReload() {
  WantsLeftIK = false;
  // On a mounted weapon the right hand keeps its grip.
  if (!Context.IsStandWeapon()) WantsRightIK = false;
}

// The magazine into the weapon, the hands onto their grips.
void HumanoidWeaponsController::PutReloadAside() {
  if (WeaponMagazine* magazine = Magazine()) magazine->Detach();
  // During a weapon change the hands stay free; EndWeaponTransition restores them.
  if (!_weaponTransitionActive) RestoreWantsIK();
}

void HumanoidWeaponsController::SetExitReloadLock(bool locked) {
  _owner->Body->GetAnimator->SetBool("ExitReloadLock", locked);
}
WeaponMagazine* HumanoidWeaponsController::Magazine() const {
  return Context.Components ? Context.Components->Magazine.Get() : nullptr;
}

// --- ammunition ------------------------------------------------------------------------------------------------------

void HumanoidWeaponsController::FillAmmo() {
  // With 12 of 30 bullets the request is 18. If the reserve gives 10 and the weapon accepts 8, 2
  // go back. Without a reserve all 18 are granted.
  const int request = Context.Reloadable ? Context.Reloadable->BulletMax() - Context.Reloadable->Bullets() : 0;
  if (request < 1) return;
  const std::shared_ptr<AmmoEntry> reserve = Context.AmmoEntry;
  const int taken = reserve ? reserve->Take(request) : request;
  if (taken < 1) return;  // a launcher would have its one rocket all the same
  const int surplus = taken - Context.Reloadable->FillAmmo(taken);
  if (reserve && surplus >= 1) reserve->Add(surplus);
}

void HumanoidWeaponsController::RegisterAmmoEntry(Weapon* weapon, std::shared_ptr<AmmoEntry> ammoEntry) {
  if (!weapon) return;
  // Kept by id, so weapons that he doesn't hold have theirs too. A null entry removes the old one,
  // which lifts the limit on the weapon's reserve.
  if (ammoEntry) _ammoEntries[weapon->Id()] = ammoEntry;
  else _ammoEntries.erase(weapon->Id());
  if (auto* consumable = dynamic_cast<IWeaponConsumable*>(weapon)) consumable->SetConsumableEntry(ammoEntry);
  AmmoEntryChanged.Raise(weapon, ammoEntry.get());
}

// Null means that no reserve is counted, not that it is empty.
std::shared_ptr<AmmoEntry> HumanoidWeaponsController::GetAmmoEntry(const Weapon* weapon) const {
  auto found = weapon ? _ammoEntries.find(weapon->Id()) : _ammoEntries.end();
  return found == _ammoEntries.end() ? nullptr : found->second;
}

void HumanoidWeaponsController::Describe(Type<HumanoidWeaponsController>& type) {
  type.FrameOrder(engine::Order::Weapons);
  type.LateOrder(engine::Order::Hands);
  type.Field("_heavyWeaponPoint", &Me::_heavyWeaponPoint);
  type.Field("StartReloadEvent", &Me::StartReloadEvent);
  type.Field("EndReloadEvent", &Me::EndReloadEvent);
  type.Field("CancelReloadEvent", &Me::CancelReloadEvent);
  type.Field("ShootEvent", &Me::ShootEvent);
  type.Field("ActionCanceledEvent", &Me::ActionCanceledEvent);
  type.Field("ThrowedEvent", &Me::ThrowedEvent);
  type.Field("AfterWeaponUpdateEvent", &Me::AfterWeaponUpdateEvent);
  type.Operation("CancelReload", &Me::CancelReload);
  type.Operation("FillAmmo", &Me::FillAmmo);
  type.Operation("CancelMainAction", &Me::CancelMainAction);
  type.Operation("OnMainActionCanceled", &Me::OnMainActionCanceled);
  type.Operation("SwitchFireMode", &Me::SwitchFireMode);
}
