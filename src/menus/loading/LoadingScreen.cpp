/*
 * Shows startup progress across scene changes and fades out once startup is over. Progress events
 * set the bar's goal, scene loads decide whether to leave, and OnFrame moves bar and fade towards
 * both. The fade doesn't wait for a full bar.
 */
#include "menus/loading/LoadingScreen.h"

#include "core/startup/AppLoader.h"
#include "core/startup/Boot.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "sdk/kernel/Tessaro.h"

void LoadingScreen::Describe(Type<LoadingScreen>& type) {
  type.Field("Group", &LoadingScreen::Group);
  type.Field("Picture", &LoadingScreen::Picture);
  type.Field("Bar", &LoadingScreen::Bar);
  type.Field("Tip", &LoadingScreen::Tip);
  type.Field("Tips", &LoadingScreen::Tips);
  type.Field("Preload", &LoadingScreen::Preload);
  type.Field("FillTime", &LoadingScreen::FillTime);
  type.Field("FadeTime", &LoadingScreen::FadeTime);
}

void LoadingScreen::OnCreate() {
  // The search finds this one too, so more than one means another exists. It leaves before
  // subscribing to anything.
  if (Scenes::FindAll<LoadingScreen>().size() > 1) return Object::Destroy(Self());  // a restart: the first one stays
  Self()->KeepAcrossScenes();
  for (const AssetReference& model : Preload) engine::Assets::LoadAsync<Object>(model.Key);
  _pictureSize = Picture->SizeDelta();
  if (!Tips.empty()) Tip->SetText(Tips[size_t(Random::Range(0, int(Tips.size())))]);
  Bar->SetFillAmount(0);
  // Picks up progress made before the subscription below.
  _progress = Tessaro::CurrentInitializationProgress();
  Tessaro::InitializationProgress.Add(this, &LoadingScreen::OnProgress);
  Scenes::Loaded.Add(this, &LoadingScreen::OnSceneLoaded);
}

void LoadingScreen::OnSceneLoaded(engine::Scene*) {
  // Stays as long as either startup component is found.
  _isLeaving = !Scenes::FindFirst<Boot>() && !Scenes::FindFirst<Vask::AppBootSystem::AppLoader>();
}

void LoadingScreen::OnFrame() {
  engine::Rect screen = Picture->Parent()->Rect();
  // The larger ratio covers the screen without distortion: 1000 x 500 on 1200 x 800 takes 1.6 and
  // becomes 1600 x 800.
  Picture->SetSizeDelta(_pictureSize * std::max(screen.width / _pictureSize.x, screen.height / _pictureSize.y));
  // FillTime is the time for a whole bar, however far the goal jumps.
  Bar->SetFillAmount(engine::MoveTowards(Bar->FillAmount, _progress, Clock::RealStep() / FillTime));
  if (!_isLeaving) return;
  Group->SetAlpha(Group->Alpha - Clock::RealStep() / FadeTime);
  if (Group->Alpha <= 0) Object::Destroy(Self());
}
