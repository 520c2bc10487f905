#pragma once

#include <stdexcept>

#include "Common.h"
#include "missions/level/LevelEndContext.h"

class Humanoid;
struct DamageData;
class IDynamicRewardModule;
class LevelResult;

// Runs one play of the level in its scene: it starts once, ends once, and is left by loading a scene. There is one in
// every level scene, and none elsewhere.
class LevelManager : public Component {
 public:
  enum class States { None = 0, Run = 1, End = 2 };

  static Ref<LevelManager> Current;
  // Once for each manager, when its player can be asked for. Who comes late looks at Current->IsInitialized().
  static inline Event<LevelManager*> InitializedEvent;

  bool IsInitialized() const { return _isInitialized; }
  States State() const { return _state; }
  const LevelResult* LastResult() const { return _lastResult.get(); }  // null until the level ends

  virtual Humanoid* PlayerActor() const = 0;
  virtual float LevelTime() const { return 0; }  // real seconds

  virtual void StartLevel() = 0;
  virtual void EndLevel(LevelEndContext context) = 0;
  virtual void RestartLevel() = 0;
  virtual void ApplyLevelCompletion() = 0;  // writes a win into the player's progress
  virtual void ExitCompletedLevel() = 0;    // on to whatever follows a win
  virtual void LeaveLevel() = 0;            // gives it up
  // ApplyLevelCompletion, for a caller who may come when the level's scene is gone. By default it is then too late.
  virtual std::function<void()> LateCompletion();

  // Those that are asked for rewards when the level ends, in this order. Null and repeated ones are ignored.
  virtual void RegisterRewardModule(IDynamicRewardModule* module);
  void UnregisterRewardModule(IDynamicRewardModule* module);
  const std::vector<Ref<IDynamicRewardModule>>& RewardModules() const { return _rewardModules; }

  virtual void StopLevelTimer() {}
  virtual void StartLevelTimer() {}

  void CompleteInitialization();  // throws the second time

  // That component of the player's character. Throws when there is none.
  template <class T>
  T* GetPlayer() const {
    T* part = PlayerObject().Get<T>();
    if (!part)
      throw std::logic_error(
          format("Player component {} is not assigned.", engine::TypeNameIn(engine::detail::Spelling<T>())));
    return part;
  }

  static void Describe(Type<LevelManager>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  virtual void OnAwake() {}  // it has become Current
  virtual void OnDestroyed() {}

  States _state = States::None;
  std::shared_ptr<const LevelResult> _lastResult;

 private:
  Object& PlayerObject() const;

  bool _isInitialized = false;
  std::vector<Ref<IDynamicRewardModule>> _rewardModules;
};
