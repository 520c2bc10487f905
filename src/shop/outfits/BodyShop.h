#pragma once

#include "shop/equipment/EquipmentScreenSection.h"

class ButtonContent;
class ClothSkinDataSO;
class ClothSkinItemView;
class EquipmentPreviewController;
class ItemDataSO;
class ItemsListSO;
namespace engine {
class Button;
}  // namespace engine

// The section that sells body skins. Every skin of its list has a tile, and the selected one is tried on at once; one
// that is bought is worn. When the section goes, the soldier gets his saved skin back.
class BodyShop : public EquipmentScreenSection {
 public:
  std::string Placement = "body_store";  // where its purchases are said to have been made
  Ref<ItemsListSO> BodySkinsList;
  Ref<ClothSkinItemView> ItemTemplate;
  Ref<Object> ItemsRoot;  // takes the tiles, each called by its skin's key
  // One of these four shows, for the selected skin. LockedLabel may be none.
  Ref<ButtonContent> BuyButton;
  Ref<engine::Button> EquipButton;
  Ref<Object> EquipedLabel, LockedLabel;
  Ref<Texture> MoneyIcon, GoldIcon;  // for BuyButton

  std::vector<Ref<ClothSkinItemView>> ItemsList;  // the tiles

  void Init(EquipmentPreviewController* previewController);  // once, by the equipment screen
  void OnItemSelect(int itemIndex);
  void RefreshSelection();  // back to the skin that he wears
  void OnEquipClick();
  void OnBuyClick();  // takes nothing for a skin that is owned or locked
  void ResetFit();

  static void Describe(Type<BodyShop>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnOpen(EquipmentViewState) override;

 private:
  void BuildItemViews();
  ClothSkinDataSO* SelectedSkin() const;  // null when there is none
  void UpdateView();
  void UpdateBuyControls(const ClothSkinDataSO& skin);
  void OnItemChanged(ItemDataSO* item);

  int _selectedItem = -1, _equipedItem = -1;
  Ref<EquipmentPreviewController> _equipmentPreview;
};
