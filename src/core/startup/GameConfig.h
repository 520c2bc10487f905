#pragma once

#include "core/startup/GameConfigSO.h"
#include "sdk/remoteconfig/IRemoteConfig.h"

class AdminPanel;
class AdsController;
class GraphicsController;
class IWebPresenter;
class NextDayPushes;
class VibrationController;
namespace Brakkel::Energy {
class EnergySystemConfigSO;
}

// The game's settings and the services of the device, started one after the other:
// AppContext::Instance->GameConfigModule.
class GameConfig : public Component {
 public:
  enum class States { None = 0, Loading = 1, Ready = 2 };

  Ref<GameConfigSO> Config;
  Ref<GraphicsController> Graphics;
  Ref<VibrationController> Vibration;
  Ref<AdsController> Ads;
  Ref<AdminPanel> AdminTools;
  Ref<Brakkel::Energy::EnergySystemConfigSO> EnergyConfig;
  Ref<NextDayPushes> NextDayPush;

  States State = States::None;
  IRemoteConfig* RemoteConfig = nullptr;  // none until start-up has come to it
  Event<RemoteConfigStatus> RemoteConfigUpdated;

  static constexpr const char* InfinitePlayerReserveKey = "InfinitePlayerReserve";
  static constexpr auto NumberFormat = &engine::Grouped;  // NumberFormat(12500) is "12 500"

  void Init();
  bool IsMenuUnlocked() const;
  bool CanReturnToMenu() const;
  LocationsDataSO* LocationsData() const { return Config->LocationsData.Get(); }
  bool InfinitePlayerReserve() const;    // ammunition never runs out; only once RemoteConfig is there
  void OpenURL(const std::string& url);  // inside the game

  static void Describe(Type<GameConfig>& type);

 protected:
  void OnCreate() override;
  void OnAppFocus(bool focused) override;
  void OnDestroy() override;

 private:
  Routine ConfigureIE();
  Routine NotificationsIE();
  void OnRemoteConfigStatus(RemoteConfigStatus status);
  void OnAppClose();

  IWebPresenter* _webPresenter = nullptr;
};
