/*
 * Checks how scene changes are requested and carried out: one at a time, by way of a loader scene
 * if wanted, and after a list of jobs. SceneLoaderContext carries the name of the wanted scene
 * from the request to the loader. The tests count frames, since the steps are spread over several
 * of them.
 */
#include <gtest/gtest.h>

#include "core/time/GameTime.h"
#include "missions/loading/ISceneLoaderJob.h"
#include "missions/loading/SceneLoaderBootstrap.h"
#include "missions/loading/SceneLoaderController.h"
#include "tests/World.h"

namespace {

TEST(SceneLoaderController, TakesOneRequest) {
  Scenes::Open("{}");
  auto* loader = Object::Create("Loader")->Add<SceneLoaderController>();
  int prepared = 0;
  loader->PrepareLoadEvent.Add(nullptr, [&] { ++prepared; });
  LogCatcher log;
  loader->LoadDirect("Nowhere");
  EXPECT_TRUE(log.Has("There is no scene \"Nowhere\""));
  std::string opened;
  Scenes::Loaded.Add(nullptr, [&](Scene* scene) { opened += scene->Name + " "; });
  loader->LoadDirect("Boot");
  loader->LoadDirect("AppLoad");
  // Three requests, two preparations: the unknown scene doesn't block the next request, but Boot,
  // once accepted, keeps AppLoad out.
  EXPECT_EQ(prepared, 2);
  EXPECT_EQ(SceneLoaderContext::NextSceneName, "Boot");
  Frame::Run(3);
  // Just the beginning is compared, because Boot may open further scenes within these frames.
  EXPECT_TRUE(opened.starts_with("Boot")) << opened;
}

TEST(SceneLoaderController, LeavesAPausedSceneByWayOfTheLoaderAndTimeRunsAgain) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Loader", "components": [ { "type": "SceneLoaderController", "View": "/View" } ] },
    { "name": "View", "active": false, "components": [ { "type": "SceneLoaderView" } ] } ] })");
  GameTimePauseRequest pause;
  // The test never withdraws this request, so time runs again at the end only if the change of
  // scene does away with it.
  GameTime::AddPauseRequest(&pause);
  Frame::Run();
  std::string opened;
  Scenes::Loaded.Add(nullptr, [&](Scene* scene) { opened += scene->Name + " "; });
  Scenes::FindFirst<SceneLoaderController>()->Load("Boot");
  Frame::Run(9);
  // After 9 frames the view is up but the old scene is still there, and the pause holds until it
  // is left.
  EXPECT_TRUE(opened.empty() && Scenes::FindFirst<SceneLoaderView>() && Clock::Scale() == 0);
  // Stops in the frame in which Boot is opened, before a scene after it could get into the list;
  // 20 frames are the limit.
  for (int i = 0; i < 20 && !opened.ends_with("Boot "); ++i) Frame::Run();
  EXPECT_EQ(opened, "SceneLoader Boot ");
  EXPECT_EQ(Clock::Scale(), 1);
}

struct Job : Component, ISceneLoaderJob {
  bool IsRun() const override { return Started && !Finished; }
  bool IsFinish() const override { return Finished; }
  // Keeps the frame number, so that the test can compare when two jobs began; 0 stands for not
  // started.
  void StartJob() override { Started = Clock::Frame(); }
  void CancelJob() override { Finished = true; }

  int64_t Started = 0;
  bool Finished = false;
};

TEST(SceneLoaderBootstrap, RunsItsJobsInTurnAndSaysWhenTheSceneIsMissing) {
  Types::Add<Job>();
  Scenes::Open("{}");
  Object* object = Object::Create("Loader");
  Job *quick = object->Add<Job>(), *slow = object->Add<Job>();
  quick->Finished = true;
  // The view and the null entry sit between the jobs to show that they neither stop the row nor
  // cost a frame: slow starts exactly one frame after quick.
  object->Add<SceneLoaderBootstrap>()->Jobs = {quick, object->Add<SceneLoaderView>(), nullptr, slow};
  SceneLoaderContext::Set("Nowhere");
  LogCatcher log;
  Frame::Run(20);
  EXPECT_EQ(slow->Started, quick->Started + 1);
  // The scene doesn't exist, but that may not be said while slow is still running.
  EXPECT_TRUE(log.Messages.empty());
  slow->Finished = true;
  Frame::Run(3);
  EXPECT_TRUE(log.Has("Scene 'Nowhere' is not in Build Settings."));
}

}  // namespace
