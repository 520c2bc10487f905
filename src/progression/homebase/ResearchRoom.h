#pragma once

#include "Common.h"

class TimeItem;
namespace engine {
class Text;
}

// Shows the blueprints in stock, as "3/10", and a notice while the device has no network.
class ResearchRoom : public Component {
 public:
  Ref<TimeItem> Blueprints;
  Ref<engine::Text> BlueprintsCountView;
  Ref<Object> NetworkNotificationView;

  void GetBlueprints();  // only logs whether there are any; a TimeItemCollector takes them

  static void Describe(Type<ResearchRoom>& type);

 protected:
  void OnCreate() override;

 private:
  void ShowCount();
  void ShowConnection(bool connected) { NetworkNotificationView->SetActive(!connected); }
};
