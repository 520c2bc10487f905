#pragma once

#include "analytics/deeplinks/DeepLinkData.h"
#include "analytics/deeplinks/Uri.h"

// The record of a link of the attribution service.
class IAppsFlyerDeepLinkData : public virtual IDeepLinkData {
 public:
  virtual bool IsCanBeUpdated() const = 0;
  virtual std::optional<std::string> DeepLinkValue() const = 0;  // where in the game it is to lead
};

class AppsFlyerDeepLinkData : public MutableDeepLinkData, public IAppsFlyerDeepLinkData {
 public:
  static constexpr std::string_view ValueKey = "deep_link_value";

  explicit AppsFlyerDeepLinkData(DeepLinkType type, bool isCanBeUpdated = true)
      : MutableDeepLinkData(type), _isCanBeUpdated(isCanBeUpdated) {}
  bool IsCanBeUpdated() const override { return _isCanBeUpdated; }
  void SetIsCanBeUpdated(bool isCanBeUpdated) { _isCanBeUpdated = isCanBeUpdated; }
  std::optional<std::string> DeepLinkValue() const override;
  void InvokeUpdated() override;  // only while it can be

  // The link and its parts: what the data name as "scheme", "host" or "path", else that part of "link".
  bool TryGetLink(std::string& link) const { return TryGetLink(Data(), link); }
  bool TryGetLinkUri(Uri& uri) const { return TryGetLinkUri(Data(), uri); }
  bool TryGetScheme(std::string& scheme) const { return TryGetScheme(Data(), scheme); }
  bool TryGetHost(std::string& host) const { return TryGetHost(Data(), host); }
  bool TryGetPath(std::string& path) const { return TryGetPath(Data(), path); }
  static bool TryGetLink(const engine::Value& data, std::string& link);
  static bool TryGetLinkUri(const engine::Value& data, Uri& uri);
  static bool TryGetScheme(const engine::Value& data, std::string& scheme);
  static bool TryGetHost(const engine::Value& data, std::string& host);
  static bool TryGetPath(const engine::Value& data, std::string& path);

  // The stored form: {"IsCanBeUpdated":false,"Data":{...}}. One that can't be read leaves the record as it is.
  std::string ToJsonString() const;
  static bool TrySetParametersFromJsonString(std::string_view json, AppsFlyerDeepLinkData* data);

 private:
  bool _isCanBeUpdated;
};
