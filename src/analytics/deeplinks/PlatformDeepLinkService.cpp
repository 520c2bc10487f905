/*
 * Turns links handed over by the system into sorted data and keeps two of them: the launch link,
 * read once in the constructor, and the latest one that came while the service lives. Both go
 * through SetUrl, which parses the link, converts its query and activates the data. Blank links
 * are ignored. The installer creates the service and binds it under both interfaces before
 * Initialise runs.
 */
#include "analytics/deeplinks/PlatformDeepLinkService.h"

#include <cmath>

#include "analytics/deeplinks/IPlatformLinks.h"
#include "analytics/deeplinks/LinkParameters.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/ServiceInstaller.h"

using engine::Value;

namespace {

Value Converted(const std::string& text) {
  // A point or an exponent skips the whole-number try, so "12" becomes the whole number 12 and
  // "1.5" the number 1.5; what no parser takes stays text.
  if (text.find_first_of(".eE") == text.npos)
    if (std::optional<int64_t> whole = ValueUtility::ParseWhole(text)) return *whole;
  if (std::optional<double> number = ValueUtility::ParseNumber(text); number && std::isfinite(*number)) return *number;
  if (std::optional<bool> flag = ValueUtility::ParseBool(text)) return *flag;
  return text;
}

Value::Members PairsOf(std::string_view query) {
  Value::Members pairs;
  while (!query.empty()) {
    const std::string_view pair = query.substr(0, query.find('&'));
    // The last pair has no "&" behind it, so size + 1 would run one past the end without the min.
    query.remove_prefix(std::min(pair.size() + 1, query.size()));
    // Drops "b" and "c=2=3". Unescaping comes after the split, so an escaped "&" or "=" stays
    // inside its key or value.
    if (std::ranges::count(pair, '=') != 1) continue;
    const size_t equals = pair.find('=');
    pairs.emplace_back(Uri::Unescape(pair.substr(0, equals)), Converted(Uri::Unescape(pair.substr(equals + 1))));
  }
  return pairs;
}

class DeepLinkInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Module; }

 protected:
  void Install() override {
    auto service = std::make_shared<PlatformDeepLinkService>();
    ServiceLocator().Bind<IDeepLinkService>().AddInstance(service);
    ServiceLocator().Bind<IPlatformDeepLinkService>(service.get());
    service->Initialise();
  }
};

}  // namespace

void PlatformDeepLinkData::SetUrl(const std::string& link) {
  ClearData();
  _link = link;
  _uri = ::Uri::Parse(link);
  // A malformed link keeps its text in _link but leaves the data empty and activates nothing.
  if (!_uri) return;
  Value::Members data = PairsOf(_uri->Query);
  const Value::Members own{{"host", Host()}, {"path", _uri->LocalPath()}, {"scheme", Scheme()}, {"link", link}};
  for (const auto& part : own) {
    data = LinkParameters::Without(std::move(data), part.first);
    data.push_back(part);
  }
  SetAndSortData(LinkParameters::WithoutAdvertisingIds(std::move(data)));
  InvokeActivated();
}

void PlatformDeepLinkData::ClearData() {
  MutableDeepLinkData::ClearData();
  _link.clear();
  _uri.reset();
}

PlatformDeepLinkService::PlatformDeepLinkService() {
  IPlatformLinks& platform = IPlatformLinks::DefaultInstance();
  platform.DeepLinkActivated.Add(this, &PlatformDeepLinkService::OnDeepLinkActivated);
  if (const std::string link = platform.LaunchLink(); !ValueUtility::Trim(link).empty()) _startup.SetUrl(link);
}

PlatformDeepLinkService::~PlatformDeepLinkService() {
  IPlatformLinks::DefaultInstance().DeepLinkActivated.Remove(this, &PlatformDeepLinkService::OnDeepLinkActivated);
}

void PlatformDeepLinkService::OnDeepLinkActivated(const std::string& link) {
  if (!ValueUtility::Trim(link).empty()) _lastForeground.SetUrl(link);
}

void DeepLinkConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<DeepLinkInstaller>());
}
