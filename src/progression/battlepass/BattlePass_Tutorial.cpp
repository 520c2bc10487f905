/*
 * Runs the introduction as one timed routine: it locks the screen, tops up the player's points,
 * opens the dialog through the button's own PopupCaller and then unlocks and reports completion.
 */
#include "progression/battlepass/BattlePass_Tutorial.h"

#include "engine/ui/RectTransform.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "menus/widgets/PopupCaller.h"
#include "progression/battlepass/BattlePassManager.h"

namespace BattlePassModule {

// Adds only what is missing: with a first tier at 100, a player with 30 points gets 70, and one
// with 120 gets 0 rather than -20.
static void ReachFirstTier(BattlePass& pass) {
  if (pass.Config->Items.empty()) return;
  pass.AddPoints(std::max(0, AddCapped(pass.Config->Items[0]->RequiredPoints, -int64_t(pass.ExistsPoints()))));
}

void BattlePass_Tutorial::Describe(Type<BattlePass_Tutorial>& type) {
  type.Base<TutorialBasedPointer>();
  type.Field("Locker", &BattlePass_Tutorial::Locker);
  type.Field("OpenBPButton", &BattlePass_Tutorial::OpenBPButton);
  type.Field("CompleteEvent", &BattlePass_Tutorial::CompleteEvent);
}

void BattlePass_Tutorial::OnEnable() {
  HidePointer();
  HideCutout();
  StartRoutine(IntroduceIE());
}

Routine BattlePass_Tutorial::IntroduceIE() {
  const Ref<PopupCaller> caller = OpenBPButton->Get<PopupCaller>();
  Locker->Show();
  co_await NextFrame();
  co_await Seconds(0.1f);
  // Points come before the dialog, so the first tier is already within reach when the track opens.
  ReachFirstTier(*BattlePassManager::OfPlayer()->ActiveBattlePass);
  caller->CallReference();
  co_await NextFrame();
  Locker->Hide();
  CompleteEvent.Raise();
}

}  // namespace BattlePassModule
