#pragma once

#include "Common.h"

class PlayerHumanoid;

// The point of the world that the player aims at, and the crosshair there. A finger leads it, or it follows an enemy;
// while it is on nobody it keeps its height in the picture, and when he comes into a cover it waits where the camera
// will look. Nobody else moves the crosshair.
class AimPoint {
 public:
  static constexpr float AutoRate = 6, HoldRate = 10;  // for EaseTo: of the automatic aim, and of one that a finger led

  // seenThrough: layers that nobody aims at. minDistance: metres; what is nearer to his chest, he aims past.
  void Init(PlayerHumanoid* player, Object* crosshair, LayerMask seenThrough, float minDistance);

  Vec3 Point() const { return _point; }
  Vec2 Pixel() const;                 // the crosshair may only get there in the next frame
  bool IsFarAside(float side) const;  // the view follows no further; -1 left, 1 right
  bool AimsArc() const;               // he holds what flies in one
  // What he would aim at there; a throw keeps that distance.
  Vec3 Through(Vec2 pixel, Vec3 asFarAs) const;
  // What lies under that pixel, or a point far away; never nearer to his chest than minDistance.
  Vec3 WhatShowsAt(Vec2 pixel, float minDistance) const;

  void Set(Vec3 point);
  void PutOn(Vec3 point);  // the same, and the crosshair is there at once
  void LeadTo(Vec2 pixel) { _point = Through(pixel, _point); }
  void EaseTo(Vec3 point, float rate);     // shares of the remaining way, a second
  void Follow(Vec3 him, bool eased);       // the selected target
  void FollowLed(Vec3 him, float pixels);  // the same, ahead of him while he runs: about as far as a finger leads it

  void Center();  // to the picture's middle
  void WaitInCover();
  void ForgetSlope() { _slope.reset(); }  // he was put elsewhere
  bool Waits() const { return _point == _waitsAt; }

  // --- every frame, in this order ---
  void Steady();
  void Show(bool isReady, bool isLed);  // he can fire; a finger leads it
  void KeepHeight();                    // it is on nobody

 private:
  Vec2 WhereToFollow(Vec3 him, float ahead) const;
  bool IsFarAside(Vec3 point, float side) const;
  float FollowRate() const;

  Ref<PlayerHumanoid> _player;
  Ref<Object> _crosshair;
  LayerMask _seenThrough{0};
  float _minDistance = 0;  // metres
  Vec3 _point;
  std::optional<float> _height;  // pixels: kept until the next frame
  Vec3 _waitsAt;                 // where it was put last when he came into a cover
  std::optional<float> _slope;   // from the camera to where he aimed last, unless it waited
  double _aimedAt = -INFINITY;   // game time: when he could last fire
};
