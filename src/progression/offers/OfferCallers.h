#pragma once

#include "Common.h"

class MissionSO;
class OfferController;
namespace engine {
class Button;
}

// What asks for a special offer. From its start each waits until the offer is available, and then asks once if its rule
// holds. What it remembers, it notes as it asks, whether or not the player gets to see the offer. Levels are counted by
// the number of the player's next one, from 1.
class OfferCaller : public Component {
 public:
  Ref<OfferController> Controller;

  virtual std::string CallerKey() const = 0;  // under which it remembers

  static void Describe(Type<OfferCaller>& type);

 protected:
  void OnStart() override { StartRoutine(WaitIE()); }
  virtual void OnAvailable() = 0;

 private:
  Routine WaitIE();
};

// Once in a run of the program.
class OfferCaller_StartSession : public OfferCaller {
 public:
  int DontCallBeforeLevelIndex = -1,
      DontCallAfterLevelIndex = -1;  // from the first on, up to before the second; each counts when above 0

  std::string CallerKey() const override;

  static void Describe(Type<OfferCaller_StartSession>& type);

 protected:
  void OnStart() override;
  void OnAvailable() override;
};

// On certain levels, once on each.
class OfferCallerOnLevels : public OfferCaller {
 public:
  void ResetViews();  // forgets on which it has asked

  static void Describe(Type<OfferCallerOnLevels>& type);

 protected:
  void OnAvailable() override;
  virtual bool IsDueOn(int level) const = 0;

 private:
  std::string LastLevelKey() const { return CallerKey() + "LastShowedOnLevel"; }
};

class OfferCaller_PerLevel : public OfferCallerOnLevels {
 public:
  int StartIndex = 0, EndIndex = 1000;  // both count
  int Step = 5;                         // below 1 counts as 1

  std::string CallerKey() const override;

  static void Describe(Type<OfferCaller_PerLevel>& type);

 protected:
  bool IsDueOn(int level) const override;
};

class OfferCaller_PerLevels : public OfferCallerOnLevels {
 public:
  std::vector<int> ShowOnLevels;

  std::string CallerKey() const override;

  static void Describe(Type<OfferCaller_PerLevels>& type);

 protected:
  bool IsDueOn(int level) const override;
};

// Once, when a mission is complete.
class OfferCaller_MissionComplete : public OfferCaller {
 public:
  int ID = 0;  // tells several of one offer apart
  Ref<MissionSO> Mission;

  std::string CallerKey() const override;
  void ResetCall();  // forgets that it has asked

  static void Describe(Type<OfferCaller_MissionComplete>& type);

 protected:
  void OnAvailable() override;
};

// Lets a button ask. It stands on another object than the button, which it switches off.
class OfferExternalButtonController : public Component {
 public:
  Ref<OfferController> Offer;
  Ref<engine::Button> GetButton;
  bool CheckAvailable = true;  // the button is there only while the offer is available

  void OnClick();

  static void Describe(Type<OfferExternalButtonController>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
};
