/*
 * Turns what the fighters' health tells into kill log entries, statistics, eliminated teams and
 * the player's return. Damage marks the last victim, a death makes an entry, and the weapon's hit
 * or the grenade's tracker then fills in the killer. All these steps share one entry, which
 * Publish sends out afterwards, before it deals with returns and eliminations. Listen must come
 * before any of this and Clear ends it. Fighters, teams and the state of the match are asked of
 * _match, while bindings, deaths and statistics are kept here.
 */
#include "teammatch/manager/MatchDeaths.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "core/events/GameEvents.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/MatchRoster.h"
#include "teammatch/manager/MatchSpawns.h"
#include "teammatch/manager/PVPGrenadeTracker.h"

// --- a frame ---
void MatchDeaths::Listen() {
  GameEvents::WeaponHitWithDamage.Add(this, &MatchDeaths::OnWeaponHitWithDamage);
  GameEvents::WeaponHit.Add(this, &MatchDeaths::OnWeaponHit);
  GameEvents::Explosion.Add(this, &MatchDeaths::OnExplosion);
  // Binds those who registered earlier; later ones are bound when RegisterCharacter calls this
  // again.
  RefreshDeathTracking();
}

void MatchDeaths::BeginMatch() {
  // Only the eliminations start afresh. Statistics, the kill log and the bindings stay as they
  // are.
  _teamDeathCheckPending = false;
  _confirmedTeamDeaths.Clear();
  _eliminatedTeams.clear();
}

void MatchDeaths::Publish() {
  PublishDeaths();
  // A victim matters only within the frame of the shot, so none is carried over to the next.
  _lastDamagedCharacter = nullptr;
  // This has to come before the eliminations: a player whose return is planned keeps the team in
  // the match, and without the plan the team could be declared out in the frame of the death.
  SchedulePlayerRespawn();
  if (_match.State() != LevelManager::States::End) PublishTeamEliminations();
  // Last, so that a delay of 0 brings the player back in the same call that planned the return.
  PlayerRespawn();
}

void MatchDeaths::Clear() {
  GameEvents::WeaponHitWithDamage.Remove(this, &MatchDeaths::OnWeaponHitWithDamage);
  GameEvents::WeaponHit.Remove(this, &MatchDeaths::OnWeaponHit);
  GameEvents::Explosion.Remove(this, &MatchDeaths::OnExplosion);
  // The bindings hold what the events need to remove the listeners, so they are undone before the
  // list is emptied.
  for (DeathBinding& binding : _deathBindings) UnbindDeath(binding);
  _deathBindings.clear();
  _pendingDeaths.clear();
  _pendingGrenadeDeaths.clear();
  _lastDamagedCharacter = nullptr;
  // In a running match this can leave a team check pending, which BeginMatch takes back.
  ClearPlayerRespawn();
}

// --- listening to everybody's health ---
void MatchDeaths::RefreshDeathTracking() {
  auto isRegistered = [this](Ref<PVPPlayerController> fighter) {
    return fighter &&
           std::find(_match.Fighters()->begin(), _match.Fighters()->end(), fighter) != _match.Fighters()->end();
  };
  // The first pass drops bindings whose fighter has left or has another health by now, and forgets
  // the deaths of those who live again. The second binds whoever has none.
  std::erase_if(_deathBindings, [&](DeathBinding& binding) {
    const PVPPlayerController* fighter = binding.Character.Get();
    const IAlive* health = fighter && fighter->Controlled ? fighter->Controlled->Health() : nullptr;
    // Both references are turned into IAlive pointers because `health` is one, and only pointers
    // of the same base can be compared for being the same object.
    const bool holds = health && isRegistered(binding.Character) &&
                       (health == static_cast<IAlive*>(binding.BotHealth.Get()) ||
                        health == static_cast<IAlive*>(binding.PlayerHealth.Get()));
    if (!holds) UnbindDeath(binding);
    else if (binding.Death && fighter->IsAlive()) binding.Death = nullptr;
    return !holds;
  });

  // RegisterCharacter and UnregisterCharacter put a new list in place of the old, so this one
  // stays whole while it is held.
  const PVPmanager::FighterList fighters = _match.Fighters();
  for (const Ref<PVPPlayerController>& fighter : *fighters) {
    if (!fighter || !fighter->Controlled || FindDeathBinding(fighter)) continue;
    IAlive* health = fighter->Controlled->Health();
    if (!health || !health->IsAlive()) continue;
    DeathBinding binding;
    binding.Character = fighter;
    // Captures the fighter by reference, since a pointer to the binding would dangle as soon as
    // the vector moves its elements.
    auto onDead = [this, fighter](DamageData damage) { RecordDeath(fighter, damage); };
    if (auto* bot = dynamic_cast<HumanoidBotHealth*>(health)) {
      binding.BotHealth = bot;
      // The listeners are added in the name of _match, not of this object; UnbindDeath removes
      // them by the values kept in the binding.
      binding.Damage = bot->DamageEvent.Add(&_match, [this, fighter](DamageData hit) { RecordDamage(fighter, hit); });
      binding.Dead = bot->DeadEvent.Add(&_match, onDead);
    } else if (auto* player = dynamic_cast<::PlayerHealth*>(health)) {
      binding.PlayerHealth = player;
      binding.Damage = player->HitEvent.Add(
          &_match, [this, fighter](DamageData hit, HumanoidBodyPart::PartTypes) { RecordDamage(fighter, hit); });
      binding.Dead = player->DeadEvent.Add(&_match, onDead);
    } else {
      // The unfinished binding is thrown away, so this fighter is looked at again on the next
      // refresh.
      continue;
    }
    _deathBindings.push_back(binding);
  }
}

void MatchDeaths::UnbindDeath(DeathBinding& binding) {
  // At most one of the two is set, according to the kind of health. If that health is gone, there
  // is nothing to remove.
  if (binding.BotHealth) {
    binding.BotHealth->DamageEvent.Remove(binding.Damage);
    binding.BotHealth->DeadEvent.Remove(binding.Dead);
  }
  if (binding.PlayerHealth) {
    binding.PlayerHealth->HitEvent.Remove(binding.Damage);
    binding.PlayerHealth->DeadEvent.Remove(binding.Dead);
  }
}

MatchDeaths::DeathBinding* MatchDeaths::FindDeathBinding(Ref<PVPPlayerController> fighter) {
  auto found = std::find_if(_deathBindings.begin(), _deathBindings.end(),
                            [&](const DeathBinding& binding) { return binding.Character.Id() == fighter.Id(); });
  return found == _deathBindings.end() ? nullptr : &*found;
}

// --- a death ---
void MatchDeaths::RecordDamage(Ref<PVPPlayerController> character, const DamageData& damage) {
  static const std::array byWeapon{DamageTypes::RifleLight, DamageTypes::RifleHard, DamageTypes::Shotgun,
                                   DamageTypes::Heavy, DamageTypes::None};
  // Damage counts by its type and only if no grenade did it, as grenades get their kills through
  // AttributeGrenadeKills.
  const bool counts = !damage.ByGrenade && std::find(byWeapon.begin(), byWeapon.end(), damage.Type) != byWeapon.end();
  _lastDamagedCharacter = counts ? character : nullptr;
  // Kept so that a weapon hit in a later frame cannot claim this victim.
  _lastDamageFrame = Clock::Frame();
}

void MatchDeaths::RecordDeath(Ref<PVPPlayerController> character, const DamageData& damage) {
  DeathBinding* binding = FindDeathBinding(character);
  // After the end of the match nothing is recorded, nor is a second death in the same life.
  if (_match.State() == LevelManager::States::End || !character || !binding || binding->Death) return;
  bool headshot = damage.IsHeadshot;
  if (binding->PlayerHealth && damage.HitObject && damage.Type != DamageTypes::Explosion &&
      damage.Type != DamageTypes::Fire) {
    // The player's damage may lack the headshot mark, so the object that was hit is asked for its
    // body part. One without a HumanoidBodyPart changes nothing.
    const auto* part = damage.HitObject->Get<HumanoidBodyPart>();
    headshot |= part && part->PartType == HumanoidBodyPart::PartTypes::Head;
  }
  auto death = std::make_shared<KillLogEntry>();
  death->Victim = character;
  death->VictimName = character->DisplayName();
  death->Headshot = headshot;
  death->Time = Clock::Real();
  // From here on the binding, the pending list and perhaps the grenade list point to the same
  // entry; the killer is written into it later.
  binding->Death = death;
  _pendingDeaths.push_back(death);
  if (_match.State() == LevelManager::States::Run) {
    ++GetOrCreateMatchStats(character.Get())->Deaths;
    // The version goes up with every change to a count, so a reader can compare it instead of the
    // statistics.
    ++_matchStatsVersion;
  }
  if (damage.ByGrenade) _pendingGrenadeDeaths.push_back(death);
  RecordTeamMemberDeath(character.Get());
  // Comes after the team death is noted: the bot's team stays in the match for as long as the
  // roster says that a return is pending.
  _match.Roster->QueueBotRespawn(character.Get());
}

void MatchDeaths::OnWeaponHitWithDamage(Weapon* weapon, std::string ownerId, DamageData) {
  // Emptied as it is read: a second hit told in this frame needs damage of its own to find a
  // victim.
  DeathBinding* binding = FindDeathBinding(std::exchange(_lastDamagedCharacter, nullptr));
  // A victim who was only hurt has no Death and drops out here, as does one whose death was
  // published earlier.
  if (!binding || _lastDamageFrame != Clock::Frame() || !binding->Death ||
      std::find(_pendingDeaths.begin(), _pendingDeaths.end(), binding->Death) == _pendingDeaths.end())
    return;
  PVPPlayerController *killer = nullptr, *byId = nullptr;
  int sameId = 0;
  for (const Ref<PVPPlayerController>& member : *_match.Fighters()) {
    PVPPlayerController* fighter = member.Get();
    const Humanoid* body = fighter ? fighter->Controlled.Get() : nullptr;
    if (!body) continue;
    // The selected weapon is the stronger proof, so the first fighter holding it wins over any
    // match by ID.
    if (!killer && weapon && body->EquipController && body->EquipController->SelectedWeapon() == weapon)
      killer = fighter;
    if (!ownerId.empty() && body->ID == ownerId) {
      byId = fighter;
      ++sameId;
    }
  }
  // If three bodies carry the same ID, sameId is 3 and nobody is credited.
  if (!killer && sameId == 1) killer = byId;
  if (killer) AttributeMatchKill(*binding->Death, *GetOrCreateMatchStats(killer), killer->DisplayName());
}

// A hit told through this event breaks the link to the last damage, so a later hit in the frame
// cannot claim it.
void MatchDeaths::OnWeaponHit(engine::PhysicsMaterial*) { _lastDamagedCharacter = nullptr; }
void MatchDeaths::OnExplosion(Vec3) { _pendingGrenadeDeaths.clear(); }

void MatchDeaths::AttributeGrenadeKills(const PVPGrenadeTracker& grenade) {
  // The thrower is a statistics entry, not a fighter, and so outlasts a replacement.
  if (!grenade.Thrower) return;
  for (const auto& death : _pendingGrenadeDeaths) AttributeMatchKill(*death, *grenade.Thrower, grenade.ThrowerName);
}

void MatchDeaths::AttributeMatchKill(KillLogEntry& death, MatchStatsEntry& killer, const std::string& killerName) {
  // Once a killer is set, a later claim changes neither the name nor the count.
  if (death.Killer.Id()) return;
  death.Killer = killer.Character;
  death.KillerName = killerName;
  // The killer's name is already in the entry at this point; only the kill is withheld, for
  // oneself or outside a running match.
  if (killer.Character == death.Victim || _match.State() != LevelManager::States::Run) return;
  ++killer.Kills;
  ++_matchStatsVersion;
}

// --- statistics ---
MatchDeaths::MatchStats MatchDeaths::GetMatchStats(const PVPPlayerController* character) const {
  const auto* entry = character ? _matchStats.Find(character) : nullptr;
  return entry ? **entry : MatchStats();
}

std::shared_ptr<MatchDeaths::MatchStatsEntry> MatchDeaths::GetOrCreateMatchStats(PVPPlayerController* character) {
  // operator[] makes an empty pointer on first use, which the next lines fill.
  auto& entry = _matchStats[character];
  if (!entry) {
    entry = std::make_shared<MatchStatsEntry>();
    entry->Character = character;
  }
  return entry;
}

// They go over to the replacement, for whom a grenade in the air still counts.
void MatchDeaths::TransferMatchStats(Ref<PVPPlayerController> previous, PVPPlayerController* replacement) {
  // The replacement takes over the statistics but not the death, and this happens even if there
  // are none to move.
  _confirmedTeamDeaths.Erase(previous);
  auto* entry = _matchStats.Find(previous);
  if (!entry) return;
  std::shared_ptr<MatchStatsEntry> moved = *entry;
  _matchStats.Erase(previous);
  moved->Character = replacement;
  _matchStats[replacement] = moved;
}

void MatchDeaths::PublishDeaths() {
  // The exchange leaves an empty list behind for deaths that listeners cause while these are being
  // told.
  const auto deaths = std::exchange(_pendingDeaths, {});
  _pendingGrenadeDeaths.clear();
  // Watches for the manager's end during the events; it is tested first, because _match may not be
  // touched after that.
  Ref<PVPmanager> self(&_match);
  for (const auto& death : deaths) {
    if (!self || !_match.EnabledAndActive()) return;
    // Cut down after adding: with a capacity of 5 the sixth death pushes out the first. A capacity
    // of 0 still keeps the latest.
    _killLog.push_back(death);
    while (int(_killLog.size()) > std::max(_match.KillLogCapacity, 1)) _killLog.erase(_killLog.begin());
    KillLogged.Raise(death);
  }
}

// --- eliminated teams ---
void MatchDeaths::RecordTeamMemberDeath(PVPPlayerController* character) {
  if (!_match.HasTeams() || _match.GetCharacterTeam(character) < 0) return;
  _confirmedTeamDeaths[character] = character->Controlled;
  _teamDeathCheckPending = true;
}

bool MatchDeaths::IsOutOfTheMatch(Ref<PVPPlayerController> member) {
  float seconds;
  // A return that is still to come outweighs a confirmed death, for bots and the player alike.
  if (_match.Roster->IsBotRespawnPending(member) ||
      (member && member == _match.ScenePlayer && TryGetPlayerRespawnTime(seconds)))
    return false;
  const Ref<Humanoid>* body = _confirmedTeamDeaths.Find(member);
  // Having died is not enough: a member with a new body, or alive again in the old one, is back
  // in.
  return body && (!member || (member->Controlled.Id() == body->Id() && !member->IsAlive()));
}

void MatchDeaths::PublishTeamEliminations() {
  // The request stays pending if the match is not ready, and is looked at again on a later call.
  if (!_teamDeathCheckPending || !_match.EnabledAndActive() || !_match.IsInitialized() || !_match.HasTeams()) return;
  _teamDeathCheckPending = false;
  std::vector<int> eliminated;
  for (int team = 0; team < int(_match.Teams.size()); ++team) {
    if (std::find(_eliminatedTeams.begin(), _eliminatedTeams.end(), team) != _eliminatedTeams.end()) continue;
    int members = 0, out = 0;
    for (const auto& entry : _match.TeamAssignments()) {
      if (entry.Value != team) continue;
      ++members;
      out += IsOutOfTheMatch(entry.Fighter);
    }
    // A team of 2 with both dead and no return pending gives 2 of 2 and is out; a team without
    // members never is.
    if (members > 0 && out == members) eliminated.push_back(team);
  }
  // Entered before the events, so that nothing a listener sets off can report these teams again.
  _eliminatedTeams.insert(_eliminatedTeams.end(), eliminated.begin(), eliminated.end());
  Ref<PVPmanager> self(&_match);
  for (int team : eliminated) {
    if (team != _match.PlayerTeamIndex) _match.PlayerVictory.Raise(_match.PlayerTeamIndex);
    // Each event may end or disable the match, so this is asked after both of them, not once per
    // team.
    if (!self || !_match.EnabledAndActive()) return;
    _match.TeamEliminated.Raise(team);
    if (!self || !_match.EnabledAndActive()) return;
  }
}

// --- the player's return ---
bool MatchDeaths::CanRespawnPlayer() const {
  return _match.EnabledAndActive() && _match.IsInitialized() && _match.EnablePlayerRespawn &&
         _match.State() == LevelManager::States::Run && _match.Player && _match.Player->Controlled &&
         _match.Player->Controlled->IsInitialized() && !_match.Player->Controlled->IsAlive();
}

void MatchDeaths::SchedulePlayerRespawn() {
  if (!CanRespawnPlayer()) return ClearPlayerRespawn();
  if (_respawningBody == _match.Player->Controlled &&
      (!_respawningParticipant || _respawningParticipant->Controller == _match.ScenePlayer))
    return;
  ClearPlayerRespawn();
  // Noted before the participant is looked up: if the search fails, the next frame finds the same
  // body and does not log the error again.
  _respawningBody = _match.Player->Controlled;
  auto entry = std::find_if(_match.Participants.begin(), _match.Participants.end(),
                            [&](const PVPmanager::Participant& participant) {
                              return participant.Controller && participant.Controller == _match.ScenePlayer;
                            });
  if (entry == _match.Participants.end())
    return Log::Error("PVP: cannot respawn the player because its participant is missing.", _match.Player.Get());
  _respawningParticipant = *entry;
  // Runs on Clock::Real(), as TryGetPlayerRespawnTime does; the two have to use the same clock.
  _playerRespawnAt = Clock::Real() + std::max(_match.RespawnDelay, 0.f);
}

void MatchDeaths::ClearPlayerRespawn() {
  // The player no longer keeps the team in the match.
  if (_respawningParticipant && _match.State() == LevelManager::States::Run) _teamDeathCheckPending = true;
  _respawningParticipant.reset();
  _respawningBody = nullptr;
}

bool MatchDeaths::TryGetPlayerRespawnTime(float& secondsRemaining) const {
  secondsRemaining = 0;
  // A plan made for an earlier body does not count for the present one.
  if (!CanRespawnPlayer() || _respawningBody != _match.Player->Controlled || !_respawningParticipant ||
      _respawningParticipant->Controller != _match.ScenePlayer)
    return false;
  secondsRemaining = float(std::max(_playerRespawnAt - Clock::Real(), 0.));
  return true;
}

void MatchDeaths::PlayerRespawn() {
  float seconds;
  if (!TryGetPlayerRespawnTime(seconds) || seconds > 0) return;
  // Copied before the plan is cleared, as the rest of the method still needs it.
  const PVPmanager::Participant participant = *_respawningParticipant;
  ClearPlayerRespawn();
  _match.Places->ReleaseCharacterPoints(participant.Controller.Get());
  // Goes together with the line below: the first keeps the team from being counted out, the second
  // lets the next death be recorded.
  _confirmedTeamDeaths.Erase(participant.Controller);
  if (DeathBinding* binding = FindDeathBinding(participant.Controller)) binding->Death = nullptr;
  _match.Player->GoToWork();
  _match.Player->EquipmentLoader->Reload(true);
  _match.Player->TakeStarterWeapon();
  // The points held before were released above, so the place is chosen without them.
  _match.Spawns->PlaceParticipant(participant);
}
