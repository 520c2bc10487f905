#pragma once

#include "core/screens/SpritesListSO.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/rewards/RewardData.h"

class PulseScaleEffect;

namespace GameRewards {

// The card of one reward. Any of its parts may be none.
class RewardItemView : public Component {
 public:
  Ref<engine::Text> NameView, CountView;
  Ref<engine::Text> MultiplierView;  // hidden unless there is one
  Ref<engine::Image> IconView, RarityFrameView;
  Ref<SpritesListSO> RarityFrames;  // one a rarity, from COMMON on
  Ref<PulseScaleEffect> PulseEffect;

  virtual void SetData(const RewardData& reward);
  void SetMultiplier(int multiplier);  // "x2"; nothing for 0 and less
  bool CanSetRarityFrame() const { return RarityFrameView && RarityFrames; }
  void SetRarityFrame(ItemRarityTypes rarity);  // the first frame for one that has none
  void PlayPulse();

  static void Describe(Type<RewardItemView>& type);
};

}  // namespace GameRewards
