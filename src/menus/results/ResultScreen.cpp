/*
 * Runs the common part of a result screen in two stages. A derived screen fills _rewards and calls
 * ShowView, which clears away the last showing, then awaits PresentIE from its own routine and
 * switches the buttons on itself. The cards are made in the order of _rewards, so an index fits
 * both lists.
 */
#include "menus/results/ResultScreen.h"

#include "core/audio/GlobalAudio.h"
#include "core/screens/UIScreenView.h"
#include "engine/render/cameras/Camera.h"
#include "items/rewards/RewardItemView.h"
#include "menus/effects/SimpleUIAnimator.h"
#include "menus/results/RewardsBlockView.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/MainCameraSM.h"

void ResultScreen::Describe(Type<ResultScreen>& type) {
  type.Field("ShowAudio", &ResultScreen::ShowAudio);
  type.Field("RewardsBlock", &ResultScreen::RewardsBlock);
  type.Field("RewardViewTemplate", &ResultScreen::RewardViewTemplate);
  type.Field("FirstCardDelay", &ResultScreen::FirstCardDelay);
  type.Field("CardInterval", &ResultScreen::CardInterval);
  type.Field("DailyMissionsRoot", &ResultScreen::DailyMissionsRoot);
  type.Field("ShowControllsDelay", &ResultScreen::ShowControllsDelay);
  type.Field("ControllsRoot", &ResultScreen::ControllsRoot);
}

void ResultScreen::ShowView() {
  // The view is looked up at the first showing, and this test also keeps OnShowed from being added
  // again at later ones.
  if (!_screenView) {
    _screenView = Get<Vask::UISystem::UIScreenView>();
    _screenView->ShowedEvent.Add(this, &ResultScreen::OnShowed);
  }
  // Ends what an earlier showing left running, such as a wait that would bring the buttons too
  // soon. Routines for the new showing must be started after this call.
  StopAllRoutines();
  _levelManager = LevelManager::Current;
  RewardsBlock->Self()->SetActive(false);
  ControllsRoot->SetActive(false);
  _screenView->Show();
}

void ResultScreen::OnShowed() {
  if (!MainCameraSM::Instance) return;
  // The main camera is switched off once the view reports that it has been shown, not when it is
  // asked to show.
  if (engine::Camera* camera = MainCameraSM::Instance->RenderCamera()) camera->SetEnabled(false);
}

void ResultScreen::FillRewards() {
  RewardsBlock->ClearItems();
  RewardsBlock->Self()->SetActive(true);
  // With the default values the cards enter at 0.45, 0.61 and 0.77 seconds, and so on.
  float delay = FirstCardDelay;
  for (const GameRewards::RewardData& reward : _rewards) {
    GameRewards::RewardItemView* card = RewardsBlock->AddNewItem(RewardViewTemplate.Get());
    card->SetData(reward);
    // A card without an animator gets no delayed entrance, but still takes its turn in the timing.
    if (auto* entrance = card->Get<SimpleUIAnimator>()) entrance->Show(delay);
    delay += CardInterval;
  }
}

Routine ResultScreen::PresentIE() {
  if (ShowAudio && GlobalAudio::Instance) GlobalAudio::Instance->System->PlayOneShot(ShowAudio);
  if (DailyMissionsRoot) DailyMissionsRoot->SetActive(false);
  FillRewards();
  co_await NextFrame();  // the strip knows its length
  RewardsBlock->ScrollToEnd();
  co_await Seconds(ShowControllsDelay);
}
