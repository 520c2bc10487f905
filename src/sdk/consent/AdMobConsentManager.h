#pragma once

#include "sdk/consent/CmpInfo.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/consent/IUserMessagingPlatform.h"
#include "sdk/kernel/SettingsAsset.h"

enum class ModuleType;

class AdMobSettings : public SingletonSettingsAsset<AdMobSettings> {
 public:
  PlatformSpecificStringSetting AppId;
  std::string IosAppId, AndroidAppId;
  int InitialConsentFormShowAttempts = 3;     // at least 1
  float InitialConsentFormRetryDelay = 0.5f;  // real seconds between them
  float ConsentInfoUpdateTimeout = 10;        // real seconds, at least 1; for the status, and for loading a form

  static void Describe(Type<AdMobSettings>& type);
};

// Asks for consent through the outside platform, counts its forms and reports them to the analytics.
class AdMobConsentManager : public IConsentManager {
 public:
  std::string PluginVersion() const override { return "10.7.0"; }
  bool IsUserConsentKnown() const override;
  bool IsUserConsentRequired() const override;
  bool IsUserConsentMutable() const override;
  bool IsConsentFormAvailable() const override;
  bool IsPrivacySettingsAvailable() const override;

  Routine Initialize() override;
  Routine LoadConsentForm() override;
  Routine ShowInitialConsentForm() override;
  void TryShowUpdateConsentForm() override;
  void ResetConsentStatus() override;

 private:
  using Error = std::optional<IUserMessagingPlatform::FormError>;

  // One call of the platform. An answer that comes twice, or after the wait was given up, ends no later call's wait.
  struct Call {
    bool IsOpen = true;
    Error Result;
    double Deadline = 0;  // Clock::Live
  };
  using OpenCall = std::shared_ptr<Call>;
  static OpenCall Begin();
  static Routine WaitFor(OpenCall call);  // until its answer or its deadline
  static IUserMessagingPlatform::Callback Ending(OpenCall call, std::function<void(const Error&)> onAnswer);

  Routine UpdateConsentStatus();
  Routine ShowUpdateConsentForm();
  void OnInitializeConsentInfo(const Error& error);
  void OnConsentFormLoaded(const Error& error);
  void OnCloseInitialConsentForm(const Error& error);
  void OnCloseUpdateConsentForm(const Error& error);
  void BeginForm();
  void ReportForm();
  void SendKeptForm();
  void OnModuleInitialized(ModuleType module);

  OpenCall _infoUpdate, _formLoad, _updateForm;
  bool _isInitialized = false, _isFormLoaded = false, _isFirstFormLoading = true;
  bool _isInitialConsentFormPassed = false, _isUpdateConsentFormShowing = false;
  std::optional<CmpInfo> _cmpInfo, _keptCmpInfo;  // of the form that shows; of one that no analytics were there for
};

class AdMobConfiguration {
 public:
  static void Configure();
};
