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
  if (auto* victim = dynamic_cast<IDamageable*>(health)) victim->OnDamage(damage);
}

}  // namespace

Routine AIDUsageTutorial::TeachIE() {
  Ref<IAlive> health = LevelManager::Current->GetPlayer<Humanoid>()->Health();
  PlayerControlls->Deactivate();
  co_await Seconds(Breath);
  NeedDamageEvent.Raise();
  Hurt(health.Get());
  co_await Seconds(Breath);

  // One who has healed himself meanwhile can use no kit, and would wait for ever.
  if (health && health->Health() < health->MaxHealth()) {
    PlayerEquipment* equipment = PlayerControlls->LoadoutView->PlayerEquipment();
    if (equipment && equipment->GetItemCount(AIDItem->Key) <= 0) equipment->AddItemCount(AIDItem->Key, 1, true);
    AIDPointer->Self()->SetActive(true);
    health->IHealthChangedEvent.Add(this, &AIDUsageTutorial::OnHealthChanged);
    for (_waiting = true; _waiting;) co_await NextFrame();
  }
  AIDPointer->Self()->SetActive(false);
  PlayerControlls->Activate();
}

void AIDUsageTutorial::Describe(Type<AIDUsageTutorial>& type) {
  type.Field("PlayerControlls", &AIDUsageTutorial::PlayerControlls);
  type.Field("AIDPointer", &AIDUsageTutorial::AIDPointer);
  type.Field("AIDItem", &AIDUsageTutorial::AIDItem);
  type.Field("NeedDamageEvent", &AIDUsageTutorial::NeedDamageEvent);
}
