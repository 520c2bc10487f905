#pragma once

#include "teammatch/fighter/PVPPlayerController.h"

class PlayerCameraController;

// How the player's fighter comes to a cover: while he runs the camera shows where to, and an enemy if there is one to
// be seen; on his last steps that cover is turned to whom he will fight there, or to his goal.
class PlayerRun {
 public:
  explicit PlayerRun(PVPPlayerController& fighter) : _fighter(fighter) {}

  void Begin(Vec3 destination);                                     // he is sent there
  void WillFace(PVPPlayerController* chosen) { _chosen = chosen; }  // there, if he can fight him, whomever else he sees
  PVPPlayerController* Chosen() const { return _chosen.Get(); }     // so
  bool IsLong() const { return _goesFar; }
  void OnFrame();
  void LookFromSpawn() const;  // at once: he has just been put there

 private:
  void LookAhead();
  void LookAsCoverDoes() const;
  PlayerCameraController* Camera() const;
  Vec3 WayLeft() const;  // as the crow flies, on the ground
  PVPPlayerController* FindOpponent() const;

  PVPPlayerController& _fighter;
  bool _goesFar = false, _goesElsewhere = false;
  bool _facesGoal = false;                      // as he arrives: nobody behind a wall turns him away again
  Ref<PVPPlayerController> _opponent, _chosen;  // whom he will face where he is going; by the player
  Ref<PVPPlayerController> _watched;            // on whom the camera was, and when he was last seen
  double _watchedAt = 0;                        // Clock::Game()
};
