#pragma once

#include "Common.h"

class NotificationView;
class RectTransformFollow;
class RewardedVideoController;
namespace engine {
class Button;
class Text;
}  // namespace engine
namespace Vask::UISystem {
class DialogPopup;
}

// The body of a dialog that offers something: turns the player's choice into an answer, tells it, and closes the
// dialog.
class SpecialOfferDialog : public Component {
 public:
  enum class ResponseTypes { Cancel = -1, Failure = 0, Success = 1 };

  Ref<Vask::UISystem::DialogPopup> OwnerPopup;
  Ref<engine::Text> TimeView;       // a timed offer writes what is left of it here. This and the next three may be none
  Ref<engine::Button> CloseButton;  // what declines it
  Ref<NotificationView> FailureNotification, SuccessfulNotification;
  bool DontHideAfterFail = false;
  SceneEvent<> SuccessEvent, FailureEvent;  // the second also for Cancel
  SceneEvent<ResponseTypes> ResultEvent;    // after those

  int SubResponse() const { return _subResponse; }  // the dialog's last reply, whoever gave it

  virtual void SendResponse(ResponseTypes response);  // nothing for a number that is none of the three
  void SendResponse(int response) { SendResponse(ResponseTypes(response)); }
  void SendSuccess() { SendResponse(ResponseTypes::Success); }
  void SendFailure() { SendResponse(ResponseTypes::Failure); }
  void SendCancel() { SendResponse(ResponseTypes::Cancel); }

  static void Describe(Type<SpecialOfferDialog>& type);

 protected:
  void OnCreate() override;

 private:
  void OnReply(int reply) { _subResponse = reply; }

  int _subResponse = -1;
};
constexpr auto EnumNames(SpecialOfferDialog::ResponseTypes) {
  return std::to_array<EnumName>({{"Cancel", -1}, {"Failure", 0}, {"Success", 1}});
}

// An offer that is free or costs a video, and may point at a thing in the world. templates/offers/offer is a whole one.
class SpecialOfferDialog_VideoReward : public SpecialOfferDialog {
 public:
  Ref<RectTransformFollow> WorldObjectPointer;

  // Before it is shown.
  void SetFree();
  void SetRewarded(std::string_view placement);
  void SetPointerTarget(Object* target);
  void DisablePointer();

  void OnFree() { SendSuccess(); }
  engine::Button* AcceptButton() const;  // the one of the two that is shown

  static void Describe(Type<SpecialOfferDialog_VideoReward>& type);

 protected:
  void OnCreate() override;

 private:
  // Authored.
  Ref<RewardedVideoController> _rewardedVideoController;  // on an object that may be switched off
  Ref<engine::Button> _rewardedButton, _freeButton;       // the second may be none
};
