#pragma once

#include "Common.h"

class CanvasGroupFader;
class FollowTarget;
class Humanoid;

// Makes a canvas in the world follow a humanoid's head.
class HumanoidBodyCanvas : public Component {
 public:
  Ref<Humanoid> Owner;
  Ref<FollowTarget> Follower;  // on the canvas

  static void Describe(Type<HumanoidBodyCanvas>& type);

 protected:
  void OnStart() override;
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
