#include "teammatch/ui/FlagTallyUI.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "teammatch/manager/FlagTally.h"

void FlagTallyUI::OnStart() {
  _tally = Scenes::FindFirst<FlagTally>();
  Get<engine::CanvasGroup>()->Alpha = _tally ? 1 : 0;
}

void FlagTallyUI::OnFrame() {
  if (!_tally) return;
  for (const auto& [marks, raised] : {std::pair(&Ours, _tally->Ours()), {&Theirs, _tally->Theirs()}})
    for (size_t i = 0; i < marks->size(); ++i) {
      engine::Image& mark = *(*marks)[i];
      mark.Self()->SetActive(int(i) < _tally->Needed);
      mark.Color.a = int(i) < raised ? 1 : Faint;
    }
}

void FlagTallyUI::Describe(Type<FlagTallyUI>& type) {
  type.Field("Ours", &FlagTallyUI::Ours);
  type.Field("Theirs", &FlagTallyUI::Theirs);
  type.Field("Faint", &FlagTallyUI::Faint);
}
