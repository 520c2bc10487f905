/*
 * Hands the weapon classes to the type registry in one call: item and ammunition data, the
 * weapons, their projectiles, their visuals and the effects of a hit. RegisterWeapons passes the
 * classes as template arguments, so the headers above must declare each of them, directly or
 * through another header.
 */
#include "Game.h"
#include "weapons/base/AmmoDataSO.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/base/WeaponPickupPoint.h"
#include "weapons/flames/Weapon_Firegun.h"
#include "weapons/flames/Weapon_Flamethrower.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/grenades/GrenadeTrajectoryPreview.h"
#include "weapons/grenades/RigidbodyProjectile.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/grenades/Weapon_Grenade.h"
#include "weapons/guns/WeaponHelicopterRifle.h"
#include "weapons/guns/WeaponStand.h"
#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/guns/Weapon_Shotgun.h"
#include "weapons/guns/Weapon_Sniper.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/impacts/MaterialImpactManager.h"
#include "weapons/impacts/SurfaceEffects.h"
#include "weapons/launchers/DroneProjectile.h"
#include "weapons/launchers/ExplodingCollisionRocket.h"
#include "weapons/launchers/Weapon_DroneLauncher.h"
#include "weapons/launchers/Weapon_RPG.h"
#include "weapons/supplies/Weapon_AIM.h"
#include "weapons/visuals/MovingParts.h"
#include "weapons/visuals/WeaponComponents.h"
#include "weapons/visuals/WeaponMagazine.h"
#include "weapons/visuals/WeaponModel.h"
#include "weapons/visuals/WeaponScopeView.h"
#include "weapons/visuals/WeaponVisuals.h"

// The ability interfaces of WeaponAbilities.h, such as IWeaponReloadable, are not in these lists.
// A weapon names them in its own Describe, through helpers such as DescribeReloadable.
void RegisterWeapons() {
  Types::Add<WeaponDataSO, AmmoDataSO>();
  // Weapon is abstract, since its trigger and grip hooks are pure virtual. An object is therefore
  // always of a derived kind, never a plain Weapon.
  Types::Add<Weapon, Weapon_Rifle, WeaponStand>();
  Types::Add<WeaponHelicopterRifle>();
  Types::Add<Weapon_ShotgunBase, Weapon_Shotgun, Weapon_DP12, WeaponRotaryStand, WeaponStandRecoil>();
  Types::Add<Weapon_Grenade, GrenadeTrajectoryPreview, GrenadeProjectile, GrenadeProjectileView>();
  Types::Add<Weapon_BotGrenade, RigidbodyProjectile, GrenadeFuse>();
  Types::Add<MeshAlphaFader, TextureMover, ShadowcaserSwitcher>();
  Types::Add<WeaponComponents, WeaponPhysics, WeaponVisuals, WeaponMagazine, WeaponShadowController, BarrelRotator,
             ShotgunPump>();
  Types::Add<WeaponModel>();
  Types::Add<Weapon_Flamethrower, Weapon_Firegun, Weapon_AIM>();
  // MaterialImpact is a pooled object, so its elapsed time starts again from 0 in OnEnable and not
  // in a constructor.
  Types::Add<BulletTracer, BulletTracerShort, MaterialImpact, MaterialImpactCollectionSO, MaterialImpactManager>();
  Types::Add<Weapon_RPG>();
  Types::Add<ExplodingCollisionRocket, RocketTrail>();
  Types::Add<Weapon_Sniper, WeaponScopeView, WeaponPickupPoint>();
  Types::Add<Weapon_DroneLauncher, DroneProjectile>();
}
