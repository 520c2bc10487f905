#pragma once

#include "Common.h"
#include "core/attention/IAttentionRequest.h"

// Lets popups that take the player's attention by themselves come one after the other, the most urgent first, with a
// breath after the scene has come up and between two of them. There is one in a scene; it stands above those who ask.
class AttentionController : public Component {
 public:
  float NextRequestDelay = 0.5f;     // seconds of game time between two requests
  float DelayAfterSceneLoad = 0.5f;  // seconds of real time

  static void Register(IAttentionRequest* handler);    // may be done more than once
  static void Unregister(IAttentionRequest* handler);  // also ends its turn
  static void ClearQueue();
  static void Pause() { IsPaused = true; }  // who is on the screen stays there
  static void Resume() { IsPaused = false; }
  static bool IsExists();                              // says so in the log when there is none
  static int GetQueueCount();                          // that wait
  static std::vector<Ref<Object>> GetQueueSnapshot();  // their objects, in order

  // For reading only.
  static inline bool IsProcessing = false;       // there is one that serves
  static inline bool IsBusy = false;             // a request has the screen
  static inline Ref<IAttentionRequest> Current;  // that one
  static inline bool IsPaused = false;

  bool IsSceneDelayActive() const { return Clock::Real() < _sceneDelayUntil; }

  static void Describe(Type<AttentionController>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  struct AttentionEntry {
    Ref<IAttentionRequest> Handler;
    int Priority;  // as it was when it registered
  };

  Routine ServeIE();
  void OnSceneLoaded(engine::Scene*) { _sceneDelayUntil = Clock::Real() + DelayAfterSceneLoad; }
  bool IsQueued(const std::shared_ptr<AttentionEntry>& entry) const;
  static void Release() { IsBusy = false, Current = nullptr; }

  static Ref<AttentionController> _instance;
  std::vector<std::shared_ptr<AttentionEntry>> _queue;
  double _sceneDelayUntil = 0;
};

// A component that asks for attention as long as it exists.
class AttentionRequestBase : public Component, public IAttentionRequest {
 public:
  static void Describe(Type<AttentionRequestBase>& type) { type.Implements<IAttentionRequest>(); }

 protected:
  void OnCreate() override { AttentionController::Register(this); }
  void OnDestroy() override { AttentionController::Unregister(this); }
};
