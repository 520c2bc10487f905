#pragma once

#include "items/rewards/RewardItemView.h"

class ProgressView;

// The large card of a case's opening. It comes with its back up and turns over; one that is rare or better trembles
// first, the longer the rarer.
class RewardCardView : public GameRewards::RewardItemView {
 public:
  Ref<engine::Text> TypeName;  // the reward's description
  Ref<engine::Image> CountIconView;
  Ref<Object> ProgressView;  // holds the next two, for a reward that is a step towards something
  Ref<::ProgressView> ProgressBarView;
  Ref<engine::Text> ProgressTextView;

  Ref<Object> Back, Face;
  std::vector<Ref<engine::Image>> Tinted;     // take the rarity's colour
  float TurnTime = 0.3f;                      // seconds
  float Suspense = 0.35f;                     // seconds for each step of rarity
  SceneEvent<> TurnedEvent, RareTurnedEvent;  // its face shows; the second follows for a rare one

  void SetData(const GameRewards::RewardData& reward) override;
  void SetProgress(float value);
  void SetProgressText(std::string_view text) { ProgressTextView->SetText(text); }

  static void Describe(Type<RewardCardView>& type);

 protected:
  void OnStart() override { StartRoutine(TurnIE()); }

 private:
  Routine TurnIE();
  Routine FoldIE(Ref<Object> side, float from, float to);

  int _rarity = 0;  // steps above the common
};
