#pragma once

#include "Common.h"

class RateUsConfig : public DataAsset {
 public:
  int StartLevel() const { return _startLevel; }  // the first global level number at which players are asked

  static void Describe(Type<RateUsConfig>& type) {
    type.Base<DataAsset>();
    type.Field("_startLevel", &RateUsConfig::_startLevel);
  }

 private:
  int _startLevel = 0;
};

// Asks the player to rate the game, once its object is switched on.
class RateUsPopup : public Component {
 public:
  Event<> OnClose;  // the player has closed it

  void Initialize(RateUsConfig* config, Component* host) {
    _config = config;
    _host = host;
  }
  void Close() {
    OnClose.Raise();
    Self()->SetActive(false);
  }

  static void Describe(Type<RateUsPopup>& type) { type.Operation("Close", &RateUsPopup::Close); }

 private:
  Ref<RateUsConfig> _config;
  Ref<Component> _host;  // runs what the popup can't while it is off
};
