#pragma once

#include "progression/cases/CaseData.h"

class CaseStorageController;
class CasesManager;
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine
namespace Vask::UISystem {
class DialogPopup;
}

// Offers a case that was won: for a free slot, in the place of another, opened at once for less, or not at all. Its
// owner calls SetCase, watches Result and calls ApplyTake. That an opening was paid is stored with the payment, and
// until a case of that kind has opened, Buy costs nothing.
class TakeCaseBlock : public Component {
 public:
  enum class TakeResult { None = 0, Take = 1, Replace = 2, Skip = 3, Buy = 4 };

  AssetReference ReplaceDialogAsset, OpenDialogAsset;
  AssetReference NotEnoughtDialogAsset;  // leave it out where the scene answers the wallet's own notice
  Ref<engine::Image> CaseIconView;
  Ref<engine::Text> PriceView, DiscountView;
  Ref<Object> ReplaceView, BuyButton;
  Ref<Object> TakeView;  // makes way for ReplaceView; may be none
  float OpenNowDiscount = 0.5f;
  std::string Placement = "take_case_block";

  TakeResult Result = TakeResult::None;
  std::function<void()> Opened;  // in the frame in which a bought case's loot is granted, also after the block's end

  void SetCase(std::shared_ptr<CaseData> newCase);
  int GetDiscountPrice() const;
  bool IsFreeSlotExist() const;
  bool TryTakeCase();  // without a free slot it shows the other ways
  void EnableReplaceControlls();
  void StartReplaceClick();
  void Buy();
  void SkipCase() { Result = TakeResult::Skip; }
  void OnReplaced() { Result = TakeResult::Replace; }
  bool ApplyTake();  // whether the case went into a slot

  static void Describe(Type<TakeCaseBlock>& type);

 private:
  const LootboxDataSO& Kind() const;
  static CasesManager& Manager();
  void ShowReplaceView(bool shown);
  void OpenNow();

  std::shared_ptr<CaseData> _case;
  int _targetSlot = -1;
  bool _replace = false, _waitDialog = false;
  Ref<Vask::UISystem::DialogPopup> _notEnoughDialog;
};

// Lets the player choose the slot whose case gives way to a new one. The dialog replies 1 when he has.
class CasePopupReplace : public Component {
 public:
  Ref<CaseStorageController> Controller;  // in ReplaceMode
  Ref<engine::Text> CaseNameView;
  Ref<engine::Image> CaseIconView;
  Ref<engine::RectTransform> PointerView;  // both are shown once a slot is chosen
  Ref<Object> ReplaceControlls;
  SceneEvent<int> ReplaceEvent;  // with that slot, or -1

  void Init(const CaseData& newCase);
  void OnSlotSelect(int slotIndex);
  void Replace();
  void HidePopup(int reply);

  static void Describe(Type<CasePopupReplace>& type);
};
