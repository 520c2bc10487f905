#pragma once

#include "Common.h"
#include "items/wallet/TransactionData.h"

class LevelMapPoint;

// Small components that turn what happens in the game into calls of the AnalyticsHub.

// Reports the player's death by a grenade. Stands on him or below him.
class PlayerAnalytics : public Component {
 protected:
  void OnStart() override;
};

// Reports what is earned and spent; bind the wallet's UpdateEvent to it.
class CurrencyManagerAnalytics : public Component {
 public:
  void OnTransaction(GamePurchases::TransactionData transaction);

  static void Describe(Type<CurrencyManagerAnalytics>& type);
};

// Reports the items that are bought while it lives, but none that are restored or owned already. Stands in the menu.
class PurchasesAnalytics : public Component {
 protected:
  void OnCreate() override;
};

// Reports the achievements whose rewards are claimed. Stands in the menu.
class AchievementsAnalyticsSystem : public Component {
 protected:
  void OnStart() override;
};

// Reports the taps on a side mission's point, with the level that it would start.
class ClickSideMissionAnalytics : public Component {
 public:
  Ref<LevelMapPoint> MapPoint;

  static void Describe(Type<ClickSideMissionAnalytics>& type);

 protected:
  void OnCreate() override;
};

// An event for AppMetrica that a scene can send.
class SimpleAnalyticsEvent : public Component {
 public:
  std::string EventName;
  std::string EventPlacement;  // may be empty

  void SendEvent();

  static void Describe(Type<SimpleAnalyticsEvent>& type);
};
