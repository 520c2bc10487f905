#pragma once

#include "Common.h"

class CanvasGroupFader;
class FollowTarget;
class Humanoid;

// Makes the signs in the world below it follow a humanoid's head. Right before the camera they would cover the picture,
// so they are gone there.
class HumanoidBodyCanvas : public Component {
 public:
  Ref<Humanoid> Owner;
  Ref<FollowTarget> Follower;  // on the canvas

  static void Describe(Type<HumanoidBodyCanvas>& type);

 protected:
  void OnStart() override;
  void OnLateFrame() override;
};

// Shows a sign while a humanoid reloads.
class HumanoidReloadIndicator : public Component {
 public:
  Ref<CanvasGroupFader> View;

  static void Describe(Type<HumanoidReloadIndicator>& type);

 protected:
  void OnCreate() override;

 private:
  void OnStartReload();
  void OnEndReload();
  void OnHealthChanged(float);

  Ref<Humanoid> _humanoid;  // authored
};
