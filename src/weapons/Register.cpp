#include "Game.h"
#include "weapons/AmmoDataSO.h"
#include "weapons/BulletTracer.h"
#include "weapons/MaterialImpactManager.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponDataSO.h"

void RegisterWeapons() {
  Types::Add<WeaponDataSO, AmmoDataSO>();
  Types::Add<InventorySystem::Item, Weapon>();
  Types::Add<BulletTracer, BulletTracerShort, MaterialImpact, MaterialImpactCollectionSO, MaterialImpactManager>();
}
