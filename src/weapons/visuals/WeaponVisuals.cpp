/*
 * Answers a weapon's events with particles and sounds, hangs a charm on it and switches its
 * shadow. WeaponVisuals subscribes in OnStart: shots for every weapon, reload steps only for one
 * that can reload. WeaponShadowController subscribes in OnCreate and then sets the shadow for a
 * weapon that already hangs in its place.
 */
#include "weapons/visuals/WeaponVisuals.h"

#include "engine/audio/AudioSource.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "items/carried/Charm.h"
#include "items/carried/Inventory.h"
#include "items/catalogue/ItemsRepository.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

// --- WeaponVisuals ---
void WeaponVisuals::OnCreate() {
  if (CharmPoint0) CharmPoint0->Self()->SetActive(false);
}

void WeaponVisuals::OnStart() {
  if (!OwnerWeapon) return;
  OwnerWeapon->ShootEvent.Add(this, &WeaponVisuals::OnShoot);
  // The reload events belong to an interface that not every weapon has; without it only shots are
  // seen and heard.
  auto* reloadable = dynamic_cast<IWeaponReloadable*>(OwnerWeapon.Get());
  if (!reloadable) return;
  // The clip is looked up when the event comes, so one assigned later is the one heard.
  reloadable->StartReloadEvent.Add(this, [this] { Sound(ReloadStartSound); });
  reloadable->DumpReloadEvent.Add(this, [this] { Sound(ReloadDumpSound); });
  reloadable->PutReloadEvent.Add(this, [this] { Sound(ReloadPutSound); });
  reloadable->ShutterReloadEvent.Add(this, [this] { Sound(ReloadShutterSound); });
  reloadable->EndReloadEvent.Add(this, [this] { Sound(ReloadEndSound); });
}

void WeaponVisuals::OnShoot() {
  for (Ref<engine::ParticleEffect> effect : Particles)
    if (effect) effect->Play();
  // With no clips there is no index to draw, hence the check.
  if (!ShootSounds.empty()) Sound(ShootSounds[size_t(Random::Range(0, int(ShootSounds.size())))]);
}

void WeaponVisuals::Sound(Ref<AudioClip> clip) {
  // Every sound here passes through this test, so a missing clip or source just means silence.
  if (clip && ShootSource) ShootSource->PlayOneShot(clip);
}

void WeaponVisuals::SetCharm(std::string_view key) {
  if (!CharmPoint0) return;
  // The old charm goes before the key is looked up, so a key that yields no prefab leaves the
  // point empty.
  CharmPoint0->RemoveCharm();
  Ref<ItemDataSO> item;
  // The order matters: item is read only after the lookup has succeeded.
  if (!key.empty() && ItemsRepository::GetFromKey(key, item) && item->Prefab)
    CharmPoint0->AttachCharm(Object::Instantiate(item->Prefab.Get()));
}

void WeaponVisuals::Describe(Type<WeaponVisuals>& type) {
  type.Field("OwnerWeapon", &WeaponVisuals::OwnerWeapon);
  type.Field("Pointer", &WeaponVisuals::Pointer);
  type.Field("OcclusionFader", &WeaponVisuals::OcclusionFader);
  type.Field("CharmPoint0", &WeaponVisuals::CharmPoint0);
  type.Field("ShootSource", &WeaponVisuals::ShootSource);
  type.Field("Particles", &WeaponVisuals::Particles);
  type.Field("ShootSounds", &WeaponVisuals::ShootSounds);
  type.Field("ReloadStartSound", &WeaponVisuals::ReloadStartSound);
  type.Field("ReloadDumpSound", &WeaponVisuals::ReloadDumpSound);
  type.Field("ReloadPutSound", &WeaponVisuals::ReloadPutSound);
  type.Field("ReloadShutterSound", &WeaponVisuals::ReloadShutterSound);
  type.Field("ReloadEndSound", &WeaponVisuals::ReloadEndSound);
  type.Operation("OnShoot", &WeaponVisuals::OnShoot);
  type.Operation("SetCharm", &WeaponVisuals::SetCharm);
}

// --- WeaponShadowController ---
void WeaponShadowController::OnCreate() {
  if (!Owner) return;
  // Grip and detaching switch the shadow on, letting go and attaching switch it off. The check
  // below also compares the parent, since a weapon can belong to a slot without hanging at its
  // AttachPoint, and then it keeps its shadow.
  Owner->GripEvent.Add(this, &ShadowcaserSwitcher::Enable);
  Owner->UnGripEvent.Add(this, &ShadowcaserSwitcher::Disable);
  Owner->AttachedEvent.Add(this, &ShadowcaserSwitcher::Disable);
  Owner->DeattachedEvent.Add(this, &ShadowcaserSwitcher::Enable);
  // Its carrier comes to life before it does, and may have hung it up already.
  if (const auto* inventory = Owner->Self()->GetInParents<Inventory>(true))
    if (int slot = inventory->ContainsInInventory(Owner.Get());
        slot >= 0 && Owner->Self()->Parent() == inventory->Slots[size_t(slot)].AttachPoint.Get())
      Disable();
}

void WeaponShadowController::Describe(Type<WeaponShadowController>& type) {
  type.Base<ShadowcaserSwitcher>();
  type.Field("Owner", &WeaponShadowController::Owner);
}
