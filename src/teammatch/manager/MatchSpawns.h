#pragma once

#include "teammatch/manager/PVPmanager.h"

// Gives every fighter a spawn point of its own, puts it there, and sends it on to its first cover.
class MatchSpawns {
 public:
  using Points = std::vector<Ref<Object>>;

  explicit MatchSpawns(PVPmanager& match) : _match(match) {}

  // At once or, for one who is still being made, as soon as that one is ready.
  void PlaceParticipant(const PVPmanager::Participant& participant);

  // --- who holds which ---
  static int Capacity(const Points& points);         // how many fighters can begin there
  Object* TryReserve(PVPPlayerController* fighter);  // one of the team's, unless it holds one; null when none is free
  void Reserve(Ref<PVPPlayerController> fighter, Ref<Object> point) { _spawnAssignments[fighter] = point; }
  void Release(Ref<PVPPlayerController> fighter) { _spawnAssignments.Erase(fighter); }
  const Object* SpawnPointOf(const PVPPlayerController* fighter) const;
  bool IsOpenTo(int team, const Ref<Object>& point) const;

 private:
  friend struct MatchTest;  // tests/teammatch

  const Points& PointsOf(int team) const;
  bool PutAtSpawn(PVPPlayerController& fighter, const Object& point, const std::string& where, Vec3& ground);
  void SendToFirstPoint(PVPPlayerController& fighter, Vec3 ground, const std::string& where);
  Routine PlaceParticipantWhenReady(PVPmanager::Participant participant);
  Routine SendWhenThereIsRoom(Ref<PVPPlayerController> fighter);

  PVPmanager& _match;
  FighterMap<Ref<Object>> _spawnAssignments;  // spawn points
};
