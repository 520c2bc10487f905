/*
 * Shows each side's count as a row of marks, drawn at the start and again whenever the tally
 * reports a change; without a tally the group turns transparent and nothing is listened to.
 */
#include "teammatch/ui/FlagTallyUI.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "teammatch/manager/FlagTally.h"

void FlagTallyUI::OnStart() {
  auto* tally = Scenes::FindFirst<FlagTally>();
  Get<engine::CanvasGroup>()->Alpha = tally ? 1 : 0;
  if (!tally) return;
  Show(*tally);
  tally->Changed.Add(this, [this, tally] { Show(*tally); });
}

void FlagTallyUI::Show(const FlagTally& tally) {
  for (const auto& [marks, raised] : {std::pair(&Ours, tally.Ours()), {&Theirs, tally.Theirs()}})
    for (size_t i = 0; i < marks->size(); ++i) {
      engine::Image& mark = *(*marks)[i];
      // With five marks, 3 needed and 1 raised: one full, two faint, two off.
      mark.Self()->SetActive(int(i) < tally.Needed);
      mark.Color.a = int(i) < raised ? 1 : Faint;
    }
}

void FlagTallyUI::Describe(Type<FlagTallyUI>& type) {
  type.Field("Ours", &FlagTallyUI::Ours);
  type.Field("Theirs", &FlagTallyUI::Theirs);
  type.Field("Faint", &FlagTallyUI::Faint);
}
