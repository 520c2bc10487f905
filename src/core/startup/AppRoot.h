#pragma once

#include "Common.h"
#include "core/startup/IAppRootModule.h"

namespace Vask::AppBootSystem {

// The application's root: it and all below it live through every change of scene, once for the whole run. A second one,
// in a later visit of the loader scene, removes itself.
class AppRoot : public Component {
 public:
  enum class States { None = 0, Loading = 1, Ready = 2 };

  static Ref<AppRoot> Instance;
  static Event<> AppCloseEvent;  // the program goes to the background; progress has been saved

  Ref<IAppRootModule> RootModule;

  void Init();  // starts the module; nothing the second time
  static bool Ready();

  static void Describe(Type<AppRoot>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnAppPause(bool paused) override;

 private:
  Routine WaitInitIE();

  States _state = States::None;
};

}  // namespace Vask::AppBootSystem
