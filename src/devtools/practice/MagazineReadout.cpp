/*
 * Compares the bullets of the held weapon with the pair shown last on each frame, and touches the
 * label and the event only when either number differs.
 */
#include "devtools/practice/MagazineReadout.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "engine/ui/Text.h"

void MagazineReadout::OnFrame() {
  const IWeaponReloadable* weapon = Holder ? Holder->Context.Reloadable.Get() : nullptr;
  // _shown starts at -1, -1, so that even a first reading of 0 / 30 counts as a change.
  if (!weapon || _shown == Int2{weapon->Bullets(), weapon->BulletMax()}) return;
  _shown = {weapon->Bullets(), weapon->BulletMax()};
  Label->SetText(format("{} / {}", _shown.x, _shown.y));
  EmptyEvent.Raise(_shown.x <= 0);
}

void MagazineReadout::Describe(Type<MagazineReadout>& type) {
  type.Field("Holder", &MagazineReadout::Holder);
  type.Field("Label", &MagazineReadout::Label);
  type.Field("EmptyEvent", &MagazineReadout::EmptyEvent);
}
