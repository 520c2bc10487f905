#pragma once

#include "menus/map/LevelMapPoint.h"

class ICondition;
class OfferController;
class OfferController_Timed;
namespace engine {
class CanvasGroup;
}

// A mission's point that leads to a special offer once the mission is complete, and counts down what is left of it.
// While neither is to be had it can't be seen: it needs a CanvasGroup. Bind its button to Select and to OnClick.
class OfferLevelMapPoint : public LevelMapPoint {
 public:
  std::string OfferKey;               // of an OfferController in the scene
  Ref<Component> ConditionActivator;  // an ICondition that the mission waits for; may be none

  bool CanPlay() const { return !IsComplete(); }

  void Init(LocationSO* location, MissionSO* mission) override;
  bool IsAvailable() const override;
  void OnClick() override;
  void UpdateState() override;

  static void Describe(Type<OfferLevelMapPoint>& type);

 protected:
  void OnFrame() override;

 private:
  void FindOffer();

  Ref<OfferController> _offer;
  Ref<OfferController_Timed> _offerTimed;
  Ref<ICondition> _conditionActivator;
  Ref<engine::CanvasGroup> _canvasGroup;
  bool _inited = false;
};
