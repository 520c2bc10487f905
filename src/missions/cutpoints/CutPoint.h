#pragma once

#include "Common.h"
#include "characters/animation/Performance.h"

class Humanoid;
class PlayerControllsUI;
class Shelter;
class Weapon;

// A scripted moment that waits at a cover: the first soldier of the right kind to take that cover becomes its actor,
// and it plays with him, once. Switching its object off stops it where it is.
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

  // --- steps that sequences are made of ---
  void TakeControls();
  void GiveControlsBack();
  void Holster();             // at once, where he is not free to do it by hand
  void Draw(Weapon* weapon);  // likewise, and also one that has run empty
  Routine WaitForSwapIE();    // until he has put his weapon away, or drawn it
  void CrossFade(std::string_view state, float seconds);
  // Shots are objects with a virtual camera, shown as Cinematic; blends are seconds.
  void ShowShot(Object* shot, float blend);
  void ClearShot(float blend);         // its last one, unless another has taken its place
  void PlayerCameraBack(float blend);  // as the Base camera: a shot still covers it
  // While it is on, the keys of his clips reach OnAnimationEvent; their paths move him, but don't turn him.
  void ListenToAnimation(bool on);
  void FollowRootMotion(bool on);
  virtual void OnAnimationEvent(const std::string&) {}
  bool ActorLives() const;  // nothing waits for the clip of one who doesn't
  // False when he is dead or gone: then he gets neither his weapon nor his will back, and is to be left lying.
  bool LeaveCutsceneMode(bool withWeapon);

  Ref<Humanoid> _actor;
  Ref<PlayerControllsUI> _playerControlls;

 private:
  void OnRootmotion(Vec3 move, Quat turn);

  Ref<Object> _shot;
};
constexpr auto EnumNames(CutPoint::ActorTypes) { return std::to_array<EnumName>({{"Player", 0}, {"Bot", 1}}); }
