#pragma once

#include "analytics/user/IUserDataPlugin.h"

// Tells this computer's facts in the place of a phone's. The answer to "UserData.getAllData" adds `carrier`, `rooted`,
// `headphones`, and a memory card's `cardFree` and `cardTotal`.
class UserDataPlugin : public IUserDataPlugin {
 public:
  void getAllData(std::shared_ptr<AndroidUserDataProxy> callback) override;
  uint64_t getRamFreeSize() override;
  bool isHeadphonesConnected() override;
};
