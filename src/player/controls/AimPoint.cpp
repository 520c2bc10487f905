#include "player/controls/AimPoint.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "player/cameras/Picture.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"

namespace {

constexpr float FarAim = 100;        // metres to where he aims when nothing is in the way
constexpr float FarThrow = 20;       // metres from the camera
constexpr double TurnTime = 1;       // seconds that he takes at most to turn round in his cover
constexpr float FurthestAside = 45;  // degrees from straight ahead
constexpr float Leaving = 0.6f;      // of the way from the picture's middle to its side: who runs on is soon gone
constexpr float FollowsTo = 1.4f;    // widths of the picture, about its middle; the view comes after

Vec3 Along(const engine::ViewRay& ray, float distance) { return ray.Origin + ray.Direction * distance; }

// Pixels by which a crosshair that is eased so is behind him.
float TrailBehind(const AttackTarget& runner, Vec3 point, float rate) {
  return Picture::PixelOf(point + PlayerTargetSelector::Run(runner) / rate).x - Picture::PixelOf(point).x;
}

}  // namespace

void AimPoint::Init(PlayerHumanoid* player, Object* crosshair, LayerMask seenThrough, float minDistance) {
  _player = player;
  _crosshair = crosshair;
  _seenThrough = seenThrough;
  _minDistance = minDistance;
  Center();
}

Vec2 AimPoint::Pixel() const { return Picture::PixelOf(_point); }

bool AimPoint::IsFarAside(float side) const { return IsFarAside(_point, side); }

bool AimPoint::IsFarAside(Vec3 point, float side) const {
  const Object& soldier = *_player->Controlled->Self();
  const Vec3 way = (point - soldier.Position()).Flat();
  return engine::SignedAngle(soldier.Forward().Flat(), way, Vec3::Up) * side > FurthestAside;
}

bool AimPoint::AimsArc() const {
  const IWeaponThrow* thrown = _player->Controlled->WeaponController->Context.Throw.Get();
  return thrown && thrown->ThrowType() == ThrowTypes::Throw;
}

// A grenade flies over what hides its target. So its aim keeps its distance: taken from what the pixel shows, it would
// leap between a wall and what is behind it, as a man ducks or the finger moves a little.
Vec3 AimPoint::Through(Vec2 pixel, Vec3 asFarAs) const {
  if (!AimsArc()) return WhatShowsAt(pixel, _minDistance);
  const engine::ViewRay ray = Picture::Camera().ScreenToRay(pixel);
  const Vec3 ahead = Picture::Camera().Self()->Forward();
  return Along(ray, std::min(Dot(asFarAs - ray.Origin, ahead), FarThrow) / Dot(ray.Direction, ahead));
}

Vec3 AimPoint::WhatShowsAt(Vec2 pixel, float minDistance) const {
  const engine::ViewRay ray = Picture::Camera().ScreenToRay(pixel);
  engine::RayHit hit;
  if (!engine::Physics::Raycast(ray.Origin, ray.Direction, hit, INFINITY, {~_seenThrough.Bits},
                                engine::Triggers::Ignore))
    return Along(ray, FarAim);
  const Vec3 chest = _player->Controlled->Body->SpineMid->Position();
  if (Distance(hit.Point, chest) >= minDistance) return hit.Point;
  return Along(ray, Distance(ray.Origin, chest) + minDistance);
}

// --- how it moves ----------------------------------------------------------------------------------------------------

void AimPoint::Set(Vec3 point) {
  _point = point;
  _height.reset();
}

void AimPoint::PutOn(Vec3 point) {
  _point = point;
  const Vec2 pixel = Pixel();
  _crosshair->SetPosition({pixel.x, pixel.y, 0});
}

void AimPoint::EaseTo(Vec3 point, float rate) { _point = Lerp(_point, point, rate * Clock::GameStep()); }

void AimPoint::Follow(Vec3 him, bool eased) {
  if (Picture::IsBehind(him)) return;
  const Vec2 pixel = eased ? WhereToFollow(him, 0) : Picture::Nearest(Picture::PixelOf(him));
  // Not on what hides him: else it would slip off him as the camera rises.
  const Vec3 aim = AimsArc() ? Through(pixel, him) : Picture::AsFarAs(him, pixel);
  if (eased) EaseTo(aim, FollowRate());
  else _point = aim;
}

// So far ahead that the eased crosshair is on him, or farther, but only while shots still pass close by. Behind him
// they would never meet him.
void AimPoint::FollowLed(Vec3 him, float pixels) {
  const AttackTarget& target = *_player->TargetSelector()->SelectedTarget;
  float ahead = 0;
  if (PlayerTargetSelector::IsRunning(target)) {
    const float least = TrailBehind(target, him, HoldRate), most = 2 * least;
    ahead = engine::Clamp(pixels, std::min(least, most), std::max(least, most));
  }
  // As far away as he is at once: the gun isn't where the camera is, and would fire past who runs up to him.
  if (!Picture::IsBehind(_point)) _point = Picture::AsFarAs(him, Pixel());
  EaseTo(Picture::AsFarAs(him, WhereToFollow(him, ahead)), HoldRate);
}

// Pixels. Who runs out of the picture takes the crosshair along, and the view with it, unless he is behind something.
Vec2 AimPoint::WhereToFollow(Vec3 him, float ahead) const {
  const PlayerTargetSelector& selector = *_player->TargetSelector();
  const Vec2 pixel = Picture::PixelOf(him), size = Picture::Size(), middle = size / 2;
  auto aheadOfHim = [&] { return Picture::Nearest(pixel + Vec2{ahead, 0}); };
  if (AimsArc() || !PlayerTargetSelector::IsRunning(*selector.SelectedTarget)) return aheadOfHim();
  const float trail = TrailBehind(*selector.SelectedTarget, him, FollowRate());
  if (ahead == 0 && selector.IsMeant()) ahead = trail;  // a finger means him, not the air behind him
  if (!_player->PlayerCamera || !_player->PlayerCamera->FollowsSight()) return aheadOfHim();
  const float aside = (pixel.x - middle.x) / middle.x;
  if (std::abs(aside) > Leaving && (!selector.IsInTheOpen(him) || IsFarAside(him, std::copysign(1.f, aside)))) {
    const Vec3 shown = _crosshair->Position();
    return std::abs(aside) > 1 ? Picture::Nearest({shown.x, shown.y}) : aheadOfHim();
  }
  if (ahead == 0 && trail * aside > 0) ahead = trail * engine::Clamp01((std::abs(aside) - Leaving) / (1 - Leaving));
  const float reach = size.x * FollowsTo / 2;
  return {engine::Clamp(pixel.x + ahead, middle.x - reach, middle.x + reach), Picture::Nearest(pixel).y};
}

float AimPoint::FollowRate() const { return _player->TargetSelector()->IsMeant() ? HoldRate : AutoRate; }

// --- where it waits --------------------------------------------------------------------------------------------------

void AimPoint::Center() { Set(Along(Picture::Camera().ScreenToRay(Picture::Size() / 2), FarAim)); }

// When he comes into a cover, or turns round in it, the camera is still on its way: until it is led to somebody, the
// crosshair waits where that will look, after a turn as high as it was: in the middle he would aim at his own cover.
void AimPoint::WaitInCover() {
  const HumanoidMotion& motion = *_player->Controlled->Motion;
  const WayPoint* place = motion.GetCurrentTarget();
  if (motion.InProcess() || !place || !place->HasShelter() || !_player->PlayerCamera) return Center();
  engine::ViewRay ray = _player->PlayerCamera->GetNormalTargetCenterRay();
  if (Clock::Game() >= _aimedAt + TurnTime) _slope.reset();
  if (_slope) ray.Direction = (ray.Direction.Flat().Normalized() + Vec3::Up * *_slope).Normalized();
  Set(_waitsAt = Along(ray, FarAim));
}

// --- every frame -----------------------------------------------------------------------------------------------------

// The camera rises with the soldier.
void AimPoint::Steady() {
  const std::optional<float> height = std::exchange(_height, std::nullopt);
  const Vec3 seen = Picture::Camera().WorldToScreen(_point);
  if (height && seen.z > 0 && std::abs(seen.y - *height) > 0.5f) LeadTo({seen.x, *height});
}

void AimPoint::KeepHeight() {
  if (!AimsArc() && !Waits()) _height = Pixel().y;
}

void AimPoint::Show(bool isReady, bool isLed) {
  if (Picture::IsBehind(_point)) Center();  // the camera has turned away
  PutOn(_point);
  if (isReady) _aimedAt = Clock::Game();
  if (!isReady || Waits()) return;
  // There it keeps its slope: the camera may not get to its place.
  if (!AimsArc()) {
    const Vec3 aim = _point - Picture::Camera().Self()->Position();
    _slope = aim.y / aim.Flat().Length();
  }
  if (Vec3 him; isLed || _player->TargetSelector()->TryGetAutoAimPosition(him)) return;
  const Vec3 shown = _crosshair->Position();
  const Vec2 pixel{shown.x, shown.y}, nearest = Picture::Nearest(pixel);
  if (nearest != pixel) PutOn(Picture::AsFarAs(_point, nearest));  // the view has turned away from who was there
}
