#pragma once

#include "Common.h"

// Marks objects that are there only while scenes are being made: they are gone once the game runs.
class DevelopmentBuild : public Component {
 protected:
  void OnStart() override { Object::Destroy(Self()); }
};
