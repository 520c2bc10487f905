/*
 * Draws the ammunition of the weapon in an inventory slot: loaded and spare rounds for guns, one
 * sum for grenades. UpdateData finds the weapon and its ammo entry, then Redraw passes the numbers
 * to the DrawCount of that kind of slot; a change in the entry calls Redraw directly, without the
 * owner. Grenade slots also swap their visual for a cancel button while a throw is aimed.
 */
#include "player/controls/PlayerWeaponSlotView.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerLoadoutView.h"
#include "weapons/base/WeaponDataSO.h"

void PlayerAmmoSlotView::OnBind() {
  _weaponsController = Owner()->Player()->Controlled->WeaponController;
  _weaponsController->AmmoEntryChanged.Add(this, &PlayerAmmoSlotView::OnAmmoEntryChanged);
}

void PlayerAmmoSlotView::UpdateData() {
  auto* weapon = Owner() ? dynamic_cast<Weapon*>(Owner()->GetItemInSlot(SlotIndex())) : nullptr;
  if (!weapon) return ClearData();
  // The same weapon is only redrawn; a new entry for it arrives through OnAmmoEntryChanged.
  if (_weapon != weapon) {
    _weapon = weapon;
    _reloadable = dynamic_cast<IWeaponReloadable*>(weapon);
    BindAmmoEntry(_weaponsController->GetAmmoEntry(weapon));
  }
  Redraw();
}

void PlayerAmmoSlotView::ClearData() {
  _weapon = nullptr;
  _reloadable = nullptr;
  BindAmmoEntry(nullptr);
  ClearCount();
  HideContent();
}

void PlayerAmmoSlotView::BindAmmoEntry(std::shared_ptr<AmmoEntry> entry) {
  // Let go of the old entry first, or its changes would go on redrawing this view. With null it
  // only lets go.
  if (_ammoEntry) _ammoEntry->Changed.Remove(this, &PlayerAmmoSlotView::Redraw);
  _ammoEntry = std::move(entry);
  if (_ammoEntry) _ammoEntry->Changed.Add(this, &PlayerAmmoSlotView::Redraw);
}

void PlayerAmmoSlotView::OnAmmoEntryChanged(Weapon* weapon, AmmoEntry*) {
  if (_weapon != weapon) return;
  BindAmmoEntry(_weaponsController->GetAmmoEntry(weapon));
  Redraw();
}

void PlayerAmmoSlotView::Redraw() {
  if (!_weapon) return ClearData();
  DrawCount(_reloadable ? _reloadable->Bullets() : 0, _reloadable ? _reloadable->BulletMax() : 0, _ammoEntry.get());
  ShowContent(_weapon->WeaponData ? _weapon->WeaponData->Icon.Get() : nullptr);
}

// --- guns ------------------------------------------------------------------------------------------------------------

void PlayerWeaponSlotView::DrawCount(int bullets, int magazine, const AmmoEntry* reserve) {
  // -1 leaves the reserve out, for a gun without an entry or with endless rounds.
  FormatAmmoCounter(bullets, magazine, reserve && !reserve->Infinity() ? reserve->Reserve() : -1, Bullets->Value);
  Bullets->SetAlpha(IsSelected() ? 1 : DeselectedCounterAlpha);
  // A weapon without a magazine has 0 here, which the middle test keeps out of the division.
  Show(ReloadNotification, IsSelected() && magazine > 0 && float(bullets) / float(magazine) < LowMagazine);
}

void PlayerWeaponSlotView::ClearCount() {
  Bullets->SetText("");
  Show(ReloadNotification, false);
}

// Pads the rounds to the width of the magazine with dim zeros: 7 of 30 gives a dim 0 and a bright
// 7, and 0 of 30 two dim zeros. A reserve of 90 adds /90, one of 0 a slash and a dim 0, and -1
// nothing. With a magazine of one digit, 0 needs no padding and stays bright.
void PlayerWeaponSlotView::FormatAmmoCounter(int bullets, int magazine, int reserve, std::string& text) const {
  auto dim = [&] { text.append("<alpha=#").append(CounterZeroColorHEX).append(">"); };
  constexpr std::string_view Bright = "<alpha=#FF>";
  text.clear();
  text.reserve(96);

  std::string digits = std::to_string(std::max(bullets, 0));  // too short to allocate
  size_t width = std::to_string(std::max(magazine, 1)).size();
  if (digits.size() >= width) {
    text += digits;
  } else {
    dim();
    text.append(width - digits.size(), '0');
    if (bullets > 0) text.append(Bright).append(digits);
    else text.append(digits).append(Bright);
  }

  text += "<size=36>";
  if (reserve >= 0) text += '/';
  if (reserve > 0) text += std::to_string(reserve);
  if (reserve == 0) {
    dim();
    text.append("0").append(Bright);
  }
  text += "</size>";
}

void PlayerWeaponSlotView::Describe(Type<PlayerWeaponSlotView>& type) {
  type.Base<PlayerAmmoSlotView>();
  type.Field("Bullets", &PlayerWeaponSlotView::Bullets);
  type.Field("ReloadNotification", &PlayerWeaponSlotView::ReloadNotification);
  type.Field("CounterZeroColorHEX", &PlayerWeaponSlotView::CounterZeroColorHEX);
  type.Field("DeselectedCounterAlpha", &PlayerWeaponSlotView::DeselectedCounterAlpha);
}

// --- grenades --------------------------------------------------------------------------------------------------------

void PlayerGrenadeSlotView::OnBind() {
  PlayerAmmoSlotView::OnBind();
  CancelThrowButton->Click.Add(Owner(), &PlayerLoadoutView::CancelThrowClick);
}

// Loaded and spare grenades are one number: 1 loaded and 3 in reserve show 4. Without an entry
// only the loaded count is shown.
void PlayerGrenadeSlotView::DrawCount(int bullets, int, const AmmoEntry* reserve) {
  if (reserve && reserve->Infinity()) CountView->SetText("∞");
  else CountView->SetNumber(int64_t(bullets) + (reserve ? reserve->Reserve() : 0));
}

void PlayerGrenadeSlotView::ClearCount() { CountView->SetText(""); }

void PlayerGrenadeSlotView::SetThrowAiming(bool isAiming) {
  _isAiming = isAiming;
  Show(Visual, _filled && !isAiming);
  CancelThrowButton->Self()->SetActive(isAiming);
}

void PlayerGrenadeSlotView::VisualShow() {
  _filled = true;
  // The owner may redraw the slot during aiming, so what is filled is kept apart from what is
  // seen, and SetThrowAiming(false) can bring the visual back.
  Show(Visual, !_isAiming);
}

void PlayerGrenadeSlotView::VisualHide() {
  _filled = false;
  Show(Visual, false);
}

bool PlayerGrenadeSlotView::IsPointerOverCancelThrowArea(Vec2 screenPoint) const {
  return CancelThrowButton && CancelThrowButton->Self()->Active() &&
         CancelThrowButton->Area()->ContainsScreenPoint(screenPoint);
}

void PlayerGrenadeSlotView::Describe(Type<PlayerGrenadeSlotView>& type) {
  type.Base<PlayerAmmoSlotView>();
  type.Field("CountView", &PlayerGrenadeSlotView::CountView);
  type.Field("CancelThrowButton", &PlayerGrenadeSlotView::CancelThrowButton);
}
