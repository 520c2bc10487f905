#pragma once

#include <memory>
#include <vector>

#include "engine/animation/AnimatorController.h"
#include "engine/animation/PoseMixer.h"
#include "engine/animation/StateBehaviour.h"
#include "engine/animation/StateMachine.h"
#include "engine/base/Text.h"
#include "engine/scene/Component.h"

namespace engine {

// What names a state: its short name "Idle", its name "Primary.Idle", its full name "Weapon.Primary.Idle", or the
// HashOf any of these.
struct StateName {
  StateName(std::string_view text) : Hash(HashOf(text)), Text(text) {}
  StateName(const std::string& text) : StateName(std::string_view(text)) {}
  StateName(const char* text) : StateName(std::string_view(text)) {}
  StateName(int hash) : Hash(uint32_t(hash)) {}

  uint32_t Hash;
  std::string_view Text;  // for messages
};

// Gets the texts that states send at their times. One on the animator's object is enough.
class ClipEventTarget {
 public:
  virtual void Call(const std::string& text) = 0;

 protected:
  ~ClipEventTarget() = default;
};

// Plays an AnimatorController: runs its states and poses the bones, which are the objects below this one that are
// called like the model's. States run and tell of themselves whether the body is seen or not, and also without a model.
//
// Each frame, after OnFrame and routines: states go on by game time x Speed; behaviours and clip events hear of it, and
// may change anything; then OnRootMotion, the pose, OnAnimatorIk. Switched off, it leaves the bones alone; its states,
// parameters and behaviours wait as they are.
class Animator : public Component {
 public:
  Ref<AnimatorController> Controller;
  float Speed = 1;
  bool RootMotion = true;  // states that have a path move the object, unless a component takes OnRootMotion

  // --- parameters. An unknown name is reported once and does nothing; it reads as 0 ---
  void SetBool(std::string_view name, bool value);
  void SetInt(std::string_view name, int value);
  void SetFloat(std::string_view name, float value);
  // Goes towards the value, the same at any frame rate, and is 99 % there after `seconds`. Call it every frame.
  void SetFloat(std::string_view name, float value, float seconds, float step);
  void SetTrigger(std::string_view name);
  void ResetTrigger(std::string_view name);
  bool GetBool(std::string_view name) const;
  int GetInt(std::string_view name) const;
  float GetFloat(std::string_view name) const;

  // --- states. Layer -1 is the first that holds the state. An unknown state is reported once and does nothing ---
  // Fades from what is playing, also from within a fade, and also into the state that plays already: it starts again.
  void CrossFade(StateName state, float seconds, int layer = -1, float startSeconds = 0);
  // The same, over a part of the length of the state that is playing.
  void CrossFadeNormalized(StateName state, float part, int layer = -1, float startTime = 0);
  void Play(StateName state, int layer = -1, float startTime = 0);  // at once, from a normalised time
  void Rewind();                                                    // every layer to the start of its state
  bool HasState(StateName state, int layer = -1) const;

  struct StateInfo {
    uint32_t Tag = 0;  // HashOf its tag
    float Time = 0;    // normalised; past 1 in loops
    float Length = 0;  // seconds at speed 1
    const AnimatorController::State* State = nullptr;

    bool Is(StateName name) const { return State && State->Is(name.Hash); }
  };
  StateInfo CurrentState(int layer) const;  // during a fade, the state that is left
  StateInfo NextState(int layer) const;     // during a fade, the state that comes; else empty
  bool InTransition(int layer) const;

  int LayerCount() const;
  int FindLayer(std::string_view name) const;  // -1 when there is none
  float LayerWeight(int layer) const;
  void SetLayerWeight(int layer, float weight);  // from 0 to 1

  // This animator's own behaviours of one class, in the order of its states; the same for all its life.
  template <class T>
  std::vector<T*> Behaviours() const {
    std::vector<T*> found;
    for (const auto& behaviour : Ready().Behaviours)
      if (void* as = behaviour->Info()->As(behaviour.get(), IdOf<T>())) found.push_back(static_cast<T*>(as));
    return found;
  }

  // --- hands and feet, inside OnAnimatorIk ---
  // Where a limb is to go, in the world. Starts at the animated pose, with no weight. A hand's goal is where its socket
  // comes to be, with its forward along the socket's up and its up along the socket's right (left hand) or left (right
  // hand). A foot's goal is its sole, looking ahead when it stands flat. The limb bends as it is animated.
  struct LimbGoal {
    Vec3 Position;
    Quat Rotation;
    float PositionWeight = 0, RotationWeight = 0;
  };
  LimbGoal& Goal(Limb limb) { return _goals[size_t(limb)]; }

  // Finds the bones again, after some were put below the object.
  void Rebind();
  // Runs this animator by itself, for what must show its pose at once.
  void Update(float seconds);
  static void UpdateAll();  // for the frame loop

  static void Describe(Type<Animator>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Running {
    Ref<AnimatorController> Of;
    StateMachine Machine;
    size_t Told = 0;  // of the machine's notices
    PoseMixer Mixer;
    std::vector<std::unique_ptr<StateBehaviour>> Behaviours;
    std::vector<Ref<Object>> Bones;  // in the rig's order; missing ones are empty
    std::vector<Pose> Rest;          // how they stood before
    std::array<Ref<Object>, 4> Limbs;
    bool Bound = false;
  };
  Running& Ready() const;  // made when it is first needed
  float* Parameter(std::string_view name) const;
  int FindState(StateName name, int layer) const;
  const StateMachine::Layer* FindLayer(int layer) const;
  void Complain(std::string_view what, std::string_view name, const std::vector<std::string_view>& known) const;
  StateInfo InfoOf(const StateMachine::Visit& visit) const;
  void PlayByName(std::string_view state) { Play(state); }
  void FadeByName(std::string_view state, float seconds) { CrossFade(state, seconds); }

  void Tell();
  void Tell(Running& running, const StateMachine::Notice& notice);
  void Move();
  void ShowPose();
  void FindGoals();
  void BendLimbs();

  mutable std::shared_ptr<Running> _running;
  std::array<LimbGoal, 4> _goals;
};

}  // namespace engine
