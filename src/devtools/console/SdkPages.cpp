/*
 * Fills the SDK's debug panel with pages about the running game, and gives the console a command
 * that opens it. SdkPages::Add hands a GamePages to the installer, and its Register describes the
 * pages one after another. Every entry has an address of three texts, the first of them its page.
 * Most entries hold functions rather than values: some read the present state when called, others
 * carry a change back to the SDK, the device or the game. Services that may be absent are looked
 * up first, and their entries are left out when there is none.
 */
#include "devtools/console/SdkPages.h"

#include "Version.h"
#include "analytics/performance/ApplicationHealthAnalytics.h"
#include "core/time/GameTime.h"
#include "devtools/console/DebugConsole.h"
#include "engine/device/Device.h"
#include "missions/adverts/InterstitialAdsController.h"
#include "sdk/ads/TessaroAdvertising.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/data/UserIdStorage.h"
#include "sdk/debug/DebugModule.h"
#include "sdk/debug/TSSDKDebug.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Modules.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/IRemoteConfig.h"
#include "sdk/watchdog/IAnrChecker.h"
#include "standins/Standins.h"

using namespace TessaroSDK::Module::Debug;
using engine::Device;

namespace {

// One placement for both asking and showing, so a button's check speaks of the same advert that
// the button shows.
constexpr const char* Placement = "DebugPanel";

// Text from outside: without tags, and not longer than a few lines.
std::string Plain(std::string_view text) {
  // Counted in bytes, not letters.
  constexpr size_t Longest = 200;
  std::string plain;
  for (char letter : text) {
    // Bytes that continue a UTF-8 letter begin with the bits 10, so the cut waits for the start of
    // the next letter. If a letter of two bytes starts as byte 200, its second byte still goes in
    // as byte 201, and the cut comes after it.
    if (plain.size() >= Longest && (letter & 0xC0) != 0x80) return plain + "…";
    // A bare < would open a tag in the panel's text, so a similar sign takes its place. That sign
    // is three bytes long and counts as three towards the limit.
    if (letter == '<') plain += "‹";
    else plain += letter;
    // The blank goes between the comma and the quote that was just added: {"a":1,"b":2} becomes
    // {"a":1, "b":2}.
    if (plain.ends_with(",\"")) plain.insert(plain.size() - 1, " ");  // a line may break between members
  }
  return plain;
}

// Title and detail both go through Plain, so the only tags in the list are the ones written here.
// Entries are parted by a line break, with none before the first.
void AddEntry(std::string& list, std::string_view title, std::string_view detail) {
  if (!list.empty()) list += '\n';
  list += format("<b><color=#FFB02E>{}</color></b>", Plain(title));
  if (!detail.empty()) list += "   " + Plain(detail);
}

// The analytics entries keep a pointer to this object for the filter, so it has to live as long as
// the panel may call them. That is why Add gives it away instead of keeping it on the stack.
class GamePages : public DebugRegistrarBase {
 public:
  void Register() override {
    Application();
    Analytics();
    RemoteConfig();
    Advertising();
    Privacy();
    Configuration();
    Settings();
  }

 private:
  using Address = TSSDKDebug::Address;

  // The text is a function, so it can follow the state. Values that can't change while the program
  // runs go straight to CreateInfo instead.
  static void Live(const Address& at, std::function<std::string()> text) {
    Debug().CreateInfo(at, std::move(text), IsActive, false);
  }
  static void Lamp(const Address& at, Check isOn) { Debug().CreateStatus(at, false, IsActive, std::move(isOn), false); }
  // What it shows would lie behind the window.
  static void ButtonThatCloses(const Address& at, Check canBePressed, std::function<void()> action) {
    // The action is moved into a wrapper that first closes the panel and then runs it; the other
    // way round, the panel would still be open when the action starts.
    auto closeFirst = [action = std::move(action)] {
      Debug().SetDebugActive(false);
      action();
    };
    Debug().CreateButton(at, IsActive, std::move(canBePressed), closeFirst, false);
  }

  static void Application() {
    using engine::NetworkReach;
    // Any reach but None counts as connected. Switching it on sets LocalNetwork, whatever the
    // reach was before.
    Debug().CreateToggle(
        {"Application", "Device", "Connected"}, true, IsActive, [] { return Device::Reach() != NetworkReach::None; },
        [](bool on) { Device::SetReach(on ? NetworkReach::LocalNetwork : NetworkReach::None); }, false);
    Debug().CreateButton({"Application", "Device", "Run low on memory"}, nullptr, [] { Device::MemoryLow.Raise(); });

    // Everything below needs the watchdog, so entries that don't need it belong above this return.
    // The callbacks keep the bare pointer, so the checker must outlive them.
    auto* checker = Tessaro::ServiceLocator().Resolve<IAnrChecker>();
    if (!checker) return;
    // The index is cast straight to the verbosity level and back, so the options must stand in the
    // order of the enumeration's values.
    Debug().CreateDropdown({"Application", "Watchdog", "Stalls reported"}, {"None", "Minimal", "All"},
                           int(checker->GetEventSettings()), [checker](int index) {
                             const auto level = AnrCheckerAnalyticsVerbosityLevel(index);
                             checker->SetEventSettings(level);
                             // Looked up at the moment of the choice, because this service may be
                             // missing even when the checker is there. When it is there, both get
                             // the same level.
                             if (auto* health = Tessaro::ServiceLocator().Resolve<IApplicationHealthAnalyticsService>())
                               health->SetAnrCheckerEventVerbosityLevel(level);
                           });
    Debug().CreateButton({"Application", "Watchdog", "Block a frame"}, nullptr,
                         [checker] { checker->GenerateTestAnr(); });
    Debug().CreateButton({"Application", "Watchdog", "Report a false alarm"}, nullptr, [checker] {
      checker->GenerateFalsePositiveEvents(R"({ "device": "debug panel", "callstacks": [ { "name": "main" } ] })");
    });
  }

  void Analytics() {
    Debug().CreateInputField({"Analytics", "Filter", "Contains"}, "", [this](std::string text) { _filter = text; });
    Live({"Analytics", "Told to the services, newest first", ""}, [this] { return LastCalls(); });
  }

  // Goes from the newest call back and stops after 15 that match, not after 15 looked at. The
  // filter is compared with name and arguments joined, so it can match either, and capitals
  // matter.
  std::string LastCalls() const {
    constexpr int Shown = 15;
    std::string list;
    int count = 0;
    for (auto call = Standins::Calls().rbegin(); call != Standins::Calls().rend() && count < Shown; ++call) {
      const std::string arguments = call->Arguments.IsNull() ? "" : engine::WriteJson(call->Arguments);
      if ((call->Name + arguments).find(_filter) == std::string::npos) continue;
      AddEntry(list, call->Name, arguments);
      ++count;
    }
    return count ? list : "Nothing";
  }

  static void RemoteConfig() {
    // Without the service this page doesn't appear at all.
    auto* remotes = Tessaro::ServiceLocator().Resolve<IRemoteConfig>();
    if (!remotes) return;
    Live({"Remote Config", "Service", "Status"}, [remotes] { return EnumerationsUtility::GetName(remotes->Status()); });
    Debug().CreateButton({"Remote Config", "Service", "Fetch again"}, nullptr,
                         [remotes] { remotes->CheckForUpdates(); });
    Live({"Remote Config", "Values", ""}, [remotes] {
      std::string list;
      for (const auto& [key, value] : remotes->GetAllKeyValues()) AddEntry(list, key, value.StringValue);
      return list;
    });
  }

  static void Advertising() {
    auto answered = [](AdActionResultType result) { Log::Info("The advert: " + EnumerationsUtility::GetName(result)); };
    // Makes a check for one type of advert. Lamps and buttons use the same check, so a button can
    // be pressed just when its lamp is on.
    auto available = [](AdType type) { return [type] { return TessaroAdvertising::IsAdAvailable(type, Placement); }; };
    for (AdType type : EachAdType) Lamp({"Advertising", "Loaded", EnumerationsUtility::GetName(type)}, available(type));
    ButtonThatCloses({"Advertising", "Show", "Rewarded video"}, available(AdType::RewardedVideo),
                     [answered] { TessaroAdvertising::ShowRewardVideo(Placement, answered); });
    ButtonThatCloses({"Advertising", "Show", "Interstitial"}, available(AdType::Interstitial),
                     [answered] { TessaroAdvertising::ShowInterstitialVideo(Placement, answered); });
    // The panel stays open for a banner, so the same switch can hide it again.
    Debug().CreateToggle({"Advertising", "Show", "Banner"}, false, nullptr, [answered](bool on) {
      if (on) TessaroAdvertising::DisplayBanner(Placement, answered);
      else TessaroAdvertising::HideBanner();
    });
    Debug().CreateToggle(
        {"Advertising", "Between scenes", "Skip interstitials"}, false, IsActive,
        [] { return InterstitialAdsController::Skip; }, [](bool on) { InterstitialAdsController::Skip = on; }, false);
    // Searches the scenes only while it holds no controller, and keeps the one it finds; that is
    // why the function is mutable.
    Live({"Advertising", "Between scenes", "Pacing"}, [pacing = Ref<InterstitialAdsController>()]() mutable {
      if (!pacing) pacing = Scenes::FindFirst<InterstitialAdsController>();
      return pacing ? pacing->GetInfo() : "The game hasn't started";
    });
  }

  static void Privacy() {
    using Policy = TessaroPrivacyPolicy;
    Lamp({"Privacy Policy", "Consent", "Asked in this region"}, &Policy::IsConsentFormAvailable);
    ButtonThatCloses({"Privacy Policy", "Consent", "Open the form"}, &Policy::IsConsentFormAvailable,
                     &Policy::ShowUpdateConsentForm);
    Debug().CreateButton({"Privacy Policy", "Consent", "Ask again at the next start"}, nullptr,
                         &Policy::ResetConsentFormStatus);
    ButtonThatCloses({"Privacy Policy", "Pages", "Privacy policy"}, nullptr, &Policy::ShowPrivacyPolicy);
    ButtonThatCloses({"Privacy Policy", "Pages", "Terms of use"}, nullptr, &Policy::ShowTermsOfUse);
  }

  static void Configuration() {
    for (const EnumName& module : EnumNames(ModuleType{})) {
      if (module.Value == int(ModuleType::Core)) continue;
      // Read once, when the pages are registered. A module that starts later isn't added to the
      // list.
      const bool started = Tessaro::ModulesInitializer()->IsModuleInitialized(ModuleType(module.Value));
      if (started) Debug().CreateStatus({"Modules", "Started with the SDK", std::string(module.Name)}, true, nullptr);
    }
    // The pointer serves as yes or no: without a checker the lamp is off.
    Lamp({"Modules", "On their own", "Watchdog"}, [] { return Tessaro::ServiceLocator().Resolve<IAnrChecker>(); });

    // Whether there is one, not the id: pictures of the panel get passed around.
    auto known = [](bool (IUserIdStorage::*get)(std::string&) const) {
      // The getter writes the id into the captured string, so the function is mutable. Only the
      // getter's yes or no leaves it.
      return [get, id = std::string()]() mutable { return (Tessaro::UserIdStorage()->*get)(id); };
    };
    Lamp({"IDs", "Known", "Advertising"}, known(&IUserIdStorage::GetAdvertisingCustomId));
    Lamp({"IDs", "Known", "AppsFlyer"}, known(&IUserIdStorage::GetAppsFlyerId));
    Lamp({"IDs", "Known", "Firebase"}, known(&IUserIdStorage::GetFirebaseId));

    Debug().CreateInfo({"Package Versions", "Program", "Game"}, std::string(ProgramVersion));
    Debug().CreateInfo({"Package Versions", "Program", "SDK"}, std::string(Tessaro::SDK_VERSION));
    for (const PackageData::PackageInfo& package : PackageData::Instance().Packages())
      Debug().CreateInfo({"Package Versions", "Packages", package.DebugName()}, package.Version);
  }

  static void Settings() {
    using Level = TessaroSDK::LogLevel;
    // In the same order as the option names below, so that one index serves both: Warning is 1 in
    // each. It is static because the callback reads it after Settings has returned.
    static constexpr Level Levels[] = {Level::Info, Level::Warning, Level::Error, Level::None};
    Debug().CreateDropdown({"Debug", "The SDK's log", "Least level"}, {"Info", "Warning", "Error", "None"},
                           int(std::ranges::find(Levels, Tessaro::Logger().LogLevel()) - Levels), [](int index) {
                             Tessaro::Logger().SetLogLevel(Levels[index]);
                             LoggingSettings::Instance().SetOverridenLogLevel(Levels[index]);
                           });
    // The slider runs from 0.1 to 4 and starts at the present speed. It stops short of zero, so
    // time can't be halted from here.
    Debug().CreateSlider({"Performance", "Time", "Speed"}, {0.1f, 4, GameTime::Instance()->BaseScale}, nullptr,
                         [](float speed) { GameTime::Instance()->BaseScale = speed; });
    Live({"Performance", "Memory", "Used"}, [] { return format("{} MB", Device::UsedMemoryMb()); });
    Live({"Performance", "Memory", "Free"}, [] { return format("{} MB", Device::FreeMemoryMb()); });
  }

  std::string _filter;
};

// A throw is how a command fails: the console logs an error and its Run returns false. The tab is
// chosen before the panel is shown, so the panel comes up on the right page.
void OpenPanel(std::optional<std::string> tab) {
  if (!TessaroDebug::SwitchOn()) throw std::runtime_error("DebugModuleSettings switch the panel off");
  if (tab) TSSDKDebug::Instance().OpenTab(*tab);
  TSSDKDebug::Instance().SetDebugActive(true);
}

}  // namespace

void SdkPages::Add() {
  if (!TessaroDebug::IsDevelopmentBuild) return;
  DebugInstaller::AddRegistrar(std::make_unique<GamePages>());
  // The tab is a std::optional, the one kind of parameter the console lets a line leave out, so
  // the bare command works too.
  DebugConsole::Register("sdk.panel", "Opens the SDK's debug panel", &OpenPanel, {"tab"});
}
