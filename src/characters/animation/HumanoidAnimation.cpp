/*
 * Plays hits and named states on the animator that the humanoid's body refers to. Init stores the
 * body, and the getters and players all go through it, so it has to run first. OnHit only notes
 * the kind of hit and starts the state; OnFrame then carries the kind to the animator.
 */
#include "characters/animation/HumanoidAnimation.h"

#include "characters/humanoid/HumanoidParts.h"

void HumanoidAnimation::Init(Humanoid* owner) {
  _config = owner->Body;
  int layer = _config->AnimatorLayersConfig->HitIndex;
  // Layers count from 0, so with 5 layers an index of 5 is skipped: such an animator has no layer
  // for hits.
  if (layer < GetAnimator()->LayerCount()) GetAnimator()->SetLayerWeight(layer, HitWeight);
}

void HumanoidAnimation::OnFrame() {
  // Written every frame because the damped form moves only part of the way to the target with each
  // step.
  if (_config) GetAnimator()->SetFloat("HitType", float(_hitType), 0.1f, Clock::GameStep());
}

void HumanoidAnimation::OnHit(int hitType) {
  _hitType = hitType;
  GetAnimator()->CrossFade("Hit", 0.2f);
}

void HumanoidAnimation::PlayState(const AnimationState& state) {
  GetAnimator()->CrossFade(state.GetHash(), state.BlendTime, state.Layer, state.OffsetTime);
}

// Ignores BlendTime, as the state is entered without a fade.
void HumanoidAnimation::PlayStateImmediately(const AnimationState& state) {
  GetAnimator()->Play(state.GetHash(), state.Layer, state.OffsetTime);
}

bool HumanoidAnimation::IsInMoveLoop() const {
  static const uint32_t HashTag_MoveLoop = engine::HashOf("MoveLoop");
  // Asking for the next state too makes this true from the start of a fade into the loop, and the
  // current one keeps it true until a fade out has ended.
  return GetAnimator()->CurrentState(0).Tag == HashTag_MoveLoop || GetAnimator()->NextState(0).Tag == HashTag_MoveLoop;
}

engine::Animator* HumanoidAnimation::GetAnimator() const { return &*_config->GetAnimator; }
RootmotionHook* HumanoidAnimation::Rootmotion() const { return _config->RootmotionHook.Get(); }
AnimatorEventsListener* HumanoidAnimation::EventsListener() const { return _config->EventsListener.Get(); }

void HumanoidAnimation::AnimationState::Describe(Type<AnimationState>& type) {
  type.Field("Name", &AnimationState::Name);
  type.Field("Hash", &AnimationState::Hash);
  type.Field("OffsetTime", &AnimationState::OffsetTime);
  type.Field("BlendTime", &AnimationState::BlendTime);
  type.Field("Layer", &AnimationState::Layer);
}

void HumanoidAnimation::Describe(Type<HumanoidAnimation>& type) {
  type.FrameOrder(engine::Order::BodyAnimation);
  type.Field("HitWeight", &HumanoidAnimation::HitWeight);
  type.Field("HitVariations", &HumanoidAnimation::HitVariations);
  type.Operation("OnHit", &HumanoidAnimation::OnHit);
  type.Operation("HinRandom", &HumanoidAnimation::HinRandom);
}
