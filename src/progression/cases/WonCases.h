#pragma once

#include "Common.h"
#include "core/attention/IAttentionRequest.h"

class CasesManager;
class LootboxDataSO;
class TakeCaseBlock;
namespace engine {
class Text;
}

// Cases that were won and have no slot yet. A reward only counts them among the player's things, wherever it is
// granted; this offers them through a TakeCaseBlock: by itself once, when he comes back with a new one and a slot is
// free, else when he asks. One that he doesn't take goes on waiting; one that he has paid for opens with the next menu.
class WonCases : public Component, public IAttentionRequest {
 public:
  Ref<CasesManager> Manager;
  AssetReference OfferDialog;  // with a TakeCaseBlock on its view
  Ref<Object> WaitingView;     // shown while some wait
  Ref<engine::Text> CountView;
  SceneEvent<> TakenEvent;  // one has gone into a slot

  void Offer();    // the best one that waits, and further ones while he takes them and slots are free
  void LetWait();  // takes the offer back, for he has gone elsewhere

  int Priority() const override { return AttentionPriorities::High + 50; }
  bool CanRequestAttention() const override { return true; }
  void RequestFocus(std::function<void()> onComplete) override;

  static void Describe(Type<WonCases>& type);

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  LootboxDataSO* Next() const;  // null when none waits
  bool IsDue() const;           // it has been paid for, or there is room for it
  void Refresh();
  Routine OfferIE();
  Routine OfferOneIE(Ref<LootboxDataSO> kind, bool& taken);

  RoutineHandle _offering;
  Ref<TakeCaseBlock> _offered;
  std::function<void()> _onComplete;
};
