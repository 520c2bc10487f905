/*
 * Ties dust and motor sound to movement, and dust under a rotor to its height. Both components
 * keep the authored dust rate when created, start from zero and then set a share of it each frame.
 */
#include "world/vehicles/VehicleEffects.h"

#include "engine/audio/AudioSource.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "world/vehicles/Chassis.h"

// --- DrivingEffects ---
void DrivingEffects::OnCreate() { _fullRate = std::exchange(Dust->Rate, 0); }

void DrivingEffects::OnFrame() {
  const float step = Clock::GameStep();
  if (step <= 0) return;
  const float speed = Distance(Self()->Position(), std::exchange(_lastPosition, Self()->Position())) / step;
  // The pace needs at least half a second from none to full, so sudden jumps in speed are smoothed
  // in dust and pitch alike.
  _pace = engine::MoveTowards(_pace, engine::InverseLerp(0, FullSpeed, speed), 2 * step);
  Dust->Rate = _fullRate * _pace;
  if (Motor) Motor->Pitch = engine::Lerp(Pitch.x, Pitch.y, _pace);
}

void DrivingEffects::OnDisable() {
  // No frame follows to lower the rate, so it is cut here.
  if (Dust) Dust->Rate = 0;
  if (Motor) Motor->Stop();
}

void DrivingEffects::Describe(Type<DrivingEffects>& type) {
  using Me = DrivingEffects;
  type.Field("FullSpeed", &Me::FullSpeed);
  type.Field("Dust", &Me::Dust);
  type.Field("Motor", &Me::Motor);
  type.Field("Pitch", &Me::Pitch);
}

// --- Downwash ---
void Downwash::OnCreate() { _fullRate = std::exchange(Dust->Rate, 0); }

void Downwash::OnLateFrame() {
  const Vec3 rotor = Self()->Position();
  const std::optional<Vec3> ground = Chassis::FindGround(*Self(), rotor, -Vec3::Up, Reach);
  // Thicker the lower it hovers: with a Reach of 20 m, a height of 5 m gives three quarters of the
  // full rate, and 20 m none.
  Dust->Rate = ground ? _fullRate * engine::InverseLerp(Reach, 0, rotor.y - ground->y) : 0;
  // Without ground the dust stays where it last was, at rate zero.
  if (ground) Dust->Self()->SetPose(*ground + Vec3::Up * 0.4f, Quat::Look(Vec3::Up, Vec3::Forward));
}

void Downwash::OnDisable() {
  if (Dust) Dust->Rate = 0;
}

void Downwash::Describe(Type<Downwash>& type) {
  type.Field("Dust", &Downwash::Dust);
  type.Field("Reach", &Downwash::Reach);
}
