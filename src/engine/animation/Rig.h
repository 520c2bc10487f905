#pragma once

#include <string>
#include <vector>

#include "engine/data/ModelFile.h"

namespace engine {

// How every bone of a rig stands, from its parent: the turns of all, and the places of those that also move.
struct BonePose {
  std::vector<Quat> Turns;
  std::vector<Vec3> Places;
};

// The same turn, written from the side of another one: only then can the two be mixed part by part.
constexpr Quat Sided(Quat turn, Quat other) {
  return Dot(turn, other) < 0 ? Quat{-turn.x, -turn.y, -turn.z, -turn.w} : turn;
}

// The way that a clip takes its whole body along, in evenly spaced steps from its start.
struct RootPath {
  std::vector<Pose> Steps;

  Pose At(float time) const;  // from 0 to 1
  Pose Between(double from,
               double to) const;  // seen from where it stood at `from`; later loops go on from earlier ones
};

// The bones that a controller poses, parents first, and its clips as evenly spaced poses of exactly these bones:
// sampling and blending are straight runs over flat arrays.
class Rig {
 public:
  struct Clip {
    float Length = 0;          // seconds
    int Count = 0;             // of poses, from its start to its end
    std::vector<Quat> Turns;   // Count times all bones
    std::vector<Vec3> Places;  // Count times all movers
    RootPath Path;             // empty unless the model's root moves in it
  };
  struct Wanted {
    const ModelFile* Model;
    const ModelFile::Clip* Clip;
    bool Adds;  // kept as what it changes from its first pose on, for layers that add
    bool operator==(const Wanted&) const = default;
  };

  std::vector<std::string> Bones;
  std::vector<int> Movers;  // numbers of the bones whose places some clip changes
  std::vector<Clip> Clips;  // in the order wanted

  // Poses what the clips move, what a skin hangs on and what lies between those, so that nothing which code turns after
  // the animation stays turned. `root` names the node whose movement becomes the clips' paths; empty for none.
  void Build(const ModelFile& model, const std::vector<Wanted>& wanted, std::string_view root);

  // The clip's pose at a time from 0 to 1.
  void Sample(const Clip& clip, float time, BonePose& pose) const;
};

}  // namespace engine
