#pragma once

#include "Common.h"

class Humanoid;
class PlayerCameraController;
class PlayerControllsUI;
class PlayerHealthUI;
class RoutineSlot;
class Weapon;

// A soldier in the hands of a scripted moment. What the moment takes from him by these calls he has back when this
// ends. So let it be a local of the moment's routine: he is free again however that ends, also when it is stopped or
// its object is switched off. Times are seconds.
class HeldSoldier : public engine::Referable {
 public:
  // His death frees him too, and stops that routine. His hands won't stay empty if they held what he may draw here.
  explicit HeldSoldier(Humanoid* soldier, RoutineSlot* moment = nullptr);
  ~HeldSoldier() override;

  void TakeControls(PlayerControllsUI* controls, PlayerHealthUI* health = nullptr);
  // For his clips: a go-to waits, and nothing else moves him. At the end he fades to "Idle"; 0 leaves him as he is.
  void TakeBody(float fade);
  void MoveByClips(bool on);                  // along their paths, which don't turn him
  SceneEvent<std::string>& ClipKeys() const;  // what his clips send; a listener of this one ends with it
  void SitOn(Object* seat);
  void GetOff();  // he stands upright where he is

  // At once, where he is not free to do it by hand.
  void Holster();
  void Draw(Weapon* weapon);  // also one that has run empty
  Routine SwapIE();           // until either is done
  void KeepWeapon();          // he may not change it by hand

  // Shots are objects with a virtual camera, shown as Cinematic. None covers the death camera. One that is left at the
  // end goes with whatever has taken its place.
  void ShowShot(Object* shot, float blend);
  void ClearShot(float blend);              // the last one, unless another has taken its place
  void LookAt(Object* target, float time);  // turns his own camera, if he has one

  void GiveBack();  // what he hasn't got yet
  void HandOver();  // the next moment has him: nothing is given back

 private:
  void GiveBodyBack();

  Ref<Humanoid> _soldier;
  Ref<Weapon> _weapon;  // that he came with
  Ref<PlayerControllsUI> _controls;
  Ref<PlayerHealthUI> _health;
  Ref<Object> _shot, _parent;
  Ref<PlayerCameraController> _turnedCamera;
  std::optional<bool> _couldSwap;
  float _fade = 0;
  bool _isHeld = true;  // until he has all but his controls and the camera back
  bool _hasBody = false, _sits = false, _holsters = false;
  bool _moves = false;     // by clips
  bool _armsRest = false;  // since he was taken: no weapon moves them
};
