// Who killed whom, what counts, and who comes back.
//
// One deadly shot goes like this, all within a frame: the victim's health tells of the damage, then of the death; then
// the game is told of the weapon's hit. So the last one damaged is who that weapon has killed.
#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/PVPGrenadeTracker.h"

// --- listening to everybody's health ---
void PVPmanager::RefreshDeathTracking() {
  // Registered means that a current combat assignment names the fighter. Bindings that no longer
  // fit are dropped first, so that the second pass can bind the same fighter anew.
  auto isRegistered = [this](Ref<PVPPlayerController> fighter) {
    return fighter && std::any_of(_combatAssignments->begin(), _combatAssignments->end(),
                                  [&](const auto& assignment) { return assignment->Character == fighter; });
  };
  std::erase_if(_deathBindings, [&](DeathBinding& binding) {
    const PVPPlayerController* fighter = binding.Character.Get();
    const IAlive* health = fighter && fighter->Controlled ? fighter->Controlled->Health() : nullptr;
    // A binding holds only for the very health it listens to. When a fighter gets another body,
    // the old health is let go and the new one is bound below.
    const bool holds = health && isRegistered(binding.Character) &&
                       (health == static_cast<IAlive*>(binding.BotHealth.Get()) ||
                        health == static_cast<IAlive*>(binding.PlayerHealth.Get()));
    if (!holds) UnbindDeath(binding);
    else if (binding.Death && fighter->IsAlive()) binding.Death = nullptr;
    return !holds;
  });

  // Holding the roster keeps it alive through the loop, even if the manager puts another in its
  // place.
  const CombatRoster roster = _combatAssignments;
  for (const auto& assignment : *roster) {
    Ref<PVPPlayerController> fighter = assignment->Character;
    if (!fighter || !fighter->Controlled || FindDeathBinding(fighter)) continue;
    IAlive* health = fighter->Controlled->Health();
    // One who is dead already is bound only when a later refresh finds him alive.
    if (!health || !health->IsAlive()) continue;
    DeathBinding binding;
    binding.Character = fighter;
    // The fighter is captured, not the binding, because bindings move when the vector grows or is
    // thinned out. RecordDeath looks the binding up again.
    auto onDead = [this, fighter](DamageData damage) { RecordDeath(fighter, damage); };
    if (auto* bot = dynamic_cast<HumanoidBotHealth*>(health)) {
      binding.BotHealth = bot;
      binding.Damage = bot->DamageEvent.Add(this, [this, fighter](DamageData hit) { RecordDamage(fighter, hit); });
      binding.Dead = bot->DeadEvent.Add(this, onDead);
    } else if (auto* player = dynamic_cast<::PlayerHealth*>(health)) {
      binding.PlayerHealth = player;
      binding.Damage = player->HitEvent.Add(
          this, [this, fighter](DamageData hit, HumanoidBodyPart::PartTypes) { RecordDamage(fighter, hit); });
      binding.Dead = player->DeadEvent.Add(this, onDead);
    } else {
      // Any other kind of health is not listened to, so its deaths reach neither the log nor the
      // statistics.
      continue;
    }
    _deathBindings.push_back(binding);
  }
}

void PVPmanager::UnbindDeath(DeathBinding& binding) {
  if (binding.BotHealth) {
    binding.BotHealth->DamageEvent.Remove(binding.Damage);
    binding.BotHealth->DeadEvent.Remove(binding.Dead);
  }
  if (binding.PlayerHealth) {
    binding.PlayerHealth->HitEvent.Remove(binding.Damage);
    binding.PlayerHealth->DeadEvent.Remove(binding.Dead);
  }
}

PVPmanager::DeathBinding* PVPmanager::FindDeathBinding(Ref<PVPPlayerController> fighter) {
  // Compared by Id, which still names a fighter who is gone. The pointer returned is good only
  // until _deathBindings changes.
  auto found = std::find_if(_deathBindings.begin(), _deathBindings.end(),
                            [&](const DeathBinding& binding) { return binding.Character.Id() == fighter.Id(); });
  return found == _deathBindings.end() ? nullptr : &*found;
}

// --- a death ---
void PVPmanager::RecordDamage(Ref<PVPPlayerController> character, const DamageData& damage) {
  static const std::array byWeapon{DamageTypes::RifleLight, DamageTypes::RifleHard, DamageTypes::Shotgun,
                                   DamageTypes::Heavy, DamageTypes::None};
  const bool counts = !damage.ByGrenade && std::find(byWeapon.begin(), byWeapon.end(), damage.Type) != byWeapon.end();
  // Damage that does not count also wipes out the earlier victim: after a bullet and then fire in
  // one frame, the next weapon hit finds nobody to credit.
  _lastDamagedCharacter = counts ? character : nullptr;
  _lastDamageFrame = Clock::Frame();
}

void PVPmanager::RecordDeath(Ref<PVPPlayerController> character, const DamageData& damage) {
  DeathBinding* binding = FindDeathBinding(character);
  // One death for each life: binding->Death bars a second one until a refresh finds the fighter
  // alive or PlayerRespawn clears it.
  if (State() == States::End || !character || !binding || binding->Death) return;
  bool headshot = damage.IsHeadshot;
  // For the player the part that was hit can also make it a headshot. Explosions and fire are left
  // out, whatever part they name.
  if (binding->PlayerHealth && damage.HitObject && damage.Type != DamageTypes::Explosion &&
      damage.Type != DamageTypes::Fire) {
    const auto* part = damage.HitObject->Get<HumanoidBodyPart>();
    headshot |= part && part->PartType == HumanoidBodyPart::PartTypes::Head;
  }
  auto death = std::make_shared<KillLogEntry>();
  death->Victim = character;
  death->VictimName = character->DisplayName();
  death->Headshot = headshot;
  death->Time = Clock::Real();
  // The binding, the pending list and the grenade list share this one entry, so a killer filled in
  // later shows up in all of them and in the log.
  binding->Death = death;
  _pendingDeaths.push_back(death);
  // Outside a running match the death is still logged, but not counted.
  if (State() == States::Run) {
    ++GetOrCreateMatchStats(character.Get())->Deaths;
    ++_matchStatsVersion;
  }
  if (damage.ByGrenade) _pendingGrenadeDeaths.push_back(death);
  RecordTeamMemberDeath(character.Get());
  QueueBotRespawn(character.Get());
}

void PVPmanager::OnWeaponHitWithDamage(Weapon* weapon, std::string ownerId, DamageData) {
  // The victim is taken out here, so one piece of damage can credit no more than one hit.
  DeathBinding* binding = FindDeathBinding(std::exchange(_lastDamagedCharacter, nullptr));
  // The damage must be of this frame and must have killed, and the death must not be published
  // yet. Further hits on a body whose death is in the log already credit nobody.
  if (!binding || _lastDamageFrame != Clock::Frame() || !binding->Death ||
      std::find(_pendingDeaths.begin(), _pendingDeaths.end(), binding->Death) == _pendingDeaths.end())
    return;
  PVPPlayerController *killer = nullptr, *byId = nullptr;
  int sameId = 0;
  for (const auto& assignment : *_combatAssignments) {
    PVPPlayerController* fighter = assignment->Character.Get();
    const Humanoid* body = fighter ? fighter->Controlled.Get() : nullptr;
    if (!body) continue;
    // Whoever has this weapon selected is the killer. The owner's ID is gathered in the same pass
    // as a fallback.
    if (!killer && weapon && body->EquipController && body->EquipController->SelectedWeapon() == weapon)
      killer = fighter;
    if (!ownerId.empty() && body->ID == ownerId) {
      byId = fighter;
      ++sameId;
    }
  }
  // An ID decides only if exactly one body carries it; with two alike the killer stays unknown.
  if (!killer && sameId == 1) killer = byId;
  if (killer) AttributeMatchKill(*binding->Death, *GetOrCreateMatchStats(killer), killer->DisplayName());
}

void PVPmanager::OnWeaponHit(engine::PhysicsMaterial*) { _lastDamagedCharacter = nullptr; }
// Deaths that AttributeGrenadeKills has not claimed by now can no longer be credited to a grenade.
void PVPmanager::OnExplosion(Vec3) { _pendingGrenadeDeaths.clear(); }

void PVPmanager::AttributeGrenadeKills(const PVPGrenadeTracker& grenade) {
  if (!grenade.Thrower) return;
  for (const auto& death : _pendingGrenadeDeaths) AttributeMatchKill(*death, *grenade.Thrower, grenade.ThrowerName);
}

void PVPmanager::AttributeMatchKill(KillLogEntry& death, MatchStatsEntry& killer, const std::string& killerName) {
  // The first killer stands. The Id is tested instead of the reference, so a killer who has since
  // gone still counts as known.
  if (death.Killer.Id()) return;
  death.Killer = killer.Character;
  death.KillerName = killerName;
  // One who kills himself is named as the killer in the log but earns no kill.
  if (killer.Character.Id() == death.Victim.Id() || State() != States::Run) return;
  ++killer.Kills;
  ++_matchStatsVersion;
}

// --- statistics ---
PVPmanager::MatchStats PVPmanager::GetMatchStats(const PVPPlayerController* character) const {
  const auto* entry = character ? _matchStats.Find(character) : nullptr;
  // The caller gets a copy, and asking about a fighter without statistics adds no entry.
  return entry ? **entry : MatchStats();
}

std::shared_ptr<PVPmanager::MatchStatsEntry> PVPmanager::GetOrCreateMatchStats(PVPPlayerController* character) {
  auto& entry = _matchStats[character];
  if (!entry) {
    entry = std::make_shared<MatchStatsEntry>();
    entry->Character = character;
  }
  return entry;
}

// They go over to who takes his place; what he has thrown still counts for him.
void PVPmanager::TransferMatchStats(Ref<PVPPlayerController> previous, PVPPlayerController* replacement) {
  auto* entry = _matchStats.Find(previous);
  if (!entry) return;
  // The pointer is copied out first, since Erase invalidates `entry`. The entry itself stays the
  // same object, so a grenade that holds it as its Thrower now counts for the replacement.
  std::shared_ptr<MatchStatsEntry> moved = *entry;
  _matchStats.Erase(previous);
  moved->Character = replacement;
  _matchStats[replacement] = moved;
}

void PVPmanager::PublishDeaths() {
  // Taken out before anyone is told: a death that a listener brings about waits for the next call
  // and does not disturb this loop.
  const auto deaths = std::exchange(_pendingDeaths, {});
  _pendingGrenadeDeaths.clear();
  Ref<PVPmanager> self(this);
  for (const auto& death : deaths) {
    // A listener may destroy or disable the manager. The deaths still left are then dropped.
    if (!self || !EnabledAndActive()) return;
    _killLog.push_back(death);
    while (int(_killLog.size()) > std::max(KillLogCapacity, 1)) _killLog.erase(_killLog.begin());
    KillLogged.Raise(death);
  }
}

// --- eliminated teams ---
void PVPmanager::RecordTeamMemberDeath(PVPPlayerController* character) {
  if (Mode != MatchMode::TeamDeathmatch || !_teamsConfigured || GetCharacterTeam(character) < 0) return;
  // The body is kept along with the fighter, so that a later one can be told from the one that
  // died.
  _confirmedTeamDeaths[character] = character->Controlled;
  _teamDeathCheckPending = true;
}

bool PVPmanager::IsOutOfTheMatch(Ref<PVPPlayerController> member) {
  float seconds;
  // Whoever is due to return keeps his team in the match. Only the result matters here; the
  // seconds are not used.
  if (IsBotRespawnPending(member) || (member && member == ScenePlayer && TryGetPlayerRespawnTime(seconds)))
    return false;
  const Ref<Humanoid>* body = _confirmedTeamDeaths.Find(member);
  // A fighter who is gone stays out. One who is still there is out only with the same body, and
  // only while it is dead.
  return body && (!member || (member->Controlled.Id() == body->Id() && !member->IsAlive()));
}

void PVPmanager::PublishTeamEliminations() {
  if (!_teamDeathCheckPending || !EnabledAndActive() || !IsInitialized() || Mode != MatchMode::TeamDeathmatch ||
      !_teamsConfigured)
    return;
  _teamDeathCheckPending = false;
  std::vector<int> eliminated;
  for (int team = 0; team < int(Teams.size()); ++team) {
    if (std::find(_eliminatedTeams.begin(), _eliminatedTeams.end(), team) != _eliminatedTeams.end()) continue;
    int members = 0, out = 0;
    for (const auto& entry : _teamAssignments) {
      if (entry.Value != team) continue;
      ++members;
      out += IsOutOfTheMatch(entry.Fighter);
    }
    // Without the first test an empty team would be out, as 0 equals 0. With 3 members, 2 dead for
    // good and a bot waiting to return, out is 2 and the team stays in.
    if (members > 0 && out == members) eliminated.push_back(team);
  }
  // All are marked before the first event, so a listener that leads back here cannot have a team
  // announced twice.
  _eliminatedTeams.insert(_eliminatedTeams.end(), eliminated.begin(), eliminated.end());
  Ref<PVPmanager> self(this);
  for (int team : eliminated) {
    if (team != PlayerTeamIndex) PlayerVictory.Raise(PlayerTeamIndex);
    if (!self || !EnabledAndActive()) return;
    TeamEliminated.Raise(team);
    if (!self || !EnabledAndActive()) return;
  }
}

// --- the player's return ---
bool PVPmanager::CanRespawnPlayer() const {
  return EnabledAndActive() && IsInitialized() && EnablePlayerRespawn && State() == States::Run && Player &&
         Player->Controlled && Player->Controlled->IsInitialized() && !Player->Controlled->IsAlive();
}

void PVPmanager::SchedulePlayerRespawn() {
  if (!CanRespawnPlayer()) return ClearPlayerRespawn();
  // A body dealt with already is left alone, also when no participant was found for it, so the
  // wait does not start over and the error is logged once for each body.
  if (_respawningBody == Player->Controlled &&
      (!_respawningParticipant || _respawningParticipant->Controller == ScenePlayer))
    return;
  ClearPlayerRespawn();
  _respawningBody = Player->Controlled;
  auto entry = std::find_if(Participants.begin(), Participants.end(), [&](const Participant& participant) {
    return participant.Controller && participant.Controller == ScenePlayer;
  });
  if (entry == Participants.end())
    return Log::Error("PVP: cannot respawn the player because its participant is missing.", Player.Get());
  _respawningParticipant = *entry;
  // A negative delay counts as 0, which makes the return due at once.
  _playerRespawnAt = Clock::Real() + std::max(RespawnDelay, 0.f);
}

void PVPmanager::ClearPlayerRespawn() {
  // He no longer keeps his team in the match.
  if (_respawningParticipant && State() == States::Run) _teamDeathCheckPending = true;
  _respawningParticipant.reset();
  _respawningBody = nullptr;
}

bool PVPmanager::TryGetPlayerRespawnTime(float& secondsRemaining) const {
  secondsRemaining = 0;
  // A time is given only if the schedule belongs to the present body and participant; false means
  // no return is planned, while 0 seconds means it is due.
  if (!CanRespawnPlayer() || _respawningBody != Player->Controlled || !_respawningParticipant ||
      _respawningParticipant->Controller != ScenePlayer)
    return false;
  secondsRemaining = float(std::max(_playerRespawnAt - Clock::Real(), 0.));
  return true;
}

void PVPmanager::PlayerRespawn() {
  float seconds;
  if (!TryGetPlayerRespawnTime(seconds) || seconds > 0) return;
  // A copy, because ClearPlayerRespawn resets the original.
  const Participant participant = *_respawningParticipant;
  ClearPlayerRespawn();
  ReleaseCharacterPoints(participant.Controller.Get());
  // The clearing above has asked for another team check, so the old death must be gone before that
  // check counts the player as out.
  _confirmedTeamDeaths.Erase(participant.Controller);
  // Without this, RecordDeath would ignore a death that comes before the next refresh.
  if (DeathBinding* binding = FindDeathBinding(participant.Controller)) binding->Death = nullptr;
  Player->GoToWork();
  Player->EquipmentLoader->Reload(true);
  Player->TakeStarterWeapon();
  PlaceParticipant(participant);
}
