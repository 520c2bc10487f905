#pragma once

#include "items/catalogue/ItemsListSO.h"
#include "shop/equipment/EquipmentScreenSection.h"

class ButtonContent;
class CharmItemView;
class EquipmentPreviewController;
class ItemCardView;
class RewardedVideoController;
namespace engine {
class Button;
class Text;
}  // namespace engine

// Sells charms for the weapon in one slot, for money, gold or a number of videos. The selected one hangs on the
// soldier's weapon; one that is bought stays there. It opens with the equipped charm selected, or else with the first
// that can be. templates/menu/pages/charms is the whole of it.
class CharmsShop : public EquipmentScreenSection {
 public:
  enum class ControlsState { NonSelected = 0, Locked = 1, Buy = 2, Purchased = 3 };

  EquipmentSlotTypes SlotType = EquipmentSlotTypes::Main;  // set when it is opened
  std::string Placement = "store";                         // where its purchases are said to have been made
  Ref<Object> ItemsRoot;                                   // takes the cards
  Ref<ItemsListSO> ItemsList;                              // those of them that are on the shelves
  Ref<ItemsListSO> SeasonalItemsList;                      // all of them, before the others; may be none
  Ref<CharmItemView> CharmViewTemplate, CharmSeasonViewTemplate;
  Ref<Object> NonSelectedControls, LockedControls, BuyControls, PurchasedControls;
  Ref<ButtonContent> BuyMoneyButton, BuyGoldButton;
  Ref<Object> BuyRewardBlock;
  Ref<engine::Button> RewardButton;                // bound by Init
  Ref<engine::Text> SummaryRewardView;             // "1/3"
  Ref<engine::Button> EquipButton, UnequipButton;  // may be none
  Ref<engine::Text> WeaponNameView;                // of the weapon in the slot; may be none
  std::string RewardedVideoPlacement = "Charm";
  Ref<RewardedVideoController> RewardedVideo;

  void Init(EquipmentPreviewController* previewController);  // once, by the equipment screen
  void RebuildItems();
  void ApplySelectedItem(ItemDataSO* item);  // also a locked one
  ItemDataSO* SelectedItem() const { return _selectedItemData.Get(); }
  ControlsState GetControlsState() const;

  // --- for its buttons ---
  void OnBuySelected();
  void OnEquipSelected();
  void OnUnequipSelected();

  static void Describe(Type<CharmsShop>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnOpen(EquipmentViewState state) override;
  void OnApplyPreview(EquipmentViewState state) override;

 private:
  void Listen(bool listen);
  void AddCard(ItemDataSO* charm, const CharmItemView* look);
  CharmItemView* FindView(const ItemDataSO* charm) const;  // null when there is none
  bool IsItemEquipped(const ItemDataSO* charm) const;
  void RefreshSelection();
  void UpdateControls();
  void ApplyCharmPreviewContext(bool resetLoadout);
  bool IsSecondTap() const;
  void HandOver(ItemDataSO& charm);
  void HangOnWeapon(std::string_view key);
  void OnItemClicked(ItemCardView* card);
  void OnEquipChanged();
  void OnItemChanged(ItemDataSO* item);
  void OnRewardButtonPressed();
  void OnRewardedVideoComplete();

  Ref<EquipmentPreviewController> _previewController;
  Ref<ItemDataSO> _selectedItemData;
  Ref<ItemDataSO> _pendingRewardItemData;  // whose video is running
  std::vector<Ref<CharmItemView>> _itemViews;
  double _changedAt = -1;  // real time at which another button came under the finger
  bool _listening = false;
  bool _awake = false;  // between OnEnable and OnDisable; Init may come before or after the first
};
