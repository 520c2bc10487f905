#pragma once

#include "Common.h"
#include "characters/animation/Performance.h"
#include "core/control/RoutineSlot.h"

class Humanoid;
class PlayerControllsUI;
class Shelter;

// A scripted moment that waits at a cover: the first soldier of the right kind to take that cover becomes its actor,
// and it plays with him, once. It holds him as a HeldSoldier, so that he is free whenever it stops.
class CutPoint : public Component {
 public:
  enum class ActorTypes { Player = 0, Bot = 1 };

  Ref<Shelter> GetShelter;                    // required
  ActorTypes ActorType = ActorTypes::Player;  // its name is the ID of those who may be the actor

  // Slides the actor onto a target, which may move, and leaves his motion disabled. Speed is the part of the way that
  // he covers in a second.
  Routine MoveUserOnTargetIE(float speed, Ref<Object> target);
  Routine MoveUserOnPointIE(float speed) { return MoveUserOnTargetIE(speed, Self()); }
  // Hands him back to his own motion where he stands, at once; speed has no effect.
  Routine MoveUserOnNavmeshIE(float speed, bool enableMotion);

  virtual std::vector<Performance> Needs() const { return {}; }

  static void Describe(Type<CutPoint>& type);

 protected:
  void OnCreate() override;
  virtual void OnShelterEnter(Object* entered);
  virtual void OnActorEnter() = 0;

  void Perform(Routine moment) { _moment.Start(this, std::move(moment)); }
  void CrossFade(std::string_view state, float seconds);
  void PlayerCameraBack(float blend);  // as the Base camera: a shot still covers it

  Ref<Humanoid> _actor;
  Ref<PlayerControllsUI> _playerControlls;
  RoutineSlot _moment;
};
constexpr auto EnumNames(CutPoint::ActorTypes) { return std::to_array<EnumName>({{"Player", 0}, {"Bot", 1}}); }
