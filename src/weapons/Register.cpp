#include "Game.h"
#include "weapons/AmmoDataSO.h"
#include "weapons/BulletTracer.h"
#include "weapons/MaterialImpactManager.h"
#include "weapons/MovingParts.h"
#include "weapons/WeaponComponents.h"
#include "weapons/WeaponDataSO.h"
#include "weapons/WeaponMagazine.h"
#include "weapons/WeaponStand.h"
#include "weapons/WeaponVisuals.h"
#include "weapons/Weapon_Rifle.h"

void RegisterWeapons() {
  Types::Add<WeaponDataSO, AmmoDataSO>();
  Types::Add<Weapon, Weapon_Rifle, WeaponStand>();
  Types::Add<WeaponComponents, WeaponPhysics, WeaponVisuals, WeaponMagazine, WeaponShadowController, BarrelRotator, ShotgunPump>();
  Types::Add<BulletTracer, BulletTracerShort, MaterialImpact, MaterialImpactCollectionSO, MaterialImpactManager>();
}
