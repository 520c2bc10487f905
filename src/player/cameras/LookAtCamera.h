#pragma once

#include "Common.h"

// Turns a sign in the world so that the main camera sees its face.
class LookAtCamera : public Component {
 public:
  bool XAxis = false;  // turns by the camera's heading and only leans towards its place

  static void Describe(Type<LookAtCamera>& type);

 protected:
  void OnLateFrame() override;
};
