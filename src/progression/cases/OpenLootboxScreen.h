#pragma once

#include "progression/cases/CasePopup.h"

class ImageVideo;
class ImageVideoEvent;
class RewardCardView;
namespace engine {
class Text;
}
namespace Vask::UISystem {
class DialogPopup;
class UIScreenView;
}  // namespace Vask::UISystem

// Opens a case. The loot is rolled and granted and the case is gone in the first frame, as one write; the film, the
// cards one by one and the list of them all only show what he already has.
class OpenLootboxScreen : public CasePopup {
 public:
  Ref<ImageVideo> OpenVideoView;
  Ref<ImageVideoEvent> OpenVideoEvent;  // the moment of the film at which the first card comes
  Ref<Object> HeaderBlock;
  Ref<engine::Text> RareTypeText, BoxTypeText;
  bool AutoOpenOnEnable = false;
  Ref<Object> CardViewContainer;
  Ref<RewardCardView> CardViewTemplate;
  Ref<Object> SkipControll, ControllsBlock;  // while the cards come, and after them
  Ref<Vask::UISystem::UIScreenView> StartScreen, WaitScreen, GetRewardScreen;
  SceneEvent<> OpenedEvent;  // in the frame in which the loot is granted
  SceneEvent<> EndEvent;     // he has claimed

  void OpenClick();  // once for each Init
  void OnOpenVideoEnd() { _videoEnd = true; }
  void RewardNextClick() { _rewardOpenNext = true; }
  void RewardsSkipClick() { _rewardsOpeningSkip = true; }
  void Claim() { EndOpening(); }
  void EndOpening();

  static void Describe(Type<OpenLootboxScreen>& type);

 protected:
  void OnInit() override;
  void OnEnable() override;

 private:
  std::vector<GameRewards::RewardData> Grant();
  Routine OpenIE();
  Routine RevealIE(const GameRewards::RewardData& reward);

  bool _videoEnd = false, _rewardsOpeningStarted = false, _rewardOpenNext = false, _rewardsOpeningSkip = false;
};

// Opens a new case of some kind at once, without a slot.
class CaseOpener : public Component {
 public:
  AssetReference OpenScreen;
  std::string Placement;

  // Nothing while its last dialog is on its way or still there.
  void OpenCase(LootboxDataSO* lootboxData, CaseData::UnlockTypes unlockType, int price, bool autoOpen);
  void OpenCase(LootboxDataSO* lootboxData) { OpenCase(lootboxData, CaseData::UnlockTypes::UnlockPurchase, 0, false); }
  void OnCaseOpened();
  static std::shared_ptr<CaseData> BuildCase(LootboxDataSO* lootboxData) {
    return std::make_shared<CaseData>(lootboxData);
  }

  static void Describe(Type<CaseOpener>& type);

 private:
  Ref<Vask::UISystem::DialogPopup> _currentPopup;
  bool _waitPopup = false;
};
