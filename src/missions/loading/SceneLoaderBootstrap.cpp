/*
 * Works through the jobs between two scenes in a coroutine, each finished before the next starts,
 * and then loads the scene named in SceneLoaderContext.
 */
#include "missions/loading/SceneLoaderBootstrap.h"

#include "missions/loading/ISceneLoaderJob.h"
#include "missions/loading/SceneLoaderController.h"

void SceneLoaderBootstrap::Describe(Type<SceneLoaderBootstrap>& type) {
  type.Field("Jobs", &SceneLoaderBootstrap::Jobs);
}

void SceneLoaderBootstrap::OnStart() { StartRoutine(LoadIE()); }

Routine SceneLoaderBootstrap::LoadIE() {
  co_await NextFrame();
  for (size_t i = 0; i < Jobs.size(); ++i) {
    Ref<ISceneLoaderJob> job = dynamic_cast<ISceneLoaderJob*>(Jobs[i].Get());
    if (!job) continue;
    job->StartJob();
    // A job that has been destroyed counts as finished, or the next scene would wait forever.
    co_await Until([job] { return !job || job->IsFinish(); });
    co_await NextFrame();
  }
  const std::string& name = SceneLoaderContext::NextSceneName;
  if (Scenes::Load(name)) co_return;
  Log::Error(format("Scene '{}' is not in Build Settings.", name), this);
  Scenes::Failed.Raise();
}
