/*
 * Works out the consent status from two facts: whether the region asks for consent, held in memory
 * for this run, and the player's answer, kept in Preferences. Status combines them anew at each
 * call, and the other queries build on it. Publish copies the outcome into AppBridge::Preferences,
 * so it has to follow each change to either fact, as it does after an update, a reset and a stored
 * answer. Both forms go through Show, which ends in Store unless something fails.
 */
#include "standins/consent/UserMessagingPlatform.h"

#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "standins/AppBridge.h"
#include "standins/Standins.h"

using engine::Preferences;
using engine::Value;

namespace {

constexpr std::string_view AcceptedKey = "Standins.Consent.Accepted", TcStringKey = "Standins.Consent.TCString",
                           AdditionalKey = "Standins.Consent.Additional";

// The key's presence counts, not its value: a rejection is stored as 0 and is an answer too.
bool HasAnswered() { return Preferences::Has(AcceptedKey); }

// A scripted failure has code 1; code 2 is for a missing connection and is set by
// UpdateConsentInformation.
std::optional<IUserMessagingPlatform::FormError> ErrorOf(const Value& answer) {
  if (!answer["fails"].Text().empty()) return {{1, answer["fails"].Text()}};
  return {};
}

// A device that doesn't tell where it is, is asked.
std::optional<bool> RegionAsks(const std::string& region) {
  const std::string& zone = engine::Device::Facts().TimeZone;
  // "Europe/Paris", "Atlantic/Reykjavik" and "Etc/UTC" ask, "America/New_York" doesn't.
  if (region == "device") return zone.starts_with("Europe/") || zone.starts_with("Atlantic/") || zone.ends_with("UTC");
  if (region == "asks" || region == "free") return region == "asks";
  return {};
}

// The core of a consent string of version 2, six bits a letter: all ten purposes, or none.
std::string TcString(bool accepted) {
  constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
  constexpr size_t Length = 44, FirstPurposeBit = 152, Purposes = 10;
  // The first six bits hold the version, 2, which is the letter C; the other digits start at 0,
  // the letter A.
  std::array<int, Length> digits{2};
  // Sets bits 152 to 161, the highest bit of a letter first. Bits 152 to 155 are the low four of
  // digit 25, which becomes 15 or "P"; 156 to 161 fill digit 26, which becomes 63 or "_". A
  // rejection leaves C and 43 times A.
  for (size_t bit = FirstPurposeBit; accepted && bit < FirstPurposeBit + Purposes; ++bit)
    digits[bit / 6] |= 32 >> bit % 6;
  std::string text;
  for (int digit : digits) text += Letters[size_t(digit)];
  return text;
}

}  // namespace

IUserMessagingPlatform& IUserMessagingPlatform::DefaultInstance() {
  static auto* instance = new UserMessagingPlatform;
  return *instance;
}

// --- the status ---
void UserMessagingPlatform::RaiseEventsOnMainThread() {
  Standins::Ask("Ump.RaiseEventsOnMainThread");
  // Makes an answer from an earlier run readable before any update has been asked for.
  Publish();
}

void UserMessagingPlatform::UpdateConsentInformation(bool tagForUnderAgeOfConsent, Callback callback) {
  Standins::Ask("Ump.Update", Value::Members{{"underAge", tagForUnderAgeOfConsent}},
                [this, callback](const Value& answer) {
                  std::optional<FormError> error = ErrorOf(answer);
                  // Replaces a scripted failure as well. After any error the region known so far
                  // stays.
                  if (engine::Device::Reach() == engine::NetworkReach::None) error = {2, "There is no connection"};
                  if (!error) _regionAsks = RegionAsks(answer["region"].Text());
                  // Comes before the callback, so that whoever is called finds the published
                  // values up to date.
                  Publish();
                  callback(error);
                });
}

ConsentStatus UserMessagingPlatform::Status() const {
  // True only if the region is known to be free; an empty optional doesn't equal false. Such a
  // region outranks a stored answer, whereas an unknown one still gives Obtained if there is an
  // answer.
  if (_regionAsks == false) return ConsentStatus::NotRequired;
  if (HasAnswered()) return ConsentStatus::Obtained;
  return _regionAsks ? ConsentStatus::Required : ConsentStatus::Unknown;
}

bool UserMessagingPlatform::IsConsentFormAvailable() const {
  return Status() == ConsentStatus::Required || Status() == ConsentStatus::Obtained;
}

PrivacyOptionsRequirementStatus UserMessagingPlatform::PrivacyOptionsRequirement() const {
  using enum PrivacyOptionsRequirementStatus;
  return IsConsentFormAvailable() ? Required : Status() == ConsentStatus::Unknown ? Unknown : NotRequired;
}

void UserMessagingPlatform::Reset() {
  Standins::Ask("Ump.Reset");
  _regionAsks.reset();
  for (std::string_view key : {AcceptedKey, TcStringKey, AdditionalKey}) Preferences::Delete(key);
  Publish();
}

void UserMessagingPlatform::Publish() const {
  AppBridge::Preferences["IABTCF_TCString"] = Preferences::GetText(TcStringKey);
  AppBridge::Preferences["IABTCF_AddtlConsent"] = Preferences::GetText(AdditionalKey);
  // Erased and not set to 0, since 0 would say that consent rules don't apply. Required and
  // Obtained give 1, NotRequired gives 0.
  if (Status() == ConsentStatus::Unknown) AppBridge::Preferences.erase("IABTCF_gdprApplies");
  else AppBridge::Preferences["IABTCF_gdprApplies"] = int(IsConsentFormAvailable());
}

// --- forms ---
void UserMessagingPlatform::LoadConsentForm(Callback callback) {
  Standins::Ask("Ump.LoadForm", {}, [callback](const Value& answer) { callback(ErrorOf(answer)); });
}

void UserMessagingPlatform::Show(const std::string& call, Callback onClosed) {
  Standins::Ask(call, {}, [this, onClosed](const Value& answer) {
    if (const std::optional<FormError> error = ErrorOf(answer)) return onClosed(error);
    // Shared by the scripted choice and the window. It copies the answer, since a player may
    // decide long after this lambda has returned. The choice is stored and published before
    // onClosed hears of it.
    auto close = [this, onClosed, answer](bool accepted) {
      Store(accepted, answer);
      if (!answer["untold"].Bool()) onClosed({});
    };
    // Whatever is neither "ask" nor "accept" counts as a rejection, a missing choice included.
    if (answer["choice"].Text() != "ask") return close(answer["choice"].Text() == "accept");
    if (!_window) _window = StandinWindow::Open<ConsentFormWindow>("standins/consent", "Consent");
    if (!_window) return onClosed(FormError{1, "Its form can't be read"});
    // The default of -1 matches neither mark, so both stay hidden until there is an answer.
    _window->WasAccepted->SetActive(Preferences::GetInt(AcceptedKey, -1) == 1);
    _window->WasRejected->SetActive(Preferences::GetInt(AcceptedKey, -1) == 0);
    _window->Answered.Add(nullptr, close);
  });
}

void UserMessagingPlatform::Store(bool accepted, const Value& answer) {
  const std::string& additional = answer["additionalConsents"].Text();
  Preferences::SetInt(AcceptedKey, accepted);
  // The mere presence of "nonsense" stores the additional text in place of a well-formed consent
  // string.
  Preferences::SetText(TcStringKey, answer.Find("nonsense") ? additional : TcString(accepted));
  Preferences::SetText(AdditionalKey, additional);
  Preferences::Flush();
  Publish();
}

// --- ConsentFormWindow ---
void ConsentFormWindow::Describe(Type<ConsentFormWindow>& type) {
  type.Base<StandinWindow>();
  type.Field("WasAccepted", &ConsentFormWindow::WasAccepted);
  type.Field("WasRejected", &ConsentFormWindow::WasRejected);
  type.Operation("Answer", &ConsentFormWindow::Answer);
}

void ConsentFormWindow::Answer(bool accepted) {
  // Dismissed first, so that handlers of the answer, which may open something else, run after this
  // window was told to go.
  Dismiss();
  Answered.Raise(accepted);
}
