#pragma once

#include "sdk/kernel/ServiceInstaller.h"
#include "sdk/kernel/SettingsAsset.h"

// The debug panel as a module of the SDK. It is off until it is switched on: by the console's `sdk.panel`, or from the
// start by CoreSettings::IsDebugEnabled.
namespace TessaroSDK::Module::Debug {

class TSSDKDebug;

class TessaroDebug {
 public:
#ifdef NDEBUG
  static constexpr bool IsDevelopmentBuild = false;
#else
  static constexpr bool IsDevelopmentBuild = true;
#endif
  static bool IsDebug() { return _isDebug; }  // it was switched on
  // Fills the pages and shows the widget. False in a release build, and while DebugModuleSettings forbid it.
  static bool SwitchOn();

 private:
  static inline bool _isDebug = false;
};

class DebugModuleSettings : public SingletonSettingsAsset<DebugModuleSettings> {
 public:
  static inline Event<bool> OnDebugAvailabilityStatusChanged;

  bool IsDebugEnabled() const { return _isDebugEnabled; }
  void SetIsDebugEnabled(bool enabled);                                          // off takes widget and window away
  bool ExpandDebugPanelByDefault() const { return _expandDebugPanelByDefault; }  // the window opens with the start

  static void Describe(Type<DebugModuleSettings>& type);

 private:
  bool _isDebugEnabled = true, _expandDebugPanelByDefault = false;
};

// A developer's choices, kept in the preferences for registrars that want them.
class DebugSettings {
 public:
  static bool IsFold();
  static void SetIsFold(bool fold);
  static int FontSize();
  static void SetFontSize(int size);
  static bool IsDebugModules();
  static void SetIsDebugModules(bool debug);
};

// What the SDK is made of.
class PackageData : public SingletonSettingsAsset<PackageData> {
 public:
  struct PackageInfo {
    std::string Package, DisplayName, Version;

    std::string DebugName() const;  // the display name without "TessaroSDK."
    static void Describe(Type<PackageInfo>& type);
  };
  const std::vector<PackageInfo>& Packages() const { return _packages; }

  static void Describe(Type<PackageData>& type);

 private:
  std::vector<PackageInfo> _packages;
};

// Adds a module's rows to the panel, once, when that is on and the SDK has started.
class DebugRegistrarBase {
 public:
  virtual ~DebugRegistrarBase() = default;
  virtual int Order() const { return 0; }  // lower ones add theirs first
  virtual void Register() = 0;

 protected:
  static TSSDKDebug& Debug();
  static bool IsActive() { return true; }  // the checks of rows that need none of their own
  static bool IsUpdateNeeded() { return false; }
};

class DebugInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Debug; }

  static void AddRegistrar(std::unique_ptr<DebugRegistrarBase> registrar);  // before the panel is switched on
  static void InitializeAllDebugRegistrars();

 protected:
  void Install() override;
};

class DebugConfiguration {
 public:
  static void Configure();
};

void RegisterTypes();  // all of this folder; in a release build too, which checks the same content

}  // namespace TessaroSDK::Module::Debug
