#pragma once

#include "Common.h"

class ClothSkinDataSO;
class NotificationView;
class ObjectsActiveStateSwitcher;
class PriceTag;
class SpritesListSO;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// A body skin's tile in the BodyShop.
class ClothSkinItemView : public Component {
 public:
  Ref<engine::Image> IconView;
  Ref<engine::Text> NameView;
  Ref<Object> EquipMark, SelectMark;
  Ref<engine::Button> GetButton;
  Ref<NotificationView> SuccessfulBuyView;
  // What it shares with the other shops' cards; each may be none.
  Ref<engine::Image> RarityFrame;
  Ref<SpritesListSO> RarityFrames;
  Ref<PriceTag> PriceView;
  Ref<engine::Text> LockInfoView;
  Ref<ObjectsActiveStateSwitcher> ViewStateSwitcher;  // "locked", "unlocked" or "purchased"

  Ref<ClothSkinDataSO> GetData;  // set by SetData

  void SetData(ClothSkinDataSO* skinData);
  void UpdateState();
  void SetSelected() { SelectMark->SetActive(true); }
  void SetDeselect() { SelectMark->SetActive(false); }
  void SetEquiped() { EquipMark->SetActive(true); }
  void SetDeEquiped() { EquipMark->SetActive(false); }
  void OnPurchasedNotify();  // shows the toast

  static void Describe(Type<ClothSkinItemView>& type);
};
