/*
 * Makes the animation part known to the engine: its types, a loader that makes an AnimationClip
 * out of a model's clip, and the step of the frame in which animators are updated.
 */
#include "engine/Engine.h"
#include "engine/animation/AimSolver.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/animation/BezierSpline.h"
#include "engine/animation/Timeline.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

// The key "soldier:Run" loads the model "soldier" and looks for its clip "Run", of which only the
// length is taken over. A key without a colon, or a model that doesn't load, gives null, while a
// missing clip in a loaded model throws.
Referable* MakeClip(const std::string& key, const std::filesystem::path&) {
  size_t colon = key.find(':');
  std::shared_ptr<const ModelFile> model = colon == std::string::npos ? nullptr : ModelFile::Load(key.substr(0, colon));
  if (!model) return nullptr;
  for (const ModelFile::Clip& clip : model->Clips)
    if (clip.Name == std::string_view(key).substr(colon + 1)) {
      auto* made = new AnimationClip;
      made->Length = clip.Duration;
      return made;
    }
  throw std::runtime_error(format("it has no clip \"{}\"", key.substr(colon + 1)));
}

}  // namespace

void RegisterAnimation() {
  Types::Add<StateBehaviour, AnimationClip, AnimatorController, Animator, AimSolver>();
  Types::Add<BezierSpline, BezierWalker>();
  Types::Add<TimelineTrack, AnimationTrack, TimelineAsset, TimelineDirector>();
  Assets::AddLoader(
      {.Type = IdOf<AnimationClip>(), .Folder = "models", .Endings = {".glb"}, .Make = &MakeClip, .Prefix = ""});
  Frame::At(Step::Animation, &Animator::UpdateAll);
}

}  // namespace engine
