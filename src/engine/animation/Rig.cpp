/*
 * Turns the clips of one or more models into tables of poses at even times, so that playing one
 * needs no search for keys. Build picks the bones that matter, matches them to each clip's model
 * by name and fills the tables; Sample then mixes two neighbouring poses. The movement of the root
 * node goes into a path of its own, which RootPath reads as the way between two times. A pose
 * given to Sample must already have the sizes of Bones and Movers.
 */
#include "engine/animation/Rig.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float PosesPerSecond = 30;

// Needs at least one key, and times in rising order. Before the first and after the last key it
// holds that key. Between them the next time is truly later than the one before, so two keys at
// the same time don't divide by 0.
template <class T, class Mixer>
T KeyAt(const std::vector<float>& times, const std::vector<T>& keys, float time, Mixer mix) {
  size_t next = size_t(std::upper_bound(times.begin(), times.end(), time) - times.begin());
  if (next == 0) return keys.front();
  if (next == keys.size()) return keys.back();
  return mix(keys[next - 1], keys[next], (time - times[next - 1]) / (times[next] - times[next - 1]));
}

// What has no keys keeps the value of the given pose.
Pose PoseAt(const ModelFile::Track* track, Pose pose, float time) {
  if (track && !track->Rotations.empty()) pose.Rotation = KeyAt(track->RotationTimes, track->Rotations, time, &Nlerp);
  if (track && !track->Positions.empty())
    pose.Position = KeyAt(track->PositionTimes, track->Positions, time,
                          [](Vec3 a, Vec3 b, float part) { return Lerp(a, b, part); });
  return pose;
}

}  // namespace

Pose RootPath::At(float time) const {
  if (Steps.empty()) return {};
  // With 5 steps a time of 0.6 gives 2.4: step 2, and 0.4 of the way to step 3.
  float at = Clamp01(time) * float(Steps.size() - 1);
  size_t step = std::min(size_t(at), Steps.size() - 1), next = std::min(step + 1, Steps.size() - 1);
  const Pose &a = Steps[step], &b = Steps[next];
  return {Lerp(a.Position, b.Position, at - float(step)), Nlerp(a.Rotation, b.Rotation, at - float(step)), Vec3::One};
}

Pose RootPath::Between(double from, double to) const {
  if (Steps.empty() || to <= from) return {};
  double loop = std::floor(from), last = std::floor(to);
  // The way is told from where the object stood at `from`. From 0.8 to 2.3 it undoes At(0.8), goes
  // through At(1) twice for the two ends it passes, and adds At(0.3). A `to` of exactly 1 stays
  // At(1) and doesn't begin a new round.
  Pose way = At(float(from - loop)).Inverse();
  for (; loop < last && to > loop + 1; ++loop) way = way * At(1);
  return way * At(float(to - loop));
}

void Rig::Build(const ModelFile& model, const std::vector<Wanted>& wanted, std::string_view root) {
  // Nodes of the main model come first and keep their order: parents before their children.
  struct Found {
    std::string Name;
    bool Turns = false, Moves = false;
  };
  std::vector<Found> found;
  for (const ModelFile::Node& node : model.Nodes) found.push_back({node.Name});
  // The first entries of found have the numbers of the model's nodes, so a bone's node can index
  // it. Nodes known only to other models are appended behind them.
  for (const ModelFile::Mesh& mesh : model.Meshes)
    for (const ModelFile::Bone& bone : mesh.Bones) found[size_t(bone.Node)].Turns = true;
  for (const Wanted& want : wanted)
    for (const ModelFile::Track& track : want.Clip->Tracks) {
      const std::string& name = want.Model->Nodes[size_t(track.Node)].Name;
      if (name == root) continue;
      // By name, since a clip of another model numbers its nodes differently.
      auto at = std::find_if(found.begin(), found.end(), [&](const Found& bone) { return bone.Name == name; });
      if (at == found.end()) at = found.insert(found.end(), {name});
      at->Turns = true;
      at->Moves |= !track.Positions.empty();
    }
  // A bone in the middle of a chain may have neither skin nor keys.
  auto parentOf = [&](int node) { return model.Nodes[size_t(node)].Parent; };
  // Runs from children to parents. In a chain where only the hip and the hand turn, the hand marks
  // its parent because the hip lies above, that one marks the next, and so on up to the hip. Nodes
  // above the topmost turning one stay out.
  for (int node = int(model.Nodes.size()) - 1; node >= 0; --node) {
    if (!found[size_t(node)].Turns || parentOf(node) < 0) continue;
    for (int above = parentOf(node); above >= 0; above = parentOf(above))
      found[size_t(parentOf(node))].Turns |= found[size_t(above)].Turns;
  }
  Bones.clear();
  Movers.clear();
  for (const Found& bone : found) {
    if (!bone.Turns) continue;
    // Numbers in Bones, and rising, which lets the filling below walk through both lists together.
    if (bone.Moves) Movers.push_back(int(Bones.size()));
    Bones.push_back(bone.Name);
  }

  Clips.clear();
  for (const Wanted& want : wanted) {
    const ModelFile& source = *want.Model;
    auto track = [&](int node) -> const ModelFile::Track* {
      for (const ModelFile::Track& each : want.Clip->Tracks)
        if (each.Node == node) return &each;
      return nullptr;
    };
    Clip clip;
    clip.Length = want.Clip->Duration;
    // Both ends are included: 1 second gives 31 poses, no length gives one. The times are spread
    // over the true length, so the last pose lies on the clip's end even after rounding.
    clip.Count = std::max(1, int(std::lround(clip.Length * PosesPerSecond)) + 1);
    auto time = [&](int pose) { return clip.Count > 1 ? clip.Length * float(pose) / float(clip.Count - 1) : 0; };
    clip.Turns.resize(size_t(clip.Count) * Bones.size());
    clip.Places.resize(size_t(clip.Count) * Movers.size());
    for (size_t bone = 0, mover = 0; bone < Bones.size(); ++bone) {
      // A bone that this clip's model lacks gets a default pose; one that is there without keys
      // gets that model's rest pose.
      int node = source.FindNode(Bones[bone]);
      bool moves = mover < Movers.size() && Movers[mover] == int(bone);
      const ModelFile::Track* keys = node < 0 ? nullptr : track(node);
      Pose rest = node < 0 ? Pose() : source.Nodes[size_t(node)].Local;
      Pose first = PoseAt(keys, rest, 0);
      for (int i = 0; i < clip.Count; ++i) {
        Pose pose = PoseAt(keys, rest, time(i));
        Quat& turn = clip.Turns[size_t(i) * Bones.size() + bone];
        turn = want.Adds ? first.Rotation.Inverse() * pose.Rotation : pose.Rotation;
        // Neighbouring poses lie on one side, so that sampling needn't look.
        if (i) turn = Sided(turn, clip.Turns[size_t(i - 1) * Bones.size() + bone]);
        if (moves)
          clip.Places[size_t(i) * Movers.size() + mover] = want.Adds ? pose.Position - first.Position : pose.Position;
      }
      mover += moves;
    }
    if (int node = root.empty() ? -1 : source.FindNode(root); node >= 0)
      if (const ModelFile::Track* keys = track(node)) {
        // Undoing the first pose makes the path begin at nothing: a root that goes from z = 1 to z
        // = 4 without turning gives 0 to 3. Without keys the path stays empty, which means no
        // movement.
        Pose start = PoseAt(keys, source.Nodes[size_t(node)].Local, 0).Inverse();
        for (int i = 0; i < clip.Count; ++i)
          clip.Path.Steps.push_back(start * PoseAt(keys, source.Nodes[size_t(node)].Local, time(i)));
      }
    Clips.push_back(std::move(clip));
  }
}

void Rig::Sample(const Clip& clip, float time, BonePose& pose) const {
  float at = Clamp01(time) * float(clip.Count - 1);
  // Stops one short of the last pose, so that there is a pose behind it: at time 1 of 31 poses,
  // step is 29 and part is 1. A single pose is mixed with itself.
  int step = std::min(int(at), std::max(clip.Count - 2, 0));
  float part = at - float(step), own = 1 - part;
  size_t next = clip.Count > 1 ? 1 : 0, bones = Bones.size(), movers = Movers.size();
  const Quat *a = clip.Turns.data() + size_t(step) * bones, *b = a + next * bones;
  // The turns are not normalised here; Build has put neighbours on one side, so a plain mix takes
  // the short way.
  for (size_t i = 0; i < bones; ++i)
    pose.Turns[i] = {a[i].x * own + b[i].x * part, a[i].y * own + b[i].y * part, a[i].z * own + b[i].z * part,
                     a[i].w * own + b[i].w * part};
  const Vec3 *c = clip.Places.data() + size_t(step) * movers, *d = c + next * movers;
  for (size_t i = 0; i < movers; ++i) pose.Places[i] = c[i] * own + d[i] * part;
}

}  // namespace engine
