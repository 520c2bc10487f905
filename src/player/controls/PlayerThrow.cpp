#include "player/controls/PlayerThrow.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/render/cameras/Camera.h"
#include "player/cameras/Picture.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerLoadoutView.h"
#include "weapons/grenades/Weapon_Grenade.h"

namespace {

constexpr float LateAim = 0.3f;  // seconds, once he holds a grenade, after which an earlier press throws it
constexpr float AtHisFeet = 2;   // metres

}  // namespace

void PlayerThrow::Init(PlayerHumanoid* player, PlayerLoadoutView* slots) {
  _player = player;
  _slots = slots;
}

// What he will only take at the end of his way, or once he may change weapons, leaves him the use of the one that he
// holds.
bool PlayerThrow::Fetches() const {
  const Humanoid& soldier = *_player->Controlled;
  const HumanoidEquipController& equip = *soldier.EquipController;
  if (!equip.SwapAction() && !soldier.WeaponController->Context.IsThrowingAction()) return false;
  if (equip.AwaitedSlot() >= 0) return dynamic_cast<IWeaponThrow*>(_slots->GetItemInSlot(equip.AwaitedSlot()));
  return equip.NextWeapon() != equip.SelectedWeapon() && dynamic_cast<IWeaponThrow*>(equip.NextWeapon());
}

// He takes something else as soon as he can. Where he may not, the throw is still his.
bool PlayerThrow::PutsAway() const {
  const HumanoidEquipController& equip = *_player->Controlled->EquipController;
  const InventorySystem::Item* held = equip.SelectedWeapon();
  const InventorySystem::Item* next = equip.SwapAction() ? equip.NextWeapon() : held;
  const bool waits = equip.AwaitedSlot() >= 0 && equip.CanSwapWeapon;
  const InventorySystem::Item* last = waits ? _slots->GetItemInSlot(equip.AwaitedSlot()) : next;
  auto isThrown = [](const InventorySystem::Item* item) { return dynamic_cast<const IWeaponThrow*>(item) != nullptr; };
  return (isThrown(held) || isThrown(next)) && !isThrown(last);
}

bool PlayerThrow::IsAimed() const {
  const WeaponContext& held = _player->Controlled->WeaponController->Context;
  return held.IsThrowType() && !held.HasThrown() && !PutsAway();
}

bool PlayerThrow::CanYet() const {
  const Humanoid& soldier = *_player->Controlled;
  return !Fetches() && !(soldier.EquipController->SwapAction() && soldier.WeaponController->Context.IsThrowType());
}

// It flies on past the crosshair when nothing stops it there. From his hand, which isn't below the camera, it would
// come down the farther to the side the higher the finger leads it. So he throws past it on the other side, unless
// something stands in that way.
Vec3 PlayerThrow::FindAside(Vec3 aim) const {
  auto* grenade = dynamic_cast<Weapon_Grenade*>(_player->Controlled->WeaponController->Context.Weapon.Get());
  if (!grenade) return {};
  const Vec3 hand = grenade->ShootPoint()->Position();
  const Vec3 right = Cross(Vec3::Up, aim - Picture::Camera().Self()->Position()).Normalized();
  auto landsAside = [&](Vec3 end) { return Dot(end - aim, right); };
  const Vec3 end = grenade->FindThrowEnd(hand, aim);
  const float flies = Distance(end.Flat(), hand.Flat()), share = Distance(aim.Flat(), hand.Flat()) / flies;
  if (flies < AtHisFeet) return {};
  const Vec3 aside = right * (-landsAside(end) * std::min(share, 1.f));
  const Vec3 better = grenade->FindThrowEnd(hand, aim + aside);
  return std::abs(landsAside(better)) < std::abs(landsAside(end)) ? aside : Vec3{};
}

// --- a press ---------------------------------------------------------------------------------------------------------

void PlayerThrow::Press() { _isMeant = !CanYet(); }

bool PlayerThrow::Lift() {
  if (!_isMeant || CanYet()) return false;
  _throwsIn = LateAim;
  return true;
}

bool PlayerThrow::IsPrevented() const {
  const Humanoid& soldier = *_player->Controlled;
  const bool holds = soldier.WeaponController->Context.IsThrowType();
  return !soldier.IsAlive() || soldier.WaitGoToAction() || !soldier.CombatController->IsCombatReady() ||
         !(holds || Fetches());
}

bool PlayerThrow::IsDue() { return CanYet() && (_throwsIn -= Clock::GameStep()) <= 0; }
