/*
 * Answers a hit at once with a changed material, a particle burst and a twist of the struck bone.
 * OnHit sets three countdowns, and OnLateFrame runs them down: the flash gives way to the own
 * looks, the fall to the dull look, and the jolt fades out. Renderers and _ownLooks are matched by
 * index.
 */
#include "enemies/kit/HitFeedback.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "engine/render/renderers/ParticleEffect.h"

void HitFeedback::OnHit(DamageData damage) {
  // Expects the damage to have been taken off his health already.
  const bool kills = Owner->Health()->Health() < 1;
  if (damage.Type == DamageTypes::Fire && !kills) return;  // it ticks ten times a second
  const HumanoidBody& body = *Owner->Body;
  _inHead = damage.IsHeadshot;
  // During a flash the renderers show the flash material, which would otherwise be stored as their
  // own.
  if (_flashLeft <= 0) KeepOwnLooks();
  Show((kills ? KillLook : _inHead ? HeadshotLook : HitLook).Get());
  _flashLeft = kills ? KillFlashTime : FlashTime;
  // The dull look must come after the flash has put the own looks back: with a FallTime of 0 it
  // waits 0.28 seconds, twice the 0.14 of the flash.
  if (kills) _fallLeft = std::max(FallTime, 2 * KillFlashTime);

  auto burst = [](engine::ParticleEffect* effect, const Object& at) {
    if (!effect) return;
    effect->Self()->SetPosition(at.Position() + Vec3::Up * 0.12f);
    effect->Play();
  };
  if (_inHead) burst(HeadshotBurst.Get(), *body.Head);
  if (kills) burst(KillBurst.Get(), *body.SpineMid);

  // Straight back can hardly be seen from the front: he is twisted and tipped aside as well, left and right in turn.
  const Vec3 along = damage.Direction.Flat().Normalized();
  // The y of the last axis has the sign of the last side, so it serves as the memory for taking
  // turns.
  const float side = _joltAxis.y > 0 ? -0.7f : 0.7f;
  _joltAxis = (Cross(Vec3::Up, along) + (along + Vec3::Up) * side).Normalized();
  _joltLeft = kills ? 0 : JoltTime;
  Jolt();  // shots are fired after this frame's OnLateFrame
}

void HitFeedback::OnLateFrame() {
  if (_flashLeft > 0 && (_flashLeft -= Clock::GameStep()) <= 0) ShowOwnLooks();
  if (_fallLeft > 0 && (_fallLeft -= Clock::GameStep()) <= 0) Show(DeadLook.Get());
  _joltLeft -= std::min(_joltLeft, Clock::GameStep());
  Jolt();
}

// On top of this frame's pose.
void HitFeedback::Jolt() {
  if (_joltLeft <= 0) return;
  // Fades evenly: with 0.1 of 0.2 seconds left, 11 degrees have become 5.5, or 11 for the head.
  const float angle = JoltAngle * _joltLeft / JoltTime;
  Object& bone = *(_inHead ? Owner->Body->Head : Owner->Body->SpineMid);
  bone.SetRotation(Quat::AngleAxis(_inHead ? 2 * angle : angle, _joltAxis) * bone.Rotation());
}

void HitFeedback::Show(Material* look) {
  for (const Ref<engine::Renderer>& renderer : Renderers)
    if (renderer) renderer->SetSharedMaterial(look);
}

void HitFeedback::KeepOwnLooks() {
  for (size_t i = 0; i < _ownLooks.size(); ++i) {
    Ref<engine::Renderer>& renderer = Renderers[i];
    if (renderer && !renderer->Self()->IsBelow(Owner->Self())) {  // it has fallen off him
      renderer->SetSharedMaterial(DeadLook.Get());
      // The entry is emptied rather than erased, so that the indices still match _ownLooks.
      renderer = nullptr;
    }
    if (renderer) _ownLooks[i] = renderer->SharedMaterial();
  }
}

void HitFeedback::ShowOwnLooks() {
  for (size_t i = 0; i < _ownLooks.size(); ++i)
    if (Renderers[i]) Renderers[i]->SetSharedMaterial(_ownLooks[i].Get());
}

void HitFeedback::Describe(Type<HitFeedback>& type) {
  type.LateOrder(engine::Order::Followers);
  type.Field("Owner", &HitFeedback::Owner);
  type.Field("Renderers", &HitFeedback::Renderers);
  type.Field("HitLook", &HitFeedback::HitLook);
  type.Field("HeadshotLook", &HitFeedback::HeadshotLook);
  type.Field("KillLook", &HitFeedback::KillLook);
  type.Field("DeadLook", &HitFeedback::DeadLook);
  type.Field("HeadshotBurst", &HitFeedback::HeadshotBurst);
  type.Field("KillBurst", &HitFeedback::KillBurst);
  type.Field("FlashTime", &HitFeedback::FlashTime);
  type.Field("KillFlashTime", &HitFeedback::KillFlashTime);
  type.Field("FallTime", &HitFeedback::FallTime);
  type.Field("JoltAngle", &HitFeedback::JoltAngle);
  type.Field("JoltTime", &HitFeedback::JoltTime);
  type.Operation("OnHit", &HitFeedback::OnHit);
}
