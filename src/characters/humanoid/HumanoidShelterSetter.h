#pragma once

#include "Common.h"

class Humanoid;
class Shelter;

// Puts a humanoid straight into a cover.
class HumanoidShelterSetter : public Component {
 public:
  Ref<Humanoid> Target;
  Ref<::Shelter> Shelter;
  bool Auto = true;                                   // when the scene starts
  bool DisableMotion = false;                         // he can't be sent anywhere afterwards
  bool ApplyPosition = false, ApplyRotation = false;  // with both he is first put where the cover stands
  bool ForceShelterApply = false;                     // takes it as after a teleport, without turning into it

  void Set();

  static void Describe(Type<HumanoidShelterSetter>& type);

 protected:
  void OnStart() override;
};
