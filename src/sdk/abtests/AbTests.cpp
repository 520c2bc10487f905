/*
 * Carries the player's A/B tests from the remote configuration to analytics. An installer derived
 * from AbTestInstallerBase reads them whenever the configuration's status changes, and
 * SetAbTestData stores them and notifies. AbTestControl starts listening once the configuration is
 * fully initialized, then hands on the stored tests and each later update.
 */
#include "sdk/abtests/AbTests.h"

#include "sdk/remoteconfig/IRemoteConfig.h"

void AbTestData::SetAbTestData(std::vector<ABTest> tests) {
  // The whole list is checked before anything is cleared, so one incomplete test leaves the
  // earlier tests in place.
  for (const ABTest& test : tests)
    if (test.Name.empty() || test.Group.empty()) return;
  ABTests.clear();
  // Keeps the given order: A/x, A/y, B/z becomes A/x, B/z, with one error logged for the second A.
  for (ABTest& test : tests)
    if (std::ranges::find(ABTests, test.Name, &ABTest::Name) == ABTests.end()) ABTests.push_back(std::move(test));
    else Tessaro::Logger().LogError(format("The A/B test {} comes twice: its first group counts", test.Name));
  UpdateNotify();
}

AbTestControl::AbTestControl() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  _analytics = locator.Resolve<IAbTestsAnalyticsService>();
  if (!_analytics) return;
  if (auto* remoteConfig = locator.Resolve<IRemoteConfig>())
    remoteConfig->InvokeOnFullyInitialized([this](RemoteConfigStatus) { Listen(); });
}

AbTestControl::~AbTestControl() {
  // _data is set only by Listen, so null here means that there is no listener to remove.
  if (_data) _data->Updated.Remove(this, &AbTestControl::Apply);
}

void AbTestControl::Listen() {
  _data = Tessaro::ServiceLocator().Resolve<AbTestData>();
  if (!_data) return;
  // The tests may have been stored before this object listens, so they are applied once by hand.
  Apply(*_data);
  _data->Updated.Add(this, &AbTestControl::Apply);
}

void AbTestControl::Apply(const AbTestData& data) {
  if (!data.ActiveABTestsExist()) return;
  std::map<std::string, std::string> properties;
  for (const ABTest& test : data.ABTests) properties[test.Name] = test.Group;
  constexpr const char* Abbreviations[] = {"FBS", "GMA"};
  // The enum's value is the index: Firebase, 0, gives "FBS" and GameAnalytics, 1, gives "GMA". A
  // new service needs its entry at the same position, or it is reported as "Unknown".
  auto service = size_t(RemoteConfigSettings::Instance().PreferredRemoteConfigService);
  _analytics->SetAbProperties(service < std::size(Abbreviations) ? Abbreviations[service] : "Unknown", properties);
}

void AbTestInstallerBase::Install() {
  _remoteConfig = ServiceLocator().Resolve<IRemoteConfig>();
  if (_remoteConfig) _remoteConfig->StatusChanged.Add(this, &AbTestInstallerBase::OnStatusChanged);
}

void AbTestInstallerBase::OnStatusChanged(RemoteConfigStatus status) {
  // Defaults and cached values count too, so the tests may be read several times as better values
  // arrive.
  if (status != RemoteConfigStatus::NotInitialized) UpdateABTestData();
}
