#include "progression/cases/RewardCardView.h"

#include "engine/base/Text.h"
#include "menus/widgets/ProgressBars.h"

void RewardCardView::Describe(Type<RewardCardView>& type) {
  type.Base<GameRewards::RewardItemView>();
  type.Field("TypeName", &RewardCardView::TypeName);
  type.Field("CountIconView", &RewardCardView::CountIconView);
  type.Field("ProgressView", &RewardCardView::ProgressView);
  type.Field("ProgressBarView", &RewardCardView::ProgressBarView);
  type.Field("ProgressTextView", &RewardCardView::ProgressTextView);
  type.Field("Back", &RewardCardView::Back);
  type.Field("Face", &RewardCardView::Face);
  type.Field("Tinted", &RewardCardView::Tinted);
  type.Field("TurnTime", &RewardCardView::TurnTime);
  type.Field("Suspense", &RewardCardView::Suspense);
  type.Field("TurnedEvent", &RewardCardView::TurnedEvent);
  type.Field("RareTurnedEvent", &RewardCardView::RareTurnedEvent);
}

void RewardCardView::SetData(const GameRewards::RewardData& reward) {
  RewardItemView::SetData(reward);
  NameView->SetText(engine::ToUpper(reward.Name));
  TypeName->SetText(engine::ToUpper(reward.Description));
  ItemShopData look;
  look.RarityType = reward.ItemRef ? reward.ItemRef->ShopData.RarityType : reward.RarityType;
  _rarity = std::max(int(look.RarityType), 0);
  for (Ref<engine::Image> image : Tinted) image->Color = look.GetRarityColor().WithAlpha(image->Color.a);
}

void RewardCardView::SetProgress(float value) { ProgressBarView->RightValue = value; }

Routine RewardCardView::TurnIE() {
  const float suspense = Suspense * float(_rarity);
  for (float time = 0; time < suspense; time += Clock::GameStep()) {
    Back->SetLocalAngles({0, 0, 5 * time / suspense * std::sin(time * 45)});
    co_await NextFrame();
  }
  Back->SetLocalAngles({});
  co_await FoldIE(Back, 1, 0);
  Back->SetActive(false);
  Face->SetActive(true);
  TurnedEvent.Raise();
  if (_rarity > 0) RareTurnedEvent.Raise();
  co_await FoldIE(Face, 0, 1);
}

Routine RewardCardView::FoldIE(Ref<Object> side, float from, float to) {
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), TurnTime / 2);
    side->SetLocalScale({std::sin(engine::Lerp(from, to, done) * engine::Pi / 2), 1, 1});
    co_await NextFrame();
  }
}
