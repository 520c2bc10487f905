/*
 * Works out who probably shot the player's fighter and turns a pointer towards him for up to three
 * seconds. OnStart listens to the hits on the fighter controlled at that time, OnHit picks the
 * likeliest enemy and notes the time, and OnLateFrame shows the pointer while that enemy is
 * outside the picture.
 */
#include "teammatch/ui/PVPFlankWarning.h"

#include "characters/humanoid/Humanoid.h"
#include "core/damage/DamageData.h"
#include "engine/device/Screen.h"
#include "engine/render/cameras/PictureEdge.h"
#include "engine/ui/RectTransform.h"
#include "player/character/PlayerHealth.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/ui/PVPPlayerUI.h"

constexpr double Shows = 3;   // seconds
constexpr float Beside = 90;  // degrees: who is ahead, but not in the narrow picture, is shown at its side

void PVPFlankWarning::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
}

void PVPFlankWarning::OnStart() {
  const PVPPlayerController* player = Orders->Controller.Get();
  if (PlayerHealth* health = player && player->Controlled ? player->Controlled->Get<PlayerHealth>() : nullptr)
    health->HitEvent.Add(this, [this](const DamageData& hit, auto) { OnHit(hit); });
}

// The enemy who stands where the bullet came from.
void PVPFlankWarning::OnHit(const DamageData& hit) {
  if (hit.Type == DamageTypes::Explosion || hit.Type == DamageTypes::Fire || hit.Type == DamageTypes::Gas) return;
  const PVPPlayerController* player = Orders->Controller.Get();
  // Measures how well the way to an enemy agrees with the way back along the bullet; starting from
  // 0, it leaves out those 90 degrees or more off. If nobody fits, the former shooter and time
  // stay.
  float best = 0;
  for (const Ref<PVPPlayerController>& fighter : *player->Manager->Fighters()) {
    if (!fighter || !fighter->IsOperational() || !player->Manager->AreEnemies(player, fighter.Get())) continue;
    const float along = Dot((fighter->AimPosition() - hit.Point).Normalized(), hit.Direction * -1);
    if (along <= best) continue;
    best = along;
    _shooter = fighter;
    _hitAt = Clock::Game();
  }
}

void PVPFlankWarning::OnLateFrame() {
  const engine::Camera* camera = Orders->View();
  // Asked anew each frame, so the pointer goes when he comes into the picture and returns if he
  // leaves it in time.
  const bool shows = Orders->IsMatchRunning() && camera && _shooter && _shooter->IsOperational() &&
                     Clock::Game() < _hitAt + Shows &&
                     engine::PlaceSign(*camera, _shooter->AimPosition(), engine::Screen::SafeArea()).AtEdge;
  Pointer->Self()->SetActive(shows);
  if (!shows) return;
  const Vec3 way = (_shooter->AimPosition() - Orders->Controller->AimPosition()).Flat();
  float angle = engine::SignedAngle(camera->Self()->Forward().Flat(), way, Vec3::Up);
  // 40 becomes 90 and -30 becomes -90, while 150 stays.
  angle = std::copysign(std::max(std::abs(angle), Beside), angle);
  Pointer->Self()->SetLocalAngles({0, 0, -angle});
}

void PVPFlankWarning::Describe(Type<PVPFlankWarning>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the picture is settled
  type.Field("Orders", &PVPFlankWarning::Orders);
  type.Field("Pointer", &PVPFlankWarning::Pointer);
}
