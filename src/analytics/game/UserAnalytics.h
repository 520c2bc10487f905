#pragma once

#include "Common.h"

// Lets every event of Velotrace and AppMetrica carry "player_level", the number of his next level. Stands with the hub.
class UserAnalytics : public Component {
 public:
  static constexpr int DefaultPlayerLevel = 1;

  void Initialize();

 private:
  void SetPlayerLevel(int level);
};
