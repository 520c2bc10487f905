#pragma once

#include "Common.h"
#include "core/attention/IAttentionRequest.h"

// One lesson that a player gets once. It waits for its turn among the popups, shows its content, and is done when that
// calls Complete.
class TutorialObject : public Component, public IAttentionRequest {
 public:
  static constexpr std::string_view TutorialKeyPrefix = "Tutorial_";

  std::string ID = "Tutorial_1";
  bool UseKey = true;           // false: that it was done is neither asked nor stored
  bool ActiveOnEnable = false;  // activates itself whenever it is switched on
  Ref<Object> Content;          // may be none
  bool HideContentAfterComplete = false;
  int TutorialPriority = 0;  // lower ones come first
  SceneEvent<> ActivateEvent, CompleteEvent;

  std::string GetTutorialKey() const { return std::string(TutorialKeyPrefix) + ID; }  // in the preferences
  bool IsShowed() const { return _isShowed; }                                         // from its turn to its end

  void Activate();       // asks for a turn, unless it was done
  void ForceActivate();  // also then
  void Complete();
  void SetAsComplete();  // only stores that it was done
  void DeleteKey();

  int Priority() const override { return TutorialPriority; }
  bool CanRequestAttention() const override { return true; }
  void RequestFocus(std::function<void()> onComplete) override;

  static void Describe(Type<TutorialObject>& type);

 protected:
  void OnEnable() override;
  void OnDestroy() override;

 private:
  std::function<void()> _onComplete;
  bool _isShowed = false;
};
