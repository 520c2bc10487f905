#pragma once

#include "Common.h"

class PVPmanager;
namespace engine {
class Text;
}

// How many of each team are alive, such as "3 vs 2", in a match between teams; else the label's object is off.
class PVPTeamAliveUI : public Component {
 public:
  Ref<PVPmanager> Manager;  // none: that of the scene
  Ref<engine::Text> Label;
  float RefreshInterval = 0.2f;  // real seconds

  static void Describe(Type<PVPTeamAliveUI>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;

 private:
  void Refresh();

  double _nextRefresh = 0;
  std::vector<int> _counts;  // as shown, by team; -1 for one without slots
  std::string _text;
};
