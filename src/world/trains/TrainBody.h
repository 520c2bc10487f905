#pragma once

#include "Common.h"

// Gives weight to a train whose lead starts and stops at once, as a ParallelTrainController does: it follows softly,
// and takes along what lies loose on its decks.
class TrainBody : public Component {
 public:
  Ref<Object> Lead;
  float Lag = 1;              // seconds, roughly
  Vec3 LoadCenter, LoadSize;  // the room above its decks, in its own space

  static void Describe(Type<TrainBody>& type);

 protected:
  void OnFrame() override;

 private:
  Vec3 _velocity;
};
