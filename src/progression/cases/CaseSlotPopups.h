#pragma once

#include "progression/cases/CasePopup.h"

class CasesManager;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// What the popups of a slot that isn't ready are alike in.
class CaseSlotPopup : public CasePopup {
 public:
  Ref<engine::Text> CaseNameView;  // the rarity, in its colour
  Ref<engine::Image> CaseIconView;

  static void Describe(Type<CaseSlotPopup>& type);

 protected:
  CaseSlotPopup() = default;
  void ShowCase();      // with what may be inside
  bool TryUnlockNow();  // for its price; a case that is unlocked already costs nothing more
};

// For a locked case while another is being unlocked.
class CasePopupBlocked : public CaseSlotPopup {
 public:
  Ref<engine::Text> OpenTimeView;

  void OnClick();  // closes, and points that other one out

  static void Describe(Type<CasePopupBlocked>& type);

 protected:
  void OnInit() override;
};

// For a locked case. Only an offline case's timer can be started here; any case can be bought open.
class CasePopupStartOpening : public CaseSlotPopup {
 public:
  Ref<engine::Text> OpenTimeView, OpenTime2View, OpenNowPriceView;
  Ref<engine::Button> UnlockButton;
  Ref<Object> OfflineMark;  // shown when that button can't be used

  void StartOpenClick();
  void OpenNowClick();

  static void Describe(Type<CasePopupStartOpening>& type);

 protected:
  void OnInit() override;
  void OnFrame() override;
};

// For the case that is being unlocked. It closes by itself when that is over. Its video's RewardedVideoController
// stands beside it.
class CasePopupUnlocking : public CaseSlotPopup {
 public:
  Ref<engine::Text> OpenNowPriceView, OpenProgressTimeView;
  Ref<engine::Image> OpenProgressView;
  int RewardTimeMinutesShift = 30;  // what a video takes off the wait

  void OpenNowClick();
  void StartVideo();  // which shortens the wait, also when he has left the dialog or the menu before it begins

  static void Describe(Type<CasePopupUnlocking>& type);

 protected:
  void OnInit() override;
  void OnFrame() override;

 private:
  static void OnRewarded(CasesManager& manager, int slot, int64_t seconds);
  bool IsUnlocking() const { return GetCaseData() && GetCaseData()->IsUnlocking(); }
  void OnUpdate();
};
