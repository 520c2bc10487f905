#pragma once

#include "Common.h"

class IRateUsConfig {
 public:
  virtual ~IRateUsConfig() = default;
  virtual bool IsEnabled() const = 0;
  virtual int StartLevel() const = 0;   // the first global level number at which players are asked
  virtual bool ShowNative() const = 0;  // reviews go through the store's own sheet, not its page
};

class IRateUsSettings {
 public:
  virtual ~IRateUsSettings() = default;
  virtual std::string GooglePlayUrl() const = 0;  // the game's page in the store
  virtual float HideDelay() const = 0;            // seconds from choosing a star to the popup's end
};

class RateUsConfig : public DataAsset, public IRateUsConfig, public IRateUsSettings {
 public:
  bool IsEnabled() const override { return _isEnabled; }
  int StartLevel() const override { return _startLevel; }
  bool ShowNative() const override { return _showNative; }
  std::string GooglePlayUrl() const override { return _googlePlayUrl; }
  float HideDelay() const override { return _hideDelay; }

  static void Describe(Type<RateUsConfig>& type) {
    type.Base<DataAsset>();
    type.Field("_isEnabled", &RateUsConfig::_isEnabled);
    type.Field("_startLevel", &RateUsConfig::_startLevel);
    type.Field("_googlePlayUrl", &RateUsConfig::_googlePlayUrl);
    type.Field("_showNative", &RateUsConfig::_showNative);
    type.Field("_hideDelay", &RateUsConfig::_hideDelay);
  }

 private:
  bool _isEnabled = false, _showNative = false;
  int _startLevel = 0;
  std::string _googlePlayUrl;
  float _hideDelay = 0;
};
