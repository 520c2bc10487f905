#pragma once

#include "Common.h"

class RateUsConfig;
class RateUsPopup;

// Asks for a review through the store's own service, and opens the store's page where that fails.
class ReviewController : public Component {
 public:
  std::string StorePage;  // the game's page in the app store

  void Call();
  void ShowReview();  // nothing while one is being asked for
  void DirectlyOpen();

  static void Describe(Type<ReviewController>& type);

 private:
  Routine ShowReviewIE();

  RoutineHandle _review;
};

// Shows the popup that asks for a rating, from a level on and when he isn't busy, until he has answered it once.
class ReviewControllerTS : public Component {
 public:
  static constexpr float FreeTime = 0.5f;  // seconds in which no popup waits and no finger touches the screen

  Ref<RateUsConfig> Config;
  Ref<RateUsPopup> Popup;  // its object is off until then

  bool Showed() const;
  void SetShowed(bool showed);
  void ShowReset() { SetShowed(false); }

  static void Describe(Type<ReviewControllerTS>& type);

 protected:
  void OnStart() override;

 private:
  void OnClose() { SetShowed(true); }
  Routine ShowIE();

  std::string _showKey = "rateus_showed";
};

// For buttons.
class PrivacyPolicyCaller : public Component {
 public:
  void OpenPrivatePolicy();
  void OpenTermsOfUse();

  static void Describe(Type<PrivacyPolicyCaller>& type);
};
