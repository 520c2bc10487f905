#pragma once

#include "Common.h"

// What whoever controls a humanoid wants of it in a fight. Nothing resets the wishes but their writer; whether they
// come true, the combat controller decides.
class HumanoidInput : public Component {
 public:
  bool LookOutLock = false;  // always wants to lean out
  bool Shooting = false;

  bool LookOut() const { return LookOutLock || _lookOut; }
  void SetLookOut(bool lookOut) { _lookOut = lookOut; }
  void SetShooting(bool shooting) { Shooting = shooting; }

  static void Describe(Type<HumanoidInput>& type) {
    type.Field("LookOutLock", &HumanoidInput::LookOutLock);
    type.Operation("SetLookOut", &HumanoidInput::SetLookOut);
    type.Operation("SetShooting", &HumanoidInput::SetShooting);
  }

 private:
  bool _lookOut = false;
};
