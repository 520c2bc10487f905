/*
 * Replaces the enemy it made last with a new one from the selected template, arms him and sends
 * him off. Step changes only the selection; nothing appears until Spawn is called.
 */
#include "devtools/practice/TestEnemySpawner.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "items/catalogue/ItemsRepository.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponDataSO.h"

void TestEnemySpawner::Step(int by) {
  const int count = int(Templates.size());
  // Scenes can set SelectedIndex to anything, so it is first brought near the range. The remainder
  // may be negative, hence twice the count: with 3 templates, -4 and a step back give (-1 - 1 + 6)
  // % 3 = 1.
  if (count > 0) SelectedIndex = (SelectedIndex % count + by + 2 * count) % count;
}

void TestEnemySpawner::Spawn() {
  // The last enemy goes even if the index then turns out to fit no template.
  if (_reference) Object::Destroy(_reference.Get());
  if (SelectedIndex < 0 || SelectedIndex >= int(Templates.size())) return;
  _reference = Object::Instantiate(Templates[size_t(SelectedIndex)].Get(), Self()->Position(), Self()->Rotation());
  const Ref<Humanoid> enemy = _reference->GetInChildren<Humanoid>();
  if (!enemy) return;
  Ref<WeaponDataSO> rifle;
  // Without the rifle or its prefab he keeps what he has, and still walks to the target.
  if (ItemsRepository::GetFromKey("Weapon_AKM", rifle) && rifle->Prefab)
    enemy->EquipController->ForceSelectWeapon(Object::Instantiate(rifle->Prefab.Get())->Get<Weapon>());
  if (TargetPoint) enemy->Motion->MoveToPoint(TargetPoint.Get());
}

void TestEnemySpawner::Describe(Type<TestEnemySpawner>& type) {
  type.Field("SelectedIndex", &TestEnemySpawner::SelectedIndex);
  type.Field("Templates", &TestEnemySpawner::Templates);
  type.Field("TargetPoint", &TestEnemySpawner::TargetPoint);
  type.Operation("NextPrefab", &TestEnemySpawner::NextPrefab);
  type.Operation("PrevPrefab", &TestEnemySpawner::PrevPrefab);
  type.Operation("Spawn", &TestEnemySpawner::Spawn);
}
