#pragma once

#include "core/control/ICondition.h"
#include "missions/cutpoints/CutPoint.h"
#include "missions/cutpoints/LevelOffer.h"
#include "player/character/HeldSoldier.h"

class IDynamicRewardModule;

// A moment in which the player is offered something. It is a condition that is met whether he accepts or declines; one
// who dies in it leaves it undone. At its end it still has his body, his controls and the camera: where the level goes
// on, the scene calls Release. templates/stop/closing.json is what all of them stand on.
class OfferCutPoint : public CutPoint, public ICondition {
 public:
  SceneEvent<> EndEvent;

  // Lets him go. Nothing before it has played, and nothing once the level has ended.
  void Release();

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<OfferCutPoint>& type);

 protected:
  using ResponseTypes = SpecialOfferDialog::ResponseTypes;
  using Offer = LevelOffer::Terms;

  void OnCreate() override;
  void OnActorEnter() override;
  void OnDisable() override { _held.reset(); }
  void Play();  // PlayIE, from its start
  virtual Routine PlayIE() = 0;
  void TakeControls() { _held->TakeControls(_playerControlls.Get()); }
  void TakeBody();  // from now on the keys of his clips reach the next
  virtual void OnAnimationEvent(const std::string&) {}

  Routine OfferIE(Offer offer) { return _offer.AskIE(this, offer); }
  virtual void OnOfferResult(ResponseTypes) {}  // once for each offer
  bool IsAccepted() const { return _offer.IsAccepted(); }
  void AddRewardModule(IDynamicRewardModule* module);
  void StopLevelTimer();
  void Complete();
  void CompleteAfterEndEvent();  // whose listeners find it not met yet

  std::optional<HeldSoldier> _held;  // from Play to Release
  bool _isComplete = false;

 private:
  LevelOffer _offer;
};
