#pragma once

#include "analytics/deeplinks/AbstractDeepLinkService.h"
#include "analytics/deeplinks/Uri.h"

// A link as the system has handed it over. Its data are "scheme", "host", "path", "link", and the pairs of its query
// as whole numbers, numbers, flags or texts. A query can't replace those four.
class IPlatformDeepLinkData : public virtual IDeepLinkData {
 public:
  virtual const std::string& Link() const = 0;
  virtual const std::optional<::Uri>& Uri() const = 0;  // none when the link isn't well formed

  std::string Scheme() const { return Uri() ? Uri()->Scheme : ""; }
  std::string Host() const { return Uri() ? Uri()->Host : ""; }
  std::string Path() const { return Uri() ? Uri()->Path : ""; }
};

class PlatformDeepLinkData : public MutableDeepLinkData, public IPlatformDeepLinkData {
 public:
  using MutableDeepLinkData::MutableDeepLinkData;
  const std::string& Link() const override { return _link; }
  const std::optional<::Uri>& Uri() const override { return _uri; }

  void SetUrl(const std::string& link);  // activates it, if the link is well formed
  void ClearData() override;

 private:
  std::string _link;
  std::optional<::Uri> _uri;
};

using IPlatformDeepLinkService = IDeepLinkServiceOf<PlatformDeepLinkData>;

// Keeps the link that has started the program, and the last one that came since.
class PlatformDeepLinkService : public AbstractDeepLinkService<PlatformDeepLinkData> {
 public:
  PlatformDeepLinkService();
  ~PlatformDeepLinkService() override;
  PlatformDeepLinkData& StartupDeepLinkData() override { return _startup; }
  PlatformDeepLinkData& LastForegroundDeepLinkData() override { return _lastForeground; }

 private:
  void OnDeepLinkActivated(const std::string& link);

  PlatformDeepLinkData _startup{DeepLinkType::Startup}, _lastForeground{DeepLinkType::Foreground};
};

class DeepLinkConfiguration {
 public:
  static void Configure();  // the service is there before any analytics service is installed
};
