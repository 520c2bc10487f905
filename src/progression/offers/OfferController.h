#pragma once

#include "core/attention/IAttentionRequest.h"
#include "engine/base/Ticket.h"
#include "missions/adverts/SpecialOfferDialog.h"

class ItemDataSO;
class ItemsListSO;

// One special offer of a scene. When it is asked for (OfferCallers.h) it waits for its turn among the popups, shows its
// dialog, and hands the turn on when that is answered. What the offer costs and gives is bound in the dialog.
class OfferController : public Component, public IAttentionRequest {
 public:
  static constexpr std::string_view SavePrefix = "SpecialOffer_";

  std::string OfferKey = "OfferKey";  // unique in its scene; stands in the preferences
  AssetReference PopupReference;      // a dialog with a SpecialOfferDialog

  std::string SaveKey() const { return std::string(SavePrefix) + OfferKey; }
  bool IsShowCalled() const { return _isShowCalled; }  // from ShowOffer to the end of its turn
  bool IsShowed() const;                               // it has its turn
  const std::string& TriggerName() const { return _triggerName; }

  virtual bool IsAvailable() const = 0;                      // those who ask look at it; ShowOffer doesn't
  virtual void ShowOffer(std::string_view showTriggerName);  // nothing while IsShowCalled
  virtual void CancelOffer();                                // gives up its place, or its turn

  int Priority() const override { return _priority; }
  void SetPriority(int priority) { _priority = priority; }  // for its next turn
  bool CanRequestAttention() const override { return true; }
  void RequestFocus(std::function<void()> onComplete) override;

  static void Describe(Type<OfferController>& type);

 protected:
  using ResponseTypes = SpecialOfferDialog::ResponseTypes;

  void OnDestroy() override;
  virtual void OnCallOffer();                        // builds the dialog in a later frame, and presents it
  void Present(Vask::UISystem::DialogPopup* popup);  // null ends the turn
  virtual bool Prepare(Vask::UISystem::DialogPopup&) { return true; }  // before it is shown; false: it isn't
  virtual void OnResponse(ResponseTypes) { ShowOfferEnd(); }
  virtual void ShowOfferEnd();

  Ref<SpecialOfferDialog> _dialog;  // the last one that it built

 private:
  int _priority = AttentionPriorities::Medium;  // authored as Priority
  bool _isShowCalled = false;
  engine::TicketRoll _turns;  // a dialog that comes after its turn is thrown away
  std::string _triggerName;
  std::function<void()> _onComplete;
};

// Always available.
class OfferController_Simple : public OfferController {
 public:
  bool IsAvailable() const override { return true; }

  static void Describe(Type<OfferController_Simple>& type) { type.Base<OfferController>(); }
};

// Available while the scene says so.
class OfferController_ManualAvailable : public OfferController {
 public:
  bool Available = false;
  bool ShowEndOnFail = true;  // false: it keeps its turn after a Failure, for a dialog that stays open then

  bool IsAvailable() const override { return Available; }
  void SetAvailable(bool available) { Available = available; }

  static void Describe(Type<OfferController_ManualAvailable>& type);

 protected:
  void OnResponse(ResponseTypes response) override;
};

// Offers one of the charms that the player could have and hasn't, whatever location sells it. Success makes it his. Its
// dialog also has a SpecialOfferRandomCharmDialog.
class OfferController_RandomCharm : public OfferController {
 public:
  Ref<ItemsListSO> CharmsList;
  bool ShowEndOnFail = true;

  bool IsAvailable() const override;

  static void Describe(Type<OfferController_RandomCharm>& type);

 protected:
  bool Prepare(Vask::UISystem::DialogPopup& popup) override;
  void OnResponse(ResponseTypes response) override;

 private:
  Ref<ItemDataSO> _selectedCharm;
};

// An offer for a video: available unless he has just watched one, anywhere in the game.
class OfferController_VideoReward : public OfferController {
 public:
  int RewardCooldown = 60;  // seconds

  bool IsAvailable() const override;

  static void Describe(Type<OfferController_VideoReward>& type);

 protected:
  void OnCallOffer() override;
};

// Available while it runs, until it is taken or its time is up. That counts from its first Run ever, by the device's
// clock, also while the game is closed.
class OfferController_Timed : public OfferController {
 public:
  bool IsTimed = true;           // false: it never expires
  int64_t DurationSecound = 30;  // seconds
  bool ShowEndOnFail = false;

  void Run();
  void Stop() { _isRunning = false; }
  void ResetAll();  // as if it had never run
  bool IsRunning() const { return _isRunning; }
  bool IsAvailable() const override;

  std::string GetTimeLeftString() const;  // "25:01:09", "EXPIRED" or "INFINITY"
  static std::string GetTimeLeftShortString(int64_t currentTime, int64_t endTime);  // "25:01" or "EXPIRED"
  int GetTimeLeftSeconds() const;                                                   // -1 unless IsTimed

  static void Describe(Type<OfferController_Timed>& type);

 protected:
  void OnFrame() override;
  void OnResponse(ResponseTypes response) override;

 private:
  struct Stored {
    int64_t EndTime;  // Unix seconds; -1 until it is started
    bool Taken;
  };
  Stored& Record() const;  // read once, as it is asked in every frame
  void Store() const;

  mutable std::optional<Stored> _record;
  bool _isRunning = false;
};
