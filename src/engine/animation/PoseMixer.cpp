/*
 * Lays the layers of an animator over the rest pose, the lowest first. Each layer samples its
 * newest visit only: the pose it leaves is kept as a difference, taken when the visit begins and
 * faded out, so older states need no sampling. Between frames a layer remembers what it showed and
 * how much of it. The working poses are static and shared by all mixers, so calls must not
 * overlap, and a result has to be used before the next call.
 */
#include "engine/animation/PoseMixer.h"

#include <cmath>

namespace engine {

namespace {

// The static poses serve rigs of different sizes, so they are fitted before each use.
void Fit(BonePose& pose, const Rig& rig) {
  pose.Turns.resize(rig.Bones.size());
  pose.Places.resize(rig.Movers.size());
}

// Part by part, for turns that lie on one side; what comes out is made whole again when it is shown.
Quat Mixed(Quat a, Quat b, float part) {
  float own = 1 - part;
  return {a.x * own + b.x * part, a.y * own + b.y * part, a.z * own + b.z * part, a.w * own + b.w * part};
}

}  // namespace

// Returns the summed weight of the clips that show something. At 0 the pose has not been written
// and must not be read.
float PoseMixer::Sample(const AnimatorController& controller, const StateMachine& machine,
                        const StateMachine::Visit& visit, BonePose& pose) {
  const Rig& rig = controller.Rig;
  const AnimatorController::State& state = controller.States[size_t(visit.State)];
  double time = visit.Time + (state.OffsetBy < 0 ? 0 : machine.Parameters[size_t(state.OffsetBy)]);
  // Keeps the fraction, also for a negative shift: -0.2 becomes 0.8. Without a loop Rig::Sample
  // holds the time at the ends.
  if (state.Loop) time -= std::floor(time);
  static BonePose clip;
  Fit(clip, rig);
  float weights[AnimatorController::MostSamples], sum = 0;
  machine.Weigh(state, weights);
  for (size_t i = 0; i < state.Samples.size(); ++i) {
    // An empty sample adds nothing to the sum: at a weight of 0.6 beside a clip of 0.4 the result
    // is 0.4, and the lower layers keep the rest.
    if (state.Samples[i].Clip < 0 || weights[i] <= 0) continue;
    const Rig::Clip& source = rig.Clips[size_t(state.Samples[i].Clip)];
    if (sum == 0) {
      rig.Sample(source, float(time), pose);
    } else {
      rig.Sample(source, float(time), clip);
      // Keeps a running average. Weights 0.5, 0.3 and 0.2 mix the second in by 0.3 / 0.8 = 0.375
      // and the third by 0.2, which leaves each with its own share.
      float part = weights[i] / (sum + weights[i]);
      for (size_t bone = 0; bone < pose.Turns.size(); ++bone)
        pose.Turns[bone] = Mixed(pose.Turns[bone], Sided(clip.Turns[bone], pose.Turns[bone]), part);
      for (size_t mover = 0; mover < pose.Places.size(); ++mover)
        pose.Places[mover] += (clip.Places[mover] - pose.Places[mover]) * part;
    }
    sum += weights[i];
  }
  return sum;
}

const BonePose& PoseMixer::Mix(const AnimatorController& controller, const StateMachine& machine,
                               const std::vector<Pose>& rest) {
  const Rig& rig = controller.Rig;
  static BonePose pose, coming;
  Fit(pose, rig);
  Fit(coming, rig);
  for (size_t i = 0; i < rig.Bones.size(); ++i) pose.Turns[i] = rest[i].Rotation;
  for (size_t i = 0; i < rig.Movers.size(); ++i) pose.Places[i] = rest[size_t(rig.Movers[i])].Position;

  _layers.resize(machine.Layers.size());
  for (size_t number = 0; number < _layers.size(); ++number) {
    Layer& layer = _layers[number];
    Fit(layer.Gap, rig);  // at once, not when the layer first shows
    Fit(layer.Shown, rig);
    const AnimatorController::Layer& authored = controller.Layers[number];
    const StateMachine::Visit& visit = machine.Layers[number].Newest();
    if (visit.State < 0) continue;

    float there = Sample(controller, machine, visit, coming), come = SmoothStep(visit.Fade), coverBefore = layer.Cover;
    // A new number means a new visit, even to the same state. Shown still holds the last frame
    // here, including any fade under way, so the gap must be taken before it is overwritten.
    if (visit.Number != layer.Visit) {
      layer.Visit = visit.Number;
      layer.CoverBefore = layer.Cover;
      layer.Leaving = there > 0 && layer.Cover > 0 && come < 1;
      if (layer.Leaving) {
        // Gap * coming gives Shown again, so at come = 0 the new state looks just like the old
        // pose.
        for (size_t i = 0; i < coming.Turns.size(); ++i)
          layer.Gap.Turns[i] = Sided((layer.Shown.Turns[i] * coming.Turns[i].Inverse()).Normalized(), Quat::Identity);
        for (size_t i = 0; i < coming.Places.size(); ++i)
          layer.Gap.Places[i] = layer.Shown.Places[i] - coming.Places[i];
      }
    }
    // Going from a full layer to an empty state, a come of 0.25 leaves a cover of 0.75; from
    // nothing to a full state it gives 0.25.
    layer.Cover = there * come + layer.CoverBefore * (1 - come);
    if (layer.Cover <= 0) continue;

    if (there > 0) {  // otherwise what was shown last stands still while it goes
      if (layer.Leaving && come < 1) {
        for (size_t i = 0; i < coming.Turns.size(); ++i)
          coming.Turns[i] = Mixed(layer.Gap.Turns[i], Quat::Identity, come).Normalized() * coming.Turns[i];
        for (size_t i = 0; i < coming.Places.size(); ++i) coming.Places[i] += layer.Gap.Places[i] * (1 - come);
      }
      // Which way round a bone turns between this layer and those below is settled when it can't be seen, and then
      // kept.
      const BonePose& side = coverBefore > 0 && coverBefore < 1 ? layer.Shown : pose;
      // Added turns are mixed from the identity, so their side is chosen against that and not
      // against the lower layers.
      for (size_t i = 0; i < coming.Turns.size(); ++i)
        layer.Shown.Turns[i] = Sided(coming.Turns[i], authored.Adds ? Quat::Identity : side.Turns[i]);
      layer.Shown.Places = coming.Places;
    }

    float part = layer.Cover * machine.Layers[number].Weight;
    if (part <= 0) continue;
    const BonePose& shown = layer.Shown;
    auto share = [&](size_t bone) { return authored.Shares.empty() ? part : part * authored.Shares[bone]; };
    for (size_t i = 0; i < pose.Turns.size(); ++i) {
      float own = share(i);
      if (own <= 0) continue;
      // The change goes on the right, in the bone's own frame, to match Rig::Build, which stores
      // first.Inverse() * pose.
      if (authored.Adds) pose.Turns[i] = pose.Turns[i] * Mixed(Quat::Identity, shown.Turns[i], own).Normalized();
      else pose.Turns[i] = own >= 1 ? shown.Turns[i] : Mixed(pose.Turns[i], shown.Turns[i], own);
    }
    for (size_t i = 0; i < pose.Places.size(); ++i) {
      // Shares are by bone, places by mover; Movers leads from one to the other.
      float own = share(size_t(rig.Movers[i]));
      pose.Places[i] += (authored.Adds ? shown.Places[i] : shown.Places[i] - pose.Places[i]) * own;
    }
  }
  return pose;
}

}  // namespace engine
