/*
 * Plays the advert service for rewarded adverts, interstitials and one banner, with the script
 * deciding how each call goes. Load puts what was loaded into _loaded, one entry for each type;
 * Show takes it out, and Play shows it and raises the events. The banner has a routine of its own
 * that loads it anew, while showing and hiding only make and destroy its strip. One object serves
 * both the SDK's and the helper's interface, so a destroy through the helper removes what Show
 * would have used.
 */
#include "standins/ads/MaxSdk.h"

#include "engine/device/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"
#include "standins/ads/AdvertCard.h"

using engine::Routines;
using engine::Value;
using Members = Value::Members;

namespace {

constexpr int NoFill = 204, NoNetwork = -1009, DisplayError = -4205;
constexpr float BannerRefreshTime = 30;  // seconds

bool IsOnline() { return engine::Device::Reach() != engine::NetworkReach::None; }

MaxSdk& TheSdk() {
  // Never deleted, so routines and callbacks that hold `this` or a reference into it stay valid
  // until the program ends.
  static auto* instance = new MaxSdk;
  return *instance;
}

// Where in its canvas a banner stands.
Vec2 AnchorOf(BannerPosition position) {
  // In the order of BannerPosition's values: 7 gives (0.5, 0). The remainder keeps a value beyond
  // the table inside it, so 9 gives the first entry.
  constexpr Vec2 Anchors[] = {{0, 1}, {0.5f, 1}, {1, 1}, {0.5f, 0.5f}, {0, 0.5f}, {1, 0.5f}, {0, 0}, {0.5f, 0}, {1, 0}};
  return Anchors[size_t(position) % std::size(Anchors)];
}

}  // namespace

IMaxSdk& IMaxSdk::DefaultInstance() { return TheSdk(); }
IMaxAdHelper& IMaxAdHelper::DefaultInstance() { return TheSdk(); }

// --- setting up ---
void MaxSdk::SetVerboseLogging(bool enabled) { Standins::Ask("Max.SetVerboseLogging", enabled); }
void MaxSdk::SetHasUserConsent(bool hasConsent) { Standins::Ask("Max.SetHasUserConsent", hasConsent); }
void MaxSdk::SetDoNotSell(bool doNotSell) { Standins::Ask("Max.SetDoNotSell", doNotSell); }
void MaxSdk::SetCreativeDebuggerEnabled(bool enabled) { Standins::Ask("Max.SetCreativeDebuggerEnabled", enabled); }
void MaxSdk::ShowMediationDebugger() { Standins::Ask("Max.ShowMediationDebugger"); }

void MaxSdk::SetExtraParameter(const std::string& key, const std::string& value) {
  Standins::Ask("Max.SetExtraParameter", Members{{key, value}});
}

void MaxSdk::SetAdExtraParameter(const std::string& adUnitId, const std::string& key, const std::string& value) {
  Standins::Ask("Max.SetAdExtraParameter", Members{{"adUnitId", adUnitId}, {key, value}});
}

void MaxSdk::SetUserId(const std::string& id) {
  // Has to come first, since the call below writes its arguments down.
  EventLog::KeepSecret(id);
  Standins::Ask("Max.SetUserId", Members{{"userId", id}});
}

void MaxSdk::InitializeSdk(const std::vector<std::string>& adUnitIds) {
  Standins::Ask("Max.InitializeSdk", Value::List(adUnitIds.begin(), adUnitIds.end()), [this](const Value& answer) {
    // Stored before SdkInitialized can be raised, so its listeners find the country in place.
    _configuration.CountryCode = answer["country"].Text();
    if (answer["fails"].Text().empty()) Routines::Start(nullptr, StartWhenOnline());  // it has no word for a failure
  });
}

Routine MaxSdk::StartWhenOnline() {
  // Without a connection the event is only put off: it comes once there is one.
  co_await Until([] { return IsOnline(); });
  SdkInitialized.Raise();
}

// --- loading ---
void MaxSdk::LoadRewardedAd(const std::string& adUnitId) {
  Load("Max.LoadRewardedAd", AdType::RewardedVideo, adUnitId);
}
void MaxSdk::LoadInterstitial(const std::string& adUnitId) {
  Load("Max.LoadInterstitial", AdType::Interstitial, adUnitId);
}

void MaxSdk::Load(const std::string& call, AdType type, const std::string& adUnitId) {
  // The connection is looked at when the answer comes, not when the load is asked for, and its
  // absence goes before a scripted failure. Either failure leaves an advert loaded earlier in its
  // place.
  Standins::Ask(call, Members{{"adUnitId", adUnitId}}, [this, type, adUnitId](const Value& answer) {
    MaxAdInfo info;
    info.AdUnitId = adUnitId;
    Callbacks& callbacks = CallbacksOf(type);
    if (!IsOnline()) return callbacks.LoadFailed.Raise(info, {NoNetwork, "There is no connection"});
    if (!answer["fails"].Text().empty()) return callbacks.LoadFailed.Raise(info, {NoFill, answer["fails"].Text()});

    info.AdFormat = type == AdType::RewardedVideo ? "REWARDED" : type == AdType::Interstitial ? "INTER" : "BANNER";
    info.NetworkName = answer["network"].Text();
    info.NetworkPlacement = info.WaterfallName = "default";
    info.CreativeId = answer["creative"].Text();
    info.Revenue = answer["revenue"].Double();
    info.TestName = answer["test"].Text();
    // Stored before the event, so a listener may show the advert at once. A second load of the
    // same type replaces the first, whatever its unit.
    _loaded[type] = info;
    callbacks.Loaded.Raise(info);
    // A banner doesn't go through Play, so its revenue is told here, with each load. The helper's
    // report knows only the two full-screen types.
    if (type == AdType::Banner) callbacks.RevenuePaid.Raise(info);
    else ReportAdInfo(type, info);
  });
}

// --- showing ---
void MaxSdk::ShowRewardedAd(const std::string& adUnitId, const std::string& placement) {
  Show("Max.ShowRewardedAd", AdType::RewardedVideo, adUnitId, placement);
}

void MaxSdk::ShowInterstitial(const std::string& adUnitId, const std::string& placement) {
  Show("Max.ShowInterstitial", AdType::Interstitial, adUnitId, placement);
}

void MaxSdk::Show(const std::string& call, AdType type, const std::string& adUnitId, const std::string& placement) {
  // Taken out even if the showing then fails: each load is good for one attempt, and the next Show
  // without a load ends in DisplayFailed.
  auto loaded = _loaded.extract(type);
  const bool ready = !loaded.empty();
  MaxAdInfo info = ready ? loaded.mapped() : MaxAdInfo();
  info.Placement = placement;
  // Starts as false. It is shared because an answer that comes twice must find the same flag, or a
  // second card would open.
  auto played = std::make_shared<bool>();
  Standins::Ask(call, Members{{"adUnitId", adUnitId}, {"placement", placement}},
                [this, type, ready, info, played](const Value& answer) {
                  const std::string error = ready ? answer["fails"].Text() : "Nothing is loaded";
                  if (!error.empty()) CallbacksOf(type).DisplayFailed.Raise(info, {DisplayError, error});
                  else if (!std::exchange(*played, true)) Routines::Start(nullptr, Play(type, info, answer));
                });
}

// One advert shows, however often it is told; with "twice" it says everything twice.
Routine MaxSdk::Play(AdType type, MaxAdInfo info, Value answer) {
  // `info` and `answer` are parameters by value, so they live in the routine through all its
  // waits; `tell` may refer to them for that reason.
  Callbacks& callbacks = CallbacksOf(type);
  const bool rewarded = type == AdType::RewardedVideo;
  auto tell = [&](const Event<const MaxAdInfo&>& event) {
    event.Raise(info);
    if (answer["twice"].Bool()) event.Raise(info);
  };
  // Empty while the advert shows, then true if it was watched to the end. The card's callback
  // shares it with this routine.
  auto watched = std::make_shared<std::optional<bool>>();
  // Without `card` there is no window: the outcome is known at once, the loop below doesn't wait,
  // and the events follow each other in one go.
  if (!answer.Find("card")) {
    *watched = !answer["skips"].Bool();
  } else if (auto* card = StandinWindow::Open<AdvertCard>("standins/advert", "Advert")) {
    card->Play(answer["card"].Float(), rewarded, [watched](bool toTheEnd) { *watched = toTheEnd; });
  } else {
    callbacks.DisplayFailed.Raise(info, {DisplayError, "Its card can't be read"});
    co_return;
  }
  // These are told while the card is still open; the reward and Hidden have to wait for its end.
  tell(callbacks.Displayed);
  tell(callbacks.RevenuePaid);
  if (answer["clicks"].Bool()) tell(callbacks.Clicked);
  while (!watched->has_value()) co_await NextFrame();
  // The advert is over, but neither the reward nor Hidden is told, so a caller that waits for them
  // goes on waiting.
  if (answer["forgets"].Bool()) co_return;
  // The reward comes before Hidden, so a listener of Hidden can already know of it. A rewarded
  // advert closed early brings Hidden alone.
  if (rewarded && **watched) tell(callbacks.ReceivedReward);
  tell(callbacks.Hidden);
}

// --- the banner ---
void MaxSdk::CreateBanner(const std::string& adUnitId, BannerPosition position) {
  // Only noted here and used when a strip is made; one that is already showing stays where it is.
  _bannerPosition = position;
  // Otherwise a second call would leave two routines loading banners side by side.
  Routines::Stop(_bannerRefresh);
  _bannerRefresh = Routines::Start(nullptr, RefreshBanner(adUnitId));
}

Routine MaxSdk::RefreshBanner(std::string adUnitId) {
  Load("Max.CreateBanner", AdType::Banner, adUnitId);
  while (true) {
    co_await RealSeconds(BannerRefreshTime);
    // Loads again while the strip is showing, or as long as no load has succeeded. A banner that
    // is loaded but hidden is left as it is.
    if (_banner || !_loaded.contains(AdType::Banner)) Load("Max.RefreshBanner", AdType::Banner, adUnitId);
  }
}

void MaxSdk::SetBannerBackgroundColor(const std::string& adUnitId, const Color& color) {
  Standins::Ask("Max.SetBannerBackgroundColor", adUnitId);
  // Takes effect with the next strip that ShowBanner makes.
  _bannerColor = color;
}

void MaxSdk::SetBannerPlacement(const std::string& adUnitId, const std::string& placement) {
  Standins::Ask("Max.SetBannerPlacement", Members{{"adUnitId", adUnitId}, {"placement", placement}});
}

void MaxSdk::ShowBanner(const std::string& adUnitId) {
  Standins::Ask("Max.ShowBanner", adUnitId);
  // A strip that already shows leaves this null too, so a repeated call is written down but makes
  // no second one.
  const Object* original = _banner ? nullptr : engine::Assets::Load<Object>("standins/banner");
  if (!original) return;
  _banner = Object::Instantiate(original);
  _banner->Name = "Banner";
  _banner->KeepAcrossScenes();
  auto* strip = _banner->GetInChildren<engine::Image>();
  strip->Color = _bannerColor;
  // The same point serves as anchor and pivot, so the strip's own corner or edge lies on that of
  // the canvas: with (0.5, 0) it is centred on the line where y is 0.
  const Vec2 anchor = AnchorOf(_bannerPosition);
  strip->Area()->SetAnchors(anchor, anchor);
  strip->Area()->SetPivot(anchor);
  strip->Area()->SetAnchoredPosition({});
}

void MaxSdk::HideBanner(const std::string& adUnitId) {
  Standins::Ask("Max.HideBanner", adUnitId);
  // _banner is emptied, so the next ShowBanner makes a new strip. The loaded banner and the
  // refresh routine stay.
  if (_banner) Object::Destroy(std::exchange(_banner, nullptr).Get());
}

void MaxSdk::DestroyBanner(const std::string& adUnitId) {
  Standins::Ask("Max.DestroyBanner", adUnitId);
  if (_banner) Object::Destroy(std::exchange(_banner, nullptr).Get());
  // Unlike hiding, this ends the refresh and forgets the load; only CreateBanner starts them
  // again.
  Routines::Stop(_bannerRefresh);
  _loaded.erase(AdType::Banner);
}

// --- the native helper ---
void MaxSdk::SetLoggingEnabled(bool enabled) { Standins::Ask("MaxAdHelper.SetLoggerEnabled", enabled); }

void MaxSdk::ReportAdInfo(AdType type, const MaxAdInfo& info) {
  // Without a listener the call isn't even written down.
  if (!_listener) return;
  // Listener and info are copied, because the main thread may change its own while the other one
  // runs. A `revenue` in this answer goes before the loaded one.
  Standins::AskOnThread("MaxAdHelper.AdInfo", {}, [listener = _listener, type, info](const Value& answer) {
    if (!answer["fails"].Text().empty()) return;
    std::string json =
        WriteJson(Value(Members{{"adUnitId", info.AdUnitId},
                                {"adFormat", info.AdFormat},
                                {"networkName", info.NetworkName},
                                {"networkPlacement", info.NetworkPlacement},
                                {"creativeId", info.CreativeId},
                                {"revenue", answer["revenue"].Double(info.Revenue)},
                                {"custom_adType", type == AdType::RewardedVideo ? "rewarded" : "interstitial"}}));
    // Cuts the text in the middle, so that the listener gets JSON that breaks off: of 200
    // characters the first 100 stay.
    if (answer.Find("nonsense")) json.resize(json.size() / 2);
    listener(json);
  });
}

IMaxAdHelper::DestroyResult MaxSdk::TryDestroyRewardedAd(const std::string& adUnitId) {
  return Destroy("MaxAdHelper.TryDestroyRewardedAd", AdType::RewardedVideo, adUnitId);
}

IMaxAdHelper::DestroyResult MaxSdk::TryDestroyInterstitialAd(const std::string& adUnitId) {
  return Destroy("MaxAdHelper.TryDestroyInterstitialAd", AdType::Interstitial, adUnitId);
}

// Succeeds unless the script gives a reason against it, even with nothing loaded. On a failure the
// advert stays and can still be shown.
IMaxAdHelper::DestroyResult MaxSdk::Destroy(const std::string& call, AdType type, const std::string& adUnitId) {
  const Value answer = Standins::Ask(call, adUnitId);
  const std::string& error = answer["fails"].Text();
  if (error.empty()) _loaded.erase(type);
  return {adUnitId, error.empty(), error, answer["critical"].Bool()};
}
