/*
 * Turns the calls of the outside consent platform into routines that can be awaited, and reports
 * its closed forms. Begin opens a call, Ending wraps the handler of its answer, and whoever first
 * sets IsOpen to false settles it: the answer, or the routine that stopped waiting. Initialize
 * comes first, because the form routines decide by the status it fetches. The first form is then
 * loaded and shown with retries, and later the options form lets the player change his answer. A
 * form closed without an error goes to the analytics, or is kept until they have started.
 */
#include "sdk/consent/AdMobConsentManager.h"

#include "analytics/user/UserAnalyticsService.h"
#include "engine/data/Preferences.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

namespace {

constexpr std::string_view FormNumKey = "Tessaro.Cmp.FormNum";

IUserMessagingPlatform& Ump() { return IUserMessagingPlatform::DefaultInstance(); }
IUserAnalyticsService* Analytics() { return Tessaro::ServiceLocator().Resolve<IUserAnalyticsService>(); }
IInitObserver* Observer() { return Tessaro::ServiceLocator().Resolve<IInitObserver>(); }

// Held to at least one second, so that a setting of 0 can't give a deadline that has passed before
// the platform could answer.
float Timeout() { return std::max(1.f, AdMobSettings::Instance().ConsentInfoUpdateTimeout); }
float InitTime() { return Observer() ? Observer()->CurrentTime() : 0; }
void RecordTime(const std::string& name, float start, bool isUserDependent) {
  if (Observer()) Observer()->SetModuleUnitInitTime(ModuleType::PrivacyPolicy, name, start, isUserDependent);
}

std::string StatusName() { return EnumerationsUtility::GetName(Ump().Status()); }
std::string StatusText() { return "ConsentStatus: " + StatusName(); }
std::string ErrorText(const IUserMessagingPlatform::FormError& error) {
  return format("Code: {} Message: {} {}", error.ErrorCode, error.Message, StatusText());
}
void Info(const std::string& text) { Tessaro::Logger().LogInfo("AdMobConsentManager: " + text); }
void Warn(const std::string& text) { Tessaro::Logger().LogWarning("AdMobConsentManager: " + text); }

}  // namespace

void AdMobSettings::Describe(Type<AdMobSettings>& type) {
  DescribeBase(type);
  type.Field("_appId", &AdMobSettings::AppId);
  type.Field("_initialConsentFormShowAttempts", &AdMobSettings::InitialConsentFormShowAttempts);
  type.Field("_initialConsentFormRetryDelay", &AdMobSettings::InitialConsentFormRetryDelay);
  type.Field("_consentInfoUpdateTimeout", &AdMobSettings::ConsentInfoUpdateTimeout);
  type.Field("_iosAppId", &AdMobSettings::IosAppId);
  type.Field("_androidAppId", &AdMobSettings::AndroidAppId);
}

void AdMobConfiguration::Configure() {
  Tessaro::ServiceLocator().Bind<IConsentManager>().AsSingleton<AdMobConsentManager>();
  // Bound through a method, so the locator hands out the same object that Instance() gives here.
  Tessaro::ServiceLocator().Bind<AdMobSettings>().FromMethod([] { return &AdMobSettings::Instance(); });
}

// --- questions ---
bool AdMobConsentManager::IsUserConsentKnown() const {
  // False only for Unknown, as the other three states all tell whether he must be asked.
  return Ump().Status() == ConsentStatus::NotRequired || IsUserConsentMutable();
}
bool AdMobConsentManager::IsUserConsentRequired() const { return Ump().Status() == ConsentStatus::Required; }
bool AdMobConsentManager::IsUserConsentMutable() const {
  return Ump().Status() == ConsentStatus::Obtained || IsUserConsentRequired();
}
// Both must hold: our flag falls when a load fails, and ShowInitialConsentForm clears it to have a
// form loaded anew.
bool AdMobConsentManager::IsConsentFormAvailable() const { return _isFormLoaded && Ump().IsConsentFormAvailable(); }
bool AdMobConsentManager::IsPrivacySettingsAvailable() const {
  return Ump().PrivacyOptionsRequirement() == PrivacyOptionsRequirementStatus::Required;
}

void AdMobConsentManager::ResetConsentStatus() { Ump().Reset(); }

// --- calls of the platform ---
AdMobConsentManager::OpenCall AdMobConsentManager::Begin() {
  // The deadline is a moment, not a span: begun at 100 with a timeout of 10, the call is given up
  // at 110. Calls that show a form get one too, but nobody waits by it.
  return std::make_shared<Call>(Call{true, {}, Clock::Live() + Timeout()});
}

// Doesn't say why it ended: a call still open afterwards has timed out, and the caller must close
// it. The pointer is taken by value, so the call lives through the wait even if the member is
// replaced meanwhile.
Routine AdMobConsentManager::WaitFor(OpenCall call) {
  while (call->IsOpen && Clock::Live() < call->Deadline) co_await NextFrame();
}

IUserMessagingPlatform::Callback AdMobConsentManager::Ending(OpenCall call,
                                                             std::function<void(const Error&)> onAnswer) {
  return [call, onAnswer](const Error& error) {
    // Reads and closes in one step, before onAnswer runs. A later answer finds false and is
    // dropped, so it changes neither Result nor the manager.
    if (!std::exchange(call->IsOpen, false)) return;
    call->Result = error;
    onAnswer(error);
  };
}

// --- the status ---
Routine AdMobConsentManager::Initialize() {
  // Set before the first wait, so a second caller returns at once even while the first still waits
  // for the status.
  if (std::exchange(_isInitialized, true)) co_return;
  const float start = InitTime();
  Tessaro::Logger().LogInfo("Start initializing AdMobConsentManager");
  Tessaro::ModulesInitializer()->OnModuleInitialized.Add(this, &AdMobConsentManager::OnModuleInitialized);
  // The answers change plain members without a lock, so they must come on the main thread.
  Ump().RaiseEventsOnMainThread();
  co_await UpdateConsentStatus();
  RecordTime("admob_consent_init_time", start, false);
}

Routine AdMobConsentManager::UpdateConsentStatus() {
  // Whoever comes while an update is open joins it. A settled one, answered or timed out, is
  // replaced.
  if (!_infoUpdate || !_infoUpdate->IsOpen) {
    _infoUpdate = Begin();
    Ump().UpdateConsentInformation(false, Ending(_infoUpdate, [this](const Error& e) { OnInitializeConsentInfo(e); }));
  }
  // Another caller may put a newer call into the member during the wait; this copy keeps to the
  // one we joined.
  const OpenCall update = _infoUpdate;
  co_await WaitFor(update);
  // True for the first waiter only, so the time-out is logged once however many have joined.
  if (std::exchange(update->IsOpen, false))
    Warn(format("consent info update timed out after {} s. {}", Timeout(), StatusText()));
}

void AdMobConsentManager::OnInitializeConsentInfo(const Error& error) {
  if (error)
    Warn(
        format("OnInitializeConsentInfo: Failed with ErrorCode: {} and Message: {}", error->ErrorCode, error->Message));
  else Info("OnInitializeConsentInfo: Success with Status: " + StatusName());
  // Goes by the status even after an error. With Required it becomes false, and the first form is
  // still due.
  _isInitialConsentFormPassed = Ump().Status() == ConsentStatus::Obtained;
}

// --- loading a form ---
Routine AdMobConsentManager::LoadConsentForm() {
  // Filled only when this very call starts the manager's first load; joined and repeated loads
  // record no time.
  std::optional<float> start;
  if (!_formLoad || !_formLoad->IsOpen) {
    if (std::exchange(_isFirstFormLoading, false)) start = InitTime();
    Info("Start loading consent form");
    _formLoad = Begin();
    Ump().LoadConsentForm(Ending(_formLoad, [this](const Error& error) { OnConsentFormLoaded(error); }));
  }
  const OpenCall load = _formLoad;
  co_await WaitFor(load);
  // A time-out takes the same way as a failed answer, with code 0, so the form counts as not
  // loaded. Several may wait, but only one gets here.
  if (std::exchange(load->IsOpen, false))
    OnConsentFormLoaded(IUserMessagingPlatform::FormError{0, format("timed out after {} s.", Timeout())});
  if (start) RecordTime("admob_consent_form_load_time", *start, false);
}

void AdMobConsentManager::OnConsentFormLoaded(const Error& error) {
  _isFormLoaded = !error;
  if (error) Warn("OnConsentFormLoaded: Form failed to load: " + ErrorText(*error));
  else Info("OnConsentFormLoaded: Success with " + StatusText());
}

// --- the first form ---
Routine AdMobConsentManager::ShowInitialConsentForm() {
  // Unknown is skipped too, not just NotRequired and Obtained.
  if (!IsUserConsentRequired()) {
    Info("ShowInitialConsentForm is skipped: user consent is not required. " + StatusText());
    co_return;
  }
  if (_isInitialConsentFormPassed) {
    Info("ShowInitialConsentForm is skipped: the initial consent form has already been passed.");
    co_return;
  }
  const float start = InitTime();
  const AdMobSettings& settings = AdMobSettings::Instance();
  // The loop ends when attempt equals attempts and counts from 1, so a setting of 0 would never be
  // met.
  const int attempts = std::max(1, settings.InitialConsentFormShowAttempts);
  for (int attempt = 1;; ++attempt) {
    // Joins a load that is still open, such as one begun while the player read the privacy window.
    if (!IsConsentFormAvailable()) co_await LoadConsentForm();
    if (IsConsentFormAvailable()) {
      // Must precede the showing, since ReportForm uses _cmpInfo when the form closes.
      BeginForm();
      const OpenCall form = Begin();
      Ump().ShowConsentForm(Ending(form, [this](const Error& error) { OnCloseInitialConsentForm(error); }));
      while (form->IsOpen && IsUserConsentRequired()) co_await NextFrame();   // as long as the player takes
      if (std::exchange(form->IsOpen, false)) OnCloseInitialConsentForm({});  // he has answered, and nobody told
      // Empty when the form closed without an error, or when the changed status ended the wait. An
      // error counts as a failed attempt.
      if (!form->Result) break;
    } else {
      Warn(format("ShowInitialConsentForm: consent form is not available. Attempt {} of {}", attempt, attempts));
    }
    if (attempt == attempts) {
      Warn(format("ShowInitialConsentForm: the initial consent form was not passed after {} attempts. {}", attempts,
                  StatusText()));
      // Nobody has answered, so only the closing is raised, with no status update and no report.
      // With 3 attempts there are two delays, and the third failure ends here.
      OnConsentFormClosed.Raise();
      break;
    }
    // Makes the next attempt load again, even if the platform still says that it has a form.
    _isFormLoaded = false;
    co_await RealSeconds(std::max(0.f, settings.InitialConsentFormRetryDelay));
  }
  // Covers loading and delays as well as reading. The early returns above record nothing.
  RecordTime("user_consent_time", start, true);
}

// After an error nothing is raised here, since the loop may still try again.
void AdMobConsentManager::OnCloseInitialConsentForm(const Error& error) {
  _isInitialConsentFormPassed = !error;
  if (error) return Warn("OnCloseInitialConsentForm: " + ErrorText(*error));
  Info("OnCloseInitialConsentForm: " + StatusText());
  OnConsentFormClosed.Raise();
  OnConsentStatusUpdate.Raise();
  ReportForm();
}

// --- the form on which he changes his answer ---
void AdMobConsentManager::TryShowUpdateConsentForm() {
  // The routine runs on its own, and the caller learns of it only through the events. Without a
  // runner the request is dropped.
  if (auto* runner = Tessaro::ServiceLocator().Resolve<IRoutineRunner>()) runner->Run(ShowUpdateConsentForm());
}

Routine AdMobConsentManager::ShowUpdateConsentForm() {
  // Who can ask for it no longer has it before him, though its closing was never told.
  if (_updateForm && std::exchange(_updateForm->IsOpen, false)) OnCloseUpdateConsentForm({});
  // Keeps out a second request during the waits below, when there is no new _updateForm yet. Each
  // way out must clear it: the obstacle branch here, or OnCloseUpdateConsentForm.
  if (std::exchange(_isUpdateConsentFormShowing, true)) co_return;
  if (Ump().Status() == ConsentStatus::Unknown) co_await UpdateConsentStatus();
  if (IsUserConsentMutable()) co_await LoadConsentForm();

  // Read after the waits, as the update may have changed it.
  const PrivacyOptionsRequirementStatus requirement = Ump().PrivacyOptionsRequirement();
  const char* obstacle = nullptr;
  // The first obstacle that holds is the one logged. A requirement of Unknown doesn't stop the
  // form; only NotRequired does.
  if (!IsUserConsentMutable()) obstacle = "user consent is not mutable";
  else if (requirement == PrivacyOptionsRequirementStatus::NotRequired)
    obstacle = "privacy options form is not required";
  else if (!IsConsentFormAvailable()) obstacle = "consent form is not available";
  if (obstacle) {
    Warn(format("ShowUpdateConsentForm is skipped: {}. {}", obstacle, StatusText()));
    _isUpdateConsentFormShowing = false;
    co_return;
  }

  OnConsentFormShowed.Raise();
  BeginForm();
  if (auto* analytics = Analytics()) analytics->SendTryShowUpdateCmp(_cmpInfo->Num);
  Info("ShowUpdateConsentForm: PrivacyOptionsRequirementStatus: " + EnumerationsUtility::GetName(requirement));
  _updateForm = Begin();
  // Not awaited: the routine ends while the form is open, and the callback or the next request
  // settles the call.
  Ump().ShowPrivacyOptionsForm(Ending(_updateForm, [this](const Error& error) { OnCloseUpdateConsentForm(error); }));
}

// Unlike the first form, this one has no retry, so both events are raised after an error too. Only
// the report is left out.
void AdMobConsentManager::OnCloseUpdateConsentForm(const Error& error) {
  _isUpdateConsentFormShowing = false;
  OnConsentFormClosed.Raise();
  OnConsentStatusUpdate.Raise();
  if (error) return Warn("OnCloseUpdateConsentForm: " + ErrorText(*error));
  Info("OnCloseUpdateConsentForm:" + StatusText());
  ReportForm();
}

// --- reports ---
void AdMobConsentManager::BeginForm() { _cmpInfo.emplace(engine::Preferences::GetInt(FormNumKey, 1)); }

void AdMobConsentManager::ReportForm() {
  _cmpInfo->Update();
  // The next form's number: after form 4, 5 is stored. A failed form doesn't get here.
  engine::Preferences::SetInt(FormNumKey, AddCapped(_cmpInfo->Num, 1));
  engine::Preferences::Flush();
  // A copy, because the next BeginForm replaces _cmpInfo while this report may still wait for the
  // analytics. There is room for one.
  _keptCmpInfo = _cmpInfo;
  SendKeptForm();
}

void AdMobConsentManager::SendKeptForm() {
  auto* analytics = Analytics();
  // The exchange empties the slot, so a report is sent once, whether ReportForm or the start of
  // the analytics leads here.
  if (analytics && _keptCmpInfo) analytics->SendCmpClosed(*std::exchange(_keptCmpInfo, {}));
}

void AdMobConsentManager::OnModuleInitialized(ModuleType module) {
  if (module == ModuleType::Analytics) SendKeptForm();
}
