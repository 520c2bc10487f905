/*
 * One routine carries the lesson from start to end: it takes the controls, raises the event, deals
 * the wound, and then looks at a flag once a frame until the health listener clears it. Its normal
 * end and being switched off both lead through End, which gives the controls back.
 */
#include "menus/tutorials/AIDUsageTutorial.h"

#include "characters/damage/IDamageable.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/ui/Image.h"
#include "items/catalogue/ItemDataSO.h"
#include "items/equipment/PlayerEquipment.h"
#include "missions/level/LevelManager.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerLoadoutView.h"

namespace {

constexpr float Breath = 2;  // seconds before the wound, and after it
constexpr float Wound = 50;

void Hurt(IAlive* health) {
  DamageData damage;
  damage.Type = DamageTypes::Explosion;  // from which no cover protects
  damage.Value = Wound;
  // Health that isn't an IDamageable takes no wound; the health test after the second pause then
  // decides how the lesson goes on.
  if (auto* victim = dynamic_cast<IDamageable*>(health)) victim->OnDamage(damage);
}

}  // namespace

Routine AIDUsageTutorial::TeachIE() {
  Ref<IAlive> health = LevelManager::Current->GetPlayer<Humanoid>()->Health();
  _hasControls = true;
  PlayerControlls->Deactivate();
  co_await Seconds(Breath);
  NeedDamageEvent.Raise();
  Hurt(health.Get());
  co_await Seconds(Breath);

  // One who has healed himself meanwhile, or has no kit in his slot, would wait for ever.
  if (health && health->IsAlive() && health->Health() < health->MaxHealth() && ProvideKit()) {
    AIDPointer->Self()->SetActive(true);
    // Added only now, a full Breath after the blow, so that the wound's own change of health
    // doesn't end the wait. From here on a change in either direction does.
    health->IHealthChangedEvent.Add(this, &AIDUsageTutorial::OnHealthChanged);
    for (_waiting = true; _waiting;) co_await NextFrame();
  }
  End();
}

bool AIDUsageTutorial::ProvideKit() const {
  PlayerEquipment* equipment = PlayerControlls->LoadoutView->PlayerEquipment();
  if (!equipment) return false;
  // The count asked here is the item's, the one below is the slot's: a player who owns a kit but
  // carries something else, or nothing, in Utility1 is given none and still gets the answer by his
  // slot.
  if (equipment->GetItemCount(AIDItem->Key) <= 0) equipment->AddItemCount(AIDItem->Key, 1, true);
  return equipment->GetItemCount(EquipmentSlotTypes::Utility1) > 0;
}

void AIDUsageTutorial::End() {
  // The flag makes a second call do nothing, as when the object is switched off after the routine
  // has already finished.
  if (!std::exchange(_hasControls, false)) return;
  StopAllRoutines();
  if (AIDPointer) AIDPointer->Self()->SetActive(false);
  if (PlayerControlls && PlayerControlls->ControllsScreen) PlayerControlls->Activate();  // unless the scene ends
}

void AIDUsageTutorial::Describe(Type<AIDUsageTutorial>& type) {
  type.Field("PlayerControlls", &AIDUsageTutorial::PlayerControlls);
  type.Field("AIDPointer", &AIDUsageTutorial::AIDPointer);
  type.Field("AIDItem", &AIDUsageTutorial::AIDItem);
  type.Field("NeedDamageEvent", &AIDUsageTutorial::NeedDamageEvent);
}
