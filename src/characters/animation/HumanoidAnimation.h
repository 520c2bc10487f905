#pragma once

#include "Common.h"

namespace engine {
class Animator;
}
class AnimatorEventsListener;
class Humanoid;
class HumanoidBody;
class RootmotionHook;

// A humanoid's way to its animator; plays the blows that it takes.
class HumanoidAnimation : public Component {
 public:
  // A state that data names for code to play.
  struct AnimationState {
    std::string Name;
    int Hash = 0;          // 0: that of the name
    float OffsetTime = 0;  // where it starts: seconds for PlayState, normalised for PlayStateImmediately
    float BlendTime = 0;   // seconds
    int Layer = 0;

    int GetHash() const { return Hash ? Hash : int(engine::HashOf(Name)); }
    static void Describe(Type<AnimationState>& type);
  };

  float HitWeight = 0.825f;  // of the layer of blows
  int HitVariations = 6;

  void Init(Humanoid* owner);
  void OnHit(int hitType);
  void HinRandom() { OnHit(Random::Range(0, HitVariations)); }
  void PlayState(const AnimationState& state);
  void PlayStateImmediately(const AnimationState& state);
  bool IsInMoveLoop() const;  // his legs walk or run, or are fading to it

  engine::Animator* GetAnimator() const;
  RootmotionHook* Rootmotion() const;
  AnimatorEventsListener* EventsListener() const;

  static void Describe(Type<HumanoidAnimation>& type);

 protected:
  void OnFrame() override;

 private:
  Ref<HumanoidBody> _config;
  int _hitType = 0;
};
