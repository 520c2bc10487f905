/*
 * Keeps one root object through all scenes and passes the program's start, pause and end on to
 * RootModule. Init starts the module once, WaitInitIE turns the state to Ready when the module
 * says so, and pauses before that are ignored.
 */
#include "core/startup/AppRoot.h"

namespace Vask::AppBootSystem {

Ref<AppRoot> AppRoot::Instance;
Event<> AppRoot::AppCloseEvent;

void AppRoot::Describe(Type<AppRoot>& type) { type.Field("RootModule", &AppRoot::RootModule); }

bool AppRoot::Ready() { return Instance && Instance->_state == States::Ready; }

void AppRoot::OnCreate() {
  if (Instance) return Object::Destroy(Self());
  Instance = this;
  Self()->KeepAcrossScenes();
}

void AppRoot::OnDestroy() {
  // A second root that removes itself also comes through here; it must not shut down the module or
  // clear the Instance of the first.
  if (Instance != this) return;
  if (RootModule) RootModule->Shutdown();
  Instance = nullptr;
}

void AppRoot::Init() {
  if (Instance != this || _state != States::None) return;
  _state = States::Loading;
  StartRoutine(WaitInitIE());
}

Routine AppRoot::WaitInitIE() {
  RootModule->Init();
  co_await Until([this] { return RootModule->IsInitialized(); });
  _state = States::Ready;
}

void AppRoot::OnAppPause(bool paused) {
  if (!paused || _state != States::Ready) return;
  RootModule->SaveData();
  AppCloseEvent.Raise();
}

}  // namespace Vask::AppBootSystem
