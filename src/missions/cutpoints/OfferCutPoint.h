#pragma once

#include "core/control/ICondition.h"
#include "missions/cutpoints/CutPoint.h"
#include "missions/cutpoints/LevelOffer.h"

class IDynamicRewardModule;

// A moment in which the player is offered something. It is a condition that is met whether he accepts or declines; one
// who dies in it leaves it undone. At its end it still has his body, his controls and the camera: where the level goes
// on, the scene calls Release. templates/stop/closing.json is what all of them stand on.
class OfferCutPoint : public CutPoint, public ICondition {
 public:
  SceneEvent<> EndEvent;

  // Gives him back all that it took. Nothing before it has played, and nothing once the level has ended.
  void Release();

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<OfferCutPoint>& type);

 protected:
  using ResponseTypes = SpecialOfferDialog::ResponseTypes;
  using Offer = LevelOffer::Terms;

  void OnCreate() override;
  void OnActorEnter() override;
  void OnFrame() override;
  void Play();  // PlayIE, from its start
  virtual Routine PlayIE() = 0;

  Routine OfferIE(Offer offer) { return _offer.AskIE(this, offer); }
  virtual void OnOfferResult(ResponseTypes) {}  // once for each offer
  bool IsAccepted() const { return _offer.IsAccepted(); }
  void AddRewardModule(IDynamicRewardModule* module);
  void StopLevelTimer();
  void Complete();
  void CompleteAfterEndEvent();  // whose listeners find it not met yet

  bool _isComplete = false;

 private:
  void LetGo();

  RoutineHandle _play;
  Ref<Weapon> _weapon;  // that he came with
  LevelOffer _offer;
  bool _holdsActor = false;
};
