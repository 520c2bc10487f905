/*
 * Keeps bot grenade throws within a limit, follows each registered grenade, and warns fighters of
 * landed ones near them. PrepareGrenadeWeapons swaps a weapon's projectile for a private copy with
 * a tracker, through which thrown copies find their way to RegisterThrownGrenade. There a bot's
 * reservation gives way to an entry in _grenades. Both lists count towards the limit, and filling
 * it starts a pause in bot throws. A landing or a removal makes the fighters' warnings be worked
 * out anew. ClearGrenadeThreats has to give the weapons their own projectiles back before the
 * copies are destroyed.
 */
#include "teammatch/manager/MatchGrenades.h"

#include "characters/humanoid/HumanoidParts.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/MatchRoster.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/grenades/RigidbodyProjectile.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/grenades/Weapon_Grenade.h"

// --- how many ---
bool MatchGrenades::TryReserveBotGrenadeThrow(PVPPlayerController* actor, Weapon* weapon,
                                              GrenadeThrowAdmission& admission) {
  auto refuse = [&](GrenadeThrowAdmission reason) {
    admission = reason;
    return false;
  };
  if (!_match.EnabledAndActive() || !_match.IsInitialized()) return refuse(GrenadeThrowAdmission::ManagerUnavailable);
  if (!_match.AllowBotGrenadeThrows) return refuse(GrenadeThrowAdmission::GloballyDisabled);
  if (!actor || !actor->Bot || !actor->IsOperational()) return refuse(GrenadeThrowAdmission::InvalidActor);
  if (!weapon) return refuse(GrenadeThrowAdmission::MissingWeapon);
  // Stale reservations go first: a bot that fell, or whose weapon is gone, would otherwise hold
  // its place without ever throwing.
  std::erase_if(_grenadeThrowReservations, [](const GrenadeThrowReservation& reservation) {
    return !reservation.Character || !reservation.Weapon || !reservation.Character->IsOperational();
  });
  for (const GrenadeThrowReservation& reservation : _grenadeThrowReservations)
    if (reservation.Character == actor) return refuse(GrenadeThrowAdmission::AlreadyReserved);
  // The purge above may have freed a place. The refresh lowers _grenadeCapacityReached then, so
  // that the next filling counts as a new one and starts its own pause.
  RefreshGrenadeCapacity();
  if (_match.MaximumSimultaneousGrenades <= 0) return refuse(GrenadeThrowAdmission::ZeroCapacity);
  // The pause holds even when places are free again. With a limit of 3 and a cooldown of 5, the
  // third place taken at 100 keeps bots from throwing until 105, though all three may have
  // exploded by 102.
  if (Clock::Game() < _grenadeThrowsBlockedUntil) return refuse(GrenadeThrowAdmission::Cooldown);
  if (ActiveGrenadeCount() + PendingGrenadeThrowCount() >= _match.MaximumSimultaneousGrenades)
    return refuse(GrenadeThrowAdmission::CapacityFull);
  // If this takes the last place, the refresh starts the pause at once. This bot still gets its
  // throw, since it is already past the cooldown check.
  _grenadeThrowReservations.push_back({actor, weapon});
  RefreshGrenadeCapacity();
  admission = GrenadeThrowAdmission::Allowed;
  return true;
}

// Does no harm for an actor without a reservation. The place is free again, but a pause that it
// helped to start runs on.
void MatchGrenades::ReleaseBotGrenadeThrow(const PVPPlayerController* actor) {
  std::erase_if(_grenadeThrowReservations, [&](const auto& reservation) { return reservation.Character == actor; });
  RefreshGrenadeCapacity();
}

// The pause begins when the last place is taken, and isn't cut short by an explosion.
void MatchGrenades::RefreshGrenadeCapacity() {
  // Registered grenades aren't refused for lack of room, so the sum may exceed the limit: hence >=
  // and not ==. A limit of 0 never counts as reached, and so starts no pause.
  const bool reached = _match.MaximumSimultaneousGrenades > 0 &&
                       ActiveGrenadeCount() + PendingGrenadeThrowCount() >= _match.MaximumSimultaneousGrenades;
  // Only the step from not full to full sets the time; staying full doesn't push it further.
  // std::max keeps an earlier pause that ends later, as when the cooldown setting has been lowered
  // since.
  if (reached && !_grenadeCapacityReached)
    _grenadeThrowsBlockedUntil =
        std::max(_grenadeThrowsBlockedUntil, Clock::Game() + std::max(_match.GrenadeLimitCooldown, 0.f));
  _grenadeCapacityReached = reached;
}

float MatchGrenades::GrenadeThrowCooldownRemaining() const {
  return float(std::max(_grenadeThrowsBlockedUntil - Clock::Game(), 0.));
}

// --- trackers: each grenade weapon throws copies of a template of its own, which bears one ---
void MatchGrenades::PrepareGrenadeWeapons(PVPPlayerController* actor) {
  if (!_match.EnabledAndActive() || !actor || !actor->Controlled || !actor->Controlled->Inventory) return;
  const Inventory& inventory = *actor->Controlled->Inventory;
  // A weapon that has left this actor's inventory gets its own projectile back. Bindings of other
  // fighters stay untouched.
  std::erase_if(_grenadeWeapons, [&](GrenadeWeaponTemplate& binding) {
    if (binding.Character != actor || (binding.Weapon && inventory.ContainsInInventory(binding.Weapon.Get()) >= 0))
      return false;
    RestoreGrenadeTemplate(binding);
    return true;
  });
  for (const Inventory::SlotData& slot : inventory.Slots) {
    auto* weapon = dynamic_cast<Weapon*>(slot.Item.Get());
    auto* bots = dynamic_cast<Weapon_BotGrenade*>(weapon);
    auto* players = dynamic_cast<Weapon_Grenade*>(weapon);
    // A weapon already bound must be passed over: its Projectile is the private copy by now, and
    // binding it again would record that copy as the original. This also makes repeated calls
    // harmless.
    if ((!bots && !players) || weapon->Self()->IsTemplate() ||
        std::any_of(_grenadeWeapons.begin(), _grenadeWeapons.end(),
                    [&](const GrenadeWeaponTemplate& binding) { return binding.Weapon == weapon; }))
      continue;
    Component* original = bots ? static_cast<Component*>(bots->Projectile.Get()) : players->Projectile.Get();
    if (!original) continue;
    if (players) players->DamageMultiplier = _match.Roster->HealthGrowth();
    // One parent for all the copies, made on first need and set inactive before anything is put
    // under it, since they serve only as templates.
    if (!_grenadeTemplateRoot) {
      _grenadeTemplateRoot = Object::Create("PVP Grenade Templates");
      _grenadeTemplateRoot->SetActive(false);
      _grenadeTemplateRoot->SetParent(_match.Self(), false);
    }
    Object* copy = Object::Instantiate(original->Self(), _grenadeTemplateRoot.Get());
    PVPGrenadeTracker* tracker = copy->Get<PVPGrenadeTracker>();
    if (!tracker) tracker = copy->Add<PVPGrenadeTracker>();
    // These are set on the template, ahead of any throw. RegisterThrownGrenade finds the
    // reservation by SourceWeapon.
    tracker->OwnerManager = &_match;
    tracker->SourceWeapon = weapon;
    tracker->SourceCharacter = actor;
    Component* projectile = nullptr;
    if (bots) projectile = (bots->Projectile = copy->Get<RigidbodyProjectile>()).Get();
    else projectile = (players->Projectile = copy->Get<GrenadeProjectile>()).Get();
    _grenadeWeapons.push_back({weapon, actor, original, projectile});
  }
}

// Bindings whose fighter no longer exists are released too, whoever is asked for.
void MatchGrenades::ReleaseGrenadeWeapons(const PVPPlayerController* actor) {
  std::erase_if(_grenadeWeapons, [&](GrenadeWeaponTemplate& binding) {
    if (binding.Character && binding.Character != actor) return false;
    RestoreGrenadeTemplate(binding);
    return true;
  });
}

// The original goes back only while the weapon still points at our copy; a projectile set by
// someone else since is left alone. The copy is destroyed in either case, and removing the binding
// from the list is up to the caller.
void MatchGrenades::RestoreGrenadeTemplate(GrenadeWeaponTemplate& binding) {
  if (auto* bots = dynamic_cast<Weapon_BotGrenade*>(binding.Weapon.Get());
      bots && Ref<Component>(bots->Projectile) == binding.Template)
    bots->Projectile = dynamic_cast<RigidbodyProjectile*>(binding.Original.Get());
  if (auto* players = dynamic_cast<Weapon_Grenade*>(binding.Weapon.Get());
      players && Ref<Component>(players->Projectile) == binding.Template)
    players->Projectile = dynamic_cast<GrenadeProjectile*>(binding.Original.Get());
  if (binding.Template) Object::Destroy(binding.Template->Self());
}

void MatchGrenades::RegisterThrownGrenade(PVPGrenadeTracker* grenade) {
  if (_clearingGrenades || !_match.EnabledAndActive() || !grenade ||
      std::find(_grenades.begin(), _grenades.end(), grenade) != _grenades.end())
    return;
  // The reservation becomes a grenade. The refresh waits until both lists have changed, so the sum
  // stays the same and a full match doesn't look free for a moment, which would start a second
  // pause.
  std::erase_if(_grenadeThrowReservations,
                [&](const auto& reservation) { return reservation.Weapon == grenade->SourceWeapon; });
  _grenades.push_back(grenade);
  RefreshGrenadeCapacity();
}

// A second call for the same grenade finds nothing to erase and stops. Otherwise everybody is
// evaluated again, so that no warning stays on the grenade that has gone.
void MatchGrenades::UnregisterThrownGrenade(PVPGrenadeTracker* grenade) {
  if (_clearingGrenades || !std::erase(_grenades, grenade)) return;
  RefreshGrenadeCapacity();
  NotifyGrenadeLanded(nullptr);
}

// --- whom they threaten ---
void MatchGrenades::UpdateGrenadeThreats() {
  const double now = Clock::Game();
  if (!_match.IsInitialized() || now < _nextGrenadeLandingCheck) return;
  _nextGrenadeLandingCheck = now + std::max(_match.GrenadeLandingCheckInterval, 0.02f);
  for (size_t i = 0; i < _grenades.size(); ++i)  // one that lands may change the list
    if (PVPGrenadeTracker* grenade = _grenades[i].Get(); grenade && grenade->IsActive() && !grenade->HasLanded())
      grenade->SampleLanding(std::max(_match.GrenadeSettleDuration, 0.1f));
}

// Which grenade landed doesn't matter: each fighter is measured against the whole list, so a null
// is fine here.
void MatchGrenades::NotifyGrenadeLanded(PVPGrenadeTracker*) {
  const PVPmanager::FighterList fighters = _match.Fighters();
  for (const Ref<PVPPlayerController>& fighter : *fighters) EvaluateGrenadesForCharacter(fighter.Get());
}

void MatchGrenades::EvaluateGrenadesForCharacter(PVPPlayerController* actor) {
  if (_match.State() == LevelManager::States::End || !actor || !actor->IsOperational()) return;
  PVPGrenadeTracker* threat = nullptr;
  // Distances are compared squared, and best shrinks to the nearest threat so far. A radius of 6
  // starts at 36; a grenade 5 away lowers it to 25, and one 5.5 away (30.25) is then passed over.
  // The -1 for a radius of 0 or less lets none through.
  float best = _match.GrenadeDangerRadius > 0 ? _match.GrenadeDangerRadius * _match.GrenadeDangerRadius : -1;
  const Vec3 place = actor->TacticalPosition();
  for (const Ref<PVPGrenadeTracker>& grenade : _grenades) {
    if (!grenade || !grenade->IsActive() || !grenade->HasLanded()) continue;
    const float distance = (grenade->DangerPosition() - place).SqrLength();
    if (distance > best || !grenade->ShouldReact(actor)) continue;
    best = distance;
    threat = grenade.Get();
  }
  // Set even when nothing was found: the null takes back an earlier warning.
  actor->Grenades->SetGrenadeWarning(threat);
}

bool MatchGrenades::NeedsGrenadeCover(const PVPPlayerController* actor) const {
  return _match.EnabledAndActive() && actor && actor->Grenades->HasGrenadeWarning() && actor->IsOperational();
}

// A fighter already escaping stays out of combat even after its warning has been withdrawn.
bool MatchGrenades::IsGrenadeCombatSuppressed(const PVPPlayerController* actor) const {
  return actor && (actor->IsEscapingGrenade || NeedsGrenadeCover(actor));
}

// Stricter than the warnings: grenades still in flight count too, ShouldReact isn't asked, and the
// larger of the two radii applies.
bool MatchGrenades::IsPositionSafeFromGrenades(Vec3 position) const {
  const float radius = std::max(_match.GrenadeDangerRadius, _match.GrenadeDeadZoneRadius);
  return std::none_of(_grenades.begin(), _grenades.end(), [&](const Ref<PVPGrenadeTracker>& grenade) {
    return grenade && grenade->IsActive() && (grenade->DangerPosition() - position).SqrLength() <= radius * radius;
  });
}

void MatchGrenades::ClearGrenadeThreats() {
  // While this is set, trackers that report during the teardown are ignored, so they can't change
  // the lists or set off new evaluations.
  _clearingGrenades = true;
  for (GrenadeWeaponTemplate& binding : _grenadeWeapons) RestoreGrenadeTemplate(binding);
  _grenadeWeapons.clear();
  _grenades.clear();
  _grenadeThrowReservations.clear();
  _grenadeThrowsBlockedUntil = _nextGrenadeLandingCheck = 0;
  _grenadeCapacityReached = false;
  if (_grenadeTemplateRoot) Object::Destroy(_grenadeTemplateRoot.Get());
  _grenadeTemplateRoot = nullptr;
  _clearingGrenades = false;
}
