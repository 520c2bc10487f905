#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/animation/Rig.h"
#include "engine/data/Assets.h"
#include "engine/data/ModelKey.h"

namespace engine {

class Problems;

enum class Limb { LeftHand, RightHand, LeftFoot, RightFoot };

// The states that an animator goes through, as data: content/data/animators/KEY.json.
//
// { "type": "AnimatorController",
//   "model": "soldier",                             // where clips and bones come from; without it only states run
//   "parameters": {
//     "Armed": false,                               // a bool
//     "Speed": 1.0,                                 // a float, thanks to its point
//     "Pose": { "None": -1, "Low": 0, "High": 1 },  // an int whose values have names; it starts as the first
//     "Throw": "trigger" },                         // set until a transition that asks for it is taken
//   "limbs": { "LeftHand": "handL/weaponL", "LeftFoot": "footL" },  // a hand and its socket; see Animator.h
//   "layers": [ {
//     "name": "Base", "ik": true,
//     "go": [ { "from": "Cover*", "to": "Run", "if": "Speed > 0.5" } ],
//     "states": {
//       "Idle": { "clip": "Idle", "loop": true },   // the layer starts in its first state
//       "Run": { "blend": "Speed", "clips": [["Walk", 0.5], ["Run", 1]], "loop": true, "tag": "Moving" },
//       "Cover.In": { "clip": "CoverIn", "then": "Cover.Loop", "events": { "Thud": 0.3 } } } } ] }
//
// Times of a state are normalised: 0 is its start, 1 its end.
//
// A layer, the lowest first:
//   name, states, go
//   weight      1; code may change it
//   mask        the bones that it moves: "chest" is the chest and all below it, "-head" takes the head out again
//   adds        puts what its clips change from their first pose on top of the lower layers, in place of covering them
//   ik          calls OnAnimatorIk
// A state; a name like "Primary.Idle" puts it into a group:
//   like        another state of the layer, without a "like" of its own, for all that this one doesn't say itself
//   clip        a clip of the model, or "other:Name" of another one
//   blend       one or two parameters that mix the "clips": [name, value] or [name, x, y], and behind them the clip's
//               own speed if it isn't 1. An empty name, or no clip at all, shows nothing: the lower layers show through
//   length      seconds; by default the clip's, or 1
//   start       0; the time at which it starts where nothing else is said
//   speed       1; speedBy names a parameter that it is multiplied with
//   offsetBy    names a parameter that shifts its clips in time
//   loop        false: it stays at its end
//   tag         a word for code to look at
//   then        the state that follows at its end, over "fade" seconds
//   events      texts for the ClipEventTarget on the animator's object, each with its time or a list of times
//   curves      float parameters that it writes, as keys of [time, value]; other states give their start value
//   path        how it takes the object along: keys of [time, x, y, z, yaw] in metres and degrees, from where it began.
//               The movement of the node that the controller names as "root" does the same, clip by clip
//   behaviours  see StateBehaviour.h
//   go          its transitions
// A transition; a layer's come before a state's own, the first that holds is taken, one a frame:
//   to
//   if          "Armed & !Hurt & Pose = High & Speed > 0.5 | Throw"; & binds closer than |
//   at          the time that the state must have reached; a loop must be passing it
//   fade        0.15 seconds, or "25%" of the length of the state that is left
//   start       the new state's time; "same" as the old one's; "turned": as far from its start as the old one is from
//               its end, for a movement that turns back half-way
//   firm        only code interrupts the fade
//   from        in a layer's: states, with * for any letters and "-Name*" for exceptions. By default all but "to"
class AnimatorController : public DataAsset {
 public:
  // --- what the animator reads ---
  enum class ParameterKind { Bool, Int, Float, Trigger };
  struct Parameter {
    std::string Name;
    uint32_t Hash;
    ParameterKind Kind;
    float Start;
    std::vector<std::pair<std::string, int>> Names;
  };
  struct Condition {
    enum Sign { Equal, Unequal, Less, AtMost, Greater, AtLeast } Is;
    int Parameter;
    float Value;
  };
  struct Transition {
    int To = -1;                // number in States
    std::vector<Condition> If;  // all must hold
    float Fade = 0.15f;
    bool FadeIsShare = false;  // of the old state's length
    float At = -1;             // none below 0
    float Start = 0;
    enum { AtStart, Same, Turned } From = AtStart;
    bool Firm = false;
  };
  static constexpr int MostSamples = 16;
  struct Sample {
    int Clip;  // number in the rig's Clips; -1 for nothing
    float X = 0, Y = 0;
    float Speed = 1;
  };
  struct ClipEvent {
    float Time;
    std::string Text;
  };
  struct CurveOf {
    int Parameter;
    Curve Values;
  };
  struct State {
    std::string Name, FullName;  // "Primary.Idle", "Weapon.Primary.Idle"
    uint32_t Hash, ShortHash, FullHash, Tag = 0;
    int Layer;
    float Length = 1;  // seconds; of a blend without a length, what the clips' own lengths give
    bool OwnLength = false;
    float Start = 0;
    float Speed = 1;
    int SpeedBy = -1, OffsetBy = -1, BlendX = -1, BlendY = -1;
    bool Loop = false;
    std::vector<Sample> Samples;
    std::vector<Transition> Go;
    std::vector<ClipEvent> Events;  // in order of time
    std::vector<CurveOf> Curves;
    RootPath Path;
    int FirstBehaviour = 0, BehaviourCount = 0;

    bool Is(uint32_t hash) const { return ShortHash == hash || Hash == hash || FullHash == hash; }
  };
  struct Layer {
    std::string Name;
    float Weight = 1;
    bool Adds = false, Ik = false;
    int FirstState = 0, StateCount = 0;
    std::vector<float> Shares;  // of each bone; empty: all of all
  };
  struct Behaviour {
    const TypeInfo* Type;
    Value Fields;
  };
  struct LimbBone {
    std::string Bone;  // the hand or foot; its two parents bend
    Pose Goal;         // how the goal stands to the bone
  };

  std::vector<Parameter> Parameters;
  std::vector<State> States;
  std::vector<Layer> Layers;
  std::vector<Behaviour> Behaviours;  // of all states, in their order
  std::vector<int> CurveParameters;   // those that some state's curves write
  std::array<LimbBone, 4> Limbs;      // by Limb
  engine::Rig Rig;

  int FindParameter(uint32_t hash) const;  // -1 when there is none
  // By the hash of its short name, its name or its full name. Layer -1 takes the first that has it. -1 when none has.
  int FindState(uint32_t hash, int layer = -1) const;
  int FindLayer(std::string_view name) const;

  static void Describe(Type<AnimatorController>& type);
  void OnLoaded() override;
  // Makes all of the above from the authored text, with the clips and bones of this model (null: states only).
  void Build(const ModelFile* model, Problems& problems);

  // The text as it was read.
  struct Text {
    engine::Value Value;
  };

 private:
  friend class ControllerReader;
  ModelKey _model;
  std::string _root;
  Text _parameters, _limbs, _layers;
};

template <>
struct SpecialKind<AnimatorController::Text> {
  static const Kind* Get();
};

}  // namespace engine
