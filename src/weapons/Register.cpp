#include "Game.h"
#include "weapons/AmmoDataSO.h"
#include "weapons/BulletTracer.h"
#include "weapons/WeaponDataSO.h"

void RegisterWeapons() {
  Types::Add<WeaponDataSO, AmmoDataSO, BulletTracer>();
}
