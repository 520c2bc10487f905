#pragma once

#include "shop/pages/TabbedShop.h"

class CharmPage;
class RewardedVideoController;

// Sells charms for the weapon in one slot, for money, gold or a number of videos. The selected one hangs on the
// soldier's weapon; one that is bought stays there. Its only tab is a CharmPage, and templates/menu/pages/charms the
// whole of it.
class CharmsShop : public TabbedShop {
 public:
  Ref<Object> BuyRewardBlock;
  Ref<engine::Button> RewardButton;     // bound by Init
  Ref<engine::Text> SummaryRewardView;  // "1/3"
  Ref<engine::Button> UnequipButton;
  std::string RewardedVideoPlacement = "Charm";
  Ref<RewardedVideoController> RewardedVideo;

  void Init(EquipmentPreviewController* previewController) override;
  void UpdateControls() override;

  // --- for its buttons ---
  void OnBuySelected() override;
  void OnUnequipSelected();

  static void Describe(Type<CharmsShop>& type);

 protected:
  void OnOpen(EquipmentViewState state) override;
  EquipmentPage SectionPage() const override { return EquipmentPage::Charms; }
  void Equip(ItemDataSO& item, const ShopPage* page) override;

 private:
  CharmPage& Page() const;
  void OnRewardButtonPressed();
  void OnRewardedVideoComplete();

  Ref<ItemDataSO> _pendingRewardItemData;  // whose video is running
};
