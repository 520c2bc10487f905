#pragma once

#include "Common.h"

namespace engine {
class ParticleEffect;
}

// Gives weight to a train whose lead starts and stops at once, as a ParallelTrainController does: it follows softly,
// and takes along what lies loose on its decks, and the shells of its crew.
class TrainBody : public Component {
 public:
  Ref<Object> Lead;
  float Lag = 1;              // seconds, roughly
  Vec3 LoadCenter, LoadSize;  // the room above its decks, in its own space

  static inline Event<const TrainBody*, Vec3> Moving;  // by that way: for loose things that physics doesn't move
  bool Holds(Vec3 place) const;                        // in the world

  static void Describe(Type<TrainBody>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  engine::Bounds Load() const { return {LoadCenter, LoadSize / 2}; }

  Vec3 _velocity;
  std::vector<Ref<engine::ParticleEffect>> _pieces;  // solid ones; smoke stays behind
};
