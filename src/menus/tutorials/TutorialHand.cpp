/*
 * Places the finger and its ripple afresh in every late frame, from nothing but the real time
 * since the object was switched on.
 */
#include "menus/tutorials/TutorialHand.h"

#include "engine/ui/Image.h"

void TutorialHand::OnLateFrame() {
  constexpr float Travel = 0.14f, RippleTime = 0.7f;  // seconds: down or up; of one ring
  constexpr Vec2 Lifted{26, -34};
  const float period = std::max(Period, 4 * Travel), time = float(std::fmod(Clock::Real() - _since, period));
  // The time down lies in the middle of the period: with 1 second and a share of 0.3 the finger
  // lands at 0.35 and leaves at 0.65, having started down at 0.21 and being fully up again at
  // 0.79.
  const float lands = (1 - DownShare) * period / 2, leaves = period - lands;
  float down = DownShare >= 1 ? 1 : engine::SmoothStep(std::min(time - lands, leaves - time) / Travel + 1);

  float turn = time / period * 2 * engine::Pi;
  Vec2 tip = Sweep * Vec2{std::sin(turn), std::sin(2 * turn)};
  Finger->SetAnchoredPosition(tip + Lifted * (1 - down));
  Finger->Self()->SetLocalScale(Vec3::One * engine::Lerp(1.14f, 1, down));

  // A whole number of rings, so that the last is complete as the finger leaves: 2.1 seconds down
  // give three, 0.3 seconds give one quicker ring.
  float rings = std::max(1.f, std::round((leaves - lands) / RippleTime));
  float spread = engine::Repeat(engine::InverseLerp(lands, leaves, time) * rings, 1);
  Ripple->Area()->SetAnchoredPosition(tip);
  Ripple->Self()->SetLocalScale(Vec3::One * engine::Lerp(0.3f, 1, spread));
  Ripple->SetAlpha(time > lands && time < leaves ? 1 - spread * spread : 0);
}

void TutorialHand::Describe(Type<TutorialHand>& type) {
  type.Field("Finger", &TutorialHand::Finger);
  type.Field("Ripple", &TutorialHand::Ripple);
  type.Field("Period", &TutorialHand::Period);
  type.Field("DownShare", &TutorialHand::DownShare);
  type.Field("Sweep", &TutorialHand::Sweep);
}
